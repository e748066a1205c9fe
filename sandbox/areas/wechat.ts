/*
 * Plays the two WeChat endpoints that the link service depends on, and runs that service on a port
 * of its own. A request to /link/scheme goes to the service, which comes back here for a token and
 * then for a link, so one request passes through the sandbox more than once.
 */
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { miniPrograms, rescue } from '@/settings'
import { linkService } from '../../services/link/service'
import { action } from '../control'
import { onPath, services, state } from '../kit'

const secrets: Record<string, string> = { [miniPrograms.own]: 'own-secret', [rescue.appId]: 'rescue-secret' }

const wechat = state(() => ({ tokens: {} as Record<string, string>, refuses: false }))

onPath('/cgi-bin/token', ({ data: { appid, secret } }) => {
  // An unknown appid has no secret here, so without the first check a request with neither would
  // compare undefined with undefined and get a token.
  if (!secret || secrets[appid] !== secret) return { errcode: 40125, errmsg: 'invalid appsecret' }
  wechat.tokens[appid] = `${appid}-${Date.now()}`
  return { access_token: wechat.tokens[appid], expires_in: 7200 }
})

onPath('/wxa/generatescheme', ({ data: { access_token, jump_wxa: page } }) => {
  // Finds the app from its token. A new token replaces the app's former one, which then gets
  // 40001.
  const [appid] = Object.entries(wechat.tokens).find(([, token]) => token === access_token) ?? []
  if (!appid) return { errcode: 40001, errmsg: 'invalid credential' }
  if (wechat.refuses) return { errcode: 40165, errmsg: 'invalid weapp pagepath' }
  return { errcode: 0, errmsg: 'ok', openlink: `weixin://dl/business/?${new URLSearchParams({ appid, ...page })}` }
})

action('Orders', 'refuseLinks', 'WeChat refuses links to mini programs, or makes them again', () => {
  wechat.refuses = !wechat.refuses
  return wechat.refuses ? 'WeChat refuses links.' : 'WeChat makes links.'
})

const addressOf = (server: Server) => `http://localhost:${(server.address() as AddressInfo).port}`

/** The real link service of `services/`. Here it sends its requests to the sandbox, and not to WeChat. */
let links: Server

services.push(server => {
  // Port 0 lets the system choose a free port, so addressOf can tell the address only once the
  // server listens.
  links = createServer(linkService({ secrets, origins: ['app'], wechat: addressOf(server), log() {} })).listen(0)
  // close alone waits for open connections to end.
  return () => links.close().closeAllConnections()
})

onPath('/link/scheme', async ({ data }) => {
  const answer = await fetch(addressOf(links), {
    method: 'POST',
    headers: { origin: 'app' },
    body: JSON.stringify(data),
  })
  return answer.json()
})
