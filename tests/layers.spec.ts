/*
 * Opens popups on many pages and checks what closes them, what the keys can reach meanwhile, and
 * where the focus goes afterwards. Tables supply a path, the button that opens the popup and a
 * text to find it by, and loops run through the rows. Going back is expected to close the popup
 * and leave the route as it was. Many steps wait until the popup is visible or focused before the
 * next key, because a key goes to whatever has the focus at that moment.
 */
import { expect, member, test, type App } from './app'

/**
 * `exact` only affects names given as strings; a regular expression matches as written. There is
 * no `first()` here, so an action fails if two buttons match.
 */
const button = (app: App, name: string | RegExp) => app.page.getByRole('button', { name, exact: true })

/** Popups that only their own button or the back key closes: the page, what opens the popup, and its title. */
const firm: [name: string, path: string, opens: string | RegExp, layer: string][] = [
  ['the form for a prize’s address', 'pagesActivities/lattice/index?activityid=11', /GO/, '恭喜你中奖啦~'],
  ['the result of a scratch card', 'pagesActivities/activities/scratch?activityid=14', '刮一刮', '中奖了'],
  ['the keyboard for car plates', 'pagesLz/mine/car', /^第1位/, '车牌键盘'],
]
for (const [name, path, opens, layer] of firm)
  test(`the back key closes ${name}, but a tap beside it doesn't`, async ({ app }) => {
    await app.openAs(member, `/${path}`)
    await button(app, opens).press('Enter')
    const dialog = app.page.getByRole('dialog', { name: layer })
    await expect(dialog).toBeVisible()
    await app.page.mouse.click(195, 20)
    await expect(dialog).toBeVisible()
    await app.page.goBack()
    await expect(dialog).toBeHidden()
    await expect(button(app, opens)).toBeEnabled()
    expect(path).toContain(await app.route())
  })

/** Popups of many pages: the page, what opens the popup, and its title. */
const popups: [path: string, opens: string | RegExp, layer: string][] = [
  ['pages/membercode/index', /^二维码/, '二维码'],
  ['pagesLz/address/add', /^所在地区/, '所在地区'],
  ['pagesLz/balance/index', /^全部/, '月份'],
  ['pagesLz/lostandfound/additems', /^遗失日期/, '遗失日期'],
  ['pagesLz/lostandfound/additems', /^物品分类/, '物品分类'],
  ['pagesLz/mine/car', /^第1位/, '车牌键盘'],
  ['pagesLz/setting/base', /性别/, '请选择性别'],
  ['pagesMall/view/product/detail?productId=101101', /^送至/, '配送至'],
  ['pagesMall/view/product/detail?productId=101101', '分享', '分享商品'],
  ['pagesMall/view/product/detail?productId=101101', '加入购物车', '选择规格'],
  ['pagesMerchant/order/index', /^\d{4}-\d\d/, '选择月份'],
  ['pagesPayment/order/index', /^\d{4}\/\d\d/, '选择月份'],
  ['pagesShop/servicearea/haveAMeal', /服务区/, '选择服务区'],
]
test('a popup that the back key has closed opens again', async ({ app }) => {
  // Thirteen rows, each opened and closed twice, make 26 rounds in a single test, so it gets a
  // longer limit.
  test.setTimeout(90_000)
  await app.openAs(member)
  for (const [path, opens, layer] of popups) {
    // Neighbouring rows with the same path don't load the page again, since setting an unchanged
    // hash does nothing; the second popup then opens on the page that the first one left behind.
    await app.page.evaluate(hash => (location.hash = hash), `/${path}`)
    await expect.poll(app.route).toBe(path.split('?')[0])
    const popup = app.page.getByRole('dialog', { name: layer })
    for (let time = 0; time < 2; time++) {
      await app.screen.getByRole('button', { name: opens, exact: true }).first().click()
      await expect(popup).toBeVisible()
      await app.page.goBack()
      await expect(popup).toBeHidden()
    }
  }
})

/** Menus that open right at a button: the page, the button, and a row of the menu. */
const menus: [name: string, path: string, opens: string | RegExp, row: string][] = [
  ['the menu of a product', 'pagesMall/view/product/detail?productId=101101', '更多', '个人中心'],
  ['the list of sort orders', 'pagesMall/view/product/list?keyword=枣', /^综合/, '价格排序从低到高'],
]
for (const [name, path, opens, row] of menus)
  test(`the back key closes only ${name}, and not the page`, async ({ app }) => {
    await app.openAs(member, `/${path}`)
    await button(app, opens).click()
    await expect(app.page.getByText(row)).toBeVisible()
    await app.page.goBack()
    await expect(app.page.getByText(row)).toBeHidden()
    expect(path).toContain(await app.route())
  })

test('a popup opens only once although the member taps several times while it loads', async ({ app }) => {
  // Holds the script file that the popup waits for. This has to come before the app opens, or the
  // file could already be loaded; both taps then fall into the wait.
  const arrive = await app.hold(/dialogs-.*\.js$/)
  await app.openAs(member, '/pagesLz/setting/base')
  for (let tap = 0; tap < 2; tap++) await button(app, /性别/).click()
  arrive()
  await app.page.getByRole('dialog').getByText('女', { exact: true }).click()
  // If both taps had opened a popup, the choice would close one and the other would still count
  // here.
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
})

test('a tap on the title bar above an open popup closes the popup, and not the page', async ({ app }) => {
  const product = 'pagesMall/view/product/detail'
  await app.openAs(member, `/${product}?productId=101101&goodsId=1011`)
  await button(app, '分享').click()
  await button(app, '生成海报').click()
  const poster = app.page.getByRole('dialog', { name: '商品海报' })
  await expect(poster).toBeVisible()
  await app.page.mouse.click(24, 24)
  await expect(poster).toBeHidden()
  expect(await app.route()).toBe(product)
})

test('after one popup has led to another and back, the focus returns to the button that opened it', async ({ app }) => {
  const errors: Error[] = []
  app.page.on('pageerror', error => errors.push(error))
  await app.openAs(member, '/pagesMall/view/product/detail?productId=101101')
  const row = button(app, /^送至/)
  await row.press('Enter')
  await button(app, '选择其他地址').press('Enter')
  await button(app, '返回我的地址').press('Enter')
  await expect(app.page.getByRole('dialog', { name: '配送至' })).toBeVisible()
  await app.page.keyboard.press('Escape')
  await expect(row).toBeFocused()
  expect(errors).toEqual([])
})

test('closing a question with the keyboard returns the focus to the button that asked it', async ({ app }) => {
  await app.openAs(member, '/pagesMember/writeoff/index?stationid=24')
  const spend = button(app, '立即核销').first()
  await spend.press('Enter')
  await expect(app.page.getByRole('dialog')).toBeFocused()
  await app.page.keyboard.press('Escape')
  await expect(spend).toBeFocused()
})

test('a question closes when its page is left', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/changename')
  await button(app, '确认').click()
  const question = app.page.getByRole('dialog', { name: '是否修改昵称？' })
  await expect(question).toBeVisible()
  // The hash changes while the question is still unanswered. The route is polled after the
  // question has closed, because closing it through the history could take the app back off the
  // new page.
  await app.page.evaluate(() => (location.hash = '/pagesLz/servicearea/serviceareaList'))
  await expect(question).toBeHidden()
  await expect.poll(app.route).toBe('pagesLz/servicearea/serviceareaList')
})

test('a button that first asks a question shows that it is busy only after the answer', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/changename')
  const submit = app.screen.getByRole('button', { name: '确认' })
  await submit.click()
  const question = app.page.getByRole('dialog')
  await expect(question).toBeVisible()
  await expect(submit).toHaveAttribute('aria-busy', 'false')
  // The delay is set only now, so it slows the requests that follow the answer: 1.5 seconds in
  // which the busy state can be seen.
  await app.sandbox.rule({ path: '*', delay: 1500 })
  await question.getByRole('button', { name: '确定' }).click()
  await expect(submit).toHaveAttribute('aria-busy', 'true')
})

/** The names of all buttons and menu items that a screen reader finds. */
async function readable({ page }: App) {
  // Only Chromium offers this protocol. The tree also lists ignored nodes, which are dropped, and
  // a node without a role becomes the text `undefined`, which the pattern doesn't match.
  const reader = await page.context().newCDPSession(page)
  const { nodes } = await reader.send('Accessibility.getFullAXTree')
  const found = nodes.filter(({ ignored, role }) => !ignored && /button|menuitem/.test(String(role?.value)))
  return found.map(({ name }) => String(name?.value))
}

/** Popups that keep keys and screen readers inside: the page, what opens the popup, and a button in it. */
const closed: [name: string, path: string, opens: string | RegExp, inside: string][] = [
  ['the popup for sharing', 'pagesMall/view/product/detail?productId=101101', '分享', '生成海报'],
  ['a menu', 'pagesMall/view/product/detail?productId=101101', '更多', '首页'],
  ['the list of sort orders', 'pagesMall/view/product/list?keyword=枣', '综合', '综合排序'],
  ['a question', 'pagesMember/info/changename', '确认', '我再想想'],
]
for (const [name, path, opens, inside] of closed)
  test(`keys and screen readers reach only ${name} while it is open`, async ({ app }) => {
    await app.openAs(member, `/${path}`)
    const { keyboard } = app.page
    const opener = app.screen.getByRole('button', { name: opens, exact: true })
    const layer = app.page.getByRole('dialog')
    for (const leave of [() => keyboard.press('Escape'), () => app.page.goBack()]) {
      await opener.press('Enter')
      await expect(layer).toBeFocused()
      // The tree can lag behind the screen, so this polls until the button inside is listed; only
      // then does the absence of 返回, which belongs to the page beneath, mean anything.
      await expect.poll(() => readable(app)).toContain(inside)
      expect(await readable(app)).not.toContain('返回')
      for (let stop = 0; stop < 8; stop++) {
        await keyboard.press('Tab')
        // Matches a focused element that isn't inside a dialog, so zero means that Tab hasn't
        // escaped to the page. If the layer has fewer than eight stops, the focus has to wrap
        // round to pass.
        await expect(app.page.locator(':focus:not([role=dialog] *)')).toHaveCount(0)
      }
      await leave()
      await expect(opener).toBeFocused()
      await expect.poll(() => readable(app)).toContain('返回')
    }
  })

test('when two popups close one after the other, the focus goes back to the button that opened each', async ({
  app,
}) => {
  await app.openAs(member, '/pagesMerchant/verify/ticketRecord')
  const { keyboard } = app.page
  await app.screen.getByRole('tab').last().click()
  const filter = button(app, '筛选')
  const days = button(app, /^开始时间/)
  await filter.press('Enter')
  await days.press('Enter')
  await expect(app.page.getByRole('dialog', { name: '开始时间' })).toBeFocused()
  // The first Escape may close only the upper popup: the button that opened it lies in the lower
  // one and can take the focus only while that is still open.
  await keyboard.press('Escape')
  await expect(days).toBeFocused()
  await keyboard.press('Escape')
  await expect(filter).toBeFocused()
})

test('no focus ring shows after taps that open and close a popup', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/add')
  const region = button(app, /^所在地区/)
  await region.tap()
  await button(app, '取消').tap()
  // The button does hold the focus, but `:focus-visible` matches only when the browser would show
  // a ring, which it doesn't for a button focused by touch.
  await expect(region).toBeFocused()
  await expect(app.page.locator(':focus-visible')).toHaveCount(0)
})

test('a member can choose a region and turn a switch with the keyboard', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/add')
  const region = button(app, /^所在地区/)
  await region.press('Enter')
  await button(app, '确认').focus()
  // From 确认, Tab enters the first column and two arrows reach 河北省; another Tab and one arrow reach
  // 唐山市 in the second. The two Shift+Tab below retrace that way to 确认, and Enter confirms.
  for (const key of ['Tab', 'ArrowDown', 'ArrowDown', 'Tab', 'ArrowDown']) await app.page.keyboard.press(key)
  // The list demands exactly three pressed buttons in this order; the empty text accepts whatever
  // the third column has chosen.
  await expect(app.page.getByRole('button', { pressed: true })).toContainText(['河北省', '唐山市', ''])
  for (const key of ['Shift+Tab', 'Shift+Tab', 'Enter']) await app.page.keyboard.press(key)
  await expect(region).toHaveText(/河北省-唐山市/)

  const isDefault = app.screen.getByRole('switch')
  await isDefault.press('Space')
  await expect(isDefault).not.toBeChecked()
})

test('the hidden button that deletes a dish from the cart appears while it has the keyboard focus', async ({ app }) => {
  await app.openAs(member, '/pages/shoppingcart/index')
  const remove = button(app, '删除大盘鸡')
  await button(app, '增加大盘鸡').focus()
  await app.page.keyboard.press('Tab')
  await expect(remove).toBeFocused()
  // At least nine tenths of the button must be on the screen, so a sliver at the edge isn't
  // enough. Once the focus has moved on, not even a sliver may remain.
  await expect(remove).toBeInViewport({ ratio: 0.9 })
  await app.page.keyboard.press('Tab')
  await expect(remove).not.toBeInViewport()
})
