/*
 * Checks that the late answer to a look-up of an earlier payment does nothing once the member has
 * moved to another page. A generated test leaves one payment without a known result, begins the
 * same purchase again, holds back the look-up, changes the page and then releases the answer. No
 * question may appear and no further order may be sent, which is seen by counting requests before
 * and after. The last test plays the same course for a draw that costs points.
 */
import { type App, expect, member, test, todayAt } from './app'

interface Purchase {
  at: string
  /** For a page whose questions are about what loads late: the button that shows once that has loaded. */
  ready?: RegExp
  /** The taps from the page to the payment. The last one pays. */
  taps: (string | RegExp)[]
  /** The button that leads on to the other app. */
  leads?: string
  /** The request that takes the money. If it is missing, another app takes it. */
  path?: string
  /**
   * The result chosen in the other app. It has no effect on a purchase with a `path`, where the
   * answer is dropped instead.
   */
  outcome?: string
  /** The request with which the app looks up how a payment has ended. */
  looks: string
  /**
   * The request that is counted to notice a second order. It falls back to `path`, so a purchase
   * without `path` has to name it.
   */
  orders?: string
}

const purchases: Record<string, Purchase> = {
  'a meal': {
    at: '/pagesShop/menu/index?id=2421',
    taps: ['增加每位餐具茶水', '去结算', '支付宝', '立即支付'],
    looks: 'getOrderBaseInfo',
    orders: 'payOrderBase',
  },
  'a membership': {
    at: '/pagesLz/member/index?type=0',
    taps: ['年卡', /^(充值|续费) 168/, '支付宝', '立即支付'],
    looks: 'getPaidOrderInfo',
    orders: 'payOrderPaid',
  },
  'a voucher in WeChat': {
    at: '/pagesLz/giftCard/index',
    taps: [/^吐鲁番无核白葡萄提货券/, '去支付', '立即支付', '确认支付'],
    leads: '确定',
    looks: 'findMyGiftCardOrderPage',
    orders: 'link/scheme',
  },
  'a coupon package': {
    at: '/pagesMember/payCoupon/CardHolderDetail?id=3',
    taps: ['立即抢购', '会员卡', '确定'],
    path: 'userCardPayCouponBag',
    looks: 'getUserCouponBagOrder',
  },
  'a recharge': {
    at: '/pagesPayment/recharge/handle?accountid=2',
    ready: /充值站点.+/,
    taps: ['确认充值', '确认无误', '确认无误'],
    outcome: '支付成功，一直未到账',
    looks: 'getOrderIsPay',
    orders: 'createAddUserBalanceOrder',
  },
  'a place in a recharge team': {
    at: '/pagesActivities/groupBooking/openList',
    taps: ['我要开团'],
    outcome: '支付成功，一直未到账',
    looks: 'getTeamUser',
    orders: 'createUserBalanceOrder',
  },
  'a gift for points': {
    at: '/pagesMember/pointsmall/detail?id=605',
    taps: ['立即兑换'],
    path: 'userGetGiftGoupon',
    looks: 'findGetGiftByPage',
  },
  'a draw': {
    at: '/pagesActivities/activities/turntable?activityid=12',
    taps: ['开始抽奖'],
    path: 'luck/start',
    looks: 'getUserLuckRecord',
  },
}

/**
 * The taps mix buttons and radios, such as the channel '支付宝', so both are looked for. `last()`
 * prefers what stands later in the document, which lets a dialog win over the page beneath it.
 */
async function press({ page }: App, name: string | RegExp) {
  await page.getByRole('button', { name, exact: true }).or(page.getByRole('radio', { name })).last().click()
}

/** All taps but the one that pays. */
async function prepare(app: App, { ready, taps }: Purchase) {
  if (ready) await app.screen.getByRole('button', { name: ready }).waitFor()
  // For a recharge this taps '确认充值' and the first '确认无误', and leaves the second one to the caller.
  // With a single tap, as for a draw, it taps nothing.
  for (const tap of taps.slice(0, -1)) await press(app, tap)
}

/** Opens another page while the one in view still waits. */
async function goElsewhere(app: App) {
  // A new hash keeps the document alive, so a waiting request can still be answered after the
  // move. A full page load would cancel it.
  await app.page.evaluate(() => (location.hash = '/pagesMember/integral/index'))
  await expect.poll(app.route).toBe('pagesMember/integral/index')
}

for (const [name, purchase] of Object.entries(purchases))
  test(`a member who has left the page isn’t asked elsewhere whether to pay again for ${name}`, async ({ app }) => {
    const { at, taps, leads, path, outcome = '一直在支付中', looks, orders = path! } = purchase
    const { page, sandbox } = app
    await page.clock.install({ time: todayAt('12:00') })
    await app.openAs(member, at)
    // The first payment request gets no answer, so its result stays unknown. `times: 1` spares the
    // requests after it.
    if (path) await sandbox.rule({ path, drop: true, times: 1 })
    await prepare(app, purchase)
    await press(app, taps.at(-1)!)
    if (leads) await press(app, leads)
    if (path) await expect(page.getByText(/^网络异常，暂时查不到/).first()).toBeVisible()
    else await app.outside(outcome)

    await app.open('/pages/mine/index')
    await app.open(at)
    await prepare(app, purchase)
    await app.answers()
    // Counted just before the tap that pays, so the first purchase is part of the baseline.
    const sent = (await sandbox.requests(orders)).length
    // The hold and the wait for the request are both set up before the tap; otherwise the look-up
    // could be sent and answered unnoticed.
    const answer = await app.hold(looks)
    const asked = page.waitForRequest(new RegExp(looks))
    await press(app, taps.at(-1)!)
    await asked
    await goElsewhere(app)
    answer()
    await app.answers()
    // This passes at once if the text isn't there, so it says something only because the held
    // answer has been released and the app's answers awaited.
    await expect(page.getByText('仍在处理中')).toBeHidden()
    expect(await sandbox.requests(orders)).toHaveLength(sent)
  })

test('a member who leaves the page before a draw for points is sent pays no points', async ({ app }) => {
  await app.openAs(member, '/pagesActivities/activities/turntable?activityid=12')
  // The draw is used up outside this page, and the reload shows 0 left, so the next draw is one
  // for points.
  await app.sandbox.elsewhere('applets/do/luck/start', { id: 12 })
  await app.page.reload()
  await expect(app.screen.getByText('剩余抽奖次数：0次')).toBeVisible()
  const { length } = await app.sandbox.requests('luck/start')
  const answer = await app.hold('getUserLuckRecord')
  const asked = app.page.waitForRequest(/getUserLuckRecord/)
  await press(app, '开始抽奖')
  await asked
  await goElsewhere(app)
  answer()
  await app.answers()
  expect(await app.sandbox.requests('luck/start')).toHaveLength(length)
})
