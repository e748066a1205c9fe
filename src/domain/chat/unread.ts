import { getUnreadCount } from '@/api/mallApi'
import { rememberMallSession, useMallStore } from '@/store'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'

const newest = latest()

/** Counts the messages not yet read anew. */
export async function getMsgNum(): Promise<void> {
  const mall = useMallStore()
  if (!mall.userInfo.member_access_token) return
  const sameSession = rememberMallSession()
  await newest(getUnreadCount(), ({ state, data }) => {
    if (state === 200 && sameSession()) mall.msgNumState = num(data)
  }).catch(() => {})
}
