import { ref } from 'vue'
import { getUserRealName } from '@/api/appApi'
import { confirm, toast } from '@/platform/feedback'
import { onShow, pageUrl, switchTab, useIsHere } from '@/runtime'
import { buildConfig } from '@/settings'
import { num } from '@/utils/values'

const UNVERIFIED = 2

/** One edition lets only members recharge whose real name it knows. Asked anew whenever the page shows. */
export function useRealName(text: string) {
  const isNeeded = buildConfig.system === 'kvmr'
  const isVerified = ref(!isNeeded)
  const isHere = useIsHere()

  async function check() {
    const { status } = await getUserRealName()
    isVerified.value = num(status) !== UNVERIFIED
    if (isVerified.value || !isHere()) return
    // There is nowhere to give it yet.
    if (await confirm({ title: '提示', text })) toast('敬请期待')
    else if (isHere()) await switchTab(pageUrl('pages/mine/index'))
  }
  if (isNeeded) onShow(() => void check().catch(console.error))

  return isVerified
}
