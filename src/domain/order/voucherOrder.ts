/*
 * Maps a voucher order of the back end to what pages show, falling back from one record field to
 * another where names differ.
 */
import { pointsName } from '@/domain/configuration'
import type { VoucherOrderRecord } from '@/types'
import { pictureUrl } from '@/utils/pictures'
import { num } from '@/utils/values'

const REFUNDED = 5

/** An order of vouchers as pages use it. */
export function readVoucherOrder(record: VoucherOrderRecord) {
  // NaN equals no number, so a record without a usable status isn't taken for a refunded one and
  // shows its payTime.
  const state = num(record.payStatus, num(record.status, NaN))
  const { payTime = '', refundTime } = record
  const points = num(record.pointsPrice)
  const amount = record.totalMoney ?? record.payAmount ?? record.cashPrice ?? 0
  return {
    orderNo: record.orderNo || record.orderno,
    state,
    time: (state === REFUNDED && refundTime) || payTime,
    name: record.giftCardName || record.name || '提货券',
    picture: pictureUrl(record.imageUrl, 'giftCard/cardMallTitleBg.png'),
    count: num(record.buyCount, num(record.count, 1)),
    price: [points && `${points}${pointsName()}`, (!points || num(amount)) && `￥${amount}`].filter(Boolean).join('+'),
  }
}
