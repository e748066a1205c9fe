import { cancelOnce } from '@/domain/pay'
import type { Question } from '@/platform/dialogs'
import { confirm, toast } from '@/platform/feedback'
import { appEvents } from '@/utils/events'
import { failureText, isLost, isUnknown, NETWORK_GONE, orArrived } from '@/utils/failures'

const whyNot = (failure: unknown) =>
  isUnknown(failure)
    ? failureText(failure)
    : `取消订单失败：${failureText(failure, isLost(failure) ? NETWORK_GONE : '系统错误')}`

/** The buttons of a question whether to cancel an order. 取消 ("cancel") alone could mean both yes and no. */
export const cancelButtons = { confirmText: '确定取消', cancelText: '我再想想' }

interface Cancellation<Answer = unknown> {
  orderno: string
  send: () => Promise<Answer>
  /** Looks whether the order is cancelled by now. Gives nothing if the back end doesn't say. */
  isCancelled: () => Promise<boolean | undefined>
}

/** If the request fails, looks whether the order is cancelled all the same. Gives the answer, if one has come. */
export const carryOutCancellation = <Answer>({
  orderno,
  send,
  isCancelled,
}: Cancellation<Answer>): Promise<Answer | undefined> => cancelOnce(orderno, () => orArrived(send(), isCancelled))

export interface Wording {
  question?: Question
  done?: string
  /** The text for the member when the cancellation has failed. */
  failed?: (failure: unknown) => string
}

/** Asks the member, cancels the order and tells them the outcome. Lists of orders reload even after a failure. */
export const confirmCancel = (
  cancellation: Cancellation,
  { question = { title: '提示', text: '确定要取消订单吗？' }, done = '取消订单成功', failed = whyNot }: Wording = {},
): Promise<boolean> =>
  confirm({
    ...cancelButtons,
    ...question,
    async work() {
      await carryOutCancellation(cancellation)
        .catch(failure => Promise.reject({ msg: failed(failure) }))
        .finally(() => appEvents.emit('getOrderList'))
      toast(done, { icon: 'success' })
    },
  })
