import { sendMsmApi } from '@/api/lzApi'
import { getStorage, setStorage } from '@/platform/storage'
import { onReady } from '@/runtime'
import type { Numeric } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { num } from '@/utils/values'

const PAUSE = 60_000
const LAST_REQUEST = 'getUserPhoneLoginCode'

/** Has SMS codes sent, one a minute. What is `remembered` goes on counting when a page is opened again. */
export function useCodeRequest({ remembered = false } = {}) {
  const { left, start } = useCountdown()
  if (remembered) onReady(() => start((getStorage<number>(LAST_REQUEST) ?? 0) + PAUSE))

  /** Rejects with the refusal, which may say how long to wait for the next try. */
  async function requestCode(phone: string): Promise<void> {
    const now = Date.now()
    if (remembered) setStorage(LAST_REQUEST, now)
    start(now + PAUSE)
    try {
      await sendMsmApi({ phone })
    } catch (refusal) {
      start(Date.now() + 1000 * num((refusal as { times?: Numeric }).times))
      throw refusal
    }
  }

  return { left, requestCode }
}
