import { computed, reactive, ref, shallowRef } from 'vue'
import { luckdrawlistApi, luckdrawStartApi } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { toast } from '@/platform/feedback'
import type { Lottery, LotteryDraw, LotteryPrize } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { hasValue, listOf, num, type Readable } from '@/utils/values'

export interface Standing {
  prizes: LotteryPrize[]
  /** The member's draws left. */
  left: number
  lottery: Lottery
}

const nothing: Standing = { prizes: [], left: 0, lottery: {} }
const TIMEOUT = '服务超时,请重试'

/** Why the member can't draw, neither for free nor for points. */
export function refusal({ left, lottery }: Standing): string | undefined {
  if (left) return undefined
  if (num(lottery.isUseIntegral) !== 1) return '抽奖次数不足'
  return num(lottery.integral) < num(lottery.useIntegral) ? '积分不足' : undefined
}

const differ = (one: Standing, other: Standing) =>
  one.left !== other.left ||
  num(one.lottery.integral) !== num(other.lottery.integral) ||
  num(one.lottery.use_integralNumber) !== num(other.lottery.use_integralNumber)

interface Form {
  /** Lets the page's own control run until it rests on what has been drawn. */
  show: (draw: LotteryDraw) => unknown
  refuses?: typeof refusal
}

/** A lottery and the draws in it, one at a time. None starts before the page shows what the last one has left. */
export function useLottery(id: Readable, { show, refuses = refusal }: Form) {
  const { record, frame, refresh } = useRecord<Standing>(async () => {
    if (!id) return nothing
    const { data, number, luckdraw } = await luckdrawlistApi({ id })
    return { prizes: listOf(data), left: num(number), lottery: luckdraw ?? {} }
  })
  const current = computed(() => record.value ?? nothing)

  const result = shallowRef<LotteryDraw>({})
  const showsResult = ref(false)

  /** Since the numbers on show have come, there was a draw. */
  let isOutdated = false
  /** Its answer got lost, so that nobody knows whether it counted. */
  let isOpen = false

  /** Brings the numbers up to date. Says what keeps a member from drawing on who has seen only the old ones. */
  async function settle(): Promise<string | undefined> {
    const before = current.value
    await refresh()
    const now = current.value
    if (now === before) return TIMEOUT
    const wasOpen = isOpen
    isOutdated = isOpen = false
    if (wasOpen && differ(before, now)) return '抽奖已完成，请在中奖记录查看'
    return before.left && !now.left ? '抽奖次数不足' : undefined
  }

  /** The next draw; nothing when there is none, for a reason that the member gets to read. */
  async function ask(): Promise<LotteryDraw | undefined> {
    const obstacle = (isOutdated && (await settle())) || refuses(current.value)
    if (obstacle) return void toast(obstacle)
    isOutdated = true
    try {
      const draw = await luckdrawStartApi({ id })
      if (hasValue(draw.type)) return draw
      toast('出错了...')
    } catch (failure) {
      isOpen = !failureText(failure)
      toast(failureText(failure))
    }
  }

  const isWaiting = ref(false)
  const { busy, run: play } = useBusy(async () => {
    isWaiting.value = true
    const draw = await ask()
    isWaiting.value = false
    if (draw) {
      await show(draw)
      result.value = draw
      showsResult.value = true
    }
    const wasOpen = isOpen
    const news = isOutdated && (await settle())
    if (wasOpen) toast(news || TIMEOUT)
  })

  /** For the form whose draws tell themselves how many are left. */
  function setLeft(left: Readable) {
    record.value = { ...current.value, left: num(left) }
    isOutdated = false
  }

  return reactive({
    frame,
    id,
    current,
    busy: computed(() => busy.value || frame.loading),
    /** The draw is on its way. */
    isWaiting,
    refusal: computed(() => refuses(current.value)),
    result,
    showsResult,
    play,
    settle,
    refresh,
    setLeft,
  })
}
