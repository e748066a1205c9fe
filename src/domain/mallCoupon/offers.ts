import { mallCouponFace, type CouponFace } from '@/domain/coupon'
import type { OfferedCoupon, MallStoreCoupon } from '@/types'
import { clearSurplus } from '@/utils/money'
import { num, textOf } from '@/utils/values'

/** A coupon that members can claim, from the mall or from one of its shops. */
export interface CouponOffer {
  couponId?: string | number
  face: CouponFace
  state: 'open' | 'taken' | 'gone'
  /** The text of the button once the member has the coupon. */
  takenText: string
  /** The percentage of these coupons that is already claimed. Undefined if the page shouldn't show it. */
  percentGone?: number
  rules: string
  /** True if the coupon's value is drawn at random. */
  isRandom: boolean
  /** True if members who have claimed the coupon can open the list of goods that it is valid for. */
  leadsToGoods: boolean
}

const states = [undefined, 'open', 'taken', 'gone'] as const
const [RATE, RANDOM] = [2, 3]

/** How many characters of the rules stand on the coupon itself. Longer rules can be unfolded. */
const RULES_SHOWN = 22

export function mallOffer(coupon: OfferedCoupon): CouponOffer {
  // `useState` has another meaning here than in the records of the member's own coupons.
  const face = mallCouponFace({ ...coupon, useState: undefined })
  const { publishValue } = coupon
  const isWhole = face.value?.sign && !String(publishValue).includes('.')
  const rules = coupon.description ?? ''
  const isLong = rules.length > RULES_SHOWN
  const shown = isLong ? `${rules.slice(0, RULES_SHOWN)}…` : rules
  return {
    couponId: coupon.couponId,
    face: {
      ...face,
      value: isWhole ? { sign: '¥', amount: publishValue } : face.value,
      name: coupon.couponContent || '-',
      conditions: shown ? [`使用规则：${shown}`] : [],
    },
    state: states[num(coupon.receivedState)] ?? 'gone',
    takenText: '已领',
    percentGone: num(coupon.robbedRate),
    rules: isLong ? rules : '',
    isRandom: num(coupon.couponType) === RANDOM,
    leadsToGoods: num(coupon.useState) === 2,
  }
}

/** The value of a shop's coupon, or its highest value if drawn at random. Leaves out decimals that are zero. */
const amountOf = ({ couponType, publishValue, randomMax }: MallStoreCoupon) =>
  clearSurplus(String((num(couponType) === RANDOM ? randomMax : publishValue) ?? 0)).replace(/\.0$/, '')

export function shopOffer(coupon: MallStoreCoupon): CouponOffer {
  const { couponType, publishStartTime, publishEndTime, receivedNum, publishNum } = coupon
  const isRate = num(couponType) === RATE
  const isLeft = num(receivedNum) !== num(publishNum)
  return {
    couponId: coupon.couponId,
    face: {
      name: coupon.couponName || '-',
      value: { amount: amountOf(coupon), unit: isRate ? '折' : '元' },
      tag: num(couponType) === RANDOM ? '随机券' : undefined,
      conditions: [],
      // Dots in place of hyphens, so that a line can break between the two dates, but not inside one.
      period: `有效期：${[publishStartTime, publishEndTime].map(day => textOf(day).replaceAll('-', '.')).join('-')}`,
      state: 'usable',
    },
    state: states[num(coupon.isReceive)] ?? 'gone',
    takenText: '已领取',
    percentGone: isLeft && num(coupon.have) < num(coupon.red_rach_max, Infinity) ? num(coupon.per) : undefined,
    rules: coupon.useTypeValue ?? '',
    isRandom: num(couponType) === RANDOM,
    leadsToGoods: false,
  }
}

/** A shop's coupon as the cart shows it: with the amount from which it is valid, its goods and its period. */
export function cartOffer(coupon: MallStoreCoupon): CouponOffer {
  const face = mallCouponFace(coupon)
  return {
    couponId: coupon.couponId,
    face: num(coupon.couponType) === RATE ? face : { ...face, value: { sign: '¥', amount: amountOf(coupon) } },
    state: states[num(coupon.isReceive)] ?? 'gone',
    takenText: '已领',
    percentGone: num(coupon.receivePercent),
    rules: coupon.description ?? '',
    isRandom: num(coupon.couponType) === RANDOM,
    leadsToGoods: false,
  }
}
