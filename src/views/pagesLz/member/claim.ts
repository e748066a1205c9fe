import { sendOnce } from '@/api/sendOnce'
import { countAreaCoupons } from '@/domain/member'
import { confirm, succeeds, toast } from '@/platform/feedback'

/**
 * Asks the member for confirmation, then claims a coupon with `claim`. Calls `refresh` also after a failure: the coupon
 * may have been given although the answer got lost.
 */
export const claimCoupon = (claim: () => Promise<unknown>, refresh: () => unknown): Promise<boolean> =>
  confirm({
    title: '提示',
    text: '是否领取该优惠券',
    async work() {
      if (await succeeds(() => sendOnce(countAreaCoupons)(claim, {}))) toast('领取成功', { icon: 'success' })
      void refresh()
    },
  })
