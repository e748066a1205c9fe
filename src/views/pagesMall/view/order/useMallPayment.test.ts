/*
 * Runs `useMallPayment` in a bare page on the real page stack, with the mall's API and the phone's
 * platform replaced by mocks and time by fake timers. Two facts are kept apart: `inWechat` says
 * that the money has been taken, `mall.isPaid` that the mall knows it, and the mocked sync carries
 * the first over to the second. Most tests set these two, or `mall.isSilent`, around a call of
 * `pay`, let the clock run, and then compare the page on top, the last toast and the number of
 * payment requests. `beforeEach` restores the mocks before it opens the page, because the page
 * asks the mall as it opens.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, defineComponent } from 'vue'
import { getMallOrder, getMallOrders, getMallPayInfo, payMallOrder, syncMallPayment } from '@/api/mallApi'
import { tellMallOfPayment } from '@/domain/mallOrder'
import { confirm, toast } from '@/platform/feedback'
import { openPayAddress, payInWechat } from '@/platform/payment'
import { back, PageStack, push, relaunch, startStack, topPage } from '@/runtime'
import { pinia } from '@/store'
import type { MallPayInfo, MallResponse } from '@/types'
import { numeric } from '@/utils/values'
import { offeredMethods } from './payMethods'
import { useMallPayment } from './useMallPayment'

// Vitest moves these calls above the imports, so the page under test gets the mocked modules too.
vi.mock('@/api/mallApi')
vi.mock('@/domain/session', () => ({ isMallMember: async () => true }))
vi.mock('@/domain/statistics', () => ({ zqfStatEvent: () => {} }))
vi.mock('@/platform/feedback')
vi.mock('@/platform/payment')

const home = '/pages/home/index'
const cashier = '/pagesMall/view/order/pay?paySn=P1'
const cashierRoute = 'pagesMall/view/order/pay'
const fromOrder = `${cashier}&payMethodType=orderDetail`

const unpaid: MallResponse<MallPayInfo> = { state: 200, data: { paySn: 'P1', needPay: numeric(9), showComboPay: true } }
const over = { state: 267, msg: '订单已支付' }
const lost = { errMsg: 'request:fail', errCode: 0 }
const unknown = '网络异常，暂时查不到支付结果，请稍后再试'
const parameters = { appId: 'wx1', prepayid: 'wx-P1', timeStamp: '1' }

/** The mall's back end. As long as it `isSilent`, its answers get lost. */
const mall = { isPaid: false, isSilent: false }
/**
 * Reads `isSilent` when the question is asked. A question asked before the mall falls silent still
 * gets its answer.
 */
const answer = async <T>(given: T) => (mall.isSilent ? Promise.reject(lost) : given)
/** True once WeChat has taken the money. The mall learns of that only with the next sync. */
let inWechat = false
/**
 * Sets `inWechat` as well as answering 'paid'. Tests that mock a bare 'paid' instead leave
 * `inWechat` false, so a sync changes nothing and the mall goes on calling the order unpaid.
 */
const wechatPays = () => ((inWechat = true), Promise.resolve('paid' as const))

/**
 * Each payment page that opens puts its own state here. After `open` or `restart`, this is the new
 * page's state, no longer that of the page before.
 */
let payment: ReturnType<typeof useMallPayment>
const Cashier = defineComponent(() => {
  payment = useMallPayment()
  return () => null
})
/**
 * Has the shape of a lazy `import()` of a page: a function that promises a module with a default
 * export.
 */
const screen = (component: object) => async () => ({ default: component })
const blank = screen({ render: () => null })
startStack(
  {
    'pages/home/index': blank,
    'pagesLz/order/index': blank,
    'pagesMall/view/order/tradeSuccess': blank,
    'pagesMall/view/order/pay': screen(Cashier),
  },
  () => {},
  async () => true,
)
// Mounted once for all tests, so they share this stack and store. A test gets a fresh payment page
// by relaunching, not by mounting again.
createApp(PageStack).use(pinia).mount(document.createElement('div'))

/**
 * Even with 0 ms this is useful: the async variant also lets waiting promises run, so a page can
 * take in answers that are already there.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const requests = () => vi.mocked(payMallOrder).mock.calls.length
const text = () => vi.mocked(toast).mock.lastCall?.[0]

/**
 * Starts from the home page, so that going back from the payment page has somewhere to lead.
 */
async function open(url: string) {
  await relaunch(home)
  await push(url)
  await settle()
}

/** The phone ends the app without telling its pages, and the member starts it again. */
async function restart(url = cashier) {
  // Leaving the page may change what is stored, which wouldn't happen if the phone had ended the
  // app. The copy puts the former values back before the page opens again; keys added in between
  // stay.
  const kept = { ...localStorage }
  await relaunch(home)
  Object.assign(localStorage, kept)
  await relaunch(url)
  await settle()
}

/**
 * The payment isn't awaited, since it may wait for timers that move only in `settle`, and awaiting
 * it first would hang the test. `ms` is how much of the payment a test wants to see.
 */
async function pay(method: typeof payment.payMethod.value, ms = 3000) {
  payment.payMethod.value = method
  void payment.pay()
  await settle(ms)
}

beforeEach(async () => {
  vi.useFakeTimers()
  localStorage.clear()
  // Clears the recorded calls, so that `requests` and `text` count from this test on. The
  // implementations are set anew below, as tests replace them.
  vi.clearAllMocks()
  Object.assign(mall, { isPaid: false, isSilent: false })
  inWechat = false
  vi.mocked(getMallPayInfo).mockImplementation(() => answer(mall.isPaid ? over : unpaid))
  // The answer comes first: if it gets lost, the rejection skips the next line and the mall
  // doesn't learn of the payment. `||=` keeps an order paid once it is paid.
  vi.mocked(syncMallPayment).mockImplementation(async () => {
    const given = await answer({ state: 200 })
    mall.isPaid ||= inWechat
    return given
  })
  vi.mocked(getMallOrders).mockImplementation(() => answer({ state: 200, data: { list: [] } }))
  vi.mocked(payMallOrder).mockResolvedValue({ state: 200, data: { data: parameters } })
  vi.mocked(payInWechat).mockReset().mockImplementation(wechatPays)
  await open(cashier)
})

// A '0' has to count as no, although a non-empty string is truthy in itself. In the last row,
// `onlyShowComboPay` outweighs the gift card. The rows that expect `wechat` or `combo` hold only
// while `hasPayPlugins` is true in the mocked platform.
test.each<[MallPayInfo, string]>([
  [{ isGiftCard: numeric('0') }, 'wechat inner_wallet'],
  [{ onlyShowComboPay: numeric('0'), showComboPay: numeric('0') }, 'wechat inner_wallet'],
  [{ isGiftCard: true, showComboPay: true }, 'wechat inner_wallet giftCard combo'],
  [{ onlyShowComboPay: true, isGiftCard: true }, 'combo'],
])('the payment page offers only ways to pay that the mall allows: %j offers %s', (info, offered) => {
  expect(offeredMethods(info).join(' ')).toBe(offered)
})

/**
 * `below` is the page that `open` leaves under the payment page, so ending there means that the
 * app went back.
 */
const [success, orders, below] = ['pagesMall/view/order/tradeSuccess', 'pagesLz/order/index', 'pages/home/index']

// Without `data` there is nothing to pay in WeChat: `combo` then succeeds without `payInWechat`
// being called. Coming from the order's own page matters only for `wechat`, which goes back there
// instead of on to the success page.
test.each<[url: string, method: typeof payment.payMethod.value, data: object | undefined, end: string]>([
  [cashier, 'inner_wallet', undefined, success],
  [fromOrder, 'inner_wallet', undefined, success],
  [cashier, 'combo', undefined, success],
  [cashier, 'combo', parameters, success],
  [cashier, 'wechat', parameters, success],
  [fromOrder, 'wechat', parameters, below],
])(
  'a member who has paid for a mall order is told so and taken on: %s, by %s with %j, to %s',
  async (url, method, data, end) => {
    await open(url)
    vi.mocked(payMallOrder).mockResolvedValue({ state: 200, data: { data } })
    await pay(method)
    expect(topPage.value!.route).toBe(end)
    expect(vi.mocked(payInWechat).mock.calls).toEqual(data ? [[parameters]] : [])
    expect(text()).toBe('支付成功!')
  },
)

// The outcomes are functions, so that the rejected promise arises when the payment asks for it.
// Made in the table, it would be a rejection that nobody handles.
test.each<[url: string, outcome: () => Promise<'cancelled' | 'failed'>, end: string]>([
  [cashier, async () => 'cancelled', orders],
  [cashier, () => Promise.reject(new Error()), orders],
  [fromOrder, async () => 'cancelled', below],
])(
  'a member who hasn’t paid in WeChat is told that they can still pay for the order: case %#, from %s',
  async (url, outcome, end) => {
    await open(url)
    vi.mocked(payInWechat).mockImplementation(outcome)
    await pay('wechat')
    expect([topPage.value!.route, text()]).toEqual([end, '支付已取消，可在订单中继续支付或取消整单'])
  },
)

const cancelled = { state: 200, data: { list: [{ paySn: 'P1', orderSn: 'O1', orderState: numeric(0) }] } }
/**
 * The parameter `answer` hides the helper of that name, so this answer arrives after `ms` even
 * while the mall is silent.
 */
const settled = <T>(ms: number, answer: T) => new Promise<T>(resolve => setTimeout(() => resolve(answer), ms))

test('a member who has paid for an order that had just been cancelled reads that the money comes back', async () => {
  const refuseReason = '超时未支付，系统自动取消，支付的款项已原路退回'
  // The list links the two numbers: the payment is known as P1, but the reason has to be asked for
  // with the order's number, O1.
  vi.mocked(getMallOrders).mockResolvedValueOnce(cancelled)
  vi.mocked(getMallOrder).mockResolvedValueOnce({ state: 200, data: { refuseReason } })
  await pay('wechat')
  expect([topPage.value!.route, text()]).toEqual([orders, refuseReason])
  expect(getMallOrder).toHaveBeenCalledWith({ orderSn: 'O1' })
})

test('after cancelling a payment, a member waits at most 16 seconds for a mall that gives no answer', async () => {
  vi.mocked(payInWechat).mockResolvedValue('cancelled')
  await open(fromOrder)
  // The silences are set up only once the payment request goes out. Set earlier, they could be
  // used up by a sync that the page makes on opening. The first two syncs after the request then
  // stay without an answer.
  vi.mocked(payMallOrder).mockImplementationOnce(async () => {
    const silence = new Promise<never>(() => {})
    vi.mocked(syncMallPayment).mockReturnValueOnce(silence).mockReturnValueOnce(silence)
    return { state: 200, data: { data: parameters } }
  })
  await pay('wechat', 16_000)
  expect([payment.busy.value, text()]).toEqual([false, unknown])
})

test('a member can’t begin a second payment while the first is running', async () => {
  // `finish` gets its real value as soon as the promise below is made, because a promise runs its
  // function at once.
  let finish = () => {}
  vi.mocked(payInWechat).mockReturnValue(new Promise(resolve => (finish = () => resolve('paid'))))
  await open(fromOrder)
  await pay('wechat')
  await pay('inner_wallet')
  // WeChat says 'paid', but `inWechat` stays false, so the mall still calls the order unpaid. The
  // third attempt, 500 ms later, therefore meets a first payment that isn't settled yet, and the
  // count stays at 1.
  finish()
  await settle(500)
  await pay('inner_wallet', 200)
  expect([requests(), topPage.value!.route]).toEqual([1, 'pagesMall/view/order/pay'])
})

test('a member who chooses another way to pay during a payment doesn’t change that payment', async () => {
  vi.mocked(payInWechat).mockResolvedValue('cancelled')
  vi.mocked(payMallOrder).mockImplementation(async () => {
    // Changes the choice while the request is under way. The expected text is that of a cancelled
    // WeChat payment, so the method must be the one with which the payment began.
    payment.payMethod.value = 'inner_wallet'
    return { state: 200, data: { data: parameters } }
  })
  await pay('wechat')
  expect(text()).toBe('支付已取消，可在订单中继续支付或取消整单')
})

test('the payment page of an order that was paid elsewhere leads on to the list of orders', async () => {
  // The mall itself doesn't know yet: `mall.isPaid` is still false, and only a sync can change
  // that. So the page can't move on without one.
  inWechat = true
  await open(fromOrder)
  await settle(3000)
  expect(topPage.value!.route).toBe(orders)
})

// The second row has no reason to show, and the page must become free all the same. The refusal is
// given once; the next request gets the usual answer.
test.each(['余额不足', undefined])(
  'after a refused payment, a member can use another way to pay at once: the reason is %s',
  async msg => {
    vi.mocked(payMallOrder).mockResolvedValueOnce({ state: 500, msg })
    await pay('inner_wallet')
    expect(payment.busy.value).toBe(false)
    await pay('giftCard')
    expect(topPage.value!.route).toBe(success)
  },
)

test('a member can’t pay again before the app knows whether the wallet has already paid', async () => {
  vi.mocked(payMallOrder).mockImplementation(() => {
    // The wallet has paid, but the answer to that is lost and so are all that follow, until the
    // test ends the silence.
    Object.assign(mall, { isPaid: true, isSilent: true })
    return Promise.reject(lost)
  })
  await pay('inner_wallet')
  expect(text()).toBe(unknown)
  await pay('wechat')
  expect(text()).toBe(unknown)
  mall.isSilent = false
  // Only 1 of the 2 seconds before the jump has passed, so the next `pay` still happens on this
  // page. It must not send a second request.
  await pay('wechat', 1000)
  expect(text()).toBe('订单已支付,2s后自动跳转订单列表')
  await pay('wechat')
  expect([requests(), topPage.value!.route]).toEqual([1, orders])
})

test('a member is asked before paying in WeChat while a payment from the wallet may still succeed', async () => {
  vi.mocked(payMallOrder).mockRejectedValueOnce(lost)
  await pay('inner_wallet')
  expect(text()).toBe(unknown)
  await restart()
  await pay('wechat')
  // The mocked `confirm` doesn't agree here, so the question is asked but no second request goes
  // out.
  expect([requests(), vi.mocked(confirm).mock.calls.length]).toEqual([1, 1])
  // Three minutes later the wallet's payment no longer stands in the way: the request count rises
  // to 2, while `confirm` stays at 1.
  await settle(180_000)
  await pay('wechat')
  expect([requests(), vi.mocked(confirm).mock.calls.length]).toEqual([2, 1])
})

test('a payment page that is opened again waits for the payment that is already running', async () => {
  let finish = () => {}
  vi.mocked(payMallOrder).mockReturnValue(
    new Promise(resolve => {
      // The order is paid before the answer is given, so whatever the app asks after that answer
      // already finds it paid.
      finish = () => ((mall.isPaid = true), resolve({ state: 200 }))
    }),
  )
  await pay('inner_wallet')
  await back()
  await push(fromOrder)
  await settle(1000)
  expect(payment.payInfo.value).toBeUndefined()
  finish()
  await settle(3000)
  expect([requests(), topPage.value!.route]).toEqual([1, orders])
})

test('a member who has paid in WeChat isn’t charged again, even if the phone has closed the app', async () => {
  vi.mocked(payInWechat).mockReturnValue(new Promise(() => {}))
  await pay('wechat')
  // WeChat has the money, but its answer never reaches the app, and the mall can't be asked. After
  // the restart, only what the phone has stored tells of the payment.
  inWechat = mall.isSilent = true
  await restart()
  expect([payment.payInfo.value, payment.frame.failure]).toEqual([undefined, '加载失败，请检查网络'])
  mall.isSilent = false
  void payment.frame.onRetry()
  await settle(3000)
  expect([requests(), topPage.value!.route]).toEqual([1, orders])
  expect(syncMallPayment).toHaveBeenLastCalledWith({ payMethod: 'wechat', paySn: 'P1' })
})

test('the app remembers a running payment in WeChat while it tells the mall of other payments', async () => {
  vi.mocked(payInWechat).mockReturnValue(new Promise(() => {}))
  await pay('wechat')
  // This sync comes before WeChat has the money, so the mall answers without knowing of a payment.
  // That must not make the app forget the one still running.
  void tellMallOfPayment()
  await settle(3000)
  inWechat = true
  await restart()
  // `restart` lets no time pass, so the page is still there with its notice. The jump to the
  // orders would come 2 seconds later.
  expect([requests(), topPage.value!.route, text()]).toEqual([1, cashierRoute, '订单已支付,2s后自动跳转订单列表'])
})

test('the app remembers a payment in WeChat even if the mall answers an earlier question with an error', async () => {
  let pays = () => {}
  vi.mocked(payInWechat).mockReturnValue(new Promise(resolve => (pays = () => resolve('paid'))))
  await pay('wechat')
  // The error arrives after 1000 ms, but WeChat pays after 500. It answers a question from before
  // the payment was finished, so it mustn't wipe out what the app remembers of it.
  vi.mocked(syncMallPayment).mockImplementationOnce(() => settled(1000, { state: 500, msg: '系统繁忙' }))
  void tellMallOfPayment()
  await settle(500)
  pays()
  await settle(5 * 60_000)
  await open(fromOrder)
  expect([payment.payInfo.value, payment.frame.failure]).toEqual([undefined, '支付处理中，请稍后在订单中查看'])
})

test('after a second payment is refused, the app still tells the mall of the first', async () => {
  vi.mocked(payInWechat).mockResolvedValue('paid')
  await pay('combo', 8000)
  await settle(120_000)
  await open(fromOrder)
  vi.mocked(payMallOrder).mockResolvedValueOnce({ state: 255, msg: '订单正在支付，请稍后再试' })
  vi.mocked(confirm).mockResolvedValueOnce(true)
  await pay('combo')
  expect(requests()).toBe(2)
  // Forgets the calls so far but keeps the implementation, so the last check can be met only by a
  // sync made after the refusal.
  vi.mocked(syncMallPayment).mockClear()
  void tellMallOfPayment()
  await settle(1000)
  expect(syncMallPayment).toHaveBeenCalledWith({ payMethod: 'combo', paySn: 'P1' })
})

test('the app tells the mall of a payment in WeChat once the phone has a connection again', async () => {
  vi.mocked(payInWechat).mockImplementation(() => {
    // The connection breaks at the moment of payment. Nobody taps anything afterwards, so the mall
    // can learn of it only if the app repeats the sync by itself within the 5 seconds.
    mall.isSilent = true
    return wechatPays()
  })
  await pay('wechat')
  mall.isSilent = false
  await settle(5000)
  expect(mall.isPaid).toBe(true)
})

test('an order that is paid in WeChat can’t be paid again before the mall knows of the payment', async () => {
  vi.mocked(payInWechat).mockResolvedValue('paid')
  await pay('wechat')
  await open(fromOrder)
  expect([payment.payInfo.value, payment.frame.failure]).toEqual([undefined, '支付处理中，请稍后在订单中查看'])
  inWechat = true
  // The app tells the mall without another tap.
  await settle(20_000)
  expect(topPage.value!.route).toBe(orders)
})

test('a payment page that opens again during a payment moves on once the mall knows of the payment', async () => {
  vi.mocked(payInWechat).mockResolvedValue('paid')
  // After 100 ms the app has had hardly any time to ask the mall, so the restarted page has to
  // take over the waiting.
  await pay('wechat', 100)
  await restart()
  expect(payment.frame.failure).toBe('支付处理中，请稍后在订单中查看')
  inWechat = true
  await settle(10_000)
  expect(topPage.value!.route).toBe(orders)
})

test('a member is asked before paying again for an order that the mall goes on calling unpaid', async () => {
  vi.mocked(payInWechat).mockResolvedValue('paid')
  await pay('combo', 8000)
  expect([topPage.value!.route, text()]).toEqual([orders, '支付处理中，请稍后在订单中查看'])
  await open(fromOrder)
  expect(payment.payInfo.value).toBeUndefined()
  // Right after the payment the page gives no way to pay. Two minutes later it does, but `confirm`
  // has to come first.
  await settle(120_000)
  await open(fromOrder)
  await pay('combo')
  expect(confirm).toHaveBeenCalledOnce()
})

// The first column serves only the title. An empty `prefix` also decides that the test opens the
// order's payment page again; otherwise the member stays on the list of orders, and the text has
// to say that an earlier order is meant.
test.each([
  ['even if the mall’s answer comes late', 8500, '上一笔订单：'],
  ['on the payment page of that order', 7000, ''],
])('a member reads why the mall refuses a payment after WeChat has paid its part: %s', async (_, pause, prefix) => {
  const refusal = '余额不足，微信支付的部分将原路退回'
  vi.mocked(payInWechat).mockResolvedValue('paid')
  vi.mocked(syncMallPayment).mockImplementation(async () => {
    // This timer runs on the fake clock, and each sync waits the whole pause again. As each one
    // brings the same refusal, the count of 1 at the end shows that the member is told once, not
    // once per answer.
    await new Promise(resolve => setTimeout(resolve, pause))
    return { state: 255, msg: refusal }
  })
  await pay('combo', 9000)
  expect(topPage.value!.route).toBe(orders)
  if (!prefix) await push(fromOrder)
  await settle(20_000)
  expect(text()).toBe(`${prefix}${refusal}`)
  // The cashier shows no failure, so the member can pay again.
  expect(payment.frame.failure).toBe('')
  expect(vi.mocked(toast).mock.calls.filter(([said]) => said?.includes(refusal))).toHaveLength(1)
})

test.each(['native', 'redirect'])(
  'a member who has paid on an outside pay page then gets to the list of orders: opened by "%s"',
  async actionType => {
    // Here `data` is an address, not parameters for WeChat, and the app gets no result from the
    // page that it opens.
    vi.mocked(payMallOrder).mockResolvedValue({ state: 200, data: { actionType, data: 'https://pay.example' } })
    await pay('wechat')
    expect(openPayAddress).toHaveBeenCalledWith('https://pay.example')
    inWechat = true
    // Hiding and showing the page stands for the member's trip to the pay page and back. The money
    // is taken before the return, so a sync made on showing already finds it.
    topPage.value!.hide()
    topPage.value!.show()
    await settle(3000)
    expect(topPage.value!.route).toBe(orders)
  },
)
