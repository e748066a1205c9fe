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

/** Names a code as the staff know it. */
export const codeName = ({ code, numberCode }: Code): string => (numberCode ? `取餐码：${numberCode}` : `券码：${code}`)

/**
 * When the store has written the code off, if it has. Looks at yesterday, too: the try may have been before midnight.
 */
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

/** The tries without an answer so far. They lie in the storage, since the phone may drop the page meanwhile. */
const tries = paymentMemory<Code>('handover')
/** Names the store, too: stores that share an order have the same code. */
const keyOf = ({ code, storeId }: Code) => `${code} ${storeId}`
const triesWith = (asked: Code) => tries.all().filter(kept => keyOf(kept) === keyOf(asked))
const forgetTries = (asked: Code) => tries.forget(...triesWith(asked).map(({ id }) => id))

/**
 * Finds out whether one of these tries with the same code has counted, and gives the text that says so. The text is
 * empty if all of them were for the same bill as `asked`. Gives nothing if none has counted.
 */
async function newsOf(made: Code[], asked?: Code): Promise<string | undefined> {
  const time = made[0] && (await writtenOffAt(made[0]))
  if (!time) return undefined
  forgetTries(made[0])
  const bills = [...new Set(made.map(({ money = 0 }) => money))]
  if (asked && bills.join() === String(asked.money ?? 0)) return ''
  const bill = bills.some(Boolean) ? `\n订单价格：￥${bills.join('或￥')}\n如有误，可在“已核销”中撤销` : ''
  return `已核销成功\n核销时间：${time}${bill}`
}

/** For a code that the back end refuses. If an earlier try from this phone has counted, gives the text that says so. */
export const earlierWriteOff = (asked: Code): Promise<string | undefined> => newsOf(triesWith(asked))

const underWay = new Map<string, Promise<string>>()

/**
 * Writes a code off. Gives an empty text on success, or else what the staff must read: why the back end refuses, or
 * that an earlier try with another bill has counted. Rejects when nobody knows whether the code is written off.
 */
async function send(asked: Code): Promise<string> {
  const { code, storeId, money } = asked
  // Read before the wait: a try that is under way is forgotten when its answer comes, although it may have counted.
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
 * Asks the staff whether the code is the right one, and then writes it off. A refusal takes the place of the question.
 * If the answer gets lost, the question stays, and the next try first finds out whether this one has counted. Gives
 * true if the code is now written off as asked, false if it isn't or nobody knows, and nothing if the staff didn't try.
 * All texts name the code, since the screen may already show the next customer's.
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
