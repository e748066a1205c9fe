import mitt from 'mitt'
import type { ApiResponse } from '@/types'

/** What parts of the app tell one another without knowing each other. */
export const appEvents = mitt<{
  /** A back end has ended the member's session. */
  sessionExpired: ApiResponse
  privacyAgreed: void
  /** A message of a map web page. */
  plusMainAppMessage: unknown
  /** An order has changed elsewhere than in the list of orders. */
  getOrderList: void
  /** Goods of the points shop have been bought without having been in its cart. */
  pointsPurchase: { id?: string | number; payType: number }[]
  /** A gift of a gift card was sent, taken or refused. */
  giftCardGiftSuccess: void
  /** The member follows a shop of the mall now, or no longer. */
  uploadCollect: { storeId: string | number | undefined; state: boolean }
  giftCardStatsUpdated: { totalBalance: number; totalCount: number }
}>()
