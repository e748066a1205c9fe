import { getFatherShop, getMemberInfo, getShopList } from '@/api/shopApi'
import { type MemberPlace, placeSent } from '@/domain/location'
import { useShopStore } from '@/store'
import type { PointsMember, PointsStore } from '@/types'
import { lookUp, optional } from '@/utils/failures'
import { listOf, type Readable } from '@/utils/values'

const MOMENT = 1500
let finding: Promise<void> | undefined
/** Resolves when `finding` does, but 1.5 seconds after the start of the request at the latest. */
let moment: Promise<void>
/** True once the shop has been loaded since the app started. */
let isNewest = false

async function askShop(): Promise<void> {
  const { data } = await lookUp(getFatherShop)
  useShopStore().setFatherShop(data)
  isNewest = !!data
}

/**
 * Loads the points shop, once after each start of the app. If the phone has a record of the shop from an earlier start,
 * the caller waits only with `newest`, and for 1.5 seconds at most. Use `newest` where prices need the current rates.
 */
export async function findShop({ newest = false } = {}): Promise<void> {
  if (isNewest) return
  if (!finding) {
    finding = askShop()
      .catch(console.error)
      .finally(() => (finding = undefined))
    moment = optional(finding, MOMENT)
  }
  if (!useShopStore().shop.shopId) await finding
  else if (newest) await moment
}

async function askStores(request: object): Promise<PointsStore[]> {
  const { data } = await getShopList(request)
  return Array.isArray(data) ? data : listOf(data?.records)
}

/** The stores around a place, the nearest first. */
export const findNearStores = async (place: MemberPlace): Promise<PointsStore[]> =>
  (useShopStore().baseShopList = await askStores(placeSent(place)))

const ALL = { page: 1, limit: 999 }

/** Finds the store with this id, however far away it is. Without an id, finds the nearest store. */
export async function findStore(id: Readable, place: MemberPlace): Promise<PointsStore | undefined> {
  const near = await findNearStores(place)
  if (!id) return near[0]
  const isMeant = ({ shopId }: PointsStore) => String(shopId) === String(id)
  return near.find(isMeant) ?? (await askStores({ ...ALL, ...placeSent(place) })).find(isMeant)
}

/** The member with their points; nothing for a visitor. */
export const findPointsMember = async (): Promise<PointsMember | undefined> => (await lookUp(getMemberInfo)).data
