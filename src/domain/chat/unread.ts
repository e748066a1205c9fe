import { request } from '@/api/mallClient'
import { rememberMallSession, useMallStore } from '@/store'
import type { MallResponse, Numeric } from '@/types'
import { num } from '@/utils/values'

/** Counts the messages not yet read anew. */
export async function getMsgNum(): Promise<void> {
  const mall = useMallStore()
  if (!mall.userInfo.member_access_token) return
  const sameSession = rememberMallSession()
  const answer = await request<Numeric>({ url: 'v3/helpdesk/front/chat/unReadMsgNum' }).catch(
    (): MallResponse<Numeric> => ({}),
  )
  if (answer.state === 200 && sameSession()) mall.msgNumState = num(answer.data)
}
