/*
 * Drives the app in a browser and checks its maps: which pins and names they show, when they move
 * or stay still, and what a tap opens. Tests set up the sandbox, the browser's permissions or
 * stubs before they open a page, because the first load already depends on them. They then act
 * through accessible names and compare routes, texts or pixel positions. Helpers at the top find
 * pins and names, record where they are and drag the map, and the tests of the lorry drivers'
 * benefit share a path and a button of their own further down.
 */
import type { Locator } from '@playwright/test'
import { colleague, expect, member, test, type App } from './app'

/**
 * Serves as the path of a sandbox rule, as the end of a route pattern and as part of a full URL,
 * so it has to keep its leading slash.
 */
const areasPath = '/do/homePage/getServiceAreaBaseInfo'

/**
 * Finds buttons only inside the map's region, so buttons elsewhere with the same name don't count.
 * Where a test expects something of this locator without first() or a filter, it also demands that
 * there is exactly one pin.
 */
const pinsOf = ({ screen }: App) => screen.getByRole('region', { name: '地图' }).getByRole('button')
/** Places with their names. If there is no room for its name, a place is only a pin. */
const labelsOf = (app: App) => pinsOf(app).filter({ has: app.page.locator('strong') })

/** The position of each element, by its text. */
const placesOf = async (things: Locator) =>
  new Map(
    await things.evaluateAll(all =>
      all.map(element => {
        // These are pixels relative to the viewport, so a label's numbers change when the map
        // under it is dragged.
        const { x, y, right, bottom } = element.getBoundingClientRect()
        // The text is the key of the map, so two elements with the same text leave only one entry,
        // that of the later one.
        return [element.textContent, { x, y, right, bottom }] as const
      }),
    ),
  )

/**
 * Takes distances, not a target: the press is at (150, 420), so drag(app, -60, 90) lets go at (90,
 * 510). The fixed starting point has to lie on the map, clear of sheets and buttons.
 */
async function drag({ page }: App, x: number, y: number) {
  await page.mouse.move(150, 420)
  await page.mouse.down()
  // Eight smaller moves reach the map as a drag in progress, where a single move would be one
  // jump.
  await page.mouse.move(150 + x, 420 + y, { steps: 8 })
  // Holds the map still before it is let go, so that it doesn't glide on.
  await page.waitForTimeout(200)
  await page.mouse.up()
}

test('the names of nearby service areas show on the map without overlapping', async ({ app }) => {
  await app.open('/pages/map/appMap')
  const labels = labelsOf(app)
  // On a map of the whole province, only a few names have room.
  await expect.poll(() => labels.count()).toBeGreaterThan(5)
  // The pattern is anchored, so an image counts only if its whole alternative text is one of these
  // four.
  const signs = labels.filter({ hasText: '盐湖服务区' }).getByAltText(/^(充电站|加油站|母婴室|维修点)$/)
  await expect(signs).toHaveCount(4)

  const before = await placesOf(labels)
  const controls = await placesOf(app.screen.getByRole('button', { name: /^(充电|服务区列表)$/ }))
  // Without this check, a button that is gone or renamed would drop out of the comparison below
  // unnoticed.
  expect(controls.size).toBe(2)
  // Two boxes are apart if one ends before the other begins, across or down. A label from x 10 to
  // 90 and another from 90 to 150 pass, as touching edges are allowed. A label is not compared
  // with itself, which its name tells.
  for (const [name, label] of before)
    for (const [other, { x, y, right, bottom }] of [...before, ...controls])
      if (other !== name)
        expect(label.right <= x || right <= label.x || label.bottom <= y || bottom <= label.y, `${name} ${other}`).toBe(
          true,
        )

  await drag(app, -60, 90)
  const after = await placesOf(labels)
  const stayed = [...after].filter(([name]) => before.has(name))
  // Makes sure that the loop below has labels to check, as it would pass with none.
  expect(stayed.length).toBeGreaterThan(4)
  for (const [name, { x, y }] of stayed) {
    // With 0 digits, toBeCloseTo accepts a difference below half a pixel, so a label has to move
    // as far as the pointer did, apart from rounding.
    expect(x - before.get(name)!.x).toBeCloseTo(-60, 0)
    expect(y - before.get(name)!.y).toBeCloseTo(90, 0)
  }
  // Tests a label's top left corner against an area well inside the screen, as names near the edge
  // may come and go.
  const isInView = (x: number, y: number) => x > 20 && x < 200 && y > 80 && y < 600
  // A label that was at (100, 200) should now be at (40, 290), which is in view, so it must still
  // be there. One from (70, 200) would be at x 10 and is left out.
  for (const [name, { x, y }] of before) if (isInView(x - 60, y + 90)) expect(after.has(name), name).toBe(true)

  // Takes a label inside that area so that the tap can reach it. If there were none, the
  // destructuring would throw and the test would fail here.
  const [name = ''] = [...after].find(([, { x, y }]) => isInView(x, y))!
  await labels.filter({ hasText: name }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await expect(app.screen.getByText(name).first()).toBeVisible()
  await app.page.goBack()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/map/appMap')
  // Both the names and their exact positions have to match, so the dragged map must come back as
  // it was left, neither centred again nor with other names chosen.
  expect(await placesOf(labels)).toEqual(after)
})

test('a visitor sees the map of the whole province, and of their surroundings once the app may know their position', async ({
  app,
}) => {
  await app.page.context().clearPermissions()
  // Only the first request fails, so the tap on the reload button gets a real answer.
  await app.sandbox.rule({ path: areasPath, fail: { msg: '系统升级中' }, times: 1 })
  await app.open('/pages/map/appMap')
  await expect(app.screen.getByText('系统升级中')).toBeVisible()
  await app.screen.getByRole('button', { name: '重新加载' }).click()
  // These two service areas are in view together only while the map shows a wide area. The end of
  // the test uses the same pair to tell that the map has moved closer: the first stays in view and
  // the second doesn't.
  await expect(labelsOf(app).filter({ hasText: '三坪服务区' })).toBeInViewport()
  await expect(labelsOf(app).filter({ hasText: '西克尔服务区' })).toBeInViewport()
  await app.screen.getByRole('button', { name: '桑珠服务区' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await expect(app.screen.getByText('桑珠服务区').first()).toBeVisible()

  await app.page.goBack()
  // The page is not opened anew after this, so the tap on the button has to make the app look for
  // the position again.
  await app.page.context().grantPermissions(['geolocation'])
  await app.screen.getByRole('button', { name: '我的位置' }).click()
  await expect(labelsOf(app).filter({ hasText: '三坪服务区' })).toBeInViewport()
  await expect(labelsOf(app).filter({ hasText: '西克尔服务区' })).not.toBeInViewport()
})

test('a visitor who has moved the map away can take it back to their own position', async ({ app }) => {
  await app.open('/pages/map/appMap')
  // Within this test, this name is the dot of the visitor's position and hides the imported
  // `member`.
  const member = app.screen.locator('.map__self')
  await expect(member).toBeInViewport()
  // One drag starts at y 420 and ends at 720, and has little room to go further. Three of them
  // move the map by 900 pixels.
  for (let step = 0; step < 3; step++) await drag(app, 0, 300)
  await expect(member).not.toBeInViewport()
  await app.screen.getByRole('button', { name: '我的位置' }).click()
  await expect(member).toBeInViewport()
})

test('when a visitor moves, only the dot of their position moves on the map', async ({ app }) => {
  await app.open('/pages/map/appMap')
  const dot = app.screen.locator('.map__self')
  await expect(dot).toBeInViewport()
  await app.answers()
  const [labels, start] = [await placesOf(labelsOf(app)), await dot.boundingBox()]
  const requests: string[] = []
  // Added after the page has loaded, so the list holds only POST requests that are sent from here
  // on.
  app.page.on('request', request => request.method() === 'POST' && requests.push(request.url()))
  await app.page.context().setGeolocation({ latitude: 43.5, longitude: 87.9 })
  // Waits until the dot has moved. Otherwise the checks below could pass simply because the app
  // hadn't reacted to the new position yet.
  await expect.poll(() => dot.boundingBox()).not.toEqual(start)
  await app.answers()
  expect(await placesOf(labelsOf(app))).toEqual(labels)
  expect(requests).toEqual([])
})

test('if the map’s first answer is empty, service areas show once the visitor chooses another filter', async ({
  app,
}) => {
  // The answer is a success without data, not an error, and it is given once. The request for the
  // chosen filter then goes through to the sandbox.
  await app.page.route(`**${areasPath}`, route => route.fulfill({ json: { success: true, data: null } }), { times: 1 })
  await app.open('/pages/map/appMap')
  await expect(app.screen.getByText('暂无数据~')).toBeVisible()
  const charging = app.screen.getByRole('button', { name: '充电', exact: true })
  await charging.click()
  await expect(charging).toHaveAttribute('aria-pressed', 'true')
  await expect(labelsOf(app).first()).toHaveText(/三坪服务区\s*闲 7 \/ 10/)
  await labelsOf(app).first().click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.page.goBack()
  // The chosen filter has to outlast the visit to the detail page.
  await expect(charging).toHaveAttribute('aria-pressed', 'true')
})

test('the map and the food cart load without a position while the phone still looks for it', async ({ app }) => {
  // The stub never calls back, neither with a position nor with an error, like a phone that is
  // still searching. Init scripts run before the page's own, so it must be added before the page
  // is opened.
  await app.page.addInitScript(() => (navigator.geolocation.getCurrentPosition = () => {}))
  await app.openAs(member, '/pages/map/appMap')
  for (const path of [areasPath, 'getShopCartPage']) {
    // Gives one boolean for each request, so [false] demands exactly one request and no
    // coordinates in it. A second request would make it [false, false].
    const named = async () => (await app.sandbox.requests(path)).map(({ data }) => 'lat' in data || 'lng' in data)
    await expect.poll(named).toEqual([false])
  }
})

for (const touched of [false, true])
  test(`a position that is found late ${touched ? 'doesn’t move a map that the visitor has moved' : 'moves the map to the visitor'}`, async ({
    app,
  }) => {
    await app.page.addInitScript(() => {
      // Keeps the callback waiting until the window gets a `found` event, so the test decides when
      // the position arrives. Each call adds a listener, and one event answers the calls made so
      // far.
      navigator.geolocation.getCurrentPosition = found =>
        void addEventListener('found', () =>
          found({ coords: { latitude: 42.95, longitude: 89.18 } } as GeolocationPosition),
        )
    })
    await app.open('/pages/map/appMap')
    const label = labelsOf(app).filter({ hasText: '依格孜牙服务区' })
    await expect(label).toBeInViewport()
    if (touched) await drag(app, 20, 20)
    const before = await label.boundingBox()
    await app.page.evaluate(() => dispatchEvent(new Event('found')))
    if (touched) {
      // There is nothing to poll for when nothing should happen, so a plain wait gives an unwanted
      // move the time to show.
      await app.page.waitForTimeout(800)
      expect(await label.boundingBox()).toEqual(before)
    } else {
      await expect(label).not.toBeInViewport()
      // The name of the nearest service area shows there.
      await expect(labelsOf(app).filter({ hasText: '火焰山服务区' })).toBeInViewport()
    }
  })

test('the map shows only service areas with the chosen facility, or stores of the chosen brand', async ({ app }) => {
  const { screen } = app
  const labels = labelsOf(app)
  await app.openAs(member, '/pagesLz/service/convenience')
  await expect(screen.getByRole('listitem')).toHaveText([
    /司机之家\s*认证服务与暖心权益/,
    /沐浴点\s*附近服务区沐浴设施/,
    /母婴室\s*母婴友好服务点位/,
    /高速充电\s*沿途充电站快捷查找/,
    /路线规划\s*查询沿途美食与服务区/,
  ])
  await screen.getByRole('button', { name: /母婴室/ }).click()
  await expect(screen.getByRole('button', { name: '母婴室', exact: true })).toHaveAttribute('aria-pressed', 'true')
  await app.open('/pagesLz/service/convenience')
  await screen.getByRole('button', { name: /沐浴点/ }).click()
  // The entry and the filter it sets have different names: 沐浴点 on the page before leads to 淋浴间 on
  // the map.
  await expect(screen.getByRole('button', { name: '淋浴间', exact: true })).toHaveAttribute('aria-pressed', 'true')
  await expect(labels.first()).toBeVisible()
  for (const [facility, type] of [
    ['淋浴间', 8],
    ['母婴室', 5],
    ['司机之家', 4],
  ] as const) {
    const choice = screen.getByRole('button', { name: facility, exact: true })
    await choice.click()
    await expect(choice, 'looks chosen').toHaveCSS('font-weight', '600')
    // Asks the sandbox directly for the same type, so the expected names come from its data and
    // not from a list that would have to be kept here.
    const answer = await app.page.request.post(`${app.sandbox.url}/api/kvh5${areasPath}`, { data: { type } })
    const { data } = (await answer.json()) as { data: { serviceAreaPartitionName: string }[] }
    const having = new Set(data.map(area => area.serviceAreaPartitionName))
    // Just after the tap, labels of the previous choice may still be there, so the check is
    // repeated until no name is foreign. Asking for more than two names keeps an empty map from
    // passing.
    await expect(async () => {
      const names = await labels.locator('strong').allTextContents()
      expect(names.length).toBeGreaterThan(2)
      expect(names.filter(name => !having.has(name))).toEqual([])
    }).toPass()
  }

  // A phone on its side has no room for all brands at once.
  await app.page.setViewportSize({ width: 844, height: 390 })
  await screen.getByRole('button', { name: '品牌', exact: true }).click()
  await app.page.setViewportSize({ width: 390, height: 844 })
  // Pins of this brand are buttons with the same name, so aria-pressed picks out the one that is a
  // filter.
  const brand = screen.getByRole('button', { name: '馕坑烤肉' }).and(app.page.locator('[aria-pressed]'))
  await brand.click()
  await expect(brand).toHaveAttribute('aria-pressed', 'true')
  await expect(labels.first()).toHaveText('馕坑烤肉')
  await labels.first().click()
  await expect(screen).toHaveAttribute('data-route', 'pagesShop/menu/index')
  await expect(screen).toContainText('馕坑烤肉')
  await app.page.goBack()
  await screen.getByRole('button', { name: '雪莲酸奶' }).click()
  await expect(screen.getByText('暂无数据~')).toBeVisible()
  // The labels of the brand chosen before have to go, not only be joined by the message.
  await expect(labels).toHaveCount(0)
})

test('a search for a town finds service areas, which open with a tap on the map', async ({ app }) => {
  const { screen } = app
  await app.open(`/pagesExtras/map/searchresultApp?keyword=${encodeURIComponent('喀什')}`)
  await expect(screen.getByRole('tab', { name: '服务区' })).toHaveAttribute('aria-selected', 'true')
  const area = screen.getByRole('article').first()
  await expect(area).toHaveText(/一间房服务区.*喀什.*阿克苏.*804.72km.*闲 7\/ 10/)
  await area.getByRole('heading').click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.page.goBack()
  await screen.getByRole('tab', { name: '店铺' }).click()
  await expect(screen.getByText('暂无数据~')).toBeVisible()
  // The tab for shops is empty, yet the map still has pins, and the last of them opens a service
  // area.
  await pinsOf(app).last().click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
})

test('after the visitor was in another app, a search reloads service areas only when their tab is opened', async ({
  app,
}) => {
  const { screen, sandbox } = app
  const asked = () => sandbox.requests('getServiceAreaPartitionPageApi')
  const choose = (name: string) => screen.getByRole('tab', { name }).click()
  await app.open(`/pagesExtras/map/searchresultApp?keyword=${encodeURIComponent('喀什')}`)
  await choose('店铺')
  await app.answers()
  // Counts the requests so far, so that the checks below see only what is added after the
  // visitor's return.
  const { length } = await asked()
  await app.lookAway()
  await app.answers()
  expect(await asked()).toHaveLength(length)
  // The first visit to the service areas' tab reloads them and the second must not, which gives
  // length + 1 and not length + 2.
  for (const name of ['服务区', '店铺', '服务区']) {
    await choose(name)
    await app.answers()
  }
  expect(await asked()).toHaveLength(length + 1)
})

test('a visitor who allows their position in the settings reads so, even if the browser can’t tell', async ({
  app,
}) => {
  const phone = app.page.context()
  await phone.clearPermissions()
  // Makes the query for a permission fail, so the app can't learn the state from it. The script
  // runs in frames too, and the check for the top window limits the stored value to the outermost
  // page.
  await app.page.addInitScript(() => {
    Permissions.prototype.query = () => Promise.reject(new TypeError())
    // As after an earlier visit, when the position was allowed.
    if (self === top) localStorage.setItem('locationAllowed', 'true')
  })
  await app.open(`/pagesExtras/map/searchresultApp?keyword=${encodeURIComponent('喀什')}`)
  await app.page.getByRole('button', { name: '打开设置' }).click()
  await phone.grantPermissions(['geolocation'])
  await app.outside('成功')
  await expect(app.page.getByText('位置授权成功')).toBeVisible()
})

test('the map moves to the first service area that a search has found', async ({ app }) => {
  const { screen } = app
  const pins = pinsOf(app)
  await app.open('/pages/map/appMap')
  await screen.getByRole('button', { name: '请输入关键词' }).click()
  // Unless it is encoded on its way into the route, the & would end the keyword there.
  await screen.getByRole('searchbox').fill('充电 & 洗澡')
  await screen.getByRole('button', { name: '搜索' }).click()
  await expect(screen).toHaveAttribute('data-route', 'pagesExtras/map/searchresultApp')
  await screen.getByRole('tab', { name: '服务区' }).click()
  const rows = screen.getByRole('article')
  await expect(rows).toHaveCount(20)
  const first = pins.first()
  await expect(first).toBeInViewport()

  // Moves the map from the place the app chose, so that a jump back would show when more rows
  // load.
  await drag(app, 40, 30)
  const before = await first.boundingBox()
  // The wheel acts on what is under the pointer, which has to be the list and not the map.
  await app.page.mouse.move(200, 700)
  // Scrolls again on each try, as a single scroll may come before the list can grow.
  await expect(async () => {
    await app.page.mouse.wheel(0, 5000)
    expect(await rows.count()).toBeGreaterThan(20)
  }).toPass()
  expect(await first.boundingBox()).toEqual(before)

  await first.click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
})

// The route here is the one a pin opens. A tap on the heading in the list leads to the menu for
// both tabs, as the test checks first.
for (const [tab, route] of [
  ['店铺', 'pagesShop/periphery/detail'],
  ['美食', 'pagesShop/menu/index'],
] as const)
  test(`a tap on the pin of a shop or restaurant opens its page: ${route}`, async ({ app }) => {
    await app.openAs(member, `/pagesExtras/map/searchresultApp?keyword=${encodeURIComponent('馕坑')}`)
    await app.screen.getByRole('tab', { name: tab }).click()
    await expect(app.screen.getByRole('tab', { name: tab })).toHaveAttribute('aria-selected', 'true')
    const shop = app.screen.getByRole('article').first()
    await expect(shop).toContainText(/16.42km.*三坪服务区.*可点餐/)
    await shop.getByRole('heading').click()
    await expect(app.screen).toHaveAttribute('data-route', 'pagesShop/menu/index')
    await app.page.goBack()
    await pinsOf(app).first().click()
    await expect(app.screen).toHaveAttribute('data-route', route)
  })

test('another service area can be chosen while the nearest one is still loading', async ({ app }) => {
  const { screen } = app
  await app.sandbox.rule({ path: '/getServiceAreaPartitionPageApi', delay: 20_000, times: 1 })
  await app.open('/pagesLz/servicearea/mapApp?type=3')
  await expect(screen.getByText('加载中...')).toBeVisible()
  // The rule delays one request only. The test waits until the request for the nearest service
  // area has used it up, or the search below could be the one that hangs.
  await expect.poll(() => app.sandbox.requests('/getServiceAreaPartitionPageApi')).toHaveLength(1)
  const sheet = app.page.getByRole('dialog', { name: '选择服务区' })
  await screen.getByRole('button', { name: '搜索周边服务区' }).click()
  await sheet.getByRole('button', { name: '关闭' }).click()
  await screen.getByRole('button', { name: '搜索周边服务区' }).click()
  await sheet.getByRole('searchbox').fill('火焰山')
  await sheet.getByRole('searchbox').press('Enter')
  await expect(sheet.getByRole('article').first()).toHaveText(/^\s*营业中\s*火焰山服务区/)
  await sheet.getByRole('heading', { name: '火焰山服务区' }).first().click()
  await expect(screen.getByRole('article')).toContainText('火焰山服务区')
  await expect(pinsOf(app)).toBeInViewport()
  await expect(screen.getByText('加载中...')).toBeHidden()
  await screen.getByRole('button', { name: '我的位置' }).click()
  await expect(screen.locator('.map__self')).toBeInViewport()
  await screen.getByRole('article').getByRole('heading').click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/chargingStationDetail')
})

test('the map for charging shows the service area that the visitor chooses, with its free piles', async ({ app }) => {
  const { page, screen } = app
  await app.open('/pagesLz/servicearea/mapApp?type=3')
  await expect(screen.getByRole('heading', { name: '我要充电' })).toBeVisible()
  const card = screen.getByRole('article')
  await expect(card).toHaveText(/三坪服务区.*乌鲁木齐.*奎屯.*16.42km.*闲 3\/ 6.*闲 4\/ 4/)
  // The second tap lands beside the sheet that the first tap has opened.
  await screen.getByRole('button', { name: '搜索周边服务区' }).dblclick()
  const other = screen.locator('.van-popup [data-code]').nth(2)
  // Read from the page, so the test doesn't depend on which service area comes third.
  const name = await other.getByRole('heading').textContent()
  await expect(screen.locator('.van-popup [data-code]').filter({ hasNotText: '闲' })).toHaveCount(0)
  await other.getByRole('heading').click()
  await expect(card).toHaveCount(1)
  await expect(card.getByRole('heading')).toHaveText(name!)
  await expect(pinsOf(app)).toBeInViewport()

  const piles = (free: RegExp) => card.getByRole('button', { name: free })
  await expect(piles(/闲 [1-9]/).first()).toBeVisible()
  await page.route('**/getConnectorCount', async route => {
    const response = await route.fetch()
    // There is one group, so `$10` means group 1 followed by a 0: "idleNum":12 becomes
    // "idleNum":0. The rest of the real answer is kept.
    await route.fulfill({ response, body: (await response.text()).replace(/("idleNum":)\d+/g, '$10') })
  })
  // The changed answer shows only if the app asks again when the visitor comes back, so the route
  // has to be in place before this.
  await app.lookAway()
  await expect(piles(/闲 [1-9]/)).toHaveCount(0)
  await piles(/闲 0/).first().click()
  await expect(screen).toHaveAttribute('data-route', 'pagesLz/servicearea/chargingStationDetail')
  // Looks only for the part before a 【, as in A【B】, which gives A. A name without one is used
  // whole.
  await expect(screen.getByText(name!.split('【')[0]!)).toBeVisible()
})

const driversPath = '/pagesLz/servicearea/driversHomeCertification'
const certify = ({ screen }: App) => screen.getByRole('button', { name: '货车司机认证' })

test('a certified lorry driver reads that their benefit is claimed, even if the answer is an error', async ({
  app,
}) => {
  const { screen, page } = app
  await app.sandbox.rule({ path: '/addBenefitsRecord', status: 502 })
  await app.openAs(colleague, driversPath)
  for (const [name, text] of [
    [/使用规则/, /权益详情.*认证货车司机每人可领取一次/],
    [/淋浴券/, /服务区合作门店清单.*盐湖服务区\s*天山拌面馆、驿站快餐/],
  ] as const) {
    await screen.getByRole('button', { name }).click()
    // Matches only the dialog that is visible when it is used, so the same lines work for both
    // popups. The wait until it is hidden keeps two from matching in the next round.
    const popup = page.getByRole('dialog').filter({ visible: true })
    await expect(popup).toContainText(text)
    await popup.getByRole('button', { name: '关闭' }).click()
    await expect(popup).toBeHidden()
  }

  await screen.getByRole('button', { name: '一键领取' }).click()
  await expect(page.getByText('领取成功')).toBeVisible()
  await expect(screen.getByRole('button', { name: '已领取' })).toBeDisabled()
})

test('a lorry driver whose benefit is refused reads why', async ({ app }) => {
  // This answer carries a message, which the visitor must read, while the bare 502 in the test
  // before counts as claimed.
  await app.sandbox.rule({ path: '/addBenefitsRecord', fail: { msg: '权益已领完' } })
  await app.openAs(colleague, driversPath)
  await app.screen.getByRole('button', { name: '一键领取' }).click()
  await expect(app.page.getByText('权益已领完')).toBeVisible()
})

test('a lorry driver calls the nearest drivers’ home, and opens another one on the map', async ({ app }) => {
  await app.open(driversPath)
  await expect(app.screen).toContainText(
    new RegExp(
      [
        '离我最近\\s*查看全部\\s*三坪服务区.*乌鲁木齐.*奎屯.*距16.42km\\s*打电话\\s*到这里\\s*猛进服务区.*柴窝堡服务区',
        '专属权益.*洗一次热水澡\\s*免费淋浴.*吃一顿暖心餐.*睡一个安稳觉.*享一路好服务\\s*便民服务',
      ].join('.*'),
      's',
    ),
  )
  await app.screen.getByRole('button', { name: '打电话' }).first().click()
  await expect(app.page.locator('.van-action-sheet__item').first()).toHaveText(/^0991-/)
  // The next steps need the same page, so going back has to close the sheet of phone numbers and
  // not leave the page.
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '放大地图' }).click()
  await app.screen.getByRole('button', { name: '缩小地图' }).click()
  await pinsOf(app).filter({ hasText: '猛进服务区' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await expect(app.screen).toContainText('猛进服务区')
})

test('a visitor who allows their position only later sees it on a map', async ({ app }) => {
  await app.page.context().clearPermissions()
  await app.open('/pagesLz/servicearea/map?url=person')
  await expect(app.screen.getByText('暂未获取到您的位置')).toBeVisible()
  await app.page.context().grantPermissions(['geolocation'])
  await app.screen.getByRole('button', { name: '重新定位' }).click()
  // Nothing narrows the pins here, so the visitor's position has to be the only one.
  await expect(pinsOf(app)).toBeInViewport()
  await expect(pinsOf(app)).toHaveAccessibleName('我的位置')
})

test('a lorry driver can try again if the app couldn’t find out whether they are certified', async ({ app }) => {
  // Only the first request fails, so the tap on the retry button can find out that this driver is
  // certified.
  await app.sandbox.rule({ path: '/getMemberVerified', fail: true, times: 1 })
  await app.openAs(colleague, driversPath)
  await app.screen.getByRole('button', { name: '加载失败，点击重试' }).click()
  await expect(app.screen.getByRole('button', { name: '一键领取' })).toBeVisible()
  await expect(certify(app)).toBeHidden()
})

/**
 * Without a phone number, the page is opened by a visitor who isn't signed in. An empty `opens`
 * means that the button leads nowhere.
 */
const lacking: [who: string, step: string, opens: string, phone?: string][] = [
  ['a visitor', '请先登录获取权益', '手机号'],
  ['a member who isn’t certified', '认证获取权益', '行驶证', member],
  ['a driver who comes too early', '未到可领取时间', '', colleague],
]
for (const [who, step, opens, phone] of lacking)
  test(`${who} reads why they can’t claim the lorry drivers’ benefit yet`, async ({ app }) => {
    await app.sandbox.do('closeClaims')
    await (phone ? app.openAs(phone, driversPath) : app.open(driversPath))
    const button = app.screen.getByRole('button', { name: step })
    await expect(button).toBeVisible()
    // Only the member who still lacks the certificate is offered it. For a visitor, `phone` is
    // undefined, so the count is 0.
    await expect(certify(app)).toHaveCount(phone === member ? 1 : 0)
    // Ends the test here for a step that can't be taken, as a click on a disabled button would
    // wait until the time runs out.
    if (!opens) return expect(button).toBeDisabled()
    await button.click()
    await expect(app.page.getByText(opens).first()).toBeInViewport()
  })
