import { beforeEach, expect, test } from 'vitest'
import type { MealCardMember, Sent } from '@/types'
import { useUserStore } from '.'

const member = (...ids: (number | string)[]): MealCardMember => {
  const sent: Sent<MealCardMember> = { appUserCardDtoList: ids.map(id => ({ id, companyName: `公司${id}` })) }
  return sent as MealCardMember
}

beforeEach(() => useUserStore().$reset())

test.each([
  ['keeps the remembered card in another order', [1, 2], [2, 1], 1],
  ['knows the card by an id that comes as text', [1, 2], ['2', '1'], '1'],
  ['takes the first card when the remembered one is gone', [1, 2], [3, 2], 3],
])('%s', (_, before, after, chosen) => {
  const store = useUserStore()
  store.setUserInfo(member(...before))
  store.setUserInfo(member(...after))
  expect(store.cardId).toBe(chosen)
  expect(store.userInfo).toMatchObject({ cardId: chosen, companyName: `公司${chosen}` })
})

test('a member without cards has no card fields', () => {
  const store = useUserStore()
  store.setUserInfo(member(1))
  store.setUserInfo({})
  expect(store).toMatchObject({ cardList: [], userInfo: {} })
  expect(store.userInfo).not.toHaveProperty('cardId')
})
