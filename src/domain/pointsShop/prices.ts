import { CASH, cartTotals, lineTotals, POINTS, type CartLine } from '@/domain/cart'
import type { PointsGoods, PointsShop } from '@/types'
import { toFixedr } from '@/utils/money'
import { num, numeric, textOf } from '@/utils/values'

const BY_POINTS_HELD = 2
const [FOR_YUAN, FOR_POINTS] = ['1', '2']

const saleKinds = ({ sellingpriceStatus }: PointsGoods): string[] =>
  textOf(sellingpriceStatus).split(',').filter(Boolean)

/** The way to pay that is offered first, which is never the one with points and yuan. */
export function usualWay(goods: PointsGoods, points: number): number {
  const kinds = saleKinds(goods)
  if (kinds.length === 1) return kinds[0] === FOR_POINTS ? POINTS : CASH
  const price = num(goods.integrate)
  return kinds.length && price && points >= price ? POINTS : CASH
}

/**
 * A goods with its price in points and yuan. Where the shop goes by what members have, it takes a share of their free
 * points, and yuan for the rest; without a rest there is no such price.
 */
export function withMixedPrice(goods: PointsGoods, shop: PointsShop, freePoints: number): PointsGoods {
  if (num(shop.cashIntegrateMode) !== BY_POINTS_HELD || !saleKinds(goods).includes(FOR_YUAN)) return goods
  const points = Math.ceil((freePoints * num(shop.maxRate)) / 100)
  const worth = num(shop.integrates)
  // Whole cents may come out a little higher, and are not to be rounded up.
  const yuan = worth && Math.ceil(toFixedr(100 * (num(goods.cash) - points / worth), 6)) / 100
  const isOffered = points > 0 && points <= num(goods.integrate) && yuan > 0
  return {
    ...goods,
    integrateAndCash: isOffered ? numeric(points) : null,
    cashAndIntegrate: isOffered ? numeric(yuan) : null,
  }
}

/** Whether the member's points are enough for a line besides the other ones. */
export const canAfford = (line: CartLine, others: CartLine[], points: number): boolean =>
  lineTotals(line).totalIntegral <= points - cartTotals(others).totalIntegral
