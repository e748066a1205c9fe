import { toast } from '@/platform/feedback'
import { takePass } from '@/runtime'
import { isUserLoginOk, jumpLogin } from './member'

/**
 * Tells whether a member is logged in. If not, opens the login, and shows `why` in a toast. If the visitor has left the
 * page meanwhile, gives false and does nothing.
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
