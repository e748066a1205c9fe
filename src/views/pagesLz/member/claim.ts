import { confirm, toast } from '@/platform/feedback'

/** Asks first, then claims and shows what has changed. */
export const claimCoupon = (claim: () => Promise<unknown>, refresh: () => unknown): Promise<boolean> =>
  confirm({
    title: '提示',
    text: '是否领取该优惠券',
    async work() {
      await claim()
      toast('领取成功', { icon: 'success' })
      void refresh()
    },
  })
