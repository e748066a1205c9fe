import { buildConfig, realPayments } from '@/settings'
import type { PayMsg } from '@/types'
import { log4js } from './log4js'
import { openOutside, openOutsideApp, type OutsideAnswer } from './outside'
import { askAlipay, askWechat, type PayAppAnswer } from './payBrowser'

export { hasAlipayPay, hasWechatPay, opensAlipay, opensMiniPrograms, type PayAppAnswer } from './payBrowser'
/**
 * Whether the app can offer UnionPay, and WeChat payments whose parameters are meant for native apps. Only the sandbox
 * plays these. In real use, UnionPay needs a plug-in, and WeChat's browser refuses such parameters.
 */
export const hasPayPlugins = !realPayments

const payProtocols = ['https:', 'alipays:', 'alipay:']

/** Opens the address at which a pay app takes over; rejects any other kind of address. */
export async function openPayAddress(address: string): Promise<void> {
  const { protocol } = new URL(address)
  if (!payProtocols.includes(protocol)) throw new Error(`openPayAddress: ${protocol}`)
  await openOutside(address)
}

/**
 * Pays a transaction with UnionPay's wallet and gives the wallet's result: 0 or 1 paid, -1 failed, -2 cancelled;
 * -3 when the phone has no wallet.
 */
export async function startPay(tn: string): Promise<number> {
  log4js.info('发起支付')
  const { code = -2 } = await openOutsideApp('pay', { tn, mode: '00' })
  const isInstalled = code !== -3
  log4js.info('检查是否安装云闪付app', isInstalled)
  if (isInstalled) log4js.info('云闪付返回结果', code)
  return Number(code)
}

/** The code that tells WeChat who the user is. Only mini programs get one. Without real payments, any text will do. */
export async function wechatLoginCode(): Promise<string> {
  if (realPayments) throw new Error('wechatLoginCode: fail')
  return String(Math.random())
}

/** The parameters for WeChat: with a `prepayid`, as a native app sends them; without, as a mini program sends them. */
function wechatRequest(payMsg: PayMsg): Record<string, string> {
  const { package_str = '', timeStamp = '', nonceStr = '', paySign = '', signType = '' } = payMsg
  const { appId = '', partnerid = '', prepayid } = payMsg
  if (prepayid) {
    const signed = { partnerid, prepayid, timestamp: timeStamp, sign: paySign }
    return { appid: appId, noncestr: nonceStr, package: package_str, ...signed }
  }
  const prepaid = package_str.includes('prepay_id=') ? package_str : `prepay_id=${package_str}`
  return { timeStamp, nonceStr, package: prepaid, signType, paySign }
}

const outcomes: Record<OutsideAnswer['outcome'], PayAppAnswer> = {
  success: 'paid',
  cancel: 'cancelled',
  fail: 'failed',
}

async function payInStandIn(request: Record<string, string>): Promise<PayAppAnswer> {
  return outcomes[(await openOutsideApp('pay', request)).outcome]
}

/** Pays inside WeChat, with the parameters that the back end has sent. */
export async function payInWechat(payMsg: PayMsg): Promise<PayAppAnswer> {
  const request = wechatRequest(payMsg)
  return realPayments
    ? askWechat({ appId: payMsg.appId || buildConfig.wechatAppId, ...request })
    : payInStandIn(request)
}

/** Pays inside Alipay, for a trade that the back end has opened there. */
export const payInAlipay = ({ ali_trade_no = '' }: PayMsg): Promise<PayAppAnswer> =>
  realPayments ? askAlipay(ali_trade_no) : payInStandIn({ ali_trade_no, package: '' })
