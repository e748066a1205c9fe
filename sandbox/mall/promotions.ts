import { shopNamed } from './shops'
import type { Goods } from './stock'

const own = shopNamed('途憩自营')

/** What the mall's own shop takes off, by the promotion that a line has chosen. */
export const promotions = [
  { id: 1, text: '满<199>元减<20>', off: (sum: number) => (sum >= 199 ? 20 : 0) },
  { id: 2, text: 'x3件起打<9>折', off: (sum: number, pieces: number) => (pieces >= 3 ? sum / 10 : 0) },
]

interface Line {
  goods: Goods
  promotion?: number
  price: number
  number: number
}

/** The promotion that a line takes part in. */
export const promotionOf = ({ goods, promotion = 1 }: Pick<Line, 'goods' | 'promotion'>) =>
  goods.shop === own ? promotions.find(({ id }) => id === promotion) : undefined

export const promotionOff = (lines: Line[]) =>
  promotions
    .map(promotion => {
      const taking = lines.filter(line => promotionOf(line) === promotion)
      const sum = taking.reduce((sum, { number, price }) => sum + number * price, 0)
      return promotion.off(
        sum,
        taking.reduce((pieces, { number }) => pieces + number, 0),
      )
    })
    .reduce((sum, off) => sum + off, 0)
