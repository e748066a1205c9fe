/*
 * Checks the member's own page: what visitors, members and colleagues see there, where its entries
 * lead, and how it copes with failed requests, an ended session and interrupted loading. Tests log
 * in through the app fixture, shape the answers with sandbox rules, and read the wallet's numbers
 * through one helper. Some leave the page and return, because that is what makes it ask the server
 * again.
 */
import { colleague, expect, member, standIns, test, type App } from './app'

const mine = '/pages/mine/index'
/**
 * Finds a button by part of its name, since the name also holds the amount, and takes the number
 * in bold inside it.
 */
const asset = (app: App, label: string) => app.screen.getByRole('button', { name: label, exact: false }).locator('b')

test('a visitor who taps the daily sign-in is asked to log in', async ({ app }) => {
  await app.open(mine)
  await expect(asset(app, '优惠券')).toHaveText('0')
  await expect(app.screen.getByText('提货券')).toBeHidden()
  await expect(app.screen.getByText('内部钱包')).toBeHidden()
  await app.screen.getByText('签到').click()
  await expect(app.page.getByText('请先登录')).toBeVisible()
  await app.screen.getByText('登录/注册').click()
  await expect(app.page.locator('[data-route="pagesExtras/login/account"]')).toBeVisible()
})

test('a member sees their own wallet and car on their page', async ({ app }) => {
  await app.openAs(colleague, mine)
  // With the s flag the dots also match line breaks, so the pattern fixes the order of the blocks
  // and not their layout.
  await expect(app.screen).toContainText(
    /天山来客.*白银会员.*内部会员.*486.20.*内部钱包.*860.*积分.*4.*优惠券.*新B·70365.*0#.*货车.*挂车/s,
  )
  await expect(app.screen.getByText('合作商户')).toBeHidden()
})

test('a member who works in a shop sees the button for merchants', async ({ app }) => {
  await app.openAs(member, mine)
  await expect(app.screen.getByText('合作商户')).toBeVisible()
  await expect(app.screen.getByText('内部钱包')).toBeHidden()
})

test('from their page, a member gets to their settings, news, orders, points and coupons', async ({ app }) => {
  await app.openAs(member, mine)
  const { screen } = app
  // The second entry of a row is a locator made before the tap but looked up afterwards, so it is
  // searched for on the page that the tap opens.
  for (const [entry, found] of [
    ['林间小路', screen.getByText('注册时间')],
    ['全部订单', screen.getByRole('tab', { name: '全部', selected: true })],
    ['待发货', screen.getByRole('tab', { name: '待发货', selected: true })],
    ['2680 积分', screen.getByText('2680')],
    [/^\d+ 优惠券$/, screen.getByText('未使用')],
    [/^消息$/, screen.getByText('查看详情')],
    ['在线客服', screen.getByRole('button', { name: '更多', exact: true })],
  ] as const) {
    await screen.getByRole('button', { name: entry }).click()
    await expect(found.first()).toBeVisible()
    // Needed besides the text, because a text such as 2680 stands on the member's page too. Routes
    // come without the leading slash, which slice removes.
    await expect.poll(app.route).not.toBe(mine.slice(1))
    await app.page.goBack()
  }
})

test('a member gets points for the daily sign-in only once a day', async ({ app }) => {
  await app.openAs(member, mine)
  await expect(asset(app, '积分')).toHaveText('2680')
  await app.screen.getByText('签到').click()
  await expect(app.page.getByRole('dialog', { name: '签到成功' })).toContainText(/获得以下奖品.*积分x2.*我的-积分/s)
  await app.page.getByText('我知道了').click()
  // The two points of the prize are added at once: 2680 becomes 2682, and a second sign-in must
  // leave it there.
  await expect(asset(app, '积分')).toHaveText('2682')
  await app.screen.getByText('签到').click()
  await expect(app.page.getByText('今日已签到')).toBeVisible()
  await expect(asset(app, '积分')).toHaveText('2682')
})

test('a member still sees their points when requests fail, but not once the session has ended', async ({ app }) => {
  const visit = async (name: string) => {
    await app.page.getByRole('button', { name }).click()
  }
  const comeBack = async () => {
    await visit('首页')
    // Listening starts before the tap that causes the request and is awaited after it; the other
    // way round a quick answer could be missed.
    const answer = app.page.waitForResponse('**/getMemberCapital')
    await visit('我的')
    await answer
  }

  await app.openAs(member, mine)
  await expect(app.screen.getByText('新A·6T829')).toBeVisible()
  await expect(asset(app, '积分')).toHaveText('2680')

  // From here on requests fail, and the page has to keep the name, points and car that it already
  // showed.
  await app.sandbox.rule({ path: '*', fail: true })
  await comeBack()
  await expect(app.screen.getByText('林间小路')).toBeVisible()
  await expect(asset(app, '积分')).toHaveText('2680')
  await expect(app.screen.getByText('新A·6T829')).toBeVisible()

  // Ends the failures, so that the next answer says that the session is over; unlike a failure,
  // this must clear the member's data.
  await app.sandbox.rule({ path: '*' })
  await app.sandbox.do('expireSession')
  await comeBack()
  await expect(app.screen.getByText('登录/注册')).toBeVisible()
  await expect(asset(app, '积分')).toHaveText('0')
  await expect(app.screen.getByText('新A·6T829')).toBeHidden()
})

test('the member’s page shows the fuel account, invitation code and car if the operator switches them on', async ({
  app,
}) => {
  // Has to come before the page opens, since the blocks are part of what it loads.
  await app.sandbox.do('showAllBlocks')
  await app.openAs(member, mine)
  await expect(app.screen).toContainText(
    new RegExp(
      [
        '2680 积分.*我的订单.*全部订单.*待支付 待发货 待收货 待评价 退款/售后.*我的服务.*客服服务 我的地址 精选 合作商户 道路救援',
        '高速加油自动抵扣 去绑定.*邀请有礼 邀请码 YQ80001.*每日签到 签到领好礼 去签到',
        '储值有礼.*加油账户.*200元 赠送5元.*500元 赠送20元\\+100积分.*2000元 赠送礼品若干.*加气账户',
        '充电车辆.*全部车辆.*新A·D12345',
      ].join('.*'),
      's',
    ),
  )
  await expect(app.screen.getByText('通用账户')).toBeHidden()
  await expect(app.screen.locator('img:not([src])').or(standIns(app.screen))).toHaveCount(0)

  const streak = app.screen.getByRole('button', { name: '每日签到' })
  await expect(streak).toContainText('去签到')
  await app.screen.getByText('签到', { exact: true }).click()
  await expect(streak).toContainText('已连续签到 1天')
  await app.page.getByText('我知道了').click()
  await app.screen.getByRole('button', { name: /绑定车牌，高速加油自动抵扣/ }).click()
  await expect.poll(app.route).toBe('pagesLz/mine/carlist')
  await app.page.goBack()
  await app.screen.getByRole('button', { name: /赠送20元\+100积分/ }).click()
  // The offer with 20 yuan and 100 points on top is the one for 500, so the form must open with
  // that amount filled in.
  await expect(app.screen.getByRole('textbox', { name: '充值金额' })).toHaveValue('500')
})

test('a banner without a link opens nothing', async ({ app }) => {
  await app.sandbox.do('showAllBlocks')
  await app.openAs(member, mine)
  const banner = (number: number) => app.screen.getByRole('img', { name: `活动${number}` })
  await banner(3).dispatchEvent('click')
  // That nothing opens can only be seen after giving a frame time to appear.
  await app.aSecondLater()
  await expect(app.page.locator('iframe')).toHaveCount(0)
  // The same kind of click on a banner with a link does open a frame, which shows that these
  // events reach the banners.
  await banner(2).dispatchEvent('click')
  await expect(app.page.locator('iframe')).toBeVisible()
})

// A row names the page, the request that is held back, and a text that appears only with its
// answer.
for (const [what, at, path, text] of [
  ['points', mine, 'getMemberCapital', '2680'],
  ['car', mine, 'getMemberCarList', /^新/],
  ['kinds of coupons', '/pagesMember/coupon/index', 'getCouponTotal', /^油气券/],
  ['account with the points shop', '/pagesShop/user/index', 'appLogin/getUserInfo', '126.80'],
  ['activities', '/pagesMember/distribution/index', 'getWechatDistributorPromotionPage', /^邀好友加油/],
  ['classes of goods', '/pagesShop/home/list', 'getKaufhofClass', '车载用品'],
] as const)
  test(`a page still loads while the member keeps switching to other apps: ${what}`, async ({ app }) => {
    const others = await app.hold(path)
    // Holds a single request apart from the rest, so that its answer can be let through while
    // those sent on later returns still wait.
    const first = await app.hold(path, 1)
    await app.openAs(member, at)
    for (let look = 1; look <= 2; look++) {
      // Waits until the request of this round is on its way, one and then two, so that each switch
      // interrupts a load that has begun.
      await expect.poll(async () => (await app.sandbox.requests(path)).length).toBeGreaterThanOrEqual(look)
      await app.lookAway()
    }
    first()
    // The first answer alone has to fill the page, though newer requests are still unanswered.
    await expect(app.screen.getByText(text).first()).toBeVisible()
    others()
  })
