import { closeToast, showToast } from 'vant'
import 'vant/es/toast/style/index'
import type { ToastOptions } from './feedback'

let loading = false

export function toast(message: string, { icon, duration = 2000, mask = false }: ToastOptions): void {
  loading = false
  showToast({ message, type: icon === 'success' ? 'success' : 'text', duration, forbidClick: mask })
}

export function showLoading(message: string, mask: boolean): void {
  loading = true
  showToast({ message, type: 'loading', duration: 0, forbidClick: mask })
}

/** Leaves a toast alone that has taken the place of the loading indicator. */
export function hideLoading(): void {
  if (loading) closeToast()
  loading = false
}
