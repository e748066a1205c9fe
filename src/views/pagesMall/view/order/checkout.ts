import { mallOrderStages as stages, mallOrderTypes as types } from '@/domain/mallOrder'
import type { InvoiceChoice, Query } from '@/runtime'
import type { CheckoutCoupon, CheckoutLine, CheckoutPreview, CheckoutStore, MallAddress, PreparedOrder } from '@/types'
import { listOf, num, type Readable, textOf } from '@/utils/values'

type Asked = Query<'pagesMall/view/order/confirmOrder'>
type Id = string | number

/** Reads what is to be ordered: ticked goods of the cart, one product, an order's balance, or a prepared order. */
export function readPurchase({
  ifcart,
  isVG,
  orderSn,
  type,
  productId,
  numbers,
  isAloneBuy,
  spellTeamId,
  storeId,
}: Asked) {
  const isPrepared = !!orderSn && type === 'place'
  return {
    isCart: num(ifcart) === 1 && !orderSn,
    /** Somebody else has put the order together for the member. */
    isPrepared,
    isBalance: !!orderSn && !isPrepared,
    /** True if the previous page calls the goods virtual. Once the mall's preview has loaded, use `isVirtual()`. */
    isVirtual: num(isVG) === VIRTUAL,
    orderSn,
    productId,
    number: numbers,
    isAloneBuy,
    /** The member buys alone, and not at the price for a group. */
    isAlone: ['1', 'true'].includes(isAloneBuy ?? ''),
    spellTeamId: num(spellTeamId) ? spellTeamId : undefined,
    storeId,
  }
}
export type MallPurchase = ReturnType<typeof readPurchase>

/** The member's choices on which the price of an order depends. */
export interface Choices {
  address?: MallAddress
  /** Coupon codes by the id of their shop. The mall may choose several for a shop, with commas between them. */
  storeCoupons: Record<Id, string>
  platformCoupon: string
  /** Several codes with commas between them. */
  freightCoupons: string
  points: number
}

/**
 * What the member has entered for an order; kept over a reload. If they pay the balance of an order, this begins with
 * what they entered for the deposit: see `balance.ts`.
 */
export interface Notes {
  /** The address, once the member has chosen one for this order. */
  addressId?: Id
  /** The coupons and points as last shown, even if none. After a reload, the mall would otherwise choose coupons. */
  chosen?: Choices
  remarks: Record<Id, string>
  invoice?: InvoiceChoice
  /** True once the entries for the deposit are copied. Copying them again after a reload would undo later changes. */
  isContinued?: boolean
}

export interface MallCheckout {
  preview: CheckoutPreview
  stores: CheckoutStore[]
  choices: Choices
}

const [EXPRESS, PICKUP] = [1, 2]
const [VIRTUAL, CARDS] = [2, 3]
const [IN_PARTS, AT_ONCE] = [1, 2]

const codes = (coupons: CheckoutCoupon[] | undefined) =>
  listOf(coupons).flatMap(({ checked, couponCode }) => (num(checked) && couponCode ? String(couponCode) : []))

export const deliveryOf = ({ defaultDeliveryMethod }: CheckoutStore): number => num(defaultDeliveryMethod, EXPRESS)
export const isVirtual = ({ isVirtualGoods }: CheckoutPreview): boolean => num(isVirtualGoods) === VIRTUAL
/** Whether an order is for real goods, and not for services or card codes. */
export const isPhysical = ({ isVirtualGoods }: CheckoutPreview): boolean =>
  ![VIRTUAL, CARDS].includes(num(isVirtualGoods))
type Goods = Pick<MallCheckout, 'preview' | 'stores'>
/** Whether a courier brings any of the goods. If so, some addresses aren't served, and freight coupons can be used. */
export const isSentOut = ({ preview, stores }: Goods): boolean =>
  isPhysical(preview) && stores.some(store => deliveryOf(store) === EXPRESS)
/** Whether a courier or a rider brings any of the goods, and needs an address. */
export const needsAddress = ({ preview, stores }: Goods): boolean =>
  isPhysical(preview) && stores.some(store => deliveryOf(store) !== PICKUP)

export const piecesText = (productId: Id | undefined, number: Readable): string => `${productId}-${num(number)}`

const goodsOf = (stores: CheckoutStore[], text: (goods: CheckoutLine) => string) =>
  stores.flatMap(({ productList }) => listOf(productList).map(text)).sort()

/** The products of an order and how many of each, sorted, so that two orders can be compared. */
export const piecesOf = (stores: CheckoutStore[]): string[] =>
  goodsOf(stores, ({ productId, buyNum }) => piecesText(productId, buyNum))
/** The price of each product and the freight of each shop, before coupons and points. */
const pricesOf = (stores: CheckoutStore[]): string[] => [
  ...goodsOf(stores, ({ productId, price }) => `${productId}: ${num(price)}`),
  ...stores.map(({ originalExpressFee }) => String(num(originalExpressFee))),
]

/** An address as it stands on a parcel. */
export const parcelText = ({ memberName, dealMobile, addressAll, detailAddress }: MallAddress = {}): string =>
  [memberName, dealMobile, addressAll, detailAddress].join()

const split = (codes = '') => codes.split(',').filter(Boolean)

/** The `wanted` coupon codes that are still on offer. */
const offeredOf = (coupons: CheckoutCoupon[] | undefined, wanted?: string): string =>
  split(wanted)
    .filter(code => listOf(coupons).some(({ couponCode }) => textOf(couponCode) === code))
    .join()

/** Adds the number of points that was chosen for a prepared order to the mall's list, which may lack it. */
export function withPoints(preview: CheckoutPreview, { integral }: PreparedOrder = {}): CheckoutPreview {
  if (!num(integral)) return preview
  const others = listOf(preview.integralList).filter(offered => num(offered) !== num(integral))
  return { ...preview, integralList: [...others, integral!].sort((one, other) => num(one) - num(other)) }
}

/** Whether the member can use this number of points. The mall's list also offers more than the member has. */
const takesPoints = ({ integralList, memberIntegral }: CheckoutPreview, points: number): boolean =>
  points <= num(memberIntegral, Infinity) && listOf(integralList).some(offered => num(offered) === points)

/**
 * Reads an order from the mall's preview. In the first preview, the mall chooses the shops' coupons. Later previews use
 * those in the request (`asked`). Leaves out coupons and points that the mall no longer offers.
 */
export function readCheckout(preview: CheckoutPreview, asked: Choices, isFirst: boolean): MallCheckout {
  const stores = listOf(preview.storeGroupList)
  const storeCoupons = stores.map(({ storeId = '', availableCouponList }) => {
    const wanted = isFirst ? codes(availableCouponList).join() : asked.storeCoupons[storeId]
    return [storeId, offeredOf(availableCouponList, wanted)] as const
  })
  return {
    preview,
    stores,
    choices: {
      address: asked.address,
      storeCoupons: Object.fromEntries(storeCoupons),
      platformCoupon: codes(preview.availableCouponList)[0] ?? '',
      freightCoupons: codes(preview.availableFreightCouponList).join(),
      points: takesPoints(preview, asked.points) ? asked.points : 0,
    },
  }
}

/** Whether the mall has included several of its own coupons in the price. An order can use only one of them. */
export const takesTooMany = ({ platformCoupon }: Choices, { preview, choices }: MallCheckout): boolean =>
  codes(preview.availableCouponList).length > 1 && platformCoupon !== choices.platformCoupon

/** Whether the request for the price contained a shop's coupon or points that the mall no longer offers. */
export const hasLapsed = (asked: Choices, { choices }: MallCheckout): boolean =>
  asked.points !== choices.points ||
  Object.entries(choices.storeCoupons).some(([storeId, code]) => (asked.storeCoupons[storeId] ?? '') !== code)

/** Names the chosen coupons and points that the mall has dropped and not replaced; empty if there are none. */
export function droppedFrom(asked: Choices, { choices }: MallCheckout): string {
  const isGone = (key: 'platformCoupon' | 'freightCoupons' | 'points') => !!asked[key] && !choices[key]
  const hasLostCoupon = Object.entries(choices.storeCoupons).some(
    ([id, left]) => split(left).length < split(asked.storeCoupons[id]).length,
  )
  return [
    hasLostCoupon || isGone('platformCoupon') ? '优惠券' : '',
    isGone('freightCoupons') ? '运费券' : '',
    isGone('points') ? '积分' : '',
  ]
    .filter(Boolean)
    .join('、')
}

/** Whether the order would now go to another address than the member has seen. */
export const isMoved = ({ address }: Choices, found: MallCheckout): boolean =>
  !!found.choices.address && needsAddress(found) && parcelText(found.choices.address) !== parcelText(address)

/** The order as the page shows it when the member taps to place it. */
export interface Seen extends MallCheckout {
  /** The price doesn't include the member's last choice yet, so the total may still change. */
  isChoosing?: boolean
  /** The member has agreed to order without the goods that the mall has refused, whatever the remaining goods cost. */
  isReduced?: boolean
}

/** Names what has changed since the member saw the order, if anything. */
export function changeSince(seen: Seen, found: MallCheckout): string | undefined {
  if (isMoved(seen.choices, found)) return '收货地址'
  const [known, pieces] = [piecesOf(seen.stores), piecesOf(found.stores)]
  if (seen.isReduced) return pieces.every(piece => known.includes(piece)) ? undefined : '商品'
  const isSamePrice = seen.isChoosing
    ? pricesOf(seen.stores).join() === pricesOf(found.stores).join()
    : num(seen.preview.totalAmount) === num(found.preview.totalAmount)
  if (!isSamePrice) return '价格'
  return pieces.join() === known.join() ? undefined : '商品'
}

/** Whether only the deposit of an order is paid now. Coupons and points can't be used for a deposit. */
export const isDeposit = ({ promotionType, ladderGroupInfo, presellInfo }: CheckoutPreview): boolean =>
  num(promotionType) === types.ladderGroup
    ? num(ladderGroupInfo?.ladderGroupState) === stages.deposit
    : num(promotionType) === types.presale &&
      num(presellInfo?.presellState) === stages.deposit &&
      num(presellInfo?.type) === IN_PARTS

/** The name of the agreement that the member must accept to pay a deposit. */
export function agreementOf({ promotionType, ladderGroupInfo, presellInfo }: CheckoutPreview) {
  if (num(promotionType) === types.ladderGroup && num(ladderGroupInfo?.ladderGroupState) === stages.deposit)
    return '阶梯团定金协议'
  const isPresale = num(promotionType) === types.presale && num(presellInfo?.presellState) === stages.deposit
  return isPresale && num(presellInfo?.type) !== AT_ONCE ? '预售定金协议' : undefined
}

/** The price at which the member has seen the product. */
function productPrice({ promotionType, ladderGroupInfo, presellInfo, storeGroupList }: CheckoutPreview) {
  const shown = storeGroupList?.[0]?.productList?.[0]?.price
  if (num(promotionType) === types.ladderGroup)
    return num(ladderGroupInfo?.ladderGroupState) === stages.deposit
      ? ladderGroupInfo?.firstPrice
      : ladderGroupInfo?.secondPrice
  if (num(promotionType) !== types.presale || num(presellInfo?.type) === AT_ONCE) return shown
  if (num(presellInfo?.type) !== IN_PARTS) return undefined
  return num(presellInfo?.presellState) === stages.deposit ? presellInfo?.firstPrice : presellInfo?.secondPrice
}

/** Whether the member would have to choose where and when to collect the goods, which this app can't offer. */
const needsPickupPoint = (store: CheckoutStore): boolean => num(store.shopType) === 1 && deliveryOf(store) === PICKUP

/** Why an order of these shops can't be placed here; empty when it can. */
export function pickupObstacle(stores: CheckoutStore[]): string {
  const names = stores.filter(needsPickupPoint).map(({ storeName }) => `“${storeName}”`)
  if (!names.length) return ''
  const way = names.length < stores.length ? '，请先在购物车中取消勾选' : ''
  return `${names.join('、')}的商品只能到店自提，暂不支持在线下单${way}`
}

const storeInfoList = (stores: CheckoutStore[], { storeCoupons }: Choices, { remarks, invoice }: Notes) =>
  stores.map(store => ({
    storeId: store.storeId,
    deliverMethod: deliveryOf(store),
    shopType: store.shopType,
    storeCouponCode: storeCoupons[store.storeId!] || undefined,
    invoiceId: invoice?.invoiceId,
    invoiceContent: invoice?.content,
    remark: remarks[store.storeId!] || undefined,
  }))

const sentAddress = ({ address }: Choices) => ({
  addressId: address?.addressId,
  addressJsonStr: JSON.stringify(address ?? {}),
})

const sentCoupons = ({ platformCoupon, freightCoupons }: Choices) => ({
  platformCouponCode: platformCoupon || undefined,
  couponFreightCode: freightCoupons || undefined,
})

/** The request for the price of an order. */
export function previewRequest(
  purchase: MallPurchase,
  { stores, choices }: Pick<MallCheckout, 'stores' | 'choices'>,
  notes: Notes,
  isFirst: boolean,
) {
  const { isCart, isPrepared, isBalance, orderSn, productId, number, isAloneBuy, spellTeamId, storeId } = purchase
  const { latitude, longitude } = choices.address ?? {}
  return {
    ...sentAddress(choices),
    ...sentCoupons(choices),
    isAloneBuy,
    storeInfoList: storeInfoList(stores, choices, notes),
    source: isFirst ? 1 : 2,
    orderSn: isBalance ? orderSn : undefined,
    placeOrderSn: isPrepared ? orderSn : undefined,
    spellTeamId,
    integral: choices.points || undefined,
    isCart,
    storeId,
    ...(isCart ? latitude && longitude && { latitude, longitude } : { productId, number }),
  }
}

/** The request that checks an order before it is placed. */
export function checkRequest(
  purchase: MallPurchase,
  checkout: MallCheckout,
  notes: Notes,
  reserveInfoList: PreparedOrder['reserveInfo'],
) {
  const { isCart, isBalance, orderSn, productId, number, isAloneBuy, isAlone, spellTeamId } = purchase
  const { preview, stores, choices } = checkout
  const isGroupLeft = isAlone && num(preview.promotionType) === types.group
  return {
    ...(isBalance && { source: 2, orderSn }),
    storeInfoList: storeInfoList(stores, choices, notes),
    reserveInfoList,
    isAloneBuy,
    isCart,
    ...(!isCart && {
      ...sentCoupons(choices),
      productId,
      number,
      promotionId: isGroupLeft ? undefined : preview.promotionId,
      promotionType: isGroupLeft ? undefined : preview.promotionType,
      productPrice: productPrice(preview),
      spellTeamId,
    }),
  }
}

/** The request that places an order. */
export function submitRequest(
  purchase: MallPurchase,
  { stores, choices }: MallCheckout,
  notes: Notes,
  { reserveInfoList = [], checkId }: { reserveInfoList?: PreparedOrder['reserveInfo']; checkId?: Id },
) {
  const { isCart, isPrepared, isBalance, orderSn, productId, number, isAloneBuy, spellTeamId } = purchase
  const { addressId, addressJsonStr } = sentAddress(choices)
  return {
    ...sentCoupons(choices),
    storeInfoList: storeInfoList(stores, choices, notes),
    orderFrom: 0,
    reserveInfoList,
    isAloneBuy,
    addressId,
    checkId,
    isCart,
    integral: choices.points || undefined,
    ...(isBalance ? { source: 2, orderSn } : { source: 3, addressJsonStr }),
    ...(isPrepared && { placeOrderSn: orderSn }),
    ...(!isCart && !isPrepared && { productId: num(productId), number, spellTeamId }),
  }
}
