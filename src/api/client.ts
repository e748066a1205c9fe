import { http, type HttpFailure, type HttpRequest } from '@/platform/http'
import { getStorage } from '@/platform/storage'
import { backendOrigin, edition } from '@/settings'
import { sessionEpoch, setStore, thisLogin, useRootStore } from '@/store'
import type { ApiResponse, Data } from '@/types'
import { appEvents } from '@/utils/events'
import { isRecord, num } from '@/utils/values'

export const bases = {
  default: '/api/applets/do',
  base: '/api/applets',
  auth: '/api/applets',
  customer: '/api/applets/do',
  shop: '/api/store/do/app',
  wechat: '/wechat',
  lz: '/api/kvh5',
}

export type RequestKey = keyof typeof bases

export type RequestOptions = Pick<HttpRequest, 'header' | 'params' | 'timeout'>

interface ApiRequest extends RequestOptions {
  url: `/${string}`
  method?: 'GET' | 'POST'
  key?: RequestKey
  data?: object
}

/**
 * For these paths, `request` gives back a refusal like any other answer, and doesn't log the member out for it. The
 * callers check the answer themselves.
 */
const tolerantPaths = [
  '/do/user/getMemberInfo',
  '/coupon/getUserCarrBalance',
  '/station/getStationFuel',
  '/station/getConsumeStationPage',
  '/station/getPaymentPublicize',
  '/appSeckillCommodity/getAppStoreSeckillCommodityList',
  '/order/queryNoPayOrder',
  '/station/getStationBanner',
  '/promotion/getCouponCardBagUserPromotionList',
  '/appLogin/xcxlogin',
]

const expiryCodes = ['1001', '10001', '40002', '11004']

export const endsSession = ({ code }: ApiResponse): boolean => expiryCodes.includes(String(code))

/** Escapes characters that a header can't hold. Otherwise a token or app id from a link could stop every request. */
const headerText = (text: string) =>
  text.replace(/[^ -~]/g, letter => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`)

function headersFor(key: RequestKey, own: Record<string, string>): Record<string, string> {
  const { vuex_token, vuex_customer_token, vuex_vcard, vuex_appid, vuex_isv } = useRootStore()
  if (edition.isPointsShop) return { token: vuex_token, ...own, phone: String(getStorage('res_val_phone') ?? '') }
  const secretKey = JSON.stringify({
    vcardid: vuex_vcard.cardid || undefined,
    appid: vuex_appid.appid || undefined,
    isv_appid: (num(vuex_isv) === 1 && vuex_appid.isv) || undefined,
    version: '1.01',
  })
  return key === 'customer'
    ? { secretKey, ...own, token: vuex_customer_token, 'content-type': 'application/x-www-form-urlencoded' }
    : { token: vuex_token, port: 'H5', secretKey, ...own }
}

const headers = (key: RequestKey, own: Record<string, string>) =>
  Object.fromEntries(Object.entries(headersFor(key, own)).map(([name, value]) => [name, headerText(value)]))

const withShop = (data: Data): Data =>
  data.shopId ? data : { ...data, shopId: getStorage<{ shopId?: unknown }>('shop')?.shopId }

/** Gives the body of an answer; rejects when no answer comes or its status isn't 2xx. */
export async function receive(request: HttpRequest): Promise<unknown> {
  const { statusCode, data } = await http(request)
  if (statusCode >= 200 && statusCode < 300) return data
  throw { errMsg: `request:fail status ${statusCode}`, errCode: statusCode } satisfies HttpFailure
}

/** Gives the whole answer body and rejects with it when the back end refuses. */
export async function request<T, Extra>(call: ApiRequest): Promise<ApiResponse<T> & Extra> {
  const { url, method = 'POST', key = 'default', data, params = {}, header = {}, timeout } = call
  const { appToken, ...body }: Data = { ...data }
  const own = appToken ? { ...header, token: String(appToken) } : header
  const shop = key === 'shop' || edition.isPointsShop
  const [epoch, isTheirs] = [sessionEpoch(), thisLogin()]

  const received = await receive({
    url: backendOrigin + bases[key] + url,
    method,
    data: shop && method === 'POST' ? withShop(body) : body,
    params: shop && method === 'GET' ? withShop(params) : params,
    header: headers(key, own),
    timeout,
  })
  const answer = (isRecord(received) ? received : {}) as ApiResponse<T> & Extra
  console.info('响应拦截', url, answer.success, answer.code)
  if (answer.success || tolerantPaths.includes(url)) return answer

  // Without the token, since callers log what they catch.
  const { token, ...refusal } = answer
  // If the request was sent with another token, such as one from a link, its refusal must not log the member out.
  if (own.token === undefined && epoch === sessionEpoch()) {
    if (token) setStore('vuex_token', token)
    if (endsSession(answer)) {
      // Before `vuex_user` is emptied: the listener needs it to delete what the phone keeps of that member.
      appEvents.emit('sessionExpired', refusal)
      setStore('vuex_user', {})
    }
  }
  // `isFormer` keeps the refusal from being shown to somebody who has logged in since.
  throw isTheirs() ? refusal : { ...refusal, isFormer: true }
}
