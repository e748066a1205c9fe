import { inviteNow } from '@/api/appApi'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type { Page } from '@/runtime'
import { failureText } from '@/utils/failures'

const KEY = 'followedInvitation'

/** Keeps the invitation of the friend whose link a visitor has opened, until the visitor logs in. */
export function keepInvitation({ route, query }: Page): void {
  const { id: proid = '', invitationCode } = query
  if (route === 'pagesMember/distribution/activity' && invitationCode) setStorage(KEY, { proid, invitationCode })
}

/** Also called when a member's session ends, since the invitation isn't meant for the next member who logs in. */
export const forgetInvitation = () => removeStorage(KEY)

/** Tells the back end who has invited the member. If no answer comes, keeps the invitation to send it again later. */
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
