import { useEventListener } from '@vueuse/core'

type NetworkType = 'none' | 'wifi' | 'cellular' | 'ethernet' | 'unknown'

/** Tells the type of the connection, such as Wi-Fi. Browsers without it only tell whether the phone is online. */
const connection = (navigator as { connection?: { type?: string } }).connection

const current = (): NetworkType => {
  if (!navigator.onLine) return 'none'
  const type = connection?.type
  return type === 'wifi' || type === 'cellular' || type === 'ethernet' ? type : 'unknown'
}

export const networkType = async (): Promise<NetworkType> => current()

/** Listens until the returned function is called or, in a component, until the component is removed. */
export function onNetworkChange(listener: (type: NetworkType) => void): () => void {
  return useEventListener(window, ['online', 'offline'], () => listener(current()))
}

/** True when a web page can be reached. Browsers hide the answers of other hosts, so any answer from them will do. */
export async function isReachable(url: string): Promise<boolean> {
  try {
    const { ok, type } = await fetch(url, { method: 'HEAD', mode: 'no-cors', signal: AbortSignal.timeout(20_000) })
    return ok || type === 'opaque'
  } catch {
    return false
  }
}
