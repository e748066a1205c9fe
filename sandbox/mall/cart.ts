import { state } from '../kit'
import type { Member } from '../members'
import { goodsNamed } from './stock'

export interface CartLine {
  id: number
  productId: number
  number: number
  checked: boolean
  /** Which promotion of its shop it takes part in. */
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

/** A product has one line; more of it join that. */
export function addToCart(lines: CartLine[], productId: number, number: number) {
  const line = lines.find(line => line.productId === productId)
  if (line) Object.assign(line, { number: line.number + number, checked: true })
  else lines.unshift({ id: ++carts.lastId, productId, number, checked: true })
}
