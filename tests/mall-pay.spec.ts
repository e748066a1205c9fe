/*
 * Pays freshly made mall orders from the wallet or in the WeChat frame while answers get lost,
 * come late or arrive after the member has left, and checks what the member reads and how many
 * payments were sent. openCashier, method and pay bring a test to the tap, and attempts counts the
 * payment requests that the sandbox has recorded. A tap for the wallet first asks payInfo for the
 * current price and then sends doTuQiPay, so the moment at which a fault is set decides which of
 * the two it hits. For WeChat payments, the tests steer the answers to sync instead.
 */
import type { Route } from '@playwright/test'
import { colleague, expect, test, type App } from './app'

const payInfo = 'orderPay/payInfo'
const sync = 'orderPay/getOrderPayInfoAndSync'

/** Opens the cashier of a new order. */
async function openCashier(app: App, order: { names?: string[]; payMethodType?: string } = {}) {
  const address = await app.sandbox.do<string>('newMallOrder', { phone: colleague, ...order })
  await app.openAs(colleague, address.replace('/#', ''))
  // Tests tap as soon as this returns, so it waits until the button can be used.
  await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeEnabled()
}

/**
 * Anchored at the start only, because the balance follows the name, as in '内部钱包余额：￥486.20'.
 */
const method = (app: App, name: string) => app.screen.getByRole('radio', { name: new RegExp(`^${name}`) })
const pay = (app: App) => app.screen.getByRole('button', { name: '立即支付' }).click()
/**
 * Gives the count at this moment without waiting; a request that may still be under way needs
 * expect.poll around the call.
 */
const attempts = async (app: App) => (await app.sandbox.requests('orderPay/doTuQiPay')).length
/**
 * exact keeps '支付成功' from also matching '支付成功，一直未到账'.
 */
const inWechat = (app: App, choice: string) =>
  app.page.frameLocator('iframe').getByRole('button', { name: choice, exact: true })

const expectOrders = async (app: App) => {
  await expect.poll(app.route).toBe('pagesLz/order/index')
  await expect(app.screen.getByRole('tab', { name: '商城' })).toHaveAttribute('aria-selected', 'true')
}

test('the wallet pays an order only once, though the answer gets lost and the member taps again', async ({ app }) => {
  await openCashier(app, { names: ['便携充气泵'] })
  await expect(app.screen).toContainText(/订单金额￥168.50支付单号 \d+/)
  await expect(app.screen.getByRole('radio')).toHaveText([
    '微信支付',
    '内部钱包余额：￥486.20',
    '礼品卡余额：￥455.00',
    /^组合支付扣款顺序/,
  ])
  await expect(method(app, '微信支付')).toBeChecked()
  await method(app, '内部钱包').click()
  await app.screen.getByRole('button', { name: '不适用分类：酒水饮品、家用电器、数码科技...' }).click()
  // The shortened text ends in dots right after 数码科技. The pattern wants a further category there
  // and a last character that isn't a dot, so it can match the full text only.
  await expect(app.screen.getByText(/数码科技、.*[^.]$/)).toBeVisible()
  // The delay of 500 ms leaves time to set the next rule between the payment request and its lost
  // answer. Set before the tap, that rule would spend its drops on the price check that comes
  // before the payment.
  await app.sandbox.rule({ path: 'orderPay/doTuQiPay', lose: true, delay: 500, times: 1 })
  await pay(app)
  await expect.poll(() => attempts(app)).toBe(1)
  await app.sandbox.rule({ path: payInfo, drop: true, times: 2 })
  await expect(app.page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
  await pay(app)
  await expect(app.page.getByText('订单已支付,2s后自动跳转订单列表')).toBeVisible()
  await expectOrders(app)
  // Exactly one entry: the second tap found the order paid and sent no further payment.
  expect((await app.sandbox.requests('orderPay/doTuQiPay')).map(({ data }) => data.payMethod)).toEqual(['inner_wallet'])
})

test('a member who declines to pay again reads that the order is paid if the first payment came late', async ({
  app,
}) => {
  await openCashier(app)
  await method(app, '内部钱包').click()
  await app.sandbox.rule({ path: 'orderPay/doTuQiPay', late: true, times: 1 })
  await pay(app)
  await expect(app.page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
  await pay(app)
  const question = app.page.getByRole('dialog').filter({ hasText: '该订单可能已支付成功' })
  await expect(question).toBeVisible()
  // The first payment goes through while the question is open, so 取消 has to look at the order
  // again instead of just closing the dialog.
  await app.sandbox.finish()
  await question.getByRole('button', { name: '取消', exact: true }).click()
  await expect(app.page.getByText('订单已支付,2s后自动跳转订单列表')).toBeVisible()
  expect(await attempts(app)).toBe(1)
})

test('a member can pay again after a payment failed because their session couldn’t be renewed', async ({ app }) => {
  await openCashier(app)
  await method(app, '内部钱包').click()
  await app.breakGateway('/oauth/token', 1)
  // The tokens expire when the payment request is already under way, so the price check before it
  // still passes. With times: 1 at the route, the second payment is spared.
  const expire = async (route: Route) => {
    await app.sandbox.do('expireMallTokens')
    await route.continue()
  }
  await app.page.route('**/orderPay/doTuQiPay', expire, { times: 1 })
  await pay(app)
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await pay(app)
  await expect(app.screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
  // Both requests count, the one that failed and the one that paid.
  expect(await attempts(app)).toBe(2)
  await app.screen.getByRole('button', { name: '返回首页' }).click()
  await expect.poll(app.route).toBe('pages/home/index')
})

test('a price that the shop has changed is paid only once it shows', async ({ app }) => {
  await openCashier(app)
  await method(app, '内部钱包').click()
  // Takes the amount with its ￥ out of the sandbox's answer. If there were none, exec would give
  // null and the destructuring would throw, so the test can't go on with an empty price.
  const [price = ''] = /￥\d+(\.\d+)?/.exec(await app.sandbox.do('changePrice', { phone: colleague }))!
  await pay(app)
  await expect(app.page.getByText('订单金额已更新，请确认后支付')).toBeVisible()
  await expect(app.screen.getByText(price)).toBeVisible()
  expect(await attempts(app)).toBe(0)
  // A single lost answer must not stop the payment. The next test drops payInfo without a limit,
  // and there nothing may be paid.
  await app.sandbox.rule({ path: payInfo, drop: true, times: 1 })
  await pay(app)
  await expect(app.screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
})

for (const what of ['is lost', 'is empty'])
  test(`the wallet pays nothing if the price can’t be checked again after the tap: its answer ${what}`, async ({
    app,
  }) => {
    await openCashier(app)
    await method(app, '内部钱包').click()
    await app.sandbox.do('changePrice', { phone: colleague })
    // Without times, the rule drops repeated checks as well. The other answer looks successful
    // with its state of 200 but holds no price, so the page must not take it for a confirmation.
    if (what === 'is lost') await app.sandbox.rule({ path: payInfo, drop: true })
    else await app.page.route(`**${payInfo}*`, route => route.fulfill({ json: { state: 200, data: null } }))
    await pay(app)
    await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
    expect(await attempts(app)).toBe(0)
  })

test('nothing is paid from the wallet after the member has left the payment page', async ({ app }) => {
  await app.sandbox.do('newMallOrder', { phone: colleague })
  await app.openAs(colleague, '/pagesLz/order/index?orderType=3&state=1')
  const order = app.screen.getByRole('article').filter({ hasText: '便携充气泵' })
  await order.getByRole('button', { name: '立即支付' }).click()
  await method(app, '内部钱包').click()
  await app.sandbox.rule({ path: 'orderPay/doTuQiPay', drop: true, times: 1 })
  await pay(app)
  await expect(app.page.getByText('网络异常，暂时查不到支付结果，请稍后再试')).toBeVisible()
  // As the result of the first payment is unknown, the second tap asks payInfo before anything
  // else. Holding that answer lets the member leave in between.
  const answer = await app.hold(payInfo)
  const looked = app.page.waitForRequest(/payInfo/)
  await pay(app)
  await looked
  await app.page.goBack()
  await expect(order).toBeVisible()
  answer()
  await app.answers()
  // The answer that comes after the member has left must neither open a question over the list nor
  // send a payment; the 1 is the first tap.
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  expect(await attempts(app)).toBe(1)
})

test('a member who has paid an order finds it in the list as waiting for dispatch', async ({ app }) => {
  await app.sandbox.do('newMallOrder', { phone: colleague })
  await app.openAs(colleague, '/pagesLz/order/index?orderType=3&state=1')
  const order = app.screen.getByRole('article').filter({ hasText: '便携充气泵' })
  await order.getByRole('button', { name: '立即支付' }).click()
  await method(app, '内部钱包').click()
  await pay(app)
  await app.screen.getByRole('button', { name: '查看订单' }).click()
  await expectOrders(app)
  await expect(order.first()).toContainText('待发货')
})

test('an order leaves the list of unpaid orders, though the member goes back while it is being paid', async ({
  app,
}) => {
  await app.sandbox.do('newMallOrder', { phone: colleague })
  await app.openAs(colleague, '/pagesLz/order/index?orderType=3&state=1')
  const order = app.screen.getByRole('article').filter({ hasText: '便携充气泵' })
  await order.getByRole('button', { name: '立即支付' }).click()
  await method(app, '内部钱包').click()
  const arrive = await app.holdRequests('/orderPay/doTuQiPay')
  const sent = app.page.waitForRequest('**/orderPay/doTuQiPay')
  await pay(app)
  // Going back before the request is out could leave no payment to wait for.
  await sent
  await app.page.goBack()
  // The payment is still held back, so the order has to be listed as unpaid. It must leave the
  // list after arrive, without the test reloading anything.
  await expect(order).toBeVisible()
  arrive()
  await expect(order).toBeHidden()
})

test('when a payment succeeds late, the member reads that it was for the previous order', async ({ app }) => {
  await openCashier(app)
  await method(app, '内部钱包').click()
  const arrive = await app.holdRequests('/orderPay/doTuQiPay')
  const sent = app.page.waitForRequest('**/orderPay/doTuQiPay')
  await pay(app)
  await sent
  const other = await app.sandbox.do<string>('newMallOrder', { phone: colleague })
  // A new hash changes the route without loading the document anew, so the payment of the first
  // order stays pending in the running app.
  await app.page.evaluate(url => (location.hash = url), other.replace('/#', ''))
  await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeEnabled()
  arrive()
  await expect(app.page.getByText('上一笔订单：支付成功!')).toBeVisible()
})

test('a member who cancels a payment made partly in WeChat can pay again', async ({ app }) => {
  const { screen } = app
  await openCashier(app, { names: ['大型家电以旧换新套装', '车载冰箱', '车载冰箱'], payMethodType: 'create' })
  await expect(screen.getByRole('radio')).toHaveCount(1)
  // Cancelling leads to the list of orders, so the cashier's address is kept for the second try.
  const address = app.page.url()
  await pay(app)
  await inWechat(app, '取消支付').click()
  await expect(app.page.getByText('支付已取消，可在订单中继续支付或取消整单')).toBeVisible()
  await expectOrders(app)

  await app.page.goto(address)
  await pay(app)
  await inWechat(app, '支付成功').click()
  await expect(screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
  await screen.getByRole('button', { name: '查看订单' }).click()
  await expectOrders(app)
})

test('a member reads why the mall has refused a payment made partly in WeChat', async ({ app }) => {
  await openCashier(app, { names: ['大型家电以旧换新套装', '车载冰箱', '车载冰箱'], payMethodType: 'create' })
  const reason = '余额不足，微信支付的部分将原路退回'
  await app.page.route(`**/${sync}`, route => route.fulfill({ json: { state: 255, msg: reason } }))
  await pay(app)
  await inWechat(app, '支付成功，一直未到账').click()
  await expect(app.page.getByText(reason)).toBeVisible()
  await expectOrders(app)
  await app.screen.getByRole('button', { name: '立即支付' }).first().click()
  await expect.poll(app.route).toBe('pagesMall/view/order/pay')
  await pay(app)
  await expect(app.page.getByText(`上次支付未完成：${reason}`)).toBeVisible()
})

test('a payment made partly in WeChat shows as still being processed until the mall knows of it', async ({ app }) => {
  await openCashier(app, { names: ['大型家电以旧换新套装', '车载冰箱', '车载冰箱'], payMethodType: 'create' })
  await pay(app)
  await app.sandbox.rule({ path: sync, drop: true })
  await inWechat(app, '支付成功').click()
  await expect(app.page.getByText('支付处理中，请稍后在订单中查看')).toBeVisible()
  await expectOrders(app)
  // A rule with nothing but a path lifts the drop, so the mall's answers to sync get through from
  // here on.
  await app.sandbox.rule({ path: sync })
  await app.sitOut(app.screen.getByRole('article').first().filter({ hasText: '待发货' }))
})

test('a member who has paid in WeChat can’t pay a second time after a reload of the app', async ({ app }) => {
  await openCashier(app)
  await pay(app)
  // The WeChat frame has to be open before payOrder settles the order, so that the app has begun a
  // payment whose end it doesn't see.
  await inWechat(app, '支付成功').waitFor()
  // The route and its query stand behind the '#', where the searchParams of a URL wouldn't find
  // them.
  const orderno = new URLSearchParams(app.page.url().split('?')[1]).get('paySn')
  await app.sandbox.do('payOrder', { orderno })
  // The first question after the reload goes unanswered. As the order may be paid by then, the
  // page must offer 重新加载 and no payment button.
  await app.sandbox.rule({ path: sync, drop: true, times: 1 })
  await app.page.reload()
  const again = app.screen.getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeHidden()
  await again.click()
  await expectOrders(app)
  expect(await attempts(app)).toBe(1)
})

test('an order paid in WeChat shows as paid after a reload, though the mall hadn’t heard of the payment', async ({
  app,
}) => {
  await openCashier(app, { payMethodType: 'create' })
  await pay(app)
  // No answer to sync arrives until the rule is lifted after the reload, yet 交易成功 has to show.
  await app.sandbox.rule({ path: sync, drop: true })
  await inWechat(app, '支付成功').click()
  await expect(app.screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
  await app.page.reload()
  await app.sandbox.rule({ path: sync })
  await app.open('/pagesLz/order/index?orderType=3')
  const order = app.screen.getByRole('article').first()
  await expect(order).toContainText('待发货')
  await expect(order.getByRole('button', { name: '立即支付' })).toBeHidden()
})
