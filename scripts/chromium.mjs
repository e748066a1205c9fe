import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const switches = ['--headless', '--no-first-run', '--disable-background-networking', '--force-prefers-reduced-motion']

/**
 * A browser that is asked for no more than it needs to be: a test tool's own instruments slow scripts down,
 * and long ones more than short ones.
 */
export async function launchChromium(path) {
  const profile = mkdtempSync(join(tmpdir(), 'companion-'))
  const asRoot = process.getuid?.() === 0 ? ['--no-sandbox'] : []
  const browser = spawn(path, [...switches, ...asRoot, '--remote-debugging-port=0', `--user-data-dir=${profile}`], {
    stdio: ['ignore', 'ignore', 'pipe'],
  })
  process.on('exit', () => browser.kill())
  const address = await new Promise(resolve => {
    let text = ''
    browser.stderr.on('data', part => {
      text += part
      const found = text.match(/ws:\/\/\S+/)?.[0]
      if (found) resolve(found)
    })
  })
  const socket = new WebSocket(address)
  await new Promise(resolve => socket.addEventListener('open', resolve))

  const waiting = new Map()
  const listeners = new Map()
  let commands = 0
  socket.addEventListener('message', ({ data }) => {
    const { id, result, error, method, params, sessionId } = JSON.parse(data)
    if (id) waiting.get(id)(error ? Promise.reject(new Error(error.message)) : result)
    else listeners.get(sessionId)?.(method, params)
  })
  const send = (method, params = {}, sessionId) =>
    new Promise(resolve => {
      waiting.set(++commands, resolve)
      socket.send(JSON.stringify({ id: commands, method, params, sessionId }))
    })

  return {
    /** A page with a storage of its own; `heard` learns what the browser tells of it. */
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
    async close() {
      const ended = new Promise(resolve => browser.once('exit', resolve))
      browser.kill()
      await ended
      rmSync(profile, { recursive: true, force: true, maxRetries: 5 })
    },
  }
}
