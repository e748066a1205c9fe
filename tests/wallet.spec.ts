/*
 * Checks the wallet's list of changes, its balance and the record of payments against the fixed
 * data of one sandbox member. Years are counted back from today, so the tests don't expire.
 * Payments are made in the sandbox behind the app's back, and the tests then look at which action
 * brings them to the screen.
 */
import { colleague, expect, test, todayAt } from './app'

test('a member sees how their wallet has changed in the chosen year', async ({ app }) => {
  await app.openAs(colleague, '/pagesLz/balance/index')
  await expect(app.screen).toContainText('我的余额（元）486.20 总金额 486.20')
  const newest = app.screen.getByRole('article').first()
  // The amounts belong together: 504.20 less 18 is 486.20, which is also the balance above.
  await expect(newest).toHaveText(
    /订单支付：NB\d+ 消费 ?-18变动前 ￥504.20 -> 变动后 ￥486.20购买商品：羊肉抓饭x1咸奶茶x220\d\d-/,
  )
  await app.screen.getByRole('button', { name: '归属店铺' }).click()
  await expect(app.screen).toContainText('员工餐饮补贴消费限制：允许消费店铺分类：餐饮、便利店店铺名称：途憩食堂')

  const thisYear = Number(todayAt('12:00').slice(0, 4))
  // Last year is over, so its December can be chosen below in whatever month the test runs.
  await app.turnWheels(/^\d{4}年$/, `${thisYear - 1}年`)
  await expect(app.screen.getByRole('article').filter({ hasText: '充值单位：澄蓝' }).first()).toHaveText(
    /^内部钱包充值 ?充值 ?\+.*变动前/,
  )
  await app.turnWheels(/^全部$/, '12月')
  await expect(app.screen.getByRole('heading', { level: 2 })).toHaveText(`${thisYear - 1}年12月`)
  // Only the year is turned, so the empty list is that of a single month ten years ago.
  await app.turnWheels(/^\d{4}年$/, `${thisYear - 10}年`)
  await expect(app.screen.getByText('该月暂无变动记录~')).toBeVisible()
})

test('a payment at the till shows in the balance at a tap, and in the list when the member comes back to the app', async ({
  app,
}) => {
  await app.openAs(colleague, '/pages/membercode/index')
  await app.screen.getByRole('img', { name: '二维码' }).waitFor()
  await app.screen.getByRole('button', { name: '消费记录' }).click()
  const newest = app.screen.getByRole('article').first()
  await expect(newest).toContainText('订单支付：NB')
  await app.sandbox.do('useCode')
  await app.screen.getByRole('button', { name: '刷新余额' }).click()
  await expect(app.screen).toContainText('我的余额（元）457.70')
  // The tap has renewed the balance, 486.20 less 28.50. The list is checked only after the return
  // to the app, and `newest` is looked up afresh then, so it finds the new first entry.
  await app.lookAway()
  await expect(newest).toContainText('变动前 ￥486.20 -> 变动后 ￥457.70')
})

test('a member sees their payments and refunds in the record', async ({ app }) => {
  await app.openAs(colleague, '/pagesLz/consumeRecord/index')
  await expect(app.screen.getByRole('article').first()).toHaveText(
    /^20\d\d-.*交易成功途憩食堂￥18\.00订单号：NB\d+交易类型：支付/,
  )
  await expect(app.screen.getByRole('article').filter({ hasText: '途憩食堂退款' }).first()).toContainText(
    '交易类型：退款',
  )
  await app.answers()
  await app.pullDown()
  // One request comes from opening the page and one from pulling it down.
  await expect.poll(() => app.sandbox.requests('getWalletRecord')).toHaveLength(2)
})
