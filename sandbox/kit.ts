import type { IncomingHttpHeaders, Server } from 'node:http'

export interface Call {
  path: string
  method: string
  headers: IncomingHttpHeaders
  /** The query and the body together; an uploaded file is a `File`. */
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  data: Record<string, any>
  /** The address at which the caller reached the sandbox. */
  origin: string
}

/** Gives the `data` of the answer; `answer()` gives more than that, a thrown `Refusal` a failed one. */
export type Handler = (call: Call) => unknown

export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number | string = 500,
    readonly extra: object = {},
  ) {
    super(message)
  }
}

class Answer {
  constructor(readonly body: object) {}
}
/** An answer of the app's back ends that has more fields than `data`, or others. */
export const answer = (fields: object) => new Answer({ success: true, code: 200, msg: '操作成功', ...fields })

type Form = { good: (data: unknown) => unknown; bad: (refusal: Refusal) => unknown }

const appForm: Form = {
  good: data => answer({ data }).body,
  bad: ({ message, code, extra }) => ({ success: false, code, msg: message, ...extra }),
}
const mallForm: Form = {
  good: data => ({ state: 200, msg: '操作成功', data }),
  bad: ({ message, code, extra }) => ({ state: Number(code), msg: message, ...extra }),
}
const plainForm: Form = { good: data => data, bad: ({ message, code }) => ({ code, msg: message }) }

const endpoints = new Map<string, { form: Form; handler: Handler }>()

const backEnd = (base: string, form: Form) => (paths: Record<string, Handler>) => {
  for (const [path, handler] of Object.entries(paths)) endpoints.set(base + path, { form, handler })
}

/** The service-area network. */
export const lz = backEnd('/api/kvh5', appForm)
/** The app's main back end, where most request keys lead. */
export const app = backEnd('/api/applets/do', appForm)
export const base = backEnd('/api/applets', appForm)
export const shop = backEnd('/api/store/do/app', appForm)
export const mall = backEnd('/', mallForm)
/** Services with a form of their own: what the handler gives is the answer. */
export const plain = backEnd('', plainForm)

export const isEndpoint = (path: string) => endpoints.has(path) || /^\/(api|v3|wechat)\//.test(path)

const missing: Handler = ({ method, path }) => {
  console.warn(`The sandbox has no answer for ${method} ${path}`)
  throw new Refusal('接口不存在', 404)
}

/** What an endpoint answers; a `refusal` takes its place. */
export async function answerOf(call: Call, refusal?: Refusal): Promise<unknown> {
  const form = call.path.startsWith('/v3/') ? mallForm : appForm
  const endpoint = endpoints.get(call.path) ?? { form, handler: missing }
  try {
    if (refusal) throw refusal
    const data = await endpoint.handler(call)
    return data instanceof Answer ? data.body : endpoint.form.good(data)
  } catch (error) {
    if (error instanceof Refusal) return endpoint.form.bad(error)
    throw error
  }
}

/** A picture, a page or a file. */
export interface Content {
  type: string
  body: string | Uint8Array
  /** Never changes under its address, so that a browser may keep it. */
  lasting?: boolean
}

/** Addresses of the sandbox's own pictures and files leave it with its origin. */
export const json = (body: unknown, origin: string): Content => ({
  type: 'application/json; charset=utf-8',
  body: JSON.stringify(body ?? null).replace(/(?<=[",])(?=\/(pictures|storage)\/)/g, origin),
})

export const svg = (body: string): Content => ({ type: 'image/svg+xml', body, lasting: true })

type Folder = (name: string, call: Call) => Content | undefined | Promise<Content | undefined>

const folders = new Map<string, Folder>()

/** Answers every address that begins with `prefix` with a document; `name` is the rest of the address. */
export const folder = (prefix: string, read: Folder) => void folders.set(prefix, read)

export function folderOf(path: string): ((call: Call) => ReturnType<Folder>) | undefined {
  const [prefix, read] = [...folders].find(([start]) => path.startsWith(start)) ?? []
  return prefix && read ? call => read(decodeURIComponent(path.slice(prefix.length)), call) : undefined
}

/** The address of a photo-like picture. */
export const picture = (kind: string, name: string | number) => `/pictures/${kind}/${encodeURIComponent(name)}.svg`

type Action = (data: Call['data']) => unknown

export const actions = new Map<string, { title: string; run: Action }>()

/** Something that a test or a person can make happen: POST /sandbox/do `{ action: name, … }`. */
export const action = (name: string, title: string, run: Action) => void actions.set(name, { title, run })

/** What takes connections of its own on the sandbox's server; each gives back how it ends. */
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
