import { confirm, toast } from '@/platform/feedback'

/** Asks first, then claims and shows what has changed. */
export const claimCoupon = (claim: () => Promise<unknown>, refresh: () => unknown): Promise<boolean> =>
  confirm({
    title: '提示',
    text: '是否领取该优惠券',
    async work() {
      // Also when the answer gets lost, the coupon may have been given.
      await claim().finally(refresh)
      toast('领取成功', { icon: 'success' })
    },
  })
