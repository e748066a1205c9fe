import { pointsName } from '@/domain/configuration'
import type { ClosedTime, ConvenienceCoupon, Coupon, CouponRule } from '@/types'
import { labels } from '@/utils/labels'
import { listOf, num, type Readable, textOf } from '@/utils/values'

const HOUR = 3_600_000
const EXCHANGE = '向兑换人员出示二维码即可兑换！'

/** The unit of a coupon's threshold: a quantity or yuan. */
export const thresholdUnit = ({ thresholdType }: Coupon): string => (num(thresholdType) === 2 ? '量' : '元')

/** What a rule gives, such as "满100元减20元". */
export function offerText(coupon: Coupon, { type, pattern, useMount, subMount }: CouponRule, counted = ''): string {
  const from = `满${num(useMount)}${thresholdUnit(coupon)}${counted}`
  if (num(type) === 4 || (num(type) === 3 && num(pattern) === 4)) return EXCHANGE
  return (
    { 1: `${from}减${num(subMount)}元`, 2: `${from}打${num(subMount)}折`, 3: `${from}送${num(subMount)}元` }[
      num(type)
    ] ?? '-'
  )
}

/** Like `offerText`, but also says whether the threshold is for the amount that is paid or for the order's total. */
export const ruleText = (coupon: Coupon, rule: CouponRule): string =>
  offerText(coupon, rule, `（该金额为${num(coupon.thresholdType, NaN) === 0 ? '实际付款金额' : '订单金额'}）`)

/** Says whether a coupon can be combined with other offers, and with more coupons in one order. */
export function combinationText({ ispays, isover }: CouponRule): string {
  const several = { 0: '，单笔订单只可用一张优惠券', 1: '，单笔订单可用多张优惠券' }[num(isover, NaN)] ?? ''
  return `本优惠劵${num(ispays) === 1 ? '可' : '不可'}与其他优惠活动叠加使用${several}`
}

/** When a coupon is valid: between two dates, or for some hours after it was received. */
export function validityText(coupon: Coupon): string {
  const hours = (time: Readable) => num(time) / HOUR
  if (num(coupon.usetype) === 1) return `优惠券有效期：${coupon.use_start_time ?? ''}~${coupon.use_end_time ?? ''}`
  return num(coupon.usetype) === 2
    ? `领取优惠券${hours(coupon.usableTime)} 小时后起 ${hours(coupon.use_time)} 小时之内有效。`
    : ''
}

/** The id of the card whose coupons can be used at any time. */
const ALWAYS = 88

const weekday = labels({ 1: '星期一', 2: '星期二', 3: '星期三', 4: '星期四', 5: '星期五', 6: '星期六' }, '星期日')

/** Says at which times a coupon can't be used. Gives undefined for coupons of the card `ALWAYS`. */
export function closedText({ cardid, unavailabletype, unavailabletime, times }: Coupon): string | undefined {
  if (num(cardid) === ALWAYS) return undefined
  const weekly = num(unavailabletype) === 1
  const day = (number: Readable) => (weekly ? weekday(number) : `${num(number)}日`)
  const hours = ({ number, starttime, endtime }: ClosedTime) =>
    `${day(number)}${textOf(starttime).slice(10, 19)}-${textOf(endtime).slice(11, 19)}`
  const closed = listOf(times).length
    ? listOf(times).map(hours)
    : textOf(unavailabletime).split(',').filter(Boolean).map(day)
  const list =
    unavailabletype && closed.length ? `${weekly ? '每周的' : '每月的'}:\u00a0\u00a0${closed.join(',')}` : '无'
  return `不可用时间时段：${list}`
}

/** The notes for a coupon that has none of its own. */
export const standardNotes = (): string[] => [
  '1、优惠券仅限在规定平台和场景中使用。',
  '2、除指定外、优惠券不能进行兑现或者其他用途。',
  `3、优惠券的优惠金额不计入${pointsName()}等其它活动消费累计金额。`,
  '4、更多详细规则请咨询工作人员。',
]

/** The notes that open below a coupon for shops. */
export const shopCouponNotes = ({ remark, couponExplain }: Pick<ConvenienceCoupon, 'remark' | 'couponExplain'>) => [
  { title: '使用说明：', lines: remark ? [remark] : standardNotes() },
  ...(couponExplain ? [{ title: '使用须知：', lines: [couponExplain] }] : []),
]
