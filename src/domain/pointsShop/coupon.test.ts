/*
 * Checks the short text and the card of a claimable coupon, with samples for a fixed amount off, a
 * rate and no threshold.
 */
import { expect, it } from 'vitest'
import type { PointsCouponOffer, Sent } from '@/types'
import { offerFace, offerText } from '.'

/**
 * `timeType` 2 makes `offerFace` show both dates. The rate coupon sets its own three fields to get
 * a period in hours.
 */
const dates = { timeType: 2, start: '2026-05-01', end: '2026-05-31' }

// The rate coupon has `isReceive` '1', so its conditions leave out how many can be claimed.
it.each<[Sent<PointsCouponOffer>, string, string, string[], string]>([
  [
    { couponType: 1, progress: '30', money: 5, unReceiveCount: 2, ...dates },
    '满30减5',
    '5元满减券',
    ['满30元可用', '可领2张'],
    '2026-05-01至2026-05-31',
  ],
  [
    { couponType: 2, progress: 50, money: '8.5', isReceive: '1', timeType: 1, start: 0, end: 72 },
    '8.5折',
    '8.5折折扣券',
    ['满50元可用'],
    '领取0小时后，72小时内有效',
  ],
  [
    { couponType: 3, money: 2, unReceiveCount: 1, ...dates },
    '无门槛',
    '2元抵扣券',
    ['无门槛使用', '可领1张'],
    '2026-05-01至2026-05-31',
  ],
])(
  'a coupon of the points shop shows its worth and its conditions: %o reads "%s"',
  (sent, text, name, conditions, period) => {
    const offer = sent as PointsCouponOffer
    expect(offerText(offer)).toBe(text)
    expect(offerFace(offer)).toMatchObject({ name, conditions, period, state: 'usable' })
  },
)
