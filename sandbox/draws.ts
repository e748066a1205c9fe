import { purse } from './purse'

/** How often members may draw in a lottery. */
export const draws = (opening: number) =>
  purse({ name: '抽奖次数', types: { given: 1, spent: 2, refunded: 3 }, opening: () => opening })

/** The lottery for which payments, sign-ins and memberships bring draws. */
export const wheelDraws = draws(1)
