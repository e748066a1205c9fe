/*
 * Tests how the app judges and recovers from failed requests, on a fake clock so that waits of up
 * to a minute take no real time. `answering` builds requests that resolve or reject after a set
 * delay, and `outcome` runs the clock and reports what came and when. The tables pair such
 * requests with the result and the second at which it must come.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { isGone, lookUp, optional, orArrived, outcomeUnknown } from './failures'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

// 失效 counts only at the end of the text: "链接已失效" is gone, but "登录已失效，请重新登录" goes on after it and
// isn't.
it.each([
  ['活动不存在或已结束', true],
  ['店铺不存在', true],
  ['提货券已下架', true],
  ['链接已失效', true],
  ['登录已失效，请重新登录', false],
  ['系统繁忙，请稍后再试', false],
  ['加载失败，请检查网络', false],
])('a member isn’t offered to load again what no longer exists: %s, gone %s', (text, gone) =>
  expect(isGone(text)).toBe(gone),
)

/**
 * Has no `msg`, and its `errMsg` begins with "request:fail", so it is lost and no refusal. With
 * `refusal` it is the other way round.
 */
const lost = { errMsg: 'request:fail' }
const refusal = { msg: '订单不存在' }

const answering = (ms: number, answer: string | object) => () =>
  new Promise<string>((resolve, reject) =>
    setTimeout(() => (typeof answer === 'string' ? resolve(answer) : reject(answer)), ms),
  )

/** Waits for an answer. Gives its value or failure, and after how many seconds it came. */
async function outcome(answer: Promise<unknown>) {
  const start = Date.now()
  // Both handlers are attached before the clock runs, so a rejection is never unhandled. The time
  // is read inside them, because `runAllTimersAsync` goes on to the last timer, which may be at 60
  // seconds.
  const settled = answer.then(
    given => [given, (Date.now() - start) / 1000],
    (failure: unknown) => [failure, (Date.now() - start) / 1000],
  )
  await vi.runAllTimersAsync()
  return settled
}

// `after` counts seconds from the first request, and `asked` counts requests. A lost answer at 1 s
// is followed by a pause of 2 s, so the second request starts at 3 s and answers at 4. A slow one
// is repeated at 5 s, and whichever succeeds first wins. The limit is 5 + 10 = 15 s.
it.each<
  [string, first: () => Promise<string>, second: () => Promise<string>, given: unknown, after: number, asked: number]
>([
  ['an answer in time', answering(4000, 'first'), answering(0, 'second'), 'first', 4, 1],
  ['a refusal', answering(1000, refusal), answering(0, 'second'), refusal, 1, 1],
  ['a lost answer', answering(1000, lost), answering(1000, 'second'), 'second', 4, 2],
  ['a slow answer', answering(6000, 'first'), answering(2000, 'second'), 'first', 6, 2],
  ['an answer that never comes', answering(60_000, 'first'), answering(1000, 'second'), 'second', 6, 2],
  ['a slow answer, and then a lost one', answering(9000, 'first'), answering(10, lost), 'first', 9, 2],
  ['a lost answer, and then a refusal', answering(1000, lost), answering(1000, refusal), refusal, 4, 2],
  [
    'two answers that never come',
    answering(60_000, ''),
    answering(60_000, ''),
    { errMsg: 'request:fail timeout' },
    15,
    2,
  ],
])(
  'the app asks a second time when an answer is slow or lost, but not when it is a refusal: %s',
  async (_, first, second, given, after, asked) => {
    const ask = vi.fn<() => Promise<string>>().mockImplementationOnce(first).mockImplementationOnce(second)
    expect(await outcome(lookUp(ask))).toEqual([given, after])
    expect(ask).toHaveBeenCalledTimes(asked)
  },
)

it.each<[string, answer: () => Promise<string>, given: string | undefined, after: number]>([
  ['in time', answering(4000, 'answer'), 'answer', 4],
  ['that never comes', answering(60_000, 'answer'), undefined, 5],
  ['that is refused', answering(1000, refusal), undefined, 1],
])(
  'a page waits no more than five seconds for an answer that it can do without: an answer %s',
  async (_, answer, given, after) => {
    expect(await outcome(optional(answer()))).toEqual([given, after])
  },
)

it.each([
  ['lost, and the change shows', lost, true, undefined],
  ['lost, and the change doesn’t show', lost, false, lost],
  ['lost, and nobody can tell', lost, undefined, outcomeUnknown()],
  ['refused, since an earlier request has arrived', refusal, true, undefined],
  ['refused, and nobody can tell', refusal, undefined, refusal],
])(
  'a change counts as made if it has arrived, even though its request failed: the answer is %s',
  async (_, failure, made, thrown) => {
    // Needs no run of the clock: `look` answers at once and so beats the time limit inside
    // `orArrived`.
    const outcome = orArrived(Promise.reject(failure), async () => made)
    if (thrown) await expect(outcome).rejects.toEqual(thrown)
    else await expect(outcome).resolves.toBeUndefined()
  },
)
