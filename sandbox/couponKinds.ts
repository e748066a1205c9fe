import type { Coupon, CouponRule, Sent } from '@/types'
import { energyStations } from './network/energyStations'

export type HeldCoupon = Omit<Sent<Coupon>, 'ucid'> & {
  ucid: number
  couponNumber: string
  useEndTime: string
  /** For coupons of convenience stores and partners: the shops that take the coupon, and how to use it there. */
  shops?: string[]
  explanation?: string
  /** 1: the member picks the goods up. 2: the goods are delivered. */
  delivery?: number
  oncePerDay?: boolean
  lastUse?: string
}

/** The `pattern` of a coupon on the member's card: what the coupon is for. */
export const [GENERAL, FUEL, GOODS, RECHARGE, GIFT, PARTNER, WASH] = [0, 1, 2, 3, 4, 5, 6]
/**
 * The `type` of a coupon's rule: takes an amount off, leaves a part of the price to pay, adds to a recharge, or is
 * exchanged for goods or a service.
 */
export const [OFF, RATE, MORE, EXCHANGE] = [1, 2, 3, 4]

export const stations = [...new Set(energyStations.map(({ record }) => record.name))].map(name => ({ name }))
const oilgas = ['92#', '95#', '98#'].map(name => ({ name }))

export const rule = (
  type: number,
  useMount: number,
  subMount?: number,
  more: Sent<CouponRule> = {},
): Sent<CouponRule> => ({ type, useMount, subMount, ispays: 0, isover: 0, ...more })

export const fuelCoupon = (from: number, off: number): Partial<HeldCoupon> => ({
  pattern: FUEL,
  name: `加油满${from}减${off}`,
  rules: [rule(OFF, from, off, { stations: stations.slice(0, 40), oilgas })],
  remark: '仅限在站内扫码加油时使用，不可折现。',
})

export const rechargeCoupon = (from: number, more: number): Partial<HeldCoupon> => ({
  pattern: RECHARGE,
  name: '充值赠送券',
  rules: [rule(MORE, from, more)],
})

export const washCoupon = (uses: number): Partial<HeldCoupon> => ({
  pattern: WASH,
  state: 1,
  name: '洗车券',
  canusecount: uses,
  rules: [rule(EXCHANGE, 0)],
})

/** For goods that a station hands out. */
export const giftCoupon = (goods: string): Partial<HeldCoupon> => ({
  pattern: GIFT,
  subtype: 2,
  couponType: 3,
  isgive: 1,
  name: `${goods}礼品券`,
  gifts: [{ name: goods, number: 1 }],
  rules: [rule(EXCHANGE, 0, 0, { commodityNames: goods })],
})
