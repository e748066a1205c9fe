import { quantityGrid } from '@/domain/mallCart'
import type { MallGoodsDetails, MallGoodsState, MallProduct, MallSpec, PriceActivity } from '@/types'
import { pictureUrl } from '@/utils/pictures'
import { listOf, num } from '@/utils/values'

const ON_SALE = 3
const VIRTUAL = 2

/** One combination of the specifications, with the price that holds for some time. */
export interface ChosenProduct {
  product: MallProduct
  activity?: PriceActivity
  specs: MallSpec[]
  /** Nothing is sold under what is chosen now: the product is the former one. */
  isIncomplete?: boolean
}

/** What the mall says of a goods and of the product that is chosen. */
export interface GoodsRecord extends ChosenProduct {
  goods: MallGoodsDetails
  state: MallGoodsState
}

/** What everybody pays now, and what stands struck through beside it. */
function pricesOf({ productPrice, marketPrice }: MallProduct, activity?: PriceActivity) {
  return activity
    ? { price: activity.promotionPrice, marketPrice: num(marketPrice) ? marketPrice : productPrice }
    : { price: productPrice, marketPrice }
}

/** The goods as the page shows it, with the chosen product. */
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
    /** What a friend is offered. */
    shared: superPrice && !activity ? { price: superPrice, marketPrice: price } : { price, marketPrice },
    activity,
    specs,
    specText: product.getSpecValues || '',
    isIncomplete,
    /** Why nobody can buy it now. */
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
