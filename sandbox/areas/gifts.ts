/*
 * Answers the app's requests about a member's gifts, and binds a coupon that needs it to a number
 * plate. Each request first settles the member from the call and then searches that member's own
 * gifts or coupons. The shared records are changed in place: binding marks the coupon, and the
 * control action marks a gift as handed over. At the start, member 1 gets three coupons, one of
 * them still waiting for a plate.
 */
import { bingingCoupon, getGiftPage, getUserPreSendById } from '@/api/appApi'
import { action } from '../control'
import { EXCHANGE, GIFT, giftCoupon, rule } from '../couponKinds'
import { addCoupon, couponsOf } from '../coupons'
import { gifts, isTaken } from '../gifts'
import { atStart, contentPage, on, Refusal } from '../kit'
import { member, memberWithId } from '../members'
import { isOthersPlate } from './cars'

on(getGiftPage, call => {
  const owner = member(call)
  const { type, pagenumber, pagesize } = call.data
  const found = gifts.filter(gift => gift.owner === owner && gift.type === Number(type))
  const records = found.map(gift => ({ ...gift.record, isexchange: isTaken(gift) ? 1 : 0 }))
  // The app counts pages from 0 and contentPage is given a number from 1, so pagenumber 0 asks for
  // page 1.
  return contentPage(records, { page: Number(pagenumber) + 1, limit: pagesize })
})

on(getUserPreSendById, call => {
  const owner = member(call)
  const found = gifts.find(gift => gift.owner === owner && gift.code && gift.record.presentid === Number(call.data.id))
  if (!found) throw new Refusal('礼品不存在')
  const { giftname, number } = found.record
  return { name: giftname, numbercode: found.code, gifts: [{ name: giftname, number }] }
})

on(bingingCoupon, call => {
  const owner = member(call)
  const { usercouponid, plateNumber } = call.data
  const coupon = couponsOf(owner).find(({ ucid }) => ucid === Number(usercouponid))
  // An unknown coupon gives NaN here and gets the same refusal as one that needs no binding. Once
  // bound, usebinding is 1, so a second attempt also ends here.
  if (Number(coupon?.usebinding) !== 2) throw new Refusal('该券无需激活')
  if (isOthersPlate(owner, plateNumber)) throw new Refusal('该车牌已被其他会员绑定')
  Object.assign(coupon!, { usebinding: 1, plateNumber })
  return null
})

action('Coupons', 'handOverGift', 'A station hands over the newest gift', () => {
  const waiting = gifts.find(gift => gift.code && !gift.isTaken)
  if (!waiting) throw new Refusal('没有待领取的礼品')
  waiting.isTaken = true
})

atStart(() => {
  const owner = memberWithId(1)!
  addCoupon(owner, {
    pattern: GIFT,
    couponType: 3,
    subtype: 1,
    state: 1,
    name: '标准洗车礼品券',
    canusecount: 5,
    usercount: 2,
    oncePerDay: true,
    couponRule: '每日限用一次，洗车前请向工作人员出示',
    rules: [rule(EXCHANGE, 0, 0, { commodityNames: '标准洗车', stations: [] })],
  })
  addCoupon(owner, {
    pattern: GIFT,
    couponType: 3,
    subtype: 1,
    state: 2,
    name: '货车停车时效券',
    usebinding: 2,
    daycount: 30,
    isgive: 1,
    unavailabletype: 1,
    times: [{ number: 5, starttime: '2026-01-01 18:00:00', endtime: '2026-01-01 22:00:00' }],
    rules: [],
  })
  addCoupon(owner, { ...giftCoupon('途憩保温杯'), remark: '凭券到站内便利店领取，颜色随机。' })
})
