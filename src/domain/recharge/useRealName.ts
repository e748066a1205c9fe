import { getUserRealName } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { confirm, toast } from '@/platform/feedback'
import { onReturn, pageUrl, switchTab, useIsHere } from '@/runtime'
import { edition } from '@/settings'
import { num } from '@/utils/values'

const UNVERIFIED = 2

/** Whether the member may recharge: some editions need a real name for it. Checked again when the page shows. */
export function useRealName(text: string) {
  const isNeeded = edition.rechargesByRealName
  const isHere = useIsHere()

  async function ask() {
    if (!isHere()) return
    // The app has no page yet where members enter their real name.
    if (await confirm({ title: '提示', text })) toast('敬请期待')
    else if (isHere()) await switchTab(pageUrl('pages/mine/index'))
  }

  const { record, frame, refresh } = useRecord(async () => {
    if (!isNeeded || num((await getUserRealName()).status) !== UNVERIFIED) return true
    void ask()
    throw { msg: text }
  })
  onReturn(() => isNeeded && refresh())

  return { isVerified: record, realName: frame }
}
