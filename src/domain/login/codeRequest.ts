import { ref } from 'vue'
import type { Endpoint } from '@/api/endpoint'
import { sendMsmApi } from '@/api/lzApi'
import { getStorage, removeStorage, setStorage, type StorageKey } from '@/platform/storage'
import { onShow } from '@/runtime'
import type { ApiResponse, Numeric } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { num } from '@/utils/values'

const PAUSE = 60_000

/** The storage key of the phone number that the login form proposes. */
export const LOGIN_PHONE = 'phone'

export interface CodeRequest {
  send?: Endpoint
  /** What the code is for, where the back end wants to know. */
  type?: string
  /** The storage key for the pause between two codes. With it, the pause goes on when the page is opened again. */
  storageKey?: StorageKey
  /** True if the storage holds the time when the pause began. Otherwise it holds the time when the pause ends. */
  keepsStart?: boolean
}

/** For the login and for the reset of a forgotten password: a code for one also starts the pause for the other. */
export const LOGIN_CODE: CodeRequest = { storageKey: 'getUserPhoneLoginCode', keepsStart: true }

/** Requests SMS codes, at most one a minute. */
export function useCodeRequest({ send = sendMsmApi, type, storageKey, keepsStart }: CodeRequest = {}) {
  /** True once the pause after a code has ended on this page. Some pages then offer to send the code "again". */
  const again = ref(false)
  const { left, start, stop } = useCountdown(() => {
    again.value = true
    forget()
  })
  const sinceKept = keepsStart ? PAUSE : 0
  if (storageKey) onShow(() => start((getStorage<number>(storageKey) ?? 0) + sinceKept))

  function forget() {
    if (storageKey) removeStorage(storageKey)
  }

  function pause(ms: number) {
    const end = Date.now() + ms
    if (storageKey) setStorage(storageKey, end - sinceKept)
    start(end)
  }

  /** Requests a code. If the back end refuses, rejects with its answer, which may say how many seconds to wait. */
  async function requestCode(phone?: string): Promise<ApiResponse> {
    pause(PAUSE)
    try {
      return await send({ phone, type })
    } catch (refusal) {
      const seconds = num((refusal as { times?: Numeric }).times)
      if (seconds) {
        pause(1000 * seconds)
      } else {
        stop()
        forget()
      }
      throw refusal
    }
  }

  return { left, again, requestCode }
}
