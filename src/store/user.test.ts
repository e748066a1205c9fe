/*
 * Checks which meal card stays chosen when the member's data is set again. The tests share one
 * store, so it is reset before each; otherwise a `cardId` left by one test would steer the next.
 */
import { beforeEach, expect, test } from 'vitest'
import type { MealCardMember, Sent } from '@/types'
import { useUserStore } from '.'

const member = (...ids: (number | string)[]): MealCardMember => {
  const sent: Sent<MealCardMember> = { appUserCardDtoList: ids.map(id => ({ id, companyName: `公司${id}` })) }
  return sent as MealCardMember
}

beforeEach(() => useUserStore().$reset())

// The first call picks card 1, as none is chosen yet. In the last case, 1 isn't among 3 and 2, so
// 3 takes its place.
test.each([
  ['the cards come in another order', [1, 2], [2, 1], 1],
  ['the ids of the cards come as text', [1, 2], ['2', '1'], '1'],
  ['the card is gone, so the first one takes its place', [1, 2], [3, 2], 3],
])('the meal card that a member uses stays the same while they have it: %s', (_, before, after, chosen) => {
  const store = useUserStore()
  store.setUserInfo(member(...before))
  store.setUserInfo(member(...after))
  expect(store.cardId).toBe(chosen)
  expect(store.userInfo).toMatchObject({ cardId: chosen, companyName: `公司${chosen}` })
})

test('a member who has no meal card any more doesn’t go on using the last one', () => {
  const store = useUserStore()
  store.setUserInfo(member(1))
  store.setUserInfo({})
  expect(store).toMatchObject({ cardList: [], userInfo: {} })
  // `toMatchObject` accepts any object where `{}` is expected, so a leftover `cardId` needs a
  // check of its own.
  expect(store.userInfo).not.toHaveProperty('cardId')
})
