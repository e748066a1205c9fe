import type { Numeric } from './wire'

/** What a member says about a store or about one of its goods. */
export interface StoreReview {
  user?: string
  /** The picture of the member. */
  head?: string
  createTime?: string
  /** Stars, 1 to 5. */
  number?: Numeric
  content?: string
  labels?: { label?: string }[]
  /** JSON: a list of `{ url }`. */
  pictureUrl?: string
}

export interface ReviewSummary {
  avgStar?: Numeric
  count?: Numeric
  /** Percentages of the good, the middling and the bad reviews. */
  goodRatio?: Numeric
  centreRatio?: Numeric
  badRatio?: Numeric
}

/** How many reviewers have chosen a label. */
export interface ReviewLabelCount {
  label?: string
  count?: Numeric
}

export interface ReviewLabel {
  id?: string | number
  label?: string
}

/** The text and the labels that the review form shows when the member chooses a score. */
export interface ReviewLevel {
  /** The score. */
  type?: Numeric
  content?: string
  labels?: ReviewLabel[]
}
