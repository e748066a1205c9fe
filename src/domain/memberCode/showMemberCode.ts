import { lazyPopup } from '@/platform/lazyPopup'
import { showPopup } from '@/platform/popup'
import { styled } from '@/platform/styles'
import { useRootStore } from '@/store'

/** Shows the member's code for a till over the page. */
export const showMemberCode = lazyPopup(
  styled(() => import('./UserQrcode.vue')),
  ({ default: UserQrcode }) => showPopup(UserQrcode, () => ({ userInfo: useRootStore().vuex_user })),
)
