import { getDecoratedTopic } from '@/api/mallApi'
import { listedGoods, type ListedGoods } from '@/domain/mallGoods'
import type { DecoItem } from '@/types'
import { num, parseJson } from '@/utils/values'

const ON_SALE = 3

const list = <T>(value: T[] | undefined): T[] => (Array.isArray(value) ? value : [])

/** Reads the goods that the recommendations of a decorated page show, in their order. */
export const readGoods = (items: DecoItem[]): ListedGoods[] =>
  list(items)
    .filter(item => item.type === 'tuijianshangpin' && item.is_show !== false)
    .flatMap(item => list(item.data?.info))
    .filter(({ state }) => [0, ON_SALE].includes(num(state)))
    .map(listedGoods)

/** The goods of a decorated topic; rejects when the mall doesn't give it. */
export async function fetchDecoSpecialGoods(topic: number): Promise<ListedGoods[]> {
  const answer = await getDecoratedTopic({ decoId: topic, type: 'topic' })
  if (answer.state !== 200) throw answer
  return readGoods(parseJson<DecoItem[]>(answer.data?.data, []))
}
