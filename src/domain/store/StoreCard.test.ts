/*
 * Mounts the store card in an element outside the page and compares its text with what a member
 * should read.
 */
import { createApp } from 'vue'
import { expect, test } from 'vitest'
import { pinia, setStore } from '@/store'
import type { AreaStore, Sent } from '@/types'
import StoreCard from './StoreCard.vue'

/**
 * Runs of white space become one space, so the expected texts don't depend on the template's line
 * breaks. Each call mounts a new card.
 */
function text(store: Sent<AreaStore>, brief = false): string {
  const host = document.createElement('div')
  createApp(StoreCard, { store, brief }).use(pinia).mount(host)
  return host.textContent!.replace(/\s+/g, ' ')
}

test.each<[Sent<AreaStore>, string]>([
  [{ orders: 37 }, '已售 100+'],
  [{ orders: '250' }, '已售 250'],
  [{ comments: 0 }, '暂无评价'],
  [{ comments: '12' }, '12 评价'],
  [{ distance: '3.456' }, '距离未知'],
  [{ isOnlineOrder: true }, '可点餐'],
  [{ useCoupon: { couponType: '0', couponRule: 5, couponLimit: 30 } }, '￥5满 30 减 5'],
  [{ useCoupon: { couponType: 1, couponRule: 8.8, couponLimit: 50 } }, '8.8折满 50 可使用'],
  [{ useCoupon: {}, goodsList: [{ img: 'x.png' }] }, '￥0满 0 减 0去使用￥0'],
])('a store in a list shows its sales, reviews and coupons: %o reads "%s"', (store, told) => {
  expect(text(store)).toContain(told)
})

test('a store in a list shows three of its goods, with staff prices only for staff', () => {
  // The first of the goods has no picture and is left out, so b, c and d fill the three places and
  // e (￥14) is one too many.
  const goodsList = ['a', 'b', 'c', 'd', 'e'].map((goodsName, id) => ({
    id,
    goodsName,
    img: id ? 'x.png' : '',
    nowPrice: 10 + id,
    internalMemberPrice: id === 1 ? 8 : undefined,
  }))
  const store = { goodsList, internalWalletStaffPrice: true }
  expect(text(store)).toMatch(/b.*￥11.*c.*￥12.*d.*￥13/)
  expect(text(store)).not.toMatch(/￥10|￥14|会员价/)
  // This changes the shared store and isn't undone, so the checks for a member who isn't staff
  // have to come first.
  setStore('vuex_isInternal', true)
  expect(text(store)).toMatch(/￥11 ?会员价:￥8/)
})
