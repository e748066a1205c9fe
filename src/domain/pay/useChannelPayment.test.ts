/*
 * Drives the payment page of `useChannelPayment` from tap to outcome, with the page stack and
 * `channelPayments` running for real, while the platform and the back end are mocks and time is
 * faked. A test first puts the back end's answers into `states` (or the member's newest order into
 * `newestOrder`), then calls `tap` to pay and come back, and `say` to answer the page's question.
 * `result` then reads what the member sees. `payment`, `states` and `newestOrder` are shared
 * between tests, and so is the list of unfinished payments, which `beforeEach` empties before it
 * opens the page.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent, ref } from 'vue'
import { confirm } from '@/platform/feedback'
import { appTomini } from '@/platform/outside'
import { openPayAddress, startPay } from '@/platform/payment'
import { back, PageStack, push, redirect, relaunch, startStack, topPage } from '@/runtime'
import { pinia } from '@/store'
import type { PayOrderResult } from '@/types'
import { payState, useChannelPayment } from './useChannelPayment'
import { channelPayments } from './useCurrentPayment'

// Vitest moves these calls above the imports, so the modules under test already get the mocks when
// they load.
vi.mock('@/platform/feedback')
vi.mock('@/platform/log4js')
vi.mock('@/platform/outside')
vi.mock('@/platform/payment')

const home = '/pages/home/index'
const cashier = '/pagesLz/order/confirm'

/**
 * The tests hang on the difference between these two failures. After `refused` the payment is
 * over, and the member reads its `msg`. After `lost` nobody knows whether money was taken, so the
 * page has to ask about the order.
 */
const lost = { errMsg: 'request:fail', errCode: 0 }
const refused = { success: false, msg: '库存不足' }
/**
 * Repeats the text of `RESULT_UNKNOWN` instead of importing it, so a changed wording there makes
 * these tests fail.
 */
const unknown = '网络异常，暂时查不到支付结果，请稍后再试'

/** The back end's answers, one for each query: the state of the order, or a failure. The last answer is repeated. */
let states: (number | object)[]
const pay = vi.fn<(payName: string, pass: unknown, doubt: () => void) => Promise<PayOrderResult>>()
const findOrder = vi.fn(async () => {
  // With [-1, lost, 1], the first query gets -1, the second rejects, and the third and later ones
  // get 1. Reading uses up the list, so a test that goes on with other answers assigns a new one.
  const status = states.length > 1 ? states.shift()! : states[0]
  if (typeof status === 'object') throw status
  return { state: payState(status), order: { orderno: 'A1' } }
})

const payments = channelPayments<{ orderno: string }>({
  kind: 'membership',
  // Stands in for the back end on both pages. The first page knows its order number. The second
  // one passes an empty number, so a paid order has to be recognised as one that isn't in
  // `before`: with ['A0'] before and 'A1' now, 'A1' is looked up; with 'A0' now, there is no order
  // yet. Without `before`, any newest order counts as new.
  async look({ orderno, before, isCalledOff }) {
    if (orderno) return findOrder()
    if (newestOrder instanceof Error) throw newestOrder
    const made = newestOrder && !before?.includes(newestOrder) ? newestOrder : undefined
    return made
      ? { ...(await findOrder()), orderno: made }
      : { state: isCalledOff ? 'closed' : 'paying', order: { orderno } }
  },
})

/**
 * Set whenever one of the two pages below is set up. After a restart or a redirect it therefore
 * belongs to the new page, and a copy taken earlier would show the old one.
 */
let payment: ReturnType<typeof useChannelPayment<{ orderno: string }>>
const Cashier = defineComponent(() => {
  payment = useChannelPayment({
    payments,
    orderno: ref('A1'),
    due: () => 20,
    begin: pay,
    // The odd values are there for the check of the query string further down: one is missing, and
    // one has characters that an encoder would change.
    miniProgram: () => ({ path: 'pay', query: { orderno: 'A1', ruleId: undefined, appToken: 'a+b=' } }),
    success: ({ orderno }) => `/pagesLz/order/paidDetail?orderno=${orderno}`,
  })
  return () => null
})

/** The number of the member's newest order, which the mini program creates. An error if the back end doesn't answer. */
let newestOrder: string | Error | undefined
const LateCashier = defineComponent(() => {
  payment = useChannelPayment({
    payments,
    orderno: ref(''),
    due: () => 20,
    // Turns `newestOrder` into a list: an error rejects, no order gives an empty list, and 'A0'
    // gives ['A0'].
    orders: async () => (newestOrder instanceof Error ? Promise.reject(newestOrder) : newestOrder ? [newestOrder] : []),
    miniProgram: () => ({ path: 'buy', query: {} }),
    success: ({ orderno }) => `/pagesLz/order/paidDetail?orderno=${orderno}`,
    texts: { failed: '兑换失败', pending: '支付处理中' },
  })
  return () => null
})

const screen = (component: object) => async () => ({ default: component })
startStack(
  {
    'pages/home/index': screen({ render: () => null }),
    'pagesLz/order/confirm': screen(Cashier),
    'pagesLz/giftCard/mallPay': screen(LateCashier),
    'pagesLz/order/paidDetail': screen({ render: () => null }),
  },
  () => {},
)
createApp(PageStack).use(pinia).mount(document.createElement('div'))

/**
 * Runs the timers that fall due within `ms` and lets promises go on in between. Time is faked, so
 * whatever waits for a pause or a time limit hangs until this is called.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

/** The phone closes the app without telling its pages. The app then starts anew on the page `url`. */
async function restart(url: string) {
  // A killed app has no chance to tidy up, but `relaunch` closes the page in the regular way. The
  // storage is therefore copied before and put back before `url` opens, so that the new page finds
  // what the payment had left.
  const kept = { ...localStorage }
  await relaunch(home)
  Object.assign(localStorage, kept)
  await relaunch(url)
  await settle()
}

function comeBack() {
  topPage.value!.hide()
  topPage.value!.show()
}

/**
 * Pays and then comes back from the pay app. Waits for `payment.pay()`, so it can't be used when
 * the pay app never answers.
 */
async function tap(channel: string) {
  payment.payName = channel
  await payment.pay()
  await settle()
  if (payment.dialogs.asking) throw new Error('The question comes only when the page shows again')
  comeBack()
}

/**
 * Twenty seconds are enough for the page to repeat its queries until it gives up, which takes up
 * to four of them in the tables below.
 */
async function say(paid: boolean) {
  payment.dialogs.onAnswer(paid)
  await settle(20_000)
}

/**
 * Gives the dialog's text unless the paid order is open; an empty string means that the member has
 * been told nothing.
 */
const result = () => (topPage.value!.route === 'pagesLz/order/paidDetail' ? 'paid' : payment.dialogs.message)

beforeEach(async () => {
  vi.useFakeTimers()
  // Only the calls are cleared here, since `findOrder` has to keep its implementation. The mocks
  // below are reset and then given their usual answer again, so nothing set by an earlier test is
  // left.
  findOrder.mockClear()
  vi.mocked(confirm).mockReset()
  pay.mockReset().mockResolvedValue({ status: '1111', data: { nonceStr: 'alipays://pay' } })
  vi.mocked(appTomini)
    .mockReset()
    .mockImplementation(async ({ mayOpen }) => void mayOpen!())
  vi.mocked(openPayAddress).mockReset().mockResolvedValue()
  await relaunch(home)
  // The list of unfinished payments outlives a test. Anything left in it would cause extra queries
  // and questions in the next one, so it is emptied before the payment page opens.
  payments.forget(...payments.all().map(({ id }) => id))
  await push(cashier)
  await settle()
})

// The number of queries depends on what the member says: an order that stays at -1 is looked up
// four times after "paid", but twice after "not paid". An answer of 0 or 2 ends the search at
// once, and so does a refusal, while a single lost answer doesn't: [lost] takes two queries, and
// [lost, -1, lost] takes four.
test.each<[said: boolean, states: typeof states, result: string, queries: number]>([
  [true, [1], 'paid', 1],
  [true, [-1, lost, 1], 'paid', 3],
  [true, [-1], '支付超时，请重新支付！', 4],
  [true, [lost, -1, lost], unknown, 4],
  [true, [lost], unknown, 2],
  [false, [-1], '支付超时，请重新支付！', 2],
  [false, [0], '支付失败，请重新支付！', 1],
  [true, [2], '支付失败', 1],
  [true, [-1, refused], '库存不足', 2],
])(
  'back from Alipay, a member reads whether the order is paid: says paid %s, states %j, reads %s',
  async (said, given, expected, queries) => {
    states = given
    await tap('支付宝')
    expect(payment.dialogs.asking).toBe(true)
    await say(said)
    expect([result(), findOrder.mock.calls.length]).toEqual([expected, queries])
  },
)

// The order's state outweighs the pay app's result: -1 still ends as paid if the order says 1.
// After -2, the member reads that they have cancelled, even though the query was lost. For -3 and
// 9 the order isn't looked up.
test.each<[code: number, states: typeof states, result: string, queries: number]>([
  [0, [-1, 1], 'paid', 2],
  [1, [-1], '支付超时，请重新支付！', 4],
  [-1, [0], '支付失败', 1],
  [-1, [1], 'paid', 1],
  [-2, [lost], '用户取消支付', 1],
  [-3, [], '请安装云闪付APP后再进行支付！', 0],
  [9, [], '', 0],
])(
  'after UnionPay, a member reads whether the order is paid: result %i, states %j, reads %s',
  async (code, given, expected, queries) => {
    states = given
    vi.mocked(startPay).mockResolvedValue(code)
    await tap('云闪付')
    await settle(20_000)
    expect([result(), findOrder.mock.calls.length]).toEqual([expected, queries])
    expect(payment.dialogs).toMatchObject({ asking: false, walletMissing: code === -3 })
  },
)

test.each<[title: string, answer: () => Promise<PayOrderResult>, states: typeof states, result: string]>([
  ['finds the order paid', async () => ({ status: '0000' }), [-1, 1], 'paid'],
  [
    'finds the order paid, but the order never shows it',
    async () => ({ status: '0000' }),
    [-1],
    '支付超时，请重新支付！',
  ],
  ['is refused', () => Promise.reject(refused), [], '库存不足'],
  ['gets lost with a paid order', () => Promise.reject(lost), [1], 'paid'],
  ['gets lost with an unpaid order', () => Promise.reject(lost), [0], '发起支付失败'],
  ['gets lost like everything else', () => Promise.reject(lost), [lost], unknown],
  ['has an unknown answer', async () => ({ status: '2222' }), [], ''],
])('a member reads what has become of a payment if its request %s', async (_, answer, given, expected) => {
  states = given
  pay.mockImplementation(answer)
  await tap('支付宝')
  await settle(20_000)
  expect(result()).toBe(expected)
  // Holds for each row: with these answers there is nothing to open, even where the outcome stays
  // unknown.
  expect(openPayAddress).not.toHaveBeenCalled()
})

test.each(['', 1111])(
  'the pay app opens even if the status in the back end’s answer is empty or a number: %j',
  async status => {
    pay.mockResolvedValue({ status, data: { nonceStr: 'alipays://pay' } })
    await tap('支付宝')
    expect(openPayAddress).toHaveBeenCalled()
  },
)

// Without a `msg` in the reason, the member reads a general text for the channel; with one, they
// read that `msg`.
test.each([
  ['微信', appTomini, undefined, '打开小程序失败'],
  ['微信', appTomini, { msg: '打开小程序失败：invalid appid' }, '打开小程序失败：invalid appid'],
  ['支付宝', openPayAddress, new Error(), '无法打开支付宝'],
])('a member reads why a pay app doesn’t open: %s, $3', async (channel, open, reason, expected) => {
  vi.mocked<(...sent: never[]) => Promise<void>>(open).mockRejectedValue(reason)
  await tap(channel)
  expect(payment.dialogs).toMatchObject({ message: expected, ended: true, asking: false })
})

test('a mini program opens with the order to pay, and only while the member is on the payment page', async () => {
  await tap('微信')
  const [{ mayOpen, ...sent }] = vi.mocked(appTomini).mock.lastCall!
  expect(sent).toMatchObject({ path: 'pay', query: 'orderno=A1&ruleId=&appToken=a+b=', version: 'release' })
  // The same `mayOpen` that was handed over during the tap is called again here. It has to look at
  // the present page, not at the one open when the member tapped.
  await back()
  expect(mayOpen!()).toBe(false)
})

test('before a member pays again, the app checks whether the order is already paid', async () => {
  states = [-1]
  // A double tap: the second call starts while the first is still running. The count of `pay` at
  // the end shows that it made no second payment.
  await Promise.all([tap('支付宝'), payment.pay()])
  await say(true)
  expect(result()).toBe('支付超时，请重新支付！')

  states = [lost]
  // The clock has to run alongside, because `pay` waits here for an answer that doesn't come. The
  // reset `confirm` gives nothing, which counts as "no", so nothing is paid.
  await Promise.all([payment.pay(), settle(20_000)])
  expect(confirm).toHaveBeenCalledOnce()
  states = [1]
  await payment.pay()
  expect(result()).toBe('paid')
  expect(pay).toHaveBeenCalledOnce()
})

test('a member who agrees to pay again isn’t charged if the order is paid by then', async () => {
  states = [-1]
  await tap('支付宝')
  await say(true)
  await settle(20_000)
  // The order becomes paid while the question is open. The look before the question can't have
  // seen that, so another one is needed after the member agrees.
  vi.mocked(confirm).mockImplementationOnce(async () => {
    states = [1]
    return true
  })
  await payment.pay()
  await settle()
  expect(result()).toBe('paid')
  expect(openPayAddress).toHaveBeenCalledOnce()
})

test('if the app doesn’t know whether an order is paid, the next tap looks again before paying', async () => {
  states = [lost]
  await tap('支付宝')
  await say(true)
  // Only the third answer says paid, so a single look before paying would have missed it.
  states = [-1, -1, 1]
  await payment.pay()
  await settle(20_000)
  expect(result()).toBe('paid')
  expect(pay).toHaveBeenCalledOnce()
})

test('after a refused payment, a member can pay again at once', async () => {
  states = [refused]
  pay.mockRejectedValueOnce(refused)
  await payment.pay()
  await tap('支付宝')
  // No queries: a refused payment leaves nothing to check, so the pay app opens straight away.
  expect([payment.dialogs.asking, findOrder.mock.calls.length]).toEqual([true, 0])
})

test.each([
  ['refused without a reason', { success: false }, 0],
  ['lost', lost, 1],
])(
  'a member is asked before paying again only if the first request may have taken the money: it is %s',
  async (_, failure, questions) => {
    pay.mockImplementationOnce(async (_name, _pass, doubt) => {
      // Warns the page that money may be taken from here on. The refusal that follows removes this
      // doubt, so the second tap asks nothing; the lost request leaves it, so the second tap asks
      // once.
      doubt()
      throw failure
    })
    states = [0]
    await tap('支付宝')
    vi.mocked(confirm).mockResolvedValue(true)
    await tap('支付宝')
    expect(openPayAddress).toHaveBeenCalledOnce()
    expect(confirm).toHaveBeenCalledTimes(questions)
    // After some minutes, the member isn't asked about the first request any more, whatever they have tried since.
    await say(false)
    await settle(200_000)
    await tap('支付宝')
    expect(confirm).toHaveBeenCalledTimes(questions)
  },
)

test.each([
  [
    'gets lost',
    async () => {
      pay.mockImplementationOnce(async (_name, _pass, doubt) => {
        doubt()
        throw lost
      })
      await tap('支付宝')
    },
  ],
  [
    'ends with “not paid” after a restart of the app',
    async () => {
      await tap('支付宝')
      await restart(cashier)
      await say(false)
    },
  ],
])('a member is still asked about an earlier payment, even if the next attempt %s', async (_, attempt) => {
  states = [0]
  await tap('支付宝')
  await say(true)
  vi.mocked(confirm).mockResolvedValue(true)
  await attempt()
  await settle(200_000)
  await tap('支付宝')
  // One question before the second attempt, and one before the third tap, 200 seconds later.
  // Unlike the doubt about a lost request, the one about a payment that the member calls paid
  // hasn't run out by then.
  expect(confirm).toHaveBeenCalledTimes(2)
})

test('back from Alipay, a member is asked whether they have paid; after UnionPay, the app finds out itself', async () => {
  states = [-1]
  await tap('支付宝')
  payment.dialogs.onAnswer(true)
  comeBack()
  await settle(20_000)
  // Leaving the page during the search stops it after one query, and the question is asked anew on
  // return.
  expect([payment.dialogs.asking, findOrder.mock.calls.length]).toEqual([true, 1])

  vi.mocked(startPay).mockResolvedValue(0)
  vi.mocked(confirm).mockResolvedValue(true)
  await tap('云闪付')
  topPage.value!.hide()
  findOrder.mockClear()
  await settle(20_000)
  // While the page is hidden, it sends no queries; the search goes on when the page shows again.
  expect(findOrder).not.toHaveBeenCalled()
  states = [1]
  topPage.value!.show()
  await settle()
  expect(result()).toBe('paid')
})

test('a member who has left the payment page isn’t taken to the paid order', async () => {
  states = [-1]
  await tap('支付宝')
  payment.dialogs.onAnswer(true)
  await settle()
  await back()
  states = [1]
  await settle(20_000)
  // The single query is the one made before the member left.
  expect([topPage.value!.route, findOrder.mock.calls.length]).toEqual(['pages/home/index', 1])
})

test.each([
  ['支付宝', openPayAddress],
  ['微信', appTomini],
  ['云闪付', startPay],
])('if the phone restarts the app during a payment, the payment page goes on with it: %s', async (channel, open) => {
  // The pay app never answers, as when the phone ends the app meanwhile. `pay` therefore stays
  // pending and mustn't be awaited.
  vi.mocked<(...sent: never[]) => Promise<unknown>>(open).mockReturnValue(new Promise(() => {}))
  states = [1]
  payment.payName = channel
  void payment.pay()
  await settle()
  await restart(cashier)
  expect(payment.payName).toBe(channel)
  if (channel !== '云闪付') payment.dialogs.onAnswer(true)
  await settle()
  expect(result()).toBe('paid')
  expect(pay).toHaveBeenCalledOnce()
})

test('if the app restarts on another page during a payment, the payment page begins anew', async () => {
  await tap('支付宝')
  await restart(home)
  await push(cashier)
  await settle()
  // The payment is taken up again only if the app restarts on the payment page itself. Here the
  // channel is back at its default, and no question is open.
  expect(payment).toMatchObject({ payName: '微信', dialogs: { asking: false } })
})

test.each<[before: string | undefined, after: string, said: boolean, states: typeof states, result: string]>([
  ['A0', 'A1', true, [-1, 1], 'paid'],
  [undefined, 'A1', true, [1], 'paid'],
  ['A0', 'A0', true, [1], '支付处理中'],
  ['A0', 'A1', true, [-1], '支付处理中'],
  ['A0', 'A1', false, [1], '支付失败，请重新支付'],
])(
  'the app finds the order that a member has paid for in the mini program: newest before %s, after %s, paid %s, reads $4',
  async (before, after, said, ...rest) => {
    const [given, expected] = rest
    states = given
    newestOrder = before
    // Replaces the page opened by `beforeEach`, so `payment` now belongs to the page without an
    // order number.
    await redirect('/pagesLz/giftCard/mallPay')
    await settle()
    await tap('微信')
    // Changing this between the tap and the answer plays the mini program creating an order.
    newestOrder = after
    await say(said)
    expect(result()).toBe(expected)
    // The remaining rows have a new order that the member wasn't told is paid. The next tap has to
    // find it, without opening the mini program a second time.
    if (expected === 'paid' || before === after) return

    states = [1]
    await payment.pay()
    await settle()
    expect(result()).toBe('paid')
    expect(appTomini).toHaveBeenCalledOnce()
  },
)

test('the mini program opens for a payment only if the app knows which orders the member already has', async () => {
  newestOrder = new Error()
  await redirect('/pagesLz/giftCard/mallPay')
  await settle()
  await payment.pay()
  expect(result()).toBe('兑换失败')
  // Without the earlier orders, a new one couldn't be told from an old one afterwards, so the
  // payment must not start.
  expect(appTomini).not.toHaveBeenCalled()
})

test('before a second payment in the mini program, the app checks whether the first has succeeded', async () => {
  newestOrder = 'A0'
  await redirect('/pagesLz/giftCard/mallPay')
  await settle()
  await tap('微信')
  await say(false)
  newestOrder = new Error()
  await payment.pay()
  // The first payment can't be looked up now, so the member is asked. The mock's empty answer
  // declines, and the mini program stays at one opening.
  expect(confirm).toHaveBeenCalledOnce()
  expect(appTomini).toHaveBeenCalledOnce()
  newestOrder = 'A1'
  states = [1]
  await payment.pay()
  await settle()
  expect(result()).toBe('paid')
})
