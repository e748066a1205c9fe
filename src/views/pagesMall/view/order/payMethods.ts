import { hasPayPlugins } from '@/platform/payment'
import type { MallPayInfo } from '@/types'
import { num } from '@/utils/values'

/** The last one takes from the gift cards and the wallet, and the rest through WeChat. */
export type PayMethod = 'wechat' | 'inner_wallet' | 'giftCard' | 'combo'

/** WeChat takes the mall's parameters only from an app. */
const isPossible = (method: PayMethod) => hasPayPlugins || !['wechat', 'combo'].includes(method)

function acceptedMethods({ onlyShowComboPay, isGiftCard, showComboPay }: MallPayInfo): PayMethod[] {
  if (num(onlyShowComboPay)) return ['combo']
  const offered: PayMethod[] = ['wechat', 'inner_wallet']
  if (num(isGiftCard)) offered.push('giftCard')
  if (num(showComboPay)) offered.push('combo')
  return offered
}

/** How an order can be paid; the first one is offered for it. */
export const offeredMethods = (info: MallPayInfo) => acceptedMethods(info).filter(isPossible)
