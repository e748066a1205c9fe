import { createCart } from '@/domain/cart'

/** What members have put aside to buy it with points, yuan or both. */
export const pointsCart = createCart('pointsCartInfo', { outlivesLogin: true })
