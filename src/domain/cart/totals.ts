import { roundMoney } from '@/utils/money'
import { num } from '@/utils/values'
import { CASH, POINTS, type CartLine } from './lines'

/** What a line costs, in yuan and in points. */
export function lineTotals({ goods, payType, number }: CartLine) {
  const cash = payType === CASH ? goods.nowPrice : goods.cashAndIntegrate
  const points = payType === POINTS ? goods.integrate : goods.integrateAndCash
  const totalAmount = payType === POINTS ? 0 : roundMoney(num(cash) * number)
  const totalIntegral = payType === CASH ? 0 : Math.trunc(num(points) * number)
  const [discountAmount, discountIntegral] = [num(goods.discountAmount), num(goods.discountIntegral)]
  return {
    totalAmount,
    totalIntegral,
    discountAmount,
    discountIntegral,
    payAmount: totalAmount - discountAmount,
    payIntegral: totalIntegral - discountIntegral,
  }
}

export function cartTotals(lines: CartLine[]) {
  const totals = lines.map(lineTotals)
  const sum = (field: keyof (typeof totals)[number]) => totals.reduce((total, line) => total + line[field], 0)
  return {
    totalNumber: lines.reduce((total, { number }) => total + number, 0),
    totalAmount: roundMoney(sum('totalAmount')),
    discountAmount: roundMoney(sum('discountAmount')),
    payAmount: roundMoney(sum('payAmount')),
    totalIntegral: sum('totalIntegral'),
    discountIntegral: sum('discountIntegral'),
    payIntegral: sum('payIntegral'),
  }
}
