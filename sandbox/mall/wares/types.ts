/** A goods as its shop describes it. */
export interface Ware {
  id: number
  name: string
  brief?: string
  /** What its pictures show, where the name says too much. */
  look?: string
  /** On the third level. */
  category: string
  shop: string
  brand?: string
  /** What a product costs to which the values of its specifications add nothing. */
  price: number
  marketPrice?: number
  /** For super members. */
  superPrice?: number
  /** The values of each specification, with what they add to the price. */
  specs?: Record<string, Record<string, number>>
  /** The specification whose values have pictures of their own. */
  pictured?: string
  /** Products that aren't made: some of their values each. */
  gaps?: string[]
  soldOut?: string[]
  stock?: number
  /** The fewest that one can buy, and by how many more. */
  least?: number
  step?: number
  sales?: number
  /** Nothing that is sent: a service, or codes that come at once. */
  virtual?: boolean | 'code'
  offShelf?: boolean
  /** A price for some time, but `not` for the products with these values. */
  activity?: { label?: string; price: number; stock?: number; not?: string[] }
  /** Other offers: their type and name. */
  offers?: [type: number, name: string][]
  /** Its presale or group takes this much first, which then counts for that much of the price. */
  deposit?: [price: number, worth: number]
  /** What goes along with each piece. */
  gifts?: string[]
  /** What the buyer of a service has to tell, by the number of its kind. */
  asks?: [name: string, kind: 1 | 2 | 3 | 4 | 5, required?: boolean][]
  /** What becomes of it while somebody orders it. */
  fate?: 'soldOut' | 'offShelf' | 'activityEnds' | 'dearer' | 'limited' | 'refused' | 'refusedWithoutReason'
  /** Nothing else but a combined payment pays for it. */
  onlyCombined?: boolean
  rank?: string
  parameters?: Record<string, string>
  evaluations?: number
  /** In place of the usual description. */
  description?: 'none' | 'hostile'
}
