import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl, switchTab } from '@/runtime'

export type CodeKind = 'wallet' | 'member' | 'gift'

const PENDING_TAB = 'membercode_pending_tab'

/** Opens the tab with the member's codes, where the code of this `kind` then shows. */
export function openMemberCode(kind: CodeKind): void {
  setStorage(PENDING_TAB, kind)
  const url = pageUrl('pages/membercode/index')
  // If the operator has no such tab, the page opens like any other.
  switchTab(url).catch(() => jump(url))
}

/** Gives the kind of code that `openMemberCode` was called with. A second call gives nothing. */
export function takePendingCode(): CodeKind | undefined {
  const kind = getStorage<CodeKind>(PENDING_TAB)
  removeStorage(PENDING_TAB)
  return kind
}
