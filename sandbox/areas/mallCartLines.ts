/*
 * Shows and changes the mall's cart. Most changes go through `changing`, which alters the member's
 * lines in place and then answers with the whole cart, read afresh by `cartRecord`. That record
 * groups the lines by shop and promotion, sets apart those that are gone, and adds up the ticked
 * ones. A refusal thrown during a change means that no cart is returned.
 */
import {
  changeCartCount,
  changeCartPromotion,
  checkCartLines,
  deleteCartLines,
  emptyInvalidLines,
  getMallCart,
  keepCartLines,
} from '@/api/mallApi'
import type { MallCart, Sent } from '@/types'
import { roundMoney, toPrice } from '@/utils/money'
import { action } from '../control'
import { type Call, on, Refusal } from '../kit'
import { type CartLine, cartOf, noteSeen, read, removeLines, type ReadLine, readCart, tickedIn } from '../mall/cart'
import { issues } from '../mall/coupons'
import { sumOf } from '../mall/prices'
import { promotionOf, promotionOff, promotionsOf } from '../mall/promotions'
import { available, findGoods, isSuper } from '../mall/stock'
import { type Member, memberOf } from '../members'
import { mallMember } from './mall'
import { followedBy } from './mallProduct'

/**
 * A line that is short of stock is shown unticked with state 3, but its stored tick stays, so it
 * can show as ticked again once there is enough.
 */
const record = (details: ReadLine, who: Member) => {
  const { cartId, goods, product, price, number, checked, state } = details
  const promotion = promotionOf(details)
  return {
    cartId,
    productId: product.id,
    goodsId: goods.id,
    goodsName: goods.name,
    productImage: product.pictures[0],
    specValues: product.values.join(' '),
    productPrice: price,
    buyNum: number,
    productStock: available(product),
    isChecked: checked && state !== 'short' ? 1 : 0,
    productState: state === 'short' ? 3 : 1,
    minBuyNum: goods.least,
    takeOffNum: goods.step,
    isSupper: isSuper(who) && product.superPrice ? '1' : '0',
    promotionId: promotion?.id,
    promotionType: promotion?.type,
    promotionList:
      promotion &&
      promotionsOf(goods).map(({ id, type, text }) => ({
        promotionId: id,
        promotionType: type,
        goodsPromotionId: `${goods.id}-${id}`,
        promotionDes: text,
      })),
  }
}

/**
 * Groups appear in the order in which their keys first occur. Keys are compared by identity, so it
 * needs the same shop or promotion object for each item, and lines without a promotion share the
 * key undefined.
 */
const groupBy = <T, Key>(list: T[], key: (item: T) => Key) =>
  [...new Set(list.map(key))].map(value => ({ value, items: list.filter(item => key(item) === value) }))

function cartRecord(who: Member): Sent<MallCart> {
  // Lines that are gone go to `invalidList` only. They are taken out before anything is grouped or
  // added up, so they can't affect the sums or the ticks of a shop.
  const all = readCart(who)
  const lines = all.filter(({ state }) => state !== 'gone')
  const ticked = tickedIn(lines)
  noteSeen(who, ticked)
  const stores = groupBy(lines, ({ goods }) => goods.shop).map(({ value: shop, items }) => ({
    storeId: shop.id,
    storeName: shop.name,
    checkedAll: items.every(({ checked }) => checked),
    lackAll: items.every(({ state }) => state === 'short'),
    hasCoupon: issues.some(issue => issue.shop === shop),
    promotionCartGroupList: groupBy(items, promotionOf).map(({ value, items }) => ({
      promotionDes: value?.text,
      cartList: items.map(details => record(details, who)),
    })),
  }))
  // `every` is true for an empty list, so without the check of the length an empty cart would show
  // as fully ticked.
  return {
    storeCartGroupList: stores,
    invalidList: all.filter(({ state }) => state === 'gone').map(details => record(details, who)),
    checkedAll: lines.length > 0 && lines.every(({ checked }) => checked),
    totalAmount: toPrice(roundMoney(sumOf(ticked) - promotionOff(ticked))),
    totalCheck: ticked.length,
    isShowCollectBtn: true,
  }
}

/**
 * A missing value gives one empty text, which equals no line's id, so such a request changes
 * nothing.
 */
const idsIn = (ids: unknown) => String(ids ?? '').split(',')

/** Answers a change with the new cart. */
const changing =
  <Name extends string>(change: (lines: CartLine[], call: Call<Name>) => void) =>
  (call: Call<Name>) => {
    const who = mallMember(call)
    // The change must alter the array or its lines directly, as its return value is ignored and
    // the cart is then read again for the answer.
    change(cartOf(who), call)
    return cartRecord(who)
  }

/**
 * Looks only in the caller's own cart, so an id from another cart is refused like a removed one.
 */
function lineOf(lines: CartLine[], { cartId }: Call['data']): CartLine {
  const line = lines.find(({ id }) => String(id) === String(cartId))
  if (!line) throw new Refusal('商品已不在购物车中', 255)
  return line
}

const removing = changing((lines, { data }) => {
  const ids = idsIn(data.cartIds)
  removeLines(lines, ({ id }) => ids.includes(String(id)))
})

on(
  getMallCart,
  changing(() => {}),
)
on(deleteCartLines, removing)
on(keepCartLines, call => {
  const who = mallMember(call)
  const ids = idsIn(call.data.cartIds)
  // The goods are followed before the lines are removed, because the cart is the only place here
  // that leads from a cart id to its goods.
  for (const { cartId, goods } of readCart(who)) if (ids.includes(String(cartId))) followedBy(who).add(goods.id)
  return removing(call)
})

/** Removes the lines that the request names. If it names none, removes those that are ticked but can't be ordered. */
on(emptyInvalidLines, call => {
  if (call.data.cartIds) return removing(call)
  const who = mallMember(call)
  // Only ticked lines are considered, so an unticked one stays in the cart even if it is gone or
  // short.
  removeLines(cartOf(who), line => line.checked && read(line, who).state !== 'good')
  return cartRecord(who)
})

on(
  checkCartLines,
  changing((lines, { data }) => {
    const ids = idsIn(data.cartIds)
    // Only 1 ticks a line, and anything else unticks it. Lines that aren't named keep their state.
    for (const line of lines) if (ids.includes(String(line.id))) line.checked = Number(data.checked) === 1
  }),
)

action('Mall', 'tickMallCart', "On another phone, the member ticks all that lies in the mall's cart", data => {
  // Changes the stored lines without answering the app, so a cart page that is already open shows
  // the old ticks until it asks again.
  const who = memberOf(data.phone ?? '13800000001')
  if (!who) throw new Refusal('There is no such member.')
  for (const line of cartOf(who)) line.checked = true
})

on(
  changeCartCount,
  changing((lines, { data }) => {
    const line = lineOf(lines, data)
    const { goods, product } = findGoods({ productId: line.productId })
    // This is the new total of the line, not a difference. Both limits are checked before it is
    // stored, so a refusal leaves the old number.
    const number = Number(data.number)
    if (number > available(product)) throw new Refusal('商品库存不足', 255)
    if (number < goods.least) throw new Refusal(`${goods.least}件起购`, 255)
    line.number = number
  }),
)

on(
  changeCartPromotion,
  changing((lines, { data }) => void (lineOf(lines, data).promotion = Number(data.promotionId))),
)
