import { fetchScript } from '@/platform/fetchScript'
import { lazyPopup } from '@/platform/lazyPopup'
import { showPopup } from '@/platform/popup'
import { styled } from '@/platform/styles'
import { useRootStore } from '@/store'

const load = styled(() => import('./UserQrcode.vue'))

/** Opens a popup with the member's code, which a till can scan. */
export const showMemberCode = lazyPopup(
  () => fetchScript(load()),
  ({ default: UserQrcode }) => showPopup(UserQrcode, () => ({ userInfo: useRootStore().vuex_user })),
)
