/*
 * Runs `useChoice` on a list that the tests replace, and checks the limits on the total, what
 * stays chosen after a reload, and the cap on the number of orders. The choice follows the list
 * through a watcher, so a test waits a tick after it changes the list.
 */
import { expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { edition } from '@/settings'
import { setStore } from '@/store'
import type { InvoicableOrder, Numeric } from '@/types'
import { useChoice } from './useChoice'

vi.mock('@/platform/feedback')

function choiceOf(money: number[], wanted?: string) {
  const orders = ref<InvoicableOrder[]>([])
  // Makes new objects on each call, as a reload does, so a chosen order can only be found again by
  // its key.
  const listed = () => money.map((amount, index) => ({ orderno: `${index}`, money: amount as unknown as Numeric }))
  const choice = effectScope().run(() =>
    useChoice({ orders: () => orders.value, worth: order => Number(order.money), wanted }),
  )!
  const list = async (drop = 0) => {
    orders.value = listed().slice(drop)
    await nextTick()
  }
  return { choice, orders, list }
}

test.each([
  [{ invoiceMinMoney: 0, invoiceMaxMoney: 0.3 }, [0.1, 0.2], true],
  [{ invoiceMinMoney: '100' }, [60, 39.99], false],
  [{ invoiceMaxMoney: 0 }, [1], false],
  [{}, [9_999_999], true],
  [{}, [10_000_001], false],
  [{}, [], false],
])(
  'a member can apply for an invoice only within the operator’s limits: %j, amounts %j, %s',
  async (settings, money, fits) => {
    setStore('vuex_settings', settings as never)
    const { choice, orders, list } = choiceOf(money)
    await list()
    orders.value.forEach(choice.toggle)
    expect(choice.fits).toBe(fits)
  },
)

test('orders that a member has chosen for an invoice stay chosen when the list reloads', async () => {
  const { choice, orders, list } = choiceOf([1, 2, 4], '2')
  await list()
  expect(choice.total).toBe(4)
  // The order worth 4 is ticked already through `wanted`, so this unticks it and ticks the others:
  // 1 + 2 = 3.
  orders.value.forEach(choice.toggle)
  expect(choice.total).toBe(3)
  await list(1)
  expect(choice.total).toBe(2)
})

test('coupon packages that were bought together can be chosen one by one for an invoice', async () => {
  const { choice, orders } = choiceOf([])
  const packages = () => [1, 2, 4].map(id => ({ id, orderno: '7', money: id as unknown as Numeric }))
  orders.value = packages()
  await nextTick()
  orders.value.slice(1).forEach(choice.toggle)
  // All three share order number 7. Matched by that number, the choice would shrink to the first
  // package; matched by id it stays 2 + 4 = 6.
  orders.value = packages()
  await nextTick()
  expect(choice.total).toBe(6)
})

test('a member can put no more orders on an invoice than the edition of the app allows', async () => {
  vi.spyOn(edition, 'ordersPerInvoice', 'get').mockReturnValue(5)
  const { choice, orders, list } = choiceOf([1, 1, 1, 1, 1, 1])
  await list()
  orders.value.forEach(choice.toggle)
  expect(choice.chosen).toHaveLength(5)
})
