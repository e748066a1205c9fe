/*
 * Runs `loadSystemConfig` with a saved configuration, a mocked answer from the back end, or
 * neither, and checks what arrives in the store. The cases show that broken parts are dropped one
 * by one while the built-in tabs and colours fill the gaps.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getSystemConfigApi } from '@/api/lzApi'
import { setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import { loadSystemConfig } from '.'

vi.mock('@/api/lzApi')

const root = useRootStore()
/**
 * By default the request fails, so the store shows the built-in and the cached configuration
 * alone. `loadSystemConfig` doesn't return its request; waiting for the same promise lets the
 * answer be applied before the checks.
 */
const start = async (cached: unknown, remote = Promise.reject<object>()) => {
  vi.mocked(getSystemConfigApi).mockReturnValue(remote)
  setStorage('systemConfigCache', cached)
  loadSystemConfig()
  await remote.catch(() => {})
}

const home = { name: '首页', url: '/pages/home/index' }
const withTabs = (h5: unknown) => ({ config: { tabbar: { h5 } } })

// Without the reset, tabs and colours of one test would survive into the next, since missing ones
// are taken from the store.
beforeEach(() => {
  localStorage.clear()
  root.$reset()
})

test.each([
  ['an empty entry among the tabs', withTabs([null, home]), ['首页']],
  ['a text among the tabs', withTabs(['首页', home]), ['首页']],
  ['a text in place of the tabs', withTabs('首页'), ['首页', '服务区', '', '购物车', '我的']],
  ['an empty list of tabs', withTabs([]), ['首页', '服务区', '', '购物车', '我的']],
  ['no tabs', { config: {} }, ['首页', '服务区', '', '购物车', '我的']],
  ['a text in place of the configuration', { config: '首页' }, ['首页', '服务区', '', '购物车', '我的']],
])('the tabs at the bottom show even if the saved configuration is broken: %s', async (_, cached, names) => {
  await start(cached)
  expect(root.vuex_tabbar.map(({ name }) => name)).toEqual(names)
})

test('the valid parts of the operator’s configuration are used even if others are broken', async () => {
  // The text `'car'` is no block and disappears, `list` goes because it isn't a list, and the
  // number 5 is kept as the text `'5'`.
  const blocks = [{ type: 'banner', default: { list: 'none', title: 5 } }, 'car']
  const config = { settings: { mallSwitch: 1 }, pages: { centerUser: { customs: blocks } }, theme: { h5: 'red' } }
  await start(undefined, Promise.resolve({ data: { config } }))
  expect(root.vuex_settings).toMatchObject({ mallSwitch: 1 })
  expect(root.vuex_pages).toEqual({ centerUser: { customs: [{ type: 'banner', default: { title: '5' } }] } })
  expect(root.vuex_theme.primary).toBe('#ff5034')
})

test('colours that the operator hasn’t set keep their defaults', async () => {
  const config = { settings: { isNextChildShop: '0' }, theme: { h5: { primarybg: '#fff', primary: '' } } }
  await start(undefined, Promise.resolve({ data: { config } }))
  expect(root.vuex_theme).toMatchObject({ primarybg: '#fff', primary: '#ff5034', primary2: '#FFF2E8' })
  expect(root.vuex_config.settings?.isNextChildShop).toBeFalsy()
})
