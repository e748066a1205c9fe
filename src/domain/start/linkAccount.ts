import { watch } from 'vue'
import { hasConsent } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { getStorage, removeStorage } from '@/platform/storage'
import { topPage } from '@/runtime'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import { handlePhone, quotedName } from '@/utils/text'
import { isStartPage } from './target'

export const accountText = ({ nickname, phone }: MemberInfo) => `${quotedName(nickname)} ${handlePhone(phone)}`

/** Links to these pages bring a token (`appToken`) to load or pay one order. It logs nobody in to the app. */
const orderPages = ['pagesLz/order/confirm', 'pagesLz/giftCard/appPay', 'pagesShop/payment/apppay']

/**
 * A link with a token logs a visitor in to the account of its sender. This tells them whose account it is, before they
 * pay or write anything. If the app closes before that, it tells them at the next start.
 */
export function nameLinkAccounts(): void {
  const root = useRootStore()
  function name() {
    const top = topPage.value
    if (!getStorage('unnamedAccount') || !root.vuex_user.id || !top) return
    if (!hasConsent() || isStartPage(top.route) || orderPages.includes(top.route)) return
    removeStorage('unnamedAccount')
    toast(`已登录 ${accountText(root.vuex_user)}`, { duration: 6000 })
  }
  watch([() => root.vuex_user.id, topPage], name, { immediate: true })
}
