/*
 * Lets a member spend coupons for goods at a station by themselves: one request lists what can be
 * spent there, the other spends one. Both go through takenAt, so a coupon can be spent only if the
 * list would offer it at that moment. The links at the end open the page with a station's id and
 * without one.
 */
import { confirmWriteOff, getCouponByStationId } from '@/api/appApi'
import type { Sent, StationCoupon } from '@/types'
import { link, printedCode } from '../control'
import type { HeldCoupon } from '../couponKinds'
import { couponsOf, couponStatus, spendCoupon, USABLE } from '../coupons'
import { type Call, on, Refusal } from '../kit'
import { member } from '../members'
import { energyStations } from '../network/energyStations'

const [EXCHANGED, TO_ACTIVATE] = [3, 2]

const stationOf = (id: unknown) => energyStations.find(({ record }) => record.id === Number(id))?.record

/** The coupons for goods that the member can spend at a station themselves. */
function takenAt(call: Call): HeldCoupon[] {
  const station = stationOf(call.data.shopId)
  if (!station) throw new Refusal('站点不存在')
  return couponsOf(member(call)).filter(coupon => {
    // Only the first rule is read. A coupon that names no stations is good at each of them;
    // otherwise the station's name must match exactly.
    const places = coupon.rules?.[0]?.stations ?? []
    return (
      couponStatus(coupon) === USABLE &&
      Number(coupon.couponType) === EXCHANGED &&
      Number(coupon.usebinding) !== TO_ACTIVATE &&
      (!places.length || places.some(({ name }) => name === station.name))
    )
  })
}

const offer = (coupon: HeldCoupon): Sent<StationCoupon> => {
  // Without commodity names, the goods are named after the coupon: 咖啡兑换券 offers 咖啡. This name is
  // used only if the coupon has no list of gifts.
  const name = coupon.rules?.[0]?.commodityNames ?? coupon.name?.replace(/(礼品|兑换)券$/, '')
  return {
    name: coupon.name,
    details: coupon.couponRule ?? '凭券到站内兑换',
    starttime: coupon.useStartTime,
    endtime: coupon.useEndTime,
    remark: coupon.remark,
    commodity: coupon.gifts?.map(gift => ({ name: gift.name, num: gift.number })) ?? [{ name, num: 1 }],
    // This back end has numbers where the wallet's has texts.
    couponNum: Number(coupon.couponNumber),
    source: 1,
  }
}

on(getCouponByStationId, call =>
  takenAt(call)
    .filter(({ name }) => name?.includes(call.data.name ?? ''))
    .map(offer),
)

on(confirmWriteOff, call => {
  // The number went out as a Number, so it is turned back into text to compare.
  const coupon = takenAt(call).find(({ couponNumber }) => couponNumber === String(call.data.couponNum))
  if (!coupon) throw new Refusal('该券已核销或在此站点不可用')
  spendCoupon(coupon)
  return null
})

/**
 * At least one station must lie in a complete area, or this line throws while the module loads.
 */
const { record } = energyStations.find(({ area }) => area.complete)!
link('Coupons', "A station's code", printedCode('pagesMember/writeoff/index', { stationid: record.id }))
link('Coupons', 'Spending a coupon without a code', printedCode('pagesMember/writeoff/index'))
