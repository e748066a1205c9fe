import { mallCouponFace, type CouponFace } from '@/domain/coupon'
import type { OfferedCoupon, MallStoreCoupon } from '@/types'
import { clearSurplus } from '@/utils/money'
import { num, textOf } from '@/utils/values'

/** A coupon that can be had, whoever offers it. */
export interface CouponOffer {
  couponId?: string | number
  face: CouponFace
  state: 'open' | 'taken' | 'gone'
  /** What its button says once the member has it. */
  takenText: string
  /** How much of them is gone, in percent; nothing when that isn't told. */
  taken?: number
  rules: string
  /** Chance decides what it is worth. */
  isRandom: boolean
  /** Who has it can go on to the goods that it is for. */
  leadsToGoods: boolean
}

const states = [undefined, 'open', 'taken', 'gone'] as const
const [RATE, RANDOM] = [2, 3]

/** So much of the rules stands on the coupon. */
const RULES_SHOWN = 22

export function mallOffer(coupon: OfferedCoupon): CouponOffer {
  // There the state tells something else than in the wallet.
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
    taken: num(coupon.robbedRate),
    rules: isLong ? rules : '',
    isRandom: num(coupon.couponType) === RANDOM,
    leadsToGoods: num(coupon.useState) === 2,
  }
}

/** What a shop's coupon is worth, or may be, without decimals that say nothing. */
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
      // A line may break between the dates, and not inside one.
      period: `有效期：${[publishStartTime, publishEndTime].map(day => textOf(day).replaceAll('-', '.')).join('-')}`,
      state: 'usable',
    },
    state: states[num(coupon.isReceive)] ?? 'gone',
    takenText: '已领取',
    taken: isLeft && num(coupon.have) < num(coupon.red_rach_max, Infinity) ? num(coupon.per) : undefined,
    rules: coupon.useTypeValue ?? '',
    isRandom: num(couponType) === RANDOM,
    leadsToGoods: false,
  }
}

/** The same coupon for those who are about to buy: from which sum on it counts, for what, and until when. */
export function cartOffer(coupon: MallStoreCoupon): CouponOffer {
  const face = mallCouponFace(coupon)
  return {
    couponId: coupon.couponId,
    face: num(coupon.couponType) === RATE ? face : { ...face, value: { sign: '¥', amount: amountOf(coupon) } },
    state: states[num(coupon.isReceive)] ?? 'gone',
    takenText: '已领',
    taken: num(coupon.receivePercent),
    rules: coupon.description ?? '',
    isRandom: num(coupon.couponType) === RANDOM,
    leadsToGoods: false,
  }
}
