import { sendOnce } from '@/api/sendOnce'
import {
  bindGiftCardApi,
  findMyGiftCardPageApi,
  getGiftDetailApi,
  receiveGiftCardApi,
  rejectGiftCardApi,
  revokeGiftCardApi,
} from '@/api/lzApi'
import { confirm, succeeds, toast } from '@/platform/feedback'
import { appEvents } from '@/utils/events'
import { num } from '@/utils/values'
import type { GiftCard } from './issued'

interface Change {
  question: (name?: string) => string
  send: (id: GiftCard['id']) => Promise<unknown>
  /**
   * Gives a number that this change alters. If an answer gets lost, `sendOnce` compares the numbers from before and
   * after, and so knows whether the change was made.
   */
  mark: (id: GiftCard['id']) => Promise<number>
  done: string
  failed: string
}

const giftStatus = async (giftRecordId: GiftCard['id']) =>
  num((await getGiftDetailApi({ giftRecordId })).data?.giftStatus)

const changes = {
  bind: {
    question: () => '是否确认绑定？绑定后不可赠送',
    send: userGiftCardId => bindGiftCardApi({ userGiftCardId }),
    mark: async () => num((await findMyGiftCardPageApi({ page: 1, limit: 1, bindStatus: 2 })).data?.total),
    done: '绑定成功',
    failed: '绑定失败，请重试',
  },
  receive: {
    question: (name = '该提货券') => `确定接收"${name}"吗？`,
    send: giftRecordId => receiveGiftCardApi({ giftRecordId }),
    mark: giftStatus,
    done: '接收成功',
    failed: '接收失败，请重试',
  },
  reject: {
    question: (name = '该提货券') => `确定拒绝"${name}"吗？`,
    send: giftRecordId => rejectGiftCardApi({ giftRecordId }),
    mark: giftStatus,
    done: '已拒绝',
    failed: '操作失败，请重试',
  },
  revoke: {
    question: (name = '提货券') => `确认将${name}撤回？撤回后对方不能使用剩余金额`,
    send: giftRecordId => revokeGiftCardApi({ giftRecordId }),
    mark: giftStatus,
    done: '撤回成功',
    failed: '撤回失败，请重试',
  },
} satisfies Record<string, Change>

/** Asks the member for confirmation, then changes a card or a gift and shows the outcome. Lists of cards load anew. */
export async function confirmChange(change: keyof typeof changes, { id, record }: GiftCard): Promise<boolean> {
  const { question, send, mark, done, failed } = changes[change]
  let isDone = false
  await confirm({
    text: question(record.giftCardName || undefined),
    confirmText: '确认',
    // Never rejects: the dialog would stay open after a failure, although the card may have changed meanwhile.
    async work() {
      isDone = await succeeds(() => sendOnce(() => mark(id))(send, id), failed)
      if (isDone) toast(done, { icon: 'success' })
      // Also after a failure: the change may have taken place although its answer got lost.
      appEvents.emit('giftCardGiftSuccess', id)
    },
  })
  return isDone
}
