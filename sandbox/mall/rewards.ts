import { roundMoney } from '@/utils/money'
import { points, rewardPayment } from '../points'
import { linesOf, type MallOrder } from './orders'

/**
 * In the history, the points that an order earns stand under another order number than those spent on it, so that
 * refunds can tell them apart.
 */
const reward = ({ orderno, title }: MallOrder) => ({ orderno: `${orderno}+`, title })

function paidInAll(order: MallOrder): number {
  const { deposit } = order.details
  const pieces = linesOf(order).reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0)
  return roundMoney(order.amount + (deposit ? deposit.first * pieces : 0))
}

export const rewardOrder = (order: MallOrder) => rewardPayment(order.owner, paidInAll(order), reward(order))

/** After a refund, takes back the points that the member had earned with the refunded money. */
export const lowerReward = (order: MallOrder, refunded: number) =>
  points.takeBack(reward(order), Math.floor(roundMoney(paidInAll(order) - refunded)))
