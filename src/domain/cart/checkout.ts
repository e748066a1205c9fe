import { handOff } from '@/platform/handOff'
import { getStorage, setStorage } from '@/platform/storage'
import { pageUrl, push } from '@/runtime'
import type { ShopCartStore, StoreDetail } from '@/types'
import type { FoodOrder } from './order'
import { settleServerCart } from './serverCart'

/** What the checkout reads when it opens. */
export interface Checkout {
  objData: FoodOrder
  /** The store. Its opening hours decide which meal times the checkout offers. */
  storedInfo?: ShopCartStore
}

const food = handOff<Checkout>('food')

/**
 * Gives the ids of the order's stores, for the checkout's URL. `useKept` gives a form back only at the same URL, so a
 * remark for one store doesn't appear in an order at another store.
 */
const storesOf = ({ goodsInfo }: FoodOrder) => [...new Set(goodsInfo.map(({ storeId }) => storeId))].join()

export function openCheckout(checkout: Checkout): void {
  void settleServerCart()
  food.put(checkout)
  void push(pageUrl('pagesShop/menu/pay', { type: 1, storeId: storesOf(checkout.objData) }))
}

/** Gives the checkout that was opened last, or nothing if another page has written to the same place in the storage. */
export const takeCheckout = food.take

/** One table meal that the member books directly, without the cart. */
export interface Reservation {
  goodsId: string
  objData: FoodOrder
  store: Pick<StoreDetail, 'businessStatus' | 'openType' | 'openTime' | 'closeTime'>
}

const [RESERVATION, RESERVATION_STORE] = ['storage_reservation', 'store_detail_obj'] as const

export function openReservation({ goodsId, objData, store }: Reservation): void {
  const { businessStatus, openType, openTime, closeTime } = store
  setStorage(RESERVATION, { goodsId, objData })
  setStorage(RESERVATION_STORE, { businessStatus, openType, openTime, closeTime })
  void push(pageUrl('pagesShop/servicearea/reservation', { storeId: storesOf(objData) }))
}

export function takeReservation(): Reservation | undefined {
  const kept = getStorage<Omit<Reservation, 'store'>>(RESERVATION)
  if (!kept?.goodsId || !kept.objData?.storeId || !kept.objData.goodsInfo?.length) return undefined
  return { ...kept, store: getStorage<Reservation['store']>(RESERVATION_STORE) ?? {} }
}
