import { roundMoney } from '@/utils/money'
import { Refusal, state } from './kit'
import type { Member } from './members'
import { timeText } from './times'

export interface About {
  time?: string
  /** The number of the order that the change belongs to. */
  orderno?: string
  /** How much of the amount is gift money. */
  gift?: number
  goods?: { goodsName: string; quantity: number }[]
  remark?: string
}

export interface Change extends About {
  id: number
  /** The reason, as the back end numbers it. */
  type: number
  name: string
  amount: number
  after: number
  time: string
}

export interface Bill extends Pick<About, 'goods'> {
  orderno: string
  title: string
}

const numbers = state(() => ({ last: 7000 }))

/**
 * Run when an order is refunded, or an unpaid one of the mall is closed: they give back what was taken for the order,
 * take back what it has brought, and correct its invoice.
 */
export const refunds: ((bill: Bill) => void)[] = []
export const refund = (bill: Bill) => refunds.forEach(giveBack => giveBack(bill))

/**
 * An account of something that members have an amount of, such as points. Only its history is kept, and the balance is
 * what the newest change says. So no amount changes without a line in the history. A change that would leave less than
 * nothing is refused.
 */
export function purse<Reason extends string, Holder extends object = Member>({
  name: purseName,
  types,
  opening = () => 0,
}: {
  name: string
  /** The number of each reason. If `returned` has one, it marks what a refund takes back from the member. */
  types: Record<Reason | 'spent' | 'refunded', number> & { returned?: number }
  /** What a holder has before the first change. */
  opening?: (holder: Holder) => number
}) {
  /** The newest first. */
  const book = state<{ holder: Holder; change: Change }[]>(() => [])

  const history = (holder: Holder): Change[] =>
    book.filter(entry => entry.holder === holder).map(({ change }) => change)

  const balance = (holder: Holder): number =>
    book.find(entry => entry.holder === holder)?.change.after ?? opening(holder)

  function change(holder: Holder, amount: number, reason: keyof typeof types, name: string, about: About = {}) {
    const after = roundMoney(balance(holder) + amount)
    if (after < 0) throw new Refusal(`${purseName}不足`)
    const { time = timeText() } = about
    book.unshift({ holder, change: { ...about, id: ++numbers.last, type: types[reason], name, amount, after, time } })
  }

  /** How much an order has changed the balance of each holder in all. */
  function sumsFor(orderno: string): Map<Holder, number> {
    const sums = new Map<Holder, number>()
    for (const entry of book)
      if (entry.change.orderno === orderno)
        sums.set(entry.holder, roundMoney((sums.get(entry.holder) ?? 0) + entry.change.amount))
    return sums
  }

  /** Adds the line for a refund. Its text names the payment that it gives back. */
  function changeBack(holder: Holder, amount: number, { orderno, title }: Bill) {
    const payment = book.find(({ change }) => change.orderno === orderno && change.type === types.spent)?.change
    const goods = payment?.amount === -amount ? payment.goods : undefined
    const reason = amount < 0 && types.returned ? 'returned' : 'refunded'
    change(holder, amount, reason, `${payment?.name ?? title}退款`, { orderno, goods })
  }

  refunds.push(bill => {
    for (const [holder, sum] of sumsFor(bill.orderno))
      if (sum) changeBack(holder, Math.max(-sum, -balance(holder)), bill)
  })

  return {
    balance,
    history,
    change,

    /** Takes what an order costs. */
    pay(holder: Holder, amount: number, { orderno, title, goods }: Bill) {
      if (amount) change(holder, -amount, 'spent', title, { orderno, goods })
    },

    /** Gives back what was taken for an order, up to the amount `most`, and returns how much it was. */
    giveBack(bill: Bill, most: number): number {
      let open = most
      for (const [holder, sum] of sumsFor(bill.orderno)) {
        const part = Math.min(-sum, open)
        if (part <= 0) continue
        changeBack(holder, part, bill)
        open = roundMoney(open - part)
      }
      return roundMoney(most - open)
    },

    /** Takes back what an order has brought, and leaves the member only `left` of it. */
    takeBack(bill: Bill, left: number) {
      for (const [holder, sum] of sumsFor(bill.orderno))
        if (sum > left) changeBack(holder, Math.max(left - sum, -balance(holder)), bill)
    },
  }
}
