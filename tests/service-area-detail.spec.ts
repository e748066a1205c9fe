/*
 * Drives the pages of a single service area in a browser, from its facilities to the rooms,
 * stores, map and notices behind them. The data comes from a sandbox back end; a rule set there
 * delays or fails one of its paths, and has to be in place before the tap or load that it should
 * affect. Sections are found by their heading, so a check stays within one facility. Previews,
 * action sheets and toasts are looked up on page, the content of the app's current page on screen.
 */
import { expect, test, type App } from './app'

const complete = 'G30-12B'
/** The two sides of one service area: the first has every facility, the other next to none. */
const [rich, poor] = ['G3012-37A', 'G3012-37B']
const detail = (code: string) => `/pagesLz/servicearea/detail?code=${code}`

/**
 * The heading locator starts from page because Playwright looks for it inside each section; one
 * built from screen would search for the screen within a section and never match. A section that
 * isn't there at all also satisfies toBeHidden.
 */
const block = ({ page, screen }: App, title: string) =>
  screen.locator('section', { has: page.getByRole('heading', { name: title, exact: true }) })

test('one side of a service area never shows the facilities of the other side', async ({ app, context }) => {
  const own = ['getServiceAreaDriversHomeInfo', 'getServiceAreaNurseryRoomInfo', 'getConnectorCount']
  const turn = () => app.screen.getByRole('button', { name: '切换到对向服务区' }).click()

  await context.setGeolocation({ latitude: 41.76, longitude: 84.88 })
  await app.open('/pagesLz/servicearea/serviceareaList')
  await app.screen.locator(`[data-code="${rich}"]`).click()
  await expect(app.screen.getByText('【库尔勒 - 阿克苏】')).toBeVisible()
  await expect(block(app, '司机之家')).toBeVisible()

  await turn()
  await expect(app.screen.getByText('【阿克苏 - 库尔勒】')).toBeVisible()
  // This section has to be visible before the loop, since on a page that is still empty the checks
  // for hidden sections would pass at once.
  await expect(block(app, '商业信息')).toBeVisible()
  for (const title of ['车用能源', '司机之家', '淋浴间', '母婴室']) await expect(block(app, title)).toBeHidden()

  // With a second's delay, answers for the first side can still be on their way when the next turn
  // brings up the other side. That is why only the direction is awaited between the two turns.
  for (const path of own) await app.sandbox.rule({ path, delay: 1000 })
  await turn()
  await expect(app.screen.getByText('【库尔勒 - 阿克苏】')).toBeVisible()
  await turn()
  await expect(app.screen.getByText('【阿克苏 - 库尔勒】')).toBeVisible()
  // toBeHidden succeeds as soon as a section is absent, so the late answers have to be in first,
  // or a section that they add would go unnoticed.
  await app.answers()
  await expect(block(app, '商业信息')).toBeVisible()
  for (const title of ['车用能源', '司机之家', '母婴室']) await expect(block(app, title)).toBeHidden()

  // The list opened the first side, so the other one can come back here only if the turn was kept
  // where a reload doesn't lose it.
  await app.page.reload()
  await expect(app.screen.getByText('【阿克苏 - 库尔勒】')).toBeVisible()
})

test('one side of a service area stays in view until the other side has loaded', async ({ app }) => {
  const path = 'getServiceAreaPartitionByCode'
  const turn = app.screen.getByRole('button', { name: '切换到对向服务区' })
  await app.open(detail(rich))
  await expect(block(app, '司机之家')).toBeVisible()

  await app.sandbox.rule({ path, fail: true, times: 1 })
  await turn.click()
  await expect(app.page.getByText('切换失败，请重试')).toBeVisible()
  await expect(block(app, '司机之家')).toBeVisible()

  await app.sandbox.rule({ path, delay: 800, times: 1 })
  await turn.click()
  // This check and the next have to succeed within the 800 ms delay, while the old side is still
  // shown. A locked button keeps a second tap from starting another turn.
  await expect(turn).toBeDisabled()
  await expect(block(app, '司机之家')).toBeVisible()
  await expect(app.screen.getByText('【阿克苏 - 库尔勒】')).toBeVisible()
  await expect(block(app, '司机之家')).toBeHidden()
})

test('a driver sees the current number of free charging piles when they come back to a page', async ({ app }) => {
  const { page, screen } = app
  const piles = screen.getByRole('article')
  await app.open(detail(complete))
  const brand = screen.getByRole('button', { name: /国网/ })
  await expect(brand).toContainText('空 4 / 8')
  await brand.click()
  await expect(piles.filter({ hasText: '空闲' })).toHaveCount(4)

  // The real answers are fetched and rewritten, so only these numbers differ. The 4 free piles go
  // from status 1 to 2 and join those already taken, which makes 8 with 占用, and idleNum becomes 0.
  // The \b leaves a status such as 10 alone.
  await page.route('**/getConnector{List,Count}', async route => {
    const response = await route.fetch()
    const taken = (await response.text())
      .replace(/"status":1\b/g, '"status":2')
      .replace(/"idleNum":\d+/g, '"idleNum":0')
    await route.fulfill({ response, body: taken })
  })
  await app.lookAway()
  await expect(piles.filter({ hasText: '占用' })).toHaveCount(8)
  await app.page.goBack()
  await expect(brand).toContainText('空 0 / 8')
  // Reached by this link and not by the 国网 button, the page lists 4 piles instead of 8, so the
  // brand chosen earlier must not carry over.
  await block(app, '车用能源').getByText('查看详情').click()
  await expect(piles).toHaveCount(4)
})

test('a traveller can enlarge pictures of a service area, call there and see it on the map', async ({ app }) => {
  await app.noteLinks()
  await app.open(detail(complete))
  // Playwright doesn't collapse white space for a regular expression, hence the s flag, which lets
  // .* run across line breaks. The parts are joined in the order of the screen, so a fact in the
  // wrong place fails too.
  await expect(app.screen.locator('header').filter({ hasText: '对向' })).toHaveText(
    new RegExp(
      [
        '三坪服务区.*奎屯.*乌鲁木齐.*G30连霍高速K3517.*℃.*热水免费.*免费Wi-Fi',
        '充电站.*加油站.*司机之家.*母婴室.*维修点.*淋浴间.*背靠天山',
        '营业中.*24小时营业.*距 16.43km.*乌鲁木齐市天山区',
      ].join('.*'),
      's',
    ),
  )
  await app.screen.getByAltText('图片1').click()
  await expect(app.page.locator('.van-image-preview')).toContainText('1 / 2')
  await app.page.locator('.van-image-preview').tap()

  await app.screen.getByRole('button', { name: '电话' }).first().click()
  // The second number is taken, so a page that calls the first one regardless would fail. Only
  // digits count for the link: 0991-0002875 would become tel:09910002875.
  const number = app.page.locator('.van-action-sheet__item').nth(1)
  const digits = (await number.textContent())!.replace(/\D/g, '')
  await number.click()
  await expect(app.page).toHaveTitle(`tel:${digits}`)

  const navigate = app.screen.getByRole('button', { name: '导航' })
  await expect(navigate, 'stands out').toHaveCSS('color', 'rgb(255, 255, 255)')
  await navigate.click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/location/open')
  await expect(app.screen.getByText('G30连霍高速K3517')).toBeVisible()
  await expect(app.screen.getByRole('region').getByRole('button', { name: '三坪服务区' })).toBeInViewport()
  // The map opens on the area, with the traveller's own position out of view. Without this check,
  // the one after the tap on 我的位置 would prove nothing.
  await expect(app.screen.locator('.map__self')).not.toBeInViewport()
  await app.screen.getByRole('button', { name: '我的位置' }).click()
  await expect(app.screen.locator('.map__self')).toBeInViewport()
  await app.screen.getByRole('button', { name: '导航' }).click()
  await app.page.getByText('高德地图').click()
  // The link for the map app lands in an iframe, where its text can be read. The number that
  // starts with 43 has to come before the one with 87, so swapped coordinates fail.
  await expect(app.page.frameLocator('iframe').locator('body')).toContainText(/amap:.*三坪服务区.*43\.\d+.*87\.\d+/s)
  await app.page.goBack()
  await expect(app.page.locator('iframe')).toHaveCount(0)
  await expect(app.screen).toHaveAttribute('data-route', 'pages/location/open')
})

test('a service area that failed to load can be loaded again', async ({ app }) => {
  await app.sandbox.rule({ path: 'getServiceAreaPartitionByCode', fail: true, times: 1 })
  await app.open(detail(poor))
  await app.screen.getByRole('button', { name: '重新加载' }).click()
  await expect(block(app, '商业信息')).toBeVisible()
})

test('a traveller reads that a service area doesn’t exist, and sees no button to load it again', async ({ app }) => {
  // Without times the rule stays for the whole test. The button's absence is checked after the
  // message, because a count of 0 also holds for a page that is still loading.
  await app.sandbox.rule({ path: 'getServiceAreaPartitionByCode', fail: { msg: '服务区不存在' } })
  await app.open(detail(poor))
  await expect(app.screen.getByText('服务区不存在')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '重新加载' })).toHaveCount(0)
})

test('a traveller reads what a service area offers, and more on the pages of its rooms', async ({ app }) => {
  // Each pattern serves twice: for the section of the room, and through its source as the end of
  // the longer pattern for the room's own page.
  const rooms = { 司机之家: /按摩椅/, 淋浴间: /数量\s*6.*毛巾杆/, 母婴室: /尿布台/ }
  await app.open(detail(complete))
  for (const [title, facts] of Object.entries({
    车用能源: /中石油\s*加油站.*92#\/95#\/-20#.*中石化\s*加氢站.*通衡.*1 \/ 4.*国网.*4 \/ 8/,
    限行信息: /08:00-20:00.*禁止5轴\(含\)以上货车通行、禁止危化品车辆通行/,
    停车场: /轿车车位\s*133.*客车车位\s*6.*货车车位\s*29/,
    商业信息: /便利店全天营业.*住宿服务数量 18/,
    淋浴间: /数量\s*6.*肥皂盒、毛巾杆、浴巾架/,
    维修站: /0991-0009871.*08:00 - 22:00.*补胎、更换机油/,
    卫生间: /男厕\s*14.*女厕\s*33/,
    医疗救援: /AED急救设备\s*有/,
    其他服务: /车辆加水.*房车营地/,
  }))
    await expect(block(app, title)).toHaveText(new RegExp(facts, 's'))
  await block(app, '维修站').getByRole('button', { name: '电话' }).click()
  await expect(app.page.locator('.van-action-sheet__item')).toHaveText(['0991-0009871', '0991-0002875'])
  await app.page.goBack()
  for (const [title, device] of Object.entries(rooms)) {
    await expect(block(app, title)).toContainText(device)
    await app.screen.getByRole('button', { name: `看${title}的图片` }).click()
    await app.page.locator('.van-image-preview').tap()
    await block(app, title).getByText('查看详情').click()
    await expect(app.screen.getByRole('heading', { name: title, exact: true })).toBeVisible()
    await expect(app.screen.getByAltText('图片1')).toHaveAttribute('src', /room/)
    await expect(app.screen).toContainText(new RegExp(`三坪服务区.*奎屯.*乌鲁木齐.*16.43km.*${device.source}`))
    await app.page.goBack()
  }
  await block(app, '母婴室').getByText('查看详情').click()
  await expect(app.screen).toContainText(/设施配置\s*母婴区\s*哺乳沙发\s*尿布台/)
  await app.screen.getByRole('button', { name: '导航' }).click()
  await expect(app.screen).toContainText(/^位置\s*三坪服务区/)
})

test('a tap on the name of a facility scrolls to the section about it', async ({ app }) => {
  await app.open(detail(complete))
  await expect(block(app, '司机之家')).toBeVisible()
  const names = app.screen.getByRole('heading', { name: '三坪服务区' })
  await expect(names).toHaveCount(1)
  const tab = app.screen.getByRole('tab', { selected: true })
  await expect(tab).toHaveText('服务设施')
  await expect(tab, 'looks chosen').toHaveCSS('font-weight', '600')
  const chips = app.screen.getByRole('navigation')
  await chips.getByRole('button', { name: '淋浴间' }).click()
  await expect(chips.locator('[aria-current=true]')).toHaveText('淋浴间')
  await expect(chips.getByText('淋浴间'), 'looks chosen').toHaveCSS('font-weight', '600')
  await expect(block(app, '淋浴间')).toBeInViewport()
  // The bar shows the name of the area once its heading is out of sight.
  await expect(names).toHaveCount(2)
  // A box is measured once, without waiting, and the page may still be scrolling, so the
  // comparison repeats until it holds. Being in the viewport isn't enough, since the bar could
  // cover the top of the section.
  await expect(async () => {
    const bar = (await chips.boundingBox())!
    expect((await block(app, '淋浴间').boundingBox())!.y).toBeGreaterThan(bar.y + bar.height)
  }).toPass()
  await app.screen.getByRole('button', { name: '回到顶部' }).click()
  await expect(app.screen.getByAltText('图片1')).toBeInViewport()
  // 停车场 moves the view first, so that the tab has to scroll to the stores by itself. A ratio of 1
  // asks for the whole first store, not just its edge.
  await chips.getByRole('button', { name: '停车场' }).click()
  await app.screen.getByRole('tab', { name: '推荐商家' }).click()
  await expect(app.screen.getByRole('article').first()).toBeInViewport({ ratio: 1 })
})

test('a traveller can scroll to the last store of a service area', async ({ app }) => {
  await app.open(detail(complete))
  await app.screen.getByRole('tab', { name: '推荐商家' }).click()
  const stores = app.screen.locator('article')
  await expect(stores.first()).toHaveText(
    /^\s*(营业中|休息中)\s*天山拌面馆\s*可点餐.*4.1.*月售665.*人均25元.*过油肉拌面\s*￥28.*碎肉拌面\s*￥24/,
  )
  await stores.last().scrollIntoViewIfNeeded()
  await expect(app.screen.getByText('已经到底了')).toBeVisible()
  await stores.filter({ hasText: '车友用品' }).getByRole('button').first().click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesShop/periphery/detail')
  await expect(app.screen).toContainText('车友用品')
})

test('a notice that was opened from the list is still there after a reload', async ({ app }) => {
  await app.open(`/pagesLz/info/index?code=${complete}`)
  await app.screen.getByText('三坪服务区加油站升级改造公告').click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/info/detail')
  // A reload drops whatever the list handed over in memory, so the page has to find the notice
  // again without it.
  await app.page.reload()
  await expect(app.screen.getByText(/^\d{4}-\d\d-\d\d 10:30$/)).toBeVisible()
  await expect(app.screen.getByText('尊敬的司乘朋友')).toBeVisible()
})
