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
import { type Call, on, Refusal } from '../kit'
import { type CartLine, cartOf } from '../mall/cart'
import { issues } from '../mall/coupons'
import { shopNamed } from '../mall/shops'
import { findGoods, isSuper, priceFor } from '../mall/stock'
import type { Member } from '../members'
import { mallMember } from './mall'

const own = shopNamed('途憩自营')

/** What the mall's own shop takes off, by the promotion that a line has chosen. */
const promotions = [
  { id: 1, text: '满<199>元减<20>', off: (sum: number) => (sum >= 199 ? 20 : 0) },
  { id: 2, text: 'x3件起打<9>折', off: (sum: number, pieces: number) => (pieces >= 3 ? sum / 10 : 0) },
]

const detailsOf = (line: CartLine, who: Member) => {
  const { goods, product } = findGoods({ productId: line.productId })
  return { line, goods, product, price: priceFor(product, who), gone: !!goods.offShelf }
}
type Details = ReturnType<typeof detailsOf>

const isShort = ({ line, product }: Details) => line.number > product.stock

const record = (details: Details, who: Member) => {
  const { line, goods, product, price } = details
  return {
    cartId: line.id,
    productId: product.id,
    goodsId: goods.id,
    goodsName: goods.name,
    productImage: product.pictures[0],
    specValues: product.values.join(' '),
    productPrice: price,
    buyNum: line.number,
    productStock: product.stock,
    isChecked: line.checked && !isShort(details) ? 1 : 0,
    productState: isShort(details) ? 3 : 1,
    minBuyNum: goods.least,
    takeOffNum: goods.step,
    isSupper: isSuper(who) && !!product.superPrice,
    promotionId: goods.shop === own ? (line.promotion ?? 1) : undefined,
    promotionType: goods.shop === own ? 201 : undefined,
    promotionList:
      goods.shop === own
        ? promotions.map(({ id, text }) => ({
            promotionId: id,
            promotionType: 201,
            goodsPromotionId: `${goods.id}-${id}`,
            promotionDes: text,
          }))
        : undefined,
  }
}

const groupBy = <T, Key>(list: T[], key: (item: T) => Key) =>
  [...new Set(list.map(key))].map(value => ({ value, items: list.filter(item => key(item) === value) }))

function cartRecord(who: Member): Sent<MallCart> {
  const all = cartOf(who).map(line => detailsOf(line, who))
  const lines = all.filter(({ gone }) => !gone)
  const ticked = lines.filter(details => details.line.checked && !isShort(details))
  const stores = groupBy(lines, ({ goods }) => goods.shop).map(({ value: shop, items }) => ({
    storeId: shop.id,
    storeName: shop.name,
    checkedAll: items.every(({ line }) => line.checked),
    lackAll: items.every(isShort),
    hasCoupon: issues.some(issue => issue.shop === shop),
    promotionCartGroupList: groupBy(items, ({ line }) => (shop === own ? (line.promotion ?? 1) : 0)).map(
      ({ value, items }) => ({
        promotionDes: promotions.find(({ id }) => id === value)?.text,
        cartList: items.map(details => record(details, who)),
      }),
    ),
  }))
  const off = promotions.map(promotion => {
    const taking = ticked.filter(({ goods, line }) => goods.shop === own && (line.promotion ?? 1) === promotion.id)
    const sum = taking.reduce((sum, { line, price }) => sum + line.number * price, 0)
    return promotion.off(
      sum,
      taking.reduce((pieces, { line }) => pieces + line.number, 0),
    )
  })
  const sum = ticked.reduce((sum, { line, price }) => sum + line.number * price, 0)
  return {
    storeCartGroupList: stores,
    invalidList: all.filter(({ gone }) => gone).map(details => record(details, who)),
    checkedAll: lines.length > 0 && lines.every(({ line }) => line.checked),
    totalAmount: toPrice(roundMoney(sum - off[0]! - off[1]!)),
    totalCheck: ticked.length,
    isShowCollectBtn: true,
  }
}

const idsIn = (ids: unknown) => String(ids ?? '').split(',')

/** Answers a change with the new cart. */
const changing = (change: (lines: CartLine[], call: Call) => void) => (call: Call) => {
  const who = mallMember(call)
  change(cartOf(who), call)
  return cartRecord(who)
}

function lineOf(lines: CartLine[], { cartId }: Call['data']): CartLine {
  const line = lines.find(({ id }) => String(id) === String(cartId))
  if (!line) throw new Refusal('商品已不在购物车中', 255)
  return line
}

const removing = changing((lines, { data }) => {
  const ids = idsIn(data.cartIds)
  const left = lines.filter(({ id }) => !ids.includes(String(id)))
  lines.splice(0, lines.length, ...left)
})

on(
  getMallCart,
  changing(() => {}),
)
on(deleteCartLines, removing)
on(keepCartLines, removing)
on(emptyInvalidLines, removing)

on(
  checkCartLines,
  changing((lines, { data }) => {
    const ids = idsIn(data.cartIds)
    for (const line of lines) if (ids.includes(String(line.id))) line.checked = Number(data.checked) === 1
  }),
)

on(
  changeCartCount,
  changing((lines, { data }) => {
    const line = lineOf(lines, data)
    const { goods, product } = findGoods({ productId: line.productId })
    const number = Number(data.number)
    if (number > product.stock) throw new Refusal('商品库存不足', 255)
    if (number < goods.least) throw new Refusal(`${goods.least}件起购`, 255)
    line.number = number
  }),
)

on(
  changeCartPromotion,
  changing((lines, { data }) => void (lineOf(lines, data).promotion = Number(data.promotionId))),
)
