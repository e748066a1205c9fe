import { findMyGiftRecordPageApi, giftUserGiftCardApi } from '@/api/lzApi'
import { openPayments } from '@/domain/pay'
import { appEvents } from '@/utils/events'
import { failureText } from '@/utils/failures'
import { listOf } from '@/utils/values'

const newestGifts = async () => {
  const { data } = await findMyGiftRecordPageApi({ page: 1, limit: 10 })
  return listOf(data?.records).map(({ id }) => id)
}

/** Gifts whose outcome nobody knows, with the ones there were before: what is new in the records tells of them. */
const gifts = openPayments<{ gift: string; before: Awaited<ReturnType<typeof newestGifts>> }>('gift', '赠送')

/** Gives money from a card to another member, and never twice for want of an answer. Tells what has been given. */
export async function give(wanted: object): Promise<string> {
  const before = await newestGifts()
  const gift = JSON.stringify(wanted)
  for (const last of gifts.all()) {
    gifts.end(last.id)
    if (before.every(id => last.before.includes(id))) continue
    if (last.gift === gift) return '上一次赠送已成功'
    throw { msg: '上一次赠送已成功，请核对后再赠送' }
  }
  const current = gifts.keep({ gift, before })
  try {
    await giftUserGiftCardApi(wanted)
  } catch (failure) {
    const isRefused = !!failureText(failure)
    if (isRefused) gifts.end(current)
    // Also after a refusal: what the card holds may no longer be so.
    appEvents.emit('giftCardGiftSuccess')
    if (isRefused || (await newestGifts()).every(id => before.includes(id))) throw failure
  }
  gifts.end(current)
  return '赠送成功'
}
