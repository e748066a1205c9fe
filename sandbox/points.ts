import { purse } from './purse'

export const points = purse({
  name: '积分',
  types: {
    earned: 1,
    recharged: 2,
    campaign: 3,
    given: 4,
    spent: 5,
    certified: 6,
    survey: 7,
    refunded: 8,
    expired: 99,
  },
})
