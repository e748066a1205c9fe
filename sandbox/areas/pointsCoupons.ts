import { getCouponInfo, getCouponMes } from '@/api/shopApi'
import type { PointsCoupon, Sent } from '@/types'
import { appPage, link } from '../control'
import type { HeldCoupon } from '../couponKinds'
import { storeCouponsOf, USABLE } from '../coupons'
import { on, page, Refusal } from '../kit'
import { member } from '../members'
import { storeRecord } from './coupons'

const [OFF, RATE, DEDUCTION] = [1, 2, 3]
const WITHOUT_THRESHOLD = 3

/** Only the answer about a single coupon tells its code. */
function record(coupon: HeldCoupon): Sent<PointsCoupon> {
  const { id, couponId, userid, type, couponType, money, progress, ...rest } = storeRecord(coupon)
  const { discountType, startTime, endTime, remark, couponExplain } = rest
  const saleType = Number(couponType) === WITHOUT_THRESHOLD ? DEDUCTION : Number(couponType) === RATE ? RATE : OFF
  const rules = { saleType, progress }
  const kind = { type, couponType, money, progress, discountType, rules }
  return { id, couponId, userId: userid, ...kind, startTime, endTime, remark, couponExplain }
}

on(getCouponInfo, call => {
  const found = storeCouponsOf(member(call), Number(call.data.useStatus) + USABLE)
  return page(found.map(record), call.data)
})

on(getCouponMes, call => {
  const coupon = storeCouponsOf(member(call), USABLE).find(({ ucid }) => ucid === Number(call.data.id))
  if (!coupon) throw new Refusal('优惠券已使用或已过期')
  return { ...record(coupon), couponCode: coupon.couponNumber }
})

link('Points shop', 'Choosing a coupon for an order', appPage('pagesShop/coupons/selectCoupon'))
