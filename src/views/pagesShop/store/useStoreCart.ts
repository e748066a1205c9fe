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
 * What the member takes in one store of the points shop, each goods in one way. How much a goods costs in points and
 * yuan depends on the points that the others leave, and stays as it was when the goods was taken.
 */
export function useStoreCart() {
  const lines = shallowRef<CartLine[]>([])
  const totals = computed(() => cartTotals(lines.value))
  const lineOf = (id: Readable) => lines.value.find(({ goods }) => goods.id === id)
  const without = (id: Readable) => lines.value.filter(({ goods }) => goods.id !== id)

  const member = shallowRef<PointsMember>()
  const points = computed(() => num(member.value?.historyTotalPoints))
  async function findMember() {
    // Its rules make the prices.
    const [found] = await Promise.all([findPointsMember(), findShop({ newest: true })])
    member.value = found
  }

  /** What a goods costs now, or has cost when it was taken. */
  function priced(goods: PointsGoods): PointsGoods {
    const taken = lineOf(goods.id)?.goods
    if (!taken) return withMixedPrice(goods, useShopStore().shop, points.value - totals.value.totalIntegral)
    return { ...goods, integrateAndCash: taken.integrateAndCash, cashAndIntegrate: taken.cashAndIntegrate }
  }

  const short = () => `${pointsName()}不足，请选用其他支付方式`

  /** Why the member can't take a line. */
  const refusal = (line: CartLine): string | undefined =>
    [POINTS, POINTS_AND_CASH].includes(line.payType) && !canAfford(line, without(line.goods.id), points.value)
      ? short()
      : undefined

  /** Why they can't even choose how to pay for it, which one edition tells before the rest. */
  const barrier = ({ goods }: CartLine, payType: number): string | undefined =>
    edition.refusesPointsAtOnce && payType === POINTS && points.value < num(goods.integrate) ? short() : undefined

  /** Puts a line in the place that its goods has already, or at the end; without a piece it goes. */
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
