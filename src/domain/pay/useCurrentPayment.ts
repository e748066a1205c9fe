import { reactive, type Ref } from 'vue'
import { onUnload, stack, topPage, usePage } from '@/runtime'
import { paymentsOf, type Purpose } from './payments'
import { lostBy, type PayState, type Traces } from './verdict'

/** How far a page has come with its payment. The memory keeps it, since phones drop pages in the background. */
interface Progress {
  payName: string
  /** True from when WeChat or Alipay takes over until the page tells how the payment has ended. */
  away: boolean
  /** The member says that they haven't paid. The app doesn't rely on it while the order is being paid. */
  isDenied: boolean
  /** How many queries may follow the first one. Set while UnionPay's wallet or a poll is at work, or got no answer. */
  limit?: number
  /** How many times this attempt has queried the order after the first time. */
  queries: number
}

/** What the memory keeps of a payment in WeChat, Alipay or UnionPay's wallet. */
interface ChannelPayment<Bill = unknown> {
  /** Empty until the page or the mini program has made the order. */
  orderno: string
  /** If the mini program makes the order: those that there were for the same thing before, to recognise the new one. */
  before?: string[]
  /** What is bought, and for how much. */
  bill?: Bill
  /** Whether earlier attempts to pay the same order may still succeed. */
  former?: Traces
  /** The open page that makes the payment, and how far it is. */
  page?: Progress & { route: string }
}

/** What the back end says of an order. */
export interface ChannelOrder<Order> {
  state: PayState
  order: Order
  /** The order's number, if the mini program has made it. */
  orderno?: string
  msg?: string
}

/** Payments in WeChat, Alipay or UnionPay's wallet. The next one is for the same order, if that is still unpaid. */
export const channelPayments = <Order, Bill = never>(purpose: Purpose<ChannelPayment<Bill>, ChannelOrder<Order>>) =>
  paymentsOf({ ...purpose, takesUp: true })

export type ChannelPayments<Order, Bill> = ReturnType<typeof channelPayments<Order, Bill>>

/**
 * The payment that a page makes. Phones drop pages in the background: when the app then starts on the same page, the
 * payment goes on where it was. A page that opens otherwise begins anew. But if an earlier payment was for the same
 * order, or for the same things at the same price, it takes over that one's order and doubts.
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

  /** Whether the page was opened for an order that exists. That one can be paid even if the memory forgets it. */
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
  /** Whether the attempts before this one may still succeed; `isCalledOff` if none may. */
  let former: Traces = (goesOn && kept?.former) || { isCalledOff: true }

  /** The payment as the memory has it; nothing once it is over, or before the first attempt. */
  const inMemory = () => payments.all().find(known => known.id === id)

  const note = (news: Parameters<typeof payments.note>[1]) => id && payments.note(id, news)

  /** Keeps in the memory how far the page is, and the order's number. */
  function goOn(changes: Partial<Progress> = {}) {
    Object.assign(progress, changes)
    note({ orderno: orderno.value, page: { ...progress, route } })
  }

  /** Puts a new attempt into the memory. Until `handOver` or `doubt`, only the earlier attempts may succeed. */
  async function begin(orders?: () => Promise<string[]>) {
    const { before, isCalledOff, doubtEnds } = inMemory() ?? { isCalledOff: true }
    former = { isCalledOff, doubtEnds }
    const known = orders && !orderno.value ? (before ?? (await orders())) : undefined
    Object.assign(progress, { away: false, isDenied: false, limit: undefined, queries: 0 })
    const attempt = { orderno: orderno.value, before: known, bill, page: { ...progress, route }, ...former, former }
    id = payments.keep({ id, ...attempt })
  }

  /**
   * Called before a pay app opens: from then on the order may be paid at any time, even when the phone has dropped the
   * page. False when the member has left the page.
   */
  function handOver(changes: Partial<Progress>): boolean {
    if (topPage.value !== page) return false
    note({ isCalledOff: undefined, doubtEnds: undefined })
    goOn(changes)
    return true
  }

  /**
   * Called before a request that itself pays the order. Money may then be taken until that request has ended for sure,
   * or for longer if an earlier attempt may still succeed.
   */
  function doubt() {
    const isOpenEnded = !former.isCalledOff && !former.doubtEnds
    note({ isCalledOff: undefined, doubtEnds: isOpenEnded ? undefined : lostBy() })
  }

  const forget = () => id && payments.forget(id)

  /**
   * Notes that this attempt won't succeed; earlier ones still may. If the page has made the order itself, the memory
   * keeps it for the next attempt.
   */
  const callOff = () => (former.isCalledOff && isGiven ? forget() : note(former))

  onUnload(() => note({ page: undefined }))
  return { progress, goesOn, id: () => id, inMemory, begin, goOn, handOver, doubt, callOff, forget }
}
