import { getDecoratedTopic } from '@/api/mallApi'
import { toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import type { DecoGoods, DecoItem, Numeric } from '@/types'
import { hasValue, num, parseJson } from '@/utils/values'

const ON_SALE = 3

/** Goods that an operator has picked for a decorated page. */
export interface PickedGoods {
  name: string
  img: string
  price?: Numeric
  marketPrice?: Numeric
  /** The product's page; empty for goods without a number. */
  url: string
}

function pickedGoods(goods: DecoGoods): PickedGoods {
  const { goodsPrice, productPrice, marketPrice } = goods
  const productId = goods.productId || goods.defaultProductId || undefined
  const goodsId = goods.goodsId || undefined
  return {
    name: goods.goodsName || goods.name || '',
    img: goods.mainImage || goods.goodsImage || goods.img || '',
    price: [goodsPrice, productPrice, marketPrice].find(hasValue),
    marketPrice,
    url: productId || goodsId ? pageUrl('pagesMall/view/product/detail', { productId, goodsId }) : '',
  }
}

const list = <T>(value: T[] | undefined): T[] => (Array.isArray(value) ? value : [])

/** Reads the goods that the recommendations of a decorated page show, in their order. */
export const readGoods = (items: DecoItem[]): PickedGoods[] =>
  list(items)
    .filter(item => item.type === 'tuijianshangpin' && item.is_show !== false)
    .flatMap(item => list(item.data?.info))
    .filter(({ state }) => [0, ON_SALE].includes(num(state)))
    .map(pickedGoods)

/** The goods of a decorated topic; rejects when the mall doesn't give it. */
export async function fetchDecoSpecialGoods(topic: number): Promise<PickedGoods[]> {
  const answer = await getDecoratedTopic({ decoId: topic, type: 'topic' })
  if (answer.state !== 200) throw answer
  return readGoods(parseJson<DecoItem[]>(answer.data?.data, []))
}

export const openGoods = ({ url }: PickedGoods): void => (url ? jump(url) : toast('商品信息异常'))
