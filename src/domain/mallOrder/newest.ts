import { mallRecords } from '@/api/answers'
import { getMallOrders } from '@/api/mallApi'
import type { Readable } from '@/utils/values'

export const findNewestOrders = async () =>
  mallRecords(await getMallOrders({ pageSize: 10, current: 1, state: '' })).rows

/** Searches the ten newest orders, since only the list of orders tells which one a payment number belongs to. */
export const findOrderPaidBy = async (payment: Readable) =>
  (await findNewestOrders()).find(({ paySn }) => String(paySn) === String(payment))
