import { getCouponWriteOffPageAPI, getOrderWriteOffPageAPI, writeOffCodeAPI } from '@/api/lzApi'
import { paymentMemory } from '@/domain/pay'
import { confirm } from '@/platform/feedback'
import type { ApiResponse, AreaStore } from '@/types'
import { wholeDays } from '@/utils/dateRanges'
import { timeNow } from '@/utils/dates'
import { failureText } from '@/utils/failures'
import { listOf } from '@/utils/values'

/** Says something that the staff have to read before they go on. */
export const warn = (text: string): void =>
  void confirm({ text, warning: true, confirmText: '确认', showCancel: false })

interface Code {
  code?: string | number
  storeId?: AreaStore['id']
  /** The bill that a coupon is for. */
  money?: number
  /** The number that an order is called by. */
  numberCode?: string | number
}

/** What the staff know a code by. */
export const codeName = ({ code, numberCode }: Code): string => (numberCode ? `取餐码：${numberCode}` : `券码：${code}`)

/** When the store has written the code off; midnight may lie between a try and the question. */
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

/** The tries whose answer hasn't come, in the storage, since phones may drop the page in that moment. */
const tries = paymentMemory<Code>('handover')
/** Stores that share an order share its code. */
const keyOf = ({ code, storeId }: Code) => `${code} ${storeId}`
const triesWith = (asked: Code) => tries.all().filter(kept => keyOf(kept) === keyOf(asked))
const forgetTries = (asked: Code) => tries.forget(...triesWith(asked).map(({ id }) => id))

/** What the staff have to hear when one of these tries has counted, which is nothing when it was just as they ask now. */
async function newsOf(made: Code[], asked?: Code): Promise<string | undefined> {
  const time = made[0] && (await writtenOffAt(made[0]))
  if (!time) return undefined
  forgetTries(made[0])
  const bills = [...new Set(made.map(({ money = 0 }) => money))]
  if (asked && bills.join() === String(asked.money ?? 0)) return ''
  const bill = bills.some(Boolean) ? `\n订单价格：￥${bills.join('或￥')}\n如有误，可在“已核销”中撤销` : ''
  return `已核销成功\n核销时间：${time}${bill}`
}

/** What has come of this phone's own tries with a code that is refused now; nothing when there was none that counted. */
export const earlierWriteOff = (asked: Code): Promise<string | undefined> => newsOf(triesWith(asked))

const underWay = new Map<string, Promise<string>>()

/** Gives what the staff have to read before they go on: why the back end refuses, or that another bill has counted. */
async function send(asked: Code): Promise<string> {
  const { code, storeId, money } = asked
  // Once its answer has come, a try is no longer there.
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
 * Writes a code off at a store, once its staff are sure that it's the right one. A refusal takes the place of the
 * question, so that they can read it out. When the answer gets lost, the question stays, and the next try finds out
 * first what came of this one. Tells whether it is done; nothing when it wasn't tried. The next in the queue may be on the
 * screen by then, so that all that is said names its code.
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
