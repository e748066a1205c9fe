import { reactive, type Ref } from 'vue'
import { onUnload, stack, topPage, usePage } from '@/runtime'
import { paymentsOf, type Purpose } from './payments'
import { lostBy, type PayState, type Traces } from './verdict'

/** How far a page has come with its payment, as it has to know when the phone has dropped it. */
interface Progress {
  payName: string
  /** WeChat or Alipay has taken over, and no poll has ended since. */
  away: boolean
  /** The member says that they haven't paid, which an order that is being paid disproves. */
  isDenied: boolean
  /** How many queries may follow the first one of the poll that runs, or that has had no answer. */
  limit?: number
  /** How many have followed in this attempt. */
  queries: number
}

/** A payment in the app of a channel. */
interface ChannelPayment<Bill = unknown> {
  /** Empty as long as the mini program hasn't made the order. */
  orderno: string
  /** The orders for the same thing that there were before, where the mini program makes the next one. */
  before?: string[]
  /** What is bought, and for how much. */
  bill?: Bill
  /** What there was to expect of it before this attempt. */
  former?: Traces
  /** The page that waits for it. */
  page?: Progress & { route: string }
}

/** What the back end says of it. */
export interface ChannelOrder<Order> {
  state: PayState
  order: Order
  /** The number that the mini program has given it. */
  orderno?: string
  msg?: string
}

/** Orders that are paid in the apps of the channels. The next payment takes up one that waits. */
export const channelPayments = <Order, Bill = never>(purpose: Purpose<ChannelPayment<Bill>, ChannelOrder<Order>>) =>
  paymentsOf({ ...purpose, takesUp: true })

export type ChannelPayments<Order, Bill> = ReturnType<typeof channelPayments<Order, Bill>>

/**
 * The payment that a page makes. Phones drop pages in the background, and the app then starts on the same page again: it
 * finds its payment and the order in the memory, and goes on where it was. A page that opens otherwise begins anew, but for
 * an order that it shares with an earlier payment: its own one, or one for the same things at the same price.
 */
export function useCurrentPayment<Order, Bill>(
  payments: ChannelPayments<Order, Bill>,
  orderno: Ref<string>,
  payName: string,
  bill?: Bill,
) {
  const page = usePage()
  const { route } = page
  const isWaiting = (waiting?: { route: string }) => stack.length === 1 && waiting?.route === route
  const isSameBill = (other?: Bill) => !!bill && JSON.stringify(other) === JSON.stringify(bill)

  /** Whether the page was opened with an order, which needs no memory to be paid. */
  const isGiven = !!orderno.value
  const kept = payments.all().find(known => (isGiven ? known.orderno === orderno.value : isSameBill(known.bill)))
  const goesOn = isWaiting(kept?.page)
  const progress = reactive<Progress>({
    payName,
    away: false,
    isDenied: false,
    limit: undefined,
    queries: 0,
    ...(goesOn && kept?.page),
  })
  if (kept) orderno.value = kept.orderno
  let id = kept?.id
  /** What there is to expect of the attempts before this one. */
  let former: Traces = (goesOn && kept?.former) || { isCalledOff: true }

  /** The payment as the memory has it; nothing when there is none that may count. */
  const inMemory = () => payments.all().find(known => known.id === id)

  const note = (news: Parameters<typeof payments.note>[1]) => id && payments.note(id, news)

  /** Notes how far it is. */
  function goOn(changes: Partial<Progress> = {}) {
    Object.assign(progress, changes)
    note({ orderno: orderno.value, page: { ...progress, route } })
  }

  /** Keeps a new attempt. Until an app takes over, it leaves open only what an earlier one has left. */
  async function begin(orders?: () => Promise<string[]>) {
    const { before, isCalledOff, doubtEnds } = inMemory() ?? { isCalledOff: true }
    former = { isCalledOff, doubtEnds }
    const known = orders && !orderno.value ? (before ?? (await orders())) : undefined
    Object.assign(progress, { away: false, isDenied: false, limit: undefined, queries: 0 })
    const attempt = { orderno: orderno.value, before: known, bill, page: { ...progress, route }, ...former, former }
    id = payments.keep({ id, ...attempt })
  }

  /** From now on something may pay the order, also later and without the page knowing it. */
  function handOver(changes: Partial<Progress>): boolean {
    if (topPage.value !== page) return false
    note({ isCalledOff: undefined, doubtEnds: undefined })
    goOn(changes)
    return true
  }

  /** From now on a request may pay the order by itself, for a while; an earlier attempt may do so for longer. */
  function doubt() {
    const isOpenEnded = !former.isCalledOff && !former.doubtEnds
    note({ isCalledOff: undefined, doubtEnds: isOpenEnded ? undefined : lostBy() })
  }

  const forget = () => id && payments.forget(id)

  /**
   * Nothing comes of this attempt any more. What an earlier one has left open stays open, and an order that a page has made
   * waits for the next one.
   */
  const callOff = () => (former.isCalledOff && isGiven ? forget() : note(former))

  onUnload(() => note({ page: undefined }))
  return { progress, goesOn, id: () => id, inMemory, begin, goOn, handOver, doubt, callOff, forget }
}
