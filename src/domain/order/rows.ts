import type { Rows } from '@/api/answers'
import type { PageRequest } from '@/components/pagedList'
import type { ApiResponse, OrderPage } from '@/types'
import { listOf, num } from '@/utils/values'

/** Reads a page of orders. Back ends differ in where an answer has it, and in how they name its parts. */
export function orderRows<Sent, Order>(
  answer: ApiResponse<OrderPage<Sent>>,
  { page, limit }: PageRequest,
  read: (record: Sent) => Order,
): Rows<Order> {
  const { records, list, pages, total } = answer.data ?? (answer as OrderPage<Sent>)
  const rows = listOf(records ?? list).map(read)
  return { rows, more: rows.length === limit && page < (num(pages) || Math.ceil(num(total) / limit)) }
}
