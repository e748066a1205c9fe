import { reactive, watch, type Ref } from 'vue'
import { onUnload, stack, usePage } from '@/runtime'
import type { OpenPayments } from './openPayments'

/** What a page has to know to go on with its payment where it was. */
interface Waiting {
  payName: string
  /** WeChat or Alipay has taken over, and no poll has ended since. */
  away: boolean
  /** How many queries may follow the first one of the poll that runs, or that has had no answer. */
  limit?: number
  /** How many have followed in this attempt. */
  queries: number
}

/** A payment in the app of a channel. */
export interface ChannelEntry<Bill = unknown> {
  /** Empty as long as the mini program hasn't made the order. */
  orderno: string
  /** The member's newest order before, where the mini program makes the next one. */
  before?: string
  /** What is bought, and for how much. */
  bill?: Bill
  /** The page that waits for it. */
  page?: Waiting & { route: string }
}

interface Payment extends Waiting {
  id?: number
  before?: string
  isGivenUp?: boolean
  /** Something has begun that may pay the order, also later and without the page knowing it. */
  open: boolean
}

/**
 * How far a page has come with its payment. Phones drop pages in the background, and the app then starts on the same
 * page again: it finds the payment and its order in the storage. A page that opens otherwise begins anew, but for an
 * order that it shares with an earlier payment: its own one, or one for the same things at the same price.
 */
export function useOpenPayment<Bill>(
  { all, keep, end }: OpenPayments<ChannelEntry<Bill>>,
  orderno: Ref<string>,
  payName: string,
  bill?: Bill,
): { payment: Payment; goesOn: boolean } {
  const { route } = usePage()
  const isWaiting = (page?: { route: string }) => stack.length === 1 && page?.route === route
  const isSameBill = (other?: Bill) => !!bill && JSON.stringify(other) === JSON.stringify(bill)

  const kept = all().find(({ page, isGivenUp, ...other }) =>
    orderno.value
      ? other.orderno === orderno.value
      : isSameBill(other.bill) && (other.orderno || isGivenUp || isWaiting(page)),
  )
  const goesOn = isWaiting(kept?.page)
  const payment = reactive<Payment>({
    payName,
    away: false,
    limit: undefined,
    queries: 0,
    ...(goesOn && kept?.page),
    id: kept?.id,
    before: kept?.before,
    isGivenUp: kept?.isGivenUp,
    open: !!kept,
  })
  if (kept) orderno.value = kept.orderno

  function store(isHere = true) {
    const { id, before, isGivenUp, open, ...waiting } = payment
    const page = isHere ? { ...waiting, route } : undefined
    if (open) payment.id = keep({ id, orderno: orderno.value, before, isGivenUp, bill, page })
    else if (id) {
      end(id)
      payment.id = undefined
    }
  }
  const stopStoring = watch([payment, orderno], () => store(), { flush: 'sync' })
  onUnload(() => {
    stopStoring()
    store(false)
  })
  return { payment, goesOn }
}
