import { getCouponWriteOffPageAPI, getOrderWriteOffPageAPI, writeOffCodeAPI } from '@/api/lzApi'
import { paymentMemory } from '@/domain/pay'
import { confirm } from '@/platform/feedback'
import type { ApiResponse, AreaStore } from '@/types'
import { wholeDays } from '@/utils/dateRanges'
import { timeNow } from '@/utils/dates'
import { failureText } from '@/utils/failures'
import { listOf } from '@/utils/values'

/** Shows a text that the staff must confirm before they can go on. */
export const warn = (text: string): void =>
  void confirm({ text, warning: true, confirmText: '确认', showCancel: false })

interface Code {
  code?: string | number
  storeId?: AreaStore['id']
  /** The amount of the bill for which a coupon is used, in yuan. */
  money?: number
  /** The pickup number of an order. */
  numberCode?: string | number
}

/** The text by which the staff recognise a code: the pickup number of an order, or the code of a coupon. */
export const codeName = ({ code, numberCode }: Code): string => (numberCode ? `取餐码：${numberCode}` : `券码：${code}`)

/** When the store redeemed a code, if it has. Searches yesterday, too: the request may be from before midnight. */
async function writtenOffAt({ code, storeId }: Code): Promise<string | undefined> {
  const [startTime, endTime] = wholeDays(timeNow().subtract(1, 'day'), timeNow())
  const [orders, coupons] = await Promise.all([
    getOrderWriteOffPageAPI({ storeId, finishStartTime: startTime, finishEndTime: endTime }),
    getCouponWriteOffPageAPI({ storeId, startTime, endTime }),
  ])
  const uses = [
    ...listOf(orders.data?.records).map(order => ({ of: order.deliveryCode, time: order.finishTime })),
    ...listOf(coupons.data?.records).map(coupon => ({ of: coupon.entityCode, time: coupon.updateTime })),
  ]
  const found = uses.find(use => String(use.of) === String(code))
  return found && (found.time ?? '-')
}

/** The requests to redeem a code whose outcome isn't known yet. They are stored, since the phone may close the app. */
const tries = paymentMemory<Code>('handover')
/** Contains the store's id, too: if several stores share an order, its code is the same in all of them. */
const keyOf = ({ code, storeId }: Code) => `${code} ${storeId}`
const triesWith = (asked: Code) => tries.all().filter(kept => keyOf(kept) === keyOf(asked))
const forgetTries = (asked: Code) => tries.forget(...triesWith(asked).map(({ id }) => id))

/**
 * Finds out whether the code of these earlier requests has been redeemed after all. If it has, gives a text that tells
 * the staff so. If all the requests were for the same amount as `asked`, the staff have what they want, and the text is
 * empty. Gives nothing if the code has not been redeemed.
 */
async function newsOf(made: Code[], asked?: Code): Promise<string | undefined> {
  const [first] = made
  const time = first && (await writtenOffAt(first))
  if (!time) return undefined
  forgetTries(first)
  const bills = [...new Set(made.map(({ money = 0 }) => money))]
  if (asked && bills.join() === String(asked.money ?? 0)) return ''
  const bill = bills.some(Boolean) ? `\n订单价格：￥${bills.join('或￥')}\n如有误，可在“已核销”中撤销` : ''
  return `已核销成功\n核销时间：${time}${bill}`
}

/** Gives a text for the staff if a code now fails because an earlier request from this phone has redeemed it. */
export const earlierWriteOff = (asked: Code): Promise<string | undefined> => newsOf(triesWith(asked))

const underWay = new Map<string, Promise<string>>()

/**
 * Redeems a code. Gives an empty text on success. Otherwise gives the text for the staff: why the back end refuses, or
 * that an earlier request for another amount has already redeemed the code. Rejects when nobody knows the outcome.
 */
async function send(asked: Code): Promise<string> {
  const { code, storeId, money } = asked
  // Read this list before the wait: an answered request is no longer in the list, even if it has redeemed the code.
  const former = triesWith(asked)
  await Promise.allSettled([underWay.get(keyOf(asked))])
  const earlier = await newsOf(former, asked)
  if (earlier !== undefined) return earlier

  const id = tries.keep({ code, storeId, money })
  const sent = writeOffCodeAPI({ code, storeId: storeId ?? null, money: money ?? null }).then(
    () => {
      forgetTries(asked)
      return ''
    },
    async (failure: ApiResponse) => {
      const isRefused = failure.success === false
      if (isRefused) tries.forget(id)
      const news = await newsOf(triesWith(asked), asked)
      if (news === undefined && !isRefused) throw failure
      return news ?? failureText(failure, '核销失败')
    },
  )
  underWay.set(keyOf(asked), sent)
  return sent
}

/**
 * Asks the staff whether the code is the right one, and then redeems it. If the back end refuses, the reason replaces
 * the question. If the answer gets lost, the question stays open, and the next attempt first finds out whether this one
 * has succeeded. Gives true if the code is redeemed as asked, false if it isn't or nobody knows, and nothing if the
 * staff didn't confirm. All texts name the code, since the screen may already show the code of the next customer.
 */
export async function writeOff(
  question: Omit<Parameters<typeof confirm>[0], 'work'>,
  asked: Code,
): Promise<boolean | undefined> {
  const name = codeName(asked)
  let wasTried = false
  let news = ''
  async function work() {
    wasTried = true
    news = await send(asked).catch(failure => {
      throw { msg: `${name}\n${failureText(failure, '网络异常，暂时查不到核销结果，请稍后再试')}` }
    })
  }
  const isSure = await confirm({ warning: true, ...question, text: `${name}\n${question.text}`, work })
  if (news) warn(`${name}\n${news}`)
  return wasTried ? isSure && !news : undefined
}
