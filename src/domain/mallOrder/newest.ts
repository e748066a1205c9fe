import { mallRecords } from '@/api/answers'
import { getMallOrders } from '@/api/mallApi'
import type { Readable } from '@/utils/values'

export const findNewestOrders = async () =>
  mallRecords(await getMallOrders({ pageSize: 10, current: 1, state: '' })).rows

/**
 * Finds the order with this payment number among the ten newest orders. Only the list of orders tells which order a
 * payment number belongs to.
 */
export const findOrderPaidBy = async (payment: Readable) =>
  (await findNewestOrders()).find(({ paySn }) => String(paySn) === String(payment))
