import type { ConvenienceCoupon, CooperationCoupon, Coupon } from '@/types'
import { listOf, num, textOf } from '@/utils/values'
import { cooperationCouponFace, type CouponFace, memberCouponFace, usesLeft, WASH } from './faces'
import { GENERAL } from './rules'
import { expiryText } from './validity'
import { closedText, combinationText, offerText, ruleText, standardNotes, validityText } from './wording'

/** A section of a coupon's own page. A `folded` one shows its first lines, and the rest at a tap. */
export interface CouponSection {
  title: string
  lines: string[]
  folded?: boolean
}

const withLines = (sections: { title: string; lines: (string | undefined)[]; folded?: boolean }[]): CouponSection[] =>
  sections
    .map(section => ({
      ...section,
      lines: section.lines.filter(line => line !== undefined && line !== '') as string[],
    }))
    .filter(({ lines }) => lines.length)

/** What a coupon of the member's card shows at the top of its own page. */
export function memberCouponHead(coupon: Coupon): CouponFace {
  const face = memberCouponFace(coupon)
  const { pattern, state, gettime, overtime } = coupon
  const name = coupon.name || face.name
  if (num(pattern) === WASH)
    return {
      ...face,
      name,
      conditions: [num(state) === 1 ? `剩余${usesLeft(coupon)}次` : 'x 1张'],
      period: face.state === 'usable' ? expiryText(overtime) : '',
    }
  const { amount, unit } = face.value ?? {}
  return {
    ...face,
    name,
    value: unit === '元' ? { sign: '¥', amount } : face.value,
    period: [gettime, overtime].map(time => textOf(time).slice(0, 16).replaceAll('-', '.')).join(' - '),
  }
}

/** What a friend sees when a member offers them a coupon of the member's card. */
export function givenCouponFace(coupon: Coupon): CouponFace {
  const { usetype, use_start_time = '', use_end_time = '' } = coupon
  const isDated = num(usetype) === 1
  const head = memberCouponHead(coupon)
  const [rule] = listOf(coupon.rules)
  return {
    ...head,
    // Coupons without an amount, such as car washes, show the same conditions as on their own page.
    conditions: head.value ? [num(rule?.useMount) ? offerText(coupon, rule!) : '不限消费金额'] : head.conditions,
    period: isDated ? `有效期：${use_start_time}-${use_end_time}` : validityText(coupon),
  }
}

/** What a partner's coupon shows at the top of its own page. */
export function cooperationCouponHead(coupon: CooperationCoupon): CouponFace {
  const { name, starttime = '', endtime = '' } = coupon
  return { ...cooperationCouponFace(coupon), name: name || '-', period: `有效期 ${starttime} - ${endtime}` }
}

export function memberCouponSections(coupon: Coupon): CouponSection[] {
  const { pattern, oilgasname, remark } = coupon
  const rules = listOf(coupon.rules)
  const isWash = num(pattern) === WASH
  const closed = closedText(coupon)
  const [{ oilgas, stations } = {}] = rules
  const names = (list?: { name?: string }[]) =>
    listOf(list)
      .map(({ name }) => name)
      .join(',')
  const notes = [
    oilgasname && `2、 优惠券仅限：“${oilgasname}”消费使用。`,
    num(pattern, NaN) === GENERAL && '通用券只可兑换指定商品（请以实际站点为准）。',
    remark,
  ].filter(Boolean) as string[]
  return withLines([
    {
      title: '使用规则',
      lines: rules.flatMap(rule =>
        isWash ? [combinationText(rule), closed] : [ruleText(coupon, rule), combinationText(rule)],
      ),
    },
    { title: '有效期限', lines: isWash ? [] : [validityText(coupon), closed] },
    { title: '可用品类', lines: [names(oilgas)] },
    { title: '使用说明', lines: notes.length || !rules.length ? notes : ['无'] },
    { title: '可用站点', lines: [names(stations)], folded: true },
  ])
}

type ShopCoupon = Pick<ConvenienceCoupon, 'remark' | 'couponExplain' | 'shops' | 'shopNames' | 'shopName'>

/** The sections on the page of a coupon for shops. `isOfStore`: true for a coupon of the operator's own stores. */
export function shopCouponSections(
  coupon: ShopCoupon,
  { conditions, period }: CouponFace,
  isOfStore = false,
): CouponSection[] {
  const { remark, couponExplain, shops, shopNames, shopName } = coupon
  return withLines([
    { title: '使用规则', lines: conditions },
    { title: '有效期限', lines: [period] },
    { title: '使用说明', lines: remark ? [remark] : standardNotes() },
    { title: '使用须知', lines: couponExplain ? [couponExplain, ...(isOfStore && remark ? standardNotes() : [])] : [] },
    {
      title: '可用门店',
      lines: [
        shopNames ||
          shopName ||
          listOf(shops)
            .map(shop => shop.shopName)
            .join(','),
      ],
      folded: true,
    },
  ])
}
