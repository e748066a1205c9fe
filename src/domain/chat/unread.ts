import { getUnreadCount } from '@/api/mallApi'
import { rememberMallSession, useMallStore } from '@/store'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'

const newest = latest()

/** Asks the mall for the number of unread messages, and puts it into the store. */
export async function getMsgNum(): Promise<void> {
  const mall = useMallStore()
  if (!mall.userInfo.member_access_token) return
  const sameSession = rememberMallSession()
  await newest(getUnreadCount(), ({ state, data }) => {
    if (state === 200 && sameSession()) mall.msgNumState = num(data)
  }).catch(() => {})
}
