import { findBuyableGiftCardListApi } from '@/api/lzApi'
import type { PageRequest } from '@/components/pagedList'
import { readCardOnSale, type CardOnSale } from '@/domain/giftCard'
import { voucherRows } from '@/domain/order'

/** A page of the cards on sale. */
export async function cardsOnSale(request: PageRequest) {
  const { data } = await findBuyableGiftCardListApi(request)
  return voucherRows({ data: Array.isArray(data) ? { records: data } : data }, request, readCardOnSale)
}

/** Updates the price and the limits of a card on sale. They come only with the list of all cards on sale. */
export async function renewCard(card: CardOnSale): Promise<void> {
  const { rows } = await cardsOnSale({ page: 1, limit: 50 })
  Object.assign(
    card,
    rows.find(({ id }) => String(id) === String(card.id)),
  )
}
