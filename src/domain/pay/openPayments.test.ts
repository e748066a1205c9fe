/*
 * Checks the list that `openPayments` keeps in storage: who sees a payment, when it leaves the
 * list and how often the member hears of it. The tests share one list, so localStorage is emptied
 * and member 1 logged in before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { confirm, toast } from '@/platform/feedback'
import { setStore } from '@/store'
import { openPayments, type PayState } from './openPayments'

vi.mock('@/platform/feedback')

const bought = vi.fn<() => void>()
const payments = openPayments('test', '订单', '支付', bought)
const logIn = (id?: number) => setStore('vuex_user', id ? { id: id as never } : {})
const ask = (state: PayState) => async () => ({ state })

beforeEach(() => {
  vi.mocked(toast).mockClear()
  bought.mockClear()
  localStorage.clear()
  logIn(1)
})

test('all who ask learn that a payment has counted, and only the first one takes what it bought out of the cart', async () => {
  payments.keep({})
  // The three look-ups list the payment before one of them ends it; `count` is then true once, yet
  // the others still return it.
  const found = await Promise.all([1, 2, 3].map(() => payments.findPaid(ask('paid'))))
  expect(found).toEqual(Array(3).fill(expect.objectContaining({ state: 'paid' })))
  expect(bought).toHaveBeenCalledOnce()
  expect(toast).toHaveBeenCalledOnce()
})

test.each([
  ['the same member', 1, 1, 1],
  ['another one', 1, 2, 0],
  ['a visitor', 1, undefined, 0],
  ['whoever is known first, when a login hasn’t told yet who it is', undefined, 1, 1],
])('a payment belongs to %s', (_, payer, reader, count) => {
  logIn(payer)
  payments.keep({})
  logIn(reader)
  expect(payments.all()).toHaveLength(count)
})

test('a payment that the member has called off, and that has not arrived, raises no question', async () => {
  const [cancelled] = [payments.keep({}), payments.keep({})]
  payments.giveUp(cancelled)
  // 'paying' ends only the payment that was given up, so one of two is left.
  await payments.findPaid(ask('paying'))
  expect(payments.all()).toHaveLength(1)
  payments.endAll()
  expect(await payments.mayPayAgain()).toBe(true)
  expect(confirm).not.toHaveBeenCalled()
})
