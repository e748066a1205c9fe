import mitt, { type Handler } from 'mitt'
import { onScopeDispose } from 'vue'
import type { ApiResponse } from '@/types'

/** What parts of the app tell one another without knowing each other. */
type AppEvents = {
  /** A back end has ended the member's session. */
  sessionExpired: ApiResponse
  privacyAgreed: void
  /** An order has changed elsewhere than in the list of orders. */
  getOrderList: void
  /** Dishes have been paid for that may still be in a cart on show. */
  mealPaid: void
  /** Goods of the points shop have been bought without having been in its cart. */
  pointsPurchase: { id?: string | number; payType: number }[]
  /** A gift of a gift card was sent, taken or refused; which one, where it was a gift before. */
  giftCardGiftSuccess: string | number | undefined
  /** The member follows a shop of the mall now, or no longer. */
  uploadCollect: { storeId: string | number | undefined; state: boolean }
  giftCardStatsUpdated: { totalBalance: number; totalCount: number }
}

export const appEvents = mitt<AppEvents>()

/** Hears an event for as long as the page or component lives. */
export function useAppEvent<Name extends keyof AppEvents>(name: Name, heard: Handler<AppEvents[Name]>) {
  appEvents.on(name, heard)
  onScopeDispose(() => appEvents.off(name, heard))
}
