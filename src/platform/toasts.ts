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

/** By itself a toast would be a dialog that takes keys. */
const spoken = (role: 'alert' | 'status') => ({ role, tabindex: undefined })

let loading = false
/** The time of a text that shows again begins anew only when something about it has changed. */
let turn = 0
let readAt = 0

/** What was said last while another app was in front. It shows again once the member is back. */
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

/** Browsers take a time that lies far back for one to come. */
export const textRead = () => new Promise<void>(resolve => setTimeout(resolve, Math.max(0, readAt - Date.now())))

export function showLoading(message: string, mask: boolean): void {
  loading = true
  missed = undefined
  showToast({ ...spoken('status'), message, type: 'loading', duration: 0, forbidClick: mask })
}

/** Leaves a toast alone that has taken the place of the loading indicator. */
export function hideLoading(): void {
  if (loading) closeToast()
  loading = false
}
