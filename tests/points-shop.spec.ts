/*
 * Follows members and visitors through the points shop, from finding goods by way of the cart to
 * the checkout. Many tests fill the cart or buy directly with take, let the sandbox delay, lose or
 * refuse a request, and tap again as an impatient member would. They then compare the screen with
 * the number of requests that created, paid or cancelled an order, since a repeated tap mustn't
 * buy or charge twice. The sums rest on the member's 2680 points and on 100 points being worth one
 * yuan.
 */
import { expect, member, picture, standIns, test, type App } from './app'

/** Sold for 500 points or 5 yuan by one store, which has 60 pieces. */
const wipes = 2409503
/** Sold for points by a store that asks for its own shopping code. */
const hat = 2418509
const soldOut = 2409506

/**
 * The first match on the screen wins, so a button in an upper article is found before a lower one
 * of the same name. exact applies to plain text alone; a pattern matches wherever it fits.
 */
const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name, exact: true }).first().click()
const count = async (app: App, path: string) => (await app.sandbox.requests(path)).length
/**
 * Leaves out popups that are hidden but still in the page, so a count of 0 means that none can be
 * seen.
 */
const popup = (app: App) => app.page.locator('.van-popup:visible')
const choose = (app: App, name: string | RegExp) => popup(app).getByRole('button', { name, exact: true }).click()
const paid = (app: App) => app.screen.getByRole('heading', { name: '预约成功' })

/** Opens a product, and buys it or adds it to the cart, paid in one of its ways. */
async function take(app: App, id: number, way: string, button = '加入购物车', action = button) {
  // The first button opens a popup with the ways to pay, and action confirms in it. For the cart
  // both have the same name; to buy at once, 立即购买 opens it and 直接购买 confirms.
  await app.open(`/pagesShop/product/detail?id=${id}`)
  await press(app, button)
  await choose(app, way)
  await choose(app, action)
}

/** What is left of the points, with the newest lines of their history. */
async function expectPoints(app: App, left: number, newest: RegExp[]) {
  // The place in newest is the place in the history: the first pattern has to fit the latest line,
  // the second the one before it. With an empty list just the points are checked.
  await app.open('/pagesMember/integral/index')
  await expect(app.screen.locator('header').filter({ hasText: '我的积分' }).last()).toContainText(String(left))
  for (const [place, line] of newest.entries())
    await expect(app.screen.getByRole('article').nth(place)).toContainText(line)
}

test('a member finds goods and buys them for points only once, though every answer comes late', async ({ app }) => {
  const { screen } = app
  test.slow()
  await app.openAs(member, '/pagesMember/integral/index')
  // The line on top is kept from before the purchase. Afterwards it must stand second, right below
  // the new −1000, which shows that the points were taken once.
  const former = await screen.getByRole('article').first().innerText()
  await app.sandbox.rule({ path: '*', delay: 1000 })
  await app.open('/pagesShop/home/index')
  await press(app, '搜索商品')
  await screen.getByRole('searchbox').fill('湿巾')
  await press(app, '查询')
  await expect(screen.getByRole('article')).toHaveCount(1)
  await screen.getByRole('article').click()
  await press(app, '立即购买')
  await popup(app).locator('.van-stepper__plus').click()
  await choose(app, '直接购买')
  await expect(screen.getByText('1000积分').first()).toBeVisible()
  // Both taps fall within the second that an answer takes, and still one order is created and one
  // payment sent.
  await screen.getByRole('button', { name: '立即支付' }).dblclick()
  await expect(paid(app)).toBeVisible()
  await expect(screen).toHaveText(
    /1000积分.*订单编号\d+支付方式线下支付优惠金额0应付金额1000积分实付金额1000积分支付状态已预约/s,
  )
  expect([await count(app, 'createBaseOrder'), await count(app, 'payOrderBase')]).toEqual([1, 1])
  expect((await app.sandbox.requests('payOrderBase'))[0].data).toMatchObject({ phoneNumber: member })
  await press(app, '查看订单')
  await expect(screen).toHaveText(
    /待收货\/取餐.*提货码\d+路上优选车用湿巾x21000积分.*预约电话13800000001.*订单编号\d+支付方式线下支付/s,
  )
  // A rule with nothing but a path lifts the former one, so the points page loads without the
  // delay. Two pieces at 500 points leave 2680 − 1000 = 1680.
  await app.sandbox.rule({ path: '*' })
  await expectPoints(app, 1680, [/-1000/, new RegExp(former.split('\n')[0]!)])
})

test('a member can open a product although its list of promotions is broken', async ({ app }) => {
  await app.openAs(member)
  await app.sandbox.rule({ path: 'homeListByActivityPage', numbers: true })
  await app.open('/pagesShop/home/searchList')
  await app.screen.getByRole('article').first().getByRole('button').first().click()
  await expect.poll(app.route).toBe('pagesShop/product/detail')
})

test('a member whose payment got no answer isn’t charged again at the next checkout', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分')
  await app.open('/pagesShop/trolley/index')
  await press(app, '去结算(1)')
  await expect(app.screen.getByText('取件号码')).toBeVisible()
  await app.sandbox.rule({ path: 'payOrderBase', lose: true, times: 1 })
  // This rule has no times, so questions about the order fail until it is lifted. The app can't
  // learn whether the lost payment succeeded, and must leave it open instead of paying anew.
  await app.sandbox.rule({ path: 'getOrderBaseInfo', drop: true })
  await press(app, '立即支付')
  await expect(app.page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
  await app.page.goBack()
  await press(app, '去结算(1)')
  await app.sandbox.rule({ path: 'getOrderBaseInfo' })
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  // The second 立即支付 found the order paid, and sent neither a new order nor a new payment.
  expect([await count(app, 'createBaseOrder'), await count(app, 'payOrderBase')]).toEqual([1, 1])
  await app.page.goBack()
  await expect(app.screen.getByText('购物车空空如也~')).toBeVisible()
})

test('a member can buy again after a payment without an answer, and the former order is cancelled', async ({ app }) => {
  test.slow()
  await app.openAs(member)
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  // The payment is held until the app gives up waiting, and let go after the member has chosen the
  // same goods for yuan.
  const arrive = await app.holdRequests('payOrderBase')
  await press(app, '立即支付')
  await app.sitOut(app.page.getByText('网络异常，暂时查不到支付结果，请稍后再试'))
  await app.page.goBack()
  await take(app, wipes, '5.00元', '立即购买', '直接购买')
  arrive()
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  // The order for points is given up, and the sandbox counts a single payment although 立即支付 was
  // tapped twice.
  expect([await count(app, 'cancelBaseOrder'), await count(app, 'payOrderBase')]).toEqual([1, 1])
})

test('a member who leaves the checkout during a payment isn’t charged again at the next checkout', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分')
  await app.open('/pagesShop/trolley/index')
  await press(app, '去结算(1)')
  await app.sandbox.rule({ path: 'payOrderBase', delay: 5000, times: 1 })
  await press(app, '立即支付')
  // The member leaves once the payment has reached the sandbox, while its answer takes 5 seconds.
  // The result then arrives at the next checkout, which has to empty itself.
  await expect.poll(() => count(app, 'payOrderBase')).toBe(1)
  await app.page.goBack()
  await press(app, '去结算(1)')
  await expect(app.screen.getByText('取件号码')).toBeVisible()
  await expect(app.page.getByText('预约成功，可在订单中查看')).toBeVisible()
  await expect(app.screen.getByText('没有要结算的商品')).toBeVisible()
  expect([await count(app, 'createBaseOrder'), await count(app, 'payOrderBase')]).toEqual([1, 1])
})

test('a member who has spent points on another phone reads at the payment how many are left', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await expect(app.screen.getByText('可用积分：2680积分')).toBeVisible()
  await expect(app.screen).toHaveText(
    /三坪服务区.*距离[\d.]+km.*车用湿巾500积分×1商品总价 共1件商品500积分合计500积分.*现金0\.00元 ?支付500积分/s,
  )
  await expect(app.screen.getByPlaceholder('请输入取件号码')).toHaveValue(member)
  await expect(picture(app, '车用湿巾')).toBeVisible()
  await press(app, '优惠券 取货时在柜台使用')
  await expect.poll(app.route).toBe('pagesShop/coupons/index')
  await app.page.goBack()
  // The two gift cards cost 2680 − 280 = 2400 points together, so 1200 each. The app learns of it
  // at the refused payment, and has to read the points again to show the 280.
  for (let card = 0; card < 2; card++)
    await app.sandbox.elsewhere('kvh5/do/giftCard/buyGiftCardByIntegral', { giftCardId: 3 })
  await press(app, '立即支付')
  await expect(app.page.getByText('积分不足')).toBeVisible()
  await expect(app.screen.getByText('可用积分：280积分')).toBeVisible()
})

test('a payment that is refused without a reason can be made again at once', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await app.sandbox.rule({ path: 'payOrderBase', fail: { msg: '' }, times: 1 })
  await press(app, '立即支付')
  await expect(app.page.getByText('出错了')).toBeVisible()
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  await app.page.goBack()
  // One of the 60 pieces is gone, though the payment was tapped twice.
  await expect(app.screen.getByText('库存：59件')).toBeVisible()
})

test('a member who is sent to WeChat with an order can pay it there, also after a first try', async ({ app }) => {
  // The order is made by a plain request with the member's token, without the app's pages. The app
  // then gets just the order's number and the token in the address, and has to look up the rest.
  const token = await app.sandbox.do<string>('login')
  const goodsInfo = [{ id: wipes, goodsName: '车用湿巾', number: 1 }]
  const order = { storeId: 2409, goodsInfo, payName: '线下支付', payAmount: 5, phoneNumber: member, couponInfo: [] }
  const address = `${app.sandbox.url}/api/kvh5/do/order/createBaseOrder`
  const answer = await app.page.request.post(address, { headers: { token }, data: { ...order, promotionInfo: [] } })
  const { orderno } = (await answer.json()).data
  // The outcome is also the text that the app shows for it. The same order is opened again after
  // the cancelled try, so cancelling a payment mustn't close the order.
  for (const outcome of ['取消支付', '支付成功']) {
    await app.open(`/pagesShop/payment/apppay?orderno=${orderno}&appToken=${token}`)
    await app.outside(outcome)
    await expect(app.page.getByText(outcome)).toBeVisible()
  }
  await expect(app.screen.locator('dl')).toHaveText(
    /联系电话13800000001下单时间20.*订单编号\d+支付方式微信支付状态已预约/,
  )
})

test('goods aren’t ordered twice if the answer to the order gets lost', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await app.sandbox.rule({ path: 'createBaseOrder', lose: true, times: 1 })
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  // One order in spite of the lost answer: the app has to find the order that the shop already
  // holds rather than send it again.
  expect([await count(app, 'createBaseOrder'), await count(app, 'payOrderBase')]).toEqual([1, 1])
})

test('a member who has paid for goods in the list of orders can buy the same goods again', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分')
  await app.open('/pagesShop/trolley/index')
  await press(app, '去结算(1)')
  // After this refusal the order exists but is unpaid, so it can be paid in the list instead of
  // the checkout. The cart then has to notice that its goods are bought.
  await app.sandbox.rule({ path: 'payOrderBase', fail: { msg: '系统繁忙' }, times: 1 })
  await press(app, '立即支付')
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  await app.open('/pagesShop/order/list?type=1&orderType=1')
  await press(app, '立即支付')
  await expect(app.screen.getByText('支付成功')).toBeVisible()
  await press(app, '查看订单')
  await expect(app.screen.getByRole('article').first()).toHaveText(/路上优选.*待提货.*车用湿巾.*合计：500积分/s)
  await app.open('/pagesShop/trolley/index')
  await expect(app.screen.getByText('购物车空空如也~')).toBeVisible()
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  // Buying the same goods again is a new order, and mustn't be taken for a repeat of the paid one.
  expect(await count(app, 'createBaseOrder')).toBe(2)
})

test('a member pays once for an order, even if the shop’s answers come empty', async ({ app }) => {
  const { page, sandbox } = app
  // Answers within the browser, so the request never reaches the sandbox and isn't counted there.
  // That is why the first 立即支付 leaves no trace in the counts at the end. Without times it goes on
  // until unroute gets the same pattern.
  const sayNothing = (path: string, times?: number) =>
    page.route(`**/${path}`, route => route.fulfill({ json: { success: true, data: null } }), { times })
  await app.openAs(member)
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await sayNothing('createBaseOrder', 1)
  await press(app, '立即支付')
  await expect(page.getByText('下单失败，请重试')).toBeVisible()
  await sandbox.rule({ path: 'payOrderBase', lose: true, times: 1 })
  await sayNothing('getOrderBaseInfo')
  // The message has to vanish before the next tap, or the old one would pass for the answer to the
  // second.
  for (let tap = 0; tap < 2; tap++) {
    await press(app, '立即支付')
    await expect(page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
    await expect(page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeHidden()
  }
  await page.unroute('**/getOrderBaseInfo')
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  expect([await count(app, 'createBaseOrder'), await count(app, 'payOrderBase')]).toEqual([1, 1])
})

test('a member who reloads the checkout after paying can’t order the same goods again', async ({ app }) => {
  const { screen, page, sandbox } = app
  // The printed code of a store.
  await app.openAs(member, '/pagesShop/store/index?scene=802409')
  await expect(screen).toHaveText(/路上优选·三坪 ?16\.4km.*车载手机支架.*不可兑换 ?遮阳挡.*库存0/s)
  await screen.getByRole('button', { name: /^增加/ }).first().click()
  await choose(app, '加入购物车')
  await press(app, '去结算')
  await expect(screen.getByText('取件号码')).toBeVisible()
  // The reload comes while the app waits 20 seconds for this answer, so the page's memory is lost
  // before the result is known. The goods must already be off the checkout by then.
  await sandbox.rule({ path: 'getOrderBaseInfo', delay: 20_000, times: 1 })
  await press(app, '立即支付')
  await expect.poll(() => count(app, 'getOrderBaseInfo')).toBe(1)
  await page.reload()
  await expect(screen.getByText('没有要结算的商品')).toBeVisible()
})

test('a member who is short of points can order fewer goods and pay', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分')
  await app.open('/pagesShop/trolley/index')
  // take put one piece in, and five more make 6. They cost 3000 points, more than the 2680 at
  // hand, while 5 cost 2500 and can be paid.
  for (let more = 0; more < 5; more++) await press(app, '增加车用湿巾')
  await press(app, '去结算(6)')
  for (let tap = 0; tap < 2; tap++) {
    await press(app, '立即支付')
    await expect(app.page.getByText('积分不足')).toBeVisible()
    await expect(app.page.getByText('积分不足')).toBeHidden()
  }
  // Unchanged goods keep their order: the second tap tries to pay for the one that the first tap
  // created. With one piece less the app needs a second order, and cancels the old one.
  expect(await count(app, 'createBaseOrder')).toBe(1)
  await app.page.goBack()
  await press(app, '减少车用湿巾')
  await press(app, '去结算(5)')
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  expect([await count(app, 'createBaseOrder'), await count(app, 'cancelBaseOrder')]).toEqual([2, 1])
})

test('the same goods for points and for yuan are two separate lines in the cart', async ({ app }) => {
  const { screen } = app
  await app.openAs(member)
  await take(app, wipes, '5.00元')
  // Goods bought at once go to the checkout alone, so it counts 1 piece and leaves the line for
  // yuan in the cart.
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await expect(screen.getByText('共1件商品')).toBeVisible()
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  await app.open('/pagesShop/trolley/index')
  await expect(screen.getByText('合计：￥5.00')).toBeVisible()
  await take(app, wipes, '500积分', '立即购买', '直接购买')
  await expect(screen.getByText('共1件商品')).toBeVisible()
  await app.page.goBack()
  await press(app, /^购物车/)
  const fewer = screen.getByRole('button', { name: '减少车用湿巾' })
  await expect(fewer).toHaveCount(2)
  // The second tap reaches the line that has moved up.
  await fewer.first().dblclick({ delay: 50 })
  await expect(fewer).toHaveCount(1)
  await press(app, '增加车用湿巾')
  await app.swipeAside(screen.getByText('车用湿巾'))
  await press(app, '删除车用湿巾')
  await expect(screen.getByText('购物车空空如也~')).toBeVisible()
  await expect(screen.getByRole('button', { name: '去结算' })).toBeDisabled()
})

test('goods go into the cart with the way to pay that the member has chosen last', async ({ app }) => {
  await app.openAs(member)
  await take(app, wipes, '500积分')
  await press(app, '立即购买')
  await choose(app, '5.00元')
  await expect(app.page.getByRole('dialog')).toHaveText(/￥5\.00车用湿巾库存：60.*500积分 ?5\.00元.*直接购买/s)
  await expect(app.page.getByRole('dialog').locator('img')).toHaveAttribute('src', /goods/)
  // Closing the popup without buying still keeps 5.00元 as the last choice. The next popup starts
  // with it, so no way to pay is chosen there before the goods are added.
  await choose(app, '关闭')
  await expect(popup(app)).toHaveCount(0)
  await press(app, '加入购物车')
  await choose(app, '加入购物车')
  await press(app, '购物车 2')
  await expect(app.screen.getByText('合计：500积分+￥5.00')).toBeVisible()
})

test('a member reads about goods, and what others say of them', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, '/pagesShop/moreproducts/thecharts')
  const goods = screen.getByRole('article').filter({ hasText: '车用湿巾' })
  await expect(goods).toHaveText(/6.*车用湿巾现金￥5\.00全积分500积分/s)
  await expect(picture(app, '车用湿巾')).toBeVisible()
  await goods.getByRole('button').click()
  await expect(screen).toHaveText(
    /￥5\.00或500积分车用湿巾库存：60件已售1100\+.*满30减59折无门槛.*评价（26）.*到店领取/s,
  )
  await screen.getByAltText('图片1').click()
  await app.page.getByRole('dialog', { name: '图片预览' }).getByRole('img').first().tap()
  await press(app, /^好评率77%/)
  await expect(screen).toHaveText(/77%好评.*领取方便\(10\)/s)
  const review = screen.getByRole('article').filter({ hasText: '追风的人' }).first()
  await expect(review).toHaveText(/超满意.*打开仔细看过，没有问题。.*包装结实，领取方便/s)
  await app.open(`/pagesShop/product/detail?id=${soldOut}`)
  await expect(screen.getByRole('button', { name: '库存不足' })).toBeDisabled()
})

test('a visitor’s cart is kept at the login, and emptied at the logout', async ({ app }) => {
  const { screen } = app
  await app.open()
  await take(app, wipes, '500积分')
  await app.open('/pagesShop/trolley/index')
  await press(app, '去结算(1)')
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  await screen.getByRole('tab', { name: '账号登录' }).click()
  await screen.getByPlaceholder('请输入手机号').fill(member)
  await screen.getByPlaceholder('请输入6-16位密码').fill('demo1234')
  await press(app, '登录')
  await expect.poll(app.route).toBe('pagesShop/trolley/index')
  await expect(screen.getByText('合计：500积分')).toBeVisible()
  await app.open('/pagesMember/info/index')
  await press(app, '退出登录')
  await expect.poll(app.route).not.toBe('pagesMember/info/index')
  await app.open('/pagesShop/trolley/index')
  await expect(screen.getByText('购物车空空如也~')).toBeVisible()
})

test('goods that a member buys from two stores become two orders', async ({ app }) => {
  const { page } = app
  await app.openAs(member, `/pagesShop/product/detail?id=${hat}`)
  await press(app, '加入购物车')
  await choose(app, '加入购物车')
  await take(app, wipes, '5.00元')
  const names = app.screen.getByRole('heading', { level: 2 })
  await press(app, /^购物车/)
  // Opened from a product's page, the cart shows the goods of that store alone. Opened by its
  // address, it shows both stores.
  await expect(names).toHaveText(['路上优选', '车用湿巾'])
  await app.open('/pagesShop/trolley/index')
  await expect(names).toHaveText([/途憩优选/, '维吾尔花帽', '路上优选', '车用湿巾'])
  await expect(app.screen).toHaveText(/维吾尔花帽.*2600积分.*车用湿巾.*￥5\.00.*合计/s)
  await expect(picture(app, '维吾尔花帽')).toBeVisible()
  // Neither box is ticked at first. After the hat one is still missing, after the wipes 全选 is
  // ticked too, and a tap on it then clears both.
  for (const [goods, isAll] of [
    ['维吾尔花帽', false],
    ['车用湿巾', true],
  ] as const) {
    await app.screen.getByRole('checkbox', { name: goods }).click()
    await expect(app.screen.getByRole('checkbox', { name: '全选' })).toBeChecked({ checked: isAll })
  }
  await app.screen.getByRole('checkbox', { name: '全选' }).click()
  await expect(app.screen.getByRole('checkbox', { checked: true })).toHaveCount(0)
  // The ticks don't limit the checkout: it counts both goods with no box ticked, and then the
  // store to start with is chosen.
  await press(app, '去结算(2)')
  await page.getByRole('button', { name: /途憩优选/ }).click()
  await press(app, '立即支付')
  const code = page.getByRole('textbox', { name: '门店购物码' })
  // Three characters are typed and given up, and the next try has to start empty. Five of six
  // aren't enough either: the app asks for the whole code and creates no order.
  await code.fill('A1B')
  await choose(app, '取消')
  await expect(popup(app)).toHaveCount(0)
  await press(app, '立即支付')
  await expect(code).toHaveValue('')
  await code.fill('A1B2C')
  await expect(popup(app).first()).toContainText(/A\s*1\s*B\s*2\s*C/)
  await choose(app, '确认')
  await expect(page.getByText('请输入6位门店购物码')).toHaveCount(2)
  expect(await count(app, 'createBaseOrder')).toBe(0)
  await code.fill('A1B2C3')
  await choose(app, '确认')
  await expect(paid(app)).toBeVisible()
  await app.page.goBack()
  await press(app, '去结算(1)')
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  // One order for each store, in the order of paying. The hat leaves 2680 − 2600 = 80 points, too
  // few for the wipes at 500, so those are paid in yuan.
  const orders = await app.sandbox.requests('createBaseOrder')
  expect(orders.map(({ data }) => data)).toMatchObject([
    { storeId: 2418, totalNumber: 1, payIntegral: 2600, payAmount: 0, goodsInfo: [{ id: hat, number: 1 }] },
    { storeId: 2409, totalNumber: 1, payIntegral: 0, payAmount: 5, goodsInfo: [{ id: wipes, number: 1 }] },
  ])
})

test('prices in points and yuan fit the points that the member has left', async ({ app }) => {
  const former = { shopId: 1, cashIntegrateMode: 2, integrates: 50, maxRate: 10 }
  // Runs before the app's own code, at each load and in each frame, and self === top keeps it to
  // the main one. The app thus starts with a store that it seems to remember, whose values mustn't
  // shape the prices below.
  await app.page.addInitScript(shop => self === top && localStorage.setItem('shop', JSON.stringify(shop)), former)
  const { screen, page } = app
  await app.openAs(member, '/pagesShop/store/index')
  await press(app, /途憩便利店/)
  await screen
    .getByRole('button', { name: /路上优选/ })
    .first()
    .click()
  const add = async (name: string, way: string) => {
    await press(app, `增加${name}`)
    await choose(app, way)
    await choose(app, '加入购物车')
  }
  // A mixed price takes half of the points still free, at 100 points for a yuan. For the phone
  // holder at 16.80 that is 1340 points, worth 13.40, and 3.40 yuan. Of the other 1340 points, 670
  // go into the next goods, with 8.30 yuan on top of their 6.70.
  await add('车载手机支架', '1340积分+3.40元')
  await add('浓缩玻璃水', '670积分+8.30元')
  // 700 points are more than the 670 that are still free, so this way to pay is refused.
  await add('应急反光背心', '700积分')
  await expect(page.getByText('积分不足，请选用其他支付方式')).toBeVisible()
  await choose(app, '关闭')
  await expect(screen.getByText('总计2010积分+11.70元')).toBeVisible()
  await press(app, '去结算')
  await expect(screen).toHaveText(/2010积分 ?现金11\.70元 ?会员余额 ?当前余额：￥126\.80，取货时在柜台支付/)
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  await expect(screen.getByText('2010积分+￥11.70').first()).toBeVisible()
  await page.goBack()
  await expect(screen.getByRole('button', { name: '去结算' })).toBeDisabled()
  // After the purchase 670 points are left, and half of them go into the next mixed price: 335
  // points, worth 3.35, and 13.45 yuan make 16.80 again.
  await expect(screen.getByText('13.45元 + 335积分')).toBeVisible()
})

test('a store shows the goods of the category that the member has chosen last, in the chosen order', async ({
  app,
}) => {
  const { screen, page } = app
  await app.openAs(member, '/pagesShop/store/index')
  await press(app, '增加矿泉水')
  await choose(app, '加入购物车')
  await expect(screen.getByText('总计200积分')).toBeVisible()
  await press(app, /途憩便利店/)
  await expect(screen.getByRole('button', { name: /选择|已选中/ })).toHaveCount(10)
  await page.mouse.wheel(0, 5000)
  const beyond = screen.getByRole('button', { name: /佳禾农品馆/ }).last()
  await expect(screen.getByRole('button', { name: /选择|已选中/ })).toHaveCount(20)
  const name = (await beyond.locator('b').textContent())!
  await beyond.click()
  await expect(screen.getByRole('button', { name })).toBeVisible()
  // The water was put into the cart at the former store, and doesn't count in the new one.
  await expect(screen.getByRole('button', { name: '去结算' })).toBeDisabled()
  // The answer for the first category comes after the one for the second, and must not replace its
  // goods. The sorted list is slowed as well. The goods are checked as soon as they appear, and
  // once more when the late answers are in.
  await app.sandbox.rule({ path: 'getKaufhofPage', delay: 1200, times: 1 })
  await press(app, '干果蜜饯')
  await press(app, '蜂蜜花茶')
  await app.sandbox.rule({ path: 'getKaufhofPage', delay: 600, times: 1 })
  await press(app, '价格')
  await expect(screen.getByRole('article').first()).toContainText('沙棘果酱')
  await app.answers()
  await expect(screen.getByRole('article')).toContainText(['沙棘果酱', '和田玫瑰花酱', '昆仑雪菊', '薰衣草蜂蜜'])
})

test('a member takes more pieces in a store, and finds all its goods again after a search', async ({ app }) => {
  const { screen } = app
  const goods = screen.getByRole('article')
  await app.openAs(member, '/pagesShop/store/index')
  await expect(screen).toHaveText(
    /途憩便利店·三坪 ?16\.4km ?综合 ?价格 ?销量 ?全部零食饮料日用百货烟酒矿泉水全积分200积分/,
  )
  await expect(standIns(screen)).toHaveCount(0)
  // The price is 18.00 yuan or 1800 points. The mixed one takes 1340 points, half of 2680 and
  // worth 13.40, and 4.60 yuan for the rest.
  await expect(goods.nth(2)).toHaveText(/自热米饭全积分积分\+现金1800积分 \/ 18\.00元4\.60元 \+ 1340积分 库存9999/)
  await screen.getByRole('searchbox').fill('巾')
  await press(app, '搜索')
  await expect(goods).toHaveText([/手帕纸巾/, /纯棉毛巾/])
  await press(app, '增加手帕纸巾')
  await choose(app, '加入购物车')
  await expect(popup(app)).toHaveCount(0)
  // The second tap needs no popup, since the way to pay was settled by the first. Two packs at 300
  // points make 600, and a third makes 900.
  await press(app, '增加手帕纸巾')
  await expect(screen.getByText('总计600积分')).toBeVisible()
  // On the screen 清空 clears the search and keeps the cart; in the popup the same word empties the
  // cart.
  await press(app, '清空')
  await expect(goods.first()).toContainText('矿泉水')
  await press(app, /^已选商品/)
  await choose(app, '增加手帕纸巾')
  await expect(popup(app)).toHaveText(/手帕纸巾300积分3.*总计：900积分/s)
  await expect(popup(app).locator('img')).toHaveAttribute('src', /goods/)
  await choose(app, '清空')
  await expect(popup(app)).toHaveCount(0)
  await expect(screen.getByRole('button', { name: '去结算' })).toBeDisabled()
})

test('a member still sees the store they have chosen after a reload and while they drive on', async ({
  app,
  context,
}) => {
  const { screen, page } = app
  await app.openAs(member, '/pagesShop/store/index')
  await press(app, /途憩便利店/)
  const far = screen.getByRole('button', { name: /佳禾农品馆/ }).last()
  const name = (await far.locator('b').textContent())!
  await far.click()
  await expect.poll(app.route).toBe('pagesShop/store/index')
  await page.reload()
  await press(app, '增加和田灰枣')
  await choose(app, '加入购物车')
  await expect(popup(app)).toBeHidden()
  // Counted before the move, so that the poll below can prove that the app has asked for nearby
  // stores again. Without that, the chosen store could still be on show just because nothing had
  // happened yet.
  const asked = await count(app, 'nearShopList')
  await context.setGeolocation({ latitude: 39.47, longitude: 75.99 })
  await app.lookAway(() => page.clock.fastForward('04:00'))
  await expect.poll(() => count(app, 'nearShopList')).toBeGreaterThan(asked)
  await app.answers()
  await expect(screen.getByRole('button', { name })).toBeVisible()
  await expect(screen.getByRole('button', { name: '去结算' })).toBeEnabled()
})

for (const [scene, reason] of [
  ['4', '门店不存在，请核对门店码'],
  ['worn', '出错了,请重试'],
] as const)
  test(`a store’s code that doesn’t work leads to the home of the points shop: ${reason}`, async ({ app }) => {
    await app.openAs(member, `/pagesShop/store/index?scene=${scene}`)
    await expect(app.page.getByText(reason)).toBeVisible()
    await expect.poll(app.route).toBe('pagesShop/home/index')
  })

test('a visitor finds goods in the points shop by price and class, and in the nearest store', async ({ app }) => {
  const { screen } = app
  const goods = screen.getByRole('article')
  await app.open('/pagesShop/home/index')
  await expect(screen).toContainText(
    /途憩积分好物.*购物车.*订单.*车载用品.*全部附近门店.*途憩便利店·三坪\s*距16\.4km三坪服务区（奎屯到乌鲁木齐方向）200分.*22元今日秒杀01:[\d:]+ ?100分起.*新品上市好物必买￥128\.00￥88\.00排行榜/s,
  )
  await expect(goods).toContainText(['矿泉水积分200积分', '自热米饭积分积分+现金现金1800积分', '车载香薰现金￥29.90'])
  // The class 全部 has no picture.
  await expect(standIns(screen)).toHaveCount(1)
  await press(app, '分享')
  await expect(app.page.getByText('链接已复制')).toBeVisible()
  await screen.getByRole('img', { name: '活动1' }).dispatchEvent('click')
  await expect.poll(app.route).toBe('pagesShop/moreproducts/thecharts')
  await app.page.goBack()
  await screen.getByText('1万-10万分').click()
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('1万-10万分')
  await expect(goods).toContainText([/车载充气泵.*16800积分/, /艾德莱斯丝巾/, /29900积分/])
  await expect(picture(app, '车载充气泵')).toBeVisible()
  await press(app, '零食饮料')
  await expect(goods).toHaveCount(7)
  await app.page.goBack()

  await press(app, '排行榜 热销榜单')
  await expect(goods.first()).toContainText('1莎车巴旦木现金￥49.00')
  await press(app, '莎车巴旦木')
  await expect(screen).toContainText(/￥49\.00.*莎车巴旦木.*库存/s)
  await app.page.goBack()
  await app.page.goBack()
  await press(app, '详情')
  await expect(goods.first()).toBeVisible()
  await app.page.goBack()
  await screen.getByText('200分', { exact: true }).first().click()
  await expect(goods.first()).toContainText(/矿泉水.*200积分.*库存9999/)
  await press(app, '价格')
  await expect(goods.nth(1)).toContainText('手帕纸巾')
  await press(app, /^途憩便利店·三坪/)
  // Looked up anew at each use: it is the pressed store in the list on show. The search for 佳禾
  // leaves the chosen store out, so none is pressed then.
  const chosen = screen.getByRole('button', { pressed: true })
  await expect(chosen).toHaveText(/途憩便利店·三坪 ?距离16\.4km ?三坪服务区（.*）已选中/)
  await expect(chosen.locator('img')).toHaveAttribute('src', /\/store\//)
  await screen.getByRole('searchbox').fill('佳禾')
  await press(app, '搜索')
  await expect(chosen).toHaveCount(0)
  await expect(screen.getByRole('button', { name: /选择/ }).first()).toContainText('佳禾农品馆')
})

test('a visitor looks for goods in a class, and then in all classes', async ({ app }) => {
  const { screen } = app
  const goods = screen.getByRole('article')
  await app.open('/pagesShop/home/list')
  await expect(goods).toContainText(['矿泉水200分', '原味奶酪条￥22.00'])
  await press(app, '日用百货')
  await expect(screen.getByRole('heading', { name: '日用百货' })).toBeVisible()
  await expect(goods).toHaveText(['手帕纸巾300分', '纯棉毛巾1580分', '快充充电线2900分', '防护手套800分'])
  await expect(standIns(screen)).toHaveCount(0)
  await screen.getByRole('searchbox').fill('湿巾')
  await press(app, '查询')
  await expect(goods).toHaveCount(0)
  // The search word stays when the class changes. There are no wipes among the 日用百货, but one
  // article in all classes together.
  await press(app, '全部商品')
  await expect(goods).toHaveText('车用湿巾500分')
})

test('parts of the points shop’s home that failed to load appear when the member chooses other goods', async ({
  app,
}) => {
  const { screen, sandbox } = app
  // Requests fail while the page opens. The test waits for the outstanding ones before it lifts
  // the rule, so that no block loads by chance. A tap on a range of points must then fetch the
  // other blocks too.
  await sandbox.rule({ path: '*', drop: true })
  await app.openAs(member, '/pagesShop/home/index')
  await expect(screen.getByText('加载失败，请检查网络')).toBeVisible()
  await app.answers()
  await sandbox.rule({ path: '*' })
  await screen.getByText('0-1万分', { exact: true }).click()
  await expect(screen.getByRole('article').first()).toBeVisible()
  for (const block of ['车载用品', '今日秒杀', '新品上市']) await expect(screen.getByText(block).first()).toBeVisible()
})

test('when a flash sale ends, the next one appears, and a member can buy at its price', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member)
  await take(app, wipes, '5.00元')
  await app.sandbox.do('endFlashSale', { seconds: 4 })
  await app.open('/pagesShop/home/index')
  const first = screen.locator('section').filter({ hasText: '今日秒杀' }).getByRole('listitem').first().getByRole('img')
  const before = await first.getAttribute('aria-label')
  // The sale ends 4 seconds after it was told to, and the label has to change without a reload.
  // Two requests for sales are expected: one at the opening and one at the end.
  await expect(first).not.toHaveAttribute('aria-label', before!)
  expect(await count(app, 'getAppStoreSeckillCommodityList')).toBe(2)
  await first.click()
  const goods = screen.getByRole('article').first()
  // The sale's price ends in 分起 and the checkout writes 积分, so the ending is changed before the
  // two are compared.
  const price = (await goods.locator('span').filter({ hasText: '分起' }).first().textContent())!.replace('分起', '积分')
  await goods.getByRole('button', { name: '抢购' }).click()
  await choose(app, '直接购买')
  await expect(screen.getByText('共1件商品')).toBeVisible()
  await expect(screen.getByText(price).first()).toBeVisible()
  await press(app, '立即支付')
  await expect(paid(app)).toBeVisible()
  expect((await app.sandbox.requests('createBaseOrder'))[0].data).toMatchObject({ seckillId: 7100 })
  await page.goBack()
  await app.open('/pagesShop/trolley/index')
  await expect(screen.getByText('合计：￥5.00')).toBeVisible()
})

test('a member takes new goods to the checkout, and gets a coupon on the way', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, '/pagesShop/home/index')
  await screen.getByRole('button', { name: /^新品上市/ }).click()
  // The three prices agree: 12800 points are worth 128.00 yuan, and 2800 points with 100.00 yuan
  // come to the same.
  await expect(screen.getByRole('article').first()).toHaveText(/艾德莱斯丝巾￥128\.00或12800积分或2800积分\+￥100\.00/)
  await expect(picture(app, '艾德莱斯丝巾')).toBeVisible()
  await press(app, '增加艾德莱斯丝巾')
  await press(app, '增加艾德莱斯丝巾')
  await expect(screen.locator('footer')).toHaveText(/2.*￥256\.00/)
  await press(app, '减少艾德莱斯丝巾')
  await expect(screen.getByText('￥128.00', { exact: true })).toBeVisible()
  await press(app, '艾德莱斯丝巾')
  await screen.getByRole('button', { name: /^领券/ }).click()
  // The answer is lost, yet the coupon must count as received without being asked for a second
  // time.
  await app.sandbox.rule({ path: 'userReceiveCoupon', lose: true, times: 1 })
  await popup(app).getByRole('button', { name: '立即领取' }).first().click()
  await expect(page.getByText('领取成功')).toBeVisible()
  await expect(popup(app).getByRole('article').first()).toHaveText(/5元满减券满30元可用可领1张20[\d-]+至20/)
  expect(await count(app, 'userReceiveCoupon')).toBe(1)
  await popup(app).getByRole('button', { name: '立即领取' }).nth(1).click()
  await expect(popup(app).getByRole('button', { name: '已领取' })).toBeDisabled()
  await choose(app, '关闭')
  await app.page.goBack()
  await press(app, '去结算')
  await expect(screen.getByText('三坪服务区 奎屯到乌鲁木齐方向')).toBeVisible()
  await screen.getByPlaceholder('请输入取件号码').fill('123')
  await press(app, '立即支付')
  await expect(page.getByText('请输入正确的取件号码')).toBeVisible()
  expect(await count(app, 'createBaseOrder')).toBe(0)
})

test('the back key leads from a tab of the points shop to the page that was open before', async ({ app }) => {
  await app.openAs(member, '/pagesShop/user/index')
  // 我的 is visited again after 分类, so the step back from the cart ends at the member's page rather
  // than at the classes.
  for (const [name, route] of [
    ['分类', 'pagesShop/home/list'],
    ['我的', 'pagesShop/user/index'],
    ['购物车', 'pagesShop/trolley/index'],
  ] as const) {
    await press(app, name)
    await expect.poll(app.route).toBe(route)
    // The cart has these tabs only in the edition for the points shop.
    if (name !== '购物车') await expect(app.screen.locator('[aria-current=page]')).toHaveText(name)
  }
  await app.page.goBack()
  await expect.poll(app.route).toBe('pagesShop/user/index')
})

test('a tap on goods opens nothing once the member has changed to another store', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, '/pagesShop/store/index')
  await press(app, /途憩便利店/)
  await screen
    .getByRole('button', { name: /佳禾农品馆/ })
    .first()
    .click()
  // The tap on the dates is made while getUserInfo is held, and the store is changed before its
  // answer arrives. The popup for goods of the former store mustn't open then.
  const answer = await app.hold('getUserInfo')
  await app.page.reload()
  await press(app, '增加和田灰枣')
  await press(app, /佳禾农品馆/)
  await screen
    .getByRole('button', { name: /路上优选/ })
    .first()
    .click()
  await expect(screen.getByRole('button', { name: /路上优选/ })).toBeVisible()
  answer()
  await app.answers()
  await expect(popup(app)).toBeHidden()
})

test('a flash sale that failed to load can be loaded again', async ({ app }) => {
  await app.breakGateway('getAppStoreSeckillCommodityList', 1)
  await app.openAs(member, '/pagesShop/moreproducts/flashsale')
  await press(app, '重新加载')
  // The texts of an article follow each other without a gap, so ￥6.5 and 3.9元 read as ￥6.53.9元.
  // The last two goods are sold at 60%: 18 yuan become 7.2 yuan and 360 points, which is 10.8 in
  // all.
  const prices = [/矿泉水100分起/, /功能饮料￥6\.53\.9元/, /自热米饭￥187\.2元\+360分/]
  for (const [place, price] of prices.entries())
    await expect(app.screen.getByRole('article').nth(place)).toHaveText(price)
  await expect(picture(app, '自热米饭')).toBeVisible()
})
