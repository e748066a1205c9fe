import type {
  Courier,
  MallAddress,
  Numeric,
  PiecesToReturn,
  PointsCoupon,
  PointsStore,
  RefundCount,
  ServiceAreaRecord,
  ShopCoupon,
} from '@/types'
import type { Route } from './pages'

/** The parameters that each page reads from its query. Their values are always strings. */
export interface PageQueries {
  'pages/map/appMap': 'type' | 'navgation'
  'pages/membercode/index': 'tab'
  'pages/redirect/index': 'path' | 'page' | 'token' | 'appid'
  'pages/location/open': 'lat' | 'lng' | 'name' | 'address'
  'pages/transition/index': 'q'
  'pagesLz/transition/index': 'q'
  'pagesExtras/login/privacyApp': 'path'
  'pagesExtras/loginwechat/index': 'key' | 'redirectPath'
  'pagesExtras/loginweb/index': 'codeid'
  'pagesShop/webview/index': 'url'
  'pagesLz/search/index': 'keyword'
  'pagesLz/search/middle': 'keyword'
  'pagesLz/servicearea/serviceareaList': 'type' | 'isDriver' | 'gotype'
  'pagesLz/servicearea/collection': 'type' | 'gotype' | 'keyword'
  'pagesLz/servicearea/chargingList': 'keyword'
  'pagesLz/servicearea/search': 'type' | 'isDriver' | 'gotype' | 'source' | 'keyword'
  'pagesLz/servicearea/chargingStationDetail': 'serviceId' | 'name'
  'pagesLz/chargingQrCode/lixiang': 'code'
  'pagesExtras/station/detail': 'id'
  'pagesExtras/station/comments': 'id'
  'pagesLz/servicearea/detail': 'code'
  'pagesLz/servicearea/driversHomeDetails': 'code'
  'pagesLz/servicearea/nursingRoomDetails': 'code'
  'pagesLz/servicearea/showerRoomDetails': 'code'
  'pagesLz/info/index': 'code'
  'pagesLz/address/add': 'id'
  'pagesLz/mine/car': 'id'
  'pagesMember/change/index': 'ident'
  'pagesMember/change/infoErr': 'ident'
  'pagesMember/abnormal/index': 'type'
  'pagesLz/map/appMap': 'type' | 'sidebarType'
  'pagesLz/servicearea/map': 'type' | 'url'
  'pagesLz/servicearea/mapApp': 'type' | 'url'
  'pagesExtras/map/search': 'keyword'
  'pagesExtras/map/searchresult': 'keyword'
  'pagesExtras/map/searchresultApp': 'keyword'
  'pagesLz/applysettlement/approval': 'applyStatus' | 'applyTime'
  'pagesLz/order/index': 'orderType' | 'type' | 'state'
  'pagesLz/order/detail': 'orderno' | 'reservation'
  'pagesLz/order/confirm': 'orderno' | 'payType' | 'appToken'
  'pagesLz/order/paidDetail': 'orderno' | 'type'
  'pagesLz/member/index': 'type'
  'pagesLz/giftCard/index': 'tab' | 'currentTab'
  'pagesLz/giftCard/mallDetail': 'id'
  'pagesLz/giftCard/appPay':
    'giftCardId' | 'buyCount' | 'count' | 'totalMoney' | 'type' | 'appToken' | 'pointsPrice' | 'orderNo' | 'orderno'
  'pagesLz/giftCard/detail': 'giftRecordId' | 'currentTab'
  'pagesLz/giftCard/sendRecord': 'giftCardId'
  'pagesLz/giftCard/consumeRecord': 'userGiftCardId'
  'pagesShop/menu/index': 'id' | 'type' | 'storeTableId' | 'businessStatus'
  /** `storeId`: the ids of the meal's stores. Without them, the page could show a remark written for another store. */
  'pagesShop/menu/pay': 'type' | 'storeId'
  'pagesShop/servicearea/reservation': 'storeId'
  'pagesShop/periphery/detail': 'id' | 'storeTableId'
  'pagesShop/periphery/merchantdetail': 'id'
  'pagesShop/periphery/list': 'id' | 'internalWalletStaffPrice'
  'pagesShop/servicearea/orderDetail': 'orderno'
  'pagesShop/menu/success': 'data'
  'pagesMember/payCoupon/CardHolderDetail': 'id'
  'pagesShop/menu/coupon': 'id' | 'storeId' | 'price'
  'pagesShop/menu/storedetails': 'data'
  'pagesShop/payment/apppay': 'orderno' | 'appToken' | 'payType'
  'pagesShop/servicearea/shopDetail': 'goodsId' | 'code' | 'storeId'
  'pagesMember/paidment/detail': 'orderno'
  'pagesInvoice/index': 'orderno' | 'isShop'
  'pagesInvoice/addinvoice': 'orders' | 'ids' | 'orderno' | 'ishistory' | 'start' | 'end' | 'urlNo'
  'pagesInvoice/success': 'id' | 'urlNo'
  'pagesInvoice/detail': 'id' | 'isHistory' | 'urlNo'
  'pagesInvoice/invoiceDetail': 'id'
  'pagesInvoice/addtitle': 'id' | 'type'
  'pagesPayment/receivePayment/index': 'channetOrderNo' | 'payType' | 'stationId'
  'pagesExtras/codepay/index': 'channetOrderNo' | 'payType'
  'pagesPayment/quick/success': 'orderno'
  'pagesPayment/order/index': 'status' | 'oilType'
  'pagesPayment/order/detail': 'orderno' | 'isHistory'
  'pagesPayment/order/evaluateinfo': 'orderno'
  /** The id of the lottery is in `activityid` or `id` or, if the link comes from a printed code, in `scene`. */
  'pagesActivities/lattice/index': 'activityid' | 'id' | 'scene'
  'pagesActivities/activities/turntable': 'activityid'
  'pagesActivities/activities/blindbox': 'activityid'
  'pagesActivities/activities/scratch': 'activityid' | 'scene'
  'pagesActivities/activities/sudoku': 'activityid' | 'scene'
  'pagesActivities/lattice/record': 'activityid'
  /** `data` is the prize that the member has won, as JSON. */
  'pagesActivities/activities/info': 'data'
  'pagesMember/distribution/index': 'id'
  'pagesMember/distribution/activity': 'id' | 'invitationCode'
  'pagesMember/distribution/invite': 'id'
  'pagesMember/invite/record': 'id'
  'pagesMember/invite/receive': 'userid' | 'recordid' | 'id'
  'pagesActivities/groupBooking/openDetail': 'groupid' | 'ruleid'
  'pagesActivities/groupBooking/invite': 'teamid' | 'groupid' | 'ruleid'
  'pagesActivities/groupBooking/joinDetail': 'teamid' | 'groupid' | 'ruleid'
  'pagesActivities/cutPrice/invite': 'bargainid' | 'orderid' | 'recordid' | 'iscut'
  'pagesActivities/cutPrice/help': 'recordid'
  'pagesPayment/recharge/handle': 'accountid' | 'money'
  'pagesPayment/gsrecharge/index': 'accountid'
  'pagesMerchant/verify/verifyRecord': 'storeId'
  'pagesMerchant/dataanalysis/index': 'storeId'
  'pagesMerchant/order/index': 'storeId' | 'status'
  'pagesMerchant/order/detail': 'orderno'
  'pagesMerchant/order/success': 'orderno'
  'pagesMember/coupon/detail': 'ucid'
  'pagesMember/coupon/shopDetail': 'ucid' | 'isService'
  'pagesMember/coupon/givento': 'ucid' | 'username' | 'userid' | 'type'
  'pagesMember/gift/writeoff': 'ucid' | 'type'
  'pagesMember/writeoff/index': 'stationid'
  'pagesMember/pointsmall/detail': 'id'
  'pagesActivities/rollLink/index': 'id'
  'pagesLz/coupon/list': 'type'
  'pagesShop/product/couponList': 'couponId'
  'pagesShop/home/list': 'classId'
  'pagesShop/home/searchList': 'classId' | 'keyword'
  'pagesShop/product/detail': 'id' | 'promotionId' | 'classId'
  'pagesShop/product/evaluate': 'storeId' | 'id'
  /** `scene` comes from the printed code of a store, and holds the encrypted `shopId`. */
  'pagesShop/store/index': 'shopId' | 'scene'
  'pagesShop/store/list': 'storeId'
  'pagesShop/trolley/index': 'storeId'
  /** `source`: 3 for goods chosen on another page, 4 for the flash sale; missing for an order from the cart. */
  'pagesShop/order/confirm': 'storeId' | 'uniqueId' | 'source' | 'seckillId'
  'pagesShop/order/list': 'type' | 'orderType'
  /** `params` is JSON with the id, the type, the number and the `tableTime` of the order. */
  'pagesShop/order/detail': 'params'
  'pagesShop/logistics/index': 'orderNumber' | 'tableTime'
  'pagesShop/payment/success': 'orderType'
  /** `item` is the order that the member tried to pay, as JSON. */
  'pagesShop/payment/failure': 'item' | 'orderType' | 'type' | 'msg'
  'pagesShop/refund/index': 'params'
  'pagesShop/refund/record': 'orderNumber'
  'pagesShop/address/create': 'id'
  'pagesShop/address/update': 'orderNumber' | 'tableTime'
  'pagesShop/coupons/selectCoupon': 'couponId'
  'pagesMall/view/product/list':
    | 'keyword'
    | 'categoryId'
    | 'source'
    | 'storeId'
    | 'goodsIds'
    | 'brandId'
    | 'storeInnerLabelId'
    | 'lowPrice'
    | 'couponId'
  /** `u`: the member who has shared the product. A printed code holds `productId`, `goodsId` and `u` in `scene`. */
  'pagesMall/view/product/detail': 'productId' | 'goodsId' | 'scene' | 'u' | 'videoId'
  'pagesMall/view/product/evaluation': 'productId'
  'pagesMall/view/category/category': 'categoryId'
  'pagesMall/view/search/search': 'source' | 'key'
  /**
   * The shop's id is in `vid` or, if the link comes from a printed code, in `scene`. If `type` is "preview", `id` says
   * which design of the shop's home page to show.
   */
  'pagesMall/view/store/shopHomePage': 'vid' | 'scene' | 'id' | 'type' | 'good_list'
  'pagesMall/view/store/storeIntroduction': 'vid'
  'pagesMall/view/store/productSearch': 'vid' | 'searchVal' | 'storeInnerLabelId'
  'pagesMall/view/chat/detail': 'vid'
  /**
   * `ifcart`: 1 to order the goods that are ticked in the cart. `cartIds`: the ids of their lines in the cart. Without
   * them, the page could show a remark written for other goods. `orderSn`: an order whose deposit is paid and whose
   * balance is due or, with the type "place", an order that somebody else has put together for the member.
   */
  'pagesMall/view/order/confirmOrder':
    | 'productId'
    | 'numbers'
    | 'ifcart'
    | 'cartIds'
    | 'isVG'
    | 'orderType'
    | 'orderSn'
    | 'type'
    | 'storeId'
    | 'isAloneBuy'
    | 'spellTeamId'
    | 'goodsId'
  /** `payMethodType` says where the member comes from: "create" right after ordering, "orderList" or "orderDetail". */
  'pagesMall/view/order/pay': 'paySn' | 'payMethodType'
  'pagesMall/view/order/tradeSuccess': 'orderSn' | 'sourceType'
  /** With the type "place", `orderSn` is an order that somebody else has put together for the member. */
  'pagesMall/view/order/detail': 'orderSn' | 'type'
  'pagesMall/view/logistics/lookLogistics': 'orderSn' | 'deliverId' | 'afsSn' | 'type'
  'pagesMall/view/order/publishEvaluation': 'orderSn' | 'sourceType'
  'pagesMall/view/refund/selectService': 'orderSn' | 'orderProductId' | 'sourceType'
  /** `serviceType` is 0 for a refund alone, 1 when the goods go back too. */
  'pagesMall/view/refund/applyRefund': 'orderSn' | 'orderProductId' | 'sourceType' | 'serviceType'
  /** `batchGoods` holds the order lines chosen so far and how many pieces of each, as JSON. */
  'pagesMall/view/refund/batchSel': 'orderSn' | 'orderProductId' | 'afsState' | 'batchGoods'
  'pagesMall/view/refund/refundDetail': 'afsSn' | 'sourceType' | 'orderState'
  /** `state` is 2 for an exchange. */
  'pagesMall/view/refund/progressDetail': 'afsSn' | 'state'
  /** `state` is the index of the tab to open: 0 refunds without a return, 1 refunds with a return. */
  'pagesMall/view/refund/returnAndRefundList': 'state'
  'pagesMall/view/logistics/logisticsBill': 'afsSn'
  'pagesMall/view/address/list': 'source' | 'sourceId' | 'orderSn' | 'sourceOrderAddress'
  /** `invoiceId` and `content` describe the invoice that the member has already chosen for this order, if any. */
  'pagesMall/view/invoice/myInvoice': 'isVatInvoice' | 'invoiceId' | 'content'
  'pagesMall/view/topic/index': 'id' | 'type' | 'homeType'
}

/** The answers that pages give when another page has opened them with `ask` or `useAsk`. */
interface PageResults {
  'pagesLz/servicearea/serviceareaList': ServiceAreaRecord
  'pagesLz/servicearea/collection': ServiceAreaRecord
  /** The id of the changed address; missing for a new one. */
  'pagesLz/address/add': { id?: string }
  'pagesShop/menu/coupon': ShopCoupon
  'pagesShop/menu/storedetails': string
  'pagesShop/store/list': PointsStore
  /** Without `coupon` if the member wants to order without one. */
  'pagesShop/coupons/selectCoupon': { coupon?: PointsCoupon }
  /** True if the clerk wants to check the next code. */
  'pagesMerchant/verify/success': true
  /** The word to search for; empty if the member has cleared it. */
  'pagesMall/view/search/search': string
  'pagesMall/view/product/list': string
  'pagesMall/view/address/list': MallAddress
  'pagesMall/view/refund/batchSel': { batchGoods: PiecesToReturn[]; count: RefundCount }
  'pagesMall/view/logistics/logisticsCompany': Courier
  /** Without `invoice` if the member wants none. */
  'pagesMall/view/invoice/myInvoice': { invoice?: InvoiceChoice }
}

/** The invoice that a member has chosen for an order: for whom it is, and what it lists. */
export interface InvoiceChoice {
  invoiceId: string | number
  title: string
  /** What the invoice lists: 1 the goods, 2 their categories. */
  content: 1 | 2
}

/** The query of a page, with values of the given type. A page that isn't in `PageQueries` takes no parameters. */
type Named<R extends Route, Value> = R extends keyof PageQueries
  ? { [Key in PageQueries[R]]?: Value }
  : Record<string, never>

/** A query as a page reads it. Any value may be missing, as in an address typed by hand. Without a route: any query. */
export type Query<R extends Route | undefined = undefined> = R extends Route
  ? Named<R, string>
  : Partial<Record<string, string>>

/** A query as a page gives it to another one. */
export type QueryValues<R extends Route | undefined = undefined> = R extends Route
  ? Named<R, string | number | boolean | Numeric | null>
  : Partial<Record<string, string | number | boolean | Numeric | null>>

export type Result<R extends Route> = R extends keyof PageResults ? PageResults[R] : unknown
