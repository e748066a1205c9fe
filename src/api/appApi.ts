/*
 * Turns back-end paths into callable functions, so that the rest of the program calls a function
 * and doesn't spell out a path. Nearly everything is a constant built on load by `post`, `get` or
 * `lz`, whose type arguments give the shape of the answer's data, the fields to send and whatever
 * the answer carries beside its data. Declarations are mostly grouped by the first part of their
 * path. The few functions at the end do work of their own: one adds a header, one decodes the
 * member's phone number and sorts refusals, and one wraps a plain JSON file to look like an
 * answer. Nothing here keeps state between calls or enforces an order among them.
 */
import { configOrigin, phoneLetters } from '@/settings'
import type {
  ApiResponse,
  BalanceOrder,
  BalanceRecord,
  Bargain,
  BargainActivity,
  BargainGift,
  BargainHelper,
  BargainOrder,
  BargainStanding,
  BillReward,
  CardPointsRecord,
  CommonProblem,
  CompanyStationOrder,
  ComplaintRecord,
  ConvenienceCoupon,
  CooperationCoupon,
  Coupon,
  CouponCount,
  CouponPackage,
  CouponPackageDetail,
  EnergyStation,
  GiftExchange,
  InformationActivity,
  InvitationCampaign,
  InvitationCount,
  InvitationGift,
  InvitationRecord,
  InvitationShare,
  Invitee,
  InvoicableMonth,
  InvoicableOrder,
  InvoiceRecord,
  InvoiceTitle,
  LinkBenefit,
  LinkLimits,
  LinkRules,
  ListedTeam,
  LotteryDraw,
  LotteryOffer,
  LotteryPrize,
  LotteryRecord,
  LotteryState,
  LotteryWinner,
  MemberGift,
  MemberInfo,
  MembershipOrder,
  MembershipPurchase,
  MembershipState,
  Numeric,
  OrderPage,
  PackagePurchase,
  PageResult,
  PayMsg,
  PayOrderResult,
  PointsGift,
  PointsRecord,
  PointsSummary,
  PresentedGift,
  RechargeAccount,
  RechargeCoupon,
  RecommendedStation,
  ReferralDetail,
  ReferralPage,
  ReferralReward,
  ReferralStats,
  ShareRecord,
  ShippingAddress,
  SignState,
  StationAddData,
  StationBanner,
  StationBillAnswer,
  StationComment,
  StationCoupon,
  StationOrder,
  StorageAssignment,
  StoredValueCard,
  TeamActivities,
  TeamMember,
  TeamProfile,
  TeamRuleDetail,
  UserCodes,
  UserPro,
  VirtualCard,
  WelcomeGift,
} from '@/types'
import { textOf } from '@/utils/values'
import { endsSession, receive, request, type RequestOptions } from './client'
import { brief, type Fields, get, lz, post } from './endpoint'
import { getMemberInfoApi } from './lzApi'

/**
 * Where a call has no type arguments, as here, this declaration says nothing about what to send or
 * what comes back, so the compiler can't catch a misspelled field. Add the types when a caller
 * starts to depend on the answer.
 */
export const loginOut = post('/user/loginOut')
export const addUserRealName = post('/user/addUserRealName')
export const updateHeadimage = post('/user/updateHeadimage')
/**
 * Type arguments go by position, so `object` has to fill the second place before the third can be
 * given. It lets through an object with whatever fields, which leaves the request unchecked. The
 * third argument describes what lies beside `data` in the answer: here the benefits are the data
 * and the rules sit next to them.
 */
export const immediatelyCoupon = post<LinkBenefit[], object, LinkRules>('/user/immediatelyCoupon')
export const immediatelyReceive = post<unknown, Fields<'id' | 'isNew'>>('/user/immediatelyReceive')
export const findUserReceive = post<LinkLimits>('/user/findUserReceive')
export const xcxgetinfo = post('/user/xcxgetinfo')
export const getPointReminder = post('/user/getPointReminder')
export const updateBirthday = post('/user/updateBirthday')
export const rechargeCardRecharge = post('/user/rechargeCardRecharge')
export const getUserQRCode = post<string, object, UserCodes>('/user/getUserQRCode')
export const improveUserInformation = post('/user/improveUserInformation')
export const confirmCode = post('/user/confirmCode')
export const updateUserPhone = post<unknown, Fields<'code' | 'newUserPhone' | 'newCode' | 'type'>>(
  '/user/updateUserPhone',
)
export const updateUserInfo = post('/user/updateUserInfo')
export const switchUserOil = post('/user/switchUserOil')
export const isSqCompanyMemberInfo = post('/user/isSqCompanyMemberInfo')
export const setPayPassword = post('/user/setPayPassword')
export const couponRevolve = post('/user/couponRevolve')
export const getWashCouponRedirect = post('/user/getWashCouponRedirect')
export const synchronizeMembers = post('/user/synchronizeMembers')
export const getUsableCards = post('/user/getUsableCards')
export const bindingCard = post('/user/bindingCard')
export const unBundlingCard = post('/user/unBundlingCard')
export const findCardList = post('/user/findCardList')
export const findRechargeRecord = post('/user/findRechargeRecord')
export const addOrderFeedback = post('/user/addOrderFeedback')
/**
 * The exported name and the path are independent, and here they differ. Renaming the constant
 * affects only the importers, but changing the string changes which address is asked. Search by
 * path, not by name, to find out who uses a back-end call.
 */
export const wechartLogin = post('/user/xcxlogin')
export const webcodeLogin = post<unknown, Fields<'codeid'>>('/user/userLogin')
/**
 * Asks the same path as `xcxgetinfo` above. The two are separate functions with separate
 * importers, so a new path or type has to be entered in both.
 */
export const wechartGetinfo = post('/user/xcxgetinfo')
/**
 * With all five names in the first argument of `Fields`, a caller has to supply each one,
 * `redirectPath` included. The `url` in the answer is optional and lies beside the member's data,
 * so read it from the answer itself and be ready for it to be absent.
 */
type PhoneRegistration = Fields<'key' | 'phone' | 'code' | 'type' | 'redirectPath'>
export const weChatRegistr = post<MemberInfo, PhoneRegistration, { url?: string }>('/user/initUserPhoneNumberByPhone')
/**
 * The same path is also asked with `get` further down, by `findMyVirtualCardByAppIdOrUserId`. Only
 * this `post` one has a type for the cards, so the two can't be swapped without checking both the
 * method and the code that reads the result.
 */
export const findVirtualCard = post<VirtualCard[]>('/user/findMyVirtualCardByAppIdOrUserId')
export const updateAgainPassword = post('/user/updatePassword')
export const findMyVirtualCardByAppIdOrUserIdAndCardId = get('/user/findMyVirtualCardByAppIdOrUserIdAndCardId')
export const getUserRealName = get<unknown, object, { status?: Numeric }>('/user/getUserRealName')
export const getImproveUserInformation = get('/user/getImproveUserInformation')
export const getUserIntegralRecord = get<PageResult<CardPointsRecord>>('/user/getUserIntegralRecord')
export const getUserIntegral = get<PointsSummary>('/user/getUserIntegral')
export const getMakeInviteCode = get<unknown, object, { code?: string; name?: string }>('/user/getMakeInviteCode')
export const findMyVirtualCardByAppIdOrUserId = get('/user/findMyVirtualCardByAppIdOrUserId')
export const getBalanceRecordPageOrList = get<PageResult<BalanceRecord>>('/user/getBalanceRecordPageOrList')
export const getUserInvitationDetails = get<WelcomeGift>('/user/getInvitationDetails')

/**
 * `'default'` is written out because `brief` is the third argument and can't be passed without
 * filling the second. Several calls that pay, place an order or cancel one pass the same pair;
 * keep it when changing their types or paths.
 */
export const confirmWriteOff = post<unknown, Fields<'shopId' | 'couponNum' | 'source'>>(
  '/coupon/confirmWriteOff',
  'default',
  brief,
)
export const getCouponBag = post<CouponPackage[]>('/coupon/getCouponBag')
/**
 * `Fields` takes the required names first and the optional ones second. So `{ id: 7 }` is a
 * complete `PackageForm`, while `number`, `code` and `stationid` can be added as needed. Both ways
 * of buying a package extend this form, so a name made required here is required of both.
 */
export type PackageForm = Fields<'id', 'number' | 'code' | 'stationid'>
/**
 * Here `priceType` is required on top of the package form, so `{ id: 7 }` alone doesn't compile.
 * The payment message and the order number arrive merged in one data object; `orderno` is
 * optional, so check it before passing it to a call that requires one.
 */
export const clickCouponBag = post<PayMsg & { orderno?: string }, PackageForm & Fields<'priceType'>>(
  '/coupon/clickCouponBag',
  'default',
  brief,
)
export const getUserCarrBalance = post<unknown, object, { balance?: Numeric; integral?: Numeric }>(
  '/coupon/getUserCarrBalance',
)
export const getCouponBagDetail = post<CouponPackageDetail>('/coupon/getCouponBagDetail')
/**
 * `never` in the first place means that this part adds no required names, leaving `priceType`
 * optional. `{ id: 7 }` is therefore enough here, unlike for `clickCouponBag`. The answer's data
 * is `unknown`, so no payment message can be expected from it.
 */
export const userCardPayCouponBag = post<unknown, PackageForm & Fields<never, 'priceType'>>(
  '/coupon/userCardPayCouponBag',
  'default',
  brief,
)
export const getUserCouponBagOrder = post<PackagePurchase[]>('/coupon/getUserCouponBagOrder')
export const bldIncreaseCoupon = post<unknown, Fields<'couponUserId' | 'userid'>>('/coupon/bldIncreaseCoupon')
/**
 * Despite its name this gives no `PageResult` but lists of orders under string keys. Unless
 * `noUncheckedIndexedAccess` is on, TypeScript claims a list for whatever key is looked up, though
 * a key that isn't there reads as undefined. Go through the entries, or check before using a list.
 */
export const getCouponCardBagPage = post<Record<string, InvoicableOrder[]>>('/coupon/getCouponCardBagPage')
/**
 * An application for an invoice. Either `orderids` says which orders it is for, or, if those are coupon packages, `ids`.
 */
export type InvoiceForm = Fields<
  'style' | 'type' | 'title' | 'invoicetitle' | 'number' | 'email',
  'invoiceid' | 'remark' | 'ishistory' | 'orderNo' | 'issend' | 'start' | 'end' | 'orderids' | 'rateNo' | 'ids'
>
/**
 * Four calls share `InvoiceForm`: this one, `userInvoiceing`, `applyInvoiceApi` and
 * `invoiceOrderShop`. A new required field therefore has to be supplied by the callers of all
 * four. As `orderids` and `ids` are both optional, the compiler accepts a form with neither or
 * with both; choosing the right one is up to the caller.
 */
export const couponBagInvoice = post<Numeric, InvoiceForm>('/coupon/couponBagInvoice')
export const getBagInvoice = post<InvoiceRecord>('/coupon/getBagInvoice')
export const getStationInvoiceConfig = post<Numeric>('/coupon/getStationInvoiceConfig')
export const getUserCoupons = post<RechargeCoupon[]>('/coupon/getUserCoupons')
export const getNearExpirationDateAllList = post('/coupon/getNearExpirationDateAllList')
export const getCouponDetails = post<Coupon>('/coupon/getCouponDetails')
export const bingingCoupon = post<unknown, Fields<'usercouponid' | 'plateNumber'>>('/coupon/bingingCoupon')
export const getCouponTotal = post<{ total?: CouponCount[] }>('/coupon/getCouponTotal')
export const getAdventCouponTotal = post('/coupon/getAdventCouponTotal')
export const getCouponStoreTotal = post('/coupon/getCouponStoreTotal')
export const getCouponPage = post<PageResult<Coupon>>('/coupon/getCouponPage')
/**
 * The page of coupons comes as `pageInfo` beside the data, which is `unknown`. Code written for
 * `getCouponPage`, where the page is the data itself, finds no rows here unless it reads the other
 * field.
 */
export const getCouponStorePage = post<unknown, object, { pageInfo?: PageResult<ConvenienceCoupon> }>(
  '/coupon/getCouponStorePage',
)
/**
 * Names the coupon `couponid`, where `bldIncreaseCoupon` calls its field `couponUserId`. Both also
 * take `userid`, so a form made for one looks nearly right for the other but lacks a required
 * field.
 */
export const giventoCoupon = post<unknown, Fields<'couponid' | 'userid'>>('/coupon/increaseCoupon')
export const getCouponDetailsByCon = post<ConvenienceCoupon>('/coupon/getCouponStoreDetail')
export const getCouponByStationId = get<StationCoupon[]>('/coupon/getCouponByStationId')
export const getAllCoupon = get<(Coupon & CooperationCoupon)[]>('/coupon/getAllCoupon')
/**
 * Shares its path with `getCouponPage` and differs by method: this one uses `get`, that one
 * `post`. A change of path concerns both.
 */
export const getWriteoffCouponPage = get('/coupon/getCouponPage')

/**
 * None of the eight fields is optional, so a caller with no bank account or remark to give still
 * has to pass the key. Inserting and updating share the form, and updating adds just the `id` of
 * the title to change.
 */
type TitleForm = Fields<'type' | 'title' | 'number' | 'address' | 'phone' | 'deposit' | 'account' | 'remark'>
export const insertInvoiceLookUp = post<unknown, TitleForm>('/invoice/insertInvoiceLookUp')
export const updateInvoiceLookUp = post<unknown, TitleForm & Fields<'id'>>('/invoice/updateInvoiceLookUp')
export const userInvoiceing = post<Numeric, InvoiceForm>('/invoice/userInvoiceing')
/**
 * The key is called `invoiceid` here, but `id` in `updateInvoiceLookUp`. Passing a title's update
 * form to this call doesn't satisfy its type.
 */
export const delInvoiceLookUp = post<unknown, Fields<'invoiceid'>>('/invoice/delInvoiceLookUp')
export const setDefaultRises = post('/invoice/setDefaultRises')
export const sendEmail = post('/invoice/sendEmail')
export const retryNN = post<unknown, Fields<'receiptId'>>('/invoice/retryNN')
export const getUserInvoiceLookUp = get<InvoiceTitle[], object, { email?: string }>('/invoice/getUserInvoiceLookUp')
export const getRisesLike = get<InvoiceTitle[]>('/invoice/getRisesLike')
export const getRisesQrcode = get('/invoice/getRisesQrcode')
/**
 * Each of the calls for redoing an invoice is keyed differently: `recordid` here, `receiptId` for
 * `retryNN` and `orderNo` for `userReopenApi`. Don't move an identifier from one to another merely
 * because the calls look alike.
 */
export const handleReopen = get<unknown, Fields<'recordid'>>('/invoice/handleReopen')
export const findOrderInfo = get<{ recordid?: Numeric }>('/invoice/findOrderInfo')
export const getUserInvoiceDetails = get<InvoiceRecord>('/invoice/getUserInvoiceDetails')
export const getOrderByUserInvoiceIdPage = get('/invoice/getOrderByUserInvoiceIdPage')
export const getUserInvoicableOrderPage = get<InvoicableMonth[]>('/invoice/getUserInvoicableOrderPage')
export const getUserRecord = get<PageResult<InvoiceRecord>>('/invoice/getUserRecord')
export const getHistoryInvoicable = get<PageResult<InvoiceRecord>>('/invoice/getHistoryInvoicable')
export const getHistoryOrder = get<OrderPage<StationOrder>>('/invoice/getUserHistoryOrderPage')

export const plateCipher = post('/station/plateCipher')
export const findUserCipher = post('/station/findUserCipher')
export const getConsumeStationPage = post('/station/getConsumeStationPage')
export const getSearchForRecentSites = post('/station/searchForRecentSites')
export const getJymmzf = post('/station/jymmzf')
export const commontOilgasList = post('/station/getOilgasList')
export const getBannerByCard = get<StationBanner[]>('/station/getBannerByCard')
export const getStationBanner = get('/station/getStationBanner')
export const getStationDetail = get<EnergyStation>('/station/getStationDetail')
export const getStationFuel = get('/station/getStationFuel')
export const getPaymentPublicize = get<{ background?: string; jumpurl?: string }>('/station/getPaymentPublicize')
export const getStationPage = get<PageResult<RecommendedStation>>('/station/getStationPage')
export const getStationAndChargingPage = get('/station/getStationAndChargingPage')
export const getChargingPage = get('/station/getChargingPage')
export const getNearestStation = get('/station/thirdSelectLatLngStation')

export const getOrderPayMoney = post('/order/getOrderPayMoney')
export const noPayOrder = post('/order/noPayOrder')
export const queryNoPayOrder = post('/order/queryNoPayOrder')
export const getYXLOrderDetail = post('/order/getYXLOrderDetail')
export const oneClickRefuel = post('/order/oneClickRefuel')
export const cancleNoPayOrder = post<unknown, Fields<'orderno'>>('/order/cancleNoPayOrder', 'default', brief)
export const getPayAfterOrderDetails = post<BillReward[], object, StationBillAnswer>('/order/getPayAfterOrderDetails')
/**
 * The forms for ordering a recharge and for paying it have only `stationid` in common by name. The
 * card, for one, is `ucardid` here and `usercardid` in `RechargePaymentForm`. The coupon field is
 * optional here but required there, so build the second form field by field and don't spread this
 * one into it.
 */
export type RechargeOrderForm = Fields<
  'ucardid' | 'accountid' | 'money' | 'rechargeid',
  'usercouponid' | 'stationid' | 'stationIdent' | 'code'
>
export const createAddUserBalanceOrder = post<string, RechargeOrderForm>(
  '/order/createAddUserBalanceOrder',
  'default',
  brief,
)
/**
 * Only `type` is required. Whether `teamid`, `groupid`, `ruleid` or `money` is needed can't be
 * told from the type, so the compiler accepts `{ type: 1 }` even where a caller ought to send
 * more. The answer may also bring a `teamid` beside the order.
 */
type PlaceForm = Fields<'type', 'teamid' | 'groupid' | 'ruleid' | 'money'>
// The paths of `createUserBalanceOrder` and `removeOrderPay` are assumed, not confirmed.
export const createUserBalanceOrder = post<BalanceOrder, PlaceForm, { teamid?: Numeric }>(
  '/order/createUserBalanceOrder',
  'default',
  brief,
)
export const removeOrderPay = post<unknown, Fields<'orderno'>>('/order/removeOrderPay')
export const getByShopName = post<string>('/order/getByShopName')
export const getOrderTotalByUserId = post('/order/getOrderTotalByUserId')
export const getOrderDetail = get<StationOrder>('/order/getOrderDetail')
export const oneClickCollection = get('/order/oneClickCollection')
/**
 * The payment message arrives in a different place from call to call. Here it is `payMsg`, beside
 * the data; for `clickCouponBag`, `bottomLayerPay` and `rechargePay` it is the data itself; for
 * `wechatPayApi` it is one level deeper, in the data's own `data`. Code that starts a payment has
 * to pick the right place for the call it made.
 */
export const channelScanPay = get<unknown, Fields<'money' | 'payType' | 'channetOrderNo'>, { payMsg?: PayMsg }>(
  '/order/channelScanPay',
  'default',
  brief,
)
export const getUserOrders = get<OrderPage<StationOrder>>('/order/getUserOrders')

export const getUserPro = post<UserPro>('/wechat/card/getUserPro')
export const getUserCard = post('/wechat/card/getUserCard')
export const saveOrUpdate = post('/wechat/card/saveOrUpdate')
export const untieCard = post('/wechat/card/untieCard')
export const userSign = post<unknown, Fields<'vcardid'>>('/wechat/card/userSign')
export const saveInvitationRecord = post<InvitationShare, Fields<'invitationid'>, { brCode?: string }>(
  '/wechat/card/saveInvitationRecord',
)
export const getUserSign = get<SignState>('/wechat/card/getUserSign')
export const getInvitationDetails = get<InvitationCampaign>('/wechat/card/getInvitationDetails')
export const getInvitationRecordDetails = get<InvitationRecord[]>('/wechat/card/getInvitationRecordDetails')
export const getInvitationRecordCount = get<InvitationCount, object, { invite?: string }>(
  '/wechat/card/getInvitationRecordCount',
)
export const getInvitationGive = get<InvitationGift[]>('/wechat/card/getInvitationGive')

export const getMemberPaidMemberSave = post<MembershipState>('/center/pay/getMemberPaidMemberSave')
export const balancePayApi = post<unknown, Fields<'number' | 'pardId'>>('/center/pay/balancePay', 'default', brief)
/**
 * The data is itself an object with an optional `data`, so the payment message is read from
 * `answer.data.data`, and either level may be absent. `balancePayApi` takes the same `number` and
 * `pardId` but no `payname`, and promises no payment message.
 */
export const wechatPayApi = post<{ data?: PayMsg & { orderno?: string } }, Fields<'number' | 'pardId' | 'payname'>>(
  '/center/pay/wechatPay',
  'default',
  brief,
)
export const getOrderStatusApi = post('/center/pay/getOrderStatus')
export const getMemberPaidMemberOrderDetailApi = post<MembershipOrder>('/center/pay/getMemberPaidMemberOrderDetail')
export const getUserMemberPaidMemberApi = post('/center/pay/getUserMemberPaidMember')
export const userReopenApi = post<unknown, Fields<'orderNo'>>('/center/pay/userReopen')
export const applyInvoiceApi = post<Numeric, InvoiceForm>('/center/pay/applyInvoice')
export const getPayRecordApi = post<PageResult<MembershipPurchase>>('/center/pay/getPayRecord')

export const getJumpParam = post<{ phone?: string; page?: string }>('/agg/getJumpParam')
export const changeMemberPhone = post<string, Fields<'type' | 'phone' | 'code' | 'ident'>>('/agg/changeMemberPhone')
export const phoneLogin = post('/agg/phoneLogin')
/**
 * Only this call and `h5Login` pass `'base'`; the others leave the second argument out or say
 * `'default'`. It is as much a part of the call as the path, so keep it when copying or rewriting
 * the line.
 */
export const weChatOfficialAccountRegistration = post('/agg/weChatOfficialAccountRegistration', 'base')
export const h5Login = post('/agg/login', 'base')
export const scanCodeEnterGroup = post('/agg/ScanCodeEnterGroup')
export const changePhoneLogin = post('/agg/changePhone')
export const getStationAndCodeByCode = get('/agg/getStationAndCodeByCode')

export const userCompanyInvoice = post('/company/userCompanyInvoice')
export const getCompanyPlatePage = get('/company/getCompanyPlatePage')
export const getCompanyCanInvoiceStation = get('/company/getCompanyCanInvoiceStation')
export const getInvoiceHeaderListByName = get('/company/getInvoiceHeaderListByName')
export const getUserCompany = get('/company/getUserCompany')
/**
 * A different path from `handleReopen` above, under `/company` and not `/invoice`. The two paths
 * end alike, and a module can't export one name twice, hence the suffix. Importing the wrong one
 * still compiles wherever the argument fits both.
 */
export const handleReopenNew = get('/company/handleReopen')
export const getUserBalance = get('/company/getCompanyPlateById')
export const getCompanyOrders = get<OrderPage<CompanyStationOrder>>('/company/getOrderPage')

export const getUserPreSendById = post<PresentedGift>('/gift/getUserPreSendById')
export const exchangeCouponCode = post<unknown, Fields<'code'>>('/gift/exchangeCouponCode')
export const findGetGiftByPage = post<PageResult<GiftExchange>>('/gift/findGetGiftByPage')
export const userUndoGiftGoupon = post<unknown, Fields<'recordid'>>('/gift/userUndoGiftGoupon')
export const getGiftByPage = get<PageResult<PointsGift>>('/gift/getGiftByPage')
export const getGiftDetail = get<PointsGift>('/gift/getGiftDetail')
/**
 * Takes the `id` of a gift, while `userUndoGiftGoupon` wants a `recordid`. The identifier used
 * here therefore can't be reused as it stands to undo the exchange.
 */
export const userGetGiftGoupon = get<unknown, Fields<'id'>>('/gift/userGetGiftGoupon', 'default', brief)
export const getGiftPage = get<PageResult<MemberGift>>('/gift/getGiftPage')

export const getWechatDistributorPromotionPage = post<ReferralPage>(
  '/distributorPeople/getWechatDistributorPromotionPage',
)
export const findDistributorPeopleById = post('/distributorPeople/findDistributorPeopleById')
export const myPromotion = post<ReferralStats>('/distributorPeople/myPromotion')
export const getMyInvitation = post<PageResult<Invitee>>('/distributorPeople/getMyInvitation')
export const getMyBenefits = post<PageResult<ReferralReward>>('/distributorPeople/getMyBenefits')
export const inviteNow = post<ReferralDetail, Fields<'proid' | 'invitationCode'>>('/distributorPeople/inviteNow')
export const getDistributorUser = post('/distributorPeople/getDistributorUser')

export const findDefaultPromotion = post('/promotion/findDefaultPromotion')
export const findSqCompanyPromotion = post('/promotion/findSqCompanyPromotion')
export const getHYUserRechargeActivityAll = post('/promotion/getHYUserRechargeActivityAll')
export const getUserRechargeActivityAll = post<RechargeAccount[]>('/promotion/getUserRechargeActivityAll')
/**
 * Identical in path and type to the line above. Both names are exported, so a change to one has to
 * be made to the other if their callers are to go on getting the same accounts.
 */
export const findAllRechargeGiveActivityAll = post<RechargeAccount[]>('/promotion/getUserRechargeActivityAll')

/**
 * The first five names are required, `imageJson` and `tagIds` among them, so a complaint without
 * pictures or tags still has to pass those keys. The card and the service area may be left out.
 */
export type ComplaintForm = Fields<
  'type' | 'tagIds' | 'issue' | 'phone' | 'imageJson',
  'vcardid' | 'serviceAreaCode' | 'serviceAreaName'
>
export const addComplaintRecord = post<unknown, ComplaintForm>('/complaintRecord/addComplaintRecord')
export const findComplaintTagsByVCardId = get('/complaintRecord/findComplaintTagsByVCardId')
export const findComplaintRecordById = get('/complaintRecord/findComplaintRecordById')
export const findCommonProblemList = get<CommonProblem[]>('/complaintRecord/findCommonProblemList')
export const findComplaintRecordPage = get<PageResult<ComplaintRecord>>('/complaintRecord/findComplaintRecordPage')

export const getTeamUser = post<TeamMember[], object, { userstatus?: Numeric }>('/rechargegroup/getTeamUser')
export const getshareLink = post<ShareRecord>('/rechargegroup/getshareLink')
export const getGroupRule = post<TeamRuleDetail, object, { alreadynum?: Numeric }>('/rechargegroup/getGroupRule')
export const kickUser = post<unknown, Fields<'kickid' | 'teamid'>>('/rechargegroup/kickUser')
export const getGroupProfile = post<TeamProfile>('/rechargegroup/getGroupProfile')
// The paths from here to `partakeBargain` are assumed, not confirmed.
export const getGroupDetails = post<TeamActivities>('/rechargegroup/getGroupDetails')
/**
 * This and the next two calls all give `ListedTeam[]`, so one list view can show any of them. A
 * change to that type reaches all three.
 */
export const getMyTeam = post<ListedTeam[]>('/rechargegroup/getMyTeam')
export const checkMyTeamOrderPaystatus = post<ListedTeam[]>('/rechargegroup/checkMyTeamOrderPaystatus')
export const getopenGroupTeam = post<ListedTeam[]>('/rechargegroup/getopenGroupTeam')
export const getBargainDetails = post<BargainActivity>('/bargain/getBargainDetails')
export const getBargainPresents = post<BargainOrder[], object, { ispartake?: Numeric }>('/bargain/getBargainPresents')
export const getBargainGives = post<BargainGift[]>('/bargain/getBargainGives')
export const finishRecord = post<unknown, Fields<'recordid'>>('/bargain/finishRecord')
export const getBargainOrder = post<Bargain>('/bargain/getBargainOrder')
/**
 * Gives a `Bargain`, as do `getBargainOrder` and `getBargainRecord`, but only this one also brings
 * `share` beside it. A page that gets the bargain from one of the other two must not count on
 * having something to share.
 */
export const saveBargainRecord = post<Bargain, Fields<'bargainid' | 'orderid'>, { share?: ShareRecord }>(
  '/bargain/saveBargainRecord',
)
export const getBargainRecord = post<Bargain, object, BargainStanding>('/bargain/getBargainRecord')
export const getHelpUser = post<BargainHelper[], object, { count?: Numeric }>('/bargain/getHelpUser')
/**
 * Goes by `recordid`, like `finishRecord`, and not by the `bargainid` and `orderid` that
 * `saveBargainRecord` takes. The data is a bare number; whether the member is the user meant by
 * `isuser`, and the gifts, are read beside it, and both can be absent.
 */
export const partakeBargain = post<Numeric, Fields<'recordid'>, { isuser?: boolean; gives?: BargainGift[] }>(
  '/bargain/partakeBargain',
)

export const insertUserPlate = post('/plate/insertUserPlate')
export const updateUserPlate = post('/plate/updateUserPlate')
export const deleteUserPlate = post('/plate/deleteUserPlate')
export const getUserPlatePage = get('/plate/getUserPlatePage')

export const alipayLogin = post('/zfbUser/zfbLogin')
export const alipayGetinfo = post('/zfbUser/zfbgetinfo')
export const alipayJudgePhone = post('/zfbUser/judgePhone')

export const getTailoredByUser = post('/tailored/getTailoredByUser')
export const tailoredType = post('/tailored/tailoredType')
export const getUserStatus = post<{ id?: Numeric }>('/tailored/getUserStatus')

export const findVirtualCardCanUse = post('/vcard/findVirtualCardCanUse')
export const findMyUserCardDetails = post<StoredValueCard>('/vcard/findMyUserCardDetails')
export const findMenuType = post('/vcard/findMenuType')

export const getOrderIsPay = post('/pay/getOrderIsPay')
/**
 * The field names are case-sensitive and differ between payment calls: `payName` and `payChannel`
 * here, `payname` in `wechatPayApi`, `payType` in `channelScanPay`. Each form has to be written
 * for its own call.
 */
export const bottomLayerPay = post<PayMsg, Fields<'orderno' | 'payChannel' | 'payName'>, PayOrderResult>(
  '/pay/bottomLayerPay',
  'default',
  brief,
)
export type RechargePaymentForm = Fields<
  'orderno' | 'usercardid' | 'rechargeProId' | 'rechargeCouponId',
  'stationid' | 'recommendedcode'
>
export const rechargePay = post<PayMsg, RechargePaymentForm>('/pay/rechargePay', 'default', brief)

export const getWechatStationBannerList = post('/home/getWechatStationBannerList')
export const getLableStationList = get('/home/getLableStationList')

/**
 * `commontOilgasList` asks a path with the same ending under `/station`, by `post`. Only this one
 * has a type, a list whose entries may lack `oilsname`.
 */
export const getOilgasList = get<{ oilsname?: string }[]>('/oil/getOilgasList')
export const getAllOilgasList = get('/oil/getAllOilgasList')

export const getGradeListByDeployId = post('/grade/getGradeListByDeployId')
export const getUserGradeDiscount = get('/grade/getUserGradeDiscount')

/**
 * `orderlable` and `serveice` are names of fields to send, so callers must spell them exactly so.
 * Correcting the spelling here alone would alter the request.
 */
export const addOrderComments = post<unknown, Fields<'orderid' | 'hint' | 'content' | 'orderlable' | 'serveice'>>(
  '/comments/addOrderComments',
)
export const getStationComments = get<PageResult<StationComment>>('/comments/getStationComments')

export const participationActivities = post<unknown, Fields<'adddata'>>('/wechat/promotion/participationActivities')
export const getUserIsInfo = get<InformationActivity>('/wechat/promotion/getUserIsInfo')

export const findChargingPromotion = post('/charging/order/findChargingPromotion')
export const findChargingUserCoupons = post('/charging/order/getUserCoupons')

/**
 * The names and paths of these two cross over: `getOrganizationTree` asks for the tree by phone,
 * whereas the path that ends in `getOrganizationTree` belongs to `getOrganizationTrees`. Check the
 * path before choosing one.
 */
export const getOrganizationTree = get('/organization/getOrganizationTreeByPhone')
export const getOrganizationTrees = get('/organization/getOrganizationTree')

export const getCarWashSetting = post('/carWash/getCarWashSetting')
export const getCarWashUsableCoupon = post('/carWash/getUsableCoupon')

export const getCompanyApplyRecord = post('/company/h5/companyConcat/getCompanyApplyRecord')
export const companyApply = post('/company/h5/companyConcat/companyApply')

export const getPayoutsLogs = post('/cooperation/h5/payouts/getPayoutsLogs')
export const getTotalMoneyForTime = post('/cooperation/h5/payouts/getTotalMoneyForTime')
export const getAccountDetailsList = post('/cooperation/h5/payouts/getAccountDetailsList')
export const payout = post('/cooperation/h5/payouts/payout')
export const getDivider = get('/cooperation/h5/payouts/getPayouts')

export const getLogisticsCompanyByDividerList = post('/cooperation/h5/divideAccounts/getLogisticsCompanyByDividerList')
export const getDivideAccountOrderPage = get('/cooperation/h5/divideAccounts/getDivideAccountOrderPage')
export const getDivideAccountInfo = get('/cooperation/h5/divideAccounts/getDivideAccountInfo')
export const getOrderCountMoney = get('/cooperation/h5/divideAccounts/getOrderCountMoney')

export const getUserCouponPage = post<PageResult<CooperationCoupon>>('/cooperation/h5/cooCoupon/getUserCouponPage')
export const getServerCoupon = post<CooperationCoupon>('/cooperation/h5/cooCoupon/getUserCouponDetail')

export const getRegionCode = post('/cooperation/h5/divider/getRegionCode')
export const openAccount = post('/cooperation/h5/divider/addDivider')

export const saveBuryingPoint = post('/cooperation/h5/buryingPoint/saveBuryingPoint')
export const getHomeClass = post('/cooperation/h5/home/getHomeClass')
export const cooperationApply = post('/cooperation/h5/cooperationConcat/cooperationApply')
export const getShopList = get('/cooperation/h5/shop/getShopList')
export const getDividendPlatformList = get('/cooperation/h5/dividendPlatform/getDividendPlatformList')

export const thirdPartyLogin = post('/bld/login/thirdPartyLogin')
export const invoiceOrderShop = post<Numeric, InvoiceForm>('/bld/bldInvoice/invoiceOrder')
/**
 * `StorageAssignment` stands both for the data and for what lies beside it, so its fields may turn
 * up at either level. A reader has to look in both places.
 */
export const getUpdateFilePath = post<StorageAssignment, object, StorageAssignment>('/common/getUpdateFilePath')
export const getLotteryZone = post<LotteryOffer[]>('/center/activity/getPrizeDrawZoneList')
export const luckdrawlistApi = post<LotteryPrize[], object, LotteryState>('/luck/list')
export const luckdrawRecordsApi = post<LotteryWinner[]>('/luck/records')
/**
 * The outcome of the draw is read beside the data, which is `unknown`. The lottery is named by
 * `id` here but by `luckid` in `getLuckNumberApi`.
 */
export const luckdrawStartApi = post<unknown, Fields<'id'>, LotteryDraw>('/luck/start')
export const getLuckNumberApi = post<unknown, Fields<'luckid'>>('/luck/getlucknumber')
export const getUserLuckRecord = post<LotteryRecord[]>('/luck/getUserLuckRecord')
/**
 * The data is a whole answer in its own right, so the addresses are in `answer.data.data`. Success
 * of the outer answer doesn't by itself show that the inner one succeeded.
 */
export const getRecentlyLuckDrawShippingAddressApi = post<ApiResponse<ShippingAddress[]>>(
  '/luck/getRecentlyLuckDrawShippingAddress',
)
/**
 * Both `recordid` and `prizeid` are required along with the name, phone and address; only
 * `kaddress` and `information` can be left out.
 */
type PrizeForm = Fields<'sname' | 'phone' | 'address' | 'recordid' | 'prizeid', 'kaddress' | 'information'>
export const addLuckDrawShippingAddressApi = post<unknown, PrizeForm>('/luck/addLuckDrawShippingAddress')
export const getWechatConfigSignApi = post('/wechat/getWechatConfigSign')
export const getWxMoldId = post('/pushWechatMessage/getWxMoldId')
export const getSiteList = post('/miniDevice/getSiteList')
export const getOrderList = post('/miniOrder/getOrderList')
export const sendCode = post('/')
export const getStationGuns = get('/gun/getStationGuns')
export const getStationAddData = get<StationAddData>('/wechat/wechatStation/getStationAddData')
export const findPromontion = get('/companyStation/findPromontion')
export const getBalanceRecord = get('/divider/getBalanceRecord')

/**
 * `lz` builds the calls whose paths begin with `/do/`. Don't swap it for `post` or `get` just
 * because the declarations look alike.
 */
export const getMemberIntegralRecordPage = lz<PageResult<PointsRecord>>('/do/user/getMemberIntegralRecordPage')
export const initUserPhoneNumber = lz('/do/login/wxRegister')

/**
 * Calls `request` directly because the header depends on what the caller passes. The `appid` goes
 * out twice, in the data and in the header. If it is null or undefined, the header still gets a
 * string, while the data is sent as it was given.
 */
export const adminLogin = (data: { appid?: string }) =>
  request({ url: '/user/adminlogin', data, header: { appid: data.appid ?? '' } })

/**
 * A letter's position in `phoneLetters` is its digit: if the letters began with x, y, z, then
 * "zxy" would give 2, 0, 1 and so "201". Characters not found have index -1 and are dropped, or
 * "-1" would end up in the number. Each position must stay below ten, or one letter would yield
 * two digits. Decoding twice loses the number unless digits are among the letters, so pass only
 * encoded text.
 */
const phoneDigits = (letters: string) =>
  [...letters]
    .map(letter => phoneLetters.indexOf(letter))
    .filter(digit => digit >= 0)
    .join('')

/**
 * Gives the member's record, with the phone number decoded from letters. If the session is over, gives the back end's
 * refusal instead. Rejects with any other refusal: that doesn't tell whether the member is still logged in.
 */
export async function getUserInfo(data?: object, options?: RequestOptions): Promise<ApiResponse<MemberInfo>> {
  // If this call rejects, the rejection passes to the caller unchanged; the checks below see only
  // answers that did arrive, including refusals.
  const answer = await getMemberInfoApi(data, options)
  // Three cases part here: a success goes on, a refusal that ends the session goes on too and is
  // returned, and every other refusal is thrown. A caller must therefore still check `success` on
  // what it gets. What is thrown is a plain object with `code` and `msg`, not an `Error`, so
  // `instanceof Error` fails and there is no stack.
  if (!answer.success && !endsSession(answer)) throw { code: answer.code, msg: answer.msg }
  // A refusal that ends the session also reaches this line and may have no data, hence the `?.`.
  const phone = answer.data?.phone
  // The spreads make new objects, leaving the received answer with its encoded phone; writing into
  // it could get the number decoded twice if that object were used again. `textOf` comes first
  // because `phoneDigits` spreads its argument into characters, which fails on a number. With no
  // phone, the very answer received is returned, not a copy.
  return phone ? { ...answer, data: { ...answer.data, phone: phoneDigits(textOf(phone)) } } : answer
}

/**
 * Gives the configuration the `msg`, `code` and `data` of a back-end answer, so callers can read
 * it in the same manner. There is no `success` field, so the test that `getUserInfo` makes doesn't
 * work on this result.
 */
export async function getConfig() {
  // The code '200' below is fixed, not taken from the reply. It is reached only if `receive`
  // resolves; a rejection leaves the function here, so callers have to catch it and can't detect a
  // failure from `code`.
  const data = await receive({ url: `${configOrigin}/config/config.json` })
  return { msg: '操作成功', code: '200', data }
}
