/*
 * Checks what the app keeps of a member when the back end confirms them, denies them or answers
 * late. The request for the record is mocked while the stores are real and shared by the tests, so
 * each test starts from the same token, name and mall session.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getUserInfo } from '@/api/appApi'
import { getStorage, setStorage } from '@/platform/storage'
import { setStore, useMallStore, useRootStore } from '@/store'
import type { ApiResponse, MemberInfo, Sent } from '@/types'
import { adoptToken, logOut, refreshMember } from '.'

vi.mock('@/api/appApi')

const root = useRootStore()
const mall = useMallStore()
/**
 * Runs `meanwhile` after `refreshMember` has noted its epoch and number, but before the answer
 * arrives.
 */
const refresh = (answer: Sent<ApiResponse<MemberInfo>>, meanwhile: () => unknown = () => {}) => {
  vi.mocked(getUserInfo).mockImplementation(async () => {
    await meanwhile()
    return answer as ApiResponse<MemberInfo>
  })
  return refreshMember()
}

beforeEach(() => {
  setStore('vuex_token', 'token')
  // Without an `id`, `setMember` finds no former member and skips its own clean-up.
  setStore('vuex_user', { name: '林晓路' })
  Object.assign(mall, { hasLogin: true, cartNum: 3 })
})

test.each([
  ['a new record', { success: true, data: { id: 1, name: '马天成' } }, '马天成'],
  ['the end of the session', { success: false, code: '1001' }, undefined],
  ['an answer that holds no member', { success: true }, undefined],
])('a member stays logged in only while the back end knows them: after %s', async (_, answer, name) => {
  await refresh(answer)
  expect(root.vuex_user.name).toBe(name)
  expect(mall).toMatchObject(name ? { hasLogin: true, cartNum: 3 } : { hasLogin: false, cartNum: 0 })
})

test('the next member gets none of the former member’s data', () => {
  setStore('vuex_vcard', { cardid: 5 as never })
  setStorage('driverData', { steerPlate: '新B70365' })
  setStorage('token', 'token')
  // The deletion here rests on the old token: it makes `replaceSession` call `forgetMember`.
  adoptToken('another token')
  const kept = [getStorage('driverData'), getStorage('token')]
  expect([root.vuex_user, root.vuex_vcard, ...kept]).toEqual([{}, {}, undefined, undefined])
})

test('a late answer with an older record of the member doesn’t replace the newer one', async () => {
  // The inner request starts later but is answered first, so the outer answer has the lower number
  // and is dropped.
  await refresh({ success: true, data: { id: 1, name: 'former' } }, () =>
    refresh({ success: true, data: { id: 1, name: 'present' } }),
  )
  expect(root.vuex_user.name).toBe('present')
})

test('an answer that comes after a logout doesn’t bring the member’s data back', async () => {
  // No newer request exists here, so only the changed epoch rejects the answer.
  await refresh({ success: true, data: { id: 1 } }, logOut)
  expect(root.vuex_user).toEqual({})
})
