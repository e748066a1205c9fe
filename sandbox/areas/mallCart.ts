import { addToMallCart, checkPurchase, getCartCount } from '@/api/mallApi'
import type { PurchaseRefusal, Sent } from '@/types'
import { answer, on, Refusal } from '../kit'
import { addToCart, cartOf } from '../mall/cart'
import { findGoods, type Goods, priceFor, type Product } from '../mall/stock'
import { mallMember } from './mall'

/** What stands against a purchase. */
const [SHORT, OFF_SHELF, PROMOTION_CHANGED, PRICE_CHANGED, OTHER] = [1, 3, 5, 7, 9]

on(getCartCount, call => cartOf(mallMember(call)).length)

/** Why nobody can have that many now. */
function obstacle({ offShelf, least, step }: Goods, { stock }: Product, number: number) {
  if (offShelf) return { state: OFF_SHELF, text: '商品已下架' }
  if (number > stock) return { state: SHORT, text: '商品库存不足' }
  if (number < least || (number - least) % step) return { state: OTHER, text: `${least}件起购，每次加${step}件` }
}

on(addToMallCart, call => {
  const lines = cartOf(mallMember(call))
  const { goods, product } = findGoods(call.data)
  const number = Number(call.data.number)
  const waiting = lines.find(({ productId }) => productId === product.id)?.number ?? 0
  const refusal = obstacle(goods, product, number) ?? (waiting + number > product.stock && { text: '商品库存不足' })
  if (refusal) throw new Refusal(refusal.text, 255)
  addToCart(lines, product.id, number)
  return answer({ msg: '加入购物车成功！' })
})

on(checkPurchase, call => {
  const member = mallMember(call)
  const { goods, product } = findGoods(call.data)
  const price = priceFor(product, member)

  const refuse = ({ state, text }: { state: number; text: string }) => {
    const row = {
      image: product.pictures[0],
      goodsName: goods.name,
      specValues: product.values.join(' '),
      price,
      productId: product.id,
    }
    const data: Sent<PurchaseRefusal> = { state, stateValue: text, productList: [row] }
    throw new Refusal(text, 267, { data })
  }

  const found = obstacle(goods, product, Number(call.data.number))
  if (found) refuse(found)
  const sent = Number(call.data.productPrice)
  if (sent === price) return null
  const promoted = product.activity && [product.activity.price, product.price].includes(sent)
  return refuse(
    promoted
      ? { state: PROMOTION_CHANGED, text: '商品促销信息发生变化' }
      : { state: PRICE_CHANGED, text: '商品价格发生变化' },
  )
})
