/*
 * Takes a purchase from the preview to the order, and later through the balance of a deposit. The
 * handlers find the member, turn the request into `Wanted` lines with `wantedIn` or `balanceIn`,
 * and gather coupons, points and place in `choicesIn`; preview and submission share these helpers,
 * so both work from the same input. Checks throw a `Refusal` before an order is placed or changed.
 * `checkPurchase` and `previewBalance` hand out a `checkId`, which comes back with the submission
 * as the key for `submitOnce`.
 */
import {
  changeOrderAddress,
  checkPurchase,
  checkSaleArea,
  getFreightRule,
  previewBalance,
  previewOrder,
  submitBalance,
  submitMallOrder,
} from '@/api/mallApi'
import type { PurchaseRefusal, Sent } from '@/types'
import { answer, type Call, on, Refusal, state } from '../kit'
import { cartOf, noteSeen, readCart, removeLines, tickedIn } from '../mall/cart'
import { titlesOf } from '../mall/invoiceTitles'
import { letTimePass, limited, obstacleInCart, obstacleTo } from '../mall/obstacles'
import { entryWithSn, type MallSale, type Note, orderWithSn, type Part, stateOf, TO_PAY, TO_SHIP } from '../mall/orders'
import { placedFor } from '../mall/placed'
import { place, placeBalance, takenFor } from '../mall/placing'
import { BALANCE, lineRecord, offerRecord, previewOf } from '../mall/preview'
import { type Choices, priced, type Wanted } from '../mall/prices'
import { COURIER, PICK_UP } from '../mall/shops'
import { available, findGoods, isServed, offerOf, partsOf, priceFor } from '../mall/stock'
import { submitOnce } from '../mall/submissions'
import type { Member } from '../members'
import { newNumber } from '../numbers'
import { mallAddressesOf } from './addresses'
import { mallMember } from './mall'

type Data = Call['data']
interface Group {
  storeId: number
  storeCouponCode?: string
  remark?: string
  invoiceId?: number
  invoiceContent?: unknown
}
const groupsIn = ({ storeInfoList = [] }: Data): Group[] => storeInfoList

/**
 * Accepts the boolean as well as the text 'true', since request data may carry either.
 */
const isTrue = (value: unknown) => String(value) === 'true'

const addressIn = (who: Member, { addressId }: Data) =>
  mallAddressesOf(who).find(address => String(address.addressId) === String(addressId))

/**
 * The district decides if its code is a number other than zero; otherwise the city does. With a
 * `districtCode` of 0, the `cityCode` is used. Without a matching address the result is undefined.
 */
const placeOf = (who: Member, data: Data) => {
  const { districtCode, cityCode } = addressIn(who, data) ?? {}
  return Number(districtCode) ? districtCode : cityCode
}

/**
 * Shop ids become text here, as in `notesIn`, so both maps can be read with the same key. Points
 * that are missing or not a number count as 0. `givenPoints` is set only for an order that was
 * placed for the member beforehand.
 */
const choicesIn = (who: Member, data: Data): Choices => ({
  shops: new Map(groupsIn(data).map(({ storeId, storeCouponCode = '' }) => [String(storeId), storeCouponCode])),
  mallCoupon: data.platformCouponCode,
  freightCoupons: data.couponFreightCode,
  points: Number(data.integral) || 0,
  givenPoints: data.placeOrderSn && placedFor(who, data.placeOrderSn).points,
  place: placeOf(who, data),
})

/** A product that is ordered without the cart. If its price is paid in two parts, only the first one is due now. */
function directly(who: Member, data: Data): Wanted {
  const found = findGoods({ productId: data.productId })
  const price = priceFor(found.product, who)
  // `due` stays undefined for goods that are paid at once. `previewOrder` and `submit` read
  // exactly that to decide whether the bill is for a deposit.
  return { ...found, price, due: partsOf(found.goods, price)?.first, number: Number(data.number) }
}

const wantedIn = (who: Member, data: Data): Wanted[] => {
  // An order placed beforehand wins over `isCart`. The cart may give an empty list, while a direct
  // purchase gives one line.
  if (data.placeOrderSn) return placedFor(who, data.placeOrderSn).lines
  return isTrue(data.isCart) ? tickedIn(readCart(who)) : [directly(who, data)]
}

on(previewOrder, call => {
  const who = mallMember(call)
  const { data } = call
  const lines = wantedIn(who, data)
  // The code below reads the first line without a check, so an empty cart has to stop here.
  if (!lines.length) throw new Refusal('购物车中没有可下单的商品', 255)
  const [first] = lines
  const isDirect = !data.placeOrderSn && !isTrue(data.isCart)
  if (isTrue(data.isCart)) noteSeen(who, tickedIn(readCart(who)))
  // The first line decides for the whole preview whether it is a deposit. The ids of the questions
  // come from the goods' id: goods 12 give 120, 121 and so on, which stay apart from those of
  // goods 13 for up to ten questions.
  return {
    ...previewOf(who, lines, { ...choicesIn(who, data), isDeposit: first!.due !== undefined }),
    ...(isDirect && offerRecord(first!)),
    reserveNameList: (first!.goods.asks ?? []).map(([reserveName, reserveType, isRequired], index) => ({
      reserveNameId: first!.goods.id * 10 + index,
      reserveName,
      reserveType,
      isRequired: isRequired ? 1 : 0,
    })),
  }
})

const checks = state(() => ({ last: 0 }))
/**
 * The counter keeps two ids apart that are made in the same millisecond.
 */
const newCheck = () => `C${Date.now()}${++checks.last}`

/**
 * The return type `never` tells the compiler that nothing runs after a call. Prices are looked up
 * again for this member, so the records show the current price and not the one the lines came
 * with.
 */
function refuse(who: Member, { state, text, lines }: { state: number; text: string; lines: Wanted[] }): never {
  const data: Sent<PurchaseRefusal> = {
    state,
    stateValue: text,
    checkId: newCheck(),
    productList: lines.map(line => lineRecord({ ...line, price: priceFor(line.product, who) })),
  }
  throw new Refusal(text, 267, { data })
}

on(checkPurchase, call => {
  const who = mallMember(call)
  const { data } = call
  const isCart = isTrue(data.isCart)
  const lines = wantedIn(who, data)
  // Time has to pass before the obstacles are looked for, so that they are judged by the state
  // after it. This happens only if the request carries `storeInfoList`, as does the second check
  // with `limited`.
  if (data.storeInfoList) letTimePass(lines)
  // In the cart the whole cart is judged, not just the ticked lines. Otherwise the first line
  // stands for the purchase, together with the price that the app sent.
  const found = isCart ? obstacleInCart(readCart(who), who) : obstacleTo(lines[0]!, who, Number(data.productPrice))
  // `found` is spread last, so lines that it brings along replace the full list.
  if (found) refuse(who, { lines, ...found })
  const second = data.storeInfoList && limited(lines)
  if (second) refuse(who, second)
  return { checkId: newCheck() }
})

const NOT_SERVED = 15

/** The lines that couriers don't bring to the member's address. */
const unserved = (who: Member, lines: Wanted[], data: Data) => {
  const place = placeOf(who, data)
  // Goods that reach the member in another way than by courier are never held back here.
  return lines.filter(({ goods }) => goods.shop.delivery === COURIER && !isServed(goods, place))
}

on(checkSaleArea, call => {
  const who = mallMember(call)
  const { products } = call.data
  // `products` is a list of pairs: '12-2,15-1' means two of product 12 and one of product 15.
  // Without it, the ticked lines of the cart are checked.
  const lines = products
    ? String(products)
        .split(',')
        .map(pair => pair.split('-'))
        .map(([productId, number]) => directly(who, { productId, number }))
    : tickedIn(readCart(who))
  const left = unserved(who, lines, call.data)
  return left.length ? { state: NOT_SERVED, stateValue: '超出配送范围', productList: left.map(lineRecord) } : null
})

/** The address to which an order is brought, or nothing if the member collects it or there is nothing to bring. */
function destination(who: Member, lines: Wanted[], data: Data) {
  const address = addressIn(who, data)
  // One line that has to be brought is enough to need an address, even if the others are virtual
  // or collected.
  const isBrought = lines.some(({ goods }) => !goods.virtual && goods.shop.delivery !== PICK_UP)
  if (isBrought && !address) throw new Refusal('请设置收货地址', 255)
  if (unserved(who, lines, data).length) throw new Refusal('部分商品不支持当前地址配送', 255)
  return isBrought ? address : undefined
}

on(getFreightRule, () => ({
  ruleTip: [
    '1. 运费按店铺分别计算，店铺内商品满一定金额免运费。',
    '2. 疆外地区每单加收 7 元；阿拉山口市暂不支持配送，时令鲜果仅限疆内。',
    '3. 由服务区店铺骑手配送的商品，运费以店铺设置为准。',
    '4. 运费券可叠加使用，抵扣金额不超过运费总和。',
  ].join('\n'),
}))

const contents: Record<string, string> = { 1: '商品明细' }

/**
 * An `invoiceId` that is missing or not among the member's titles gives a note without an invoice.
 * A title without a text of its own falls back to the company name.
 */
function noteOf(who: Member, { remark, invoiceId, invoiceContent }: Group): Note {
  const title = invoiceId && titlesOf(who).find(title => String(title.invoiceId) === String(invoiceId))
  const content = contents[String(invoiceContent)] ?? '商品类别'
  return { remark, invoice: title ? { title: title.invoiceTitle || title.companyName || '', content } : undefined }
}
const notesIn = (who: Member, data: Data) =>
  new Map(groupsIn(data).map(group => [String(group.storeId), noteOf(who, group)]))

/** The reasons for which the mall makes no order after the member has submitted it, by the `fate` of the goods. */
const failures = { refused: '手慢了，商品已被抢光', refusedWithoutReason: '' }
/**
 * The comparison with undefined matters: the failure without a reason is an empty text, which a
 * plain truth test would pass over.
 */
const failureOf = (lines: Wanted[]) =>
  lines.map(({ goods }) => failures[goods.fate as keyof typeof failures]).find(failure => failure !== undefined)

const ORDINARY = 1
/**
 * Only a direct purchase can be a sale of a special type or carry a deposit; lines from the cart
 * or from an order placed beforehand are ordinary.
 */
function saleOf([first]: Wanted[], data: Data): Pick<MallSale, 'type' | 'deposit'> {
  const { goods, price } = first!
  if (data.placeOrderSn || isTrue(data.isCart)) return { type: ORDINARY }
  return { type: offerOf(goods) ?? ORDINARY, deposit: partsOf(goods, price) }
}

function submit(who: Member, data: Data) {
  const lines = wantedIn(who, data)
  // More pieces than available refuse the whole order; exactly as many as available still pass.
  if (!lines.length || lines.some(({ goods, product, number }) => goods.offShelf || number > available(product)))
    throw new Refusal('商品库存不足，请重新选择', 255)
  const address = destination(who, lines, data)
  const failure = failureOf(lines)
  // This isn't a `Refusal`: the app gets a payment number and the text of the failure, but no
  // order is placed and the cart keeps its lines.
  if (failure !== undefined) return { paySn: newNumber(), failure }

  // The bill is worked out anew from the lines and choices, not taken from totals in the request.
  const bill = priced(who, lines, { ...choicesIn(who, data), isDeposit: lines[0]!.due !== undefined })
  const { orderno } = place(who, {
    ...saleOf(lines, data),
    bill,
    notes: notesIn(who, data),
    address,
    reserve: data.placeOrderSn ? placedFor(who, data.placeOrderSn).reserve : (data.reserveInfoList ?? []),
    placeOrderSn: data.placeOrderSn,
  })
  // The cart is emptied of these lines only after `place` has returned, so an earlier refusal
  // leaves it as it was.
  removeLines(cartOf(who), ({ id }) => lines.some(({ cartId }) => cartId === id))
  return { paySn: orderno }
}

on(submitMallOrder, call => {
  const who = mallMember(call)
  const { placeOrderSn, checkId } = call.data
  // An order placed beforehand is its own key; other submissions use the id from the check.
  // Sending the same request again therefore brings the same key.
  return submitOnce(who, placeOrderSn ?? checkId, () => submit(who, call.data))
})

/** An order whose deposit is paid, the lines with the balance that is due, and the coupons and points for it. */
function balanceIn(who: Member, sent: Data) {
  const order = orderWithSn(who, sent.orderSn)
  const { deposit, parts } = order.details
  // The balance can be paid only between two moments: after the deposit is paid and its `opens`
  // time has come, and before the order leaves the state 'unpaid'.
  if (!deposit?.paid || order.state !== 'unpaid') throw new Refusal('订单状态已变化，请刷新后再试', 255)
  if (!deposit.opens || new Date(deposit.opens) > new Date()) throw new Refusal('尾款支付尚未开始', 255)
  const { shop, address, lines: sold } = parts[0]!
  // Gifts cost nothing more and are left out. The remaining lines have the second part of the
  // price due.
  const lines = sold.filter(({ gift }) => !gift).map(line => ({ ...line, due: deposit.second }))
  // The address saved with the order is the default; an `addressId` in the request replaces it
  // because it is spread later.
  const data: Data = { addressId: address?.addressId, ...sent }
  const taken = takenFor(order)
  const codes = taken.coupons.map(({ id }) => id).join()
  // With `source` 1 the coupons already taken for this order are chosen again. Coupons 7 and 9
  // give '7,9', which is offered as shop, mall and freight coupons alike. In other cases `kept` is
  // falsy, its spread adds nothing, and the choices from the request stand.
  const kept = codes &&
    Number(data.source) === 1 && {
      shops: new Map([[String(shop.id), codes]]),
      mallCoupon: codes,
      freightCoupons: codes,
    }
  const choices: Choices = { ...choicesIn(who, data), taken, ...kept }
  return { order, lines, choices, data }
}

on(previewBalance, call => {
  const who = mallMember(call)
  const { order, lines, choices } = balanceIn(who, call.data)
  return {
    ...previewOf(who, lines, choices),
    ...offerRecord(lines[0]!, BALANCE),
    orderReserveList: order.details.reserve,
    checkId: newCheck(),
  }
})

on(submitBalance, call => {
  const who = mallMember(call)
  // `balanceIn` runs inside the callback, so the state of the order is checked at the moment of
  // submission, not at the preview.
  return submitOnce(who, call.data.checkId, () => {
    const { order, lines, choices, data } = balanceIn(who, call.data)
    const bill = priced(who, lines, choices)
    // `destination` is worked out before `placeBalance` is entered, so a refused address leaves
    // the order unchanged.
    placeBalance(order, { bill, notes: notesIn(who, data), address: destination(who, lines, data) })
    return { paySn: order.orderno }
  })
})

on(changeOrderAddress, call => {
  const who = mallMember(call)
  const { order, parts } = entryWithSn(who, call.data.orderSn)
  const address = addressIn(who, call.data)
  if (!address) throw new Refusal('地址不存在', 255)
  // A part can still move while it is unpaid, or while it waits to be shipped and its `stock`
  // isn't 2. One fixed part blocks the change for the whole entry.
  const isFixed = (part: Part) => stateOf(order, part) !== TO_PAY && (part.stage !== TO_SHIP || part.stock === 2)
  if (parts.some(isFixed)) throw new Refusal('订单已发货或已结束，不能修改地址', 255)
  const lines = parts.flatMap(({ lines }) => lines)
  if (unserved(who, lines, call.data).length) throw new Refusal('该地址暂不支持配送', 255)
  // Both refusals come before this loop, so either the parts all get the new address or none does.
  for (const part of parts) part.address = address
  return answer({ msg: '修改成功' })
})
