import { findMyGiftRecordPageApi, giftUserGiftCardApi } from '@/api/lzApi'
import type { GiftCard } from '@/domain/giftCard'
import { recordedPayments } from '@/domain/pay'
import { takePass } from '@/runtime'
import type { GiftRecipient } from '@/types'
import { num, textOf, toldList } from '@/utils/values'

const [REFUSED, TAKEN_BACK] = [3, 4]

/**
 * Sends money from a gift card to another member. Gives `paid` if the gift has arrived, `earlier` if an earlier gift to
 * this member turns out to have arrived, and `declined` if the giver has left or doesn't want to send a second gift.
 */
export function give(card: GiftCard, { id: toUserId, phone }: GiftRecipient, amount: number, remark: string) {
  const { pay } = recordedPayments({
    kind: 'gift',
    thing: [card.number, phone].join(),
    name: '上一次赠送',
    again: '再次赠送将另行扣款',
    told: '上一次赠送已成功',
    async numbers() {
      const { data } = await findMyGiftRecordPageApi({ page: 1, limit: 50 })
      return toldList(data?.records)?.flatMap(({ id, giftCardNo, toUserPhone, giftStatus }) => {
        const isSame = giftCardNo === card.number && textOf(toUserPhone) === textOf(phone)
        return isSame && ![REFUSED, TAKEN_BACK].includes(num(giftStatus)) ? [id] : []
      })
    },
  })
  const giftAmount = card.isWhole ? undefined : amount
  const send = () => giftUserGiftCardApi({ userGiftCardId: card.id, toUserId, remark, giftAmount })
  return pay(send, takePass())
}
