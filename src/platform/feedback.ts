import { closeToast, showToast } from 'vant'
import 'vant/es/toast/style'
import type { Question } from './dialogs'

export interface ToastOptions {
  icon?: 'success' | 'none'
  duration?: number
  /** Keeps taps from the page as long as the text shows. */
  mask?: boolean
}

let loading = false

export function toast(text: string | undefined, { icon, duration = 2000, mask = false }: ToastOptions = {}): void {
  if (!text) return
  loading = false
  showToast({ message: text, type: icon === 'success' ? 'success' : 'text', duration, forbidClick: mask })
}

export function showLoading(text = '加载中...', mask = false): void {
  loading = true
  showToast({ message: text, type: 'loading', duration: 0, forbidClick: mask })
}

/** Leaves a toast alone that has taken the place of the loading indicator. */
export function hideLoading(): void {
  if (loading) closeToast()
  loading = false
}

/** Without a connection the app's own dialog may be out of reach; the browser's asks then. */
export async function confirm(question: Question): Promise<boolean> {
  const dialogs = await import('./dialogs').catch(() => undefined)
  return dialogs
    ? dialogs.confirm(question)
    : window.confirm([question.title, question.text].filter(Boolean).join('\n'))
}

/** Gives the index of the chosen item; nothing when the member chooses none. */
export const actionSheet = async (items: string[], title?: string): Promise<number | undefined> =>
  (await import('./dialogs')).actionSheet(items, title)
