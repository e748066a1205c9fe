/*
 * Drives the gift card mall in a browser as a member, paying with points, with points and cash
 * outside the app, or through the page made for a mini program. The helpers lead from the mall to
 * the payment page and through its prompts, and each test then checks what the screen shows.
 * `app.sandbox` changes how the backend answers and lists the requests it received, which is how
 * the tests tell a retry from a second order. A test's steps build on each other: balances, counts
 * of cards and recorded requests carry over from one purchase to the next.
 */
import { expect, member, test, type App } from './app'

const centre = '/pagesLz/giftCard/index'
const [grapes, coffee, dates] = ['吐鲁番无核白葡萄提货券', '驿站咖啡畅饮提货券', '和田灰枣礼盒提货券']

const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()
/**
 * Searches the whole page, not just the screen as `press` does, because prompts are looked up
 * there. The exact name keeps "确定" from also matching a longer label.
 */
const confirm = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()
/**
 * Polls, since the route changes some time after the click. Routes have no leading slash here,
 * unlike the addresses given to `app.open`.
 */
const isAt = (app: App, route: string) => expect.poll(app.route).toBe(route)
const bought = (app: App) => expect(app.screen.getByText('S后自动返回提货券商城')).toBeVisible()

/** Opens a card in the mall, and goes on to its order. */
async function order(app: App, card: string, button = '去支付') {
  // The name is matched as a part: a card's button also holds its value and price, such as
  // "面值30元1200积分".
  await app.screen.getByRole('button', { name: card }).click()
  await press(app, button)
  await isAt(app, 'pagesLz/giftCard/mallPay')
}

/**
 * Starts on the payment page and leaves the outcome to the caller. `choice` is what really happens
 * outside, `answer` what the member then tells the app, and the two may contradict each other.
 */
async function payOutside(app: App, choice: string, answer: '已支付' | '未支付') {
  await press(app, '立即支付')
  await confirm(app, '确认支付')
  await confirm(app, '确定')
  await app.outside(choice)
  await press(app, answer)
}

test('a gift card bought with points shows among the member’s cards and orders', async ({ app }) => {
  const { screen, page } = app
  test.slow()
  await app.openAs(member, '/pages/mine/index')
  await expect(screen.getByText('2680')).toBeVisible()
  await screen.getByText('提货券', { exact: true }).click()
  await expect(screen.getByText('有效(3)')).toBeVisible()
  await press(app, '提货券商城')
  await expect(screen.getByRole('button', { name: coffee })).toHaveText(/面值30元1200积分/)
  await expect(screen.getByRole('button', { name: coffee }).locator('img')).toHaveAttribute('src', /goods/)
  await order(app, coffee, '去兑换')
  // The 1200 points come off 2680, so the member's page has to show 1480 later on.
  await expect(screen.locator('dl')).toHaveText('积分1200积分当前可用积分2680合计1200积分')
  await press(app, '立即兑换')
  await confirm(app, '确认兑换')
  await bought(app)

  // The page that tells of the success leads back to the mall by itself.
  await app.sitOut(screen.getByText(dates))
  await press(app, '我的提货券')
  await expect(screen.getByText('有效(4)')).toBeVisible()
  // One such card was there before, so the purchase has to add a second and not replace it.
  await expect(screen.getByRole('heading', { name: coffee })).toHaveCount(2)
  await app.open('/pagesLz/order/index?orderType=2')
  await expect(screen.locator('article').first()).toContainText(coffee)
  await expect(screen.locator('article').first()).toContainText('实付1200积分')
  await app.open('/pages/mine/index')
  await expect(screen.getByText('1480')).toBeVisible()

  await app.open(centre)
  await order(app, dates, '去兑换')
  await press(app, '立即兑换')
  // The 1480 points that are left don't pay for this card. The app refuses before it sends
  // anything, so the one recorded exchange is still that of the coffee card.
  await expect(page.getByText('积分不足')).toHaveCount(2)
  expect(await app.sandbox.requests('buyGiftCardByIntegral')).toHaveLength(1)
})

test('a member reads what a gift card is worth, and how many of them they can buy', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, centre)
  await screen.getByRole('button', { name: '新会员尝鲜提货券' }).click()
  // The saving follows from the other two amounts: 20 − 9.9 = 10.1. The `s` flag lets `.*` run
  // across line breaks.
  await expect(screen).toContainText(
    /新会员尝鲜提货券面值20元¥9\.9每人限购1张，还可购\d张该卡还可购买36张.*本券面值20元.*合计¥9\.9优惠￥10\.1去支付/s,
  )
})

test('a member whose purchase of a gift card fails isn’t told that it has succeeded', async ({ app }) => {
  await app.openAs(member, centre)
  await order(app, grapes)
  await app.sandbox.rule({ path: 'findMyGiftCardOrderPage', drop: true, times: 2 })
  await press(app, '立即支付')
  await confirm(app, '确认支付')
  await expect(app.page.getByText('支付失败')).toBeVisible()
  // Lets outstanding answers arrive before the route is checked, or a late move to the success
  // page could go unnoticed.
  await app.answers()
  await isAt(app, 'pagesLz/giftCard/mallPay')
})

test('a gift card shows as bought only once the member has paid for it in the mini program', async ({ app }) => {
  const { screen } = app
  test.slow()
  await app.openAs(member, centre)
  await order(app, grapes)
  await expect(screen).toContainText(
    /无核白葡萄提货券500积分\+¥9\.9×1 ?积分500积分现金¥9\.9当前可用积分2680合计500积分\+¥9\.9 ?支付方式 ?微信/,
  )
  await payOutside(app, '没有支付', '未支付')
  await expect(screen.getByText('支付失败，请重新支付')).toBeVisible()
  await press(app, '取消')

  // The member claims a payment that didn't happen. The app must not show success on their word
  // alone, so the wait ends with a notice that the payment is still being processed.
  await payOutside(app, '没有支付', '已支付')
  await app.sitOut(screen.getByText('支付处理中，请稍后在我的提货券查看'))
  await press(app, '取消')

  // Whoever said that they have paid is asked before they pay again.
  await press(app, '立即支付')
  await confirm(app, '确认支付')
  await expect(app.page.getByText('该订单可能已支付成功，请先查看是否已扣款，以免重复支付')).toBeVisible()
  await confirm(app, '确定')
  await expect(app.page.getByText('小程序进行支付')).toBeVisible()
  // The button of the prompt before may still be in the page, and a locator that matches two
  // buttons makes a click fail, so this takes the last one.
  await app.page.getByRole('button', { name: '确定', exact: true }).last().click()
  await app.outside('支付成功，稍后到账')
  await press(app, '已支付')
  await bought(app)
  const [{ data }, again] = await app.sandbox.requests('/link/scheme')
  expect(data).toMatchObject({ path: 'pagesLz/giftCard/appPay', version: 'release' })
  // The pattern ends right after `pointsPrice`, which proves that the first payment carries no
  // order number.
  expect(data.query).toMatch(/^giftCardId=2&buyCount=1&totalMoney=9.9&type=2&appToken=\w+&pointsPrice=500$/)
  // The second payment is for the order that was left unpaid, so there is no second order.
  expect(again!.data.query).toMatch(/&pointsPrice=500&orderNo=\d+$/)
  await app.open('/pages/mine/index')
  // 2680 − 500 = 2180: three attempts to pay took the points once.
  await expect(screen.getByText('2180')).toBeVisible()
})

test('a member whose order of a gift card has expired gets a new order to pay', async ({ app }) => {
  await app.openAs(member, centre)
  await order(app, grapes)
  // The first round creates an order, and the second pays for that same order, so an order number
  // is known to the app when the order is closed.
  for (let attempt = 0; attempt < 2; attempt++) {
    await payOutside(app, '没有支付', '未支付')
    await press(app, '取消')
  }
  await app.sandbox.do('closeOrders')
  await app.open(centre)
  await order(app, grapes)
  await payOutside(app, '支付成功', '已支付')
  await bought(app)
  await press(app, '确认')
  await expect(app.screen.getByRole('button', { name: '提货券商城' })).toHaveAttribute('aria-current', 'page')
  const links = await app.sandbox.requests('/link/scheme')
  // One entry for each trip to the payment: a new order, the same order again, and a new one after
  // the closing.
  expect(links.map(({ data }) => /orderNo=/.test(String(data.query)))).toEqual([false, true, false])
})

test('points are exchanged for a gift card only once although the answer gets lost', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, centre)
  await order(app, coffee, '去兑换')
  // `route.fetch` lets the exchange reach the backend, and `route.abort` then hides its answer
  // from the app. The handler stays in place for the second exchange below.
  await page.route('**/buyGiftCardByIntegral', async route => {
    await route.fetch()
    await route.abort()
  })
  await press(app, '立即兑换')
  await confirm(app, '确认兑换')
  await bought(app)

  await app.open(centre)
  await order(app, coffee, '去兑换')
  await press(app, '立即兑换')
  // The list of orders fails, too, until the page opens again.
  let asked = 0
  // Counts the lookups from here on: the first passes, the second and third are aborted, and later
  // ones pass again. The numbers depend on how often the app asks, so they must change along with
  // that.
  await page.route('**/findMyGiftCardOrderPage', route => ([2, 3].includes(++asked) ? route.abort() : route.fallback()))
  await confirm(app, '确认兑换')
  await expect(screen.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
  await page.reload()
  await expect(page.getByText('上一笔兑换已支付成功')).toBeVisible()
  await expect.poll(app.route).toBe('pagesLz/order/index')
  await expect(screen.getByRole('tab', { name: '提货券' })).toHaveAttribute('aria-selected', 'true')
  // Two purchases, two requests: neither the lost answers nor the reload made the app send an
  // exchange again.
  expect(await app.sandbox.requests('buyGiftCardByIntegral')).toHaveLength(2)
})

test('the pages that sell gift cards never show a meal, and the checkout for meals no gift card', async ({ app }) => {
  const { screen, page } = app
  const gone = screen.getByText('商品信息已失效，请重新选择')
  await app.openAs(member, centre)
  await order(app, grapes)
  // The chosen card has to survive a reload, as long as nothing else was chosen since.
  await page.reload()
  await expect(screen.getByText(grapes)).toBeVisible()

  await app.open('/pages/shoppingcart/index')
  await screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await press(app, '去结算')
  await isAt(app, 'pagesShop/menu/pay')
  // A meal is now what was chosen last, so both gift card pages must report that their goods are
  // gone instead of showing it.
  for (const address of ['mallPay', 'mallDetail?id=2']) {
    await app.open(`/pagesLz/giftCard/${address}`)
    await page.reload()
    await expect(gone).toBeVisible()
  }
  await press(app, '提货券商城')
  await screen.getByText(coffee).click()
  await expect(screen.getByText('1200积分').first()).toBeVisible()
  // Id 2 belongs to the grape card, as `giftCardId=2` in the payment above shows, while the coffee
  // card was opened last. The page must not show one card under the address of another.
  await app.open('/pagesLz/giftCard/mallDetail?id=2')
  await expect(gone).toBeVisible()
  await app.open('/pagesShop/menu/pay?type=1')
  await expect(screen.getByText('没有要结算的商品')).toBeVisible()
})

test('the page that a mini program opens sells the member the gift card named in its address', async ({ app }) => {
  const { screen, page } = app
  // Nobody is logged in through `openAs` here; the token in the address alone says who buys.
  const appToken = await app.sandbox.do<string>('login')
  const address = `/pagesLz/giftCard/appPay?giftCardId=2&totalMoney=9.9&type=2&pointsPrice=500&appToken=${appToken}`
  const outside = page.frameLocator('iframe')
  await app.open(address)
  await outside.getByRole('button', { name: '取消支付' }).click()
  await expect(screen.getByText('用户取消支付')).toBeVisible()
  // A token leaves the address at once, so that nothing is ordered again by a reload.
  await page.reload()
  await expect(screen.getByText('支付参数缺失')).toBeVisible()
  await app.open(address)
  await outside.getByRole('button', { name: '支付成功', exact: true }).click()
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await expect(screen.getByText('请返回APP查看')).toBeVisible()
  const [{ data, headers }] = await app.sandbox.requests('/do/giftCard/buyGiftCard')
  expect(headers.token).toBe(appToken)
  // The address has no `buyCount`, so the page itself supplies 1. The id and the amount stay
  // strings, as they were read from the address.
  expect(data).toMatchObject({ giftCardId: '2', buyCount: 1, totalMoney: '9.9', type: 2, pointsPrice: 500 })
})
