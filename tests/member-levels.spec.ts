/*
 * Follows a member through the page of levels and memberships: claiming coupons up to a limit,
 * buying a paid membership, and changing the phone number. The sandbox prepares what a test needs
 * before the page opens, such as a paid order, and slows or fails single requests. The tests then
 * work through the buttons and read the counters and labels that result, each awaited before the
 * next tap because it shows that the last one has taken effect.
 */
import { expect, member, test } from './app'

const levels = '/pagesLz/member/index'

test('a member claims the coupons of a level up to their limit', async ({ app }) => {
  await app.openAs(member, levels)
  // Found by its text at each use, so after a switch to another level it means the coupon of that
  // name there.
  const coupon = app.screen.getByRole('listitem').filter({ hasText: '洗车折扣券' })
  await expect(app.screen).toContainText(
    /林间小路13800000001普通会员黄金会员.*付费会员未开通黄金会员2680\/5000 积分明细还差2320积分/,
  )
  await expect(app.screen.getByRole('img', { name: '3星' })).toBeVisible()
  await expect(app.screen.getByRole('img', { name: '头像' })).toHaveAttribute('src', /people/)
  await expect(app.screen.getByRole('button', { name: '黄金' })).toHaveAttribute('aria-pressed', 'true')
  await expect(app.screen).toContainText('注：1. 优惠券领取后请在有效期内使用')
  await app.screen.getByRole('button', { name: '点击查看店铺清单详情' }).click()
  // Rows count from zero, so this is the second row, the one that starts with the running number
  // 1.
  await expect(app.page.getByRole('row').nth(1)).toHaveText(/^1.+服务区（.+）.+/)
  await app.page.getByRole('button', { name: '关闭' }).click()
  // An array demands exactly these two items in this order.
  await expect(app.screen.getByRole('listitem')).toHaveText([
    /餐饮满减券满50减8元3张，当月有效 ?领取 ?本日 0 \/ 6/,
    /洗车折扣券满30享8折1张，周期内有效 ?领取 ?本月 0 \/ 2/,
  ])
  // Each claim takes one coupon of two: 1 / 2, then 2 / 2. Waiting for the counter keeps the
  // second tap from landing before the first claim is done.
  for (const count of [1, 2]) {
    await coupon.getByText('领取', { exact: true }).click()
    await app.page.getByRole('button', { name: '确定' }).click()
    await expect(coupon).toContainText(`本月 ${count} / 2`)
  }
  await expect(coupon).toContainText('已领取')
  await app.screen.getByRole('button', { name: '铂金' }).click()
  await expect(app.screen.getByRole('button', { name: '铂金' })).toHaveAttribute('aria-pressed', 'true')
  await expect(app.screen).toContainText(/铂金会员2680\/9999/)
  // 2680 points fall short of the 9999 for this level, so its coupon can be seen but not claimed.
  await expect(coupon).toContainText('等级不足')
  await coupon.click()
  // One card for each of the two claims made above.
  await expect(app.screen.getByRole('article').filter({ hasText: '8折洗车折扣券满30元可用' })).toHaveCount(2)
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '积分明细' }).click()
  await expect.poll(app.route).toBe('pagesLz/integral/index')
})

test('a paid member claims the coupons of their membership until there are none left', async ({ app }) => {
  // The order has to exist before it can be paid, and both steps come before the page opens so
  // that it loads with the membership active.
  await app.sandbox.do('newMembershipOrder', { ruleId: 1 })
  await app.sandbox.do('payOrder')
  await app.openAs(member, `${levels}?type=0`)
  await expect(app.screen.getByRole('tab', { name: '付费会员 月卡' })).toHaveAttribute('aria-selected', 'true')
  await expect(app.screen.getByRole('button', { name: '续费 19.9/月' })).toBeVisible()
  // The end date moves with the day of the run, so only its form is checked.
  await expect(app.screen).toContainText(/付费会员月卡[2-8]\d\.\d\d\.\d\d会员购买/)
  const coupon = app.screen.getByRole('listitem').filter({ hasText: '会员专享洗车券' })
  await expect(coupon).toContainText('满30可使用每月4张')
  // Here one claim brings two coupons, so the counter goes from 2 to 4 and the second claim uses
  // up the month.
  for (const count of [2, 4]) {
    await coupon.getByText('领取', { exact: true }).click()
    await app.page.getByRole('button', { name: '确定' }).click()
    await expect(coupon).toContainText(`本月 ${count} / 4`)
  }
  await expect(coupon).toContainText('已领完')
  await app.screen.getByRole('tab', { name: '储值会员' }).click()
  const offer = app.screen.getByRole('radio').nth(1)
  await expect(offer).toHaveText(/充值 ￥200 送 ?10元餐饮券×2 ?洗车券×1 ?（券有效期3个月）/)
  await offer.click()
  await expect(offer).toBeChecked()
  // An offer can be picked, but buying it stays disabled.
  await expect(app.screen.getByRole('button', { name: '暂未开放，敬请期待' })).toBeDisabled()
  await app.screen.getByRole('button', { name: '《途憩app会员等级权益及积分规则》' }).click()
  await expect.poll(app.route).toBe('pagesExtras/login/pointsRules')
})

test('a member can go on after WeChat has told nothing, and move to another number', async ({ app }) => {
  const { page, screen } = app
  // The exact name matters: without it 重试 would also match the button while it still counts down,
  // as in "重试 5s".
  const press = (name: string) => screen.getByRole('button', { name, exact: true }).click()
  await app.openAs(member, '/pagesMember/change/infoErr?ident=demo')
  await expect(screen.getByRole('button', { name: /^重试 \ds$/ })).toBeDisabled()
  // Six seconds outlast the countdown, whose single digit was checked above; the button then bears
  // its plain name.
  await page.clock.fastForward(6000)
  await press('重试')
  await expect.poll(app.route).toBe('pages/mine/index')

  await app.open('/pagesMember/change/index?ident=demo')
  await expect(screen).toContainText('当前手机号 138****0001 已被其他微信绑定')
  await screen.getByPlaceholder('手机号').fill('13800000777')
  await press('获取验证码')
  // Matched by part of the name, because the seconds in front of it change.
  await expect(screen.getByRole('button', { name: '后重新获取验证码' })).toBeDisabled()
  await screen.getByPlaceholder('验证码').fill('123456')
  await press('立即换绑')
  await expect(page.getByText('换绑成功')).toBeVisible()
  await expect.poll(app.route).toBe('pages/mine/index')
})

test('a double tap orders a membership only once, at the price that the member has chosen', async ({ app }) => {
  await app.openAs(member, `${levels}?type=0`)
  await expect(app.screen).toContainText(
    /尚未开通会员购买月卡￥19\.9 ?特惠 ?季卡￥49\.90 ?原价：59\.7 ?推荐 ?年卡￥168 ?原价：238\.80会员权益会员专享餐饮券满50减15元每天1张 ?不可领取/,
  )
  await app.screen.getByRole('radio', { name: '年卡' }).click()
  // The delay keeps the first order under way during the second tap and the switch to another
  // price.
  await app.sandbox.rule({ path: '/do/order/createOrderPaid', delay: 800 })
  // The label rounds 168 / 238.80, about 0.7035, to 70 percent of the full price.
  await app.screen.getByRole('button', { name: '充值 168/年 限时优惠70折' }).dblclick()
  await app.screen.getByRole('radio', { name: '月卡' }).click()
  // The switch to the monthly card came after the tap, so the order must still be for 168 and not
  // 19.9.
  await expect(app.page.locator('[data-route="pagesLz/order/confirm"]')).toContainText('￥168')
  expect(await app.sandbox.requests('/do/order/createOrderPaid')).toHaveLength(1)

  await app.page.goBack()
  // Leaving the confirmation doesn't drop the order; it is offered on the page until it is
  // cancelled.
  const unpaid = app.screen.getByRole('button', { name: '待付款 付费会员-年卡 ￥168' })
  await unpaid.click()
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('取消订单成功')).toBeVisible()
  await app.page.goBack()
  await expect(unpaid).toBeHidden()
})

test('if the memberships fail to load, the member is offered to load them again', async ({ app }) => {
  await app.sandbox.rule({ path: '/do/paid/getPaidDetail', fail: true })
  await app.openAs(member, `${levels}?type=0`)
  await expect(app.screen.getByRole('button', { name: '重新加载' })).toBeVisible()
  // Without loaded prices there must be nothing to pay for, only the button to load again.
  await expect(app.screen.getByRole('button', { name: /充值/ })).toBeHidden()
})
