import { reactive, watch, type Ref } from 'vue'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { onUnload, stack, usePage } from '@/runtime'

const KEY = 'openPayment'

interface Payment {
  payName: string
  /** Something has begun that may pay the order, also later and without the page knowing it. */
  open: boolean
  /** WeChat or Alipay has taken over, and no poll has ended since. */
  away: boolean
  /** How many queries may follow the first one of the poll that runs, or that has had no answer. */
  limit?: number
  /** How many have followed in this attempt. */
  queries: number
  /** The member's newest order before this attempt, where the mini program makes the next one. */
  before?: string
}

/**
 * How far a page has come with its payment. Phones drop pages in the background, and the app then starts on the same
 * page again: it finds the payment and its order in the storage. A page that opens otherwise begins anew.
 */
export function useOpenPayment(orderno: Ref<string>): Payment {
  const { route } = usePage()
  const kept = getStorage<{ route: string; orderno: string; payment: Payment }>(KEY)
  const isStart = stack.length === 1 && kept?.route === route
  const goesOn = isStart && (!orderno.value || orderno.value === kept.orderno)
  const payment = reactive<Payment>(
    goesOn ? kept.payment : { payName: '微信', open: false, away: false, limit: undefined, queries: 0 },
  )
  if (goesOn) orderno.value = kept.orderno

  function keep() {
    if (payment.open) setStorage(KEY, { route, orderno: orderno.value, payment })
    else removeStorage(KEY)
  }
  const stopKeeping = watch([payment, orderno], keep, { flush: 'sync', immediate: true })
  onUnload(() => {
    stopKeeping()
    removeStorage(KEY)
  })
  return payment
}
