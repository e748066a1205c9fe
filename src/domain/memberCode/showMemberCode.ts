import { isVisitor, jumpLogin } from '@/domain/session'
import { showPopup } from '@/platform/popup'
import { styled } from '@/platform/styles'
import { useRootStore } from '@/store'

const load = styled(() => import('./UserQrcode.vue'))

/** Shows the member's code for a till over the page. Visitors come to the login. */
export async function showMemberCode(): Promise<void> {
  if (await isVisitor()) return jumpLogin()
  const { default: UserQrcode } = await load()
  await showPopup(UserQrcode, () => ({ userInfo: useRootStore().vuex_user }))
}
