/*
 * Drives the order lists and order pages as a member would, and checks what they show after
 * cancelling, paying, scrolling, switching tabs and returning to the app. A test usually opens a
 * page with `openAs`, sets how the sandbox answers a path with `sandbox.rule`, and then taps. The
 * order matters: a rule has to be in place before the tap that sends its request, yet after
 * earlier requests that it shouldn't catch. `sandbox.requests` tells what was really asked. The
 * small helpers return lazy locators, which look up the cards anew at each use.
 */
import { type App, expect, member, pictures, test } from './app'

const exact = { exact: true }
const foodPath = '/do/order/getUserOrderPage'

const tab = (app: App, name: string) => app.screen.getByRole('tab', { name, exact: true })
const cards = (app: App) => app.screen.locator('article')
const card = (app: App, text: string) => cards(app).filter({ hasText: text })
/**
 * Takes one card or a whole order page, but the click fails if several buttons match, so a list
 * needs a single card. This opens the question; `confirm` then answers it.
 */
const cancelIn = (place: ReturnType<typeof card>) => place.getByRole('button', { name: '取消订单' }).click()
const confirm = (app: App) => app.page.getByRole('button', { name: '确定' }).click()

test('an order that a member cancels on its own page disappears from the list of unpaid orders', async ({ app }) => {
  const { screen, page } = app
  // Without this step the tab 商城 would be there: a later test finds it selected when the list
  // opens.
  await app.sandbox.do('closeMall')
  await app.openAs(member, '/pages/mine/index')
  await screen.getByRole('button', { name: '待支付' }).click()
  await expect(tab(app, '待付款')).toHaveAttribute('aria-selected', 'true')
  await expect(tab(app, '商城')).toBeHidden()
  // The array demands exactly two cards in this order. The sums match the order's page: one 大盘鸡
  // for 98 and two 羊肉抓饭 for 64 make 3 pieces and ￥162.
  await expect(cards(app)).toHaveText([/堂食绿洲大盘鸡待付款20[\d-]+ [\d:]+共3件，实付￥162/, /咸奶茶x2/])
  // Two pictures belong to the meal and one to the milk tea, as a picture stands for a kind of
  // goods and not for a piece.
  await expect(pictures(cards(app), 'goods')).toHaveCount(3)
  await card(app, '绿洲大盘鸡').click()

  await expect(screen.getByRole('heading', { name: '待支付' }).locator('svg')).toBeVisible()
  await expect(screen).toContainText(
    /订单详情.*欢迎下次光临三坪服务区奎屯到乌鲁木齐方向绿洲大盘鸡大盘鸡x1¥ 98羊肉抓饭x2¥ 64下单方式堂食下单时间20.*订单编号\d+/,
  )
  await expect(pictures(screen, 'goods')).toHaveCount(2)
  await expect(pictures(screen, 'store')).toBeVisible()
  await screen.getByRole('button', { name: '联系商家' }).click()
  await expect(page.locator('.van-action-sheet__item').first()).toHaveText(/^[\d-]+$/)
  // Back closes the sheet with the phone number and stays on the order's page, where the cancel
  // button is needed next.
  await page.goBack()
  // Refuses one cancellation. The question stays open after the failure, so the second `confirm`
  // works without another tap on 取消订单.
  await app.sandbox.rule({ path: '/do/order/cancelBaseOrder', fail: true, times: 1 })
  await cancelIn(screen)
  await confirm(app)
  await expect(page.getByText('取消失败')).toBeVisible()
  await confirm(app)
  await expect(page.getByText('订单取消成功')).toBeVisible()
  await expect(screen.getByRole('heading', { name: '已取消' })).toBeVisible()
  await expect(screen.getByRole('button', { name: '取消订单' })).toBeHidden()

  await page.goBack()
  // The count comes first because it waits for a loaded list. The check for a hidden card alone
  // would also pass on a list that is still empty.
  await expect(cards(app)).toHaveCount(1)
  await expect(card(app, '绿洲大盘鸡')).toBeHidden()
})

test('a member sees the code of a paid meal until the shop has handed the meal over', async ({ app }) => {
  const { screen, page } = app
  const code = screen.getByRole('img', { name: '二维码' })
  await app.openAs(member, '/pages/shoppingcart/index')
  await screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await screen.getByRole('button', { name: '去结算' }).click()
  await screen.getByRole('radio', { name: '支付宝' }).click()
  await screen.getByRole('button', { name: '立即支付' }).click()
  await app.outside('支付成功')
  await screen.getByRole('button', { name: '已支付' }).click()
  await page.getByRole('button', { name: '活动' }).click()
  await page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '确定' }).click()
  await app.outside('成功')
  await page.getByRole('button', { name: '关闭' }).click()
  await expect(screen).toContainText(
    /确认订单.*支付成功.*联系电话13800000001下单时间20.*订单编号\d+支付方式支付宝支付状态已支付/,
  )
  await screen.getByRole('button', { name: '查看订单' }).click()
  await expect(screen.getByText('请出示[取货码]至商家验证')).toBeVisible()
  await expect(code).toBeVisible()
  await expect(screen).toContainText(/取餐码A\d+提货码\d+.*大盘鸡x1¥ 98.*支付方式支付宝/)

  // The meal is handed over while the member is away. Nothing is tapped afterwards, so the page
  // has to pick up the new state by itself.
  await app.lookAway(() => app.sandbox.do('handOver'))
  await expect(screen.getByRole('heading', { name: '已完成' })).toBeVisible()
  await expect(screen).toContainText(/完成时间20.*取餐码A\d+/)
  await expect(code).toBeHidden()
})

test('the list shows orders of the kind and state chosen last, however slow the answers are', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index')
  await expect(tab(app, '商城')).toHaveAttribute('aria-selected', 'true')
  const times = app.page.getByRole('dialog', { name: '按时间' })
  await app.screen.getByRole('button', { name: '筛选' }).click()
  await times.getByRole('button', { name: '近半年' }).click()
  await expect(times.getByRole('button', { pressed: true })).toHaveText('近半年')
  await times.getByRole('button', { name: '确定' }).click()
  // Opening the filter again proves that the choice was kept. Going back then closes the dialog,
  // not the list.
  await app.screen.getByRole('button', { name: '已筛选' }).click()
  await expect(times.getByRole('button', { pressed: true })).toHaveText('近半年')
  await app.page.goBack()
  await tab(app, '美食').click()
  await expect(cards(app)).toHaveCount(10)

  // Slows down one answer, so that the list for 已完成 arrives after the one for 待付款, which is chosen
  // later.
  await app.sandbox.rule({ path: foodPath, delay: 1500, times: 1 })
  await tab(app, '已完成').click()
  // Waits until the slow request is really on its way. Otherwise the rule could fall on the
  // request for 待付款, and no late answer would be left to test.
  await expect.poll(async () => (await app.sandbox.requests(foodPath)).at(-1)?.data.status).toBe(3)
  await tab(app, '待付款').click()
  await expect(cards(app)).toHaveCount(2)
  await app.sandbox.rule({ path: foodPath, delay: 1500, times: 1 })
  await tab(app, '已取消').click()
  await tab(app, '提货券').click()
  await tab(app, '已退款').click()
  await expect(cards(app).first()).toContainText('已退款')
  // The late answer for 已取消 has to be in before the final check, which could otherwise pass too
  // early.
  await app.answers()
  // As many labels as cards means that no card of another state got in. An empty list can't pass,
  // since a first card was found above.
  await expect(cards(app).getByText('已退款', exact)).toHaveCount(await cards(app).count())
})

test('each state lists only its own orders, and “全部” lists them all again', async ({ app }) => {
  // The outer keys are values of `orderType`. Each array sets both the number of cards and their
  // text, so `Array(2).fill(/待付款/)` means two cards, both unpaid.
  const lists = {
    0: { 待付款: Array(2).fill(/待付款/), 待发货: Array(2).fill(/待发货\/制作/), 已取消: Array(2).fill(/已关闭/) },
    2: { 待支付: Array(5).fill(/待支付/), 失败: Array(5).fill(/失败/), 取消: Array(4).fill(/取消/) },
  }
  // `Object.entries` gives the keys as strings, hence the comparison with '0' below. Integer keys
  // come in ascending order, so the swipe after the loop starts in the list of vouchers.
  for (const [type, states] of Object.entries(lists)) {
    await app.openAs(member, `/pagesLz/order/index?orderType=${type}`)
    for (const [name, own] of Object.entries(states)) {
      await tab(app, name).click()
      await expect(cards(app)).toHaveText(own)
      // Two tabs are selected at once, the kind first and the state second, which is why later
      // checks take the last one.
      await expect(app.screen.getByRole('tab', { selected: true })).toHaveText([type === '0' ? '美食' : '提货券', name])
    }
    await app.page.reload()
    // A reload keeps the state chosen last, which is 已取消 for food and 取消 for vouchers.
    await expect(app.screen.getByRole('tab', { selected: true }).last()).toHaveText(Object.keys(states).at(-1)!)
    await tab(app, '全部').click()
    await expect(cards(app)).toHaveCount(10)
  }
  // The loop ends on 全部, so one swipe leads to its neighbour 待支付.
  await app.swipeAside(cards(app).first())
  await expect(app.screen.getByRole('tab', { selected: true }).last()).toHaveText('待支付')
  await cards(app).first().click()
  await expect(app.screen.locator('[aria-current=page]')).toHaveText('我的提货券')
})

test('the page of an unpaid order counts down the half hour in which it can be paid', async ({ app }) => {
  // This order is nine minutes old.
  await app.openAs(member, '/pagesShop/home/index')
  await app.screen.getByRole('button', { name: '订单' }).click()
  await card(app, '薰衣草蜂蜜').click()
  // Thirty minutes less nine leave 21, and the time it takes to open the page can bring that down
  // to 20, so both are right.
  await expect(app.screen.getByText('支付剩余')).toHaveText(/00时2[01]分\d\d秒/)
})

test('a member who scrolls down gets all their food orders, part by part', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index?orderType=0')
  await expect(cards(app)).toHaveCount(10)
  // Set once the first ten cards are there, so the failure hits the second part. The retry button
  // then gets through because the rule is used up.
  await app.sandbox.rule({ path: foodPath, fail: true, times: 1 })
  await cards(app).last().scrollIntoViewIfNeeded()
  await app.screen.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect(cards(app)).toHaveCount(20)
  await cards(app).last().scrollIntoViewIfNeeded()
  // The last part holds the remaining seven orders: 10 + 10 + 7 = 27. A short part ends the list.
  await expect(cards(app)).toHaveCount(27)
  await expect(app.screen.getByText('已经到底了')).toBeVisible()

  await card(app, '途中汉堡').click()
  await expect(app.screen.getByRole('heading', { name: '已完成' })).toBeVisible()
  await app.screen.getByRole('button', { name: '途中汉堡' }).click()
  await expect(app.screen.getByRole('heading', { name: '途中汉堡' })).toBeVisible()
  await app.page.goBack()
  const place = app.screen.getByRole('button', { name: /服务区/ })
  // The name is read before the tap, because the page that shows this button is left afterwards.
  const area = (await place.locator('b').textContent())!
  await place.click()
  await expect(app.screen.getByRole('heading', { name: area }).first()).toBeVisible()
})

test('when a member comes back to the app, a long list first reloads only what is in view or near it', async ({
  app,
}) => {
  const { sandbox } = app
  const asked = async () => (await sandbox.requests(foodPath)).map(({ data }) => data.page)
  const scrollTo = (place: 'first' | 'last') => cards(app)[place]().scrollIntoViewIfNeeded()
  await app.openAs(member, '/pagesLz/order/index?orderType=0')
  // Scrolls once more after the third part has loaded, so the member is at the very end of the
  // list when they leave.
  for (const count of [10, 20, 27]) {
    await expect(cards(app)).toHaveCount(count)
    await scrollTo('last')
  }
  await app.lookAway()
  // Parts 1, 2 and 3 come from scrolling. On return the list asks for part 3, which is in view,
  // and then for its neighbour 2, but leaves part 1 for later.
  await expect.poll(asked).toEqual([1, 2, 3, 3, 2])
  // Meant for the reload that scrolling to the top sets off. When it fails, the member gets a
  // message and the 27 old cards stay.
  await sandbox.rule({ path: foodPath, fail: true, times: 1 })
  await app.answers()
  await scrollTo('first')
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  await expect(cards(app)).toHaveCount(27)
  await app.lookAway()
  // The list is at its top now, so the reload on return ends with part 2, the neighbour of the
  // part in view.
  await expect.poll(async () => (await asked()).at(-1)).toBe(2)
})

test('a member who leaves the app while a list scrolls finds the list at the same place again', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index?orderType=0')
  await expect(cards(app)).toHaveCount(10)
  const body = app.screen.locator('.page__body')
  // All three steps run in one go, before the browser can send its scroll event. An app that noted
  // the place only on scrolling would therefore miss the 300 pixels.
  await body.evaluate(list => {
    list.scrollTop = 300
    // `configurable` allows this property to be defined again later; without it a second
    // definition with another value would throw.
    Object.defineProperty(document, 'visibilityState', { value: 'hidden', configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  })
  await app.lookAway()
  await expect(body).toHaveJSProperty('scrollTop', 300)
})

for (const [what, path, at, content] of [
  ['a list', foodPath, '/pagesLz/order/index?orderType=0', 'article'],
  ['a page', '/getUserSign', '/pagesMember/sign/index', 'ol li'],
] as const)
  test(`a member who leaves the app while ${what} loads still gets the content, even if the reload takes long`, async ({
    app,
  }) => {
    await app.sandbox.rule({ path, delay: 1500, times: 1 })
    await app.openAs(member, at)
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
    // Set after the first request was seen, so it affects the reload alone. The content can then
    // come only from the first answer, after 1.5 seconds, and must not be thrown away for the
    // reload.
    await app.sandbox.rule({ path, delay: 60_000 })
    await app.lookAway()
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(2)
    await expect(app.screen.locator(content).first()).toBeVisible()
  })

test('a member can cancel an order of vouchers in the list, also after a first try was refused', async ({ app }) => {
  const { page } = app
  await app.openAs(member, '/pagesLz/order/index?orderType=2&type=1')
  const unpaid = cards(app).first()
  await expect(unpaid).toContainText('途憩待支付阿克苏冰糖心苹果提货券x1共1件，实付￥59.9')
  await expect(pictures(unpaid, 'goods')).toBeVisible()
  await expect(cards(app).nth(1)).toContainText('x3共3件，实付￥135')
  const count = await cards(app).count()
  // The reason given here has to reach the member behind the words 取消订单失败.
  await app.sandbox.rule({ path: '/do/giftCard/cancelGiftCardOrder', fail: { msg: '订单已支付' }, times: 1 })
  await cancelIn(unpaid)
  await confirm(app)
  await expect(page.getByText('取消订单失败：订单已支付')).toBeVisible()
  await confirm(app)
  await expect(page.getByText('取消订单成功')).toBeVisible()
  await expect(cards(app)).toHaveCount(count - 1)
})

for (const [name, type, path] of [
  ['a meal', 0, 'cancelBaseOrder'],
  ['a voucher', 2, 'cancelGiftCardOrder'],
] as const)
  test(`a member who cancels ${name} just after its payment reads that the cancellation has failed`, async ({
    app,
  }) => {
    const { page, sandbox } = app
    // `type && 1` gives 0 for meals and 1 for vouchers.
    await app.openAs(member, `/pagesLz/order/index?orderType=${type}&type=${type && 1}`)
    await page.route(
      `**/${path}`,
      async route => {
        // The two requests spell the order number differently, so whichever is present is used.
        const { orderno, orderNo } = route.request().postDataJSON()
        await sandbox.do('payOrder', { orderno: orderno ?? orderNo })
        // The payment is made first and the cancellation then never reaches the sandbox. The app
        // sees just a broken request and has to find out that the order still stands.
        await route.abort()
      },
      { times: 1 },
    )
    await cancelIn(cards(app).filter({ hasText: '取消订单' }).first())
    await confirm(app)
    await expect(page.getByText(/^取消订单失败/)).toBeVisible()
    await expect(page.getByText('取消订单成功')).toBeHidden()
  })

test('if the answer to a cancellation gets lost, the next try says that the order is cancelled', async ({ app }) => {
  const { page, sandbox } = app
  await app.openAs(member, '/pagesLz/order/index?orderType=2&type=1')
  await expect(cards(app).first()).toContainText('待支付')
  const count = await cards(app).count()
  await cancelIn(cards(app).first())
  // The cancellation goes through but its answer is lost. With the next two rules, the app can't
  // look up the result either, so it may claim neither success nor failure.
  await sandbox.rule({ path: 'cancelGiftCardOrder', lose: true, times: 1 })
  await sandbox.rule({ path: 'getGiftCardOrderInfo', drop: true })
  await sandbox.rule({ path: 'findMyGiftCardOrderPage', drop: true })
  await confirm(app)
  await expect(page.getByText('网络异常，暂时查不到结果，请稍后再试')).toBeVisible()
  await page.goBack()
  // The dialog has to be gone before the next tap, or it could still lie over the card.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Tapped while the list still can't reload, so the card of the order that is already cancelled
  // is still there.
  await cancelIn(cards(app).first())
  // A rule with nothing but a path lifts the earlier one, so the app can now learn the order's
  // state.
  await sandbox.rule({ path: 'getGiftCardOrderInfo' })
  await sandbox.rule({ path: 'findMyGiftCardOrderPage' })
  await confirm(app)
  await expect(page.getByText('取消订单成功')).toBeVisible()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(cards(app)).toHaveCount(count - 1)
})

test('a member reads that an order is cancelled before they read that the list couldn’t load', async ({ app }) => {
  const { page, sandbox } = app
  await app.openAs(member, '/pagesLz/order/index?orderType=2&type=1')
  await expect(cards(app).first()).toContainText('待支付')
  const count = await cards(app).count()
  await cancelIn(cards(app).first())
  await page.route('**/cancelGiftCardOrder', async route => {
    const response = await route.fetch()
    // Set between the real cancellation and its answer, so the failure hits the reload that
    // follows and not an earlier request for the list.
    await sandbox.rule({ path: '/findMyGiftCardOrderPage', fail: true, times: 1 })
    await route.fulfill({ response })
  })
  await confirm(app)
  await expect(page.getByText('取消订单成功')).toBeVisible()
  // This passes at once if the message isn't there yet. Together with the next check it proves the
  // order: first the success, then the failed reload.
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeHidden()
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await app.lookAway()
  await expect(cards(app)).toHaveCount(count - 1)
})

test('a membership that is still to be paid costs the same on its page and at the cashier', async ({ app }) => {
  const address = await app.sandbox.do<string>('newMembershipOrder', { ruleId: 3 })
  // The sandbox gives an address with `/#` in front, while `openAs` takes the bare path.
  await app.openAs(member, address.replace('/#', ''))
  await expect(app.screen).toContainText(
    /待付款.*15分钟内付款.*付费会员-年卡￥49\.9x1.*实付款￥49\.9订单编号\d+下单时间20/s,
  )
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await expect(app.screen).toContainText(/付费会员-年卡￥49\.9x1小计￥49\.9总计￥49\.9.*合计￥49\.9/)
  await app.page.goBack()
  await cancelIn(app.screen)
  await confirm(app)
  await expect(app.screen).toHaveText(/已关闭.*再来一单/s)
})

test('a member sees their orders even if the request for their member data gets no answer', async ({ app }) => {
  // Has no `times`, so the member data stays away for the whole test and the list can't be waiting
  // for it.
  await app.sandbox.rule({ path: '/getMemberInfo', drop: true })
  await app.openAs(member, '/pagesLz/order/index')
  await expect(cards(app)).toHaveCount(10)
  await expect(card(app, '手提礼袋')).toContainText(/若羌.*￥168\.00\s*×1.*手提礼袋\s*赠品\s*×1/)
})

test('a visitor who opens the list of orders gets to the login', async ({ app }) => {
  // `open` instead of `openAs`, so nobody is logged in.
  await app.open('/pagesLz/order/index')
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})
