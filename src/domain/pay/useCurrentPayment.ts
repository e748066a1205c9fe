import { reactive, type Ref } from 'vue'
import { onUnload, stack, topPage, usePage } from '@/runtime'
import { paymentsOf, type Purpose } from './payments'
import { lostBy, type PayState, type Traces } from './verdict'

/** How far a page has come with its payment. It is stored, since phones may close the app in the background. */
interface Progress {
  payName: string
  /** True from when WeChat or Alipay takes over until the page tells how the payment has ended. */
  away: boolean
  /** The member says that they haven't paid. The app doesn't rely on it as long as the back end says `paying`. */
  isDenied: boolean
  /**
   * How many times the app may ask again whether the order is paid. Set while UnionPay's wallet is open or the app is
   * asking, and afterwards if no answer came.
   */
  limit?: number
  /** How many times the app has already asked again whether the order is paid. */
  queries: number
}

/** What the list of unfinished payments (`memory.ts`) keeps of a payment in WeChat, Alipay or UnionPay's wallet. */
interface ChannelPayment<Bill = unknown> {
  /** Empty until the page or the mini program has made the order. */
  orderno: string
  /**
   * Only if the mini program creates the order: the numbers of the member's earlier orders for the same thing. An order
   * with another number is then the new one.
   */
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

/** Payments in WeChat, Alipay or UnionPay's wallet. If an order is still unpaid, the next payment uses it again. */
export const channelPayments = <Order, Bill = never>(purpose: Purpose<ChannelPayment<Bill>, ChannelOrder<Order>>) =>
  paymentsOf({ ...purpose, takesUp: true })

export type ChannelPayments<Order, Bill> = ReturnType<typeof channelPayments<Order, Bill>>

/**
 * The payment that a page makes. Phones may close the app in the background: when it then starts on the same page, the
 * payment goes on where it was. A page that is opened in any other way begins a new attempt. But if there is an
 * unfinished payment for the same order, or for the same things at the same price, the page uses its order, and keeps
 * in mind that its money may still arrive.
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

  /**
   * Whether the page was opened for an existing order. The member can then pay it even if the list of unfinished
   * payments doesn't contain it.
   */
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
  /** Tells whether earlier attempts may still succeed. If none may, `isCalledOff` is true. */
  let former: Traces = (goesOn && kept?.former) || { isCalledOff: true }

  /** This payment's entry in the list of unfinished payments. Missing before the first attempt and after the end. */
  const inMemory = () => payments.all().find(known => known.id === id)

  const note = (news: Parameters<typeof payments.note>[1]) => id && payments.note(id, news)

  /** Stores how far the page has come, and the number of the order. */
  function goOn(changes: Partial<Progress> = {}) {
    Object.assign(progress, changes)
    note({ orderno: orderno.value, page: { ...progress, route } })
  }

  /**
   * Adds a new attempt to the list of unfinished payments. It takes no money before `handOver` or `doubt` is called.
   * Until then, only earlier attempts may succeed.
   */
  async function begin(orders?: () => Promise<string[]>) {
    const { before, isCalledOff, doubtEnds } = inMemory() ?? { isCalledOff: true }
    former = { isCalledOff, doubtEnds }
    const known = orders && !orderno.value ? (before ?? (await orders())) : undefined
    Object.assign(progress, { away: false, isDenied: false, limit: undefined, queries: 0 })
    const attempt = { orderno: orderno.value, before: known, bill, page: { ...progress, route }, ...former, former }
    id = payments.keep({ id, ...attempt })
  }

  /**
   * Called before a pay app opens. From then on, the order may be paid at any time, even after the phone has closed
   * this app. Gives false when the member has left the page.
   */
  function handOver(changes: Partial<Progress>): boolean {
    if (topPage.value !== page) return false
    note({ isCalledOff: undefined, doubtEnds: undefined })
    goOn(changes)
    return true
  }

  /**
   * Called before a request that itself takes the money. Notes until when money may still arrive: until this request
   * has surely ended, or without an end if an earlier attempt may succeed at any time.
   */
  function doubt() {
    const isOpenEnded = !former.isCalledOff && !former.doubtEnds
    note({ isCalledOff: undefined, doubtEnds: isOpenEnded ? undefined : lostBy() })
  }

  const forget = () => id && payments.forget(id)

  /**
   * Notes that this attempt won't succeed. Earlier attempts still may. If the page has created the order itself, the
   * order stays in the list of unfinished payments, so that the next attempt can pay it.
   */
  const callOff = () => (former.isCalledOff && isGiven ? forget() : note(former))

  onUnload(() => note({ page: undefined }))
  return { progress, goesOn, id: () => id, inMemory, begin, goOn, handOver, doubt, callOff, forget }
}
