/*
 * Checks when money may be sent, and what becomes of a payment whose outcome is unclear. `pay`
 * looks up earlier payments, may ask the member about them, prepares the next one, looks again and
 * only then sends. `settle` looks up the remembered payments and drops those that are decided. The
 * tests play the back end through `state`, which `look` reads at the moment of the call, and the
 * pay app through `send`. Time is faked, so waits pass only when a test moves the clock.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { confirm, toast } from '@/platform/feedback'
import { setStore } from '@/store'
import { paymentsOf, type PayEnd, type Said } from './payments'
import { byRecords, recordedPayments } from './records'
import { verdictOn, type PayState, type Traces } from './verdict'

vi.mock('@/platform/feedback')

/**
 * An Error stands for a back end that can't be reached. Tests change the value midway to let a
 * payment succeed later. It isn't reset between tests, so a test that depends on it sets it first.
 */
let state: PayState | Error
const paid = vi.fn<() => void>()
const takeBack = vi.fn(async () => {})
const look = async () => {
  if (state instanceof Error) throw state
  return { state }
}
const payments = paymentsOf<{ name?: string }, { state: PayState }>({ kind: 'recharge', look, paid, takeBack })
/**
 * An id brings a token with it. `logIn(undefined, 'token')` is a login that hasn't told yet who
 * the member is, and `logIn()` is a visitor.
 */
const logIn = (id?: number, token = id ? 'token' : '') => {
  setStore('vuex_token', token)
  setStore('vuex_user', id ? { id: id as never } : {})
}

/**
 * A bare Error leaves open whether money was taken, so `pay` ends as 'unknown' and remembers the
 * payment. An object with `msg`, like the next one, is a clear refusal and is thrown on to the
 * caller.
 */
const lost = new Error()
const refused = { msg: '余额不足' }
const send = vi.fn<() => Promise<Said | void>>()
const isHere = vi.fn(() => true)
const pay = () => payments.pay(async () => ({ payment: {}, send }), isHere)

/** Payments whose look-ups wait until the test answers them. */
function slowly() {
  // Holds one resolver per look-up, in the order of the calls, so that a test can answer late or
  // out of order.
  const answers: ((found: { state: PayState }) => void)[] = []
  const look = () => new Promise<{ state: PayState }>(resolve => answers.push(resolve))
  return { slow: paymentsOf<object, { state: PayState }>({ kind: 'meal', paid, takeBack, look }), answers }
}

beforeEach(() => {
  vi.useFakeTimers()
  // A reset also drops answers queued with the `Once` methods, which would otherwise reach the
  // next test. The defaults have to be set again after it.
  for (const mock of [toast, confirm, paid, takeBack, send]) vi.mocked(mock).mockReset()
  takeBack.mockResolvedValue()
  // A `send` that resolves with nothing counts as paid, even while `state` is 'unpaid'.
  send.mockResolvedValue()
  localStorage.clear()
  logIn(1)
})

/**
 * The test sets the clock to 1, so an end at 2 is still ahead, while an end at 1 has been reached:
 * the limit itself already counts as over.
 */
const [RUNNING, OVER] = [{ doubtEnds: 2 }, { doubtEnds: 1 }]

test.each<[what: string, state: PayState | undefined, traces: Traces, verdict: string]>([
  ['the order is paid', 'paid', { isCalledOff: true }, 'paid'],
  ['the order is closed', 'closed', {}, 'over'],
  ['the pay app has refused it', 'failed', {}, 'over'],
  ['the member has cancelled it, and the order is still unpaid', 'unpaid', { isCalledOff: true }, 'over'],
  ['the back end doesn’t answer', undefined, { isCalledOff: true, ...OVER }, 'open'],
  ['the server may still be at work', 'unpaid', RUNNING, 'open'],
  ['the server has had its time', 'unpaid', OVER, 'over'],
  ['WeChat or Alipay has it', 'unpaid', {}, 'open'],
  ['the back end waits for the pay app', 'paying', {}, 'open'],
])('the app knows whether a payment has succeeded, is over or may still succeed: %s', (_, given, traces, verdict) => {
  vi.setSystemTime(1)
  expect(verdictOn(given, traces)).toBe(verdict)
})

test.each<[what: string, before: string[], after: (string | number)[], state: PayState]>([
  ['the same records in another order', ['1', '2'], [2, 1], 'unpaid'],
  ['one more record', ['1', '2'], [1, 3, 2], 'paid'],
  ['one record less', ['1', '2'], [2], 'unpaid'],
])('a purchase counts as paid only once a new record of it has appeared: %s', async (_, before, after, expected) => {
  // `before` holds strings and `after` partly numbers, so records must match by their text. From
  // ['1', '2'] to [1, 3, 2] only 3 is new, which means paid; [2] brings nothing new, so it stays
  // unpaid.
  expect(await byRecords(async () => after).look({ before })).toEqual({ state: expected })
})

test.each<[what: string, before?: string[], after?: string[]]>([
  ['after the payment', ['1']],
  ['before the payment', undefined, ['1']],
])('the app can’t tell whether a purchase was paid if its records didn’t load %s', async (_, before, after) => {
  // A missing list must not pass for an empty one: with `before` unknown, record '1' would look
  // new and the purchase paid. Rejecting leaves the outcome open.
  await expect(byRecords(async () => after).look({ before })).rejects.toThrow()
})

test('a member is told only once that a payment has succeeded', async () => {
  state = 'paid'
  payments.keep({})
  // All three calls start while the payment is still remembered. Each reports it as `earlier`, but
  // only one may run `paid` and show the toast.
  const found = await Promise.all([1, 2, 3].map(() => payments.settle()))
  expect(found).toEqual(Array(3).fill(expect.objectContaining({ earlier: expect.objectContaining({ state }) })))
  expect(paid).toHaveBeenCalledOnce()
  expect(toast).toHaveBeenCalledOnce()
})

test.each<[string, payer: [id?: number, token?: string], reader: [id?: number], count: number]>([
  ['the same member', [1], [1], 1],
  ['another member', [1], [2], 0],
  ['a visitor after a member', [1], [], 0],
  ['a member whose login hadn’t told yet who they are', [undefined, 'token'], [1], 1],
  ['a member after a visitor', [], [1], 0],
  ['a visitor after a visitor', [], [], 1],
])('the app remembers a payment only for whoever has made it: %s', (_, payer, reader, count) => {
  // A payment made before the id is known belongs to whoever comes next. A visitor's payment is
  // different: it is kept for visitors, so a member who logs in later doesn't see it.
  logIn(...payer)
  payments.keep({})
  logIn(...reader)
  expect(payments.all()).toHaveLength(count)
})

test('a member is asked before paying again while an earlier payment may still succeed', async () => {
  state = 'unpaid'
  send.mockRejectedValueOnce(lost)
  expect(await pay()).toEqual({ end: 'unknown' })
  vi.mocked(confirm).mockResolvedValueOnce(false)
  expect(await pay()).toEqual({ end: 'declined' })

  // If the member says yes, the next payment is sent, and the app goes on checking the earlier one.
  vi.mocked(confirm).mockResolvedValueOnce(true)
  // The refused payment leaves nothing to check, but the lost one from the first call must stay
  // remembered. That is the one found paid below.
  send.mockRejectedValueOnce(refused)
  await expect(pay()).rejects.toBe(refused)
  state = 'paid'
  expect(await pay()).toMatchObject({ end: 'earlier' })
  // The two are the lost and the refused payment. The declined call and the last one stop before
  // sending.
  expect(send).toHaveBeenCalledTimes(2)
  expect(payments.all()).toHaveLength(0)
})

test('a member who agrees to pay again isn’t charged if the earlier payment has succeeded by then', async () => {
  state = 'unpaid'
  payments.keep({})
  // The earlier payment is settled while the question is still on screen, so it has left the list
  // by the time the member says yes. `pay` must notice this all the same.
  vi.mocked(confirm).mockImplementationOnce(async () => {
    state = 'paid'
    await payments.settle()
    return true
  })
  expect(await pay()).toMatchObject({ end: 'earlier' })
  expect(send).not.toHaveBeenCalled()
})

test('a member isn’t charged again if the earlier payment succeeds while the next is being prepared', async () => {
  state = 'unpaid'
  payments.keep({})
  vi.mocked(confirm).mockResolvedValueOnce(true)
  // The earlier payment succeeds after the member's yes, during the preparation. Only another look
  // between preparing and sending can find that.
  const begin = async () => {
    state = 'paid'
    return { payment: { name: 'next' }, send }
  }
  expect(await payments.pay(begin, isHere)).toMatchObject({ end: 'earlier' })
  expect(send).not.toHaveBeenCalled()
  // The order just prepared won't be paid, so it is taken back, and only that one.
  expect(takeBack).toHaveBeenCalledExactlyOnceWith({ name: 'next' })
})

test.each<[what: string, found: PayState | Error, cancelling: 'fulfilled' | 'refused', end: PayEnd, sent: number]>([
  ['isn’t charged again if it has succeeded all the same', 'paid', 'refused', 'earlier', 1],
  ['can pay again if the app can’t find out what has become of it', lost, 'refused', 'paid', 2],
  ['can pay again if the back end has cancelled the order, too', 'paid', 'fulfilled', 'paid', 2],
])('after cancelling a payment in the pay app, a member %s', async (_, found, cancelling, end, sent) => {
  state = 'unpaid'
  // When taking back is refused, the cancelled payment may still count, so the next `pay` has to
  // look it up. When it succeeds, the payment is done with, and even 'paid' no longer stops the
  // next one.
  if (cancelling === 'refused') takeBack.mockRejectedValue(refused)
  send.mockResolvedValueOnce('cancelled')
  expect(await pay()).toEqual({ end: 'cancelled' })
  await payments.settle()
  state = found
  const next = pay()
  // `pay` isn't awaited before this, because a wait inside it would never end while the faked
  // clock stands still.
  await vi.advanceTimersByTimeAsync(1000)
  expect(await next).toMatchObject({ end })
  // `sent` includes the first, cancelled payment, so 1 means that the second one never went out.
  expect(send).toHaveBeenCalledTimes(sent)
  expect(confirm).not.toHaveBeenCalled()
})

/** Buys something after an earlier purchase was called off. `found`: that purchase's state, if the back end answers. */
async function buyAgain(found: PayState | undefined, { fails = false, isAtOnce = false } = {}) {
  const look = async () => (found ? { state: found } : Promise.reject(lost))
  const purchases = paymentsOf<object, { state: PayState }>({ kind: 'couponPackage', look })
  // The member has cancelled and the pay app reports no payment, but the server has another minute
  // in which the purchase may still go through.
  purchases.keep({ isCalledOff: true, isUnpaid: true, doubtEnds: Date.now() + 60_000 })
  const begin = async () => (fails ? Promise.reject(refused) : { payment: {}, send })
  // A rejection becomes the outcome, so that one table can cover both refusals and normal ends.
  const outcome = await purchases.pay(begin, isHere, undefined, isAtOnce).catch((failure: unknown) => failure)
  return { outcome, left: purchases.all() }
}

test.each<[what: string, found: PayState | undefined, fails: boolean, outcome: object, sent: number]>([
  ['can buy again if it is still unpaid', 'unpaid', false, { end: 'paid' }, 1],
  ['can buy again if the app can’t find out what has become of it', undefined, false, { end: 'paid' }, 1],
  ['isn’t charged again if it has succeeded after all', 'paid', false, { end: 'earlier' }, 0],
  ['reads why the next purchase is refused', 'unpaid', true, refused, 0],
])('after cancelling a purchase, a member %s', async (_, found, fails, outcome, sent) => {
  expect((await buyAgain(found, { fails })).outcome).toMatchObject(outcome)
  expect(send).toHaveBeenCalledTimes(sent)
  expect(confirm).not.toHaveBeenCalled()
})

test('before the next payment, the app waits to learn what has become of a cancelled purchase', async () => {
  const { slow, answers } = slowly()
  slow.keep({ isCalledOff: true, isUnpaid: true, doubtEnds: Date.now() + 60_000 })
  const paying = slow.pay(async () => ({ payment: {}, send }), isHere)
  // Eight seconds is longer than a page waits in `settle`. An answer this late must still stop the
  // next payment.
  await vi.advanceTimersByTimeAsync(8000)
  answers[0]!({ state: 'paid' })
  expect(await paying).toMatchObject({ end: 'earlier' })
  expect(send).not.toHaveBeenCalled()
})

test('a member is asked before paying by card if a cancelled purchase may have been paid after all', async () => {
  vi.mocked(confirm).mockResolvedValueOnce(false)
  const { outcome, left } = await buyAgain(undefined, { isAtOnce: true })
  expect(outcome).toEqual({ end: 'declined' })
  expect(left).toHaveLength(1)
  await buyAgain('unpaid', { isAtOnce: true })
  // Both counts span the two purchases: the first is asked about and declined, the second is sent
  // without a question because the back end has answered 'unpaid'.
  expect(confirm).toHaveBeenCalledOnce()
  expect(send).toHaveBeenCalledOnce()
})

test('a member who begins a payment again while the first is being prepared pays only once', async () => {
  state = 'paid'
  let prepared!: () => void
  const slowly = payments.pay(async () => {
    await new Promise<void>(resolve => (prepared = resolve))
    return { payment: {}, send }
  }, isHere)
  // Lets the first `pay` get as far as `begin`, which sets `prepared`. The second call then starts
  // while the first has sent nothing yet.
  await vi.advanceTimersByTimeAsync(0)
  const again = pay()
  await vi.advanceTimersByTimeAsync(0)
  prepared()
  expect(await Promise.all([slowly, again])).toMatchObject([{ end: 'paid' }, { end: 'earlier' }])
  expect(send).toHaveBeenCalledOnce()
})

test.each([
  ['while earlier payments are looked up', 0],
  ['while the payment is being prepared', 1],
])('a member who leaves the page before a payment has begun isn’t charged: %s', async (_, prepared) => {
  // `prepared` plays two parts: with 0 the member is gone from the start, and with 1 they leave
  // during `begin`. It is also the number of orders to take back, since nothing exists to cancel
  // before `begin`.
  let isGone = !prepared
  const begin = async () => {
    isGone = true
    return { payment: {}, send }
  }
  expect(await payments.pay(begin, () => !isGone)).toEqual({ end: 'declined' })
  expect(send).not.toHaveBeenCalled()
  expect(takeBack).toHaveBeenCalledTimes(prepared)
  expect(payments.all()).toHaveLength(0)
})

test('once a payment has succeeded, the member is no longer asked about earlier ones', async () => {
  state = 'unpaid'
  payments.keep({})
  vi.mocked(confirm).mockResolvedValueOnce(true)
  expect(await pay()).toEqual({ end: 'paid' })
  expect(payments.all()).toHaveLength(0)
})

test.each<['cancelled' | 'paid', PayState, PayEnd]>([
  ['cancelled', 'unpaid', 'paid'],
  ['paid', 'paid', 'earlier'],
])(
  'a member who has closed the payment popup isn’t asked again once the pay app says "%s"',
  async (said, found, end) => {
    let say!: (said: 'cancelled' | 'paid') => void
    state = 'unpaid'
    // `later` is what a closed popup leaves behind: the page gets 'failed' at once, but the
    // payment stays remembered until the pay app's answer comes.
    send.mockResolvedValueOnce({ later: new Promise(resolve => (say = resolve)) })
    expect(await pay()).toEqual({ end: 'failed' })
    expect(payments.all()).toHaveLength(1)
    // The state must change before the pay app speaks, because its answer prompts a new look at
    // the back end.
    state = found
    say(said)
    await vi.advanceTimersByTimeAsync(0)
    expect(await pay()).toMatchObject({ end })
    expect(confirm).not.toHaveBeenCalled()
  },
)

test('an answer from before a payment failed doesn’t make the app forget that payment', async () => {
  const { slow, answers } = slowly()
  let say!: (said: 'failed') => void
  send.mockResolvedValueOnce({ later: new Promise(resolve => (say = resolve)) })
  void slow.pay(async () => ({ payment: {}, send }), isHere)
  await vi.advanceTimersByTimeAsync(0)
  say('failed')
  await vi.advanceTimersByTimeAsync(0)
  answers[1]!({ state: 'paid' })
  answers[0]!({ state: 'unpaid' })
  await vi.advanceTimersByTimeAsync(0)
  expect(slow.all()).toHaveLength(1)
})

test.each<Said | void>([undefined, 'paid'])(
  'a member isn’t told a second time that a payment has succeeded: the pay app says %s',
  async said => {
    // The payment is already remembered while `send` runs, so a `settle` in between finds it paid
    // and tells the member. `pay` must then end as 'earlier', so that the page doesn't announce it
    // again.
    send.mockImplementationOnce(async () => {
      state = 'paid'
      await payments.settle()
      return said
    })
    const [outcome] = await Promise.all([pay(), vi.advanceTimersByTimeAsync(0)])
    expect(outcome).toMatchObject({ end: 'earlier' })
  },
)

test('a member isn’t charged before the records of earlier purchases have loaded', async () => {
  const numbers = vi.fn(async () => ['1', '2'])
  // The answers come in this order: a failure, then ['1'], then ['1', '2']. The first stops `pay`
  // before sending. In the second attempt ['1'] is the state before; `send` is lost, but the new
  // record '2' proves the purchase paid.
  numbers.mockRejectedValueOnce(lost).mockResolvedValueOnce(['1'])
  const exchanges = recordedPayments({ kind: 'exchange', numbers })
  await expect(exchanges.pay(send, isHere)).rejects.toBe(lost)
  expect(send).not.toHaveBeenCalled()
  send.mockRejectedValueOnce(lost)
  await expect(exchanges.pay(send, isHere)).resolves.toBe('paid')
})

test('an order that a member cancels without a connection is cancelled once there is a connection', async () => {
  state = lost
  send.mockResolvedValueOnce('cancelled')
  expect(await pay()).toEqual({ end: 'cancelled' })
  // While the back end can't be reached, it is unknown whether the order was paid, so it isn't
  // cancelled yet. The later `settle` learns 'unpaid' and makes up for it.
  expect(takeBack).not.toHaveBeenCalled()
  state = 'unpaid'
  await payments.settle()
  expect(takeBack).toHaveBeenCalledOnce()
  await pay()
  expect(confirm).not.toHaveBeenCalled()
})

test('a page waits no more than five seconds for news of earlier payments, and later news still counts', async () => {
  const { slow, answers } = slowly()
  slow.keep({})
  const settling = slow.settle()
  await vi.advanceTimersByTimeAsync(5000)
  // The wait ends without news, but the look-up goes on. Its answer below still runs `paid`,
  // though `settle` has long returned.
  expect(await settling).toMatchObject({ earlier: undefined })
  answers.at(-1)!({ state: 'paid' })
  await vi.advanceTimersByTimeAsync(0)
  expect(paid).toHaveBeenCalledOnce()
})
