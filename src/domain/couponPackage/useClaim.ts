import { userCardPayCouponBag } from '@/api/appApi'
import { sendOnce } from '@/api/sendOnce'
import { needMember } from '@/domain/session'
import { hideLoading, showLoading, tellFailure, toast } from '@/platform/feedback'
import { takePass } from '@/runtime'
import { useBusy } from '@/utils/busy'
import { purchasesOf } from './purchases'

/** Takes a free package, one at a time. */
export function useClaim(refresh: () => unknown) {
  const findPurchases = async ({ name }: { name?: string }) => (await purchasesOf(name))?.join()
  const once = sendOnce(findPurchases, { several: true })
  /** `name`: under which the package stands among what the member has. */
  return useBusy(async (name: string | undefined, request: { id: unknown; [field: string]: unknown }) => {
    const pass = takePass()
    if (!(await needMember(undefined, pass))) return
    showLoading('领取中...', true)
    try {
      await once(() => userCardPayCouponBag(request), { name, id: request.id }, pass)
      toast('领取成功')
    } catch (failure) {
      hideLoading()
      tellFailure(failure, '服务超时,请重试')
    }
    // Also after a failure: the claim may have gone through.
    await refresh()
  })
}
