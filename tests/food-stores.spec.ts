/*
 * Walks through the pages on which people find stores, read and write reviews, and look at dishes
 * and table meals. Most tests open a page, act through roles and texts, and compare whole runs of
 * text, in which neighbouring values stand without a gap. Several slow down one request with a
 * sandbox rule and overtake it with a newer choice; there the order of rule, tap and check is what
 * makes the test meaningful. Locators are evaluated anew at each use, so one constant can serve
 * before and after a change of page.
 */
import { colleague, expect, member, pictures, test, type App } from './app'

const BUSY = 2401
const OTHER = 2404
const storePath = '/do/store/getAreaStorePage'
const brandPath = '/do/brand/getBrandStorePage'
const meals = '/pagesShop/servicearea/shopDetail?code=G30-12B'
const exact = { exact: true }

const openStore = (app: App, id = BUSY) => app.openAs(member, `/pagesShop/periphery/detail?id=${id}`)
const rate = (app: App) => app.screen.getByRole('button', { name: '去评分' }).click()
const submit = (app: App) => app.page.getByRole('button', { name: '提交评价' }).click()
const label = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()
/** Taps a picture, and looks whether the same one opens large. */
async function enlarge(app: App, name: string) {
  const picture = app.screen.getByRole('button', { name, exact: true })
  const address = await picture.locator('img').getAttribute('src')
  await picture.click()
  const large = app.page.getByRole('dialog', { name: '图片预览' })
  // Matching by address proves that the tapped picture has opened, and not just some picture. The
  // viewport check matters because another picture of the same preview could be in the page but
  // out of sight.
  await expect(large.locator(`img[src="${address}"]`)).toBeInViewport()
  // Going back closes the preview and stays on the page below it. Callers rely on that when they
  // go on tapping there.
  await app.page.goBack()
  await expect(large).toBeHidden()
}
const sentReviews = (app: App) => app.sandbox.requests('/do/comment/createOrderComment')

test('a member sees their new review on a store’s page, and can’t send another right away', async ({ app }) => {
  const { screen, page } = app
  await openStore(app)
  // The text runs together: 4.7 is the score, and 373 the number of reviews.
  await expect(screen).toContainText('4.7373条评价好评90%中评4%差评6%味道好(98)分量足(108)')
  await expect(screen.getByRole('img', { name: '4.7星' })).toBeVisible()
  // Reviews are counted by their time elements, as other articles can be on the page too.
  await expect(screen.locator('article time')).toHaveCount(5)

  await rate(app)
  // These two labels are chosen before the rating changes, and the change to 3 stars must drop
  // them. If they stayed, 等待时间长 would be the third label and 上菜快 would already be refused;
  // instead, the limit of three is hit only by the fourth tap below, 味道好.
  for (const name of ['味道好', '分量足']) await label(app, name)
  await page.getByRole('radio', { name: '3星' }).click()
  for (const name of ['等待时间长', '上菜快', '价格高', '味道好']) await label(app, name)
  await expect(page.getByText('最多选择3个标签')).toBeVisible()
  const form = page.getByRole('dialog', { name: '门店评论' })
  // The labels stand in the form's order and not in the order of the taps: 等待时间长 was tapped first,
  // but comes second. The request below keeps the same order.
  await expect(form.getByRole('button', { pressed: true })).toHaveText(['上菜快', '等待时间长', '价格高'])
  await expect(form).toContainText('一般，还需改善')
  await submit(app)
  await expect(page.getByText('评论成功')).toBeVisible()
  // Nothing was typed, so the sentence that belongs to 3 stars is sent as the content. The store's
  // id goes out as a string, and toMatchObject would not accept the number.
  expect((await sentReviews(app))[0]?.data).toMatchObject({
    storeId: String(BUSY),
    number: 3,
    content: '一般，还需改善',
    isAnonymous: false,
    labelJson: [{ label: '上菜快' }, { label: '等待时间长' }, { label: '价格高' }],
  })
  // Articles without a time are left out, so the first match is the newest review. The locator
  // isn't bound to this store: the end of the test uses it again on the other store's page.
  const newest = screen
    .locator('article')
    .filter({ has: page.locator('time') })
    .first()
  await expect(newest).toContainText(/林间小路.*一般，还需改善.*上菜快，等待时间长，价格高/)
  await expect(newest.getByRole('img', { name: '3星' })).toBeVisible()
  await expect(screen.getByText('374条评价', exact)).toBeVisible()

  await rate(app)
  await submit(app)
  await expect(page.getByText('请勿重复提交')).toBeVisible()
  // Still one request, so the repeated review was stopped in the app and not by the back end.
  expect(await sentReviews(app)).toHaveLength(1)

  // The rest needs a store that this member hasn't just reviewed, or the form would refuse to
  // send.
  await openStore(app, OTHER)
  await rate(app)
  // One failure leaves the form open with its message, so the next attempt can succeed and close
  // it.
  await app.sandbox.rule({ path: '/do/comment/createOrderComment', fail: true, times: 1 })
  await page.getByText('匿名评价').click()
  await submit(app)
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  // This button lies over the one that opens the form. The second tap of a double tap must not reach that one.
  const button = page.getByRole('button', { name: '提交评价' })
  // A trial waits until the button is visible, still and able to receive the tap, but doesn't tap.
  // Without it, the box could be measured while the form is still moving.
  await button.tap({ trial: true })
  const { x, y } = (await button.boundingBox())!
  // Raw touches hit whatever lies at that point at that moment. A tap on the locator would wait
  // for the button, and could never land on what appears behind it.
  await page.touchscreen.tap(x + 40, y + 20)
  await page.waitForTimeout(200)
  await page.touchscreen.tap(x + 40, y + 20)
  await expect(page.getByText('评论成功')).toBeVisible()
  // A form that opens again by mistake needs a moment to appear. Without this pause, the check
  // below could pass in the gap between closing and reopening.
  await page.waitForTimeout(300)
  await expect(button).toBeHidden()
  await expect(newest).toContainText('匿名用户')
})

test('a store shows its first few reviews, and more of them after a tap and while scrolling', async ({ app }) => {
  const { screen } = app
  const reviews = screen.locator('article time')
  await openStore(app)
  const all = screen.getByRole('button', { name: '全部373条评价' })
  await screen.getByRole('tab', { name: '评价' }).click()
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('评价')
  await all.scrollIntoViewIfNeeded()
  await app.answers()
  // Scrolling to the button must not load anything by itself; the first five reviews grow only
  // with the tap. From then on, reaching the end adds five more, from 10 to 15.
  await expect(reviews).toHaveCount(5)
  await all.click()
  await expect(reviews).toHaveCount(10)
  await reviews.last().scrollIntoViewIfNeeded()
  await expect(reviews).toHaveCount(15)
  await screen.getByRole('button', { name: '图片2', exact: true }).first().click()
  // The preview has to start at the tapped picture, the second one, and not at the first.
  await expect(app.page.getByRole('dialog', { name: '图片预览' })).toContainText(/^2 \/ \d/)
})

test('more reviews of a store load only once the member scrolls to the end of its page', async ({ app }) => {
  // The reviews arrive before the store's details, so the page is still short and its end may
  // already be in view. That alone must not fetch more reviews, hence the single request counted
  // below, after the opening hours have shown.
  await app.sandbox.rule({ path: 'getAreaStoreDetail', delay: 1000 })
  await app.openAs(member, '/pagesShop/periphery/detail?id=2421')
  const reviews = app.screen.locator('article time')
  await expect(reviews).toHaveCount(5)
  await expect(app.screen.getByText('08:00 - 22:00')).toBeVisible()
  await app.answers()
  expect(await app.sandbox.requests('getOrderCommentPage')).toHaveLength(1)
  await reviews.last().scrollIntoViewIfNeeded()
  await expect(reviews).toHaveCount(10)
})

test('a store’s page shows its name and reviews although other parts fail to load', async ({ app }) => {
  const { screen } = app
  // These rules have no limit, so a retry wouldn't help either. The page must still finish
  // loading, with the name and the five reviews that come from other requests.
  for (const path of ['getOrderCommentCount', 'getOrderCommentLabel', 'getCommentLabel', 'getStoreWaresPage'])
    await app.sandbox.rule({ path, fail: true })
  await app.open(`/pagesShop/periphery/detail?id=${BUSY}`)
  await expect(screen.getByRole('heading', { name: '绿洲大盘鸡' })).toBeVisible()
  await expect(screen.getByRole('status', { name: '加载中' })).toBeHidden()
  await expect(screen.locator('article time')).toHaveCount(5)
})

test('the operator’s staff read about a store, and see their lower price for its food', async ({ app }) => {
  const { screen } = app
  // The staff's price is 85 percent of the full one: 98 × 0.85 = 83.3.
  const reduced = '大盘鸡会员价:￥83.3￥98'
  await app.openAs(colleague, `/pagesShop/menu/index?id=${BUSY}`)
  await screen.getByRole('button', { name: /^绿洲大盘鸡/ }).click()
  await expect(screen).toContainText(
    /绿洲大盘鸡\s*点餐.*4\.7评论 373品质正餐人均￥49元月销328营业中24小时营业.*三坪服务区\(奎屯到乌鲁木齐方向\)乌鲁木齐市三坪服务区/s,
  )
  await expect(screen.locator('[data-section="桌餐"] article')).toContainText([
    /手抓羊肉六人桌餐4\.7绿洲大盘鸡￥368 ￥460/,
    /家常拌面双人餐.*￥59\.9价格说明/,
  ])
  // An array demands exactly this many items in this order. The string must match the item's whole
  // text, while the patterns need to match only a part.
  await expect(screen.locator('[data-section="商品"] li')).toHaveText([reduced, /羊肉抓饭/, /椒麻鸡/])
  for (const name of ['绿洲大盘鸡的图片2', '看家常拌面双人餐的图片', '看羊肉抓饭的图片']) await enlarge(app, name)

  await label(app, '查看全部')
  const dishes = screen.getByRole('listitem')
  await expect(dishes).toHaveCount(10)
  await expect(dishes.first()).toHaveText(reduced)
  await screen.getByRole('tab', { name: '饮品' }).click()
  await expect(dishes).toHaveText([/石榴汁/])
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('饮品')
  await screen.getByRole('tab', { name: '全部' }).click()
  await expect(dishes).toHaveCount(10)
  // One step back leaves the full list although three tabs were shown in it, so switching between
  // them must not add steps to the history.
  await app.page.goBack()

  await screen.getByRole('tab', { name: '商户详情' }).click()
  await expect(screen).toContainText(/绿洲大盘鸡三坪服务区营业时间.*营业中.*24小时营业/s)
  await expect(screen.locator('img[src*="licence"]')).toHaveCount(2)
  await enlarge(app, '资质图片2')
  // enlarge has already gone back once to close the picture; this step leaves the details of the
  // store.
  await app.page.goBack()
  await label(app, '导航')
  await expect(app.page).toHaveURL(/location\/open\?lat=43\.\d+&lng=87\./)
  await app.page.goBack()
  await label(app, '点餐')
  await expect(screen.getByRole('button', { name: '绿洲大盘鸡' })).toBeVisible()
})

for (const [what, at, button, reason] of [
  ['rating a store', `/pagesShop/periphery/detail?id=${BUSY}`, '去评分', '请先登录后进行评价'],
  ['choosing a table meal', `${meals}&goodsId=2401901`, '加入购物车', '请在登录后添加'],
] as const)
  test(`a visitor has to log in before ${what}`, async ({ app }) => {
    await app.open(at)
    await label(app, button)
    await expect(app.page.getByText(reason)).toBeVisible()
    await expect.poll(app.route).toBe('pagesExtras/login/account')
  })

test('a member sees the stores of the brand that they chose last, even when answers come late', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, '/pagesShop/servicearea/stationBrand')
  const names = screen.getByRole('article').getByRole('heading')
  await expect(names).toHaveText(Array(10).fill('途憩便利店'))
  await expect(screen).toContainText('共 50 家门店')
  await expect(screen.getByRole('article').first()).toContainText(
    /营业中.*16\.42km 三坪服务区\s+乌鲁木齐到奎屯方向.*00:00-24:00/s,
  )

  // Only the next request is slow, so the answer for the first brand arrives after the one for the
  // brand tapped later.
  await app.sandbox.rule({ path: brandPath, delay: 1500, times: 1 })
  await screen.getByRole('tab', { name: '馕坑烤肉' }).click()
  // Waits until the slow request has really gone out. Otherwise the second tap could come first
  // and use up the rule, and no late answer would be left to test.
  await expect.poll(async () => (await app.sandbox.requests(brandPath)).length).toBeGreaterThan(1)
  await screen.getByRole('tab', { name: '雪莲酸奶' }).click()
  await expect(screen.getByText('共 0 家门店')).toBeVisible()
  // The late answer is in after this. The same count is then checked once more, because an
  // outdated answer could have replaced the empty list with the first brand's stores.
  await app.answers()
  await expect(screen.getByText('共 0 家门店')).toBeVisible()
  await expect(screen.getByText('暂无数据')).toBeVisible()

  await screen.getByRole('tab', { name: '天山拌面馆' }).click()
  await expect(names.first()).toHaveText('天山拌面馆')
  await expect(screen.getByRole('article').first()).toContainText('08:00-22:00')
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('天山拌面馆')
  await names.first().click()
  await expect(screen.getByRole('button', { name: '天山拌面馆' })).toBeVisible()
})

test('a visitor sees the stores of the service area and the kind of food that they chose last', async ({ app }) => {
  const { screen, page } = app
  const names = screen.getByRole('article').getByRole('heading')
  await app.open('/pagesShop/servicearea/stationFood')
  await expect(screen.getByRole('heading', { name: '三坪服务区' })).toBeVisible()
  await expect(names.first()).toBeVisible()
  await expect(screen.locator('header').last()).toContainText(
    /营业中.*三坪服务区【乌鲁木齐.*奎屯】.*免费Wi-Fi.*16\.42km/,
  )

  await app.sandbox.rule({ path: storePath, delay: 1500, times: 1 })
  await screen.getByRole('tab', { name: '特色小吃' }).click()
  // Makes sure that the request for the first kind of food has taken the slow rule before the area
  // and the kind change.
  await expect.poll(async () => (await app.sandbox.requests(storePath)).at(-1)?.data.classify).toBe('1')
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('特色小吃')
  await screen.getByRole('heading', { name: '三坪服务区' }).click()
  await page.locator('[data-code="G30-12B"]').click()
  await screen.getByRole('tab', { name: '全部' }).click()
  await expect(names).toHaveCount(9)
  await app.answers()
  // Nine stores again, now that the late answer has arrived: it belongs to another area and kind,
  // and must not touch the list.
  await expect(names).toHaveCount(9)
  await names.last().scrollIntoViewIfNeeded()
  await expect(names).toHaveCount(19)
  await expect(screen.getByRole('article').filter({ hasText: '绿洲大盘鸡' })).toContainText(/营业中\s*绿洲大盘鸡/)
  await expect(screen.getByRole('article').filter({ hasText: '丝路家宴' })).toContainText(
    /可点餐.*4\.9评论 129品质正餐月销\d+人均￥\d+.*馕包肉￥58羊肉抓饭￥32丸子汤￥26/s,
  )
  await expect(pictures(screen.getByRole('article').filter({ hasText: '丝路家宴' }))).toHaveCount(4)
  // 全部 is sent as null and not as a kind of its own. Page 2 is the one that the scrolling has
  // fetched, which took the list from 9 to 19.
  expect((await app.sandbox.requests(storePath)).at(-1)?.data).toMatchObject({
    serviceAreaCode: 'G30-12B',
    classify: null,
    page: 2,
  })
  await names.last().click()
  await expect(screen.getByRole('tab', { name: '商户详情' })).toBeVisible()
})

test('a member finds the table meals of a service area', async ({ app }) => {
  const { screen, page } = app
  const food = 'pagesShop/servicearea/haveAMeal'
  // Waiting for the route keeps the next step from acting on the page that is just being left.
  const back = async (route: string) => {
    await page.goBack()
    await expect(screen).toHaveAttribute('data-route', route)
  }
  await app.openAs(member, '/pages/mine/index')
  await screen.getByRole('button', { name: '特色美食' }).click()
  // Picks a service area on the food page, then goes on to its table meals. It works only from the
  // food page, so callers return there first.
  const mealsNear = async (code: string) => {
    await screen.getByRole('heading', { name: '三坪服务区' }).click()
    await page.locator(`[data-code="${code}"]`).click()
    await screen.getByRole('button', { name: '桌餐预订' }).click()
  }
  const stores = screen.getByRole('article').getByRole('heading')
  await screen.getByRole('tab', { name: '特色小吃' }).click()
  await expect(stores).toHaveText(['馕坑烤肉', '途中汉堡'])
  await stores.first().click()
  await expect(screen.getByRole('tab', { name: '商户详情' })).toBeVisible()
  await back(food)
  await label(app, '导航')
  await expect(page).toHaveURL(/location\/open\?lat=43\.\d+&lng=87\./)
  await back(food)
  const meal = screen.locator('article').filter({ hasText: '手抓羊肉六人桌餐' }).first()
  await mealsNear('G30-12B')
  await expect(meal).toBeVisible()
  await back(food)
  // The kind of food is still chosen after the area has changed: without a new tap on the tab, the
  // other area shows three stores instead of two.
  await expect(stores).toHaveText(['馕坑烤肉', '老街凉皮', '途中汉堡'])
  await mealsNear('S21-59A')
  // The area was S21-59A on arrival and is changed here, on the page of table meals itself. The
  // distance and store below belong to the new one.
  await page.locator('[data-code="G30-12B"]').click()
  await expect(screen.getByRole('button', { name: '购物车，29件商品' })).toBeVisible()
  // Three values run together: the price 368, the discount 8.00折 and the full price 460. They
  // agree, as 368 / 460 = 0.8.
  await expect(meal).toContainText(/4\.7\| 绿洲大盘鸡16\.43km￥3688\.00折￥460/)
  await meal.click()
  await expect.poll(app.route).toBe('pagesShop/servicearea/shopDetail')
  await expect(screen.getByRole('heading', { name: '手抓羊肉六人桌餐' })).toBeVisible()
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('手抓羊肉六人桌餐')
  await expect(screen).toContainText(/¥368\.00\s*¥460\.00.*绿洲大盘鸡距您 16\.43km团餐详情.*手抓羊肉/s)
  // The meal, its store, and a dish in its description.
  await expect(pictures(screen)).toHaveCount(3)
  await label(app, '加入购物车')
  await back('pagesShop/servicearea/haveAMealAll')
  await label(app, '购物车，30件商品')
  await expect.poll(app.route).toBe('pages/shoppingcart/index')
})

test('a member finds a store nearby, and orders one of its table meals', async ({ app }) => {
  const { screen } = app
  const stores = screen.getByRole('article')
  await app.openAs(member, '/pagesLz/ordering/index')
  await expect(stores.first()).toContainText(
    /一碗热汤面\s*16\.42km.*三坪服务区 \| 乌鲁木齐到奎屯方向.*4\.7.*已售\s6710298 评价可点餐.*￥5.*餐饮立减券满\s30\s减\s5去使用牛肉面￥22\.5/s,
  )
  await app.answers()
  // The wait starts together with the gesture, so that a quick request isn't missed. The earlier
  // answers were awaited first, to keep one of their requests from passing for the refresh.
  await Promise.all([app.page.waitForRequest(`**${storePath}`), app.pullDown()])
  for (const [kind, store] of [
    ['甜品饮料', /冰山奶茶|石榴鲜榨|转角咖啡/],
    ['精品水果', /哈密瓜棚|阿克苏果园/],
    ['其他', '途憩便利店'],
  ] as const) {
    await screen.getByRole('tab', { name: kind }).click()
    await expect(stores.first()).toContainText(store)
    await expect(screen.getByRole('tab', { selected: true })).toHaveText(kind)
  }
  await stores.first().click()
  await expect(screen.getByRole('tab', { name: '商户详情' })).toBeVisible()
  await app.page.goBack()
  await label(app, '桌餐预订')
  await expect(stores.first()).toContainText(/一碗热汤面.*车队工作餐八人桌￥198.*家常拌面双人餐￥59\.9/s)
  await stores.first().click()
  await expect(screen).toContainText(/桌餐预定一碗热汤面/)
  await expect(screen.locator('li')).toHaveText([/车队工作餐八人桌￥198/, /家常拌面双人餐￥59\.9/])
  await label(app, '增加家常拌面双人餐')
  await label(app, '去结算')
  // The meal costs more than 30, so the promotion takes off 5: 59.90 - 5 = 54.90.
  await expect(screen).toContainText(/一碗热汤面家常拌面双人餐×1￥59\.9.*实付￥54\.90/s)
})

test('the booking page opens with the table meal that the member has tapped last', async ({ app }) => {
  const { screen, page } = app
  const book = () => screen.getByRole('button', { name: '立即预约' }).click()
  // At night, the store is closed. The booking would then open with a popup, and the back key would close only that.
  await page.clock.setFixedTime('2026-03-05T12:00+08:00')
  await app.openAs(member, `${meals}&goodsId=2421902`)
  const next = screen.getByRole('tab', { selected: false }).first()
  // Read before the tap, because next stands for the first tab that isn't selected. After the tap,
  // it would point to a different one.
  const name = await next.innerText()
  // The details of the tapped meal are still missing when the booking starts, so the booking page
  // must go by the tap and not by the meal that loaded last.
  await app.sandbox.rule({ path: '/do/store/getStoreWaresDetail', delay: 1000, times: 1 })
  await next.click()
  await book()
  await expect.poll(app.route).toBe('pagesShop/servicearea/reservation')
  await expect(screen.getByRole('heading', { name, exact: true })).toBeVisible()

  await page.goBack()
  // Now the member leaves while the booking still waits for the store. When that answer comes, it
  // must not pull them to the booking page, so the route is read once after all answers are in.
  await app.sandbox.rule({ path: '/do/store/getAreaStoreDetail', delay: 1000, times: 1 })
  await book()
  await page.goBack()
  await app.answers()
  expect(await app.route()).not.toContain('pagesShop')
})

test('an order of a table meal shows the code for collecting it until the meal is handed over', async ({ app }) => {
  const { screen, page } = app
  const code = screen.getByRole('img', { name: '二维码' })
  // The order has to exist before its page opens. The address comes with a hash in front of the
  // route, which openAs is not given.
  const address = await app.sandbox.do<string>('tableMealOrder')
  await app.noteLinks()
  await app.openAs(member, address.replace('/#', ''))
  await expect(screen.getByText('待收货/取餐')).toBeVisible()
  await expect(code).toBeVisible()
  await expect(screen.getByRole('button', { name: '联系商家' })).toBeVisible()
  await expect(pictures(screen)).toHaveCount(2)
  await expect(screen).toContainText(
    /团餐详情.*丝路家宴天山南北十人团圆宴.*x1¥ 1288.*下单时间20.*下单人员林晓路预约时间20.*预约电话13800000001.*订单编号\d+创建时间20.*支付方式微信/s,
  )

  const orderno = await app.sandbox.do<string>('handOver')
  // Opened afresh, so the page loads the state after the handover instead of the one already on
  // screen.
  await app.open(`/pagesShop/servicearea/orderDetail?orderno=${orderno}`)
  await expect(screen).toContainText(/已完成\s*订单已完成，欢迎下次光临~.*完成时间20.*支付方式/s)
  await expect(code).toBeHidden()
  await screen.getByRole('button', { name: '联系商家' }).click()
  const number = page.locator('.van-action-sheet__item').first()
  await number.click()
  await expect(page).toHaveTitle(/^tel:\d+$/)
  // Noted before the next tap leaves the order, to compare it with the meal that opens.
  const [meal] = await screen.locator('.line-clamp-3').allTextContents()
  await screen.getByRole('button', { name: '再来一单' }).click()
  await expect.poll(app.route).toBe('pagesShop/servicearea/shopDetail')
  await expect(screen.getByRole('heading', { name: meal })).toBeVisible()
})

test('a visitor can search for partner shops', async ({ app }) => {
  const { screen, page } = app
  const shops = screen.locator('article')
  await app.open('/pagesExtras/periphery/index')
  await expect(shops).toHaveCount(20)
  await expect(shops.first()).toContainText(
    '老孙家羊肉泡馍（友好路店）4.7距你1.23km已售6460评价羊肉泡馍￥32凉拌黄瓜800积分丸子汤520积分 + ￥20.8',
  )
  await screen.getByRole('searchbox').fill('烤包子')
  // Typing alone isn't relied on; Enter sends the search, and the drop from 20 shops to 8 shows
  // that it took effect.
  await screen.getByRole('searchbox').press('Enter')
  await expect(shops).toHaveCount(8)
  await expect(shops.first()).toContainText('小西门烤包子')
  await shops.first().click()
  await expect(page.getByText('敬请期待')).toBeVisible()
})
