import { ref } from 'vue'
import { getStorage, setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'
import type { Readable } from '@/utils/values'
import type { Traces } from './verdict'

/** What money, points or anything else is given for that can be given only once. */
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
  /** Null for a visitor. Right after a login it is nobody yet, and then whoever is known first. */
  member?: MemberInfo['id'] | null
}

const KEY = 'payments'
/** The storage tells nobody that it has changed. */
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
 * The payments for one thing, or without `thing` for all of a kind, whose outcome nobody knows. They outlive their page, a
 * reload, the app and a logout; another member on the same phone has nothing to do with them.
 */
export function paymentMemory<Payment extends object = object>(kind: PaymentKind, thing?: Readable) {
  type Entry = Payment & Known
  const name = thing === undefined ? undefined : String(thing)

  const all = (): Entry[] =>
    readAll().filter(
      (kept): kept is Kept & Payment =>
        kept.kind === kind && kept.thing === name && [undefined, payer()].includes(kept.member),
    )

  /** Adds a payment, or takes the place of one that is there, whoever is logged in by then. */
  function keep({ id, ...payment }: Payment & Partial<Known>): number {
    const payments = readAll()
    const known = payments.find(kept => kept.id === id)
    const others = payments.filter(kept => kept !== known)
    const newId = Math.max(Date.now(), ...others.map(kept => kept.id + 1))
    const kept = { ...payment, id: known?.id ?? newId, kind, thing: name, member: known ? known.member : payer() }
    writeAll([...others, kept])
    return kept.id
  }

  /** Adds to what is known of a payment. */
  const note = (id: number, news: Partial<Payment> | Traces) =>
    writeAll(readAll().map(kept => (kept.id === id ? { ...kept, ...news } : kept)))

  const forget = (...ids: number[]) => writeAll(readAll().filter(({ id }) => !ids.includes(id)))

  return { all, keep, note, forget }
}
