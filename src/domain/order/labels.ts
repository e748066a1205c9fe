import { labels } from '@/utils/labels'
import { num, type Readable } from '@/utils/values'

const numbersOnly = (label: (value: number) => string) => (value: unknown) =>
  typeof value === 'number' ? label(value) : ''

export const paystatus = numbersOnly(
  labels({
    '-2': '订单待支付',
    '-1': '订单待支付',
    0: '订单待支付',
    1: '订单已支付',
    2: '订单已退款',
    3: '订单已取消',
  }),
)

export const orderType = numbersOnly(labels({ 0: '消费订单', 1: '充值订单', 2: '集团订单' }))

export const payTypeFilter = labels(
  {
    0: '现金',
    1: '支付宝',
    2: '微信',
    3: '余额支付',
    4: '银联支付',
    5: '聚合',
    6: '积分支付',
    11: '对公转账',
  },
  '-',
)

/** The state of a meal that was booked at a store. */
export const bookingState = labels({ 0: '待支付', 1: '已预约', 3: '已核销', 5: '已退款', 6: '已关闭' })

/** Why members want their money back. Back ends count the reasons from 1. */
export const refundReasons = [
  '商品无货',
  '发货时间问题',
  '不想要了',
  '商品错选/多选',
  '收货地址错误',
  '商品降价',
  '价格高于其他平台',
  '其他',
]

export const reasonFilter = (reason: Readable): string => refundReasons[num(reason) - 1] ?? '-'
