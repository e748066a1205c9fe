import type { Numeric } from './wire'

export interface PromotionRule {
  /** 1: `money` is taken off the price. Any other value: `money` is a discount rate. */
  saleType?: Numeric
  /** 1: the threshold `progress` is an amount in yuan. Any other value: it is a number of pieces. */
  progressType?: Numeric
  progress?: Numeric
  money?: Numeric
  /** What the rule lets the member buy in addition. */
  convertCom?: { name?: string }
}

export interface Promotion {
  saleRules?: PromotionRule[]
  addRules?: PromotionRule[]
}

/** A picture to tap. It opens a mini program if `type` is 3, otherwise the page of the app or the web page at `url`. */
export interface Advertisement {
  pictureUrl?: string
  type?: Numeric
  url?: string
  appId?: string
}
