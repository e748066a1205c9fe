import { inviteNow } from '@/api/appApi'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type { Page } from '@/runtime'
import { failureText } from '@/utils/failures'

const KEY = 'followedInvitation'

/** Whoever follows a friend's link and looks around before they log in has still come by that friend. */
export function keepInvitation({ route, query }: Page): void {
  const { id: proid = '', invitationCode } = query
  if (route === 'pagesMember/distribution/activity' && invitationCode) setStorage(KEY, { proid, invitationCode })
}

/** Whoever logs in next hasn't come by the friend of the one before. */
export const forgetInvitation = () => removeStorage(KEY)

/** Tells the back end by whose invitation a new member has come, and again as long as that gets lost. */
export async function tellInvitation(): Promise<void> {
  const invitation = getStorage<{ proid: string; invitationCode: string }>(KEY)
  if (!invitation) return
  try {
    await inviteNow(invitation)
  } catch (error) {
    if (!failureText(error)) return
  }
  forgetInvitation()
}
