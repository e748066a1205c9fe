import { getCouponWriteOffPageAPI, getOrderWriteOffPageAPI, writeOffCodeAPI } from '@/api/lzApi'
import { confirm } from '@/platform/feedback'
import type { ApiResponse, AreaStore } from '@/types'
import { getCurrentDay } from '@/utils/dateRanges'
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

/** Whether the store has written the code off today. */
async function isWrittenOff({ code, storeId }: Code): Promise<boolean> {
  const [startTime, endTime] = getCurrentDay()
  const [orders, coupons] = await Promise.all([
    getOrderWriteOffPageAPI({ storeId, finishStartTime: startTime, finishEndTime: endTime }),
    getCouponWriteOffPageAPI({ storeId, startTime, endTime }),
  ])
  const codes = [
    ...listOf(orders.data?.records).map(({ deliveryCode }) => deliveryCode),
    ...listOf(coupons.data?.records).map(({ entityCode }) => entityCode),
  ]
  return codes.some(found => String(found) === String(code))
}

/** The last try with each code that is still under way or whose answer got lost. */
const unsettled = new Map<Code['code'], Promise<unknown>>()

/** Gives the reason when the back end refuses. */
async function send(asked: Code): Promise<string> {
  const { code, storeId, money } = asked
  const former = unsettled.get(code)
  if (former) {
    await Promise.allSettled([former])
    if (await isWrittenOff(asked)) {
      unsettled.delete(code)
      return ''
    }
  }
  const sent = writeOffCodeAPI({ code, storeId: storeId ?? null, money: money ?? null }).then(
    () => '',
    async (failure: ApiResponse) => {
      if (failure.success === false) return failureText(failure, '核销失败')
      if (!(await isWrittenOff(asked))) throw failure
      return ''
    },
  )
  unsettled.set(code, sent)
  const refusal = await sent
  unsettled.delete(code)
  return refusal
}

/**
 * Writes a code off at a store, once its staff are sure that it's the right one. A refusal takes the place of the
 * question, so that they can read it out. When the answer gets lost, the question stays, and the next try finds out
 * first what came of this one. Tells whether it is done; nothing when it wasn't tried.
 */
export async function writeOff(
  question: Omit<Parameters<typeof confirm>[0], 'work'>,
  asked: Code,
): Promise<boolean | undefined> {
  let wasTried = false
  let refusal = ''
  async function work() {
    wasTried = true
    refusal = await send(asked)
  }
  const named = asked.numberCode ? `取餐码：${asked.numberCode}` : `券码：${asked.code}`
  const isSure = await confirm({ warning: true, ...question, text: `${named}\n${question.text}`, work })
  if (refusal) warn(refusal)
  return wasTried ? isSure && !refusal : undefined
}
