import { mallRecords } from '@/api/answers'
import { getMallOrders } from '@/api/mallApi'
import type { Readable } from '@/utils/values'

export const findNewestOrders = async () =>
  mallRecords(await getMallOrders({ pageSize: 10, current: 1, state: '' })).rows

/** The order that a payment is for, which only the list tells. */
export const findOrderPaidBy = async (payment: Readable) =>
  (await findNewestOrders()).find(({ paySn }) => String(paySn) === String(payment))
