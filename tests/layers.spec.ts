import { expect, member, test, type App } from './app'

const button = (app: App, name: string | RegExp) => app.page.getByRole('button', { name, exact: true })

/** What only a button of its own closes, by its page, what opens it, and its name. */
const firm: [name: string, path: string, opens: string | RegExp, layer: string][] = [
  ['the address for a prize', 'pagesActivities/lattice/index?activityid=11', /GO/, '恭喜你中奖啦~'],
  ['the result of a scratch card', 'pagesActivities/activities/scratch?activityid=14', '刮一刮', '中奖了'],
  ['the keyboard for plates', 'pagesLz/mine/car', /^第1位/, '车牌键盘'],
]
for (const [name, path, opens, layer] of firm)
  test(`the back key leaves ${name}, and a tap beside it doesn't`, async ({ app }) => {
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

/** What opens right at a button, by its page, that button, and one of its rows. */
const menus: [name: string, path: string, opens: string | RegExp, row: string][] = [
  ['the menu of a product', 'pagesMall/view/product/detail?productId=101101', '更多', '个人中心'],
  ['the sort orders', 'pagesMall/view/product/list?keyword=枣', /^综合/, '价格排序从低到高'],
]
for (const [name, path, opens, row] of menus)
  test(`the back key closes ${name} and stays on the page`, async ({ app }) => {
    await app.openAs(member, `/${path}`)
    await button(app, opens).click()
    await expect(app.page.getByText(row)).toBeVisible()
    await app.page.goBack()
    await expect(app.page.getByText(row)).toBeHidden()
    expect(path).toContain(await app.route())
  })

test('a dimmed layer covers the title bar too', async ({ app }) => {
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

test('a question ends with its page', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/changename')
  await button(app, '确认').click()
  const question = app.page.getByRole('dialog', { name: '是否修改昵称？' })
  await expect(question).toBeVisible()
  await app.page.evaluate(() => (location.hash = '/pagesLz/servicearea/serviceareaList'))
  await expect(question).toBeHidden()
  await expect.poll(app.route).toBe('pagesLz/servicearea/serviceareaList')
})

test('a button that asks first is busy from the answer on', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/changename')
  const submit = app.screen.getByRole('button', { name: '确认' })
  await submit.click()
  const question = app.page.getByRole('dialog')
  await expect(question).toBeVisible()
  await expect(submit).toHaveAttribute('aria-busy', 'false')
  await app.sandbox.rule({ path: '*', delay: 1500 })
  await question.getByRole('button', { name: '确定' }).click()
  await expect(submit).toHaveAttribute('aria-busy', 'true')
})

test('keys go on inside a popup, leave it and turn a switch', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/add')
  const { keyboard } = app.page
  await app.screen.getByRole('button', { name: '所在地区' }).press('Enter')
  const popup = app.page.getByRole('dialog', { name: '所在地区' })
  await expect(popup).toBeFocused()
  await keyboard.press('Tab')
  await expect(popup.getByRole('button', { name: '取消' })).toBeFocused()
  await keyboard.press('Escape')
  await expect(popup).toBeHidden()

  const isDefault = app.screen.getByRole('switch')
  await isDefault.press('Space')
  await expect(isDefault).not.toBeChecked()
})
