import { toast } from '@/platform/feedback'
import { takePass } from '@/runtime'
import { isUserLoginOk, jumpLogin } from './member'

/** Lets members go on and sends visitors to the login, which may say why. Who has left meanwhile does neither. */
export async function needMember(why?: string, pass = takePass()): Promise<boolean> {
  const isMember = await isUserLoginOk()
  if (!pass()) return false
  if (!isMember) {
    toast(why)
    jumpLogin()
  }
  return isMember
}
