/*
 * Mounts the real component with a mocked list of offers, taps the offer of 100 and checks which
 * address `jump` receives. Only the address of the first case carries the amount.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { findAllRechargeGiveActivityAll } from '@/api/appApi'
import { jump } from '@/runtime'
import { edition } from '@/settings'
import { pinia, setStore } from '@/store'
import StoredValue from './StoredValue.vue'

vi.mock('@/api/appApi')
// Replaces `jump` alone; the rest of the runtime stays real, since the component may need it.
vi.mock('@/runtime', async original => ({ ...(await original<object>()), jump: vi.fn() }))

test.each([
  [false, '/pagesPayment/recharge/handle?accountid=7&money=100'],
  [true, '/pagesPayment/gsrecharge/index?accountid=7'],
])('a tap on a recharge offer opens the page for recharges: by real name %s, %s', async (byRealName, url) => {
  vi.spyOn(edition, 'rechargesByRealName', 'get').mockReturnValue(byRealName)
  const account = { id: 7, name: '汽油', list: [[{ threshold: 100, re_charge_money: 100 }]] }
  vi.mocked(findAllRechargeGiveActivityAll).mockResolvedValue({ data: [account] } as never)
  setStore('vuex_user', { cardid: 1 } as never)
  const host = document.createElement('div')
  createApp(StoredValue).use(pinia).mount(host)
  // Searches anew at each call, because the button appears only after the offers have loaded.
  const offer = () => [...host.querySelectorAll('button')].find(({ textContent }) => textContent!.includes('100元'))
  ;(await vi.waitUntil(offer, 15_000))!.click()
  expect(jump).toHaveBeenLastCalledWith(url)
})
