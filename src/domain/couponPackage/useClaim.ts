import { type PackageForm, userCardPayCouponBag } from '@/api/appApi'
import { sendOnce } from '@/api/sendOnce'
import { needMember } from '@/domain/session'
import { hideLoading, showLoading, tellFailure, toast } from '@/platform/feedback'
import { useBusy } from '@/runtime'
import { purchasesOf } from './purchases'

/** Claims free packages for the member, one at a time. */
export function useClaim(refresh: () => unknown) {
  const tries: Record<string, object> = {}
  /** `name`: the package's name in the member's orders, which show whether a claim without an answer has succeeded. */
  return useBusy(async (pass, name: string | undefined, request: PackageForm) => {
    if (!(await needMember(undefined, pass))) return
    const once = sendOnce(async () => (await purchasesOf(name))?.join(), { form: (tries[String(name)] ??= {}) })
    showLoading('领取中...', true)
    try {
      await once(() => userCardPayCouponBag(request), request.id, pass)
      toast('领取成功')
    } catch (failure) {
      hideLoading()
      tellFailure(failure, '服务超时,请重试')
    }
    // Also after a failure: the claim may have gone through.
    await refresh()
  })
}
