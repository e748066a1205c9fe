/*
 * Follows a member's orders at fuel stations through the list with its filters, the page of a
 * single order, the payment, the review and the bill shown after paying. Tests that need a paid
 * order let the sandbox create one with `payAtPump`; those about paying or cancelling start from
 * the unpaid order in the list with `status=3`. Races are staged by holding back a request or an
 * answer, acting in the meantime and then releasing it, so a hold has to be set up before the
 * click that triggers the request.
 */
import dayjs from 'dayjs'
import { type App, expect, member, test } from './app'

const list = '/pagesPayment/order/index'

/** Chooses a month, such as "2026/11". */
async function chooseMonth(app: App, wanted: string) {
  const [year, month] = wanted.split('/')
  // The wheels show months without a leading zero, so "2026/03" has to become "3月"; `Number` drops
  // the zero. The pattern finds the button by its form, whichever month it shows at the time.
  await app.turnWheels(/^\d{4}\/\d\d$/, `${year}年`, `${Number(month)}月`)
  await expect(app.screen.getByRole('button', { name: wanted })).toBeVisible()
}

test('a member finds orders of fuel stations by kind, state and month', async ({ app }) => {
  const { screen } = app
  const cards = screen.getByRole('article')
  // Two tabs are selected at once, one for the kind of order and one for the state, so the
  // expectations compare this locator with a list of two texts.
  const chosen = screen.getByRole('tab', { selected: true })
  await app.openAs(member, `${list}?status=3`)
  // A list with one pattern also demands that there is exactly one card.
  await expect(cards).toHaveText([
    /^待支付.*综合能源站新A·6T829.*95# 40.1L 6号枪优惠7.2￥312.40\s*取消订单\s*立即支付\s*$/,
  ])
  for (const [tab, state] of [
    ['已支付', '支付成功'],
    ['已退款', '已退款'],
  ] as const) {
    await screen.getByRole('tab', { name: tab }).click()
    await expect(cards.first()).toContainText(state)
    // Counts the cards that lack the state, and none may be left. The line before rules out an
    // empty list, which would pass as well.
    await expect(cards.filter({ hasNotText: state })).toHaveCount(0)
    await expect(chosen).toHaveText(['个人订单', tab])
  }
  await screen.getByRole('tab', { name: '全部' }).click()
  await expect(cards.filter({ hasText: '支付成功' }).first()).toBeVisible()
  // Taken once, so that all months below are derived from the same moment.
  const now = dayjs()
  await screen.getByRole('tab', { name: '历史订单' }).click()
  await expect(screen.getByText('空空如也～')).toBeVisible()
  const old = now.subtract(196, 'day').format('YYYY/MM')
  await chooseMonth(app, old)
  // The wheels show the chosen month again.
  await app.turnWheels(old)
  await expect(screen.getByRole('button', { name: old })).toBeVisible()
  await expect(cards.first()).toHaveText(/^支付成功\d{4}-.*综合能源站.*号枪.*￥\d+\.\d\d\s*$/)
  await screen.getByRole('tab', { name: '个人订单' }).click()
  // The month before comes first, then the current one, so each round really changes the
  // selection. The cards must carry the matching date, for example "2026-11-" for "2026/11".
  for (const month of [now.subtract(1, 'month'), now]) {
    await chooseMonth(app, month.format('YYYY/MM'))
    await expect(cards.first()).toContainText(month.format('YYYY-MM-'))
    await expect(cards.filter({ hasNotText: month.format('YYYY-MM-') })).toHaveCount(0)
  }

  await screen.getByRole('tab', { name: '企业订单' }).click()
  await expect(cards.first()).toHaveText(/^挂单.*新疆远途物流运输有限公司.*综合能源站.*0# 260L 1号枪优惠30￥1805.6/)
  await expect(chosen).toHaveText(['企业订单', '全部'])
  await cards.first().click()
  await expect(screen.getByRole('heading', { name: '订单已支付' })).toBeVisible()
  await expect(screen.getByRole('button', { name: '开具发票' })).toBeHidden()
  await app.page.goBack()
  const year = now.year() - 1
  await chooseMonth(app, `${year}/11`)
  // Takes the latest request, since the list has already asked for other months. The value is
  // polled because the request goes out some time after the wheels have closed.
  const asked = async () => (await app.sandbox.requests('/company/getOrderPage')).at(-1)?.data
  // The range has to cover the whole month to its last second. November has 30 days, so a fixed
  // end on the 31st would be noticed here.
  await expect.poll(asked).toMatchObject({
    startTime: `${year}-11-01 00:00:00`,
    endTime: `${year}-11-30 23:59:59`,
  })
})

test('the month that a member is choosing doesn’t change when the orders load', async ({ app }) => {
  // Keeps the orders back while the wheels are open, so that they arrive in the middle of the
  // choice.
  const answer = await app.hold('/order/getUserOrders')
  await app.openAs(member, list)
  await app.screen.getByRole('button', { name: /^\d{4}\/\d\d$/ }).click()
  const year = new Date().getFullYear() - 1
  await app.page.getByText(`${year}年`, { exact: true }).click()
  answer()
  // Attached is enough, because the open wheels may cover the list. The card proves that the
  // orders have arrived before the choice is confirmed.
  await expect(app.page.getByRole('article').first()).toBeAttached()
  await app.page.getByText('确认', { exact: true }).click()
  // The year turned to before the answer must still be chosen; a reset by the loaded orders would
  // bring back the current year.
  await expect(app.screen.getByRole('button', { name: `${year}/` })).toBeVisible()
})

test('an unpaid order is cancelled from its own page', async ({ app }) => {
  await app.openAs(member, `${list}?status=3`)
  await app.screen.getByRole('article').click()
  // The amounts belong together: 40.1 at ￥7.97 is 319.597, so 319.60, and less 7.20 that leaves
  // 312.40.
  const facts = [
    /订单待支付.*综合能源站加注类型95#加注枪号6号枪加注总量40.1商品单价￥7.97订单类型站控/,
    /会员日立减-￥7.2.*优惠7.20.*合计：312.40.*订单编号.*\d{20}.*订单日期\d{4}-.*支付时间-支付方式-/,
  ]
  for (const fact of facts) await expect(app.screen).toHaveText(fact)
  await app.screen.getByRole('button', { name: '复制' }).click()
  await expect(app.page.getByText('复制成功')).toBeVisible()
  expect(await app.copied()).toMatch(/^\d{20}$/)
  await app.sandbox.rule({ path: 'cancleNoPayOrder', fail: { msg: '系统繁忙' }, times: 1 })
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('button', { name: '确定取消' }).click()
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  // The question stays open after the refusal, so the member can confirm again without starting
  // over.
  await app.page.getByRole('button', { name: '确定取消' }).click()
  await expect(app.screen.getByRole('heading', { name: '订单已取消' })).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '取消订单' })).toBeHidden()
  await app.page.goBack()
  // The list shows unpaid orders and had a single one, so it must be empty after the cancellation.
  await expect(app.screen.getByText('空空如也～')).toBeVisible()
})

test('a member who has broken off a payment can still pay for the order', async ({ app }) => {
  await app.openAs(member, `${list}?status=3`)
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  // The first click, in the list, leads to the page for paying; this one, with the same name,
  // starts the payment there with the method already selected.
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.outside('没有支付')
  await app.page.getByRole('button', { name: '未支付' }).click()
  await expect(app.page.getByText('支付失败，请重新支付！')).toBeVisible()
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await app.outside('支付成功')
  // The phone may drop the page during the payment.
  await app.page.reload()
  await expect(app.screen.getByRole('heading', { name: '订单已支付' })).toBeVisible()
  // The question whether the payment was made has to be there again after the reload, or the
  // member would have no way to confirm it.
  await app.page.getByRole('button', { name: '已支付' }).click()
  await expect(app.screen.getByText('请向站点员工出示该账单')).toBeVisible()
  await app.open(`${list}?status=1`)
  await expect(app.screen.getByRole('article').first()).toContainText('支付成功')
})

test('a member is asked before paying a bill that is already being paid on another phone', async ({ app }) => {
  await app.openAs(member, `${list}?status=3`)
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  // The order number is taken from the address of the payment page, because the sandbox needs it
  // to pay the same order from elsewhere.
  const [, orderno] = /orderno=(\d+)/.exec(app.page.url())!
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await app.sandbox.do('payOrder', { orderno, outcome: 'stuck' })
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await expect(app.page.getByText('该订单可能已支付成功，请先查看是否已扣款，以免重复支付')).toBeVisible()
  // The other payment now completes while the question is open, so confirming has to lead to the
  // paid bill instead of a second payment.
  await app.sandbox.do('payOrder', { orderno })
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(app.screen.getByText('请向站点员工出示该账单')).toBeVisible()
  // This phone must not have started a payment of its own at any point.
  expect(await app.sandbox.requests('bottomLayerPay')).toHaveLength(0)
})

test('a bill isn’t paid while it is being cancelled', async ({ app }) => {
  await app.openAs(member, `${list}?status=3`)
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  const arrive = await app.holdRequests('cancleNoPayOrder')
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  // Listening starts before the click, so the request can't be missed. Going back only after it
  // was sent ensures that the cancellation is under way when the member tries to pay.
  const sent = app.page.waitForRequest('**/cancleNoPayOrder')
  await app.page.getByRole('button', { name: '确定取消' }).click()
  await sent
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  // Released after the click on paying, so the payment has to wait for the outcome of the
  // cancellation and then be refused.
  arrive()
  await expect(app.screen.getByRole('heading', { name: '订单已取消' })).toBeVisible()
  await expect(app.page.getByText('订单已关闭，请重新下单')).toBeVisible()
  await expect(app.page.locator('iframe')).toHaveCount(0)
})

test('a member reads that a payment couldn’t start if no answer comes for 15 seconds', async ({ app }) => {
  // Triples the time limit of the test, because the wait for an answer that doesn't come is long
  // in itself.
  test.slow()
  await app.openAs(member, `${list}?status=3`)
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  const arrive = await app.holdRequests('bottomLayerPay')
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  await app.sitOut(app.page.getByText('发起支付失败'))
  arrive()
})

test('a member can review a paid order, also after a first try has failed', async ({ app }) => {
  await app.sandbox.do('payAtPump')
  await app.openAs(member, `${list}?status=1`)
  const order = app.screen.getByRole('article').first()
  await app.sandbox.rule({ path: '/comments/addOrderComments', fail: { msg: '系统繁忙' }, times: 1 })
  const popup = app.page.getByRole('dialog')
  await order.getByRole('button', { name: '立即评价' }).click()
  await popup.getByRole('button', { name: '关闭' }).click()
  await expect(popup).toBeHidden()
  await order.getByRole('button', { name: '立即评价' }).click()
  // This label is chosen before the rating. With two stars it no longer counts, so submitting asks
  // for a label, and the stored review contains only the one chosen afterwards.
  await popup.getByText('热情问好').click()
  await popup.getByRole('radio', { name: '2星' }).click()
  await expect(popup).toContainText('不满意，比较差')
  const submit = popup.getByRole('button', { name: '提交评价' })
  await submit.click()
  await expect(app.page.getByText('请选择标签').last()).toBeVisible()
  await popup.getByText('服务差').click()
  await submit.click()
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  await popup.getByRole('switch', { name: '匿名评价' }).click()
  await submit.click()
  await order.getByRole('button', { name: '查看评价' }).click()
  await expect(app.screen.getByRole('article')).toHaveText(/林间小路.*\d{4}-\d\d-\d\d.*优惠￥.*服务差/)
  await expect(app.screen.getByLabel('2星')).toBeVisible()
  // The refused first try is in the log too, so the last request is the one that counts. It also
  // has to carry the switch for anonymity, set between the two tries, as `hint: 1`.
  const review = (await app.sandbox.requests('/comments/addOrderComments')).at(-1)
  expect(review!.data).toMatchObject({ hint: 1, serveice: 2, orderlable: '服务差' })

  await app.page.goBack()
  // The second review starts from an order's own page, where the button has to change to the
  // finished review without a reload.
  await app.screen.getByRole('article').nth(1).click()
  await app.screen.getByRole('button', { name: '立即评价' }).click()
  await popup.getByRole('radio', { name: '4星' }).click()
  await popup.getByText('不热情').click()
  await submit.click()
  await expect(popup).toBeHidden()
  await expect(app.screen).toHaveText(/订单已支付.*订单日期\d{4}-.*支付时间\d{4}-.*支付方式.*开具发票\s*查看评价/)
  await app.screen.getByRole('button', { name: '查看评价' }).click()
  await expect(app.screen.getByRole('article')).toContainText('不热情')
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '开具发票' }).click()
  await expect(app.screen).toHaveText(/开票金额 ￥\d.*共1条订单/)
})

test('a member sees the rewards for a bill, though the app has to ask for them three times', async ({ app }) => {
  const bill = await app.sandbox.do<string>('payAtPump')
  // The sandbox returns an address with a hash route, and `openAs` is given the plain path, so
  // "/#" is cut out.
  await app.openAs(member, bill.replace('/#', ''))
  await expect(app.screen).toHaveText(/95# 6号枪.*40.1L.*￥319.60支付金额312.40元消费优惠-7.2元.*交易时间：\d{4}年/)
  const rewards = app.page.getByRole('dialog').getByRole('listitem')
  await expect(rewards).toHaveText([/积分.*36分/, /优惠券.*2张/, /抽奖.*1次/])
  // The rewards appear only with the third answer. Exactly three requests also means that the app
  // stops asking once it has them.
  expect(await app.sandbox.requests('/order/getPayAfterOrderDetails')).toHaveLength(3)
  await rewards.filter({ hasText: '优惠券' }).getByRole('button').click()
  await expect.poll(app.route).toBe('pagesMember/coupon/index')
  // On return the dialog must still be open, since the next reward is clicked in it.
  await app.page.goBack()
  await rewards.filter({ hasText: '积分' }).getByRole('button').click()
  await expect.poll(app.route).toBe('pagesMember/integral/index')
  await app.page.goBack()
  await app.page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await expect(app.screen).toHaveText(/您的支付礼包已到账.*你的抽奖次数已到账/)
  await app.screen.getByRole('button', { name: '查看礼包' }).click()
  await expect.poll(app.route).toBe('pagesMember/gift/index')
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '活动' }).click()
  await expect.poll(app.route).toBe('pages/welfare/index')
})

test('a member can review a bill only once', async ({ app }) => {
  const { page, screen } = app
  const bill = await app.sandbox.do<string>('payAtPump')
  await app.openAs(member, bill.replace('/#', ''))
  // Either button closes the rewards. `first()` is needed because a click fails if both are on the
  // page.
  await page
    .getByRole('button', { name: '一键收下' })
    .or(page.getByRole('button', { name: '关闭' }))
    .first()
    .click()
  // The same steps run twice: the first review is accepted and the second is refused, although the
  // bill still offers the button.
  for (const outcome of ['评价成功', '该订单已评价']) {
    await screen.getByRole('button', { name: '立即评价' }).click()
    await page.getByRole('dialog').getByText('热情问好').click()
    await page.getByRole('button', { name: '提交评价' }).click()
    await expect(page.getByText(outcome)).toBeVisible()
  }
  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).click()
  await screen.getByRole('button', { name: '开具发票' }).click()
  await expect(screen).toHaveText(/95# 40.1L开票金额 ￥312.4.*共1条订单/)
  await app.page.goBack()
  await screen.getByRole('button', { name: '返回', exact: true }).last().click()
  await expect(screen.getByRole('article').first()).toHaveText(/^支付成功.*查看评价/)
})

test('a link to a bill that doesn’t exist shows an error', async ({ app }) => {
  await app.openAs(member, '/pagesPayment/quick/success?orderno=none')
  await expect(app.screen.getByText('订单异常')).toBeVisible()
})

// Covers two forms of an empty answer, a string and an object. `JSON.stringify` keeps the titles
// of the two tests apart.
for (const data of ['', {}])
  test(`a member sees their bill even if the rewards come empty: ${JSON.stringify(data)}`, async ({ app }) => {
    await app.page.route('**/getPayAfterOrderDetails', async route => {
      const response = await route.fetch()
      // Keeps the real answer with its status and other fields and replaces only `data`, so the
      // app sees a successful request without rewards.
      await route.fulfill({ response, json: { ...(await response.json()), data } })
    })
    await app.openAs(member, (await app.sandbox.do<string>('payAtPump')).replace('/#', ''))
    await expect(app.screen.getByText('—— 订单金额 ——')).toBeVisible()
  })
