import { mallOrderStages as stages, mallOrderStates as states, mallOrderTypes as types } from '@/domain/mallOrder'
import type { MallOrderDetail } from '@/types'
import { readDate } from '@/utils/dates'
import { num, numeric, type Readable } from '@/utils/values'

interface Deadline {
  /** The time of the deadline, in milliseconds since 1970. */
  until: number
  /** What happens at that moment: the back end changes the order, or the order can just no longer be paid. */
  then?: 'changes' | 'closesPayment'
}

const after = (seconds: Readable, now: number) => now + num(seconds) * 1000
const momentOf = (time: string | undefined) => (time ? readDate(time).valueOf() : NaN)

/** The moment at which the present state of an order ends, if it has an end. */
export function deadlineOf(order: MallOrderDetail, now = Date.now()): Deadline | undefined {
  const { presellInfo, ladderGroupDetailInfo: group } = order
  const [type, state] = [num(order.orderType), num(order.orderState)]

  if (type === types.ladderGroup && group) {
    if (num(group.orderSubState) === stages.deposit)
      return state ? { until: after(order.remainTime, now), then: 'closesPayment' } : undefined
    const isWorkedOut = num(group.orderSubState) !== stages.balance || num(group.depositRemainTime) <= 0
    return { until: after(isWorkedOut ? group.remainEndTime : num(group.depositRemainTime) + 60, now) }
  }
  if (type === types.presale && presellInfo && num(presellInfo.isAllPay) === 0) {
    if (num(presellInfo.orderSubState) === stages.deposit)
      return state ? { until: after(order.remainTime, now) } : undefined
    const isOpen = num(presellInfo.orderSubState) === stages.balance && presellInfo.isStartRemainPay
    return isOpen ? { until: after(presellInfo.remainEndTime, now) } : undefined
  }
  if (state === states.toPay) {
    const then = type === types.group ? 'closesPayment' : 'changes'
    if (num(order.remainTime)) {
      const begin =
        type === types.group && !num(order.deliverMethod) ? momentOf(order.cancelTime || order.createTime) : now
      return { until: after(order.remainTime, begin), then }
    }
    const until = momentOf(order.cancelTime)
    return until ? { until, then: 'changes' } : undefined
  }
  const until = state === states.shipped && num(order.isVirtualGoods) === 1 ? momentOf(order.autoReceiveTime) : NaN
  return until ? { until, then: 'changes' } : undefined
}

/** Marks a flash-sale order as closed once the time to pay is up, even if the back end hasn't closed it yet. */
export function closeInTime(order: MallOrderDetail): MallOrderDetail {
  const { orderType, orderState, remainTime, refuseReason } = order
  const isOver =
    num(orderType) === types.flashSale && num(orderState) === states.toPay && num(remainTime) <= 0 && !refuseReason
  if (!isOver) return order
  const closed = { orderStateValue: '交易关闭', refuseReason: '支付超时系统自动取消秒杀订单' }
  return { ...order, orderState: numeric(0), ...closed }
}

/** The time left, in days, hours and minutes; the seconds are named only in the last minute. */
export function timeLeft(seconds: number): string {
  const [days, hours, minutes] = [
    Math.floor(seconds / 86_400),
    Math.floor(seconds / 3600) % 24,
    Math.floor(seconds / 60) % 60,
  ]
  const inHour = `${String(minutes).padStart(2, '0')}分钟`
  if (days) return `${days}天${hours}小时${inHour}`
  if (hours) return `${hours}小时${inHour}`
  return minutes ? inHour : `${seconds}秒`
}

/** One of the two parts in which an order is paid: the deposit or the balance. */
export interface Stage {
  title: string
  rows: [label: string, amount: Readable][]
  /** What there is to pay in this part. */
  due: [label: string, amount: Readable]
  isCurrent: boolean
}

const UNKNOWN = '--'

export function stagesOf({ orderType, presellInfo, ladderGroupDetailInfo: group }: MallOrderDetail): Stage[] {
  const isPresale = num(orderType) === types.presale && !!presellInfo && num(presellInfo.isAllPay) === 0
  const info = isPresale ? presellInfo : num(orderType) === types.ladderGroup ? group : undefined
  if (!info) return []

  const stage = num(info.orderSubState)
  const first: Stage = {
    title: stage > stages.deposit ? '阶段1：已完成' : '阶段1：等待买家付款',
    rows: [['商品定金', isPresale ? presellInfo.depositAmount : group?.advanceDeposit]],
    due: ['定金需付款', isPresale ? presellInfo.needDepositAmount : group?.needAdvanceDeposit],
    isCurrent: stage === stages.deposit,
  }
  if (isPresale && num(presellInfo.firstExpand)) first.rows.push(['定金膨胀', presellInfo.firstExpand])
  if (!isPresale && stage <= stages.deposit) return [first]

  const isGenerated = isPresale || stage !== stages.balance || num(info.depositRemainTime) <= 0
  const isOpen = !isPresale || presellInfo.isStartRemainPay
  const opening = presellInfo?.remainStartTime ? `${presellInfo.remainStartTime}开始付尾款` : '未开始'
  const titles = isGenerated
    ? {
        [stages.deposit]: '阶段2：未开始',
        [stages.balance]: isOpen ? '阶段2：等待买家付款' : `阶段2：${opening}`,
      }
    : { [stages.balance]: '尾款生成中' }
  const second: Stage = {
    title: titles[stage] ?? '阶段2：已完成',
    rows: [['商品尾款', isGenerated ? info.remainAmount : UNKNOWN]],
    due: ['尾款需付款', isGenerated ? info.needRemainAmount : UNKNOWN],
    isCurrent: stage === stages.balance,
  }
  return [first, second]
}
