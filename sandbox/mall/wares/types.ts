/** A goods as its shop describes it. */
export interface Ware {
  id: number
  name: string
  brief?: string
  /** The words by which its pictures are drawn, if the name doesn't do. */
  look?: string
  /** The name of its category, one of the third level. */
  category: string
  shop: string
  brand?: string
  /** The price before the values of its specifications add to it. */
  price: number
  marketPrice?: number
  /** For super members. */
  superPrice?: number
  /** The values of each specification, with what they add to the price. */
  specs?: Record<string, Record<string, number>>
  /** The specification whose values have pictures of their own. */
  pictured?: string
  /**
   * Products that don't exist, and products that are sold out. Each text names some of their values, with blanks
   * between.
   */
  gaps?: string[]
  soldOut?: string[]
  stock?: number
  /** The least number of pieces that members can buy, and in which steps they can add more. */
  least?: number
  step?: number
  sales?: number
  /** For what isn't sent: `true` for a service, 'code' for codes that members get at once. */
  virtual?: boolean | 'code'
  offShelf?: boolean
  /** A lower price for a limited time. Products with the values in `not` keep the usual price. */
  activity?: { label?: string; price: number; stock?: number; not?: string[] }
  /** Other offers: their type and name. */
  offers?: [type: number, name: string][]
  /** For a presale or a group: what members pay first, and how much of the price that covers. */
  deposit?: [price: number, worth: number]
  /** The gifts that members get with each piece. */
  gifts?: string[]
  /**
   * What the buyer of a service fills in. Kinds: 1 a phone number, 2 an identity card, 3 a number, 4 a text, 5 an
   * e-mail address.
   */
  asks?: [name: string, kind: 1 | 2 | 3 | 4 | 5, required?: boolean][]
  /** What happens to the goods while a member orders them, so that each refusal can be tried out. */
  fate?: 'soldOut' | 'offShelf' | 'activityEnds' | 'dearer' | 'limited' | 'refused' | 'refusedWithoutReason'
  /** Members can pay for it only with a combined payment. */
  onlyCombined?: boolean
  rank?: string
  parameters?: Record<string, string>
  evaluations?: number
  /** In place of the usual description. */
  description?: 'none' | 'hostile'
}
