import { sendOnce } from '@/api/sendOnce'
import { countAreaCoupons } from '@/domain/member'
import { confirm, succeeds, toast } from '@/platform/feedback'

/** Asks the member, then claims a coupon. Refreshes after a failure, too: the coupon may have been given anyway. */
export const claimCoupon = (claim: () => Promise<unknown>, refresh: () => unknown): Promise<boolean> =>
  confirm({
    title: '提示',
    text: '是否领取该优惠券',
    async work() {
      if (await succeeds(() => sendOnce(countAreaCoupons)(claim, {}))) toast('领取成功', { icon: 'success' })
      void refresh()
    },
  })
