/*
 * Turns the station orders of members and companies into one kind of row for the lists.
 * `readOrder` derives the state and the possible actions, `readPastOrder` reuses its result but
 * switches the actions off, and `readCompanyOrder` maps its differently named fields directly.
 * Codes go through `num` before they are compared or looked up.
 */
import { categoryunit } from '@/domain/fuel'
import type { CompanyStationOrder, StationOrder } from '@/types'
import { roundMoney } from '@/utils/money'
import { pictureUrl } from '@/utils/pictures'
import { hasValue, num, type Readable } from '@/utils/values'

const RECHARGE = 1

type State = [name: string, colour: string]

/**
 * Maps `paystatus` to a label and its text class. An unlisted code gives undefined, so the row has
 * no state.
 */
const states: Record<number, State> = {
  '-2': ['支付中', 'text-star'],
  '-1': ['等待确认支付', 'text-#1d5fd0'],
  0: ['待支付', 'text-star'],
  1: ['支付成功', 'text-good'],
  2: ['已退款', 'text-error'],
  3: ['已取消', 'text-faint'],
}
/**
 * Company orders use other codes: 2 means paid here, but refunded in `states`.
 */
const companyStates: Record<number, State> = { 2: ['已支付', 'text-good'], 5: ['挂单', 'text-star'] }

/** Whether the member has reviewed the order. Back ends send that as a number or as `true`. */
export const isReviewed = ({ isComment }: StationOrder): boolean => isComment === true || num(isComment) === 1

/**
 * With gun 3 the text ends in `3号枪`, and without a gun in `-`.
 */
const goods = (fuel: string | undefined, amount: Readable, gun: Readable) =>
  `${fuel ?? ''} ${num(amount)}${categoryunit(fuel)} ${hasValue(gun) ? `${gun}号枪` : '-'}`

/** A row of the lists of station orders. */
export interface StationOrderRow {
  id?: StationOrder['id']
  orderno?: string
  state?: State
  time?: string
  /**
   * Only `readCompanyOrder` fills this in.
   */
  company?: string
  picture: string
  title?: string
  /** The number plate, or else the member's number. */
  plate?: string
  /**
   * For a recharge, this is the order number instead of fuel, amount and gun.
   */
  goods?: string
  /**
   * `readOrder` falls back to `disaccount` when `discount` is zero: 0 and 2.5 give 2.5.
   */
  discount: number
  amount: Readable
  /**
   * Needs `state` 0, `paystatus` 0 and a `countprice` other than 0.
   */
  isUnpaid: boolean
  isReviewed: boolean
  /**
   * Needs `state` 0, `paystatus` 1, an `orderType` of 0 and no review yet. A missing `orderType`
   * becomes NaN, so it doesn't qualify.
   */
  isToReview: boolean
}

export function readOrder(order: StationOrder): StationOrderRow {
  const { id, orderno, createtime, paymoney, discount, disaccount, countprice, oil, number, guns } = order
  const isRecharge = num(order.orderType) === RECHARGE
  // NaN keeps a missing status from passing for 0, which would show the order as waiting for
  // payment.
  const status = num(order.paystatus, NaN)
  const isOpen = num(order.state, NaN) === 0
  return {
    id,
    orderno,
    state: states[status],
    time: createtime,
    picture: isRecharge ? pictureUrl('order/or.png') : pictureUrl(order.stationpic, 'home/station.png'),
    title: isRecharge ? '充值订单' : order.stationName,
    plate: order.plateNumber || order.userNumber,
    goods: isRecharge ? orderno : goods(oil, number, guns),
    discount: roundMoney(num(discount) || num(disaccount)),
    amount: paymoney,
    isUnpaid: isOpen && status === 0 && num(countprice) !== 0,
    isReviewed: isOpen && isReviewed(order),
    isToReview: isOpen && status === 1 && !isReviewed(order) && num(order.orderType, NaN) === 0,
  }
}

/**
 * `readPastOrder` must spread this after the result of `readOrder`, or the flags derived there
 * would win.
 */
const done = { isUnpaid: false, isReviewed: false, isToReview: false }

/** Reads an order from long ago, which can no longer be paid or reviewed. */
export const readPastOrder = (order: StationOrder): StationOrderRow => ({
  ...readOrder(order),
  ...done,
  picture: pictureUrl(order.stationimg || order.stationpic, 'home/station.png'),
})

export const readCompanyOrder = (order: CompanyStationOrder): StationOrderRow => ({
  ...done,
  orderno: order.orderno,
  state: companyStates[num(order.paystatus)],
  time: order.saleTime,
  company: order.companyName,
  picture: pictureUrl(order.stationimg || order.stationpic, 'home/station.png'),
  title: order.stationname,
  goods: goods(order.oilName, order.oilNumber, order.gun),
  discount: roundMoney(order.disaccount),
  amount: order.saleMoney,
})
