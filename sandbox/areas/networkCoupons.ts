/*
 * Answers two calls of the app: the paged list of a member's coupons in one status, and the claim
 * of the campaign's coupon, which each member can make once a day.
 */
import dayjs from 'dayjs'
import { claimInteractionCouponApi, getUserCouponPageApi } from '@/api/lzApi'
import { on, page, Refusal, state } from '../kit'
import { member } from '../members'
import { addNetworkCoupon, AMOUNT, couponStatus, networkCouponRecord, networkCoupons } from '../networkCoupons'

on(getUserCouponPageApi, call => {
  const owner = member(call)
  const wanted = Number(call.data.useStatus)
  const found = networkCoupons.filter(coupon => coupon.owner === owner && couponStatus(coupon) === wanted)
  return page(found.map(networkCouponRecord), call.data)
})

/** On which day each member last took the campaign's coupon. */
const claims = state<Record<number, string>>(() => ({}))

on(claimInteractionCouponApi, call => {
  const owner = member(call)
  const today = dayjs().format('YYYY-MM-DD')
  // Calendar days are compared, not hours: a claim at 23:59 allows the next at 00:00.
  if (claims[owner.id] === today) throw new Refusal('今日已领取，明天再来吧')
  claims[owner.id] = today
  addNetworkCoupon(owner, { name: '途憩消费券', type: AMOUNT, value: 10, from: 50 })
  return null
})
