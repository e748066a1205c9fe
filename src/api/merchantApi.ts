/** Endpoints for merchants, few in use. Check your import: `appApi` and `shopApi` have others of the same names. */
import type {
  BalanceBanner,
  CouponWriteOff,
  FoodOrderRecord,
  MerchantShop,
  Numeric,
  PageResult,
  ShopBanner,
  WriteOffSales,
} from '@/types'
import { get, post } from './endpoint'

export const getResourceListByUserPhoneAndCardId = get('/cooUser/getResourceListByUserPhoneAndCardId')
export const getUserPageBySysIdent = get('/cooUser/getUserPageBySysIdent')
export const getRoleListBySysIdentAndUser = get('/cooUser/getRoleListBySysIdentAndUser')
export const login = post('/cooUser/login')
export const deleteUserAuth = post('/cooUser/deleteUserAuth')
/**
 * `inser` stands in both the name and the path, as do `Calssification` and `mergeClassIfication`
 * below. The path has to match the route of the back end letter for letter, so a change of
 * spelling here may touch the name and its imports, but not the string.
 */
export const inserOrUpdateUserAuth = post('/cooUser/inserOrUpdateUserAuth')

export const getHomeClass = get('/home/getHomeClass')
/**
 * One call brings the banners for two places, `bottomOfBalance` and `topOfMall`. Both lists are
 * optional in the type, so a caller has to allow for either one being absent, not just empty.
 */
export const getHomeBanner = get<{ bottomOfBalance?: BalanceBanner[]; topOfMall?: ShopBanner[] }>('/home/getHomeBanner')
export const getStationList = get('/home/getStationList')
/**
 * The shops come wrapped in a `PageResult`, so callers read them from the page and not from the
 * answer's data directly.
 */
export const getHomeShopPage = get<PageResult<MerchantShop>>('/home/getHomeShopPage')
export const getHomeInfo = get('/home/getHomeInfo')

export const getShopList = get('/shop/getShopList')
export const getShopDetails = get('/shop/getShopDetails')
export const getShopCalssification = get('/shop/getShopCalssification')
export const getCommentPage = get('/shop/getCommentPage')
export const getShopCommodity = get('/shop/getShopCommodity')
export const getMerchantShopCommodity = get('/shop/getMerchantShopCommodity')
export const getShopDeliveryConfigDetails = get('/shop/getShopDeliveryConfigDetails')
export const storeListing = post('/shop/storeListing')
export const adjustingBusinessHours = post('/shop/adjustingBusinessHours')
export const updateShopDelivery = post('/shop/updateShopDelivery')
export const checkUserIsContainShopAuth = post('/shop/checkUserIsContainShopAuth')

export const getClassificationPage = get('/classification/getClassificationPage')
export const getClassificationList = get('/classification/getClassificationList')
export const deleteClassification = post('/classification/deleteClassification')
export const saveOrUpdateClassification = post('/classification/saveOrUpdateClassification')
export const mergeClassIfication = post('/classification/mergeClassIfication')

export const getCommodityDetails = get('/commodity/getCommodityDetails')
export const getCommodityPageCount = get('/commodity/getCommodityPageCount')
export const batchUpdateInventory = post('/commodity/batchUpdateInventory')
export const updateCommodityClass = post('/commodity/updateCommodityClass')
export const updateCommodityStatus = post('/commodity/updateCommodityStatus')
export const saveOrUpdateShopCommodity = post('/commodity/saveOrUpdateShopCommodity')
export const commodityPriceAdjustment = post('/commodity/commodityPriceAdjustment')

export const getMerchantOrderPage = get('/order/getMerchantOrderPage')
/**
 * Here the name and the path differ: the request goes to `/order/getOrderPage`. The `getOrderPage`
 * of `mealCardApi` asks `/shop/getOrderPage`, which is another route, so the two can't replace
 * each other.
 */
export const getPeripherydetailOrderPage = get('/order/getOrderPage')
export const getOrderDetails = get('/order/getOrderDetails')
export const getOrderDetailsByType = get('/order/getOrderDetailsByType')
export const sendOutGoods = get('/order/sendOutGoods')
export const getRefundPage = get('/order/getRefundPage')
export const getRefundDetails = get('/order/getRefundDetails')
export const getAllDeliveryCompany = get('/order/getAllDeliveryCompany')
export const cancelOrder = get('/order/cancelOrder')
/**
 * From here to the end of this group the endpoints use `post`, including those whose names begin
 * with `get`. The name therefore doesn't tell which helper an endpoint needs; keep the one that
 * stands in its declaration.
 */
export const getOrderCommodityList = post('/order/getOrderCommodityList')
export const applyForOrderRefund = post('/order/applyForOrderRefund')
export const auditOrderRefund = post('/order/auditOrderRefund')
export const virtualInventoryLock = post('/order/virtualInventoryLock')
export const placeAnOrder = post('/order/placeAnOrder')
export const getDefaultPromotion = post('/order/getDefaultPromotion')
export const getCouponDiscount = post('/order/getCouponDiscount')
export const getOtherExpenses = post('/order/getOtherExpenses')

export const getProperty = get('/count/getProperty')
export const getDataOverview = get('/count/getDataOverview')
export const getShopMoneyRanking = get('/count/getShopMoneyRanking')
export const getShopCommodityRanking = get('/count/getShopCommodityRanking')

export const getCouponPage = get('/cooCoupon/getCouponPage')
export const getCouponByCouponNum = get('/cooCoupon/getCouponByCouponNum')
/**
 * The path ends in just `updateStatus`; only its `/cooCoupon/` part and the exported name say that
 * it concerns coupons.
 */
export const updateCouponStatus = post('/cooCoupon/updateStatus')
export const confirmWriteOff = post('/cooCoupon/confirmWriteOff')
/**
 * The two look-ups of use records are posted, while the coupon look-ups at the head of this group
 * use `get`.
 */
export const getUseRecordPage = post('/cooCoupon/getUseRecordPage')
export const getUseRecordDetails = post('/cooCoupon/getUseRecordDetails')

export const getOrderPayStatus = get('/cooPay/getOrderPayStatus')
export const pay = post('/cooPay/pay')

export const getMiniProgramsActivityByCondition = post('/miniProgramsActivity/getMiniProgramsActivityByCondition')

/**
 * The path ends in `addressOcr`, and no other endpoint here shares its first part, so a search for
 * the exported name won't lead to the route.
 */
export const resolveAddress = get('/appOnlineDistributionOrder/addressOcr')

/**
 * The three endpoints under `/do/writeOff/` are the only ones here with a second argument. It is
 * fixed in the declaration, so callers needn't know of it, but a copy of one of these lines
 * without `'lz'` would declare a different call.
 */
export const getOrderWriteOffPage = get<PageResult<FoodOrderRecord>>('/do/writeOff/getOrderWriteOffPage', 'lz')
export const getCouponWriteOffPage = get<PageResult<CouponWriteOff>>('/do/writeOff/getCouponWriteOffPage', 'lz')
/**
 * Unlike the two before it, this gives a single `WriteOffSales` and no page, so code that reads
 * records from a `PageResult` can't be reused for it.
 */
export const getStoreWriteOffSale = get<WriteOffSales>('/do/writeOff/getStoreWriteOffSale', 'lz')

/**
 * `mealCardApi` has paths under `/user/` as well, but the ones for addresses are all here.
 */
export const getMemberAddressList = get('/user/getMemberAddressList')
export const getMemberAddressById = get('/user/getMemberAddressById')
export const saveOrUpdateAddress = post('/user/saveOrUpdateAddress')
export const setMemberDefaultAddress = post('/user/setMemberDefaultAddress')
export const deleteMemberAddress = post('/user/deleteMemberAddress')

export const getCouponCardBagUserPromotionList = post('/promotion/getCouponCardBagUserPromotionList')

export const couponCardBagPromotionPay = post('/couponCardBagPromotion/couponCardBagPromotionPay')

/**
 * `payStatus` is optional and `Numeric`, so a caller should tell a missing status from a real one
 * before comparing it. `getOrderPayStatus` above asks a different route,
 * `/cooPay/getOrderPayStatus`, and uses `get`.
 */
export const getCouponBgeOrderPayStatus = post<{ payStatus?: Numeric }>('/coupon/getCouponBgeOrderPayStatus')
