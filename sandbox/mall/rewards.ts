import { roundMoney } from '@/utils/money'
import { points, rewardPayment } from '../points'
import { linesOf, type MallOrder } from './orders'

/** What an order earns is kept apart from the points that were spent on it. */
const reward = ({ orderno, title }: MallOrder) => ({ orderno: `${orderno}+`, title })

function paidInAll(order: MallOrder): number {
  const { deposit } = order.details
  const pieces = linesOf(order).reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0)
  return roundMoney(order.amount + (deposit ? deposit.first * pieces : 0))
}

export const rewardOrder = (order: MallOrder) => rewardPayment(order.owner, paidInAll(order), reward(order))

/** Leaves an order the points that the rest of its price is worth. */
export const lowerReward = (order: MallOrder, refunded: number) =>
  points.takeBack(reward(order), Math.floor(roundMoney(paidInAll(order) - refunded)))
