import { expect, test, vi } from 'vitest'
import { refreshMember } from '@/domain/session'
import { setStore } from '@/store'
import { changePhone } from './changePhone'

vi.mock('@/domain/session')

test('a change of the phone number whose answer got lost has succeeded if the member has the new number, even as a number', async () => {
  vi.mocked(refreshMember).mockImplementation(async () => setStore('vuex_user', { phone: 13900000009 }))
  await expect(changePhone(Promise.reject(new TypeError('Failed to fetch')), '13900000009')).resolves.toBeUndefined()
})
