import { expect, test, type App } from './app'

const till = '/pagesPayment/receivePayment/index?channetOrderNo=CH1&payType=2&stationId=1'

const press = async (app: App, ...keys: string[]) => {
  for (const key of keys) await app.screen.getByRole('button', { name: key, exact: true }).click()
}

test('a driver pays the typed amount, and doesn’t see the keypad again when they close the page', async ({ app }) => {
  await app.open('/pages/home/index')
  await app.open(till)
  await press(app, '确定')
  await expect(app.page.getByText('请输入消费金额').last()).toBeVisible()
  await press(app, '300', '删除', '删除', '删除', '1', '2', '小数点', '3', '4', '5', '确定')
  await app.outside('支付成功')
  await expect(app.screen.getByText('订单支付完成')).toBeVisible()
  const [request] = await app.sandbox.requests('/order/channelScanPay')
  expect(request!.data).toMatchObject({ money: '12.34', payType: '2', channetOrderNo: 'CH1' })
  await press(app, '关闭页面')
  await expect(app.page.locator('[data-route="pagesPayment/receivePayment/index"]')).toBeHidden()
})

test('a driver whose payment is refused still sees the amount that they have typed', async ({ app }) => {
  await app.sandbox.rule({ path: '/order/channelScanPay', fail: { msg: '收款码已失效' }, times: 1 })
  await app.open(till)
  await press(app, '5', '确定')
  await expect(app.page.getByText('收款码已失效')).toBeVisible()
  await expect(app.screen.getByRole('status')).toHaveText('5')
  await press(app, '确定')
  await expect(app.page.locator('iframe')).toBeVisible()
})
