/*
 * Drives the app in a browser through spending, refunding and earning points, with a sandbox
 * behind it whose answers can be delayed, lost or made to fail. Each test opens the app itself
 * through `openAs`, then acts on the screen and checks both what is shown and, where double
 * payment matters, how many requests the sandbox has recorded. The expected balances follow from a
 * start at 2680 points, so a change to that figure or to a gift's price breaks several tests at
 * once.
 */
import { expect, member, test, type App } from './app'

const coupon = '便利店满50减5元券'
const mall = '/pagesMember/pointsmall/index'

/** Starts the app anew at a page, with nothing left in its memory. */
async function restart(app: App, path: string) {
  // Leaving for a blank page unloads the running document, so what the next page shows can't be
  // left over in its scripts. Storage kept by the browser survives this.
  await app.page.goto('about:blank')
  await app.open(path)
}

/**
 * Needs the list of gifts on screen and ends on the page of the gift. Waiting for the message
 * matters: a caller that restarts the app at once could otherwise cut the request off.
 */
const exchange = async (app: App) => {
  await app.screen.getByRole('button', { name: coupon }).click()
  await app.screen.getByRole('button', { name: '立即兑换' }).click()
  await expect(app.page.getByText('兑换成功')).toBeVisible()
}

test('a member gets their points back when they undo the exchange for a coupon', async ({ app }) => {
  // Locators are looked up anew at each use, so these two serve every page visited below: `newest`
  // is a gift in the mall, but a change of points or an exchange record elsewhere.
  const balance = app.screen.locator('header').filter({ hasText: '我的积分' }).last()
  const newest = app.screen.getByRole('article').first()
  await app.openAs(member, mall)
  await expect(balance).toContainText('2680')
  await expect(newest).toHaveText(/加油满200减10元券.*300 积分/s)
  await exchange(app)
  // The button takes no tap yet, since the member may still mean this exchange.
  const again = app.screen.getByRole('button', { name: '立即兑换' })
  // This state passes: the button becomes enabled again without a reload, as the double tap test
  // shows, so it has to be checked straight after the exchange.
  await expect(again).toBeDisabled()
  await expect(again).toHaveCSS('opacity', '0.4')
  await expect(app.screen.locator('img').first()).toHaveAttribute('src', /goods/)
  await expect(app.screen).toHaveText(/120 积分.*库存94.*便利店满50减5元券.*每月 仅可兑换 2次.*立即放入我的卡券/s)
  // Two exchanges a month are allowed and one is now used, which leaves 1.
  await expect(app.screen.getByText('剩余可兑换1次')).toBeVisible()
  await app.page.goBack()
  // 2680 - 120 = 2560. There is no restart before this, so the mall must update its balance within
  // the running app.
  await expect(balance).toContainText('2560')

  await restart(app, '/pagesMember/coupon/index')
  await expect(app.screen.getByText(coupon)).toBeVisible()
  for (const [history, change] of [
    ['/pagesMember/integral/index', /兑换便利店满50减5元券.*-120.*20[\d-]+ .*剩余积分：2560/s],
    ['/pagesLz/integral/index', /积分消费.*-120/s],
  ] as const) {
    await restart(app, history)
    await expect(balance).toContainText('2560')
    await expect(newest).toHaveText(change)
  }

  await restart(app, mall)
  await app.screen.getByRole('button', { name: '兑换记录' }).click()
  await expect(newest).toHaveText(/便利店满50减5元券.*兑换积分： 120分.*兑换日期： 20/s)
  await expect(newest.locator('img')).toHaveAttribute('src', /integral-record/)
  await app.screen.getByRole('button', { name: '撤销兑换' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('撤销成功，积分已退回')).toBeVisible()
  // An absent button counts as hidden, so the message has to be awaited first.
  await expect(app.screen.getByRole('button', { name: '撤销兑换' })).toBeHidden()

  await restart(app, '/pagesMember/integral/index')
  await expect(balance).toContainText('2680')
  // The refund is an entry of its own, and 2560 + 120 brings the balance back to 2680.
  await expect(newest).toContainText('+120')
  await restart(app, '/pagesMember/coupon/index')
  // Waits for the list to load, since the next check would also pass on a page that is still
  // empty.
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  await expect(app.screen.getByText(coupon)).toBeHidden()
})

test('for three days, the app offers to undo an exchange of points', async ({ app }) => {
  await app.openAs(member, mall)
  await exchange(app)
  await restart(app, '/pagesMember/pointsmall/record')
  const time = /[\d-]+ [\d:]{8}/.exec((await app.screen.getByRole('article').first().textContent())!)![0]
  // The shown time has no zone. The fixed offset gives the same instant whatever zone the test
  // machine is in.
  const bought = new Date(`${time}+08:00`).getTime()
  // Three days are 3 * 86,400 = 259,200 seconds. The offer still stands at exactly that age and is
  // gone one second later.
  for (const [seconds, isOffered] of [
    [259_200, true],
    [259_201, false],
  ] as const) {
    await app.page.clock.setFixedTime(bought + seconds * 1000)
    await restart(app, '/pagesMember/pointsmall/record')
    // Proves that the record has loaded, without which a missing button would mean nothing.
    await expect(app.screen.getByText(coupon)).toBeVisible()
    await expect(app.screen.getByRole('button', { name: '撤销兑换' })).toBeVisible({ visible: isOffered })
  }
})

test('a member pays points only once, even after a double tap or a lost answer', async ({ app }) => {
  await app.openAs(member, mall)
  await app.screen.getByRole('button', { name: coupon }).click()
  const exchange = app.screen.getByRole('button', { name: '立即兑换' })
  const exchanges = () => app.sandbox.requests('/gift/userGetGiftGoupon')
  await exchange.click()
  await expect(app.page.getByText('兑换成功')).toBeVisible()
  // The second tap of the double tap comes when the exchange is already done.
  await exchange.click({ force: true })
  // The forced click skips Playwright's wait for an enabled button. Counting only once the button
  // is back gives a wrongly accepted second tap time to show up as a request.
  await expect(exchange).toBeEnabled()
  expect(await exchanges()).toHaveLength(1)

  await app.page.getByText('兑换成功').waitFor({ state: 'hidden' })
  // The exchange goes through but its answer never arrives. The delay leaves time to see the
  // request counted and then block the lookup of records, before the app turns to it for the
  // outcome.
  await app.sandbox.rule({ path: '/gift/userGetGiftGoupon', lose: true, delay: 500 })
  await exchange.click()
  await expect.poll(async () => (await exchanges()).length).toBe(2)
  await app.sandbox.rule({ path: '/gift/findGetGiftByPage', drop: true })
  await expect(app.page.getByText('暂时查不到支付结果')).toBeVisible()
  // A rule with nothing but a path lifts the earlier one.
  await app.sandbox.rule({ path: '/gift/findGetGiftByPage' })
  await exchange.click()
  await expect(app.page.getByText('上一次兑换已成功')).toBeVisible()
  // Still 2: the last tap found the earlier exchange in the records and sent no new one.
  expect(await exchanges()).toHaveLength(2)
})

test('if the answer to undoing an exchange gets lost, the next try says that it has succeeded', async ({ app }) => {
  const undo = app.screen.getByRole('button', { name: '撤销兑换' })
  const agree = () => app.page.getByRole('button', { name: '确定' }).click()
  await app.openAs(member, mall)
  await exchange(app)
  await restart(app, '/pagesMember/pointsmall/record')
  await undo.click()
  // Set before agreeing, because the request goes out only after the confirmation.
  await app.sandbox.rule({ path: '/gift/userUndoGiftGoupon', lose: true, delay: 500 })
  await agree()
  await expect.poll(() => app.sandbox.requests('/gift/userUndoGiftGoupon')).toHaveLength(1)
  await app.sandbox.rule({ path: '/gift/findGetGiftByPage', drop: true })
  await expect(app.page.getByText('暂时查不到结果')).toBeVisible()
  await app.sandbox.rule({ path: '/gift/findGetGiftByPage' })
  await undo.click()
  await agree()
  await expect(app.page.getByText('操作成功')).toBeVisible()
  await expect(undo).toBeHidden()
  // The second try learns the outcome from the records, so undoing was requested just once.
  expect(await app.sandbox.requests('/gift/userUndoGiftGoupon')).toHaveLength(1)
})

test('a member can’t leave the page of a gift until the exchange has an answer', async ({ app }) => {
  await app.openAs(member, mall)
  await app.sandbox.rule({ path: '/gift/userGetGiftGoupon', delay: 3000, times: 1 })
  await app.screen.getByRole('button', { name: coupon }).click()
  await app.screen.getByRole('button', { name: '立即兑换' }).click()
  // Going back must happen while the request is pending, so the test first waits until it has been
  // sent.
  await expect.poll(async () => (await app.sandbox.requests('/gift/userGetGiftGoupon')).length).toBe(1)
  await app.page.goBack()
  await expect(app.page.getByText('兑换成功')).toBeVisible()
  // Shows that the first step back was held off and the gift is still on screen.
  await expect(app.screen.getByText('剩余可兑换1次')).toBeVisible()
  await app.page.goBack()
  await expect.poll(app.route).toBe('pagesMember/pointsmall/index')
})

test('a filter chosen while the gifts fail to load applies once they load', async ({ app }) => {
  await app.sandbox.rule({ path: '/user/findMyVirtualCardByAppIdOrUserId', status: 502 })
  await app.openAs(member, mall)
  const retry = app.screen.getByRole('button', { name: '重新加载' })
  await expect(retry).toBeVisible()
  await app.turnWheels('全部积分', '10000以上')
  // Choosing a filter must not hide the failure or the way to retry.
  await expect(retry).toBeVisible()
  await app.sandbox.rule({ path: '/user/findMyVirtualCardByAppIdOrUserId' })
  await retry.click()
  const gifts = app.screen.getByRole('article')
  // A list of patterns demands exactly these articles in this order. The gift at 10000 shows that
  // the lower bound is included.
  await expect(gifts).toHaveText([/车载冰箱.*18800/s, /应急启动电源.*10000/s])
  await expect(gifts.first().locator('img')).toHaveAttribute('src', /goods/)
  await expect(app.screen.getByText('2680')).toBeVisible()
  await app.turnWheels('默认排序', '最低')
  await expect(gifts).toHaveText([/应急启动电源/, /车载冰箱/])
  await expect(app.screen.getByRole('button', { name: '最低排序' })).toBeVisible()
  await app.turnWheels('10000以上', '5001-10000')
  // The gift at 10000 belongs to this range too, and comes last because the lowest-first order
  // outlives the change of filter.
  await expect(gifts).toHaveText([/折叠露营椅/, /行车记录仪/, /应急启动电源/])
})

test('a member who has spent points on another phone sees what is left when they come back to the app', async ({
  app,
}) => {
  await app.openAs(member, mall)
  await expect(app.screen.getByText('2680')).toBeVisible()
  // The points are spent while the app is out of view. 2680 - 1200 = 1480 must then appear without
  // a reload.
  await app.lookAway(() => app.sandbox.elsewhere('kvh5/do/giftCard/buyGiftCardByIntegral', { giftCardId: 3 }))
  await expect(app.screen.getByText('1480')).toBeVisible()
})

test('a member looks through their points by month and by kind', async ({ app }) => {
  const { screen } = app
  const changes = screen.getByRole('article')
  const month = screen.getByRole('heading', { name: /^\d\d月$/ })
  await app.openAs(member, '/pagesMember/integral/index')
  await expect(screen).toHaveText(/我的积分.*2680.*3550.*可累计积分.*380.*即将失效积分/s)
  const present = await month.innerText()
  await app.turnWheels('本月', '上月')
  await expect(month).not.toHaveText(present)
  await app.turnWheels('积分明细', '积分使用')
  await app.turnWheels('上月', '近半年')
  // A second month heading shows that the half-year list has arrived, so the count of zero below
  // isn't taken from the old one.
  await expect(month.nth(1)).toBeVisible()
  await expect(changes.filter({ hasText: /\+\d/ })).toHaveCount(0)
  await screen.getByRole('button', { name: '即将失效积分' }).click()
  await expect(app.page.getByText(/将于 \d{4}-12-31 过期/)).toBeVisible()

  await app.open('/pagesLz/integral/index')
  // `wrong` picks the entries that don't belong under a tab: gains under the used points, and
  // anything without a plus under the gained ones.
  for (const [tab, wrong] of [
    ['已使用', { hasText: /\+\d/ }],
    ['已获取', { hasNotText: /\+\d/ }],
  ] as const) {
    await screen.getByRole('tab', { name: tab }).click()
    await expect(screen.getByRole('tab', { selected: true })).toHaveText(tab)
    // An empty list would pass the next check, so at least one entry is required.
    await expect(changes.first()).toBeVisible()
    await expect(changes.filter(wrong)).toHaveCount(0)
  }
  await expect(changes).toContainText([/消费累计\+3620[\d-]+ /, /活动赠送\+80/])
  await app.sandbox.elsewhere('kvh5/do/giftCard/buyGiftCardByIntegral', { giftCardId: 3 })
  await app.pullDown()
  await expect(screen.getByText('1480')).toBeVisible()
  await screen.getByRole('button', { name: '积分规则' }).click()
  await expect(screen.getByRole('heading', { name: '三、积分清零' })).toBeVisible()
})

test('a member who checks in on the last of several days in a row gets a gift', async ({ app }) => {
  const days = app.screen.getByRole('listitem')
  await app.openAs(member, '/pagesMember/sign/index')
  // The index starts at 0, so the first text becomes 第1天2积分 and the last 第7天大礼包.
  await expect(days).toContainText(
    ['2积分', '5积分', '1优惠券', '1抽奖', '1余额', '10积分', '大礼包'].map((gift, day) => `第${day + 1}天${gift}`),
  )
  await app.screen.getByRole('button', { name: '立即签到' }).click()
  await expect(app.screen.getByText('你已连续签到 1 天')).toBeVisible()
  await expect(days.filter({ has: app.page.getByLabel('已签到') })).toHaveText(['第1天2积分'])
  await expect(app.screen.getByRole('button', { name: '今日已签到' })).toBeDisabled()

  await app.open('/pages/mine/index')
  await app.sandbox.do('keepStreak')
  await app.screen.getByText('天天有礼').click()
  const signIn = app.screen.getByRole('button', { name: '立即签到' })
  // Keeps the first tap's request open while the second tap lands, the moment at which a second
  // check-in could slip out.
  await app.sandbox.rule({ path: '/wechat/card/userSign', delay: 400 })
  await signIn.dblclick()
  await expect(app.screen.getByText('你已经完成本次的签到活动了')).toBeVisible()
  // One on the first day, and one on the last.
  expect(await app.sandbox.requests('/wechat/card/userSign')).toHaveLength(2)
  await app.screen.getByRole('button', { name: '查看礼品' }).click()
  await expect(app.screen.getByText('途憩出行大礼包')).toBeVisible()
  await app.page.goBack()
  // Without the exact match, longer texts that contain these two characters would match as well.
  await app.screen.getByText('签到', { exact: true }).click()
  await expect(app.page.getByText('今日已签到')).toBeVisible()
})

test('a member sees which packages they have bought or exchanged', async ({ app }) => {
  await app.openAs(member, '/pagesExtras/welfare/record')
  // The `$` makes the price the end of the text, so ￥990 would fail.
  await expect(app.screen.getByRole('article').first()).toHaveText(/高速洗车月卡.*数量：1.*时间：20.*￥99$/s)
})
