// @vitest-environment node
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import { build } from 'vite'
import { afterAll, beforeEach, expect, test } from 'vitest'

const openlink = 'weixin://dl/business/?t=1'
const page = { appid: 'wx-own', path: 'pages/pay', query: 'appToken=token-of-a-member', version: 'release' }

/** What the played WeChat answers, and what it was asked for. It accepts only its newest token. */
const wechat = { tokens: 0, lifetime: 7200, refusal: {}, link: {} as object, asked: [] as unknown[] }

/**
 * Plays two endpoints of WeChat. A token request is noted and answered with the refusal, if one is
 * set, or with the next numbered token. Any other path counts as a request for a link, and is
 * noted only if its token is accepted.
 */
const wechatServer = createServer(async (request, response) => {
  const { pathname, searchParams } = new URL(request.url!, 'http://wechat')
  const query = Object.fromEntries(searchParams)
  const answer = (body: object) => response.end(JSON.stringify(body))
  if (pathname === '/cgi-bin/token') {
    wechat.asked.push(query)
    if ('errcode' in wechat.refusal) return answer(wechat.refusal)
    return answer({ access_token: `token-${++wechat.tokens}`, expires_in: wechat.lifetime })
  }
  const body = await json(request)
  // Raising `wechat.tokens` by hand makes the service's token stale: if it holds `token-1` and the
  // count is 2, it gets 42001, one of the numbers on which it fetches a new token.
  if (query.access_token !== `token-${wechat.tokens}`) return answer({ errcode: 42001, errmsg: 'access_token expired' })
  wechat.asked.push(body)
  answer(wechat.link)
}).listen(0)
const wechatUrl = `http://localhost:${(wechatServer.address() as AddressInfo).port}`

const folder = mkdtempSync(join(tmpdir(), 'link-'))
await build({ configFile: 'services/vite.config.ts', logLevel: 'error', build: { outDir: folder } })

let log = ''
/**
 * `env` replaces the environment of the tests instead of adding to it, so a setting from outside,
 * such as `ADDRESS`, can't get in. The first origin ends in a slash that the service must drop,
 * since an `origin` header has none.
 */
const service = spawn(process.execPath, [join(folder, 'link.mjs')], {
  env: {
    MINI_PROGRAMS: 'wx-own:own-secret wx-partner:partner-secret',
    ORIGINS: 'https://app.example/ https://staff.example',
    PORT: '0',
    WECHAT_URL: wechatUrl,
  },
})
for (const stream of [service.stdout, service.stderr]) stream.on('data', text => (log += text))
// The first output is the line with the port, which comes once the server listens. The listeners
// above were added earlier, so `log` already holds the text here.
await once(service.stdout, 'data')
const url = `http://127.0.0.1:${log.match(/Port (\d+)/)![1]}/scheme`

afterAll(() => {
  service.kill()
  wechatServer.close()
  rmSync(folder, { recursive: true })
})
// `tokens` isn't reset: the service keeps its token from one test to the next, and the count has
// to go on matching it.
beforeEach(() => Object.assign(wechat, { lifetime: 7200, refusal: {}, link: { openlink }, asked: [] }))

/**
 * A string is sent as it stands, so that a test can send broken JSON. `reader` is the origin whose
 * pages may read the answer, or null.
 */
async function ask(body: object | string, origin = 'https://app.example') {
  const answer = await fetch(url, {
    method: 'POST',
    headers: { origin, 'content-type': 'application/json' },
    body: typeof body === 'string' ? body : JSON.stringify(body),
  })
  return { status: answer.status, reader: answer.headers.get('access-control-allow-origin'), ...(await answer.json()) }
}

const scheme = (jump_wxa: object) => ({ jump_wxa, is_expire: true, expire_type: 1, expire_interval: 1 })

test('the link service gets a link to the page that the app names, or else to the start page', async () => {
  // No other test uses `wx-partner`, so the service has no token for it yet. The second link
  // shares the token of the first, which is why only one token request is expected.
  const appid = 'wx-partner'
  expect(await ask({ appid })).toEqual({ status: 200, reader: 'https://app.example', openlink })
  await ask({ ...page, appid })
  expect(wechat.asked).toEqual([
    { appid, secret: 'partner-secret', grant_type: 'client_credential' },
    scheme({ path: 'pages/index/index', env_version: 'trial', query: '' }),
    scheme({ path: page.path, env_version: 'release', query: page.query }),
  ])
})

test('the link service fetches a new token only when the old one has ended or WeChat refuses it', async () => {
  const tokensFor = async (links: number) => {
    const before = wechat.tokens
    const answers = await Promise.all(Array.from({ length: links }, () => ask(page)))
    expect(answers.map(answer => answer.openlink)).toEqual(Array(links).fill(openlink))
    return wechat.tokens - before
  }
  // The three requests wait for the same token. The next one finds it still usable, for 7200 − 60
  // seconds.
  expect(await tokensFor(3)).toBe(1)
  expect(await tokensFor(1)).toBe(0)
  // Another server has fetched a new token, so WeChat no longer accepts this one.
  wechat.tokens++
  // All three may be refused, but each refusal ends only the token it was made with. The first one
  // fetches a new token, and the others take that.
  expect(await tokensFor(3)).toBe(1)

  wechat.tokens++
  // 60 seconds less the minute that the service holds back leaves 0, so this token has ended as
  // soon as it arrives and the next request needs another.
  wechat.lifetime = 60
  expect(await tokensFor(1)).toBe(1)
  expect(await tokensFor(1)).toBe(1)
})

// The numbers are the HTTP status and the `errcode`. They differ only where WeChat gives its own
// number; `{}` has none, so the status 502 stands in. `null` is valid JSON and is read as an empty
// object, so it fails for want of an app id, not as broken JSON.
test.each([
  ['for a mini program that the operator hasn’t named', { appid: 'wx-other' }, 403, 403],
  ['without a mini program', 'null', 403, 403],
  ['that is no JSON', '{', 400, 400],
  ['that is too long', 'x'.repeat(20_000), 413, 413],
  ['for a page that WeChat refuses', page, 502, 40165, { errcode: 40165, errmsg: 'invalid weapp pagepath' }],
  ['while WeChat gives no link', page, 502, 502, {}],
])('the link service refuses a request %s', async (_, body, status, errcode, link = { openlink }) => {
  wechat.link = link
  // WeChat's text has to arrive word for word. Of the service's own texts, any that isn't empty
  // will do.
  const errmsg = 'errmsg' in link ? link.errmsg : expect.stringMatching(/./)
  expect(await ask(body)).toEqual({ status, reader: 'https://app.example', errcode, errmsg })
})

test('if WeChat refuses the link service a token, the reason is in the log and isn’t shown to members', async () => {
  // Makes the kept token stale, so that the service must ask for another and meets the refusal.
  wechat.tokens++
  wechat.refusal = { errcode: 40164, errmsg: 'invalid ip 203.0.113.7, not in whitelist' }
  expect(await ask(page)).toMatchObject({ status: 502, errmsg: '微信没有应答' })
  // The log comes through a pipe and may arrive later than the answer, hence the polling.
  await expect.poll(() => log).toMatch(/ 502 40164 /)
})

test('the link service gives links only to websites that the operator has named', async () => {
  expect(await ask(page, 'https://staff.example')).toMatchObject({ status: 200, reader: 'https://staff.example' })
  wechat.asked = []
  expect(await ask(page, 'https://other.example')).toMatchObject({ status: 403, reader: null })
  expect(wechat.asked).toEqual([])
})

test('the link service can be reached only at 127.0.0.1, an address that other machines can’t use', async () => {
  await expect(fetch(url.replace('127.0.0.1', '127.0.0.2'))).rejects.toThrow('fetch failed')
})

test('the link service’s log has a line for every answer, but no secrets', async () => {
  await ask(page)
  // This text repeats the query with the member's token, so the last check fails if the service
  // logs what WeChat says.
  wechat.link = { errcode: 40165, errmsg: `invalid query ${page.query}` }
  await ask(page)
  await expect.poll(() => log).toMatch(/ 200 ok .* wx-own\n.* 502 40165 .* wx-own\n/)
  expect(log).not.toMatch(/secret|token/i)
})
