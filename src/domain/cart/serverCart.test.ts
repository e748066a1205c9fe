import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addOrUpShopCartApi } from '@/api/lzApi'
import { beginSessionEpoch } from '@/store'
import { cartLine } from './lines'
import { saveToServer, settleServerCart } from './serverCart'

vi.mock('@/api/lzApi')

const saved = () =>
  vi.mocked(addOrUpShopCartApi).mock.calls.map(([data]) => (data as { goods: { number: number }[] }).goods[0].number)

let number = 0
const counts = () => [{ ...cartLine({ id: 1 }, { id: 7 }), number }]
const change = (to: number) => {
  number = to
  saveToServer(counts)
}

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
  void settleServerCart()
  change(2)
  change(3)
  const settled = settleServerCart()
  expect(saved()).toEqual([1])
  answer({})
  await settled
  expect(saved()).toEqual([1, 3])
})

it('tries again what could not be saved, but not for another member', async () => {
  vi.mocked(addOrUpShopCartApi).mockRejectedValueOnce({ msg: '系统繁忙' })
  change(1)
  await expect(settleServerCart()).rejects.toEqual({ msg: '系统繁忙' })
  await settleServerCart()
  expect(saved()).toEqual([1, 1])
  change(2)
  beginSessionEpoch()
  await settleServerCart()
  expect(saved()).toEqual([1, 1])
})
