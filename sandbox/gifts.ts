import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import type { MemberGift, Sent } from '@/types'
import type { HeldCoupon } from './couponKinds'
import { addCoupon, couponsOf, couponStatus, USABLE } from './coupons'
import { wheelDraws } from './draws'
import { state } from './kit'
import { card } from './memberCard'
import type { Member } from './members'
import { newId } from './numbers'
import { points } from './points'
import { refunds } from './purse'
import { timeText } from './times'

/** The kinds of gifts, by the numbers with which the app asks for them. */
export const [MONEY, POINTS, COUPON, GOODS, DRAWS] = [0, 1, 2, 3, 4]

export interface Gift {
  owner: Member
  type: number
  record: Sent<MemberGift>
  /** The code that the staff of a station scan when they hand over goods. Other gifts have none. */
  code?: string
  /** If the gift is a coupon: that coupon in the member's wallet. */
  coupon?: HeldCoupon
  isTaken: boolean
  /** The number of the order that the member got the gift for. A refund of the order takes the gift back. */
  broughtBy?: string
}

export const gifts = state<Gift[]>(() => [])

/** What a member is promised. Money, points and draws need no name. */
export interface Present {
  type: number
  number?: number
  name?: string
  coupon?: Partial<HeldCoupon>
}

const names: Record<number, string> = { [MONEY]: '会员卡余额', [POINTS]: '积分', [DRAWS]: '抽奖机会' }
const nameOf = ({ type, name, coupon }: Present) => name ?? coupon?.name ?? names[type]

/** Only adds a gift to the member's list of gifts. `give` also brings the money, points, draws or coupon. */
export function noteGift(owner: Member, present: Present, detail: string, time = dayjs(), coupon?: HeldCoupon): Gift {
  const { type, number = 1 } = present
  const name = nameOf(present)
  const gift = {
    owner,
    type,
    record: {
      presentid: coupon?.ucid ?? newId(),
      item: type === GOODS && number === 1 ? name : `${name}×${number}`,
      number,
      giftname: name,
      detail,
      gettime: timeText(time),
    },
    code: type === GOODS ? `8${randomInt(1e9, 1e10)}` : undefined,
    coupon,
    isTaken: type !== GOODS,
  }
  gifts.unshift(gift)
  return gift
}

/**
 * Money, points and draws come at once, a coupon comes into the wallet, and goods wait at a station. What an order has
 * brought goes back with its refund.
 */
export function give(owner: Member, present: Present, detail: string, orderno?: string) {
  const { type, number = 1 } = present
  if (type === MONEY) card.change(owner, number, 'given', detail, { orderno, gift: number })
  if (type === POINTS) points.change(owner, number, 'campaign', detail, { orderno })
  if (type === DRAWS) wheelDraws.change(owner, number, 'given', detail, { orderno })
  const fields = type === COUPON && { couponNum: number, ...present.coupon, name: nameOf(present) }
  const coupon = fields ? addCoupon(owner, fields, orderno) : undefined
  noteGift(owner, present, detail, undefined, coupon).broughtBy = orderno
}

/** Whether the member has taken a gift: for a coupon, whether it was used, has expired or was given to a friend. */
export const isTaken = ({ owner, coupon, isTaken }: Gift) =>
  coupon ? couponStatus(coupon) !== USABLE || !couponsOf(owner).includes(coupon) : isTaken

/**
 * Whether a refund takes the gift off the list. Goods that were handed over stay there, as do used or expired coupons.
 */
const isBack = ({ code, coupon, isTaken }: Gift) => (coupon ? couponStatus(coupon) === USABLE : !code || !isTaken)

refunds.push(({ orderno }) => {
  for (const gift of gifts.filter(gift => gift.broughtBy === orderno && isBack(gift)))
    gifts.splice(gifts.indexOf(gift), 1)
})
