/*
 * Checks which address `launchTarget` gives for links from outside: pages the app may open, pages
 * it must refuse or strip of their texts, and the detour through the terms. Consent and tabs live
 * in shared storage and stores, so each test sets the ones it depends on.
 */
import { beforeEach, expect, test } from 'vitest'
import { setStorage } from '@/platform/storage'
import { pageUrl, readUrl, startStack } from '@/runtime'
import { setStore } from '@/store'
import { launchTarget } from './target'

/**
 * The `&`, space and `%` in the keyword show whether decoding stops in time: once more than needed
 * would split or damage the value.
 */
const search = pageUrl('pagesLz/search/index', { keyword: '充电 & 洗澡 100%' })

// Without consent, these rows would give the page with the terms instead of their targets.
beforeEach(() => setStorage('agreeAppYSUS', true))

test.each([
  ['an address of the app', { path: search }, search],
  ['an address without its slash', { path: search.slice(1) }, search],
  ['an address that was encoded three times', { path: encodeURIComponent(encodeURIComponent(search)) }, search],
  ['an unknown page', { path: '/pages/user/index' }, '/pages/home/index'],
  ['another host', { path: '//pages/mine/index' }, '/pages/home/index'],
  ['a start page', { path: '/pages/redirect/index?path=x' }, '/pages/home/index'],
  [
    'a page with a text that only the app may say',
    { path: '/pagesShop/payment/failure?msg=x' },
    '/pagesShop/payment/failure',
  ],
  [
    'an encoded page with a text that only the app may say',
    { path: '%2FpagesShop%2Fmenu%2Fsuccess%3Fdata%3Dx' },
    '/pagesShop/menu/success',
  ],
  ['a success that only the app may tell', { path: '/pagesMember/writeoff/success' }, '/pages/home/index'],
  [
    'a map with a false name for the place',
    { path: '/pages/location/open?lat=43.8&name=x' },
    '/pages/location/open?lat=43.8',
  ],
  ['an address that can’t be decoded', { path: '%E0%A4%A' }, '/pages/home/index'],
  ['the member centre', { page: 'userCenter' }, '/pages/mine/index'],
  ['nothing', {}, '/pages/home/index'],
])('a link that starts the app opens the page that it names, or home if that isn’t allowed: %s', (_, query, target) => {
  // Rows whose path is refused or can't be read end at `startUrl()`, which is the home page here.
  expect(launchTarget(query)).toBe(target)
})

test('if the operator shows no home tab, the app starts on the first tab whose page it has', () => {
  startStack({ 'pagesMember/pointsmall/index': async () => ({ default: {} }) }, () => {})
  // Removes the consent, so that `launchTarget({})` gives the page with the terms, and its query
  // carries no `path`.
  localStorage.clear()
  const { query } = readUrl(launchTarget({}))
  setStorage('agreeAppYSUS', true)
  const url = pageUrl('pagesMember/pointsmall/index')
  setStore('vuex_tabbar', [
    { name: '旧版', url: '/pages/user/index' },
    { name: '积分商城', url },
  ])
  // That query was made before the tabs were set, yet it leads to the points mall, since
  // `startUrl()` is only asked after the consent.
  expect([{}, { path: '/pages/user/index' }, query].map(launchTarget)).toEqual([url, url, url])
})

test('a visitor who opens a link gets to the terms first if they haven’t agreed to them yet', () => {
  localStorage.clear()
  const consent = pageUrl('pagesExtras/login/privacyApp', { path: search })
  // The page with the terms isn't wrapped in itself again, so its inner `path` survives.
  expect(launchTarget({ path: search })).toBe(consent)
  expect(launchTarget({ path: consent })).toBe(consent)
})
