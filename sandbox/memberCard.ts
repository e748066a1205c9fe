import { roundMoney } from '@/utils/money'
import type { Member } from './members'
import { type Change, purse } from './purse'

const types = { spent: 0, recharged: 1, given: 2, refunded: 3, returned: 4, writtenDown: 5 }

/** The stored-value card has an account that pays for everything, one for fuel alone, and one for gas alone. */
export const card = purse({ name: '会员卡余额', types })
export const fuelAccount = purse({ name: '加油账户余额', types })
export const gasAccount = purse({ name: '加气账户余额', types })

interface CardChange extends Change {
  /**
   * How much of the change was gift money, and how much gift money is in the account after it. Gift money is spent
   * last.
   */
  giving: number
  gifts: number
}

export function changesOf(account: typeof card, owner: Member): CardChange[] {
  /** By order: how much it has changed the account so far, and how much of that was gift money. */
  const changed = new Map<string, { amount: number; giving: number }>()
  let gifts = 0
  return account
    .history(owner)
    .toReversed()
    .map(change => {
      const { orderno = '', amount, gift } = change
      const before = gifts
      const known = changed.get(orderno) ?? { amount: 0, giving: 0 }
      const sum = roundMoney(known.amount + amount)
      // After a refund, an order can't have cost more gift money than it has cost in all.
      const left = Math.abs(sum) < Math.abs(known.giving) ? sum : known.giving
      gifts = Math.min(roundMoney(before + (gift ?? (orderno ? left - known.giving : 0))), change.after)
      const giving = roundMoney(gifts - before)
      changed.set(orderno, { amount: sum, giving: roundMoney(known.giving + giving) })
      return { ...change, gifts, giving }
    })
    .toReversed()
}
