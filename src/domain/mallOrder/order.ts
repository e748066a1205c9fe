import type { MallDetailLine, MallOrderDetail, MallOrderSummary } from '@/types'
import { listOf, num } from '@/utils/values'

/** The states of an order of the mall. */
export const mallOrderStates = {
  cancelled: 0,
  toPay: 10,
  toShip: 20,
  shipped: 30,
  partlyShipped: 31,
  completed: 40,
  closed: 50,
}

/** How its orders come about. */
export const mallOrderTypes = { ordinary: 1, group: 102, presale: 103, flashSale: 104, ladderGroup: 105 }

/** Some are paid in two parts, of which one is due. */
export const mallOrderStages = { deposit: 101, balance: 102 }

/** How the mall answers about an order that there isn't, or no longer. */
export const NO_SUCH_ORDER = 267

const [COURIER, PICK_UP, RIDER] = [1, 2, 3]
const EVALUATED = 3

/** A row of a list, or the whole record. They differ in where they have the lines. */
export interface MallOrderRecord
  extends
    MallOrderSummary,
    Pick<
      MallOrderDetail,
      'childOrdersVOS' | 'presellInfo' | 'ladderGroupDetailInfo' | 'isSelfDelivery' | 'orderDeliver'
    > {
  /** In the lists of the chat. */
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

/** A rider's word takes the place of the order's own as long as one is on the way. */
const hasRider = (riderState: number) => riderState >= 10 && riderState <= 40

function stateTextOf({ stockStateValue, orderStateValue, riderState, riderStateValue, ...order }: MallOrderRecord) {
  const state = num(order.orderState)
  const isCovered = hasRider(num(riderState)) && (state === mallOrderStates.toShip || state === mallOrderStates.shipped)
  const own = stockStateValue || (isCovered ? '' : orderStateValue)
  return [own, num(riderState) ? riderStateValue : ''].filter(Boolean).join('、')
}

/** On its own page an order says how far it is, and only then what the shop and the rider do. */
function stateTitleOf(order: MallOrderRecord) {
  const { orderState, orderStateValue, stockStateValue, riderState, riderStateValue } = order
  if (num(orderState) === mallOrderStates.toShip) return stateTextOf(order)
  return [orderStateValue, stockStateValue, num(riderState) ? riderStateValue : ''].filter(Boolean).join('、')
}

/** The balance of an order whose deposit is paid. */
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

/** Reads an order of the mall. */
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
    /** A courier brings it. */
    isSent: isPhysical && deliverMethod === COURIER,
    /** The member confirms that it has come. */
    isBrought: deliverMethod === COURIER || (deliverMethod === RIDER && num(order.isSelfDelivery) === 1),
    isPickedUp: isPhysical && deliverMethod === PICK_UP,
    isLocked: num(order.lockState) !== 0,
    isEvaluated: num(order.evaluateState) === EVALUATED,
    /** What there is to pay: a balance on the page that confirms it, anything else at the cashier. */
    due: isPayable ? (balance ? ('balance' as const) : ('whole' as const)) : undefined,
    /** Whoever cancels it gets no deposit back. */
    losesDeposit: !!balance && !balance.isRefundDeposit,
    lines: linesOf(order).map(readLine),
  }
}
export type MallOrderView = ReturnType<typeof readMallOrder>
