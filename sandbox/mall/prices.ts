import { roundMoney } from '@/utils/money'
import type { Member } from '../members'
import { categoryNamed, isWithin } from './categories'
import { couponsOf, FREIGHT, type Held, type Issue, RATE, UNUSED } from './coupons'
import { promotionOff } from './promotions'
import { freightOf, PICK_UP, type Shop } from './shops'
import { FLASH_SALE, type Goods, goodsNamed, offerOf, PRESALE, priceFor, type Product } from './stock'

export const POINTS_PER_YUAN = 100
/** Members can use points if the order costs at least this many yuan, and for at most this many percent of that. */
export const LOWEST_SUM = 50
export const HIGHEST_SHARE = 10

/** What somebody wants to buy. */
export interface Wanted {
  goods: Goods
  product: Product
  number: number
  price: number
  /** If the price is paid in two parts: the part that is due now. */
  due?: number
  promotion?: number
  cartId?: number
}

/** Pieces of the first product of a goods, at this member's price. */
export function pieces(who: Member, name: string, number = 1): Wanted {
  const goods = goodsNamed(name)
  const product = goods.products[0]!
  return { goods, product, number, price: priceFor(product, who) }
}

/** What the member has chosen for an order so far. */
export interface Choices {
  /**
   * The codes of the chosen coupons, by the shop's id. For a shop that isn't here, the mall chooses its `automatic`
   * coupons.
   */
  shops: Map<string, string>
  mallCoupon?: string
  freightCoupons?: string
  points?: number
  /** The points of an order that somebody else has prepared. They needn't be one of the `portions`. */
  givenPoints?: number
  /** The code of the place to which the order is sent. */
  place?: unknown
  /** The coupons and points that were taken for the order before, and can be used for it again. */
  taken?: { coupons: Held[]; points: number }
  /** True for a deposit, which has no coupons, points or freight: these come with the rest of the price. */
  isDeposit?: boolean
}

export const sumOf = (lines: Pick<Wanted, 'price' | 'due' | 'number'>[]) =>
  roundMoney(lines.reduce((sum, { price, due = price, number }) => sum + due * number, 0))

const total = (amounts: number[]) => roundMoney(amounts.reduce((sum, amount) => sum + amount, 0))

/** Splits an amount among parts by their size, to the cent. */
export function shares(amount: number, sizes: number[]): number[] {
  let [left, rest] = [amount, total(sizes)]
  return sizes.map(size => {
    const share = rest > 0 ? roundMoney((left * size) / rest) : 0
    left = roundMoney(left - share)
    rest = roundMoney(rest - size)
    return share
  })
}

const isInOffer = ({ goods }: Wanted) => offerOf(goods) === FLASH_SALE || offerOf(goods) === PRESALE

const isFor = ({ goods, categories, shop, notForOffers }: Issue, line: Wanted) =>
  !(notForOffers && isInOffer(line)) &&
  (!shop || shop === line.goods.shop) &&
  (!goods || goods.includes(line.goods.name)) &&
  (!categories || categories.some(name => isWithin(line.goods.category.id, categoryNamed(name).id)))

function worthOf({ issue, value }: Held, sum: number): number {
  const off = issue.kind === RATE ? roundMoney((sum * (10 - Number(value))) / 10) : Number(value)
  return Math.min(off, issue.most ?? off, sum)
}

export interface Offer {
  held: Held
  off: number
  checked: boolean
}

/** The member's coupons that can be used for these goods, each with whether it was chosen. */
function offersFor(
  who: Member,
  lines: Wanted[],
  isAsked: (issue: Issue) => boolean,
  { taken }: Choices,
  codes?: string,
): Offer[] {
  const chosen = codes?.split(',')
  return couponsOf(who).flatMap(held => {
    const { issue } = held
    const sum = sumOf(lines.filter(line => isFor(issue, line)))
    if ((held.state !== UNUSED && !taken?.coupons.includes(held)) || !isAsked(issue) || !sum || sum < issue.from)
      return []
    const checked = chosen ? chosen.includes(String(held.id)) : !!issue.automatic
    return [{ held, off: worthOf(held, sum), checked }]
  })
}

const offOf = (offers: Offer[]) => total(offers.filter(({ checked }) => checked).map(({ off }) => off))

/** The chosen coupons take off the freight one after another. Once nothing is left of it, the others aren't used. */
function freightOffers(offers: Offer[], freight: number): Offer[] {
  let open = freight
  return offers.map(({ held, checked }) => {
    const worth = Number(held.value) || freight
    if (!checked || !open) return { held, off: Math.min(worth, freight), checked: false }
    const off = Math.min(worth, open)
    open = roundMoney(open - off)
    return { held, off, checked }
  })
}

function groupOf(who: Member, shop: Shop, lines: Wanted[], choices: Choices) {
  const { shops, place, isDeposit } = choices
  const goodsAmount = sumOf(lines)
  const taking = isDeposit ? [] : lines
  const isSent = shop.delivery !== PICK_UP && taking.some(({ goods }) => !goods.virtual)
  const coupons = offersFor(who, taking, issue => issue.shop === shop, choices, shops.get(String(shop.id)))
  const promotion = roundMoney(promotionOff(taking.filter(({ due }) => due === undefined)))
  const couponOff = Math.min(offOf(coupons), roundMoney(goodsAmount - promotion))
  return {
    shop,
    lines,
    goodsAmount,
    promotion,
    coupons,
    couponOff,
    amount: roundMoney(goodsAmount - promotion - couponOff),
    freight: isSent ? freightOf(shop, goodsAmount, place) : 0,
  }
}

/** The amounts of points that members can choose from. */
const portions = [100, 200, 300, 500, 800, 1000, 1500, 2000, 3000, 5000, 8000]

/** What an order costs, and what else could be chosen for it. */
export function priced(who: Member, lines: Wanted[], choices: Choices) {
  const groups = [...new Set(lines.map(({ goods }) => goods.shop))].map(shop =>
    groupOf(
      who,
      shop,
      lines.filter(({ goods }) => goods.shop === shop),
      choices,
    ),
  )
  const goodsAmount = total(groups.map(({ amount }) => amount))
  const freight = total(groups.map(({ freight }) => freight))

  const taking = choices.isDeposit ? [] : lines
  const ofMall = offersFor(who, taking, issue => !issue.shop && issue.kind !== FREIGHT, choices, choices.mallCoupon)
  const ofFreight = freightOffers(
    offersFor(who, freight ? taking : [], ({ kind }) => kind === FREIGHT, choices, choices.freightCoupons),
    freight,
  )
  const mallOff = Math.min(offOf(ofMall), goodsAmount)
  const freightOff = offOf(ofFreight)

  const open = roundMoney(goodsAmount - mallOff)
  const whole = roundMoney(open + freight - freightOff)
  const most = Math.min((whole * HIGHEST_SHARE) / 100, open)
  const offered = portions.filter(points => !choices.isDeposit && points / POINTS_PER_YUAN <= most)
  const wanted = choices.points ?? 0
  const isTaken = offered.includes(wanted) || wanted === choices.givenPoints
  const points = whole >= LOWEST_SUM && isTaken ? wanted : 0
  const pointsOff = points / POINTS_PER_YUAN

  return {
    groups,
    freight,
    ofMall,
    mallOff,
    ofFreight,
    freightOff,
    points,
    pointsOff,
    /** Empty if the chosen points can't be used for the order now, so that the member notices. */
    portions: wanted && !points ? [] : offered,
    total: roundMoney(whole - pointsOff),
  }
}
export type Priced = ReturnType<typeof priced>
