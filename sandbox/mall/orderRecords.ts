/*
 * Turns the sandbox's mall orders into the records that the app receives: `summary` builds an
 * entry of the order list, and `detailOf` the page of one order. Both take an `Entry`, which is an
 * order with the shops' parts to show together, and both start from `common`, so list and page
 * agree on state, numbers and delivery. Amounts are added up from the parts by `sum`, while
 * `depositStage` supplies what is special about orders with a deposit. The code here reads the
 * order without changing it. Countdowns depend on the current time, so a record is right just for
 * the moment it is built. An entry needs at least one part, since the first one stands for the
 * order in many fields.
 */
import dayjs from 'dayjs'
import type { MallDetailLine, MallOrderAmounts, MallOrderDetail, MallOrderPart, MallOrderSummary, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { timeText } from '../times'
import { afterSaleOf, buttonOf, isLocked } from './afterSales'
import {
  amountOf,
  CANCELLED,
  CLOSED,
  COMPLETED,
  deliveryOf,
  type Entry,
  goodsAmountOf,
  imageOf,
  isVirtual,
  type MallOrder,
  type Part,
  PARTLY_SHIPPED,
  receivedAt,
  riders,
  SHIPPED,
  type SoldLine,
  stateOf,
  TO_PAY,
  TO_SHIP,
} from './orders'
import { COURIER } from './shops'
import { FLASH_SALE, GROUP, LADDER_GROUP, PRESALE } from './stock'

const states: Record<number, string> = {
  [CANCELLED]: '已取消',
  [TO_PAY]: '待付款',
  [TO_SHIP]: '待发货',
  [SHIPPED]: '待收货',
  [PARTLY_SHIPPED]: '部分发货',
  [COMPLETED]: '已完成',
  [CLOSED]: '交易关闭',
}
/**
 * States without a colour here get the fallback `#FF5034` in `summary`.
 */
const colours: Record<number, string> = { [CANCELLED]: '#8A8F99', [CLOSED]: '#8A8F99', [COMPLETED]: '#333333' }
const stocks = { 1: '备货中', 2: '备货完成' }
const kinds: Record<number, string> = {
  1: '普通',
  [GROUP]: '拼团',
  [PRESALE]: '预售',
  [FLASH_SALE]: '秒杀',
  [LADDER_GROUP]: '阶梯团',
}

const [OPEN, LOCKED] = [0, 1]
const [GOODS, SERVICE, CODES] = [1, 2, 3]
const [NOT_EVALUATED, EVALUATED] = [1, 3]

/**
 * One line that isn't virtual makes the whole order `GOODS`. `CODES` needs every line to be a
 * code, so a code together with a service counts as `SERVICE`.
 */
const kindOf = (lines: SoldLine[]) => {
  if (!isVirtual(lines)) return GOODS
  return lines.every(({ goods }) => goods.virtual === 'code') ? CODES : SERVICE
}

/**
 * Whole seconds until a time. A missing time and a time in the past both give 0, so a countdown
 * can't become negative.
 */
const secondsTo = (time?: string) => (time ? Math.max(0, dayjs(time).diff(dayjs(), 'second')) : 0)

const [DEPOSIT, BALANCE, BALANCE_PAID] = [101, 102, 103]

/** How far the payment is, for an order with a deposit. */
function depositStage({ details: { deposit, isKnown }, payUntil }: MallOrder) {
  // Without a deposit there is no stage at all, so callers must cope with `undefined`.
  if (!deposit) return
  // Counts down to the moment when the balance can be paid. Right after the deposit, `openBalance`
  // has set `opens` 3 days ahead and `payUntil` 3 days later still, so the two countdowns start
  // near 259200 and 518400 seconds. At 0 the balance is open, which `isDepositSafe` and
  // `isStartRemainPay` rely on.
  const depositRemainTime = deposit.paid && !isKnown ? secondsTo(deposit.opens) : 0
  return {
    orderSubState: isKnown ? BALANCE_PAID : deposit.paid ? BALANCE : DEPOSIT,
    depositRemainTime,
    remainEndTime: deposit.paid && !isKnown ? secondsTo(payUntil) : 0,
  }
}

/** Whether a member who cancels now gets the deposit back: only in a group, until the rest of the price can be paid. */
export const isDepositSafe = (order: MallOrder) =>
  order.details.type === LADDER_GROUP && !!depositStage(order)?.depositRemainTime

/**
 * A gift goes by its own name and shows no specification, though it still carries the ids of its
 * goods and product. The after-sale text stays empty until there is an after-sale for the line.
 */
const lineRecord = (part: Part, line: SoldLine) => ({
  goodsId: line.goods.id,
  productId: line.product.id,
  productImage: imageOf(line),
  goodsName: line.gift ?? line.goods.name,
  specValues: line.gift ? '' : line.product.values.join(' '),
  isGift: line.gift ? 1 : 0,
  productShowPrice: line.price,
  productNum: line.number,
  afsStateValue: afterSaleOf(line) && buttonOf(part, line)?.[1],
})

/** The fields that the list of orders and the page of an order have in common. */
function common({ order, parts }: Entry) {
  const { parentSn, type, isKnown } = order.details
  const [first] = parts as [Part]
  const lines = parts.flatMap(({ lines }) => lines)
  // Several paid parts show the stage of the one that is furthest behind: with one part at 20 and
  // another at 40, the order is still at 20. This needs the stage numbers to grow with progress.
  // `CLOSED` is the highest, so a closed part doesn't hide one that is still open.
  const orderState = parts.length > 1 && isKnown ? Math.min(...parts.map(({ stage }) => stage)) : stateOf(order, first)
  // `begin` moves services to `SHIPPED` as soon as they are paid. Nothing is on its way then, so
  // the label says that the order waits to be used.
  const isUsed = orderState === SHIPPED && isVirtual(lines)
  // Several parts together go by the parent number, a single one by its own. One locked part locks
  // the whole entry and one courier part makes it a courier order, but it counts as evaluated only
  // when every part is.
  return {
    orderSn: parts.length > 1 ? parentSn : first.orderSn,
    parentSn,
    paySn: order.orderno,
    orderState,
    orderStateValue: isUsed ? '待使用' : states[orderState],
    ...(isKnown && {
      stockState: first.stock,
      stockStateValue: first.stock && stocks[first.stock],
      riderState: first.rider,
      riderStateValue: first.rider && riders[first.rider],
    }),
    orderType: type,
    orderSubState: depositStage(order)?.orderSubState,
    isRefundDeposit: isDepositSafe(order),
    lockState: parts.some(isLocked) ? LOCKED : OPEN,
    isVirtualGoods: kindOf(lines),
    deliverMethod: parts.some(part => deliveryOf(part) === COURIER) ? COURIER : deliveryOf(first),
    evaluateState: parts.every(({ evaluated }) => evaluated) ? EVALUATED : NOT_EVALUATED,
    shopType: first.shop.type,
  }
}

/**
 * Rounds after adding, so that fractions left over from floating-point sums don't reach the app.
 */
const sum = (parts: Part[], amount: (part: Part) => number) =>
  roundMoney(parts.reduce((sum, part) => sum + amount(part), 0))

/**
 * Deposit prices are per piece, and gifts have no share in them: two pieces and one gift count as
 * 2.
 */
const piecesIn = (parts: Part[]) =>
  sum(parts, ({ lines }) => lines.reduce((all, { number, gift }) => all + (gift ? 0 : number), 0))

/** What is to be paid now, or was paid in all. */
function moneyOf({ order, parts }: Entry): number {
  const { deposit, isKnown } = order.details
  const first = deposit?.paid ? deposit.first * piecesIn(parts) : 0
  // The parts still hold the unpaid balance at this point, so a cancelled order must return early
  // with just the deposit that was paid.
  if (first && stateOf(order, parts[0]!) === CANCELLED) return roundMoney(first)
  // Once the deposit is paid, `openBalance` replaces the goods amount with the balance, so the
  // parts alone no longer give the full price. With a deposit of 50, a balance of 300 and 2
  // pieces, this gives 600 plus freight while the balance is due, and 700 plus freight once it is
  // paid.
  return roundMoney(sum(parts, amountOf) + (isKnown ? first : 0))
}

/** A deposit can take more off the price than the member has paid for it. This is the difference. */
const gainOf = ({ order, parts }: Entry) => {
  const { deposit, isKnown } = order.details
  // If 50 paid counts as 100 of the price, 2 pieces gain 100. It stays 0 until the balance is
  // paid.
  return deposit && isKnown ? roundMoney((deposit.worth - deposit.first) * piecesIn(parts)) : 0
}

export function summary(entry: Entry): Sent<MallOrderSummary> {
  const { order, parts } = entry
  const { type, placeOrderSn } = order.details
  const [first] = parts as [Part]
  const { address } = first
  // Parts of several shops have no single shop to name, so the id becomes 0 and the names are
  // joined.
  const isAlone = parts.length === 1
  const lines = parts.flatMap(({ lines }) => lines)
  const record = common(entry)
  const { depositRemainTime, remainEndTime } = depositStage(order) ?? {}
  // `goodsNum` leaves out gifts, but the product list includes them, so the two needn't match.
  return {
    ...record,
    stateTipColor: colours[record.orderState] ?? '#FF5034',
    ...{ depositRemainTime, remainEndTime, placeOrderSn },
    storeId: isAlone ? first.shop.id : 0,
    storeName: isAlone ? first.shop.name : parts.map(({ shop }) => shop.name).join('、'),
    receiverAddress: address?.detailAddress,
    receiverMobile: address?.dealMobile,
    deliverTime: type === PRESALE ? dayjs(order.createTime).add(20, 'day').format('YYYY-MM-DD') : undefined,
    goodsNum: lines.reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0),
    totalMoney: moneyOf(entry),
    orderProductListVOList: parts.flatMap(part => part.lines.map(line => lineRecord(part, line))),
  }
}

/**
 * Used for all parts of an entry and, through `partRecord`, for one shop's part.
 * `originalOrderAmount` is already less coupons and points, but has no freight in it and ignores a
 * price change by the shop.
 */
const amounts = (parts: Part[]): Sent<MallOrderAmounts> => ({
  goodsAmount: sum(parts, ({ goodsAmount }) => goodsAmount),
  fullDiscountAmount: sum(parts, ({ promotion }) => promotion),
  storeVoucherAmount: sum(parts, ({ shopCoupon }) => shopCoupon),
  platformVoucherAmount: sum(parts, ({ mallCoupon }) => mallCoupon),
  integralCashAmount: sum(parts, ({ pointsOff }) => pointsOff),
  originalExpressFee: sum(parts, ({ freight }) => freight),
  freightCouponAmount: sum(parts, ({ freightCoupon }) => freightCoupon),
  originalOrderAmount: sum(parts, goodsAmountOf),
  orderAmount: sum(parts, amountOf),
})

function detailLine(order: MallOrder, part: Part, line: SoldLine): Sent<MallDetailLine> {
  // The mall offers no after-sale button before it knows of the payment. The empty list then
  // leaves both fields undefined.
  const [afsButton, afsButtonValue] = (order.details.isKnown && buttonOf(part, line)) || []
  return { ...lineRecord(part, line), orderProductId: line.id, afsSn: afterSaleOf(line)?.sn, afsButton, afsButtonValue }
}

const partRecord = (order: MallOrder, part: Part): Sent<MallOrderPart> => ({
  ...amounts([part]),
  orderSn: part.orderSn,
  storeId: part.shop.id,
  storeName: part.shop.name,
  storeLogo: part.shop.logo,
  shopType: part.shop.type,
  // A new shop has no telephone number yet.
  servicePhone: part.shop.scores && '0991-3800000',
  deliverMethod: deliveryOf(part),
  orderRemark: part.note?.remark,
  orderProductListVOList: part.lines.map(line => detailLine(order, part, line)),
})

/** The deposit and the rest of the price, in the fields for a presale or a group. */
function depositRecords(order: MallOrder, parts: Part[]): Sent<MallOrderDetail> {
  const { type, deposit } = order.details
  // A presale without a deposit is paid in full at once, so there are no stages to report.
  if (type === PRESALE && !deposit) return { presellInfo: { isAllPay: 1 } }
  if (!deposit) return {}
  const pieces = piecesIn(parts)
  // The names on the left must keep the order of the prices on the right.
  const [first, worth, second] = [deposit.first, deposit.worth, deposit.second].map(price => roundMoney(price * pieces))
  // `remainAmount` is the balance for the goods alone. After the deposit, `order.amount` is the
  // balance with freight: 2 pieces at 300 and 10 for freight give 600 and 610.
  const stage = { ...depositStage(order), remainAmount: second, needRemainAmount: deposit.paid ? order.amount : second }
  if (type === LADDER_GROUP)
    return { ladderGroupDetailInfo: { ...stage, advanceDeposit: first, needAdvanceDeposit: first } }
  return {
    presellInfo: {
      ...stage,
      isAllPay: 0,
      depositAmount: first,
      firstExpand: worth,
      needDepositAmount: first,
      isStartRemainPay: !!deposit.paid && !stage.depositRemainTime,
      remainStartTime: deposit.opens,
    },
  }
}

/**
 * Comes first in `orderLogs`, which runs from the newest entry to the oldest.
 */
const closing = ({ details: { ended }, updateTime }: MallOrder) =>
  ended ? [{ orderStateLog: CANCELLED, logTime: updateTime }] : []

/** Why an order was cancelled. If money came after that, the text says that it was refunded. */
const reasonOf = ({ state, details: { ended } }: MallOrder) =>
  state === 'refunded' ? `${ended}，支付的款项已原路退回` : ended

export function detailOf(entry: Entry): Sent<MallOrderDetail> {
  const { order, parts } = entry
  const { deposit, isKnown, reserve, type } = order.details
  const [first] = parts as [Part]
  const { address } = first
  const { invoice } = first.note ?? {}
  const parcels = parts.flatMap(part => part.parcels.map(({ id }) => ({ deliverId: id })))
  // `fullDiscountAmount` must follow the spread of `amounts`, whose value it replaces in order to
  // add the deposit's gain. Between the two payments `actualPayment` is the deposit, because
  // `moneyOf` would give the balance that is still due. An unpaid order without `payUntil` shows a
  // cancel time 30 minutes after its creation, but no countdown.
  return {
    ...common(entry),
    ...amounts(parts),
    fullDiscountAmount: roundMoney(sum(parts, ({ promotion }) => promotion) + gainOf(entry)),
    ...depositRecords(order, parts),
    totalMoney: sum(parts, ({ lines }) => lines.reduce((all, { price, number }) => all + price * number, 0)),
    actualPayment: deposit?.paid && !isKnown ? roundMoney(deposit.first * piecesIn(parts)) : moneyOf(entry),
    payState: isKnown || deposit?.paid ? 1 : 0,
    tradeSn: isKnown && order.payName === '微信' ? `4200${order.orderno}` : undefined,
    orderTypeValue: kinds[type],
    isSelfDelivery: first.delivery === COURIER ? 0 : 1,
    createTime: order.createTime,
    ...(stateOf(order, first) === TO_PAY && {
      cancelTime: order.payUntil ?? timeText(dayjs(order.createTime).add(30, 'minute')),
      remainTime: order.payUntil && secondsTo(order.payUntil),
    }),
    autoReceiveTime: receivedAt(first),
    refuseReason: reasonOf(order) ?? (first.stage === CLOSED ? '商品已全部退款' : undefined),
    receiverName: address?.memberName,
    receiverMobile: address?.dealMobile,
    receiverAreaInfo: address?.addressAll,
    receiverAddress: address?.detailAddress,
    invoice: invoice && { invoiceTitle: `${invoice.title} ${invoice.content}` },
    orderRemark: parts.length > 1 ? undefined : first.note?.remark,
    orderLogs: [
      ...closing(order),
      ...first.log.map(({ state, time }) => ({ orderStateLog: state, logTime: time })),
      { orderStateLog: TO_PAY, logTime: order.createTime },
    ],
    orderReserveList: reserve.map(({ reserveName, reserveValue }) => ({ reserveName, reserveValue })),
    childOrdersVOS: parts.map(part => partRecord(order, part)),
    orderDeliver: parcels.length === 1 ? parcels[0] : undefined,
    // Some shops name a single parcel only in `orderDeliver`.
    orderDeliverList: parcels.length === 1 && !first.shop.own ? undefined : parcels,
  }
}
