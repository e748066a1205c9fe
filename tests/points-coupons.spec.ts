import { expect, member, test } from './app'
import { scan } from './scanner'

test('a coupon that was used at a till moves to the member’s used coupons', async ({ app }) => {
  await app.openAs(member, '/pagesShop/user/index')
  const count = app.screen.getByRole('button', { name: '优惠券' })
  await expect(count).toContainText('3')
  await count.click()
  const discount = app.screen.getByRole('article').filter({ hasText: '折扣券' })
  const popup = app.page.getByRole('dialog')
  // The code of another coupon comes too late, and must not take the place of the one on show.
  await app.sandbox.rule({ path: 'getCouponMes', delay: 1500, times: 1 })
  const late = app.page.waitForRequest(/getCouponMes/)
  await app.screen.getByRole('button', { name: '出示券码' }).first().click()
  await discount.getByRole('button', { name: '出示券码' }).click()
  await expect(popup).toBeVisible()
  await (await late).response()
  await expect(popup).toContainText('满39.00元可用')
  const code = await scan(popup.getByRole('img', { name: '二维码' }))
  await app.sandbox.do('useCode', { code })

  await popup.getByRole('button', { name: '关闭' }).click()
  await expect(discount).toHaveCount(0)
  await app.screen.getByRole('tab', { name: '已使用' }).click()
  await expect(discount).toHaveCount(2)
  await app.page.goBack()
  await expect(count).toContainText('2')
})
