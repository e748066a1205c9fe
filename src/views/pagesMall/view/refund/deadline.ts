import { computed, type Ref } from 'vue'
import { useTimeUntil } from '@/components/useTimeUntil'
import type { AfterSale } from '@/types'
import { readDate } from '@/utils/dates'
import { num } from '@/utils/values'
import { afterSaleStates as states } from './states'

/** Writes a number of seconds as days, hours and minutes; empty for less than two minutes. */
export function afterSaleTimeLeft(seconds: number): string {
  const minutes = Math.floor(seconds / 60)
  const [days, hours] = [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24]
  if (minutes < 2) return ''
  return `${days ? ` ${days} 天` : ''}${days || hours ? ` ${hours} 小时` : ''} ${minutes % 60} 分钟 `
}

/** The states in which an after-sale (a refund, return or exchange) waits for the shop or for the member. */
const waiting = [states.toAgree, states.toAgreeAgain, states.toReceive, states.toSendBack]

/** The time until the deadline of an after-sale, to the minute. Calls `refresh` when the deadline has passed. */
export function useTimeLeft(afterSale: Ref<AfterSale | undefined>, refresh: () => unknown) {
  const deadline = computed(() => {
    const { state, deadline } = afterSale.value ?? {}
    return waiting.includes(num(state)) && readDate(deadline).isValid() ? deadline : undefined
  })
  const left = useTimeUntil(() => deadline.value, refresh)
  return computed(() => (deadline.value ? afterSaleTimeLeft(left.value - readDate(deadline.value).second()) : ''))
}
