import { pointsName } from '@/domain/configuration'
import type { CouponPackage, PackagePrice } from '@/types'
import { readDate, timeNow } from '@/utils/dates'
import { roundMoney } from '@/utils/money'
import { listOf, num } from '@/utils/values'

export const [MONEY, WITH_POINTS, BOTH] = [1, 2, 3]

export const isFree = ({ getType }: CouponPackage): boolean => num(getType) === 1

/** Says why the member can't claim or buy a package. Gives undefined when they can. */
export function unavailable(bag: CouponPackage): string | undefined {
  const [now, start, end] = [timeNow(), readDate(bag.startTime), readDate(bag.endTime)]
  const ended = now.isAfter(start) && now.isAfter(end)
  if (!num(bag.surplus)) return isFree(bag) ? '已领完' : '已售罄'
  if (num(bag.limitStatus) === 1) return isFree(bag) ? '已达领取上限' : '已达购买上限'
  if (ended) return '活动已结束'
  if (!now.isAfter(start) || !now.isBefore(end)) return '活动未开始'
  if (num(bag.limitStatus) !== 2) return isFree(bag) ? '不可领取' : '不可购买'
  return isFree(bag) || listOf(bag.priceList).length ? undefined : '不可购买'
}

/** The price of `number` packages as a text, such as "￥9.9元+200积分". */
export function priceText({ priceType, money, integral }: PackagePrice, number = 1, unit = pointsName()): string {
  const parts = [
    num(priceType) !== WITH_POINTS && num(money) ? `￥${roundMoney(num(money) * number)}元` : '',
    num(priceType) !== MONEY && num(integral) ? `${num(integral) * number}${unit}` : '',
  ]
  return parts.filter(Boolean).join('+') || '￥0元'
}

/** The price of a package as a text. If it can be paid in several ways, gives the first price with "起" ("from"). */
export function packagePrice(bag: CouponPackage): string {
  if (isFree(bag)) return '￥0'
  const [first, ...others] = listOf(bag.priceList)
  return first ? priceText(first) + (others.length ? '起' : '') : ''
}
