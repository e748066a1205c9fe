import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { type Call, picture, Refusal, state } from '../kit'
import type { Member } from '../members'
import { dice } from '../network/dice'
import { isRunning, superTerms } from '../terms'
import { categoryNamed, isWithin } from './categories'
import { shopNamed, XINJIANG } from './shops'
import { farm } from './wares/farm'
import { gear } from './wares/gear'
import { odd } from './wares/odd'
import { picked } from './wares/picked'
import type { Ware } from './wares/types'

/** A lower price for a limited time. */
export interface Activity {
  id: number
  label?: string
  price: number
  remains?: number
  until: string
  over?: boolean
}

/** One combination of a goods' specifications. */
export interface Product {
  id: number
  /** A value of each specification, in their order. */
  values: string[]
  pictures: string[]
  price: number
  marketPrice?: number
  superPrice?: number
  stock: number
  activity?: Activity
}

type Values = [value: string, extra: number][]

const combinations = (specs: Record<string, number>[]): Values[] =>
  specs.reduce<Values[]>(
    (begun, values) => begun.flatMap(chosen => Object.entries(values).map(value => [...chosen, value])),
    [[]],
  )

/** Whether `values` has all values of one of the patterns. A pattern names them with blanks between. */
const fits = (patterns: string[] = [], values: string[]) =>
  patterns.some(pattern => pattern.split(' ').every(value => values.includes(value)))

const roads = ['独库公路', '连霍高速', '赛里木湖', '沙漠公路', '果子沟大桥']

const pictureOf = ({ name, look = name }: Ware, value = '') => picture('goods', `${look} ${value}`.trim())

/** The place that a goods' pictures show: where it comes from, or a road on which members may need it. */
export const placeOf = ({ name, parameters = {} }: Pick<Ware, 'name' | 'parameters'>): string =>
  parameters.产地 ?? dice(name).pick(roads)

/** Further pictures of a goods: one with praise, and one of its place. */
function sights(ware: Ware): string[] {
  const { name, look = name, brief, description } = ware
  if (description === 'hostile') return []
  return [...(brief ? [picture('praise', `${look}~${brief}`)] : []), picture('origin', `${look}~${placeOf(ware)}`)]
}

function productOf(ware: Ware, id: number, chosen: Values): Product {
  const { specs = {}, pictured = '', activity } = ware
  const values = chosen.map(([value]) => value)
  const extra = chosen.reduce((sum, [, more]) => sum + more, 0)
  const withExtra = (price: number | undefined) => price && roundMoney(price + extra)
  return {
    id,
    values,
    pictures: [pictureOf(ware, values[Object.keys(specs).indexOf(pictured)]), ...sights(ware)],
    price: roundMoney(ware.price + extra),
    // While an activity runs, the app shows `price` as the old one. A second old price would confuse members.
    marketPrice: activity ? undefined : withExtra(ware.marketPrice),
    superPrice: withExtra(ware.superPrice),
    stock: fits(ware.soldOut, values) ? 0 : (ware.stock ?? 200),
    activity:
      activity && !fits(activity.not, values)
        ? {
            id: id * 10,
            label: activity.label,
            price: roundMoney(activity.price + extra),
            remains: activity.stock,
            until: dayjs().add(3, 'day').format('YYYY-MM-DD 23:59:59.0'),
          }
        : undefined,
  }
}

const goodsOf = (ware: Ware) => ({
  ...ware,
  specs: ware.specs ?? {},
  sales: ware.sales ?? 0,
  evaluations: ware.evaluations ?? 0,
  parameters: ware.parameters ?? {},
  least: ware.least ?? 1,
  step: ware.step ?? 1,
  category: categoryNamed(ware.category),
  shop: shopNamed(ware.shop),
  /** With a `value`, such as a colour: the picture for that value. */
  picture: (value?: string) => pictureOf(ware, value),
  products: combinations(Object.values(ware.specs ?? {}))
    .filter(
      values =>
        !fits(
          ware.gaps,
          values.map(([value]) => value),
        ),
    )
    .map((values, index) => productOf(ware, ware.id * 100 + index + 1, values)),
})

export type Goods = ReturnType<typeof goodsOf>

/** Everything that the mall has ever sold. */
export const stock = state(() => [...picked, ...farm, ...gear, ...odd].map(goodsOf))

export const goodsOnSale = () => stock.filter(({ offShelf }) => !offShelf)

export const goodsNamed = (name: string) => stock.find(goods => goods.name === name)!

/** The goods and the product that a call names, by the number of either. */
export function findGoods({ goodsId, productId }: Call['data']) {
  const isWanted = ({ id }: Product) => String(id) === String(productId)
  const goods =
    stock.find(({ products }) => products.some(isWanted)) ?? stock.find(({ id }) => String(id) === String(goodsId))
  if (!goods) throw new Refusal('商品不存在或已删除', 255)
  return { goods, product: goods.products.find(isWanted) ?? goods.products[0]! }
}

export const runningActivity = ({ activity }: Product) => (activity?.over ? undefined : activity)

/** How many pieces members can buy now. An activity may have fewer than the stock. */
export const available = (product: Product) => Math.min(product.stock, runningActivity(product)?.remains ?? Infinity)

/** Takes pieces out of the stock. A negative number puts pieces back. */
export function takeFromShelf(product: Product, number: number) {
  product.stock -= number
  const activity = runningActivity(product)
  if (activity?.remains !== undefined) activity.remains -= number
}

/** What everybody pays now. */
export const priceOf = (product: Product) => runningActivity(product)?.price ?? product.price

export const isSuper = (member?: Member) => !!member && isRunning(superTerms(member))

/** What this member pays now. */
export const priceFor = (product: Product, member?: Member) =>
  (isSuper(member) && product.superPrice) || priceOf(product)

/** Nothing is sent to 阿拉山口市. */
export const isReached = (place: unknown) => String(place) !== '652702'

/** Fresh fruit doesn't leave Xinjiang. */
export const isServed = ({ category, virtual }: Goods, place: unknown = XINJIANG) =>
  !!virtual ||
  (isReached(place) && (String(place).startsWith(XINJIANG) || !isWithin(category.id, categoryNamed('时令鲜果').id)))

/** The types of offers that are ordered in another way than usual goods. Types from 200 on are promotions. */
export const [GROUP, PRESALE, FLASH_SALE, LADDER_GROUP] = [102, 103, 104, 105] as const
export const offerOf = ({ offers = [] }: Goods) => offers.find(([type]) => type < 200)?.[0]

/**
 * The parts of a price with a deposit: members first pay `first`, which covers `worth` of the price, and later
 * `second`.
 */
export function partsOf({ deposit }: Goods, price: number) {
  return deposit && { first: deposit[0], worth: deposit[1], second: roundMoney(price - deposit[1]) }
}
