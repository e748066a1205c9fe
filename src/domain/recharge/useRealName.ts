import { getUserRealName } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { confirm, toast } from '@/platform/feedback'
import { onReturn, pageUrl, switchTab, useIsHere } from '@/runtime'
import { edition } from '@/settings'
import { num } from '@/utils/values'

const UNVERIFIED = 2

/** Whether the member may recharge, where that takes a known real name. Asked anew whenever the page shows. */
export function useRealName(text: string) {
  const isNeeded = edition.rechargesByRealName
  const isHere = useIsHere()

  async function ask() {
    if (!isHere()) return
    // There is nowhere to give it yet.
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
