import { toast } from '@/platform/feedback'
import { takePass } from '@/runtime'
import { isUserLoginOk, jumpLogin } from './member'

/**
 * True for a member, who may go on. A visitor is sent to the login, with `why` in a toast. If they have left the page
 * meanwhile, it is false and nothing else happens.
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
