/*
 * Serves the page of a shop: its details, followers, categories, newest goods and decoration.
 * `asked` finds the shop of a call and refuses if there is none, and `goodsOf` narrows the goods
 * on sale to that shop. The decoration call does its own lookup, because there a missing shop is
 * an answer and not an error. Who follows a shop is kept in `followers`, apart from the count that
 * the shop record brings along.
 */
import { followShop, getDecoratedShop, getNewGoods, getShopCategories, getShopDetail } from '@/api/mallApi'
import { appPage, link, printedCode } from '../control'
import { type Call, mallPage, on, picture, Refusal, state } from '../kit'
import { allCategories, isWithin } from '../mall/categories'
import { plainTopic, to } from '../mall/decorations'
import { type Shop, shopNamed, shopWithId } from '../mall/shops'
import { goodsOnSale } from '../mall/stock'
import { daysAgo } from '../times'
import { mallMember, mallVisitor } from './mall'
import { listed } from './mallCatalogue'

const CLOSED = 257
/** The id of a shop that is no longer there. */
const CLOSED_SHOP = 199
/**
 * `bare` is answered without a decoration, and `greeting` is the one shop that shows a tip.
 */
const bare = shopNamed('和田大枣旗舰店')
const greeting = shopNamed('途憩自营')

const followers = state<Record<number, Set<number>>>(() => ({}))
/**
 * Creates the set on first use, so callers can read or change it without a check.
 */
const followersOf = ({ id }: Shop) => (followers[id] ??= new Set())

function asked({ data: { storeId } }: Call): Shop {
  const shop = shopWithId(storeId)
  if (!shop) throw new Refusal('店铺不存在或已关闭', CLOSED)
  return shop
}

const goodsOf = (shop: Shop) => goodsOnSale().filter(goods => goods.shop === shop)

on(getShopDetail, call => {
  const shop = asked(call)
  const who = mallVisitor(call)
  // A shop without scores leaves all three `undefined`.
  const [description, service, delivery] = shop.scores ?? []
  // `followNumber` adds the members who follow the shop here to its own count: 300 and 2 make 302.
  // `isFollow` is sent as the text 'true' or 'false', and somebody without a member gets 'false'.
  return {
    storeId: shop.id,
    storeName: shop.name,
    storeLogoUrl: shop.logo,
    storeBackdropUrl: picture('banner', shop.name),
    isOwnShop: shop.own ? 1 : 0,
    followNumber: (shop.followers ?? 0) + followersOf(shop).size,
    isFollow: String(!!who && followersOf(shop).has(who.id)),
    storeNotice: shop.own ? '下单后 24 小时内发货，全疆服务区可自提。' : '',
    descriptionScore: description,
    serviceScore: service,
    deliverScore: delivery,
    companyName: shop.own ? '澄蓝高速服务区管理有限公司' : '',
    address: '新疆 乌鲁木齐市 新市区',
    createTime: '2024-05-18',
    mainBusiness: [...new Set(goodsOf(shop).map(({ category }) => category.name))].slice(0, 5).join(),
  }
})

on(followShop, call => {
  const who = mallMember(call)
  const shop = shopWithId(call.data.storeIds)
  if (!shop) throw new Refusal('店铺不存在', 255)
  const follows = String(call.data.isCollect) === 'true'
  // On a set, following twice or unfollowing a shop that isn't followed changes nothing, so the
  // count stays right when a call is repeated.
  followersOf(shop)[follows ? 'add' : 'delete'](who.id)
})

on(getShopCategories, call => {
  const own = goodsOf(asked(call)).map(({ category }) => category.id)
  // A category is kept as soon as one of the shop's goods lies within it, so those above the
  // goods' own category can be kept too.
  const sold = allCategories.filter(({ id }) => own.some(inner => isWithin(inner, id)))
  const named = ({ id, name }: (typeof sold)[number]) => ({ innerLabelId: id, innerLabelName: name })
  // Only categories with an id above 100 and with children become groups, and a group lists just
  // those children in which the shop sells something.
  return sold
    .filter(({ id, children }) => id > 100 && children.length)
    .map(category => ({
      ...named(category),
      children: category.children.filter(inner => sold.includes(inner)).map(named),
    }))
})

on(getNewGoods, call => {
  // A higher id counts as newer, and the list ends at 24 goods.
  const newest = goodsOf(asked(call))
    .toSorted((a, b) => b.id - a.id)
    .slice(0, 24)
  // The date goes back a day after every five goods: the first five came 9 days ago, the next five
  // 10 days ago, which keeps the dates in the order of the list.
  return mallPage(
    newest.map((goods, index) => ({
      ...listed(goods),
      productId: goods.products[0]!.id,
      mainImage: goods.picture(),
      actualSales: goods.sales % 40,
      virtualSales: 10,
      onlineTime: daysAgo(9 + Math.floor(index / 5)),
    })),
    call.data,
  )
})

on(getDecoratedShop, call => {
  const shop = shopWithId(call.data.storeId)
  // An unknown shop is treated like one without a decoration and not refused.
  if (!shop || shop === bare) return { data: '' }
  // The twelve goods with the most sales fill the page.
  const best = goodsOf(shop)
    .toSorted((a, b) => b.sales - a.sales)
    .slice(0, 12)
    .map(goods => ({ ...listed(goods), productId: goods.products[0]!.id }))
  const name = call.data.homeId ? '预览' : shop.name
  const tip = [{ imgUrl: picture('banner', '券'), width: 580, height: 248, ...to.page('voucher_center') }]
  // Decoration and tip are each sent as JSON text inside the answer, so the page has to parse them
  // separately.
  return {
    data: JSON.stringify(plainTopic(name, best)),
    showTip: shop === greeting ? JSON.stringify(tip) : undefined,
  }
})

const home = 'pagesMall/view/store/shopHomePage'
link('Mall', "A shop's printed code", printedCode(home, { scene: greeting.id }))
link('Mall', 'A shop without decoration', appPage(home, { vid: bare.id }))
link('Mall', 'A shop that has closed', appPage(home, { vid: CLOSED_SHOP }))
link('Mall', "A preview of a shop's decoration", appPage(home, { vid: greeting.id, type: 'preview', id: 5 }))
