import { randomInt } from 'node:crypto'
import { type HeldCoupon, WASH } from './couponKinds'
import { Refusal, state } from './kit'
import type { Member } from './members'
import { qrCode } from './pictures/codes'
import { refunds } from './purse'
import { inDays, timeText } from './times'

/** In milliseconds, the unit of a coupon's `use_time`. */
export const DAY = 86_400_000

const numbers = state(() => ({ last: 9000 }))

function newCoupon(owner: Member, fields: Partial<HeldCoupon>): HeldCoupon {
  const { ucid = ++numbers.last, use_time, useStartTime = timeText(), pattern } = fields
  const { useEndTime = inDays(use_time ? Number(use_time) / DAY : 30) } = fields
  const couponNumber = String(randomInt(1e11, 1e12))
  return {
    ucid,
    id: ucid,
    ucouponid: ucid,
    userid: owner.userid,
    isuse: 0,
    couponNum: 1,
    usetype: use_time ? 2 : 1,
    usableTime: 0,
    use_start_time: useStartTime,
    use_end_time: useEndTime,
    gettime: useStartTime,
    overtime: useEndTime,
    couponNumber,
    carNamber: Number(pattern) === WASH ? `data:image/png;base64,${qrCode(couponNumber)}` : undefined,
    ...fields,
    useStartTime,
    useEndTime,
  }
}

interface Holding {
  owner: Member
  coupon: HeldCoupon
  /** The numbers of the order that the member got the coupon for, and of the order that it was spent on. */
  broughtBy?: string
  usedFor?: string
}

/** The coupons on the members' cards, the newest first. */
const holdings = state<Holding[]>(() => [])

/** Puts a coupon on the member's card. Unless `fields` has other dates, it is valid for the next 30 days. */
export function addCoupon(owner: Member, fields: Partial<HeldCoupon>, broughtBy?: string): HeldCoupon {
  const coupon = newCoupon(owner, fields)
  holdings.unshift({ owner, coupon, broughtBy })
  return coupon
}

export const couponsOf = (owner: Member): HeldCoupon[] =>
  holdings.filter(holding => holding.owner === owner).map(({ coupon }) => coupon)

/** The coupon with this id, whoever has it, together with its owner. */
export const holdingOf = (ucid: unknown) => holdings.find(({ coupon }) => coupon.ucid === Number(ucid))

export const couponWithCode = (code: string) => holdings.find(({ coupon }) => coupon.couponNumber === code)?.coupon

export function removeCoupon(coupon: HeldCoupon) {
  const index = holdings.findIndex(holding => holding.coupon === coupon)
  if (index >= 0) holdings.splice(index, 1)
}

/** The states of a coupon, as the wallet numbers them. */
export const [USABLE, USED, EXPIRED] = [1, 2, 3]

export const couponStatus = ({ isuse, useEndTime }: HeldCoupon): number =>
  Number(isuse) ? USED : useEndTime < timeText() ? EXPIRED : USABLE

/** The member's coupons for convenience stores that are in this state. */
export const storeCouponsOf = (owner: Member, status: number): HeldCoupon[] =>
  couponsOf(owner).filter(coupon => Number(coupon.couponResource) === 1 && couponStatus(coupon) === status)

/** Spends a coupon or, if it can be used several times, one of its uses. */
export function spendCoupon(coupon: HeldCoupon, usedFor?: string) {
  const today = timeText().slice(0, 10)
  if (couponStatus(coupon) !== USABLE) throw new Refusal('该券已核销或已过期')
  if (coupon.oncePerDay && coupon.lastUse === today) throw new Refusal('该券每日限用一次，请明天再来')
  coupon.lastUse = today
  const uses = Number(coupon.usercount ?? 0) + 1
  coupon.usercount = uses
  const count = Number(coupon.couponNum)
  const holding = holdingOf(coupon.ucid)!
  if (!coupon.canusecount && count > 1) return takeOneOf(holding, count, usedFor)
  coupon.isuse = uses >= Number(coupon.canusecount ?? 1) ? 1 : 0
  holding.usedFor = usedFor
}

/**
 * A record with a `couponNum` above 1 stands for several equal coupons. One of them becomes a record of its own, which
 * is used.
 */
function takeOneOf({ owner, coupon }: Holding, count: number, usedFor?: string) {
  const ucid = ++numbers.last
  const used = { ...coupon, ucid, id: ucid, ucouponid: ucid, couponNum: 1, isuse: 1 }
  coupon.couponNum = count - 1
  holdings.unshift({ owner, coupon: used, usedFor })
}

refunds.push(({ orderno }) => {
  for (const holding of [...holdings]) {
    const { coupon, broughtBy, usedFor } = holding
    if (usedFor === orderno) {
      Object.assign(coupon, { isuse: 0, usercount: Number(coupon.usercount) - 1 })
      holding.usedFor = undefined
    }
    if (broughtBy === orderno && couponStatus(coupon) === USABLE) removeCoupon(coupon)
  }
})
