import { pageUrl } from '@/runtime/url'
import { type Call, type Content, folderOf, json, Refusal, resetState } from './kit'

type Action = (data: Call['data']) => unknown

const actions = new Map<string, Action>()
/** The buttons and links of /sandbox, by their heading. */
const offers: Record<string, string[]> = {}

const offer = (heading: string, element: string) => void (offers[heading] ??= []).push(element)

/**
 * Adds a button to the page /sandbox, which calls `run`. Tests call it by POST /sandbox/do `{ action: name, … }`. If it
 * returns an address, the page shows that as a link.
 */
export function action(heading: string, name: string, title: string, run: Action) {
  if (actions.has(name)) throw new Error(`There are two actions "${name}"`)
  actions.set(name, run)
  offer(heading, `<button data-do='do {"action":"${name}"}'>${title}</button>`)
}

/** Adds a link to the page /sandbox, for a place that no tap in the app leads to. */
export const link = (heading: string, title: string, address: string) =>
  offer(heading, `<a href="${address}">${title}</a>`)

/** The address of a page of the app, for a `link` or for an `action` to return. */
export const appPage: typeof pageUrl = (...page) => `/#${pageUrl(...page)}`

/** The address that a phone's camera opens when it scans a printed code for a page of the app. */
export const printedCode: typeof pageUrl = (...page) =>
  appPage('pages/transition/index', {
    q: `https://code.example/${Buffer.from(pageUrl(...page)).toString('base64url')}`,
  })

export interface Rule {
  fail?: Refusal
  gaps?: boolean
  numbers?: boolean
  status?: number
  delay?: number
  /** The request gets lost, and nothing is done. */
  drop?: boolean
  /** The work is done, but its answer gets lost. */
  lose?: boolean
  /** The connection breaks at once, and the work is done later, at POST /sandbox/finish. */
  late?: boolean
  /** For how many requests the rule holds. Without a number, it holds for all. */
  times?: number
}

const rules = new Map<string, Rule>()
const unfinished: (() => Promise<unknown>)[] = []
const requests: object[] = []

/**
 * The rule for a path. Each rule names how its paths end, or "*" for all paths; the longest name that matches decides.
 */
export function ruleFor(path: string): Rule {
  const matching = [...rules.keys()].filter(end => end === '*' || path.endsWith(end))
  const key = matching.sort((a, b) => b.length - a.length)[0]
  const rule = key === undefined ? {} : rules.get(key)!
  if (key !== undefined && rule.times !== undefined && --rule.times <= 0) rules.delete(key)
  return rule
}

/** Keeps the work of a request whose connection has broken, until POST /sandbox/finish. */
export const postpone = (work: () => Promise<unknown>) => void unfinished.push(work)

/** Keeps the last requests to the back ends, which /sandbox/requests lists. */
export function note({ method, path, headers, data }: Call) {
  requests.push({ time: new Date().toISOString(), method, path, headers, data })
  if (requests.length > 500) requests.shift()
}

function setRule({ path, fail, ...rule }: Call['data']) {
  const { msg = '系统繁忙，请稍后再试', code = 500, ...extra } = fail ?? {}
  rules.set(path, { ...rule, fail: fail && new Refusal(msg, code, extra) })
}

const commands: Record<string, (call: Call) => unknown> = {
  control: ({ data }) => setRule(data),
  reset() {
    rules.clear()
    unfinished.length = 0
    requests.length = 0
    resetState()
  },
  async finish() {
    if (!unfinished.length) throw new Refusal('There is nothing to finish.')
    for (const work of unfinished.splice(0)) await work()
  },
  requests: ({ data: { path = '' } }) => requests.filter(request => (request as Call).path.endsWith(path)),
  do({ data: { action, ...data } }) {
    const known = actions.get(action)
    if (!known) throw new Refusal(`There is no action "${action}"; known are ${[...actions.keys()].join(', ')}.`)
    return known(data)
  },
}

const page = () => `<!doctype html>
<html lang="zh">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Sandbox</title>
<style>
  body { font: 16px/1.5 system-ui, sans-serif; max-width: 640px; margin: 0 auto; padding: 24px 16px; color: #333; background: #f6f6f7 }
  h1 { font-size: 22px } h2 { font-size: 15px; color: #888; margin: 28px 0 8px }
  button, h2 ~ a { display: inline-block; font: inherit; color: inherit; text-decoration: none; padding: 10px 16px; margin: 0 8px 8px 0; border: 0; border-radius: 10px; background: #fff; box-shadow: 0 1px 3px #0002 }
  h2 ~ a::after { content: " ›"; color: #ff5034 } button:active, h2 ~ a:active { background: #ffe6df }
  output { position: sticky; bottom: 0; display: block; padding: 12px 0; background: #f6f6f7; word-break: break-all } output:empty { display: none }
  output a[href] { color: #d63a1f }
</style>
<h1>Sandbox</h1>
<h2>Every answer</h2>
<button data-do='control {"path":"*"}'>as usual</button>
<button data-do='control {"path":"*","fail":true}'>fails</button>
<button data-do='control {"path":"*","gaps":true}'>has gaps</button>
<button data-do='control {"path":"*","delay":3000}'>takes 3 s</button>
<button data-do='control {"path":"*","drop":true}'>never comes</button>
<button data-do='control {"path":"*","lose":true}'>never comes, though the work is done</button>
<button data-do='control {"path":"*","late":true}'>never comes, and the work waits</button>
<button data-do='finish {}'>do the work that waits</button>
${Object.entries(offers)
  .map(([heading, elements]) => `<h2>${heading}</h2>\n${elements.join('\n')}`)
  .join('\n')}
<h2>State</h2>
<button data-do="reset {}">Start anew</button>
<a href="/sandbox/requests">The last requests</a>
<output></output>
<script>
  onclick = async ({ target }) => {
    if (!target.dataset.do) return
    const [, command, body] = target.dataset.do.match(/(\\w+) (.*)/)
    const answer = await fetch('/sandbox/' + command, { method: 'POST', headers: { 'content-type': 'application/json' }, body })
    const given = document.createElement('a')
    given.textContent = (await answer.text()).replace(/^"(.*)"$/, '$1')
    if (/^(\\/|https?:)/.test(given.textContent)) given.href = given.textContent
    document.querySelector('output').replaceChildren(target.textContent + ': ', given)
  }
</script>`

export async function control(call: Call): Promise<Content | undefined> {
  const command = commands[call.path.replace(/^\/sandbox\/?/, '')]
  if (command) return json((await command(call)) ?? 'done', call.origin)
  if (call.path === '/sandbox') return { type: 'text/html; charset=utf-8', body: page() }
  return folderOf(call.path)?.(call)
}
