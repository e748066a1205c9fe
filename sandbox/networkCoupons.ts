import dayjs from 'dayjs'
import type { FoodCoupon, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { Refusal, state } from './kit'
import { type Member, memberOf } from './members'
import { newId } from './numbers'
import { refunds } from './purse'
import { daysAgo, inDays, timeText } from './times'

/** What a coupon does: it takes off an amount or a part of the bill, or is exchanged for goods or a service. */
export const [AMOUNT, RATE, GOODS, SERVICE] = [0, 1, 2, 3]
/** The states of a coupon. `LATER`: it isn't valid yet. */
export const [UNUSED, LATER, EXPIRED, USED, VOID] = [0, 1, 2, 3, 4]

interface Offer {
  name: string
  type: number
  /** In yuan. For a `RATE`, how many tenths of the bill are left to pay. */
  value: number
  /** The least that the bill has to come to. */
  from?: number
  /** The most that a rate takes off. */
  most?: number
}

export interface NetworkCoupon extends Offer {
  owner: Member
  /** What the staff of a store scan or type. */
  code: string
  begins: string
  ends: string
  usedAt?: string
  /** The number of the order that the coupon was spent on. There is none if a store has taken it at the counter. */
  usedFor?: string
  /** The number of the order that the member got the coupon for. */
  broughtBy?: string
  isVoid?: boolean
}

/** The members' coupons for the stores of the service areas, the newest first. */
export const networkCoupons = state<NetworkCoupon[]>(() => {
  const [first, second] = ['13800000001', '13800000002'].map(phone => memberOf(phone)!)
  const coupon = (owner: Member | undefined, code: string, offer: Offer, more: Partial<NetworkCoupon> = {}) => ({
    owner: owner!,
    code,
    begins: inDays(-20),
    ends: inDays(40),
    ...offer,
    ...more,
  })
  const used = Array.from({ length: 13 }, (_, index) =>
    coupon(
      first,
      `FD1${String(index).padStart(3, '0')}`,
      {
        name: index % 3 ? '满20减2元' : '早餐8.5折',
        type: index % 3 ? AMOUNT : RATE,
        value: index % 3 ? 2 : 8.5,
        from: 20,
      },
      { begins: inDays(-90 - index), usedAt: daysAgo(3 + index * 2) },
    ),
  )
  return [
    coupon(first, 'FD0003', { name: '餐饮满减券 3元', type: AMOUNT, value: 3, from: 10 }),
    coupon(first, 'FD0008', { name: '满50减8元', type: AMOUNT, value: 8, from: 50 }),
    coupon(first, 'FD0200', { name: '司机关怀券 30元', type: AMOUNT, value: 30, from: 1 }),
    coupon(
      first,
      'FD0300',
      { name: '返乡暖心餐券', type: AMOUNT, value: 15, from: 60 },
      { begins: inDays(30), ends: inDays(60) },
    ),
    coupon(first, 'FD0400', { name: '自驾出行券', type: RATE, value: 9, from: 30 }, { ends: inDays(-12) }),
    coupon(first, 'FD0500', { name: '门店停业券', type: AMOUNT, value: 5, from: 20 }, { isVoid: true }),
    coupon(second, 'FD8008', { name: '天山味道8折券（最高减20元）', type: RATE, value: 8, from: 100, most: 20 }),
    coupon(second, 'FD8005', { name: '满100减5元', type: AMOUNT, value: 5, from: 100 }),
    coupon(second, 'FD8020', { name: '馕坑烤包子兑换券', type: GOODS, value: 0 }),
    coupon(second, 'FD8030', { name: '免费淋浴一次', type: SERVICE, value: 0 }),
    ...used,
  ]
})

/** Gives a member a coupon that is valid from now on. */
export function addNetworkCoupon(owner: Member, offer: Offer, ends = inDays(30)): NetworkCoupon {
  const added = { owner, code: `FD${1e5 + newId()}`, begins: inDays(0), ends, ...offer }
  networkCoupons.unshift(added)
  return added
}

export function couponStatus({ usedAt, isVoid, begins, ends }: NetworkCoupon): number {
  if (usedAt) return USED
  if (isVoid) return VOID
  if (dayjs(ends).isBefore()) return EXPIRED
  return dayjs(begins).isAfter() ? LATER : UNUSED
}

export const usableCoupons = (owner: Member) =>
  networkCoupons.filter(coupon => coupon.owner === owner && couponStatus(coupon) === UNUSED)

const refusals: Record<number, string> = {
  [USED]: '该券已核销',
  [VOID]: '该券已失效',
  [EXPIRED]: '该券已过期',
  [LATER]: '该券未到使用时间',
}

/** The coupon behind a code; refuses one that can't be used. */
export function usableCoupon(code: unknown): NetworkCoupon {
  const found = networkCoupons.find(coupon => coupon.code === String(code))
  if (!found) throw new Refusal('券码不存在')
  const refusal = refusals[couponStatus(found)]
  if (refusal) throw new Refusal(refusal)
  return found
}

/** Spends a coupon on an order. */
export function spendOn(orderno: string, code: unknown) {
  Object.assign(usableCoupon(code), { usedAt: timeText(), usedFor: orderno })
}

refunds.push(({ orderno }) => {
  for (const coupon of networkCoupons) {
    if (coupon.usedFor === orderno) Object.assign(coupon, { usedAt: undefined, usedFor: undefined })
    if (coupon.broughtBy === orderno && !coupon.usedAt) coupon.isVoid = true
  }
})

/** What a coupon takes off a bill. */
export function savingOf({ type, value, from = 0, most }: NetworkCoupon, bill: number): number {
  if (bill < from) return 0
  if (type === AMOUNT) return Math.min(value, bill)
  if (type !== RATE) return 0
  return Math.min(roundMoney(bill - (bill * value) / 10), most || Infinity)
}

/** A coupon's record as the app gets it. */
export const networkCouponRecord = (coupon: NetworkCoupon): Sent<FoodCoupon> => ({
  useStatus: couponStatus(coupon),
  useBeginTime: coupon.begins,
  useEndTime: coupon.ends,
  entityCode: coupon.code,
  coupon: {
    couponName: coupon.name,
    preferentialType: coupon.type,
    couponValue: coupon.type === AMOUNT ? coupon.value.toFixed(2) : undefined,
    discountRule: coupon.type === RATE ? coupon.value : undefined,
    limitAmount: coupon.from ?? 0,
  },
})
