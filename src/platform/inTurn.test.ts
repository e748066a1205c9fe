/*
 * Tests `inTurn` with fetches whose end the tests decide.
 */
import { expect, it } from 'vitest'
import { inTurn } from './inTurn'

it('pages that load the same part of the app together go on in the order in which they asked', async () => {
  const answers: (() => void)[] = []
  // The three calls share one promise, so `answers` holds a single function. With a fetch for each
  // call it would hold three, and turn 3 would go on first.
  const load = inTurn(() => new Promise<void>(resolve => answers.push(resolve)))
  const order: number[] = []
  const all = Promise.all([1, 2, 3].map(turn => load().then(() => order.push(turn))))
  // Browsers may answer the last call first.
  for (const answer of answers.reverse()) {
    answer()
    await Promise.resolve()
  }
  await all
  expect(order).toEqual([1, 2, 3])
})

it('a script that failed to load is loaded again the next time', async () => {
  // Each fetch takes the next try, so the second call succeeds only if the failed promise has been
  // dropped.
  const tries = [() => Promise.reject(new Error('lost')), () => Promise.resolve('script')]
  const load = inTurn(() => tries.shift()!())
  await expect(load()).rejects.toThrow('lost')
  await expect(load()).resolves.toBe('script')
})
