/*
 * Counts the lines of a member's mall cart and adds goods to it, after checking them against the
 * stock.
 */
import { addToMallCart, getCartCount } from '@/api/mallApi'
import { answer, on, Refusal } from '../kit'
import { addToCart, cartOf } from '../mall/cart'
import { obstacle } from '../mall/obstacles'
import { available, findGoods } from '../mall/stock'
import { mallMember } from './mall'

on(getCartCount, call => cartOf(mallMember(call)).length)

on(addToMallCart, call => {
  const lines = cartOf(mallMember(call))
  const { goods, product } = findGoods(call.data)
  const number = Number(call.data.number)
  const waiting = lines.find(({ productId }) => productId === product.id)?.number ?? 0
  // Pieces already in the cart count too: with 3 waiting and 5 available, adding 3 more is
  // refused, as 6 > 5.
  const refusal =
    obstacle(goods, product, number) ?? (waiting + number > available(product) && { text: '商品库存不足' })
  if (refusal) throw new Refusal(refusal.text, 255)
  addToCart(lines, product.id, number)
  return answer({ msg: '加入购物车成功！' })
})
