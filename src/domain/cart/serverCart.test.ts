/*
 * Checks when dish changes reach the server's cart, and that an old answer can't undo newer ones.
 * The real `menuCart` and save queue run against a mocked back end and fake timers: `change` makes
 * a tap, `settleServerCart` or a second of fake time sends it, and the recorded requests show what
 * was sent. The queue lives in module variables that outlast a test, so a new session is begun
 * before each one, which makes the queue drop leftover lines.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { addOrUpShopCartApi } from '@/api/lzApi'
import { beginSessionEpoch } from '@/store'
import { menuCart } from './cart'
import { cartLine } from './lines'
import { askForCounts, forgetUnsaved, saveToServer, settleServerCart } from './serverCart'

vi.mock('@/api/lzApi')

const TEA = 7
const LAMB = 8

const batches = () =>
  vi
    .mocked(addOrUpShopCartApi)
    .mock.calls.map(([data]) =>
      (data as { goods: { goodsId: number; number: number }[] }).goods.map(({ goodsId, number }) => [goodsId, number]),
    )
const saved = () => batches().map(([first]) => first![1])

const line = (number: number, id = TEA) => ({ ...cartLine({ id: 1 }, { id }), number })

/** Changes the number of pieces of a dish, as a tap in a menu does. */
function change(to: number, id = TEA, look?: Promise<unknown>) {
  menuCart.fill([line(to, id)])
  saveToServer([line(to, id)], look)
}

/** Leaves the next save without an answer until the test gives one. */
function hold() {
  let answer!: { resolve: (value: object) => void; reject: (failure: object) => void }
  vi.mocked(addOrUpShopCartApi).mockImplementationOnce(
    () => new Promise((resolve, reject) => (answer = { resolve, reject })),
  )
  // The promise's functions exist only once the request has been sent, so this gives a function
  // that reads them later, not their present value.
  return () => answer
}

beforeEach(() => {
  vi.useFakeTimers()
  beginSessionEpoch()
  menuCart.clear()
  // The reset also wipes the recorded calls, so `saved` starts empty in each test.
  vi.mocked(addOrUpShopCartApi).mockReset().mockResolvedValue({})
})
afterEach(() => vi.useRealTimers())

it('several taps on a dish within a second are saved together', async () => {
  for (const to of [1, 2, 3]) change(to)
  await vi.advanceTimersByTimeAsync(1000)
  expect(saved()).toEqual([3])
  await settleServerCart()
  expect(saved()).toEqual([3])
})

it('what a member changes while the cart is being saved is saved right afterwards', async () => {
  const answer = hold()
  change(1)
  await vi.advanceTimersByTimeAsync(1000)
  change(2)
  change(3)
  const settled = settleServerCart()
  await vi.advanceTimersByTimeAsync(0)
  expect(saved()).toEqual([1])
  // This answer covers the line with 1 piece, but `unsaved` now holds a newer line object with 3,
  // so the running save goes round again. The 2 is never sent.
  answer().resolve({})
  await settled
  expect(saved()).toEqual([1, 3])
})

it('a change in the cart that couldn’t be saved is sent again, unless somebody else has logged in', async () => {
  vi.mocked(addOrUpShopCartApi).mockRejectedValueOnce({ msg: '系统繁忙' })
  change(1)
  expect(await settleServerCart()).toEqual({ msg: '系统繁忙' })
  expect(await settleServerCart()).toBeUndefined()
  expect(saved()).toEqual([1, 1])
  change(2)
  beginSessionEpoch()
  await settleServerCart()
  expect(saved()).toEqual([1, 1])
})

it('when the back end refuses a dish, the other dishes in the cart are still saved', async () => {
  vi.mocked(addOrUpShopCartApi).mockImplementation(async data => {
    if (JSON.stringify(data).includes(`"goodsId":${TEA}`)) throw { msg: '库存不足' }
    return {}
  })
  change(1)
  await settleServerCart()
  // The tea is still unsaved, so the next save sends tea and lamb together. Once that is refused,
  // it tries each alone, and the lamb's request comes last.
  change(2, LAMB)
  expect(await settleServerCart()).toEqual({ msg: '库存不足' })
  expect(batches().at(-1)).toEqual([[LAMB, 2]])

  vi.mocked(addOrUpShopCartApi).mockReset().mockResolvedValue({})
  expect(await settleServerCart()).toBeUndefined()
  expect(batches()).toEqual([[[TEA, 1]]])
})

it('a member’s cart isn’t saved any more once another member has logged in', async () => {
  const answer = hold()
  change(1)
  await vi.advanceTimersByTimeAsync(1000)
  change(2)
  // The running save stops when it next checks the session, and the timer started by the second
  // tap finds a new session and drops the line with 2.
  beginSessionEpoch()
  answer().resolve({})
  await vi.advanceTimersByTimeAsync(1000)
  expect(saved()).toEqual([1])
})

it('when a page waits for the cart to be saved, a failed save is repeated at once', async () => {
  const answer = hold()
  change(1)
  await vi.advanceTimersByTimeAsync(1000)
  const settled = settleServerCart()
  answer().reject({ msg: '系统繁忙' })
  expect(await settled).toBeUndefined()
  expect(saved()).toEqual([1, 1])
})

it('a dish that has been paid for isn’t saved in the cart again', async () => {
  change(1)
  forgetUnsaved([{ id: TEA }])
  await settleServerCart()
  expect(saved()).toEqual([])

  const answer = hold()
  change(2)
  await vi.advanceTimersByTimeAsync(1000)
  // The request under way can't be recalled, but after its refusal there is no line left to
  // repeat.
  forgetUnsaved([{ id: TEA }])
  answer().reject({ msg: '系统繁忙' })
  await settleServerCart()
  expect(saved()).toEqual([2])
})

// Each row gives what happens between request and answer, and how many pieces of tea are left. A
// saved tap is no longer in `unsaved`, so only the moments noted in `changes` protect its 2 from
// the old 5.
it.each<[string, (take: (counts: number) => Promise<void>) => Promise<unknown> | void, number]>([
  ['nothing', () => {}, 5],
  ['a tap', () => change(2), 2],
  ['a tap that has been saved', () => (change(2), settleServerCart()), 2],
  ['a purchase', () => (menuCart.forget([{ id: TEA, number: 1 }]), forgetUnsaved([{ id: TEA }])), 0],
  ['a newer answer', take => take(3), 3],
  ['another member', () => (menuCart.clear(), beginSessionEpoch()), 0],
])('an old answer doesn’t undo what has happened to the cart since then: %s', async (_, happen, left) => {
  menuCart.fill([line(1), line(1, LAMB)])
  const takeCounts = await askForCounts()
  await happen(async number => (await askForCounts())([line(number)]))
  takeCounts([line(5)])
  expect(menuCart.numberOf(TEA)).toBe(left)
})

it('a tapped dish is saved only after the app knows which dishes have been paid for', async () => {
  let end!: (value?: unknown) => void
  change(2, TEA, new Promise(resolve => (end = resolve)))
  const asking = askForCounts()
  // This is well past the one-second pause, yet the save still waits for `look`.
  await vi.advanceTimersByTimeAsync(3000)
  expect(saved()).toEqual([])
  end()
  await asking
  expect(saved()).toEqual([2])
})
