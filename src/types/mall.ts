import type { Numeric } from './wire'

/** The answer to a login to the mall, or to the renewal of the mall's token. */
export interface MallTokens {
  role?: string
  access_token?: string
  refresh_token?: string
  memberId?: Numeric
}

/** The member's session with the mall. */
export interface MallUserInfo {
  memberId?: Numeric
  cardId?: Numeric
  member_access_token?: string
  member_refresh_token?: string
}

export interface MallUserCenter {
  memberId?: Numeric
  memberName?: string
  memberNickName?: string
  memberAvatar?: string
  /** 1 for a super member. Super members pay lower prices in the mall. */
  isSuper?: Numeric
}

export interface MallSetting {
  imageUrl?: string
  value?: Numeric
}

/** The mall's settings for its members. The keys are names such as `super_is_enable`. */
export type MemberConfig = Record<string, string | Numeric | undefined>

/** How much a super member saves on a purchase. */
export interface SaveAmount {
  totalAmount?: Numeric
}

export interface MallCartLine {
  cartId?: string | number
  goodsId?: string | number
  productId?: string | number
  goodsName?: string
  productImage?: string
  specValues?: string
  productPrice?: Numeric
  productStock?: Numeric
  buyNum?: Numeric
  /** 1 when selected. */
  isChecked?: Numeric
  specInfo?: string
  /** 3 when the shop has fewer pieces than the line asks for. */
  productState?: Numeric
  promotionId?: string | number
  promotionType?: Numeric
  /** The promotions from which the member can choose one for the line. */
  promotionList?: CartPromotion[]
  minBuyNum?: Numeric
  takeOffNum?: Numeric
  /** Set when `productPrice` is the lower price for super members. */
  isSupper?: Numeric | boolean
}

export interface CartPromotion {
  promotionId?: string | number
  promotionType?: Numeric
  goodsPromotionId?: string | number
  /** The app highlights the parts between "<" and ">". */
  promotionDes?: string
}

export interface MallCartStore {
  storeId?: string | number
  storeName?: string
  checkedAll?: boolean
  /** True when none of the shop's lines can be ordered, because each asks for more pieces than the shop has. */
  lackAll?: boolean
  /** True when the shop has coupons that the member can take. */
  hasCoupon?: boolean
  promotionCartGroupList?: { promotionDes?: string; cartList?: MallCartLine[] }[]
}

/** The cart of a member, or the one that the phone keeps for a guest. */
export interface MallCart {
  storeCartGroupList?: MallCartStore[]
  invalidList?: MallCartLine[]
  checkedAll?: boolean
  totalAmount?: Numeric
  /** How many lines are selected. */
  totalCheck?: Numeric
  isShowCollectBtn?: boolean
}

export interface MallAddress {
  addressId?: string | number
  memberName?: string
  dealMobile?: string
  addressAll?: string
  detailAddress?: string
  districtCode?: Numeric
  cityCode?: Numeric
  /** 1 for the default address. */
  isDefault?: Numeric
  deliver?: boolean
  latitude?: Numeric
  longitude?: Numeric
}
