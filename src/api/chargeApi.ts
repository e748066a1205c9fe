/** Endpoints for charging, few in use. Check your import: `appApi` has others of the same names. */
import type { ChargeCar, ChargingMembership, StationGun } from '@/types'
import { get, post } from './endpoint'

/**
 * The path goes behind the base of the key `default`, so `/memberApp/getMemberCarList` is asked
 * for at `/api/applets/do/memberApp/getMemberCarList`. What a caller hands to a `get` goes out as
 * params, and what it hands to a `post` as the body, so that changing one into the other moves the
 * fields as well.
 */
export const getMemberCarList = get<ChargeCar[]>('/memberApp/getMemberCarList')
/**
 * Without a type argument the answer's `data` is `unknown`, and the request may be any object.
 * Callers have to narrow the one, and the compiler finds no misspelt field in the other.
 */
export const memberDetail = post('/memberApp/memberDetail')
export const saveMemberCar = post('/memberApp/saveMemberCar')
export const updateMemberCar = post('/memberApp/updateMemberCar')
/**
 * On success `request` hands the answer back without storing a token from it, so the caller has to
 * take out what it needs. The login path that `client.ts` tolerates is another one: a refusal of
 * this one rejects.
 */
export const xcxlogin = post('/memberApp/xcxLogin')
export const registerMember = post('/memberApp/registerMember')
export const unbindingMemberCar = post('/memberApp/unbindingMemberCar')

export const getMyUserCardDetails = post('/userCard/getMyUserCardDetails')

export const findMyVirtualCardByPage = get('/vcard/findMyVirtualCardByPage')

export const getWechatStationBannerList = get('/home/getWechatStationBannerList')

export const getUserQRCode = get('/user/getUserQRCode')
export const getSetPayPasswordValidcode = post('/user/getSetPayPasswordValidcode')
export const validoSetPayPasswordCode = post('/user/validoSetPayPasswordCode')
export const setUserPayPassword = post('/user/setUserPayPassword')
export const getUserPosition = post('/user/getUserPosition')

export const findWechatStationStar = post('/station/findWechatStationStar')

export const findUserBalance = post('/stationCharging/findUserBalance')
export const findTimeQuantum = post('/stationCharging/findTimeQuantum')
export const findUserPlates = post('/stationCharging/findUserPlates')
export const findChargingGun = post('/stationCharging/findChargingGun')
export const findChargingInfo = post('/stationCharging/findChargingInfo')
export const wechatPayXcx = post('/stationCharging/wechatPayXcx')

export const serviceAreaCharging = get('/chargingStationApp/serviceAreaChargingPilesAreBusyReminder')
export const getStationDetail = post('/chargingStationApp/getStationDetail')
export const getStationRuleCostTime = post('/chargingStationApp/getStationRuleCostTime')
export const getMemberCommentPage = post('/chargingStationApp/getMemberCommentPage')
export const getStationPage = post('/chargingStationApp/getStationPage')

/**
 * `StationGun[]` is what callers may count on when they compile. `request` only casts the body, so
 * a list that is missing shows up first where it is read.
 */
export const getStationGunList = post<StationGun[]>('/chargingGunApp/getStationGunList')
export const findPileDetails = post('/chargingGunApp/findPileDetails')
/**
 * Neither `post` nor `request` sends anything again. A rejection because no answer came leaves
 * open whether the back end has acted, so look up how things stand before another try.
 */
export const startChargingGun = post('/chargingGunApp/startChargingGun')
export const stopChargingGun = post('/chargingGunApp/stopChargingGun')

export const createBookingOrder = get('/chargingOrderApp/createBookingOrder')
export const getOrderPage = get('/chargingOrderApp/getOrderPage')
export const getOrderDetail = post('/chargingOrderApp/getOrderDetail')
export const createChargingOrderBefore = post('/chargingOrderApp/createChargingOrderBefore')
export const createChargingOrder = post('/chargingOrderApp/createChargingOrder')
/**
 * No timeout is set here. A caller that doesn't want to wait the full 60 seconds for a lost answer
 * passes `brief` as the second argument, which `post` spreads over its own options.
 */
export const payOrder = post('/chargingOrderApp/payOrder')
export const getOrderPayInfo = post('/chargingOrderApp/getOrderPayInfo')
export const getMemberOnlineOrder = post('/chargingOrderApp/getMemberOnlineOrder')
export const realTimeOrderInfo = post('/chargingOrderApp/realTimeOrderInfo')
export const realTimeOrderInfoList = post('/chargingOrderApp/realTimeOrderInfoList')
export const createTopUpOrder = post('/chargingOrderApp/createTopUpOrder')

/**
 * This path starts with a capital letter, unlike those of the group above. Paths go out as they
 * are written, so bringing the two into line would change the request.
 */
export const bookingOrderChangeChargingOrder = get('/ChargingOrderApp/bookingOrderChangeChargingOrder')

export const getAgreementRead = get('/chargingWxCarPosition/getAgreementRead')
export const readAgreement = get('/chargingWxCarPosition/readAgreement')
export const getAgreement = get('/chargingWxCarPosition/getAgreement')
export const getStationCarPosition = get('/chargingWxCarPosition/getStationCarPosition')
/**
 * The constant and the path have different names here, as with `cancelBookingOrder` and
 * `cancelOrder` below. Search for the path when you compare a call with the network log.
 */
export const getStationBookingRule = get('/chargingWxCarPosition/getRule')
export const getBookingOrderInfo = get('/chargingWxCarPosition/getBookingOrderInfo')
export const cancelBookingOrder = get('/chargingWxCarPosition/cancelOrder')
export const getBookingOrder = get('/chargingWxCarPosition/getBookingOrder')
export const getRemindData = post('/chargingWxCarPosition/getRemindData')

/**
 * The capital at the start belongs to this path too, and sets it apart from the group above.
 */
export const downLock = get('/ChargingWxCarPosition/downLock')

export const addOrderComments = post('/order/addOrderComments')
export const userCardPayOrder = post('/order/userCardPayOrder')
export const wechatPay = post('/order/wechatPay')
export const cancleNoPayOrder = post('/order/cancleNoPayOrder')

export const getTitleList = get('/memberInvoice/getTitleList')
export const getUserTitle = get('/memberInvoice/getUserTitle')
export const getUserInvoiceDetails = get('/memberInvoice/getInvoiceInfo')
export const handleReopen = get('/memberInvoice/userReopen')
/**
 * Mind the crossed names: this one asks for `getInvoiceListGroupingByTime`, while the path
 * `getInvoiceList` belongs to `getUserRecord` below. Going by the constant's name alone leads to
 * the wrong answer.
 */
export const getInvoiceList = get('/memberInvoice/getInvoiceListGroupingByTime')
export const getUserInvoicableOrderPage = get('/memberInvoice/getInvoiceOrderPage')
export const getUserRecord = get('/memberInvoice/getInvoiceList')
export const addUserTitle = post('/memberInvoice/addUserTitle')
export const delUserTitle = post('/memberInvoice/delUserTitle')
export const userInvoiceing = post('/memberInvoice/applyInvoice')

export const sendEmail = get('/invoice/sendEmail')
export const updateInvoiceLookUp = post('/invoice/updateInvoiceLookUp')
export const aliChaRuKaBao = post('/invoice/aliChaRuKaBao')
export const getRisesQrcode = post('/invoice/getRisesQrcodeDecryption')
export const getInvoiceTime = post('/invoice/getInvoiceTime')

export const getUserIsMenu = post('/menu/getUserIsMenu')

export const getUserMembershipInfo = get('/charging/membership/getUserMembershipInfo')
export const payMembership = post('/charging/membership/payMembership')
export const getPayMembership = post('/charging/membership/getPayMembership')
export const getIsMembershipAndActivity = post<ChargingMembership>('/charging/membership/getIsMembershipAndActivity')

export const getUserRechargeActivityAll = post('/promotion/getUserRechargeActivityAll')

export const findUserBalanceRecordByPage = get('/balance/findUserBalanceRecordByPage')
export const getUserBlanceAccount = post('/balance/getUserBlanceAccount')

export const rechargePay = post('/pay/rechargePay')
export const getOrderIsPay = post('/pay/getOrderIsPay')
