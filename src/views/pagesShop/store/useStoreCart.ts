import { computed, shallowRef } from 'vue'
import { cartTotals, POINTS, POINTS_AND_CASH, type CartLine } from '@/domain/cart'
import { pointsName } from '@/domain/configuration'
import { canAfford, findPointsMember, findShop, withMixedPrice } from '@/domain/pointsShop'
import { edition } from '@/settings'
import { useShopStore } from '@/store'
import type { PointsGoods, PointsMember } from '@/types'
import { useAppEvent } from '@/utils/events'
import { num, type Readable } from '@/utils/values'

/**
 * The cart for one store of the points shop. Each item is in it once, with one way to pay. The mixed price of an item
 * (part points, part yuan) depends on the points that the cart doesn't use. Once an item is in it, its price stays.
 */
export function useStoreCart() {
  const lines = shallowRef<CartLine[]>([])
  const totals = computed(() => cartTotals(lines.value))
  const lineOf = (id: Readable) => lines.value.find(({ goods }) => goods.id === id)
  const without = (id: Readable) => lines.value.filter(({ goods }) => goods.id !== id)

  const member = shallowRef<PointsMember>()
  const points = computed(() => num(member.value?.historyTotalPoints))
  async function findMember() {
    // Loads the shop as well, since its present rates decide the mixed prices (part points, part yuan).
    const [found] = await Promise.all([findPointsMember(), findShop({ newest: true })])
    member.value = found
  }

  /** Adds the mixed price (part points, part yuan) to an item. An item in the cart keeps its price from the cart. */
  function priced(goods: PointsGoods): PointsGoods {
    const taken = lineOf(goods.id)?.goods
    if (!taken) return withMixedPrice(goods, useShopStore().shop, points.value - totals.value.totalIntegral)
    return { ...goods, integrateAndCash: taken.integrateAndCash, cashAndIntegrate: taken.cashAndIntegrate }
  }

  const short = () => `${pointsName()}不足，请选用其他支付方式`

  /** The reason why a line can't go into the cart, as a text for the member; undefined if it can. */
  const refusal = (line: CartLine): string | undefined =>
    [POINTS, POINTS_AND_CASH].includes(line.payType) && !canAfford(line, without(line.goods.id), points.value)
      ? short()
      : undefined

  /** The reason why the member can't select a way to pay. Most editions give none here, and leave it to `refusal`. */
  const barrier = ({ goods }: CartLine, payType: number): string | undefined =>
    edition.refusesPointsAtOnce && payType === POINTS && points.value < num(goods.integrate) ? short() : undefined

  /** Adds a line to the cart, or replaces the line for the same goods. If `number` is 0, removes that line. */
  function put(line: CartLine) {
    const { id } = line.goods
    if (!line.number) lines.value = without(id)
    else if (!lineOf(id)) lines.value = [...lines.value, line]
    else lines.value = lines.value.map(other => (other.goods.id === id ? line : other))
  }

  const clear = () => void (lines.value = [])

  function forget(bought: { id?: Readable; payType: number }[]) {
    lines.value = lines.value.filter(
      ({ goods, payType }) => !bought.some(line => line.id === goods.id && line.payType === payType),
    )
  }
  useAppEvent('pointsPurchase', forget)

  return { lines, totals, member, points, findMember, lineOf, priced, refusal, barrier, put, clear }
}
