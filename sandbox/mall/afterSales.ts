import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { Refusal, state } from '../kit'
import type { Member } from '../members'
import { newNumber } from '../numbers'
import { points } from '../points'
import { timeText } from '../times'
import { type Held, UNUSED } from './coupons'
import {
  CLOSED,
  COMPLETED,
  goodsAmountOf,
  type MallOrder,
  type Part,
  PARTLY_SHIPPED,
  SHIPPED,
  type SoldLine,
  TO_SHIP,
} from './orders'
import { refundMoney } from './payments'
import { takeFromShelf } from './stock'
import { POINTS_PER_YUAN, shares } from './prices'
import { lowerReward } from './rewards'
import { openOf } from './shipping'

export const [RETURN, EXCHANGE, REFUND] = [1, 2, 3] as const
export const [WAITING, RETURNED, REVIEWED, AGREED, REFUSED, PAYING_OUT, DONE] = [
  100, 102, 200, 201, 202, 203, 300,
] as const

/** A member's request to return or exchange goods of an order, or only to get their price back. */
export interface AfterSale {
  sn: string
  order: MallOrder
  part: Part
  line: SoldLine
  number: number
  amount: number
  /** How much of `amount` is freight. */
  freight: number
  /** How many of the points that were spent on the goods come back. */
  points: number
  type: typeof RETURN | typeof EXCHANGE | typeof REFUND
  stage:
    | typeof WAITING
    | typeof RETURNED
    | typeof REVIEWED
    | typeof AGREED
    | typeof REFUSED
    | typeof PAYING_OUT
    | typeof DONE
  reason: string
  description: string
  images: string[]
  time: string
  deadline?: string
  refusal?: string
  /** A text that says where the refund has gone. */
  paidTo?: string
  parcel?: { courier: string; number: string; time: string }
  /** The oldest first. */
  log: { stage: number; text: string; time: string }[]
}

/** The newest first. */
export const afterSales = state<AfterSale[]>(() => [])

const isOpen = ({ stage }: AfterSale) => stage !== REFUSED && stage !== DONE

export const afterSaleOf = (line: SoldLine) => afterSales.find(other => other.line === line)

/** How many pieces of a line the member can still return or get refunded. */
export const leftOf = (line: SoldLine) =>
  afterSales
    .filter(other => other.line === line && other.stage !== REFUSED && other.type !== EXCHANGE)
    .reduce((left, { number }) => left - number, line.number)

export const isLocked = ({ lines }: Part) =>
  lines.some(line => afterSales.some(one => one.line === line && isOpen(one)))

const [UNSENT, SENT, RECEIVED] = [100, 200, 300]
const DAYS_TO_APPLY = 15

function firstButton({ stage, log }: Part, line: SoldLine): number | undefined {
  if (stage === TO_SHIP || (stage === PARTLY_SHIPPED && !line.sent)) return UNSENT
  if (stage === SHIPPED || stage === PARTLY_SHIPPED) return SENT
  const isRecent = dayjs().diff(log[0]?.time, 'day') < DAYS_TO_APPLY
  return stage === COMPLETED && isRecent && line.goods.virtual !== 'code' ? RECEIVED : undefined
}

/**
 * The button of a line with which members ask for a refund or return, or see what has become of it: its number and
 * text.
 */
export function buttonOf(part: Part, line: SoldLine): [code: number, text: string] | undefined {
  const known = afterSaleOf(line)
  if (known?.stage === REFUSED) return [301, '售后被拒']
  if (known?.type === EXCHANGE) return isOpen(known) ? [403, '换货中'] : [404, '换货完成']
  if (known) return isOpen(known) ? [401, '退款中'] : [402, '退款成功']
  const first = line.gift ? undefined : firstButton(part, line)
  if (first) return [first, first === UNSENT ? '申请退款' : '申请售后']
}

/**
 * The number of the same button on the form for a request. If the member can ask again, the number is as if they had
 * never asked.
 */
export const applyingButtonOf = (part: Part, line: SoldLine) =>
  isOpenFor(part, line) ? firstButton(part, line) : buttonOf(part, line)?.[0]

/** Whether the member can ask for a refund or return now, for the first time or again. */
export const isOpenFor = (part: Part, line: SoldLine) => {
  const known = afterSaleOf(line)
  return !line.gift && !(known && isOpen(known)) && leftOf(line) > 0 && firstButton(part, line) !== undefined
}

/** What was paid for each line. */
function paidFor({ details: { deposit } }: MallOrder, part: Part): Map<SoldLine, number> {
  const { lines, lowered } = part
  const first = deposit ? deposit.first * lines.reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0) : 0
  const sizes = lines.map(({ price, number }) => price * number)
  const amounts = shares(roundMoney(goodsAmountOf(part) - lowered + first), sizes)
  return new Map(lines.map((line, index) => [line, amounts[index]!]))
}

export type Choice = [line: SoldLine, number: number]

/** The part of a line's amount for the pieces that go back now. The parts for all pieces add up to the whole amount. */
function shareOf(amount: number, [line, number]: Choice, round: (value: number) => number = roundMoney): number {
  const gone = line.number - leftOf(line)
  const until = (pieces: number) => round((amount * pieces) / line.number)
  return round(until(gone + number) - until(gone))
}

export const moneyFor = (order: MallOrder, part: Part, choice: Choice): number =>
  shareOf(paidFor(order, part).get(choice[0])!, choice)

function pointsFor({ lines, pointsOff }: Part, choice: Choice): number {
  const sizes = lines.map(({ price, number }) => price * number)
  const spent = shares(pointsOff, sizes)[lines.indexOf(choice[0])]! * POINTS_PER_YUAN
  return shareOf(spent, choice, Math.round)
}

/** The freight to refund: all of it, if these pieces are the last of an order of which nothing was sent, else none. */
export function freightFor(part: Part, choices: Choice[]): number {
  const { stage, lines, freight, freightCoupon } = part
  const isBack = afterSales.some(other => other.part === part && other.freight && other.stage !== REFUSED)
  const isNothingLeft = lines.every(
    line => line.gift || leftOf(line) === choices.reduce((sum, [own, number]) => sum + (own === line ? number : 0), 0),
  )
  return stage === TO_SHIP && isNothingLeft && !isBack ? roundMoney(freight - freightCoupon) : 0
}

type Application = Pick<AfterSale, 'type' | 'reason'> & Partial<Pick<AfterSale, 'description' | 'images' | 'time'>>

export function apply(order: MallOrder, part: Part, choices: Choice[], application: Application): AfterSale[] {
  if (!order.details.isKnown) throw new Refusal('订单尚未支付', 255)
  for (const [line, number] of choices) {
    if (!isOpenFor(part, line)) throw new Refusal('该商品已申请售后，请勿重复提交', 255)
    if (!(number > 0) || number > leftOf(line)) throw new Refusal('申请件数超过可退件数', 255)
  }
  const freight = freightFor(part, choices)
  const { time = timeText() } = application
  return choices.map(([line, number], index) => {
    const ownFreight = index ? 0 : freight
    const added: AfterSale = {
      ...{ sn: newNumber('A', time), order, part, line, number, description: '', images: [], time },
      ...application,
      stage: WAITING,
      amount: application.type === EXCHANGE ? 0 : roundMoney(moneyFor(order, part, [line, number]) + ownFreight),
      freight: ownFreight,
      points: application.type === EXCHANGE ? 0 : pointsFor(part, [line, number]),
      deadline: timeText(dayjs(time).add(2, 'day')),
      log: [{ stage: WAITING, text: '您的申请已提交，等待商家处理', time }],
    }
    afterSales.unshift(added)
    return added
  })
}

function step(one: AfterSale, stage: AfterSale['stage'], text: string, days = 0, time = timeText()) {
  one.stage = stage
  one.deadline = days ? timeText(dayjs(time).add(days, 'day')) : undefined
  one.log.push({ stage, text, time })
}

/** Gives the member a coupon back once everything that it was used for has been refunded. */
function returnCoupons({ details }: MallOrder) {
  const isOver = ({ issue }: Held) =>
    details.parts.every(({ shop, stage }) => stage === CLOSED || (issue.shop && issue.shop !== shop))
  for (const held of details.coupons.filter(isOver)) held.state = UNUSED
  details.coupons = details.coupons.filter(held => !isOver(held))
}

function payOut(one: AfterSale, time?: string) {
  const { order, part, line, number, amount, type } = one
  if (type === EXCHANGE) return step(one, DONE, '换货完成，新的商品已寄出', 0, time)
  one.paidTo = refundMoney(order, amount)
  points.giveBack(order, one.points)
  const unsent = Math.min(number, openOf(line))
  line.dropped = (line.dropped ?? 0) + unsent
  takeFromShelf(line.product, -unsent)
  step(one, DONE, `退款成功，${one.paidTo}`, 0, time)
  const refunds = afterSales.filter(other => other.order === order && other.stage === DONE)
  lowerReward(
    order,
    refunds.reduce((sum, { amount }) => sum + amount, 0),
  )
  const sold = part.lines.filter(({ gift }) => !gift)
  if (sold.every(other => !leftOf(other) && afterSaleOf(other)?.stage === DONE)) {
    part.stage = CLOSED
    part.log.unshift({ state: CLOSED, time: one.log.at(-1)!.time })
    returnCoupons(order)
  } else if (part.stage === PARTLY_SHIPPED && !sold.some(openOf)) part.stage = SHIPPED
}

/** From this many yuan on, the mall has to approve a refund without a return, too. */
const LARGE = 500

/** Takes a request one step on: the shop agrees to it or has got the goods back, or the mall approves the refund. */
export function agree(one: AfterSale, time?: string) {
  const { stage, type, amount } = one
  if (stage === WAITING && type !== REFUND) return step(one, AGREED, '商家已同意，请寄回商品并填写物流单号', 7, time)
  if (stage === WAITING && amount >= LARGE) return step(one, REVIEWED, '商家已同意，等待平台审核退款', 0, time)
  if (stage === REFUSED || stage === DONE || stage === AGREED) throw new Refusal('It waits for nobody.')
  payOut(one, time)
}

export function refuse(one: AfterSale, reason: string, time?: string) {
  if (!isOpen(one)) throw new Refusal('It has ended.')
  one.refusal = reason
  step(one, REFUSED, `申请未通过：${reason}`, 0, time)
}

export function sendBack(one: AfterSale, parcel: NonNullable<AfterSale['parcel']>) {
  if (one.stage !== AGREED) throw new Refusal('售后状态已变化，请刷新后再试', 255)
  one.parcel = parcel
  step(one, RETURNED, `商品已寄出，${parcel.courier} ${parcel.number}`, 10, parcel.time)
}

/**
 * After the deadline, cancels a request if the member hasn't sent the goods back. If the shop hasn't answered, the
 * request goes on as if it had agreed.
 */
export function keepUp(one: AfterSale) {
  const { deadline } = one
  if (!deadline || !dayjs().isAfter(deadline)) return
  if (one.stage === AGREED) refuse(one, '超时未寄回商品，系统自动取消', deadline)
  else agree(one, deadline)
}

export function afterSaleWithSn(owner: Member, sn: unknown): AfterSale {
  const found = afterSales.find(one => one.sn === String(sn) && one.order.owner === owner)
  if (!found) throw new Refusal('售后单不存在', 255)
  keepUp(found)
  return found
}
