/*
 * Lets a member apply for a refund of a paid goods order, withdraw the application and read about
 * it, while two actions answer for the shop. Everything hangs on `details.refund`: applying
 * creates it as ASKED, withdrawing deletes it, and the actions turn it into AGREED or REFUSED.
 * Only an application that is still ASKED can be withdrawn or answered.
 */
import { applyRefundOrder, cancelRefundOrder, refundOrderDetail, refundOrderList } from '@/api/shopApi'
import type { PointsOrder, Sent } from '@/types'
import { action, appPage } from '../control'
import { type Call, on, page, Refusal } from '../kit'
import { member } from '../members'
import { orders, outcomes } from '../orders'
import { AGREED, ASKED, REFUSED } from '../pointsSales'
import { timeText } from '../times'
import { isGoods, kindOf, named, row, type Sold } from './pointsOrders'

/** What comes back is what was paid, whatever the member asks for. */
on(applyRefundOrder, call => {
  const { refundReason, linkPhone } = call.data
  const { details, state } = named(call)
  if (state !== 'paid') throw new Refusal('订单状态已变化，请刷新后再试')
  // Only a waiting application blocks a new one. After a refusal the member may apply again while
  // the order is paid, and the new object drops the old remark.
  if (details.refund?.state === ASKED) throw new Refusal('退款申请正在审核中，请勿重复提交')
  details.refund = {
    state: ASKED,
    time: timeText(),
    reason: Number(refundReason),
    phone: linkPhone,
  }
})

on(cancelRefundOrder, call => {
  const { details } = named(call)
  if (details.refund?.state !== ASKED) throw new Refusal('退款申请已处理，请刷新后再试')
  // Deleting the record, rather than giving it another state, also takes the order out of
  // `refunded` and so out of the member's list.
  delete details.refund
})

/** The latest application first. */
const refunded = () =>
  orders
    .filter(isGoods)
    .filter(({ details }) => details.refund)
    .toSorted((one, other) => other.details.refund!.time.localeCompare(one.details.refund!.time))

function summary(order: Sold): Sent<PointsOrder> {
  const { lines, points } = order.details
  // The fields after the spread replace those of `row`, above all `comList`, which here carries
  // prices and numbers too. An order needs at least one line, because the first one gives the
  // name.
  return {
    ...row(order),
    orderType: kindOf(order),
    comType: points ? 1 : 2,
    name: lines[0]!.goodsName,
    cartCommoditynum: JSON.stringify(lines.map(({ price }) => ({ price }))),
    comList: lines.map(({ icon, integrate, integrateAndCash, number }) => ({
      headIcon: icon,
      integrate,
      integrateAndCash,
      number,
    })),
  }
}

on(refundOrderList, call => {
  const owner = member(call)
  const own = refunded().filter(order => order.owner === owner)
  return page(own.map(summary), call.data)
})

on(refundOrderDetail, call => {
  const { orderno, amount, details } = named(call)
  const { refund, points } = details
  if (!refund) throw new Refusal('退款申请不存在')
  return {
    orderNumber: orderno,
    refundStatus: refund.state,
    refundReason: refund.reason,
    refundAmount: amount,
    refundIntegrate: points,
    refundCouponCount: 0,
    linkPhone: refund.phone,
    verifyRemark: refund.remark,
  }
})

/**
 * Without an order number the first waiting application in `refunded` is taken, which is the
 * latest. With a number, that order must be waiting itself.
 */
function lastAsked({ orderNumber }: Call['data']): Sold {
  const found = refunded().find(
    ({ orderno, details }) => details.refund!.state === ASKED && (!orderNumber || orderno === orderNumber),
  )
  if (!found) throw new Refusal('Nobody waits for a refund.')
  return found
}

const recordOf = ({ orderno }: Sold) => appPage('pagesShop/refund/record', { orderNumber: orderno })

action('Points shop', 'agreeToRefund', 'The shop agrees to the latest refund', data => {
  const order = lastAsked(data)
  order.details.refund!.state = AGREED
  outcomes.refunded(order)
  return recordOf(order)
})

// The standard remark steps in only when none is sent; an empty text stays empty. The rest of the
// data goes on to `lastAsked`, so an order number still works.
action(
  'Points shop',
  'refuseRefund',
  'The shop refuses it',
  ({ remark = '商品已经发出，请在收货后联系客服退货', ...data }) => {
    const order = lastAsked(data)
    Object.assign(order.details.refund!, { state: REFUSED, remark })
    return recordOf(order)
  },
)
