/*
 * Declares the calls for service areas, shops, orders, members, gift cards and write-offs, with
 * the types of what they send and get. Nearly all are made by `lz`, which posts even what only
 * reads, behind the base `/api/kvh5`; the last few use `post` and its default base. Making a
 * constant sends nothing: a call does, through `request`, which gives the whole answer body or
 * rejects with the refusal. The type arguments stand for the answer's `data`, the request's fields
 * and the fields beside `data`, in this order. They help the compiler only, as nothing compares
 * them with what arrives.
 */
import type {
  Advertisement,
  AreaStore,
  Benefit,
  BenefitStore,
  BrandPrice,
  BrandStore,
  BuyableGiftCards,
  ChargingCounts,
  Connector,
  Consult,
  ConsultConfig,
  ConsultMessage,
  ContactAddress,
  CouponWriteOff,
  FacilityInfo,
  FoodCoupon,
  FoodOrderRecord,
  GiftCardConsumeStats,
  GiftCardConsumption,
  GiftCardPurchase,
  GiftCardStats,
  GiftRecipient,
  GiftRecord,
  HandoverLine,
  InviteDetails,
  LostFoundCategory,
  LostFoundRecord,
  MapPoint,
  MemberAsset,
  MemberCar,
  MemberCode,
  MemberInfo,
  MemberLabel,
  MemberLevel,
  MemberOrder,
  MemberVerified,
  MenuCategory,
  Numeric,
  OrderDiscount,
  OrderPage,
  OrderPromotion,
  PageResult,
  PaidMembership,
  PayMsg,
  PayOrderResult,
  PresentedCoupon,
  Province,
  RechargeActivity,
  RechargeOption,
  RecognisedLicence,
  ReviewLabelCount,
  ReviewLevel,
  ReviewSummary,
  ServiceAreaNotice,
  ServiceAreaRecord,
  ShopCartStore,
  SignInPrize,
  StoragePolicy,
  StoreBrand,
  StoreDetail,
  StoreReview,
  StoreWares,
  SystemConfig,
  UsableCoupon,
  UserGiftCard,
  VersionInfo,
  VoucherOrderRecord,
  WalletChangeRecord,
  WalletLimits,
  WalletPayRecord,
  WriteOffSales,
  WriteOffTotals,
} from '@/types'
import { brief, type Fields, lz, post } from './endpoint'

export const findAdvertisingListApi = lz<Advertisement[]>('/do/homePage/findAdvertisingList')
/**
 * Here the `Api` at the end is part of the path, not just of the constant's name. Paths are sent
 * as written, so it has to stay unless the back end changes.
 */
export const getServiceAreaPartitionPageApi = lz<PageResult<ServiceAreaRecord>>(
  '/do/homePage/getServiceAreaPartitionPageApi',
)
export const getMapPoint = lz<MapPoint[]>('/do/homePage/getMapPoint')
/**
 * The records may come as a page or as a bare array. Callers have to tell the two apart, for
 * instance with `Array.isArray`, before they read any list.
 */
export const getMapServiceAreaPage = lz<PageResult<ServiceAreaRecord> | ServiceAreaRecord[]>(
  '/do/homePage/getMapServiceAreaPage',
)
export const getDataHighwayApi = lz('/do/homePage/getDataHighway')
export const getOilQueueApi = lz('/do/homePage/getOilQueue')
export const getLostFoundListApi = lz<PageResult<LostFoundRecord>>('/do/homePage/getLostFoundList')
export const lostFoundCategoryListApi = lz<LostFoundCategory[]>('/do/homePage/lostFoundCategoryList')
export const getServiceAreaNotice = lz<PageResult<ServiceAreaNotice>>('/do/homePage/getServiceAreaNotice')
export const getServiceAreaConfigApi = lz('/do/homePage/getServiceAreaConfig')
export const getServiceAreaDriversHomeInfoApi = lz<FacilityInfo>('/do/homePage/getServiceAreaDriversHomeInfo')
export const getServiceAreaNurseryRoomInfoApi = lz<FacilityInfo>('/do/homePage/getServiceAreaNurseryRoomInfo')
export const getServiceAreaShowerRoomInfoApi = lz<FacilityInfo>('/do/homePage/getServiceAreaShowerRoomInfo')
export const getServiceAreaBaseInfoApi = lz<ServiceAreaRecord[]>('/do/homePage/getServiceAreaBaseInfo')

/** What a loss is registered with, apart from its pictures. */
export type LossField =
  | 'serviceAreaName'
  | 'serviceAreaCode'
  | 'type'
  | 'phone'
  | 'lostName'
  | 'lostType'
  | 'lostTime'
  | 'lostDescribe'
  | 'lostLocation'

/**
 * The pictures are added to `LossField` only here, so a form can use that type for its inputs
 * alone. `pictureUrl` must be named even when there is no picture; its value isn't checked, as all
 * values are `unknown`.
 */
export const addLostFoundApi = lz<unknown, Fields<LossField | 'pictureUrl'>>('/do/homePage/addLostFound')
/**
 * Only these two fields are declared, so an object literal that tries to correct the description
 * of a loss as well doesn't compile.
 */
export const updateLostFoundApi = lz<unknown, Fields<'id' | 'status'>>('/do/homePage/updateLostFound')
export const getSystemConfigApi = lz<SystemConfig>('/do/homePage/getSystemConfig')

export const getServiceAreaPartitionByCodeApi = lz<ServiceAreaRecord>('/do/discover/getServiceAreaPartitionByCode')
export const getStoreCommentPageApi = lz('/do/discover/getStoreCommentPage')

export const getOilCountApi = lz('/do/service/getOilCount')
/**
 * `chargs` lies beside `data`: read `answer.chargs`, not `answer.data.chargs`. It may be missing
 * even when the connectors have come.
 */
export const getConnectorListApi = lz<Connector[], object, { chargs?: BrandPrice[] }>('/do/service/getConnectorList')
/**
 * `ChargingCounts` without `chargs`, which isn't declared for this answer. Whoever needs a
 * complete `ChargingCounts` has to add them from elsewhere, such as from `getConnectorListApi`.
 */
export const getConnectorCountApi = lz<Omit<ChargingCounts, 'chargs'>>('/do/service/getConnectorCount')

export const getBenefitsDetailApi = lz<Benefit>('/do/benefits/getBenefitsDetail')

/**
 * These names are the keys that go out, so `inspection_record` keeps its underscore although its
 * neighbours have none.
 */
type Vehicle = 'steerPlate' | 'steerVin' | 'steerModel' | 'steerCheckTime' | 'inspection_record' | 'oils'
type LicencePhoto = 'driveFace' | 'driveBack' | 'steerFace' | 'steerBack'

/**
 * All eleven fields are needed: six of the vehicle, four photos and `source`. A form that leaves
 * out `steerBack`, for example, doesn't compile.
 */
export const addBenefitsTruckRecordApi = lz<unknown, Fields<Vehicle | LicencePhoto | 'source'>>(
  '/do/benefits/addBenefitsTruckRecord',
)
export const addBenefitsRecordApi = lz<unknown, Fields<'benefitsId'>>('/do/benefits/addBenefitsRecord')

export const getBrandListApi = lz<StoreBrand[]>('/do/brand/getBrandList')
export const getBrandStorePageApi = lz<PageResult<BrandStore>>('/do/brand/getBrandStorePage')

export const getStoreWaresPage = lz<PageResult<StoreWares>>('/do/store/getStoreWaresPage')
export const getStoreWaresDetail = lz<StoreWares>('/do/store/getStoreWaresDetail')
/**
 * Has the same path as `getStoreWaresDetail` but leaves `data` as `unknown`. A change of the path
 * has to be made in both, and anything that goes by `path` can't tell them apart.
 */
export const getStoreWaresDetailApi = lz('/do/store/getStoreWaresDetail')
export const getAreaStoreDetailApi = lz<StoreDetail>('/do/store/getAreaStoreDetail')
export const getServiceStoreLabelListApi = lz('/do/store/getServiceStoreLabelList')
export const getStoreClassifyDetailsApi = lz<MenuCategory[]>('/do/store/getStoreClassifyDetails')
export const getAreaStorePageApi = lz<PageResult<AreaStore>>('/do/store/getAreaStorePage')
/**
 * The untyped twin of `getStoreWaresPage`, with the same path. For new calls the typed one saves a
 * cast.
 */
export const getStoreWaresPageApi = lz('/do/store/getStoreWaresPage')
export const getStoreClassifyApi = lz<MenuCategory[]>('/do/store/getStoreClassify')
export const getLatelyLaunchGoodsApi = lz('/do/store/getLatelyLaunchGoods')
export const getLatelySalesGoodsApi = lz('/do/store/getLatelySalesGoods')

export const getOrderGoodsCommentLabelApi = lz<ReviewLabelCount[]>('/do/comment/getOrderGoodsCommentLabel')
export const getOrderGoodsCommentPageApi = lz<PageResult<StoreReview>>('/do/comment/getOrderGoodsCommentPage')
export const getOrderGoodsCommentCountApi = lz<ReviewSummary>('/do/comment/getOrderGoodsCommentCount')
export const getOrderCommentLabelApi = lz<ReviewLabelCount[]>('/do/comment/getOrderCommentLabel')
export const getOrderCommentCountApi = lz<ReviewSummary>('/do/comment/getOrderCommentCount')
export const getOrderCommentPageApi = lz<PageResult<StoreReview>>('/do/comment/getOrderCommentPage')
export const getCommentLabelApi = lz<ReviewLevel[]>('/do/comment/getCommentLabel')
/**
 * None of the seven fields may be left out, not even for a review without text or pictures. Such a
 * review names `content` and `pictureUrl` all the same.
 */
export const createOrderCommentApi = lz<
  unknown,
  Fields<'orderno' | 'storeId' | 'number' | 'labelJson' | 'content' | 'pictureUrl' | 'isAnonymous'>
>('/do/comment/createOrderComment')

/**
 * The order is in `orderBase` and its discounts are in `discountInfo`, both beside `data`, which
 * stays `unknown`. Either may be missing, so check before reading on.
 */
export const getOrderBaseInfoApi = lz<unknown, object, { orderBase?: FoodOrderRecord; discountInfo?: OrderDiscount[] }>(
  '/do/order/getOrderBaseInfo',
)
export const getUserOrderPageApi = lz<OrderPage<FoodOrderRecord>>('/do/order/getUserOrderPage')

/** The sums of an order. Those in points have `Integral` in their names. */
type Sum =
  'totalNumber' | 'totalAmount' | 'totalIntegral' | 'payAmount' | 'payIntegral' | 'discountAmount' | 'discountIntegral'
/** What only orders from a menu have: their price for staff, and the table at which they were begun. */
type MenuField = 'internalTotalAmount' | 'internalPayAmount' | 'tableInfo' | 'storeTableId'

/**
 * Nine fields are needed: the shop, the goods and the seven sums. An order without points
 * therefore still has to name `totalIntegral`, `payIntegral` and `discountIntegral`, for instance
 * with 0. Exported so that whoever puts an order together is held to the same names.
 */
export type NewOrder = Fields<'storeId' | 'goodsInfo' | Sum, 'baseAmount' | 'payName' | 'seckillId' | MenuField>

/**
 * With `brief` this gives up early, but the back end may have created the order all the same. A
 * plain repeat could then make a second one; `countsOnce` is there for such cases. `orderno` is
 * optional in the answer, so check it before paying.
 */
export const createBaseOrderApi = lz<{ orderno?: string; storeIcon?: string }, NewOrder>(
  '/do/order/createBaseOrder',
  brief,
)

type Channel = 'payChannel' | 'payName' | 'source'
/**
 * Has `baseAmount` among the needed fields, whereas `NewOrder` lets it be absent. An object that
 * was good enough to create an order may thus lack something when it is paid.
 */
type Meal = 'orderno' | 'goodsInfo' | Sum | 'baseAmount' | 'orderType' | 'reserveTime' | 'phoneNumber'
type Discount = 'couponInfo' | 'promotionInfo'
/** What the mini program doesn't send when it pays for a meal. */
type AppField = 'storeId' | 'remark' | '_time'

/** `code` and `appToken` come from the mini program. */
type MealPayment = Fields<Meal | Channel, AppField | MenuField | Discount | 'code' | 'appToken'>
/** For goods that are paid for at the counter. `params` is the request that has created the order. */
type CounterPayment = Fields<'orderno' | 'params' | 'payName' | 'source' | 'phoneNumber', 'storeIcon'>

/**
 * Takes either of two requests, and an object that fits neither doesn't compile. `request` takes
 * `appToken` out of the body and sends it as the token header; a refusal of such a payment leaves
 * the member logged in. `code` stays in the body. What `PayOrderResult` describes lies beside
 * `data`.
 */
export const payOrderBaseApi = lz<PayMsg, MealPayment | CounterPayment, PayOrderResult>('/do/order/payOrderBase', brief)
/**
 * Differs from the payment in what it demands: `storeId`, `remark` and `_time` may be absent there
 * but not here. `code` and `appToken` aren't declared at all, so this goes out with the member's
 * own token.
 */
export const saveOrderDiscouontInfoApi = lz<unknown, Fields<Meal | Channel | AppField, MenuField | Discount>>(
  '/do/order/saveOrderDiscountInfo',
  brief,
)
/**
 * The path speaks of `cancelBaseOrder`: it is the counterpart of `createBaseOrderApi` and takes
 * the `orderno` that came from there. Orders for memberships, recharges and gift cards have
 * cancelling calls of their own.
 */
export const cancleNoPayOrderApi = lz<unknown, Fields<'orderno'>>('/do/order/cancelBaseOrder', brief)
export const saveShopCartApi = lz('/do/order/saveShopCart')
export const getShopCartPageApi = lz<ShopCartStore[]>('/do/order/getShopCartPage')
/**
 * This and the next two take the same single field, whose value is `unknown`. The compiler
 * therefore notices neither a wrong shape of `goods` nor a mix-up of the three calls.
 */
export const updateShopCartApi = lz<unknown, Fields<'goods'>>('/do/order/updateShopCart')
export const addOrUpShopCartApi = lz<unknown, Fields<'goods'>>('/do/order/addOrUpShopCart')
export const deleteShopCartApi = lz<unknown, Fields<'goods'>>('/do/order/deleteShopCart')

/**
 * Shared by the payments for memberships and recharges. A name added here becomes compulsory for
 * both; what only one of them needs belongs in its own `Fields`, like `limitId` and `balance`.
 */
type MemberPayment = 'orderno' | 'payChannel' | 'payName' | 'remark'

export const payOrderPaidApi = lz<PayMsg, Fields<MemberPayment>, PayOrderResult>('/do/order/payOrderPaid', brief)
export const cancelPaidOrderApi = lz<unknown, Fields<'orderno'>>('/do/order/cancelPaidOrder', brief)
export const getPaidOrderInfoApi = lz<MemberOrder>('/do/order/getPaidOrderInfo')
export const getPaidOrderPageApi = lz('/do/order/getPaidOrderPage')
export const payOrderRechargeApi = lz<PayMsg, Fields<MemberPayment | 'limitId' | 'balance'>, PayOrderResult>(
  '/do/order/payOrderRecharge',
  brief,
)
export const cancelRechargeOrderApi = lz<unknown, Fields<'orderno'>>('/do/order/cancelRechargeOrder', brief)
export const getRechargeOrderInfoApi = lz<MemberOrder>('/do/order/getRechargeOrderInfo')
export const getRechargeOrderPageApi = lz('/do/order/getRechargeOrderPage')
export const createRechargeOrderApi = lz('/do/order/createRechargeOrder')
/**
 * Without `brief`, this waits as long as an ordinary request. A caller can still pass a shorter
 * timeout as the second argument.
 */
export const createOrderPaidApi = lz<MemberOrder, Fields<'ruleId'>>('/do/order/createOrderPaid')

/**
 * Another path with the same ending, `/do/recharge/getUsableActivity`, follows below. This one
 * gives an object with coupons and promotions, either of which may be missing; that one gives an
 * array.
 */
export const getOrderUsableActivityApi = lz<{ coupons?: UsableCoupon[]; promotions?: OrderPromotion[] }>(
  '/do/promotion/getUsableActivity',
)

export const getUsableActivityApi = lz<RechargeOption[]>('/do/recharge/getUsableActivity')
export const getUserUsableActivityApi = lz<RechargeActivity>('/do/recharge/getUserUsableActivity')

export const getPaidDetailApi = lz<PaidMembership>('/do/paid/getPaidDetail')
/**
 * Not to be mixed up with `levelBenefitApi`, whose path also ends in `receiveBenefit`. The
 * differing fields, `paidId` here and `presentId` there, keep a call to the wrong one from
 * compiling.
 */
export const receiveBenefitApi = lz<unknown, Fields<'paidId' | 'benefitId'>>('/do/paid/receiveBenefit')

/**
 * The one path in this list that `request` tolerates. A refusal resolves like a success, so
 * callers must look at `success` before they use `data`. Even the code 1001, which elsewhere
 * empties `vuex_user`, changes nothing in the store here.
 */
export const getMemberInfoApi = lz<MemberInfo>('/do/user/getMemberInfo')
export const getMemberDynamicCodeApi = lz<MemberCode>('/do/user/getMemberDynamicCode')
export const getWalletPayCodeApi = lz('/do/user/getWalletPayCode')
export const generateUserQrCodeDataApi = lz<MemberCode>('/do/user/generateUserQrCodeData')
/**
 * `exists` may be a number as well as a boolean, so a comparison with `true` alone would miss a 1.
 */
export const checkUserQrCodeExistsApi = lz<{ exists?: Numeric | boolean }>('/do/user/checkUserQrCodeExists')
export const getMemberAddressListApi = lz<ContactAddress[]>('/do/user/getMemberAddressList')
export const getAddressByIdApi = lz<ContactAddress>('/do/user/getAddressById')
export const getMemberVerifiedApi = lz<MemberVerified>('/do/user/getMemberVerified')
export const getMemberCapitalApi = lz<MemberAsset>('/do/user/getMemberCapital')
export const changePhoneApi = lz('/do/user/changePhone')
export const setDefaultAddressApi = lz<unknown, Fields<'id'>>('/do/user/setDefaultAddress')
export const loginOutApi = lz('/do/user/loginOut')

export type AddressField =
  'contactName' | 'contactPhone' | 'provinces' | 'provincesCode' | 'detailAddress' | 'isDefault'
/** Macao has neither cities nor districts. */
type DistrictField = 'city' | 'cityCode' | 'area' | 'areaCode'

/**
 * There is no partial update: besides `id` all six of `AddressField` are needed, even if only the
 * phone number has changed. To change just the default address, `setDefaultAddressApi` gets by
 * with the `id`.
 */
export const updateMemberAddressApi = lz<unknown, Fields<AddressField | 'id', DistrictField>>(
  '/do/user/updateMemberAddress',
)
export const addMemberAddressApi = lz<unknown, Fields<AddressField, DistrictField>>('/do/user/addMemberAddress')
export const deleteMemberAddressApi = lz<unknown, Fields<'id'>>('/do/user/deleteMemberAddress')
export const deleteMemberCarApi = lz<unknown, Fields<'id'>>('/do/user/deleteMemberCar')
export const getMemberCarListApi = lz<MemberCar[]>('/do/user/getMemberCarList')

/**
 * Common to adding a car and changing one. The latter also needs the `id`, so an object for a new
 * car doesn't compile as a change.
 */
type CarField = 'carPlate' | 'carType' | 'fuel' | 'plateVin'

export const updateBindingCarApi = lz<unknown, Fields<CarField | 'id'>>('/do/user/updateBindingCar')
export const bindingCarApi = lz<unknown, Fields<CarField>>('/do/user/bindingCar')
export const updatePhoneApi = lz<unknown, Fields<'phone' | 'verifyCode'>>('/do/user/updatePhone')
export const memberLogoutApi = lz('/do/user/memberLogout')
/**
 * `never` stands for no needed field at all. A form may send the nickname alone, while a misspelt
 * name in an object literal is still caught.
 */
export const editBasicInfoApi = lz<unknown, Fields<never, 'headImg' | 'nickname' | 'sex'>>('/do/user/editBasicInfo')
export const getMemberLabelListApi = lz<MemberLabel[]>('/do/user/getMemberLabelList')
export const setMemberLabelApi = lz<unknown, Fields<'tagIds'>>('/do/user/setMemberLabel')
export const getWalletPayCodeStatusApi = lz('/do/user/getWalletPayCodeStatus')
export const verifyWalletPayCodePasswordApi = lz('/do/user/verifyWalletPayCodePassword')
export const getWalletRecordApi = lz<PageResult<WalletPayRecord>>('/do/user/getWalletRecord')
export const getInternalWalletConsumeRecordPageApi = lz<PageResult<WalletChangeRecord>>(
  '/do/user/getInternalWalletConsumeRecordPage',
)
/**
 * `data` holds only the prizes; `status` lies beside it and may be absent. An empty list of prizes
 * therefore says nothing about the status.
 */
export const signInApi = lz<SignInPrize[], object, { status?: Numeric }>('/do/user/signIn')
export const getGradeBenefitDetailApi = lz<MemberLevel[]>('/do/user/getGradeBenefitDetail')
export const getGradeBenefitStoresApi = lz<BenefitStore[]>('/do/user/getGradeBenefitStores')
export const levelBenefitApi = lz<unknown, Fields<'presentId' | 'benefitId'>>('/do/user/receiveBenefit')
export const getInviteDetailsApi = lz<InviteDetails>('/do/user/getInviteDetails')
export const saveInviteRecordApi = lz('/do/user/saveInviteRecord')
/**
 * The limits are the answer's own fields, next to `success` and `code`, and not in `data`.
 */
export const getInternalWalletConsumeLimitStoresApi = lz<unknown, object, WalletLimits>(
  '/do/user/getInternalWalletConsumeLimitStores',
)
export const getMemberInfoByPhoneApi = lz<GiftRecipient>('/do/user/getMemberInfoByPhone')

/**
 * A refused login rejects, as its path isn't tolerated. If the refusal has one of the expiry
 * codes, `request` also empties the stored member, as it would for any other call.
 */
export const appLoginLzApi = lz<unknown, Fields<'phone' | 'password'>>('/do/login/userPhoneLogin')
export const wxLoginGslzApi = lz('/do/login/wxLogin')
export const sendMsmApi = lz('/do/login/sendRegisterVerifyCode')

/**
 * Registering and resetting take the same three fields, so the compiler can't tell when a form
 * calls the wrong one of the two.
 */
export type NewPassword = Fields<'phone' | 'verifyCode' | 'password'>

export const userPhoneRegisterApi = lz<unknown, NewPassword>('/do/login/userPhoneRegister')
export const userOneClickLoginApi = lz<unknown, Fields<'phone' | 'verifyCode'>>('/do/login/userOneClickLogin')
export const resetUserPasswordApi = lz<unknown, NewPassword>('/do/login/resetUserPassword')

export const saveUserConsultApi = lz<Consult>('/do/userConsult/saveUserConsult')
export const getConsultConfigApi = lz<ConsultConfig>('/do/userConsult/getConsultConfig')
export const saveUserConsultDetailsApi = lz<ConsultMessage, Fields<'type' | 'consultIdent' | 'pattern' | 'content'>>(
  '/do/userConsult/saveUserConsultDetails',
)
/**
 * Three ways to ask for messages: this gives a page, `getNewConsultDetailsListApi` a bare array,
 * and `getIsNewConsultApi` just a boolean in `data`. The first two need different handling
 * although their records have the same type.
 */
export const getUserConsultDetailsPageApi = lz<PageResult<ConsultMessage>>('/do/userConsult/getUserConsultDetailsPage')
export const getNewConsultDetailsListApi = lz<ConsultMessage[]>('/do/userConsult/getNewConsultDetailsList')
export const getIsNewConsultApi = lz<boolean>('/do/userConsult/getIsNewConsult')

export const getUserCouponPageApi = lz<PageResult<FoodCoupon>>('/do/coupon/getUserCouponPage')

export const claimInteractionCouponApi = lz('/do/activity/claimInteractionCoupon')

export const findMyGiftCardPageApi = lz<PageResult<UserGiftCard>>('/do/giftCard/findMyGiftCardList')
/**
 * As with `getMapServiceAreaPage`, the answer may be an array or a page, so don't take its length
 * before you know which.
 */
export const findPendingReceiveListApi = lz<GiftRecord[] | PageResult<GiftRecord>>(
  '/do/giftCard/findPendingReceiveList',
)
export const findMySentListApi = lz('/do/giftCard/findMySentList')
export const getMyGiftCardStatsApi = lz<GiftCardStats>('/do/giftCard/getMyGiftCardStats')
/**
 * Only `giftAmount` may be left out; `remark` must be named even if nothing was written. The short
 * timeout leaves open whether the card has changed hands, so look that up before sending it again.
 */
export const giftUserGiftCardApi = lz<unknown, Fields<'userGiftCardId' | 'toUserId' | 'remark', 'giftAmount'>>(
  '/do/giftCard/giftGiftCard',
  brief,
)
export const bindGiftCardApi = lz<unknown, Fields<'userGiftCardId'>>('/do/giftCard/bindGiftCard')
/**
 * From here on the key is `giftRecordId`, the gift, and no longer `userGiftCardId`, the card. The
 * compiler catches the wrong name but not the wrong number under the right name.
 */
export const revokeGiftCardApi = lz<unknown, Fields<'giftRecordId'>>('/do/giftCard/revokeGiftCard')
export const receiveGiftCardApi = lz<unknown, Fields<'giftRecordId'>>('/do/giftCard/receiveGiftCard')
export const rejectGiftCardApi = lz<unknown, Fields<'giftRecordId'>>('/do/giftCard/rejectGiftCard')
export const getGiftDetailApi = lz<GiftRecord>('/do/giftCard/getGiftDetail')
export const findMyGiftRecordPageApi = lz<PageResult<GiftRecord>>('/do/giftCard/findMyGiftRecordPage')
export const findBuyableGiftCardListApi = lz<BuyableGiftCards>('/do/giftCard/findBuyableGiftCardList')
export const findGiftCardConsumePageApi = lz<PageResult<GiftCardConsumption>>('/do/giftCard/findMyGiftCardConsumePage')
export const findMyAllGiftCardConsumePageApi = lz<PageResult<GiftCardConsumption>>(
  '/do/giftCard/findMyAllGiftCardConsumePage',
)
export const getMyAllGiftCardConsumeStatsApi = lz<GiftCardConsumeStats>('/do/giftCard/getMyAllGiftCardConsumeStats')
/**
 * The constant and its path differ in name. Its answer has the same type as that of
 * `getMyAllGiftCardConsumeStatsApi`, so swapping the two compiles and shows other figures.
 */
export const findMyConsumeStatsApi = lz<GiftCardConsumeStats>('/do/giftCard/getMyGiftCardConsumeStats')

/**
 * Unlike in `MealPayment`, `code` and `appToken` must be named here. If `appToken` has no value,
 * `request` still takes it out of the body and sends the member's own token.
 */
type Purchase = 'giftCardId' | 'buyCount' | 'totalMoney' | 'type' | 'payChannel' | 'payName' | 'code' | 'appToken'

/**
 * The same fields are declared both in `data` and beside it, so callers have to be ready to find
 * them in either place. `status` is declared only beside it.
 */
export const buyGiftCardApi = lz<
  GiftCardPurchase,
  Fields<Purchase, 'pointsPrice' | 'orderNo'>,
  GiftCardPurchase & { status?: string }
>('/do/giftCard/buyGiftCard')
export const buyGiftCardByIntegralApi = lz<{ orderNo?: string }, Fields<'giftCardId' | 'buyCount'>>(
  '/do/giftCard/buyGiftCardByIntegral',
  brief,
)
/**
 * Gift cards spell it `orderNo`, the orders under `/do/order` spell it `orderno`. Keys go out as
 * they are, and `Fields` keeps an object with the other spelling from compiling.
 */
export const cancelGiftCardOrderApi = lz<unknown, Fields<'orderNo'>>('/do/giftCard/cancelGiftCardOrder', brief)
export const getGiftCardOrderInfoApi = lz<VoucherOrderRecord, object, VoucherOrderRecord>(
  '/do/giftCard/getGiftCardOrderInfo',
)
export const findMyGiftCardOrderPageApi = lz<OrderPage<VoucherOrderRecord>>('/do/giftCard/findMyGiftCardOrderPage')
export const getGiftCardPayCodeApi = lz('/do/giftCard/getGiftCardPayCode')
/**
 * This `secretKey` is a field of the body and belongs to the card. It has nothing to do with the
 * header of the same name that `client.ts` adds to requests.
 */
export const activatePhysicalCardApi = lz<
  { issueAmount?: Numeric; balance?: Numeric },
  Fields<'giftCardNo' | 'secretKey'>
>('/do/giftCard/activatePhysicalCard')

export const getUserStoreAPI = lz<AreaStore[]>('/do/writeOff/getUserStore')
export const getGroupOrderPageAPI = lz('/do/writeOff/getGroupOrderPage')
export const updateStoreStatusAPI = lz<unknown, Fields<'storeId' | 'status'>>('/do/writeOff/updateStoreStatus')
export const getStoreWriteOffSaleAPI = lz<WriteOffSales>('/do/writeOff/getStoreWriteOffSale')
/**
 * What the code stands for may be described in `data` or, for an order, in `orderBase` and
 * `goodsInfo` beside it. These are all optional, so check what has come before showing it.
 */
export const getWriteOffInfoAPI = lz<
  PresentedCoupon,
  object,
  { codeType?: Numeric; orderBase?: FoodOrderRecord; goodsInfo?: HandoverLine[] }
>('/do/writeOff/getWriteOffInfo')
/**
 * `money` is needed for every code. Taking the write-off back with `cancelWriteOffCodeAPI` needs
 * the `code` alone.
 */
export const writeOffCodeAPI = lz<unknown, Fields<'code' | 'storeId' | 'money'>>('/do/writeOff/writeOffCode')
export const getOrderWriteOffPageAPI = lz<PageResult<FoodOrderRecord>>('/do/writeOff/getOrderWriteOffPage')
export const getCouponWriteOffPageAPI = lz<PageResult<CouponWriteOff>>('/do/writeOff/getCouponWriteOffPage')
export const cancelWriteOffCodeAPI = lz<unknown, Fields<'code'>>('/do/writeOff/cancelWriteOffCode')
export const getStoreWriteOffTotalApi = lz<WriteOffTotals>('/do/writeOff/getStoreWriteOffTotal')
export const getOrderWaitWriteOffPage = lz<PageResult<FoodOrderRecord>>('/do/writeOff/getOrderWaitWriteOffPage')
/**
 * Same path as `writeOffCodeAPI`, but any object compiles here. Prefer the other where the fields
 * should be checked.
 */
export const writeOffCode = lz('/do/writeOff/writeOffCode')

export const getStrQRImageApi = lz<{ qrCode?: string; barCode?: string }>('/do/common/getStrQRImage')
export const getDrivingLicenseInfoApi = lz<RecognisedLicence>('/do/common/getDrivingLicenseInfo')
export const getDriverLicenseInfoApi = lz<RecognisedLicence>('/do/common/getDriverLicenseInfo')
/**
 * The policy's fields are read from the answer itself; `data` stays `unknown`.
 */
export const getAliyunOSSApi = lz<unknown, object, StoragePolicy>('/do/common/getAliyunOSS')
export const getCityTreeApi = lz<Province[]>('/do/common/getCityTree')
export const getNewestVersionApi = lz<VersionInfo>('/do/common/getNewestVersion')

/**
 * From here on `post` is used without a key, so the base is that of `default`: this goes to
 * `/api/applets/do/mapi/organization/online/findStoreData`. Changing `post` to `lz` would send it
 * behind `/api/kvh5` instead.
 */
export const findStoreDataApi = post('/mapi/organization/online/findStoreData')
export const wifiAuthApi = post('/mapi/third/pvktMember/wifiAuth')
export const findAllminiApi = post('/mapi/third/pvktmini/findAll')
export const loginByCodeApi = post('/mapi/diancan/auth/loginByCode')
export const minipayApi = post('/mapi/diancan/pay/minipay')
export const notifyApi = post('/mapi/diancan/pay/notify')
export const cancelApi = post('/mapi/diancan/pay/cancel')
