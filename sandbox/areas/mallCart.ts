import { addToMallCart, checkPurchase, getCartCount } from '@/api/mallApi'
import type { PurchaseRefusal, Sent } from '@/types'
import { answer, on, Refusal } from '../kit'
import { addToCart, cartOf } from '../mall/cart'
import { findGoods, priceFor } from '../mall/stock'
import { mallMember } from './mall'

on(getCartCount, call => cartOf(mallMember(call)).length)

on(addToMallCart, call => {
  const member = mallMember(call)
  const { goods, product } = findGoods(call.data) ?? {}
  const number = Number(call.data.number)
  if (!goods?.onSale) throw new Refusal('商品已下架', 255)
  if (number > product!.stock) throw new Refusal('库存不足', 255)
  addToCart(member, product!.id, number)
  return answer({ msg: '加入购物车成功！' })
})

const [SOLD_OUT, OFF_SHELF, PROMOTION_CHANGED, PRICE_CHANGED] = [1, 3, 5, 7]

on(checkPurchase, call => {
  const member = mallMember(call)
  const { goods, product } = findGoods(call.data) ?? {}
  if (!goods || !product) throw new Refusal('商品不存在', 255)
  const price = priceFor(product, member)

  const refuse = (state: number, stateValue: string) => {
    const row = {
      image: goods.pictures[0],
      goodsName: goods.name,
      specValues: product.values.join(' '),
      price,
      productId: product.id,
    }
    const data: Sent<PurchaseRefusal> = { state, stateValue, productList: [row] }
    throw new Refusal(stateValue, 267, { data })
  }

  if (!goods.onSale) refuse(OFF_SHELF, '商品已下架')
  if (Number(call.data.number) > product.stock) refuse(SOLD_OUT, '商品库存不足')
  if (Number(call.data.productPrice) === price) return null
  if (product.activity) refuse(PROMOTION_CHANGED, '商品促销信息发生变化')
  return refuse(PRICE_CHANGED, '商品价格发生变化')
})
