import type { OrderAmounts } from '@/types'

/** The amounts of an order by their labels. The last one is the amount for which an invoice can be issued. */
export const orderAmounts = (order: OrderAmounts): Record<string, string> => ({
  订单金额: `￥${order.countprice ?? 0}`,
  优惠金额: `-￥${order.discount ?? 0}`,
  实付金额: `￥${order.paymoney ?? 0}`,
  使用赠额: `￥${order.useGiveBalance ?? 0}`,
  可开票金额: `￥${order.canInvoiceMoney ?? 0}`,
})
