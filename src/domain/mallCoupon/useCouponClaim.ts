import { shallowRef } from 'vue'
import { receiveMallCoupon } from '@/api/mallApi'
import { mallRecord } from '@/components/pagedList'
import { needMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import type { OfferedCoupon } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import type { CouponOffer } from './offers'

/**
 * Takes a coupon, one at a time. Whatever comes of it, `renew` asks for the offers anew and gives the known one: it
 * tells what came of a claim whose answer got lost.
 */
export function useCouponClaim(renew: (couponId: CouponOffer['couponId']) => Promise<CouponOffer | undefined>) {
  const claiming = shallowRef<CouponOffer['couponId']>()
  /** What chance has brought. */
  const drawn = shallowRef<OfferedCoupon>()

  const { run } = useBusy(async ({ couponId, isRandom }: CouponOffer) => {
    if (!(await needMallMember())) return
    claiming.value = couponId
    try {
      const coupon = mallRecord(await receiveMallCoupon({ couponId }))
      if (isRandom) drawn.value = coupon
      toast('领取成功!')
      await renew(couponId)
    } catch (failure) {
      const offer = await renew(couponId)
      if (!failureText(failure) && offer?.state === 'taken') toast('领取成功!')
      else tellFailure(failure, '领取失败，请检查网络')
    } finally {
      claiming.value = undefined
    }
  })

  return { claim: run, claiming, drawn }
}
