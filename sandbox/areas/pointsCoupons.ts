import { getCouponInfo, getCouponMes } from '@/api/shopApi'
import type { PointsCoupon, Sent } from '@/types'
import { appPage, link } from '../control'
import { couponStatus, type HeldCoupon, storeCouponsOf, USABLE } from '../coupons'
import { type Call, on, page, Refusal } from '../kit'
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
  const status = Number(call.data.useStatus) + USABLE
  const found = storeCouponsOf(member(call)).filter(coupon => couponStatus(coupon) === status)
  return page(found.map(record), call.data)
})

function named(call: Call): HeldCoupon {
  const found = storeCouponsOf(member(call)).find(({ ucid }) => ucid === Number(call.data.id))
  if (!found) throw new Refusal('优惠券不存在')
  return found
}

on(getCouponMes, call => {
  const coupon = named(call)
  return { ...record(coupon), couponCode: coupon.couponNumber }
})

link('Points shop', 'Choosing a coupon for an order', appPage('pagesShop/coupons/selectCoupon'))
