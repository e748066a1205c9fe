import { type Shop, shopNamed } from './shops'
import type { Goods } from './stock'

interface Line {
  goods: Goods
  promotion?: number
  price: number
  number: number
}

interface Promotion {
  id: number
  type: number
  /** Shown beside the goods in lists, and in the cart. */
  name: string
  text: string
  /** All goods of this shop take part, and others if their `offers` name the promotion. */
  shop?: Shop
  off: (lines: Line[]) => number
}

const sumOf = (lines: Line[]) => lines.reduce((sum, { number, price }) => sum + number * price, 0)
const piecesOf = (lines: Line[]) => lines.reduce((pieces, { number }) => pieces + number, 0)

const [REDUCED, HALF_PRICE] = [201, 202]
const own = shopNamed('途憩自营')

/** What is taken off without a coupon. */
const promotions: Promotion[] = [
  {
    id: 1,
    type: REDUCED,
    name: '满199减20',
    text: '满<199>元减<20>',
    shop: own,
    off: lines => (sumOf(lines) >= 199 ? 20 : 0),
  },
  {
    id: 2,
    type: REDUCED,
    name: '3件9折',
    text: '<3>件起打<9>折',
    shop: own,
    off: lines => (piecesOf(lines) >= 3 ? sumOf(lines) / 10 : 0),
  },
  {
    id: 3,
    type: REDUCED,
    name: '满99减10',
    text: '满<99>元减<10>',
    off: lines => (sumOf(lines) >= 99 ? 10 : 0),
  },
  {
    id: 4,
    type: HALF_PRICE,
    name: '第二件半价',
    text: '第<二>件半价',
    off: lines => lines.reduce((off, { number, price }) => off + (Math.floor(number / 2) * price) / 2, 0),
  },
]

const isMarked = ({ offers = [] }: Goods, promotion: Promotion) => offers.some(([, name]) => name === promotion.name)

/** The promotions that a goods may take part in; what is free or paid in two parts has none. */
export const promotionsOf = (goods: Goods) =>
  promotions.filter(
    promotion => !goods.deposit && goods.price > 0 && (promotion.shop === goods.shop || isMarked(goods, promotion)),
  )

/** The promotion that a line takes part in: the first, unless the member has chosen another. */
export function promotionOf({ goods, promotion }: Pick<Line, 'goods' | 'promotion'>) {
  const offered = promotionsOf(goods)
  return offered.find(({ id }) => id === promotion) ?? offered[0]
}

/** What stands beside a goods in the lists: the type of each offer and its name. */
export function marksOf(goods: Goods): [type: number, name: string][] {
  const others = (goods.offers ?? []).filter(([, name]) => promotions.every(promotion => promotion.name !== name))
  const promotion = promotionOf({ goods })
  return promotion ? [...others, [promotion.type, promotion.name]] : others
}

/** What the promotions take off. Each shop counts by itself: goods of two shops together don't reach the minimum of a promotion. */
export const promotionOff = (lines: Line[]) =>
  [...new Set(lines.map(({ goods }) => goods.shop))]
    .flatMap(shop => promotions.map(promotion => ({ shop, promotion })))
    .reduce((sum, { shop, promotion }) => {
      const taking = lines.filter(line => line.goods.shop === shop && promotionOf(line) === promotion)
      return sum + promotion.off(taking)
    }, 0)
