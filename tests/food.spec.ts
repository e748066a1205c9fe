import { expect, member, test, type App } from './app'

/** Sells 300 dishes from 08:00 to 22:00; something of the first category has to be ordered. */
const FEAST = 2421
const must = '每位餐具茶水'
/** Stands in two categories. */
const mutton = '红烧羊肉'

const at = (app: App, time: string) => app.page.clock.install({ time: `2026-03-05T${time}:00+08:00` })
const openMenu = (app: App) => app.openAs(member, `/pagesShop/menu/index?id=${FEAST}`)
const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).first().click()
const add = (app: App, dish: string) => press(app, `增加${dish}`)
const openTab = (app: App, name: string) => app.page.getByRole('navigation').getByRole('button', { name }).click()
const inCart = (app: App, dish: string) => app.screen.locator('.van-swipe-cell').filter({ hasText: dish })
/** The app opens one page a second. */
const mayOpenNext = (app: App) => app.page.waitForTimeout(1000)
/** The newest that the app has sent to a path. */
const sent = async (app: App, path: string) => (await app.sandbox.requests(path)).at(-1)?.data

async function payWith(app: App, channel: string, choice: string) {
  await app.screen.getByRole('radio', { name: channel }).click()
  await press(app, '立即支付')
  await app.page.frameLocator('iframe').getByRole('button', { name: choice, exact: true }).click()
}

test('from the home tab to a paid meal, while every answer comes late', async ({ app }) => {
  const { screen, page } = app
  test.slow()
  await at(app, '12:00')
  await app.sandbox.rule({ path: '*', delay: 1000 })
  await app.openAs(member)
  await press(app, '搜索服务区/店铺/商品')
  await screen.getByRole('searchbox').fill('天山美食大院')
  await mayOpenNext(app)
  await screen.getByRole('searchbox').press('Enter')
  await screen.locator('article').first().click()

  await press(app, '大院招牌')
  await add(app, mutton)
  await press(app, '未点必选品')
  await add(app, must)
  await press(app, '去结算')
  await press(app, '立即支付')
  await page.getByRole('button', { name: '确定' }).click()
  await page.frameLocator('iframe').getByRole('button', { name: '支付成功', exact: true }).click()
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  expect(await app.sandbox.requests('createBaseOrder')).toHaveLength(1)
  expect(await sent(app, 'saveOrderDiscountInfo')).toMatchObject({
    storeId: FEAST,
    baseAmount: 39,
    payAmount: 34,
    reserveTime: expect.stringMatching('2026/03/05 12:3'),
  })

  await press(app, '返回首页')
  await openTab(app, '购物车')
  await expect(inCart(app, '椒麻鸡')).toBeVisible()
  await expect(inCart(app, mutton)).toBeHidden()
})
