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
/**
 * Called only once the whole request has arrived, so a case can begin a new session or cut the
 * connection at that very moment.
 */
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

/**
 * Stands in for the browser's storage. As there, a key that isn't set gives null.
 */
const shelf = new Map<string, string>()
// With the server's own address as the page's origin, the app's requests arrive at this server.
// Its port is known only once it listens, hence the wait above.
vi.stubGlobal('location', { origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}` })
vi.stubGlobal('localStorage', {
  getItem: (key: string) => shelf.get(key) ?? null,
  setItem: (key: string, value: string) => shelf.set(key, value),
})

/**
 * Static imports would run before the stubs above. Loaded here, the modules find `location` and
 * `localStorage` from their first line on.
 */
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

/**
 * Brings a new token along, so that a case can tell whether the app took it over: the stored token
 * is then `fresh`, and otherwise still `mine`.
 */
const refusal = (code: number | string) => json({ success: false, msg: '请重新登录', code, token: 'fresh' })
const expiry = refusal(1001)
/**
 * Begins a new session while the request is under way, as a login would, and only then refuses.
 * The request still belongs to the former session, so its refusal mustn't end the new one.
 */
const lateExpiry = () => {
  beginSessionEpoch()
  return expiry()
}

// After the call and the reply come the outcome of the promise, the token that is stored
// afterwards, and whether the session has ended. Ending it and taking over a token are separate:
// code 11004 does both, code 500 with a token only replaces `mine` by `fresh`, and code 1001
// without a token ends the session while `mine` stays stored.
test.each([
  ['a refusal with code 1001', {}, json({ code: 1001 }), 'rejects', 'mine', 'ended'],
  ['a refusal with code 10001 as text', {}, json({ code: '10001' }), 'rejects', 'mine', 'ended'],
  ['a refusal with code 40002 as text', {}, json({ code: '40002' }), 'rejects', 'mine', 'ended'],
  ['a refusal with code 11004 and a new token', {}, refusal(11004), 'rejects', 'fresh', 'ended'],
  ['another refusal with a new token', {}, refusal(500), 'rejects', 'fresh', 'open'],
  ['a success with a token', {}, json({ success: true, token: 'fresh' }), 'resolves', 'mine', 'open'],
  [
    'a refusal where the page checks the answer itself',
    { url: '/station/getStationFuel' },
    expiry,
    'resolves',
    'mine',
    'open',
  ],
  ['a login that leads to a registration', { url: '/appLogin/xcxlogin' }, refusal(5054), 'resolves', 'mine', 'open'],
  [
    'a refused request with another token in its data',
    { data: { appToken: 'theirs' } },
    expiry,
    'rejects',
    'mine',
    'open',
  ],
  [
    'a refused request with another token in its header',
    { header: { token: 'theirs' } },
    expiry,
    'rejects',
    'mine',
    'open',
  ],
  ['a refusal that was on its way when somebody logged in', {}, lateExpiry, 'rejects', 'mine', 'open'],
  ['an answer with status 502', {}, () => ({ ...expiry(), status: 502 }), 'rejects', 'mine', 'open'],
  ['a broken connection', {}, () => (server.closeAllConnections(), expiry()), 'rejects', 'mine', 'open'],
  ['an empty answer', {}, json(null), 'rejects', 'mine', 'open'],
  ['the page of a gateway', {}, () => ({ body: '<html>' }), 'rejects', 'mine', 'open'],
] as const)(
  'a member is logged out only if the back end ends their session: after %s',
  async (_, call, reply, outcome, token, session) => {
    answer = reply
    // Turns both outcomes into a value, so that one comparison covers them and an unexpected
    // rejection shows up as a difference.
    const settled = await request({ url: '/order/pay', ...call }).then(
      value => ({ outcome: 'resolves', value }),
      value => ({ outcome: 'rejects', value }),
    )
    expect(settled).toEqual({ outcome, value: expect.any(Object) })
    // Callers get plain objects even for a cut connection or a page that is no JSON; the `Error`
    // behind it mustn't get through.
    expect(settled.value).not.toBeInstanceOf(Error)
    expect(useRootStore().vuex_token).toBe(token)
    expect(useRootStore().vuex_user).toEqual(session === 'ended' ? {} : member)
    expect(expired).toHaveBeenCalledTimes(session === 'ended' ? 1 : 0)
    // Searches what was logged and what was thrown for the tokens of these cases. A resolved value
    // is left out, since the answer in it may carry a token.
    const loggable = [vi.mocked(console.info).mock.calls, outcome === 'rejects' && settled.value]
    expect(JSON.stringify(loggable)).not.toMatch(/mine|theirs|fresh/)
  },
)

// A token in the call goes before the stored one, and `appToken` moves from the data to the
// header: `{ id: 1, appToken: 'theirs' }` leaves only `{"id":1}` in the body. With `customer`, the
// customer's token wins even over the header, and the body is form-encoded. With `shop`, the
// stored shop is added unless the call names one, and an empty `shopId` counts as none.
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
] as const)(
  'each request takes along the token and the shop that its back end needs: %j goes out with %j',
  async (call, headers, line, body) => {
    // Both are set in all cases, so that a shop or a customer's token that slips into a request
    // for another back end is noticed.
    shelf.set('shop', '{"shopId":3}')
    setStore('vuex_customer_token', 'customer')
    await request({ url: '/x', ...call })
    expect(received).toMatchObject({ line, body })
    // An expected `undefined` means that the header must be absent, which is why each one is
    // compared by itself.
    for (const [name, value] of Object.entries(headers)) expect(received.headers[name]).toBe(value)
  },
)

test('in the edition for the points shop, each request names the member’s phone number and the shop', async () => {
  // `isPointsShop` is a getter, so the spy has to take the place of the getter and not of a value.
  vi.spyOn(edition, 'isPointsShop', 'get').mockReturnValue(true)
  shelf.set('shop', '{"shopId":3}')
  shelf.set('res_val_phone', '13800000001')
  await request({ url: '/x' })
  expect(received).toMatchObject({ headers: { token: 'mine', phone: '13800000001' }, body: '{"shopId":3}' })
  // The usual edition sends these two headers, so this shows that they are left out here and not
  // just changed.
  expect(received.headers).not.toHaveProperty('secretkey')
  expect(received.headers).not.toHaveProperty('port')
})

test('each request names the member’s card once the app knows it', async () => {
  await request({ url: '/x' })
  // As long as no card is known, the header holds the version alone, without empty fields for the
  // rest.
  expect(received.headers.secretkey).toBe('{"version":"1.01"}')

  setStore('vuex_vcard', { cardid: 5 as never })
  setStore('vuex_appid', { appid: '途', isv: 'i' })
  setStore('vuex_isv', '1' as never)
  await request({ url: '/x' })
  // A header can't hold `途` itself, since `fetch` and Node take only characters up to code 255
  // there. The sign has to travel in a form that JSON turns back, such as an escape, so the parsed
  // values are compared.
  expect(JSON.parse(String(received.headers.secretkey))).toEqual({
    vcardid: 5,
    appid: '途',
    isv_appid: 'i',
    version: '1.01',
  })
})

// The same `{ id: 1 }` goes into the address as `?id=1` for GET, with an empty body, and into the
// body as JSON for POST.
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
])('an endpoint sends its request to the right address: %s', async (line, endpoint) => {
  await endpoint({ id: 1 })
  expect(received).toMatchObject({ line, body: line.startsWith('GET') ? '' : '{"id":1}' })
  // Splitting at blanks and question marks turns `GET /a?id=1` into `GET`, `/a` and `id=1`. The
  // second part has to be the `path` that the endpoint itself carries.
  expect(line.split(/[ ?]/)[1]).toBe(endpoint.path)
})

test('the app gets the member’s phone number in digits, though the back end encodes it', async () => {
  answer = json({ success: true, data: { id: 7, phone: 'wro-qqqqqqqw' } })
  expect((await app.getUserInfo()).data).toEqual({ id: 7, phone: '13800000001' })
})

test('a refused request for the member’s record doesn’t itself log the member out', async () => {
  answer = json({ success: false, code: 500, msg: '系统繁忙', token: 'fresh' })
  // `toEqual` compares the whole object, so the refusal that is thrown mustn't contain the `token`
  // of the answer.
  await expect(app.getUserInfo()).rejects.toEqual({ code: 500, msg: '系统繁忙' })
  answer = expiry
  // Here the refusal resolves instead of rejecting, which leaves it to the caller to end the
  // session. The stored token stays `mine`, though both answers brought `fresh`.
  expect(await app.getUserInfo()).toMatchObject({ success: false, code: 1001 })
  expect(useRootStore().vuex_token).toBe('mine')
})

test('a refusal that comes after a new login is known to be for the former member', async () => {
  // The new session begins before the answer leaves the server. By `isFormer`, a caller can tell
  // this refusal from one that concerns the present member.
  answer = lateExpiry
  await expect(request({ url: '/x' })).rejects.toMatchObject({ isFormer: true })
})
