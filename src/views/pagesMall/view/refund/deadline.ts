import { computed, ref, watch, type Ref } from 'vue'
import type { AfterSale } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { readDate } from '@/utils/dates'
import { useLaterAsking } from '@/utils/laterAsking'
import { num } from '@/utils/values'
import { afterSaleStates as states } from './states'

/** Seconds in whole minutes, hours and days; nothing of the last two minutes. */
export function afterSaleTimeLeft(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  const [days, hours] = [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24]
  if (minutes < 2) return ''
  return `${days ? ` ${days} 天` : ''}${days || hours ? ` ${hours} 小时` : ''} ${minutes % 60} 分钟 `
}

/** The states in which an after-sale waits for the shop or for the member. */
const waiting = [states.toAgree, states.toAgreeAgain, states.toReceive, states.toSendBack]

/** The time that an after-sale has left, to the minute. When it is up, the after-sale is asked for anew. */
export function useTimeLeft(afterSale: Ref<AfterSale | undefined>, refresh: () => unknown) {
  const { askLater, stopAsking, reset } = useLaterAsking(refresh)
  const { left, start, stop } = useCountdown(askLater)
  const spare = ref(0)
  watch(afterSale, found => {
    stopAsking()
    stop()
    const deadline = readDate(found?.deadline)
    if (!deadline.isValid() || !waiting.includes(num(found?.state))) return
    if (deadline.valueOf() <= Date.now()) return askLater()
    reset()
    spare.value = deadline.second()
    start(deadline.valueOf())
  })
  return computed(() => afterSaleTimeLeft(left.value - spare.value))
}
