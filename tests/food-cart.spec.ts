/*
 * Checks that the cart, the menus and the pages for table meals agree on what has been chosen,
 * especially when answers arrive late or in the wrong order. `app.hold` keeps an answer back and
 * returns the function that releases it, so a test can act in between and then let the old data
 * in. `press` taps buttons one after another, `bag` and `count` find the numbers on screen, and
 * `saved` reads back what the app sent to the cart. Tests that depend on the hour call `at` before
 * they open a page.
 */
import { expect, member, test, type App } from './app'

/** A menu with six pieces in its bag, two of them 羊肉抓饭. */
const CHICKEN = '/pagesShop/menu/index?id=2401'
const FEAST = '/pagesShop/menu/index?id=2421'
const MEALS = '/pagesShop/servicearea/shopDetail?goodsId=2401901&code=G30-12B'

/**
 * The offset pins the moment itself, so the same instant is set whatever time zone the machine
 * uses.
 */
const at = (app: App, time: string) => app.page.clock.install({ time: `2026-03-05T${time}:00+08:00` })
/**
 * Taps run strictly one after another. The exact match keeps 购物车 1 from also finding 购物车 12, and
 * the first match is used where a name repeats.
 */
const press = async (app: App, ...names: string[]) => {
  for (const name of names) await app.screen.getByRole('button', { name, exact: true }).first().click()
}
const bag = (app: App) => app.screen.getByRole('button', { name: '已选商品' })
/**
 * The number stands beside the plus button, so the lookup goes from that button to its parent,
 * whose text is compared as a whole.
 */
const count = (app: App, dish: string) =>
  app.screen
    .getByRole('button', { name: `增加${dish}`, exact: true })
    .first()
    .locator('..')

interface Saved {
  goods: { goodsName: string; number: number }[]
}
/**
 * Flattens the requests so far into texts such as 羊肉抓饭 3, in the order sent. A request with two
 * dishes gives two entries.
 */
const saved = async (app: App) =>
  (await app.sandbox.requests('addOrUpShopCart')).flatMap(({ data }) =>
    (data as unknown as Saved).goods.map(({ goodsName, number }) => `${goodsName} ${number}`),
  )

// `before` decides whether the late answer of the page left behind arrives before or after the
// answer for the menu now open.
for (const { name, left, path, before } of [
  { name: 'another menu', left: FEAST, path: 'getStoreClassifyDetails', before: true },
  { name: 'a store’s page of table meals', left: MEALS, path: 'getStoreWaresPage', before: false },
])
  test(`dishes chosen on a menu stay chosen when ${name} loads late`, async ({ app }) => {
    await app.openAs(member, '/pages/shoppingcart/index')
    // Only one request is held. In the first case both menus use the same path, and the second
    // request needs a hold of its own to be released separately.
    const answerLate = await app.hold(path, 1)
    // Listening starts before the page opens; otherwise a quick request could slip by and the test
    // would wait in vain.
    const asked = app.page.waitForRequest(request => request.url().endsWith(path))
    await app.open(left)
    await asked
    await app.page.goBack()
    const answer = await app.hold('getStoreClassifyDetails', 1)
    const menu = app.page.waitForRequest(/getStoreClassifyDetails/)
    await app.open(CHICKEN)
    await menu
    const show = async () => {
      answer()
      await expect(bag(app)).toHaveText('6')
    }
    if (!before) await show()
    answerLate()
    // An answer that is rightly ignored leaves no sign to wait for, so a short pause gives a wrong
    // change the time to show.
    await app.page.waitForTimeout(300)
    if (before) await show()
    await press(app, '增加羊肉抓饭')
    await expect(bag(app)).toHaveText('7')
    // The bag held six pieces, two of them this dish. One more makes seven and three, and a single
    // save shows that nothing was sent on behalf of the other page.
    await expect.poll(() => saved(app)).toEqual(['羊肉抓饭 3'])
  })

test('the cart and the menu show the same number of a dish, even before a change is saved', async ({ app }) => {
  const lamb = '羊肉抓饭'
  const { page } = app
  await app.openAs(member, '/pages/shoppingcart/index')
  // The `!` is sound because a promise runs its executor at once, so `save` is set before it can
  // be called.
  let save!: () => void
  const saving = new Promise<void>(resolve => (save = resolve))
  // Only the first update waits for `save()`; `fallback` then hands it on to the remaining
  // handlers. Meanwhile the menu opens with a change the back end doesn't know yet.
  await page.route('**/updateShopCart', route => saving.then(() => route.fallback()), { times: 1 })
  await press(app, `增加${lamb}`)
  await expect(count(app, lamb)).toHaveText('3')
  const openMenu = async () => {
    await press(app, lamb)
    await expect.poll(app.route).toBe('pagesShop/menu/index')
  }
  await openMenu()
  await page.waitForTimeout(1000)
  save()
  await press(app, `增加${lamb}`)
  await expect(count(app, lamb)).toHaveText('4')
  await app.answers()

  // The cart's own answer is held, so the 4 must come from what the app already knows. The tap to
  // 5 happens before that older answer is released, which must not undo it.
  const cart = await app.hold('getShopCartPage')
  await app.page.goBack()
  await expect(count(app, lamb)).toHaveText('4')
  await press(app, `增加${lamb}`)
  await expect(count(app, lamb)).toHaveText('5')
  cart()
  await openMenu()
  await expect(count(app, lamb)).toHaveText('5')
})

test('emptying the cart of a menu leaves the dishes of other stores in the cart', async ({ app }) => {
  const { page, screen } = app
  const popup = page.getByRole('dialog', { name: '已选商品' })
  await app.openAs(member, '/pages/shoppingcart/index')
  await press(app, '大盘鸡')
  await bag(app).click()
  // The total is 98 + 2 × 32 + 3 × 19.9 = 221.7. The 6 right after the last dish's 3 is the number
  // on the bag: 1 + 2 + 3. Removing the 98 leaves 123.7, and another 32 makes 155.7.
  await expect(popup).toContainText(/绿洲大盘鸡大盘鸡98元1羊肉抓饭32元2司机暖心套餐19\.9元36\s*总计：221\.7元/)
  await popup.getByRole('button', { name: '减少大盘鸡' }).click()
  await expect(popup).toContainText('总计：123.7元')
  await popup.getByRole('button', { name: '增加羊肉抓饭' }).click()
  await expect(popup).toContainText('总计：155.7元')
  await popup.getByRole('button', { name: '清空' }).click()
  await expect(popup).toBeHidden()
  await expect(bag(app)).toHaveText('')
  await bag(app).click()
  // A tap on an empty bag must not open the popup.
  await expect(bag(app)).toHaveAttribute('aria-expanded', 'false')
  await app.page.goBack()
  // The sold-out dish isn't on the menu.
  await expect(screen.getByRole('article')).toContainText([/km\s*售罄整只椒麻鸡/, '丸子汤', '咸奶茶', '拿铁咖啡'])
})

test('a dish that a member adds while the app checks an earlier payment stays chosen', async ({ app }) => {
  const lamb = '招牌羊肉锅'
  await at(app, '12:00')
  await app.openAs(member, FEAST)
  await press(app, '增加每位餐具茶水', '去结算')
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await press(app, '立即支付')
  // The payment stays undecided although the member then taps 已支付, so the app still has an earlier
  // order to check when the menu returns.
  await app.outside('一直在支付中')
  await press(app, '已支付')
  await app.page.goBack()
  await app.answers()

  await app.screen.getByRole('button', { name: /^天山美食大院/ }).click()
  await expect.poll(app.route).toBe('pagesShop/periphery/detail')
  await app.answers()
  // Holds that check open while the member adds a dish; the listener on the next line proves that
  // it had begun.
  const answer = await app.hold('getOrderBaseInfo')
  const looks = app.page.waitForRequest(/getOrderBaseInfo/)
  await app.page.goBack()
  await looks
  await app.page.clock.runFor(3000)
  await press(app, `增加${lamb}`)
  await expect(bag(app)).toHaveText('2')
  // The listener is set before the clock moves, because running the timers is what is to bring
  // about the request for the menu.
  const menu = app.page.waitForResponse(/getStoreClassifyDetails/)
  await app.page.clock.runFor(3000)
  await app.page.clock.runFor(3000)
  await menu
  answer()
  await app.answers()
  // The tea set and the new dish make two. The late answer about the payment must not empty the
  // bag, and the last save must still contain the new dish.
  await expect(bag(app)).toHaveText('2')
  await expect.poll(async () => (await saved(app)).at(-1)).toBe(`${lamb} 1`)
})

test('an order still names the member’s table after a look at the store’s page', async ({ app }) => {
  await at(app, '12:00')
  await app.openAs(member, `${FEAST}&storeTableId=12`)
  await app.screen.getByRole('button', { name: /^天山美食大院/ }).click()
  await expect.poll(app.route).toBe('pagesShop/periphery/detail')
  // The way back to the menu goes through the store's page, which has to hand the table on. The
  // page shows it as A12, while the order carries the id 12.
  await press(app, '点餐')
  await expect(app.screen.getByText('桌号：A12')).toBeVisible()
  await press(app, '增加每位餐具茶水', '去结算')
  await expect(app.screen.getByText('桌号:A12')).toBeVisible()
  await expect
    .poll(async () => (await app.sandbox.requests('createBaseOrder')).at(-1)?.data)
    .toMatchObject({ storeTableId: '12' })
})

/** Puts one of the table meals of the first store into the cart, and one of the second. */
async function orderOfBoth(app: App) {
  await press(app, '加入购物车')
  await app.screen.getByRole('tab').last().click()
  // Waits until the second store's meal is shown; tapping sooner could add the first one again,
  // and 购物车 2 stands for one meal of each.
  await expect(app.screen.getByRole('button', { name: '天山美食大院' })).toBeVisible()
  await press(app, '加入购物车', '购物车 2', '去结算')
}

// In the first row the time goes stale: 2400 seconds after 14:55 it is 15:35. In the second
// nothing passes, but 23 o'clock is too late for one of the two stores.
for (const { name, start, order, hour, later } of [
  {
    name: 'has passed',
    start: '14:55',
    order: (app: App) => press(app, '加入购物车', '购物车 1', '去结算'),
    later: 2400,
  },
  { name: 'is after closing time at one of its stores', start: '12:00', order: orderOfBoth, hour: '23', later: 0 },
])
  test(`a meal can’t be paid for if its chosen time ${name}`, async ({ app }) => {
    const { page, screen } = app
    await at(app, start)
    await app.openAs(member, MEALS)
    await order(app)
    await press(app, '预约')
    await screen.getByRole('radio', { name: '自定义时间' }).click()
    // Indexes start at 0, so this is the second column of the picker. `force` skips the checks
    // that would wait for the option to be uncovered.
    if (hour) await screen.locator('.van-picker-column').nth(1).getByText(hour, { exact: true }).click({ force: true })
    await press(app, '确认')
    await page.clock.fastForward(later * 1000)
    await screen.getByRole('radio', { name: '支付宝' }).click()
    await press(app, '立即支付')
    await expect(page.getByText('该时间已不可选，请重新选择就餐时间')).toBeVisible()
    expect(await app.sandbox.requests('payOrderBase')).toHaveLength(0)

    await screen.getByRole('radio', { name: '03月05日' }).click()
    await press(app, '确认', '立即支付')
    await app.outside('支付成功')
    // Still one request in total, so the refused attempt never reached the payment.
    expect(await app.sandbox.requests('payOrderBase')).toHaveLength(1)
  })

test('a member can pay for a table meal although the details of its store fail to load', async ({ app }) => {
  await at(app, '12:00')
  await app.sandbox.rule({ path: 'getAreaStoreDetail', fail: true })
  await app.openAs(member, MEALS)
  await press(app, '加入购物车', '购物车 1', '去结算')
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  // The details failed before and now stay unanswered, as the release function is not kept. Paying
  // must therefore not wait for them.
  await app.hold('getAreaStoreDetail')
  await press(app, '立即支付')
  await app.outside('支付成功')
})

test('when another table meal fails to load, the member can still add the one shown to the cart', async ({ app }) => {
  const { page, screen } = app
  await app.openAs(member, MEALS)
  const shown = screen.getByRole('heading', { level: 2, name: '家常拌面双人餐' })
  await expect(shown).toBeVisible()
  // The answer reports success but carries no data, and the page has to treat it as a failure. It
  // is installed after the first meal has loaded, so only the switch is affected.
  await page.route('**/getStoreWaresDetail', route => route.fulfill({ json: { success: true } }), { times: 1 })
  await screen.getByRole('tab').last().click()
  await expect(page.getByText('切换失败，请重试')).toBeVisible()
  await expect(shown).toBeVisible()
  await press(app, '加入购物车')
  // The cart must get the meal still on screen, not the one whose loading failed.
  await expect.poll(() => saved(app)).toEqual(['家常拌面双人餐 1'])
  await press(app, '购物车 1')
  const popup = page.getByRole('dialog')
  // Two meals at 59.9 make 119.8, and taking one away leads back to 59.9.
  for (const [change, total] of [
    ['增加', '119.8'],
    ['减少', '59.9'],
  ] as const) {
    await popup.getByRole('button', { name: change }).click()
    await expect(popup).toContainText(`总计：${total}元`)
  }
  await popup.getByRole('button', { name: '清空' }).click()
  await expect(screen.getByRole('button', { name: '购物车 0' })).toBeVisible()
  await screen.getByRole('button', { name: '绿洲大盘鸡' }).click()
  await expect(screen.getByRole('heading', { name: '绿洲大盘鸡' })).toBeVisible()
})

test('the table meal that a member has tapped stays chosen when the phone finds a new position', async ({ app }) => {
  const { page, screen } = app
  await app.openAs(member, MEALS)
  await expect(screen.getByRole('heading', { level: 2, name: '家常拌面双人餐' })).toBeVisible()
  await app.answers()
  // The known position is too old by now, so the tap makes the app look for a new one.
  await page.clock.fastForward('10:00')
  await page.context().setGeolocation({ latitude: 42.95, longitude: 89.18 })
  // The tapped meal's details are held for a while, so that the new position can come in before
  // them.
  const answer = await app.hold('getStoreWaresDetail')
  await screen.getByRole('tab', { name: '大盘鸡四人桌餐' }).first().click()
  await page.waitForTimeout(1000)
  answer()
  await app.answers()
  // Neither the new position nor answers that follow from it may move the choice back to another
  // meal; the save below confirms what is really chosen.
  await expect(screen.getByRole('heading', { level: 2, name: '大盘鸡四人桌餐' })).toBeVisible()
  await press(app, '加入购物车')
  await expect.poll(() => saved(app)).toEqual(['大盘鸡四人桌餐 1'])
})
