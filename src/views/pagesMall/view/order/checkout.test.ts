/*
 * Checks how a preview from the mall becomes an order: the price that is sent, whether an address
 * is needed, and which coupons and points survive. The tests pass small previews through
 * `readCheckout` and give the result to the other functions. Numbers come partly as strings, since
 * the mall's fields are read as either.
 */
import { expect, test } from 'vitest'
import type { CheckoutPreview } from '@/types'
import {
  agreementOf,
  checkRequest,
  type Choices,
  droppedFrom,
  hasLapsed,
  isDeposit,
  needsAddress,
  readCheckout,
  readPurchase,
} from './checkout'

/**
 * The cast lets a case give only the fields that matter to it.
 */
const preview = (fields: object) => fields as CheckoutPreview
const chosen: Choices = { storeCoupons: { 1: 'A' }, platformCoupon: 'P', freightCoupons: '', points: 300 }

const line = { storeGroupList: [{ productList: [{ price: 52 }] }] }
const stages = { firstPrice: 10, secondPrice: 40 }

test.each([
  ['an ordinary order', line, { price: 52 }],
  [
    'the deposit of a presale',
    { promotionType: 103, presellInfo: { type: 1, presellState: 101, ...stages } },
    { price: 10, deposit: true, agreement: '预售定金协议' },
  ],
  [
    'the rest after the deposit of a presale',
    { promotionType: 103, presellInfo: { type: 1, presellState: 102, ...stages } },
    { price: 40 },
  ],
  [
    'a presale that is paid at once',
    { ...line, promotionType: 103, presellInfo: { type: 2, presellState: 101 } },
    { price: 52 },
  ],
  [
    'the deposit of a ladder group',
    { promotionType: '105', ladderGroupInfo: { ladderGroupState: '101', ...stages } },
    { price: 10, deposit: true, agreement: '阶梯团定金协议' },
  ],
])(
  'a member orders at the price that the screen shows: %s',
  (_, fields, { price, deposit = false, agreement }: Record<string, unknown>) => {
    const found = readCheckout(preview(fields), chosen, true)
    // A purchase with just a `productId` isn't from the cart; for a cart, the request would have
    // no `productPrice`.
    const { productPrice } = checkRequest(readPurchase({ productId: '7' }), found, { remarks: {} }, [])
    expect([productPrice, isDeposit(found.preview), agreementOf(found.preview)]).toEqual([price, deposit, agreement])
  },
)

// Delivery method 2 means collection, so 1 and 3 both need an address. Kinds 2 and 3 of
// `isVirtualGoods` never do, whatever the delivery method.
test.each([
  ['goods', 1, '1', true],
  ['goods of a kind that isn’t told', undefined, 3, true],
  ['goods that are collected', 1, 2, false],
  ['a service', 2, 1, false],
  ['cards', '3', 1, false],
])('an order needs an address only if goods are sent: %s', (_, isVirtualGoods, defaultDeliveryMethod, expected) => {
  const found = readCheckout(preview({ isVirtualGoods, storeGroupList: [{ defaultDeliveryMethod }] }), chosen, true)
  expect(needsAddress(found)).toBe(expected)
})

test('coupons and points that the mall no longer offers are taken off the order', () => {
  const availableCouponList = [
    { couponCode: 'B', checked: true },
    { couponCode: 'C', checked: '0' },
  ]
  const offer = { storeGroupList: [{ storeId: 1, availableCouponList }] }
  // This isn't the first preview, so the requested A counts and not the ticked B. A isn't on offer
  // and 300 points aren't listed, so both go.
  const found = readCheckout(preview({ ...offer, integralList: ['100'] }), chosen, false)
  expect(found.choices).toMatchObject({ storeCoupons: { 1: '' }, platformCoupon: '', points: 0 })
  expect(hasLapsed(chosen, found)).toBe(true)
  expect(droppedFrom(chosen, found)).toBe('优惠券、积分')
  // Compared with itself, the reduced order has nothing more to lose, so a new request with these
  // choices counts as settled.
  expect(hasLapsed(found.choices, found)).toBe(false)
  expect(droppedFrom(found.choices, found)).toBe('')
  // In a first preview the mall's ticks decide instead: B is ticked, C has '0', and the requested
  // A is ignored.
  expect(readCheckout(preview(offer), chosen, true).choices.storeCoupons).toEqual({ 1: 'B' })
})

test('two coupons that the mall has chosen for a shop both stay until one is no longer offered', () => {
  const offer = (...codes: string[]) => {
    const availableCouponList = codes.map(couponCode => ({ couponCode, checked: true }))
    return preview({ storeGroupList: [{ storeId: 1, availableCouponList }] })
  }
  const first = readCheckout(offer('A', 'B'), { ...chosen, points: 0 }, true)
  // C is ticked too, but a later preview keeps to the codes that were asked for, so 'A,B' doesn't
  // grow.
  const next = readCheckout(offer('A', 'B', 'C'), first.choices, false)
  expect([first, next].map(({ choices }) => choices.storeCoupons)).toEqual([{ 1: 'A,B' }, { 1: 'A,B' }])
  const later = readCheckout(offer('B'), next.choices, false)
  expect([later.choices.storeCoupons, hasLapsed(next.choices, later)]).toEqual([{ 1: 'B' }, true])
  // One code is left of two, which counts as a loss even though the shop still has a coupon.
  expect(droppedFrom(next.choices, later)).toBe('优惠券')
})
