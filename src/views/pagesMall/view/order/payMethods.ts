import { hasPayPlugins } from '@/platform/payment'
import type { MallPayInfo } from '@/types'
import { num } from '@/utils/values'

/** `combo` takes the money from the gift cards and the wallet, and the rest through WeChat. */
export type PayMethod = 'wechat' | 'inner_wallet' | 'giftCard' | 'combo'

/** In a browser, `wechat` and `combo` don't work: the mall signs its WeChat payments for apps. */
const isPossible = (method: PayMethod) => hasPayPlugins || !['wechat', 'combo'].includes(method)

function acceptedMethods({ onlyShowComboPay, isGiftCard, showComboPay }: MallPayInfo): PayMethod[] {
  if (num(onlyShowComboPay)) return ['combo']
  const offered: PayMethod[] = ['wechat', 'inner_wallet']
  if (num(isGiftCard)) offered.push('giftCard')
  if (num(showComboPay)) offered.push('combo')
  return offered
}

/** The ways in which an order can be paid. The payment page opens with the first one selected. */
export const offeredMethods = (info: MallPayInfo) => acceptedMethods(info).filter(isPossible)
