import { toast } from '@/platform/feedback'
import { jump, pageUrl } from '@/runtime'
import type { DecoGoods, MallPromotionTag, Numeric } from '@/types'
import { formatW } from '@/utils/quantities'
import { hasValue, listOf, num, type Readable, textOf } from '@/utils/values'

export interface GoodsTag {
  text: string
  /** The name of a CSS variable with one of the mall's colours. */
  color: string
}

/** A product of the mall as cards show it, whichever list it comes from. */
export interface ListedGoods {
  name: string
  /** The name in pieces. Those with an odd index are the words that the member has searched for. */
  nameParts: string[]
  brief: string
  img: string
  price?: Numeric
  /** `price` is the lowest of several. */
  priceFrom?: boolean
  marketPrice?: Numeric
  superPrice?: Numeric
  /** How many people have bought the product. */
  sales?: Readable
  tags: GoodsTag[]
  rank: string
  productId?: string | number
  goodsId?: string | number
  /** Virtual goods can't go into the cart. */
  isVirtual: boolean
  storeId?: string | number
  storeName: string
  /** The address of the product's page; empty if the record has no id. */
  url: string
}

const promotionColors: Record<number, string> = {
  102: 'spell',
  103: 'presell',
  104: 'seckill',
  105: 'ladder',
}

function readTag({ promotionType, promotionName, name }: MallPromotionTag): GoodsTag[] {
  const type = num(promotionType)
  const color = promotionColors[type]
  const isDiscount = type > 200 && type < 205
  const text = promotionName || name
  return text && (color || isDiscount) ? [{ text, color: `--color_${color ? `${color}_` : ''}main` }] : []
}

export function listedGoods(goods: DecoGoods): ListedGoods {
  const { goodsPrice, productPrice, marketPrice, superPrice, storeId } = goods
  const nameParts = textOf(goods.goodsName || goods.name).split(/<font\b[^>]*>(.*?)<\/font>/is)
  const productId = goods.productId || goods.defaultProductId || undefined
  const goodsId = goods.goodsId || undefined
  return {
    name: nameParts.join(''),
    nameParts,
    brief: goods.goodsBrief || '',
    img: goods.mainImage || goods.goodsImage || goods.img || '',
    price:
      [goodsPrice, productPrice].find(price => num(price) > 0) ??
      [goodsPrice, productPrice, marketPrice].find(hasValue),
    marketPrice,
    superPrice: num(superPrice) > 0 ? superPrice : undefined,
    sales: goods.actualSales ?? goods.salesNum ?? goods.saleNum,
    tags: listOf(goods.activityList).flatMap(readTag),
    rank: goods.goodsRank || '',
    productId,
    goodsId,
    isVirtual: num(goods.isVirtualGoods) === 2,
    storeId,
    storeName: goods.storeName || '',
    url: productId || goodsId ? pageUrl('pagesMall/view/product/detail', { productId, goodsId }) : '',
  }
}

/** Says how many people have bought a product. The pages of its shop use another wording. */
export const buyersText = (sales: Readable, inShop = false): string =>
  `${formatW(sales)}${inShop ? '人已付款' : '人付款'}`

export const openGoods = ({ url }: Pick<ListedGoods, 'url'>): void => (url ? jump(url) : toast('商品信息异常'))

export const openShop = (storeId: string | number | undefined): void =>
  jump(pageUrl('pagesMall/view/store/shopHomePage', { vid: storeId }))
