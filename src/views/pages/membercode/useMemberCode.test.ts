/*
 * Drives `useMemberCode` with fake timers and back-end calls that stay pending until a test
 * settles them, so each test picks the order and the timing of the answers. `open` runs the
 * composable in an effect scope, where an immediate watcher sends the first request before `open`
 * returns. Later requests join `requests` in order, so an index tells which one is being answered.
 * A test must wait after an answer or a change of `visible` or `kind`, because promise callbacks
 * and the watcher that sends requests run later.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { checkUserQrCodeExistsApi, generateUserQrCodeDataApi, getMemberDynamicCodeApi } from '@/api/lzApi'
import type { ApiResponse, MemberCode } from '@/types'
import type { CodeKind } from '@/domain/memberCode'
import { numeric } from '@/utils/values'
import { useMemberCode } from './useMemberCode'

vi.mock('@/api/lzApi')
vi.mock('@/platform/feedback')

interface Request {
  kind: CodeKind
  answer: (data?: MemberCode) => void
  fail: (reason: ApiResponse) => void
}

let requests: Request[]

const ask = (kind: CodeKind) =>
  new Promise<ApiResponse<MemberCode>>((resolve, fail) =>
    requests.push({ kind, answer: data => resolve({ success: true, data }), fail }),
  )

const lastRequest = () => requests.at(-1)!
/**
 * Even with 0 ms, this lets waiting promise callbacks and watchers run.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  vi.useFakeTimers()
  requests = []
  vi.mocked(getMemberDynamicCodeApi).mockImplementation(() => ask('member'))
  vi.mocked(generateUserQrCodeDataApi).mockImplementation(data =>
    ask((data as { cardType: number }).cardType === 1 ? 'wallet' : 'gift'),
  )
  // The reset keeps answers set by one test out of the next. By default a code is on record, so it
  // doesn't count as used.
  vi.mocked(checkUserQrCodeExistsApi)
    .mockReset()
    .mockResolvedValue({ data: { exists: true } })
})
afterEach(() => vi.useRealTimers())

/**
 * The scope takes the place of a component: `close` stops it, which triggers the composable's
 * `onScopeDispose`.
 */
function open(first: CodeKind) {
  const scope = effectScope()
  const [kind, visible] = [ref(first), ref(true)]
  const [received, used] = [vi.fn(), vi.fn()]
  const live = scope.run(() => useMemberCode(kind, visible, { received, used }))!
  return { ...live, kind, visible, received, used, close: () => scope.stop() }
}

test('a member sees their newest code, even if an older one arrives later', async () => {
  const { code, renew } = open('member')
  void renew()
  requests[1]!.answer({ payCode: '', memberCode: 'new' })
  await settle()
  requests[0]!.answer('old')
  await settle()
  expect(code.value).toBe('new')
})

test('a member can load their code again if it takes too long', async () => {
  const { code, error, renew } = open('member')
  await settle(5000)
  expect(error.value).toBe('获取二维码失败')
  requests[0]!.answer('late')
  await settle()
  expect([code.value, error.value]).toEqual(['late', ''])

  // With two requests open and no code on screen, the first answer shows although a newer request
  // is under way. The second then replaces it.
  void renew()
  void renew()
  requests[1]!.answer('first')
  await settle()
  expect(code.value).toBe('first')
  requests[2]!.answer('second')
  await settle()
  expect(code.value).toBe('second')

  const other = open('wallet')
  await settle(5000)
  // Hiding sends nothing. Showing again finds neither a code nor a running timer, so it asks anew:
  // three requests for the member code and two for the wallet make five.
  for (const isShown of [false, true]) {
    other.visible.value = isShown
    await nextTick()
  }
  expect(requests).toHaveLength(5)
})

test.each<[MemberCode | undefined, string]>([
  [62815501, '62815501'],
  [{ code: 62815501 }, '62815501'],
  [undefined, ''],
])('a member’s code shows, in whichever form the back end sends it: %j shows "%s"', async (data, text) => {
  const { code } = open('member')
  lastRequest().answer(data)
  await settle()
  expect(code.value).toBe(text)
})

test('a member who switches between the codes of card, wallet and vouchers never sees the wrong one', async () => {
  const { code, kind, visible } = open('wallet')
  kind.value = 'member'
  await nextTick()
  // The change of kind has set `former` to 2, so the answer to request 1 is dropped even though no
  // code shows yet.
  requests[0]!.answer('wallet code')
  await settle()
  expect(code.value).toBe('')
  requests[1]!.answer('member code')
  await settle()

  kind.value = 'gift'
  await nextTick()
  // The page is hidden before the watcher runs, so the return to `member` clears the voucher's
  // request but sends none of its own: the count stays at 3.
  visible.value = false
  kind.value = 'member'
  await nextTick()
  lastRequest().answer('gift code')
  await settle()
  expect([code.value, requests.length]).toEqual(['', 3])
})

test.each<CodeKind>(['wallet', 'gift'])(
  'a member gets a new code after a till has used the old one: %s',
  async kind => {
    const { code, used } = open(kind)
    lastRequest().answer('first')
    await settle()
    const checks: ((used: boolean) => void)[] = []
    vi.mocked(checkUserQrCodeExistsApi).mockImplementation(
      () => new Promise(resolve => checks.push(gone => resolve({ data: { exists: numeric(gone ? '0' : '1') } }))),
    )
    // Checks start after 5 and 10 seconds and both stay open. The first "0" starts a renewal,
    // which raises `newest`, so the second is ignored and the use is reported once.
    await settle(10_000)
    expect(checks).toHaveLength(2)
    checks.forEach(answer => answer(true))
    await settle()
    expect([code.value, used.mock.calls.length, requests.length]).toEqual(['first', 1, 2])
    lastRequest().answer('second')
    await settle()
    expect(code.value).toBe('second')
  },
)

test('a voucher’s code stays on the screen even if the back end doesn’t know it', async () => {
  // The code was never seen on record, so "doesn't exist" proves no use.
  vi.mocked(checkUserQrCodeExistsApi).mockResolvedValue({ data: { exists: false } })
  const { code } = open('gift')
  lastRequest().answer('first')
  await settle(20_000)
  expect([code.value, requests.length]).toEqual(['first', 1])
})

test('a member’s code is renewed after five minutes', async () => {
  const { code, visible } = open('member')
  lastRequest().answer('first')
  await settle(299_000)
  expect(requests).toHaveLength(1)
  await settle(1_250)
  expect([code.value, requests.length]).toEqual(['', 2])
  lastRequest().answer('second')
  await settle()

  visible.value = false
  await settle(200_000)
  visible.value = true
  await settle()
  expect(requests).toHaveLength(2)
  // Hidden for 200 and then 100 seconds, the code reaches its five minutes out of view. It is
  // replaced only when the page shows again.
  visible.value = false
  await settle(100_000)
  expect([code.value, requests.length]).toEqual(['second', 2])
  visible.value = true
  await settle()
  expect([code.value, requests.length]).toEqual(['', 3])
})

test('a member’s code is neither checked nor renewed while it is out of view', async () => {
  const { visible, used, close } = open('wallet')
  visible.value = false
  await nextTick()
  lastRequest().answer('first')
  await settle()
  expect(vi.getTimerCount()).toBe(0)

  // Holds back the answer to the check that starts on showing, so that it arrives after the page
  // is hidden again and must be ignored.
  let tellUse = () => {}
  vi.mocked(checkUserQrCodeExistsApi).mockReturnValueOnce(
    new Promise(resolve => (tellUse = () => resolve({ data: { exists: false } }))),
  )
  visible.value = true
  await settle()
  expect(vi.getTimerCount()).toBeGreaterThan(0)
  visible.value = false
  await nextTick()
  tellUse()
  await settle()
  expect([used.mock.calls.length, requests.length, vi.getTimerCount()]).toEqual([0, 1, 0])

  visible.value = true
  await settle(300_000)
  close()
  lastRequest().answer('for no one')
  await settle()
  expect([requests.length, vi.getTimerCount()]).toEqual([2, 0])
})

// Without a failure, the back end answers but sends no code. An empty failure has no text of its
// own, so the general one for that kind shows.
test.each<[CodeKind, ApiResponse | undefined, string]>([
  ['member', undefined, '获取会员码失败'],
  ['wallet', undefined, '获取内部钱包码失败'],
  ['gift', undefined, '获取提货券付款码失败'],
  ['wallet', { msg: '钱包已冻结' }, '钱包已冻结'],
  ['member', {}, '获取二维码失败'],
  ['gift', {}, '获取提货券付款码失败'],
])('a member reads that their code can’t be loaded: %s code, %o', async (kind, failure, text) => {
  const { error, loading } = open(kind)
  if (failure) lastRequest().fail(failure)
  else lastRequest().answer()
  await settle()
  expect([error.value, loading.value, vi.getTimerCount()]).toEqual([text, false, 0])
})
