import type { MallPage, Numeric } from './wire'

/** A label in a list of goods that names an offer, such as a discount or a presale. */
export interface MallPromotionTag {
  promotionType?: Numeric
  /** Some lists name this field `name`. */
  promotionName?: string
  name?: string
}

/** An item of the mall, as the back end sends it in lists and recommendations. */
export interface MallGoods {
  goodsId?: string | number
  defaultProductId?: string | number
  productId?: string | number
  /** In search results, `font` tags may surround the word that the member has searched for. */
  goodsName?: string
  goodsBrief?: string
  goodsImage?: string
  mainImage?: string
  goodsPrice?: Numeric
  productPrice?: Numeric
  marketPrice?: Numeric
  superPrice?: Numeric
  /** The number of people who have bought the goods. Each list sends it in one of these three fields. */
  saleNum?: Numeric
  salesNum?: Numeric
  actualSales?: Numeric
  /** 3 while the item is on sale. */
  state?: Numeric
  /** 1 for goods that are sent, 2 for virtual ones. */
  isVirtualGoods?: Numeric
  storeId?: string | number
  storeName?: string
  shopType?: Numeric
  goodsRank?: string
  rankId?: string | number
  activityList?: MallPromotionTag[]
}

/** How many of a product can be bought: from `minBuyNum` on, in steps of `takeOffNum`. */
export interface BuyStep {
  minBuyNum?: Numeric
  takeOffNum?: Numeric
}

/** One variant of an item, with a certain combination of specifications such as size and colour. */
export interface MallProduct extends BuyStep {
  productId?: string | number
  productPrice?: Numeric
  marketPrice?: Numeric
  superPrice?: Numeric
  productStock?: Numeric
  promotionId?: string | number
  promotionType?: Numeric
  goodsPics?: string[]
  getSpecValues?: string
}

export interface MallSpecValue {
  specValueId?: string | number
  specValue?: string
  image?: string
  /** 1 when chosen, 3 when not available. */
  checkState?: Numeric
}

export interface MallSpec {
  specId?: string | number
  specName?: string
  specValueList?: MallSpecValue[]
}

export interface MallGoodsStore {
  storeId?: string | number
  storeName?: string
  storeLogo?: string
  /** 1 when the mall itself runs the shop. */
  isOwnStore?: Numeric
  followNumber?: Numeric
  descriptionScore?: Numeric
  serviceScore?: Numeric
  deliverScore?: Numeric
}

/** The data of an item that stays the same while the item is on sale. */
export interface MallGoodsDetails {
  goodsId?: string | number
  goodsName?: string
  goodsBrief?: string
  goodsVideo?: string
  /** The description, in three pieces of escaped HTML. */
  topTemplateContent?: string
  goodsDetails?: string
  bottomTemplateContent?: string
  brandName?: string
  goodsParameterList?: { parameterName?: string; parameterValue?: string }[]
  serviceLabels?: { labelName?: string; description?: string }[]
  shopType?: Numeric
  defaultProduct?: MallProduct
}

/**
 * The data of an item that changes while the item is on sale. If `defaultProduct` is missing, this record itself has
 * the fields of the product.
 */
export interface MallGoodsState extends MallProduct {
  followGoods?: Numeric | boolean
  sales?: Numeric
  /** 3 while the item is on sale. */
  state?: Numeric
  shareLink?: string
  shareImage?: string
  /** 1 for goods that are sent, 2 for virtual ones. */
  isVirtualGoods?: Numeric
  storeInf?: MallGoodsStore
  defaultProduct?: MallProduct
  specs?: MallSpec[]
}

/** The product for the chosen specifications. `defaultProduct` is missing if the shop doesn't sell this combination. */
export interface MallProductInfo {
  defaultProduct?: MallProduct
  specs?: MallSpec[]
  shareLink?: string
}

export interface PriceActivity {
  activityId?: string | number
  productId?: string | number
  promotionPrice?: Numeric
  originalPrice?: Numeric
  label?: string
  stockRemain?: Numeric
  endTime?: string
}

export interface PriceActivityGoods {
  goodsId?: string | number
  productId?: string | number
  goodsName?: string
  mainImage?: string
  specValues?: string
  label?: string
  originalPrice?: Numeric
  promotionPrice?: Numeric
  stockRemain?: Numeric
}

export interface MallEvaluation {
  memberAvatar?: string
  memberName?: string
  score?: Numeric
  createTime?: string
  specValues?: string
  content?: string
  images?: string[]
  replyContent?: string
}

export interface MallEvaluations extends MallPage<MallEvaluation> {
  commentsCount?: Numeric
  /** The share of good reviews, such as "98%". */
  highPercent?: string
  hasPicCount?: Numeric
  highCount?: Numeric
  middleCount?: Numeric
  lowCount?: Numeric
}

export interface MallCategory {
  categoryId?: string | number
  categoryName?: string
  categoryImage?: string
  /** The address of a picture, or JSON: a list of pictures, each with its `imgUrl`. */
  mobileImage?: string
  children?: MallCategory[]
}

/** The filters for a list of goods. */
export interface MallFilters {
  categoryList?: { categoryId?: string | number; categoryName?: string }[]
  brandList?: { brandId?: string | number; brandName?: string }[]
  attributeList?: {
    attributeName?: string
    attributeValueList?: { attributeValue?: string; valueId?: string | number }[]
  }[]
}

export interface MallSearchWord {
  wordsContent?: string
  searchGoodsNum?: Numeric
}

/** A shop, as the back end sends it in lists. */
export interface MallShop {
  storeId?: string | number
  storeName?: string
  storeLogoUrl?: string
  /** 1 when the mall itself runs the shop. */
  isOwnShop?: Numeric
  followNumber?: Numeric
  orderFinishedCount?: Numeric
  shopType?: Numeric
  goodsListVOList?: MallGoods[]
}

/** A shop, as the back end sends it for the shop's own pages. */
export interface MallShopDetail extends Omit<MallGoodsStore, 'isOwnStore' | 'storeLogo'> {
  storeLogoUrl?: string
  storeBackdropUrl?: string
  /** 1 when the mall itself runs the shop. */
  isOwnShop?: Numeric
  /** "true" or true when the member follows the shop. */
  isFollow?: string | boolean
  storeNotice?: string
  companyName?: string
  address?: string
  /** The day on which the shop opened. */
  createTime?: string
  /** The kinds of goods that the shop mainly sells, with commas between them. */
  mainBusiness?: string
}

export interface ShopCategory {
  innerLabelId?: string | number
  innerLabelName?: string
  children?: ShopCategory[]
}

/** An item that a shop has just begun to sell. */
export interface NewMallGoods extends MallGoods {
  actualSales?: Numeric
  virtualSales?: Numeric
  onlineTime?: string
}

export interface MallRegion {
  regionCode?: string
  regionName?: string
  children?: MallRegion[]
}

/** Why the mall refuses a purchase: the `data` of its answer. Here, `state` is the reason, not the answer's state. */
export interface PurchaseRefusal {
  state?: Numeric
  stateValue?: string
  /** The id of the check. The app sends it with the order. */
  checkId?: string
  productList?: {
    image?: string
    goodsName?: string
    specValues?: string
    price?: Numeric
    productId?: string | number
    cartId?: string | number
    buyNum?: Numeric
  }[]
}
