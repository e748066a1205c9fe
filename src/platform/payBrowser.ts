import { realPayments } from '@/settings'
import { delay } from '@/utils/time'

/** The functions that WeChat and Alipay offer to pages in their own browsers. */
declare global {
  interface Window {
    WeixinJSBridge?: { invoke(command: string, data: object, answer?: (result: { err_msg?: string }) => void): void }
    AlipayJSBridge?: { call(command: string, data?: object, answer?: (result: { resultCode?: unknown }) => void): void }
  }
}

export type PayAppAnswer = 'paid' | 'cancelled' | 'failed'

/**
 * True in the browser of a pay app and, without `realPayments`, in every browser. Checks the browser's name, since the
 * functions above may not exist yet.
 */
const isIn = (browser: RegExp) => !realPayments || browser.test(navigator.userAgent)
export const hasWechatPay = isIn(/MicroMessenger/)
export const hasAlipayPay = isIn(/AlipayClient/)
/** Inside the pay apps, links to mini programs lead nowhere, nor does WeChat follow links to Alipay. */
export const opensMiniPrograms = !realPayments || !(hasWechatPay || hasAlipayPay)
export const opensAlipay = !realPayments || !hasWechatPay

const PATIENCE = 5000

async function bridge<Name extends 'WeixinJSBridge' | 'AlipayJSBridge'>(name: Name) {
  const ready = new Promise(resolve => document.addEventListener(`${name}Ready`, resolve, { once: true }))
  if (!window[name]) await Promise.race([ready, delay(PATIENCE)])
  return window[name] ?? Promise.reject(new Error(`${name}: missing`))
}

const wechatResults: Record<string, PayAppAnswer> = {
  'get_brand_wcpay_request:ok': 'paid',
  'get_brand_wcpay_request:cancel': 'cancelled',
}

export async function askWechat(order: object): Promise<PayAppAnswer> {
  const wechat = await bridge('WeixinJSBridge')
  return new Promise(resolve =>
    wechat.invoke('getBrandWCPayRequest', order, ({ err_msg = '' }) => resolve(wechatResults[err_msg] ?? 'failed')),
  )
}

const alipayResults: Record<string, PayAppAnswer> = { 9000: 'paid', 6001: 'cancelled' }

export async function askAlipay(tradeNO: string): Promise<PayAppAnswer> {
  const alipay = await bridge('AlipayJSBridge')
  return new Promise(resolve =>
    alipay.call('tradePay', { tradeNO }, ({ resultCode }) => resolve(alipayResults[String(resultCode)] ?? 'failed')),
  )
}

/** Closes the page inside WeChat or Alipay; gives false in any other browser. */
export function closeBrowser(): boolean {
  window.WeixinJSBridge?.invoke('closeWindow', {})
  window.AlipayJSBridge?.call('closeWebview')
  return Boolean(window.WeixinJSBridge || window.AlipayJSBridge)
}
