import { userCardPayCouponBag } from '@/api/appApi'
import { hideLoading, showLoading, tellFailure, toast } from '@/platform/feedback'
import { useBusy } from '@/utils/busy'

/** Takes a free package, one at a time. */
export const useClaim = (claimed: () => unknown) =>
  useBusy(async (request: object) => {
    showLoading('领取中...', true)
    try {
      await userCardPayCouponBag(request)
      toast('领取成功')
      await claimed()
    } catch (failure) {
      hideLoading()
      tellFailure(failure, '服务超时,请重试')
    }
  })
