import { realPayments } from '@/settings'
import { delay } from '@/utils/time'

/** What WeChat and Alipay offer the pages in their own browsers. */
declare global {
  interface Window {
    WeixinJSBridge?: { invoke(command: string, data: object, answer?: (result: { err_msg?: string }) => void): void }
    AlipayJSBridge?: { call(command: string, data?: object, answer?: (result: { resultCode?: unknown }) => void): void }
  }
}

export type Payment = 'paid' | 'cancelled' | 'failed'

/** The bridges come late, so that a browser's name says what to offer. */
const isIn = (browser: RegExp) => !realPayments || browser.test(navigator.userAgent)
export const hasWechatPay = isIn(/MicroMessenger/)
export const hasAlipayPay = isIn(/AlipayClient/)
/** Alipay follows no links to WeChat. */
export const opensMiniPrograms = !realPayments || !hasAlipayPay

const PATIENCE = 5000

async function bridge<Name extends 'WeixinJSBridge' | 'AlipayJSBridge'>(name: Name) {
  const ready = new Promise(resolve => document.addEventListener(`${name}Ready`, resolve, { once: true }))
  if (!window[name]) await Promise.race([ready, delay(PATIENCE)])
  return window[name] ?? Promise.reject(new Error(`${name}: missing`))
}

const wechatResults: Record<string, Payment> = {
  'get_brand_wcpay_request:ok': 'paid',
  'get_brand_wcpay_request:cancel': 'cancelled',
}

export async function askWechat(order: object): Promise<Payment> {
  const wechat = await bridge('WeixinJSBridge')
  return new Promise(resolve =>
    wechat.invoke('getBrandWCPayRequest', order, ({ err_msg = '' }) => resolve(wechatResults[err_msg] ?? 'failed')),
  )
}

const alipayResults: Record<string, Payment> = { 9000: 'paid', 6001: 'cancelled' }

export async function askAlipay(tradeNO: string): Promise<Payment> {
  const alipay = await bridge('AlipayJSBridge')
  return new Promise(resolve =>
    alipay.call('tradePay', { tradeNO }, ({ resultCode }) => resolve(alipayResults[String(resultCode)] ?? 'failed')),
  )
}

/** Closes the page of a pay browser; false where there is none. */
export function closeBrowser(): boolean {
  window.WeixinJSBridge?.invoke('closeWindow', {})
  window.AlipayJSBridge?.call('closeWebview')
  return Boolean(window.WeixinJSBridge || window.AlipayJSBridge)
}
