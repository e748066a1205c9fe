import { computed, ref, watch, type Ref } from 'vue'
import type { AfterSale } from '@/types'
import { useCountdown } from '@/utils/countdown'
import { readDate } from '@/utils/dates'

/** Seconds in whole minutes, hours and days; nothing of the last two minutes. */
export function timeLeft(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  const [days, hours] = [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24]
  if (minutes < 2) return ''
  return `${days ? ` ${days} 天` : ''}${days || hours ? ` ${hours} 小时` : ''} ${minutes % 60} 分钟 `
}

/** What the back end may need to notice that the time is up. */
const GRACE = 2

/** The time that an after-sale has left, to the minute. When it is up, the after-sale is asked for once more. */
export function useTimeLeft(afterSale: Ref<AfterSale | undefined>, refresh: () => unknown) {
  const { left, start, stop } = useCountdown(refresh)
  const spare = ref(0)
  watch(afterSale, found => {
    stop()
    const deadline = readDate(found?.deadline)
    if (!deadline.isValid()) return
    spare.value = deadline.second() + GRACE
    start(deadline.add(GRACE, 'second').valueOf())
  })
  return computed(() => timeLeft(left.value - spare.value))
}
