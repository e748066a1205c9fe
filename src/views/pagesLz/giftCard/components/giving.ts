import { findMyGiftRecordPageApi, giftUserGiftCardApi } from '@/api/lzApi'
import { appEvents } from '@/utils/events'
import { failureText } from '@/utils/failures'

const newestGifts = async () => {
  const { data } = await findMyGiftRecordPageApi({ page: 1, limit: 10 })
  return (data?.records ?? []).map(({ id }) => id)
}

/** Gives money from a card to another member, and never twice for want of an answer. */
export function useGiving() {
  /** The gifts there were before one whose outcome isn't known. */
  let before: Awaited<ReturnType<typeof newestGifts>> | undefined

  const isThere = async () => (await newestGifts()).some(id => !before!.includes(id))

  /** Tells what has been given; rejects when nothing has, as far as is known. */
  return async function give(gift: object): Promise<string> {
    if (before && (await isThere())) return '上一次赠送已成功'
    before = await newestGifts()
    try {
      await giftUserGiftCardApi(gift)
    } catch (failure) {
      if (failureText(failure)) {
        before = undefined
        throw failure
      }
      appEvents.emit('giftCardGiftSuccess')
      if (!(await isThere())) throw failure
    }
    return '赠送成功'
  }
}
