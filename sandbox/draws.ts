import { purse } from './purse'

/** How many draws members have left in a lottery. Each member begins with `opening`. */
export const draws = (opening: number) =>
  purse({ name: '抽奖次数', types: { given: 1, spent: 2, refunded: 3 }, opening: () => opening })

/** The draws of the wheel. Members get more of them for payments, sign-ins and memberships. */
export const wheelDraws = draws(1)
