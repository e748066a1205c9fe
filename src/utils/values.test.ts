/*
 * Checks that `readAnswer` drops null and empty flags from a record but, when places are kept,
 * leaves undefined where a list held null.
 */
import { expect, test } from 'vitest'
import { readAnswer } from './values'

test('a "0" in a yes-or-no field of an answer doesn’t count as yes', () => {
  const answer = {
    isInsideUser: '0',
    isPaidUser: '1',
    isNull: '',
    issue: '0',
    price: '0',
    tags: [null, 'a'],
    car: null,
  }
  expect(readAnswer(answer)).toEqual({ isInsideUser: 0, isPaidUser: '1', issue: '0', price: '0', tags: ['a'] })
  expect(readAnswer(answer.tags, true)).toEqual([undefined, 'a'])
})
