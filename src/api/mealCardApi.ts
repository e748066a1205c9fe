/** Endpoints for meal cards, few in use. Check your import: `appApi` and `shopApi` have others of the same names. */
import type { MealCardMember, ShopCoupon } from '@/types'
import { get, post } from './endpoint'

/**
 * The type argument describes the answer for callers; an endpoint declared without one, like the
 * next two, leaves its answer at the default type of `get`.
 */
export const getMemberInfo = get<MealCardMember>('/user/memberInfo')
export const getMspCardCode = get('/user/getMspCardCode')
export const getConsumeRecordPage = get('/user/getConsumeRecordPage')

export const getConfiguration = get('/login/getConfiguration')
/**
 * The path says `xcxLogin`, so search for that, not for the exported name, when following this
 * call to the back end.
 */
export const wxLogin = get('/login/xcxLogin')
export const loginOut = post('/login/loginOut')

/**
 * From here on many `get…` names stand for `find…` paths, but not all: `getStoreList` has `get` in
 * both. Copy a path from its declaration and never derive it from the name.
 */
export const getBannerList = get('/homePage/findBannerList')
export const getFunctionList = get('/homePage/findFunctionList')
export const getStoreList = get('/homePage/getStoreList')

export const getGoodsCategoryToList = get('/shop/findGoodsCategoryToList')
export const getPageComment = get('/shop/findPageComment')
export const getCommentTag = get('/shop/findCommentTag')
export const addOrUpdateComment = get('/shop/addOrUpdateComment')
export const getCommentTagCount = get('/shop/findCommentTagCount')
export const getGoodsRecommendList = get('/shop/getGoodsRecommendList')
export const toTrade = get('/shop/toTrade')
export const createOrder = get('/shop/createOrder')
export const payByCard = get('/shop/payByCard')
export const updateTakeStatus = get('/shop/updateTakeStatus')
export const getCouponByShopIdAndCardId = get('/shop/findCouponByShopIdAndCardId')
export const receiveByShop = get('/shop/receiveByShop')
export const getNoCouponListByCardIdAndShopId = get<ShopCoupon[]>('/shop/findNoCouponListByCardIdAndShopId')
/**
 * Typed as a list of coupons although the name reads like a yes-or-no question. Testing the list
 * itself for truth tells nothing, as an empty array is truthy, too.
 */
export const couponsAreSortedOptimally = get<ShopCoupon[]>('/shop/couponsAreSortedOptimally')
export const getCouponListByCardId = get('/shop/findCouponListByCardId')
export const scanCodeToGetStore = get('/shop/scanCodeToGetStore')
export const appCreateOrderNoGoods = get('/shop/appCreateOrderNoGoods')
export const getOrderPage = get('/shop/getOrderPage')
export const getOrderInfo = get('/shop/findOrderInfo')
