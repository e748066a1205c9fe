import { mallRecords } from '@/api/answers'
import { getMallOrders } from '@/api/mallApi'
import type { Readable } from '@/utils/values'

export const findNewestOrders = async () =>
  mallRecords(await getMallOrders({ pageSize: 10, current: 1, state: '' })).rows

/** Looks in the ten newest orders for the one that a payment number belongs to: only the list of orders tells that. */
export const findOrderPaidBy = async (payment: Readable) =>
  (await findNewestOrders()).find(({ paySn }) => String(paySn) === String(payment))
