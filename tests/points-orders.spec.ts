/*
 * Takes a member through the orders of the points shop: paying, cancelling, receiving, picking up,
 * reviewing and refunding, with much weight on answers that come late, get lost or say no. The
 * tests find an order by a text in its article, press its buttons, and let the sandbox delay or
 * refuse requests or act in the shop's place. They then compare the screen with the requests that
 * the sandbox has noted and with the points left. Those sums start from 2680 points, so a test
 * relies on a member whose points no other test has spent.
 */
import { expect, member, photo, picture, standIns, test, type App } from './app'

/**
 * Takes the first article that contains the text, so the order of the list decides where several
 * match. It is looked up anew at each use: once an order has left the list, the same call finds
 * the next match or nothing.
 */
const order = (app: App, text: string) => app.screen.getByRole('article').filter({ hasText: text }).first()
const press = (app: App, text: string, name: string) =>
  order(app, text).getByRole('button', { name, exact: true }).click()
/**
 * Reads the number of requests at this moment, without waiting. A test that expects a request
 * still under way has to poll it, and one that expects none calls it after the screen has settled.
 */
const count = async (app: App, path: string) => (await app.sandbox.requests(path)).length

async function expectPoints(app: App, left: number) {
  await app.open('/pagesMember/integral/index')
  await expect(app.screen.locator('header').filter({ hasText: '我的积分' }).last()).toContainText(String(left))
}

test('a member is asked before paying again for an order whose payment hasn’t arrived yet', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list')
  await press(app, '薰衣草蜂蜜', '立即支付')
  await app.outside('取消支付')
  await expect(app.page.getByText('用户取消支付')).toBeVisible()
  await press(app, '薰衣草蜂蜜', '立即支付')
  await app.outside('支付成功，一直未到账')
  await expect(app.page.getByText('支付处理中，请稍后在订单中查看')).toBeVisible()
  // As long as the shop doesn't know of the payment, the member is asked before they pay again.
  await app.open('/pagesShop/order/list?orderType=1')
  // Another order is paid in between, and the app must still remember that the honey's payment is
  // open.
  await press(app, '丝路明信片', '立即支付')
  await app.outside('支付成功')
  await expect(app.page.getByText('支付成功')).toBeVisible()
  await app.open('/pagesShop/order/list')
  await press(app, '薰衣草蜂蜜', '立即支付')
  await expect(app.page.getByText('该订单可能已支付成功，请先查看是否已扣款，以免重复支付')).toBeVisible()
  await app.page.getByRole('button', { name: '取消', exact: true }).last().click()
  const payments = await app.sandbox.requests('appOnlineDistributionOrder/pay')
  // Four taps on 立即支付 end in two requests, as the last one is stopped at the question. The first
  // request is the honey's, which was pressed first, and payOrder then lets that payment arrive.
  expect(payments).toHaveLength(2)
  await app.sandbox.do('payOrder', { orderno: payments[0].data.orderNumber })
  // 2680 points less 1800 for the honey leave 880, and the 150 that are missing from there went
  // into the postcard.
  await expectPoints(app, 730)
})

test('a member reads why a payment was refused, and can pay again', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list')
  const pay = 'appOnlineDistributionOrder/pay'
  // The signs &, = and # have a meaning of their own in an address, so the reason would be cut
  // short if it travelled there unescaped. The reload then shows that it isn't kept in the page's
  // memory alone.
  await app.sandbox.rule({ path: pay, fail: { msg: '积分账户维护中 & 请稍后=再试#1' }, times: 1 })
  await press(app, '天山冰箱贴', '立即支付')
  const reason = app.screen.getByText('错误原因：积分账户维护中 & 请稍后=再试#1')
  await expect(reason).toBeVisible()
  await app.page.reload()
  await expect(reason).toBeVisible()
  // This time the answer to the payment gets lost, and the app has to find out by itself that the
  // order is paid. The 600 points are taken once: 2680 − 600 = 2080.
  await app.sandbox.rule({ path: pay, lose: true, times: 1 })
  await app.screen.getByRole('button', { name: '重新支付' }).click()
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await app.screen.getByRole('button', { name: '查看订单' }).click()
  await expect(order(app, '天山冰箱贴')).toContainText('待收货')
  await expectPoints(app, 2080)
})

test('a second tap on “立即支付” doesn’t pay for the next order, which has moved up in the list', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list?type=1')
  await expect(order(app, '天山冰箱贴')).toBeVisible()
  const button = order(app, '薰衣草蜂蜜').getByRole('button', { name: '立即支付' })
  // The place is read before the payment, since the button is gone afterwards. The second tap goes
  // to the same point of the screen, 10 pixels into the old button, and hits whatever lies there
  // by then.
  const { x, y } = (await button.boundingBox())!
  await button.tap({ position: { x: 10, y: 10 } })
  await app.outside('支付成功')
  await expect(order(app, '薰衣草蜂蜜')).toBeHidden()
  await app.page.touchscreen.tap(x + 10, y + 10)
  // Gives a wrong payment time to start. With the honey alone 2680 − 1800 = 880 points are left;
  // the fridge magnet's 600 would bring them down to 280.
  await app.aSecondLater()
  await expectPoints(app, 880)
})

test('a member reads that their order is paid, even if their other phone has paid it a moment before', async ({
  app,
}) => {
  await app.openAs(member, '/pagesShop/order/list')
  // Catches the request before it leaves the page, pays the same order with the same body from
  // elsewhere, and then lets it go on. The shop thus meets an order that is already paid, and the
  // 600 points must go once.
  await app.page.route('**/appOnlineDistributionOrder/pay', async route => {
    await app.sandbox.elsewhere('store/do/app/appOnlineDistributionOrder/pay', route.request().postDataJSON())
    await route.continue()
  })
  await press(app, '天山冰箱贴', '立即支付')
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  await app.screen.getByRole('button', { name: '返回首页' }).click()
  await expect.poll(app.route).toBe('pages/home/index')
  await expectPoints(app, 2080)
})

test('a member can’t cancel an order while it is being paid', async ({ app }) => {
  const path = 'appOnlineDistributionOrder/pay'
  await app.openAs(member, '/pagesShop/order/list')
  await app.sandbox.rule({ path, fail: { msg: '支付系统维护中' }, times: 1, delay: 3000 })
  await press(app, '薰衣草蜂蜜', '立即支付')
  await expect(order(app, '薰衣草蜂蜜').getByRole('button', { name: '取消订单' })).toBeDisabled()
  // The list is left after the request has reached the sandbox. The refusal comes 3 seconds late,
  // so the payment is still running while the cancel button is checked, and its reason must show
  // up after the way back from the order's page.
  await expect.poll(() => count(app, path)).toBe(1)
  await order(app, '薰衣草蜂蜜').getByRole('button').first().click()
  await expect.poll(app.route).toBe('pagesShop/order/detail')
  await app.page.goBack()
  await expect(app.screen.getByText('错误原因：支付系统维护中')).toBeVisible()
})

test('an order isn’t paid while it is being cancelled', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list')
  const arrive = await app.holdRequests('appOnlineDistributionOrder/cancel')
  await press(app, '薰衣草蜂蜜', '取消订单')
  await app.page.getByRole('button', { name: '确定取消' }).click()
  // The step back closes the dialog and leaves the list in place, where the order is still shown
  // because the request to cancel it is held.
  await app.page.goBack()
  await expect(order(app, '薰衣草蜂蜜').getByRole('button', { name: '立即支付' })).toBeDisabled()
  await order(app, '薰衣草蜂蜜').getByRole('heading').click()
  await app.screen.getByRole('button', { name: '去支付' }).click()
  arrive()
  await expect(app.screen.getByText('订单已取消')).toBeVisible()
  expect(await count(app, 'appOnlineDistributionOrder/pay')).toBe(0)
})

test('a member whose payment gets no answer is asked before they pay again', async ({ app }) => {
  // Triples the time limit, since sitOut waits for the app to give up on the held payment by
  // itself.
  test.slow()
  await app.openAs(member, '/pagesShop/order/list')
  const arrive = await app.holdRequests('appOnlineDistributionOrder/pay')
  await press(app, '天山冰箱贴', '立即支付')
  const again = app.screen.getByRole('button', { name: '重新支付' })
  await app.sitOut(again)
  await again.click()
  await expect(app.page.getByText('该订单可能已支付成功，请先查看是否已扣款，以免重复支付')).toBeVisible()
  // This order hides the helper of the same name in the whole test, also above this line, so
  // order(app, …) can't be called here; press still reaches the helper. The body of the app's own
  // question about the order serves to pay it from elsewhere.
  const [order] = await app.sandbox.requests('appOnlineDistributionOrder/info')
  await app.sandbox.elsewhere('store/do/app/appOnlineDistributionOrder/pay', order!.data)
  await app.page.getByRole('button', { name: '确定', exact: true }).last().click()
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  arrive()
})

// A row gives the request whose answer is lost, the text that finds the order, the button and the
// message. The button's name goes into the title, which has to be unique within a file.
for (const [path, text, name, done] of [
  ['appOnlineDistributionOrder/cancel', '薰衣草蜂蜜', '取消订单', '取消成功'],
  ['appOnlineDistributionOrder/receiveOk', '派送中', '确认收货', '收货成功'],
  ['appRefundOrderRecord/cancel', '商家审核中', '撤销申请', '撤销成功'],
] as const)
  test(`a member reads that “${name}” has succeeded, even if the answer gets lost`, async ({ app }) => {
    await app.openAs(member, '/pagesShop/order/list')
    await app.sandbox.rule({ path, lose: true, times: 1 })
    await press(app, text, name)
    // Of the three, cancelling is the one that asks first. 确定 matches as part of a name, so it
    // also finds 确定取消.
    if (name === '取消订单') await app.page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
    await expect(app.page.getByText(done)).toBeVisible()
    await expect(order(app, text).getByRole('button', { name })).toBeHidden()
  })

test('a member follows a parcel on its way, and confirms that it has arrived', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list?type=2')
  await expect(order(app, '商品准备中')).toHaveText(/申请退款修改地址$/)
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('待收货')
  await expect(order(app, '薰衣草蜂蜜')).toBeHidden()
  await expect(order(app, '派送中')).toHaveText(/手撕牛肉干.*和田灰枣.*共3件商品，合计：￥95\.90.*派送员：小马/s)
  await expect(order(app, '天山速运')).toContainText('已发货正在安排天山速运揽收')
  await press(app, '派送中', '查看物流')
  await expect(app.screen).toHaveText(/昆仑快递.*TS\d{10}.*人民路 12 号.*林晓路 138\*{4}0001/s)
  await app.screen.getByRole('button', { name: '复制' }).click()
  await expect(app.page.getByText('复制成功')).toBeVisible()
  expect(await app.copied()).toMatch(/^TS\d{10}$/)
  await expect(app.screen.getByRole('listitem')).toHaveText([
    /^派送中/,
    /^物流信息/,
    /^运输中.*已到达.*20[\d-]+ .*已发出/s,
    /^已揽件/,
  ])
  await app.page.goBack()
  await order(app, '派送中').getByRole('heading').click()
  // 39.90 for the beef and 2 × 28.00 for the dates make 95.90 for three pieces.
  await expect(app.screen).toHaveText(
    /订单待收货收货地址林晓路13800000001新疆.*601物流信息查看物流物流公司 昆仑快递快递单号 TS\d{10}.*手撕牛肉干￥39\.90x1.*商品合计￥95\.90商品金额￥95\.90使用积分0配送费用￥0\.00优惠券-￥0\.00.*共3件商品 实付款 ?￥95\.90.*联系商家 ?立即评价$/s,
  )
  await app.screen.getByRole('button', { name: '查看物流' }).click()
  await expect(app.screen.getByRole('listitem').first()).toContainText('派送中')
  await app.page.goBack()
  await app.page.goBack()
  // The second tap of a double tap must not reach the next order, which moves up into this one's place.
  await order(app, '派送中').getByRole('button', { name: '确认收货' }).click({ clickCount: 2, delay: 100 })
  await expect(app.page.getByText('收货成功')).toBeVisible()
  await expect(order(app, '派送中')).toBeHidden()
  await app.screen.getByRole('tab', { name: '已完成' }).click()
  await expect(order(app, '和田灰枣')).toContainText('已完成')
  await expect(app.screen.getByRole('article')).toHaveCount(2)
  await app.screen.getByRole('tab', { name: '全部' }).click()
  // With a list, toContainText asks for these texts in this order but allows further articles,
  // whereas toHaveText would also need the same number.
  await expect(app.screen.getByRole('article')).toContainText([
    /待付款薰衣草蜂蜜.*取消订单立即支付$/,
    /待付款天山冰箱贴.*共2件商品，合计：600积分取消订单立即支付$/,
    /待收货.*共5件商品，合计：￥416\.90商品准备中商家正在努力备货中申请退款修改地址$/,
    /待收货.*￥299\.00已发货.*申请退款确认收货$/,
    /已完成手撕牛肉干 ?和田灰枣.*￥95\.90$/,
    /待收货手撕牛肉干.*物流信息包裹正在与其他包裹合并申请退款查看物流确认收货$/,
    /待收货和田灰枣.*商家审核中您的退款申请已提交，请等待审核撤销申请修改地址$/,
    /待收货.*退款失败商家拒绝退款，查看详情重新申请地址修改申请审核失败，原因：新地址超出配送范围/,
    /待收货手撕牛肉干.*申请退款修改地址地址修改申请正在审核中，请耐心等待$/,
    /已退款.*￥416\.90退款成功/,
  ])
  await expect(app.screen.locator('img:not([src*="/goods/"])')).toHaveCount(0)
})

test('an order to pick up is completed once the store has handed the goods over', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list?orderType=1')
  await expect(order(app, '待提货')).toHaveText(
    /途憩优选.*共2件商品，合计：￥56\.00.*请到站提货.*自提点：途憩优选.*三坪服务区（/s,
  )
  await order(app, '待提货').getByText('导航').click()
  await expect(app.page).toHaveURL(/location\/open\?lat=43\..*lng=87\./)
  await app.page.goBack()
  await order(app, '待提货').getByRole('heading').click()
  await expect(app.screen.getByText('请将该页面展示至商家，以便于核销')).toBeVisible()
  await expect(app.screen).toHaveText(
    /提货码\d+.*自提点.*三坪服务区（.*和田灰枣￥28\.00x2.*商品金额￥56\.00.*共2件商品 实付款 ?￥56\.00.*到店自提/s,
  )
  await expect(standIns(app.screen)).toHaveCount(0)
  // The goods are handed over while the member looks away, and the open page has to catch up
  // without being reloaded by the test.
  await app.lookAway(() => app.sandbox.do('handOverPointsOrder'))
  await expect(app.screen.getByRole('heading', { name: '已完成' })).toBeVisible()
  await app.page.goBack()
  await app.screen.getByRole('tab', { name: '已完成' }).click()
  await expect(order(app, '和田灰枣')).toContainText('已完成')
  await order(app, '和田灰枣').getByRole('heading').click()
  await app.screen.getByRole('button', { name: '取货码' }).click()
  await expect(app.page.getByRole('dialog')).toContainText('商品已提取，该取货码已失效')
})

test('a member can review an order only once', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list?orderType=1&type=3')
  await order(app, '已完成').getByRole('heading').click()
  const review = app.screen.getByRole('button', { name: '立即评价' })
  await review.click()
  await app.page.getByRole('button', { name: '提交评价' }).click()
  await expect(app.page.getByText('操作成功')).toBeVisible()
  await expect(review).toBeHidden()
  const [sent] = await app.sandbox.requests('comment/createOrderComment')
  await expect(app.screen.getByText(String(sent!.data.orderno))).toBeVisible()
  await app.page.reload()
  await expect(app.screen.getByText('订单已完成')).toBeVisible()
  await expect(review).toBeHidden()
})

test('a member can’t review an order again while their review is still being sent', async ({ app }) => {
  const openOrder = () => order(app, '已完成').getByRole('heading').click()
  await app.openAs(member, '/pagesShop/order/list?orderType=1&type=3')
  const arrive = await app.hold('comment/createOrderComment')
  await openOrder()
  const review = app.screen.getByRole('button', { name: '立即评价' })
  await review.click()
  await app.page.getByRole('button', { name: '提交评价' }).click()
  // The request has reached the sandbox, but the page gets no answer until arrive is called.
  // Everything in between happens while the review is unconfirmed.
  await expect.poll(() => app.sandbox.requests('comment/createOrderComment')).toHaveLength(1)
  await app.page.goBack()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await app.page.goBack()
  await openOrder()
  await expect(app.screen.getByText('订单已完成')).toBeVisible()
  await expect(review).toBeHidden()
  arrive()
  await expect(app.page.getByText('操作成功')).toBeVisible()
  await app.page.reload()
  await expect(app.screen.getByText('订单已完成')).toBeVisible()
  await expect(review).toBeHidden()
})

test('an order can be cancelled from its own page', async ({ app }) => {
  await app.noteLinks()
  await app.openAs(member, '/pagesShop/order/list?type=1')
  await expect(order(app, '薰衣草蜂蜜')).toHaveText(
    /途憩积分好物.*待付款.*20[\d-]+ [\d:]+ *共1件商品，合计：1800积分\+￥19\.80/s,
  )
  await expect(picture(app, '薰衣草蜂蜜')).toBeVisible()
  await order(app, '薰衣草蜂蜜').getByRole('heading').click()
  // 9.80 for the honey and 10.00 for delivery make the 19.80 of the list. The time left may lie
  // anywhere between 10 and 29 minutes, so a slow run doesn't fail.
  await expect(app.screen).toHaveText(
    /支付剩余 ?00时[12]\d分\d\d秒.*收货地址林晓路 ?13800000001.*人民路 12 号.*薰衣草蜂蜜1800积分\+￥9\.80x1.*联系商家 ?取消订单去支付$/s,
  )
  await expect(picture(app, '薰衣草蜂蜜')).toBeVisible()
  await expect(app.screen.locator('dl')).toHaveText([
    '使用积分1800配送费用￥10.00支付金额￥19.80',
    /^订单编号\d{20}创建时间20.*支付方式线下支付支付时间-配送方式快递配送$/,
  ])
  await app.screen.getByRole('button', { name: '联系商家' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: /确/ }).click()
  await expect(app.page).toHaveTitle(/^tel:\d+$/)
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('dialog').getByRole('button', { name: /确/ }).click()
  await expect(app.screen.getByRole('heading', { name: '已取消' })).toBeVisible()
  await app.page.goBack()
  await expect(order(app, '天山冰箱贴')).toBeVisible()
  await expect(order(app, '薰衣草蜂蜜')).toBeHidden()
})

test('an order that a member cancels on its page and again in the list is cancelled only once', async ({ app }) => {
  const path = 'appOnlineDistributionOrder/cancel'
  const sure = app.page.getByRole('button', { name: '确定取消' })
  await app.openAs(member, '/pagesShop/order/list?type=1')
  await order(app, '薰衣草蜂蜜').getByRole('heading').click()
  const arrive = await app.holdRequests(path)
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  await sure.click()
  await app.page.goBack()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await app.page.goBack()
  await press(app, '薰衣草蜂蜜', '取消订单')
  await sure.click()
  // Released after both tries, so the second one is made while the first is still on its way.
  arrive()
  await expect(app.page.getByText('取消成功')).toBeVisible()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await expect(order(app, '薰衣草蜂蜜')).toBeHidden()
  expect(await count(app, path)).toBe(1)
})

test('a member gets points and yuan back for an order, also after a first request was refused', async ({ app }) => {
  test.slow()
  const { page, screen, sandbox } = app
  const tap = (name: string) => screen.getByRole('button', { name, exact: true }).click()
  const refund = (state: string) => order(app, '薰衣草蜂蜜').getByRole('button', { name: state })
  // Opens the refund page of the honey's order and picks a reason. The button is called 重新申请 after
  // a refusal, hence the parameter. It doesn't submit, so the caller can still fill in the rest.
  async function askFor(reason: string, button = '申请退款') {
    await press(app, '薰衣草蜂蜜', button)
    await screen.getByRole('button', { name: '退款原因' }).click()
    await page.getByRole('radio', { name: reason, exact: true }).click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }

  await app.openAs(member, '/pagesShop/order/list')
  await press(app, '薰衣草蜂蜜', '立即支付')
  await app.outside('支付成功')

  await askFor('其他')
  await expect(page.getByText('请输入其他原因')).toBeVisible()
  await page.getByRole('textbox', { name: '其他原因' }).fill('蜂蜜罐子漏了')
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect(screen).toHaveText(/不可修改，最多￥19\.80，含发货邮费￥10\.00退款积分\*1800分/)
  const chooser = page.waitForEvent('filechooser')
  await tap('上传凭证 0/10')
  await (await chooser).setFiles(['1.png', '2.png', '3.png'].map(photo))

  const apply = 'appRefundOrderRecord/apply'
  // One upload fails, and no application may be sent without the photos. The double click
  // afterwards must send a single one.
  await sandbox.rule({ path: '/storage', fail: true, times: 1 })
  await tap('提交')
  await expect(page.getByText('图片上传失败,请重新上传')).toBeVisible()
  expect(await count(app, apply)).toBe(0)
  await screen.getByRole('button', { name: '提交' }).dblclick()
  await expect(page.getByText('申请成功')).toBeVisible()
  await expect(refund('商家审核中')).toBeVisible()
  const [sent, ...others] = await sandbox.requests(apply)
  expect(others).toEqual([])
  // 19.8 is the honey's 9.80 plus 10.00 for delivery. refundFiles is a string of JSON with one
  // entry for each of the three photos, and the failed upload must leave no extra ones.
  expect(sent!.data).toMatchObject({
    refundReason: 8,
    refundReasonOther: '蜂蜜罐子漏了',
    refundAmount: 19.8,
    refundIntegrate: 1800,
    linkPhone: member,
  })
  expect(JSON.parse(String(sent!.data.refundFiles))).toHaveLength(3)

  await press(app, '薰衣草蜂蜜', '撤销申请')
  await expect(refund('商家审核中')).toBeHidden()
  await askFor('不想要了')
  await tap('提交')
  await expect(refund('商家审核中')).toBeVisible()
  await sandbox.do('refuseRefund', { remark: '请先上传破损照片' })
  await refund('商家审核中').click()
  await expect(screen).toHaveText(/退款失败.*拒绝原因为：请先上传破损照片/s)
  await app.page.goBack()

  // The phone number from the shop comes late, and must not replace the one that the member types.
  await sandbox.rule({ path: 'getUserInfo', delay: 4000, times: 1 })
  const known = page.waitForResponse(/getUserInfo/)
  await askFor('不想要了', '重新申请')
  await screen.getByPlaceholder('请输入电话号码').fill('13900000009')
  // Submitting waits for the late answer, so that it has had the chance to overwrite the typed
  // number.
  await known
  await tap('提交')
  await expect(refund('商家审核中')).toBeVisible()
  expect((await sandbox.requests(apply)).at(-1)!.data.linkPhone).toBe('13900000009')
  await sandbox.do('agreeToRefund')
  await refund('商家审核中').click()
  await expect(screen).toHaveText(/退款成功.*支付金额将原路返回/s)
  await expect(screen.locator('[aria-current]')).toHaveText('已到账')
  await expect(screen.locator('dl')).toHaveText([
    '退款总额￥19.80退款积分1800分优惠券0张支付方式线下支付',
    /^退款原因不想要了联系方式13900000009订单编号\d{20}$/,
  ])
  // Paying took 1800 of the 2680 points, and the refund brings them all back.
  await expectPoints(app, 2680)
})

test('the app offers to pay for an order until the shop closes it, even if the phone’s clock is wrong', async ({
  app,
}) => {
  const { screen, page } = app
  // The phone runs an hour ahead, more than the time left to pay, so the countdown stands at zero
  // from the start. The button must stay until closeOrders all the same, as the shop decides.
  // 01:00 means one minute, within which the page has to learn of the closing.
  await page.clock.install({ time: Date.now() + 60 * 60_000 })
  await app.openAs(member, '/pagesShop/order/list')
  await order(app, '薰衣草蜂蜜').getByRole('button').first().click()
  await expect(screen.getByText('00时00分00秒')).toBeVisible()
  const pay = screen.getByRole('button', { name: '去支付' })
  await page.clock.fastForward('01:00')
  await expect(pay).toBeVisible()
  await app.sandbox.do('closeOrders')
  await page.clock.fastForward('01:00')
  await expect(pay).toBeHidden()
})
