/*
 * Turns a gift card on sale into the texts, amounts and flags that pages show. `buyLimit` decides
 * whether the card costs points, money or both, and the price, the discount and the separate
 * amounts all follow from that choice. The remaining counts decide whether the member can still
 * buy and which limits are listed.
 */
import { pointsName } from '@/domain/configuration'
import type { BuyableGiftCard } from '@/types'
import { roundMoney } from '@/utils/money'
import { pictureUrl } from '@/utils/pictures'
import { hasValue, num, type Readable } from '@/utils/values'

/**
 * Values of `buyLimit`. Any other value, also a missing one, means that the card is sold for money
 * alone.
 */
const [POINTS, BOTH] = [2, 3]

/**
 * Takes the first amount that isn't zero, so a price of 0 gives way to the next candidate.
 */
const firstAmount = (...amounts: Readable[]) => roundMoney(amounts.find(amount => num(amount)))

/** How many cards can still be bought. Gives nothing if there is no limit. */
const left = (limit: Readable) => (hasValue(limit) ? Math.max(0, num(limit)) : undefined)

/** A card on sale as pages show it. */
export function readCardOnSale(card: BuyableGiftCard) {
  const { issueAmount, faceValue, cashPrice, buyLimit, perPersonLimit } = card
  const way = num(buyLimit)
  const takesPoints = way === POINTS || way === BOTH
  const takesMoney = way !== POINTS
  // An `issueAmount` of 0 is kept, unlike a zero among the fallbacks.
  const value = hasValue(issueAmount) ? roundMoney(issueAmount) : firstAmount(faceValue, cashPrice)
  const points = takesPoints ? num(way === BOTH ? card.mixPointsPrice : card.pointsPrice) : 0
  // A mixed price has its own cash part and doesn't fall back to `cashPrice`.
  const money = way === BOTH ? roundMoney(card.mixCashPrice) : firstAmount(cashPrice, faceValue)
  // The part that doesn't apply is false and gets dropped: 500 points and 9.9 in money give
  // "500积分+¥9.9", points alone give "500积分".
  const price = [takesPoints && `${points}${pointsName()}`, takesMoney && `¥${money}`].filter(Boolean).join('+')
  const [own, all] = [left(card.remainPerPersonCount), left(card.remainTotalCount)]
  // Undefined means unlimited and so passes; just an exact 0 blocks, which `left` also gives for
  // negative counts.
  const canBuy = own !== 0 && all !== 0
  return {
    card,
    id: card.id,
    name: card.name || '提货券',
    picture: pictureUrl(card.imageUrl, 'giftCard/cardMallTitleBg.png'),
    value: `面值${value}元`,
    price,
    takesPoints,
    takesMoney,
    points,
    money: takesMoney ? money : 0,
    discount: takesPoints || !num(cashPrice) ? 0 : Math.max(0, roundMoney(value - money)),
    canBuy,
    limits: [
      own !== undefined && num(perPersonLimit) > 0 ? `每人限购${perPersonLimit}张，还可购${own}张` : '',
      all !== undefined ? `该卡还可购买${all}张` : '',
      canBuy ? '' : '已达购买上限，暂不可购买',
    ].filter(Boolean),
    rule: card.useRule || '暂无使用规则',
  }
}

export type CardOnSale = ReturnType<typeof readCardOnSale>
