import { ref } from 'vue'
import { getStorage, setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import type { Readable } from '@/utils/values'
import type { Traces } from './verdict'

/** What a payment is for. Points, coupons and lottery draws count as money: none may be taken twice by mistake. */
export type PaymentKind =
  | 'meal'
  | 'membership'
  | 'rechargeOrder'
  | 'stationOrder'
  | 'stationCode'
  | 'mallCheckout'
  | 'mallOrder'
  | 'pointsOrder'
  | 'pointsPickup'
  | 'couponPackage'
  | 'superMembership'
  | 'recharge'
  | 'teamPlace'
  | 'voucher'
  | 'gift'
  | 'exchange'
  | 'draw'
  | 'writeOff'
  | 'handover'

export interface Known extends Traces {
  id: number
}

interface Kept extends Known {
  kind: PaymentKind
  thing?: string
  /** Null for a visitor. Undefined if the id wasn't known yet: then everybody on this phone sees the payment. */
  member?: MemberInfo['id'] | null
}

const KEY = 'payments'
/** Grows with each change of the list, so that computed values follow: the storage itself isn't reactive. */
const changes = ref(0)

function readAll(): Kept[] {
  void changes.value
  return getStorage<Kept[]>(KEY) ?? []
}

function writeAll(payments: Kept[]) {
  setStorage(KEY, payments)
  changes.value++
}

function payer(): Kept['member'] {
  const { vuex_user, vuex_token } = useRootStore()
  return vuex_user.id ?? (vuex_token ? undefined : null)
}

/**
 * The list of unfinished payments of one `kind` and, if given, one `thing`: their outcome isn't known yet. The list
 * outlasts a reload, a restart of the app and a logout. Another member on the same phone doesn't see it.
 */
export function paymentMemory<Payment extends object = object>(kind: PaymentKind, thing?: Readable) {
  type Entry = Payment & Known
  const name = thing === undefined ? undefined : String(thing)

  const all = (): Entry[] =>
    readAll().filter(
      (kept): kept is Kept & Payment =>
        kept.kind === kind && kept.thing === name && [undefined, payer()].includes(kept.member),
    )

  /** Adds a payment, or replaces the one with this `id`, even if another member has logged in since. Gives the id. */
  function keep({ id, ...payment }: Payment & Partial<Known>): number {
    const payments = readAll()
    const known = payments.find(kept => kept.id === id)
    const others = payments.filter(kept => kept !== known)
    const newId = Math.max(Date.now(), ...others.map(kept => kept.id + 1))
    const kept = { ...payment, id: known?.id ?? newId, kind, thing: name, member: known ? known.member : payer() }
    writeAll([...others, kept])
    return kept.id
  }

  /** Changes the given fields of a payment. */
  const note = (id: number, news: Partial<Payment> | Traces) =>
    writeAll(readAll().map(kept => (kept.id === id ? { ...kept, ...news } : kept)))

  const forget = (...ids: number[]) => writeAll(readAll().filter(({ id }) => !ids.includes(id)))

  return { all, keep, note, forget }
}
