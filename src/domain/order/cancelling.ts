import { cancelOnce } from '@/domain/pay'
import type { Question } from '@/platform/dialogs'
import { confirm, toast } from '@/platform/feedback'
import { appEvents } from '@/utils/events'
import { failureText, isLost, isUnknown, NETWORK_GONE, orArrived } from '@/utils/failures'

const whyNot = (failure: unknown) =>
  isUnknown(failure)
    ? failureText(failure)
    : `取消订单失败：${failureText(failure, isLost(failure) ? NETWORK_GONE : '系统错误')}`

/** "取消" alone could be the yes as well as the no. */
export const cancelButtons = { confirmText: '确定取消', cancelText: '我再想想' }

interface Cancellation<Answer = unknown> {
  orderno: string
  send: () => Promise<Answer>
  /** Whether the order shows that it is cancelled, as far as it shows anything. */
  isCancelled: () => Promise<boolean | undefined>
}

/** Cancels an order, and looks what has come of it when that fails. Gives the answer, if there is one. */
export const carryOutCancellation = <Answer>({
  orderno,
  send,
  isCancelled,
}: Cancellation<Answer>): Promise<Answer | undefined> => cancelOnce(orderno, () => orArrived(send(), isCancelled))

export interface Wording {
  question?: Question
  done?: string
  /** What there is to say when it has failed. */
  failed?: (failure: unknown) => string
}

/** Cancels an order when the member is sure, and tells what came of it. Lists of orders load anew after every try. */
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
