import { ref } from 'vue'
import { failureText, hasCounted, isFormer, isLost, LIMIT, NETWORK_GONE, optional } from '@/utils/failures'
import type { Question } from './dialogs'
import { inTurn } from './inTurn'
import { thisVisit } from './popup'

export interface ToastOptions {
  icon?: 'success' | 'none'
  duration?: number
  /** The page ignores taps as long as the text shows. */
  mask?: boolean
}

/** Fetches the script for toasts, which the start doesn't need. Toasts wait for the script, and then show in order. */
export const loadToasts = inTurn(() => import('./toasts'))

const show = (work: (toasts: Awaited<ReturnType<typeof loadToasts>>) => void) =>
  void loadToasts().then(work, error => console.error(error))

export function toast(text: string | undefined, options: ToastOptions = {}): void {
  if (text) show(toasts => toasts.toast(text, options))
}

/** Resolves when the toast on screen has ended. Wait for this before showing a toast that must not replace it. */
export const textRead = (): Promise<void> => loadToasts().then(toasts => toasts.textRead(), console.error)

/** Tells the member why an action failed: by the back end's text, or else by `otherwise`. */
export function tellFailure(error: unknown, otherwise = isLost(error) ? NETWORK_GONE : '出错了'): void {
  if (!isFormer(error)) toast(failureText(error, otherwise))
}

/** Does some work. If it fails, tells the member why. True also if an earlier request has already done the work. */
export const succeeds = (work: () => Promise<unknown>, otherwise?: string): Promise<boolean> =>
  work().then(
    () => true,
    failure => {
      tellFailure(failure, otherwise)
      return hasCounted(failure)
    },
  )

/** True from `showLoading` to `hideLoading`. If it is false, `hideLoading` needn't fetch the script for toasts. */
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

/** True while a question waits for the member's answer. Meanwhile, buttons don't show that work is under way. */
export const isAsking = ref(false)

/**
 * The questions that wait until the script for dialogs has been fetched. Each function tells whether its question may
 * still show. As long as it may, a further tap doesn't ask the same question again.
 */
const coming = new Map<string | undefined, () => boolean>()

/** Fetches the dialogs for a question. Gives false if the question must not show, and undefined if the fetch fails. */
async function dialogsFor(question: string | undefined, mayShow: () => boolean) {
  if (coming.get(question)?.()) return false
  coming.set(question, mayShow)
  const dialogs = await optional(loadDialogs(), LIMIT)
  coming.delete(question)
  return mayShow() && dialogs
}

/**
 * Asks the member a question on the page in view. After an `await`, the member may be on another page: so hand over the
 * `pass` that was taken at the tap (`takePass`). Once the pass has expired, the question doesn't show, and the answer
 * is false. If the app's own dialog can't be fetched, the browser's dialog shows instead.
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
