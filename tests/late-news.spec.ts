/*
 * Holds back an answer from the server, takes the member to another page, and then lets the answer
 * through to see what the page in view makes of it. `holdRequests` has to come before the tap that
 * sends the request, and the function it returns releases what was held. Several tests first see
 * the old state in the reopened list, so that the change they expect can come only from the late
 * answer. In the last two, a late answer must leave a choice or a popup alone.
 */
import { expect, member, test, type App } from './app'

/**
 * A locator looks the article up anew at every use, so the same text can stop matching once a
 * status changes; `toBeHidden` then passes because no article is left.
 */
const card = (app: App, text: string) => app.screen.getByRole('article').filter({ hasText: text }).first()
async function tap(app: App, name: string | RegExp) {
  await app.screen.getByRole('button', { name }).first().click()
}
async function leave(app: App, route: string) {
  await app.page.goBack()
  // Going back can finish before the app has changed its page, so the route is polled; otherwise
  // the next tap could still hit the old page.
  await expect.poll(app.route).toBe(route)
}

test('a parcel that a member has received no longer counts as on its way, even if the answer is late', async ({
  app,
}) => {
  await app.openAs(member, '/pages/mine/index')
  await tap(app, '好物会员')
  // The count has to be 7 before and 6 after, which rules out that the number was right from the
  // start.
  await expect(app.screen.getByRole('button', { name: /^待收货/ })).toContainText('7')
  await tap(app, /^待收货/)
  const arrive = await app.holdRequests('appOnlineDistributionOrder/receiveOk')
  await tap(app, '确认收货')
  await leave(app, 'pagesShop/user/index')
  arrive()
  await expect(app.page.getByText('收货成功')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /^待收货/ })).toContainText('6')
})

test('a refund that the member has withdrawn disappears from the open list of refunds', async ({ app }) => {
  await app.openAs(member, '/pages/mine/index')
  await tap(app, '好物会员')
  await tap(app, /^待收货/)
  const arrive = await app.holdRequests('appRefundOrderRecord/cancel')
  await tap(app, '撤销申请')
  await leave(app, 'pagesShop/user/index')
  await tap(app, /^退换/)
  // The old card has to be there before the release, since `toBeHidden` would also pass on a list
  // that is still loading.
  await card(app, '商家审核中').waitFor()
  arrive()
  await expect(app.page.getByText('撤销成功')).toBeVisible()
  await expect(card(app, '商家审核中')).toBeHidden()
})

async function toCheckout(app: App) {
  await app.openAs(member, '/pages/mine/index')
  await tap(app, '积分好物')
  await tap(app, /3.9元/)
  await app.screen.getByRole('button', { name: '抢购' }).nth(4).click()
  await tap(app, '直接购买')
  await expect.poll(app.route).toBe('pagesShop/order/confirm')
  await app.answers()
}

test('an order shows as paid when its payment succeeds after the member has left the checkout', async ({ app }) => {
  test.slow()
  await toCheckout(app)
  const arrive = await app.holdRequests('order/payOrderBase')
  // Not awaited yet: the wait has to start before the tap, or the request could go out unnoticed.
  // Awaiting it below makes sure that the payment is under way before the member leaves.
  const asked = app.page.waitForRequest('**/order/payOrderBase')
  await tap(app, '立即支付')
  await asked
  await leave(app, 'pagesShop/moreproducts/flashsale')
  await leave(app, 'pagesShop/home/index')
  await leave(app, 'pages/mine/index')
  await tap(app, '自提订单')
  await expect(card(app, '香酥鹰嘴豆')).toContainText('待付款')
  arrive()
  await expect(app.page.getByText('预约成功，可在订单中查看')).toBeVisible()
  await expect(card(app, '香酥鹰嘴豆')).toContainText('待提货')
})

/**
 * `answer` names the button that confirms the deletion; the row for addresses has none, so the
 * test skips that click.
 */
const deletions = [
  { list: '全部车辆', path: 'deleteMemberCar', row: '新A·6T829', answer: '确认', done: '删除成功' },
  { list: '我的地址', path: 'deleteMemberAddress', row: /人民路|天山区/, done: '操作成功' },
]
for (const { list, path, row, answer, done } of deletions)
  test(`a deleted entry disappears even if the member has already reopened the list: ${list}`, async ({ app }) => {
    await app.openAs(member, '/pages/mine/index')
    await tap(app, list)
    const deleted = app.screen.getByText(row).first()
    await deleted.waitFor()
    const arrive = await app.holdRequests(path)
    await tap(app, '删除')
    if (answer) await app.page.getByRole('dialog').getByRole('button', { name: answer }).click()
    // Closes the question about the deletion, if there was one.
    await app.page.keyboard.press('Escape')
    await leave(app, 'pages/mine/index')
    await tap(app, list)
    await deleted.waitFor()
    arrive()
    await expect(app.page.getByText(done)).toBeVisible()
    await expect(deleted).toBeHidden()
  })

test('a clerk who closes their store sees it as closed even if the answer comes late', async ({ app }) => {
  const home = '/pagesMerchant/home/index'
  // Setting the hash changes the page without restarting the app, so the held request survives,
  // and it adds an entry to the history that `leave` can go back over.
  const open = () => app.page.evaluate(url => (location.hash = url), home)
  await app.openAs(member, '/pages/mine/index')
  await open()
  const opening = app.screen.getByRole('switch')
  await expect(opening).toBeChecked()
  const arrive = await app.holdRequests('/do/writeOff/updateStoreStatus')
  await opening.click()
  await leave(app, 'pages/mine/index')
  await open()
  await expect(opening).toBeChecked()
  arrive()
  await expect(opening).not.toBeChecked()
})

test('the membership that a member has chosen stays chosen when a claimed coupon arrives late', async ({ app }) => {
  await app.openAs(member, '/pagesLz/member/index')
  await app.screen.getByRole('listitem').getByRole('button').first().click()
  await app.screen.getByRole('tab', { name: /好物|商城/ }).click()
  await tap(app, '领券中心')
  const arrive = await app.holdRequests('receiveCoupon')
  await app.screen.getByText('立即领取').first().click()
  await app.page.goBack()
  await leave(app, 'pagesLz/member/index')
  await app.screen.getByRole('tab', { name: /付费会员/ }).click()
  await app.screen.getByRole('radio', { name: '年卡' }).click()
  const pay = app.screen.getByRole('button', { name: /^充值/ })
  await expect(pay).toContainText('/年')
  arrive()
  await expect(app.page.getByText('领取成功')).toBeVisible()
  // `/年` is already showing, so a check right after the release would pass before a late change
  // could appear; the pause gives such a change time to show.
  await app.aSecondLater()
  await expect(pay).toContainText('/年')
})

test('a member who says that they have paid isn’t asked again while the app checks the payment', async ({ app }) => {
  const order = (await app.sandbox.do<string>('newMembershipOrder')).replace('/#', '')
  await app.openAs(member, '/pages/mine/index')
  await tap(app, '全部车辆')
  // This deletion has nothing to do with the payment. Its answer is kept back to arrive while the
  // payment is being checked, when the button 已支付 must stay hidden.
  const arrive = await app.holdRequests('deleteMemberCar')
  await tap(app, '删除')
  await app.page.getByRole('dialog').getByRole('button', { name: '确认' }).click()
  await app.page.keyboard.press('Escape')
  await leave(app, 'pages/mine/index')
  await app.page.evaluate(url => (location.hash = url), order)
  await tap(app, '立即支付')
  await expect.poll(app.route).toBe('pagesLz/order/confirm')
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await tap(app, '立即支付')
  await app.outside('没有支付')
  const paid = app.page.getByRole('button', { name: '已支付' })
  const answer = await app.hold('/getPaidOrderInfo')
  await paid.click()
  await expect(app.page.getByText('支付查询中...')).toBeVisible()
  arrive()
  await expect(app.page.getByText('删除成功')).toBeVisible()
  await expect(paid).toBeHidden()
  answer()
})
