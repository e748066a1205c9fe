import { expect, it, vi } from 'vitest'
import { isGone, unlessLost } from './failures'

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
