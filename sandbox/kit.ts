import type { IncomingHttpHeaders, Server } from 'node:http'
import type { Sent } from '@/types'
import type { Exactly, Keys } from './exactly'

export interface Call<Name extends string = string> {
  path: string
  method: string
  headers: IncomingHttpHeaders
  /** The query and the body together; an uploaded file is a `File`. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  data: Partial<Record<Name, any>>
  /** The address at which the caller reached the sandbox. */
  origin: string
}

/** Handlers throw it to refuse a request. The endpoint then answers with its message, code and further fields. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number | string = 500,
    readonly extra: object = {},
  ) {
    super(message)
  }
}

class Answer<Fields> {
  constructor(readonly fields: Fields) {}
}
/** Handlers return it if the answer has other fields than `data`. */
export const answer = <Fields extends object>(fields: Fields) => new Answer(fields)

type Handler = (call: Call) => unknown

const handlers = new Map<string, Handler>()

/** Answers a path that has no line in `src/api/`. */
export function onPath(path: string, handler: Handler) {
  if (handlers.has(path)) throw new Error(`${path} is answered twice`)
  handlers.set(path, handler)
}

interface Endpoint<Body, Request> {
  (data?: Request, ...more: never[]): Promise<Body>
  readonly path: string
}

/** The names of a request's fields, or any if the endpoint doesn't tell them. */
type NamesOf<Request> = [Keys<Request>] extends [never] ? string : Keys<Request> & string

type Body = { data?: unknown }
type Fitting<Type extends Body, Given> =
  Given extends Answer<infer Fields> ? Answer<Exactly<Sent<Type>, Fields>> : Exactly<Sent<Type['data']>, Given>

/** Answers an endpoint of the app's with the `data` that its type asks for, or with an `answer()`. */
export function on<Type extends Body, Request, Given>(
  { path }: Endpoint<Type, Request>,
  handler: (call: Call<NamesOf<Request>>) => Given & Fitting<Type, Given>,
) {
  onPath(path, handler)
}

interface Form {
  good: (fields: { data?: unknown }) => unknown
  bad: (refusal: Refusal) => unknown
}
const appForm: Form = {
  good: fields => ({ success: true, code: 200, msg: '操作成功', ...fields }),
  bad: ({ message, code, extra }) => ({ success: false, code, msg: message, ...extra }),
}
const mallForm: Form = {
  good: fields => ({ state: 200, msg: '操作成功', ...fields }),
  bad: ({ message, code, extra }) => ({ state: Number(code), msg: message, ...extra }),
}
const plainForm: Form = { good: ({ data }) => data, bad: ({ message, code }) => ({ code, msg: message }) }

function formOf(path: string): Form {
  if (/^\/v\d\//.test(path)) return mallForm
  return /^\/(api|wechat)\//.test(path) ? appForm : plainForm
}

export const isEndpoint = (path: string) => handlers.has(path) || (formOf(path) !== plainForm && !folderOf(path))

const missing: Handler = ({ method, path }) => {
  console.warn(`The sandbox has no answer for ${method} ${path}`)
  throw new Refusal('接口不存在', 404)
}

/** What an endpoint answers. With a `refusal`, it answers that and does nothing. */
export async function answerOf(call: Call, refusal?: Refusal): Promise<unknown> {
  const { good, bad } = formOf(call.path)
  try {
    if (refusal) throw refusal
    const given = await (handlers.get(call.path) ?? missing)(call)
    return good(given instanceof Answer ? given.fields : { data: given })
  } catch (error) {
    if (error instanceof Refusal) return bad(error)
    throw error
  }
}

/** A picture, a page or a file. */
export interface Content {
  type: string
  body: string | Uint8Array
  /** Never changes under its address, so that a browser may keep it. */
  lasting?: boolean
  /** The address that the browser is sent on to. */
  location?: string
}

/** Puts the sandbox's origin before the addresses of its own pictures and files. */
export const json = (body: unknown, origin: string): Content => ({
  type: 'application/json; charset=utf-8',
  body: JSON.stringify(body ?? null).replace(/(?<=[",])(?=\/(pictures|storage)\/)/g, origin),
})

/** Removes the origin from these addresses again, since another phone may reach the sandbox under another origin. */
export const readJson = (text: string, origin: string) =>
  JSON.parse(text.replaceAll(`${origin}/storage/`, '/storage/').replaceAll(`${origin}/pictures/`, '/pictures/'))

export const svg = (body: string): Content => ({ type: 'image/svg+xml', body, lasting: true })

type Folder = (name: string, call: Call) => Content | undefined | Promise<Content | undefined>

const folders = new Map<string, Folder>()

/** Answers every address that begins with `prefix` with a document; `name` is the rest of the address. */
export const folder = (prefix: string, read: Folder) => void folders.set(prefix, read)

export function folderOf(path: string): ((call: Call) => ReturnType<Folder>) | undefined {
  const [prefix, read] = [...folders].find(([start]) => path.startsWith(start)) ?? []
  return prefix && read ? call => read(decodeURIComponent(path.slice(prefix.length)), call) : undefined
}

/** A text with its special characters escaped for HTML. */
export const escaped = (text: string) => text.replace(/[&<>"']/g, letter => `&#${letter.charCodeAt(0)};`)

/** The address of a picture that the sandbox draws: `kind` says how, `name` what it shows. */
export const picture = (kind: string, name: string | number) => `/pictures/${kind}/${encodeURIComponent(name)}.svg`

/**
 * Called with the sandbox's server once it has started, for example to start the chat. Each returns a function that
 * ends what it has started.
 */
export const services: ((server: Server) => () => unknown)[] = []

const resets: (() => void)[] = []

/** State that a reset of the sandbox makes anew; the object itself stays the same. */
export function state<T extends object>(make: () => T): T {
  const current = make()
  resets.push(() => {
    if (Array.isArray(current)) current.length = 0
    for (const key of Object.keys(current)) delete current[key as keyof T]
    Object.assign(current, make())
  })
  return current
}

/** Runs `work` now and at each reset of the sandbox, in the order of the imports. */
export function atStart(work: () => void) {
  resets.push(work)
  work()
}

export const resetState = () => resets.forEach(reset => reset())

export function page<T>(list: T[], { page = 1, limit = 10 }: { page?: number | string; limit?: number | string }) {
  const [current, size] = [Number(page) || 1, Number(limit) || 10]
  return {
    records: list.slice((current - 1) * size, current * size),
    total: list.length,
    pages: Math.ceil(list.length / size),
    current,
  }
}

/** A page of a list in the form of some endpoints for points and gifts. */
export function contentPage<T>(list: T[], request: Parameters<typeof page>[1]) {
  const { records, pages } = page(list, request)
  return { content: records, totalPages: pages }
}

/** A page of a list in the form that the mall sends. */
export function mallPage<T>(list: T[], { current = 1, pageSize = 10 }: { current?: unknown; pageSize?: unknown }) {
  const [page, size] = [Number(current) || 1, Number(pageSize) || 10]
  return {
    list: list.slice((page - 1) * size, page * size),
    pagination: { current: page, pageSize: size, total: list.length },
  }
}
