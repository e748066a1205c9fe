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
  member?: MemberInfo['id']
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
 * `name` is how the app speaks of such a payment, `deed` of making another one.
 */
export function openPayments<Payment extends object = object>(kind: string, name: string, deed = name) {
  type Open = Payment & { id: number }
  const memberNow = () => useRootStore().vuex_user.id

  const all = (): Open[] =>
    readAll().filter((kept): kept is Kept & Payment => kept.kind === kind && kept.member === memberNow())

  /** Adds a payment, or changes one that is there, whoever is logged in by then. */
  function keep({ id = Date.now() + Math.random(), ...payment }: Payment & { id?: number }): number {
    const known = readAll().find(kept => kept.id === id)
    const others = readAll().filter(kept => kept.id !== id)
    writeAll([...others, { ...payment, id, kind, member: known ? known.member : memberNow() }])
    return id
  }

  const end = (...ended: number[]) => writeAll(readAll().filter(({ id }) => !ended.includes(id)))

  const endAll = () => end(...all().map(({ id }) => id))

  /** Asks what has come of payments, and tells of the first one that has counted after all. */
  async function findPaid<Found extends { state: PayState }>(
    ask: (payment: Open) => Promise<Found | undefined>,
    payments = all(),
  ): Promise<(Found & { payment: Open }) | undefined> {
    for (const payment of payments) {
      const found = await ask(payment).catch(console.error)
      if (!found || found.state === 'paying') continue
      end(payment.id)
      if (found.state !== 'paid') continue
      toast(`上一笔${name}已支付成功`, { icon: 'success' })
      return { ...found, payment }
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

  return { all, keep, end, endAll, findPaid, mayPayAgain }
}

export type OpenPayments<Payment extends object> = ReturnType<typeof openPayments<Payment>>
