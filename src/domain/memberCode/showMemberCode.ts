import { showPopup } from '@/platform/popup'
import { styled } from '@/platform/styles'
import { useRootStore } from '@/store'

const load = styled(() => import('./UserQrcode.vue'))

/** Shows the member's code for a till over the page. */
export async function showMemberCode(): Promise<void> {
  const { default: UserQrcode } = await load()
  await showPopup(UserQrcode, () => ({ userInfo: useRootStore().vuex_user }))
}
