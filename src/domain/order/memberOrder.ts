import { cancelPaidOrderApi, cancelRechargeOrderApi, getPaidOrderInfoApi, getRechargeOrderInfoApi } from '@/api/lzApi'
import { getStorage, setStorage } from '@/platform/storage'
import { openUrl, pageUrl } from '@/runtime'
import type { MemberOrder, Numeric } from '@/types'
import { num, type Readable } from '@/utils/values'

/** A paid membership is of type 0, a recharge of type 1. */
export const isRecharge = (type: Readable): boolean => num(type) === 1

export const memberOrderApi = (type: Readable) =>
  isRecharge(type)
    ? { findOrder: getRechargeOrderInfoApi, cancelOrder: cancelRechargeOrderApi }
    : { findOrder: getPaidOrderInfoApi, cancelOrder: cancelPaidOrderApi }

const cards: Record<number, { name: string; picture: string }> = {
  1: { name: '付费会员-月卡', picture: 'member/paid-mouth-img.png' },
  2: { name: '付费会员-季卡', picture: 'member/paid-3mouth-img.png' },
  3: { name: '付费会员-年卡', picture: 'member/paid-year-img.png' },
}

/** The name and the picture of what an order buys. */
export function memberOrderGoods(type: Readable, { ruleId }: MemberOrder): { name: string; picture?: string } {
  if (isRecharge(type)) return { name: '储值', picture: 'member/stored-img.png' }
  return cards[num(ruleId)] ?? { name: '商品错误' }
}

export const memberOrderAmount = ({ balance, payMoney }: MemberOrder) => (num(balance) ? balance : payMoney)

const UNPAID = [-1, 0]
const CASHIER = 'member-order-detail'

/** Stores the order for the cashier (the payment page), which also finds it after a reload. */
export function keepForCashier(type: Readable, order: MemberOrder): void {
  const { ruleId = '', orderno = '' } = order
  setStorage(CASHIER, { type: num(type), ruleId, orderNo: orderno, balance: memberOrderAmount(order) || 0 })
}

export function cashierOrder(): MemberOrder & { type?: Numeric } {
  const { orderNo, ...order } = getStorage<MemberOrder & { type?: Numeric; orderNo?: string }>(CASHIER) ?? {}
  return { ...order, orderno: orderNo }
}

/** The order of a membership that the member has taken to the cashier but not paid, if it can still be paid. */
export async function unpaidMembership(): Promise<MemberOrder | undefined> {
  const { type, orderno } = cashierOrder()
  if (!orderno || isRecharge(type)) return undefined
  const { data } = await getPaidOrderInfoApi({ orderno })
  return data && UNPAID.includes(num(data.status, NaN)) ? data : undefined
}

export function openCashier(type: Readable, order: MemberOrder): void {
  keepForCashier(type, order)
  void openUrl(pageUrl('pagesLz/order/confirm'))
}
