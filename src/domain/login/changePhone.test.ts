/*
 * Checks that a rejected request still counts as success once the refreshed member record shows
 * the new number.
 */
import { expect, test, vi } from 'vitest'
import { refreshMember } from '@/domain/session'
import { setStore } from '@/store'
import { changePhone } from './changePhone'

vi.mock('@/domain/session')

test('a new phone number counts as saved if the member’s record has it, even though the answer got lost', async () => {
  // The store holds a number and the argument is a text, so they must be compared as texts.
  vi.mocked(refreshMember).mockImplementation(async () => setStore('vuex_user', { phone: 13900000009 }))
  await expect(changePhone(Promise.reject(new TypeError('Failed to fetch')), '13900000009')).resolves.toBeUndefined()
})
