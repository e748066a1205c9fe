// @vitest-environment node
import { io } from 'socket.io-client'
import { afterAll, beforeEach, expect, test } from 'vitest'
import { getMemberCapitalApi, getMemberCarListApi, signInApi } from '@/api/lzApi'
import { startSandbox } from './index'
import { answer, on } from './kit'

/**
 * The server starts once, before any test is registered, and all tests here share it. What one
 * test changes would therefore reach the next without the reset below.
 */
const { url, close } = await startSandbox({ compress: true })
afterAll(close)
// The arrow returns the promise, so Vitest waits for the reset to finish before the test begins.
beforeEach(() => post('/sandbox/reset'))

/**
 * Parses the body whatever the HTTP status is, and rejects if the connection breaks. A test that
 * checks the status has to call `fetch` itself.
 */
const fetchJson = async (path: string, init?: RequestInit) => (await fetch(url + path, init)).json()
const post = (path: string, data: object = {}, headers: Record<string, string> = {}) =>
  fetchJson(path, {
    method: 'POST',
    headers: { 'content-type': 'application/json', ...headers },
    body: JSON.stringify(data),
  })

const MEMBER = '/api/kvh5/do/user/getMemberInfo'
const CONFIG = '/api/kvh5/do/homePage/getSystemConfig'
const SETTINGS = '/v3/system/front/setting/getSettings'
/**
 * Resolves to the app's token, which the app's endpoints take in the `token` header. The mall
 * wants an `access_token` instead, for which its own login exchanges this one.
 */
const logIn = (phone = '13800000001'): Promise<string> => post('/sandbox/do', { action: 'login', phone })

test('the sandbox knows a member by their token until the session ends', async () => {
  const token = await logIn('13800000002')
  expect(await post(MEMBER, {}, { token })).toMatchObject({ success: true, data: { id: 2, phone: 'wroqqqqqqqe' } })
  await post('/sandbox/do', { action: 'expireSession' })
  expect(await post(MEMBER, {}, { token })).toMatchObject({ success: false, code: 1001 })
})

test('an address that a member deletes in the app is gone in the mall, too', async () => {
  const token = await logIn()
  const { access_token } = (await post('/v3/member/front/login/tuqi/login', { token })).data
  await post('/api/kvh5/do/user/deleteMemberAddress', { id: 501 }, { token })
  const { data } = await fetchJson('/v3/member/front/memberAddress/tuqi/list', {
    headers: { authorization: `Bearer ${access_token}` },
  })
  // `toMatchObject` also compares the length of an array, so this fails if address 501 is still in
  // the list.
  expect(data).toMatchObject([{ addressId: 502, detailAddress: '准噶尔路 8 号' }])
})

test('a visitor who has asked for too many SMS codes has to wait for the next', async () => {
  const ask = () => post('/api/kvh5/do/login/sendRegisterVerifyCode', { phone: '13900000000' })
  // The three requests may overlap, but all are answered before the fourth is sent, so it is
  // surely the one over the limit.
  await Promise.all([ask(), ask(), ask()])
  expect(await ask()).toMatchObject({ success: false, times: 60 })
})

test('an engineer can make the sandbox’s answers fail, as often as they choose', async () => {
  // This rule has no `times`, so it holds until the reset. The narrower one below goes first for
  // its path, but only once: the first call to CONFIG gets 503, the second falls back to 267.
  await post('/sandbox/control', { path: '*', fail: { code: 267, msg: '缺货', data: [7] } })
  await post('/sandbox/control', { path: '/getSystemConfig', fail: true, status: 503, times: 1 })
  // The mall's endpoints carry the failure code in `state`, the app's in `code`. The same rule has
  // to fill whichever field fits the path.
  expect(await post(SETTINGS)).toEqual({ state: 267, msg: '缺货', data: [7] })
  const refused = await fetch(url + CONFIG)
  expect([refused.status, await refused.json()]).toMatchObject([503, { success: false, code: 500 }])
  expect(await post(CONFIG)).toMatchObject({ code: 267 })
  await post('/sandbox/reset')
  expect(await post(CONFIG)).toMatchObject({ success: true })
})

test('an engineer can make the sandbox answer late or never', async () => {
  await post('/sandbox/control', { path: CONFIG, delay: 80 })
  await post('/sandbox/control', { path: SETTINGS, drop: true })
  const start = performance.now()
  await post(CONFIG)
  // Slightly less than the delay of 80 ms, since timers and the clock may differ by a little.
  expect(performance.now() - start).toBeGreaterThan(75)
  await expect(post(SETTINGS)).rejects.toThrow()
})

test('an engineer can make the sandbox do what it was asked for and lose its answer', async () => {
  const token = await logIn()
  const remove = () => post('/api/kvh5/do/user/deleteMemberAddress', { id: 501 }, { token })
  await post('/sandbox/control', { path: 'deleteMemberAddress', lose: true, times: 1 })
  // "terminated" means that an answer had begun. Without one, browsers would send the request again.
  await expect(remove()).rejects.toThrow('terminated')
  // The rule was used up by the first call, so this answer arrives. It is a failure because the
  // address is already gone, which proves that the lost request did its work.
  expect(await remove()).toMatchObject({ success: false })
})

test('an engineer can make the sandbox finish its work after the connection broke', async () => {
  const token = await logIn()
  const addresses = async () => (await post('/api/kvh5/do/user/getMemberAddressList', {}, { token })).data.length
  const before = await addresses()
  await post('/sandbox/control', { path: 'deleteMemberAddress', late: true, times: 1 })
  await expect(post('/api/kvh5/do/user/deleteMemberAddress', { id: 501 }, { token })).rejects.toThrow('terminated')
  // The connection is broken but the address is still there: the work waits until
  // `/sandbox/finish` is called.
  expect(await addresses()).toBe(before)
  await post('/sandbox/finish')
  expect(await addresses()).toBe(before - 1)
})

test('each permission to upload a photo works only once, and the photo can then be opened', async () => {
  const { host, dir, signature } = await post('/api/kvh5/do/common/getAliyunOSS', { folder: 'avatar', suffix: 'png' })
  const form = new FormData()
  form.set('key', dir)
  form.set('signature', signature)
  form.set('file', new Blob(['picture'], { type: 'image/png' }), 'a.png')
  const send = async () => (await fetch(host, { method: 'POST', body: form })).status
  // The elements are evaluated in order, so the second upload starts after the first has ended,
  // with the same key and signature.
  expect([await send(), await send()]).toEqual([200, 404])
  const kept = await fetch(`${host}/${dir}`)
  expect([kept.headers.get('content-type'), await kept.text()]).toEqual(['image/png', 'picture'])
})

test('only members can connect to the mall’s chat, which tells them of new messages', async () => {
  const stranger = io(url, { auth: { token: 'guessed' }, forceNew: true, reconnection: false })
  // Resolves only when the connection is refused. If the stranger were let in, the test would run
  // into its timeout.
  await new Promise(resolve => stranger.on('connect_error', resolve))

  const { data } = await post(`/v3/member/front/login/tuqi/login?token=${await logIn()}`)
  // `forceNew` gives this socket a connection of its own instead of sharing one with the
  // stranger's for the same URL.
  const socket = io(url, { auth: { token: data.access_token }, forceNew: true })
  const news: unknown[] = []
  socket.on('unread_num_change', change => news.push(change))
  socket.on('connect', () => {
    socket.emit('connect_success', { storeId: '', userId: 1, role: 1 })
    socket.emit('send_store_ids', { storeIds: '102', userId: 1, role: 1 })
  })
  // The news arrives at some time after the emits, so the list is polled. The first entry is the
  // count at the start, sent without any new message.
  await expect.poll(() => news).toEqual([{ storeId: '102', unreadNum: 1 }])
  await post('/sandbox/do', { action: 'shopMessage', storeId: '102' })
  await post('/sandbox/do', { action: 'shopMessage', storeId: '103' })
  // The socket has named only store 102, so the message from store 103 must add nothing: the count
  // goes from 1 to 2 in a single entry.
  await expect.poll(() => news.slice(1)).toEqual([{ storeId: '102', unreadNum: 2 }])
  socket.close()
})

test('an engineer can answer an endpoint in the sandbox only once, and only with the fields of its type', () => {
  const wrong = [
    // @ts-expect-error a value of another type
    () => on(getMemberCapitalApi, () => ({ couponNum: true })),
    // @ts-expect-error a misspelt field
    () => on(getMemberCapitalApi, () => ({ couponNumber: 3 })),
    // @ts-expect-error a misspelt field in a list
    () => on(getMemberCarListApi, () => ['新A6T829'].map(plate => ({ id: 1, plate }))),
    // @ts-expect-error a list of other records
    () => on(getMemberCarListApi, () => ['新A6T829'].map(plate => ({ plate }))),
    // @ts-expect-error a misspelt field beside the data
    () => on(signInApi, () => answer({ data: [], state: '1111' })),
  ]
  for (const again of wrong) expect(again).toThrow('twice')
})
