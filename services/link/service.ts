import type { IncomingMessage, RequestListener } from 'node:http'
import { json } from 'node:stream/consumers'
import { linkMaker, type Page, Refusal } from './wechat'

interface Settings {
  /** The secret of each mini program that gets links, by app id. */
  secrets: Record<string, string>
  /** The origins whose pages get links. */
  origins: string[]
  /** WeChat's address. */
  wechat: string
  /**
   * Gets a line for each answer. It contains neither the page's query, which carries a member's token, nor WeChat's
   * text, which may repeat the query.
   */
  log: (line: string) => void
}

const LONGEST = 16_384

async function read(request: IncomingMessage): Promise<Page & { appid?: string }> {
  if (request.method !== 'POST') throw new Refusal(405, '请求有误')
  if (!(Number(request.headers['content-length']) <= LONGEST)) throw new Refusal(413, '请求过长')
  return { ...((await json(request)) as object) }
}

/** Answers `{ openlink }`, a link to the page that is asked for, or `{ errcode, errmsg }` with a failing status. */
export function linkService({ secrets, origins, wechat, log }: Settings): RequestListener {
  const makers = new Map(Object.entries(secrets).map(([id, secret]) => [id, linkMaker(id, secret, wechat)]))

  return async (request, response) => {
    const { origin = '' } = request.headers
    const allowed = origins.includes(origin)
    response.setHeader('vary', 'origin')
    if (allowed) response.setHeader('access-control-allow-origin', origin)
    if (request.method === 'OPTIONS') {
      return response.writeHead(204, { 'access-control-allow-headers': 'content-type' }).end()
    }

    let known = ''
    function answer(status: number, body: { openlink?: string; errcode?: number; errmsg?: string }) {
      log(`${new Date().toISOString()} ${status} ${body.errcode ?? 'ok'} ${origin} ${known}`)
      response.writeHead(status, { 'content-type': 'application/json; charset=utf-8' }).end(JSON.stringify(body))
    }

    try {
      if (!allowed) throw new Refusal(403, '来源不被允许')
      const { appid = '', ...page } = await read(request)
      const makeLink = makers.get(appid)
      if (!makeLink) throw new Refusal(403, '不支持的小程序')
      known = appid
      answer(200, { openlink: await makeLink(page) })
    } catch (error) {
      const { status, errcode, errmsg } = error instanceof Refusal ? error : new Refusal(400, '请求有误')
      answer(status, { errcode, errmsg })
    }
  }
}
