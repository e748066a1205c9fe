/*
 * Turns an order's courier data into steps with a title and an icon. `deliveryStep` tells how far
 * the delivery is now, and takes the title from `logisticsState` once there is tracking data.
 * `parcelGroups` reads the whole history from JSON text and groups it by the same status codes.
 */
import type { Component } from 'vue'
import AlertIcon from '~icons/tabler/alert-circle'
import HomeIcon from '~icons/tabler/home-check'
import PackageIcon from '~icons/tabler/package'
import PackedIcon from '~icons/tabler/package-export'
import ReturnIcon from '~icons/tabler/package-import'
import TruckIcon from '~icons/tabler/truck'
import CourierIcon from '~icons/tabler/truck-delivery'
import type { ParcelEntry, PointsParcelTrace, PointsOrder } from '@/types'
import { listOf, num, parseJson, type Readable } from '@/utils/values'

/**
 * `text` is missing when a step comes straight from `logisticsState`.
 */
export interface Step {
  icon: Component
  title: string
  text?: string
}

/**
 * A code without an entry here, such as 9, gets the general title from `logisticsState`.
 */
const states: Record<number, Step> = {
  0: { title: '运输中', icon: TruckIcon },
  1: { title: '已揽件', icon: PackedIcon },
  2: { title: '疑难件', icon: AlertIcon },
  3: { title: '已签收', icon: HomeIcon },
  4: { title: '客户退件', icon: ReturnIcon },
  5: { title: '派送中', icon: CourierIcon },
  6: { title: '已退回', icon: ReturnIcon },
  7: { title: '转投中', icon: TruckIcon },
  8: { title: '正在清关', icon: TruckIcon },
  14: { title: '客户拒签', icon: ReturnIcon },
}

/** The state of a parcel, by the courier's status code. */
export const logisticsState = (status: Readable): Step =>
  states[num(status, NaN)] ?? { title: '物流信息', icon: TruckIcon }

/** How far an order's delivery is. */
export function deliveryStep({ deliverys }: PointsOrder): Step {
  const { expressNumber, expressInfo, logisticsCompany = '快递', status } = deliverys ?? {}
  if (!expressNumber) return { icon: PackageIcon, title: '商品准备中', text: '商家正在努力备货中' }
  // The status counts only once there is tracking data, so this check has to come before
  // `logisticsState`.
  if (!expressInfo) return { icon: PackedIcon, title: '已发货', text: `正在安排${logisticsCompany}揽收` }
  return { ...logisticsState(status), text: parseJson<ParcelEntry>(expressInfo, {}).context }
}

/** Groups the entries of a parcel's history by state. Each state comes once, in the order of its first entry. */
export function parcelGroups(expressInfo?: string): { status: number; entries: ParcelEntry[] }[] {
  // A `Map` keeps its keys in the order of insertion: the codes 5, 0, 5 give the groups 5 and 0,
  // the first with two entries.
  const groups = new Map<number, ParcelEntry[]>()
  for (const entry of listOf(parseJson<PointsParcelTrace>(expressInfo, {}).data)) {
    // The fallback is NaN because 0 is a real state. A `Map` treats NaN as equal to itself, so
    // such entries share one group.
    const status = num(entry.statusCode, NaN)
    groups.set(status, [...(groups.get(status) ?? []), entry])
  }
  return [...groups].map(([status, entries]) => ({ status, entries }))
}
