import type { MallDetailLine, MallOrderDetail, MallOrderSummary } from '@/types'
import { listOf, num } from '@/utils/values'

export const mallOrderStates = {
  cancelled: 0,
  toPay: 10,
  toShip: 20,
  shipped: 30,
  partlyShipped: 31,
  completed: 40,
  closed: 50,
}

export const mallOrderTypes = { ordinary: 1, group: 102, presale: 103, flashSale: 104, ladderGroup: 105 }

/** Which part is due, for orders that are paid in two parts. */
export const mallOrderStages = { deposit: 101, balance: 102 }

/** The `state` of the mall's answer when the order doesn't exist, or no longer does. */
export const NO_SUCH_ORDER = 267

const [COURIER, PICK_UP, RIDER] = [1, 2, 3]
const EVALUATED = 3

/** An order from the list of orders or from its own page. These two have the order's products in different fields. */
export interface MallOrderRecord
  extends
    MallOrderSummary,
    Pick<
      MallOrderDetail,
      'childOrdersVOS' | 'presellInfo' | 'ladderGroupDetailInfo' | 'isSelfDelivery' | 'orderDeliver'
    > {
  /** The order's products, if the order comes from a list in the chat. */
  orderProductList?: MallDetailLine[]
}

export const linesOf = ({
  orderProductListVOList,
  orderProductList,
  childOrdersVOS,
}: MallOrderRecord): MallDetailLine[] =>
  listOf(
    orderProductListVOList ??
      orderProductList ??
      listOf(childOrdersVOS).flatMap(({ orderProductListVOList: lines }) => listOf(lines)),
  )

const readLine = (line: MallDetailLine) => ({
  ...line,
  number: num(line.productNum),
  isGift: num(line.isGift) !== 0,
})
export type MallLineView = ReturnType<typeof readLine>

/** Whether a rider takes care of the order. The rider's state then shows in place of the order's own. */
const hasRider = (riderState: number) => riderState >= 10 && riderState <= 40

function stateTextOf({ stockStateValue, orderStateValue, riderState, riderStateValue, ...order }: MallOrderRecord) {
  const state = num(order.orderState)
  const isCovered = hasRider(num(riderState)) && (state === mallOrderStates.toShip || state === mallOrderStates.shipped)
  const own = stockStateValue || (isCovered ? '' : orderStateValue)
  return [own, num(riderState) ? riderStateValue : ''].filter(Boolean).join('、')
}

/** The title of the order's own page. */
function stateTitleOf(order: MallOrderRecord) {
  const { orderState, orderStateValue, stockStateValue, riderState, riderStateValue } = order
  if (num(orderState) === mallOrderStates.toShip) return stateTextOf(order)
  return [orderStateValue, stockStateValue, num(riderState) ? riderStateValue : ''].filter(Boolean).join('、')
}

/**
 * For an order whose balance is due: `isOpen` tells whether the balance can be paid yet, and `isRefundDeposit` whether
 * a member who cancels gets the deposit back. Gives undefined for all other orders.
 */
function balanceOf(order: MallOrderRecord) {
  const { presale, ladderGroup } = mallOrderTypes
  const type = num(order.orderType)
  const { presellInfo, ladderGroupDetailInfo } = order
  const stage = { isStartRemainPay: true, ...order, ...presellInfo, ...ladderGroupDetailInfo }
  if (num(stage.orderSubState) !== mallOrderStages.balance || (type !== presale && type !== ladderGroup))
    return undefined
  const hasOpened = type === ladderGroup || (stage.isStartRemainPay && num(stage.remainEndTime, Infinity) > 0)
  return { isOpen: hasOpened && num(stage.depositRemainTime) <= 0, isRefundDeposit: stage.isRefundDeposit }
}

export function readMallOrder(order: MallOrderRecord) {
  const { orderSn = '', parentSn = '', paySn = '' } = order
  const isPhysical = num(order.isVirtualGoods, 1) === 1
  const deliverMethod = num(order.deliverMethod)
  const balance = balanceOf(order)
  const isPayable = num(order.orderState) === mallOrderStates.toPay && balance?.isOpen !== false
  return {
    ...order,
    ...{ orderSn, parentSn, paySn },
    state: num(order.orderState),
    stateText: stateTextOf(order),
    stateTitle: stateTitleOf(order),
    type: num(order.orderType),
    isPhysical,
    isByCourier: isPhysical && deliverMethod === COURIER,
    /** The member has to confirm the arrival: a courier or the shop's own staff bring the order. */
    isConfirmedByMember: deliverMethod === COURIER || (deliverMethod === RIDER && num(order.isSelfDelivery) === 1),
    isForPickUp: isPhysical && deliverMethod === PICK_UP,
    isLocked: num(order.lockState) !== 0,
    isEvaluated: num(order.evaluateState) === EVALUATED,
    /** What the member can pay now, if anything: the `balance`, or `whole` for the full price or the deposit. */
    due: isPayable ? (balance ? ('balance' as const) : ('whole' as const)) : undefined,
    /** A member who cancels the order doesn't get the deposit back. */
    losesDeposit: !!balance && !balance.isRefundDeposit,
    lines: linesOf(order).map(readLine),
  }
}
export type MallOrderView = ReturnType<typeof readMallOrder>
