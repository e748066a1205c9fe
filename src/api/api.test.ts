// @vitest-environment node
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'

interface Received {
  line: string
  headers: Record<string, unknown>
  body: string
}

let received: Received
let answer: () => { status?: number; body: string }

const server = createServer(async (call, reply) => {
  const parts: Buffer[] = []
  for await (const part of call) parts.push(part)
  received = { line: `${call.method} ${call.url}`, headers: call.headers, body: Buffer.concat(parts).toString() }
  const { status = 200, body } = answer()
  reply.writeHead(status).end(body)
})
await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
afterAll(() => server.close())

const shelf = new Map<string, string>()
vi.stubGlobal('location', { origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}` })
vi.stubGlobal('localStorage', {
  getItem: (key: string) => shelf.get(key) ?? null,
  setItem: (key: string, value: string) => shelf.set(key, value),
})

const { request } = await import('./client')
const app = await import('./appApi')
const lz = await import('./lzApi')
const charge = await import('./chargeApi')
const merchant = await import('./merchantApi')
const mealCard = await import('./mealCardApi')
const { beginSessionEpoch, setStore, useRootStore } = await import('@/store')
const { edition } = await import('@/settings')
const { appEvents } = await import('@/utils/events')

const json = (body: unknown) => () => ({ body: JSON.stringify(body) })
const member = { phone: '13800000001' }
const expired = vi.fn()
appEvents.on('sessionExpired', expired)

beforeEach(() => {
  vi.spyOn(console, 'info').mockReturnValue()
  expired.mockReset()
  shelf.clear()
  answer = json({ success: true })
  setStore('vuex_token', 'mine')
  setStore('vuex_user', member)
})

const refusal = (code: number | string) => json({ success: false, msg: '请重新登录', code, token: 'fresh' })
const expiry = refusal(1001)
const lateExpiry = () => {
  beginSessionEpoch()
  return expiry()
}

test.each([
  ['code 1001', {}, json({ code: 1001 }), 'rejects', 'mine', 'ended'],
  ['code 10001 as text', {}, json({ code: '10001' }), 'rejects', 'mine', 'ended'],
  ['code 40002 as text', {}, json({ code: '40002' }), 'rejects', 'mine', 'ended'],
  ['code 11004 with a new token', {}, refusal(11004), 'rejects', 'fresh', 'ended'],
  ['another refusal with a new token', {}, refusal(500), 'rejects', 'fresh', 'open'],
  ['a success with a token', {}, json({ success: true, token: 'fresh' }), 'resolves', 'mine', 'open'],
  ['a tolerant path', { url: '/station/getStationFuel' }, expiry, 'resolves', 'mine', 'open'],
  ['a login that leads to a registration', { url: '/appLogin/xcxlogin' }, refusal(5054), 'resolves', 'mine', 'open'],
  ['a request with an app token', { data: { appToken: 'theirs' } }, expiry, 'rejects', 'mine', 'open'],
  ['a request with a token header', { header: { token: 'theirs' } }, expiry, 'rejects', 'mine', 'open'],
  ['a login while the answer was on its way', {}, lateExpiry, 'rejects', 'mine', 'open'],
  ['a failed status', {}, () => ({ ...expiry(), status: 502 }), 'rejects', 'mine', 'open'],
  ['a cut line', {}, () => (server.closeAllConnections(), expiry()), 'rejects', 'mine', 'open'],
  ['JSON null', {}, json(null), 'rejects', 'mine', 'open'],
  ['the page of a gateway', {}, () => ({ body: '<html>' }), 'rejects', 'mine', 'open'],
] as const)('session after %s', async (_, call, reply, outcome, token, session) => {
  answer = reply
  const settled = await request({ url: '/order/pay', ...call }).then(
    value => ({ outcome: 'resolves', value }),
    value => ({ outcome: 'rejects', value }),
  )
  expect(settled).toEqual({ outcome, value: expect.any(Object) })
  expect(settled.value).not.toBeInstanceOf(Error)
  expect(useRootStore().vuex_token).toBe(token)
  expect(useRootStore().vuex_user).toEqual(session === 'ended' ? {} : member)
  expect(expired).toHaveBeenCalledTimes(session === 'ended' ? 1 : 0)
  const loggable = [vi.mocked(console.info).mock.calls, outcome === 'rejects' && settled.value]
  expect(JSON.stringify(loggable)).not.toMatch(/mine|theirs|fresh/)
})

test.each([
  [{ data: { id: 1 } }, { token: 'mine', port: 'H5' }, 'POST /api/applets/do/x', '{"id":1}'],
  [{ data: { id: 1, appToken: 'theirs' } }, { token: 'theirs' }, 'POST /api/applets/do/x', '{"id":1}'],
  [{ header: { token: 'theirs' } }, { token: 'theirs' }, 'POST /api/applets/do/x', '{}'],
  [
    { key: 'customer', data: { id: 1 }, header: { token: 'theirs' } },
    { token: 'customer', port: undefined },
    'POST /api/applets/do/x',
    'id=1',
  ],
  [{ key: 'shop' }, {}, 'POST /api/store/do/app/x', '{"shopId":3}'],
  [{ key: 'shop', data: { shopId: 7 } }, {}, 'POST /api/store/do/app/x', '{"shopId":7}'],
  [{ key: 'shop', method: 'GET', params: { shopId: '' } }, {}, 'GET /api/store/do/app/x?shopId=3', ''],
] as const)('%j goes out with %j', async (call, headers, line, body) => {
  shelf.set('shop', '{"shopId":3}')
  setStore('vuex_customer_token', 'customer')
  await request({ url: '/x', ...call })
  expect(received).toMatchObject({ line, body })
  for (const [name, value] of Object.entries(headers)) expect(received.headers[name]).toBe(value)
})

test('the edition for the points shop sends token, phone and shop', async () => {
  vi.spyOn(edition, 'isPointsShop', 'get').mockReturnValue(true)
  shelf.set('shop', '{"shopId":3}')
  shelf.set('res_val_phone', '13800000001')
  await request({ url: '/x' })
  expect(received).toMatchObject({ headers: { token: 'mine', phone: '13800000001' }, body: '{"shopId":3}' })
  expect(received.headers).not.toHaveProperty('secretkey')
  expect(received.headers).not.toHaveProperty('port')
})

test('the header with the secret key names the card and the app ids, if they are known', async () => {
  await request({ url: '/x' })
  expect(received.headers.secretkey).toBe('{"version":"1.01"}')

  setStore('vuex_vcard', { cardid: 5 as never })
  setStore('vuex_appid', { appid: '途', isv: 'i' })
  setStore('vuex_isv', '1' as never)
  await request({ url: '/x' })
  expect(JSON.parse(String(received.headers.secretkey))).toEqual({
    vcardid: 5,
    appid: '途',
    isv_appid: 'i',
    version: '1.01',
  })
})

test.each([
  ['POST /api/applets/do/', app.sendCode],
  ['POST /api/applets/agg/login', app.h5Login],
  ['GET /api/applets/do/coupon/getCouponPage?id=1', app.getWriteoffCouponPage],
  ['POST /api/applets/do/center/pay/getPayRecord', app.getPayRecordApi],
  ['POST /api/kvh5/do/homePage/getServiceAreaPartitionPageApi', lz.getServiceAreaPartitionPageApi],
  ['POST /api/kvh5/do/promotion/getUsableActivity', lz.getOrderUsableActivityApi],
  ['POST /api/kvh5/do/writeOff/getWriteOffInfo', lz.getWriteOffInfoAPI],
  ['GET /api/applets/do/ChargingOrderApp/bookingOrderChangeChargingOrder?id=1', charge.bookingOrderChangeChargingOrder],
  ['GET /api/kvh5/do/writeOff/getOrderWriteOffPage?id=1', merchant.getOrderWriteOffPage],
  ['GET /api/applets/do/shop/findNoCouponListByCardIdAndShopId?id=1', mealCard.getNoCouponListByCardIdAndShopId],
])('%s', async (line, endpoint) => {
  await endpoint({ id: 1 })
  expect(received).toMatchObject({ line, body: line.startsWith('GET') ? '' : '{"id":1}' })
  expect(line.split(/[ ?]/)[1]).toBe(endpoint.path)
})

test('the app gets the member’s phone number in digits, though the back end encodes it', async () => {
  answer = json({ success: true, data: { id: 7, phone: 'wro-qqqqqqqw' } })
  expect((await app.getUserInfo()).data).toEqual({ id: 7, phone: '13800000001' })
})

test('a refused look at the member’s record doesn’t end the session by itself', async () => {
  answer = json({ success: false, code: 500, msg: '系统繁忙', token: 'fresh' })
  await expect(app.getUserInfo()).rejects.toEqual({ code: 500, msg: '系统繁忙' })
  answer = expiry
  expect(await app.getUserInfo()).toMatchObject({ success: false, code: 1001 })
  expect(useRootStore().vuex_token).toBe('mine')
})

test('a refusal for the former member doesn’t concern the one who has logged in since', async () => {
  answer = lateExpiry
  await expect(request({ url: '/x' })).rejects.toMatchObject({ isFormer: true })
})
