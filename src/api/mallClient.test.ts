// The simulated browser reports each failed request here, and not to the `console` of the tests.
import nodeConsole from 'node:console'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { setStorage } from '@/platform/storage'
import { mallConfig } from '@/settings'
import { beginSessionEpoch, useMallStore } from '@/store'
import type { MallTokens } from '@/types'
import { toldAnswer } from './answers'
import { getMallSettings } from './mallApi'
import { reopenMallSession, request, uploadMallFile } from './mallClient'

/**
 * What the server remembers of a request. The token lacks its Bearer prefix, and it is undefined
 * if the request had no authorization header.
 */
interface Received {
  path: string
  token?: string
  headers: Record<string, unknown>
  body: string
}
/**
 * Works out the body from the request, so that an answer can depend on the token or change the
 * session while the client waits.
 */
type Answer = (call: Received) => string | undefined

let received: Received[] = []
/**
 * The server looks up answer and renewal anew for each request, so a test can replace them at any
 * time before it sends one.
 */
let answer: Answer
let renewal: Answer

/** Answers with the body that the test gives, and cuts the connection when the test gives none. */
const server = createServer(async (call, reply) => {
  // To the simulated browser this server is another origin, so it needs these headers to let the
  // answers through.
  reply.setHeader('access-control-allow-origin', '*')
  reply.setHeader('access-control-allow-headers', String(call.headers['access-control-request-headers']))
  // Preflight requests end here, before anything is recorded, so received holds only the requests
  // that the client itself makes.
  if (call.method === 'OPTIONS') return reply.end()
  // The chunks are joined before they are decoded, because a character such as 枣 has three bytes
  // and may be split between two chunks.
  const parts: Buffer[] = []
  for await (const part of call) parts.push(part)
  const { authorization } = call.headers
  const heard = {
    path: call.url!,
    token: authorization?.replace('Bearer ', ''),
    headers: call.headers,
    body: Buffer.concat(parts).toString(),
  }
  received.push(heard)
  const body = call.url === '/v3/frontLogin/oauth/token' ? renewal(heard) : answer(heard)
  // Apart from the path /broken, even refusals have the HTTP status 200: the mall's verdict is the
  // state within the body.
  if (body === undefined) call.socket.destroy()
  else reply.writeHead(call.url === '/broken' ? 500 : 200).end(body)
})
// Port 0 lets the system choose a free port, which is known only once the server listens. That is
// why the address of the mall is set after this wait.
await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
afterAll(() => server.close())
mallConfig.apiUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`

/**
 * The name shows up in both tokens, so an expectation such as new-access tells which session was
 * used. The memberId is the same for all of them.
 */
const tokens = (name: string) => ({
  role: 'member',
  access_token: `${name}-access`,
  refresh_token: `${name}-refresh`,
  memberId: 7 as unknown as MallTokens['memberId'],
})
/**
 * JSON.stringify drops data if it is undefined, so json(266) gives just {"state":266,"msg":"state
 * 266"}.
 */
const json = (state: number, data?: unknown) => JSON.stringify({ state, msg: `state ${state}`, data })
const good = () => json(200, 'good')
const refused = () => json(266)
const cut = () => undefined
const only = (valid: string) => (call: Received) => (call.token === valid ? good() : refused())
/**
 * All tests share this one store, so beforeEach has to bring it back to a known session.
 */
const mall = useMallStore()

const renewals = () => received.filter(({ path }) => path.includes('oauth'))
const sentTokens = () => received.filter(({ path }) => !path.includes('oauth')).map(({ token }) => token)

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(nodeConsole, 'error').mockReturnValue()
  localStorage.clear()
  received = []
  // Replaces the login function that an earlier test may have left behind. With this one, a
  // session that can't be renewed can't be reopened either, so the member ends up logged out.
  reopenMallSession(async () => false)
  mall.logout()
  mall.memberLogin(tokens('old'))
  // By default the old session is refused and a renewal gives the new one, so a plain request
  // takes three calls: refusal, renewal and second try.
  answer = only('new-access')
  renewal = () => json(200, tokens('new'))
})

const logOut = () => {
  beginSessionEpoch()
  mall.logout()
}
const logInAnew = () => {
  logOut()
  mall.memberLogin(tokens('other'))
}
/**
 * Runs the event when the request has reached the server but its answer hasn't left, so the client
 * is certain to be waiting at that moment.
 */
const during = (event: () => void, then: Answer) => (call: Received) => {
  event()
  return then(call)
}

// The last two columns are the state that the caller gets and the access token left in the store,
// where undefined means logged out. A clear refusal of the renewal ends the session, but an empty
// or lost answer proves nothing and keeps it. A result that comes after a logout or another login
// mustn't touch the store.
test.each<[string, Answer, Answer, number | undefined, string | undefined]>([
  ['the renewal works', only('new-access'), () => json(200, tokens('new')), 200, 'new-access'],
  ['the renewal is refused', refused, () => json(255), 266, undefined],
  ['the renewal has an empty answer', refused, () => 'null', 266, 'old-access'],
  ['the renewal gets no answer', refused, cut, 266, 'old-access'],
  ['the renewed session is refused, too', refused, () => json(200, tokens('new')), 266, undefined],
  ['the member logs out during the renewal', refused, during(logOut, () => json(200, tokens('new'))), 266, undefined],
  [
    'somebody else logs in during the renewal',
    refused,
    during(logInAnew, () => json(200, tokens('new'))),
    266,
    'other-access',
  ],
  ['somebody else logs in during a refused renewal', refused, during(logInAnew, () => json(255)), 266, 'other-access'],
  ['somebody else logs in before the refusal', during(logInAnew, refused), () => json(255), 266, 'other-access'],
])(
  'when the mall refuses a session, the member is logged out only if a renewal doesn’t help: %s',
  async (_, mallAnswer, renewalAnswer, state, token) => {
    answer = mallAnswer
    renewal = renewalAnswer
    expect((await request({ url: 'v3/cart' })).state).toBe(state)
    expect(mall.userInfo.member_access_token).toBe(token)
    expect(mall.hasLogin).toBe(!!token)
    // Tokens mustn't get into the logs. The pattern finds any of them, since each ends in access
    // or refresh.
    const logged = [vi.mocked(console.warn).mock.calls, vi.mocked(console.error).mock.calls]
    expect(JSON.stringify(logged)).not.toMatch(/access|refresh/)
  },
)

test.each<[string, Answer, Answer, number | undefined]>([
  ['the connection breaks while the session is renewed', refused, cut, 266],
  ['a gateway answers in place of the mall while the session is renewed', refused, () => '<html>', 266],
  [
    'the connection breaks during the second try',
    call => (call.token === 'old-access' ? refused() : cut()),
    () => json(200, tokens('new')),
    undefined,
  ],
])('a member reads of a network error, not a refusal, when %s', async (_, mallAnswer, renewalAnswer, state) => {
  answer = mallAnswer
  renewal = renewalAnswer
  const given = await request({ url: 'v3/cart' })
  // The error that toldAnswer throws becomes the value to compare. If it threw nothing, the answer
  // itself would be compared and the test would fail.
  const failure = await Promise.resolve(given)
    .then(toldAnswer)
    .catch((thrown: object) => thrown)
  // Spreading an undefined state adds no key. The state 266 is thus expected only where the first
  // refusal is what the caller gets, and not where the second try broke off.
  expect(failure).toEqual({ errMsg: 'request:fail', errCode: 0, ...(state && { state }) })
})

test('several requests that the mall refuses together renew the member’s session only once', async () => {
  const answers = await Promise.all(['a', 'b', 'c'].map(url => request({ url })))
  expect(answers.map(({ state }) => state)).toEqual([200, 200, 200])
  expect(renewals()).toHaveLength(1)
  // The order matters, too: all three refusals come first, then each request is repeated once with
  // the renewed token.
  expect(sentTokens()).toEqual([...Array(3).fill('old-access'), ...Array(3).fill('new-access')])
})

test.each<[string, () => Promise<boolean>, number, string | undefined]>([
  ['the login works', async () => (mall.memberLogin(tokens('new')), true), 200, 'new-access'],
  ['the login is refused', async () => false, 266, undefined],
  ['the login gets no answer', () => Promise.reject({ errMsg: 'request:fail' }), 266, 'old-access'],
])(
  'when the mall has ended a session, the app logs in anew once for all requests: %s',
  async (_, work, state, token) => {
    const open = vi.fn(work)
    reopenMallSession(open)
    // A refused renewal is what makes the client turn to the login function. As with renewals, a
    // login without an answer leaves the old session in place.
    renewal = () => json(255)
    const answers = await Promise.all(['a', 'b'].map(url => request({ url })))
    expect(answers.map(answer => answer.state)).toEqual([state, state])
    expect(mall.userInfo.member_access_token).toBe(token)
    expect(open).toHaveBeenCalledOnce()
  },
)

test('a request whose refusal comes late is sent again with the session that was renewed by then', async () => {
  const renewNow = () => mall.memberLogin(tokens('new'))
  // Only the first try of /slow is refused, and the new session is already in the store by then.
  // The client has to notice that the refused token is no longer the current one and repeat the
  // request without a renewal.
  answer = call => (call.path === '/slow' && call.token === 'old-access' ? during(renewNow, refused)(call) : good())
  expect((await request({ url: 'slow' })).state).toBe(200)
  expect(renewals()).toHaveLength(0)
})

/**
 * This is 3,480,000 ms. The rows lie a second to either side of it, which leaves room for the time
 * that the test itself takes.
 */
const age = 58 * 60_000
test.each<[string, number, Answer, string[] | 'rejects', string | undefined]>([
  ['younger', age - 1000, cut, ['old-access'], 'old-access'],
  ['older', age + 1000, () => json(200, tokens('new')), ['new-access'], 'new-access'],
  ['older, and the renewal is refused', age + 1000, () => json(255), ['old-access'], undefined],
  ['older, and the connection breaks', age + 1000, cut, 'rejects', 'old-access'],
])(
  'the app renews a mall session before a request if it is more than 58 minutes old: %s',
  async (_, since, renewalAnswer, sent, token) => {
    setStorage('zqf_login_time', Date.now() - since)
    answer = good
    renewal = renewalAnswer
    const asked = request({ url: 'v3/cart' })
    if (sent === 'rejects') await expect(asked).rejects.toHaveProperty('errMsg')
    else expect((await asked).data).toBe('good')
    expect(sentTokens()).toEqual(sent === 'rejects' ? [] : sent)
    expect(mall.userInfo.member_access_token).toBe(token)
  },
)

test.each([
  ['an empty answer', 'null', {}],
  ['the web page of a gateway', '<html>', '<html>'],
  ['a refusal', json(267, [1]), { state: 267, msg: 'state 267', data: [1] }],
  [
    'a refusal because of forbidden words',
    json(270),
    { state: 270, msg: '操作失败，输入的文本包含敏感信息state 270，请修改后重新操作' },
  ],
])('a screen gets the mall’s answer even if it isn’t a success: %s', async (_, body, expected) => {
  answer = () => body
  expect(await request({ url: 'broken' })).toEqual(expected)
})

test('the mall’s settings aren’t mixed up when one of them has no value', async () => {
  answer = () => json(200, ['1', null, '5'])
  expect((await getMallSettings()).data).toEqual(['1', undefined, '5'])
})

test('a request to the mall can send its data in the address, as form fields or as JSON', async () => {
  answer = good
  const data = { name: '杏干 & 枣' }
  await request({ url: 'list', params: data })
  await request({ url: 'save', method: 'POST', data, withoutToken: true })
  await request({ url: 'save', method: 'POST', data, header: { 'Content-Type': 'application/json' } })
  const [get, form, sent] = received
  const fields = new URLSearchParams(data).toString()
  expect(get!.path).toBe(`/list?${fields}`)
  expect(form).toMatchObject({ token: undefined, body: fields, headers: { language: 'zh', 'terminal-source': '3' } })
  expect(sent).toMatchObject({ token: 'old-access', body: JSON.stringify(data) })
})

test('a member can still upload a photo to the mall after the session there has run out', async () => {
  const upload = { url: 'v3/oss/front/upload', file: new Blob(['picture']), formData: { source: 'goods' } }
  expect((await uploadMallFile(upload)).state).toBe(200)
  expect(received.at(-1)).toMatchObject({ token: 'new-access', body: expect.stringContaining('picture') })
})
