import { beforeEach, expect, test } from 'vitest'
import { setStorage } from '@/platform/storage'
import { pageUrl, readUrl } from '@/runtime'
import { setStore } from '@/store'
import { launchTarget } from './target'

const search = pageUrl('pagesLz/search/index', { keyword: '充电 & 洗澡 100%' })

beforeEach(() => setStorage('agreeAppYSUS', true))

test.each([
  ['a built address', { path: search }, search],
  ['without its slash', { path: search.slice(1) }, search],
  ['encoded twice more', { path: encodeURIComponent(encodeURIComponent(search)) }, search],
  ['no page of the app', { path: '/pages/user/index' }, '/pages/home/index'],
  ['another host', { path: '//pages/mine/index' }, '/pages/home/index'],
  ['a start page', { path: '/pages/redirect/index?path=x' }, '/pages/home/index'],
  ['words that only the app says', { path: '/pagesShop/payment/failure?msg=x' }, '/pagesShop/payment/failure'],
  ['the same, encoded', { path: '%2FpagesShop%2Fmenu%2Fsuccess%3Fdata%3Dx' }, '/pagesShop/menu/success'],
  ['an outcome that only the app tells', { path: '/pagesMember/writeoff/success' }, '/pages/home/index'],
  ['its own name for a place', { path: '/pages/location/open?lat=43.8&name=x' }, '/pages/location/open?lat=43.8'],
  ['what no one can decode', { path: '%E0%A4%A' }, '/pages/home/index'],
  ['the member centre', { page: 'userCenter' }, '/pages/mine/index'],
  ['nothing', {}, '/pages/home/index'],
])('a launch with %s', (_, query, target) => {
  expect(launchTarget(query)).toBe(target)
})

test('without a home tab, a start leads to the first tab, also if the terms were accepted before the tabs were known', () => {
  localStorage.clear()
  const { query } = readUrl(launchTarget({}))
  setStorage('agreeAppYSUS', true)
  const url = pageUrl('pagesMember/pointsmall/index')
  setStore('vuex_tabbar', [{ name: '积分商城', url }])
  expect([{}, { path: '/pages/user/index' }, query].map(launchTarget)).toEqual([url, url, url])
})

test('a start first leads to the terms, and then to the page of its address, also after a reload', () => {
  localStorage.clear()
  const consent = pageUrl('pagesExtras/login/privacyApp', { path: search })
  expect(launchTarget({ path: search })).toBe(consent)
  expect(launchTarget({ path: consent })).toBe(consent)
})
