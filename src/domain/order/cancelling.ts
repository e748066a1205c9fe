import { countsOnce } from '@/api/countsOnce'
import { cancelOnce } from '@/domain/pay'
import type { Question } from '@/platform/dialogs'
import { confirm, toast } from '@/platform/feedback'
import { appEvents } from '@/utils/events'
import { failureText, isLost, isUnknown, NETWORK_GONE } from '@/utils/failures'

const whyNot = (failure: unknown) =>
  isUnknown(failure)
    ? failureText(failure)
    : `取消订单失败：${failureText(failure, isLost(failure) ? NETWORK_GONE : '系统错误')}`

/** "取消" alone could be the yes as well as the no. */
export const cancelButtons = { confirmText: '确定取消', cancelText: '我再想想' }

interface Cancellation {
  orderno: string
  send: () => Promise<unknown>
  /** Whether the order shows that it is cancelled. What else has changed about it may be a payment. */
  isCancelled: () => Promise<boolean>
}

export interface Wording {
  question?: Question
  done?: string
  /** What there is to say when it has failed. */
  failed?: (failure: unknown) => string
}

/**
 * Cancels an order when the member is sure, and tells what came of it, also when the answer gets lost. Lists of orders load
 * anew after every try.
 */
export function confirmCancel(
  { orderno, send, isCancelled }: Cancellation,
  { question = { title: '提示', text: '确定要取消订单吗？' }, done = '取消订单成功', failed = whyNot }: Wording = {},
): Promise<boolean> {
  const once = countsOnce(async () => Number(await isCancelled()))
  return confirm({
    ...cancelButtons,
    ...question,
    async work() {
      await cancelOnce(orderno, () => once(send, {}))
        .catch(failure => Promise.reject({ msg: failed(failure) }))
        .finally(() => appEvents.emit('getOrderList'))
      toast(done, { icon: 'success' })
    },
  })
}
