/*
 * Shapes prices into the records that the checkout shows. `previewOf` has the lines priced with
 * the member's choices, then turns each shop's group, its coupons and the mall's coupons into
 * records. `offerRecord` works apart from it and describes the offer of a single line, such as the
 * two parts of a presale price.
 */
import type { CheckoutPreview, CheckoutStore, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import type { Member } from '../members'
import { points } from '../points'
import { thresholdOf } from './coupons'
import { type Choices, type Offer, POINTS_PER_YUAN, priced, type Wanted } from './prices'
import { isSuper, offerOf, partsOf, PRESALE } from './stock'

/**
 * `discount` is what the coupon takes off here, filled in even if it isn't checked, while `value`
 * is its nominal worth.
 */
const couponRecord = ({ held: { id, issue, value, start, end }, off, checked }: Offer) => ({
  couponCode: String(id),
  discount: off,
  checked,
  couponType: issue.kind,
  // A coupon that covers the whole freight has no value.
  value: Number(value) ? value : undefined,
  content: thresholdOf(issue),
  useTime: `${start} 至 ${end}`,
  description: issue.rules ?? '',
})

export const lineRecord = ({ goods, product, number, price, cartId }: Wanted) => ({
  productId: product.id,
  cartId,
  goodsName: goods.name,
  image: product.pictures[0],
  specValues: product.values.join(' '),
  price,
  buyNum: number,
})

export function previewOf(who: Member, lines: Wanted[], choices: Choices) {
  const bill = priced(who, lines, choices)
  // The overall discount starts from the mall's coupons and adds each shop's: 5 + 20 + 10 gives
  // 35. Points and freight coupons aren't in it. Points taken for the order before are added to
  // the balance, since they can be spent on it again. One line that isn't virtual is enough to
  // make the whole order count as not virtual.
  return {
    storeGroupList: bill.groups.map(({ shop, lines, coupons, ...group }): Sent<CheckoutStore> => {
      // Gifts follow the pieces bought: two pieces of a goods with one gift bring two of it.
      const gifts = lines.flatMap(({ goods: { gifts = [] }, number }) => gifts.map(gift => ({ gift, number })))
      // A shop's `totalAmount` is after its promotion and its own coupons, but before freight,
      // points and the mall's coupons.
      return {
        storeId: shop.id,
        storeName: shop.name,
        shopType: shop.type,
        defaultDeliveryMethod: shop.delivery,
        productList: lines.map(line => ({
          ...lineRecord(line),
          goodsId: line.goods.id,
          isSupper: isSuper(who) && line.price === line.product.superPrice,
        })),
        sendProductList: gifts.map(({ gift, number }) => ({ goodsName: gift, num: number })),
        availableCouponList: coupons.map(couponRecord),
        goodsAmount: group.goodsAmount,
        totalAmount: group.amount,
        originalExpressFee: group.freight,
        totalDiscount: roundMoney(group.promotion + group.couponOff),
      }
    }),
    availableCouponList: bill.ofMall.map(couponRecord),
    availableFreightCouponList: bill.ofFreight.map(couponRecord),
    totalAmount: bill.total,
    totalDiscount: roundMoney(
      bill.groups.reduce((sum, { promotion, couponOff }) => sum + promotion + couponOff, bill.mallOff),
    ),
    isVatInvoice: lines.every(({ goods }) => goods.virtual) ? 0 : 1,
    isVirtualGoods: lines.every(({ goods }) => goods.virtual) ? 2 : 1,
    memberIntegral: points.balance(who) + (choices.taken?.points ?? 0),
    integralScale: POINTS_PER_YUAN,
    integralList: bill.portions,
  } satisfies Sent<CheckoutPreview>
}

export const [DEPOSIT, BALANCE] = [101, 102]
const [IN_PARTS, AT_ONCE] = [1, 2]

/** The fields for the offer of a product, such as a presale. Only orders of a single product have them. */
export function offerRecord({ goods, price, product }: Wanted, stage = DEPOSIT): Sent<CheckoutPreview> {
  const promotionType = offerOf(goods)
  if (!promotionType) return {}
  // Without parts, both prices stay undefined and a presale is marked as paid at once.
  const parts = partsOf(goods, price)
  const prices = { firstPrice: parts?.first, secondPrice: parts?.second }
  // Offers other than a presale get `ladderGroupInfo` only if the price has parts; otherwise the
  // spread adds nothing.
  return {
    promotionType,
    promotionId: product.id,
    ...(promotionType === PRESALE
      ? { presellInfo: { type: parts ? IN_PARTS : AT_ONCE, presellState: stage, ...prices } }
      : parts && { ladderGroupInfo: { ladderGroupState: stage, ...prices } }),
  }
}
