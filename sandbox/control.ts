import { actions, type Call, type Content, json, Refusal, resetState } from './kit'

interface Rule {
  fail?: Refusal
  status?: number
  delay?: number
  drop?: boolean
  times?: number
}

const rules = new Map<string, Rule>()
const requests: object[] = []

/** What was asked for a path: the rule with the longest matching path, "*" standing for every one. */
export function ruleFor(path: string): Rule {
  const matching = [...rules.keys()].filter(end => end === '*' || path.endsWith(end))
  const key = matching.sort((a, b) => b.length - a.length)[0]
  const rule = key === undefined ? {} : rules.get(key)!
  if (key !== undefined && rule.times !== undefined && --rule.times <= 0) rules.delete(key)
  return rule
}

/** Keeps the last requests to the back ends for those who want to know what the app has sent. */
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
    requests.length = 0
    resetState()
  },
  requests: ({ data: { path = '' } }) => requests.filter(request => (request as Call).path.endsWith(path)),
  do({ data: { action, ...data } }) {
    const known = actions.get(action)
    if (!known) throw new Refusal(`There is no action "${action}"; known are ${[...actions.keys()].join(', ')}.`)
    return known.run(data)
  },
}

const page = () => `<!doctype html>
<html lang="zh">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Sandbox</title>
<style>
  body { font: 16px/1.5 system-ui, sans-serif; max-width: 640px; margin: 0 auto; padding: 24px 16px; color: #333; background: #f6f6f7 }
  h1 { font-size: 22px } h2 { font-size: 15px; color: #888; margin: 28px 0 8px }
  button { font: inherit; padding: 10px 16px; margin: 0 8px 8px 0; border: 0; border-radius: 10px; background: #fff; box-shadow: 0 1px 3px #0002 }
  button:active { background: #ffe6df } output { display: block; white-space: pre-wrap; color: #888; font-size: 13px }
</style>
<h1>Sandbox</h1>
<h2>Every answer</h2>
<button data-do='control {"path":"*"}'>as usual</button>
<button data-do='control {"path":"*","fail":true}'>fails</button>
<button data-do='control {"path":"*","delay":3000}'>takes 3 s</button>
<button data-do='control {"path":"*","drop":true}'>never comes</button>
<h2>Make it happen</h2>
${[...actions].map(([name, { title }]) => `<button data-do='do {"action":"${name}"}'>${title}</button>`).join('\n')}
<h2>State</h2>
<button data-do="reset {}">Start anew</button>
<a href="/sandbox/requests">The last requests</a>
<output></output>
<script>
  onclick = async ({ target }) => {
    if (!target.dataset.do) return
    const [, command, body] = target.dataset.do.match(/(\\w+) (.*)/)
    const answer = await fetch('/sandbox/' + command, { method: 'POST', headers: { 'content-type': 'application/json' }, body })
    document.querySelector('output').textContent = target.textContent + ': ' + (await answer.text())
  }
</script>`

export async function control(call: Call): Promise<Content | undefined> {
  const command = commands[call.path.replace(/^\/sandbox\/?/, '')]
  if (command) return json((await command(call)) ?? 'done', call.origin)
  if (call.path === '/sandbox') return { type: 'text/html; charset=utf-8', body: page() }
}
