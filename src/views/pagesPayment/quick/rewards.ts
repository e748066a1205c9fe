/*
 * Maps the type of a payment reward to its texts and, for some types, to a button with the action
 * behind it. Types 3 and 11 have neither button nor action, so `open` must be treated as optional.
 */
import { jump, pageUrl } from '@/runtime'
import { openLottery } from '@/domain/lottery'
import type { StationBillAnswer } from '@/types'

type Luck = StationBillAnswer['luck']

/**
 * Without a `luck`, the default lets the lottery open with both values undefined instead of
 * failing on the destructuring.
 */
export const openLuck = ({ luckType, luckId }: NonNullable<Luck> = {}) => openLottery(luckType, luckId)

interface Reward {
  title: string
  text: string
  unit: string
  button?: string
  open?: (luck: Luck) => unknown
}

/** The rewards that a member may get for a payment, by the back end's numbers for their types. */
export const rewards: Record<number, Reward> = {
  1: { title: '抽奖', text: '你的抽奖次数已到账', unit: '次', button: '去抽奖', open: openLuck },
  2: {
    title: '优惠券',
    text: '用于兑换/抵扣商品',
    unit: '张',
    button: '查看',
    // The address is built on the tap, not when this table is loaded.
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
  5: {
    title: '余额',
    text: '可抵扣现金使用',
    unit: '元',
    button: '查看',
    open: () => jump(pageUrl('pagesPayment/recharge/record')),
  },
  11: { title: '京东积分', text: '详细请咨询站内工作人员', unit: '分' },
}
