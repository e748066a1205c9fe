import { mallRecords } from '@/api/answers'
import { getMallOrders } from '@/api/mallApi'
import type { Readable } from '@/utils/values'

export const findNewestOrders = async () =>
  mallRecords(await getMallOrders({ pageSize: 10, current: 1, state: '' })).rows

/** Finds the order that a payment number belongs to. Only the list of orders names these numbers. */
export const findOrderPaidBy = async (payment: Readable) =>
  (await findNewestOrders()).find(({ paySn }) => String(paySn) === String(payment))
