/*
 * Checks that `sendOnce` neither repeats a request that has succeeded nor drops one that hasn't,
 * when answers get lost. The tests pair a fake `mark` with a fake `send` that share a counter or
 * list, so a request can be carried out and still reject. Most call the returned function twice,
 * because what the first call notes decides what the second one does. The last tests use
 * `sendsAgain`, where the back end's own refusal of a used code settles the matter.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { sendOnce } from './sendOnce'
import { confirm } from '@/platform/feedback'
import { endSession } from '@/store'
import { hasCounted, PATIENCE } from '@/utils/failures'

// Vitest hoists this call above the imports, so `sendOnce` gets the mocked `confirm` too and a
// test can answer for the member.
vi.mock('@/platform/feedback')

afterEach(() => void vi.useRealTimers())

/** The failure for a lost answer. `lookUp` doesn't repeat a request after it, so each test knows how many are sent. */
const lost = { errMsg: 'request:fail status 502' }

/**
 * A back end that loses its answer to the first request, and its answer to the call of `mark` right after that request.
 * `arrives` tells whether the first request is carried out.
 */
function backEnd({ arrives = true } = {}) {
  const kept: unknown[] = []
  let looks = 0
  const mark = vi.fn(async () => {
    // The first look comes before the request and gives 0. Losing the second leaves the outcome
    // open, so the decision falls to the third look, in the next call.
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

// The columns after the title are `several`, `arrives`, the content of the second call, what the
// back end holds in the end, and the outcome. In the second row the mark was 0 before the form 2
// and is 1 when 3 is tried, so 3 is held back; in the third it is still 0, so 3 goes out.
it.each([
  ['the same form isn’t sent twice', false, true, 2, [2], undefined],
  ['a corrected form is held back if the first has arrived', false, true, 3, [2], 'told'],
  ['a corrected form is sent if the first hasn’t arrived', false, false, 3, [3], 'done'],
  ['a form that may be sent several times is sent with its new contents', true, true, 3, [2, 3], 'done'],
])('when the answer to a form gets lost, %s', async (_, several, arrives, next, kept, outcome) => {
  const server = backEnd({ arrives })
  const once = sendOnce(server.mark, { several })
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg')
  const answer = await once(server.send, next).catch(failure => hasCounted(failure) && 'told')
  expect([server.kept, answer]).toEqual([kept, outcome])
})

// By the second call the form also carries `lastTry` and `hasFailed`. If these weren't left out of
// the comparison, the content would look new, and with `several` it would be sent again.
it.each([
  ['the form itself', <T>(form: T) => form],
  ['a copy of the form', <T>(form: T) => ({ ...form })],
])('a kept form isn’t sent twice after a lost answer: %s', async (_, read) => {
  const server = backEnd()
  const form = { title: '张三' }
  const once = sendOnce(server.mark, { form, several: true })
  await expect(once(server.send, read(form))).rejects.toHaveProperty('msg')
  await once(server.send, read(form))
  expect(server.kept).toEqual([{ title: '张三' }])
})

it('a form doesn’t count as sent because a different form has arrived', async () => {
  const kept: string[] = []
  // `mark` counts only records equal to the content. It stays at 0 for "one" while "another"
  // arrives, so the original failure is passed on.
  const once = sendOnce(async (what: string) => kept.filter(other => other === what).length, { several: true })
  const send = async () => {
    kept.push('another')
    throw lost
  }
  await expect(once(send, 'one')).rejects.toBe(lost)
})

it('a member is told to check if their first form may have arrived in place of the corrected one', async () => {
  let state = 0
  const once = sendOnce(async () => state)
  const lose = async () => Promise.reject(lost)
  await expect(once(lose, 2)).rejects.toBe(lost)
  const late = once(async () => {
    // The mark goes from 0 to 1 during the second request, but the late first one could have
    // caused that as well, so success can't be reported for the content 3.
    state++
    return lose()
  }, 3)
  expect(hasCounted(await late.catch((failure: unknown) => failure))).toBe(true)
})

it.each([
  ['is lost', async () => Promise.reject(lost)],
  ['is refused', async () => Promise.reject({ msg: '系统繁忙' })],
  ['takes long', () => new Promise<never>(() => {})],
])('a form is sent even if the look-up before it %s', async (_, mark) => {
  // The fake clock has to be in place before `sendOnce` starts its wait, or advancing it by
  // `PATIENCE` wouldn't end the look-up that never settles.
  vi.useFakeTimers()
  const sent = sendOnce(mark)(async what => what, 2)
  await vi.advanceTimersByTimeAsync(PATIENCE)
  expect(await sent).toBe(2)
})

it.each([
  ['there is no connection', () => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)],
  ['the session has ended', endSession],
])('a form isn’t sent when %s', async (_, end) => {
  const send = vi.fn()
  const mark = async () => {
    // This happens inside `mark` because `sendOnce` notes the present session just before calling
    // it; ended earlier, the session wouldn't change during the look-up.
    end()
    throw lost
  }
  await expect(sendOnce(mark)(send, 2)).rejects.toBe(lost)
  expect(send).not.toHaveBeenCalled()
})

it('a member is asked before a form is sent again if the app can’t tell whether it has arrived', async () => {
  const server = backEnd()
  // The failed first look leaves no earlier value to compare with, so only the member can decide.
  // Declining keeps the note of the last request, which is why the next call asks again.
  const mark = vi.fn(server.mark).mockRejectedValueOnce(lost)
  const once = sendOnce(mark)
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg', '网络异常，暂时查不到结果，请稍后再试')
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg')
  expect(server.kept).toEqual([2])
  vi.mocked(confirm).mockResolvedValueOnce(true)
  expect([await once(server.send, 2), server.kept]).toEqual(['done', [2, 2]])
})

it('a member can send a form again after a refusal without being asked', async () => {
  const refusal = { success: false }
  const once = sendOnce(async () => Promise.reject(lost))
  await expect(once(async () => Promise.reject(refusal), 2)).rejects.toBe(refusal)
  expect(await once(async what => what, 2)).toBe(2)
})

/**
 * The 已 in this text matters: `sendOnce` takes a refusal containing it as a sign that an earlier
 * request may have succeeded.
 */
const USED = '该兑换码已被使用'

/** A back end that takes a code only once. `fates` says what happens to the first requests, one after the other. */
function codes(...fates: ('lost' | 'never arrives')[]) {
  const server = { coupons: 0, isUsed: false, redeem, send }
  function redeem() {
    if (server.isUsed) throw { msg: USED }
    server.isUsed = true
    server.coupons++
  }
  async function send() {
    // Once `fates` is used up, `shift` gives undefined and the request runs normally.
    const fate = fates.shift()
    if (fate === 'never arrives') throw lost
    redeem()
    if (fate === 'lost') throw lost
  }
  return server
}

it('a code is redeemed by a second request if the first never arrived', async () => {
  const server = codes('never arrives')
  const send = async () =>
    server.send().catch((failure: unknown) => {
      // Raises the mark from 0 to 1 although the code wasn't redeemed, as a coupon from elsewhere
      // would. The repeated request then redeems it, which makes 2.
      server.coupons++
      throw failure
    })
  await sendOnce(async () => server.coupons, { sendsAgain: true })(send, 'A')
  expect(server).toMatchObject({ isUsed: true, coupons: 2 })
})

it.each(['系统繁忙，请稍后再试', '兑换码不存在'])(
  'a code doesn’t count as redeemed if the second request is refused: %s',
  async msg => {
    let [count, tries] = [0, 0]
    const send = async () => {
      count++
      // The first request gets lost and the repeated one is refused with a text without 已, so the
      // refusal reaches the caller.
      throw tries++ ? { msg } : lost
    }
    await expect(sendOnce(async () => count, { sendsAgain: true })(send, msg)).rejects.toEqual({ msg })
  },
)

it('a code counts as redeemed if it has arrived, even though the answer got lost', async () => {
  const server = codes('lost')
  // The mark rises from 0 to 1, the repeated request is refused with `USED`, and that counts as
  // success without an answer.
  expect(await sendOnce(async () => server.coupons, { sendsAgain: true })(server.send, 'B')).toBeUndefined()
  expect(server.coupons).toBe(1)
})

it.each([
  ['never arrived', () => {}, undefined],
  ['has arrived late', (redeem: () => void) => redeem(), `${USED}，上一次提交可能已成功，请先查看`],
])(
  'a coupon from elsewhere doesn’t make a code count as redeemed: the first request %s',
  async (title, happen, outcome) => {
    const server = codes('never arrives')
    const once = sendOnce(async () => server.coupons, { sendsAgain: true })
    const redeem = () => once(server.send, title)
    await expect(redeem()).rejects.toBe(lost)
    happen(server.redeem)
    // The unrelated coupon arrives between the two calls. Both rows end with 2 coupons, so only
    // the outcome shows whether the second request redeemed the code or was refused.
    server.coupons++
    expect(await redeem().catch(({ msg }) => msg)).toBe(outcome)
    expect(server.coupons).toBe(2)
  },
)
