import { expect, member, test, type App } from './app'

const BUSY = 2401
const OTHER = 2404
const storePath = '/do/store/getAreaStorePage'
const brandPath = '/do/brand/getBrandStorePage'
const exact = { exact: true }

const openStore = (app: App, id = BUSY) => app.openAs(member, `/pagesShop/periphery/detail?id=${id}`)
const rate = (app: App) => app.screen.getByRole('button', { name: '去评分' }).click()
const submit = (app: App) => app.page.getByRole('button', { name: '提交评价' }).click()
const label = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()
const sentReviews = (app: App) => app.sandbox.requests('/do/comment/createOrderComment')

test('a member sees their new review on a store’s page, and can’t send another right away', async ({ app }) => {
  const { screen, page } = app
  await openStore(app)
  await expect(screen.getByText('373条评价', exact)).toBeVisible()
  await expect(screen.locator('article time')).toHaveCount(5)

  await rate(app)
  for (const name of ['味道好', '分量足']) await label(app, name)
  await page.getByRole('radio', { name: '3星' }).click()
  for (const name of ['等待时间长', '上菜快', '价格高', '味道好']) await label(app, name)
  await expect(page.getByText('最多选择3个标签')).toBeVisible()
  await submit(app)
  await expect(page.getByText('评论成功')).toBeVisible()
  expect((await sentReviews(app))[0]?.data).toMatchObject({
    storeId: String(BUSY),
    number: 3,
    content: '一般，还需改善',
    isAnonymous: false,
    labelJson: [{ label: '上菜快' }, { label: '等待时间长' }, { label: '价格高' }],
  })
  const newest = screen
    .locator('article')
    .filter({ has: page.locator('time') })
    .first()
  await expect(newest).toContainText('林间小路')
  await expect(newest).toContainText('上菜快，等待时间长，价格高')
  await expect(screen.getByText('374条评价', exact)).toBeVisible()

  await rate(app)
  await submit(app)
  await expect(page.getByText('请勿重复提交')).toBeVisible()
  expect(await sentReviews(app)).toHaveLength(1)

  await openStore(app, OTHER)
  await rate(app)
  await app.sandbox.rule({ path: '/do/comment/createOrderComment', fail: true, times: 1 })
  await submit(app)
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  // This button lies over the one that opens the form. The second tap of a double tap must not reach that one.
  const button = page.getByRole('button', { name: '提交评价' })
  await button.tap({ trial: true })
  const { x, y } = (await button.boundingBox())!
  await page.touchscreen.tap(x + 40, y + 20)
  await page.waitForTimeout(200)
  await page.touchscreen.tap(x + 40, y + 20)
  await expect(page.getByText('评论成功')).toBeVisible()
  await page.waitForTimeout(300)
  await expect(button).toBeHidden()
})

test('a store shows its first few reviews, and more of them after a tap and while scrolling', async ({ app }) => {
  const { screen } = app
  const reviews = screen.locator('article time')
  await openStore(app)
  const all = screen.getByRole('button', { name: '全部373条评价' })
  await all.scrollIntoViewIfNeeded()
  await app.answers()
  await expect(reviews).toHaveCount(5)
  await all.click()
  await expect(reviews).toHaveCount(10)
  await reviews.last().scrollIntoViewIfNeeded()
  await expect(reviews).toHaveCount(15)
})

test('more reviews of a store load only once the member scrolls to the end of its page', async ({ app }) => {
  await app.sandbox.rule({ path: 'getAreaStoreDetail', delay: 1000 })
  await app.openAs(member, '/pagesShop/periphery/detail?id=2421')
  const reviews = app.screen.locator('article time')
  await expect(reviews).toHaveCount(5)
  await app.answers()
  expect(await app.sandbox.requests('getOrderCommentPage')).toHaveLength(1)
  await reviews.last().scrollIntoViewIfNeeded()
  await expect(reviews).toHaveCount(10)
})

test('a store’s page shows its name and reviews although other parts fail to load', async ({ app }) => {
  const { screen } = app
  for (const path of ['getOrderCommentCount', 'getOrderCommentLabel', 'getCommentLabel', 'getStoreWaresPage'])
    await app.sandbox.rule({ path, fail: true })
  await app.open(`/pagesShop/periphery/detail?id=${BUSY}`)
  await expect(screen.getByRole('heading', { name: '绿洲大盘鸡' })).toBeVisible()
  await expect(screen.getByRole('status', { name: '加载中' })).toBeHidden()
  await expect(screen.locator('article time')).toHaveCount(5)
})

test('a visitor has to log in before rating a store', async ({ app }) => {
  await app.open(`/pagesShop/periphery/detail?id=${BUSY}`)
  await rate(app)
  await expect(app.page.getByText('请先登录后进行评价')).toBeVisible()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('a visitor sees the stores of the brand that they chose last, even when answers come late', async ({ app }) => {
  const { screen } = app
  await app.open('/pagesShop/servicearea/stationBrand')
  await expect(screen.getByRole('heading', { name: '途憩便利店' }).first()).toBeVisible()

  await app.sandbox.rule({ path: brandPath, delay: 1500, times: 1 })
  await screen.getByRole('tab', { name: '馕坑烤肉' }).click()
  await expect.poll(async () => (await app.sandbox.requests(brandPath)).length).toBeGreaterThan(1)
  await screen.getByRole('tab', { name: '雪莲酸奶' }).click()
  await expect(screen.getByText('共 0 家门店')).toBeVisible()
  await app.answers()
  await expect(screen.getByText('共 0 家门店')).toBeVisible()
  await expect(screen.getByText('暂无数据')).toBeVisible()
})

test('a visitor sees the stores of the service area and the kind of food that they chose last', async ({ app }) => {
  const { screen, page } = app
  const names = screen.getByRole('article').getByRole('heading')
  await app.open('/pagesShop/servicearea/stationFood')
  await expect(screen.getByRole('heading', { name: '三坪服务区' })).toBeVisible()
  await expect(names.first()).toBeVisible()

  await app.sandbox.rule({ path: storePath, delay: 1500, times: 1 })
  await screen.getByRole('tab', { name: '特色小吃' }).click()
  await expect.poll(async () => (await app.sandbox.requests(storePath)).at(-1)?.data.classify).toBe('1')
  await screen.getByRole('heading', { name: '三坪服务区' }).click()
  await page.locator('[data-code="G30-12B"]').click()
  await screen.getByRole('tab', { name: '全部' }).click()
  await expect(names).toHaveCount(9)
  await app.answers()
  await expect(names).toHaveCount(9)
  await names.last().scrollIntoViewIfNeeded()
  await expect(names).toHaveCount(19)
  expect((await app.sandbox.requests(storePath)).at(-1)?.data).toMatchObject({
    serviceAreaCode: 'G30-12B',
    classify: null,
    page: 2,
  })
})

test('a member finds the table meals of a service area', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, '/pages/mine/index')
  await screen.getByRole('button', { name: '特色美食' }).click()
  const mealsNear = async (code: string) => {
    await screen.getByRole('heading', { name: '三坪服务区' }).click()
    await page.locator(`[data-code="${code}"]`).click()
    await app.mayGoOn()
    await screen.getByRole('button', { name: '桌餐预订' }).click()
  }
  const meal = screen.locator('article').filter({ hasText: '手抓羊肉六人桌餐' }).first()
  await mealsNear('G30-12B')
  await expect(meal).toBeVisible()
  await app.back()
  await mealsNear('S21-59A')
  await page.locator('[data-code="G30-12B"]').click()
  await expect(screen.getByRole('button', { name: /^购物车，[1-9]\d*件商品$/ })).toBeVisible()
  await expect(meal).toContainText('￥3688.00折￥460')
  await app.mayGoOn()
  await meal.click()
  await expect.poll(app.route).toBe('pagesShop/servicearea/shopDetail')
  await expect(screen.getByRole('heading', { name: '手抓羊肉六人桌餐' })).toBeVisible()
})

test('the booking page opens with the table meal that the member has tapped last', async ({ app }) => {
  const { screen, page } = app
  const book = () => screen.getByRole('button', { name: '立即预约' }).click()
  // At night, the store is closed. The booking would then open with a popup, and the back key would close only that.
  await page.clock.setFixedTime('2026-03-05T12:00+08:00')
  await app.openAs(member, '/pagesShop/servicearea/shopDetail?code=G30-12B&goodsId=2421902')
  const next = screen.getByRole('tab', { selected: false }).first()
  const name = await next.innerText()
  await app.sandbox.rule({ path: '/do/store/getStoreWaresDetail', delay: 1000, times: 1 })
  await next.click()
  await book()
  await expect.poll(app.route).toBe('pagesShop/servicearea/reservation')
  await expect(screen.getByRole('heading', { name, exact: true })).toBeVisible()

  await page.goBack()
  await app.sandbox.rule({ path: '/do/store/getAreaStoreDetail', delay: 1000, times: 1 })
  await book()
  await page.goBack()
  await app.answers()
  expect(await app.route()).not.toContain('pagesShop')
})

test('an order of a table meal shows the code for collecting it until the meal is handed over', async ({ app }) => {
  const { screen, page } = app
  const code = screen.getByRole('img', { name: '二维码' })
  const address = await app.sandbox.do<string>('tableMealOrder')
  await app.openAs(member, address.replace('/#', ''))
  await expect(screen.getByText('待收货/取餐')).toBeVisible()
  await expect(code).toBeVisible()

  const orderno = await app.sandbox.do<string>('handOver')
  await app.open(`/pagesShop/servicearea/orderDetail?orderno=${orderno}`)
  await expect(screen.getByText('订单已完成，欢迎下次光临~')).toBeVisible()
  await expect(code).toBeHidden()
  await page.evaluate(() => {
    HTMLAnchorElement.prototype.click = function () {
      document.title = this.href
    }
  })
  await screen.getByRole('button', { name: '联系商家' }).click()
  const number = page.locator('.van-action-sheet__item').first()
  await number.click()
  await expect(page).toHaveTitle(/^tel:\d+$/)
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
  await expect(shops.first()).toContainText('距你1.23km')
  await screen.getByRole('searchbox').fill('烤包子')
  await screen.getByRole('searchbox').press('Enter')
  await expect(shops).toHaveCount(8)
  await shops.first().click()
  await expect(page.getByText('敬请期待')).toBeVisible()
})
