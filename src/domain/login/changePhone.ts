import { refreshMember } from '@/domain/session'
import { setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import { orArrived } from '@/utils/failures'
import { textOf } from '@/utils/values'
import { LOGIN_PHONE } from './codeRequest'

/** Gives undefined if `change` fails although the number has changed. Stores the new number for the login form. */
export async function changePhone<T>(change: Promise<T>, phone: string): Promise<T | undefined> {
  const root = useRootStore()
  const answer = await orArrived(change, async () => {
    await refreshMember()
    return textOf(root.vuex_user.phone) === phone
  })
  setStorage(LOGIN_PHONE, phone)
  refreshMember().catch(console.error)
  return answer
}
