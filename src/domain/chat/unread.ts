import { getUnreadCount } from '@/api/mallApi'
import { rememberMallSession, useMallStore } from '@/store'
import type { MallResponse, Numeric } from '@/types'
import { num } from '@/utils/values'

/** Counts the messages not yet read anew. */
export async function getMsgNum(): Promise<void> {
  const mall = useMallStore()
  if (!mall.userInfo.member_access_token) return
  const sameSession = rememberMallSession()
  const answer = await getUnreadCount().catch((): MallResponse<Numeric> => ({}))
  if (answer.state === 200 && sameSession()) mall.msgNumState = num(answer.data)
}
