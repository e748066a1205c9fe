// @vitest-environment node
import dayjs from 'dayjs'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import {
  addOrderComments,
  balancePayApi,
  changeMemberPhone,
  confirmWriteOff,
  couponBagInvoice,
  createAddUserBalanceOrder,
  createUserBalanceOrder,
  findGetGiftByPage,
  findMyUserCardDetails,
  finishRecord,
  getAllCoupon,
  getBalanceRecordPageOrList,
  getBargainPresents,
  getCompanyOrders,
  getCouponByStationId,
  getGiftPage,
  getJumpParam,
  getMyTeam,
  getPayRecordApi,
  getStationComments,
  getUserIntegral,
  getUserIntegralRecord,
  getUserCarrBalance,
  getUserCouponBagOrder,
  getUserInvoicableOrderPage,
  getUserOrders,
  getUserRecord,
  inviteNow,
  luckdrawStartApi,
  myPromotion,
  partakeBargain,
  removeOrderPay,
  saveBargainRecord,
  userCardPayCouponBag,
  wechatPayApi,
} from '@/api/appApi'
import {
  buyGiftCardApi,
  buyGiftCardByIntegralApi,
  cancelRechargeOrderApi,
  cancelWriteOffCodeAPI,
  createBaseOrderApi,
  createOrderCommentApi,
  createOrderPaidApi,
  findBuyableGiftCardListApi,
  findGiftCardConsumePageApi,
  findMyAllGiftCardConsumePageApi,
  findMyGiftCardOrderPageApi,
  findMyGiftCardPageApi,
  generateUserQrCodeDataApi,
  getAreaStoreDetailApi,
  getAreaStorePageApi,
  getInternalWalletConsumeRecordPageApi,
  getMemberCapitalApi,
  getMemberDynamicCodeApi,
  getMemberInfoApi,
  getMyGiftCardStatsApi,
  getOrderBaseInfoApi,
  getOrderCommentCountApi,
  getOrderUsableActivityApi,
  getOrderWriteOffPageAPI,
  getPaidDetailApi,
  getRechargeOrderInfoApi,
  getStoreWaresDetail,
  getStoreWriteOffSaleAPI,
  getStoreWriteOffTotalApi,
  getUserOrderPageApi,
  getUserStoreAPI,
  giftUserGiftCardApi,
  payOrderBaseApi,
  signInApi,
  writeOffCodeAPI,
} from '@/api/lzApi'
import {
  applyForAfterSale,
  countRefund,
  getMallOrder,
  getMallOrders,
  getMallPayInfo,
  payMallOrder,
  syncMallPayment,
} from '@/api/mallApi'
import {
  applyRefundOrder,
  appOfflineOrderInfo,
  getAppOfflineOrder,
  getDeliverOrder,
  getMemberInfo,
  payDistributionOrder,
  payOnlineOrder,
  refundOrderDetail,
} from '@/api/shopApi'
import type { UsableCoupon } from '@/types'
import { roundMoney } from '@/utils/money'
import { control } from './control'
import { GENERAL } from './couponKinds'
import { give, MONEY, POINTS } from './gifts'
import { card, changesOf } from './memberCard'
import { addMember, memberOf } from './members'
import { energyStations } from './network/energyStations'
import { tableMeals } from './network/tableMeals'
import { newNumber } from './numbers'
import { orders, type Sold } from './orders'
import { ask, make, mallHeaders, startAnew, tokenOf } from './testing'

/**
 * The balances checked below are mostly those of the first member. The second plays the friend or
 * teammate where a test needs two people.
 */
const [MEMBER, COLLEAGUE] = ['13800000001', '13800000002']
const all = { page: 1, limit: 999 }

// Figures such as 126.8 yuan and 2680 points are counted from the opening state, so each test has
// to begin there and not with what the test before it left.
beforeEach(startAnew)

/**
 * Ties requests to one member: the token is made once and goes with each call. A refusal becomes
 * an Error with the back end's message, so that a test can match it with rejects.toThrow. An
 * answer whose data is null or absent comes back whole.
 */
function asMember(phone: string) {
  const headers = { token: tokenOf(phone) }
  return async (endpoint: { path: string }, data: object = {}) => {
    const answer = await ask(endpoint, data, headers)
    if (!answer.success) throw new Error(answer.msg)
    return answer.data ?? answer
  }
}
type Ask = ReturnType<typeof asMember>

/**
 * The mall takes headers of its own, which have to be awaited before the first request. Unlike
 * asMember, this doesn't throw on a refusal but hands back data alone. A test that expects the
 * mall to refuse therefore calls ask itself and reads state and msg.
 */
async function inMall(phone: string) {
  const headers = await mallHeaders(phone)
  return async (endpoint: { path: string }, data: object = {}) => (await ask(endpoint, data, headers)).data
}

/** The balance after every change, the newest first; each must follow from the one before. */
function followed(changes: { amount: number; after: number }[]): number {
  // The entry at index + 1 is the older one. If a change of -20 leaves 466.2, the entry below it
  // must say 486.2. The oldest has nothing below it, so it is only checked for not being negative.
  changes.forEach(({ amount, after }, index) => {
    expect(after).toBeGreaterThanOrEqual(0)
    const before = changes[index + 1]?.after
    if (before !== undefined) expect(after).toBeCloseTo(before + amount, 2)
  })
  // The newest entry holds the present balance. An empty history counts as 0.
  return changes[0]?.after ?? 0
}

/** What each purse holds, which is also what the last line of its history says. */
async function balances(ask: Ask) {
  const card = await ask(findMyUserCardDetails)
  // Maps each accountid to its balance, with one request for the history of each purse. The result
  // is later read by key, 1 for general and 2 for fuel, so the order in which the card lists the
  // purses doesn't matter.
  const held = Object.fromEntries(
    await Promise.all(
      card.balanceAccounts.map(async ({ accountid, balance, give }: Record<string, string>) => {
        const { records } = await ask(getBalanceRecordPageOrList, { ...all, accountid })
        // A change comes as two texts, the member's own money and the gift, while balanceafter
        // covers both. Each needs Number first, since + would join the texts.
        const last = followed(
          records.map(({ balance, giving, balanceafter }: Record<string, string>) => ({
            amount: Number(balance) + Number(giving),
            after: Number(balanceafter),
          })),
        )
        expect(last).toBeCloseTo(Number(balance) + Number(give), 2)
        return [accountid, last]
      }),
    ),
  )
  // Without an accountid the history covers the whole card. Its newest line must equal the card's
  // own money and gifts together, so the card needs at least one record.
  const { records } = await ask(getBalanceRecordPageOrList, all)
  expect(Number(records[0].balanceafter)).toBeCloseTo(Number(card.balance) + Number(card.givesurplusquota), 2)

  const { content } = await ask(getUserIntegralRecord, { ...all, timeType: 4 })
  const points = followed(
    content.map(({ number, numberafter }: Record<string, number>) => ({ amount: number, after: numberafter })),
  )
  // The total comes from another request than the history, and must equal the history's newest
  // line.
  expect(await ask(getUserIntegral)).toMatchObject({ countIntegral: points })
  return { general: held[1], fuel: held[2], points }
}

// Mixes orders that are settled outside, through payOrder, with purchases that come straight out
// of a purse. The totals are compared once at the end, where a wrong step shows in the sum of its
// purse; balances also checks that the lines of each history follow from one another.
test('after a member has recharged, bought and paid, each balance matches its history', async () => {
  const ask = asMember(MEMBER)
  expect(await balances(ask)).toEqual({ general: 126.8, fuel: 275, points: 2680 })

  const recharge = async (order: object) => {
    const orderno = await ask(createAddUserBalanceOrder, order)
    await make('payOrder', { orderno })
  }
  await recharge({ accountid: 2, money: 2000, rechargeid: 2070, usercouponid: 31 })
  // The amount is text here and a number in the recharge before. The expected 368.8 comes out only
  // if the back end adds it as a number.
  await recharge({ accountid: 1, money: '300', rechargeid: -1 })
  await ask(userCardPayCouponBag, { id: 3, priceType: 3 })
  // createOrderPaidApi makes an order without settling it. Its answer goes to payOrder as it
  // stands, so it must carry what payOrder needs to find that order.
  for (const ruleId of [3, 1]) await make('payOrder', await ask(createOrderPaidApi, { ruleId }))
  await ask(balancePayApi, { pardId: 1, number: 1 })
  await ask(buyGiftCardByIntegralApi, { giftCardId: 3 })
  await make('payAtPump')
  // A bill of 43.2 earns 43 points: the fraction counts for nothing.
  await make('useCode', { code: await ask(getMemberDynamicCodeApi), amount: 43.2 })
  await ask(signInApi)

  expect(await balances(ask)).toEqual({
    // 126.8 + 300 - 4.9 for the package - 19.9 for the membership + 10 as its gift - 43.2 at the till
    general: 368.8,
    // 275 + 2090 - 312.4 at the pump
    fuel: 2052.6,
    // 2680 - 200 for the package + 500 from the membership - 1200 for a gift card + 36 from the pump + 43 from the till
    // + 2 for the day
    points: 1861,
  })
  const { expiryTime } = await ask(getPaidDetailApi)
  // Only the year and month are compared, so the day of expiry is left open.
  expect(expiryTime).toContain(dayjs().add(13, 'month').format('YYYY.MM'))

  const coupons: Record<string, string>[] = await ask(getAllCoupon, { status: 1 })
  const held = (name: string) => coupons.find(coupon => coupon.name === name)
  expect(held('洗车券')).toMatchObject({ carNamber: expect.stringContaining('data:image/png') })
  expect(held('全场通用券')).toMatchObject({ rules: [{ type: 1, useMount: 100 }, { type: 3 }] })
  expect(coupons.filter(({ name }) => name === '加油满减券')).toHaveLength(2)
  const goods = await ask(getGiftPage, { type: 3, pagenumber: 0, pagesize: 99 })
  expect(goods.content).toContainEqual(expect.objectContaining({ giftname: '途憩保温杯', isexchange: 0 }))
})

// The back ends tell the same balance and points in different fields and formats. The test sends
// purchases, gains and refunds through several of them, then compares their reports with the
// histories and not with fixed sums. The prize of the draw can therefore be anything.
test('after orders, refunds and a draw, the back ends name the same balance and points of the member', async () => {
  const ask = asMember(MEMBER)
  const mall = await inMall(MEMBER)
  const pay = (orderno: string) => make('payOrder', { orderno })

  const meal = { storeId: 2401, goodsInfo: [{ id: 2401000, number: 1 }], payAmount: 27 }
  const { orderno } = await ask(createBaseOrderApi, meal)
  await ask(payOrderBaseApi, { ...meal, orderno, payName: '微信' })
  await pay(orderno)
  await make('payAtPump')
  await pay(await ask(createAddUserBalanceOrder, { accountid: 1, money: 200 }))
  await ask(buyGiftCardByIntegralApi, { giftCardId: 3 })
  await ask(luckdrawStartApi, { id: 11 })

  // newMallOrder returns an address, and the number to pay with stands in its query.
  const paySn = new URLSearchParams((await make('newMallOrder')).split('?')[1]).get('paySn')!
  // Paying in the mall takes three steps: choose the method, settle the payment outside, and have
  // the mall read the result. The order is looked up in the list for state 20 only after that.
  await mall(payMallOrder, { paySn, payMethod: 'combo' })
  await pay(paySn)
  await mall(syncMallPayment, { paySn })
  const { orderSn } = (await mall(getMallOrders, { orderState: 20 })).list[0]
  const [{ orderProductId, productNum }] = (await mall(getMallOrder, { orderSn })).childOrdersVOS[0]
    .orderProductListVOList
  // Each product goes in as its id and number joined by a hyphen, such as 12-1. The amount that
  // comes back is what the application for the return then asks for.
  const { maxReturnMoney } = await mall(countRefund, { orderProductInfos: `${orderProductId}-${productNum}` })
  const productList = [{ orderProductId, afsNum: productNum }]
  const [afsSn] = await mall(applyForAfterSale, { afsType: 3, productList, finalReturnAmount: maxReturnMoney })
  await make('agreeToReturn', { afsSn })

  const gadget = { id: 1, goodsName: '保温杯', img: '', number: 1, payAmount: 3.4, payIntegral: 200 }
  const sale = { storeId: 2401, goodsInfo: [gadget], totalNumber: 1, payAmount: 3.4, payIntegral: 200 }
  const bought = await ask(createBaseOrderApi, { ...sale, payName: '线下支付' })
  await ask(payOnlineOrder, { orderNumber: bought.orderno })
  await make('handOverPointsOrder')
  // Refunds the meal that was paid first, after other changes have come on top of it. A refund
  // must therefore work from the present balance and points, not put old ones back.
  await make('payOrder', { orderno, outcome: 'refunded' })

  // balances is read first and gives the figures for the comparisons. Some back ends write the
  // balance as text with two decimals, others as a number, hence toFixed in some lines only.
  const { general, points } = await balances(ask)
  expect(await ask(getUserCarrBalance)).toMatchObject({ balance: general.toFixed(2), integral: points })
  expect(await ask(getMemberCapitalApi)).toMatchObject({ walletBalance: general, integral: points })
  expect(await ask(getMemberInfo)).toMatchObject({ presentBalance: general.toFixed(2), historyTotalPoints: points })
  expect(await ask(getMemberInfoApi)).toMatchObject({ integral: points })
  // The mall tells these figures for the number of an order, and the first order has been paid and
  // returned, so another is made. It gives points as money, 100 to the yuan: 2680 points would be
  // 26.8.
  const next = new URLSearchParams((await make('newMallOrder')).split('?')[1]).get('paySn')
  expect(await mall(getMallPayInfo, { paySn: next })).toMatchObject({
    balanceAvailable: general,
    integralAvailable: points / 100,
    giftCardBalanceAvailable: Number((await ask(getMyGiftCardStatsApi)).totalBalance),
  })
})

// The first order shows that store 2408 refuses ordinary goods. The other two get through at
// stores without online orders, one because it is paid at the counter for other goods, the other
// because it is for a table meal.
test('a store that takes no orders online still sells table meals, and goods for points', async () => {
  const ask = asMember(MEMBER)
  const order = (storeId: unknown, id: unknown, payName?: string) =>
    ask(createBaseOrderApi, { storeId, goodsInfo: [{ id, number: 1 }], payAmount: 2, payName })
  await expect(order(2408, 2408000)).rejects.toThrow('当前店铺暂不支持在线订单')
  expect(await order(2408, 2408501, '线下支付')).toHaveProperty('orderno')
  // Looks for any table meal at a store without online orders, so the test doesn't depend on its
  // ids. The data must have at least one.
  const { store, record } = tableMeals.find(({ store }) => !store.record.isOnlineOrder)!
  expect(await order(store.record.id, record.id)).toHaveProperty('orderno')
})

// Both orders are made before either is paid, while the coupon is still free. The first payment
// uses it up, and the second order is refused as soon as it names the same coupon, before any
// money moves.
test('a member can pay for a meal only with coupons whose minimum it reaches, and with each only once', async () => {
  const ask = asMember(MEMBER)
  const offered = async (payAmount: number) => {
    const { coupons } = await ask(getOrderUsableActivityApi, { payAmount })
    return coupons.map(({ entityCode }: { entityCode: string }) => entityCode)
  }
  expect(await offered(30)).toEqual(['FD0003', 'FD0200'])
  const bill = { storeId: 2401, goodsInfo: [{ id: 2401000, number: 1 }], payAmount: 27 }
  const [first, second] = [await ask(createBaseOrderApi, bill), await ask(createBaseOrderApi, bill)]
  // The meal costs 30 without the coupon: 30 - 3 leaves the 27 of the bill.
  const couponInfo = [{ couponCode: 'FD0003', discount: 3 }]
  const pay = ({ orderno }: object & { orderno?: string }) =>
    ask(payOrderBaseApi, { ...bill, orderno, payName: '微信', couponInfo })
  await pay(first)
  await make('payOrder', first)
  expect(await offered(30)).toEqual(['FD0200'])
  // Points follow the amount paid after the discount: 27 yuan bring 27 points, not 30.
  expect(await balances(ask)).toMatchObject({ points: 2680 + 27 })
  await expect(pay(second)).rejects.toThrow('该券已核销')
})

// Naming a coupon in a payment request must not spend it yet. The second request for the same
// order leaves the coupon out and replaces the first, so the settled payment uses none and FD0003
// is still on offer.
test('a member keeps a coupon that they take off a meal again before paying', async () => {
  const ask = asMember(MEMBER)
  const bill = { storeId: 2401, goodsInfo: [{ id: 2401000, number: 1 }] }
  const order = await ask(createBaseOrderApi, bill)
  const couponInfo = [{ couponCode: 'FD0003', discount: 3 }]
  // Spreading order brings in its orderno, which makes both requests concern the same order. Their
  // amounts, 24 and 27, differ by the coupon's 3.
  await ask(payOrderBaseApi, { ...bill, ...order, payName: '微信', payAmount: 24, couponInfo })
  await ask(payOrderBaseApi, { ...bill, ...order, payName: '微信', payAmount: 27 })
  await make('payOrder', order)
  const { coupons } = await ask(getOrderUsableActivityApi, { payAmount: 30 })
  expect(coupons.map(({ entityCode }: UsableCoupon) => entityCode)).toContain('FD0003')
})

// A coupon is checked again when the payment settles, not only when the order names it. Here the
// counter takes it in between, so the payment is refused. The second half covers the usual way:
// the payment spends the coupon, and a refund makes it usable again.
test('a member can’t pay for a meal with a coupon that has just been used at the counter', async () => {
  const ask = asMember(MEMBER)
  const bill = { storeId: 2401, goodsInfo: [{ id: 2401000, number: 1 }], payAmount: 24 }
  const order = async (couponCode: string) => {
    const { orderno } = await ask(createBaseOrderApi, bill)
    await ask(payOrderBaseApi, { ...bill, orderno, payName: '微信', couponInfo: [{ couponCode, discount: 3 }] })
    return { orderno }
  }
  const meal = await order('FD0003')
  await make('useCode', { code: 'FD0003' })
  await expect(make('payOrder', meal)).rejects.toThrow('该券已核销')
  // The order ends in a state of its own. In the table of slow payments further down, 0 is an
  // unpaid meal and 1 a paid one.
  expect((await ask(getOrderBaseInfoApi, meal)).orderBase).toMatchObject({ status: 5 })
  const codes = async () =>
    (await ask(getOrderUsableActivityApi, { payAmount: 30 })).coupons.map((coupon: UsableCoupon) => coupon.entityCode)
  expect(await codes()).toEqual(['FD0200'])

  const other = await order('FD0200')
  await make('payOrder', other)
  expect(await codes()).toEqual([])
  await make('payOrder', { ...other, outcome: 'refunded' })
  expect(await codes()).toEqual(['FD0200'])
})

// The discount of 27 equals the price, so nothing is left to settle outside. The request to pay
// has to finish the order and spend the coupon by itself, which is why payOrder isn't called here.
test('a member whose coupon covers the full price of a meal needn’t pay anything', async () => {
  const ask = asMember(MEMBER)
  const bill = { storeId: 2401, goodsInfo: [{ id: 2401000, number: 1 }], payAmount: 0 }
  const { orderno } = await ask(createBaseOrderApi, bill)
  const couponInfo = [{ couponCode: 'FD0200', discount: 27 }]
  expect(await ask(payOrderBaseApi, { ...bill, orderno, payName: '微信', couponInfo })).toMatchObject({
    status: '0000',
  })
  // FD0200 is gone although no payment was settled, and FD0003 hasn't been touched.
  expect(await ask(getOrderUsableActivityApi, { payAmount: 30 })).toMatchObject({ coupons: [{ entityCode: 'FD0003' }] })
})

// Three codes draw on three purses: the member's card, their gift cards and the colleague's
// internal wallet.
test('a till refuses a member’s code if the bill is higher than their balance', async () => {
  const [member, colleague] = [asMember(MEMBER), asMember(COLLEAGUE)]
  const { payCode } = await colleague(generateUserQrCodeDataApi, { cardType: 1 })
  const codes = [
    await member(getMemberDynamicCodeApi),
    (await member(generateUserQrCodeDataApi, { cardType: 2 })).payCode,
    payCode,
  ]
  // The same codes are used again in the next line, so a refusal for lack of money must not use up
  // a code.
  for (const code of codes) await expect(make('useCode', { code, amount: 5000 })).rejects.toThrow('余额不足')
  for (const code of codes) await make('useCode', { code, amount: 20 })

  // 486.20 less the bill of 20 leaves 466.20, so the refused 5000 has left no trace.
  expect(await colleague(getMemberCapitalApi)).toMatchObject({ insideBalance: '466.20' })
  const year = new Date().getFullYear()
  // No month is sent, so the page holds the records of the whole year. This answer has the change
  // as a number, while the one for gift cards has it as text.
  const { records } = await colleague(getInternalWalletConsumeRecordPageApi, { ...all, year })
  expect(records[0]).toMatchObject({ changeAmount: -20, beforeBalance: '486.20', afterBalance: '466.20' })
  const cards = await member(findMyAllGiftCardConsumePageApi, all)
  expect(cards.records[0]).toMatchObject({ changeAmount: '-20.00' })
  expect(await member(getMyGiftCardStatsApi)).toMatchObject({ totalBalance: '192.50' })
})

// A snapshot before the purchase is compared with one after the refund. It covers the histories,
// each purse with own money and gift apart, the number of usable coupons and the gifts on offer,
// so something that a refund forgets to take back shows up.
test('a refund returns the member’s money and points, and takes back what came with the purchase', async () => {
  const ask = asMember(MEMBER)
  const held = async () => {
    const { balanceAccounts } = await ask(findMyUserCardDetails)
    const gifts = await Promise.all([1, 3].map(type => ask(getGiftPage, { type, pagenumber: 0, pagesize: 99 })))
    return [await balances(ask), balanceAccounts, (await ask(getAllCoupon, { status: 1 })).length, gifts]
  }
  const before = await held()
  await ask(userCardPayCouponBag, { id: 3, priceType: 3 })
  // The package costs 4.9 yuan and 200 points: 126.8 - 4.9 = 121.9 and 2680 - 200 = 2480.
  expect(await balances(ask)).toMatchObject({ general: 121.9, points: 2480 })
  // The refund is asked for twice. The state must still equal the first snapshot, so the second
  // request must not pay anything back again.
  for (const outcome of ['refunded', 'refunded']) await make('payOrder', { outcome })
  expect(await held()).toEqual(before)

  // Of the account's 315 yuan 15 were a gift, which is spent last.
  await make('payOrder', { orderno: await ask(createAddUserBalanceOrder, { accountid: 2, money: 40 }) })
  const filled = await held()
  await make('payAtPump')
  // 315 - 312.4 leaves 2.6 in the purse, and the pump adds 36 points to 2680.
  expect(await balances(ask)).toMatchObject({ fuel: 2.6, points: 2716 })
  const [{ value: bills }] = await ask(getUserInvoicableOrderPage)
  // The 300 of the member's own money go first, then 12.4 of the gift. Only the own money can be
  // put on an invoice.
  expect(bills[0]).toMatchObject({ paymoney: 312.4, useGiveBalance: 12.4, canInvoiceMoney: 300 })
  await make('payOrder', { outcome: 'refunded' })
  // The refund must return 300 as own money and 12.4 as gift. A refund into one part alone would
  // give the right sum and still fail here, since the snapshot holds both parts.
  expect(await held()).toEqual(filled)
})

// Two packages at 9.9 share one invoice of 19.8. Refunding the first must not take the second off
// the invoice.
test('after a refund, the invoice covers only the purchases that are left', async () => {
  const ask = asMember(MEMBER)
  const orderids: string[] = []
  while (orderids.length < 2) {
    await ask(userCardPayCouponBag, { id: 3, priceType: 1 })
    // Paying doesn't tell the order's number here, so it is read from the newest entry of the
    // list. This has to happen before the next purchase.
    orderids.push((await ask(getUserCouponBagOrder))[0].orderno)
  }
  await ask(couponBagInvoice, { ids: orderids, title: '林晓路' })
  await make('issueInvoices')
  await make('payOrder', { orderno: orderids[0], outcome: 'refunded' })
  // The list has the newest first, so the refunded order, which was bought first, comes second.
  const bought = (await ask(getUserCouponBagOrder)).slice(0, 2)
  expect(bought).toMatchObject([{ payStatus: 2 }, { orderno: orderids[0], payStatus: 3 }])
  const { records } = await ask(getUserRecord, all)
  // The record of 19.8 stays in the list, and one for the 9.9 that is left stands above it.
  expect(records.slice(0, 2)).toMatchObject([
    { money: 9.9, invoicerush: 1 },
    { money: 19.8, invoicerush: 0 },
  ])
})

// The card was bought with points. While 10 yuan of it are with a friend, a refund would give back
// the full price for a card that isn't whole, so it is refused. Once the gift comes back, the same
// refund goes through and the points return to 2680.
test('a gift card can’t be refunded while a friend has part of its money', async () => {
  const ask = asMember(MEMBER)
  const { orderNo: orderno } = await ask(buyGiftCardByIntegralApi, { giftCardId: 3 })
  // The newest card comes first, which is the one just bought.
  const [{ id: userGiftCardId }] = (await ask(findMyGiftCardPageApi, all)).records
  await ask(giftUserGiftCardApi, { userGiftCardId, toUserId: 2, giftAmount: 10 })
  await expect(make('payOrder', { orderno, outcome: 'refunded' })).rejects.toThrow('不能退款')
  await make('refuseGift')
  await make('payOrder', { orderno, outcome: 'refunded' })
  expect(await balances(ask)).toMatchObject({ points: 2680 })
})

// Compares the purses themselves and not only their sum, so the bonus has to leave the gift part
// and the 500 the member's own part.
test('a refunded recharge takes its bonus with it, and shows as a refund in the history', async () => {
  const ask = asMember(MEMBER)
  const before = (await ask(findMyUserCardDetails)).balanceAccounts
  const orderno = await ask(createAddUserBalanceOrder, { accountid: 2, money: 500, rechargeid: 570, usercouponid: 31 })
  await make('payOrder', { orderno })
  await make('payOrder', { orderno, outcome: 'refunded' })
  expect((await ask(findMyUserCardDetails)).balanceAccounts).toEqual(before)
  // The filter must find exactly one record: toMatchObject with an array also checks its length.
  const { records } = await ask(getBalanceRecordPageOrList, { ...all, type: 4 })
  expect(records).toMatchObject([{ name: '会员卡充值退款' }])
})

// Cancelling doesn't stop a payment that is already open in the pay app. The order stays closed
// while no money has come, and turns into a refund once it has. It must not become a completed
// recharge, which the unchanged balances at the end confirm.
test('a member who pays for a recharge after cancelling it gets the money back', async () => {
  const ask = asMember(MEMBER)
  const before = await balances(ask)
  const orderno = new URLSearchParams((await make('newRechargeOrder')).split('?')[1]).get('orderno')
  await ask(cancelRechargeOrderApi, { orderno })
  const [CLOSED, REFUNDED] = [3, 2]
  // The steps act on one order, so their sequence matters: the two without money come first. The
  // last shows that another payment leaves the refunded order as it is.
  for (const [outcome, status] of [
    ['unpaid', CLOSED],
    ['stuck', CLOSED],
    ['slow', REFUNDED],
    ['paid', REFUNDED],
  ]) {
    await make('payOrder', { orderno, outcome })
    // The second argument of expect names the outcome in the failure message, as the loop runs the
    // same check four times.
    expect(await ask(getRechargeOrderInfoApi, { orderno }), `${outcome}`).toMatchObject({ status })
  }
  expect(await balances(ask)).toEqual(before)
})

// Each row names the request for a list, the fields for number and state, and the values for
// unpaid and paid. They have to be told apart because 1 means paid for a meal but unpaid for a
// gift card.
test.each([
  ['a meal', getUserOrderPageApi, ['orderno', 'status', 0, 1]],
  ['a gift card', findMyGiftCardOrderPageApi, ['orderNo', 'payStatus', 1, 2]],
  ['fuel', getUserOrders, ['orderno', 'paystatus', 0, 1]],
] as const)('a payment that takes a while still shows in the member’s list of orders: %s', async (_, list, told) => {
  const ask = asMember(MEMBER)
  const [number, state, unpaid, paid] = told
  const listed = async () => (await ask(list, all)).records as Record<string, unknown>[]
  // The opening data must hold an unpaid order of each kind.
  const orderno = (await listed()).find(order => order[state] === unpaid)![number]
  await make('payOrder', { orderno, outcome: 'slow' })
  // Nothing waits here: two reads of the list, and the third must show the order as paid. The list
  // itself has to take notice of a late payment, without a look at the single order.
  for (let look = 0; look < 2; look++) await listed()
  expect(await listed()).toContainEqual(expect.objectContaining({ [number]: orderno, [state]: paid }))
})

// The comparison covers the whole answer, so neither money nor points may appear in it, and no
// count may change.
test('a member earns nothing when a friend who was invited to buy fuel buys something else', async () => {
  const [ask, colleague] = [asMember(MEMBER), asMember(COLLEAGUE)]
  const before = await ask(myPromotion)
  await make('payOrder', await colleague(createOrderPaidApi, { ruleId: 1 }))
  expect(await ask(myPromotion)).toEqual(before)
})

// Calls control directly with a request made by hand, as the page is opened by a browser and not
// by an endpoint of the app.
test('the sandbox’s pay app offers to settle an order only if it was opened for one', async () => {
  const opened = async (request: object) => {
    const call = { path: '/outside/pay', method: 'GET', headers: {}, data: { outside: '1', ...request }, origin: '' }
    return String((await control(call))!.body)
  }
  const orderno = new URLSearchParams((await make('newRechargeOrder')).split('?')[1]).get('orderno')
  // The order's number stands inside the url field and not beside it, so the page has to take it
  // out of there. The second request has a prepay_id alone and names no order.
  expect(await opened({ url: `alipays://platformapi/startapp?orderno=${orderno}` })).toContain('payOrder')
  expect(await opened({ package: 'prepay_id=CH2026001-50' })).not.toContain('payOrder')
})

/**
 * A range that takes in all the orders of the sandbox. Compared as text, a time that starts with
 * 2026 lies between 2000 and 3000.
 */
const ever = { ...all, beginTime: '2000', endTime: '3000' }

// The refund must come from the order and not from the request: both amounts are sent as 9999, and
// 19.8 yuan and 1800 points come back. A second application is refused while the first is open,
// and allowed again once that has been turned down.
test('the points shop refunds what the member has paid, whatever amount they ask for', async () => {
  const ask = asMember(MEMBER)
  const { records } = await ask(getDeliverOrder, ever)
  const order = records.find(({ integrate }: Record<string, unknown>) => integrate === 1800)
  const { orderNumber } = order
  await ask(payDistributionOrder, order)
  await make('payOrder', { orderno: orderNumber })
  // 2680 - 1800 leaves 880 points.
  expect(await balances(ask)).toMatchObject({ points: 880 })

  const apply = () => ask(applyRefundOrder, { ...order, refundReason: 8, refundAmount: 9999, refundIntegrate: 9999 })
  await apply()
  await expect(apply()).rejects.toThrow('请勿重复提交')
  await make('refuseRefund', { orderNumber })
  await apply()
  await make('agreeToRefund', { orderNumber })
  expect(await balances(ask)).toMatchObject({ points: 2680 })
  expect(await ask(refundOrderDetail, order)).toMatchObject({ refundAmount: 19.8, refundIntegrate: 1800 })
})

// One order is seen through two back ends. The store's side makes it, the points shop settles and
// lists it, and both must show the same code for the counter.
test('an order for points at a store also shows among the points shop’s pick-up orders, with the same code', async () => {
  const ask = asMember(MEMBER)
  const goodsInfo = [{ id: 1, goodsName: '保温杯', img: '', number: 2, payAmount: 6.8, payIntegral: 400 }]
  const bill = { storeId: 2401, goodsInfo, totalNumber: 2, payAmount: 6.8, payIntegral: 400, payName: '线下支付' }
  const { orderno: orderNumber } = await ask(createBaseOrderApi, bill)
  await ask(payOnlineOrder, { orderNumber })
  // Two pieces at 200 points take 400 from 2680.
  expect(await balances(ask)).toMatchObject({ points: 2280 })
  const { records } = await ask(getAppOfflineOrder, ever)
  expect(records[0]).toMatchObject({ orderNumber, pickStatus: 2, integrate: 400, paymentAmount: '6.80' })
  const { deliveryCode } = (await ask(getOrderBaseInfoApi, { orderno: orderNumber })).orderBase
  // The details have prices for one piece while the order has them for both: 6.8 / 2 = 3.4 and 400
  // / 2 = 200.
  expect(await ask(appOfflineOrderInfo, { orderNumber })).toMatchObject({
    deliveryCode,
    details: [{ cashAndIntegrate: 3.4, integrateAndCash: 200, number: 2 }],
  })
  await make('handOverPointsOrder')
  // Handing the order over moves it from pickStatus 2 to 1.
  expect((await ask(getAppOfflineOrder, { ...ever, pickStatus: 1 })).records[0]).toMatchObject({ orderNumber })
  // 126.8 - 6.8 leaves 120.
  expect(await balances(ask)).toMatchObject({ general: 120 })
})

// The figures are read before and after, so the test checks the differences and doesn't depend on
// the sales in the opening data. The amount of the orders is also added up again from the list of
// those handed over.
test('the staff of a store read sales figures that match the orders handed over', async () => {
  const ask = asMember(MEMBER)
  const [{ id: storeId }] = await ask(getUserStoreAPI)
  const range = { startTime: dayjs().format('YYYY-MM-DD 00:00:00'), endTime: dayjs().format('YYYY-MM-DD 23:59:59') }
  const sales = (type?: number) => ask(getStoreWriteOffSaleAPI, { storeId, type, ...range })
  const [before, coupons] = [await sales(), await sales(3)]

  const code = await make('orderToHandOver')
  // The order is written off, taken back and written off again, and must count once: the total
  // rises by 1, not by 2.
  for (const write of [writeOffCodeAPI, cancelWriteOffCodeAPI, writeOffCodeAPI]) await ask(write, { storeId, code })
  await ask(writeOffCodeAPI, { storeId, code: 'FD8020', money: 262 })
  await ask(writeOffCodeAPI, { storeId, code: 'FD8005', money: 120 })

  const { records } = await ask(getOrderWriteOffPageAPI, { storeId, finishStartTime: range.startTime })
  const sold = records.reduce((sum: number, { payAmount }: { payAmount: number }) => sum + payAmount, 0)
  // Adding decimals can leave a remainder such as 0.30000000000000004, so the sum is rounded
  // before the comparison.
  expect(await sales()).toMatchObject({ amount: roundMoney(sold), total: before.total + 1 })
  // Without a type the figures are those of type 2.
  expect(await sales(2)).toEqual(await sales())
  // The two coupons add 115 to the amount of type 3 and 2 to its total, and don't appear among the
  // orders.
  expect(await sales(3)).toMatchObject({ amount: roundMoney(coupons.amount + 115), total: coupons.total + 2 })
})

// The rating appears in the list of stores, in the store's details and in the count of comments.
// ratings checks that the three agree, before and after the new review, and returns the store.
test('a member’s review counts in the store’s rating at once', async () => {
  const ask = asMember(MEMBER)
  const ratings = async () => {
    const { records } = await ask(getAreaStorePageApi, { name: '天山拌面馆', serviceAreaCode: 'G30-12B' })
    const store = await ask(getAreaStoreDetailApi, { storeId: records[0].id })
    const { count, avgStar } = await ask(getOrderCommentCountApi, { storeId: store.id })
    // The average is rounded to one decimal: 4.66 becomes 46.6, then 47, then 4.7.
    const expected = { comments: count, numberOfStar: Math.round(avgStar * 10) / 10 }
    expect([records[0], store]).toMatchObject([expected, expected])
    return store
  }
  const { id, numberOfStar } = await ratings()
  await ask(createOrderCommentApi, { storeId: id, number: 1 })
  // The rounded values are compared, so the store must have few enough reviews for one more to
  // shift the first decimal.
  expect((await ratings()).numberOfStar).toBeLessThan(numberOfStar)
})

// Ten minutes past midnight, an order that was placed an hour ago belongs to yesterday. The count
// for today must still find two.
test('the staff of a store read that two orders are to be handed over today, even right after midnight', async () => {
  // The clock is put back even if a check fails, or the later tests would run in the false time.
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime('2026-03-05T00:10:00+08:00')
  // beforeEach has already built the state by the real clock, so it is built again by the false
  // one.
  await startAnew()
  const ask = asMember(MEMBER)
  const [{ id: storeId }] = await ask(getUserStoreAPI)
  // The range is in the time of +08:00, where it is 00:10 on the 5th; in UTC it is still 16:10 on
  // the 4th.
  const range = { startTime: '2026-03-05 00:00:00', endTime: '2026-03-05 23:59:59' }
  expect(await ask(getStoreWriteOffTotalApi, { storeId, ...range })).toMatchObject({ waitTotal: 2 })
})

// These requests go out without a token and name the member by ident. The new number must lead to
// the same id, 1, and the old one to nobody.
test('a member who has changed their phone number is known only by the new one', async () => {
  const [ident, phone] = ['demo', '13900000009']
  await ask(changeMemberPhone, { ident, phone, code: '123456' })
  expect([memberOf(phone)?.id, memberOf(MEMBER)]).toEqual([1, undefined])
  expect((await ask(getJumpParam, { ident })).data).toMatchObject({ phone })
})

// Begins with a new member, whose points and history are empty, so the 500 points and the single
// change of 5 can come only from the two gifts.
test('points that a member gets as a gift raise their level', async () => {
  const owner = addMember('13900000009')
  const ask = asMember(owner.phone)
  expect(await ask(getMemberInfoApi)).toMatchObject({ currentGrade: '青铜会员' })
  give(owner, { type: POINTS, number: 500 }, '扫码领福利')
  give(owner, { type: MONEY, number: 5 }, '扫码领福利')
  expect(await ask(getMemberInfoApi)).toMatchObject({ currentGrade: '白银会员', integral: 500 })
  // gifts equals after: the money counts wholly as a gift and not as the member's own.
  expect(changesOf(card, owner)).toMatchObject([{ after: 5, gifts: 5 }])
})

// Looks for three digits after a point in the JSON of each order. A sum such as
// 0.30000000000000004 is found this way, while 19.8 and 19.85 pass.
test('no order in the sandbox has a price with a fraction of a cent', () => {
  // Other kinds of order may have no request, hence Partial. JSON writes null in its place, which
  // the pattern doesn't match.
  const bills = orders.map(({ amount, details }) =>
    JSON.stringify([amount, (details as Partial<Sold['food']>).request]),
  )
  expect(bills.filter(bill => /\.\d{3}/.test(bill))).toEqual([])
})

// The 500 numbers are made in one go, many of them within the same millisecond, so the time alone
// can't tell them apart.
test('orders that are made at the same moment get different numbers', () => {
  const made = Array.from({ length: 500 }, () => newNumber())
  expect(new Set(made).size).toBe(500)
})

// Covers two rules. A new code doesn't cancel the one on the other phone, so both pay. An order,
// in contrast, takes one payment: others are refused while it is on its way, and after it has
// arrived.
test('a member can pay with the codes on two phones, but not twice for the same order', async () => {
  const phones = [asMember(MEMBER), asMember(MEMBER)]
  const codes = await Promise.all(phones.map(ask => ask(getMemberDynamicCodeApi)))
  for (const code of codes) await make('useCode', { code, amount: 20 })

  const paySn = new URLSearchParams((await make('newMallOrder')).split('?')[1]).get('paySn')!
  // Calls ask directly because the answer itself matters here: inMall would drop state and msg.
  const pay = async (payMethod: string) => ask(payMallOrder, { paySn, payMethod }, await mallHeaders(MEMBER))
  expect(await pay('wechat')).toMatchObject({ state: 200 })
  await make('payOrder', { orderno: paySn, outcome: 'stuck' })
  // The method differs from that of the first payment, so the refusal has to depend on the order
  // and not on the method.
  expect(await pay('combo')).toMatchObject({ state: 255, msg: '订单正在支付，请稍后再试' })
  await make('payOrder', { orderno: paySn })
  expect(await pay('giftCard')).toMatchObject({ msg: '订单已支付' })
})

// A stuck payment is neither settled nor gone. Whichever way the sandbox counts such an order, the
// number in the member's information and the filtered list have to agree.
test('the number of unpaid orders matches their list while a payment is on its way', async () => {
  const ask = asMember(MEMBER)
  const unpaid = async () => (await ask(getDeliverOrder, { ...ever, payStatus: 2 })).records
  const [order] = await unpaid()
  await ask(payDistributionOrder, order)
  await make('payOrder', { orderno: order.orderNumber, outcome: 'stuck' })
  expect(await ask(getMemberInfo)).toMatchObject({ orderOnlinedistributionNotPayNumber: (await unpaid()).length })
})

// Two gifts leave the voucher and one comes back, so its history has changes in both directions.
// followed checks each line against the one below, and the last must equal the balance in the list
// of vouchers.
test('a voucher’s history adds up to its balance, even after several gifts to friends', async () => {
  const ask = asMember(MEMBER)
  const { records } = await ask(findMyGiftCardPageApi, all)
  // The opening data must hold a voucher with bindStatus 1 and enough money for gifts of 10 and
  // 20.
  const { id: userGiftCardId } = records.find(({ bindStatus }: { bindStatus: number }) => bindStatus === 1)
  for (const giftAmount of [10, 20]) await ask(giftUserGiftCardApi, { userGiftCardId, toUserId: 2, giftAmount })
  await make('refuseGift')
  const changes = (await ask(findGiftCardConsumePageApi, { ...all, userGiftCardId })).records
  const last = followed(
    changes.map(({ changeAmount, balanceAfter }: Record<string, string>) => ({
      amount: Number(changeAmount),
      after: Number(balanceAfter),
    })),
  )
  const held = (await ask(findMyGiftCardPageApi, all)).records
  expect(held.find(({ id }: { id: number }) => id === userGiftCardId)).toMatchObject({ balance: last.toFixed(2) })
})

// Making an order doesn't set pieces aside, so both orders for 2 are accepted. The first payment
// takes the stock from 3 to 1, the second is refused and leaves it at 1.
test('a member can’t buy more pieces from a store than it has in stock', async () => {
  const ask = asMember(MEMBER)
  const goodsInfo = [{ id: 2409505, goodsName: '车载充气泵', img: '', number: 2, payAmount: 336, payIntegral: 0 }]
  const bill = { storeId: 2409, goodsInfo, totalNumber: 2, payAmount: 336, payIntegral: 0, payName: '线下支付' }
  const [first, second] = [await ask(createBaseOrderApi, bill), await ask(createBaseOrderApi, bill)]
  await ask(payOnlineOrder, { orderNumber: first.orderno })
  await expect(ask(payOnlineOrder, { orderNumber: second.orderno })).rejects.toThrow('库存不足')
  expect(await ask(getStoreWaresDetail, { goodsId: 2409505 })).toMatchObject({ inventory: 1 })
})

/** Pays for a place in a recharge team. */
async function payForTeam(ask: Ask, order: object) {
  const { orderno } = await ask(createUserBalanceOrder, order)
  await make('payOrder', { orderno })
}
/**
 * The list has the newest team first. Without a team in the group the result is undefined.
 */
const newestTeam = async (ask: Ask, groupid: number) => (await ask(getMyTeam, { groupid }))[0]

// A place in this kind of team is paid in two parts: type 1 starts a team, type 2 joins one, and
// type 3 pays the rest. The rest may be paid once, and only while the team runs.
test('a payment for a recharge team is refused if it comes twice or too late', async () => {
  const [ask, colleague] = [asMember(MEMBER), asMember(COLLEAGUE)]
  await make('switchTeams')
  await payForTeam(ask, { type: 1, groupid: '', ruleid: 621 })
  const { teamid } = await newestTeam(ask, 62)
  await payForTeam(colleague, { type: 2, teamid })
  await make('joinTeam')
  // The first part doesn't reach the member's purse yet, even with the team full.
  expect(await balances(ask)).toMatchObject({ general: 126.8 })

  const rest = { type: 3, teamid, ruleid: 621 }
  const first = await colleague(createUserBalanceOrder, rest)
  await make('payOrder', { orderno: first.orderno, outcome: 'stuck' })
  // A second order can be made while the first payment is stuck. It is refused when it settles,
  // because the first has arrived by then.
  const second = await colleague(createUserBalanceOrder, rest)
  await make('payOrder', { orderno: first.orderno })
  await expect(make('payOrder', { orderno: second.orderno })).rejects.toThrow('该拼团无需支付')
  // 35 at the start and 1000 with its bonus of 50 make 1085, so the refused order has added
  // nothing.
  expect(await balances(colleague)).toMatchObject({ general: 1085 })

  const { orderno } = await ask(createUserBalanceOrder, rest)
  await make('endTeams')
  await expect(make('payOrder', { orderno })).rejects.toThrow('拼团已结束')
  // After the team has ended, the member has 10 more than at the start, without the 1000 of the
  // rest.
  expect(await balances(ask)).toMatchObject({ general: 136.8 })
})

// Runs the three kinds of promotion one after another and compares the sums at the end. The
// colleague must accept the invitation first, as the member's reward is counted from what the
// colleague recharges afterwards.
test('members receive what they were promised for recharge teams, bargains and invited friends', async () => {
  const [member, colleague] = [asMember(MEMBER), asMember(COLLEAGUE)]
  await colleague(inviteNow, { proid: 311, invitationCode: 'YQ80001' })

  await payForTeam(member, { type: 1, groupid: 61 })
  await payForTeam(colleague, { type: 2, teamid: (await newestTeam(member, 61)).teamid })
  // This order is removed before it is paid, so it must not leave a second team in the list.
  const { orderno } = await member(createUserBalanceOrder, { type: 1, groupid: 61 })
  await member(removeOrderPay, { orderno })
  expect(await member(getMyTeam, { groupid: 61 })).toHaveLength(1)

  // The value differs before and after the end: 35 while the team is open, and 15 once it closes
  // with the two who have paid. The bonus of 15 is what counts in the sums below.
  expect(await newestTeam(member, 61)).toMatchObject({ worths: 35 })
  await make('endTeams')
  expect(await newestTeam(member, 61)).toMatchObject({ worths: 15 })
  await make('switchTeams')
  await payForTeam(member, { type: 1, groupid: '', ruleid: 621 })
  const { teamid } = await newestTeam(member, 62)
  await payForTeam(colleague, { type: 2, teamid })
  await make('joinTeam')
  for (const ask of [member, colleague]) await payForTeam(ask, { type: 3, teamid })
  // Nobody joins this team, so it fails when the teams end, and the colleague gets the 20 back.
  await payForTeam(colleague, { type: 1, groupid: '', ruleid: 622 })
  await make('endTeams')

  // Starts the bargain for the present at this position, then reads the list again, as the entry
  // from before the start can't hold the new bargain.
  const begin = async (nth: number) => {
    await member(saveBargainRecord, { orderid: (await member(getBargainPresents))[nth].id })
    return (await member(getBargainPresents))[nth]
  }
  // Three people help with the first bargain, which brings 9.9 yuan. The second ends without help,
  // and finishing it still brings 20 points.
  await colleague(partakeBargain, await begin(0))
  await make('helpBargain')
  await make('helpBargain')
  const lost = await begin(1)
  await make('endBargains')
  await member(finishRecord, lost)

  const { totalMoney, treatMoney, treatIntegral } = await member(myPromotion)
  // 2 % of the 1820 that the colleague has recharged
  expect([treatMoney, treatIntegral]).toEqual([36.4, 200])
  await make('settleRewards')
  // Settling moves the reward from the pending amount to the total, and so into the general purse.
  expect(await member(myPromotion)).toMatchObject({ totalMoney: totalMoney + 36.4, treatMoney: 0 })

  expect(await balances(member)).toMatchObject({
    // 126.8 at the start + 800 and a bonus of 15 (first team) + 1000 and 50 (second team) + 9.9 (bargain) + 36.4 (friend)
    general: 2038.1,
    // 2680 + 20 from the bargain that was lost + 200 from the friend
    points: 2900,
  })
  // 35 at the start + 800 and 15 (first team) + 1000 and 50 (second team) + 20 (the team that failed)
  expect(await balances(colleague)).toMatchObject({ general: 1920 })
})

test('what a member has bought doesn’t count towards another member’s limit', async () => {
  const [member, colleague] = [asMember(MEMBER), asMember(COLLEAGUE)]
  // Tells how many of gift card 4 this member may still buy.
  const left = async (ask: Ask) => {
    const { records } = await ask(findBuyableGiftCardListApi, all)
    return records.find(({ id }: { id: number }) => id === 4).remainPerPersonCount
  }
  const { orderNo: orderno } = await member(buyGiftCardApi, { giftCardId: 4, buyCount: 2, payName: '微信' })
  await make('payOrder', { orderno })
  // Both ask for the same card: the member has bought 2 and may buy no more, while the colleague
  // may still buy 2.
  expect([await left(member), await left(colleague)]).toEqual([0, 2])
  await expect(member(buyGiftCardApi, { giftCardId: 4 })).rejects.toThrow('已达购买上限')

  const { totalCount } = await member(getMyGiftCardStatsApi)
  await make('payOrder', { orderno, outcome: 'refunded' })
  // A refund must take back both cards of the order and not just one.
  expect(await member(getMyGiftCardStatsApi)).toMatchObject({ totalCount: totalCount - 2 })
})

// Both orders are made while neither is paid, so the limit can't stop the second at that point. It
// has to be checked again on payment. The refused order leaves no record of a payment, and the
// balances stay as they were.
test('a member can’t pay twice for something that each member may buy only once', async () => {
  const ask = asMember(MEMBER)
  const before = await balances(ask)
  const order = async () => (await ask(wechatPayApi, { pardId: 2, number: 1 })).data.orderno
  const [first, second] = [await order(), await order()]
  await make('payOrder', { orderno: first })
  await expect(make('payOrder', { orderno: second })).rejects.toThrow('已达购买上限')
  expect(await ask(getPayRecordApi, all)).toMatchObject({ records: [{ orderNo: first }] })
  expect(await balances(ask)).toEqual(before)
})

// The coupon can be used again on another day, so it is still found the second time. The message
// tells the two cases apart: a coupon that can't be found is refused with another text.
test('a coupon that may be used once a day is refused the second time', async () => {
  const ask = asMember(MEMBER)
  const [{ couponNum }] = await ask(getCouponByStationId, { shopId: 24, name: '标准洗车' })
  const spend = () => ask(confirmWriteOff, { shopId: 24, couponNum })
  await spend()
  await expect(spend()).rejects.toThrow('每日限用一次')
})

// Equal coupons are shown as one entry with a number. A recharge with that entry's ucid must lower
// the number from 2 to 1 and keep the entry, and add one entry to the list for status 2.
test('a recharge uses up only one of several equal coupons', async () => {
  const ask = asMember(MEMBER)
  const alike = async (status: number) => {
    const coupons: { ucid: number; pattern: number; couponNum: number }[] = await ask(getAllCoupon, { status })
    return coupons.filter(({ pattern }) => pattern === GENERAL)
  }
  const [[held], before] = [await alike(1), await alike(2)]
  expect(held!.couponNum).toBe(2)
  await ask(createAddUserBalanceOrder, { money: 500, accountid: 1, usercouponid: held!.ucid })
  await make('payOrder')
  expect(await alike(1)).toMatchObject([{ ucid: held!.ucid, couponNum: 1 }])
  expect(await alike(2)).toHaveLength(before.length + 1)
})

// The member's own payment at the pump must not appear in the company's list. The second half
// reviews one of the company's orders, which can be done once.
test('what members pay themselves isn’t among their company’s orders', async () => {
  const ask = asMember(MEMBER)
  const ofCompany = async () => (await ask(getCompanyOrders, all)).records
  const before = await ofCompany()
  await make('payAtPump')
  expect(await ofCompany()).toEqual(before)

  const { orderno, stationname } = before[0]
  // The order has just the station's name, while the comments are asked for by id, so the station
  // is looked up by name.
  const station = energyStations.find(({ record }) => record.name === stationname)!
  const review = () => ask(addOrderComments, { orderno, serveice: 4, orderlable: '服务好' })
  await review()
  await expect(review()).rejects.toThrow('该订单已评价')
  const { records } = await ask(getStationComments, { stationid: station.record.id })
  // Only one score was given, so it is the average as well: 4.
  expect(records[0]).toMatchObject({ avgscore: 4, content: '服务好' })
})

// The two lists share no number to match by, so an exchange is recognised by its time.
test('every exchange in a member’s history of points also shows in their list of exchanges', async () => {
  const ask = asMember(MEMBER)
  const { content: changes } = await ask(getUserIntegralRecord, { ...all, timeType: 4 })
  const { content: exchanges } = await ask(findGetGiftByPage, { ...all, cardid: memberOf(MEMBER)!.ucardid })
  const spent = changes.filter(({ name }: { name: string }) => name.startsWith('兑换'))
  // Without this check, a history with no exchange would let the loop below pass without testing
  // anything.
  expect(spent.length).toBeGreaterThan(0)
  for (const { time } of spent)
    expect(exchanges).toContainEqual(expect.objectContaining({ createtime: time, giftname: '驿站咖啡5折券' }))
})
