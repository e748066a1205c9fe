import { state } from '../kit'
import type { Member } from '../members'
import { available, findGoods, goodsNamed, priceFor, runningActivity } from './stock'

export interface CartLine {
  id: number
  productId: number
  number: number
  checked: boolean
  /** The id of the promotion that the member has chosen for the line. */
  promotion?: number
}

const first = (name: string, number: number, checked = true) => ({
  productId: goodsNamed(name).products[0]!.id,
  number,
  checked,
})

const carts = state<{ lastId: number; of: Record<number, CartLine[]> }>(() => ({
  lastId: 3,
  of: {
    1: [first('玻璃水2L', 2), first('精河枸杞', 1), first('折叠露营椅', 1, false)].map((line, index) => ({
      id: index + 1,
      ...line,
    })),
  },
}))

export const cartOf = ({ id }: Member): CartLine[] => (carts.of[id] ??= [])

/** A product has only one line in the cart. Adding more pieces raises the number of that line. */
export function addToCart(lines: CartLine[], productId: number, number: number) {
  const line = lines.find(line => line.productId === productId)
  if (line) Object.assign(line, { number: line.number + number, checked: true })
  else lines.unshift({ id: ++carts.lastId, productId, number, checked: true })
}

export function removeLines(lines: CartLine[], isGone: (line: CartLine) => boolean) {
  const left = lines.filter(line => !isGone(line))
  lines.splice(0, lines.length, ...left)
}

/** A line with what the member gets and pays for it now. */
export function read({ id, productId, number, checked, promotion }: CartLine, who: Member) {
  const found = findGoods({ productId })
  const state = found.goods.offShelf ? 'gone' : number > available(found.product) ? 'short' : 'good'
  return { ...found, cartId: id, number, checked, promotion, price: priceFor(found.product, who), state }
}
export type ReadLine = ReturnType<typeof read>

export const readCart = (who: Member) => cartOf(who).map(line => read(line, who))

/** The lines that would be ordered now. */
export const tickedIn = (lines: ReadLine[]) => lines.filter(({ checked, state }) => checked && state === 'good')

/**
 * The ticked lines with the prices that each member has seen last. If these change, the mall says so before it takes an
 * order.
 */
const seen = state<Record<number, Seen[]>>(() => ({}))
interface Seen {
  cartId: number
  price: number
  isPromoted: boolean
}

export const noteSeen = ({ id }: Member, ticked: ReadLine[]) =>
  void (seen[id] = ticked.map(({ cartId, price, product }) => ({
    ...{ cartId, price },
    isPromoted: !!runningActivity(product),
  })))
export const seenBy = ({ id }: Member): Seen[] => seen[id] ?? []
