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
  /** The member's draws left. */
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
  /** Lets the page's own control run until it rests on what has been drawn. */
  show: (draw: LotteryDraw) => unknown
  refuses?: typeof refusal
  /** How long it shows why a draw has failed, in ms. */
  reasonTime?: number
}

/** The last draw, also one whose page has been left. Until its answer comes, nobody knows what it has left. */
let lastDraw: Promise<unknown> | undefined

/** Whether there is something to read about the last draw, before which no other one begins. */
const isTelling = ref(false)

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
  /** What the records of its draws know the lottery by, which isn't always what opens its page. */
  const recordsId = computed(() => record.value && (record.value.lottery.id || id))

  const result = shallowRef<LotteryDraw>({})
  const showsResult = ref(false)

  /** Whether there may have been a draw since the numbers on show have come. */
  let isOutdated = false

  async function update() {
    const before = current.value
    await refresh()
    isOutdated = current.value === before
  }

  let updating: Promise<void> | undefined
  /** Brings the numbers up to date. */
  const settle = () => (updating ??= update().finally(() => (updating = undefined)))

  /** Another phone may have used the free draws that show, after which each costs points. */
  const mayCost = () => !!current.value.left && num(current.value.lottery.isUseIntegral) === 1

  const findWins = async () =>
    listOf((await getUserLuckRecord({ luckid: recordsId.value })).data).map(({ recordid }) => textOf(recordid))

  const draws = paymentsOf({
    kind: 'draw',
    thing: id,
    name: '上一次抽奖',
    again: '再次抽奖将另行计次',
    told: '',
    /** What the member has won or used tells of a draw; points also come and go in other ways. */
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

  /** Says what the member has to know before the next draw, which may cost points, wherever they are by now. */
  async function tellFirst(text: string) {
    toast(text, { duration: reasonTime })
    isTelling.value = true
    await textRead()
    isTelling.value = false
  }

  /** What a draw brings; nothing when it fails, for a reason that the member gets to read. */
  async function draw(): Promise<LotteryDraw | undefined> {
    const pass = takePass()
    const seen = current.value.left
    let drawn: LotteryDraw | undefined

    async function begin() {
      // Without the records, what is left still tells.
      const known = optional(findWins())
      const [wins] = await Promise.all([known, (isOutdated || mayCost()) && settle()])
      if (isOutdated) throw { msg: TIMEOUT }
      const { left } = current.value
      // Whoever saw a free draw doesn't pay for one.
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

  /** For the form whose draws tell themselves how many are left. */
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
