/*
 * Plays the clerk who hands over orders and redeems coupons, in a real browser against a sandbox
 * whose answers a test can delay, lose or turn into a failure. Most tests get a code, open the
 * staff pages as `member`, look the code up, confirm the write-off and then read the page or the
 * sandbox's log of requests. Where a customer is needed, `colleague` acts in a second `App` built
 * on the same sandbox, so an order placed on one page turns up on the other. A rule has to be set
 * before the request that it is meant for, and each one here carries `times: 1`, so the request
 * after it gets a normal answer.
 */
import { toBuffer, toDataURL } from 'qrcode'
import { App, colleague, expect, member, test, todayAt } from './app'

const exact = { exact: true }
const home = '/pagesMerchant/home/index'
const verify = '/pagesMerchant/verify/index'
const writeOffPath = '/do/writeOff/writeOffCode'
/**
 * Other ids are built from these store ids: `${store}901` gives the goods id 2401901 for the first
 * store, and 800_000 + 2408 gives the shop id 802408 in the points shop.
 */
const [OASIS, NIGHT, SHOP] = [2401, 2404, 2408]
const ordersOf = (storeId: number) => `/pagesMerchant/order/index?storeId=${storeId}`

/**
 * The returned string is the code that a clerk types into the look-up field; the sandbox creates
 * the order, so no guest has to go through the cart.
 */
const orderToHandOver = (app: App) => app.sandbox.do<string>('orderToHandOver')
/**
 * The match has to be exact because Playwright otherwise accepts part of a name: '确认' would also
 * find '确认核销', and a click on two matches fails.
 */
const button = (app: App, name: string) => app.page.getByRole('button', { name, exact: true })
/**
 * Finds the value through the `div` that wraps a label and its number, whereas `fact` takes the
 * `dd` directly after the matching term. In both, `name` matches as a part of the text, so it must
 * fit a single entry on the page.
 */
const figure = (app: App, name: string) => app.screen.locator('dl > div').filter({ hasText: name }).locator('dd')
const fact = (app: App, name: string) => app.screen.getByRole('term').filter({ hasText: name }).locator('+ dd')

/**
 * Returns as soon as the button is clicked, without waiting for the answer. The caller has to wait
 * for the order or for an error message. `fill` replaces what an earlier look-up left in the
 * field.
 */
async function lookUp(app: App, code: string) {
  await app.screen.getByPlaceholder('请扫描券码').fill(code)
  await button(app, '查询').click()
}

/**
 * The first click only opens a question and the second one sends the write-off. The result isn't
 * awaited, which lets the tests below act while the request is still running.
 */
async function writeOff(app: App) {
  await button(app, '确认核销').click()
  await button(app, '确认').click()
}

test('the staff of a store hand over what a member has ordered and paid for', async ({ app, browser }) => {
  // `browser.newPage()` opens a page with its own storage, so the guest and the clerk can be
  // logged in as different people at the same time.
  const guest = new App(await browser.newPage(), app.sandbox)
  // The meal is due half an hour later. After midnight, that could be next month, which the staff's list doesn't show.
  await guest.page.clock.setFixedTime(todayAt('23:00'))
  await guest.openAs(colleague, '/pages/shoppingcart/index')
  await guest.screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await guest.screen.getByRole('checkbox', { name: '羊肉抓饭', exact: true }).first().click()
  await guest.screen.getByRole('button', { name: '去结算' }).click()
  await guest.screen.getByRole('radio', { name: '支付宝' }).click()
  await button(guest, '立即支付').click()
  await guest.outside('支付成功')
  await button(guest, '已支付').click()
  await button(guest, '关闭').click()
  await button(guest, '查看订单').click()
  // The pattern is anchored at both ends, so it finds the element whose whole text is the
  // twelve-digit code and not a longer number, such as the order number.
  const code = await guest.screen.getByText(/^\d{12}$/).textContent()

  await app.openAs(member, home)
  await expect(figure(app, '今日已核销数量')).toHaveText(/\d/)
  // `textContent` reads once and doesn't retry. Without the wait for a digit in the line above, a
  // placeholder could be read here, and the comparison with `count + 1` at the end would be wrong.
  const count = Number(await figure(app, '今日已核销数量').textContent())
  await expect(app.screen).toHaveText(
    /绿洲大盘鸡三坪服务区奎屯到乌鲁木齐方向商户ID：2401.*营业额225.8.*应补贴金额12.*待核销\d+ 已核销3/,
  )
  await expect(app.screen.locator('header img')).toHaveAttribute('src', /store/)
  await app.screen.getByRole('button', { name: '待核销' }).click()
  const waiting = app.screen.locator('article').filter({ hasText: '大盘鸡' }).filter({ hasText: '羊肉抓饭' })
  // The total on the card already includes the discount: 83.30 + 54.40 = 137.70, less 5 gives
  // 132.70. The trailing `核销$` requires the card to end with its hand-over button.
  await expect(waiting.first()).toHaveText(
    /待核销取餐码：A\d+大盘鸡x1￥83.30羊肉抓饭x2￥54.40合计：￥132.70.*支付时间：\d.*核销$/,
  )
  await app.page.goBack()
  await button(app, '核销券码').click()
  await lookUp(app, code!)
  // The look-up splits the same bill into its parts, 137.7 less 5 is 132.7, and writes the amounts
  // without the trailing zero that the list shows.
  await expect(app.screen).toHaveText(
    /大盘鸡x1￥83.3羊肉抓饭x2￥54.4.*马天成联系电话138.*订单价格￥137.7优惠金额-￥5实付金额￥132.7订单编号\d+支付方式支付宝下单时间2/,
  )
  // These are the clicks of `writeOff`, written out because the pickup code in the question has to
  // be read between them.
  await button(app, '确认核销').click()
  await expect(app.page.getByRole('dialog')).toHaveText(/取餐码：A\d+\s+请您仔细核对订单/)
  await button(app, '确认').click()
  await button(app, '返回首页').click()
  await expect(figure(app, '今日已核销数量')).toHaveText(String(count + 1))

  // The guest's page was opened before the hand-over, so it is loaded again to get the new state
  // of the order.
  await guest.page.reload()
  await expect(guest.screen.getByRole('heading', { name: '已完成' })).toBeVisible()

  await app.screen.getByRole('button', { name: '已核销' }).click()
  const record = app.screen.locator('section').filter({ hasText: '马天成' })
  // Taking back a hand-over has to undo it completely: the record leaves the list, and the same
  // code, looked up once more, shows the dishes again.
  await record.getByRole('button', { name: '撤销核券' }).click()
  await button(app, '确认').click()
  await expect(record).toBeHidden()
  await app.open(verify)
  await lookUp(app, code!)
  await expect(app.screen.getByText('大盘鸡', exact)).toBeVisible()
})

test('a clerk sees the price in points of an order from the points shop', async ({ app, browser }) => {
  const guest = new App(await browser.newPage(), app.sandbox)
  // The shop id comes to 800000 + 2408 = 802408, while the clerk's pages know the same store by
  // its plain id.
  await guest.openAs(colleague, `/pagesShop/store/index?shopId=${800_000 + SHOP}`)
  await button(guest, '增加功能饮料').click()
  await button(guest, '加入购物车').click()
  await button(guest, '去结算').click()
  await button(guest, '立即支付').click()
  await button(guest, '查看订单').click()
  const code = await guest.screen.getByText(/^\d{12}$/).textContent()

  // The same price has to appear in four places: on the card in the list, on the order's own page,
  // in the item of the look-up and as the amount paid there. Each must show points rather than
  // money.
  const paid = '650积分'
  await app.openAs(member, home)
  // The clerk's pages open with another store, whose list doesn't contain this order, so the store
  // has to be changed first.
  await button(app, '切换门店').click()
  await app.screen.getByRole('button', { name: '途憩便利店' }).click()
  await app.screen.getByRole('button', { name: '待核销' }).click()
  await expect(app.screen.getByText('合计')).toContainText(paid)
  await app.screen.locator('article').click()
  await expect(fact(app, '商品金额')).toHaveText(paid)
  await app.open(verify)
  await lookUp(app, code!)
  await expect(app.screen.getByRole('listitem')).toContainText(paid)
  await expect(fact(app, '实付金额')).toHaveText(paid)
})

test('when a member orders meals from two stores together, each store hands over its own', async ({ app, browser }) => {
  const guest = new App(await browser.newPage(), app.sandbox)
  // At this time, both stores are open.
  await guest.page.clock.setFixedTime(todayAt('20:00'))
  await guest.openAs(colleague)
  // Puts one meal from each store into the same cart, so that a single payment covers both.
  for (const store of [OASIS, NIGHT]) {
    await guest.open(`/pagesShop/servicearea/shopDetail?goodsId=${store}901&code=G30-12B`)
    await button(guest, '加入购物车').click()
  }
  // The number is part of the exact name, so this click waits until the cart has counted both
  // meals.
  await button(guest, '购物车 2').click()
  await button(guest, '去结算').click()
  await guest.screen.getByRole('radio', { name: '支付宝' }).click()
  await button(guest, '立即支付').click()
  await guest.outside('支付成功')
  await button(guest, '已支付').click()
  await button(guest, '关闭').click()

  // A locator is evaluated anew at each use. This one therefore serves both stores, and its count
  // drops from 1 to 0 once a card has been handed over.
  const ordered = app.screen.locator('article').filter({ hasText: '家常拌面双人餐' })
  await app.openAs(member)
  for (const store of [OASIS, NIGHT]) {
    await app.open(ordersOf(store))
    await expect(ordered.getByRole('listitem')).toHaveCount(1)
    await expect(ordered).toContainText('合计：￥57.40')
    // Read before the question opens, so that the dialog can be compared with the very card that
    // was clicked.
    const called = await ordered.getByText('取餐码').textContent()
    await ordered.getByRole('button', { name: '核销' }).click()
    await expect(app.page.getByRole('dialog').getByText(called!)).toBeVisible()
    await button(app, '确认核销').click()
    await expect(ordered).toHaveCount(0)
  }
  // The guest looks after both stores have handed over their meals; the order then counts as
  // completed as a whole.
  await guest.screen.getByRole('button', { name: '查看订单' }).click()
  await expect(guest.screen.getByRole('heading', { name: '已完成' })).toBeVisible()
})

test('a coupon lowers the bill, and can be used only once', async ({ app, browser }) => {
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  await lookUp(app, 'FD8008')
  await expect(app.screen).toHaveText(/天山味道8折券.*x1.*马天成联系电话13800000002/)
  const bill = app.screen.getByPlaceholder('请输入订单价格')
  // Types one character at a time, unlike `fill`, so the field also has to cope with the
  // unfinished "99." on the way to "99.9" without losing the point.
  await bill.pressSequentially('99.9')
  await expect(bill).toHaveValue('99.9')
  // The coupon has a minimum: a bill of 99.9 gets nothing off, while 120 gets 20 off and leaves
  // 100 to pay.
  await expect(fact(app, '优惠金额')).toHaveText('-￥0')
  await bill.fill('120')
  await expect(fact(app, '优惠金额')).toHaveText('-￥20')
  await expect(fact(app, '实付金额')).toHaveText('￥100')
  await writeOff(app)
  await button(app, '继续核销').click()
  await expect(bill).toBeHidden()
  const [request] = await app.sandbox.requests(writeOffPath)
  // `money` is the bill before the discount, 120 and not 100, and it is sent as a number.
  // `toEqual` also rejects additional fields that have a value.
  expect(request!.data).toEqual({ code: 'FD8008', storeId: OASIS, money: 120 })

  // The page stays open after the redemption, so this checks a fresh look-up of a used coupon,
  // which answers with a message instead of a bill.
  await lookUp(app, 'FD8008')
  await expect(app.page.getByText('该券已核销')).toBeVisible()
  await button(app, '确认').click()
  const guest = new App(await browser.newPage(), app.sandbox)
  await guest.openAs(colleague, '/pagesLz/coupon/list')
  await guest.screen.getByRole('tab', { name: '已使用' }).click()
  await expect(guest.screen.getByText('天山味道8折券')).toBeVisible()

  await lookUp(app, 'FD8020')
  await expect(app.screen).toHaveText(/会员名称：马天成手机号码：13800000002.*馕坑烤包子兑换券/)
  // This coupon is exchanged for a dish, so no bill is asked for and `writeOff` can follow
  // directly.
  await expect(bill).toBeHidden()
  await writeOff(app)
  await expect(app.screen.getByText('5s后自动返回首页')).toBeVisible()
  // The page announces its return after five seconds; the longer timeout leaves room for that
  // countdown and for loading the home page.
  await expect(app.screen.getByRole('heading', { name: '绿洲大盘鸡' })).toBeVisible({ timeout: 8000 })
})

test('after a wrong code, a clerk can’t hand over the order that they looked up before', async ({ app }) => {
  const code = await orderToHandOver(app)
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  await lookUp(app, code)
  await expect(app.screen.getByText('椒麻鸡')).toBeVisible()
  // The order found before has to disappear with its hand-over button. If it stayed, the clerk
  // would confirm an order that doesn't belong to the code in the field.
  await lookUp(app, '123')
  await expect(app.page.getByText('券码不存在')).toBeVisible()
  await expect(app.screen.getByText('椒麻鸡')).toBeHidden()
  await expect(button(app, '确认核销')).toBeHidden()
  await button(app, '确认').click()

  await app.sandbox.rule({ path: '/do/writeOff/getWriteOffInfo', status: 502, times: 1 })
  await lookUp(app, code)
  await expect(app.page.getByText('查询失败，请检查网络')).toBeVisible()
  await button(app, '确认').click()

  // The field isn't filled again: after a failed request the code must still be there, so that one
  // click repeats the look-up.
  await button(app, '查询').click()
  await expect(app.screen.getByText('椒麻鸡')).toBeVisible()
  // Only the answer is lost here. The app has to find out by itself that the write-off went
  // through, and show success instead of an error.
  await app.sandbox.rule({ path: writeOffPath, lose: true, times: 1 })
  await writeOff(app)
  await expect(app.screen.getByRole('heading', { name: '核销成功' })).toBeVisible()
})

/** The clerk has more customers waiting, and closes the question with the back key. */
async function leaveWriteOff(app: App, code: string, delay: number) {
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  await lookUp(app, code)
  await expect(app.screen.getByText(code, exact)).toBeVisible()
  // Set after the look-up and just before the write-off. The delay leaves the request running when
  // this function returns, so the caller acts during that time, and `times: 1` keeps the next
  // write-off fast.
  await app.sandbox.rule({ path: writeOffPath, delay, times: 1 })
  await writeOff(app)
  await app.page.goBack()
}

test('a clerk can hand over an order while the order before is still being processed', async ({ app }) => {
  // The elements are awaited from left to right, so the two orders are created one after the other
  // and `first` is the older one.
  const [first, next] = [await orderToHandOver(app), await orderToHandOver(app)]
  // Six seconds leave time to look up and hand over the second order before the answer for the
  // first one arrives.
  await leaveWriteOff(app, first, 6000)
  await lookUp(app, next)
  await expect(app.screen.getByText(next, exact)).toBeVisible()
  await writeOff(app)
  await expect(app.screen.getByRole('heading', { name: '核销成功' })).toBeVisible()
  // The late message has to name the code of the first order, because the page now shows the
  // success of the second.
  await expect(app.page.getByText(`${first} 核销成功`)).toBeVisible()
})

test('a code that a clerk types while another code is looked up stays in the field', async ({ app }) => {
  const code = await orderToHandOver(app)
  // The look-up's answer is kept back until `answer()` is called. The hold has to be in place
  // before the clerk presses Enter.
  const answer = await app.hold('getWriteOffInfo')
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  const field = app.screen.getByLabel('券码')
  await field.fill(code)
  await field.press('Enter')
  await field.fill('650000')
  answer()
  // The result belongs to the code that was sent, while the field keeps what was typed afterwards.
  // The answer must not overwrite or empty it.
  await expect(app.screen.getByText(code, exact)).toBeVisible()
  await expect(field).toHaveValue('650000')
  await button(app, '清空').click()
  await expect(field).toHaveValue('')
})

test('the scanner stays open while a clerk reads that an earlier order was handed over', async ({ app }) => {
  const code = await orderToHandOver(app)
  await leaveWriteOff(app, code, 3000)
  // Opened while the write-off is still delayed, so its message arrives on top of the scanner.
  await button(app, '扫码').click()
  await expect(app.page.getByText(`${code} 核销成功`)).toBeVisible()
  // A click needs the button to be there, so this step fails if the message has closed the
  // scanner.
  await button(app, '关闭').click()
  await expect(button(app, '确认核销')).toBeHidden()
})

test('a clerk reads which order was handed over, even if a question about another order is open', async ({ app }) => {
  await orderToHandOver(app)
  await orderToHandOver(app)
  await app.openAs(member, ordersOf(OASIS))
  const waiting = app.screen.locator('article').filter({ hasText: '椒麻鸡' })
  // The pickup code tells the two orders apart, since both cards contain the same dish. It is read
  // now because the card can leave the list later.
  const number = await waiting.first().getByText('取餐码').textContent()
  await app.sandbox.rule({ path: writeOffPath, delay: 3000, times: 1 })
  await waiting.first().getByRole('button', { name: '核销' }).click()
  await button(app, '确认核销').click()
  await app.page.goBack()
  // `nth(1)` counts the cards present at this moment. The delay of three seconds leaves time to
  // open the second question before the first order is reported.
  await waiting.nth(1).getByRole('button', { name: '核销' }).click()
  await expect(app.page.getByText(`${number} 核销成功`)).toBeVisible()
  // The news about the first order must not close or replace the question about the second one.
  await expect(button(app, '确认核销')).toBeVisible()
})

/** The answer to the next write-off gets lost, and so does the look whether it has succeeded. */
async function loseWriteOff(app: App) {
  await app.sandbox.rule({ path: writeOffPath, lose: true, times: 1 })
  // After a lost answer the app looks for the order among those already written off. If this
  // request worked, the clerk would get the result at once, so it has to fail as well.
  await app.sandbox.rule({ path: '/do/writeOff/getOrderWriteOffPage', drop: true, times: 1 })
  await writeOff(app)
  await expect(app.page.getByText('暂时查不到核销结果')).toBeVisible()
}

test('if the answer gets lost, a clerk reads at the next try that the order was handed over', async ({ app }) => {
  const code = await orderToHandOver(app)
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  await lookUp(app, code)
  await loseWriteOff(app)
  // The reload discards what the page remembers, so the news at the next look-up has to come from
  // the stored state of the order.
  await app.page.reload()
  await lookUp(app, code)
  const news = app.page.getByRole('dialog')
  await expect(news).toContainText('已核销成功')
  await expect(news).toContainText(/核销时间：\d{4}-\d\d-\d\d \d\d:\d\d:\d\d/)
})

test('a clerk who corrects the bill after a redemption without an answer reads that the coupon is already redeemed', async ({
  app,
}) => {
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  await lookUp(app, 'FD8008')
  const bill = app.screen.getByPlaceholder('请输入订单价格')
  await bill.fill('100')
  await loseWriteOff(app)
  await button(app, '取消').click()
  await bill.fill('50')
  await writeOff(app)
  // The message names the bill of 100 with which the coupon was redeemed, not the 50 typed
  // afterwards, so the clerk can see that the correction didn't take effect.
  await expect(app.page.getByText('订单价格：￥100')).toBeVisible()
  await expect(app.page.getByText('可在“已核销”中撤销')).toBeVisible()
  // Both attempts together send one write-off. The second one has to notice the earlier redemption
  // before it sends anything.
  expect(await app.sandbox.requests(writeOffPath)).toHaveLength(1)
})

test('a clerk can hand over orders in the list and on an order’s own page', async ({ app }) => {
  const cards = app.screen.locator('article')
  await orderToHandOver(app)
  await app.noteLinks()
  await app.openAs(member, ordersOf(OASIS))
  await expect(cards.filter({ hasText: '待取餐' })).toHaveText(/核销\s*$/)
  await expect(cards.filter({ hasText: '桌号：B06' }).first()).toHaveText(/下单方式：桌码\s*核销\s*$/)
  const first = cards.filter({ hasText: '椒麻鸡' }).first()
  await expect(first.getByRole('listitem').filter({ hasText: '羊肉抓饭' })).toHaveText('羊肉抓饭x2￥64.00')
  // `count()` doesn't wait for the list, but the expectations above have already seen its cards.
  // The two hand-overs below are measured against this number, first less one, then less two.
  const count = await cards.count()
  await first.getByRole('button', { name: '核销' }).click()
  // The refusal applies once, so the same card can be handed over right afterwards. It must still
  // be in the list after the error.
  await app.sandbox.rule({ path: writeOffPath, fail: { msg: '门店已停用' }, times: 1 })
  await button(app, '确认核销').click()
  await expect(app.page.getByText('门店已停用')).toBeVisible()
  await button(app, '确认').click()
  await first.getByRole('button', { name: '核销' }).click()
  await button(app, '确认核销').click()
  await expect(app.page.getByText('核销成功')).toBeVisible()
  await expect(cards).toHaveCount(count - 1)

  // The locator now resolves to the next order with this dish, as the card it stood for before has
  // been handed over.
  await first.click()
  await expect(app.screen).toHaveText(
    /取餐码：A\d+.*桌号：B06.*羊肉抓饭x2¥64.*商品金额¥208优惠金额¥0 共4件商品，合计：¥208.*订单备注.*用户名称阿依古丽联系电话139.*订单编号.*创建时间2.*支付方式.*支付时间\d/,
  )
  await app.screen.getByRole('button', { name: /^139/ }).click()
  // The link that the phone button opens is read from the page's title, where it must be a `tel:`
  // address.
  await expect(app.page).toHaveTitle(/^tel:139\d+$/)
  await app.sandbox.rule({ path: writeOffPath, fail: { msg: '门店已停用' }, times: 1 })
  await button(app, '核销订单').click()
  await button(app, '确认').click()
  const refusal = app.page.getByRole('dialog', { name: '门店已停用' })
  await expect(refusal).toBeVisible()
  await app.answers()
  const done = app.page.getByText('订单核销成功！')
  // Reads the state once, after the outstanding answers are in. `toBeHidden` would keep trying and
  // could pass after a wrong success message had come and gone.
  expect(await done.isVisible()).toBe(false)
  await refusal.getByRole('button', { name: '确认' }).click()
  await button(app, '核销订单').click()
  await button(app, '确认').click()
  await expect(done).toBeVisible()
  await expect(app.screen.getByRole('heading', { name: '已核销' })).toBeVisible()
  await expect(app.screen).toHaveText(/已核销，核销时间:\d{4}-/)
  await expect(button(app, '核销订单')).toBeHidden()
  await app.page.goBack()
  await expect(cards).toHaveCount(count - 2)
})

test('the list shows orders in the state that a clerk has chosen last, however slow the answers are', async ({
  app,
}) => {
  await app.openAs(member, ordersOf(OASIS))
  const states = app.screen.locator('article header b')
  await expect(states.first()).toHaveText('待核销')
  // Holds up one answer for 1.5 seconds, so that it arrives after the answer for the tab chosen
  // later.
  await app.sandbox.rule({ path: '/do/writeOff/getOrderWaitWriteOffPage', delay: 1500, times: 1 })
  await app.screen.getByRole('tab', { name: '全部' }).click()
  await app.screen.getByRole('tab', { name: '已核销' }).click()
  const others = states.filter({ hasNotText: '已核销' })
  await expect(states.first()).toHaveText('已核销')
  // No card without the chosen state may remain. An empty list would satisfy this too, which is
  // why the first card is checked before it.
  await expect(others).toHaveCount(0)
  // The same checks are repeated once the slow answer has arrived, because it could replace the
  // newer list only then.
  await app.answers()
  await expect(states.first()).toHaveText('已核销')
  await expect(others).toHaveCount(0)
})

test('a clerk sees the figures of the chosen store, and can’t hand over another store’s order', async ({ app }) => {
  const code = await orderToHandOver(app)
  await app.openAs(member, home)
  await expect(figure(app, '营业额')).toHaveText(/\d/)
  const turnover = await figure(app, '营业额').textContent()
  await button(app, '切换门店').click()
  await expect(app.screen.getByRole('button', { name: '一碗热汤面' })).toHaveText(
    /三坪服务区奎屯到乌鲁木齐方向\)商户ID：2404营业中/,
  )
  await app.screen.getByRole('button', { name: '一碗热汤面' }).click()
  await expect(app.screen.getByRole('heading', { name: '一碗热汤面' })).toBeVisible()
  // The heading may change before the figures do, so this keeps checking until the turnover
  // differs from that of the store before.
  await expect(figure(app, '营业额')).not.toHaveText(turnover!)
  await button(app, '核销券码').click()
  await lookUp(app, code)
  await expect(app.page.getByText('该订单不属于当前门店')).toBeVisible()
  // The choice of the store has to survive a new opening of the home page.
  await app.open(home)
  await expect(app.screen.getByRole('heading', { name: '一碗热汤面' })).toBeVisible()
  await button(app, '查看详情').click()
  await expect.poll(app.route).toBe('pagesMerchant/verify/verifyRecord')
  await app.page.goBack()
  await button(app, '返回').click()
  await expect.poll(app.route).toBe('pages/mine/index')
})

test('a clerk who logs in again finds the same store chosen', async ({ app }) => {
  // `member` and `colleague` are themselves phone numbers, so they can go straight into the login
  // form. The session is ended in the sandbox, and the app has to notice that and ask for a login.
  const logInAs = async (phone: string) => {
    await app.sandbox.do('expireSession')
    await app.lookAway()
    await app.screen.getByPlaceholder('请输入手机号').fill(phone)
    await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
    await button(app, '登录').click()
    await expect(app.screen.getByPlaceholder('请输入手机号')).toBeHidden()
    await app.answers()
    await app.open(home)
  }
  const store = (name: string) => app.screen.getByRole('heading', { name })
  await app.openAs(member, home)
  await button(app, '切换门店').click()
  await app.screen.getByRole('button', { name: '途憩便利店' }).click()
  await expect(store('途憩便利店')).toBeVisible()
  await logInAs(member)
  await expect(store('途憩便利店')).toBeVisible()
  await logInAs(colleague)
  // Another person doesn't inherit the chosen store; the heading shows a dash instead of a name.
  await expect(store('-')).toBeVisible()
  await logInAs(member)
  // The login of the colleague has discarded the choice, so the member is back at the store seen
  // at first and not at the one chosen above.
  await expect(store('绿洲大盘鸡')).toBeVisible()
})

test('a store that its staff close for a rest shows as closed to members', async ({ app }) => {
  const opening = app.screen.getByRole('switch')
  await app.openAs(member, home)
  await expect(opening).toBeChecked()
  await app.sandbox.rule({ path: '/do/writeOff/updateStoreStatus', fail: { msg: '请稍后再试' }, times: 1 })
  await opening.click()
  await expect(app.page.getByText('请稍后再试')).toBeVisible()
  // The switch must show what the sandbox has stored. After a refused change it therefore stays
  // on, and the next click tries to close the store again.
  await expect(opening).toBeChecked()
  await opening.click()
  await expect(app.screen.getByText('休息中')).toBeVisible()
  await button(app, '切换门店').click()
  await expect(app.screen.getByRole('button', { name: '绿洲大盘鸡' })).toContainText('休息中')
  await app.open(`/pagesShop/periphery/detail?id=${OASIS}`)
  await expect(app.screen.getByText('休息中')).toBeVisible()
})

// The hours run past midnight, so 01:59 still belongs to the day before, and two minutes later the
// store is closed. A plain comparison of "opening ≤ now < closing" would fail for 23:00, since
// 23:00 is later than 02:00.
for (const [time, open] of [
  ['23:00', true],
  ['01:59', true],
  ['02:01', false],
] as const)
  test(`at ${time}, a store with hours from 08:00 to 02:00 ${open ? 'stays open' : 'is closed'}`, async ({ app }) => {
    // The offset in the timestamp fixes the moment regardless of the time zone of the computer
    // that runs the test.
    await app.page.clock.setFixedTime(`2026-03-05T${time}:00+08:00`)
    // Stores the choice before the app's own scripts run. The id is passed as an argument because
    // the function is executed in the browser, where it can't reach the constants of the test.
    await app.page.addInitScript(
      id => localStorage.setItem('store_select_storeID', JSON.stringify({ storeId: id })),
      NIGHT,
    )
    await app.openAs(member, home)
    await expect(app.screen.getByRole('switch')).toBeChecked({ checked: open })
    const sent = (await app.sandbox.requests('/do/writeOff/updateStoreStatus')).map(({ data }) => data)
    // The app reports the closing by itself: once with status 1 when the hours are over, and not
    // at all while the store is open.
    expect(sent).toEqual(open ? [] : [{ storeId: NIGHT, status: 1 }])
  })

test('the scanner works at the next try after one of its files failed to load', async ({ app }) => {
  const { page } = app
  const code = await orderToHandOver(app)
  await app.openAs(member, home)
  await button(app, '核销券码').click()

  // The scanner can fail at two points, first at its script and then at its WebAssembly file. Each
  // failure gets its own message and must not spoil the next try.
  await page.route('**/*ScannerView*.js', route => route.abort())
  await button(app, '扫码').click()
  await expect(page.getByText('扫码失败，请重试')).toBeVisible()
  await button(app, '确认').click()
  await page.unroute('**/*ScannerView*.js')

  await page.route('**/*.wasm', route => route.fulfill({ status: 404 }))
  await button(app, '扫码').click()
  await expect(page.getByText('扫码组件加载失败')).toBeVisible()
  await page.unroute('**/*.wasm')

  // The wait starts before the click and is awaited after it; otherwise the event could pass
  // unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await button(app, '相册').click()
  // The picture is a QR code made from the order's code, so the order appears only if the scanner
  // really decodes it.
  await (await chooser).setFiles({ name: 'code.png', mimeType: 'image/png', buffer: await toBuffer(code) })
  await expect(app.screen.getByText(code, exact)).toBeVisible()
})

test('a clerk scans a code with the camera, also after a look into the album', async ({ app }) => {
  const { page } = app
  const code = await orderToHandOver(app)
  await page.context().grantPermissions(['camera'])
  // Has to be registered before the page opens, since it replaces the camera with the stream of a
  // canvas. The picture is handed over as a data URL because the function runs in the browser.
  await page.addInitScript(
    src => {
      const picture = Object.assign(new Image(), { src })
      const view = document.createElement('canvas')
      navigator.mediaDevices.getUserMedia = () => Promise.resolve(view.captureStream())
      // The camera sees nothing until the test holds the code before it.
      setInterval(() => {
        // Setting the size clears the canvas, and the fill then makes it black, so each round
        // starts without the code. The picture of 200 pixels at offset 50 leaves a margin of 50 on
        // every side of the 300.
        Object.assign(view, { width: 300, height: 300 })
        view.getContext('2d')!.fillRect(0, 0, 300, 300)
        if (window.name === 'code') view.getContext('2d')!.drawImage(picture, 50, 50)
      }, 100)
    },
    await toDataURL(code, { width: 200 }),
  )
  await app.openAs(member, home)
  await button(app, '核销券码').click()
  const scanner = page.getByRole('dialog', { name: '扫一扫' })
  await button(app, '扫码').click()
  await expect(scanner).toContainText('将二维码放入框内，即可自动扫描')
  await scanner.getByRole('button', { name: '关闭' }).click()
  await expect(scanner).toHaveCount(0)

  await button(app, '扫码').click()
  const chooser = page.waitForEvent('filechooser')
  await scanner.getByRole('button', { name: '相册' }).click()
  await chooser
  // Nobody closes the file dialog in a test, so the event that a browser sends on cancelling is
  // sent by hand. The scanner then has to go back to the camera.
  await page.locator('input[type=file]').dispatchEvent('cancel')
  await expect(scanner).toContainText('将二维码放入框内，即可自动扫描')
  // The interval in the page reads `window.name` and starts to draw the code from its next round
  // on.
  await page.evaluate(() => (window.name = 'code'))
  await expect(app.screen.getByText(code, exact)).toBeVisible()
})

for (const file of ['ScannerView*.js', '*.wasm'])
  test(`the app restarts if a new release has removed a file of the scanner: ${file}`, async ({ app }) => {
    const { page } = app
    await app.openAs(member, home)
    await button(app, '核销券码').click()
    await app.answers()
    await page.route(`**/*${file}`, route => route.fulfill({ status: 404 }))
    // The next load of the start page plays the new release: it lifts the 404 and changes the
    // first `src="/assets/` to `src="/assets//`, so the page names a different script path than
    // before.
    await page.route(`${app.sandbox.url}/`, async route => {
      const response = await route.fetch()
      await page.unroute(`**/*${file}`)
      await route.fulfill({ response, body: (await response.text()).replace('src="/assets/', 'src="/assets//') })
    })
    const restart = page.waitForEvent('load')
    await button(app, '扫码').click()
    await restart
    await button(app, '扫码').click()
    // This message comes from a scanner that has loaded and found no camera, so it shows that the
    // missing file is available after the restart.
    await expect(page.getByText('无法使用相机，请从相册选择或手动输入')).toBeVisible()
  })

test('a member who works in no store can’t hand over orders', async ({ app }) => {
  const code = await orderToHandOver(app)
  await app.openAs(colleague, home)
  await button(app, '核销券码').click()
  await expect(app.page.getByText('请选择门店')).toBeVisible()
  // The home page stops a person without a store at the button. Opening the page directly gets
  // round the button, so the look-up itself has to refuse too.
  await app.open(verify)
  await lookUp(app, code)
  await expect(app.page.getByText('您不是该门店的工作人员')).toBeVisible()
  await expect(button(app, '确认核销')).toBeHidden()
})

test('a logout deletes the member’s searches and chosen dishes and the clerk’s store from the phone', async ({
  app,
}) => {
  // Sorted because the order of the keys in `localStorage` isn't fixed, and the list at the end is
  // compared in order.
  const kept = () => app.page.evaluate(() => Object.keys(localStorage).sort())
  await app.openAs(member, '/pagesExtras/map/search')
  await app.screen.getByRole('searchbox').fill('哈密')
  await app.screen.getByRole('searchbox').press('Enter')
  await expect.poll(app.route).toBe('pagesExtras/map/searchresultApp')
  await app.open('/pages/shoppingcart/index')
  await app.screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await app.screen.getByRole('button', { name: '去结算' }).click()
  await expect.poll(app.route).toBe('pagesShop/menu/pay')
  await app.open(home)
  await button(app, '切换门店').click()
  await app.screen.getByRole('button', { name: '途憩便利店' }).click()
  await expect(app.screen.getByRole('heading', { name: '途憩便利店' })).toBeVisible()
  const used = ['searchHistoryList', 'shopcart_goodsdetail', 'store_select_storeID', 'userInfo']
  // Makes sure that the keys in question exist before the logout; otherwise their absence
  // afterwards would prove nothing.
  expect(await kept()).toEqual(expect.arrayContaining(used))

  await app.open('/pagesMember/info/index')
  await button(app, '退出登录').click()
  // The list is complete, so a key that survives the logout without being named here makes the
  // test fail. Polling gives the app time to finish deleting.
  await expect
    .poll(kept)
    .toEqual([
      'agreeAppYSUS',
      'locationAllowed',
      'systemConfigCache',
      'tuqiData',
      'xDiyStyle',
      'zqfStatCommonProperty',
      'zqfStatShowDebug',
    ])
})
