/*
 * Orders meals from the menu, the cart and the booking page, and follows them through the checkout
 * to the paid order. The usual path is: set the clock and the rules, open a page, add dishes, go
 * to the checkout, and let payWith choose a channel and the outcome outside the app. The checks
 * then compare the screen with the last request that sent recorded, above all its amounts and
 * times. The clock must be set before the page opens, since opening hours decide which times and
 * buttons are offered.
 */
import { type App, colleague, expect, member, pictures, test } from './app'

/** Sells 300 dishes from 08:00 to 22:00; something of the first category has to be ordered. */
const FEAST = 2421
/**
 * The dish that the store FEAST demands: its checkout stays out of reach until this is in the
 * cart.
 */
const must = '每位餐具茶水'
/** A dish in two categories. */
const mutton = '红烧羊肉'

/**
 * The offset fixes the moment whatever time zone the test runs in. An installed clock keeps
 * running, so checks of times leave the last minutes open.
 */
const at = (app: App, time: string) => app.page.clock.install({ time: `2026-03-05T${time}:00+08:00` })
const openMenu = (app: App) => app.openAs(member, `/pagesShop/menu/index?id=${FEAST}`)
/**
 * Takes the first match, since a dish in two categories can have two buttons with the same name.
 * It looks only inside the app's screen; buttons of popups are often sought from the page instead.
 */
const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).first().click()
const add = (app: App, dish: string) => press(app, `增加${dish}`)
const openTab = (app: App, name: string) => app.page.getByRole('navigation').getByRole('button', { name }).click()
const inCart = (app: App, dish: string) => app.screen.locator('.van-swipe-cell').filter({ hasText: dish })
/** The data of the latest request to a path. */
const sent = async (app: App, path: string) => (await app.sandbox.requests(path)).at(-1)?.data

/**
 * Covers one attempt: channel, button, then the answer given outside. Pressing 已支付 or 未支付
 * afterwards is left to the caller. Booking pages need the other button name, 立即预约.
 */
async function payWith(app: App, channel: string, choice: string, button = '立即支付') {
  await app.screen.getByRole('radio', { name: channel }).click()
  await press(app, button)
  await app.outside(choice)
}

test('a member can find, order and pay for a meal although every answer comes late', async ({ app }) => {
  const { screen, page } = app
  test.slow()
  await at(app, '12:00')
  // Each step has to wait for its data here, so the test gets more time from test.slow above. The
  // order list fails on top, which must not get in the way of ordering.
  await app.sandbox.rule({ path: '*', delay: 1000 })
  await app.sandbox.rule({ path: 'getUserOrderPage', fail: true })
  await app.openAs(member)
  await press(app, '搜索服务区/店铺/商品')
  await screen.getByRole('searchbox').fill('天山美食大院')
  await screen.getByRole('searchbox').press('Enter')
  await screen.locator('article').first().click()

  await press(app, '大院招牌')
  await add(app, mutton)
  // This button stands where 去结算 would be as long as the required dish is missing. It leads to
  // that dish, which the next step adds.
  await press(app, '未点必选品')
  await add(app, must)
  await press(app, '去结算')
  await press(app, '立即支付')
  await page.getByRole('button', { name: '确定' }).click()
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await expect(screen).toContainText(/预约时间03\/05 12:3\d联系电话13800000001.*支付方式微信支付状态已支付/)
  // Slow answers must not lead to a second order.
  expect(await app.sandbox.requests('createBaseOrder')).toHaveLength(1)
  // The promotion takes 5 off 39, which leaves 34. No time was chosen, so the meal is due about
  // half an hour after the clock's 12:00.
  expect(await sent(app, 'saveOrderDiscountInfo')).toMatchObject({
    storeId: FEAST,
    baseAmount: 39,
    payAmount: 34,
    reserveTime: expect.stringMatching('2026/03/05 12:3'),
  })

  await press(app, '返回首页')
  await openTab(app, '购物车')
  await expect(inCart(app, '椒麻鸡')).toBeVisible()
  // Only what was paid for leaves the cart; the other store's dish above is still there.
  await expect(inCart(app, mutton)).toBeHidden()
})

test('a member can pay for a meal although the back end’s answer leaves out the order’s number', async ({ app }) => {
  await at(app, '12:00')
  await openMenu(app)
  await app.page.route('**/createBaseOrder', async route => {
    // The request still goes through, so the sandbox does hold the order. Only the answer is
    // swapped for one without data, and the app must get by without creating a second order, as
    // the count at the end shows.
    const response = await route.fetch()
    await route.fulfill({ response, json: { success: true, data: null } })
  })
  await add(app, must)
  await press(app, '去结算')
  await payWith(app, '支付宝', '支付成功')
  await press(app, '已支付')
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  expect(await app.sandbox.requests('createBaseOrder')).toHaveLength(1)
})

test('the operator’s staff order and pay for a meal at their lower price', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(colleague, '/pagesShop/menu/index?id=2401')
  await expect(screen.getByRole('listitem').filter({ hasText: '大盘鸡' })).toHaveText('大盘鸡￥98 会员价:￥83.31')
  await expect(screen).toContainText(/在线点餐绿洲大盘鸡\s*距您16\.43Km.*￥197\.4去结算/)
  // Six is the sum of the portions, 1 + 2 + 3, and not the number of different dishes.
  await press(app, '已选商品 6')
  const popup = page.getByRole('dialog', { name: '已选商品' })
  await expect(popup).toContainText(/大盘鸡\s*会员价:￥83\.3.*总计：197\.4元/)
  await expect(pictures(popup, 'goods')).toHaveCount(3)
  await popup.getByRole('button', { name: '去结算' }).click()
  await expect(screen).toContainText(
    /大盘鸡×1￥83\.3羊肉抓饭×2￥54\.4司机暖心套餐×3￥59\.7.*合计￥197\.40.*云闪付\s*随机立减最高5元.*实付￥192\.40/,
  )
  await expect(pictures(screen, 'goods')).toHaveCount(3)
  await payWith(app, '支付宝', '支付成功')
  // The first two dishes cost 85 percent: 98 becomes 83.3, and 2 × 32 becomes 54.4. The set meal
  // stays at 3 × 19.9 = 59.7. Together that is 197.4, less the promotion's 5 makes 192.4. In
  // goodsInfo, price is for one full-priced portion, while payAmount covers the whole line.
  expect(await sent(app, 'payOrderBase')).toMatchObject({
    ...{ storeId: 2401, totalNumber: 6, totalAmount: 268, baseAmount: 197.4, payAmount: 192.4, payName: '支付宝' },
    goodsInfo: [
      { id: 2401000, goodsName: '大盘鸡', number: 1, price: 98, payAmount: 83.3 },
      { id: 2401001, goodsName: '羊肉抓饭', number: 2, price: 32, payAmount: 54.4 },
      { id: 2401003, goodsName: '司机暖心套餐', number: 3, price: 19.9, payAmount: 59.7 },
    ],
    phoneNumber: colleague,
    promotionInfo: [{ limitId: 12, discount: 5 }],
  })
})

test('a double tap on “去结算” leads to the checkout', async ({ app }) => {
  const { screen } = app
  // Allows animations, so that the second click can fall into the change of pages.
  await app.page.emulateMedia({ reducedMotion: 'no-preference' })
  await app.openAs(member)
  await screen.getByText('美食合集').click()
  await screen.locator('article').first().click()
  await add(app, '牛肉面')
  await screen.getByRole('button', { name: '去结算' }).dblclick()
  await expect(screen.getByRole('button', { name: '立即支付' })).toBeVisible()
})

test('a long menu scrolls to the tapped category after the phone was turned', async ({ app }) => {
  await at(app, '12:00')
  await openMenu(app)
  const categories = app.screen.getByRole('navigation').getByRole('button')
  await expect(categories.last()).toBeVisible()
  // Turning the phone moves all headings, so a jump that relied on positions measured before would
  // end at the wrong place.
  await app.page.setViewportSize({ width: 844, height: 390 })
  // The last category first and then the fourth, so that the menu has to scroll down and up again.
  for (const category of [categories.last(), categories.nth(3)]) {
    const name = (await category.textContent())!.trim()
    await category.click()
    // The scrolling passes other categories on its way; the mark must end at the tapped one.
    await expect(category).toHaveAttribute('aria-current', 'true')
    await expect(app.screen.getByRole('heading', { name, exact: true, level: 2 })).toBeInViewport()
  }
  // The wheel acts on what lies under the mouse. Hovering over a heading makes it scroll the
  // dishes and not the list of categories.
  await app.screen.getByRole('heading', { level: 2 }).last().hover()
  await app.page.mouse.wheel(0, -20_000)
  await expect(categories.first()).toHaveAttribute('aria-current', 'true')
  await press(app, `看${must}的图片`)
  await expect(app.page.getByRole('dialog', { name: '图片预览' }).getByRole('img')).toBeVisible()
})

test('a dish in two categories of a menu shows the same number in both, and in the cart', async ({ app }) => {
  const { screen, page } = app
  const lamb = '烤全羊'
  const counted = inCart(app, lamb).locator('[aria-live]')
  await app.openAs(member, '/pages/shoppingcart/index')
  // The cart has loaded before the dish is added elsewhere, so it must take over the new number
  // when the member returns.
  await expect(inCart(app, '椒麻鸡')).toBeVisible()
  await app.open(`/pagesShop/menu/index?id=${FEAST}`)
  await press(app, lamb)
  // The save after the first tap fails. Leaving right after the third tap must still bring all
  // three portions into the cart.
  await app.sandbox.rule({ path: 'addOrUpShopCart', fail: true, times: 1 })
  for (let tap = 0; tap < 3; tap++) await add(app, lamb)
  await page.goBack()
  await expect(counted).toHaveText('3')

  await press(app, `减少${lamb}`)
  await expect(counted).toHaveText('2')
  await inCart(app, lamb).getByRole('heading').click()
  for (const category of ['大院招牌', lamb]) {
    await press(app, category)
    await expect(screen.getByRole('heading', { name: category, exact: true }).first()).toBeInViewport()
    // The array with one entry also demands that a single counter for this dish is in the page.
    // That is why the two categories are visited one after the other.
    await expect(screen.locator('li').filter({ hasText: lamb }).locator('[aria-live]')).toHaveText(['2'])
  }
  await press(app, '已选商品 2')
  // The popup has its own button for the missing dish, and has to lead to the same place in the
  // menu.
  await page.getByRole('dialog').getByRole('button', { name: '未点必选品' }).click()
  await expect(screen.getByRole('button', { name: `看${must}的图片` })).toBeInViewport()
})

test('the new number of a dish in the cart stays although the menu has failed to save another dish', async ({
  app,
}) => {
  const counted = (dish: string) => inCart(app, dish).locator('[aria-live]')
  await app.openAs(member, '/pages/shoppingcart/index')
  await expect(counted('羊肉抓饭')).toHaveText('2')
  // Two failures, so that the dish from the menu is still unsaved when the member changes another
  // dish in the cart. The rule is used up later, and the menu's dish can be saved after all.
  await app.sandbox.rule({ path: 'addOrUpShopCart', fail: true, times: 2 })
  await app.open('/pagesShop/menu/index?id=2401')
  await add(app, '大盘鸡')
  await app.page.goBack()
  await add(app, '羊肉抓饭')
  await expect(counted('羊肉抓饭')).toHaveText('3')
  await app.open('/pagesShop/menu/index?id=2401')
  await expect(app.screen.getByRole('button', { name: '减少大盘鸡' }).first()).toBeVisible()
  // The danger lies in this return: the menu knew the rice with its old number, 2. Neither its
  // reload nor its late save may set the cart's 3 back.
  await app.page.goBack()
  await expect(counted('大盘鸡')).toHaveText('2')
  await expect(counted('羊肉抓饭')).toHaveText('3')
})

test('a dish that couldn’t be saved is still chosen when the member comes back from the checkout', async ({ app }) => {
  await at(app, '12:00')
  // Has no limit, so the dish never reaches the back end and its number lives in the app alone.
  await app.sandbox.rule({ path: 'addOrUpShopCart', fail: true })
  await openMenu(app)
  await add(app, must)
  await press(app, '已选商品 1')
  const popup = app.page.getByRole('dialog')
  await popup.getByRole('button', { name: '去结算' }).click()
  await expect.poll(app.route).toBe('pagesShop/menu/pay')
  await app.page.goBack()
  // The second load shows that the menu has asked again after the return. Only then is it a real
  // check that the choice outlives an answer which doesn't contain the dish.
  await expect.poll(async () => (await app.sandbox.requests('getStoreClassifyDetails')).length).toBe(2)
  await app.answers()
  // The last match is the one to look at, because the dish's own price can read the same as the
  // total.
  await expect(app.screen.getByText('￥2', { exact: true }).last()).toBeVisible()
  await expect(popup).toBeHidden()
})

test('a meal’s order names the table whose code the member has scanned', async ({ app }) => {
  const { screen } = app
  // The scanned address hides the menu's path as its last part, in base64url. It has to be encoded
  // once more for the query, as it contains colons and slashes.
  const page = Buffer.from(`/pagesShop/menu/index?id=${FEAST}&storeTableId=12`).toString('base64url')
  await at(app, '12:00')
  await app.openAs(member, `/pages/transition/index?q=${encodeURIComponent(`https://code.example/${page}`)}`)
  await expect(screen).toContainText(/扫码点餐.*天山美食大院.*距您16\.43Km.*桌号：A12/)
  await add(app, must)
  await press(app, '去结算')
  await expect(screen.getByText('桌号:A12')).toBeVisible()
  await expect(pictures(screen, 'store')).toBeVisible()
  await payWith(app, '支付宝', '支付成功')
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  // A scanned table gives orderType 0. The id stays the string from the address, '12', while the
  // screen and storeTableName show the table as A12.
  expect(await sent(app, 'payOrderBase')).toMatchObject({
    orderType: 0,
    storeTableId: '12',
    tableInfo: { tableId: '12', storeName: '天山美食大院', storeTableName: 'A12' },
  })
  await press(app, '查看订单')
  await expect(screen).toContainText(/天山美食大院桌号：A12.*下单方式桌码/)
  await app.page.goBack()
  await app.page.goBack()
  // The visit began with a scanned code and not at the home page, yet 返回 must end there.
  await press(app, '返回')
  await expect.poll(app.route).toBe('pages/home/index')
})

test('a member can order from a closed store for the next day', async ({ app }) => {
  const { screen } = app
  // A quarter of an hour after closing time, so the first day on offer has to be the next one.
  await at(app, '22:15')
  await openMenu(app)
  await add(app, must)
  await press(app, '去结算')
  await expect(screen.locator('.van-picker-column').first()).toHaveText('03月06日')
  // The picker has opened by itself. Closing it leaves the order without a time, and the payment
  // must then be refused.
  await press(app, '取消')
  await press(app, '立即支付')
  await expect(app.page.getByText('请选择就餐时间')).toBeVisible()
  await screen.getByRole('radio', { name: '自定义时间' }).click()
  // Confirmed without turning the picker, which takes its first entry: the next day at 08:00, when
  // the store opens.
  await press(app, '确认')
  await expect(screen.getByRole('radio', { name: '03月06日 08:00' })).toBeChecked()
  await payWith(app, '云闪付', '支付成功（0）')
  // With 云闪付, the paid order shows without a tap on 已支付, which 支付宝 needs in the other tests.
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  expect(await sent(app, 'payOrderBase')).toMatchObject({ orderType: 1, reserveTime: '2026/03/06 08:00:00' })
  await press(app, '查看订单')
  await expect(screen).toContainText(/下单方式预约.*预约时间2026\/03\/06 08:00:00预约电话13800000001/)
})

test('after closing time, table meals from the cart can be booked only from the next day on', async ({ app }) => {
  await at(app, '22:15')
  await app.openAs(member, '/pagesShop/servicearea/shopDetail?goodsId=2421902&code=G30-12B')
  await press(app, '加入购物车')
  await press(app, '购物车 1')
  await press(app, '去结算')
  await expect(app.screen.locator('.van-picker-column').first()).toHaveText('03月06日')
  // Eating right away makes no sense in a closed store, so this choice has to be gone too.
  await expect(app.screen.getByRole('button', { name: '堂食' })).toBeHidden()
})

test('a member who books an unpaid table meal again gets the same order, until they cancel it', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, '/pagesShop/servicearea/shopDetail?goodsId=2401901&code=G30-12B')
  await press(app, '立即预约')
  await screen.getByRole('radio', { name: '支付宝' }).click()
  // Runs one attempt that ends unpaid, and answers the app's question so. It leaves the booking
  // page open for the next attempt.
  const decline = async () => {
    await press(app, '立即预约')
    await app.outside('没有支付')
    await press(app, '未支付')
  }
  await decline()
  await press(app, '订单详情')
  await expect(screen).toContainText(
    /待支付.*家常拌面双人餐x1¥ 59\.9支付信息.*下单人员林晓路预约时间20.*预约电话13800000001.*订单信息订单编号\d+创建时间20/,
  )
  await page.goBack()
  await decline()
  // Two attempts but one order: the second must pay the order that the first has left open.
  expect(await app.sandbox.requests('createBaseOrder')).toHaveLength(1)
  await press(app, '订单详情')
  await press(app, '取消订单')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(screen.getByRole('heading', { name: '已取消' })).toBeVisible()
  await page.goBack()
  // A cancelled order can't be paid, so the same page has to create a new one. The counts cover
  // the whole test, hence 2 at the end and not 1.
  await payWith(app, '支付宝', '支付成功', '立即预约')
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  expect(await app.sandbox.requests('createBaseOrder')).toHaveLength(2)
})

test('time, coupon and remark of a table meal stay when the phone drops the page during the payment', async ({
  app,
}) => {
  const { screen } = app
  await at(app, '12:00')
  await app.openAs(member, '/pagesShop/servicearea/shopDetail?goodsId=2421902&code=G30-12B')
  await press(app, '加入购物车')
  await press(app, '购物车 1')
  await press(app, '去结算')
  await press(app, '预约')
  await expect(screen.getByRole('button', { pressed: true })).toHaveText('预约')
  await screen.getByRole('radio', { name: '自定义时间' }).click()
  await screen.getByText('03月06日').click()
  await press(app, '确认')
  await press(app, '请选择优惠券 3张可使用')
  await screen.getByRole('checkbox', { name: '餐饮满减券 3元' }).click()
  await screen.getByLabel('备注').fill('两把儿童椅')
  await screen.getByRole('radio', { name: '支付宝' }).click()
  // The first reload comes before the payment, and shows that even an unsent form is kept.
  await app.page.reload()
  await expect(screen.getByRole('radio', { name: '支付宝' })).toBeChecked()
  await payWith(app, '支付宝', '没有支付')
  // The second one comes while the payment's outcome is open. The question about it must appear
  // again, or the member couldn't answer 未支付.
  await app.page.reload()
  await press(app, '未支付')
  await payWith(app, '支付宝', '支付成功')
  const [first, second] = await app.sandbox.requests('payOrderBase')
  // The second payment must repeat the first in everything but its time stamp. The check below is
  // needed as well: if both had lost the member's entries, they would still be equal.
  expect(second!.data).toEqual({ ...first!.data, _time: expect.anything() })
  expect(first!.data).toMatchObject({
    orderType: 1,
    reserveTime: expect.stringMatching('2026/03/06'),
    couponInfo: [{ couponCode: 'FD0003' }],
    remark: '两把儿童椅',
    phoneNumber: member,
  })
})

test('a member whose unpaid order has expired can order again from the same checkout', async ({ app }) => {
  await at(app, '12:00')
  await openMenu(app)
  await add(app, must)
  await press(app, '去结算')
  // Coupons can be offered only once the checkout has created its order, as the test with the
  // failing createBaseOrder shows. Before that, closeOrders would have nothing to close.
  await expect(app.screen.getByText('张可使用')).toBeVisible()
  await app.sandbox.do('closeOrders')
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await press(app, '立即支付')
  await expect(app.page.getByText('订单已关闭，请重新下单')).toBeVisible()
  // No new visit to the menu: the second attempt on the same page must go to a fresh order.
  await payWith(app, '支付宝', '支付成功')
  await press(app, '已支付')
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
})

test('a promotion and a coupon both lower the price of a table meal', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, '/pagesShop/servicearea/shopDetail?goodsId=2401901&code=G30-12B')
  await press(app, '立即预约')
  await expect(screen).toContainText(
    /绿洲大盘鸡\s*距你16\.43km 三坪服务区\(奎屯到乌鲁木齐方向\).*×1￥59\.9\s*合计￥59\.9.*实付￥：54\.9/,
  )
  await expect(pictures(screen, 'goods')).toBeVisible()
  const coupon = screen.getByRole('checkbox', { name: '餐饮满减券 3元' })
  await press(app, '请选择优惠券 3张可使用')
  await expect(coupon).toContainText('-￥3')
  await coupon.click()
  // Both discounts count for a table meal: 59.9 - 5 - 3 = 51.9, the amount that the request at the
  // end carries.
  await expect(screen.getByText('(满30减5、餐饮满减券 3元)')).toBeVisible()
  await expect(screen.getByText('最多可减')).toBeHidden()
  await press(app, '请选择优惠券 餐饮满减券 3元')
  await expect(screen.getByRole('checkbox', { checked: true })).toHaveText(/餐饮满减券 3元/)
  // Ticking it again takes the coupon away, and the promotion alone remains.
  await coupon.click()
  await expect(screen.getByText('(满30减5)', { exact: true })).toBeVisible()
  await press(app, '请选择优惠券 3张可使用')
  await coupon.click()
  await screen.getByRole('radio', { name: '自定义' }).click()
  await press(app, '确认')
  const soon = screen.getByRole('radio', { name: '30分钟内到店' })
  // Confirming a time of one's own must have released the quick choice, or the tap below would
  // prove nothing.
  await expect(soon).not.toBeChecked()
  await soon.click()
  await expect(soon).toBeChecked()
  await screen.getByLabel('备注').fill('靠窗')
  await screen.getByLabel('联系电话').fill('123')
  await press(app, '立即预约')
  await expect(page.getByText('请输入正确的手机号码')).toBeVisible()
  await screen.getByLabel('联系电话').fill(member)
  // The phone number is right by now, so this attempt gets as far as creating the order and fails
  // there. Without an order, there can be no 订单详情 to look at.
  await app.sandbox.rule({ path: 'createBaseOrder', fail: true, times: 1 })
  await press(app, '立即预约')
  await expect(screen.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(screen.getByRole('button', { name: '订单详情' })).toBeHidden()
  await press(app, '取消')
  await press(app, '立即预约')
  // No other channel was chosen here, so paying means leaving for another program; declining that
  // has to be reported too.
  await page.getByRole('button', { name: '取消' }).click()
  await expect(screen.getByText('打开小程序失败')).toBeVisible()
  expect(await sent(app, 'saveOrderDiscountInfo')).toMatchObject({
    storeId: 2401,
    orderType: 2,
    payAmount: 51.9,
    phoneNumber: member,
    remark: '靠窗',
    couponInfo: [{ couponCode: 'FD0003' }],
    promotionInfo: [{ limitId: 12 }],
  })
})

test('the checkout refuses a coupon that has just been used elsewhere, and stops offering it', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, '/pages/shoppingcart/index')
  // Only this dish of the cart goes to the checkout, so the total starts from 98.
  await screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await press(app, '去结算')
  await press(app, '请选择优惠券 3张可使用')
  await screen.getByRole('checkbox', { name: '餐饮满减券 3元' }).click()
  await expect(screen.getByText('实付￥95.00')).toBeVisible()
  await app.sandbox.do('useCode', { code: 'FD0003' })
  await screen.getByRole('radio', { name: '支付宝' }).click()
  await press(app, '立即支付')
  await expect(page.getByText('该券已核销')).toBeVisible()
  await expect(screen.getByRole('button', { name: '请选择优惠券 2张可使用' })).toBeVisible()
  // For dishes, the coupon replaces the promotion: 98 - 3 = 95 with it, and 98 - 5 = 93 without
  // it. Losing the coupon makes the meal cheaper here.
  await expect(screen.getByText('实付￥93.00')).toBeVisible()
  await payWith(app, '支付宝', '支付成功')
  expect(await sent(app, 'payOrderBase')).toMatchObject({ payAmount: 93 })
})

test('table meals of two stores become one order, which names both stores', async ({ app }) => {
  const { screen } = app
  const [first, second] = ['绿洲大盘鸡', '天山美食大院']
  // Comparing with an array checks the order of the two stores too, and that neither is named
  // twice.
  const stores = (texts: string[]) =>
    expect(screen.getByRole('heading').filter({ hasText: /^(绿洲大盘鸡|天山美食大院)$/ })).toHaveText(texts)
  await at(app, '12:00')
  await app.openAs(member, '/pagesShop/servicearea/shopDetail?goodsId=2401901&code=G30-12B')
  await press(app, '加入购物车')
  // The last tab is a meal of the other store, which the next check waits for. Adding before that
  // could put in the first store's meal again.
  await screen.getByRole('tab').last().click()
  await expect(screen.getByRole('button', { name: second })).toBeVisible()
  await press(app, '加入购物车')
  await press(app, '购物车 2')
  await stores([first, second])
  await expect(app.page.getByRole('dialog')).toContainText(
    /家常拌面双人餐59\.9元1.*大盘鸡四人桌餐168元1.*总计：227\.9元/,
  )
  await press(app, '去结算')
  await stores([first, second])
  // Gathers the store of each dish saved, over all requests so far. It is polled because a save
  // may go out after the tap, and the exact list shows that each meal was saved once under its own
  // store.
  const codes = async () =>
    (await app.sandbox.requests('addOrUpShopCart')).flatMap(({ data }) =>
      (data.goods as { storeCode: string }[]).map(({ storeCode }) => storeCode),
    )
  await expect.poll(codes).toEqual(['DP2401', 'DP2421'])
  await press(app, '预约')
  await screen.getByRole('radio', { name: '自定义时间' }).click()
  await screen.getByText('03月06日').click()
  await press(app, '确认')
  // Switching back to 堂食 must drop the day just chosen. The order then gets a time about half an
  // hour after 12:00 on the same day, which is checked further down.
  await press(app, '堂食')
  await payWith(app, '支付宝', '支付成功')
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  const { orderno } = (await sent(app, 'payOrderBase'))!
  // Two different pages can show this order, and both have to name the two stores.
  for (const route of ['pagesLz/order/detail', 'pagesShop/servicearea/orderDetail']) {
    await app.open(`/${route}?orderno=${orderno}`)
    for (const name of [first, second]) await expect(screen.getByRole('button', { name })).toBeVisible()
  }
  await expect(screen).toContainText(/待收货.*预约时间2026\/03\/05 12:3/)
  // The order changes while the page is out of sight. It isn't opened again, so it must fetch the
  // new state by itself when the member looks back.
  await app.lookAway(() => app.sandbox.do('handOver'))
  await expect(screen).toContainText(/已完成.*完成时间20/)
})

test('a member whose discounts load only at the second try sees the new price before paying', async ({ app }) => {
  const { screen, page } = app
  const missing = screen.getByRole('button', { name: '请选择优惠券 加载失败，点击重试' })
  // Starts a new checkout from the cart, so that the two failures below don't share one.
  const dish = async () => {
    await app.openAs(member, '/pages/shoppingcart/index')
    await screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
    await press(app, '去结算')
  }
  // Without an order, the discounts can't be loaded either, so this failure shows up at the
  // coupons. A tap there has to make up for both.
  await app.sandbox.rule({ path: 'createBaseOrder', fail: true, times: 1 })
  await dish()
  await missing.click()
  await expect(screen.getByText('3张可使用')).toBeVisible()
  await expect(screen.getByText('实付￥93.00')).toBeVisible()

  await app.sandbox.rule({ path: 'getUsableActivity', fail: true, times: 1 })
  await dish()
  await expect(missing).toBeVisible()
  await screen.getByRole('radio', { name: '支付宝' }).click()
  // The member ignores the failure and pays. The discounts load now and would change the price
  // from 98 to 93, so the app stops, and no payment may go out before they have seen it.
  await press(app, '立即支付')
  await expect(page.getByText('优惠有变化，请确认金额后再支付')).toBeVisible()
  await expect(screen.getByText('实付￥93.00')).toBeVisible()
  expect(await app.sandbox.requests('payOrderBase')).toHaveLength(0)
  await payWith(app, '支付宝', '支付成功')
  expect(await sent(app, 'payOrderBase')).toMatchObject({ payAmount: 93 })
})

test('a member whose store closes during the checkout can only order for the next day', async ({ app }) => {
  const { screen, page } = app
  await at(app, '21:58')
  await openMenu(app)
  await add(app, must)
  await press(app, '去结算')
  await expect(screen.getByRole('button', { name: '堂食' })).toBeVisible()
  // Five minutes, which takes the clock from 21:58 to 22:03 and past the closing time of 22:00.
  await page.clock.fastForward('05:00')
  // Closing time makes the picker open by itself, as in a checkout that starts after hours.
  await press(app, '取消')
  await expect(screen.getByRole('button', { name: '堂食' })).toBeHidden()
  await press(app, '立即支付')
  await expect(page.getByText('请选择就餐时间')).toBeVisible()
  await screen.getByRole('radio', { name: '自定义时间' }).click()
  await press(app, '确认')
  await payWith(app, '支付宝', '支付成功')
  expect(await sent(app, 'payOrderBase')).toMatchObject({ orderType: 1, reserveTime: '2026/03/06 08:00:00' })
})

test('a member who leaves the menu reads why a dish couldn’t be put into the cart', async ({ app }) => {
  await app.openAs(member, '/pages/shoppingcart/index')
  // The cart is loaded first, so going back leads to a page that is already there and on which the
  // message has to appear.
  await expect(inCart(app, '椒麻鸡')).toBeVisible()
  await app.open(`/pagesShop/menu/index?id=${FEAST}`)
  await app.sandbox.rule({ path: 'addOrUpShopCart', fail: { msg: '库存不足' } })
  await add(app, must)
  // Leaves without waiting for the save. Its failure arrives when the menu is gone, and the back
  // end's own words must still be shown.
  await app.page.goBack()
  await expect(app.page.getByText('库存不足')).toBeVisible()
})
