/*
 * Declares the calls to the mall as ready-made functions, which send nothing until a screen calls
 * them. The first type argument of get or post describes the data in the answer, the second the
 * fields to send, and the path is relative to the mall's base address. An answer arrives whole,
 * with state beside data, and a refusal arrives in the same way, so a caller has to look at state
 * before it uses data. Values pass from one call to the next: submitting an order gives a paySn,
 * for instance, which the payment calls then need.
 */
import type {
  AfterSale,
  AfterSaleLine,
  AfterSaleStart,
  AfterSaleSummary,
  Courier,
  MallCardCode,
  MallOrderDetail,
  MallReason,
  OrderTimeOption,
  ParcelTrace,
  RefundCount,
  UnsentGoods,
  ChatContact,
  NoticeKind,
  OwnOrder,
  SeenGoods,
  ShopMessage,
  ShopQuestion,
  CheckoutPreview,
  MallCart,
  MallInvoiceTitle,
  MallOrderSummary,
  MallPayInfo,
  MallPayment,
  PreparedOrder,
  CouponOffers,
  MallShopDetail,
  NewMallGoods,
  OfferedCoupon,
  ShopCategory,
  MallStoreCoupon,
  BuyStep,
  DecoPage,
  MallAddress,
  MallCategory,
  MallCoupon,
  MallEvaluations,
  MallFilters,
  MallGoods,
  MallGoodsDetails,
  MallGoodsState,
  MallPage,
  MallProductInfo,
  MallRegion,
  MallSearchWord,
  MallSetting,
  MallShop,
  MallTokens,
  MallUserCenter,
  Numeric,
  PriceActivity,
  PriceActivityGoods,
  PurchaseRefusal,
  SaveAmount,
} from '@/types'
import { brief, type Fields } from './endpoint'
import { get, post } from './mallEndpoint'

/**
 * The token in the type is an optional field of the login form. It has nothing to do with the
 * session's token, which withoutToken keeps out of the headers so that an ended session can't get
 * in the way of a new login. The answer has the tokens that memberLogin of the store takes.
 */
export const logInToMall = post<MallTokens, Fields<never, 'token'>>('v3/member/front/login/tuqi/login', {
  withoutToken: true,
})

export const getMallMember = get<MallUserCenter>('v3/member/front/member/memberInfo')
export const getMallMemberInfo = get<MallUserCenter>('v3/member/front/member/getInfo')
/** Gives the requested settings in the order of the request, with undefined for each one that isn't set. */
export const getMemberSettings = get<(MallSetting | undefined)[]>('v3/member/front/memberSetting/getSettingList', {
  keepsPlaces: true,
})

export const getCartCount = get<Numeric>('v3/business/front/cart/cartNum')

/** For changes sent one after another, such as those of a cart: a lost answer mustn't hold up the next for long. */
const inTurn = { timeout: 10_000 }

/**
 * The type promises nothing about the answer, unlike that of checkCartLines, so a screen that
 * shows the cart has to call getMallCart after this.
 */
export const addToMallCart = post<unknown, Fields<'productId' | 'number'>>('v3/business/front/cart/add', inTurn)
export const getMallCart = get<MallCart>('v3/business/front/cart/cartList')
// These changes answer with the changed cart.
export const checkCartLines = post<MallCart, Fields<'cartIds' | 'checked'>>(
  'v3/business/front/cart/checkedCarts',
  inTurn,
)
/**
 * Takes a single cartId, while checkCartLines, keepCartLines and deleteCartLines take cartIds.
 */
export const changeCartCount = post<MallCart, Fields<'cartId' | 'number'>>('v3/business/front/cart/changeNum', inTurn)
export const changeCartPromotion = post<
  MallCart,
  Fields<'cartId' | 'promotionDescription' | 'promotionId' | 'promotionType'>
>('v3/business/front/cart/changePromotion')
export const keepCartLines = post<MallCart, Fields<'cartIds'>>('v3/business/front/cart/moveToCollection')
export const deleteCartLines = post<MallCart, Fields<'cartIds'>>('v3/business/front/cart/deleteCarts', inTurn)
/**
 * Here cartIds may be left out, though deleteCartLines requires it. The answer isn't typed as a
 * cart either, so load the cart again to show what is left.
 */
export const emptyInvalidLines = post<unknown, Fields<never, 'cartIds'>>('v3/business/front/cart/emptyInvalid')

/**
 * This header decides how a POST is written: without it the data goes out as form fields, such as
 * a=1&b=2, and with it as JSON, such as {"a":1,"b":2}. JSON keeps lists, nested objects and the
 * difference between 1 and "1", which form fields lose.
 */
const asJson = { header: { 'Content-Type': 'application/json' } }

export const previewOrder = post<CheckoutPreview>('v3/business/front/orderOperate/newConfirm', asJson)
/** Previews the second payment for an order whose deposit is paid. */
export const previewBalance = post<CheckoutPreview & PurchaseRefusal>(
  'v3/business/front/orderOperate/balanceConfirm',
  asJson,
)
/**
 * Both submissions below share this form, so a field that becomes required here must then be sent
 * for a new order and for the payment of a balance alike. The first group of names has to be
 * present, and the group after the comma may be left out.
 */
type OrderForm = Fields<
  | 'storeInfoList'
  | 'addressId'
  | 'isCart'
  | 'isAloneBuy'
  | 'integral'
  | 'platformCouponCode'
  | 'couponFreightCode'
  | 'reserveInfoList'
  | 'checkId'
  | 'orderFrom'
  | 'source',
  'addressJsonStr' | 'orderSn' | 'placeOrderSn' | 'productId' | 'number' | 'spellTeamId'
>
/**
 * The paySn in the answer is what payMallOrder and syncMallPayment need to name the payment. It is
 * optional in the type, so check that it is there before going on to pay.
 */
export const submitMallOrder = post<{ paySn?: string }, OrderForm>('v3/business/front/orderOperate/submit', asJson)
export const submitBalance = post<{ paySn?: string }, OrderForm>('v3/business/front/orderOperate/balanceSubmit', asJson)
export const checkSaleArea = post<PurchaseRefusal>('v3/business/front/orderOperate/checkSaleArea')
/**
 * Both addressId and addressJsonStr are required for an existing order, whereas OrderForm lets a
 * new order leave out addressJsonStr.
 */
export const changeOrderAddress = post<unknown, Fields<'orderSn' | 'addressId' | 'addressJsonStr'>>(
  'v3/business/front/orderOperate/updateAddress',
  inTurn,
)
export const getPreparedOrder = get<PreparedOrder>('v3/business/front/placeOrder/detail')
export const getFreightRule = get<{ ruleTip?: string }>('v3/system/front/setting/getPlatformFreightSetting')

export const getMallOrders = get<MallPage<MallOrderSummary>>('v3/business/front/orderInfo/list')
export const getOrderTimes = get<OrderTimeOption[]>('v3/business/front/orderInfo/timeList')
/**
 * Uses post although it fetches, as getCardCodes does, so the parameters travel in the body and
 * not in the address.
 */
export const getMallOrder = post<MallOrderDetail>('v3/business/front/orderInfo/detail')
export const getCardCodes = post<MallCardCode[]>('v3/business/front/orderInfo/cardCode')
export const getUnsentGoods = get<UnsentGoods[]>('v3/business/front/orderInfo/orderProductList')
/**
 * A cancellation names the order by parentSn, while receiving and deleting name it by orderSn, so
 * the two numbers mustn't be swapped. The reasonId belongs to one of the reasons that
 * getMallReasons gives for type 104.
 */
export const cancelMallOrder = post<unknown, Fields<'parentSn' | 'reasonId'>>(
  'v3/business/front/orderOperate/cancel',
  brief,
)
export const receiveMallOrder = post<unknown, Fields<'orderSn'>>('v3/business/front/orderOperate/receive', brief)
export const deleteMallOrder = post<unknown, Fields<'orderSn'>>('v3/business/front/orderOperate/delete', brief)
/**
 * One request carries the ratings for the whole order together with goodsCommentInfoList for its
 * goods, which is why it goes out as JSON.
 */
type EvaluationForm = Fields<'orderSn' | 'description' | 'deliverSpeed' | 'serviceAttitude' | 'goodsCommentInfoList'>
export const evaluateMallOrder = post<unknown, EvaluationForm>('v3/business/front/orderComment/addOrderComment', asJson)
/** Reasons by `type`: 104 to cancel, 105 for a refund before the goods arrive, 106 after that, 107 for a return. */
export const getMallReasons = get<MallReason[]>('v3/system/front/reason/list')

/**
 * Shares its answer type with getReturnTrace, so the same view can show a parcel on its way to the
 * member and one on its way back.
 */
export const getOrderTrace = get<ParcelTrace>('v3/business/front/logistics/order/getTrace')
export const getReturnTrace = get<ParcelTrace>('v3/business/front/logistics/afs/getTrace')
export const getCouriers = get<MallPage<Courier>>('v3/system/front/express/list')

export const startAfterSale = get<AfterSaleStart>('v3/business/front/after/sale/apply/applyInfo')
/** Gives the order line asked for, and the order's other lines with the same product. */
export const getAfterSaleLine = get<AfterSaleLine[]>('v3/business/front/after/sale/apply/getOrderProductDetail')
export const getAfterSaleLines = get<AfterSaleLine[]>('v3/business/front/after/sale/apply/getOrderProductList')
/**
 * Gives a RefundCount object, while getRefundAmount gives one bare value. Their answers can't
 * stand in for each other.
 */
export const countRefund = get<RefundCount>('v3/business/front/after/sale/apply/countReturnMoney')
export const getRefundAmount = get<Numeric>('v3/business/front/after/sale/apply/getReturnMoney')
/**
 * The reason goes out as applyReasonContent here, but as reasonId in a cancellation, although
 * getMallReasons supplies the choices for both. Because productList can hold several order lines,
 * one submission may create several requests: three lines give three ids.
 */
type AfterSaleForm = Fields<
  | 'orderSn'
  | 'afsType'
  | 'applyReasonContent'
  | 'afsDescription'
  | 'applyImage'
  | 'productList'
  | 'goodsState'
  | 'finalReturnAmount'
>
/** Gives the ids of the new requests for a refund or a return, one for each order line. */
export const applyForAfterSale = post<string[], AfterSaleForm>('v3/business/front/after/sale/apply/submit', asJson)
export const getAfterSales = get<MallPage<AfterSaleSummary>>('v3/business/front/after/sale/list')
export const getAfterSale = get<AfterSale>('v3/business/front/after/sale/detail')
/**
 * Has a v1 path among v3 ones, but its answer has the type of getAfterSale, so code that reads the
 * one can read the other.
 */
export const getExchange = get<AfterSale>('v1/front/member/afterSale/replacementDetail')
export const reportReturn = post<unknown, Fields<'afsSn' | 'expressId' | 'logisticsNumber'>>(
  'v3/business/front/after/sale/deliverGoods',
)

export const getMallPayInfo = get<MallPayInfo>('v3/business/front/orderPay/payInfo')
/**
 * Needs the paySn that submitMallOrder or submitBalance gave.
 */
export const payMallOrder = post<MallPayment, Fields<'payMethod' | 'paySn' | 'payType'>>(
  'v3/business/front/orderPay/doTuQiPay',
  brief,
)
/**
 * Takes the same paySn and payMethod as payMallOrder, without the payType. The type of the answer
 * promises nothing, so read the order again to learn its state.
 */
export const syncMallPayment = post<unknown, Fields<'payMethod' | 'paySn'>>(
  'v3/business/front/orderPay/getOrderPayInfoAndSync',
)

/**
 * The list may be absent from the answer, which a caller has to treat like an empty one.
 */
export const getMallInvoiceTitles = get<{ list?: MallInvoiceTitle[] }>('v3/member/front/memberInvoice/list')
/**
 * The fields for the bank, the registration and the receiver are optional. The taxCode is
 * required, so a form has to pass a value for it whatever the titleType is.
 */
type InvoiceTitleForm = Fields<
  'titleType' | 'invoiceType' | 'invoiceTitle' | 'taxCode' | 'invoiceContent' | 'isDefault',
  | 'receiverEmail'
  | 'registerAddr'
  | 'registerPhone'
  | 'bankName'
  | 'bankAccount'
  | 'receiverName'
  | 'receiverMobile'
  | 'receiverAddress'
>
/**
 * The answer may be text or a number. Convert it before comparing it with another value, since
 * "12" === 12 is false.
 */
export const addMallInvoiceTitle = post<string | number, InvoiceTitleForm>('v3/member/front/memberInvoice/add')
export const deleteMallInvoiceTitle = post<unknown, Fields<'invoiceIds'>>('v3/member/front/memberInvoice/delete')

/** If the mall refuses the purchase (state 267), `data` says why. */
export const checkPurchase = post<PurchaseRefusal>('v3/business/front/orderOperate/check', asJson)

export const getMallGoods = get<MallPage<MallGoods>>('v3/goods/front/goods/goodsList')
export const getRecommendedGoods = get<MallPage<MallGoods>>('v3/goods/front/goods/recommendList')
export const getGoodsFilters = get<MallFilters>('v3/goods/front/goods/category/screenList')
export const getTopCategories = get<MallCategory[]>('v3/goods/front/goods/category/topCategory')
export const getLowerCategories = get<MallCategory[]>('v3/goods/front/goods/category/bottomCategory')
export const getSearchWords = get<MallSearchWord[]>('v3/goods/front/goods/searchWords/list')
export const getPriceActivityGoods = get<MallPage<PriceActivityGoods>>('v3/promotion/front/priceActivity/list')
export const getMallShops = get<MallPage<MallShop>>('v3/seller/front/store/list')

/**
 * This and getGoodsState ask two different paths about goods and get differently typed answers, so
 * neither call replaces the other.
 */
export const getGoodsDetails = get<MallGoodsDetails>('v3/goods/front/goods/details')
export const getGoodsState = get<MallGoodsState>('v3/goods/front/goods/details2')
/** The product with the chosen specifications, such as a size. Some answers have the `shareLink` beside `data`. */
export const getProductInfo = get<MallProductInfo, object, { shareLink?: string }>('v3/goods/front/goods/productInfo')
export const getPriceActivity = get<PriceActivity>('v3/promotion/front/priceActivity/detail')
export const getGoodsEvaluations = get<MallEvaluations>('v3/goods/front/goods/comment')
export const getBuyStep = get<BuyStep>('v3/goods/front/goods/minBuyTakeOff')
/** State 267 means that the goods can't be delivered to the city `cityCode`. */
export const getFreight = get<Numeric>('v3/goods/front/goods/calculateExpress')
/**
 * Follows and unfollows with the same call: isCollect says which of the two is meant. It works
 * like followShop, which takes storeIds instead.
 */
export const followGoods = post<unknown, Fields<'productIds' | 'isCollect'>>('v3/member/front/followProduct/update')
/**
 * Writes to the log of viewed products that getFootprints reads.
 */
export const addFootprint = post<unknown, Fields<'productId'>>('v3/member/front/productLookLog/add')
export const countVideoClick = post<unknown, Fields<'videoId' | 'goodsId'>>('v3/video/front/video/updateGoodsClickNum')
export const bindSpreader = post<unknown, Fields<'spreaderMemberId'>>('v3/spreader/front/spreaderShare/editRelation')

export const getMallAddresses = get<MallAddress[]>('v3/member/front/memberAddress/tuqi/list')
export const getMallRegions = get<MallRegion[]>('v3/system/common/regionList')

export const getSavedAmount = post<SaveAmount>('v3/goods/front/goods/saveAmount')

/** Gives the requested settings in the order of the request, with undefined for each one that isn't set. */
export const getMallSettings = get<(string | undefined)[]>('v3/system/front/setting/getSettings', {
  withoutToken: true,
  keepsPlaces: true,
})
/**
 * The pages for a topic, the mall's home and a shop all come as a DecoPage, so one renderer can
 * draw the three.
 */
export const getDecoratedTopic = get<DecoPage>('v3/system/front/deco/special')
/** The home page of the mall, not that of the app. */
export const getDecoratedHome = get<DecoPage>('v3/system/front/deco/index')
export const getDecoratedShop = get<DecoPage>('v3/system/front/deco/storeIndex')

export const getShopDetail = get<MallShopDetail>('v3/seller/front/store/detail')
export const getShopCategories = get<ShopCategory[]>('v3/seller/front/store/storeCategory')
export const getNewGoods = get<MallPage<NewMallGoods>>('v3/goods/front/goods/newGoods')
export const followShop = post<unknown, Fields<'storeIds' | 'isCollect'>>('v3/member/front/followStore/update')

export const getCouponOffers = get<CouponOffers>('v3/promotion/front/coupon/couponCenter')
export const getStoreCoupons = get<MallPage<MallStoreCoupon>>('v3/promotion/front/coupon/storeCouponList')
/**
 * Although it is a GET, this call claims a coupon for the member. Don't use it to load something
 * ahead or to refresh a screen, as with the GET calls around it that only read.
 */
export const receiveMallCoupon = get<OfferedCoupon, Fields<'couponId'>>('v3/promotion/front/coupon/receiveCoupon')
export const getMallCoupons = get<MallPage<MallCoupon>>('v3/promotion/front/coupon/list')

export const getUnreadCount = get<Numeric>('v3/helpdesk/front/chat/unReadMsgNum')
/** Gives the newest messages or, with `msgId`, those before that message. They are sorted from old to new. */
export const getChatLog = post<ShopMessage[]>('v3/helpdesk/front/chat/msgLog')
export const getChatContacts = get<ChatContact[]>('v3/helpdesk/front/chat/storeList')
export const getShopQuestions = get<MallPage<ShopQuestion>>('v3/helpdesk/front/chat/problemList')
/** The member's orders from a shop. */
export const getOwnOrders = get<MallPage<OwnOrder>>('v3/business/front/orderInfo/myOrders')
export const getFootprints = get<MallPage<SeenGoods>>('v3/member/front/productLookLog/myFootprint')
export const getNoticeKinds = get<NoticeKind[]>('v3/msg/front/msg/msgListNum')

export const saveBehavior = post<unknown, Fields<'u'>>('v3/statistics/front/member/behavior/save')
