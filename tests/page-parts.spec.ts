/*
 * Drives the app in a browser and checks what a member sees and can reach: a loading sign that
 * stays put, tabs in view, keyboard and touch, heading levels, landmarks, text size, and recovery
 * from a lost network. The tests get the app from the `app` fixture and shape the server's answers
 * through its sandbox, so a rule has to be set before the step that sends the request. The tests
 * at the end come from the table `blocks`: one row gives one test.
 */
import { expect, member, test } from './app'

test('the loading sign doesn’t jump while first a page and then its list load', async ({ app }) => {
  const { page, sandbox } = app
  await app.open()
  await expect.poll(app.route).toBe('pages/home/index')
  // Two separate waits of 600 ms, one for the list's data and one for the assets of the page, keep
  // both loading signs up long enough to be measured. Both must be in place before the address
  // changes.
  await sandbox.rule({ path: '/comments/getStationComments', delay: 600 })
  await page.route('**/assets/*station*', async route => {
    await new Promise(resolve => setTimeout(resolve, 600))
    await route.continue()
  })
  // The loop runs inside the browser and looks once per animation frame. Calls from the test
  // process come too seldom to catch a sign that jumps for a frame or two.
  const seen = await page.evaluate(async () => {
    location.hash = '/pagesExtras/station/comments?id=24'
    // Elements are told apart by identity, so a replaced sign counts as a second one. Positions
    // are kept as joined text, because two arrays with equal numbers would count as different.
    const signs = new Set<Element>()
    const places = new Set<string>()
    for (;;) {
      await new Promise(requestAnimationFrame)
      const sign = document.querySelector('[data-route="pagesExtras/station/comments"] [aria-label="加载中"] span')
      // A missing sign ends the loop once one has been seen; before that, the page has just not
      // begun to load. A single frame without a sign between the two loads would therefore end it
      // with `signs: 1` and fail the test.
      if (!sign && signs.size) return { signs: signs.size, places: [...places] }
      if (!sign) continue
      const { x, y, width } = sign.getBoundingClientRect()
      signs.add(sign)
      places.add([x, y, width].join())
    }
  })
  // Two different signs, but one position: the array must have exactly one entry, while
  // `expect.any(String)` leaves open where on the screen it is.
  expect(seen).toEqual({ signs: 2, places: [expect.any(String)] })
})

test('the chosen tab is always in view, even near the end of a long row', async ({ app }) => {
  await app.open('/pagesShop/servicearea/shopDetail?code=G30-12B&goodsId=2421902')
  // Browsers scroll by whole pixels, so a part of one may stay hidden.
  const whole = { ratio: 0.99 }
  await expect(app.screen.getByRole('tab', { selected: true })).toBeInViewport(whole)
  await app.screen.getByRole('tab').nth(-4).click()
  await expect(app.screen.getByRole('tab', { selected: true })).toBeInViewport(whole)
  // The check before this one holds for whichever tab is selected. This one ties it to the tapped
  // tab, the fourth from the end.
  await expect(app.screen.getByRole('tab').nth(-4), 'looks chosen').toHaveCSS('font-weight', '600')
})

test('the Enter key on a dish in the cart and a tap on its picture open the menu', async ({ app }) => {
  await app.openAs(member, '/pages/shoppingcart/index')
  const row = app.screen.locator('.van-swipe-cell').filter({ hasText: '大盘鸡' })
  await row.getByRole('button', { name: '增加大盘鸡' }).click()
  await expect(row.locator('[aria-live]')).toHaveText('2')
  await app.swipeAside(row)
  await expect(row.getByRole('button', { name: '删除' })).toBeInViewport({ ratio: 0.9 })
  // The swipe must not count as a tap on the dish, which would have opened the menu.
  expect(await app.route()).toBe('pages/shoppingcart/index')
  await app.page.reload()

  const name = row.getByRole('button', { name: '大盘鸡', exact: true })
  await name.focus()
  await app.page.keyboard.press('Enter')
  await expect.poll(app.route).toBe('pagesShop/menu/index')
  await app.page.goBack()
  await app.aSecondLater()
  // The coordinates are read once, so the row must have come to rest by now. `boundingBox` gives
  // null for an invisible picture, and the tap lands 20 pixels inside its corner.
  const { x, y } = (await row.locator('img').boundingBox())!
  await app.page.touchscreen.tap(x + 20, y + 20)
  await expect.poll(app.route).toBe('pagesShop/menu/index')
})

test('the headings of cards stand one level below the heading of their page or section', async ({ app }) => {
  // Without `name`, a heading of that level with whatever text matches.
  const heading = (level: number, name?: string) => app.screen.getByRole('heading', { level, name }).first()
  await app.openAs(member, '/pagesMall/view/cart/cart')
  await expect(heading(1, '购物车')).toBeVisible()
  await expect(heading(2, '玻璃水2L')).toBeVisible()
  await expect(heading(2, '推荐商品')).toBeVisible()
  await expect(heading(3)).toBeVisible()
  // `toBeHidden` also passes when nothing matches, so it comes after a level 3 heading has shown
  // that the recommended cards are there.
  await expect(heading(3, '玻璃水2L')).toBeHidden()
})

test('a screen reader finds one main part on a page, and the navigation bars by name', async ({ app }) => {
  await app.openAs(member, '/pages/shoppingcart/index')
  for (const name of ['购物车', '主导航'])
    await expect(app.page.getByRole('navigation', { name, exact: true })).toBeVisible()
  // Changing the hash keeps the document, so a `main` left over from the cart page would make the
  // count two.
  await app.page.evaluate(() => (location.hash = '/pagesExtras/login/account'))
  await expect(app.screen.getByPlaceholder('请输入手机号')).toBeVisible()
  await expect(app.page.getByRole('main')).toHaveCount(1)
})

test('text on a narrow phone doesn’t shrink below 11 pixels', async ({ app }) => {
  await app.page.setViewportSize({ width: 320, height: 640 })
  await app.open('/pagesLz/servicearea/serviceareaList')
  await expect(app.screen.getByText('热水免费').first()).toHaveCSS('font-size', '11px')
})

/**
 * Pages with several parts: the address, and a text of each part. For a product, one is the address for its delivery.
 */
const blocks: [name: string, path: string, ...texts: string[]][] = [
  [
    'a product in the mall',
    'pagesMall/view/product/detail?productId=101101',
    '人民路 12 号 3 单元 601',
    '好评率86%',
    '店铺推荐',
  ],
  ['a shop in the mall', 'pagesMall/view/store/shopHomePage?vid=101', '矿泉水整箱'],
  ['the mall’s categories', 'pagesMall/view/category/category', '干果坚果'],
  ['the page with the member’s accounts', 'pagesPayment/recharge/index', '新客充值礼'],
  ['the page with the member levels', 'pagesLz/member/index', '未开通'],
  ['a store of the points shop', 'pagesShop/store/index?shopId=802408', '积分+现金'],
]
for (const [name, path, ...texts] of blocks)
  test(`once the network is back, one tap loads all parts of ${name}`, async ({ app }) => {
    await app.openAs(member)
    await app.answers()
    await app.sandbox.rule({ path: '*', drop: true })
    // The app has started and the member is signed in before the network fails, so what fails is
    // the loading of this page. The address is passed as an argument because the function runs in
    // the browser, where the test's variables don't exist.
    await app.page.evaluate(address => (location.hash = address), `/${path}`)
    const retry = app.screen.getByRole('button', { name: '重新加载' })
    await expect(retry).toBeVisible()
    await app.answers()
    await app.sandbox.rule({ path: '*' })
    // The locator has no `first()`, so a page that showed one retry button per part would fail
    // here.
    await retry.click()
    for (const text of texts) await expect(app.screen.getByText(text).first()).toBeVisible()
    await expect(retry).toBeHidden()
  })
