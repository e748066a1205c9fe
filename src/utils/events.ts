import mitt, { type Handler } from 'mitt'
import { onScopeDispose } from 'vue'
import type { ApiResponse } from '@/types'

/** The events by which parts of the app inform each other without importing each other, each with its value. */
type AppEvents = {
  /** A back end has ended the member's session. */
  sessionExpired: ApiResponse
  privacyAgreed: void
  /** An order may have changed. Pages that show orders or the mall's cart load them anew. */
  getOrderList: void
  /** Dishes have been paid for. Pages with a cart load it anew, since the dishes are no longer in it. */
  mealPaid: void
  /** Goods of the points shop have been bought without its cart. The page on which they were chosen deselects them. */
  pointsPurchase: { id?: string | number; payType: number }[]
  /** A gift card or a gift of money from one may have changed: the one with this id or, if undefined, any of them. */
  giftCardGiftSuccess: string | number | undefined
  /** The member has begun or stopped following a shop of the mall. */
  uploadCollect: { storeId: string | number | undefined; state: boolean }
  giftCardStatsUpdated: { totalBalance: number; totalCount: number }
}

export const appEvents = mitt<AppEvents>()

/** Calls `heard` each time the event `name` is sent, for as long as the page or component lives. */
export function useAppEvent<Name extends keyof AppEvents>(name: Name, heard: Handler<AppEvents[Name]>) {
  appEvents.on(name, heard)
  onScopeDispose(() => appEvents.off(name, heard))
}
