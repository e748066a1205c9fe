import { CASH, cartLine, POINTS, POINTS_AND_CASH, type CartLine } from '@/domain/cart'
import { costText, costWords } from '@/domain/points'
import type { CartGoods, FlashGoods, PointsGoods, StoreWares } from '@/types'
import { listOf, num, numeric, textOf } from '@/utils/values'

/** In which ways an item can be paid for: those for which it has a price. */
export function payWays({ integrate, integrateAndCash, cashAndIntegrate, nowPrice }: CartGoods): number[] {
  const prices = { [POINTS]: [integrate], [POINTS_AND_CASH]: [integrateAndCash, cashAndIntegrate], [CASH]: [nowPrice] }
  return [POINTS, POINTS_AND_CASH, CASH].filter(way => prices[way]!.every(price => num(price) > 0))
}

/** The way to pay that is chosen at first: `wanted` if it has a price, otherwise the first way that has one. */
function wayFor(goods: CartGoods, wanted: number): number {
  const ways = payWays(goods)
  return ways.includes(wanted) || !ways.length ? wanted : ways[0]!
}

const lineOf = (store: CartLine['store'], goods: CartGoods, payType: number, number: number) =>
  cartLine(store, { ...goods, number: numeric(number) }, wayFor(goods, payType))

/** Makes a cart line from a store's record of an item. */
export function waresLine(wares: StoreWares, payType?: number, number = 1): CartLine {
  const { storeId, storeName = wares.store?.storeName } = wares
  return lineOf({ id: storeId, storeName }, wares, payType ?? num(textOf(wares.priceType).split(',')[0]), number)
}

const readGoods = ({ id, name, headIcon, quantityStock, cash, ...prices }: PointsGoods): CartGoods => ({
  id,
  goodsName: name,
  img: headIcon,
  inventory: quantityStock,
  nowPrice: cash,
  integrate: prices.integrate,
  integrateAndCash: prices.integrateAndCash ?? undefined,
  cashAndIntegrate: prices.cashAndIntegrate ?? undefined,
})

/** Makes a cart line from the points shop's record of an item, which lacks the store and its code for the goods. */
export const shopLine = (goods: PointsGoods, payType: number, number = 1): CartLine =>
  lineOf({}, readGoods(goods), payType, number)

const [FLASH_CASH, FLASH_POINTS, FLASH_BOTH] = [1, 2, 3]

/** The cart line for an item of the points shop at the prices of the flash sale. */
export function flashLine(sale: FlashGoods, goods: PointsGoods): CartLine {
  const prices = listOf(sale.priceInfo)
  const price = (wanted: number) => prices.find(({ type }) => num(type) === wanted)
  const first = { [FLASH_CASH]: CASH, [FLASH_POINTS]: POINTS }[num(prices[0]?.type)] ?? POINTS_AND_CASH
  return shopLine(
    {
      ...goods,
      name: sale.name ?? goods.name,
      quantityStock: sale.inventory ?? goods.quantityStock,
      cash: price(FLASH_CASH)?.balance,
      integrate: price(FLASH_POINTS)?.integral,
      integrateAndCash: price(FLASH_BOTH)?.integral,
      cashAndIntegrate: price(FLASH_BOTH)?.balance,
    },
    first,
  )
}

const unitPrice = ({ goods, payType }: Pick<CartLine, 'goods' | 'payType'>) =>
  payType === POINTS_AND_CASH
    ? ([goods.integrateAndCash, goods.cashAndIntegrate] as const)
    : ([payType === POINTS && goods.integrate, payType === CASH && goods.nowPrice] as const)

/** The price of one piece of a line, as text. */
export const priceText = (line: Pick<CartLine, 'goods' | 'payType'>): string => costText(...unitPrice(line))
export const priceWords = (line: Pick<CartLine, 'goods' | 'payType'>): string => costWords(...unitPrice(line))
