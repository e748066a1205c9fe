import { onBeforeUnmount } from 'vue'

/**
 * The maps run inside another app, their host: in its web view, or in a frame. They send messages to the host, and the
 * host answers by calling functions on their window.
 */
interface Bridge {
  postMessage: (message: { data: object }) => void
}

const POLL = 500

/** The bridge that the host's web view offers, or else the window around the frame, if it has the same origin. */
const bridge = (): Bridge =>
  (window as { webViewBridge?: Bridge }).webViewBridge ?? {
    postMessage: message => parent !== window && parent.postMessage(message, location.origin),
  }

export const post = (getType: string, fields: object = {}): void =>
  bridge().postMessage({ data: { getType, ...JSON.parse(JSON.stringify(fields)) } })

/** Puts functions on the window for the host to call. */
export const offer = (functions: Record<string, (argument: never) => void>): void =>
  void Object.assign(window, functions)

/** Asks the host for the configuration again and again, until the returned function is called. */
export function askForConfiguration(): () => void {
  const timer = setInterval(() => post('getAppMapConfig'), POLL)
  const stop = () => clearInterval(timer)
  onBeforeUnmount(stop)
  return stop
}

/** Lets the host read the console, as long as `__MAP_DEBUG__` is set. */
export function relayConsole(): void {
  const host = Object.assign(window, { __MAP_DEBUG__: true })
  const writers: Pick<Console, 'log' | 'error'> = console
  for (const level of ['log', 'error'] as const) {
    const write = writers[level].bind(console)
    writers[level] = (...values: unknown[]) => {
      write(...values)
      if (!host.__MAP_DEBUG__) return
      try {
        post(`console_${level}`, { message: values.map(String).join(' ') })
      } catch {
        // A value that can't be sent stays in the console.
      }
    }
  }
}
