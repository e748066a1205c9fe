import { roundMoney } from '@/utils/money'
import { num } from '@/utils/values'
import { CASH, POINTS, type CartLine } from './lines'

/** A cart gives no discount: the discount in the record of an item is for other ways of buying it. */
const atFullPrice = (totalAmount: number, totalIntegral: number) => ({
  totalAmount,
  totalIntegral,
  discountAmount: 0,
  discountIntegral: 0,
  payAmount: totalAmount,
  payIntegral: totalIntegral,
})

/** What a line costs, in yuan and in points. */
export function lineTotals({ goods, payType, number }: CartLine) {
  const cash = payType === CASH ? goods.nowPrice : goods.cashAndIntegrate
  const points = payType === POINTS ? goods.integrate : goods.integrateAndCash
  return atFullPrice(
    payType === POINTS ? 0 : roundMoney(num(cash) * number),
    payType === CASH ? 0 : Math.trunc(num(points) * number),
  )
}

export function cartTotals(lines: CartLine[]) {
  const totals = lines.map(lineTotals)
  const sum = (field: 'totalAmount' | 'totalIntegral') => totals.reduce((total, line) => total + line[field], 0)
  return {
    totalNumber: lines.reduce((total, { number }) => total + number, 0),
    ...atFullPrice(roundMoney(sum('totalAmount')), sum('totalIntegral')),
  }
}
