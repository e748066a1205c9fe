/** A goods as its shop describes it. */
export interface Ware {
  id: number
  name: string
  brief?: string
  /** On the third level. */
  category: string
  shop: number
  brand?: string
  /** What a product costs to which the values of its specifications add nothing. */
  price: number
  marketPrice?: number
  /** For super members. */
  superPrice?: number
  /** The values of each specification, with what they add to the price. */
  specs?: Record<string, Record<string, number>>
  /** Products that aren't made: parts of their values. */
  gaps?: string[]
  soldOut?: string[]
  stock?: number
  /** The fewest that one can buy, and by how many more. */
  least?: number
  step?: number
  sales?: number
  virtual?: boolean
  offShelf?: boolean
  activity?: { label?: string; price: number; stock?: number }
  parameters?: Record<string, string>
  evaluations?: number
}
