/*
 * Drives the two payment pages and a station's detail page as a driver would, through what the
 * screen shows, while a sandbox stands in for the back end. Keys are pressed by their exact names,
 * and the cashier outside the app is played by `app.outside`. What the app has sent is read from
 * the sandbox afterwards, so a check covers both the screen and the request.
 */
import { expect, member, test, type App } from './app'

const till = '/pagesPayment/receivePayment/index?channetOrderNo=CH1&payType=2&stationId=1'

const press = async (app: App, ...keys: string[]) => {
  for (const key of keys) await app.screen.getByRole('button', { name: key, exact: true }).click()
}

test('a driver pays the typed amount, and doesn’t see the keypad again when they close the page', async ({ app }) => {
  await app.open('/pages/home/index')
  // Home is opened first, so that closing the till has a page to go back to.
  await app.open(till)
  await expect(app.screen.getByRole('heading', { name: '骆驼圈子（哈密方向）综合能源站' })).toBeVisible()
  await press(app, '确定')
  await expect(app.page.getByText('请输入消费金额').last()).toBeVisible()
  // The request below must hold 12.34. So 200 has to replace the 3005 before it, or three
  // deletions would not empty the amount, and the last 5 has to be dropped as a third decimal.
  await press(app, '300', '5', '200', '删除', '删除', '删除', '1', '2', '小数点', '3', '4', '5', '确定')
  await app.outside('支付成功')
  await expect(app.screen.getByText('订单支付完成')).toBeVisible()
  const [request] = await app.sandbox.requests('/order/channelScanPay')
  expect(request!.data).toMatchObject({ money: '12.34', payType: '2', channetOrderNo: 'CH1' })
  await press(app, '关闭页面')
  await expect.poll(app.route).toBe('pages/home/index')
  await expect(app.page.locator('[data-route="pagesPayment/receivePayment/index"]')).toBeHidden()
})

for (const at of [till, '/pagesExtras/codepay/index?channetOrderNo=CH1&payType=2'])
  test(`a driver whose payment is refused still sees the amount that they have typed: ${at}`, async ({ app }) => {
    // The rule holds for one request. The first 确定 is refused, the second reaches the cashier and
    // is cancelled there, and the third pays, with the 5 typed only once.
    await app.sandbox.rule({ path: '/order/channelScanPay', fail: { msg: '收款码已失效' }, times: 1 })
    await app.open(at)
    await press(app, '5', '确定')
    await expect(app.page.getByText('收款码已失效')).toBeVisible()
    await expect(app.screen.getByRole('status')).toHaveText('5')
    await press(app, '确定')
    await app.outside('取消支付')
    await expect(app.page.getByText(/^(交易取消|取消支付)$/)).toBeVisible()
    await expect(app.screen.getByRole('status')).toHaveText('5')
    await press(app, '确定')
    await app.outside('支付成功')
    await expect(app.screen.getByText('订单支付完成')).toBeVisible()
  })

test('a driver sees what a station sells, and what other drivers say about it', async ({ app }) => {
  const { screen } = app
  await app.noteLinks()
  await app.openAs(member)
  await expect.poll(app.route).toBe('pages/home/index')
  await app.open('/pagesExtras/station/detail?id=24')
  await screen.getByRole('button', { name: '慢充 空闲' }).click()
  // Fails if two buttons are pressed at once, since the locator must match a single element.
  await expect(screen.getByRole('button', { pressed: true })).toHaveText(/^慢充/)
  await screen.getByRole('tab', { name: '油气' }).click()
  await expect(screen).toHaveText(
    /三坪（乌鲁木齐方向）综合能源站3.8.*免费停车.*16.43km.*提供免费热水.*92# ￥7.42 元\/升/,
  )
  await expect(screen).toHaveText(/优惠活动加油满200元减10元.*车友评价（\d\d）/)
  await screen.getByRole('button', { name: '联系电话' }).click()
  await expect(app.page).toHaveTitle(/^tel:400\d{7}$/)
  await screen.getByRole('button', { name: '导航' }).click()
  await expect(screen.getByRole('region').getByRole('button', { name: '三坪' })).toBeInViewport()
  await app.page.goBack()
  await screen.getByAltText('活动1').dispatchEvent('click')
  await expect.poll(app.route).toBe('pagesLz/servicearea/chargingList')
  await app.page.goBack()
  await screen.getByRole('button', { name: '查看更多' }).click()
  await expect(screen.getByRole('article').first()).toHaveText(
    /\d{4}-.*优惠￥0.00位置好找，卫生间干净\s*商家回复：感谢/,
  )
})
