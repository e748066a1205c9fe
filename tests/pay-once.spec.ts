/*
 * Checks that a purchase is paid once, whatever gets lost or comes late between the app, its
 * server and the app that takes the money. `purchases` says how a member orders, comes back and
 * learns of the result; one loop runs it with lost answers, another with a payment still under
 * way. `carts` and `secondTries` feed two more loops, about paid dishes in a cart and about
 * payments broken off. The other tests each play one story. The checks rest on the requests that
 * the sandbox has recorded and on the messages the member reads.
 */
import type { Locator } from '@playwright/test'
import { App, colleague, expect, member, test, todayAt } from './app'

interface Purchase {
  /**
   * Who signs in; `member` if left out.
   */
  who?: string
  /** The page on which the purchase begins, also when the member comes back. */
  at: string | ((app: App) => Promise<string>)
  /** All taps from that page to the payment. */
  order: (app: App) => Promise<unknown>
  /** What the member does when they come back, if it differs from `order`. An empty function if they are told at once. */
  again?: (app: App) => Promise<unknown> | void
  /** The request that takes the money. If it is missing, another app takes it. */
  path?: string
  /** Whether a page asks the member if they have paid in the other app. */
  asks?: boolean
  /** The text that tells the member that they have paid already. */
  told?: (app: App) => Locator
  /** The request that must be sent only once. */
  orders: string
  /** True if nothing is left to buy afterwards: the order was there before, or it takes the last goods. */
  isLast?: boolean
}

/**
 * Stands in for a missing `path`: the request on which `goDark` cuts the network when the money is
 * taken in another app.
 */
const OUTSIDE = 'sandbox/do'

/**
 * Taps the names in the given order. A click waits until its button is there, so a name may belong
 * to a view that the tap before it opens.
 */
const press = async (app: App, ...names: string[]) => {
  for (const name of names) await app.screen.getByRole('button', { name, exact: true }).first().click()
}
/**
 * Unlike `press`, this searches the whole page and takes the last match, which finds the button of
 * a dialog even if the page has one of the same name.
 */
const say = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).last().click()
const choose = (app: App, name: string | RegExp) => app.screen.getByRole('radio', { name }).click()

async function payWithAlipay(app: App) {
  await choose(app, '支付宝')
  await press(app, '立即支付')
}

/**
 * Two confirmations follow each other with the same button name. Waiting for the text of the
 * second keeps the second '确认无误' from hitting the first dialog again.
 */
const recharge = async (app: App) => {
  await app.screen.getByPlaceholder('手动输入充值金额').fill('200')
  await press(app, '确认充值')
  await say(app, '确认无误')
  await app.page.getByText('仅限92#、95#可用').waitFor()
  await say(app, '确认无误')
}

/**
 * Takes the channel and gives back the taps, so that one sequence serves both rows of the table,
 * the member's card and WeChat.
 */
const buyPackage = (channel: string) => async (app: App) => {
  await press(app, '立即抢购')
  await choose(app, channel)
  await press(app, '确定')
}

const buyMembership = (channel: string) => async (app: App) => {
  await choose(app, /超级会员月卡/)
  await press(app, '立即支付')
  await choose(app, channel)
  await press(app, '确定')
}

/**
 * The locator is looked up afresh at each use, so it serves for tapping the order's button and
 * later for reading its new state.
 */
const postcards = (app: App) => app.screen.getByRole('article').filter({ hasText: '丝路明信片' })

/**
 * `name` isn't exact, so it also finds a button whose label holds more than the voucher's name.
 * `button` has to match in full.
 */
async function orderVoucher(app: App, name: string, button: string) {
  await app.screen.getByRole('button', { name }).first().click()
  await press(app, button)
}

/**
 * Later tests take rows from here by their key, and the keys of `secondTries` must match too, so a
 * key can't be renamed here alone. A row without `path` is paid in the other app.
 */
const purchases: Record<string, Purchase> = {
  'a meal from the menu': {
    at: '/pagesShop/menu/index?id=2421',
    async order(app) {
      await press(app, '增加每位餐具茶水')
      await press(app, '去结算')
      await payWithAlipay(app)
    },
    // Adds no dish, so what is ordered stays as it was. The member has to learn of the payment at
    // this tap, before choosing a channel.
    again: app => press(app, '去结算'),
    asks: true,
    orders: 'createBaseOrder',
  },
  'a meal from the cart': {
    at: '/pages/shoppingcart/index',
    async order(app) {
      await app.screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
      await press(app, '去结算')
      await payWithAlipay(app)
    },
    asks: true,
    orders: 'createBaseOrder',
    isLast: true,
  },
  'a reserved meal': {
    at: '/pagesShop/servicearea/shopDetail?goodsId=2401901&code=G30-12B',
    // '立即预约' is tapped twice: first to begin, then, with the channel chosen, to pay.
    async order(app) {
      await press(app, '立即预约')
      await choose(app, '支付宝')
      await press(app, '立即预约')
    },
    again: app => press(app, '立即预约'),
    asks: true,
    orders: 'createBaseOrder',
  },
  'a membership': {
    at: '/pagesLz/member/index?type=0',
    async order(app) {
      await choose(app, '年卡')
      await app.screen.getByRole('button', { name: /(充值|续费) 168/ }).click()
      await payWithAlipay(app)
    },
    asks: true,
    orders: 'payOrderPaid',
  },
  'a coupon package bought with the member’s card': {
    at: '/pagesMember/payCoupon/CardHolderDetail?id=3',
    order: buyPackage('会员卡'),
    path: 'userCardPayCouponBag',
    orders: 'userCardPayCouponBag',
  },
  'a coupon package bought in WeChat': {
    at: '/pagesMember/payCoupon/CardHolderDetail?id=3',
    order: buyPackage('微信支付'),
    orders: 'clickCouponBag',
  },
  'a super membership bought with the member’s card': {
    at: '/pagesMember/paidment/index',
    order: buyMembership('会员卡'),
    path: 'center/pay/balancePay',
    orders: 'center/pay/balancePay',
  },
  'a super membership bought in WeChat': {
    at: '/pagesMember/paidment/index',
    order: buyMembership('微信支付'),
    orders: 'wechatPay',
  },
  'a recharge': {
    at: '/pagesPayment/recharge/handle?accountid=2',
    order: recharge,
    again() {},
    orders: 'createAddUserBalanceOrder',
  },
  'a place in a recharge team': {
    at: '/pagesActivities/groupBooking/openList',
    order: app => press(app, '我要开团'),
    orders: 'createUserBalanceOrder',
  },
  'a pick-up voucher bought in WeChat': {
    at: '/pagesLz/giftCard/index',
    async order(app) {
      await orderVoucher(app, '吐鲁番无核白葡萄提货券', '去支付')
      await press(app, '立即支付')
      for (const name of ['确认支付', '确定']) await say(app, name)
    },
    // Stops before '立即支付': opening the voucher's order again must be enough to learn that it is
    // paid.
    again: app => orderVoucher(app, '吐鲁番无核白葡萄提货券', '去支付'),
    asks: true,
    orders: 'link/scheme',
  },
  'a pick-up voucher bought for points': {
    at: '/pagesLz/giftCard/index',
    async order(app) {
      await orderVoucher(app, '驿站咖啡畅饮提货券', '去兑换')
      await press(app, '立即兑换')
      await say(app, '确认兑换')
    },
    again: app => orderVoucher(app, '驿站咖啡畅饮提货券', '去兑换'),
    path: 'buyGiftCardByIntegral',
    orders: 'buyGiftCardByIntegral',
  },
  'a gift of money from a voucher': {
    at: '/pagesLz/giftCard/index?tab=1',
    async order(app) {
      await app.screen
        .getByRole('article')
        .filter({ hasText: '服务区餐饮通用提货券' })
        .getByRole('button', { name: '赠 送' })
        .click()
      await app.screen.getByPlaceholder('输入手机号').fill(colleague)
      await press(app, '查询')
      await app.screen.getByLabel('赠送金额').fill('20')
      await press(app, '确认赠送')
      await say(app, '确认')
    },
    path: 'giftGiftCard',
    told: app => app.page.getByText('上一次赠送已成功'),
    orders: 'giftGiftCard',
  },
  'a gift for points': {
    at: '/pagesMember/pointsmall/detail?id=605',
    order: app => press(app, '立即兑换'),
    path: 'userGetGiftGoupon',
    told: app => app.page.getByText('上一次兑换已成功'),
    orders: 'userGetGiftGoupon',
  },
  'an order of the points shop': {
    at: '/pagesShop/order/list?orderType=1',
    order: app => postcards(app).getByRole('button', { name: '立即支付' }).click(),
    again() {},
    // Reads the state on the card of this very order, so another order that waits for pick-up
    // can't satisfy the check.
    told: app => postcards(app).getByText('待提货'),
    orders: 'appOfflineOrder/pay',
    isLast: true,
  },
  'an order of the mall': {
    who: colleague,
    // The sandbox creates a fresh order for `colleague`, which is why the same person has to sign
    // in. Its answer is an address with a hash, and `app.open` takes what follows: '/#/a' becomes
    // '/a'.
    at: async app => (await app.sandbox.do<string>('newMallOrder', { phone: colleague })).replace('/#', ''),
    async order(app) {
      await choose(app, '内部钱包')
      await press(app, '立即支付')
    },
    again() {},
    path: 'doTuQiPay',
    told: app => app.page.getByText('订单已支付'),
    orders: 'doTuQiPay',
    isLast: true,
  },
  'a bill of a fuel station': {
    at: '/pagesPayment/order/index',
    async order(app) {
      await press(app, '立即支付')
      await payWithAlipay(app)
    },
    // There is nothing to order again here; the bill itself has to show its new state after a
    // reload.
    again: app => app.page.reload(),
    asks: true,
    // `order` taps the first '立即支付' in the list and this reads the first bill, so the bill to pay
    // must stand at the top before and after.
    told: app => app.screen.getByRole('article').first().getByText('支付成功'),
    orders: 'bottomLayerPay',
    isLast: true,
  },
}

/**
 * The words between the two fixed parts differ by purchase, so the pattern leaves them open.
 */
const paidBefore = (app: App) => app.page.getByText(/上一笔.+已支付成功/)

/**
 * From the answer to the payment on, no answer reaches the app any more. The route stays, since other requests can hang
 * while the browser removes one.
 */
function goDark(app: App, path: string) {
  let isDark = false
  return new Promise<void>(resolve =>
    app.page.route(`**/${path}*`, async route => {
      // Just the first matching request is cut. The flag is set before the first wait, so a second
      // request that comes in meanwhile passes on as well.
      if (isDark) return route.fallback()
      isDark = true
      // The request does reach the server, so the payment takes place. What the app loses is the
      // knowledge of it.
      const response = await route.fetch()
      // The rule must stand before the payment request ends; otherwise the app could look up the
      // result at once and get an answer.
      await app.sandbox.rule({ path: '*', drop: true })
      // The other app gets its answer, since the payment succeeds there. A request for money sent
      // by the app itself fails like a broken connection.
      await (path === OUTSIDE ? route.fulfill({ response }) : route.abort())
      resolve()
    }),
  )
}

for (const [
  name,
  { who = member, at, order, again = order, path = OUTSIDE, asks, told = paidBefore, orders, isLast },
] of Object.entries(purchases))
  test(`${name} is paid only once, even if all answers get lost`, async ({ app }) => {
    test.slow()
    // At noon the kitchens are open.
    if (asks) await app.page.clock.install({ time: todayAt('12:00') })
    await app.openAs(who)
    const start = typeof at === 'string' ? at : await at(app)
    await app.open(start)
    // Not awaited yet, because the promise resolves only after the payment request, which the taps
    // below bring about. Waiting here would hang the test.
    const dark = goDark(app, path)
    await order(app)
    if (path === OUTSIDE) await app.outside('支付成功')
    await dark
    if (asks) await press(app, '已支付')
    // The back key first closes what is open on the page.
    const left = await app.route()
    // One step back may close a dialog and leave the route as it is. A try therefore goes back
    // once and gives the route a second to change, and `toPass` repeats that until the page has
    // been left.
    await expect(async () => {
      await app.page.evaluate(() => history.back())
      await expect.poll(app.route, { timeout: 1000 }).not.toBe(left)
    }).toPass()
    // The watch starts while the network is still down, so that a message which shows right after
    // its return and soon fades isn't missed. The result is awaited in the race below.
    const learns = expect(told(app).first()).toBeVisible({ timeout: 15_000 })
    await app.sandbox.rule({ path: '*' })
    // `route` has neither a leading slash nor a query. If the back key led to
    // 'pagesShop/menu/index', that is part of '/pagesShop/menu/index?id=2421', and the page stays
    // open as it is.
    if (!start.includes((await app.route())!)) await app.open(start)
    // The message may show before the taps of `again` are done, and then the first promise settles
    // the race. If the taps end first, the second still waits for the message. `Promise.resolve`
    // covers an `again` that returns nothing, while a tap that fails before the message shows
    // fails the test.
    await Promise.race([learns, Promise.resolve(again(app)).then(() => learns)])
    // A member who is told at once needs no further tap. A tap that still waits ends with its tab.
    const tab = await app.page.context().newPage()
    // The new tab belongs to the same browser context, so cookies and local storage outlive this
    // page and serve the later purchase.
    await app.page.close()
    expect(await app.sandbox.requests(orders)).toHaveLength(1)
    if (isLast) return
    // From now on, the same taps are a new purchase.
    const later = new App(tab, app.sandbox)
    await later.open(start)
    await order(later)
    // Two requests in total show that the protection ends once the member knows of the first
    // payment; an app that refused to sell again would pass the check above but not this one. The
    // count is polled, since the request may follow the last tap with a delay.
    await expect.poll(() => app.sandbox.requests(orders)).toHaveLength(2)
  })

// Kept are the purchases that the app pays by its own request and that can be made again. The
// filter also drops the row whose `at` is a function, so the casts to `string` below hold; a new
// row of that kind would break them.
for (const [name, { at, order, path, told = paidBefore, orders }] of Object.entries(purchases).filter(
  ([, { path, isLast }]) => path && !isLast,
))
  test(`${name} isn’t paid twice while a payment is under way`, async ({ app }) => {
    const { page, sandbox } = app
    await app.openAs(member, at as string)
    // The first payment stays under way until `sandbox.finish()`. `times: 1` limits this to one
    // request.
    await sandbox.rule({ path: path!, late: true, times: 1 })
    await order(app)
    await expect(page.getByText('暂时查不到支付结果').first()).toBeVisible()
    // The way through another page makes the purchase page begin afresh instead of staying as the
    // last try left it.
    const beginAnew = async () => {
      await app.open('/pages/mine/index')
      await app.open(at as string)
    }
    await beginAnew()
    await order(app)
    await expect(page.getByText(/仍在处理中，再次.+，是否继续？/)).toBeVisible()
    // Declining must send nothing; the count at the end would show a second request.
    await say(app, '取消')
    await sandbox.finish()
    await beginAnew()
    // The message may interrupt the taps of `order`, so their failure is ignored and whichever
    // comes first ends the wait. The next line decides whether the member was told.
    await Promise.race([order(app).catch(() => {}), told(app).waitFor()])
    await expect(told(app)).toBeVisible()
    // Three tries, one request: the second was declined, and the third ended with the message.
    expect(await sandbox.requests(orders)).toHaveLength(1)
  })

test('a driver who reloads a fuel station’s payment page reads that the payment may have succeeded', async ({
  app,
}) => {
  const { page, screen } = app
  await app.open('/pagesExtras/codepay/index?channetOrderNo=CH1&payType=2')
  await press(app, '8', '确定')
  // Once the other app shows its button, the payment has begun. The reload then hits a page that
  // can't know how it ends.
  await page.frameLocator('iframe').getByRole('button', { name: '支付成功', exact: true }).waitFor()
  await page.reload()
  await expect(page.getByText(/的一笔付款（8元）可能已经成功，请先查看是否已扣款/)).toBeVisible()
  await say(app, '我已知晓')
  await page.reload()
  await expect(screen.getByRole('button', { name: '确定', exact: true })).toBeVisible()
  // Checked after '确定' is visible, because a page that is still loading would lack the notice too.
  await expect(page.getByText('可能已经成功')).toBeHidden()
})

test('a friend pays only once for a place in a recharge team, even if the payment arrives late', async ({ app }) => {
  const { page, sandbox } = app
  await app.openAs(member, '/pagesActivities/groupBooking/openList')
  await press(app, '800元去参团')
  await expect.poll(app.route).toBe('pagesActivities/groupBooking/joinDetail')
  // The address of the team is kept now, since the payment leads away from this page. What follows
  // the hash is what `app.open` takes.
  const link = page.url().split('#')[1]
  await press(app, '800元去拼团')
  // The payment succeeds but isn't credited yet, so the next try must bring a question. `payOrder`
  // below lets it arrive.
  await app.outside('支付成功，一直未到账')
  await expect.poll(app.route).toBe('pagesActivities/groupBooking/openList')
  await app.open(link)
  await press(app, '800元去拼团')
  await expect(page.getByText('上一笔充值仍在处理中，再次充值将另行扣款，是否继续？')).toBeVisible()
  await say(app, '取消')
  await sandbox.do('payOrder')
  await press(app, '800元去拼团')
  await expect(paidBefore(app)).toBeVisible()
  // '800元去拼团' was tapped three times, yet one order went out: the second tap ended in a declined
  // question, the third in the message.
  expect(await sandbox.requests('createUserBalanceOrder')).toHaveLength(1)
})

/**
 * Pages with a cart that is open again when the payment arrives: the taps that order, and what must be left in the
 * cart.
 */
const carts: Record<string, { at: string; order: string[]; more: string; path: string; left: Record<string, number> }> =
  {
    'another dish from the menu': {
      at: '/pagesShop/menu/index?id=2421',
      order: ['增加每位餐具茶水', '去结算'],
      more: '增加招牌羊肉锅',
      path: 'addOrUpShopCart',
      left: { 招牌羊肉锅: 1 },
    },
    'the same dish from the menu': {
      at: '/pagesShop/menu/index?id=2421',
      order: ['增加每位餐具茶水', '增加每位餐具茶水', '去结算'],
      more: '增加每位餐具茶水',
      path: 'addOrUpShopCart',
      left: { 每位餐具茶水: 1 },
    },
    'the same dish in the cart': {
      at: '/pages/shoppingcart/index',
      order: ['大盘鸡', '去结算'],
      more: '增加大盘鸡',
      path: 'updateShopCart',
      left: { 大盘鸡: 1 },
    },
    'the same reserved meal': {
      at: '/pagesShop/servicearea/shopDetail?goodsId=2401901&code=G30-12B',
      order: ['加入购物车', '购物车 1', '去结算'],
      more: '加入购物车',
      path: 'addOrUpShopCart',
      left: { 家常拌面双人餐: 1 },
    },
  }

for (const [name, { at, order, more, path, left }] of Object.entries(carts))
  test(`dishes that are already paid for leave the cart when a member adds ${name}`, async ({ app }) => {
    const { page, sandbox, screen } = app
    // Turns the last request that saved the cart into names and numbers. A dish sent with number 0
    // is left out, so [茶水 0, 羊肉锅 1] becomes { 羊肉锅: 1 } and equals a cart without the first dish.
    // Before the first save the result is empty.
    const saved = async () => {
      const goods = ((await sandbox.requests(path)).at(-1)?.data.goods ?? []) as { goodsName: string; number: number }[]
      return Object.fromEntries(goods.flatMap(({ goodsName, number }) => (number ? [[goodsName, number]] : [])))
    }
    await page.clock.install({ time: todayAt('12:00') })
    await app.openAs(member, at)
    // An entry may name a button or a checkbox; '大盘鸡' in the cart is a checkbox.
    for (const one of order)
      await screen
        .getByRole('button', { name: one, exact: true })
        .or(screen.getByRole('checkbox', { name: one, exact: true }))
        .first()
        .click()
    await payWithAlipay(app)
    await app.outside('一直在支付中')
    await press(app, '已支付')
    await app.page.goBack()
    await app.answers()
    // The payment arrives while the page is open again with its old cart. Nothing tells the page,
    // so the next tap on a dish has to bring it to light.
    await sandbox.do('payOrder')
    await press(app, more)
    await expect(paidBefore(app)).toBeVisible()
    // What is paid must go and what was just added must stay. With '每位餐具茶水' ordered twice and then
    // added once more, the cart has to hold 1, not 3.
    await expect.poll(saved).toEqual(left)
  })

test('a member can order a dish after an earlier payment that didn’t succeed', async ({ app }) => {
  await app.page.clock.install({ time: todayAt('12:00') })
  await app.openAs(member, '/pagesShop/menu/index?id=2421')
  await press(app, '增加每位餐具茶水', '去结算')
  await payWithAlipay(app)
  await app.outside('没有支付')
  await press(app, '未支付')
  await expect(app.page.getByText('支付失败，请重新支付')).toBeVisible()
  await app.page.goBack()
  await app.answers()
  // The look-up of the failed payment takes three seconds, so the new dish is ordered while its
  // answer may still be due. The checkout must open all the same.
  await app.sandbox.rule({ path: 'getOrderBaseInfo', delay: 3000 })
  await press(app, '增加招牌羊肉锅', '去结算')
  await expect.poll(app.route).toBe('pagesShop/menu/pay')
  await expect(app.screen.getByText('招牌羊肉锅')).toBeVisible()
})

test('a member is asked before paying again for a dish that may already be paid for', async ({ app }) => {
  const { page } = app
  // Two wordings count as the question, since the app may call the earlier payment pending or
  // possibly paid.
  const question = page.getByText(/仍在处理中|可能已支付/)
  const open = async () => {
    await app.open('/pages/mine/index')
    await app.open('/pagesShop/menu/index?id=2421')
  }
  await page.clock.install({ time: todayAt('12:00') })
  await app.openAs(member, '/pagesShop/menu/index?id=2421')
  await press(app, '增加每位餐具茶水', '去结算')
  await payWithAlipay(app)
  // The member leaves without tapping '未支付', so as far as the app has been told, this first order
  // may be paid.
  await app.outside('没有支付')
  await open()
  // The second order shares no dish with the first, as the tea is taken out again, and it is paid
  // to the end. Its success must not wipe out what is known about the first.
  await press(app, '减少每位餐具茶水', '增加每位儿童餐具', '增加招牌羊肉锅', '去结算')
  await payWithAlipay(app)
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect.poll(app.route).toBe('pagesShop/servicearea/reservationsuccess')

  await open()
  // The tea brings back a dish of the first order, whose payment is still unclear, so a question
  // is due.
  await press(app, '增加每位餐具茶水', '增加招牌羊肉锅', '去结算')
  await payWithAlipay(app)
  await expect(question).toBeVisible()
  // Two requests belong to the first two orders. The third payment must wait for the member's
  // answer.
  expect(await app.sandbox.requests('payOrderBase')).toHaveLength(2)
})

/** How a member who has given up a payment pays after all, and where the request names the order. */
const secondTries: Record<string, { order: (app: App) => Promise<unknown>; path: string; sent: RegExp }> = {
  'a meal from the menu': {
    // Goes to the checkout without adding a dish, because one more would make it a different
    // order.
    async order(app) {
      await press(app, '去结算')
      await payWithAlipay(app)
    },
    path: 'payOrderBase',
    sent: /"orderno":"(\d+)"/,
  },
  'a membership': {
    order: purchases['a membership']!.order,
    path: 'payOrderPaid',
    sent: /"orderno":"(\d+)"/,
  },
  'a pick-up voucher bought in WeChat': {
    order: purchases['a pick-up voucher bought in WeChat']!.order,
    path: 'link/scheme',
    sent: /&orderNo=(\d+)"/,
  },
}

for (const [name, { order, path, sent }] of Object.entries(secondTries))
  test(`a member who breaks off the payment for ${name} can pay the same order later`, async ({ app }) => {
    const { page, screen, sandbox } = app
    // The cast holds because the rows named in `secondTries` have a plain address.
    const start = purchases[name]!.at as string
    await page.clock.install({ time: todayAt('12:00') })
    await app.openAs(member, start)
    await purchases[name]!.order(app)
    const orderno = page.frameLocator('iframe').getByText(/^\d{20}$/)
    // The number is read while the other app is still open in its frame, before the result is
    // chosen there.
    const first = await orderno.first().textContent()
    await app.outside('没有支付')
    await press(app, '未支付')
    await expect(page.getByText(/支付失败，请重新支付/)).toBeVisible()
    await app.open('/pages/mine/index')
    await app.open(start)
    await order(app)
    await app.outside('支付成功')
    await press(app, '已支付')
    await expect(screen.getByText(/^((支付|购买)成功|已完成)$/).first()).toBeVisible()
    // The last payment request must name the order that was broken off. It is searched as JSON
    // text because the number stands in a field of its own for two purchases and inside an address
    // for the voucher. Without a match the value is undefined, which fails the test.
    expect(JSON.stringify((await sandbox.requests(path)).at(-1)).match(sent)?.[1]).toBe(first)
  })

test('a dish whose payment arrives late isn’t put back into the cart when another dish is added', async ({ app }) => {
  const { sandbox } = app
  await app.page.clock.install({ time: todayAt('12:00') })
  await app.openAs(member, '/pagesShop/menu/index?id=2421')
  await press(app, '增加每位餐具茶水', '去结算')
  await payWithAlipay(app)
  await app.outside('一直在支付中')
  await press(app, '已支付')
  await app.page.goBack()
  await app.answers()
  // The wait starts before the tap, since the answer could otherwise arrive unnoticed.
  const looks = app.page.waitForResponse(/getOrderBaseInfo/)
  await press(app, '增加招牌羊肉锅')
  await looks
  // The look-up set off by the new dish has already been answered without a payment. The money
  // arrives just after that, which is the gap this test is about.
  await sandbox.do('payOrder')
  const saved = async () => JSON.stringify((await sandbox.requests('addOrUpShopCart')).at(-1))
  await expect.poll(saved).toContain('招牌羊肉锅')
  // Comes after the wait for the new dish, so the request it reads is one that was sent for that
  // dish.
  expect(await saved()).not.toContain('每位餐具茶水')
})

test('a voucher isn’t bought twice if its payment arrives after the member has said “not paid”', async ({ app }) => {
  const { page, sandbox } = app
  const order = async (name: string) => {
    await orderVoucher(app, name, '去支付')
    await press(app, '立即支付')
    for (const button of ['确认支付', '确定']) await say(app, button)
  }
  const begin = async () => {
    await app.open('/pages/mine/index')
    await app.open('/pagesLz/giftCard/index')
  }
  await app.openAs(member, '/pagesLz/giftCard/index')
  await order('吐鲁番无核白葡萄提货券')
  // The number of this order is needed later, when two orders exist and the late payment must
  // arrive for the first.
  const first = await page
    .frameLocator('iframe')
    .getByText(/^\d{20}$/)
    .first()
    .textContent()
  await app.outside('一直在支付中')
  // The member says “not paid” while the other app still has the payment open, so the app must not
  // take the word as final.
  await press(app, '未支付')
  await begin()
  await order('哈密瓜提货券')
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect(app.screen.getByText('购买成功').first()).toBeVisible()

  await sandbox.do('payOrder', { orderno: first })
  await begin()
  await orderVoucher(app, '哈密瓜提货券', '去支付')
  // The second voucher was paid and reported properly, so it can be bought again. The block must
  // hit just the voucher whose payment came late.
  await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeEnabled()
  await begin()
  await orderVoucher(app, '吐鲁番无核白葡萄提货券', '去支付')
  await expect(paidBefore(app)).toBeVisible()
  await expect.poll(app.route).toBe('pagesLz/order/index')
})

test('a yearly membership isn’t paid twice if the member has bought a monthly one in between', async ({ app }) => {
  const buy = async (card: string) => {
    await app.open('/pages/mine/index')
    await app.open('/pagesLz/member/index?type=0')
    await choose(app, card)
    await app.screen.getByRole('button', { name: /^(充值|续费) / }).click()
    await payWithAlipay(app)
  }
  await app.openAs(member)
  await buy('年卡')
  await app.outside('一直在支付中')
  // Keeps the order number of the yearly card, so that its payment can arrive after the monthly
  // one.
  const [first] = await app.sandbox.requests('payOrderPaid')
  await buy('月卡')
  // The monthly card brings up one more dialog here, which must be confirmed before the other app
  // opens.
  await say(app, '确定')
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect(app.screen.getByText('已完成', { exact: true })).toBeVisible()
  await app.sandbox.do('payOrder', { orderno: first!.data.orderno })
  // The purchase of the monthly card in between must not have made the app forget the yearly
  // order.
  await buy('年卡')
  await expect(paidBefore(app)).toBeVisible()
})

test('a member who has paid for a place in a recharge team can open another team', async ({ app }) => {
  const { page } = app
  const { at, order } = purchases['a place in a recharge team']!
  await app.openAs(member, at as string)
  await order(app)
  await app.outside('支付成功，稍后到账')
  await expect.poll(app.route).toBe('pagesActivities/groupBooking/invite')
  await app.answers()
  // Moves the page's clock on by five seconds, so that timers due by then fire without a real wait
  // and the app can learn that the money has arrived.
  await page.clock.fastForward(5000)
  await app.answers()
  await app.page.goBack()
  await order(app)
  // Reaching the other app a second time shows that the settled payment no longer stands in the
  // way of a new team.
  await app.outside('支付成功')
})

test('a member whose order for a meal was closed before the payment can pay for a new order', async ({ app }) => {
  await app.page.clock.install({ time: todayAt('12:00') })
  await app.openAs(member, '/pagesShop/menu/index?id=2421')
  await press(app, '增加每位餐具茶水', '去结算')
  await payWithAlipay(app)
  // The orders are closed only after the other app has opened, so the payment begins on a valid
  // order and ends on a closed one.
  await app.page.locator('iframe').waitFor()
  await app.sandbox.do('closeOrders')
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect(app.page.getByText('支付失败，请重新支付！')).toBeVisible()
  // One tap on the same page is enough, without choosing the channel again. It has to lead to a
  // payment that succeeds, unlike the one for the closed order.
  await press(app, '立即支付')
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect.poll(app.route).toBe('pagesShop/servicearea/reservationsuccess')
})
