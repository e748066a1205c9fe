import { getFatherShop, getMemberInfo, getShopList } from '@/api/shopApi'
import type { MemberPlace } from '@/domain/location'
import { useShopStore } from '@/store'
import type { PointsMember, PointsStore } from '@/types'
import { listOf } from '@/utils/values'

let finding: Promise<void> | undefined

async function askShop(): Promise<void> {
  const store = useShopStore()
  if (!store.shop.shopId) store.setFatherShop((await getFatherShop()).data)
}

/** Finds out whose goods are shown, once for this phone. */
export const findShop = (): Promise<void> =>
  (finding ??= askShop()
    .catch(console.error)
    .finally(() => (finding = undefined)))

/** A place as this back end reads it: nothing where it isn't known. */
export const placeSent = ({ lat, lng }: MemberPlace) => ({ lng: lng || undefined, lat: lat || undefined })

/** The stores around a place, the nearest first. */
export async function findNearStores(place: MemberPlace): Promise<PointsStore[]> {
  const { data } = await getShopList(placeSent(place))
  return (useShopStore().baseShopList = Array.isArray(data) ? data : listOf(data?.records))
}

/** The member with their points; nothing for a visitor. */
export const findPointsMember = async (): Promise<PointsMember | undefined> => (await getMemberInfo()).data
