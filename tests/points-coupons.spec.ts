/*
 * Checks a member's coupons from two sides: their use at a till, and their choice for an order.
 * Both tests open a page as the member, act on its screen and compare what it shows. The till test
 * also steers the sandbox, which slows one answer down and redeems the code that was scanned from
 * the popup.
 */
import { expect, member, test } from './app'
import { scan } from './scanner'

test('a coupon that was used at a till moves to the member’s used coupons', async ({ app }) => {
  await app.openAs(member, '/pagesShop/user/index')
  const count = app.screen.getByRole('button', { name: '优惠券' })
  await expect(count).toContainText('3')
  await count.click()
  const discount = app.screen.getByRole('article').filter({ hasText: '折扣券' })
  const popup = app.page.getByRole('dialog')
  await app.screen.getByRole('button', { name: '详细信息' }).first().click()
  await expect(app.screen.getByText('使用说明：')).toBeVisible()
  await app.screen.getByRole('button', { name: '详细信息' }).first().click()
  await expect(app.screen.getByRole('article')).toHaveText([
    /￥5.*抵扣券.*无门槛使用.*有效期 20/s,
    /9折.*配送.*折扣券.*满39\.00元可用/s,
    /￥3.*自提.*满减券.*满20\.00元可用/s,
  ])
  // The code of another coupon comes too late, and must not take the place of the one on show.
  await app.sandbox.rule({ path: 'getCouponMes', delay: 1500, times: 1 })
  // The wait is set up before the first click, as a request sent earlier would go unnoticed. The
  // rule slows a single answer by 1.5 seconds, so the discount coupon's own answer can overtake
  // it, and the popup is read again after the slow one has arrived.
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
  // One coupon was used here, so a count of 2 means that another used 折扣券 was in this tab before.
  await expect(discount).toHaveCount(2)
  await expect(discount.first()).toContainText('已使用')
  await app.screen.getByRole('tab', { name: '已过期' }).click()
  await expect(app.screen.getByRole('tab', { selected: true })).toContainText('已过期')
  await expect(app.screen.getByRole('article').first()).toContainText('已过期')
  await app.screen.getByRole('tab', { name: '未使用' }).click()
  await expect(app.screen.getByRole('article')).toHaveCount(2)
  await app.screen.getByRole('button', { name: '立即使用' }).first().click()
  await expect(app.screen.getByRole('article').first()).toHaveText(/车载手机支架.*￥16\.80/s)
  await app.screen.getByRole('searchbox').fill('湿巾')
  await app.screen.getByRole('button', { name: '查询' }).click()
  await expect(app.screen.getByRole('article')).toHaveText([/车用湿巾/])
  await app.screen.getByRole('button', { name: '清空' }).click()
  await expect(app.screen.getByRole('article')).toHaveCount(9)
  // One step leads back to the coupons and the next to the member's page, so the tabs, the search
  // and the clearing must add no history entries.
  await app.page.goBack()
  await app.page.goBack()
  await expect(count).toContainText('2')
})

test('a member chooses one of their coupons, another one, and none', async ({ app }) => {
  const coupon = (name: string) => app.screen.getByRole('checkbox', { name })
  const sum = app.page.getByText(/已选 \d/)
  await app.openAs(member, '/pagesShop/coupons/selectCoupon')
  await expect(app.screen.getByRole('article')).toHaveText([
    /￥5.*5元抵扣券无门槛使用.*20[\d-]+至20[\d-]+$/,
    /9折.*配送.*9折折扣券满39\.00元使用/,
    /￥3.*自提.*3元满减券满20\.00元使用/,
  ])
  await coupon('5元抵扣券').click()
  await expect(sum).toHaveText('已选 1 张,可减 ￥ 5.00')
  await coupon('9折折扣券').click()
  await expect(coupon('5元抵扣券')).not.toBeChecked()
  await expect(sum).toHaveText('已选 1 张,可享 9折')
  // A tap on the chosen coupon takes it off again, and the sum falls back to zero yuan.
  await coupon('9折折扣券').click()
  await expect(sum).toHaveText('已选 0 张,可减 ￥ 0.00')
})
