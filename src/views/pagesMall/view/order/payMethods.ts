import type { MallPayInfo } from '@/types'

/** The last one takes from the gift cards and the wallet, and the rest through WeChat. */
export type PayMethod = 'wechat' | 'inner_wallet' | 'giftCard' | 'combo'

/** How an order can be paid; the first one is offered for it. */
export function offeredMethods({ onlyShowComboPay, isGiftCard, showComboPay }: MallPayInfo): PayMethod[] {
  if (onlyShowComboPay) return ['combo']
  const offered: PayMethod[] = ['wechat', 'inner_wallet']
  if (isGiftCard) offered.push('giftCard')
  if (showComboPay) offered.push('combo')
  return offered
}
