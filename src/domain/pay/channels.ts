import { toast } from '@/platform/feedback'
import { hasPayPlugins, hasWechatPay, opensMiniPrograms } from '@/platform/payment'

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
  {
    name: '微信',
    icon: 'pay/weChat-pay.png',
    ...(!opensMiniPrograms && { disabled: true, note: '请在手机浏览器中打开后支付' }),
  },
  { name: '支付宝', icon: 'pay/alipay.png' },
  { name: '云闪付', icon: 'pay/unionPay.png', disabled: !hasPayPlugins },
]

/** The channels that need no other app: the member's card, and WeChat's own payment. */
export const [CARD, WECHAT] = ['会员卡', '微信支付']

const ELSEWHERE = '请在微信中打开后支付'

/** Pays with the parameters of an answer, which takes WeChat's own browser. */
export const wechatChannel: PayChannel = {
  name: WECHAT,
  icon: 'couponcard/wechat.png',
  ...(!hasWechatPay && { disabled: true, note: ELSEWHERE }),
}

/** Where there is no other way to pay, this comes before the order, and says where to pay when it can't be here. */
export function canPayInWechat(): boolean {
  if (!hasWechatPay) toast(ELSEWHERE)
  return hasWechatPay
}
