/*
 * Plays a member or a visitor who claims, picks and spends coupons, and checks both the screen and
 * what reached the sandbox back end. A test shapes the back end with sandbox.rule or sandbox.do,
 * opens a page with app.open or app.openAs, taps by role and name, and lets expect wait for the
 * outcome. A rule has to stand before the tap whose request it should change. Requests are counted
 * where the screen alone can't show that a claim was held back.
 */
import { expect, member, test, type App, todayAt } from './app'
import { scan } from './scanner'

const coupons = '/pagesLz/coupon/list'
const collectLink = (id: number) => `/pagesActivities/rollLink/index?id=${id}`

const press = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()
const choose = (app: App, name: string) => app.screen.getByRole('tab', { name, exact: true }).click()
/**
 * The name only has to occur somewhere in the article's text. If two coupons contain it, both
 * match, and a click on them fails.
 */
const coupon = (app: App, name: string) => app.screen.getByRole('article').filter({ hasText: name })

test('a member can claim a campaign’s coupon once a day, and use it at a counter', async ({ app }) => {
  await app.openAs(member, '/pagesLz/interaction/index')
  await expect(app.screen).toContainText(
    /登录途憩账号，自动领取途憩消费券.*途憩消费达标\d+元，可领取国网充电优惠券.*每日限领 1 张途憩券.*可在途憩「我的/s,
  )
  // The delay keeps the first claim unanswered while the second click of the double click lands.
  // One recorded request then shows that the second click sent nothing.
  await app.sandbox.rule({ path: 'claimInteractionCoupon', delay: 500 })
  await app.screen.getByRole('button', { name: '立即领取' }).dblclick()
  await press(app, '前往')
  expect(await app.sandbox.requests('claimInteractionCoupon')).toHaveLength(1)

  await coupon(app, '途憩消费券').click()
  // The code is read out of the picture itself, so the counter gets what a scanner would see
  // there.
  const code = await scan(app.page.getByRole('img', { name: '二维码' }))
  await app.sandbox.do('useCode', { code })
  await press(app, '关闭')
  await expect(coupon(app, '途憩消费券')).toBeHidden()
  await choose(app, '已使用')
  await expect(coupon(app, '途憩消费券')).toBeVisible()

  await app.page.goBack()
  // The day's coupon has been used by now, so this also checks that the limit counts claims and
  // not the coupons left.
  await press(app, '立即领取')
  await expect(app.page.getByText('今日已领取，明天再来吧')).toBeVisible()
})

test('a coupon that was just used at a counter can’t be used for a meal in the app as well', async ({ app }) => {
  const { screen, sandbox } = app
  const offered = screen.getByRole('button', { name: '请选择优惠券' })
  const pay = () => screen.getByRole('button', { name: '立即支付' }).click()
  await app.openAs(member, '/pagesShop/menu/index?id=2401')
  await screen.getByRole('button', { name: '去结算' }).click()
  await expect(offered).toContainText('3张可使用')
  await offered.click()
  await screen.getByRole('checkbox', { name: '餐饮满减券 3元' }).click()
  await expect(screen.getByText('￥218.70')).toBeVisible()
  // Used behind the page's back after it was ticked, so the page still offers it and learns of the
  // use only when it tries to pay.
  await sandbox.do('useCode', { code: 'FD0003' })
  await pay()
  await expect(app.page.getByText('该券已核销')).toBeVisible()
  await expect(offered).toContainText('2张可使用')
  // The total falls although the coupon is gone: 218.70 is 221.70 less the coupon's 3, while
  // 216.70 is 221.70 less 5, the promotion that counts when no coupon is ticked.
  await expect(screen.getByText('￥216.70')).toBeVisible()
  await pay()
  await press(app, '确定')
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
})

for (const leaves of [false, true])
  test(`after ${leaves ? 'leaving the checkout' : 'a lost answer'}, a member is asked before paying again for a meal covered by a coupon`, async ({
    app,
  }) => {
    const { page, screen, sandbox } = app
    const pay = () => screen.getByRole('button', { name: '立即支付' }).click()
    const alipay = () => screen.getByRole('radio', { name: '支付宝' }).click()
    const offered = screen.getByRole('button', { name: '请选择优惠券' })
    // Hides the file's own choose, which taps a tab; this one opens the list of coupons and ticks
    // one.
    async function choose() {
      await offered.click()
      await screen.getByRole('checkbox', { name: /司机关怀券/ }).click()
    }
    // At this time, the store is open.
    await page.clock.install({ time: todayAt('12:00') })
    await app.openAs(member, '/pagesShop/menu/index?id=2421')
    await press(app, '增加每位餐具茶水')
    await press(app, '去结算')
    await alipay()
    await expect(offered).toContainText('可使用')
    await choose()
    if (leaves) {
      await app.holdRequests('payOrderBase')
      // Listening starts before the tap, since waitForRequest doesn't report earlier requests.
      // Waiting for it before going back makes sure that a payment is under way when the member
      // leaves.
      const sent = page.waitForRequest(/payOrderBase/)
      await pay()
      await sent
      await app.page.goBack()
      await press(app, '去结算')
      await alipay()
    } else {
      // Limited to one request, so the rule spoils the first payment and leaves the second attempt
      // alone.
      await sandbox.rule({ path: 'payOrderBase', late: true, times: 1 })
      await pay()
      await expect(page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
      await choose()
    }
    await pay()
    await expect(page.getByText('该订单可能已支付成功，请先查看是否已扣款，以免重复支付。是否继续支付？')).toBeVisible()
    await expect(page.locator('iframe')).toHaveCount(0)
  })

test('a visitor has to log in before claiming a campaign’s coupon', async ({ app }) => {
  await app.open('/pagesLz/interaction/index')
  await press(app, '立即登录领券')
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  expect(await app.sandbox.requests('claimInteractionCoupon')).toHaveLength(0)
})

for (const [outcome, status] of [
  ['once', 200],
  ['once although the answer gets lost', 502],
] as const)
  test(`a member gets the gifts behind a link ${outcome}`, async ({ app }) => {
    const { page, screen, sandbox } = app
    // Only the first load fails, so the page has to offer 重新加载, and the tap on it can succeed.
    await sandbox.rule({ path: 'findUserReceive', status: 502, times: 1 })
    await app.openAs(member, collectLink(1))
    await press(app, '重新加载')
    await expect(screen.getByRole('listitem')).toHaveText([
      /加油满200减20元\s*x2\s*使用规则\s*领取后0小时后起720小时内有效/,
      /便利店8\.5折券\s*x1\s*使用规则\s*有效期至20[\d-]+ 23:59:59/,
      ...[/50\s*赠送积分/, /￥\s*5\s*赠送余额/, /车载香薰\s*赠送礼品/],
    ])
    await expect(screen).toContainText(/该福利仅剩\s*368\s*份.*领取规则\s*每位会员每天可领取一次/s)

    // Both statuses share the expectations below: even after a 502, the member must end up with
    // the gifts, and with one set of them.
    await sandbox.rule({ path: 'immediatelyReceive', status })
    await press(app, '一键领取')
    await expect(page.getByRole('dialog').getByText('已达领取上限')).toBeVisible()
    await press(app, '我知道了')
    await expect(screen.getByRole('button', { name: '一键领取' })).toBeHidden()

    await screen.getByRole('listitem').filter({ hasText: '加油满200减20元' }).getByRole('button').click()
    await expect(coupon(app, '加油满200减20元')).toHaveCount(1)
    await app.open('/pages/mine/index')
    // A second award of the 50 points would show 2780 here.
    await expect(screen.getByRole('button', { name: '2730 积分' })).toBeVisible()
  })

test('a member isn’t told that they have got gifts when others have taken the last ones', async ({ app }) => {
  const { page, sandbox } = app
  await app.openAs(member, collectLink(1))
  await expect(app.screen.getByRole('button', { name: '一键领取' })).toBeVisible()
  await sandbox.rule({ path: 'immediatelyReceive', drop: true })
  const data = {
    countReceive: true,
    dayReceive: true,
    memberReceive: true,
    totalReceiveNumber: false,
    isReceive: false,
  }
  // Set up only after the button has shown, so the page's first load got the sandbox's answer and
  // a later one gets this.
  await page.route('**/findUserReceive', route => route.fulfill({ json: { success: true, code: 200, data } }))
  await press(app, '一键领取')
  await expect(page.getByRole('alert')).toContainText('网络')
  await expect(page.getByRole('dialog').getByText('已达领取上限')).toBeVisible()
  await press(app, '查看优惠券')
  await expect.poll(app.route).toBe('pagesMember/coupon/index')
})

for (const [id, text] of [
  [2, '已达领取上限'],
  [3, '对不起您不符合领取条件'],
  [4, '该福利链接不存在或已失效'],
] as const)
  test(`a member reads why they can’t get the gifts behind a link: ${text}`, async ({ app }) => {
    await app.openAs(member, collectLink(id))
    await expect(app.page.getByText(text)).toBeVisible()
    await expect(app.screen.getByRole('button', { name: /一键领取|重新加载/ })).toHaveCount(0)
  })

test('the list of the mall’s coupons loads more of them as the member scrolls', async ({ app }) => {
  await app.sandbox.rule({ path: 'login/tuqi/login', delay: 1500 })
  await app.openAs(member, `${coupons}?type=1`)
  const all = app.screen.getByRole('article')
  await expect(all).toHaveCount(10)
  await all.last().scrollIntoViewIfNeeded()
  await expect(all).toHaveCount(13)
  // Comes after both parts of the list have loaded, 10 coupons and then 3, so that it hits the
  // request which the other tab sends.
  await app.sandbox.rule({ path: 'coupon/list', fail: { msg: '优惠券维护中' } })
  await choose(app, '已使用')
  await expect(app.screen.getByText('优惠券维护中')).toBeVisible()
})

test('while the mall is closed, a link to the mall’s coupons opens the coupons for food', async ({ app }) => {
  await app.sandbox.do('closeMall')
  await app.openAs(member, `${coupons}?type=1`)
  await expect(coupon(app, '餐饮满减券 3元')).toBeVisible()
})

test('a meal can be paid for though the coupons never load', async ({ app }) => {
  const { screen } = app
  // The request stays open until answer is called, after the paid order has shown. So no step in
  // between can have waited for the coupons.
  const answer = await app.hold('/getUsableActivity')
  await app.openAs(member, '/pagesShop/menu/index?id=2401')
  await screen.getByRole('button', { name: '去结算' }).click()
  for (const name of ['立即支付', '确定']) {
    const button = app.page.getByRole('button', { name, exact: true })
    await app.sitOut(button)
    await button.click()
  }
  await app.outside('支付成功')
  await press(app, '已支付')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  answer()
})
