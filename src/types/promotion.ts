import type { Numeric } from './wire'

export interface PromotionRule {
  /** 1: `money` is taken off the price. Any other value: `money` is a discount rate. */
  saleType?: Numeric
  /** 1 counts the threshold `progress` in yuan, any other type in pieces. */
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

/** A picture that leads somewhere: `type` 1 to a page of the app, 3 to a mini program, others to the web. */
export interface Advertisement {
  pictureUrl?: string
  type?: Numeric
  url?: string
  appId?: string
}
