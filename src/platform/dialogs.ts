import { ActionSheet, Dialog } from 'vant'
import 'vant/es/overlay/style/index'
import 'vant/es/popup/index.css'
import 'vant/es/loading/index.css'
import 'vant/es/button/index.css'
// These two change the width and corners of the popup, and so must come after its style sheet.
import 'vant/es/action-sheet/index.css'
import 'vant/es/dialog/index.css'
import './dialogs.css'
import { h, shallowRef, watchEffect } from 'vue'
import WarningIcon from '~icons/tabler/alert-circle'
import { isAsking, succeeds } from './feedback'
import { showPopup } from './popup'

export interface Question {
  title?: string
  text?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  /** A tap beside the dialog closes it. */
  dismissible?: boolean
  /** Shows a warning sign, for a question before something is lost for good. */
  warning?: boolean
  /**
   * Runs when the member agrees. The dialog closes when the work has succeeded, and stays open for another try if it
   * fails. If the member closes the dialog during the work, the work goes on, unless it checks `isOpen` itself.
   */
  work?: (isOpen: () => boolean) => Promise<unknown>
  /** The question is about the phone, not about the page in view. It stays open when another page opens behind it. */
  stays?: boolean
}

const warningSign = () =>
  h(WarningIcon, { style: 'margin: 0 auto 12px; color: var(--error-color); font-size: 44px', 'aria-hidden': true })

export async function confirm(question: Question): Promise<boolean> {
  const { title, text, confirmText = '确定', cancelText = '取消', showCancel = true, dismissible = false } = question
  const { warning, work } = question
  let isOpen = true
  /** Set while `work` runs. Resolves to true if the work succeeds. */
  const outcome = shallowRef<Promise<boolean>>()
  const stop = watchEffect(() => (isAsking.value = !outcome.value), { flush: 'sync' })
  const props = (answer: (value?: boolean) => void) => ({
    title,
    'aria-label': title || text,
    'aria-labelledby': undefined,
    message: warning ? () => [warningSign(), text] : text,
    confirmButtonText: confirmText,
    className: warning && 'dialog--warning',
    cancelButtonText: cancelText,
    cancelButtonDisabled: !!outcome.value,
    showCancelButton: showCancel,
    closeOnClickOverlay: dismissible,
    onConfirm: () => work || answer(true),
    beforeClose:
      work &&
      (async (action: 'confirm' | 'cancel') => {
        if (action === 'cancel') return true
        outcome.value = succeeds(() => work(() => isOpen))
        if (await outcome.value) answer(true)
        outcome.value = undefined
        return false
      }),
  })
  const confirmed = await showPopup(Dialog, props, question)
  isOpen = false
  stop()
  isAsking.value = false
  return confirmed ?? outcome.value ?? false
}

export const actionSheet = (items: string[], title?: string): Promise<number | undefined> =>
  showPopup<number>(ActionSheet, answer => ({
    description: title,
    'aria-label': title || '请选择',
    actions: items.map(name => ({ name })),
    cancelText: '取消',
    onSelect: (_: unknown, index: number) => answer(index),
  }))
