/*
 * These browser tests cover what surrounds the single pages: start-up, routes in the address's
 * hash, the browser's history, the tab bar, loading of page scripts, printed codes and a change of
 * account. A test typically opens the app at a path, acts as a visitor or member would, and
 * compares the current route, read through app.route or the screen's data-route attribute, with
 * the expected one. Two tables, one of journeys and one of buttons, are turned into tests by
 * loops. Faults come from two sides: page.route changes answers inside the browser, while sandbox
 * rules delay or drop them at the back end. Either has to be in place before the request it is
 * meant for.
 */
import { colleague, expect, member, test, type App } from './app'

const home = 'pages/home/index'
const mine = 'pages/mine/index'
const search = 'pagesLz/search/middle'
const list = 'pagesLz/servicearea/serviceareaList'
const detail = '/pagesLz/servicearea/detail?code='

test('the app opens at home if the address names no page, also while the visitor looks into another app', async ({
  app,
}) => {
  await app.open()
  // Kept as a function so that the same check can run while the visitor is away and once more
  // after the return. The poll gets app.route itself, not its result, and so reads the route anew
  // on every try.
  const opensHome = () => expect.poll(app.route).toBe(home)
  await app.lookAway(opensHome)
  await opensHome()
  await expect(app.page.getByRole('navigation').getByRole('button')).toHaveCount(5)
})

test('each tab shows only once in the tab bar after the order of the tabs has changed', async ({ app }) => {
  let isChanged = false
  // The handler fetches the real configuration and changes only the tabs. It reads isChanged at
  // the time of the request, so flipping the flag later is enough to make the reload see the other
  // order.
  await app.page.route('**/getSystemConfig', async route => {
    const response = await route.fetch()
    const body = await response.json()
    const { tabbar } = body.data.config
    // Like the raised tab in the middle, this one has no name.
    tabbar.h5[1].name = ''
    // With five tabs, the first goes from index 0 to 4, the one made nameless above from 1 to 3,
    // and the middle one stays at 2. Home was first, so the last button must be the current one
    // after the reload. Two tabs without a name also mean that a name can't tell the tabs apart.
    if (isChanged) tabbar.h5.reverse()
    await route.fulfill({ response, json: body })
  })
  const tabs = app.page.getByRole('navigation').getByRole('button')
  await app.open()
  await expect(tabs.nth(1)).toHaveText('')
  isChanged = true
  await app.page.reload()
  await expect(tabs.last()).toHaveAttribute('aria-current', 'page')
  await expect(tabs).toHaveCount(5)
})

test('a visitor reads what to do if the app’s first script doesn’t load', async ({ app }) => {
  const { page } = app
  const way = page.getByText('请检查网络后刷新页面')
  const script = '**/assets/index-*.js'
  await page.route(script, route => route.abort())
  await app.open()
  await expect(way).toBeHidden()
  // The hint is in the document from the start but hidden, and an animation reveals it. Finishing
  // the animations jumps to their end instead of waiting. An animation that repeats without end
  // would make finish() throw, so none may run at this point.
  await page.evaluate(() => document.getAnimations().forEach(animation => animation.finish()))
  await expect(way).toBeVisible()
  await page.unroute(script)
  await page.reload()
  await expect.poll(app.route).toBe(home)
  // Once the app has started, the hint must be gone from the document, not merely hidden.
  await expect(way).toHaveCount(0)
})

test('an address keeps its query over a reload', async ({ app }) => {
  // The characters are chosen to break careless handling. An ampersand that isn't encoded would
  // end the value early, and decoding twice would throw, because the last percent sign has no
  // digits after it.
  const keyword = '充电 & 洗澡 100%'
  await app.open(`/${search}?keyword=${encodeURIComponent(keyword)}`)
  await expect(app.screen.getByRole('searchbox')).toHaveValue(keyword)
  await app.page.reload()
  await expect(app.screen.getByRole('searchbox')).toHaveValue(keyword)
})

type Step = (app: App) => Promise<unknown>

const back: Step = ({ page }) => page.goBack()
const forward: Step = ({ page }) => page.goForward()
const reload: Step = ({ page }) => page.reload()
/**
 * Takes the name first and returns the step, so that a row of the table can hold a tap with its
 * target. Outside the table it is called as tap(name)(app).
 */
const tap =
  (name: string): Step =>
  ({ screen }) =>
    screen.getByRole('button', { name }).click()
/**
 * Sets all the addresses within one call, so the app can't react to one before the next is set,
 * yet each different address adds its own entry to the history. From search, type(list, mine)
 * leaves home, search, list, mine. Going back twice therefore gives list and then search, as the
 * second journey expects.
 */
const type =
  (...routes: string[]): Step =>
  ({ page }) =>
    page.evaluate(all => all.forEach(route => (location.hash = `/${route}`)), routes)

/** Where the app starts, and the page that each step leads to. */
const journeys: [name: string, start: string, ...steps: [Step, string][]][] = [
  [
    'after a reload',
    home,
    [tap('搜索服务区'), search],
    [reload, search],
    [back, home],
    [forward, search],
    [tap('返回'), home],
  ],
  ['after typed addresses', home, [tap('搜索服务区'), search], [type(list, mine), mine], [back, list], [back, search]],
  ['after a change to a tab page', list, [type(mine), mine], [back, list], [forward, mine]],
  ['from the first page of a visit', list, [back, home]],
]
// A row becomes one test, and its steps build on each other because they share one history. The
// last row starts directly at the list and still expects home behind it, so the app has to provide
// that entry itself.
for (const [name, start, ...steps] of journeys) {
  test(`the browser’s back and forward lead to the right pages ${name}`, async ({ app }) => {
    await app.open(`/${start}`)
    await expect.poll(app.route).toBe(start)
    for (const [step, route] of steps) {
      await step(app)
      await expect.poll(app.route).toBe(route)
      // The page shown and the address are checked separately, since one could change without the
      // other. Comparing only the beginning leaves room for a query after the route.
      await expect(app.page).toHaveURL(url => url.hash.startsWith(`#/${route}`))
    }
  })
}

/**
 * Shared by the buttons that need a member: a visitor who taps one of them lands on the login page
 * instead.
 */
const login: [string, string] = ['pagesExtras/login/account', '手机登录']

/** What buttons of a screen open for a visitor: the route, and something that shows there. */
const ways: Record<string, Record<string, [route: string, shows: string]>> = {
  [home]: {
    进入行悦商城: ['pagesLz/mall/index', '商城'],
    美食合集: ['pagesLz/ordering/index', '美食'],
    便民服务: ['pagesLz/service/convenience', '出行所需'],
    更多: ['pagesMall/view/topic/index', '若羌灰枣'],
    若羌灰枣: ['pagesMall/view/product/detail', '若羌灰枣'],
    车载保温杯: ['pagesMall/view/product/detail', '车载保温杯'],
  },
  'pages/map/indexMap': {
    三坪服务区: ['pagesLz/servicearea/detail', '三坪服务区'],
    服务区列表: ['pagesLz/servicearea/collection', '三坪服务区'],
    路线规划: ['pagesLz/map/appMap', '路线'],
    高速充电: ['pagesLz/servicearea/chargingList', '我要充电'],
  },
  'pagesLz/service/convenience': {
    司机之家: ['pagesLz/servicearea/driversHomeCertification', '专属权益'],
    高速充电: ['pagesLz/servicearea/chargingList', '我要充电'],
    路线规划: ['pagesLz/map/appMap', '路线'],
  },
  'pagesLz/servicearea/driversHomeCertification': {
    三坪服务区: ['pagesLz/servicearea/driversHomeDetails', '按摩椅'],
    到这里: ['pages/location/open', '柴窝堡服务区G30连霍高速K3475'],
    查看全部: ['pagesLz/servicearea/serviceareaList', '三坪服务区'],
  },
  'pagesLz/servicearea/serviceareaList?type=4&isDriver=true': {
    三坪服务区: ['pagesLz/servicearea/driversHomeDetails', '按摩椅'],
  },
  [mine]: {
    驿站美食: ['pagesShop/servicearea/stationFood', '三坪服务区'],
    品牌专区: ['pagesShop/servicearea/stationBrand', '途憩便利店'],
    周边商户: ['pagesExtras/periphery/index', '老孙家羊肉泡馍'],
    优惠券包: ['pagesMember/payCoupon/CardHolder', '新会员见面礼券包'],
    失物招领: ['pagesLz/lostandfound/detail', '认领物品'],
    客服中心: ['pagesLz/customerservice/index', '常见问题'],
    全部订单: login,
    我的卡券: login,
    消息中心: login,
    储值账户: login,
    站点订单: login,
    发票中心: login,
    等级权益: login,
    设置管理: login,
    更换手机号: login,
  },
  'pages/welfare/index': {
    认证货车司机: ['pagesLz/servicearea/driversHomeCertification', '专属权益'],
  },
}
// All buttons of one start page are tried in a single test, one after another. A button that fails
// to lead back therefore also stops the ones after it.
for (const [start, buttons] of Object.entries(ways))
  test(`each button leads to its page: ${start}`, async ({ app }) => {
    await app.open(`/${start}`)
    for (const [name, [route, shows]] of Object.entries(buttons)) {
      // A name given as a string also matches inside a longer label, so several buttons can fit,
      // and a click on more than one match would fail. The last match is the one whose target the
      // table describes.
      await app.screen.getByRole('button', { name }).last().click()
      await expect(app.screen).toHaveAttribute('data-route', route)
      await expect(app.screen).toContainText(shows)
      await app.page.goBack()
      // The start may carry a query, as the list with type=4 does, while data-route holds the bare
      // route. So only the part before the question mark is compared; split always yields at least
      // one element, which is why the exclamation mark holds.
      await expect(app.screen).toHaveAttribute('data-route', start.split('?')[0]!)
    }
  })

test('one tap on the back button closes a web page, though the member has opened more pages inside it', async ({
  app,
}) => {
  const { page } = app
  const shop = 'pagesShop/home/index'
  await app.open(`/${shop}`)
  await expect(app.screen.getByRole('img', { name: '活动1' })).toHaveAttribute('src', /banner|pictures/)
  // The event goes straight to the picture, without the checks that a normal click makes, so it
  // works even if the picture is out of view or covered.
  await app.screen.getByRole('img', { name: '活动2' }).dispatchEvent('click')
  await expect(page.frameLocator('iframe').getByRole('heading').first()).toBeVisible()
  // Index 0 is the page's main frame and 1 the embedded web page. A new hash in there adds an
  // entry to the history that both frames share, so a single plain step back would only move the
  // embedded page and leave it open.
  await page.frames()[1]!.evaluate(() => (location.hash = 'further'))

  await tap('返回')(app)
  await expect.poll(app.route).toBe(shop)
  await app.screen.getByRole('button', { name: /^新品上市/ }).click()
  await expect.poll(app.route).toBe('pagesShop/moreproducts/newproduct')
  // A further page and one step back show that closing the web page left the history in order: no
  // entry of it may turn up between the two pages.
  await page.goBack()
  await expect.poll(app.route).toBe(shop)
})

test.describe('before the position is allowed', () => {
  // Replaces the granted permissions for this group alone, so the app has to ask for the position.
  // Without this the question wouldn't be there to close.
  test.use({ permissions: [] })

  test('the back key closes the question about the position, and home stays open', async ({ app }) => {
    await app.open()
    const question = app.page.getByText('获取定位信息')
    await expect(question).toBeVisible()
    await app.page.goBack()
    await expect(question).toBeHidden()
    await expect.poll(app.route).toBe(home)
  })
})

/** Opens a page whose script the app doesn't load in advance. */
const openRare = ({ page }: App) => page.evaluate(() => (location.hash = '#/pagesExtras/login/privacyCollectinfo'))
const rareText = '设备信息'

test('a page that couldn’t load without a network can be loaded again', async ({ app }) => {
  await app.open()
  // Home has to be up before the network goes, or the start itself would fail rather than the
  // loading of the rare page.
  await expect.poll(app.route).toBe(home)
  await app.page.context().setOffline(true)
  await openRare(app)
  const again = app.screen.getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await app.page.context().setOffline(false)
  await again.click()
  await expect(app.screen.getByText(rareText).first()).toBeVisible()
})

test('a page still opens after a new release has removed its old script', async ({ app }) => {
  const { page } = app
  await app.open()
  await expect.poll(app.route).toBe(home)
  // From here on the scripts of the running app count as removed. The block ends only when the
  // start page is requested again, so the rare page can't open unless the app fetches that page
  // anew.
  await page.route('**/assets/*', route => route.fulfill({ status: 404 }))
  await page.route(`${app.sandbox.url}/`, async route => {
    const response = await route.fetch()
    // Has to come before the start page is delivered, because the browser asks for its scripts as
    // soon as it has the markup. The doubled slash then gives the first script an address that
    // differs from the old one, as after a release.
    await page.unroute('**/assets/*')
    await route.fulfill({ response, body: (await response.text()).replace('src="/assets/', 'src="/assets//') })
  })
  await openRare(app)
  await expect(app.screen.getByText(rareText).first()).toBeVisible()
  await expect(page.locator('section.page')).toHaveCount(1)
})

test('a member who comes back to a list sees the same entries at the same place', async ({ app }) => {
  await app.open('/pagesLz/servicearea/serviceareaList')
  const rows = app.screen.locator('[data-code]')
  // Scrolling to the tenth row moves the list away from its top and brings the ninth into view
  // with it. The click on the ninth then shouldn't need to scroll, which would make the position
  // measured before it outdated.
  await rows.nth(9).scrollIntoViewIfNeeded()
  const row = rows.nth(8)
  const before = await row.boundingBox()
  await row.click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.page.goBack()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/serviceareaList')
  // The box is measured from the edge of the window, so it only matches if both the scroll
  // position and the height of the entries above are restored. Polling allows for a moment in
  // which the list is still being put back.
  await expect.poll(() => row.boundingBox()).toEqual(before)
})

test('a tab page stays in memory when the member opens another tab', async ({ app }) => {
  await app.open()
  const tabs = app.page.getByRole('navigation')
  await tabs.getByRole('button', { name: '我的' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/mine/index')
  await expect(tabs.locator('[aria-current]')).toHaveText('我的')
  await expect(tabs.locator('[aria-current] img')).toHaveAttribute('src', /med\.png/)
  await tabs.getByRole('button', { name: '首页' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  // Both tab pages are in the document though one of them shows. A third section would mean that
  // the return to home had built a new page instead of using the one kept.
  await expect(app.page.locator('section.page')).toHaveCount(2)
})

test('the cursor stays in its field when the member looks at another app', async ({ app }) => {
  await app.open('/pagesExtras/login/account')
  const field = app.screen.getByPlaceholder('请输入手机号')
  await field.click()
  await expect(field).toHaveAttribute('inputmode', 'numeric')
  await app.lookAway()
  await expect(field).toBeFocused()
})

test('the tab bar shows its own icons if the pictures can’t be loaded', async ({ app }) => {
  const icons = app.page.getByRole('navigation').locator('svg')
  await app.open()
  await expect.poll(app.route).toBe(home)
  // Shows that the bar has no drawn icons while its pictures load. Without this, the five found
  // later could have been there all along.
  await expect(icons).toHaveCount(0)
  await app.page.route('**/tabbar/*', route => route.abort())
  await app.page.reload()
  await expect(icons).toHaveCount(5)
})

test('a map that is left while it zooms causes no errors', async ({ app }) => {
  const errors: Error[] = []
  // Collects exceptions that nothing in the page caught; messages that are only logged to the
  // console don't appear here.
  app.page.on('pageerror', error => errors.push(error))
  await app.open('/pages/location/open?lat=43.8&lng=87.6')
  await expect(app.screen.locator('.leaflet-tile-loaded').first()).toBeVisible()
  // Wheel events go to whatever lies under the pointer, so it has to be over the map first. The
  // negative distance zooms in, and the page is left right away while the zoom is still running.
  await app.page.mouse.move(200, 400)
  await app.page.mouse.wheel(0, -300)
  await app.page.goBack()
  await expect.poll(app.route).toBe(home)
  // That nothing happens can't be polled for, so the test waits a fixed time in which leftover
  // timers of the map could still fire.
  await app.page.waitForTimeout(1200)
  expect(errors).toEqual([])
})

test.describe('when the app starts', () => {
  test('a visitor sees home and an error message while every back end is down', async ({ app }) => {
    await app.sandbox.rule({ path: '*', drop: true })
    await app.open()
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
    await expect(app.page.getByText(/加载失败|网络/).first()).toBeVisible()
  })

  test('the tab bar shows even if no configuration comes', async ({ app }) => {
    await app.sandbox.rule({ path: '/do/homePage/getSystemConfig', delay: 60_000 })
    await app.open()
    await expect(app.page.getByRole('navigation')).toContainText('服务区')
  })

  test('a link that logs a member in opens its page, even if the first request for their data gets no answer', async ({
    app,
  }) => {
    const token = await app.sandbox.do<string>('login', { phone: colleague })
    // The delay of 60 seconds outlasts the 20 seconds allowed for the page below, so the page can
    // only open in time if the app stops waiting for the first answer. The rule works once, so a
    // second request is answered normally.
    await app.sandbox.rule({ path: '/do/user/getMemberInfo', delay: 60_000, times: 1 })
    await app.openAs(member, `/pagesLz/info/index?token=${token}`)
    await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/info/index', { timeout: 20_000 })
  })

  test('an address that names no existing page leads home', async ({ app }) => {
    await app.open('/pages/nowhere/index')
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  })

  test('home opens even if the phone says that it has no network', async ({ app }) => {
    // Runs before the page's own scripts, so the app can't read the real value first. The property
    // set on navigator itself hides the inherited one.
    await app.page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }))
    await app.sandbox.rule({ path: '/html/staticXcs/home/qzLogo.png', drop: true })
    await app.open()
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index', { timeout: 15_000 })
  })
})

/**
 * Builds the value of q for a printed code: an address that ends in the page's path. The path is
 * written in base64url, whose letters, digits, hyphens and underscores need no escaping, and the
 * whole is encoded again so that it stays a single value in the query.
 */
const printed = (path: string) => encodeURIComponent(`https://code.example/${Buffer.from(path).toString('base64url')}`)

test('a printed code opens its page, and the way back leads home', async ({ app }) => {
  await app.open(`/pages/transition/index?q=${printed(`${detail}G30-12B`)}`)
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await expect(app.screen.getByRole('heading', { name: '三坪服务区' })).toBeVisible()
  // The visit began at the transition page, yet one step back must reach home. If that page stayed
  // in the history, it would open the code's page again or show up itself.
  await app.page.goBack()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
})

for (const [name, path, text] of [
  ['with a session in it', '/pages/mine/index?token=stolen', '无法识别此二维码'],
  ['for a page that isn’t built yet', '/pagesShop/order/remark?id=5', '敬请期待'],
] as const) {
  test(`a visitor who scans a printed code ${name} reads a notice and can go home`, async ({ app }) => {
    await app.open(`/pages/transition/index?q=${printed(path)}`)
    await expect(app.screen.getByText(text)).toBeVisible()
    await app.screen.getByRole('button', { name: '返回首页' }).click()
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  })
}

test('after a link has switched to another account, the former member’s name no longer shows', async ({ app }) => {
  await app.openAs(member, '/pages/mine/index')
  await expect(app.screen.getByText('林间小路')).toBeVisible()
  const token = await app.sandbox.do<string>('login', { phone: '13800000002' })
  // The query before the hash makes this a different document, so the app starts afresh as it
  // would from a link. If only the hash differed, the browser would stay in the running app.
  await app.page.goto(`${app.sandbox.url}/?again#/pages/mine/index?token=${token}`)
  await app.page.getByRole('button', { name: '切换账号' }).click()
  await expect(app.screen.getByText('天山来客')).toBeVisible()
  // Searches the whole page rather than the current screen, so a page kept in memory with the
  // former name would be found too.
  await expect(app.page.getByText('林间小路')).toHaveCount(0)
  expect(app.page.url()).not.toContain(token)
})

test('a visitor who pulls down a list sees what is new in it', async ({ app }) => {
  const { page, screen } = app
  await app.open('/pagesLz/info/index')
  await expect(screen.getByRole('article').first()).toBeVisible()
  // Added after the first load, so only an answer fetched by the pull carries the mark. The
  // pattern has no global flag and changes just the first name, which is why the first entry is
  // checked.
  await page.route('**/getServiceAreaNotice', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replace(/("name":")/, '$1最新') })
  })
  await app.pullDown()
  await expect(screen.getByRole('article').first()).toContainText('最新')
})

test('a page that takes too long to load offers another try', async ({ app }) => {
  const { page, screen } = app
  await app.open('/pages/home/index')
  await expect(screen.getByRole('button').first()).toBeVisible()
  // Home is already loaded, so this holds only scripts requested from now on. Calling arrive lets
  // them through.
  const arrive = await app.hold(/\.js$/)
  await page.evaluate(() => (location.hash = '#/pagesLz/info/index'))
  await expect(screen.getByRole('status', { name: '加载中' })).toBeVisible()
  await page.clock.runFor(15_000)
  await expect(screen.getByText('页面加载失败，请检查网络')).toBeVisible()
  await expect(screen.getByRole('button', { name: '重新加载' })).toBeVisible()
  arrive()
  // No button is tapped here: the page has to appear by itself when its script arrives late, even
  // after the error has been shown.
  await expect(screen.getByRole('article').first()).toBeVisible()
})

test('the app doesn’t try again and again to load a list whose script is missing', async ({ app }) => {
  let tries = 0
  await app.page.route('**/PagePull-*.js', route => {
    tries++
    return route.abort()
  })
  await app.open('/pagesLz/info/index')
  await expect(app.screen.getByText('页面加载失败，请检查网络')).toBeVisible()
  // The number of tries before the error isn't prescribed. It is noted once the error shows, and
  // what counts is that it no longer grows afterwards.
  const known = tries
  await app.aSecondLater()
  expect(tries).toBe(known)
})

test('a member who loses the network can still open other tabs and the page for road rescue', async ({ app }) => {
  await app.openAs(member)
  await app.page.waitForLoadState('networkidle')
  // Gives the app time to fetch the scripts of other pages in advance. If the network went
  // earlier, those pages would have nothing to open from.
  await app.page.waitForTimeout(1500)
  await app.page.context().setOffline(true)
  for (const tab of ['服务区', '购物车', '我的']) {
    await app.page.locator('nav').getByRole('button', { name: tab }).click()
    await expect(app.screen).not.toContainText('页面加载失败')
    // A page that is still waiting shows no error either, so the check above isn't enough. Some
    // content other than the waiting placeholder has to be there.
    await expect(app.screen.locator('.page__content > :not(.page__waiting)').first()).toBeAttached()
  }
  await app.screen.getByText('道路救援').click()
  // Only asks for the element, not that it is visible, since a picture may have no size if it
  // can't load offline.
  await expect(app.screen.getByAltText('道路救援')).toBeAttached()
})
