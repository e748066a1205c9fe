import { ActionSheet, Dialog } from 'vant'
import 'vant/es/action-sheet/style/index'
import 'vant/es/dialog/style/index'
import { showPopup } from './popup'

export interface Question {
  title?: string
  text?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
  /** A tap beside the dialog leaves it. */
  dismissible?: boolean
}

export async function confirm(question: Question): Promise<boolean> {
  const { title, text, confirmText = '确定', cancelText = '取消', showCancel = true, dismissible = false } = question
  const confirmed = await showPopup<boolean>(Dialog, answer => ({
    title,
    message: text,
    confirmButtonText: confirmText,
    cancelButtonText: cancelText,
    showCancelButton: showCancel,
    closeOnClickOverlay: dismissible,
    onConfirm: () => answer(true),
  }))
  return confirmed ?? false
}

export const actionSheet = (items: string[], title?: string): Promise<number | undefined> =>
  showPopup<number>(ActionSheet, answer => ({
    description: title,
    actions: items.map(name => ({ name })),
    cancelText: '取消',
    onSelect: (_: unknown, index: number) => answer(index),
  }))
