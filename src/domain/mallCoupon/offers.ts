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
const RANDOM = 3

export function mallOffer(coupon: OfferedCoupon): CouponOffer {
  // There the state tells something else than in the wallet.
  const face = mallCouponFace({ ...coupon, useState: undefined })
  const { publishValue } = coupon
  const isWhole = face.value?.sign && !String(publishValue).includes('.')
  return {
    couponId: coupon.couponId,
    face: {
      ...face,
      value: isWhole ? { sign: '¥', amount: publishValue } : face.value,
      name: coupon.couponContent || '-',
      conditions: [],
    },
    state: states[num(coupon.receivedState)] ?? 'gone',
    takenText: '已领',
    taken: num(coupon.robbedRate),
    rules: coupon.description ?? '',
    isRandom: num(coupon.couponType) === RANDOM,
    leadsToGoods: num(coupon.useState) === 2,
  }
}

export function shopOffer(coupon: MallStoreCoupon): CouponOffer {
  const { couponType, publishValue, randomMax, publishStartTime, publishEndTime, receivedNum, publishNum } = coupon
  const isRate = num(couponType) === 2
  const isLeft = num(receivedNum) !== num(publishNum)
  const amount = num(couponType) === RANDOM ? randomMax : publishValue
  return {
    couponId: coupon.couponId,
    face: {
      name: coupon.couponName || '-',
      value: { amount: clearSurplus(String(amount ?? 0)).replace(/\.0$/, ''), unit: isRate ? '折' : '元' },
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
