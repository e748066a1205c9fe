import { computed, reactive, ref, shallowRef } from 'vue'
import { luckdrawlistApi, luckdrawStartApi } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { toast } from '@/platform/feedback'
import { useIsHere } from '@/runtime'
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
function refusal({ left, lottery }: Standing): string | undefined {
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
  /** How long it shows why a draw has failed, in ms. */
  reasonTime?: number
}

/** The last draw, also one whose page has been left. Until its answer comes, nobody knows what it has left. */
let lastDraw: Promise<unknown> | undefined

/** A lottery and the draws in it, one at a time. None starts before the page shows what the last one has left. */
export function useLottery(id: Readable, { show, refuses = refusal, reasonTime }: Form) {
  /** How many draws have ended: a standing that was asked for before the last one is old when it comes. */
  let ended = 0

  async function load(): Promise<Standing> {
    if (!id) return nothing
    await lastDraw
    const known = ended
    const { data, number, luckdraw } = await luckdrawlistApi({ id })
    if (known !== ended) return load()
    return { prizes: listOf(data), left: num(number), lottery: luckdraw ?? {} }
  }
  const { record, frame, refresh } = useRecord(load)
  const current = computed(() => record.value ?? nothing)

  const result = shallowRef<LotteryDraw>({})
  const showsResult = ref(false)

  /** Since the numbers on show have come, there was a draw. */
  let isOutdated = false
  /** The numbers before a draw whose answer got lost, so that nobody knows whether it counted. */
  let beforeLost: Standing | undefined

  async function update(): Promise<string | undefined> {
    const before = current.value
    await refresh()
    const now = current.value
    if (now === before) return TIMEOUT
    const hasCounted = beforeLost && differ(beforeLost, now)
    isOutdated = false
    beforeLost = undefined
    if (hasCounted) return '抽奖已完成，请在中奖记录查看'
    return before.left && !now.left ? '抽奖次数不足' : undefined
  }

  let updating: Promise<string | undefined> | undefined
  /** Brings the numbers up to date. Says what keeps a member from drawing on who has seen only the old ones. */
  const settle = () => (updating ??= update().finally(() => (updating = undefined)))

  const isHere = useIsHere()
  const tell = (text: string) => isHere() && toast(text, { duration: reasonTime })

  /** What a draw brings; nothing when it fails, for a reason that the member gets to read. */
  async function draw(): Promise<LotteryDraw | undefined> {
    const before = current.value
    isOutdated = true
    try {
      const drawing = luckdrawStartApi({ id })
      lastDraw = drawing.catch(() => {})
      const answer = await drawing
      if (hasValue(answer.type)) return answer
      tell('出错了...')
    } catch (failure) {
      if (!failureText(failure)) beforeLost = before
      tell(failureText(failure))
    } finally {
      ended++
    }
  }

  const isShowing = ref(false)
  const { busy, run: play } = useBusy(async () => {
    const obstacle = (isOutdated && (await settle())) || refuses(current.value)
    if (obstacle) return tell(obstacle)
    const drawn = await draw()
    if (drawn) {
      isShowing.value = true
      await show(drawn)
      isShowing.value = false
      result.value = drawn
      showsResult.value = true
    }
    const isLost = !!beforeLost
    const news = isOutdated && (await settle())
    if (isLost) tell(news || TIMEOUT)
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
    /** A draw, or what it has left, is on its way. */
    isWaiting: computed(() => busy.value && !isShowing.value),
    refusal: computed(() => refuses(current.value)),
    result,
    showsResult,
    play,
    settle,
    refresh,
    setLeft,
  })
}
