import { realPayments } from '@/settings'
import type { PayMsg } from '@/types'
import { openOutsideApp } from './outside'

/** What WeChat and Alipay offer the pages in their own browsers. */
declare global {
  interface Window {
    WeixinJSBridge?: { invoke(command: string, data: object, answer?: (result: { err_msg?: string }) => void): void }
    AlipayJSBridge?: { call(command: string, data?: object, answer?: (result: { resultCode?: unknown }) => void): void }
  }
}

export type PayBrowser = 'wechat' | 'alipay'
export type Payment = 'paid' | 'cancelled' | 'failed'

const alipayResults: Record<string, Payment> = { 9000: 'paid', 6001: 'cancelled' }

function payInWechat({ appId, timeStamp, nonceStr, package_str, signType, paySign }: PayMsg): Promise<Payment> {
  const order = { appId, timeStamp, nonceStr, package: package_str, signType, paySign }
  return new Promise(resolve =>
    window.WeixinJSBridge!.invoke('getBrandWCPayRequest', order, ({ err_msg }) =>
      resolve(err_msg === 'get_brand_wcpay_request:ok' ? 'paid' : 'cancelled'),
    ),
  )
}

const payInAlipay = ({ ali_trade_no }: PayMsg): Promise<Payment> =>
  new Promise(resolve =>
    window.AlipayJSBridge!.call('tradePay', { tradeNO: ali_trade_no }, ({ resultCode }) =>
      resolve(alipayResults[String(resultCode)] ?? 'failed'),
    ),
  )

/** Pays through the browser in which the page runs; rejects in one that can't pay. */
export async function payInBrowser(browser: PayBrowser, payMsg: PayMsg): Promise<Payment> {
  if (browser === 'wechat' && window.WeixinJSBridge) return payInWechat(payMsg)
  if (browser === 'alipay' && window.AlipayJSBridge) return payInAlipay(payMsg)
  if (realPayments) throw new Error('payInBrowser: no bridge')
  const { outcome } = await openOutsideApp('pay', { ...payMsg, package: payMsg.package_str ?? '' })
  return outcome === 'success' ? 'paid' : 'cancelled'
}

/** Closes the page of a pay browser; false where there is none. */
export function closeBrowser(): boolean {
  window.WeixinJSBridge?.invoke('closeWindow', {})
  window.AlipayJSBridge?.call('closeWebview')
  return Boolean(window.WeixinJSBridge || window.AlipayJSBridge)
}
