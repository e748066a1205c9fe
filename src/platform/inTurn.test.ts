import { expect, it } from 'vitest'
import { inTurn } from './inTurn'

it('answers callers in the order of their calls', async () => {
  const answers: (() => void)[] = []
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

it('loads a script again that failed to load', async () => {
  const tries = [() => Promise.reject(new Error('lost')), () => Promise.resolve('script')]
  const load = inTurn(() => tries.shift()!())
  await expect(load()).rejects.toThrow('lost')
  await expect(load()).resolves.toBe('script')
})
