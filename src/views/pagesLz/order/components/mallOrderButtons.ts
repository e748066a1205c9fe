/*
 * Decides which buttons an order in the mall's list gets. The state of the order and its flags are
 * turned into a condition for each button, and the buttons whose condition holds are returned in
 * the order written here. The conditions are worked out once per call, so a changed order needs a
 * new call.
 */
import {
  cancelOrder,
  changeAddress,
  deleteOrder,
  mallOrderStates as states,
  payOrder,
  receiveOrder,
  type MallOrderView,
} from '@/domain/mallOrder'
import type { OrderAction } from '@/domain/order'
import { toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import { num } from '@/utils/values'

/** The stock for it is being made ready, so that its address stays. */
const IN_STOCK = 2

/** What can be done with an order of the mall in the list. */
export function mallOrderButtons(order: MallOrderView): OrderAction[] {
  const { orderSn, state, isLocked, isEvaluated, isSent, isPickedUp } = order
  const isOver = state === states.cancelled || state === states.closed
  // An unpaid order can change its address whatever its stock state. One waiting to be shipped can
  // do so only until its stock state is 2.
  const takesAddress = state === states.toPay || (state === states.toShip && num(order.stockState) !== IN_STOCK)
  const isOnItsWay = state === states.shipped && !isLocked

  // An unpaid order that is sent, not locked and has an amount due gets 修改地址, 取消订单 and 立即支付.
  const buttons: (OrderAction & { shows: boolean })[] = [
    { name: '修改地址', shows: isSent && !isLocked && takesAddress, run: () => changeAddress(order, 'orderList') },
    {
      name: '查看物流',
      shows: isSent && [states.shipped, states.partlyShipped, states.completed].includes(state),
      run: () => jump(pageUrl('pagesMall/view/logistics/lookLogistics', { orderSn })),
    },
    { name: '确认收货', isMain: true, shows: isOnItsWay && isSent, run: () => receiveOrder(order) },
    { name: '提货凭证', isMain: true, shows: isOnItsWay && isPickedUp, run: () => toast('敬请期待') },
    {
      name: '评价',
      isMain: true,
      shows: state === states.completed && !isEvaluated,
      run: () => jump(pageUrl('pagesMall/view/order/publishEvaluation', { orderSn })),
    },
    { name: '取消订单', shows: state === states.toPay, run: () => cancelOrder(order) },
    { name: '立即支付', isMain: true, shows: !!order.due, run: () => payOrder(order, 'orderList') },
    {
      name: '删除订单',
      shows: isOver || (state === states.completed && isEvaluated),
      run: () => deleteOrder(order),
    },
  ]
  return buttons.filter(({ shows }) => shows)
}
