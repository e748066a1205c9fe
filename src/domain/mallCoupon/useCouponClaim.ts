import { ref, shallowRef } from 'vue'
import { mallRecord } from '@/api/answers'
import { receiveMallCoupon } from '@/api/mallApi'
import { isMallMember, needMallMember, useMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { takePass, type Pass } from '@/runtime'
import { thisSession } from '@/store'
import type { OfferedCoupon } from '@/types'
import { failureText, optional, OUTCOME_UNKNOWN } from '@/utils/failures'
import type { CouponOffer } from './offers'

/** Claims coupons from a list of offers, one after the other. Calls `taken` for each claim that the mall confirms. */
export function useCouponClaim(
  offers: { refresh: () => Promise<void>; tableList: CouponOffer[] },
  taken: () => void = () => {},
) {
  const claiming = ref(new Set<CouponOffer['couponId']>())
  /** The coupon that the member has just got, if chance has decided its value. */
  const drawn = shallowRef<OfferedCoupon>()
  useMallMember(offers.refresh)

  /**
   * Loads the offers anew and gives the one with this id. Its state tells whether a claim without an answer has
   * succeeded. Gives undefined if the offers can't be loaded or no longer contain it.
   */
  async function renew(couponId: CouponOffer['couponId']) {
    const find = () => offers.tableList.find(offer => offer.couponId === couponId)
    const known = find()
    await offers.refresh()
    return find() === known ? undefined : find()
  }

  /** Claims a coupon, even if the member has left the page. Visitors still on the page are sent to the login. */
  async function take({ couponId, isRandom }: CouponOffer, pass: Pass, isTheirs: () => boolean) {
    if (!(await isMallMember()) && !(await needMallMember(pass))) return
    if (!isTheirs()) return
    try {
      const coupon = mallRecord(await receiveMallCoupon({ couponId }))
      if (isRandom) drawn.value = coupon
      taken()
      toast('领取成功!')
      await renew(couponId)
    } catch (failure) {
      const offer = await renew(couponId)
      if (!failureText(failure) && offer?.state === 'taken') toast('领取成功!')
      else tellFailure(failure, offer ? '领取失败，请检查网络' : OUTCOME_UNKNOWN)
    }
  }

  let last: Promise<unknown> = Promise.resolve()
  function claim(offer: CouponOffer) {
    if (claiming.value.has(offer.couponId)) return
    claiming.value.add(offer.couponId)
    // Noted at the tap. Before this claim is sent, the member may leave the page, or another member may log in.
    const [pass, isTheirs] = [takePass(), thisSession()]
    const before = last
    const own = before.then(() => take(offer, pass, isTheirs)).finally(() => claiming.value.delete(offer.couponId))
    // The next claim waits for this one, but for five seconds at most.
    last = before.then(() => optional(own))
  }

  return { claim, claiming, drawn }
}
