import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import type { Coupon, PackageCoupon, Sent } from '@/types'
import { state } from './kit'
import { type Member } from './members'

export type HeldCoupon = Omit<Sent<Coupon>, 'ucid'> & {
  ucid: number
  couponNumber: string
  useEndTime: string
  /** Where shops take it, and how; for the coupons of convenience stores and partners. */
  shops?: string[]
  explanation?: string
  /** 1 to pick up, 2 delivered. */
  delivery?: number
}

const time = (days = 0) => dayjs().add(days, 'day').format('YYYY-MM-DD HH:mm:ss')

const numbers = state(() => ({ last: 9000 }))

function newCoupon(owner: Member, fields: Partial<HeldCoupon>): HeldCoupon {
  const { ucid = ++numbers.last, useStartTime = time(), useEndTime = time(30) } = fields
  return {
    ucid,
    id: ucid,
    ucouponid: ucid,
    userid: owner.userid,
    isuse: 0,
    couponNum: 1,
    usetype: 1,
    use_start_time: useStartTime,
    use_end_time: useEndTime,
    gettime: useStartTime,
    overtime: useEndTime,
    couponNumber: String(randomInt(1e11, 1e12)),
    ...fields,
    useStartTime,
    useEndTime,
  }
}

/** The coupons on the members' cards, the newest first. */
const holdings = state<{ owner: Member; coupon: HeldCoupon }[]>(() => [])

/** Puts a coupon on the member's card; what isn't told makes it one for the next 30 days. */
export function addCoupon(owner: Member, fields: Partial<HeldCoupon>): HeldCoupon {
  const coupon = newCoupon(owner, fields)
  holdings.unshift({ owner, coupon })
  return coupon
}

export const couponsOf = (owner: Member): HeldCoupon[] =>
  holdings.filter(holding => holding.owner === owner).map(({ coupon }) => coupon)

/** A coupon of whichever member, with the one who has it. */
export const holdingOf = (ucid: unknown) => holdings.find(({ coupon }) => coupon.ucid === Number(ucid))

export const couponWithCode = (code: string) => holdings.find(({ coupon }) => coupon.couponNumber === code)?.coupon

export function removeCoupon(coupon: HeldCoupon) {
  const index = holdings.findIndex(holding => holding.coupon === coupon)
  if (index >= 0) holdings.splice(index, 1)
}

/** The states as the wallet numbers them. */
export const [USABLE, USED, EXPIRED] = [1, 2, 3]

export const couponStatus = ({ isuse, useEndTime }: HeldCoupon): number =>
  Number(isuse) ? USED : useEndTime < time() ? EXPIRED : USABLE

/** Spends a coupon, or one of its uses. */
export function spendCoupon(coupon: HeldCoupon) {
  const uses = Number(coupon.usercount ?? 0) + 1
  coupon.usercount = uses
  coupon.isuse = uses >= Number(coupon.canusecount ?? coupon.couponNum) ? 1 : 0
}

/** Puts what a package holds on the member's card. */
export function addCoupons(owner: Member, contents: Sent<PackageCoupon>[], packages: number) {
  for (const { couponName, patten, rule, usetype, useStartTime, useEndTime, useTime, num } of contents) {
    const period = usetype === 1 ? { useStartTime, useEndTime } : { useEndTime: time(Number(useTime) / 86_400_000) }
    addCoupon(owner, { name: couponName, pattern: patten, rules: rule, couponNum: Number(num) * packages, ...period })
  }
}
