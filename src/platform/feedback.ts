import { ref } from 'vue'
import { failureText, hasCounted, isFormer, isLost, LIMIT, NETWORK_GONE, optional } from '@/utils/failures'
import type { Question } from './dialogs'
import { inTurn } from './inTurn'
import { thisVisit } from './popup'

export interface ToastOptions {
  icon?: 'success' | 'none'
  duration?: number
  /** Keeps taps from the page as long as the text shows. */
  mask?: boolean
}

/** Not needed to start, so that it is fetched afterwards; what is asked of it happens in its order. */
export const loadToasts = inTurn(() => import('./toasts'))

const show = (work: (toasts: Awaited<ReturnType<typeof loadToasts>>) => void) =>
  void loadToasts().then(work, error => console.error(error))

export function toast(text: string | undefined, options: ToastOptions = {}): void {
  if (text) show(toasts => toasts.toast(text, options))
}

/** For what must not take the place of the text that shows now, such as the good outcome of an action. */
export const textRead = (): Promise<void> => loadToasts().then(toasts => toasts.textRead(), console.error)

/** Says why an action failed: what the back end says, or else what is given, or that the network is gone. */
export function tellFailure(error: unknown, otherwise = isLost(error) ? NETWORK_GONE : '出错了'): void {
  if (!isFormer(error)) toast(failureText(error, otherwise))
}

/** Whether a piece of work comes to its end, be it by an earlier try; says why when it doesn't. */
export const succeeds = (work: () => Promise<unknown>, otherwise?: string): Promise<boolean> =>
  work().then(
    () => true,
    failure => {
      tellFailure(failure, otherwise)
      return hasCounted(failure)
    },
  )

/** Whether there can be a loading indicator to take away. */
let loads = false

export function showLoading(text = '加载中...', mask = false): void {
  loads = true
  show(toasts => toasts.showLoading(text, mask))
}

export function hideLoading(): void {
  if (loads) show(toasts => toasts.hideLoading())
  loads = false
}

export const loadDialogs = inTurn(() => import('./dialogs'))

/** Whether a question waits for its answer. Until then what it is about hasn't begun. */
export const isAsking = ref(false)

/** The questions whose dialog is still on its way, and whether it may show: then a further tap doesn't ask them again. */
const coming = new Map<string | undefined, () => boolean>()

/** Fetches the dialogs for a question. False when it isn't to show, and nothing when they can't be had. */
async function dialogsFor(question: string | undefined, mayShow: () => boolean) {
  if (coming.get(question)?.()) return false
  coming.set(question, mayShow)
  const dialogs = await optional(loadDialogs(), LIMIT)
  coming.delete(question)
  return mayShow() && dialogs
}

/**
 * Asks on the page that is in view now. After a wait that may be another one: then the question needs the `pass` that was
 * taken at the tap, and counts as declined once that has expired. Without a connection the app's own dialog may be out of
 * reach; the browser's asks then.
 */
export async function confirm(question: Question, pass = thisVisit()): Promise<boolean> {
  const dialogs = await dialogsFor(question.text, () => question.stays || pass())
  if (dialogs === false) return false
  if (dialogs) return dialogs.confirm(question)
  const confirmed = window.confirm([question.title, question.text].filter(Boolean).join('\n'))
  return confirmed && (!question.work || succeeds(() => question.work!(() => true)))
}

/** Gives the index of the chosen item; nothing when the member chooses none. */
export async function actionSheet(items: string[], title?: string): Promise<number | undefined> {
  const dialogs = await dialogsFor(items.join(), thisVisit())
  if (dialogs) return dialogs.actionSheet(items, title)
  if (dialogs === undefined) toast(NETWORK_GONE)
  return undefined
}
