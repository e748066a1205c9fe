/*
 * Turns paths of the shop's back end into typed functions for the rest of the app. Apart from
 * `initUserPhoneNumber`, each is made by `get` or `post` from a path and the base `'shop'`. The
 * first type argument names the answer and the second, where given, the fields of the request.
 * Orders fall into two families with paths of their own, one for pickup and one for delivery, so a
 * caller has to know the kind of an order before it pays or cancels it.
 */
import { backendOrigin } from '@/settings'
import type {
  ApiResponse,
  FlashGoods,
  FoundAddress,
  GoodsClass,
  InvoicableOrder,
  PageResult,
  PointsCoupon,
  PointsCouponOffer,
  PointsGoods,
  PointsMember,
  PointsOrder,
  PointsParcel,
  PointsRefund,
  PointsShop,
  PointsStore,
  RankedGoods,
  RegistrationForm,
  ShopAddress,
} from '@/types'
import { bases, receive } from './client'
import { brief, type Fields, get, post } from './endpoint'

/**
 * The type arguments exist only for the compiler. Nothing at run time compares them with the
 * answer, so a change at the back end doesn't show up as a type error.
 */
export const homeListByActivityPage = get<PageResult<PointsGoods>>('/appGoods/homeListByActivityPage', 'shop')
/**
 * Both `background` and `img` may be missing, so a page has to manage without a picture.
 */
export const getHomeBanner = get<{ background?: { img?: string } }>('/appGoods/getHomeBanner', 'shop')
export const getHomeClass = get<GoodsClass[]>('/appGoods/getHomeClass', 'shop')
export const getMarketingClassificationCom = get<PageResult<PointsGoods>>(
  '/appGoods/getMarketingClassificationCom',
  'shop',
)
export const getKaufhofClass = get<GoodsClass[]>('/appGoods/getKaufhofClass', 'shop')
export const getKaufhofPage = get<PageResult<PointsGoods>>('/appGoods/getKaufhofPage', 'shop')
/**
 * Gives a plain array and not a `PageResult`, so no number of pages tells whether further rows
 * exist.
 */
export const getNewCommodityList = post<RankedGoods[]>('/appGoods/getNewCommodityList', 'shop')
export const getSalesCommodityList = post<RankedGoods[]>('/appGoods/getSalesCommodityList', 'shop')
export const getProductInfo = get<PointsGoods>('/appGoods/selectShopInfo', 'shop')
export const getCouponCom = get<PageResult<PointsGoods>>('/appGoods/getCouponCom', 'shop')
export const getCommodityCoupons = get<PointsCouponOffer[]>('/appGoods/getCommodityCoupons', 'shop')
export const getAppStoreSeckillCommodityList = post<FlashGoods[]>(
  '/appSeckillCommodity/getAppStoreSeckillCommodityList',
  'shop',
)

export const decrypt = post<string>('/appUser/decrypt', 'shop')
export const getMemberInfo = get<PointsMember>('/appLogin/getUserInfo', 'shop')
/**
 * Logs in with a code from WeChat. A member without an account at the shop is refused with code 5054. That answer holds
 * the `token` and the `openid` with which `initUserPhoneNumber` opens an account.
 */
export const wxLogin = get<string, Fields<'code'>, { openid?: string }>('/appLogin/xcxlogin', 'shop')
export const getLoginInitConfig = get<RegistrationForm>('/appLogin/getLoginInitConfig', 'shop')

/**
 * Opens an account with the shop and gives the token of its session. Doesn't use `post`, which would add a `shopId`: a
 * registration has no shop yet.
 */
export async function initUserPhoneNumber(
  token: string,
  registration: { data: string; iv: string; openid: string; userInfo: string },
): Promise<string> {
  // The cast checks nothing. It admits `undefined`, which is why the next step reads `answer` with
  // `?.`.
  const answer = (await receive({
    url: `${backendOrigin}${bases.shop}/appLogin/initUserPhoneNumber`,
    method: 'POST',
    header: { 'content-type': 'application/json', token },
    data: registration,
  })) as ApiResponse<{ token?: string }> | undefined
  // An answer without a token counts as a failure even if it reports success: `{ success: true,
  // data: {} }` throws too. What is thrown is a plain object and not an `Error`, and its `msg` is
  // undefined if no answer came.
  if (!answer?.success || !answer.data?.token) throw { msg: answer?.msg }
  return answer.data.token
}

/**
 * `null` is a regular answer here, so check for it before reading the shop.
 */
export const getFatherShop = get<PointsShop | null>('/appLogin/getFatherShop', 'shop')
/** Gives a list of the nearest stores or, with `page` and `limit`, one page of all stores. */
export const getShopList = get<PointsStore[] | PageResult<PointsStore>>('/appLogin/nearShopList', 'shop')

export const getInvoiceOrderShop = get<InvoicableOrder[]>('/appOnlineDistributionOrder/getInvoiceOrder', 'shop')

/**
 * Both ways of paying share these fields, so a change here affects pickup and delivery alike.
 */
type OrderPayment = Fields<'id' | 'orderNumber' | 'tableTime' | 'shopId' | 'payType' | 'isLoading'>
/**
 * Cancelling takes the order's number together with its `tableTime`, so keep both from the order
 * that was loaded.
 */
type OrderKey = Fields<'orderNumber' | 'tableTime'>

/** Orders that members pick up. */
export const getAppOfflineOrder = get<PageResult<PointsOrder>>('/appOfflineOrder/get', 'shop')
export const appOfflineOrderInfo = get<PointsOrder>('/appOfflineOrder/info', 'shop')
/**
 * Pays a pickup order in spite of `Online` in the name, as the path shows. The same goes for
 * `cancelOnlineTakeOrder`.
 */
export const payOnlineOrder = post<string, OrderPayment>('/appOfflineOrder/pay', 'shop', brief)
export const cancelOnlineTakeOrder = post<unknown, OrderKey>('/appOfflineOrder/cancel', 'shop', brief)

/** Orders that a courier brings. */
export const getDeliverOrder = get<PageResult<PointsOrder>>('/appOnlineDistributionOrder/get', 'shop')
export const getDeliverOrderInfo = get<PointsOrder>('/appOnlineDistributionOrder/info', 'shop')
export const payDistributionOrder = post<string, OrderPayment>('/appOnlineDistributionOrder/pay', 'shop', brief)
export const cancelDeliverOrder = post<unknown, OrderKey>('/appOnlineDistributionOrder/cancel', 'shop', brief)
/**
 * Names the order by `id`, whereas cancelling it takes `orderNumber`.
 */
export const offlineOrderReceiveOk = post<unknown, Fields<'id' | 'tableTime'>>(
  '/appOnlineDistributionOrder/receiveOk',
  'shop',
)
export const getDeliveryInfo = get<PointsParcel>('/appOnlineDistributionOrder/deliveryInfo', 'shop')
/** Asks the shop to deliver an order to another address. */
export const updateOnlineDistribautionOrderAddress = post<
  unknown,
  Fields<'orderNumber' | 'tableTime' | 'addressId' | 'isLoading'>
>('/appDistributionAddressUpdateRecord/add', 'shop')

/**
 * Refunds have a single path for applying, unlike payments, and the form has a field for the
 * `orderType`.
 */
type RefundForm = Fields<
  | 'orderNumber'
  | 'orderType'
  | 'refundReason'
  | 'refundReasonOther'
  | 'refundAmount'
  | 'refundIntegrate'
  | 'refundDesc'
  | 'linkPhone'
  | 'refundFiles'
>
export const applyRefundOrder = post<unknown, RefundForm>('/appRefundOrderRecord/apply', 'shop')
/**
 * Rows of this list are typed as orders, while `refundOrderDetail` gives a `PointsRefund`. Code
 * for one doesn't fit the other.
 */
export const refundOrderList = get<PageResult<PointsOrder>>('/appRefundOrderRecord/list', 'shop')
export const refundOrderDetail = get<PointsRefund>('/appRefundOrderRecord/detail', 'shop')
/**
 * Withdraws the request for a refund, not the order itself, though it takes the same key as the
 * calls that cancel orders.
 */
export const cancelRefundOrder = post<unknown, OrderKey>('/appRefundOrderRecord/cancel', 'shop')

export const getAddressList = get<ShopAddress[]>('/appAddress/selectList', 'shop')
export const getAddress = get<ShopAddress>('/appAddress/getAddress', 'shop')
/**
 * Has no `id`, since a new address has none yet. `editAddress` adds it to the same fields.
 */
type AddressForm = Fields<'name' | 'phone' | 'region' | 'regionCode' | 'address' | 'status'>
export const addAddress = post<unknown, AddressForm>('/appAddress/add', 'shop')
export const editAddress = post<unknown, AddressForm & Fields<'id'>>('/appAddress/edit', 'shop')
export const deleteAddress = post<unknown, Fields<'id'>>('/appAddress/delete', 'shop')
/**
 * Takes just `id` and `status`, so the default can change without sending the whole form.
 */
export const updateDefaultAddress = post<unknown, Fields<'id' | 'status'>>('/appAddress/updateDefaultAddress', 'shop')
/** Finds name, phone and address in a text. */
export const resolveAddress = get<FoundAddress[]>('/appOnlineDistributionOrder/addressOcr', 'shop')

export const getCouponInfo = get<PageResult<PointsCoupon>>('/appUser/couponInfo', 'shop')
export const userReceiveCoupon = post<unknown, Fields<'couponId' | 'num'>>('/appCoupon/userReceiveCoupon', 'shop')
/** A coupon of the member's with its code. */
export const getCouponMes = get<PointsCoupon>('/appCoupon/getCouponMes', 'shop')
