/*
 * Runs the mall session code with the real store and a mocked `request`, so each test decides what
 * the mall answers and when. The cases are about answers that come after a logout or in the wrong
 * order, refused logins, a guest's cart and shared requests for settings. All tests use one store,
 * which is why it is reset before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { request } from '@/api/mallClient'
import { setStorage } from '@/platform/storage'
import { beginSessionEpoch, setStore, useMallStore } from '@/store'
import { getCartNum, memberLogin, saveUserInfo, useMemberConfig } from '.'

vi.mock('@/api/mallClient')

const mall = useMallStore()
const tokens = { role: 'member', access_token: 'access', refresh_token: 'refresh' }

beforeEach(() => {
  vi.mocked(request).mockReset()
  localStorage.clear()
  mall.logout()
  // Without an app token `memberLogin` would return undefined before asking the mall.
  setStore('vuex_token', 'app token')
})

const logOut = () => {
  beginSessionEpoch()
  mall.logout()
}

test('a late answer from the mall doesn’t log a member in again who has logged out', async () => {
  // Logging out inside the mock puts the logout between the request and the handling of its
  // answer, so the epoch noted before no longer matches.
  vi.mocked(request).mockImplementation(async () => {
    logOut()
    return { state: 200, data: tokens }
  })
  await memberLogin()
  expect(mall.hasLogin).toBe(false)

  mall.memberLogin(tokens)
  await saveUserInfo()
  expect(mall.userCenterData).toEqual({})

  mall.memberLogin(tokens)
  vi.mocked(request).mockImplementation(async () => {
    logOut()
    return { state: 200, data: 5 }
  })
  expect(await getCartNum()).toBe(0)
})

test('the number at the cart is the newest, even if an older answer arrives later', async () => {
  const answers: ((data: number) => void)[] = []
  vi.mocked(request).mockImplementation(
    () => new Promise(resolve => answers.push(data => resolve({ state: 200, data }))),
  )
  mall.memberLogin(tokens)
  const counts = [getCartNum(), getCartNum()]
  // The second request is answered first, with 4. The 3 for the first request comes later and must
  // not replace it.
  answers[1]!(4)
  answers[0]!(3)
  await Promise.all(counts)
  expect(mall.cartNum).toBe(4)
})

test('a login to the mall counts as refused only if the mall itself refuses it', async () => {
  // An HTML page is no answer of the mall's, so the login rejects. State 255 is a refusal and
  // gives false.
  vi.mocked(request).mockResolvedValue('<h1>Back in a moment</h1>' as never)
  await expect(memberLogin()).rejects.toHaveProperty('errMsg')
  vi.mocked(request).mockResolvedValue({ state: 255 })
  expect(await memberLogin()).toBe(false)
})

test('a visitor’s cart stays on the phone until the mall knows the member', async () => {
  // The badge counts lines, not pieces: 1 + 2 lines of 5 pieces each make 3, and the groups `{}`
  // and `null` add nothing.
  const store = (lines: number) => ({ promotionCartGroupList: [{ cartList: Array(lines).fill({ buyNum: 5 }) }] })
  setStorage('cart_list', { storeCartGroupList: [store(1), store(2), {}, null] })
  mall.hasLogin = true
  vi.mocked(request).mockResolvedValue({ state: 257 })
  await memberLogin()
  await saveUserInfo()
  mall.logout()
  expect(mall.cartNum).toBe(3)
  expect(await getCartNum()).toBe(3)

  mall.memberLogin(tokens)
  // With both member records loaded, `saveUserInfo` removes `cart_list`, so the next logout finds
  // 0 lines.
  vi.mocked(request).mockResolvedValue({ state: 200 })
  await saveUserInfo()
  mall.logout()
  expect(mall.cartNum).toBe(0)
})

test('pages that ask for the mall’s settings at the same time share one request', async () => {
  // Settings are matched to names by position: the second entry belongs to `logo`, whose
  // `imageUrl` goes before its `value`.
  vi.mocked(request).mockResolvedValue({ state: 200, data: [{ value: '1' }, { imageUrl: 'a.png', value: 'a' }] })
  const both = await Promise.all([useMemberConfig(['super_is_enable']), useMemberConfig(['logo', 'super_is_enable'])])
  const config = { super_is_enable: '1', logo: 'a.png' }
  expect(both).toEqual([config, config])
  expect(vi.mocked(request).mock.calls).toEqual([
    [expect.objectContaining({ params: { str: 'super_is_enable,logo' } })],
  ])
})
