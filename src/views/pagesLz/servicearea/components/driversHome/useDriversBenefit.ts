import { computed, watch } from 'vue'
import { addBenefitsRecordApi, getBenefitsDetailApi, getMemberVerifiedApi } from '@/api/lzApi'
import { useRecord } from '@/components/pagedList'
import { isUserLoginOk } from '@/domain/session'
import { isWithinHours } from '@/domain/store'
import { showLoading, toast } from '@/platform/feedback'
import { jump, onReturn, pageUrl, useBusy } from '@/runtime'
import { driversBenefit } from '@/settings'
import { useRootStore } from '@/store'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'

const CERTIFIED = 2

export const certify = () => jump(pageUrl('pagesLz/drivercertification/index'))

/**
 * The benefit that certified lorry drivers can claim. `step` is the button for what the member has to do next, such as
 * the certification. `logIn` is called when a visitor taps it.
 */
export function useDriversBenefit(logIn: () => void) {
  const root = useRootStore()
  const isMember = computed(() => !!root.vuex_user.id)

  const certification = useRecord(async () => {
    if (!(await isUserLoginOk())) return undefined
    const { data } = await getMemberVerifiedApi({ type: 1 })
    return { isCertified: num(data?.isTruckRights) === CERTIFIED }
  })
  const detail = useRecord(async () => {
    const { data = {} } = await getBenefitsDetailApi({ benefitsIdent: driversBenefit })
    const { startTime, endTime } = data.nextTime ?? {}
    return { ...data, isOpen: !!startTime && !!endTime && isWithinHours(startTime, endTime) }
  })
  const parts = [certification, detail]
  // Loads anew after a login or logout, but not if `isMember` changes because the first load has found the member.
  watch(isMember, () => certification.frame.loading || parts.forEach(part => part.reload()))
  // While the member was away, the certification may have been approved, or the hours for claiming may have begun.
  onReturn(() => parts.forEach(part => part.refresh()))

  /** Opens the login, unless a member is logged in after all: the first look-up of the member may have failed. */
  const entry = useBusy(async () => {
    if (!(await isUserLoginOk())) logIn()
  })

  const { busy, run: claim } = useBusy(async () => {
    showLoading('领取中...', true)
    const request = addBenefitsRecordApi({ benefitsId: detail.record.value?.id })
    const [claimed] = await Promise.allSettled([request])
    const refusal = claimed.status === 'rejected' && failureText(claimed.reason)
    // If the answer got lost, the newest record of the benefit tells whether it has been claimed.
    await detail.refresh()
    if (refusal) toast(refusal)
    else toast(claimed.status === 'fulfilled' || !detail.record.value?.existReceive ? '领取成功' : '领取失败')
  })

  const step = computed(() => {
    const [member, benefit] = [certification.record.value, detail.record.value]
    if (certification.frame.loading) return { text: '加载中...', busy: true }
    if (!isMember.value) return { text: '请先登录获取权益', press: entry.run, busy: entry.busy.value }
    if (member && !member.isCertified) return { text: '认证获取权益', press: certify }
    if (parts.some(({ frame }) => frame.failure)) {
      return {
        text: '加载失败，点击重试',
        press: () => parts.forEach(part => part.frame.failure && part.reload()),
      }
    }
    if (!benefit) return { text: '加载中...', busy: true }
    if (!benefit.isOpen) return { text: '未到可领取时间', disabled: true }
    return benefit.existReceive
      ? { text: '一键领取', press: claim, busy: busy.value }
      : { text: '已领取', disabled: true }
  })

  return { isMember, certification: certification.record, benefit: detail.record, frame: detail.frame, step }
}
