/*
 * Plays visitors and members who start on the home page: the question for their position, the
 * mall, the stores around them, the cart and updates of the app. State is prepared through the
 * browser context, for permissions and position, and through the sandbox, for what the back end
 * answers. Many checks are that something does not appear, and these come after a wait for a sign
 * that the page had its chance to show it.
 */
import { expect, member, test, type App } from './app'

const home = '/pages/home/index'
const android =
  'Mozilla/5.0 (Linux; Android 14; HUAWEI ALN-AL00) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0 Mobile Safari/537.36'

const cards = (app: App) => app.screen.locator('article')

test.describe('on the first start', () => {
  // Starts without any permission, so that a test can grant the position at the moment the visitor
  // would.
  test.use({ permissions: [] })

  test('a visitor who allows the app to use their position sees the name of their city', async ({ app, context }) => {
    await app.open(home)
    await expect(app.page.getByText('获取定位信息')).toBeVisible()
    // Permission and position have to be set before the tap, which makes the app read them.
    await context.grantPermissions(['geolocation'])
    await context.setGeolocation({ latitude: 42.95, longitude: 89.18 })
    await app.page.getByRole('button', { name: '允许' }).click()
    await expect(app.screen.getByRole('button', { name: '吐鲁番市' })).toBeVisible()

    // From here on the lookup of the city fails, so after the reload the name can only come from
    // what the app has kept.
    await app.sandbox.rule({ path: '/regeo', fail: true })
    await app.page.reload()
    await expect(app.screen.getByRole('button', { name: '吐鲁番市' })).toBeVisible()
  })

  test('a visitor who refuses to share their position isn’t asked again', async ({ app }) => {
    await app.open(home)
    await app.page.getByRole('button', { name: '暂不' }).click()
    await app.page.reload()
    await expect(app.screen.getByText('行悦商城', { exact: true })).toBeVisible()
    // A check for something hidden passes at once, so the question first gets time to appear.
    await app.page.waitForTimeout(800)
    await expect(app.page.getByText('获取定位信息')).toBeHidden()
    await expect(app.screen.getByRole('button', { name: '乌鲁木齐市' })).toBeVisible()
  })

  test('a visitor who allows their position later, in the phone’s settings, sees their new city', async ({
    app,
    context,
  }) => {
    await app.open(home)
    await app.page.getByRole('button', { name: '暂不' }).click()
    // After a refusal the way back is a tap on the city, which leads to the phone's settings.
    await app.screen.getByRole('button', { name: '乌鲁木齐市' }).click()
    await app.page.getByRole('button', { name: '去设置' }).click()
    await context.grantPermissions(['geolocation'])
    await context.setGeolocation({ latitude: 42.95, longitude: 89.18 })
    await app.outside('成功')
    // The permission was granted outside the app, and the new city is expected once the visitor
    // has left and come back.
    await app.lookAway()
    await expect(app.screen.getByRole('button', { name: '吐鲁番市' })).toBeVisible()
  })

  test('the question for the visitor’s position waits until they are back on the home page', async ({ app }) => {
    const dialogs = '**/dialogs-*.js'
    // The promise below runs its callback at once, so release is the real resolver before anything
    // calls it. The empty function only satisfies the compiler.
    let release = () => {}
    const released = new Promise<void>(resolve => (release = resolve))
    // Holds back the script with the dialogs, as a slow network would, so that the visitor can
    // leave home before the question is ready.
    await app.page.route(dialogs, async route => {
      await released
      await route.continue()
    })
    const leave = async () => {
      await expect(app.screen.getByText('行悦商城', { exact: true })).toBeVisible()
      await app.screen.getByRole('button', { name: '搜索服务区' }).click()
      await expect.poll(app.route).toBe('pagesLz/search/middle')
    }
    await app.open(home)
    await leave()
    // Changing the hash keeps the page alive, and with it the script still being fetched. Loading
    // the page anew would start over.
    await app.page.evaluate(hash => (location.hash = hash), `#${home}`)
    await leave()
    // Waits from before the release, or the answer could arrive unseen.
    const fetched = app.page.waitForResponse(dialogs)
    release()
    await (await fetched).finished()
    // The script has arrived but still has to run, so it gets a second to show the question on the
    // wrong page.
    await app.aSecondLater()
    await expect(app.page.getByText('获取定位信息')).toBeHidden()
    await app.page.goBack()
    await expect(app.page.getByText('获取定位信息')).toBeVisible()
  })
})

test('home shows neither the mall’s goods nor the way into it while the mall is closed', async ({ app }) => {
  await app.open(home)
  // The s flag lets the dots cross line breaks, so the pattern checks the order of the blocks over
  // the whole page.
  await expect(app.screen).toContainText(
    /行悦商城.*品质甄选.*进入行悦商城.*美食合集.*家的味道.*便民服务.*出行便捷无忧.*嘉岚农品专区.*更多.*苹果/s,
  )
  const tab = (name: string) => app.screen.getByRole('tab', { name, exact: true })
  await expect(tab('行悦专区')).toHaveAttribute('aria-selected', 'true')
  await expect(app.screen.getByRole('button', { name: '车载保温杯' })).toContainText('￥89.00')
  await tab('常规促销').click()
  await expect(tab('常规促销')).toHaveAttribute('aria-selected', 'true')
  // The attribute above tells only screen readers which tab is chosen; the weight checks that it
  // can also be seen.
  await expect(tab('常规促销'), 'looks chosen').toHaveCSS('font-weight', '600')
  await expect(app.screen.getByRole('button', { name: '玻璃水2L' })).toContainText('￥9.90')
  await expect(app.screen.getByText('车载保温杯')).toBeHidden()

  await app.sandbox.do('closeMall')
  await app.page.reload()
  // On a page that is still empty the mall would count as hidden, so a store has to be visible
  // first.
  await expect(cards(app).first()).toBeVisible()
  for (const text of ['嘉岚农品专区', '行悦专区', '进入行悦商城']) await expect(app.screen.getByText(text)).toBeHidden()
})

test('a visitor who taps on the city sees the stores around their new position', async ({ app, context }) => {
  await app.open(home)
  await app.screen.getByRole('tab', { name: '司机暖心餐' }).click()
  // Scrolls down first, so that finding the first card in view later proves that the list went
  // back to its top.
  await cards(app).nth(3).scrollIntoViewIfNeeded()
  await context.setGeolocation({ latitude: 42.95, longitude: 89.18 })
  await app.screen.getByRole('button', { name: '乌鲁木齐市' }).click()
  await expect(app.screen.getByRole('button', { name: '吐鲁番市' })).toBeVisible()
  await expect(cards(app).first()).toContainText('火焰山服务区')
  // The distance needs a digit other than zero: 12.5km fits, 0km does not.
  await expect(cards(app).first()).toContainText(/[1-9][\d.]*km.*分.*已售.*￥\d/)
  await expect(cards(app).first()).toBeInViewport()
  await cards(app).first().getByRole('button').click()
  await expect.poll(app.route).toBe('pagesShop/periphery/detail')
})

test('a tap on the raised button of the tab bar opens the member’s code, and nothing behind it', async ({ app }) => {
  await app.page.setViewportSize({ width: 390, height: 780 })
  await app.open(home)
  const tab = app.screen.getByRole('tab').nth(1)
  const button = app.page.getByRole('button', { name: '会员码' }).locator('span').first()
  const { x, y, width } = (await button.boundingBox())!
  // How far the tab lies below the button's top edge. A tab at 900 and a button at 700 give 200,
  // and scrolling by 200 puts the one behind the other.
  const distance = async () => (await tab.boundingBox())!.y - y
  // What still loads above the list moves the tabs, so scroll until they stay.
  await expect(async () => {
    await app.screen.locator('.page__body').evaluate((body, by) => body.scrollBy(0, by), await distance())
    // Throws while the two are 5 pixels or more apart, which makes toPass scroll and measure
    // again.
    expect(Math.abs(await distance())).toBeLessThan(5)
  }).toPass()
  // Taps the middle of the button, 6 pixels below its top edge, where the list's tab now lies
  // behind it.
  await app.page.mouse.click(x + width / 2, y + 6)
  await expect.poll(app.route).toBe('pages/membercode/index')
})

test('a visitor who comes back to home finds the same list, scrolled to the same place', async ({ app }) => {
  await app.open(home)
  await app.screen.getByText('司机暖心餐').click()
  await expect(cards(app)).toHaveCount(5)
  await cards(app).last().scrollIntoViewIfNeeded()
  await app.page.mouse.wheel(0, 2000)
  // Each part of the list that loads may make the next one load.
  await app.answers()
  // Count, requests and place are noted only after loading has ended, or a late part of the list
  // would make the comparison fail.
  const count = await cards(app).count()
  expect(count).toBeGreaterThan(7)
  const requests = (await app.sandbox.requests('/getAreaStorePage')).length
  const place = await cards(app).nth(4).boundingBox()

  await app.screen.getByRole('button', { name: '搜索服务区' }).click()
  await expect.poll(app.route).toBe('pagesLz/search/middle')
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/home/index')
  // Checks once, without retrying: the whole list must be there on return and not grow back.
  expect(await cards(app).count()).toBe(count)
  // The scrolling may take a moment to be restored, so this retries. Each measurement is a new
  // object, hence toEqual.
  await expect.poll(() => cards(app).nth(4).boundingBox()).toEqual(place)
  expect(await app.sandbox.requests('/getAreaStorePage')).toHaveLength(requests)
})

test('a member who taps on a store of home comes to its menu', async ({ app }) => {
  await app.openAs(member, home)
  await app.screen.getByRole('tab', { name: '司机暖心餐' }).click()
  // Read before the tap, because the card is gone once the menu opens.
  const name = (await cards(app).first().getByRole('heading').textContent())!
  await cards(app).first().getByRole('button').click()
  await expect.poll(app.route).toBe('pagesShop/menu/index')
  await expect(app.screen).toContainText(name)
})

test('a member sees on every tab how much is in their cart', async ({ app }) => {
  await app.openAs(member, home)
  const tab = (name: string) => app.page.locator('nav').getByRole('button', { name })
  // The lookup matches part of the name, while this compares all of it, including the number 14.
  await expect(tab('购物车')).toHaveAccessibleName('购物车 14')
  await tab('我的').click()
  await expect.poll(app.route).toBe('pages/mine/index')
  await app.answers()
  await expect(tab('购物车')).toHaveAccessibleName('购物车 14')
})

test('a visitor can load the list of stores again after it has failed', async ({ app }) => {
  // Without a limit on its uses the rule holds until the reset, so the list can't recover by
  // retrying on its own.
  await app.sandbox.rule({ path: '/getAreaStorePage', fail: true })
  await app.open('/pagesLz/ordering/index')
  await expect(app.screen.getByText('系统繁忙')).toBeVisible()
  await app.sandbox.reset()
  await app.screen.getByText('重新加载').click()
  await expect(cards(app).first()).toBeVisible()

  await app.screen.getByRole('tab', { name: '精品水果' }).click()
  await expect(cards(app).first()).toContainText(/哈密瓜棚|阿克苏果园/)
})

test.describe('with another version published', () => {
  test.use({ userAgent: android })

  test('a visitor can put off an update of the app, but not a forced one', async ({ app }) => {
    await app.sandbox.do('offerVersion', { versionNumber: '9.8.7' })
    await app.open(home)
    const update = app.page.getByRole('dialog', { name: '发现新版本' })
    await expect(update).toContainText(/9\.8\.7.*路线规划更快/s)
    await app.page.getByRole('button', { name: '下次再说' }).click()
    await expect(update).toBeHidden()
    // Putting the update off lasts only until the app is loaded again.
    await app.page.reload()
    await expect(update).toBeVisible()
    // Going back closes the dialog, as the back button of a phone is expected to.
    await app.page.goBack()
    await expect(update).toBeHidden()

    await app.sandbox.do('forceVersion')
    await app.page.reload()
    // Once the notes of the update are visible the dialog is complete, so the missing button below
    // is really missing.
    await expect(app.page.getByText('更新内容：')).toBeVisible()
    await expect(app.page.getByText('下次再说')).toBeHidden()
    await app.page.getByRole('button', { name: '立即更新' }).click()
    await expect(app.page.frameLocator('iframe').getByText('appmarket://')).toBeVisible()
    await app.outside('成功')
    await app.screen.getByRole('button', { name: '搜索服务区' }).click()
    await expect.poll(app.route).toBe('pagesLz/search/middle')
  })

  test('a visitor isn’t offered an update when the back end names no version', async ({ app }) => {
    await app.sandbox.do('forceVersion', { versionCode: '' })
    await app.open(home)
    // Waits for the request and then its answer, so that the dialog had its chance to appear. One
    // request must do.
    await expect.poll(async () => (await app.sandbox.requests('/getNewestVersion')).length).toBe(1)
    await app.answers()
    await expect(app.page.getByText('更新内容：')).toBeHidden()
  })
})
