/*
 * Checks `bargainState` against a table of orders, with numbers given both as numbers and as
 * strings. The rows cover the order of its conditions, where an earlier one wins over a later one.
 */
import { expect, test } from 'vitest'
import type { BargainOrder } from '@/types'
import { timeNow } from '@/utils/dates'
import { bargainState } from './bargain'

const soon = timeNow().add(1, 'hour').format('YYYY-MM-DD HH:mm:ss')
const past = timeNow().subtract(1, 'minute').format('YYYY-MM-DD HH:mm:ss')

// A bargain that hasn't begun stays open even after its end. With the full 9.9 won, a late order
// has succeeded, but status 2 makes it fail all the same. Winning 10 of 9.9 fits no state.
test.each([
  [{ iscut: 0, cut: 9.9 }, 'open'],
  [{ iscut: 0, cut: 9.9, endtime: past }, 'open'],
  [{ iscut: '1', cut: '9.9', money: '3.3', status: '0', endtime: soon }, 'running'],
  [{ iscut: 1, cut: 9.9, money: 3.3, status: 0 }, 'running'],
  [{ iscut: 1, cut: 9.9, money: 3.3, status: 1, endtime: past }, 'failed'],
  [{ iscut: 1, cut: 9.9, money: 9.9, status: 0, endtime: past }, 'succeeded'],
  [{ iscut: 1, cut: 9.9, money: 9.9, status: 2, endtime: past }, 'failed'],
  [{ iscut: 1, cut: 9.9, money: 10, status: 0, endtime: soon }, undefined],
])('a member sees how their bargain stands: %j is %s', (order, state) => {
  expect(bargainState(order as unknown as BargainOrder)).toBe(state)
})
