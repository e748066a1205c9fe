import { staffPrice } from '@/domain/store'
import { roundMoney } from '@/utils/money'
import { num } from '@/utils/values'
import type { CartLine } from './lines'

const withoutPoints = { totalIntegral: 0, payIntegral: 0, discountAmount: 0, discountIntegral: 0 }

function orderLine({ store, goods, number }: CartLine, isInternal: boolean) {
  const { id, goodsCode, goodsName, img, type } = goods
  const price = num(goods.nowPrice)
  const payAmount = roundMoney((staffPrice(store, goods, isInternal) || price) * number)
  return {
    id,
    goodsCode,
    goodsName,
    img,
    type,
    thirdCode: '',
    payType: 0,
    number,
    price,
    internalMemberPrice: num(goods.internalMemberPrice),
    ...withoutPoints,
    totalAmount: roundMoney(num(goods.originalPrice) * number),
    baseAmount: payAmount,
    payAmount,
  }
}

/** The order of some lines of one store, as the checkout and the back end read it. */
export function foodOrder(lines: CartLine[], isInternal: boolean) {
  const goodsInfo = lines.map(line => orderLine(line, isInternal))
  const sum = (field: 'number' | 'totalAmount' | 'payAmount') =>
    roundMoney(goodsInfo.reduce((total, line) => total + line[field], 0))
  const payAmount = sum('payAmount')
  return {
    storeId: lines[0]?.store.id,
    totalNumber: sum('number'),
    ...withoutPoints,
    totalAmount: sum('totalAmount'),
    baseAmount: payAmount,
    payAmount,
    internalTotalAmount: payAmount,
    internalPayAmount: payAmount,
    goodsInfo,
  }
}

export type FoodOrder = ReturnType<typeof foodOrder>
