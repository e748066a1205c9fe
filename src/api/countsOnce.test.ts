/*
 * Runs both guards against a pretend back end that loses answers, and checks what has arrived
 * there and what the caller learns. Each case makes two tries with one guard, since the guard
 * remembers the first.
 */
import { expect, it, vi } from 'vitest'
import { countsOnce, eachCountsOnce } from './countsOnce'
import { hasCounted } from '@/utils/failures'

const lost = { errMsg: 'request:fail' }

/** A back end whose first answer gets lost, and the look-up after it too. */
function backEnd({ arrives = true } = {}) {
  const kept: unknown[] = []
  let looks = 0
  // The first look comes before the first try, the second after its lost answer. The third, before
  // the next try, gives 1 if the first has arrived, else 0.
  const mark = vi.fn(async () => {
    if (++looks === 2) throw lost
    return kept.length
  })
  let tries = 0
  const send = async (what: unknown) => {
    const isFirst = ++tries === 1
    if (!isFirst || arrives) kept.push(what)
    if (isFirst) throw lost
    return 'done'
  }
  return { kept, mark, send }
}

it.each([
  ['the same is a success', countsOnce, true, 2, [2], undefined],
  ['a corrected form gives way to the one that has arrived', countsOnce, true, 3, [2], 'told'],
  ['a corrected form takes the place of one that has not', countsOnce, false, 3, [3], 'done'],
  ['another thing goes out as well', eachCountsOnce, true, 3, [2, 3], 'done'],
])('after a lost answer and a lost look-up, %s', async (_, guard, arrives, next, kept, outcome) => {
  const server = backEnd({ arrives })
  const once = guard(server.mark)
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg')
  const answer = await once(server.send, next).catch(failure => hasCounted(failure) && 'told')
  expect([server.kept, answer]).toEqual([kept, outcome])
})

it("doesn't take a corrected form for the one that counts, when the first may have come late", async () => {
  let state = 0
  const once = countsOnce(async () => state)
  const lose = async () => Promise.reject(lost)
  await expect(once(lose, 2)).rejects.toBe(lost)
  // The look before this try still gives 0, so it goes out; afterwards the state is 1. Either try
  // may have caused that, so the guard can't report success for 3.
  const late = once(async () => {
    state++
    return lose()
  }, 3)
  expect(hasCounted(await late.catch((failure: unknown) => failure))).toBe(true)
})
