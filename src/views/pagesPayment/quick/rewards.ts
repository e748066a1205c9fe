import { jump, pageUrl } from '@/runtime'
import { memberCard } from '@/domain/member'
import { toast } from '@/platform/feedback'
import type { StationBillAnswer } from '@/types'
import { num } from '@/utils/values'

type Luck = StationBillAnswer['luck']

const lotteries = {
  1: 'pagesActivities/lattice/index',
  2: 'pagesActivities/activities/turntable',
  3: 'pagesActivities/activities/blindbox',
  4: 'pagesActivities/activities/scratch',
  5: 'pagesActivities/activities/sudoku',
} as const

export function openLottery({ luckType, luckId }: NonNullable<Luck> = {}): void {
  const route = lotteries[num(luckType) as keyof typeof lotteries]
  if (!luckId) toast('抽奖活动异常')
  else if (route) jump(pageUrl(route, { activityid: luckId }))
}

interface Reward {
  title: string
  text: string
  unit: string
  button?: string
  open?: (luck: Luck) => unknown
}

async function openBalance() {
  const { id, cardid } = await memberCard()
  jump(pageUrl('pagesPayment/recharge/record', { ucardid: id, vcardid: cardid }))
}

/** What a payment may bring, by its type. */
export const rewards: Partial<Record<number, Reward>> = {
  1: { title: '抽奖', text: '你的抽奖次数已到账', unit: '次', button: '去抽奖', open: openLottery },
  2: {
    title: '优惠券',
    text: '用于兑换/抵扣商品',
    unit: '张',
    button: '查看',
    open: () => jump(pageUrl('pagesMember/coupon/index')),
  },
  3: { title: '实物', text: '详细请咨询站内工作人员', unit: '份' },
  4: {
    title: '积分',
    text: '用于兑换/抵扣商品',
    unit: '分',
    button: '查看',
    open: () => jump(pageUrl('pagesMember/integral/index')),
  },
  5: { title: '余额', text: '可抵扣现金使用', unit: '元', button: '查看', open: openBalance },
  11: { title: '京东积分', text: '详细请咨询站内工作人员', unit: '分' },
}
