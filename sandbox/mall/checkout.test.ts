// @vitest-environment node
import { beforeEach, expect, test, vi } from 'vitest'
import { addMemberAddressApi, getMemberCapitalApi } from '@/api/lzApi'
import {
  addToMallCart,
  cancelMallOrder,
  checkPurchase,
  checkSaleArea,
  emptyInvalidLines,
  getCartCount,
  getMallAddresses,
  getMallCart,
  getMallCoupons,
  getMallOrder,
  getMallOrders,
  getMallPayInfo,
  payMallOrder,
  previewBalance,
  previewOrder,
  submitBalance,
  submitMallOrder,
  syncMallPayment,
} from '@/api/mallApi'
import type { CheckoutCoupon, CheckoutPreview, CheckoutStore, MallAddress, Sent } from '@/types'
import { ask, make, mallHeaders, startAnew, tokenOf } from '../testing'
import { goodsNamed } from './stock'

type Preview = Sent<CheckoutPreview>

// The tests count on fixed starting figures, such as 486.2 yuan and 860 points for the member with
// phone 13800000002. Without a fresh sandbox before each test, money, coupons and carts left by
// one test would change the sums in the next.
beforeEach(startAnew)

/**
 * The area codes matter more than the names here: the test for sales outside Xinjiang replaces
 * only the codes and keeps these names.
 */
const home = {
  contactName: '马天成',
  contactPhone: '13800000002',
  provinces: '新疆维吾尔自治区',
  provincesCode: '650000',
  city: '乌鲁木齐市',
  cityCode: '650100',
  area: '天山区',
  areaCode: '650102',
  detailAddress: '人民路 1 号',
}

/** A member with their address, who asks the mall. */
async function shopper(phone: string, address: object = home) {
  // The token and the mall headers both belong to the same phone. The address and the wallet are
  // reached with the token, everything in the mall with the headers, so both sides act for one
  // member.
  const token = tokenOf(phone)
  const headers = await mallHeaders(phone)
  const mall = (endpoint: { path: string }, data: object = {}) => ask(endpoint, data, headers)
  await ask(addMemberAddressApi, address, { token })
  const addresses: MallAddress[] = (await mall(getMallAddresses)).data
  // The address has to be added before the list is read, and the list has to end with it.
  // Otherwise the orders would go to another address than the one that the test passed in.
  const choices = { isCart: true, source: 2, addressId: addresses.at(-1)!.addressId }
  return {
    mall,
    choices,
    add: async (name: string, number: number) =>
      mall(addToMallCart, { productId: goodsNamed(name).products[0]!.id, number }),
    // `more` is spread last, so a test can override any default, for example `source`.
    preview: async (more: object = {}): Promise<Preview> => (await mall(previewOrder, { ...choices, ...more })).data,
    /** What the member's purses hold. */
    purses: async () => {
      // No single answer holds both figures. The wallet comes from the member's account, and the
      // points come from a preview of one phone holder, which is bought directly and so leaves the
      // cart alone.
      const { insideBalance } = (await ask(getMemberCapitalApi, {}, { token })).data
      const { memberIntegral } = (
        await mall(previewOrder, { productId: goodsNamed('手机支架').products[0]!.id, number: 1 })
      ).data
      return [Number(insideBalance), memberIntegral]
    },
    orders: async () => (await mall(getMallOrders)).data.list,
    // An order is created some time after it was submitted, so this asks again until `dealState`
    // is 3 and fails after three seconds. A test that expects the creation to fail can't use it,
    // as it would only time out; it waits for 2 itself.
    created: (paySn: string) =>
      vi.waitFor(async () => expect((await mall(getMallPayInfo, { paySn })).data.dealState).toBe(3), 3000),
  }
}

/**
 * Finds a coupon by its discount, because the codes aren't known in advance. If no coupon in the
 * list has that discount, this throws, and if several have it, the first one counts.
 */
const codeOf = (coupons: Preview['availableCouponList'], discount: number) =>
  coupons!.find(coupon => coupon.discount === discount)!.couponCode!

/**
 * Pairs shops and coupon codes by position. A shop without a code at its index gets `undefined`,
 * so leaving out `codes` means that no shop coupon is used.
 */
const choose = (stores: Sent<CheckoutStore>[] = [], codes: CheckoutCoupon['couponCode'][] = []) =>
  stores.map(({ storeId }, index) => ({ storeId, storeCouponCode: codes[index] }))

test('an order is placed and paid only once, even if the member’s phone sends it twice', async () => {
  const { mall, add, choices, preview, purses, orders, created } = await shopper('13800000002')
  await add('木垒鹰嘴豆', 2)
  // The cart holds just this one line now, so the first entry at each level must be the chickpeas.
  // After the other goods are added, these indexes could point elsewhere.
  const { cartId } = (await mall(getMallCart)).data.storeCartGroupList[0].promotionCartGroupList[0].cartList[0]
  await mall(getMallCart)
  await add('阿克苏冰糖心苹果', 1)
  await add('和田六星骏枣礼袋', 3)
  // An unticked line isn't ordered. It has to survive the purchase, which is why the cart count is
  // 1 at the end and not 0.
  await mall({ path: '/v3/business/front/cart/checkedCarts' }, { cartIds: cartId, checked: 0 })

  const plain = await preview({ source: 1 })
  expect(plain).toMatchObject({
    totalAmount: 275.7,
    storeGroupList: [{ totalAmount: 209.7 }, { originalExpressFee: 8 }],
  })
  const chosen = {
    storeInfoList: choose(plain.storeGroupList, [codeOf(plain.storeGroupList![0]!.availableCouponList, 12.5)]),
    platformCouponCode: codeOf(plain.availableCouponList, 20),
    couponFreightCode: codeOf(plain.availableFreightCouponList, 5),
    integral: 300,
  }
  // The shop coupon takes off 12.5, the mall's coupon 20, the freight coupon 5 and the 300 points
  // 3 yuan, together 40.5, and 275.7 - 40.5 = 235.2.
  expect((await preview(chosen)).totalAmount).toBe(235.2)

  const before = (await mall(getMallCoupons, { pageSize: 99 })).data.pagination.total
  const { checkId } = (await mall(checkPurchase, { isCart: true, ...chosen })).data
  const order = { ...choices, ...chosen, checkId }
  // The second request starts only after the first was answered, and both carry the same
  // `checkId`. The same payment number must come back, or the member would have two purchases.
  const [{ paySn }, repeated] = [(await mall(submitMallOrder, order)).data, (await mall(submitMallOrder, order)).data]
  expect(repeated.paySn).toBe(paySn)
  // Submitting only hands out a payment number. The orders don't exist yet, so whoever needs them
  // has to wait for `created` first.
  expect(await orders()).toEqual([])
  await created(paySn)
  expect((await mall(getMallPayInfo, { paySn })).data).toMatchObject({ needPay: 235.2, walletBalanceAvailable: 486.2 })
  // Creating the order already takes the 300 points (860 - 300 = 560) and the three coupons, but
  // the wallet stays untouched until the payment.
  expect(await purses()).toEqual([486.2, 560])
  expect((await mall(getMallCoupons, { pageSize: 99 })).data.pagination.total).toBe(before - 3)
  expect((await mall(getCartCount)).data).toBe(1)

  const pay = () => mall(payMallOrder, { paySn, payMethod: 'inner_wallet', payType: 'App' })
  // The second payment is refused with 267, so the wallet falls only once: 486.2 - 235.2 = 251.
  expect([(await pay()).state, (await pay()).state]).toEqual([200, 267])
  // The member has also earned 235 points, one for each yuan.
  expect(await purses()).toEqual([251, 560 + 235])
  // One payment covers an order for each of the two shops, and their amounts must add up to it
  // exactly: 179.42 + 55.78 = 235.2.
  expect((await orders()).map(({ totalMoney }: { totalMoney: number }) => totalMoney)).toEqual([179.42, 55.78])
})

test('a payment from gift cards, wallet and WeChat together takes nothing before WeChat has paid', async () => {
  const { mall, choices, created, orders, purses } = await shopper('13800000001')
  const purchase = {
    ...choices,
    isCart: false,
    productId: goodsNamed('大型家电以旧换新套装').products[0]!.id,
    number: 1,
  }
  const { paySn } = (await mall(submitMallOrder, purchase)).data
  await created(paySn)
  const info = async () => (await mall(getMallPayInfo, { paySn })).data
  const { giftCardBalanceAvailable: cards, balanceAvailable: balance } = await info()
  const pay = async () => (await mall(payMallOrder, { paySn, payMethod: 'combo' })).data
  expect((await pay()).data.prepayid).toContain(paySn)
  // Asking for the result before WeChat has paid must change nothing. The gift cards and the
  // wallet still show the amounts noted above.
  await mall(syncMallPayment, { paySn })
  expect(await info()).toMatchObject({
    onlyShowComboPay: true,
    giftCardBalanceAvailable: cards,
    balanceAvailable: balance,
  })

  // This pays on WeChat's side only. The order stays at 10 until the mall is asked to sync, and
  // only then moves to 20.
  await make('payOrder', { orderno: paySn })
  expect((await orders())[0].orderState).toBe(10)
  await mall(syncMallPayment, { paySn })
  expect((await orders())[0].orderState).toBe(20)
  expect((await mall(getMallPayInfo, { paySn })).state).toBe(267)
  expect(await purses()).toEqual([0, 2680 + 379])
})

test.each([
  ['all sold out', ['露营灯（最后几盏）'], 1],
  ['partly sold out', ['露营灯（最后几盏）', '手机支架'], 2],
  ['all off the shelf', ['风光明信片 8 张'], 3],
  ['partly off the shelf', ['风光明信片 8 张', '手机支架'], 4],
  ['a promotion has ended', ['小毛驴挂件（特价即将结束）', '手机支架'], 5],
  ['another price', ['羊毛披肩', '手机支架'], 7],
  ['one piece for each member', ['纪念徽章（每人限购一枚）'], 9],
  ['nothing', ['手机支架'], undefined],
])('before an order, the mall says what is wrong with the goods in the cart: %s', async (_, names, refusal) => {
  const { mall, add, choices, preview, created } = await shopper('13800000002')
  for (const name of names) await add(name, 1)
  const { storeGroupList } = await preview({ source: 1 })
  const check = await mall(checkPurchase, { isCart: true, storeInfoList: choose(storeGroupList) })
  expect([check.data.state, typeof check.data.checkId]).toEqual([refusal, 'string'])
  // The other cases end with the refusal itself. In these two, one line is still good, so the test
  // goes on to order what is left.
  if (refusal !== 2 && refusal !== 4) return
  await mall(emptyInvalidLines)
  const { paySn } = (await mall(submitMallOrder, { ...choices, checkId: check.data.checkId })).data
  await created(paySn)
  // An empty cart needs both steps: the clearing removes the line that can't be sold, and the
  // created order removes the phone holder.
  expect((await mall(getCartCount)).data).toBe(0)
})

test('if the mall can’t create an order, its goods stay in the member’s cart', async () => {
  const { mall, add, choices, orders } = await shopper('13800000002')
  await add('驿站盲盒（手慢无）', 1)
  // The submission still answers with a payment number, since the failure shows only later, as
  // `dealState` 2.
  const { paySn } = (await mall(submitMallOrder, { ...choices, checkId: 'C1' })).data
  await vi.waitFor(async () => expect((await mall(getMallPayInfo, { paySn })).data.dealState).toBe(2), 3000)
  expect([(await mall(getCartCount)).data, await orders()]).toEqual([1, []])
})

test('the mall sends no fresh fruit to addresses outside Xinjiang', async () => {
  const far = { ...home, provincesCode: '110000', cityCode: '110100', areaCode: '110105' }
  const { mall, add, choices } = await shopper('13800000002', far)
  await add('阿克苏冰糖心苹果', 1)
  await add('精河枸杞', 1)
  // Only the apples are listed, since the wolfberries can be sent anywhere in this test. Still,
  // submitting both together is refused as a whole.
  const { state, productList } = (await mall(checkSaleArea, choices)).data
  expect([state, productList.length, (await mall(submitMallOrder, choices)).state]).toEqual([15, 1, 255])
})

test('an order that a rider delivers is refused without an address', async () => {
  const { mall, choices } = await shopper('13800000002')
  const product = { isCart: false, productId: goodsNamed('红烧牛肉泡面 5 连包').products[0]!.id, number: 1 }
  const submit = async (more = {}) => (await mall(submitMallOrder, { ...choices, ...product, ...more })).state
  expect([await submit({ addressId: undefined }), await submit()]).toEqual([255, 200])
})

test('a member pays the deposit of a presale first, and the rest later in a payment of its own', async () => {
  const { mall, choices, created, purses } = await shopper('13800000002')
  const product = { isCart: false, productId: goodsNamed('车载冰箱').products[0]!.id, number: 1 }
  // Only the deposit of 100 is due now, and the empty `integralList` means that no points can be
  // spent on it.
  expect((await mall(previewOrder, product)).data).toMatchObject({ totalAmount: 100, integralList: [] })
  const { paySn } = (await mall(submitMallOrder, { ...choices, ...product })).data
  await created(paySn)
  await mall(payMallOrder, { paySn, payMethod: 'inner_wallet' })
  expect(await purses()).toEqual([386.2, 860])

  // `openBalance` answers with a link, and the order's number is read from its query.
  const orderSn = new URLSearchParams((await make('openBalance', { phone: '13800000002' })).split('?')[1]).get(
    'orderSn',
  )
  const balance = { ...choices, orderSn, integral: 300 }
  const { totalAmount, checkId } = (await mall(previewBalance, balance)).data
  // The 300 points are worth 3 yuan, so 399 would be due without them.
  expect(totalAmount).toBe(396)
  const submit = () => mall(submitBalance, { ...balance, checkId })
  const numbers = [(await submit()).data.paySn, (await submit()).data.paySn]
  // Sending the rest twice gives one payment number, as with a normal order, but it must differ
  // from the deposit's, which is already settled and answers 267.
  expect(numbers).toEqual([numbers[0], numbers[0]])
  expect(numbers[0]).not.toBe(paySn)
  expect((await mall(getMallPayInfo, { paySn })).state).toBe(267)
  await created(numbers[0])
  expect((await mall(getMallPayInfo, { paySn: numbers[0] })).data.needPay).toBe(396)

  await make('payOrder', { orderno: numbers[0] })
  await mall(syncMallPayment, { paySn: numbers[0] })
  const { data } = await mall(getMallOrder, { orderSn })
  // The deposit and the rest together: 100 + 396 = 496.
  expect(data).toMatchObject({ actualPayment: 496, integralCashAmount: 3 })
  const { totalMoney, fullDiscountAmount, integralCashAmount, actualPayment } = data
  expect(totalMoney - fullDiscountAmount - integralCashAmount).toBe(actualPayment)
})

test('after the deposit, an order shows the same amount left to pay as the checkout', async () => {
  const { mall, choices, created } = await shopper('13800000002')
  const product = { isCart: false, productId: goodsNamed('防滑手套').products[0]!.id, number: 1 }
  const { paySn } = (await mall(submitMallOrder, { ...choices, ...product })).data
  await created(paySn)
  await mall(payMallOrder, { paySn, payMethod: 'inner_wallet' })
  const orderSn = new URLSearchParams((await make('openBalance', { phone: '13800000002' })).split('?')[1]).get(
    'orderSn',
  )
  const { totalAmount } = (await mall(previewBalance, { ...choices, orderSn })).data
  expect(totalAmount).toBe(22.9)
  expect((await mall(getMallOrder, { orderSn })).data).toMatchObject({
    actualPayment: 5,
    ladderGroupDetailInfo: { needRemainAmount: totalAmount },
  })
})

test('an order that is cancelled after its deposit was paid shows only the deposit as paid', async () => {
  const { mall } = await shopper('13800000002')
  // The test places no order itself. The number in the link must belong to an order whose deposit
  // of 100 has been paid already.
  const orderSn = new URLSearchParams((await make('openBalance', { phone: '13800000002' })).split('?')[1]).get(
    'orderSn',
  )
  const { parentSn } = (await mall(getMallOrder, { orderSn })).data
  await mall(cancelMallOrder, { parentSn })
  expect((await mall(getMallOrder, { orderSn })).data).toMatchObject({ payState: 1, actualPayment: 100 })
})

// The first two rows sit on either side of a limit: three packs of raisins give nothing off, four
// give 10.
test.each([
  ['吐鲁番葡萄干', 3, 0],
  ['吐鲁番葡萄干', 4, 10],
  ['枣夹核桃 500g 袋装', 3, 16.95],
  ['车载保温杯', 3, 20],
])('a member gets a product’s discount only if they buy enough of it: %s × %i', async (name, number, off) => {
  const { mall } = await shopper('13800000002')
  const productId = goodsNamed(name).products[0]!.id
  const { storeGroupList } = (await mall(previewOrder, { productId, number })).data
  expect(storeGroupList[0].totalDiscount).toBe(off)
})

test('a member can use several coupons for the delivery costs of one order', async () => {
  const { mall, choices } = await shopper('13800000002')
  const buy = { ...choices, isCart: false, productId: goodsNamed('精河枸杞').products[0]!.id, number: 1, integral: 100 }
  const plain: Preview = (await mall(previewOrder, buy)).data
  expect(plain).toMatchObject({ totalAmount: 56, storeGroupList: [{ goodsAmount: 49, originalExpressFee: 8 }] })
  // Several codes travel in one string, separated by commas.
  const couponFreightCode = plain.availableFreightCouponList!.map(({ couponCode }) => couponCode).join()
  const { availableFreightCouponList, totalAmount }: Preview = (await mall(previewOrder, { ...buy, couponFreightCode }))
    .data
  const chosen = availableFreightCouponList!.filter(({ checked }) => checked)
  expect([chosen.map(({ discount }) => discount), totalAmount]).toEqual([[5, 3], 49])
})

test.each([
  ['行车记录仪', 'a flash sale'],
  ['当季新米（全款预售）', 'a presale'],
])('the checkout doesn’t offer a coupon for goods that the coupon excludes: %s, %s', async name => {
  const { mall } = await shopper('13800000002')
  const productId = goodsNamed(name).products[0]!.id
  const { availableCouponList }: Preview = (await mall(previewOrder, { productId, number: 5 })).data
  // The coupon is recognised by the sentence in its description that excludes flash sales and
  // presales, so this depends on that exact wording.
  expect(availableCouponList!.filter(({ description }) => description?.includes('秒杀与预售商品除外'))).toEqual([])
})

test('a member can’t pay from the wallet for goods that are excluded from it', async () => {
  const { mall, choices, created, purses } = await shopper('13800000002')
  const product = { isCart: false, productId: goodsNamed('矿泉水整箱').products[0]!.id, number: 1 }
  const { paySn } = (await mall(submitMallOrder, { ...choices, ...product })).data
  await created(paySn)
  // The order itself is accepted and created; only the payment from the wallet is refused, and
  // neither the wallet nor the points may change.
  expect((await mall(payMallOrder, { paySn, payMethod: 'inner_wallet' })).state).toBe(255)
  expect(await purses()).toEqual([486.2, 860])
})
