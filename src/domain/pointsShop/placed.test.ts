/*
 * Follows the last order of a checkout: `nextStep` decides what happens when the member orders
 * again, and `settlePlaced` takes paid goods out of `pointsCart`. The order is kept in
 * `localStorage` together with the start time of the app, and the tests change that record to act
 * as an earlier start.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useRootStore } from '@/store'
import type { StoreWares } from '@/types'
import { keepPlaced, lastPlaced, nextStep, orderOf, pointsCart, settlePlaced, waresLine } from '.'

/**
 * The goods have only a price in points, so the line keeps the wanted way to pay, 1.
 */
const line = (id: number, number = 1) =>
  waresLine(
    { id, storeId: 7, goodsCode: `G${id}`, goodsName: '湿巾', integrate: 500 } as unknown as StoreWares,
    1,
    number,
  )
const [created, wipes] = [{ orderno: 'A1' }, orderOf([line(1)])]

const [unpaid, ready, over] = [
  { isUnpaid: true, isToCollect: false },
  { isUnpaid: false, isToCollect: true },
  { isUnpaid: false, isToCollect: false },
]
const more = orderOf([line(1), line(2)])

// `isPaying` matters only for an order that is ready: without a payment sent from here, even the
// same goods make a new order.
it.each([
  ['unpaid', wipes, unpaid, true, 'pay'],
  ['unpaid, with other goods besides', more, unpaid, true, 'cancel'],
  ['paid without the member’s knowledge', wipes, ready, true, 'done'],
  ['paid without the member’s knowledge, with other goods besides', more, ready, true, 'tell'],
  ['refused, and then paid elsewhere', wipes, ready, false, 'create'],
  ['collected or closed', wipes, over, true, 'create'],
  ['unknown to the back end', wipes, undefined, true, 'create'],
] as const)(
  'a member who orders the same goods again goes on with the first order while it is open: it is %s',
  (_, wanted, found, isPaying, step) => {
    // Converted to JSON and back, as the storage does it.
    const placed = JSON.parse(JSON.stringify({ created, order: wipes, isFromCart: true, isPaying }))
    // JSON drops the undefined `seckillId` of the stored order. `nextStep` compares both orders as
    // JSON text, so they still count as the same.
    expect(nextStep(placed, wanted, found)).toBe(step)
  },
)

// `pointsCart` is shared by all tests in the module, so goods left by one would change the numbers
// in the next.
beforeEach(() => {
  setActivePinia(createPinia())
  pointsCart.clear()
})

it('goods that were paid for on another page are taken out of the cart only once', () => {
  keepPlaced({ created, order: wipes, isFromCart: true })
  pointsCart.add(line(1), 3)
  settlePlaced('B2')
  // Takes 1 of the 3 pieces. The order is then forgotten, so the second call finds nothing and 2
  // remain.
  settlePlaced('A1')
  settlePlaced('A1')
  expect([pointsCart.numberOf(1, 1), lastPlaced()]).toEqual([2, undefined])
})

it('goods that a member puts into the cart after an order stay there when the order is paid', () => {
  useRootStore().vuex_user = { id: 1 } as never
  keepPlaced({ created, order: wipes, isFromCart: true })
  const [kept] = JSON.parse(localStorage.getItem('payments')!)
  // Another `start` stands for an order made before the app was restarted, so `settlePlaced`
  // leaves the cart alone.
  localStorage.setItem('payments', JSON.stringify([{ ...kept, start: 1 }]))
  pointsCart.add(line(1))
  settlePlaced('A1')
  expect(pointsCart.numberOf(1, 1)).toBe(1)
  keepPlaced({ created, order: wipes, isFromCart: true })
  // An order kept for one member must not show up for the next one on the same phone.
  useRootStore().vuex_user = { id: 2 } as never
  expect(lastPlaced()).toBeUndefined()
})
