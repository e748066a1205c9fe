/*
 * Decides which buttons a mall order shows and what a tap on each one does. The order's state,
 * lock and way of delivery, together with the place where it is shown, are first condensed into a
 * few flags. A table then pairs each button with its condition, and the buttons whose condition
 * holds are returned in the table's order. Taps run the order actions, open another page or show
 * the pick-up voucher.
 */
import type { OrderAction } from '@/domain/order'
import { fetchScript } from '@/platform/fetchScript'
import { lazyPopup } from '@/platform/lazyPopup'
import { showPopup } from '@/platform/popup'
import { styled } from '@/platform/styles'
import { jump, pageUrl } from '@/runtime'
import { num } from '@/utils/values'
import { cancelOrder, changeAddress, deleteOrder, payOrder, receiveOrder } from './actions'
import { mallOrderStates as states, type MallOrderView } from './order'

/** The `stockState` of an order whose goods are ready at the shop: its address can't be changed any more. */
const IN_STOCK = 2

const loadVoucher = styled(() => import('./PickUpVoucher.vue'))
const showVoucher = lazyPopup(
  () => fetchScript(loadVoucher()),
  ({ default: PickUpVoucher }, order: MallOrderView) => showPopup(PickUpVoucher, () => ({ order })),
)

interface Steps {
  receive?: () => unknown
  remove?: () => unknown
}

/** An order's buttons. Its own page passes functions for `receive` and `remove` that also lead to another page. */
export function mallOrderButtons(
  order: MallOrderView,
  place: 'orderList' | 'orderDetail',
  { receive = () => receiveOrder(order), remove = () => deleteOrder(order) }: Steps = {},
): OrderAction[] {
  const { orderSn, state, isLocked, isEvaluated, isByCourier, isForPickUp, isConfirmedByMember } = order
  const isInList = place === 'orderList'
  const isOver = state === states.cancelled || state === states.closed
  // For an unpaid order a lock matters only in the list; for a paid one it rules out a new address
  // in both places. Goods made ready do so too: state `toShip` with a `stockState` of 2 gives
  // false.
  const takesAddress =
    (state === states.toPay && !(isInList && isLocked)) ||
    (state === states.toShip && !isLocked && num(order.stockState) !== IN_STOCK)
  // A lock takes away the buttons for receipt and for the voucher, but not the one for logistics,
  // which tests the state alone.
  const isOnItsWay = state === states.shipped && !isLocked

  // The sequence here is the sequence that callers get. Conditions are independent, so several
  // buttons can show at once, and a new state needs a check against each of them.
  const buttons: (OrderAction & { shows: boolean })[] = [
    { name: '修改地址', shows: isByCourier && takesAddress, run: () => changeAddress(order, place) },
    {
      name: '查看物流',
      shows: isByCourier && [states.shipped, states.partlyShipped, states.completed].includes(state),
      // The address is built at the tap. An order without `orderDeliver` still opens the page,
      // with `deliverId` undefined.
      run: () =>
        jump(pageUrl('pagesMall/view/logistics/lookLogistics', { orderSn, deliverId: order.orderDeliver?.deliverId })),
    },
    {
      name: '确认收货',
      isMain: true,
      shows: isOnItsWay && (isInList ? isByCourier : isConfirmedByMember),
      run: receive,
    },
    { name: '提货凭证', isMain: true, shows: isOnItsWay && isForPickUp, run: () => showVoucher(order) },
    {
      name: '评价',
      isMain: true,
      shows: state === states.completed && !isEvaluated,
      run: () => jump(pageUrl('pagesMall/view/order/publishEvaluation', { orderSn })),
    },
    { name: '取消订单', shows: state === states.toPay, run: () => cancelOrder(order) },
    { name: isInList ? '立即支付' : '去付款', isMain: true, shows: !!order.due, run: () => payOrder(order, place) },
    {
      name: '删除订单',
      shows: isOver || (isInList && state === states.completed && isEvaluated),
      run: remove,
    },
  ]
  return buttons.filter(({ shows }) => shows)
}
