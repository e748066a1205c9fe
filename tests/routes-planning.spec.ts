/*
 * Drives the route planner in a browser: fills in a start and a destination, plans the route and
 * checks the service areas that the app reports for it. The result has two views, a summary with
 * the number of areas and a list with one article for each, and the tests move between them with
 * openList and the back key. A place counts only once it is chosen from the suggestions. A start
 * that is left alone means the member's own position, which the tests move with setGeolocation.
 * Locators are looked up afresh at each use, so one made early still works after a reload or on
 * the next page.
 */
import { expect, test, type App } from './app'

const form = '/pagesLz/map/appMap?type=mapNavigation'

/**
 * A name given as a string also matches longer names that contain it, so several suggestions can
 * fit and the first one is taken.
 */
const tip = (app: App, name: string) => app.screen.getByRole('listitem').getByRole('button', { name }).first()
/**
 * Typing a name isn't enough, because planning asks for a place again until a suggestion is
 * clicked. The labels are matched exactly, since 交换起点和终点 contains both of them.
 */
async function choose(app: App, side: '起点' | '终点', name: string) {
  await app.screen.getByLabel(side, { exact: true }).fill(name)
  await tip(app, name).click()
}
/**
 * Without the exact match, other buttons with 路线 in their names would fit too, and a click fails
 * when its locator finds more than one element.
 */
const go = (app: App) => app.screen.getByRole('button', { name: '路线', exact: true })
async function openList(app: App) {
  await app.screen.getByRole('button', { name: '更多', exact: true }).click()
}
/**
 * The digits matter: while the areas are still loading, the page reads 途径-个服务区, which doesn't
 * match. A visible summary therefore means that the number is known.
 */
const ROUTE = /途径\d+个服务区/
const summary = (app: App) => app.screen.getByText(ROUTE)
/**
 * Takes in all buttons on the map, so a test that needs one kind of pin has to narrow this down.
 */
const pins = (app: App) => app.screen.getByRole('region', { name: '地图' }).getByRole('button')

test('a traveller sees the service areas along a route, and different ones on the way back', async ({ app }) => {
  await app.open(form)
  await choose(app, '起点', '乌鲁木齐')
  await app.screen.getByRole('button', { name: '交换起点和终点' }).click()
  // The destination was still empty, and the swap carries that over to the start as an empty
  // field, not as the member's own position.
  await expect(app.screen.getByLabel('起点', { exact: true })).toHaveValue('')
  await expect(app.screen.getByLabel('终点', { exact: true })).toHaveValue('乌鲁木齐')
  // The swap has emptied the start, so it is chosen again. The next choice replaces 乌鲁木齐 as the
  // destination.
  await choose(app, '起点', '乌鲁木齐')
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toContainText('途径9个服务区，9个可加油，3个可充电')
  await expect(app.screen.locator('.map__way--chosen')).toHaveCount(1)
  await expect(app.screen.locator('header').last()).toHaveText(/乌鲁木齐.*哈密/)
  await expect(app.screen.getByRole('tab', { selected: true })).toContainText('大众常选')
  // An array checks the number and the order of the tabs as well as their texts. The first and the
  // third have the same time and length here, so only their labels tell them apart.
  await expect(app.screen.getByRole('tab')).toHaveText([
    /5小时28分钟.*525.59公里.*大众常选/,
    /9小时30分钟.*494.05公里.*最短距离/,
    /5小时28分钟.*525.59公里.*高速优先/,
  ])
  await app.screen.getByRole('button', { name: '收起' }).click()
  await expect(summary(app)).toBeHidden()
  await app.screen.getByRole('button', { name: '展开' }).click()
  const areas = app.screen.getByRole('article')
  await areas.getByRole('button', { name: '柴窝堡服务区' }).click()
  await expect(app.screen).toContainText(/柴窝堡服务区.*已关闭.*休息中/)
  await app.page.goBack()
  await openList(app)
  await expect(areas).toHaveCount(9)
  await expect(app.screen).toContainText(/途径服务区\s*9\s*加油站\s*9\s*充电站\s*3/)
  // With a pattern, line breaks in the card's text are kept, and the s flag lets the dots run
  // across them.
  await expect(areas.first()).toHaveText(/柴窝堡服务区.*24.11km.*乌鲁木齐到吐鲁番方向.*闲 6.*\/ 14/s)
  // The codes are kept for the way back, where the list is also nine long and the count alone
  // couldn't show a difference.
  const there = await areas.evaluateAll(all => all.map(area => (area as HTMLElement).dataset.code))
  await app.page.goBack()

  await app.screen.getByRole('button', { name: '充电', exact: true }).click()
  // This waits until the filter has changed the count, so that the next step doesn't start from
  // the unfiltered summary.
  await expect(summary(app)).not.toContainText('途径9个')
  await app.screen.getByRole('tab', { name: '最短距离' }).click()
  await expect(app.screen.getByRole('tab', { selected: true })).toContainText('494.05公里')
  // Zero is a real result: the summary still matches ROUTE, unlike the dash that is shown during
  // loading.
  await expect(summary(app)).toContainText('途径0个服务区')

  // Back on the form, both places are still filled in, so one swap is enough to plan from 哈密 to
  // 乌鲁木齐.
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '交换起点和终点' }).click()
  await go(app).click()
  await expect(summary(app)).toBeVisible()
  await openList(app)
  await expect(areas).toHaveCount(9)
  const back = await areas.evaluateAll(all => all.map(area => (area as HTMLElement).dataset.code))
  // Keeps the codes that occur in both directions. An empty list means that the two ways share no
  // service area.
  expect(back.filter(code => there.includes(code))).toEqual([])

  // The heading can go on after 【 with more than the name. Only the part before it is looked for
  // on the index page below.
  const [name = ''] = (await areas.first().getByRole('heading').innerText()).split('【')
  await areas.first().click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.open('/pagesLz/servicearea/index')
  await expect(app.screen.getByRole('heading', { name, exact: true })).toBeVisible()
})

test('distances along a route are measured from its start, also after a reload', async ({ app }) => {
  await app.open(form)
  // The start must be somewhere other than the member's position, or both ways of measuring would
  // give the same distance.
  await choose(app, '起点', '吐鲁番')
  await choose(app, '终点', '哈密')
  await go(app).click()
  await openList(app)
  const first = app.screen.getByRole('article').first()
  // From the member's own position, it would be 184 km.
  await expect(first).toContainText('27.92km')
  await app.page.reload()
  await expect(first).toContainText('27.92km')
})

test('a route planned again after an hour on the road begins at the member’s new position', async ({ app }) => {
  await app.open(form)
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toContainText('途径9个服务区')
  await app.page.goBack()
  // The member moves while the form is open, and the page's clock jumps ahead an hour before the
  // route is planned again. Three of the nine areas are then behind, which leaves six.
  await app.page.context().setGeolocation({ latitude: 42.95, longitude: 89.18 })
  await app.page.clock.fastForward('01:00:00')
  await go(app).click()
  await expect(summary(app)).toContainText('途径6个服务区')
  // Moving back and reloading brings all nine areas back, so the reload has to plan from the
  // current position and not from the one used before.
  await app.page.context().setGeolocation({ latitude: 43.8256, longitude: 87.6168 })
  await app.page.reload()
  await expect(summary(app)).toContainText('途径9个服务区')
})

test('a traveller who looks at their route again sees only the service areas still ahead', async ({ app }) => {
  // Gives a function instead of moving at once, because lookAway takes the move as something to
  // run.
  const driveTo = (latitude: number, longitude: number) => () =>
    app.page.context().setGeolocation({ latitude, longitude })
  await app.open(form)
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toContainText('途径9个服务区')
  const next = app.screen.getByRole('article').first()
  await expect(next).toContainText('柴窝堡服务区')
  await app.lookAway(driveTo(42.95, 89.18))
  await expect(next).toContainText('火焰山服务区')
  // The first number in the card must be the distance, from 20 to under 30 km. 27.5km would fit,
  // but 127.5km wouldn't, since \D* can't skip the leading 1.
  await expect(next).toContainText(/^\D*2\d\.\d+km/)

  await openList(app)
  await expect(app.screen.getByRole('article')).toHaveCount(6)
  // The position changes while there is no network, so planning fails. Once the network is back,
  // the list must catch up without a click.
  await app.page.context().setOffline(true)
  await app.lookAway(driveTo(42.883, 90.408))
  await expect(app.page.getByText('路线规划失败')).toBeVisible()
  await app.page.context().setOffline(false)
  await expect(next).toContainText('一碗泉服务区')
  await app.page.goBack()
  // The summary behind the list has to follow the same new route: nine areas at first, six after
  // the first move and four now.
  await expect(summary(app)).toContainText('途径4个服务区')
})

test('the list of service areas along a route begins with the next one ahead, also after a reload', async ({ app }) => {
  const next = app.screen.getByRole('article').first()
  await app.open(form)
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toContainText('途径9个服务区')
  await openList(app)
  await next.click()
  // Waits for the detail page before moving, so that going back really returns to the list from
  // another page.
  await expect.poll(app.route).toBe('pagesLz/servicearea/detail')
  await app.page.context().setGeolocation({ latitude: 42.95, longitude: 89.18 })
  await app.page.goBack()
  await expect(next).toContainText('火焰山服务区')
  await app.page.context().setGeolocation({ latitude: 42.883, longitude: 90.408 })
  await app.page.reload()
  await expect(next).toContainText('一碗泉服务区')
})

test('a traveller sees how many service areas are still ahead, even if the phone finds its position late', async ({
  app,
}) => {
  // Runs before the page's own scripts at each load, so the app only ever gets the wrapped
  // functions. Positions pass straight through until the window is named slow. After that, each
  // one waits for the found event.
  await app.page.addInitScript(() => {
    const { geolocation } = navigator
    for (const ask of ['getCurrentPosition', 'watchPosition'] as const) {
      // The browser's functions need geolocation as their this, and binding them first also keeps
      // the originals reachable once they are replaced.
      const look = geolocation[ask].bind(geolocation)
      const late = (found: PositionCallback, fail: PositionErrorCallback) =>
        look(place => (window.name === 'slow' ? addEventListener('found', () => found(place)) : found(place)), fail)
      Object.assign(geolocation, { [ask]: late })
    }
  })
  await app.open(form)
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toContainText('途径9个服务区')
  // Set only after the first route is there, so that the nine areas come from a position found in
  // the usual way.
  await app.page.evaluate(() => (window.name = 'slow'))
  await app.lookAway(() => app.page.context().setGeolocation({ latitude: 42.95, longitude: 89.18 }))
  // Ten seconds pass on the page's clock without a position. Only then does the event release it,
  // and the count must still fall from nine to six.
  await app.page.clock.fastForward(10_000)
  await app.page.evaluate(() => dispatchEvent(new Event('found')))
  await expect(summary(app)).toContainText('途径6个服务区')
})

test('a traveller can still choose a destination after the search was slow or has failed', async ({ app }) => {
  const { screen, sandbox } = app
  const end = screen.getByLabel('终点', { exact: true })
  const path = '/mapservice/inputtips'
  await sandbox.rule({ path, delay: 2000, times: 1 })
  await app.open(form)
  await end.fill('哈密')
  await expect(screen.getByText('加载中...').last()).toBeVisible()
  // Planning is tried while the suggestions are still loading. They must appear all the same, and
  // from the one request already sent.
  await go(app).click()
  await expect(tip(app, '哈密')).toHaveText(/^\s*哈密.+市/)
  expect(await sandbox.requests(path)).toHaveLength(1)

  await end.fill('没有这个地方')
  await expect(screen.getByText('暂无数据~').last()).toBeVisible()
  for (const fail of [
    () => sandbox.rule({ path, status: 500, times: 1 }),
    () => sandbox.rule({ path, fail: true, times: 1 }),
    () => app.breakGateway(path, 1),
  ]) {
    await fail()
    // From the second round on, the field already holds 库尔. Emptying it first makes the same text
    // a change again and starts a new search.
    await end.fill('')
    await end.fill('库尔')
    // Each rule covers a single request, so the retry gets a proper answer.
    await screen.getByRole('button', { name: '加载失败，点击重试' }).click()
    await expect(tip(app, '库尔勒')).toBeVisible()
  }
  await tip(app, '库尔勒').click()
  await expect(end).toHaveValue('库尔勒')
  await expect(screen.getByText(/暂无数据~|加载失败/)).toHaveCount(0)
  await screen.getByRole('button', { name: '交换起点和终点' }).click()
  await expect(end).toHaveValue('我的位置')
  await expect(screen.getByLabel('起点', { exact: true })).toHaveValue('库尔勒')
})

test('a member reads why a route can’t be planned, and the next try works', async ({ app }) => {
  await app.sandbox.rule({ path: '/getServiceAreaBaseInfo', fail: true, times: 2 })
  await app.open(form)
  await go(app).click()
  await expect(app.page.getByText('请选择你要去的位置')).toBeVisible()
  await choose(app, '终点', '塔克拉玛干沙漠腹地')
  // Only typed, not chosen, so planning must ask for the start. The suggestions stay open for the
  // click that follows.
  await app.screen.getByLabel('起点', { exact: true }).fill('乌鲁')
  await go(app).click()
  await expect(app.page.getByText('请选择你的位置')).toBeVisible()
  await tip(app, '乌鲁木齐').click()
  await go(app).click()
  await expect(app.page.getByText('路线规划失败')).toBeVisible()
  await choose(app, '终点', '哈密')
  // One of the driving requests fails, which costs one of the usual three tabs. The other two must
  // remain usable.
  await app.sandbox.rule({ path: '/mapservice/driving', status: 500, times: 1 })
  await go(app).click()
  await expect(app.screen.getByRole('tab')).toHaveCount(2)
  await expect(summary(app)).toBeVisible()
})

test('a route that couldn’t be planned offline is planned once the network is back', async ({ app }) => {
  await app.open(form)
  await choose(app, '起点', '乌鲁木齐')
  await choose(app, '终点', '哈密')
  await app.page.context().setOffline(true)
  await go(app).click()
  await expect(app.page.getByText('路线规划失败')).toBeVisible()
  await app.page.context().setOffline(false)
  // Nothing is clicked after the network returns, so the page has to plan the route by itself.
  await expect(summary(app)).toBeVisible()
})

test('the whole route is in view, also when the service areas along it load later', async ({ app }) => {
  await app.open(form)
  await choose(app, '起点', '阿勒泰')
  await choose(app, '终点', '库尔勒')
  // Holds the service areas back, so that the route is on the map before they are known. When they
  // arrive, both ends of the route must still be fully in view.
  await app.sandbox.rule({ path: '/getServiceAreaBaseInfo', delay: 1500, times: 1 })
  await go(app).click()
  await expect(app.screen.getByText('途径-个服务区')).toBeVisible()
  await expect(summary(app)).toContainText('途径12个服务区')
  for (const end of ['start', 'end'])
    await expect(app.screen.locator(`img[src*="station/${end}."]`)).toBeInViewport({ ratio: 1 })
  await pins(app)
    .filter({ has: app.page.locator('strong') })
    .first()
    .click()
  await expect.poll(app.route).toBe('pagesLz/servicearea/detail')
})

test('on a phone held sideways, no button covers the end of the route', async ({ app }) => {
  await app.page.setViewportSize({ width: 844, height: 390 })
  await app.open(form)
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toContainText('途径9个服务区')
  await openList(app)
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  await app.page.goBack()
  await expect(app.screen.getByRole('button', { name: '开始导航' })).toBeInViewport({ ratio: 1 })
  const bar = (await app.screen.getByRole('button', { name: '服务区', exact: true }).boundingBox())!
  // The map may still be moving, so the end pin is measured anew until it fits. With the button at
  // x = 700, a pin from 660 to 690 passes, and one from 680 to 710 doesn't.
  await expect(async () => {
    const end = (await app.screen.locator('img[src*="station/end."]').boundingBox())!
    expect(end.x + end.width).toBeLessThan(bar.x)
  }).toPass()
})

test('navigation starts with the destination of the route that the traveller sees', async ({ app }) => {
  await app.open('/pagesLz/map/index')
  await choose(app, '起点', '乌鲁木齐')
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toBeVisible()
  // This new text is never chosen, so navigation must still lead to 哈密, the end of the route on
  // the map.
  await app.screen.getByLabel('终点', { exact: true }).fill('吐鲁')
  await app.screen.getByRole('button', { name: '开始导航' }).click()
  await app.page.getByText('百度地图').click()
  const phone = app.page.frameLocator('iframe')
  await expect(phone.getByText('哈密', { exact: true }).first()).toBeVisible()
  await phone.getByRole('button', { name: '失败' }).click()
  await expect(app.page.getByText('检测到您本机暂未安装百度地图应用')).toBeVisible()
  // Starts to listen before the click that opens the window, or the event could be over before
  // anyone waits for it.
  const browser = app.page.waitForEvent('popup')
  await app.page.getByRole('button', { name: '确定' }).click()
  expect(decodeURIComponent((await browser).url())).toMatch(/哈密.*coord_type=gcj02/)
})

test('a planned route also shows on the other pages with a map', async ({ app }) => {
  await app.open(form)
  await choose(app, '起点', '乌鲁木齐')
  await choose(app, '终点', '哈密')
  await go(app).click()
  await expect(summary(app)).toBeVisible()
  for (const page of ['index', 'routeMap']) {
    await app.page.goto(`${app.sandbox.url}/#/pagesLz/map/${page}`)
    // Names the page by its route, so that a summary on the page just left can't satisfy the
    // check.
    await expect(app.page.locator(`[data-route="pagesLz/map/${page}"]`).getByText(ROUTE)).toContainText('途径9个')
    await expect(app.screen.getByRole('tab', { name: '时间最短' })).toBeVisible()
  }
  await app.screen.getByRole('button', { name: '品牌' }).click()
  await pins(app).first().click()
  await expect.poll(app.route).toMatch(/^pagesShop/)
})
