/*
 * Checks what clerks are told when they redeem a code and the answer gets lost or is a refusal.
 * The back end is mocked: `booked` is its list of redeemed coupons, and the mocked `confirm` runs
 * `work` at once, giving false if it rejects. Attempts that one test leaves open must not reach
 * the next, so storage is cleared before each.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { getCouponWriteOffPageAPI, getOrderWriteOffPageAPI, writeOffCodeAPI } from '@/api/lzApi'
import { confirm } from '@/platform/feedback'
import { writeOff } from './writeOff'

vi.mock('@/api/lzApi')
vi.mock('@/platform/feedback')

/**
 * Without `success: false`, a failure leaves the outcome open, so the attempt stays remembered.
 */
const lost = { errMsg: 'request:fail' }
const refusal = { success: false, msg: '该券已核销' }
const question = { text: '确认核销？' }
const coupon = { code: 'FD1', storeId: 1 as never }

let booked: object[]

beforeEach(() => {
  localStorage.clear()
  booked = []
  vi.mocked(getOrderWriteOffPageAPI).mockResolvedValue({})
  // Reads `booked` at the time of the call, since the tests replace the list later.
  vi.mocked(getCouponWriteOffPageAPI).mockImplementation(async () => ({ data: { records: booked } }))
  vi.mocked(confirm).mockImplementation(async ({ work = async () => {} }) =>
    work(() => true).then(
      () => true,
      () => false,
    ),
  )
})

test.each([
  ['the same bill', 100, true, undefined],
  ['another bill', 50, false, '订单价格：￥100\n'],
])(
  'a clerk who redeems a coupon again after a lost answer learns that it had worked: with %s',
  async (_, money, isDone, told) => {
    vi.mocked(writeOffCodeAPI).mockRejectedValueOnce(lost)
    expect(await writeOff(question, { ...coupon, money: 100 })).toBe(false)

    // The coupon is booked only during this request, so the check before sending finds nothing and
    // the refusal has to be explained afterwards.
    vi.mocked(writeOffCodeAPI).mockImplementationOnce(async () => {
      booked = [{ entityCode: 'FD1', updateTime: '2026-03-05 12:00:00' }]
      throw refusal
    })
    expect(await writeOff(question, { ...coupon, money })).toBe(isDone)
    const text = vi.mocked(confirm).mock.lastCall![0].text
    if (told) expect(text).toContain(told)
    else expect(text).toContain(question.text)
  },
)

test('a clerk reads why a coupon is refused', async () => {
  vi.mocked(writeOffCodeAPI).mockRejectedValueOnce(refusal)
  expect(await writeOff(question, coupon)).toBe(false)
  expect(vi.mocked(confirm).mock.lastCall![0].text).toBe('券码：FD1\n该券已核销')
})

test('after one store has handed over its part of an order, another store can still hand over its own', async () => {
  vi.mocked(writeOffCodeAPI).mockRejectedValueOnce(lost).mockResolvedValueOnce({})
  expect(await writeOff(question, coupon)).toBe(false)
  // The mocked list ignores the store, so only the store id in the key of the remembered attempt
  // keeps store 2 from being told that its part is done.
  booked = [{ entityCode: 'FD1' }]
  const other = { ...coupon, storeId: 2 as never }
  expect(await writeOff(question, other)).toBe(true)
  expect(vi.mocked(writeOffCodeAPI).mock.lastCall![0]).toMatchObject(other)
})
