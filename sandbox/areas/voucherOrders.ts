import { cancelGiftCardOrderApi, findMyGiftCardOrderPageApi } from '@/api/lzApi'
import type { Sent, VoucherOrderRecord } from '@/types'
import { on, page } from '../kit'
import { member } from '../members'
import { cancelOrder, type Order, orderOf, orders } from '../orders'

type VoucherOrder = Order<'voucher'>

const statuses = { unpaid: 1, paying: 1, paid: 2, closed: 4, refunded: 5 }
const statusOf = ({ state, details }: VoucherOrder) => (details.failed ? 3 : statuses[state])

/** The older records have other names for some of their fields. */
function record(order: VoucherOrder, index: number): Sent<VoucherOrderRecord> {
  const { orderno, title, amount, payTime, updateTime, details } = order
  const { count, picture } = details
  const status = statusOf(order)
  const common = { payTime, refundTime: status === 5 ? updateTime : undefined, imageUrl: picture }
  return index < 10
    ? { ...common, orderNo: orderno, payStatus: status, giftCardName: title, buyCount: count, totalMoney: amount }
    : { ...common, orderno, status: String(status), name: title, count, payAmount: amount.toFixed(2) }
}

on(findMyGiftCardOrderPageApi, call => {
  const owner = member(call)
  const { payStatus } = call.data
  const found = orders
    .filter((order): order is VoucherOrder => order.kind === 'voucher' && order.owner === owner)
    .map(record)
    .filter(order => payStatus === undefined || Number(order.payStatus ?? order.status) === Number(payStatus))
  return page(found, call.data)
})

on(cancelGiftCardOrderApi, call => {
  cancelOrder(orderOf({ ...call, data: { orderno: call.data.orderNo } }, 'voucher'))
  return null
})
