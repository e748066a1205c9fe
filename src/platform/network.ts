import { useEventListener } from '@vueuse/core'

type NetworkType = 'none' | 'wifi' | 'cellular' | 'ethernet' | 'unknown'

/** Not every browser tells more than whether there is a connection. */
const connection = (navigator as { connection?: { type?: string } }).connection

const current = (): NetworkType => {
  if (!navigator.onLine) return 'none'
  const type = connection?.type
  return type === 'wifi' || type === 'cellular' || type === 'ethernet' ? type : 'unknown'
}

export const networkType = async (): Promise<NetworkType> => current()

/** Gives back what ends the listening; in a component it ends by itself. */
export function onNetworkChange(listener: (type: NetworkType) => void): () => void {
  return useEventListener(window, ['online', 'offline'], () => listener(current()))
}

/** Whether a web page can be reached. Other hosts don't tell what they answered, only that they did. */
export async function isReachable(url: string): Promise<boolean> {
  try {
    const { ok, type } = await fetch(url, { method: 'HEAD', mode: 'no-cors', signal: AbortSignal.timeout(20_000) })
    return ok || type === 'opaque'
  } catch {
    return false
  }
}
