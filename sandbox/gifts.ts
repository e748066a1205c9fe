import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import type { MemberGift, Sent } from '@/types'
import { addCoupon, couponsOf, couponStatus, type HeldCoupon, USABLE } from './coupons'
import { state } from './kit'
import type { Member } from './members'

/** The kinds of gifts, as the member's list of them asks for each. */
export const [MONEY, POINTS, COUPON, GOODS, DRAWS] = [0, 1, 2, 3, 4]

export interface Gift {
  owner: Member
  type: number
  record: Sent<MemberGift>
  /** What the staff of a station scan to hand it over; money and points need none. */
  code?: string
  /** Of a coupon: it lies in the wallet. */
  coupon?: HeldCoupon
  isTaken: boolean
}

export const gifts = state<Gift[]>(() => [])

const GIFT_COUPON = { pattern: 4, subtype: 2, couponType: 3, isgive: 1 }

/**
 * Writes down what a member has been given. Goods wait at a station, a coupon comes into the wallet; money and points
 * are there already.
 */
export function addGift(
  owner: Member,
  type: number,
  { number = 1, giftname = '', ...more }: Sent<MemberGift>,
  coupon = type === COUPON ? addCoupon(owner, { ...GIFT_COUPON, name: giftname, couponNum: number }) : undefined,
): Gift {
  const gift = {
    owner,
    type,
    record: {
      presentid: coupon?.ucid ?? 700 + gifts.length,
      item: type === GOODS ? giftname : `${giftname}×${number}`,
      number,
      giftname,
      gettime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
      ...more,
    },
    code: type === GOODS ? `8${randomInt(1e9, 1e10)}` : undefined,
    coupon,
    isTaken: type !== GOODS,
  }
  gifts.unshift(gift)
  return gift
}

/** A coupon also when the member has given it to a friend. */
export const isTaken = ({ owner, coupon, isTaken }: Gift) =>
  coupon ? couponStatus(coupon) !== USABLE || !couponsOf(owner).includes(coupon) : isTaken
