/*
 * Claims and buys coupon packages and super memberships, and checks that the member pays the right
 * price, at most once, and reads the true outcome. The usual path is 立即抢购, a choice of channel in
 * the popup, then 确定; a WeChat payment also needs `app.outside` to choose how it ends. Packages
 * paid by card or points, or claimed for free, go through `userCardPayCouponBag`, while WeChat
 * orders go through `clickCouponBag`. Counting these requests shows whether a second payment was
 * sent. Rules, holds and routes make answers late, lost or refused at a chosen moment.
 */
import type { Route } from '@playwright/test'
import { expect, member, test, type App } from './app'

test('a double tap claims a free coupon package only once', async ({ app }) => {
  await app.openAs(member, '/pagesMember/payCoupon/CardHolder')
  const card = app.screen.locator('article', { hasText: '新会员见面礼券包' })
  await expect(card).toHaveText(/券包套餐5张 ?新会员见面礼券包剩余29\/100 ?￥0 ?免费领/)
  await expect(app.screen.locator('article', { hasText: '加油省心券包' })).toContainText('￥9.9元起')
  await expect(app.screen).toContainText(/特惠券包.*免费领.*超值券包.*立即抢购/)
  await expect(app.screen.locator('header img')).toHaveAttribute('src', /banner/)
  // The array also fixes the number and order of these labels, so a fourth package that can't be
  // had would fail the test.
  await expect(app.screen.getByText(/^活动|^已售罄|^已领完/)).toHaveText(['已领完', '活动未开始', '活动已结束'])
  await card.getByRole('button', { name: '免费领' }).dblclick()
  await expect(card).toHaveText(/剩余28\/100.*已达领取上限/)
  // The stock going from 29 to 28 isn't enough as proof, since a second request could have been
  // sent and refused. The count rules that out.
  expect(await app.sandbox.requests('/userCardPayCouponBag')).toHaveLength(1)
})

test('a member who has claimed a free coupon package reads in the list that they can’t claim it again', async ({
  app,
}) => {
  await app.openAs(member, '/pagesMember/payCoupon/CardHolder')
  const card = app.screen.locator('article', { hasText: '新会员见面礼券包' })
  await card.getByText('新会员见面礼券包').click()
  await expect(app.screen).toContainText(/新会员见面礼券包优惠券×5 ?￥0套餐包含/)
  // The amounts add up to the ×5 in the heading: 2 + 1 + 1 + 1 = 5.
  await expect(app.screen.getByRole('listitem')).toHaveText([
    /10元燃品券加油满减券满200元减10元领取后30天内有效2张/,
    /通用券全场通用券燃品满100元减5元，充值满500元赠送20元20.*~20.*内有效1张/,
    /礼品途憩保温杯领取后7天内有效1张/,
    /50元充值券充值赠送券满1000元赠送50元领取后7天内有效1张/,
  ])
  await expect(app.screen.getByRole('listitem').filter({ hasText: '保温杯' }).locator('img')).toHaveAttribute(
    'src',
    /liping/,
  )
  await expect(app.screen).toContainText('每人限购1次')
  await app.screen.getByRole('button', { name: '立即领取' }).click()
  await expect(app.screen.getByText('已达领取上限')).toBeVisible()
  // The list has to show the claim that was made on the package's own page.
  await app.page.goBack()
  await expect(card).toContainText('已达领取上限')
  await app.screen.getByRole('button', { name: '领 取 购 买 记 录' }).click()
  await expect(app.screen.locator('article').first()).toHaveText(
    /^订单号:\d+ ?新会员见面礼券包 ?￥0元购买\/领取时间：20/,
  )
})

test('a member pays for a coupon package once and in the chosen way, however slow the answer is', async ({ app }) => {
  await app.openAs(member, '/pagesMember/payCoupon/CardHolder')
  const buy = app.screen.locator('article', { hasText: '加油省心券包' }).getByRole('button', { name: '立即抢购' })
  await buy.click()
  // This choice is dropped when the popup closes: it opens again with 9.9元 checked.
  await app.screen.getByRole('radio', { name: '500积分' }).click()
  await app.screen.getByRole('button', { name: '关闭' }).click()
  await buy.click()
  await expect(app.screen.getByRole('radio', { name: '9.9元', exact: true })).toBeChecked()
  await expect(app.screen.getByText('当前余额：￥126.8')).toBeVisible()
  await app.screen.getByRole('radio', { name: '4.9元+200积分' }).click()
  await expect(app.screen.getByRole('dialog')).toContainText(/￥4\.9元\+200积分.*可用积分：2680 ?200积分 ?金额 ?4\.9元/)
  await app.screen.getByRole('radio', { name: '500积分' }).click()
  await expect(app.screen.getByRole('dialog')).toContainText(/加油省心券包.*5张.*500积分.*可用积分：2680/s)

  // The delay leaves time for the second tap and the back key while the payment is under way.
  await app.sandbox.rule({ path: '/userCardPayCouponBag', delay: 1500 })
  const confirm = app.screen.getByRole('button', { name: '确定' })
  await confirm.dblclick()
  // Before the request is sent, the back key would cancel the purchase.
  await expect.poll(() => app.sandbox.requests('/userCardPayCouponBag')).toHaveLength(1)
  // Once the payment is sent, back must not close the popup, so the member still sees how it ends.
  await app.page.goBack()
  await expect(app.screen.getByRole('button', { name: '支付中...' })).toBeVisible()
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  const sent = await app.sandbox.requests('/userCardPayCouponBag')
  // Comparing the whole list proves two things at once: the double tap sent one request, and it
  // carried the price chosen last, not one of those tried before.
  expect(sent.map(({ data }) => data)).toEqual([{ id: 3, priceType: 2 }])
  await app.screen.getByRole('button', { name: '查看卡券' }).click()
  await expect(app.screen.locator('article').first()).toContainText('充值赠送券')
  await app.open('/pagesMember/payCoupon/CardHolderRecord')
  await expect(app.screen.locator('article').first()).toContainText('500积分')
  await expect(app.screen.locator('article').first()).not.toContainText('￥')
})

// `price` is the request made just before paying, and `path` is the payment itself. The test stops
// between the two.
for (const [name, at, buy, price, path] of [
  [
    'a coupon package',
    '/pagesMember/payCoupon/CardHolderDetail?id=3',
    '立即抢购',
    'getCouponBagDetail',
    'userCardPayCouponBag',
  ],
  ['a super membership', '/pagesMember/paidment/index', '立即支付', 'getMemberPaidMemberSave', 'balancePay'],
] as const)
  test(`a member who closes the payment popup before the request is sent pays nothing for ${name}`, async ({ app }) => {
    await app.openAs(member, at)
    await app.screen.getByRole('button', { name: buy }).click()
    // Lets the requests of the opening popup finish first, so that the hold and the wait below
    // catch the one sent by 确定.
    await app.answers()
    const answer = await app.hold(new RegExp(price), 1)
    // Starts listening before the tap, because a request sent before the wait begins would be
    // missed.
    const isAsked = app.page.waitForRequest(new RegExp(price))
    await app.screen.getByRole('button', { name: '确定' }).click()
    await isAsked
    await app.page.goBack()
    await expect(app.page.getByRole('dialog')).toHaveCount(0)
    // The price arrives after the popup has closed. This is the moment when an app that forgot the
    // cancellation would go on and pay.
    answer()
    await app.answers()
    // An empty list means something only after `answers`, when a wrongly sent payment would have
    // shown up.
    expect(await app.sandbox.requests(path)).toEqual([])
  })

for (const [what, msg, told] of [
  ['why a purchase was refused', '库存不足', '库存不足'],
  ['that a purchase has failed when no reason is given', '', '支付失败'],
] as const)
  test(`a member reads ${what}, and can try again`, async ({ app }) => {
    await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
    await app.screen.getByRole('button', { name: '立即抢购' }).click()
    const confirm = app.screen.getByRole('button', { name: '确定' })
    // Refuses a single payment. The popup stays open, so the same button can be tapped again and
    // then succeeds.
    await app.sandbox.rule({ path: '/userCardPayCouponBag', fail: { msg }, times: 1 })
    await confirm.click()
    await expect(app.page.getByText(told)).toBeVisible()

    await confirm.click()
    await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  })

for (const [what, isClosed, sent] of [
  ['a member can still buy a coupon package', false, 1],
  ['a member who closes the popup buys nothing', true, 0],
] as const)
  test(`if the list of earlier purchases is slow to load, ${what}`, async ({ app }) => {
    // Held before the page opens, so that not even the first request for the list gets its answer
    // early.
    const answer = await app.hold('/getUserCouponBagOrder')
    await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
    await app.screen.getByRole('button', { name: '立即抢购' }).click()
    await app.screen.getByRole('button', { name: '确定' }).click()
    if (isClosed) {
      // Shows that the purchase is waiting for the list, so going back cancels a purchase that has
      // begun.
      await expect(app.screen.getByRole('button', { name: '支付中...' })).toBeVisible()
      await app.page.goBack()
      await expect(app.screen.getByRole('button', { name: '支付中...' })).toBeHidden()
      answer()
      await app.answers()
    } else await app.sitOut(app.screen.getByRole('heading', { name: '支付成功' }))
    expect(await app.sandbox.requests('/userCardPayCouponBag')).toHaveLength(sent)
  })

test('a coupon package isn’t paid twice if the answer to the first payment gets lost', async ({ app }) => {
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await app.screen.getByRole('button', { name: '立即抢购' }).click()
  const confirm = app.screen.getByRole('button', { name: '确定' })
  await expect(confirm).toBeVisible()
  // `fetch` lets the sandbox carry out the request, and `abort` then hides the answer. For a
  // payment this means the money is taken while the app sees a failure.
  const lose = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await app.page.route('**/userCardPayCouponBag', lose, { times: 1 })
  // The popup asks for the list once when it opens. That request has to be over first, or it would
  // use up one of the two losses meant for the look-ups after the payment.
  await expect.poll(() => app.sandbox.requests('/getUserCouponBagOrder')).toHaveLength(1)
  await app.page.route('**/getUserCouponBagOrder', lose, { times: 2 })
  await confirm.click()
  await expect(app.page.getByText('暂时查不到支付结果')).toBeVisible()

  // Both losses are used up, so this look-up gets through and finds the payment. The app then
  // leads to the record instead of offering to pay again.
  await app.screen.getByRole('button', { name: '立即抢购' }).click()
  await expect(app.page.getByText('上一笔购买已支付成功')).toBeVisible()
  await expect.poll(app.route).toBe('pagesMember/payCoupon/CardHolderRecord')
  expect(await app.sandbox.requests('/userCardPayCouponBag')).toHaveLength(1)
})

test('a member who reloads the app during a payment later reads that the payment has succeeded', async ({ app }) => {
  const { screen, page, sandbox } = app
  const open = () => screen.getByRole('button', { name: '立即抢购' }).click()
  const pay = async (channel: string) => {
    await screen.getByRole('radio', { name: channel }).click()
    await screen.getByRole('button', { name: '确定' }).click()
  }
  // Going back at the end returns to the package's page, so `open` can follow directly.
  const isPaid = async () => {
    await expect(page.getByText('上一笔购买已支付成功')).toBeVisible()
    await expect.poll(app.route).toBe('pagesMember/payCoupon/CardHolderRecord')
    await app.page.goBack()
  }
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  // The answer is lost and a minute away, so the app can't learn of the payment before the reload.
  await sandbox.rule({ path: '/userCardPayCouponBag', lose: true, delay: 60_000 })
  await open()
  await pay('会员卡')
  // The payment has to be sent before the reload; otherwise there would be nothing to find
  // afterwards.
  await expect.poll(() => sandbox.requests('/userCardPayCouponBag')).toHaveLength(1)
  await page.reload()
  await open()
  await isPaid()

  // Drops one query for the state of the payment, so the success in WeChat isn't known yet when
  // the page reloads.
  await sandbox.rule({ path: '/getCouponBgeOrderPayStatus', drop: true, times: 1 })
  await open()
  await pay('微信支付')
  await app.outside('支付成功')
  await page.reload()
  await open()
  await isPaid()

  // Lifts the rule from the start of the test. The last purchase then shows that the settled ones
  // don't stand in the way of a new one.
  await sandbox.rule({ path: '/userCardPayCouponBag' })
  await open()
  await pay('会员卡')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
})

/**
 * Ends with the tap and waits for no result. After a WeChat payment the caller goes on with
 * `app.outside`, unless the app asks something first.
 */
async function buy({ screen }: App, channel = '微信支付') {
  await screen.getByRole('button', { name: '立即抢购' }).click()
  await screen.getByRole('radio', { name: channel }).click()
  await screen.getByRole('button', { name: '确定' }).click()
}

test('a member is asked before paying again if an earlier payment in WeChat hasn’t arrived yet', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await buy(app)
  // The payment succeeds in WeChat but is never confirmed to the app, so after the reload its
  // outcome is still open.
  await app.outside('支付成功，一直未到账')
  await page.reload()
  await buy(app)
  await expect(page.getByText('上一笔购买仍在处理中，再次购买将另行扣款，是否继续？')).toBeVisible()
  await page.getByRole('button', { name: '取消', exact: true }).click()
  await expect(screen.getByRole('button', { name: '确定' })).toBeEnabled()
  // Declining the question sends no second order; the one counted is from before the reload.
  expect(await app.sandbox.requests('/clickCouponBag')).toHaveLength(1)
  await screen.getByRole('button', { name: '确定' }).click()
  // The popup behind the question has a 确定 of its own, so the last one on the page is taken.
  await page.getByRole('button', { name: '确定', exact: true }).last().click()
  await app.outside('支付成功')
  await expect(screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
})

test('a member who agrees to pay again isn’t charged twice if the first payment has just arrived', async ({ app }) => {
  const { page, sandbox } = app
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  // The payment counts only once `sandbox.finish` is called, so until then a look-up can't find
  // it.
  await sandbox.rule({ path: '/userCardPayCouponBag', late: true, times: 1 })
  await buy(app, '会员卡')
  await expect(page.getByText('暂时查不到支付结果')).toBeVisible()
  await page.reload()
  const ask = await app.holdRequests('/getUserCouponBagOrder')
  await buy(app, '会员卡')
  const question = page.getByRole('dialog').filter({ hasText: '上一笔购买仍在处理中' })
  await expect(question).toBeVisible()
  // The payment arrives while the question is open and a look-up is held. Releasing the look-up
  // afterwards lets the app hear of it before the member answers.
  await sandbox.finish()
  ask()
  await expect(page.getByText('上一笔购买已支付成功')).toBeVisible()
  // Agreeing now must not pay: the consent was asked for when the first payment was still missing.
  // The member gets to the record instead.
  await question.getByRole('button', { name: '确定' }).click()
  await expect.poll(app.route).toBe('pagesMember/payCoupon/CardHolderRecord')
  expect(await sandbox.requests('/userCardPayCouponBag')).toHaveLength(1)
})

test('a member can buy two coupon packages in WeChat, even if the payment arrives late', async ({ app }) => {
  // Fails for the whole test, so the list of purchases can't tell the app whether a payment has
  // arrived.
  await app.sandbox.rule({ path: '/getUserCouponBagOrder', fail: true })
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await app.screen.getByRole('button', { name: '立即抢购' }).click()
  await app.screen.getByRole('button', { name: '增加' }).click()
  // Two packages at 9.9 each make 19.8.
  await expect(app.screen.getByText('￥19.8元')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /推荐站点.*站/ })).toBeVisible()
  await app.screen.getByPlaceholder('或输入员工推荐码').fill('0086')
  await app.screen.getByRole('radio', { name: '微信支付' }).click()
  for (const [outcome, told] of [
    ['取消支付', '用户取消支付'],
    ['支付失败', '支付失败'],
  ] as const) {
    await app.screen.getByRole('button', { name: '确定' }).click()
    await app.outside(outcome)
    // The payment window has to be gone before the popup's button is used again in the next round.
    await app.page.locator('iframe').waitFor({ state: 'detached' })
    await expect(app.page.getByText(told)).toBeVisible()
  }
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.outside('支付成功，稍后到账')
  await app.sitOut(app.screen.getByRole('heading', { name: '支付成功' }))
  // The last order is checked, since each try sends its own. No station is picked in this test, so
  // `stationid` has to come from the one that the popup already names.
  expect((await app.sandbox.requests('/clickCouponBag')).at(-1)?.data).toMatchObject({
    number: 2,
    code: '0086',
    stationid: expect.any(Number),
  })
  // One query after each failed payment, one more before each later payment, and then until the last one has arrived.
  expect(await app.sandbox.requests('/getCouponBgeOrderPayStatus')).toHaveLength(8)
})

test('the price fits the number of coupon packages, whatever the member types', async ({ app, sandbox }) => {
  const { screen } = app
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await screen.getByRole('button', { name: '立即抢购' }).click()
  await expect(screen.getByRole('dialog')).toContainText('库存：63')
  const number = screen.getByRole('spinbutton')
  // An empty field counts as one package, so the price stays at 9.9.
  await number.fill('')
  await expect(screen.getByText('￥9.9元', { exact: true })).toBeVisible()
  // There are 63 packages in stock.
  await number.fill('70')
  // The 70 is cut to the stock: 63 × 9.9 = 623.7.
  await expect(screen.getByText('￥623.7元', { exact: true })).toBeVisible()
  // Cleared first, because typing key by key adds to what is already in the field.
  await number.fill('')
  await number.pressSequentially('4.5')
  // Whatever follows the point is ignored. Leaving out just the point would turn 4.5 into 45
  // packages.
  await expect(number).toHaveValue('4')
  // Some keyboards send the whole text at once.
  await number.fill('5。5')
  await expect(number).toHaveValue('5')
  await number.fill('2')
  await screen.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => sandbox.requests('userCardPayCouponBag')).toHaveLength(1)
  // `toBe` is strict, so the request has to carry the number 2 and not the text '2'.
  expect((await sandbox.requests('userCardPayCouponBag'))[0].data.number).toBe(2)
})

test('a coupon package isn’t paid twice if the payment arrives after WeChat has called it failed', async ({ app }) => {
  const { page, sandbox, screen } = app
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await screen.getByRole('button', { name: '立即抢购' }).click()
  await screen.getByRole('radio', { name: '微信支付' }).click()
  await screen.getByRole('button', { name: '确定' }).click()
  await app.outside('支付失败')
  await expect(page.getByText('支付失败')).toBeVisible()
  // Settles the order after the app was told that it failed. The next tap therefore has to look up
  // the old order before it starts a new payment.
  await sandbox.do('payOrder')
  await screen.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('上一笔购买已支付成功')).toBeVisible()
  // No iframe is there at first in any case, so the check waits until a second payment window
  // would have had time to open.
  await app.answers()
  await expect(page.locator('iframe')).toHaveCount(0)
})

test('a member reads that a coupon package is paid even if the order came without a number', async ({ app }) => {
  await app.page.route('**/clickCouponBag', async route => {
    const { data, ...answer } = await (await route.fetch()).json()
    // JSON leaves out keys that are undefined, so the order arrives without `orderno` while the
    // rest of the answer stays as it was.
    await route.fulfill({ json: { ...answer, data: { ...data, orderno: undefined } } })
  })
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await app.screen.getByRole('button', { name: '立即抢购' }).click()
  await app.screen.getByRole('radio', { name: '微信支付' }).click()
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.outside('支付成功')
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await app.screen.getByRole('button', { name: '返回首页' }).click()
  await expect.poll(app.route).toBe('pages/mine/index')
})

test('the member’s card pays for a super membership only if its balance is high enough', async ({ app }) => {
  await app.openAs(member, '/pagesMember/paidment/index')
  await app.screen.getByRole('radio', { name: /超级会员年卡/ }).click()
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await app.screen.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('余额不足请充值')).toBeVisible()
  // The balance is checked before paying, so a card with too little on it sends no payment at all.
  expect(await app.sandbox.requests('/balancePay')).toHaveLength(0)

  await app.screen.getByRole('radio', { name: '微信支付' }).click()
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.outside('取消支付')
  await app.page.locator('iframe').waitFor({ state: 'detached' })
  // After a cancelled payment the popup stays open with the same membership, so it has to be
  // closed before another one is chosen.
  await expect(app.screen.getByRole('heading', { name: '超级会员年卡' })).toBeVisible()

  await app.screen.getByRole('button', { name: '关闭' }).click()
  await app.screen.getByRole('radio', { name: /超级会员月卡/ }).click()
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await expect(app.screen.getByRole('dialog')).toContainText('19.90元')
  // No channel is picked this time. The cheaper membership goes through at 19.90.
  await app.screen.getByRole('button', { name: '确定' }).click()
  const purchase = app.screen.locator('article').first()
  await expect(purchase).toContainText('￥19.90')
  await purchase.getByRole('button', { name: '开具发票' }).click()
  await expect(app.page).toHaveURL(/pagesInvoice\/addinvoice\?orderno=\d+&urlNo=4/)
})

test('a balance that can’t be loaded doesn’t show as zero', async ({ app }) => {
  // Broken before the page opens, so no balance ever arrives. The popup then shows a dash, because
  // a zero would read as an empty card.
  await app.breakGateway('getUserCarrBalance')
  await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
  await app.screen.getByRole('button', { name: '立即抢购' }).click()
  await expect(app.screen.getByText('当前余额：￥-')).toBeVisible()
})
