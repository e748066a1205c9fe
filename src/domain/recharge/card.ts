import type { CardAccount, StoredValueCard } from '@/types'
import { listOf, num } from '@/utils/values'

export const GENERAL = '通用账户'

/** The fuels that an account pays for. */
export const fuelsOf = ({ oils }: CardAccount, separator = '、'): string =>
  listOf(oils)
    .map(({ oilsidentifier }) => oilsidentifier)
    .join(separator)

/** What is left in an account, in yuan: of the money that was paid in (`balance`), and of gifts (`give`). */
export function balanceOf({ balanceAccounts }: StoredValueCard, { id }: CardAccount) {
  const { balance, give } = listOf(balanceAccounts).find(({ accountid }) => num(accountid) === num(id)) ?? {}
  return { balance: num(balance), give: num(give) }
}
