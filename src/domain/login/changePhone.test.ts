import { expect, test, vi } from 'vitest'
import { refreshMember } from '@/domain/session'
import { setStore } from '@/store'
import { changePhone } from './changePhone'

vi.mock('@/domain/session')

test('a change whose answer got lost has arrived once the member has the new number, in whichever form it comes', async () => {
  vi.mocked(refreshMember).mockImplementation(async () => setStore('vuex_user', { phone: 13900000009 }))
  await expect(changePhone(Promise.reject(new TypeError('Failed to fetch')), '13900000009')).resolves.toBeUndefined()
})
