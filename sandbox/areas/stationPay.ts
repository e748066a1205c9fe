/*
 * Answers the two requests behind a printed payment code: the name of a station, and the data to
 * start a payment. Nothing is stored here, as the trade number is built from the order number and
 * the amount. The links at the end offer one code of each kind to try.
 */
import { randomInt } from 'node:crypto'
import { channelScanPay, getByShopName } from '@/api/appApi'
import { link, printedCode } from '../control'
import { answer, on, Refusal } from '../kit'
import { energyStations } from '../network/energyStations'

const [station] = energyStations
const stationId = station!.record.id

on(getByShopName, ({ data }) => {
  const found = energyStations.find(({ record }) => String(record.id) === String(data.stationId))
  if (!found) throw new Refusal('站点不存在')
  return found.record.name
})

on(channelScanPay, ({ data: { money, channetOrderNo, payType } }) => {
  // The pattern also matches an empty text or a lone dot, so the second test refuses those and
  // zero: 12.5 passes, 12.345 and 0.00 do not.
  if (!/^\d*\.?\d{0,2}$/.test(String(money)) || !Number(money)) throw new Refusal('金额有误')
  if (!channetOrderNo) throw new Refusal('收款码已失效，请重新扫码')
  const trade = `${channetOrderNo}-${money}`
  const wechat = {
    appId: 'wx0000000000000000',
    timeStamp: String(Math.floor(Date.now() / 1000)),
    nonceStr: randomInt(1e12).toString(36),
    package_str: `prepay_id=${trade}`,
    signType: 'RSA',
    paySign: randomInt(1e12).toString(36),
  }
  return answer({ payMsg: Number(payType) === 2 ? wechat : { ali_trade_no: trade } })
})

const code = { channetOrderNo: 'CH2026001', payType: 2 }
link(
  'Stations',
  'The code at a station’s till, scanned with WeChat',
  printedCode('pagesPayment/receivePayment/index', { ...code, stationId }),
)
link(
  'Stations',
  'The code at a pump, scanned with Alipay',
  printedCode('pagesExtras/codepay/index', { ...code, payType: 1 }),
)
