import { expect, member, test } from './app'

const levels = '/pagesLz/member/index'

test('a member claims the coupons of a level up to their limit', async ({ app }) => {
  await app.openAs(member, levels)
  const coupon = app.screen.getByRole('listitem').filter({ hasText: '洗车折扣券' })
  for (const count of [1, 2]) {
    await coupon.getByText('领取', { exact: true }).click()
    await app.page.getByRole('button', { name: '确定' }).click()
    await expect(coupon).toContainText(`本月 ${count} / 2`)
  }
  await expect(coupon).toContainText('已领取')
  await app.screen.getByRole('button', { name: '铂金' }).click()
  await expect(coupon).toContainText('等级不足')
})

test('a double tap orders a membership only once, at the price that the member has chosen', async ({ app }) => {
  await app.openAs(member, `${levels}?type=0`)
  await app.screen.getByRole('radio', { name: '年卡' }).click()
  await app.sandbox.rule({ path: '/do/order/createOrderPaid', delay: 800 })
  await app.screen.getByRole('button', { name: '充值 168/年' }).dblclick()
  await app.screen.getByRole('radio', { name: '月卡' }).click()
  await expect(app.page.locator('[data-route="pagesLz/order/confirm"]')).toContainText('￥168')
  expect(await app.sandbox.requests('/do/order/createOrderPaid')).toHaveLength(1)

  await app.back()
  const unpaid = app.screen.getByRole('button', { name: '待付款 付费会员-年卡 ￥168' })
  await unpaid.click()
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('取消订单成功')).toBeVisible()
  await app.back()
  await expect(unpaid).toBeHidden()
})

test('if the memberships fail to load, the member is offered to load them again', async ({ app }) => {
  await app.sandbox.rule({ path: '/do/paid/getPaidDetail', fail: true })
  await app.openAs(member, `${levels}?type=0`)
  await expect(app.screen.getByRole('button', { name: '重新加载' })).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /充值/ })).toBeHidden()
})
