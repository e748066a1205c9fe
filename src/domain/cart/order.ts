import { staffPrice } from '@/domain/store'
import { roundMoney } from '@/utils/money'
import { num, type Readable } from '@/utils/values'
import type { CartLine } from './lines'

/** The table at which an order was begun. */
interface TableInfo {
  tableId: string
  storeName: string
  storeTableName: string
}

function orderLine({ store, goods, number }: CartLine, isInternal: boolean) {
  const { id, goodsCode, goodsName, img, type, thirdCode = '' } = goods
  const price = num(goods.nowPrice)
  const payAmount = roundMoney((staffPrice(store, goods, isInternal) || price) * number)
  return {
    id,
    goodsCode,
    goodsName,
    img,
    type,
    thirdCode,
    storeId: store.id,
    storeName: store.storeName,
    payType: 0,
    number,
    price,
    internalMemberPrice: num(goods.internalMemberPrice),
    totalAmount: roundMoney(num(goods.originalPrice) * number),
    totalIntegral: 0,
    baseAmount: payAmount,
    payAmount,
    payIntegral: 0,
    // The discount in the record of an item is for other ways of buying it, such as booking a table meal.
    discountAmount: 0,
    discountIntegral: 0,
  }
}

type OrderLine = ReturnType<typeof orderLine>

function summary(storeId: Readable, goodsInfo: OrderLine[]) {
  const sum = (field: 'number' | 'totalAmount' | 'payAmount' | 'discountAmount') =>
    roundMoney(goodsInfo.reduce((total, line) => total + line[field], 0))
  const payAmount = sum('payAmount')
  return {
    storeId,
    totalNumber: sum('number'),
    totalAmount: sum('totalAmount'),
    totalIntegral: 0,
    baseAmount: payAmount,
    payAmount,
    payIntegral: 0,
    discountAmount: sum('discountAmount'),
    discountIntegral: 0,
    goodsInfo,
  }
}

/** Makes an order from cart lines of one store, with the fields that the checkout and the back end read. */
export function foodOrder(lines: CartLine[], isInternal: boolean, tableInfo?: TableInfo) {
  const order = summary(
    lines[0]?.store.id,
    lines.map(line => orderLine(line, isInternal)),
  )
  const { payAmount } = order
  return { ...order, internalTotalAmount: payAmount, internalPayAmount: payAmount, ...(tableInfo && { tableInfo }) }
}

/** Makes an order for table meals, also of several stores. The discount is the list price minus the price to pay. */
export const tableMealOrder = (lines: CartLine[]) =>
  summary(
    lines[0]?.store.id,
    lines.map(line => {
      const { payAmount, ...rest } = orderLine(line, false)
      // Some meals have no list price.
      const totalAmount = rest.totalAmount || payAmount
      const discountAmount = Math.max(0, roundMoney(totalAmount - payAmount))
      return { ...rest, totalAmount, payAmount, payType: line.payType, price: payAmount, discountAmount }
    }),
  )

export type FoodOrder = ReturnType<typeof summary> & Partial<ReturnType<typeof foodOrder>>
