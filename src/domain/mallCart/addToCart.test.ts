/*
 * Runs `addToCart` against a mocked mall client, for visitors whose cart is kept on the phone and
 * for members whose cart is on the server. The visitor tests read the stored cart back. The member
 * tests count the `cart/add` requests, since a double tap or a lost answer must not add goods
 * twice. Storage, session and mock are reset before each test, because they are shared.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { request } from '@/api/mallClient'
import { removeStorage } from '@/platform/storage'
import { guestCart, setStore, useMallStore } from '@/store'
import { addToCart, type MallCartGoods } from '.'

vi.mock('@/api/mallClient')

const goods = (storeId: number, productId: number): MallCartGoods => ({ storeId, storeName: `店${storeId}`, productId })

beforeEach(() => {
  removeStorage('cart_list')
  setStore('vuex_token', '')
  useMallStore().logout()
  // This answer also serves the query for the smallest number that can be bought, so an add
  // without `number` puts in 3 pieces.
  vi.mocked(request)
    .mockReset()
    .mockResolvedValue({ state: 200, data: { minBuyNum: '3' } })
})

test('a visitor’s cart groups goods by shop, with one line for each product', async () => {
  await addToCart(goods(1, 11), { forGuests: true })
  await addToCart(goods(2, 21), { forGuests: true, number: 1 })
  await addToCart(goods(1, 12), { forGuests: true, number: 1 })
  await addToCart(goods(1, 11), { forGuests: true, number: 2 })
  const lines = guestCart()!.storeCartGroupList!.map(({ promotionCartGroupList, storeId }) => [
    storeId,
    promotionCartGroupList!.flatMap(({ cartList = [] }) => cartList.map(line => [line.productId, line.buyNum])),
  ])
  // Product 11 was added twice, first with the default of 3 pieces and then with 2, which gives
  // one line with 5.
  expect(lines).toEqual([
    [
      1,
      [
        [11, 5],
        [12, 1],
      ],
    ],
    [2, [[21, 1]]],
  ])
  // Counts lines, not pieces, of which there are 7.
  expect(useMallStore().cartNum).toBe(3)
})

test('a visitor’s cart groups goods by shop even if the list of goods doesn’t name the shops', async () => {
  vi.mocked(request).mockImplementation(async ({ params }) => {
    // Products 11 and 12 give shop 1, and product 21 gives shop 2.
    const storeId = Math.floor(Number(params?.productId) / 10)
    return { state: 200, data: { storeInf: { storeId, storeName: `店${storeId}` } } }
  })
  for (const productId of [11, 21, 12]) await addToCart({ productId }, { forGuests: true, number: 1 })
  expect(guestCart()!.storeCartGroupList!.map(({ storeName }) => storeName)).toEqual(['店1', '店2'])
})

test('a double tap puts a product into the cart only once', async () => {
  useMallStore().hasLogin = true
  const added = () => vi.mocked(request).mock.calls.filter(([{ url }]) => url.endsWith('cart/add')).length
  // Both calls start before either has ended, so the second gets the promise of the first, found
  // by product and number. That entry goes once the promise settles, so the later call sends a
  // request again.
  await Promise.all([addToCart(goods(1, 11), { number: 1 }), addToCart(goods(1, 11), { number: 1 })])
  expect(added()).toBe(1)
  await addToCart(goods(1, 11), { number: 1 })
  expect(added()).toBe(2)
})

test('a member can add a product even if the app can’t load what is in the cart', async () => {
  useMallStore().hasLogin = true
  vi.mocked(request).mockImplementation(async ({ url }) => {
    if (url.endsWith('cartList')) throw { errMsg: 'request:fail' }
    return { state: 200 }
  })
  expect(await addToCart(goods(1, 11), { number: 1 })).toBe(true)
})

// The cart starts with 2 pieces and must end with 3 in each row. In the first, the cart already
// holds 3 when it is asked, so the tap succeeds without a second request. In the second it still
// holds 2, so the next tap sends again. In the third the question fails as well, and the next tap
// finds the 3 pieces and sends nothing.
test.each([
  { fate: 'has arrived', arrives: true, asked: 'ok', sent: 1, added: [true] },
  { fate: 'never arrived', arrives: false, asked: 'ok', sent: 2, added: [false, true] },
  { fate: 'has arrived, which the second tap learns', arrives: true, asked: 'lost', sent: 1, added: [false, true] },
])(
  'a product is added only once, even if the answer gets lost: the first request $fate',
  async ({ arrives, asked, sent, added }) => {
    useMallStore().hasLogin = true
    let [count, adds] = [2, 0]
    let isLost = false
    vi.mocked(request).mockImplementation(async ({ url, data }) => {
      if (url.endsWith('cart/add')) {
        const isFirst = !adds++
        if (arrives || !isFirst) count += Number(data!.number)
        isLost = asked === 'lost'
        if (isFirst) throw { errMsg: 'request:fail' }
      } else if (isLost && url.endsWith('cartList')) {
        isLost = false
        throw { errMsg: 'request:fail status 502' }
      }
      const cartList = [{ productId: 11, buyNum: count }]
      return { state: 200, data: { storeCartGroupList: [{ promotionCartGroupList: [{ cartList }] }] } }
    })
    // The taps follow one another, so the second isn't merged with the first.
    for (const outcome of added) expect(await addToCart(goods(1, 11), { number: 1 })).toBe(outcome)
    expect([adds, count]).toEqual([sent, 3])
  },
)
