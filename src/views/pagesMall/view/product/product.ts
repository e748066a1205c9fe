import { quantityGrid } from '@/domain/mallCart'
import type { MallGoodsDetails, MallGoodsState, MallProduct, MallSpec, PriceActivity } from '@/types'
import { pictureUrl } from '@/utils/pictures'
import { listOf, num } from '@/utils/values'

const ON_SALE = 3
const VIRTUAL = 2

/**
 * The product that the page shows: the one it has opened with, until the member chooses another. The mall sells the
 * same goods as several products, one for each combination of specifications such as size and colour.
 */
export interface ChosenProduct {
  product: MallProduct
  activity?: PriceActivity
  specs: MallSpec[]
  /** The shop sells no product with the values chosen now. `product` is still the one that was chosen before. */
  isIncomplete?: boolean
}

/** The mall's answers about the goods, and about the product that is chosen. */
export interface GoodsRecord extends ChosenProduct {
  goods: MallGoodsDetails
  state: MallGoodsState
}

/** `price`: the price without super membership. `marketPrice`: the old price, which shows struck through. */
function pricesOf({ productPrice, marketPrice }: MallProduct, activity?: PriceActivity) {
  return activity
    ? { price: activity.promotionPrice, marketPrice: num(marketPrice) ? marketPrice : productPrice }
    : { price: productPrice, marketPrice }
}

/** The goods and the chosen product, as the page shows them. */
export function shownProduct({ goods, state, product, activity, specs, isIncomplete }: GoodsRecord) {
  const { price, marketPrice } = pricesOf(product, activity)
  const superPrice = num(product.superPrice) > 0 ? product.superPrice : undefined
  const stock = num(product.productStock)
  const brand = goods.brandName ? [{ parameterName: '品牌', parameterValue: goods.brandName }] : []
  return {
    id: activity?.productId ?? product.productId,
    goodsId: goods.goodsId,
    name: goods.goodsName ?? '',
    brief: goods.goodsBrief,
    pictures: listOf(product.goodsPics).map(picture => pictureUrl(picture)),
    price,
    marketPrice,
    superPrice,
    /** The prices to show when the member shares the product. */
    shared: superPrice && !activity ? { price: superPrice, marketPrice: price } : { price, marketPrice },
    activity,
    specs,
    specText: product.getSpecValues || '',
    isIncomplete,
    /** Why nobody can buy the product now; empty if they can. */
    obstacle: num(state.state) !== ON_SALE ? '商品已下架' : stock ? '' : '库存不足',
    grid: quantityGrid(product, product.productStock),
    isOnSale: num(state.state) === ON_SALE,
    isVirtual: num(state.isVirtualGoods) === VIRTUAL,
    isFollowed: !!num(state.followGoods),
    sales: state.sales,
    shop: state.storeInf ?? {},
    services: listOf(goods.serviceLabels),
    parameters: [...brand, ...listOf(goods.goodsParameterList)],
  }
}

export type ShownProduct = ReturnType<typeof shownProduct>
