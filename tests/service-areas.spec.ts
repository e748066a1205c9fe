/*
 * Checks how lists of service areas, stores and charging stations behave while a member searches,
 * scrolls, leaves and comes back. The sandbox can delay or refuse the requests to a path and also
 * keeps a record of them, so a test can compare the screen with what was asked for. Rows of areas
 * are found by their data-code, stores and stations by the article role. Rules come before the
 * step that sends the request, and a check that something is absent follows one that proves the
 * list has loaded.
 */
import { expect, member, test } from './app'

const listPath = '/do/homePage/getServiceAreaPartitionPageApi'
const storePath = '/do/store/getAreaStorePage'

test('a member who comes back to the results of a search sees the same place in the list', async ({ app }) => {
  // The & would begin a new parameter in an address if the word were not encoded, and the search
  // would be cut down to 充电.
  const keyword = '充电 & 洗澡'
  const { screen, page } = app
  await app.open('/pagesLz/search/middle')
  await screen.getByRole('searchbox').fill(keyword)
  await screen.getByRole('button', { name: '搜索' }).click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/search/index')
  await screen.getByRole('tab', { name: '服务区' }).click()

  const rows = screen.locator('[data-code]')
  // With the list scrolled down to the eighth row, the seventh has a place on the screen that it
  // wouldn't have in a list that starts at the top again.
  await rows.nth(7).scrollIntoViewIfNeeded()
  const row = rows.nth(6)
  const before = await row.boundingBox()
  expect((await app.sandbox.requests(listPath)).at(-1)?.data).toMatchObject({ keyword })
  await row.click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')

  await page.goBack()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/search/index')
  // boundingBox gives a single reading, so it is polled until the list has been put back. Position
  // and size have to match exactly.
  await expect.poll(() => row.boundingBox()).toEqual(before)
  await page.reload()
  await expect(screen.getByRole('searchbox')).toHaveValue(keyword)
  await screen.getByRole('searchbox').fill('巴扎')
  await screen.getByRole('searchbox').press('Enter')
  await expect(screen.getByRole('article').first()).toContainText('巴扎小吃')
  // One step back has to be enough to reach the button with the first word, although another
  // search was made in between.
  await app.page.goBack()
  await screen.getByRole('button', { name: keyword }).click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/search/index')
  await expect(screen.getByRole('searchbox')).toHaveValue(keyword)
  await screen.getByRole('button', { name: '清空' }).click()
  await screen.getByRole('button', { name: '取消' }).click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/search/middle')
})

test('a member sees whether a list is loading, has failed or is empty', async ({ app }) => {
  const { screen } = app
  const rows = screen.locator('[data-code]')
  await app.sandbox.rule({ path: listPath, fail: { msg: '系统升级中' }, times: 1 })
  await app.open('/pagesLz/servicearea/collection')
  await expect(screen.getByText('系统升级中')).toBeVisible()

  await app.sandbox.rule({ path: listPath, delay: 800, times: 1 })
  await screen.getByRole('button', { name: '重新加载' }).click()
  await expect(screen.getByRole('status', { name: '加载中' })).toBeVisible()
  await expect(rows).toHaveCount(10)

  await app.sandbox.rule({ path: listPath, fail: true, times: 1 })
  await rows.last().scrollIntoViewIfNeeded()
  await expect(screen.getByRole('button', { name: '加载失败，点击重试' })).toBeVisible()
  // Scrolling away and back to the end has to ask for the failed part again, without a tap on the
  // button. The rule is used up by then, so 10 rows become 20.
  await rows.first().scrollIntoViewIfNeeded()
  await rows.last().scrollIntoViewIfNeeded()
  await expect(rows).toHaveCount(20)

  await screen.getByRole('searchbox').fill('没有这个地方')
  await screen.getByRole('searchbox').press('Enter')
  await expect(screen.getByText('空空如也～')).toBeVisible()
  await expect(rows).toHaveCount(0)
})

test('a list that takes too long can be loaded again', async ({ app }) => {
  const { screen } = app
  // The first request gets no answer rather than an error, so the button can only come from a time
  // limit of the page itself.
  await app.hold(listPath, 1)
  await app.open('/pagesLz/servicearea/collection')
  const again = screen.getByRole('button', { name: '重新加载' })
  await app.sitOut(again)
  await again.click()
  await expect(screen.locator('[data-code]').first()).toBeVisible()
  await expect(again).toBeHidden()
})

test('a search still shows its word and its results after a reload', async ({ app }) => {
  const { screen } = app
  await app.open('/pagesLz/servicearea/search')
  // The space at the end is deliberate: the field has to hold 三坪 without it after the reload.
  await screen.getByRole('searchbox').fill('三坪 ')
  await screen.getByRole('searchbox').press('Enter')
  await expect(screen.locator('[data-code]')).toHaveCount(2)
  await screen.getByRole('heading', { name: '三坪服务区' }).first().click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.page.goBack()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/search')
  await app.page.reload()
  await expect(screen.getByRole('searchbox')).toHaveValue('三坪')
  await expect(screen.locator('[data-code]')).toHaveCount(2)

  await screen.getByRole('button', { name: '清空' }).click()
  await screen.getByRole('button', { name: '三坪' }).click()
  await expect(screen.locator('[data-code]')).toHaveCount(2)
  await screen.getByRole('button', { name: '清空' }).click()
  await screen.getByRole('button', { name: '清空历史记录' }).click()
  // The emptied history must stay empty: the reload may neither bring it back from storage nor
  // record the word of the reloaded search once more.
  await app.page.reload()
  await screen.getByRole('button', { name: '清空' }).click()
  await expect(screen.getByText('历史记录')).toBeHidden()
  await screen.getByRole('button', { name: '取消' }).click()
  await expect(screen).toHaveAttribute('data-route', 'pages/home/index')
})

test('a list loads further parts until it fills the screen', async ({ app }) => {
  // A first part of 10 rows doesn't fill 2600 pixels, and nothing here scrolls. A list that loads
  // more only on a scroll event would stop at 10 rows.
  await app.page.setViewportSize({ width: 390, height: 2600 })
  await app.open('/pagesLz/servicearea/serviceareaList?type=3')
  await expect(app.screen.locator('[data-code]')).toHaveCount(20)
  await expect(app.screen.getByRole('heading', { name: '我要充电' })).toBeVisible()
  const nearest = app.screen.locator('[data-code]').first()
  await expect(nearest).toHaveText(/^\s*三坪服务区.*乌鲁木齐.*奎屯.*16.42km.*人流量较少.*免费Wi-Fi.*闲 7\/ 10/)
  for (const name of ['离我最近', '加油站', '淋浴间']) await expect(nearest.getByAltText(name)).toBeVisible()
  await app.screen.getByRole('button', { name: '搜索周边服务区' }).click()
  await app.screen.getByRole('searchbox').fill('三坪')
  await app.screen.getByRole('searchbox').press('Enter')
  await expect(nearest).toHaveText(/^\s*三坪服务区.*闲 7\/ 10/)
})

test('charging stations show before the position is known, and their distances once it is', async ({ app }) => {
  // The script has to be added before the page opens, as it runs ahead of the page's own code. It
  // keeps the callback until the test dispatches the found event, which gives a state without a
  // position for as long as needed. A call made after that event would wait for another one.
  await app.page.addInitScript(() => {
    navigator.geolocation.getCurrentPosition = found =>
      void addEventListener('found', () =>
        found({ coords: { latitude: 42.95, longitude: 89.18 } } as GeolocationPosition),
      )
  })
  await app.open('/pagesLz/servicearea/chargingList')
  const nearest = app.screen.getByRole('article').first()
  await expect(nearest).toContainText('距离未知')
  await expect(nearest.getByAltText('离我最近')).toBeHidden()
  await app.page.evaluate(() => dispatchEvent(new Event('found')))
  await expect(nearest).toContainText(/\dkm/)
  await expect(nearest.getByAltText('离我最近')).toBeVisible()
  await nearest.getByRole('heading').click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
})

test('a member who changes tabs doesn’t see late results of the former tab', async ({ app }) => {
  const { screen } = app
  await app.sandbox.rule({ path: storePath, delay: 1500, times: 1 })
  await app.openAs(member, `/pagesLz/search/index?keyword=${encodeURIComponent('馕')}`)
  // The slow request has to be on its way before the tab changes; otherwise there would be no late
  // answer to ignore.
  await expect.poll(async () => (await app.sandbox.requests(storePath)).length).toBe(1)
  await screen.getByRole('tab', { name: '商品' }).click()
  const found = screen.getByRole('article')
  await expect(found.first()).toHaveText(
    /^\s*(营业中|休息中)\s*丝路家宴\s*可点餐.*三坪服务区.*3.8.*月售472.*人均￥65.*距 16.42km.*馕包肉/,
  )
  await expect(found.filter({ hasNotText: '馕' })).toHaveCount(0)
  // allTextContents reads the list once without retrying. Comparing the texts from before and
  // after the late answers shows that none of them were replaced or added to.
  const names = await found.allTextContents()
  await app.answers()
  expect(await found.allTextContents()).toEqual(names)
  await found.first().getByRole('button').click()
  await expect(screen).toHaveAttribute('data-route', 'pagesShop/menu/index')
  await expect(screen).toContainText('丝路家宴')
})

test('the service page shows the service area that the member has chosen from the list', async ({ app }) => {
  const { screen } = app
  await app.open('/pagesLz/servicearea/index')
  await expect(screen).toContainText(
    new RegExp(
      [
        '三坪服务区.*乌鲁木齐到奎屯方向.*16.42km.*K3517.*加油站\\s*中石化\\s*加油站.*92#',
        '充电桩.*通衡.*00:00-24:00.*充电枪\\s*10个\\s*充电车位\\s*10个.*加气站\\s*有\\s*换电站\\s*有',
      ].join('.*'),
      's',
    ),
  )
  await screen.getByRole('button', { name: '导航前往' }).click()
  await expect(screen).toContainText(/位置.*三坪服务区.*K3517/)
  await app.page.goBack()
  await screen.getByRole('button', { name: '切换服务区' }).click()
  await screen.getByRole('searchbox').fill('火焰山')
  await screen.getByRole('searchbox').press('Enter')
  // In this list a tap chooses the area and leads back to the service page, while rows of the
  // lists above open the detail page.
  await screen.locator('[data-code]').filter({ hasText: '火焰山服务区' }).first().click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/index')
  await expect(screen.getByRole('article')).toContainText('火焰山服务区')
  await expect(screen.locator('section').filter({ hasText: '加油站' })).toContainText(/中石[油化].*92#/)
})

test('a driver opens the mini program for road rescue, or reads that it can’t be opened', async ({ app }) => {
  const { screen, page } = app
  // Only the first try fails, so the same steps lead to the error first and to the mini program
  // the second time.
  await app.sandbox.rule({ path: '/link/scheme', fail: true, times: 1 })
  await app.noteLinks()
  await app.open('/pagesLz/webview/clickRescue')
  await screen.getByRole('button', { name: '救援电话' }).click()
  await expect(page).toHaveTitle(/^tel:\d+$/)
  const ask = async () => {
    await screen.getByRole('button', { name: '一键救援' }).click()
    await page.getByRole('button', { name: '确定' }).click()
  }
  await ask()
  await expect(page.getByText('打开失败，请拨打救援电话')).toBeVisible()
  await ask()
  await expect(page.frameLocator('iframe').getByText('/pages/driverIndex/driverIndex', { exact: true })).toBeVisible()
  const [{ data }] = await app.sandbox.requests('/link/scheme')
  // Comparing all sorted names, not just the expected ones, makes any further field in the request
  // fail the test.
  expect(Object.keys(data).sort()).toEqual(['appid', 'path', 'version'])
})

test('the list of service areas in a popup loads each part once', async ({ app }) => {
  await app.openAs(member, '/pagesMember/customer/feedback')
  await app.screen.getByRole('button', { name: '服务区' }).click()
  const rows = app.page.getByRole('dialog').locator('[data-code]')
  await expect(rows.first()).toBeVisible()
  // The count is awaited before each scroll, because last() means the last row at that moment and
  // would otherwise still be the end of the former part.
  for (const count of [5, 10, 15]) {
    await expect(rows).toHaveCount(count)
    await rows.last().scrollIntoViewIfNeeded()
  }
  await expect(rows).toHaveCount(20)
  // An array asks for exactly as many rows as patterns, in this order: the open one first, then
  // the closed one.
  await expect(rows.filter({ hasText: '柴窝堡服务区' })).toHaveText([/^\s*营业中/, /^\s*已关闭/])
  // Four parts of 5 make the 20 rows. A part that was asked for twice, or a fifth one, would show
  // up in this list of pages.
  expect((await app.sandbox.requests(listPath)).map(({ data }) => Number(data.page))).toEqual([1, 2, 3, 4])
})
