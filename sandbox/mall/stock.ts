import dayjs from 'dayjs'
import { roundMoney } from '@/utils/money'
import { picture, state } from '../kit'
import type { Member } from '../members'
import { categoryNamed } from './categories'
import { shopWithId } from './shops'
import { picked } from './wares/picked'
import type { Ware } from './wares/types'

/** A price for some time. */
export interface Activity {
  id: number
  label?: string
  price: number
  remains?: number
  until: string
}

/** One combination of a goods' specifications. */
export interface Product {
  id: number
  /** A value of each specification, in their order. */
  values: string[]
  price: number
  marketPrice?: number
  superPrice?: number
  stock: number
  activity?: Activity
}

export type Goods = ReturnType<typeof goodsOf>

const combinations = (specs: Record<string, number>[]): [string, number][][] =>
  specs.reduce<[string, number][][]>(
    (begun, values) => begun.flatMap(chosen => Object.entries(values).map(value => [...chosen, value])),
    [[]],
  )

const fits = (patterns: string[] = [], values: string[]) =>
  patterns.some(pattern => pattern.split(' ').every(value => values.includes(value)))

function productsOf({ id, specs = {}, gaps, soldOut, stock = 200, activity, ...ware }: Ware): Product[] {
  const made = combinations(Object.values(specs)).filter(
    values =>
      !fits(
        gaps,
        values.map(([value]) => value),
      ),
  )
  return made.map((chosen, index): Product => {
    const values = chosen.map(([value]) => value)
    const more = chosen.reduce((sum, [, extra]) => sum + extra, 0)
    const plus = (price: number | undefined) => price && roundMoney(price + more)
    return {
      id: id * 100 + index + 1,
      values,
      price: roundMoney(ware.price + more),
      marketPrice: plus(ware.marketPrice),
      superPrice: plus(ware.superPrice),
      stock: fits(soldOut, values) ? 0 : stock,
      activity: activity && {
        id: id * 100 + index + 1,
        label: activity.label,
        price: roundMoney(activity.price + more),
        remains: activity.stock,
        until: dayjs().add(3, 'day').endOf('day').format('YYYY-MM-DD HH:mm:ss.0'),
      },
    }
  })
}

function goodsOf(ware: Ware) {
  const { id, name, brief, specs = {}, brand, sales = 0, evaluations = 0, parameters = {} } = ware
  return {
    id,
    name,
    brief,
    specs,
    brand,
    sales,
    evaluations,
    parameters,
    least: ware.least ?? 1,
    step: ware.step ?? 1,
    virtual: !!ware.virtual,
    onSale: !ware.offShelf,
    category: categoryNamed(ware.category),
    shop: shopWithId(ware.shop)!,
    pictures: [picture('goods', name)],
    products: productsOf(ware),
  }
}

/** Everything that the mall has ever sold. */
export const stock = state(() => picked.map(goodsOf))

export const goodsNamed = (name: string) => stock.find(goods => goods.name === name)!

/** By the number of the goods or of one of its products. */
export function findGoods({ goodsId, productId }: { goodsId?: unknown; productId?: unknown }) {
  const goods = stock.find(
    ({ id, products }) => products.some(({ id }) => String(id) === String(productId)) || String(id) === String(goodsId),
  )
  const product = goods?.products.find(({ id }) => String(id) === String(productId)) ?? goods?.products[0]
  return goods && product && { goods, product }
}

/** What everybody pays now. */
export const priceOf = ({ price, activity }: Product) => activity?.price ?? price

export const isSuper = (member?: Member) => member?.id === 2

/** What this member pays now. */
export const priceFor = (product: Product, member?: Member) =>
  (isSuper(member) && product.superPrice) || priceOf(product)
