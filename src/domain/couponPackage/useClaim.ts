import { userCardPayCouponBag } from '@/api/appApi'
import { isUserLoginOk, jumpLogin } from '@/domain/session'
import { hideLoading, showLoading, tellFailure, toast } from '@/platform/feedback'
import { useBusy } from '@/utils/busy'

/** Takes a free package, one at a time. */
export const useClaim = (refresh: () => unknown) =>
  useBusy(async (request: object) => {
    if (!(await isUserLoginOk())) return jumpLogin()
    showLoading('领取中...', true)
    try {
      await userCardPayCouponBag(request)
      toast('领取成功')
    } catch (failure) {
      hideLoading()
      tellFailure(failure, '服务超时,请重试')
    }
    // Also after a failure: the claim may have gone through.
    await refresh()
  })
