import { closeToast, showToast } from 'vant'
import 'vant/es/loading/index.css'
import 'vant/es/overlay/style/index'
import 'vant/es/popup/index.css'
import 'vant/es/toast/index.css'
import { watch } from 'vue'
import type { ToastOptions } from './feedback'
import { inForeground } from './foreground'

const tick = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="36" height="36" viewBox="0 0 24 24"><path fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round" stroke-width="2" d="m5 12 5 5L20 7"/></svg>',
)}`

/** Lets screen readers speak a toast. By default, vant makes it a dialog that can take the focus. */
const spoken = (role: 'alert' | 'status') => ({ role, tabindex: undefined })

let loading = false
/**
 * Changes between 0 and 1 with each toast, and is added to its duration. If the same text came twice with the same
 * duration, vant wouldn't restart the time.
 */
let turn = 0
let readAt = 0

/** Called when the member comes back from another app. Shows the last toast again, if it came meanwhile. */
let missed: (() => void) | undefined
watch(inForeground, isBack => isBack && missed?.())

export function toast(message: string, options: ToastOptions): void {
  const { icon, duration = 2000, mask = false } = options
  missed = inForeground.value ? undefined : () => toast(message, options)
  loading = false
  const sign = icon === 'success' ? { type: icon, icon: tick } : { type: 'text' as const }
  turn = 1 - turn
  readAt = Date.now() + duration
  showToast({ ...spoken('alert'), ...sign, message, duration: duration + turn, forbidClick: mask })
}

/** Resolves when the last toast's time is over. Browsers may take a very negative delay for a long one. */
export const textRead = () => new Promise<void>(resolve => setTimeout(resolve, Math.max(0, readAt - Date.now())))

export function showLoading(message: string, mask: boolean): void {
  loading = true
  missed = undefined
  showToast({ ...spoken('status'), message, type: 'loading', duration: 0, forbidClick: mask })
}

/** Closes the loading indicator, but not a toast that has taken its place. */
export function hideLoading(): void {
  if (loading) closeToast()
  loading = false
}
