import dayjs from 'dayjs'
import { bingingCoupon, getGiftPage, getUserPreSendById } from '@/api/appApi'
import { action } from '../control'
import { addCoupon, couponsOf } from '../coupons'
import { addGift, COUPON, DRAWS, GOODS, gifts, isTaken, MONEY, POINTS } from '../gifts'
import { atStart, contentPage, on, Refusal } from '../kit'
import { member, memberWithId } from '../members'
import { isOthersPlate } from './cars'

on(getGiftPage, call => {
  const owner = member(call)
  const { type, pagenumber, pagesize } = call.data
  const found = gifts.filter(gift => gift.owner === owner && gift.type === Number(type))
  const records = found.map(gift => ({ ...gift.record, isexchange: isTaken(gift) ? 1 : 0 }))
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

const GIFT = { pattern: 4, couponType: 3 }

atStart(() => {
  const owner = memberWithId(1)!
  const day = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD HH:mm:ss')

  addCoupon(owner, {
    ...GIFT,
    subtype: 1,
    state: 1,
    name: '标准洗车礼品券',
    canusecount: 5,
    usercount: 2,
    couponRule: '每日限用一次，洗车前请向工作人员出示',
    rules: [{ type: 4, commodityNames: '标准洗车', stations: [] }],
  })
  addCoupon(owner, {
    ...GIFT,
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
  addCoupon(owner, {
    ...GIFT,
    subtype: 2,
    name: '途憩保温杯礼品券',
    isgive: 1,
    gifts: [{ name: '途憩保温杯', number: 1 }],
    remark: '凭券到站内便利店领取，颜色随机。',
  })

  for (let days = 40; days > 4; days -= 3)
    addGift(owner, POINTS, { number: 10, giftname: '积分', detail: '每日签到奖励', gettime: day(days) })
  addGift(owner, DRAWS, { number: 1, giftname: '抽奖机会', detail: '连续签到奖励', gettime: day(20) })
  addGift(owner, MONEY, { number: 5, giftname: '会员卡余额', detail: '充值活动奖励', gettime: day(12) })
  addGift(owner, COUPON, { number: 1, giftname: '现磨咖啡礼品券', detail: '支付奖励', gettime: day(6) })
  addGift(owner, GOODS, { giftname: '车载手机支架', detail: '连续签到奖励', gettime: day(30) }).isTaken = true
  addGift(owner, GOODS, { number: 2, giftname: '天山矿泉水', detail: '加油满200元赠送', gettime: day(3) })
})
