import { roundMoney } from '@/utils/money'
import type { Member } from '../members'
import { type ReadLine, seenBy, tickedIn } from './cart'
import type { Wanted } from './prices'
import { available, type Goods, partsOf, priceFor, type Product, runningActivity } from './stock'

/**
 * The reasons why the mall refuses a purchase, as the app knows them. With several goods, they may concern all or only
 * some.
 */
const [ALL_SHORT, SOME_SHORT, ALL_GONE, SOME_GONE, PROMOTION_CHANGED, PRICE_CHANGED, OTHER] = [1, 2, 3, 4, 5, 7, 9]

interface Obstacle {
  state: number
  text: string
}

const [gone, short] = ['商品已下架', '商品库存不足']
const promotionChanged = { state: PROMOTION_CHANGED, text: '商品促销信息发生变化' }
const priceChanged = { state: PRICE_CHANGED, text: '商品价格发生变化' }

/** The reason why this many pieces can't be bought now, if there is one. */
export function obstacle({ offShelf, least, step }: Goods, product: Product, number: number): Obstacle | undefined {
  if (offShelf) return { state: ALL_GONE, text: gone }
  if (number > available(product)) return { state: ALL_SHORT, text: short }
  if (number < least || (number - least) % step) return { state: OTHER, text: `${least}件起购，每次加${step}件` }
}

/** What stands against buying one product at the price that the member has seen. */
export function obstacleTo({ goods, product, number }: Wanted, who: Member, seenPrice: number): Obstacle | undefined {
  const found = obstacle(goods, product, number)
  if (found) return found
  const price = priceFor(product, who)
  const { first, second } = partsOf(goods, price) ?? {}
  if ([price, first, second].includes(seenPrice)) return
  const { activity } = product
  return activity && [activity.price, product.price].includes(seenPrice) ? promotionChanged : priceChanged
}

/** What has changed since the member has seen their cart, and for which lines. */
export function obstacleInCart(lines: ReadLine[], who: Member): (Obstacle & { lines: ReadLine[] }) | undefined {
  const seen = seenBy(who).flatMap(known => {
    const line = lines.find(({ cartId }) => cartId === known.cartId)
    return line?.checked ? { known, line } : []
  })
  const concerned = (isConcerned: (pair: (typeof seen)[number]) => boolean) =>
    seen.filter(isConcerned).map(({ line }) => line)

  const lost = concerned(({ line }) => line.state !== 'good')
  if (lost.length) {
    const isGone = lost.some(({ state }) => state === 'gone')
    const isAll = !tickedIn(lines).length
    const state = isGone ? (isAll ? ALL_GONE : SOME_GONE) : isAll ? ALL_SHORT : SOME_SHORT
    return { state, text: isAll ? (isGone ? gone : short) : `以下${isGone ? gone : short}`, lines: lost }
  }
  const unpromoted = concerned(({ known, line }) => known.isPromoted && !runningActivity(line.product))
  if (unpromoted.length) return { ...promotionChanged, lines: unpromoted }
  const dearer = concerned(({ known, line }) => known.price !== line.price)
  if (dearer.length) return { ...priceChanged, lines: dearer }
}

const fates: { [Of in NonNullable<Goods['fate']>]?: (wanted: Wanted) => void } = {
  soldOut: ({ product }) => (product.stock = 0),
  offShelf: ({ goods }) => (goods.offShelf = true),
  activityEnds: ({ product }) => product.activity && (product.activity.over = true),
  dearer: ({ product }) => (product.price = roundMoney(product.price + 2)),
}

/** What happens to the goods while the member confirms their order. */
export function letTimePass(lines: Wanted[]) {
  for (const line of lines) if (line.goods.fate) fates[line.goods.fate]?.(line)
}

/** The refusal for goods that each member can buy only once. */
export const limited = (lines: Wanted[]) => {
  const found = lines.filter(({ goods }) => goods.fate === 'limited')
  return found.length ? { state: OTHER, text: '每人限购1件，您已购买过', lines: found } : undefined
}
