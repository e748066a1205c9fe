/*
 * Covers the account page of the points shop, for a newcomer who has to register and for a member
 * who already has an account. The newcomer's tests log in first, then fill the registration form
 * and send it through 立即授权, where `app.outside` answers the request for the phone number. The
 * member's tests walk from the account page to the lists behind it and back. Rules and held or
 * broken answers in the sandbox show how the page copes when registering or loading goes wrong.
 */
import { expect, member, test, type App } from './app'

const centre = '/pagesShop/user/index'
const newcomer = '13900000123'
const register = 'appLogin/initUserPhoneNumber'

/**
 * `exact` keeps 登录 from matching 登录 | 注册. It has no effect on a regular expression, so those
 * callers anchor the name with `^` where needed.
 */
const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name, exact: true }).first().click()
const said = (app: App, text: string) => expect(app.page.getByText(text)).toBeVisible()

/**
 * Leaves the newcomer logged in but not registered: the account page still offers 登录 | 注册, and the
 * next press on it leads to the form.
 */
async function logInAsNewcomer(app: App) {
  await app.open(centre)
  await press(app, '登录 | 注册')
  await app.screen.getByPlaceholder('请输入手机号').fill(newcomer)
  await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await press(app, '登录')
  await expect.poll(app.route).toBe('pagesShop/user/index')
}

async function fillForm(app: App) {
  await app.screen.getByLabel('姓名').fill('古丽娜尔')
  await press(app, '女')
  // Typed key by key, so that the field handles each character. The stray x and the space are
  // dropped and the final x becomes a capital, which leaves the 18 characters 65010119900307123X.
  await app.screen.getByLabel('身份证号').pressSequentially('65010119900307x12 3x')
  await press(app, /^出生日期/)
  await app.page.getByRole('button', { name: '确认' }).click()
  await press(app, /^常用油品/)
  await app.page.getByRole('button', { name: '确认' }).click()
  await press(app, '第1位')
  // One press for each of the eight characters. `exact` matters here too, as 1 would otherwise
  // match the button 第1位 as well.
  for (const key of '新AD12345') await app.page.getByRole('button', { name: key, exact: true }).last().click()
  await app.page.getByRole('button', { name: '完成' }).click()
}

test('a new customer of the points shop can register, also after a first try was refused', async ({ app }) => {
  await logInAsNewcomer(app)
  await press(app, '登录 | 注册')
  await press(app, '立即授权')
  await said(app, '请填写姓名')
  await fillForm(app)

  await press(app, '立即授权')
  await app.outside('拒绝')
  await said(app, '请重新获取')
  // Applies to one request only, so the same form goes through on the next press without being
  // filled in again.
  await app.sandbox.rule({ path: register, fail: { msg: '该证件已被使用' }, times: 1 })
  await press(app, '立即授权')
  await app.outside('允许使用手机号')
  await said(app, '该证件已被使用')
  await expect(app.screen.getByLabel('身份证号')).toHaveValue('65010119900307123X')

  await press(app, '立即授权')
  await app.outside('允许使用手机号')
  await expect(app.screen.getByRole('heading', { name: '古丽娜尔' })).toBeVisible()
  await expect(app.screen.getByText('139****0123')).toBeVisible()

  const [request] = await app.sandbox.requests(register)
  // Looks at the whole history of the tab and not just at the current page, because a token in the
  // address of an earlier page would stay there.
  const addresses = await app.page.evaluate(() => navigation.entries().map(({ url }) => url))
  expect(addresses.join()).not.toMatch(new RegExp(`${request!.headers.token}|${String(request!.data.openid)}`))
})

test('a new customer gets to their account even if the answer to the registration gets lost', async ({ app }) => {
  await logInAsNewcomer(app)
  await press(app, '登录 | 注册')
  await fillForm(app)
  // Unlike a refusal, the registration does take place and just its answer is missing. The app has
  // to find the account without a second press.
  await app.sandbox.rule({ path: register, lose: true, times: 1 })
  await press(app, '立即授权')
  await app.outside('允许使用手机号')
  await expect(app.screen.getByRole('heading', { name: '古丽娜尔' })).toBeVisible()
})

test('a member finds their orders, refunds and addresses on the account page of the points shop', async ({ app }) => {
  const { screen } = app
  // Used on several pages in turn: it matches whatever articles the current page shows.
  const entries = screen.getByRole('article')
  await app.noteLinks()
  await app.openAs(member, centre)
  await expect(screen.locator('header img')).toHaveAttribute('src', /people/)
  await expect(screen).toHaveText(
    /林晓路138\*{4}0001126\.80 余额3 优惠券2680 积分.*待付款 2 待收货 7 已完成  退换\/售后 1.*当前版本号：\d/s,
  )
  await press(app, '联系我们')
  await expect(app.page.getByRole('dialog')).toHaveText(/08:00-22:00.*客服电话：.*取消/s)
  await app.page.getByRole('dialog').getByRole('button', { name: '客服电话' }).click()
  await expect(app.page).toHaveTitle(/^tel:\d+$/)
  await app.page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  // `shown` holds patterns that must appear in this order, though not for every entry. 待收货 has
  // seven entries but one pattern, so the number is checked separately.
  for (const [state, count, ...shown] of [
    ['待收货', 7, /商品准备中/],
    ['待付款', 2, /薰衣草蜂蜜/, /天山冰箱贴/],
    ['已完成', 1, /原味奶酪条.*共3件商品，合计：￥78\.00/s],
  ] as const) {
    // The name of the button goes on after the state with a number, such as 待收货 7, hence a pattern
    // for its beginning.
    await press(app, new RegExp(`^${state}`))
    await expect(screen.getByRole('tab', { selected: true })).toHaveText(state)
    await expect(entries).toContainText(shown)
    await expect(entries).toHaveCount(count)
    await app.page.goBack()
  }
  for (const [name, route] of [
    ['我的卡券', 'pagesShop/coupons/index'],
    ['在线客服', 'pagesLz/customerservice/message'],
  ] as const) {
    await press(app, name)
    await expect.poll(app.route).toBe(route)
    await app.page.goBack()
  }
  await press(app, '收货地址')
  await expect(entries.last()).toHaveText(/林晓路13800000001默认 .*人民路 12 号/)
  await app.page.goBack()
  await press(app, /^退换\/售后/)
  // With `toHaveText`, a list has to match in number and order, so this also proves that there are
  // exactly three refunds.
  await expect(entries).toHaveText([
    /订单号：\d{20}.*和田灰枣￥28\.00x2.*共2件商品，合计：￥56\.00商家审核中.*撤销申请/s,
    /￥299\.00.*退款失败.*重新申请/s,
    /退款成功.*查看详情/s,
  ])
  await expect(entries.first().locator('img')).toHaveAttribute('src', /goods/)
  await entries.first().getByRole('button', { name: '撤销申请' }).click()
  await said(app, '撤销成功')
  await expect(entries).toHaveCount(2)
  await press(app, '查看详情')
  await expect(screen).toHaveText(/退款成功.*退款总额￥416\.90/s)
})

test('a link to the registration of the points shop opens the account page instead', async ({ app }) => {
  // The link brings a token and an openid of its own. The app must not register anyone with them
  // and goes to the account page.
  const brought = encodeURIComponent(JSON.stringify({ token: 'theirs', openid: 'theirs', page: centre }))
  await app.open(`/pagesShop/login/index?arguments=${brought}`)
  await expect.poll(app.route).toBe('pagesShop/user/index')
})

test('a member whose account takes long to load can load it again', async ({ app }) => {
  const answer = await app.hold('appLogin/getUserInfo')
  await app.openAs(member, centre)
  // The request has to be on its way before the clock moves, or the time would pass without
  // anything waiting.
  await expect.poll(() => app.sandbox.requests('appLogin/getUserInfo')).not.toEqual([])
  const retry = app.screen.getByRole('button', { name: '加载失败，点击重试' })
  await expect(retry).toBeHidden()
  await app.page.clock.runFor(15_000)
  await expect(retry).toBeVisible()
  // Released only after the button has appeared, so that the time limit and not the answer brings
  // it up.
  answer()
  await retry.click()
  await expect(app.screen.getByText('126.80')).toBeVisible()
})

test('a member whose account can’t be loaded isn’t sent to the registration', async ({ app }) => {
  // Two failures use up the first load and the first retry. The second retry gets a real answer.
  await app.breakGateway('appLogin/getUserInfo', 2)
  await app.openAs(member, centre)
  const retry = app.screen.getByRole('button', { name: '加载失败，点击重试' })
  await retry.click()
  await retry.click()
  await expect(app.screen.getByText('126.80')).toBeVisible()
})
