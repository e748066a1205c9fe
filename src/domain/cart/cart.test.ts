/*
 * Checks first the functions that work on lines of the cart, all with the same lines built from
 * `stores`: choosing, ticking and pricing them for an order. Then it checks the carts that
 * `createCart` makes, where each test has a cart of its own. The last tests also change the login
 * in the global store, so they set the token and the member themselves before they create the
 * cart.
 */
import { describe, expect, it } from 'vitest'
import { nextTick } from 'vue'
import { setStore } from '@/store'
import type { CartGoods, Sent, ShopCartStore } from '@/types'
import {
  cartLine,
  cartLines,
  cartTotals,
  createCart,
  foodOrder,
  highestNumber,
  isOnSale,
  lineKey,
  tableMealOrder,
  toggleLines,
} from '.'

/**
 * Numbers come partly as strings, and some fields are absent. Goods 14 and 31 with no pieces, and
 * store 4 without goods, must leave no lines.
 */
const stores: Sent<ShopCartStore>[] = [
  {
    id: 1,
    internalWalletStaffPrice: true,
    goods: [
      { id: 11, number: '3', nowPrice: '6.665', originalPrice: 8, internalMemberPrice: 5.005, inventory: 0 },
      { id: 12, number: 1, nowPrice: 1.005, originalPrice: '1.2', internalMemberPrice: '0', inventory: 1, status: '0' },
      { id: 13, number: 5, nowPrice: 10, inventory: '2', status: 2 },
      { id: 14, number: 0, nowPrice: 10 },
    ],
  },
  { id: 2, goods: [{ id: 21, number: 2, nowPrice: 0.1, internalMemberPrice: 0.05, inventory: 9 }] },
  { id: 3, goods: [{ id: 31, number: 0 }] },
  { id: 4 },
]
const lines = cartLines(stores as ShopCartStore[])
/**
 * Gives the lines in the order of the cart, whatever the order of `ids`.
 */
const pick = (...ids: number[]) => lines.filter(({ goods }) => ids.includes(Number(goods.id)))
const ids = (list: typeof lines) => list.map(({ goods }) => goods.id)

it('the cart lists only goods of which the member wants at least one piece', () => {
  expect(ids(lines)).toEqual([11, 12, 13, 21])
  expect(ids(lines.filter(isOnSale))).toEqual([11, 12, 21])
  // Without an `inventoryType`, a stock of 0 sets no limit for goods 11. Goods 13 may keep the 5
  // pieces already in the cart, although the stock is 2.
  expect(lines.map(highestNumber)).toEqual([Infinity, 1, 5, 9])
})

// A tap ticks all its lines unless they are all ticked already, in which case it unticks them.
// Ticking goods of another store drops the ticks of the first one, unless `across` is true. An
// empty tap changes nothing.
it.each([
  { tap: [11, 12], from: [11], gives: [11, 12] },
  { tap: [11, 12], from: [11, 12], gives: [] },
  { tap: [12], from: [11], gives: [11, 12] },
  { tap: [12], from: [11, 12], gives: [11] },
  { tap: [21], from: [11, 12], gives: [21] },
  { tap: [21], from: [11, 12], across: true, gives: [11, 12, 21] },
  { tap: [], from: [11], gives: [11] },
])(
  'a member can tick and untick goods in the cart: a tap on $tap while $from are ticked leaves $gives',
  ({ tap, from, across, gives }) => {
    expect(ids(toggleLines(pick(...from), pick(...tap), across)).sort()).toEqual(gives)
  },
)

// For goods 11, 3 × 6.665 = 19.995 becomes 20, and at the staff price 3 × 5.005 = 15.015 becomes
// 15.02. Goods 12 have a staff price of 0, so the normal 1.005 applies and gives 1.01. Store 2
// doesn't set `internalWalletStaffPrice`, so goods 21 cost 2 × 0.1 even for staff. The list price
// is 3 × 8 + 1.2 = 25.2, and 0 where there is no original price.
it.each([
  // The price of each line is multiplied by the number of pieces and then rounded. The sum adds up the rounded prices.
  { goods: [11, 12], internal: false, lines: [20, 1.01], sum: 21.01, listPrice: 25.2 },
  { goods: [11, 12], internal: true, lines: [15.02, 1.01], sum: 16.03, listPrice: 25.2 },
  { goods: [21], internal: true, lines: [0.2], sum: 0.2, listPrice: 0 },
  { goods: [], internal: false, lines: [], sum: 0, listPrice: 0 },
])(
  'an order costs the sum of its goods, at staff prices for staff: $goods, staff $internal, costs $sum',
  ({ goods, internal, lines, sum, listPrice }) => {
    const { goodsInfo, ...order } = foodOrder(pick(...goods), internal)
    expect(goodsInfo.map(line => line.payAmount)).toEqual(lines)
    expect(order).toMatchObject({ payAmount: sum, baseAmount: sum, internalPayAmount: sum, totalAmount: listPrice })
  },
)

it('a member can order meals from several stores at once, each at its own price', () => {
  const { goodsInfo, ...order } = tableMealOrder(pick(11, 21))
  // Goods 11 cost 3 × 8 = 24 before the discount and 20 after it, which leaves 4. Goods 21 have no
  // original price, so here their total is the price paid, and not 0 as in `foodOrder`.
  expect(goodsInfo).toMatchObject([
    { storeId: 1, payType: 3, price: 20, payAmount: 20, discountAmount: 4 },
    { storeId: 2, price: 0.2, totalAmount: 0.2, discountAmount: 0 },
  ])
  // The order takes the store of its first line, while the amounts add up both stores: 20 + 0.2
  // and 24 + 0.2.
  expect(order).toMatchObject({ storeId: 1, totalNumber: 5, payAmount: 20.2, totalAmount: 24.2, discountAmount: 4 })
})

describe('a cart', () => {
  const dish = { id: 7, goodsCode: 'D7', goodsName: '抓饭', nowPrice: 1.005 }
  // Fields in `goods` replace those of `dish`, so a test names only what matters to it.
  const line = (goods: object, payType?: number) =>
    cartLine({ id: 1 }, { ...dish, ...goods } as object as CartGoods, payType)

  // With `inventoryType` 1 the stock isn't a limit, so all four taps count. With type 0 a stock of
  // 0 is one, and only the first tap counts.
  it.each([
    { stock: { inventory: 2 }, counts: 2 },
    { stock: { inventory: 2, inventoryType: 1 }, counts: 4 },
    { stock: { inventory: 0, inventoryType: 0 }, counts: 1 },
  ])(
    'tells the member when the stock allows no more pieces: four taps add $counts with $stock',
    ({ stock, counts }) => {
      const cart = createCart('shopCartInfo')
      // `add` returns the reason for a refusal, and something falsy when the piece has been added.
      const reasons = Array.from({ length: 4 }, () => cart.add(line(stock)))
      expect(cart.numberOf(7)).toBe(counts)
      expect(reasons.filter(Boolean)).toEqual(Array(4 - counts).fill('当前库存不足'))
    },
  )

  // `payType` decides which price must be there. Goods that are refused must not leave a line
  // behind.
  it.each([
    [{ id: 0 }, '缺少商品ID'],
    [{ nowPrice: 0 }, '缺少售价cash'],
    [{ integrate: 0 }, '缺少积分价格integrate', 1],
    [{ integrateAndCash: 5 }, '缺少积分价格integrateAndCash和售价integrateAndCash', 2],
  ])('refuses goods without an id or a price: %o, %s', (goods, reason, payType?: number) => {
    const cart = createCart('shopCartInfo')
    expect(cart.add(line(goods, payType))).toBe(reason)
    expect(cart.lines.value).toEqual([])
  })

  it('lists a product twice if the member pays for one in money and for one in points', () => {
    const cart = createCart('shopCartInfo')
    cart.add(line({ discountAmount: '0.5' }))
    cart.add(line({ integrate: 33.5 }, 1))
    cart.setNumber(line({ integrate: 33.5 }, 1), 3)
    // `fill` adds to the lines that are there: 1 + 3 + 2 = 6 pieces.
    cart.fill([{ ...line({ id: 8, number: 2 }), store: { id: '2' } }])
    // In money, 1.005 and 2 × 1.005 are rounded to 1.01 and 2.01, which makes 3.02. The
    // `discountAmount` isn't taken off again. In points, 3 × 33.5 = 100.5 counts as 100.
    expect(cartTotals(cart.lines.value)).toMatchObject({ totalNumber: 6, payAmount: 3.02, payIntegral: 100 })
    // The line for product 8 goes although it was filled in with another store. `take` then
    // removes the only piece paid in money, and its line with it, so just the line in points is
    // left.
    cart.drop([line({ id: 8 })])
    cart.take(line({}))
    expect(cart.lines.value.map(({ key }) => key)).toEqual([lineKey(7, 1)])
    expect(lineKey(123)).toBe('C003U0000000123')
  })

  it('keeps a product to be paid in points after the same product was paid for in money', () => {
    const cart = createCart('shopCartInfo')
    cart.add(line({ inventory: 5 }), 3)
    // Three more pieces would make 6 with a stock of 5. The whole addition is refused, not cut
    // down to 2, so the number stays 3.
    cart.add(line({ inventory: 5 }), 3)
    cart.add(line({ integrate: 100 }, 1), 2)
    expect(cart.numberOf(7)).toBe(3)
    // The line in the cart was made without a `payType`, and 0 must match it. The two pieces to be
    // paid in points stay.
    cart.forget([{ id: 7, payType: 0, number: 3 }])
    expect([cart.numberOf(7), cart.numberOf(7, 1)]).toEqual([0, 2])
  })

  // A session ends when the member is cleared but the token stays, whereas a logout clears the
  // token. Setting the same member again, as in the first row, must not empty the cart.
  it.each([
    ['a login', true, () => setStore('vuex_user', { id: 1 as never }), 1],
    ['the end of the session', true, () => setStore('vuex_user', {}), 1],
    ['a logout', true, () => setStore('vuex_token', ''), 0],
    ['another member', true, () => setStore('vuex_user', { id: 2 as never }), 0],
    ['the end of the session', false, () => setStore('vuex_user', {}), 0],
  ])(
    'is emptied at a logout, and at the end of a session unless told to outlast that: %s, %s',
    async (_, outlivesLogin, happen, left) => {
      // The store is shared by all cases, and the one before may have left it without a token or
      // with another member.
      setStore('vuex_token', 'token')
      setStore('vuex_user', { id: 1 as never })
      const cart = createCart('shopCartInfo', { outlivesLogin })
      cart.add(line({}))
      happen()
      // Lets reactions that Vue puts off until the next tick run before the lines are counted.
      await nextTick()
      expect(cart.lines.value).toHaveLength(left)
    },
  )

  it('keeps what a visitor has put into it when they log in', async () => {
    setStore('vuex_token', 'token')
    setStore('vuex_user', { id: 1 as never })
    const cart = createCart('shopCartInfo', { outlivesLogin: true })
    setStore('vuex_user', {})
    setStore('vuex_token', '')
    // The cart must notice the logout before the visitor adds anything. Otherwise the change from
    // member 1 to member 2 could look like a direct one, which empties the cart.
    await nextTick()
    cart.add(line({}))
    setStore('vuex_token', 'other')
    setStore('vuex_user', { id: 2 as never })
    await nextTick()
    expect(cart.lines.value).toHaveLength(1)
  })
})
