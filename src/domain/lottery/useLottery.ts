import { computed, reactive, ref, shallowRef } from 'vue'
import { getUserLuckRecord, luckdrawlistApi, luckdrawStartApi } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { lostBy, paymentsOf } from '@/domain/pay'
import { textRead, toast } from '@/platform/feedback'
import { takePass, useBusy, useIsHere } from '@/runtime'
import type { Lottery, LotteryDraw, LotteryPrize } from '@/types'
import { failureText, optional, OUTCOME_UNKNOWN } from '@/utils/failures'
import { hasValue, listOf, num, textOf, type Readable } from '@/utils/values'

export interface Standing {
  prizes: LotteryPrize[]
  /** How many free draws the member has left. */
  left: number
  lottery: Lottery
}

const nothing: Standing = { prizes: [], left: 0, lottery: {} }
const TIMEOUT = '服务超时,请重试'
const DRAWN = '抽奖已完成，请在中奖记录查看'

/** Why the member can't draw, neither for free nor for points. */
function refusal({ left, lottery }: Standing): string | undefined {
  if (left) return undefined
  if (num(lottery.isUseIntegral) !== 1) return '抽奖次数不足'
  return num(lottery.integral) < num(lottery.useIntegral) ? '积分不足' : undefined
}

interface Form {
  /** Plays the page's animation until it rests on the prize. */
  show: (draw: LotteryDraw) => unknown
  refuses?: typeof refusal
  /** How long the toast stays that tells why a draw has failed, in ms. */
  reasonTime?: number
}

/**
 * Resolves when the last draw has been answered, even if the member has left the page. Until then, the app doesn't know
 * how many free draws are left.
 */
let lastDraw: Promise<unknown> | undefined

/** True while the member reads a text about the last draw. No other draw begins meanwhile. */
const isTelling = ref(false)

/** A lottery and its draws, one at a time. The next draw only starts when the page shows how many are left. */
export function useLottery(id: Readable, { show, refuses = refusal, reasonTime }: Form) {
  /** How many draws have ended. If one ends while `load` waits for its answer, that answer is out of date. */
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
  /** The lottery's id in the records of its draws. It may differ from the id that opens the page. */
  const recordsId = computed(() => record.value && (record.value.lottery.id || id))

  const result = shallowRef<LotteryDraw>({})
  const showsResult = ref(false)

  /** True if there may have been a draw since the numbers on the page were loaded. */
  let isOutdated = false

  async function update() {
    const before = current.value
    await refresh()
    isOutdated = current.value === before
  }

  let updating: Promise<void> | undefined
  /** Loads the lottery anew, and with it the number of free draws left. */
  const settle = () => (updating ??= update().finally(() => (updating = undefined)))

  /** True if the next draw looks free but may cost points: the member may have made the free draws on another phone. */
  const mayCost = () => !!current.value.left && num(current.value.lottery.isUseIntegral) === 1

  const findWins = async () =>
    listOf((await getUserLuckRecord({ luckid: recordsId.value })).data).map(({ recordid }) => textOf(recordid))

  const draws = paymentsOf({
    kind: 'draw',
    thing: id,
    name: '上一次抽奖',
    again: '再次抽奖将另行计次',
    told: '',
    /** A new prize or fewer free draws show that a draw was made. Points don't: they also change for other reasons. */
    async look(before: { left: number; wins?: string[] }) {
      const [{ left }, wins] = await Promise.all([load(), findWins()])
      return { state: left < before.left || wins.some(win => before.wins?.includes(win) === false) ? 'paid' : 'unpaid' }
    },
  })

  function sendDraw() {
    isOutdated = true
    const drawing = luckdrawStartApi({ id }).finally(() => ended++)
    lastDraw = drawing.catch(() => {})
    return drawing
  }

  const isHere = useIsHere()
  const tell = (text: string) => isHere() && toast(text, { duration: reasonTime })

  /**
   * Shows a text that the member must read before the next draw, since that may cost points. The text shows even if the
   * member has left the page.
   */
  async function tellFirst(text: string) {
    toast(text, { duration: reasonTime })
    isTelling.value = true
    await textRead()
    isTelling.value = false
  }

  /** Makes a draw and gives its result. If the draw fails, tells the member why and gives nothing. */
  async function draw(): Promise<LotteryDraw | undefined> {
    const pass = takePass()
    const seen = current.value.left
    let drawn: LotteryDraw | undefined

    async function begin() {
      // If the earlier prizes can't be loaded, the number of free draws still tells whether a draw was made.
      const known = optional(findWins())
      const [wins] = await Promise.all([known, (isOutdated || mayCost()) && settle()])
      if (isOutdated) throw { msg: TIMEOUT }
      const { left } = current.value
      // A member who saw a free draw must not pay points for it.
      const obstacle = seen && !left ? DRAWN : refuses(current.value)
      if (obstacle) throw { msg: obstacle }
      const send = async () => void (drawn = await sendDraw())
      return { payment: { left, wins, doubtEnds: lostBy() }, send }
    }

    try {
      const { end } = await draws.pay(begin, pass)
      if (end === 'unknown') throw { msg: OUTCOME_UNKNOWN }
      if (end === 'declined' || hasValue(drawn?.type)) return drawn
      throw { msg: drawn ? '出错了...' : DRAWN }
    } catch (failure) {
      const reason = failureText(failure, TIMEOUT)
      if (reason === DRAWN) void tellFirst(reason)
      else tell(reason)
    }
  }

  const isShowing = ref(false)
  const { busy, run: play } = useBusy(async () => {
    if (isTelling.value) return
    const drawn = await draw()
    if (drawn) {
      isShowing.value = true
      await show(drawn)
      isShowing.value = false
      result.value = drawn
      showsResult.value = true
    }
    if (isOutdated) await settle()
  })

  /** Sets the number of free draws left, for lotteries where the answer to a draw contains this number. */
  function setLeft(left: Readable) {
    record.value = { ...current.value, left: num(left) }
    isOutdated = false
  }

  return reactive({
    frame,
    id,
    recordsId,
    current,
    busy: computed(() => busy.value || frame.loading || isTelling.value),
    isTelling,
    /** True while the answer to a draw, or the number of draws left after it, is on its way. */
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
