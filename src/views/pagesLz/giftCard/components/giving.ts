import { findMyGiftRecordPageApi, giftUserGiftCardApi } from '@/api/lzApi'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { onUnload, stack } from '@/runtime'
import { appEvents } from '@/utils/events'
import { failureText } from '@/utils/failures'
import { listOf } from '@/utils/values'

const KEY = 'openGift'

const newestGifts = async () => {
  const { data } = await findMyGiftRecordPageApi({ page: 1, limit: 10 })
  return listOf(data?.records).map(({ id }) => id)
}

type Gifts = Awaited<ReturnType<typeof newestGifts>>

/** Gives money from a card to another member, and never twice for want of an answer. */
export function useGiving() {
  if (stack.length > 1) removeStorage(KEY)
  /** The gifts there were before one whose outcome isn't known, also when the app has started anew on this page. */
  let before = getStorage<Gifts>(KEY)

  const forget = () => {
    before = undefined
    removeStorage(KEY)
  }
  onUnload(forget)

  const isThere = async () => (await newestGifts()).some(id => !before!.includes(id))

  /** Tells what has been given; rejects when nothing has, as far as is known. */
  return async function give(gift: object): Promise<string> {
    if (before && (await isThere())) return '上一次赠送已成功'
    before = await newestGifts()
    setStorage(KEY, before)
    try {
      await giftUserGiftCardApi(gift)
    } catch (failure) {
      if (failureText(failure)) {
        forget()
        throw failure
      }
      appEvents.emit('giftCardGiftSuccess')
      if (!(await isThere())) throw failure
    }
    return '赠送成功'
  }
}
