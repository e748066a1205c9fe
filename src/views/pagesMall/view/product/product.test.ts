/*
 * Checks the two price pairs that `shownProduct` gives, one for the page and one for sharing, with
 * and without a running activity.
 */
import { expect, test } from 'vitest'
import type { MallProduct, PriceActivity } from '@/types'
import { shownProduct } from './product'

const activity = { promotionPrice: 30 }

// The last two columns are [price, marketPrice] pairs. In the last row the market price '0' counts
// as none, so the product price 40 takes its place beside the promotion price 30.
test.each([
  ['a plain product', { productPrice: 40, marketPrice: 50 }, undefined, [40, 50], [40, 50]],
  ['a product for super members', { productPrice: 40, marketPrice: 50, superPrice: 35 }, undefined, [40, 50], [35, 40]],
  [
    'a product in a running activity',
    { productPrice: 40, marketPrice: 50, superPrice: 35 },
    activity,
    [30, 50],
    [30, 50],
  ],
  ['a product without a market price', { productPrice: 40, marketPrice: '0' }, activity, [30, 40], [30, 40]],
])(
  'a product shows the member’s price, and a friend is offered its lowest price: %s',
  (_, product, running, own, offered) => {
    const { price, marketPrice, shared } = shownProduct({
      goods: {},
      state: {},
      product: product as unknown as MallProduct,
      activity: running as unknown as PriceActivity,
      specs: [],
    })
    expect([price, marketPrice]).toEqual(own)
    expect([shared.price, shared.marketPrice]).toEqual(offered)
  },
)
