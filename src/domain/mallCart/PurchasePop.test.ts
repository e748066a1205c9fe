/*
 * Mounts the dialog for a refused purchase with one refusal state after another, checks the
 * buttons and hints it shows, then clicks the buttons in order. The first button leaves the page,
 * except on a product's page, and emits neither event. The second, where there is one, emits its
 * event and doesn't leave.
 */
import { createApp, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import PurchasePop from './PurchasePop.vue'

/**
 * `vi.mock` is moved above the imports, so the spy that its factory refers to has to be created
 * just as early.
 */
const leave = vi.hoisted(() => vi.fn())
vi.mock('@/runtime', async original => ({ ...(await original<object>()), useLeave: () => leave }))

const goods = [{ goodsName: '若羌灰枣', price: 39.9 }]

test.each([
  { state: 7, isDetail: true, buttons: ['返回', '继续下单'], event: 'goNext' },
  { state: 7, buttons: ['返回', '继续下单'], event: 'goNext' },
  { state: 2, buttons: ['返回', '移除并下单'], event: 'delNext' },
  { state: '4', buttons: ['返回', '移除并下单'], event: 'delNext' },
  { state: 15, buttons: ['返回', '移除'], event: 'delNext' },
  { state: 1, buttons: ['返回'] },
  { state: 3, buttons: ['返回'] },
  { state: 5, isDetail: true, buttons: ['确定'] },
  { state: 5, buttons: ['返回'] },
])(
  'a member whose purchase is refused gets buttons that fit the reason: $state, on the product’s page: $isDetail',
  async ({ state, isDetail = false, buttons, event }) => {
    const events: unknown[] = []
    const host = document.body.appendChild(document.createElement('div'))
    createApp(PurchasePop, {
      show: true,
      isDetail,
      refusal: { state, stateValue: '商品信息发生变化', productList: goods },
      onGoNext: () => events.push('goNext'),
      onDelNext: (refused: number) => events.push('delNext', refused),
    }).mount(host)
    await nextTick()
    const found = [...host.querySelectorAll('button')]
    expect(found.map(button => button.textContent!.trim())).toEqual(buttons)
    expect(host.textContent!.includes('最新价格')).toBe(state === 7)
    expect(host.textContent!.includes('请返回后 重新下单')).toBe(state === 5 && !isDetail)

    leave.mockClear()
    found[0]!.click()
    expect([leave.mock.calls.length, events]).toEqual([isDetail ? 0 : 1, []])
    found[1]?.click()
    // `delNext` carries the refusal's state as a number: the row with '4' expects 4.
    expect(events).toEqual(event === 'delNext' ? [event, Number(state)] : event ? [event] : [])
    expect(leave).toHaveBeenCalledTimes(isDetail ? 0 : 1)
  },
)
