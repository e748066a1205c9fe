import { getFatherShop, getMemberInfo, getShopList } from '@/api/shopApi'
import { findMember, type MemberPlace } from '@/domain/location'
import { useShopStore } from '@/store'
import type { PointsMember, PointsStore } from '@/types'
import { listOf } from '@/utils/values'

/** The shop whose goods are shown stays until the phone forgets it. */
export async function findShop(): Promise<void> {
  const store = useShopStore()
  if (!store.shop.shopId) store.setFatherShop((await getFatherShop()).data)
}

/** A place as this back end reads it: nothing where it isn't known. */
export const placeSent = ({ lat, lng }: MemberPlace) => ({ lng: lng || undefined, lat: lat || undefined })

/** The stores around the member, the nearest first. */
export async function findNearStores(): Promise<PointsStore[]> {
  const { data } = await getShopList(placeSent(await findMember()))
  return (useShopStore().baseShopList = Array.isArray(data) ? data : listOf(data?.records))
}

/** The member with their points; nothing for a visitor. */
export const findPointsMember = async (): Promise<PointsMember | undefined> => (await getMemberInfo()).data
