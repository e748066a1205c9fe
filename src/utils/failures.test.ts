import { expect, it, vi } from 'vitest'
import { askedOften, firstAnswer, isGone, orArrived, orEmpty, outcomeUnknown, unlessLost } from './failures'

it.each([
  ['活动不存在或已结束', true],
  ['店铺不存在', true],
  ['提货券已下架', true],
  ['链接已失效', true],
  ['登录已失效，请重新登录', false],
  ['系统繁忙，请稍后再试', false],
  ['加载失败，请检查网络', false],
])('%s: nothing brings it back: %s', (text, gone) => expect(isGone(text)).toBe(gone))

it('takes an answer that hangs for a lost one, so that nobody waits a minute for each look at a payment', async () => {
  vi.useFakeTimers()
  const answer = unlessLost(new Promise<string>(() => {}))
  await vi.advanceTimersByTimeAsync(5000)
  expect(await answer).toBeUndefined()
  vi.useRealTimers()
})

it('fills what a page can do without also when it comes late', async () => {
  vi.useFakeTimers()
  const asked = orEmpty(() => new Promise<{ count: number }>(resolve => setTimeout(resolve, 6000, { count: 2 })))
  await vi.advanceTimersByTimeAsync(5000)
  const answer = await asked
  expect(answer).toEqual({})
  await vi.advanceTimersByTimeAsync(1000)
  expect(answer).toEqual({ count: 2 })
  vi.useRealTimers()
})

const answering = (ms: number, text: string, fails = false) =>
  new Promise<string>((resolve, reject) => setTimeout(fails ? reject : resolve, ms, text))

it.each<[string, [() => Promise<string>, () => Promise<string>], string, number]>([
  ['an answer in time', [() => answering(4000, 'first'), () => answering(0, 'second')], 'first', 1],
  ['a failure in time', [() => answering(4000, 'lost', true), () => answering(0, 'second')], 'lost', 1],
  ['a slow answer', [() => answering(6000, 'first'), () => answering(2000, 'second')], 'first', 2],
  ['one that hangs', [() => answering(60_000, 'first'), () => answering(1000, 'second')], 'second', 2],
  ['a slow one after a failure', [() => answering(9000, 'first'), () => answering(10, 'lost', true)], 'first', 2],
  ['two failures', [() => answering(9000, 'lost', true), () => answering(10, 'lost too', true)], 'lost', 2],
])('asks once more only for what is slow: %s', async (_, answers, expected, times) => {
  vi.useFakeTimers()
  const ask = vi.fn<() => Promise<string>>()
  for (const answer of answers) ask.mockImplementationOnce(answer)
  const given = firstAnswer(ask).catch((failure: string) => failure)
  await vi.runAllTimersAsync()
  expect(await given).toBe(expected)
  expect(ask).toHaveBeenCalledTimes(times)
  vi.useRealTimers()
})

it('learns from a question that is asked often though every answer is slow, and once from each', async () => {
  vi.useFakeTimers()
  const refusal = { msg: '订单不存在' }
  const ask = vi
    .fn<() => Promise<string>>()
    .mockImplementationOnce(() => answering(6000, 'unpaid'))
    .mockImplementationOnce(() => answering(60_000, 'too late'))
    .mockImplementationOnce(() => answering(6000, 'paid'))
    .mockImplementation(() => Promise.reject(refusal))
  const look = askedOften(ask)
  const found: unknown[] = []
  for (let turn = 0; turn < 5; turn++) {
    const answer = look().catch((failure: unknown) => failure)
    await vi.advanceTimersByTimeAsync(7000)
    found.push(await answer)
  }
  expect(found).toEqual([undefined, 'unpaid', undefined, 'paid', refusal])
  vi.useRealTimers()
})

const lost = { errMsg: 'request:fail' }
const refusal = { success: false, msg: '订单正在支付' }

it.each([
  ['lost, and shows', lost, true, undefined],
  ['lost, and doesn’t show', lost, false, lost],
  ['lost, and nobody can tell', lost, undefined, outcomeUnknown()],
  ['refused, since an earlier one counts', refusal, true, undefined],
  ['refused, and nobody can tell', refusal, undefined, refusal],
])('a change that is %s', async (_, failure, made, thrown) => {
  const outcome = orArrived(Promise.reject(failure), async () => made)
  if (thrown) await expect(outcome).rejects.toEqual(thrown)
  else await expect(outcome).resolves.toBeUndefined()
})
