import { ref } from 'vue'
import { confirm, toast } from '@/platform/feedback'
import { getStorage, setStorage } from '@/platform/storage'
import { useRootStore } from '@/store'
import type { MemberInfo } from '@/types'

/** How far a payment is, as the back end says. */
export type PayState = 'paid' | 'paying' | 'failed' | 'unpaid'

interface Kept {
  id: number
  kind: string
  /** Nobody yet for a visitor, and right after a login; then it belongs to whoever is known first. */
  member?: MemberInfo['id']
  /** The member says that they haven't paid. What isn't paid by now never will be. */
  isGivenUp?: boolean
}

const KEY = 'openPayments'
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

/**
 * The member's payments of one kind whose outcome nobody knows. They outlive their page, a reload, the app and a logout,
 * so that nobody pays twice for want of an answer; another member on the same phone has nothing to do with them.
 * `name` is how the app speaks of such a payment, `deed` of making another one. `bought` follows one that has counted.
 */
export function openPayments<Payment extends object = object>(
  kind: string,
  name: string,
  deed = name,
  bought?: (payment: Payment) => void,
) {
  type Known = Pick<Kept, 'id' | 'isGivenUp'>
  type Open = Payment & Known
  const memberNow = () => useRootStore().vuex_user.id

  const all = (): Open[] =>
    readAll().filter(
      (kept): kept is Kept & Payment => kept.kind === kind && [undefined, memberNow()].includes(kept.member),
    )

  /** Adds a payment, or changes one that is there, whoever is logged in by then. */
  function keep({ id = Date.now() + Math.random(), ...payment }: Payment & Partial<Known>): number {
    const known = readAll().find(kept => kept.id === id)
    const others = readAll().filter(kept => kept.id !== id)
    writeAll([...others, { ...payment, id, kind, member: known?.member ?? memberNow() }])
    return id
  }

  const end = (...ended: number[]) => writeAll(readAll().filter(({ id }) => !ended.includes(id)))

  const giveUp = (id: number) => writeAll(readAll().map(kept => (kept.id === id ? { ...kept, isGivenUp: true } : kept)))

  const endAll = () => end(...all().map(({ id }) => id))

  /** Ends a payment that has counted. Several may learn so at once, and only the first one has news. */
  function count(id?: number): boolean {
    const payment = all().find(kept => kept.id === id)
    if (!payment) return false
    end(payment.id)
    bought?.(payment)
    return true
  }

  /** Asks what has come of payments, and tells of the first one that has counted after all. */
  async function findPaid<Found extends { state: PayState }>(
    ask: (payment: Open) => Promise<Found | undefined>,
    payments = all(),
  ): Promise<(Found & { payment: Open }) | undefined> {
    for (const payment of payments) {
      const found = await ask(payment).catch(console.error)
      if (!found || (found.state === 'paying' && !payment.isGivenUp)) continue
      if (found.state === 'paid') {
        if (count(payment.id)) toast(`上一笔${name}已支付成功`, { icon: 'success' })
        return { ...found, payment }
      }
      end(payment.id)
    }
  }

  /** Whether the member wants to pay though earlier payments may still count. */
  async function mayPayAgain(payments = all()): Promise<boolean> {
    if (!payments.length) return true
    const text = `上一笔${name}仍在处理中，再次${deed}将另行扣款，是否继续？`
    if (!(await confirm({ title: '提示', text }))) return false
    end(...payments.map(({ id }) => id))
    return true
  }

  return { all, keep, giveUp, end, endAll, count, findPaid, mayPayAgain }
}

export type OpenPayments<Payment extends object> = ReturnType<typeof openPayments<Payment>>
