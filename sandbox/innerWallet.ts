import { purse } from './purse'

/** What an employer puts on the member's account, for meals and shopping at work. */
export const innerWallet = purse({
  name: '内部钱包余额',
  types: { spent: 1, recharged: 2, refunded: 3, adjusted: 4 },
})
