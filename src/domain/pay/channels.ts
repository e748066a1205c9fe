import { toast } from '@/platform/feedback'
import { hasPayPlugins, hasWechatPay, opensAlipay, opensMiniPrograms } from '@/platform/payment'

export interface PayChannel {
  /** The name on screen. Some pay requests also contain it, as `payName`. */
  name: string
  icon: string
  disabled?: boolean
  /** A line below the name, such as the balance. */
  note?: string
}

const inPhoneBrowser = { disabled: true, note: '请在手机浏览器中打开后支付' }

/** The ways to pay ("channels") that open another app. */
export const payChannels: PayChannel[] = [
  { name: '微信', icon: 'pay/weChat-pay.png', ...(!opensMiniPrograms && inPhoneBrowser) },
  { name: '支付宝', icon: 'pay/alipay.png', ...(!opensAlipay && inPhoneBrowser) },
  { name: '云闪付', icon: 'pay/unionPay.png', disabled: !hasPayPlugins },
]

/** The names of the channels that open no other app: the member's card, and payment inside WeChat's browser. */
export const [CARD, WECHAT] = ['会员卡', '微信支付']

const ELSEWHERE = '请在微信中打开后支付'

/** Payment inside WeChat's browser, with the parameters that the back end gives. It works in no other browser. */
export const wechatChannel: PayChannel = {
  name: WECHAT,
  icon: 'couponcard/wechat.png',
  ...(!hasWechatPay && { disabled: true, note: ELSEWHERE }),
}

/**
 * Called before the pay request on pages that take only WeChat. Outside WeChat's browser, tells the member to open the
 * page in WeChat, and gives false.
 */
export function canPayInWechat(): boolean {
  if (!hasWechatPay) toast(ELSEWHERE)
  return hasWechatPay
}
