import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addOrUpShopCartApi } from '@/api/lzApi'
import { beginSessionEpoch } from '@/store'
import { cartLine } from './lines'
import { forgetUnsaved, saveToServer, settleServerCart, withUnsaved } from './serverCart'

vi.mock('@/api/lzApi')

const saved = () =>
  vi.mocked(addOrUpShopCartApi).mock.calls.map(([data]) => (data as { goods: { number: number }[] }).goods[0].number)

const line = (number: number) => ({ ...cartLine({ id: 1 }, { id: 7 }), number })
const change = (to: number) => saveToServer([line(to)])

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(addOrUpShopCartApi).mockReset().mockResolvedValue({})
})
afterEach(() => vi.useRealTimers())

it('saves what has changed within a second at once', async () => {
  for (const to of [1, 2, 3]) change(to)
  await vi.advanceTimersByTimeAsync(1000)
  expect(saved()).toEqual([3])
  await settleServerCart()
  expect(saved()).toEqual([3])
})

it('sends one request at a time, the next one with the newest counts', async () => {
  let answer!: (value: object) => void
  vi.mocked(addOrUpShopCartApi).mockImplementationOnce(() => new Promise(resolve => (answer = resolve)))
  change(1)
  await vi.advanceTimersByTimeAsync(1000)
  change(2)
  change(3)
  const settled = settleServerCart()
  expect(saved()).toEqual([1])
  answer({})
  await settled
  expect(saved()).toEqual([1, 3])
})

it('keeps what could not be saved and tries again, but not for another member', async () => {
  vi.mocked(addOrUpShopCartApi).mockRejectedValueOnce({ msg: '系统繁忙' })
  change(1)
  expect(await settleServerCart()).toEqual({ msg: '系统繁忙' })
  expect(withUnsaved([line(0)])).toEqual([line(1)])
  expect(await settleServerCart()).toBeUndefined()
  expect(withUnsaved([line(0)])).toEqual([line(0)])
  expect(saved()).toEqual([1, 1])
  change(2)
  beginSessionEpoch()
  await settleServerCart()
  expect(saved()).toEqual([1, 1])
})

it('sends nothing more once another member has logged in', async () => {
  let answer!: (value: object) => void
  vi.mocked(addOrUpShopCartApi).mockImplementationOnce(() => new Promise(resolve => (answer = resolve)))
  change(1)
  await vi.advanceTimersByTimeAsync(1000)
  change(2)
  beginSessionEpoch()
  answer({})
  await vi.advanceTimersByTimeAsync(1000)
  expect(saved()).toEqual([1])
})

it('tries again for those who wait while a save fails', async () => {
  let fail!: (failure: object) => void
  vi.mocked(addOrUpShopCartApi).mockImplementationOnce(() => new Promise((_, reject) => (fail = reject)))
  change(1)
  await vi.advanceTimersByTimeAsync(1000)
  const settled = settleServerCart()
  fail({ msg: '系统繁忙' })
  expect(await settled).toBeUndefined()
  expect(saved()).toEqual([1, 1])
})

it('puts nothing back that has been bought', async () => {
  change(1)
  forgetUnsaved([{ id: 7 }])
  await settleServerCart()
  expect(saved()).toEqual([])

  let fail!: (failure: object) => void
  vi.mocked(addOrUpShopCartApi).mockImplementationOnce(() => new Promise((_, reject) => (fail = reject)))
  change(2)
  await vi.advanceTimersByTimeAsync(1000)
  forgetUnsaved([{ id: 7 }])
  fail({ msg: '系统繁忙' })
  await settleServerCart()
  expect(saved()).toEqual([2])
})
