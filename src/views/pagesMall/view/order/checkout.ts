import { mallOrderStages as stages, mallOrderTypes as types } from '@/domain/mallOrder'
import type { InvoiceChoice, Query } from '@/runtime'
import type { CheckoutCoupon, CheckoutLine, CheckoutPreview, CheckoutStore, MallAddress, PlacedOrder } from '@/types'
import { listOf, num, type Readable, textOf } from '@/utils/values'

type Asked = Query<'pagesMall/view/order/confirmOrder'>
type Id = string | number

/** What an order is made of: what is ticked in the cart, a single product, an order's second part, or one made by others. */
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
  const isPlaced = !!orderSn && type === 'place'
  return {
    isCart: num(ifcart) === 1 && !orderSn,
    isPlaced,
    isBalance: !!orderSn && !isPlaced,
    /** As the page knows that has led here; the checkout knows it better. */
    isVirtual: num(isVG) === VIRTUAL,
    orderSn,
    productId,
    number: numbers,
    isAloneBuy,
    /** Without the group whose price the product has. */
    isAlone: ['1', 'true'].includes(isAloneBuy ?? ''),
    spellTeamId: num(spellTeamId) ? spellTeamId : undefined,
    storeId,
  }
}
export type MallPurchase = ReturnType<typeof readPurchase>

/** What a member chooses for an order, and what its price depends on. */
export interface Choices {
  address?: MallAddress
  /** The coupon of each shop. */
  storeCoupons: Record<Id, string>
  platformCoupon: string
  /** Several codes with commas between them. */
  freightCoupons: string
  points: number
}

/** What the member has told for an order. It outlasts a reload. */
export interface Notes {
  /** Where it goes, once they have said so here. */
  addressId?: Id
  /** The coupons and points, also when that is none. */
  chosen?: Choices
  remarks: Record<Id, string>
  invoice?: InvoiceChoice
  /** It has begun with those of an earlier part. */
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
/** Neither services nor codes. */
export const isPhysical = ({ isVirtualGoods }: CheckoutPreview): boolean =>
  ![VIRTUAL, CARDS].includes(num(isVirtualGoods))
type Goods = Pick<MallCheckout, 'preview' | 'stores'>
/** A courier takes it, who doesn't go everywhere, and for whom there are coupons. */
export const isSentOut = ({ preview, stores }: Goods): boolean =>
  isPhysical(preview) && stores.some(store => deliveryOf(store) === EXPRESS)
/** A courier or a rider has to know where to. */
export const needsAddress = ({ preview, stores }: Goods): boolean =>
  isPhysical(preview) && stores.some(store => deliveryOf(store) !== PICKUP)

export const piecesText = (productId: Id | undefined, number: Readable): string => `${productId}-${num(number)}`

const goodsOf = (stores: CheckoutStore[], text: (goods: CheckoutLine) => string) =>
  stores.flatMap(({ productList }) => listOf(productList).map(text)).sort()

/** What is in an order, in the same order whenever it is asked for. */
export const piecesOf = (stores: CheckoutStore[]): string[] =>
  goodsOf(stores, ({ productId, buyNum }) => piecesText(productId, buyNum))
/** What each of its goods costs, and their way, before coupons and points. */
const pricesOf = (stores: CheckoutStore[]): string[] => [
  ...goodsOf(stores, ({ productId, price }) => `${productId}: ${num(price)}`),
  ...stores.map(({ originalExpressFee }) => String(num(originalExpressFee))),
]

/** An address as it stands on a parcel. */
export const parcelText = ({ memberName, dealMobile, addressAll, detailAddress }: MallAddress = {}): string =>
  [memberName, dealMobile, addressAll, detailAddress].join()

const split = (codes = '') => codes.split(',').filter(Boolean)

/** Those of the coupons that can still be had. */
const offeredOf = (coupons: CheckoutCoupon[] | undefined, wanted?: string): string =>
  split(wanted)
    .filter(code => listOf(coupons).some(({ couponCode }) => textOf(couponCode) === code))
    .join()

/** Points that somebody else has chosen for the member can be used, whichever the mall names. */
export function withPoints(preview: CheckoutPreview, { integral }: PlacedOrder = {}): CheckoutPreview {
  if (!num(integral)) return preview
  const others = listOf(preview.integralList).filter(offered => num(offered) !== num(integral))
  return { ...preview, integralList: [...others, integral!].sort((one, other) => num(one) - num(other)) }
}

/** The mall offers more points than the member may have left. */
const takesPoints = ({ integralList, memberIntegral }: CheckoutPreview, points: number): boolean =>
  points <= num(memberIntegral, Infinity) && listOf(integralList).some(offered => num(offered) === points)

/**
 * The order that a preview describes. The mall chooses coupons when it is asked for the first time; later a shop's
 * coupon and the points are those of the member, as long as they are offered.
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

/** The mall may take several coupons of its own for a new order by itself. Only one goes out with it. */
export const takesTooMany = ({ platformCoupon }: Choices, { preview, choices }: MallCheckout): boolean =>
  codes(preview.availableCouponList).length > 1 && platformCoupon !== choices.platformCoupon

/** Whether the mall has reckoned with a coupon or with points that it no longer offers. */
export const hasLapsed = (asked: Choices, { choices }: MallCheckout): boolean =>
  asked.points !== choices.points ||
  Object.entries(choices.storeCoupons).some(([storeId, code]) => (asked.storeCoupons[storeId] ?? '') !== code)

/** Names what the member has chosen for an order and the mall has dropped without putting another one in its place. */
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

/** Whether an order would go elsewhere than its member has read. */
export const isMoved = ({ address }: Choices, found: MallCheckout): boolean =>
  !!found.choices.address && needsAddress(found) && parcelText(found.choices.address) !== parcelText(address)

/** An order as it shows when its member taps. */
export interface Seen extends MallCheckout {
  /** They have chosen something whose price doesn't show yet. */
  isChoosing?: boolean
  /** They have taken goods out of it, and agree to the price of the others. */
  isReduced?: boolean
}

/** What is no longer as the member has seen it, if anything. */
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

/** Whether only the deposit of an order is paid now, which takes neither coupons nor points. */
export const isDeposit = ({ promotionType, ladderGroupInfo, presellInfo }: CheckoutPreview): boolean =>
  num(promotionType) === types.ladderGroup
    ? num(ladderGroupInfo?.ladderGroupState) === stages.deposit
    : num(promotionType) === types.presale &&
      num(presellInfo?.presellState) === stages.deposit &&
      num(presellInfo?.type) === IN_PARTS

/** The agreement that a deposit needs. */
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

/** Nothing chooses where and when such goods are picked up. */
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

/** What is asked for the prices of an order. */
export function previewRequest(
  purchase: MallPurchase,
  { stores, choices }: Pick<MallCheckout, 'stores' | 'choices'>,
  notes: Notes,
  isFirst: boolean,
) {
  const { isCart, isPlaced, isBalance, orderSn, productId, number, isAloneBuy, spellTeamId, storeId } = purchase
  const { latitude, longitude } = choices.address ?? {}
  return {
    ...sentAddress(choices),
    ...sentCoupons(choices),
    isAloneBuy,
    storeInfoList: storeInfoList(stores, choices, notes),
    source: isFirst ? 1 : 2,
    orderSn: isBalance ? orderSn : undefined,
    placeOrderSn: isPlaced ? orderSn : undefined,
    spellTeamId,
    integral: choices.points || undefined,
    isCart,
    storeId,
    ...(isCart ? latitude && longitude && { latitude, longitude } : { productId, number }),
  }
}

/** What is asked before an order is placed. */
export function checkRequest(
  purchase: MallPurchase,
  checkout: MallCheckout,
  notes: Notes,
  reserveInfoList: PlacedOrder['reserveInfo'],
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

/** What places an order. */
export function submitRequest(
  purchase: MallPurchase,
  { stores, choices }: MallCheckout,
  notes: Notes,
  { reserveInfoList = [], checkId }: { reserveInfoList?: PlacedOrder['reserveInfo']; checkId?: Id },
) {
  const { isCart, isPlaced, isBalance, orderSn, productId, number, isAloneBuy, spellTeamId } = purchase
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
    ...(isPlaced && { placeOrderSn: orderSn }),
    ...(!isCart && !isPlaced && { productId: num(productId), number, spellTeamId }),
  }
}
