import { beforeEach, expect, test, vi } from 'vitest'
import { getUserInfo } from '@/api/appApi'
import { setStore, useRootStore } from '@/store'
import type { ApiResponse, MemberInfo, Sent } from '@/types'
import { adoptToken, logOut, refreshMember } from '.'

vi.mock('@/api/appApi')

const store = useRootStore()
const refresh = (answer: Sent<ApiResponse<MemberInfo>>, meanwhile = () => {}) => {
  vi.mocked(getUserInfo).mockImplementation(async () => {
    meanwhile()
    return answer as ApiResponse<MemberInfo>
  })
  return refreshMember()
}

beforeEach(() => {
  setStore('vuex_token', 'token')
  setStore('vuex_user', { name: '林晓路' })
})

test.each([
  ['a new record', { success: true, data: { id: 1, name: '马天成' } }, '马天成'],
  ['a failure', { success: false, code: 500 }, '林晓路'],
  ['the end of the session', { success: false, code: '1001' }, undefined],
  ['an answer that holds no member', { success: true }, undefined],
])('the member after %s', async (_, answer, name) => {
  await refresh(answer)
  expect(store.vuex_user.name).toBe(name)
})

test('the next member gets nothing of the last one', () => {
  setStore('vuex_vcard', { cardid: 5 as never })
  adoptToken('another token')
  expect([store.vuex_user, store.vuex_vcard]).toEqual([{}, {}])
})

test('an answer that comes after a logout brings no member back', async () => {
  await refresh({ success: true, data: { id: 1 } }, logOut)
  expect(store.vuex_user).toEqual({})
})
