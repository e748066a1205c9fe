import { colleague, expect, test } from './app'

test('a member sees how their wallet has changed in the chosen year', async ({ app }) => {
  await app.openAs(colleague, '/pagesLz/balance/index')
  await expect(app.screen.getByText('486.20', { exact: true })).toBeVisible()
  const newest = app.screen.getByRole('article').first()
  await expect(newest).toContainText('订单支付：NB')
  await expect(newest).toContainText('变动前 ￥504.20 -> 变动后 ￥486.20')

  const longAgo = new Date().getFullYear() - 10
  await app.screen.getByRole('button', { name: /^\d{4}年$/ }).click()
  await app.page.getByText(`${longAgo}年`, { exact: true }).click()
  await app.page.getByText('确认', { exact: true }).click()
  await expect(app.screen.getByText('暂无记录~')).toBeVisible()
})

test('a payment at the till shows in the list when the member comes back to the app', async ({ app }) => {
  await app.openAs(colleague, '/pages/membercode/index')
  await app.screen.getByRole('img', { name: '二维码' }).waitFor()
  await app.screen.getByRole('button', { name: '消费记录' }).click()
  const newest = app.screen.getByRole('article').first()
  await expect(newest).toContainText('订单支付：NB')
  await app.lookAway(() => app.sandbox.do('useCode'))
  await expect(newest).toContainText('变动前 ￥486.20 -> 变动后 ￥457.70')
})

test('a member sees their payments and refunds in the record', async ({ app }) => {
  await app.openAs(colleague, '/pagesLz/consumeRecord/index')
  await expect(app.screen.getByRole('article').first()).toContainText('订单号：NB')
  await expect(app.screen.getByText('交易类型：退款').first()).toBeVisible()
})
