import { hasUnionPay } from '@/platform/payment'

export interface PayChannel {
  /** Also the name by which the back end knows it. */
  name: string
  icon: string
  disabled?: boolean
  /** What else there is to say of it, such as the balance. */
  note?: string
}

/** The channels that lead to another app. */
export const payChannels: PayChannel[] = [
  { name: '微信', icon: 'pay/weChat-pay.png' },
  { name: '支付宝', icon: 'pay/alipay.png' },
  { name: '云闪付', icon: 'pay/unionPay.png', disabled: !hasUnionPay },
]
