import { colleague, expect, member, test, type App } from './app'

/** Opens the member's newest order from their list. */
async function openNewest(app: App) {
  await app.openAs(colleague, '/pagesLz/order/index?orderType=3')
  await app.screen
    .getByRole('button', { name: /^查看.+的订单$/ })
    .first()
    .click()
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
}
const tap = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()

test('the page of an unpaid order shows the price that the shop has changed', async ({ app, sandbox }) => {
  await sandbox.do('newMallOrder', { phone: colleague, names: ['天幕杆（一对）'] })
  await openNewest(app)
  await expect(app.screen.getByText(/需付款：￥110.00 剩余/)).toBeVisible()
  await expect(app.screen.getByText('订单改价调整')).toHaveCount(0)
  await sandbox.do('changePrice', { phone: colleague })
  await app.lookAway()
  await expect(app.screen.getByText('订单改价调整')).toBeVisible()
  await expect(app.screen.getByText(/需付款：￥100.00 剩余/)).toBeVisible()
  await app.mayGoOn()
  await tap(app, '去付款')
  await expect(app.screen.getByText('￥100.00')).toBeVisible()

  await tap(app, '立即支付')
  await app.outside('支付成功，稍后到账')
  await expect(app.screen.getByRole('heading', { name: '待付款' })).toBeVisible()
  await expect(app.screen.getByRole('heading', { name: '待发货' })).toBeVisible({ timeout: 10_000 })
})

test('a member confirms that an order has arrived, and can then review it', async ({ app, sandbox }) => {
  await sandbox.do('newMallOrder', { phone: colleague, names: ['手机支架'] })
  const url = await sandbox.do<string>('openCashier', { phone: colleague })
  await app.openAs(colleague, url.replace('/#', ''))
  await app.screen.getByRole('radio', { name: /^内部钱包/ }).click()
  await tap(app, '立即支付')
  await tap(app, '查看订单')
  await app.screen
    .getByRole('button', { name: /^查看.+的订单$/ })
    .first()
    .click()
  await expect(app.screen.getByRole('heading', { name: '待发货' })).toBeVisible()
  await sandbox.do('shipOrder', { phone: colleague })
  await app.lookAway()
  await sandbox.rule({ path: 'orderOperate/receive', lose: true, times: 1 })
  await tap(app, '确认收货')
  await app.page.locator('.van-dialog').getByText('确定', { exact: true }).click()
  await expect(app.screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
  await tap(app, '立即评价')
  await expect(app.screen.getByText('手机支架')).toBeVisible()
})

test('a presale order without a deposit shows its delivery costs', async ({ app, sandbox }) => {
  await sandbox.do('newMallOrder', { phone: colleague, names: ['当季新米（全款预售）'] })
  await openNewest(app)
  await expect(app.screen.getByRole('article').first()).toContainText(/商品合计\s*￥58.00.*运费\s*￥8.00.*￥\s*66.00/s)
})

test('a member who has paid a deposit reads that the amount due includes the delivery costs', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=1')
  await app.screen
    .getByRole('article')
    .filter({ hasText: '车载冰箱' })
    .last()
    .getByRole('button', { name: /^查看.+的订单$/ })
    .click()
  await expect(app.screen.getByText('需付款(含运费)')).toBeVisible()
})

test('the page of an order has a line for each parcel that has been sent', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=4')
  await app.screen
    .getByRole('button', { name: /^查看.+的订单$/ })
    .first()
    .click()
  await expect(app.screen.getByText('部分发货时间')).toHaveCount(2)
})
