import { afterEach, expect, it, vi } from 'vitest'
import { sendOnce } from './sendOnce'
import { confirm } from '@/platform/feedback'
import { endSession } from '@/store'
import { hasCounted, PATIENCE } from '@/utils/failures'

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
  ['the same form counts as sent', false, true, 2, [2], undefined],
  ['a corrected form gives way to the one that has arrived', false, true, 3, [2], 'told'],
  ['a corrected form takes the place of one that has not', false, false, 3, [3], 'done'],
  ['another thing is sent as well', true, true, 3, [2, 3], 'done'],
])('after a lost answer and a lost look-up, %s', async (_, several, arrives, next, kept, outcome) => {
  const server = backEnd({ arrives })
  const once = sendOnce(server.mark, { several })
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg')
  const answer = await once(server.send, next).catch(failure => hasCounted(failure) && 'told')
  expect([server.kept, answer]).toEqual([kept, outcome])
})

it.each([
  ['the kept form itself', <T>(form: T) => form],
  ['a copy of it', <T>(form: T) => ({ ...form })],
])('recognises %s after a lost answer, and sends nothing but the form’s own fields', async (_, read) => {
  const server = backEnd()
  const form = { title: '张三' }
  const once = sendOnce(server.mark, { form, several: true })
  await expect(once(server.send, read(form))).rejects.toHaveProperty('msg')
  await once(server.send, read(form))
  expect(server.kept).toEqual([{ title: '张三' }])
})

it("isn't misled by another thing that arrives while the answer gets lost", async () => {
  const kept: string[] = []
  const once = sendOnce(async (what: string) => kept.filter(other => other === what).length, { several: true })
  const send = async () => {
    kept.push('another')
    throw lost
  }
  await expect(once(send, 'one')).rejects.toBe(lost)
})

it('asks the member to check the content if the first form may have arrived instead of the corrected one', async () => {
  let state = 0
  const once = sendOnce(async () => state)
  const lose = async () => Promise.reject(lost)
  await expect(once(lose, 2)).rejects.toBe(lost)
  const late = once(async () => {
    state++
    return lose()
  }, 3)
  expect(hasCounted(await late.catch((failure: unknown) => failure))).toBe(true)
})

it.each([
  ['is lost', async () => Promise.reject(lost)],
  ['is refused', async () => Promise.reject({ msg: '系统繁忙' })],
  ['takes long', () => new Promise<never>(() => {})],
])('sends a first try though the look-up before it %s', async (_, mark) => {
  vi.useFakeTimers()
  const sent = sendOnce(mark)(async what => what, 2)
  await vi.advanceTimersByTimeAsync(PATIENCE)
  expect(await sent).toBe(2)
})

it.each([
  ['there is no connection', () => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)],
  ['the session has ended', endSession],
])('sends nothing and passes the look-up’s failure on when %s', async (_, end) => {
  const send = vi.fn()
  const mark = async () => {
    end()
    throw lost
  }
  await expect(sendOnce(mark)(send, 2)).rejects.toBe(lost)
  expect(send).not.toHaveBeenCalled()
})

it('asks the member before it sends again, if the look-up before the first try had failed', async () => {
  const server = backEnd()
  const mark = vi.fn(server.mark).mockRejectedValueOnce(lost)
  const once = sendOnce(mark)
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg', '网络异常，暂时查不到结果，请稍后再试')
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await expect(once(server.send, 2)).rejects.toHaveProperty('msg')
  expect(server.kept).toEqual([2])
  vi.mocked(confirm).mockResolvedValueOnce(true)
  expect([await once(server.send, 2), server.kept]).toEqual(['done', [2, 2]])
})

it('passes on a refusal without a reason, and then sends again without a question', async () => {
  const refusal = { success: false }
  const once = sendOnce(async () => Promise.reject(lost))
  await expect(once(async () => Promise.reject(refusal), 2)).rejects.toBe(refusal)
  expect(await once(async what => what, 2)).toBe(2)
})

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
    const fate = fates.shift()
    if (fate === 'never arrives') throw lost
    redeem()
    if (fate === 'lost') throw lost
  }
  return server
}

it('redeems a code at the second try if the first never arrived, though another coupon has come meanwhile', async () => {
  const server = codes('never arrives')
  const send = async () =>
    server.send().catch((failure: unknown) => {
      server.coupons++
      throw failure
    })
  await sendOnce(async () => server.coupons, { sendsAgain: true })(send, 'A')
  expect(server).toMatchObject({ isUsed: true, coupons: 2 })
})

it.each(['系统繁忙，请稍后再试', '兑换码不存在'])('claims no success when the second try reads %s', async msg => {
  let [count, tries] = [0, 0]
  const send = async () => {
    count++
    throw tries++ ? { msg } : lost
  }
  await expect(sendOnce(async () => count, { sendsAgain: true })(send, msg)).rejects.toEqual({ msg })
})

it('takes a code for redeemed if it has arrived, though its answer got lost', async () => {
  const server = codes('lost')
  expect(await sendOnce(async () => server.coupons, { sendsAgain: true })(server.send, 'B')).toBeUndefined()
  expect(server.coupons).toBe(1)
})

it.each([
  ['never arrived', () => {}, undefined],
  ['has arrived late', (redeem: () => void) => redeem(), `${USED}，上一次提交可能已成功，请先查看`],
])('doesn’t take another new coupon for that of a code whose first try %s', async (title, happen, outcome) => {
  const server = codes('never arrives')
  const once = sendOnce(async () => server.coupons, { sendsAgain: true })
  const redeem = () => once(server.send, title)
  await expect(redeem()).rejects.toBe(lost)
  happen(server.redeem)
  server.coupons++
  expect(await redeem().catch(({ msg }) => msg)).toBe(outcome)
  expect(server.coupons).toBe(2)
})
