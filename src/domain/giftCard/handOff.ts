import { handOff } from '@/platform/handOff'
import { jump, pageUrl } from '@/runtime'
import type { BuyableGiftCard, UserGiftCard } from '@/types'

const onSale = handOff<{ objData: BuyableGiftCard; count: 1 }>('giftCardOnSale')
const held = handOff<{ objData: UserGiftCard }>('giftCard')

export function openCardOnSale(card: BuyableGiftCard): void {
  onSale.put({ objData: card, count: 1 })
  jump(pageUrl('pagesLz/giftCard/mallDetail', { id: card.id }))
}

export function openPurchase(card: BuyableGiftCard): void {
  onSale.put({ objData: card, count: 1 })
  jump(pageUrl('pagesLz/giftCard/mallPay'))
}

/** Gives the card on sale that the previous page has handed over. With `id`, gives nothing if the card's id differs. */
export function takeCardOnSale(id?: string): BuyableGiftCard | undefined {
  const card = onSale.take()?.objData
  return card?.id !== undefined && String(card.id) === (id ?? String(card.id)) ? card : undefined
}

/** Opens the page of a gift card that the member holds. `currentTab` says which list the member has opened it from. */
export function openHeldCard(card: UserGiftCard, currentTab: number): void {
  held.put({ objData: card })
  jump(pageUrl('pagesLz/giftCard/detail', { currentTab }))
}

export function openGiving(card: UserGiftCard): void {
  held.put({ objData: card })
  jump(pageUrl('pagesLz/giftCard/gift'))
}

/** Gives the member's card that the previous page has handed over, or nothing if there is none. */
export const takeHeldCard = (): UserGiftCard | undefined => held.take()?.objData
