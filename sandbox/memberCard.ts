import { roundMoney } from '@/utils/money'
import type { Member } from './members'
import { type Change, purse } from './purse'

const types = { spent: 0, recharged: 1, given: 2, refunded: 3, returned: 4, writtenDown: 5 }

/** The stored-value card has an account that pays for everything, and one for fuel alone. */
export const card = purse({ name: '会员卡余额', types })
export const fuelAccount = purse({ name: '加油账户余额', types })

interface CardChange extends Change {
  /** What it changed of the gifts in the account, and what it has left of them. They are spent last. */
  giving: number
  gifts: number
}

export function changesOf(account: typeof card, owner: Member): CardChange[] {
  let gifts = 0
  return account
    .history(owner)
    .toReversed()
    .map(change => {
      const before = gifts
      gifts = Math.min(roundMoney(before + (change.gift ?? 0)), change.after)
      return { ...change, gifts, giving: roundMoney(gifts - before) }
    })
    .toReversed()
}
