import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import type { Coupon, PackageCoupon, Sent } from '@/types'
import { state } from './kit'
import type { Member } from './members'

/** The coupons on the members' cards, the newest first. */
export const coupons = state<{ owner: Member; coupon: Sent<Coupon> }[]>(() => [])

/** Puts what a package holds on the member's card. */
export function addCoupons(owner: Member, contents: Sent<PackageCoupon>[], packages: number) {
  const now = dayjs()
  for (const { couponName, patten, rule, usetype, useStartTime, useEndTime, useTime, num } of contents) {
    const isDated = usetype === 1
    coupons.unshift({
      owner,
      coupon: {
        ucid: 9000 + coupons.length,
        name: couponName,
        pattern: patten,
        isuse: 0,
        valid: 1,
        couponNum: Number(num) * packages,
        rules: rule,
        useStartTime: isDated ? useStartTime : now.format('YYYY-MM-DD HH:mm:ss'),
        useEndTime: isDated ? useEndTime : now.add(Number(useTime), 'ms').format('YYYY-MM-DD HH:mm:ss'),
        gettime: now.format('YYYY-MM-DD HH:mm:ss'),
        couponNumber: String(randomInt(1e11, 1e12)),
      },
    })
  }
}
