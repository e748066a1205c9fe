import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const switches = ['--headless', '--no-first-run', '--disable-background-networking', '--force-prefers-reduced-motion']

/**
 * Starts Chromium for measurements, without a test tool: such tools slow scripts down, long ones more than short ones,
 * and so falsify the times.
 */
export function launchChromium(path) {
  const profile = mkdtempSync(join(tmpdir(), 'companion-'))
  const asRoot = process.getuid?.() === 0 ? ['--no-sandbox'] : []
  const browser = spawn(path, [...switches, ...asRoot, '--remote-debugging-pipe', `--user-data-dir=${profile}`], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
  })
  const [, , , commands, answers] = browser.stdio
  const waiting = new Map()
  const listeners = new Map()
  const ended = new Promise(resolve => browser.once('exit', resolve))
  const giveUp = () => waiting.forEach(({ reject }) => reject(new Error('The browser has ended')))
  ended.then(giveUp)
  commands.on('error', giveUp)

  function hear(message) {
    const { id, result, error, method, params, sessionId } = JSON.parse(message)
    if (!id) listeners.get(sessionId)?.(method, params)
    else if (error) waiting.get(id).reject(new Error(error.message))
    else waiting.get(id).resolve(result)
  }
  let rest = ''
  answers.setEncoding('utf8').on('data', text => {
    const messages = (rest + text).split('\0')
    rest = messages.pop()
    messages.forEach(hear)
  })
  let sent = 0
  const send = (method, params = {}, sessionId) =>
    new Promise((resolve, reject) => {
      waiting.set(++sent, { resolve, reject })
      commands.write(`${JSON.stringify({ id: sent, method, params, sessionId })}\0`)
    })

  return {
    /** Opens a page with a storage of its own. `heard` is called for each event of the page. */
    async newPage(heard = () => {}) {
      const { browserContextId } = await send('Target.createBrowserContext')
      const { targetId } = await send('Target.createTarget', { url: 'about:blank', browserContextId })
      const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
      listeners.set(sessionId, heard)
      await send('Browser.grantPermissions', { permissions: ['geolocation'], browserContextId })
      return {
        send: (method, params) => send(method, params, sessionId),
        async evaluate(work, ...values) {
          const expression = `(${work})(...${JSON.stringify(values)})`
          const options = { expression, awaitPromise: true, returnByValue: true }
          const { result, exceptionDetails } = await send('Runtime.evaluate', options, sessionId)
          if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text)
          return result.value
        },
        close: () => send('Target.disposeBrowserContext', { browserContextId }),
      }
    },
    /** Ends the browser by closing the connection. A signal might only end the script that has started the browser. */
    async close() {
      commands.end()
      await ended
      rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
    },
  }
}
