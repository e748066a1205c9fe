import type { Rows } from '@/api/answers'
import type { PageRequest } from '@/components/pagedList'
import type { ApiResponse, OrderPage } from '@/types'
import { listOf, num } from '@/utils/values'

/** Reads a page of orders. Back ends put them in different places of the answer, and name the fields differently. */
export function orderRows<Sent, Order>(
  answer: ApiResponse<OrderPage<Sent>>,
  { limit }: PageRequest,
  read: (record: Sent) => Order,
) {
  const { records, list, pages, total } = answer.data ?? (answer as OrderPage<Sent>)
  return { rows: listOf(records ?? list).map(read), pages: num(pages) || Math.ceil(num(total) / limit) }
}

/** For voucher orders and gift cards on sale: a page that isn't full is taken for the last, whatever `pages` says. */
export function voucherRows<Sent, Order>(
  answer: ApiResponse<OrderPage<Sent>>,
  request: PageRequest,
  read: (record: Sent) => Order,
): Rows<Order> {
  const { rows, pages } = orderRows(answer, request, read)
  return { rows, more: rows.length === request.limit && request.page < pages }
}
