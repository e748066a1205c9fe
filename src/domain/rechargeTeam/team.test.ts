/*
 * Checks two readings of a recharge team: its state with the member's next action, and the amount
 * of the first payment. The casts let rows leave out fields and mix strings with numbers, which
 * must read alike.
 */
import { expect, test } from 'vitest'
import type { ListedTeam, TeamPrice } from '@/types'
import { timeNow } from '@/utils/dates'
import { firstPayment, standingOf } from './team'

/**
 * Both times are relative to the start of the tests, so the rows don't age.
 */
const soon = timeNow().add(1, 'hour').format('YYYY-MM-DD HH:mm:ss')
const past = timeNow().subtract(1, 'minute').format('YYYY-MM-DD HH:mm:ss')

// A team without an end time reads as ended. A past end time changes the state text, but the
// actions `failed` and `done` outlast it, while paying and inviting don't.
test.each([
  [{ groupstatus: 1, endtime: soon }, '已参与，待成团', 'invite'],
  [{ groupstatus: 1, endtime: past }, '已结束', undefined],
  [{ groupstatus: 1 }, '已结束', undefined],
  [{ groupstatus: 3, endtime: soon }, '拼团失败', 'failed'],
  [{ groupstatus: 3, endtime: past }, '已结束', 'failed'],
  [{ groupstatus: '2', endtime: soon, finish: 0, isok: 0 }, '拼团成功', 'payFirst'],
  [{ groupstatus: 2, endtime: soon, finish: '0', isok: '1' }, '拼团成功', 'payRest'],
  [{ groupstatus: 2, endtime: past, finish: 0, isok: 1 }, '已结束', undefined],
  [{ groupstatus: 2, endtime: soon, finish: 2, isok: 1 }, '拼团成功', 'refresh'],
  [{ groupstatus: 2, endtime: past, finish: 1, isok: 1 }, '已结束', 'done'],
])('a member sees how their recharge team stands and what to do next: %j reads %s, %s', (team, state, action) => {
  expect(standingOf(team as unknown as ListedTeam)).toMatchObject({ state, action })
})

// Pattern 2 asks for `money`; pattern 1 asks for `beforemoney` with a deposit and `doormoney`
// without. A missing amount shows as a question mark.
test.each([
  [{ pattern: 2, money: '800', beforemoney: 10 }, '800'],
  [{ pattern: 1, prepay: '1', beforemoney: 10, doormoney: 1000 }, '10'],
  [{ pattern: 1, prepay: 0, beforemoney: 10, doormoney: 1000 }, '1000'],
  [{ pattern: 1, prepay: 1, doormoney: 1000 }, '？'],
  [undefined, '？'],
])('a member first pays the deposit for a recharge team, or all if there is no deposit: %j, %s', (price, amount) => {
  expect(firstPayment(price as unknown as TeamPrice)).toBe(amount)
})
