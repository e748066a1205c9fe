import dayjs from 'dayjs'
import type { ParcelEntry, PointsOrderLine, Sent, ShopAddress } from '@/types'
import { roundMoney } from '@/utils/money'
import { picture, Refusal } from './kit'
import type { Store } from './network/stores'
import type { Order } from './orders'
import { timeText } from './times'

/** What an order of the points shop has besides the fields that all orders share. */
export interface PointsSale {
  count: number
  lines: Sent<PointsOrderLine>[]
  /** What the order costs in points, besides the yuan. The points are taken when the order is paid. */
  points: number
  freight: number
  /** The member collects it at the store; otherwise a courier brings it. */
  isPickedUp?: boolean
  isDone?: boolean
  isCancelled?: boolean
  /**
   * If a store in a service area has sold the goods: that store, and the code with which the member collects them
   * there.
   */
  from?: { store: Store; code: string }
  parcel?: Parcel
  refund?: RefundRequest
  /** Where the courier takes it. */
  address?: Sent<ShopAddress>
  /** Another address that the member has asked for, and the shop's answer: 0 none yet, 1 agreed, 2 refused. */
  newAddress?: Sent<ShopAddress>
  addressChange?: 0 | 1 | 2
}

declare module './orders' {
  interface Sold {
    goods: PointsSale
  }
}

export const [ASKED, AGREED, REFUSED] = [0, 1, 2] as const

/** A member's request for a refund, and the shop's answer. */
export interface RefundRequest {
  state: typeof ASKED | typeof AGREED | typeof REFUSED
  time: string
  reason: number
  phone?: string
  /** Why it was refused. */
  remark?: string
}

interface Parcel {
  company?: string
  number: string
  /** The newest first. */
  trace: (ParcelEntry & Sent<ParcelEntry>)[]
}

interface Line {
  name: string
  yuan?: number
  points?: number
  number?: number
}

/** A line as the app orders it. `payAmount` and `payIntegral` are for all its pieces together. */
interface Ordered {
  goodsName: string
  img: string
  payAmount: number
  payIntegral: number
  number: number
}

const [YUAN, POINTS, BOTH] = [1, 2, 3]
const POINTS_FOR_A_YUAN = 100

function lineOf({ name, yuan = 0, points = 0, number = 1 }: Line): Sent<PointsOrderLine> {
  const price = roundMoney(yuan + points / POINTS_FOR_A_YUAN)
  const common = { icon: picture('goods', name), goodsName: name, number, price }
  if (yuan && points) return { ...common, priceState: BOTH, cashAndIntegrate: yuan, integrateAndCash: points }
  return points ? { ...common, priceState: POINTS, integrate: points } : { ...common, priceState: YUAN }
}

const sumOf = (lines: Line[], field: 'yuan' | 'points') =>
  lines.reduce((sum, { number = 1, ...line }) => sum + (line[field] ?? 0) * number, 0)

/** The details of an order with these lines, and what it costs in yuan. */
export function sale(lines: Line[], more: Partial<PointsSale> = {}): { amount: number; details: PointsSale } {
  const freight = more.freight ?? 0
  const count = lines.reduce((sum, { number = 1 }) => sum + number, 0)
  const details = { count, lines: lines.map(lineOf), points: sumOf(lines, 'points'), freight, ...more }
  return { amount: Math.round((sumOf(lines, 'yuan') + freight) * 100) / 100, details }
}

/** An order for points at a store in a service area, in the form of the points shop's own orders. */
export function collected(order: Order<'food'>): Order<'goods'> {
  const { request, store, deliveryCode, stage } = order.details
  const lines = request.goodsInfo.map(({ goodsName: name, img: icon, payAmount, payIntegral, number }: Ordered) => ({
    ...lineOf({ name, yuan: roundMoney(payAmount / number), points: payIntegral / number, number }),
    icon,
  }))
  const details = {
    count: request.totalNumber,
    lines,
    points: request.payIntegral,
    freight: 0,
    isPickedUp: true,
    isDone: stage === 3,
    isCancelled: true,
    from: { store, code: deliveryCode },
  }
  return { ...order, kind: 'goods', title: store.record.storeName!, details }
}

const way: [status: number, context: string][] = [
  [1, '【乌鲁木齐市】包裹已揽收，揽收员：艾力，电话 13800000021'],
  [0, '【乌鲁木齐转运中心】已发出，下一站【博乐转运中心】'],
  [0, '【博乐转运中心】已到达，因果子沟路段临时管制，预计晚到半天，请您耐心等待'],
  [9, '包裹正在与其他包裹合并'],
  [5, '【阿拉山口营业点】正在派送，派送员：小马，电话 13800000022，如有疑问请联系派送员'],
  [3, '已签收，签收人：本人。感谢使用，期待再次为您服务'],
]

/** A parcel that has made the first `steps` of its way. */
export const parcelAfter = (steps: number, sent: string, company?: string): Parcel => ({
  company,
  number: `TS${dayjs(sent).format('MMDDHHmmss')}`,
  trace: way
    .slice(0, steps)
    .map(([statusCode, context], index) => ({
      statusCode: statusCode as never,
      context,
      time: timeText(dayjs(sent).add(index * 5 + 1, 'hour')),
    }))
    .toReversed(),
})

export function moveOn({ details }: Order<'goods'>) {
  const { parcel } = details
  const next = parcel && way[parcel.trace.length]
  if (!next) throw new Refusal('The parcel has arrived.')
  const [statusCode, context] = next
  parcel.trace.unshift({ statusCode: statusCode as never, context, time: timeText() })
  return context
}
