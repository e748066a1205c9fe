import { toast } from '@/platform/feedback'
import { takePass } from '@/runtime'
import { isUserLoginOk, jumpLogin } from './member'

/**
 * Tells whether a member is logged in. If not, opens the login, and shows `why` in a toast. If `pass` has expired, for
 * example because the member has left the page, gives false and does nothing else.
 */
export async function needMember(why?: string, pass = takePass()): Promise<boolean> {
  const isMember = await isUserLoginOk()
  if (!pass()) return false
  if (!isMember) {
    toast(why)
    jumpLogin()
  }
  return isMember
}
