/*
 * Checks which services the member's page lists for a given state, and where its order shortcuts
 * lead. The first part passes the state in directly, while the second sets the mall switch in the
 * shared store.
 */
import { expect, test } from 'vitest'
import { setStore } from '@/store'
import type { LinkItem } from '@/types'
import { orderEntry, serviceItems } from './entries'

const visitor = { vuex_user: {} }
const member = { vuex_user: { id: 1 } }
/**
 * Needs both paths, so a member without `isStoreUser` doesn't get it.
 */
const staffOnly = { name: '合作商户', authentication: ['vuex_user.id', 'vuex_user.isStoreUser'] }

// Configured services come first, then the voucher and sign-in entries unless configured already.
// A visitor has no id and so gets no voucher entry.
test.each<[string, LinkItem[], object, string[]]>([
  ['a visitor', [staffOnly], visitor, ['签到']],
  ['a member', [staffOnly, { name: '精选' }], member, ['精选', '提货券', '签到']],
  ['shop staff', [staffOnly], { vuex_user: { id: 1, isStoreUser: true } }, ['合作商户', '提货券', '签到']],
  [
    'a visitor, with services that never show',
    [{ name: '门店入驻' }, { name: '会员权益' }, { name: '投诉建议' }],
    visitor,
    ['签到'],
  ],
  [
    'a member, with services that are listed already',
    [{ name: '每日签到' }, { name: '提货券' }],
    member,
    ['每日签到', '提货券'],
  ],
])(
  'the member’s page offers only services that are meant for whoever looks at it: %s',
  (_, configured, state, names) => {
    expect(serviceItems(configured, state).map(({ name }) => name)).toEqual(names)
  },
)

// State 0 is left out of the address, as for refunds. The last three keep their address: mall
// closed, another page, a name without a state.
test.each([
  ['待支付', '/pagesLz/order/index?type=0', '1', '/pagesLz/order/index?orderType=3&state=1'],
  ['退款/售后', '/pagesLz/order/index?type=6', 1, '/pagesLz/order/index?orderType=3'],
  ['待支付', '/pagesLz/order/index?type=0', '0', '/pagesLz/order/index?type=0'],
  ['待支付', '/pagesMember/order', '1', '/pagesMember/order'],
  ['全部', '/pagesLz/order/index?type=9', '1', '/pagesLz/order/index?type=9'],
])(
  'a shortcut to orders opens those of the mall if the mall is switched on: %s, %s, switch %s',
  (name, url, mallSwitch, target) => {
    setStore('vuex_config', { settings: { mallSwitch: mallSwitch as never } })
    expect(orderEntry({ name, url }).url).toBe(target)
  },
)
