/*
 * Serves the sandbox's back ends and an app on one port. `startSandbox` opens the port, then
 * starts the app, and its request handler hands a request either to `answer` or to the app's own
 * listener. `answer` reads the request into a `Call`, looks up the `Rule` for its path, and from
 * that delays, breaks off or sends what `contentOf` finds. Paths under `/sandbox` go to `control`
 * instead and follow no rule.
 */
import { createServer, type IncomingMessage, type Server, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { setTimeout as pause } from 'node:timers/promises'
import { builtApp } from './builtApp'
import { control, note, postpone, ruleFor, type Rule } from './control'
import { withGaps, withNumbers } from './gaps'
import { answerOf, type Call, type Content, folderOf, isEndpoint, json, readJson, services } from './kit'
import { encodingFor, pack } from './packing'

type Listener = (request: IncomingMessage, response: ServerResponse) => unknown

interface App {
  serve: Listener
  close?: () => unknown
}

/**
 * Ways to get an app by name. A name that isn't a key here is taken as the folder of a build, see
 * `builtIn`.
 */
const apps: Record<string, (server: Server) => Promise<App>> = {
  async dev(server) {
    const { createServer } = await import('vite')
    // Vite's hot reload gets the same HTTP server, so its web socket needs no second port.
    const vite = await createServer({ server: { middlewareMode: true, hmr: { server } } })
    return { serve: vite.middlewares, close: () => vite.close() }
  },
  none: async () => ({ serve: (_, response) => response.writeHead(404).end() }),
}

const builtIn = async (folder: string): Promise<App> => ({
  serve: await builtApp(new URL(`../${folder}/`, import.meta.url)),
})

/**
 * Turns a body into an object; an empty one gives `{}`. A form is parsed through a `Response`,
 * which needs the content type because a multipart boundary stands in it. Of form fields with the
 * same name, the last one stays.
 */
async function bodyOf(request: IncomingMessage, origin: string): Promise<object> {
  const body = await buffer(request)
  if (!body.length) return {}
  const type = request.headers['content-type'] ?? ''
  const sent = new Response(body, { headers: { 'content-type': type } })
  return type.includes('form') ? Object.fromEntries(await sent.formData()) : readJson(await sent.text(), origin)
}

async function read(request: IncomingMessage): Promise<Call> {
  const { method = 'GET', headers } = request
  // A web server in front of the sandbox may speak HTTPS with the phones.
  const origin = `${headers['x-forwarded-proto'] ?? 'http'}://${headers.host}`
  const { pathname: path, searchParams } = new URL(request.url!, origin)
  // Where the query and the body share a name, the body wins.
  const data = { ...Object.fromEntries(searchParams), ...(await bodyOf(request, origin)) }
  return { path, method, headers, origin, data }
}

/**
 * Without a result, `answer` sends a 404. For a file, `fail` means just that; an endpoint gets
 * `fail` handed on to `answerOf`. If a rule has both `gaps` and `numbers`, `gaps` wins.
 */
async function contentOf(call: Call, { fail, gaps, numbers }: Rule): Promise<Content | undefined> {
  if (!isEndpoint(call.path)) return fail ? undefined : folderOf(call.path)?.(call)
  const answer = await answerOf(call, fail)
  return json(gaps ? withGaps(answer) : numbers ? withNumbers(answer) : answer, call.origin)
}

/** Begins an answer before it breaks the connection: otherwise, browsers would send the request again. */
function breakOff(request: IncomingMessage, response: ServerResponse) {
  // Promises one byte that never comes, so the client sees a broken transfer. The answer to a HEAD
  // request has no body and would count as complete with its headers, so there the socket just
  // closes.
  if (request.method !== 'HEAD') response.writeHead(200, { 'content-length': 1 }).flushHeaders()
  request.socket.destroySoon()
}

async function answer(request: IncomingMessage, response: ServerResponse) {
  response.setHeader('access-control-allow-origin', '*')
  response.setHeader('access-control-allow-headers', request.headers['access-control-request-headers'] ?? '*')
  // Preflights end here, before the call is read or noted.
  if (request.method === 'OPTIONS') return response.writeHead(204).end()

  const call = await read(request)
  const forPeople = call.path.startsWith('/sandbox')
  const rule: Rule = forPeople ? {} : ruleFor(call.path)
  const { status = 200, delay, drop, lose, late } = rule
  if (isEndpoint(call.path)) note(call)

  if (late) {
    // The client loses its connection now, while the work is handed over as a function to run
    // afterwards.
    postpone(() => contentOf(call, rule))
    return breakOff(request, response)
  }
  // `drop` breaks off without doing the work. `lose` does the work first, so the state may have
  // changed although the client gets no answer.
  const content = await (forPeople ? control(call) : drop ? undefined : contentOf(call, rule))
  if (delay) await pause(delay)
  if (drop || lose) return breakOff(request, response)
  if (!content) return response.writeHead(404).end()
  if (content.location) return response.writeHead(302, { location: content.location }).end()
  const encoding = /text|json|svg/.test(content.type) ? encodingFor(request.headers, 'gzip') : undefined
  response.writeHead(status, {
    'content-type': content.type,
    'cache-control': content.lasting ? 'public, max-age=31536000' : 'no-cache',
    ...(encoding && { 'content-encoding': encoding }),
  })
  response.end(encoding ? await pack[encoding](content.body) : content.body)
}

const isOurs = (path: string) => isEndpoint(path) || folderOf(path) !== undefined || path.startsWith('/sandbox')

/**
 * Starts the back ends, and the app with them, on one port. The back ends of one process share their state.
 * `app` is "dev", "none" or the folder of a build. `compress` is for slow networks: it takes the processor long.
 */
export async function startSandbox({ port = 0, app = 'none', compress = false } = {}) {
  const server = createServer()
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, resolve))
  // Not awaited yet, so that the request handler below is in place while the app still starts.
  const starting = apps[app]?.(server) ?? builtIn(app)

  // Requests that come before the app has started wait for it.
  server.on('request', async (request, response) => {
    const path = request.url!.split('?')[0]!
    // Without this header `encodingFor` has nothing to choose from. The app's listener gets the
    // same request, so this holds for its files too.
    if (!compress) delete request.headers['accept-encoding']
    try {
      const { serve } = await starting
      await (isOurs(path) ? answer : serve)(request, response)
    } catch (error) {
      console.error(`${request.method} ${path}`, error)
      // Once headers are out, a new status would throw, so then the answer just ends.
      if (!response.headersSent) response.writeHead(500)
      response.end((error as Error).message)
    }
  })
  const { close: closeApp } = await starting
  const closers = services.map(serve => serve(server))

  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    async close() {
      await Promise.all([closeApp, ...closers].map(end => end?.()))
      // `server.close` calls back only when no connection is left, and a kept-alive one could hold
      // it up.
      server.closeAllConnections()
      await new Promise(resolve => server.close(resolve))
    },
  }
}
