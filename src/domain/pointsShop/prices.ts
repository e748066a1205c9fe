import { CASH, cartTotals, lineTotals, POINTS, type CartLine } from '@/domain/cart'
import type { PointsGoods, PointsShop } from '@/types'
import { toFixedr } from '@/utils/money'
import { num, numeric, textOf } from '@/utils/values'

const BY_POINTS_HELD = 2
const [FOR_YUAN, FOR_POINTS] = ['1', '2']

const saleKinds = ({ sellingpriceStatus }: PointsGoods): string[] =>
  textOf(sellingpriceStatus).split(',').filter(Boolean)

/** The way to pay that is chosen at first: points or yuan, never both together. */
export function usualWay(goods: PointsGoods, points: number): number {
  const kinds = saleKinds(goods)
  if (kinds.length === 1) return kinds[0] === FOR_POINTS ? POINTS : CASH
  const price = num(goods.integrate)
  return kinds.length && price && points >= price ? POINTS : CASH
}

/**
 * Calculates the mixed price of an item for shops that base it on the member's points: a share of `freePoints` (the
 * member's points, less those for the goods in the cart), and the rest in yuan.
 */
export function withMixedPrice(goods: PointsGoods, shop: PointsShop, freePoints: number): PointsGoods {
  if (num(shop.cashIntegrateMode) !== BY_POINTS_HELD || !saleKinds(goods).includes(FOR_YUAN)) return goods
  const points = Math.ceil((freePoints * num(shop.maxRate)) / 100)
  const worth = num(shop.integrates)
  // JavaScript may calculate a tiny bit more than whole cents. `toFixedr` removes that, so that `ceil` adds no cent.
  const yuan = worth && Math.ceil(toFixedr(100 * (num(goods.cash) - points / worth), 6)) / 100
  const isOffered = points > 0 && points <= num(goods.integrate) && yuan > 0
  return {
    ...goods,
    integrateAndCash: isOffered ? numeric(points) : null,
    cashAndIntegrate: isOffered ? numeric(yuan) : null,
  }
}

/** Whether the member's points are enough for a line in addition to the `others`. */
export const canAfford = (line: CartLine, others: CartLine[], points: number): boolean =>
  lineTotals(line).totalIntegral <= points - cartTotals(others).totalIntegral
