import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl, switchTab } from '@/runtime'

export type CodeKind = 'wallet' | 'member' | 'gift'

const PENDING_TAB = 'membercode_pending_tab'

/** Leads to the tab with the member's codes, where this one shows. */
export function openMemberCode(kind: CodeKind): void {
  setStorage(PENDING_TAB, kind)
  const url = pageUrl('pages/membercode/index')
  // Where the operator has no such tab, it is a page like others.
  switchTab(url).catch(() => jump(url))
}

/** The code that another page has led to, once. */
export function takePendingCode(): CodeKind | undefined {
  const kind = getStorage<CodeKind>(PENDING_TAB)
  removeStorage(PENDING_TAB)
  return kind
}
