// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import { getMemberCapitalApi } from '@/api/lzApi'
import {
  applyForAfterSale,
  cancelMallOrder,
  countRefund,
  getAfterSale,
  getAfterSaleLine,
  getMallAddresses,
  getMallOrder,
  getMallOrders,
  getMallPayInfo,
  getRefundAmount,
  payMallOrder,
  previewOrder,
  reportReturn,
  submitMallOrder,
  syncMallPayment,
} from '@/api/mallApi'
import type { AfterSaleLine, MallOrderSummary } from '@/types'
import { ask, make, mallHeaders, startAnew, tokenOf } from '../testing'
import { goodsNamed } from './stock'

const [FIRST, SECOND] = ['13800000001', '13800000002']

beforeEach(startAnew)

/**
 * Signs in once and returns a function that sends each request with the same headers. It gives the
 * whole answer, so tests can check `state` for refusals as well as `data`.
 */
async function asMember(phone: string) {
  const headers = await mallHeaders(phone)
  return (endpoint: { path: string }, data: object = {}) => ask(endpoint, data, headers)
}

/** The order that a payment is for. */
async function orderPaidBy(paySn: string, mall: Awaited<ReturnType<typeof asMember>>) {
  const { list } = (await mall(getMallOrders)).data
  // The list carries the payment number as `paySn`, but the page is asked for by `orderSn`, so the
  // order has to be looked up here first.
  const { orderSn } = list.find((order: MallOrderSummary) => order.paySn === paySn)
  return (await mall(getMallOrder, { orderSn })).data
}

const walletOf = async (phone: string) =>
  Number((await ask(getMemberCapitalApi, {}, { token: tokenOf(phone) })).data.insideBalance)

test('a member who cancels an order gets back the coupons and points used for it', async () => {
  const mall = await asMember(FIRST)
  const [address] = (await mall(getMallAddresses)).data
  const product = { isCart: false, productId: goodsNamed('天幕杆（一对）').products[0]!.id, number: 1 }
  const buy = { ...product, addressId: address.addressId, source: 2 }
  // Taken before the order is submitted, as the values that the cancelled order must restore.
  const { availableFreightCouponList: coupons, memberIntegral } = (await mall(previewOrder, buy)).data
  const { couponCode } = coupons.find(({ discount }: { discount: number }) => discount === 5)
  const { paySn } = (await mall(submitMallOrder, { ...buy, couponFreightCode: couponCode, integral: 200 })).data
  // The order needn't be ready as soon as it is submitted, so this asks again for up to 3 seconds.
  // The goods cost 98 after points, delivery adds 10 and the coupon takes off 5, which makes 103.
  await vi.waitFor(async () => expect((await mall(getMallPayInfo, { paySn })).data.needPay).toBe(103), 3000)

  await make('changePrice')
  const { parentSn, ...order } = await orderPaidBy(paySn, mall)
  // The shop's change takes 10 off the total and leaves the other amounts as they were: 98 + 10 -
  // 5 - 10 = 93.
  expect(order).toMatchObject({
    actualPayment: 93,
    originalOrderAmount: 98,
    originalExpressFee: 10,
    freightCouponAmount: 5,
    childOrdersVOS: [{ orderAmount: 93 }],
  })
  expect((await mall(getMallPayInfo, { paySn })).data.needPay).toBe(93)

  expect((await mall(cancelMallOrder, { parentSn, reasonId: 10401 })).state).toBe(200)
  const after = (await mall(previewOrder, buy)).data
  // Comparing the whole coupon list, not just its length, shows that the very same coupons are
  // back.
  expect([after.memberIntegral, after.availableFreightCouponList]).toEqual([memberIntegral, coupons])
  expect((await mall(payMallOrder, { paySn, payMethod: 'wechat' })).state).toBe(267)
  // A second cancellation must be refused, or the coupons and points could be given back twice.
  expect((await mall(cancelMallOrder, { parentSn })).state).not.toBe(200)
})

test('a member who returns some of the pieces gets their price back into the wallet', async () => {
  const mall = await asMember(SECOND)
  const orderSn = await make('receivedOrder', { phone: SECOND })
  const before = await walletOf(SECOND)
  const [part] = (await mall(getMallOrder, { orderSn })).data.childOrdersVOS
  const { orderProductId } = part.orderProductListVOList[0]
  // 12.8 for each piece, so 3 pieces make 38.4.
  expect((await mall(getRefundAmount, { orderProductId, applyNum: 3 })).data).toBe(38.4)
  // More pieces than can be returned are refused, not cut down to the possible number.
  expect((await mall(getRefundAmount, { orderProductId, applyNum: 6 })).state).toBe(255)

  const application = {
    ...{ orderSn, afsType: 1, applyReasonContent: '质量问题' },
    productList: [{ orderProductId, afsNum: 3 }],
  }
  // The amount is left open so that the same application can be sent with a wrong sum and with the
  // right one.
  const apply = async (finalReturnAmount: number) => mall(applyForAfterSale, { ...application, finalReturnAmount })
  // 64 would be the price of 5 pieces, but the application names 3. The amount must fit the
  // pieces.
  expect((await apply(64)).state).toBe(255)
  const [afsSn] = (await apply(38.4)).data
  // The same application can't be made again after it was accepted.
  expect((await apply(38.4)).state).toBe(255)

  const state = async () => (await mall(getAfterSale, { afsSn })).data
  await make('agreeToReturn', { afsSn })
  expect(await state()).toMatchObject({ state: 201, storeAreaInfo: expect.any(String), deadline: expect.any(String) })
  await mall(reportReturn, { afsSn, expressId: 301, logisticsNumber: 'TS1' })
  expect((await state()).state).toBe(102)
  // Sending the parcel isn't enough: the wallet must stay unchanged until the shop has received
  // the goods.
  expect(await walletOf(SECOND)).toBe(before)
  await make('receiveReturn', { afsSn })
  expect(await state()).toMatchObject({ state: 300, isCanReapply: true })
  // The sum is compared to two decimals because adding 38.4 to a balance can leave a tiny
  // floating-point error.
  expect(await walletOf(SECOND)).toBeCloseTo(before + 38.4, 2)
  // The pieces that weren't returned can still be: 2 × 12.8 = 25.6.
  expect((await mall(getRefundAmount, { orderProductId, applyNum: 2 })).data).toBe(25.6)
})

test('if an order lists a product twice, a member can return the pieces of only one of these lines', async () => {
  const mall = await asMember(FIRST)
  const { list } = (await mall(getMallOrders, { pageSize: 99 })).data
  // Recognises the order by its three lines, so the sandbox's data must keep such an order for
  // this member.
  const { orderSn } = list.find(({ orderProductListVOList }: MallOrderSummary) => orderProductListVOList!.length === 3)
  // Returns the full lines, not just their ids. It asks anew on each call, since the buttons
  // change once the shop agrees.
  const ids = async () => {
    const [part] = (await mall(getMallOrder, { orderSn })).data.childOrdersVOS
    return part.orderProductListVOList
  }
  const [first, second, third] = (await ids()).map(({ orderProductId }: AfterSaleLine) => orderProductId)
  const found = (await mall(getAfterSaleLine, { orderProductId: second })).data
  // Asking for the second line also brings the first, which holds the same product. The third
  // holds another product and stays out.
  expect(found.map(({ orderProductId }: AfterSaleLine) => orderProductId)).toEqual([first, second])

  // Each line goes as its id, a hyphen and the number of pieces, with commas between the lines.
  const { maxReturnMoney, number } = (await mall(countRefund, { orderSn, orderProductInfos: `${second}-2,${third}-1` }))
    .data
  expect(number).toBe(3)
  const productList = [
    { orderProductId: second, afsNum: 2 },
    { orderProductId: third, afsNum: 1 },
  ]
  const application = { orderSn, afsType: 3, applyReasonContent: '质量问题', productList }
  const { data } = await mall(applyForAfterSale, { ...application, finalReturnAmount: maxReturnMoney })
  for (const afsSn of data) await make('agreeToReturn', { afsSn })
  // The first line keeps a button of its own although it has the same product as the second: the
  // return counts for the line, not for the product.
  expect((await ids()).map(({ afsButton }: AfterSaleLine) => afsButton)).toEqual([300, 402, 402])
})

test('a member who returns all goods before they are sent gets back the points and the coupon', async () => {
  const mall = await asMember(FIRST)
  const [{ addressId }] = (await mall(getMallAddresses)).data
  const [product] = goodsNamed('天幕杆（一对）').products
  const buy = { addressId, isCart: false, productId: product!.id, number: 3 }
  // What the order takes and the return must restore: points, stock and the number of coupons. The
  // stock is read straight from the sandbox's product, the rest through the API.
  const held = async () => {
    const { memberIntegral, availableCouponList } = (await mall(previewOrder, buy)).data
    return [memberIntegral, product!.stock, availableCouponList.length]
  }
  const [points, stock, coupons] = (await held()) as [number, number, number]

  const { availableCouponList } = (await mall(previewOrder, buy)).data
  const { couponCode } = availableCouponList.find(({ discount }: { discount: number }) => discount === 20)
  const { paySn } = (await mall(submitMallOrder, { ...buy, integral: 1000, platformCouponCode: couponCode })).data
  await vi.waitFor(async () => expect((await mall(getMallPayInfo, { paySn })).data.needPay).toBe(270), 3000)
  const [part] = (await orderPaidBy(paySn, mall)).childOrdersVOS
  const { orderProductId } = part.orderProductListVOList[0]
  // Asks for the refund first, because an application has to name the matching amount.
  const goBack = async (afsNum: number) => {
    const finalReturnAmount = (await mall(countRefund, { orderProductInfos: `${orderProductId}-${afsNum}` })).data
      .maxReturnMoney
    const productList = [{ orderProductId, afsNum }]
    return mall(applyForAfterSale, { afsType: 3, productList, finalReturnAmount })
  }
  // Nothing can be returned before the order is paid.
  expect((await goBack(1)).state).toBe(255)
  await make('payOrder', { orderno: paySn })
  // Paying in WeChat alone doesn't move the order on. The mall takes note of the payment when the
  // app asks it to look.
  await mall(syncMallPayment, { paySn })
  // 1000 points were spent and 270 earned for the 270 yuan paid.
  expect(await held()).toEqual([points - 1000 + 270, stock - 3, coupons - 1])
  for (const afsSn of (await goBack(1)).data) await make('agreeToReturn', { afsSn })
  // One of three pieces brings back 333 of the 1000 points and takes away 90 of the 270 earned.
  // The coupon stays used as long as some goods are kept.
  expect(await held()).toEqual([points - 667 + 180, stock - 2, coupons - 1])
  for (const afsSn of (await goBack(2)).data) await make('agreeToReturn', { afsSn })
  // The last return must give back the remaining 667 points, not twice 333, so that rounding
  // doesn't cost the member a point.
  expect(await held()).toEqual([points, stock, coupons])
})

test('the delivery costs are refunded only if all goods of the order are returned', async () => {
  const mall = await asMember(FIRST)
  // 20 is `TO_SHIP`, so the order is paid but not sent.
  const { list } = (await mall(getMallOrders, { orderState: 20, keyword: '天池泉矿泉水' })).data
  const [part] = (await mall(getMallOrder, { orderSn: list[0].orderSn })).data.childOrdersVOS
  const [water, noodles] = part.orderProductListVOList.map(
    ({ orderProductId, productNum }: { orderProductId: number; productNum: number }) =>
      `${orderProductId}-${productNum}`,
  )
  const count = async (orderProductInfos: string) => (await mall(countRefund, { orderProductInfos })).data
  expect(await count(water)).toMatchObject({ maxReturnMoney: 32, containsFee: false })
  // 32 for the water, 27 for the noodles and 5 for delivery make 64.
  expect(await count(`${water},${noodles}`)).toMatchObject({ maxReturnMoney: 64, returnExpressFee: 5 })

  const goBack = async (pieces: string) => {
    const [orderProductId, afsNum] = pieces.split('-')
    const { maxReturnMoney: finalReturnAmount } = await count(pieces)
    const request = { afsType: 3, productList: [{ orderProductId, afsNum }], finalReturnAmount }
    return { afsSn: (await mall(applyForAfterSale, request)).data[0], finalReturnAmount }
  }
  const { afsSn } = await goBack(water)
  // The water's application is still open, but its pieces already count as returned. The noodles
  // thus complete the return and bring the delivery costs with them.
  expect((await goBack(noodles)).finalReturnAmount).toBe(27 + 5)
  await make('refuseReturn', { afsSn })
  // After the refusal the water can be returned again, but without the 5 for delivery, which are
  // part of the noodles' application. Otherwise they would be refunded twice.
  expect(await count(water)).toMatchObject({ maxReturnMoney: 32, containsFee: false })
})

test('if a member pays in WeChat after cancelling an order, the order says that the money was returned', async () => {
  const mall = await asMember(FIRST)
  // The new order's payment number is taken from the query of the address that `make` returns.
  const paySn = new URLSearchParams((await make('newMallOrder', { phone: FIRST })).split('?')[1]).get('paySn')!
  const { parentSn } = await orderPaidBy(paySn, mall)
  // No reason is sent, so the text expected below starts with the default one. The cancellation
  // has to come before the payment, or the order would simply count as paid.
  await mall(cancelMallOrder, { parentSn })
  await make('payOrder', { orderno: paySn })
  await mall(syncMallPayment, { paySn })
  // A refunded order shows the same state 0 as one that was cancelled without payment, so the
  // added text is what tells the member about the money.
  expect(await orderPaidBy(paySn, mall)).toMatchObject({
    orderState: 0,
    refuseReason: '不想要了，支付的款项已原路退回',
  })
})
