import { onBeforeUnmount } from 'vue'

/**
 * These pages lie in a web view of another shell, or in a frame: what they need they ask of that host by messages, and
 * it answers by calling functions of their window.
 */
interface Bridge {
  postMessage: (message: { data: object }) => void
}

const POLL = 500

/** The shell's own bridge, or the window around the frame, if it is from the same host. */
const bridge = (): Bridge =>
  (window as { webViewBridge?: Bridge }).webViewBridge ?? {
    postMessage: message => parent !== window && parent.postMessage(message, location.origin),
  }

export const post = (getType: string, fields: object = {}): void =>
  bridge().postMessage({ data: { getType, ...JSON.parse(JSON.stringify(fields)) } })

/** Puts functions on the window for the host to call. */
export const offer = (functions: Record<string, (argument: never) => void>): void =>
  void Object.assign(window, functions)

/** Asks for the configuration until the host has given one. */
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
        // What can't be told stays in the console.
      }
    }
  }
}
