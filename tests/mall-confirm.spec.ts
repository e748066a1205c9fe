/*
 * Drives the mall's checkout in a browser and checks that members get the order they saw, at the
 * price they saw, even when requests fail, hang or arrive late. A test usually arranges the
 * sandbox or a network fault first, then acts as the member, and finally compares what the page
 * shows with the requests that the sandbox received. Orders start from the cart, from a single
 * product or from a deposit whose rest is due, and a successful one ends on the payment page. An
 * order found again later ends on its own page instead. Fault rules have to be in place before the
 * tap that they should hit, and a rule with nothing but a path lifts an earlier one for that path.
 */
import { goodsNamed } from '../sandbox/mall/stock'
import { colleague, expect, member, standIns, test, type App } from './app'

/**
 * These paths name requests in sandbox rules and request counts, and with ** in front they serve
 * as Playwright URL patterns. One test compares PREVIEW with the whole pathname, so the leading
 * slash and the full path matter.
 */
const SUBMIT = '/v3/business/front/orderOperate/submit'
const BALANCE = '/v3/business/front/orderOperate/balanceSubmit'
const PREVIEW = '/v3/business/front/orderOperate/newConfirm'
const PAY_INFO = '/v3/business/front/orderPay/payInfo'
const CHECK = '/v3/business/front/orderOperate/check'
const ORDERS = '/v3/business/front/orderInfo/list'
const ADDRESS = '/v3/business/front/orderOperate/updateAddress'
const AREA = '/v3/business/front/orderOperate/checkSaleArea'
/**
 * The cart checkout needs no product in its address because it orders what is ticked in the cart.
 * Tests that use it on the unchanged cart expect ￥84.80: 2 × 9.90 + 8.00 freight is 27.80 for one
 * shop, and 49.00 + 8.00 is 57.00 for the other.
 */
const CART = '/pagesMall/view/order/confirmOrder?ifcart=1&orderType=1'

/**
 * Builds the address of a checkout for one product, taking the first variant of the named goods.
 * It has no # in front: assigning it to location.hash adds one, and the tests also pass it to
 * openAs and open as it is. An unknown name makes the test fail here.
 */
const direct = (name: string, numbers = 1) =>
  `/pagesMall/view/order/confirmOrder?ifcart=2&productId=${goodsNamed(name).products[0]!.id}&numbers=${numbers}`

/**
 * When the rest after a deposit is due, the button reads 去付尾款 instead, so those tests use a
 * locator of their own.
 */
const submit = (app: App) => app.screen.getByRole('button', { name: '提交订单' })
const total = (app: App) => app.screen.locator('footer').getByText(/待付金额/)
/**
 * Takes the first amount in the footer, sign included, such as ￥216.00, so that it can be looked
 * up on the payment page as it stands. It reads once and doesn't wait for a price that is still
 * loading, so callers first wait for the total or a message. Without an amount, it throws.
 */
const sumOf = async (app: App) => /￥[\d.]+/.exec(await total(app).innerText())![0]
/**
 * A string matches part of a button's name, so '人民路' finds the row with the whole address, and
 * '-￥3' finds the coupon row by its discount.
 */
const row = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
/**
 * The limit is longer than Playwright's usual five seconds because the app may have to ask several
 * times, through slow or lost answers, before it knows the order.
 */
const reachCashier = (app: App) => expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/pay')
/** If the member doesn't know that an order was placed, its own page opens, which shows the address. */
const reachOrder = async (app: App) => {
  await app.sitOut(app.page.getByText('上一笔订单已提交，请核对后支付'))
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
}
/** The question that the app asks while an earlier order may still arrive. */
const question = (app: App) =>
  app.page.getByRole('dialog').filter({ hasText: '上一笔订单仍在处理中，再次提交将另行下单' })
/**
 * Returns the body of the latest order request. It needs at least one such request, so tests call
 * it after reachCashier.
 */
const order = async (app: App) => (await app.sandbox.requests(SUBMIT)).at(-1)!.data

async function buyChair(app: App) {
  // A new hash changes the route without loading the page again, so what the app remembers of an
  // earlier order in memory stays. The page must already be open, and at another address, or
  // nothing would change.
  await app.page.evaluate(url => (location.hash = url), direct('折叠露营椅'))
  await submit(app).click()
}

/** Leaves an order that reaches the mall only after the member has read that its outcome is unknown. */
async function leaveLate(app: App) {
  // Opening another page first gives goBack somewhere to return to, and lets buyChair come to the
  // checkout afresh later.
  await app.openAs(member, '/pages/mine/index')
  // With times: 1, the rule hits the first order alone. A second order in the calling test goes
  // through normally.
  await app.sandbox.rule({ path: SUBMIT, late: true, times: 1 })
  await buyChair(app)
  await app.sitOut(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await app.page.goBack()
  // While the app still goes back, it would miss the next address.
  await app.answers()
  // The order reaches the mall here, after the member has read the message and left. Any sooner,
  // the app might find the order by itself and there would be no doubt to test.
  await app.sandbox.finish()
}

// The amounts add up like this: 2 × 129.00 is 258.00, less 20.00 is 238.00. Then 200 points take
// off 2.00 and the coupon takes off 20.00, which leaves the 216.00 expected on the payment page.
test('an order uses the coupon and points that the member has just chosen, though the price loads slowly', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅', 2))
  await expect(total(app)).toContainText('￥238.00')
  await expect(app.screen.getByRole('article')).toContainText(
    /折叠露营椅.*湖水绿.*￥129.00.*2.*商品金额￥258.00.*免运费.*总优惠-￥20.00/s,
  )
  // The slow answer belongs to the price with the points. The coupon is chosen and the order
  // button tapped while it may still be under way, so an order built from the last loaded price
  // would miss one of the two choices.
  await sandbox.rule({ path: PREVIEW, delay: 1500, times: 1 })
  await row(app, '积分抵现').click()
  await expect(app.page.getByRole('dialog')).toContainText(/可用积分：2680.*抵扣￥2使用200积分/s)
  await app.page.getByRole('checkbox', { name: /使用200积分/ }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await row(app, '平台优惠券').click()
  await expect(app.page.getByRole('dialog').getByRole('article').first()).toContainText(/20.*元.*满199元可用/s)
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  await submit(app).click()
  await reachCashier(app)
  // The code of the coupon doesn't matter here, just that one is sent together with the points.
  // The amount on the payment page then shows that the mall has counted both.
  expect(await order(app)).toMatchObject({ integral: 200, platformCouponCode: expect.any(String) })
  await expect(app.screen.getByText('￥216.00')).toBeVisible()
})

test('a coupon is taken out of the order if the price with it can’t be loaded', async ({ app, sandbox }) => {
  await app.openAs(member, direct('折叠露营椅', 2))
  await expect(total(app)).toContainText('￥238.00')
  // Without times, the rule lasts until it is lifted, so repeated attempts of the app to load the
  // price fail too.
  await sandbox.rule({ path: PREVIEW, drop: true })
  await row(app, '平台优惠券').click()
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await sandbox.rule({ path: PREVIEW })
  // The checkout must drop the coupon from its own state, not just show an error. Otherwise the
  // member would order with a coupon whose effect on the price they have not seen.
  await expect(row(app, '平台优惠券')).toContainText('不选择平台优惠券')
  await submit(app).click()
  await reachCashier(app)
  // The property has to be absent from the request altogether; an empty value would fail this
  // check.
  expect(await order(app)).not.toHaveProperty('platformCouponCode')
})

test('if the price with a coupon failed to load, it shows once the member is back at the checkout', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅', 2))
  await expect(total(app)).toContainText('￥238.00')
  await sandbox.rule({ path: PREVIEW, drop: true })
  await row(app, '平台优惠券').click()
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  await row(app, '发票').click()
  await expect.poll(app.route).toBe('pagesMall/view/invoice/myInvoice')
  // Opening the checkout made the first price request, and the coupon leads to two more while the
  // rule drops them. Waiting for the third keeps the rule from being lifted too early, when the
  // price could still load before the member comes back.
  await expect.poll(async () => (await sandbox.requests(PREVIEW)).length).toBe(3)
  await app.answers()
  await sandbox.rule({ path: PREVIEW })
  await app.page.goBack()
  // The coupon takes 20.00 off the 238.00 shown before, so 218.00 proves that the price was loaded
  // again with the coupon on return.
  await expect(total(app)).toContainText('￥218.00')
})

// Combines two faults: an order whose outcome was unknown, and prices that fail afterwards.
// Neither may lock the address, so the list must open and the new address must show, while the
// coupon without a price is taken out.
test('after a failed order, a member can choose another address though prices don’t load', async ({ app, sandbox }) => {
  await sandbox.do('addFarAddress')
  await app.openAs(member, direct('折叠露营椅', 2))
  // Just the first order is dropped. The app is then left with an order that may or may not exist,
  // which is the state in which it could wrongly refuse changes.
  await sandbox.rule({ path: SUBMIT, drop: true, times: 1 })
  await submit(app).click()
  await app.sitOut(app.page.getByText(/^网络异常/))
  await sandbox.rule({ path: PREVIEW, drop: true })
  await row(app, '平台优惠券').click()
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  await row(app, /人民路/).click()
  await expect.poll(app.route).toBe('pagesMall/view/address/list')
  await app.answers()
  await row(app, /建国路/).click()
  await expect(row(app, /建国路/)).toBeVisible()
  await expect(row(app, '平台优惠券')).toContainText('不选择平台优惠券')
  await expect(app.page.getByText(/^网络异常/)).toBeVisible()
})

test('a coupon still counts after its price failed to load and the member has chosen another address', async ({
  app,
  sandbox,
}) => {
  await sandbox.do('addFarAddress')
  await app.openAs(member, direct('折叠露营椅', 2))
  await expect(total(app)).toContainText('￥238.00')
  const asked = async () => (await sandbox.requests(PREVIEW)).length
  // Loses the price for a choice while the member moves on to the list of addresses. It waits for
  // two more price requests, the failed one and the one after it, before it lifts the rule, so the
  // next price request is the one that follows the choice of an address.
  const lose = async (work: () => Promise<unknown>) => {
    await sandbox.rule({ path: PREVIEW, drop: true })
    const before = await asked()
    await work()
    await row(app, /人民路/).click()
    await expect.poll(asked).toBe(before + 2)
    await app.answers()
    await sandbox.rule({ path: PREVIEW })
  }
  await lose(async () => {
    await row(app, '平台优惠券').click()
    await app.page.getByRole('button', { name: '点击使用' }).first().click()
  })
  await row(app, /建国路/).click()
  await expect(row(app, /建国路/)).toBeVisible()
  await expect(row(app, '平台优惠券')).toContainText('-￥20')

  // Choosing the first address again asks for the price once more. The coupon must still be in it:
  // 238.00 − 20.00 = 218.00.
  await row(app, /建国路/).click()
  await row(app, /人民路/).click()
  await expect(total(app)).toContainText('￥218.00')
  // Coming back from another app may make the checkout load again, so the address and the price
  // are checked a second time after that has settled.
  await app.lookAway()
  await app.answers()
  await expect(row(app, /人民路/)).toBeVisible()
  await expect(total(app)).toContainText('￥218.00')
})

test('an order costs what the checkout shows, even if the mall has chosen several coupons', async ({ app }) => {
  // Puts two coupons into the price request in which the mall chooses by itself, which is the one
  // with source 1. Other price requests pass unchanged. The route must exist before the page
  // opens, since the first price is already asked for then.
  await app.page.route(`**${PREVIEW}`, async route => {
    const asked = route.request().postDataJSON()
    const taken = asked.source === 1 ? { platformCouponCode: '1,6' } : {}
    await route.continue({ postData: JSON.stringify({ ...asked, ...taken }) })
  })
  await app.openAs(member, direct('折叠露营椅', 4))
  await expect(total(app)).toBeVisible()
  // No fixed amount is expected. The sum at the checkout is compared with the one on the payment
  // page, so the test fails if the order leaves out or adds a coupon.
  const sum = await sumOf(app)
  await submit(app).click()
  await reachCashier(app)
  await expect(app.screen.getByText(sum)).toBeVisible()
})

/**
 * In both cases the order itself reaches the mall and just an answer is missing. With times: 3,
 * the first three answers about the payment are lost and a fourth gets through, so the app has to
 * keep asking.
 */
const losses = [
  ['the answer to the order gets lost', { path: SUBMIT, lose: true, times: 1 }],
  ['answers about its payment get lost', { path: PAY_INFO, lose: true, times: 3 }],
] as const

for (const [title, rule] of losses)
  test(`a double tap on the order button places only one order though ${title}`, async ({ app, sandbox }) => {
    await app.openAs(member, CART)
    await expect(total(app)).toContainText('￥84.80')
    await sandbox.rule(rule)
    // The second click comes before the app can have heard about the first. The count below would
    // be 2 if the button took both.
    await submit(app).dblclick()
    await reachCashier(app)
    expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
  })

test('a member gets to the payment page of their order though the server fails for a moment', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, CART)
  await expect(total(app)).toContainText('￥84.80')
  // Three calls about the payment fail at the gateway, after the order has been placed. The app
  // must ask again for the payment and not send the order again, which the count of one request
  // proves.
  await app.breakGateway(PAY_INFO, 3)
  await submit(app).click()
  await reachCashier(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('a member gets to the payment page of their order though all answers about the payment are slow', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅'))
  await expect(total(app)).toBeVisible()
  // Each answer takes six seconds, and reachCashier waits fifteen. Two answers one after the other
  // fit in with 12 seconds, but three would need 18, so the app can't give up on a slow answer and
  // start over again and again.
  await sandbox.rule({ path: PAY_INFO, delay: 6000 })
  await submit(app).click()
  await reachCashier(app)
})

test('after a reload, a member still reads that the outcome of their order is unknown', async ({ app, sandbox }) => {
  await app.openAs(member, CART)
  await sandbox.rule({ path: PAY_INFO, drop: true })
  await submit(app).click()
  await app.sitOut(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await app.page.reload()
  // The first message is looked for anywhere on the page, this one within the screen itself. After
  // the reload, the app must still know about the order from what it has stored, and offer to look
  // again instead of showing a fresh checkout.
  await app.sitOut(app.screen.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await sandbox.rule({ path: PAY_INFO })
  await app.screen.getByRole('button', { name: '重新加载' }).click()
  await reachCashier(app)
  // The reload button may ask about the payment, but it must not send the order a second time.
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('a member gets to the payment page of their order though the answer to the order never comes', async ({ app }) => {
  await app.openAs(member, CART)
  // The function that would release the answer is left unused, so the answer stays away for the
  // whole test. The app has to find the order without it.
  await app.hold(SUBMIT)
  await submit(app).click()
  await reachCashier(app)
})

test('a member who reloads the page while an order is being sent gets to its payment page', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, CART)
  // The cart holds goods of two shops and each has its own field for a message, so the first one
  // is picked.
  await app.screen
    .getByPlaceholder(/给商家留言/)
    .first()
    .fill('放门卫')
  await sandbox.rule({ path: SUBMIT, delay: 1500, times: 1 })
  await submit(app).click()
  // The page may be reloaded only after the order has reached the sandbox. A reload before that
  // could cancel the request, and there would be no order to lead to.
  await expect.poll(async () => (await sandbox.requests(SUBMIT)).length).toBe(1)
  await app.page.reload()
  await reachCashier(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
  // The message belongs to the first shop. The empty object accepts whatever the second shop has,
  // but it must be there, because toMatchObject compares arrays by length as well.
  expect(await order(app)).toMatchObject({ addressId: 501, storeInfoList: [{ remark: '放门卫' }, {}] })
})

/**
 * Goes through the cart instead of opening the checkout directly, so that going back leads to the
 * cart. It waits for the price, so the checkout is loaded when the caller goes on.
 */
async function checkOut(app: App) {
  await app.openAs(member, '/pagesMall/view/cart/cart')
  await app.screen.getByRole('button', { name: /^结算/ }).click()
  await expect(total(app)).toContainText('￥84.80')
}

// Both cases delay the order by a second, which leaves time to go back while it is on its way. The
// second also loses the answer, so the app has to learn from the payment that the order exists.
for (const [fate, rule] of [
  ['comes late', {}],
  ['gets lost', { lose: true }],
] as const)
  test(`whoever leaves while an order is being sent reads that it is placed, though its answer ${fate}`, async ({
    app,
    sandbox,
  }) => {
    await checkOut(app)
    await sandbox.rule({ path: SUBMIT, delay: 1000, times: 1, ...rule })
    await app.breakGateway(PAY_INFO, 2)
    await submit(app).click()
    const sending = app.page.getByText('正在提交订单')
    await expect(sending).toBeVisible()
    // The member may leave only once the order is on its way. If they left during the checks
    // before it, the order would not be sent at all.
    await expect.poll(() => sandbox.requests(SUBMIT)).toHaveLength(1)
    await app.page.goBack()
    await expect(sending).toBeHidden()
    await expect(app.page.getByText('订单已提交，可在订单中支付')).toBeVisible()
    // The cart must respond to taps while the app is still finding out about the order in the
    // background, and the notice about sending must not come back over it.
    await app.screen.getByRole('button', { name: '管理' }).click()
    await expect(app.screen.getByRole('button', { name: '删除所选' })).toBeVisible()
    await expect(sending).toBeHidden()
  })

test('whoever changes the cart while an order is being sent is told to check that order', async ({ app }) => {
  await checkOut(app)
  // Stops the order before it reaches the mall, until send is called. The cart can thus change
  // while the order is on its way, in an order of events that doesn't depend on timing.
  const send = await app.holdRequests(SUBMIT)
  // The promise is created before the tap, as the request could otherwise have passed before the
  // test listens for it. The change in the cart below is awaited the same way.
  const asked = app.page.waitForRequest(`**${SUBMIT}`)
  await submit(app).click()
  await asked
  await app.page.goBack()
  const ticked = app.page.waitForResponse('**/cart/checkedCarts')
  await app.screen.getByRole('checkbox', { name: '折叠露营椅' }).click()
  await ticked
  await send()
  // What is ticked now differs from what was ticked when the order was sent, so the member is told
  // to check the order before paying, not just that it is placed.
  await expect(app.page.getByText('上一笔订单已提交，请核对后支付')).toBeVisible()
})

test('a member whose order has arrived unnoticed gets from the cart to its payment page', async ({ app, sandbox }) => {
  await checkOut(app)
  await app.page.route(
    `**${SUBMIT}`,
    async route => {
      // The steps must keep this order. The fetch places the order, the rule then cuts off further
      // requests, and the abort comes last, so that when the app notices the failure it can't look
      // the order up any more.
      await route.fetch()
      await sandbox.rule({ path: '*', drop: true })
      await route.abort()
    },
    { times: 1 },
  )
  await submit(app).click()
  await app.sitOut(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await app.page.goBack()
  await app.answers()
  await sandbox.rule({ path: '*' })
  // The connection works again here. The cart leads straight to the payment page of the order that
  // arrived, with no second checkout and no new order.
  await app.screen.getByRole('button', { name: /^结算/ }).click()
  await reachCashier(app)
})

test('an order isn’t sent any more if its page is left while the goods are checked', async ({ app, sandbox }) => {
  await checkOut(app)
  // Holds back one answer to the check of the goods, so the member can leave between the tap on
  // the order button and the sending of the order.
  const answer = await app.hold(CHECK, 1)
  const checked = app.page.waitForRequest(request => request.url().endsWith(CHECK))
  await submit(app).click()
  await checked
  await app.page.goBack()
  // Changes the cart before the check is answered. If the checkout that was left still carried on,
  // it would notice the difference and show its message that something was updated.
  await sandbox.do('tickMallCart')
  answer()
  // Waiting for the answers gives a wrongly continued order time to go out. The two checks below
  // would otherwise pass too early.
  await app.answers()
  await expect(app.page.getByText(/已更新/)).toBeHidden()
  expect(await sandbox.requests(SUBMIT)).toEqual([])
})

test('goods that another phone ticks in the cart are ordered only after the member has seen them', async ({
  app,
  sandbox,
}) => {
  await checkOut(app)
  // Ticks goods after the checkout has shown ￥84.80. The first tap must therefore only bring the
  // new contents on the screen, and the second tap sends them at the sum read in between.
  await sandbox.do('tickMallCart')
  await submit(app).click()
  await expect(app.page.getByText('价格已更新，请确认后提交')).toBeVisible()
  await expect(app.screen.getByText('折叠露营椅')).toBeVisible()
  const sum = await sumOf(app)
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  await submit(app).click()
  await reachCashier(app)
  await expect(app.screen.getByText(sum)).toBeVisible()
})

// Each address is a function because the second one needs the sandbox of the running test to
// create the order with a deposit. That address comes with /# in front, which openAs doesn't take.
for (const [what, url] of [
  ['for a new order', async () => CART],
  ['for the rest after a deposit', async (app: App) => (await app.sandbox.do<string>('openBalance')).replace('/#', '')],
] as const)
  test(`a member gets to the payment page though the list of orders fails to load: ${what}`, async ({
    app,
    sandbox,
  }) => {
    await app.openAs(member, await url(app))
    await expect(total(app)).toBeVisible()
    // The app looks at the list of orders to find earlier ones, but for an order without trouble a
    // failure there must not stop the way to the payment page.
    await sandbox.rule({ path: ORDERS, fail: true })
    await app.screen.getByRole('button', { name: /^(提交订单|去付尾款)$/ }).click()
    await reachCashier(app)
  })

test('a member is asked before an order goes out again if the app can’t find out whether it has arrived', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅'))
  // With the list out of reach and the answer to the order lost, the app can't tell whether the
  // order exists. The sandbox has it, though, so a second one must be the member's own decision.
  await sandbox.rule({ path: ORDERS, drop: true })
  await sandbox.rule({ path: SUBMIT, lose: true, times: 1 })
  await submit(app).click()
  await expect(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看')).toBeVisible()
  await app.page.reload()
  // Cancelling comes first. In the second round, the count is still 1, which proves that
  // cancelling sent nothing and that the question comes again at the next tap. Confirming then
  // makes it 2.
  for (const word of ['取消', '确定']) {
    await submit(app).click()
    await expect(question(app)).toBeVisible()
    expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
    await question(app).getByRole('button', { name: word }).click()
  }
  await reachCashier(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(2)
})

test('a member who orders again after an error gets to the order that had arrived, not to a second order', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅'))
  await sandbox.rule({ path: SUBMIT, lose: true, delay: 1000, times: 1 })
  await submit(app).click()
  await expect.poll(() => sandbox.requests(SUBMIT)).toHaveLength(1)
  // This rule is set while the delayed order is still in progress, so the app's search for the
  // order meets an error from the mall. The member must read that the outcome is unknown, not the
  // mall's own message.
  await sandbox.rule({ path: ORDERS, fail: { msg: '系统繁忙' } })
  await expect(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看')).toBeVisible()
  await sandbox.rule({ path: ORDERS })
  // The list works again, so this tap finds the order. The member is led to it, and no question or
  // second order follows.
  await submit(app).click()
  await reachOrder(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

// The two cases differ in what the app can know. If just the answers about the payment are
// missing, it can lead to the earlier order; if the order itself is still on its way, it has to
// ask.
for (const [what, lose, isKnown] of [
  ['has arrived', (sandbox: App['sandbox']) => sandbox.rule({ path: PAY_INFO, drop: true }), true],
  ['may still arrive', (sandbox: App['sandbox']) => sandbox.rule({ path: SUBMIT, late: true, times: 1 }), false],
] as const)
  test(`a member who buys the same again doesn’t order twice unknowingly: the earlier order ${what}`, async ({
    app,
    sandbox,
  }) => {
    const buy = () => app.page.evaluate(url => (location.hash = url), direct('折叠露营椅'))
    await app.openAs(member, '/pages/mine/index')
    await buy()
    // The fault is set after the checkout has been opened and before the order button is tapped,
    // so it concerns the first order.
    await lose(sandbox)
    await submit(app).click()
    await app.sitOut(app.page.getByText(/^网络异常/))
    await app.page.goBack()
    await sandbox.rule({ path: PAY_INFO })
    await buy()
    // The message makes the second order differ in its details from the first. It must still count
    // as the same purchase, or a small change would get round the check.
    await app.screen.getByPlaceholder('给商家留言').fill('请放门卫')
    await submit(app).click()
    if (isKnown) await reachOrder(app)
    else await app.sitOut(question(app))
    expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
  })

test('a member who buys the same again minutes later gets to the unpaid order that they have already placed', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pages/mine/index')
  await sandbox.rule({ path: SUBMIT, delay: 1000, times: 1 })
  await buyChair(app)
  await expect.poll(() => sandbox.requests(SUBMIT)).toHaveLength(1)
  await app.page.goBack()
  await expect(app.page.getByText('订单已提交，可在订单中支付')).toBeVisible()
  // Moves the clock on by 180,000 ms, which is three minutes, without waiting. It works only for
  // code that calls Date.now and lasts until the page is loaded again, which buyChair doesn't do.
  await app.page.evaluate(() => {
    const { now } = Date
    Date.now = () => now() + 180_000
  })
  await buyChair(app)
  await reachOrder(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('a member who buys the same again is asked whether to order twice, though the list of orders hangs', async ({
  app,
  sandbox,
}) => {
  // Waiting for the message about the unknown outcome takes long, so the time limit of the test is
  // tripled.
  test.slow()
  await leaveLate(app)
  // From here, the list of orders doesn't answer. The late order has already arrived, but the app
  // can't see it, so it must ask within a reasonable time instead of waiting for the list.
  const answer = await app.hold(ORDERS)
  await buyChair(app)
  await app.sitOut(question(app))
  await question(app).getByRole('button', { name: '取消' }).click()
  // Once the list has answered, the next tap finds the late order and leads to it. Cancelling
  // before must not have made the app forget about it.
  answer()
  await submit(app).click()
  await reachOrder(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('a member can order the same goods again after cancelling an order that had arrived late', async ({
  app,
  sandbox,
}) => {
  test.slow()
  await leaveLate(app)
  await app.page.evaluate(() => (location.hash = '/pagesLz/order/index?orderType=3&state=1'))
  const made = app.screen.getByRole('article').filter({ hasText: '折叠露营椅' }).first()
  // The mall takes a moment to create an order.
  await expect(async () => {
    await app.lookAway()
    await expect(made).toBeVisible({ timeout: 1000 })
  }).toPass()
  await made.getByRole('button', { name: '取消订单' }).click()
  // Two dialogs follow each other, both with a button 确定取消: first the choice of the order's
  // cancellation, then the question named 提示. The second one is found by that name, the first by
  // position.
  await app.page.getByRole('button', { name: '确定取消', exact: true }).last().click()
  await app.page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '确定取消' }).click()
  await expect(app.page.getByText('订单已取消')).toBeVisible()
  await buyChair(app)
  await reachCashier(app)
  // The two requests are the late order and the new one. Since the first is cancelled, the app
  // must go on without the question and without leading back to it.
  expect(await sandbox.requests(SUBMIT)).toHaveLength(2)
})

test('when an order arrives late, the next tap on the order button leads to it and sends no second order', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅'))
  await sandbox.rule({ path: SUBMIT, late: true, times: 1 })
  await submit(app).click()
  await app.sitOut(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await submit(app).click()
  await app.sitOut(question(app))
  // The order hasn't arrived yet, so the app could only ask. Cancelling leaves the member on the
  // checkout, where the next tap after finish meets an order that now exists.
  await question(app).getByRole('button', { name: '取消' }).click()
  await sandbox.finish()
  await submit(app).click()
  await reachOrder(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('an order with a deposit is still in the list when the member goes back while paying the rest', async ({
  app,
  sandbox,
}) => {
  await sandbox.do('openBalance')
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=1')
  const presales = app.screen.getByRole('article').filter({ hasText: '车载冰箱' })
  // The count is taken before paying and compared again after going back. An order whose rest is
  // being paid must not vanish from the list of unpaid ones.
  await expect(presales).toHaveCount(2)
  await presales.getByRole('button', { name: '立即支付' }).first().click()
  await app.screen.getByRole('button', { name: '去付尾款' }).click()
  await app.page.waitForResponse(/payInfo/)
  await app.page.goBack()
  await expect(app.page.getByText('订单已提交，可在订单中支付')).toBeVisible()
  await expect(presales).toHaveCount(2)
})

test('an order still goes through if the member looks at another app while it is being sent', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, CART)
  await expect(total(app)).toContainText('￥84.80')
  await sandbox.rule({ path: SUBMIT, delay: 1000, times: 1 })
  await submit(app).click()
  await expect.poll(async () => (await sandbox.requests(SUBMIT)).length).toBe(1)
  await app.lookAway()
  // Once the order is placed, the goods leave the cart. If coming back made the checkout load
  // again, it would say that there is nothing in the cart to order while the order is in fact
  // going through.
  await expect(app.page.getByText('购物车中没有可下单的商品')).toBeHidden()
  await reachCashier(app)
})

test('a member can’t order until the checkout has loaded what is in the order', async ({ app, sandbox }) => {
  // The first answer with the price has gaps. The checkout must offer to load again and show no
  // order button, and the next answer, which is complete, must fill the page.
  await sandbox.rule({ path: 'orderOperate/newConfirm', gaps: true, times: 1 })
  await app.openAs(member, CART)
  const again = app.screen.getByRole('button', { name: '重新加载' })
  await expect(again).toBeVisible()
  await expect(submit(app)).toBeHidden()
  await again.click()
  await expect(total(app)).toContainText('￥84.80')
  // The parts are joined by .* and the s flag lets it run across line breaks, so the texts must
  // appear in this order, with anything between them. The subtotals include the freight of their
  // shop: 19.80 + 8.00 and 49.00 + 8.00.
  await expect(app.screen.locator('.page__body')).toContainText(
    new RegExp(
      [
        '默认.*天山区.*人民路 12 号 3 单元 601.*林晓路.*13800000001',
        '途憩自营.*玻璃水2L.*￥9.90.*2.*运费.*￥8.00.*总优惠-￥0.00.*小计￥27.80',
        '天山特产馆.*精河枸杞.*￥49.00.*1.*运费.*￥8.00.*小计￥57.00',
        '不需要发票.*暂无可用平台优惠券.*不选择运费券.*可用积分：2680',
      ].join('.*'),
      's',
    ),
  )
  await expect(standIns(app.screen)).toHaveCount(0)
  await row(app, '运费说明').first().click()
  await expect(app.page.getByRole('dialog')).toContainText('运费按店铺分别计算')
  await row(app, '我知道了').click()
  await row(app, '使用规则').click()
  await expect(app.page.getByRole('dialog')).toContainText(/大于等于50元.*不超过订单金额的10%.*100积分等于1元/s)
})

test('nothing is ordered until the mall has said whether it delivers to the address', async ({ app, sandbox }) => {
  await app.breakGateway(AREA, 1)
  // Together with the broken gateway call, up to three checks of the address fail, which covers
  // the app's own repeats. The first tap must end in an error with nothing sent, and by the second
  // tap the faults must be used up.
  await sandbox.rule({ path: AREA, drop: true, times: 2 })
  await app.openAs(member, direct('折叠露营椅'))
  await submit(app).click()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  await submit(app).click()
  await reachCashier(app)
})

test('if the check of an order gets an empty answer, the member reads of a network error and can try again', async ({
  app,
}) => {
  await app.breakGateway(CHECK, 1, '')
  await app.openAs(member, direct('折叠露营椅'))
  await submit(app).click()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await submit(app).click()
  await reachCashier(app)
  // A member who knows of the first order can order the same again.
  await buyChair(app)
  await expect.poll(() => app.sandbox.requests(SUBMIT)).toHaveLength(2)
  await reachCashier(app)
})

test('if the chosen address has been deleted, the order waits until the member has seen the new address', async ({
  app,
  sandbox,
}) => {
  const { page, screen } = app
  await sandbox.do('addFarAddress')
  await app.openAs(member, direct('折叠露营椅'))
  await row(app, '人民路').click()
  await row(app, '建国路').click()
  await expect(row(app, '建国路')).toBeVisible()
  // The member leaves the checkout for the invoice page, so the address can be deleted while the
  // checkout isn't showing. Coming back is then the moment at which it has to notice.
  await row(app, '发票').click()
  await expect(screen.getByRole('button', { name: '需要', exact: true })).toBeVisible()
  // The app keeps the chosen address in localStorage. Reading the id there makes sure that the
  // deleted address is the one just chosen.
  const id = await page.evaluate(() => localStorage.getItem('addressId'))
  await sandbox.elsewhere('kvh5/do/user/deleteMemberAddress', { id })
  // The list of addresses fails on return, so the checkout can't know yet that the address is
  // gone. The tap on the order button then has to find out, show the other address and hold the
  // order back.
  await sandbox.rule({ path: 'memberAddress/tuqi/list', drop: true, times: 2 })
  await page.goBack()
  await expect(page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await submit(app).click()
  await expect(page.getByText('收货地址已更新，请确认后提交')).toBeVisible()
  await expect(row(app, '人民路')).toBeVisible()
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  await sandbox.rule({ path: '/orderOperate/check', delay: 1500, times: 1 })
  await submit(app).click()
  // From here on, the order can't be changed any more.
  await expect(row(app, '人民路').click({ timeout: 1000 })).rejects.toThrow('intercepts pointer events')
  await reachCashier(app)
})

test('an order from the member’s other phone isn’t mistaken for an order that got lost', async ({ app, sandbox }) => {
  await app.openAs(member, direct('折叠露营椅'))
  await sandbox.rule({ path: SUBMIT, drop: true, times: 1 })
  await submit(app).click()
  await expect.poll(() => sandbox.requests(SUBMIT)).toHaveLength(1)
  // The other order is placed while the app is still looking for its own, which is when it could
  // most easily be taken for the lost one. The member must be asked instead of being led to it.
  await sandbox.do('newMallOrder', { phone: member })
  await app.sitOut(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await submit(app).click()
  await app.sitOut(question(app))
  await question(app).getByRole('button', { name: '确定' }).click()
  await reachCashier(app)
  // The dropped request counts here too, as the sandbox records it before it gets lost. The second
  // is the one that the member confirmed.
  expect(await sandbox.requests(SUBMIT)).toHaveLength(2)
})

test('a member who tries again to pay the rest after a deposit can choose another address first', async ({
  app,
  sandbox,
}) => {
  await sandbox.do('addFarAddress')
  const balance = await sandbox.do<string>('openBalance')
  await app.openAs(member, balance.replace('/#', ''))
  const pay = app.screen.getByRole('button', { name: '去付尾款' })
  // The request for the rest arrives, but the answers about the payment don't, so the outcome is
  // unknown while the order still waits for its payment.
  await sandbox.rule({ path: PAY_INFO, lose: true })
  await pay.click()
  await app.sitOut(app.page.getByText('网络异常，暂时查不到结果，请稍后在订单中查看'))
  await sandbox.rule({ path: PAY_INFO })
  await row(app, '人民路').click()
  // The price for the new address loads slowly, so the next tap on the pay button comes before it.
  // The request must still carry the new address and not the one with the old price.
  await sandbox.rule({ path: PREVIEW, delay: 1000, times: 1 })
  await row(app, '建国路').click()
  await pay.click()
  await reachCashier(app)
  const sent = await sandbox.requests(BALANCE)
  // Unlike a new order, paying the rest can be sent again for the same order. The first request
  // has the original address 501 and the second the newly chosen 504.
  expect(sent.map(({ data }) => data.addressId)).toEqual([501, 504])
})

test('a member doesn’t read that an order’s address was changed until the mall has the new address', async ({
  app,
  sandbox,
}) => {
  const { page, screen } = app
  await sandbox.do('newMallOrder', { phone: member })
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=1')
  await screen.getByRole('button', { name: '修改地址' }).first().click()
  await screen.getByRole('button', { name: '编辑' }).first().click()
  await screen.getByLabel('姓名').fill('天山来客')
  await screen.getByRole('button', { name: '保存并使用' }).click()
  const agree = page.getByRole('dialog', { name: '提示' }).getByRole('button', { name: '确定' })
  // The first attempt to change the address is lost. The question must stay open after the error,
  // because the same button is tapped again without going through the form once more.
  await sandbox.rule({ path: ADDRESS, drop: true, times: 1 })
  await agree.click()
  await expect(page.getByText(/^网络异常/)).toBeVisible()
  await agree.click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await screen
    .getByRole('button', { name: /^查看.+的订单$/ })
    .first()
    .click()
  // Opening the order shows the address that the mall holds, so this proves more than the message
  // about success does.
  await expect(screen.getByText('天山来客')).toBeVisible()
})

test('a member who orders other goods isn’t led to an earlier order when the price fails to load', async ({
  app,
  sandbox,
}) => {
  await checkOut(app)
  await sandbox.rule({ path: SUBMIT, delay: 1000, times: 1 })
  await submit(app).click()
  await expect.poll(() => sandbox.requests(SUBMIT)).toHaveLength(1)
  await app.page.goBack()
  await expect(app.page.getByText('上一笔订单已提交，可在订单中支付')).toBeVisible()
  // Ticking other goods makes the next checkout a different order from the one just placed. The
  // failing price below then leaves the app without the goods to compare, and it must not take
  // that for a match.
  await app.screen.getByRole('checkbox', { name: '折叠露营椅' }).click()
  await app.answers()
  await sandbox.rule({ path: PREVIEW, fail: { msg: '系统繁忙，请稍后再试' }, times: 1 })
  await app.screen.getByRole('button', { name: /^结算/ }).click()
  await expect(app.screen.getByText('系统繁忙，请稍后再试')).toBeVisible()
  // A wrong redirect to the earlier order could come a little later than the message, so the route
  // is read only after outstanding answers have settled.
  await app.answers()
  expect(await app.route()).toBe('pagesMall/view/order/confirmOrder')
})

test('an order waits for the details that a shop asks for, and for the member’s consent to a deposit', async ({
  app,
  sandbox,
}) => {
  const { id, products } = goodsNamed('内饰深度清洁券')
  await app.openAs(member, `/pagesMall/view/product/detail?goodsId=${id}&productId=${products[0]!.id}`)
  await row(app, '立即购买').click()
  // Goods that need details for a reservation can't go into the cart, so that button must be
  // missing and they are bought directly.
  await expect(row(app, '加入购物车')).toHaveCount(0)
  await app.screen.locator('.van-popup').getByText('立即购买').click()
  await app.screen.getByPlaceholder('请输入车主手机号').fill('13800000001')
  await app.screen.getByPlaceholder('请输入车主身份证号').fill('123')
  await submit(app).click()
  await expect(app.page.getByText(/请输入正确的车主身份证号/)).toBeVisible()
  // The keys are the labels of the fields, and the values are used again below for what was sent,
  // so their order has to match the order of the fields. The number of the identity card ends in
  // the letter X, which the field must accept.
  const entries = { 车主身份证号: '11010519491231002X', 行驶里程: '8000', 车牌号: '新A6T829' }
  for (const [name, entry] of Object.entries(entries)) await app.screen.getByLabel(name).fill(entry)
  await submit(app).click()
  await reachCashier(app)
  const answers = (await order(app)).reserveInfoList as { reserveValue: string }[]
  expect(answers.map(({ reserveValue }) => reserveValue)).toEqual([
    '13800000001',
    ...Object.values(entries),
    '',
    '',
    '',
  ])
  // The details are checked twice: in the request above, and here in the order as the mall returns
  // it.
  await app.open('/pagesLz/order/index?orderType=3&state=1')
  await row(app, /^查看.*的订单$/)
    .first()
    .click()
  await expect(app.screen).toContainText(
    /车主手机号：\s*13800000001\s*车主身份证号：\s*11010519491231002X\s*行驶里程：\s*8000\s*车牌号：\s*新A6T829/,
  )

  await app.open(direct('车载冰箱'))
  await expect(total(app)).toContainText('￥100.00')
  await submit(app).click()
  await expect(app.page.getByText('请同意预售定金协议!')).toBeVisible()
  // The one request is the order for the service from before. The deposit order has not been sent
  // without the member's consent.
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
  await app.screen.getByRole('button', { name: '《预售定金协议》' }).click()
  await expect(app.page.frameLocator('iframe').getByText('定金的退还')).toBeVisible()
  // Reading the agreement leaves the checkout, and going back must lead to it again. Having opened
  // the agreement doesn't count as consent, so the box is still ticked by hand.
  await app.page.goBack()
  await app.screen.getByRole('checkbox', { name: '我已阅读并同意' }).click()
  await submit(app).click()
  await reachCashier(app)
})

test('card codes are ordered without an address or other details', async ({ app, sandbox }) => {
  const { id, products } = goodsNamed('视频会员季卡')
  await app.openAs(colleague, `/pagesMall/view/product/detail?goodsId=${id}&productId=${products[0]!.id}`)
  await row(app, '立即购买').click()
  await app.screen.locator('.van-popup').getByText('立即购买').click()
  await expect(total(app)).toContainText('￥45.00')
  // This member has no address, as the test with the rider's goods shows, where the same row
  // appears. For card codes it must stay away and must not block the order.
  await expect(row(app, '新建收货地址')).toBeHidden()
  await submit(app).click()
  await reachCashier(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('a member can’t order to an address that the shop doesn’t deliver to', async ({ app, sandbox }) => {
  await app.openAs(member, direct('折叠露营椅'))
  await row(app, '人民路').click()
  await app.screen.getByRole('button', { name: /阿拉山口/ }).click()
  await expect(app.screen.getByText('当前收货地址不支持配送，请修改收货地址')).toBeVisible()
  await app.screen.getByRole('button', { name: '关闭' }).click()
  // Closing the notice must not open a way around it. The button stays disabled until an address
  // is chosen to which the shop delivers.
  await expect(submit(app)).toBeDisabled()
  await row(app, '阿拉山口').click()
  await expect(app.screen.getByRole('button', { pressed: true })).toContainText(['准噶尔路 8 号'])
  await app.screen.getByRole('button', { name: /人民路/ }).click()
  await submit(app).click()
  await reachCashier(app)
  expect((await sandbox.requests(SUBMIT)).length).toBe(1)
})

test('a member can remove goods that can’t be delivered to the address, and order the rest', async ({
  app,
  sandbox,
}) => {
  await sandbox.do('addFarAddress')
  await app.openAs(member, '/pagesMall/view/topic/index?id=all')
  await app.screen.getByRole('button', { name: '把阿克苏冰糖心苹果加入购物车' }).first().click()
  await expect(app.page.getByText('加入购物车成功！')).toBeVisible()
  // Goes to the cart checkout without loading the page again. The apples were added just before
  // and can't be delivered to the second address.
  await app.page.evaluate(hash => (location.hash = hash), `#${CART}`)
  await row(app, '人民路').click()
  await row(app, '建国路').click()
  const popup = app.page.locator('.van-popup', { hasText: '以下产品不支持当前地址配送' })
  await expect(popup).toContainText('阿克苏冰糖心苹果')
  await popup.getByRole('button', { name: '移除' }).click()
  await expect(app.screen.getByRole('article').filter({ hasText: '阿克苏冰糖心苹果' })).toHaveCount(0)
  // The mall chooses the coupons again for what is left.
  expect((await sandbox.requests(PREVIEW)).at(-1)!.data.source).toBe(1)
  await submit(app).click()
  await reachCashier(app)
})

test('if a price has changed, the member is asked again before the order is sent', async ({ app, sandbox }) => {
  await app.openAs(member, direct('羊毛披肩'))
  // These goods have a new price at each check here: first 90.00, then 92.00. The first popup is
  // closed, and the second one shows that agreeing to one price doesn't cover the next.
  await submit(app).click()
  const popup = app.page.locator('.van-popup').filter({ hasText: '最新价格' })
  await expect(popup).toContainText(/羊毛披肩.*最新价格：￥90.00/s)
  await expect(popup.locator('img')).toHaveAttribute('src', /goods/)
  // The back key closes the popup, and the order stays with its new price.
  await app.page.goBack()
  await expect(total(app)).toContainText('￥90.00')
  await submit(app).click()
  await expect(popup).toContainText('￥92.00')
  // A double click on the popup's button must not send two orders, just like one on the order
  // button itself.
  await popup.getByRole('button', { name: '继续下单' }).dblclick()
  await reachCashier(app)
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

/** Adds goods to the cart that are sold out or have another price by the time of the order. */
async function addToCart(app: App, ...names: string[]) {
  await app.openAs(member)
  for (const name of names) {
    const { id, products } = goodsNamed(name)
    const url = `#/pagesMall/view/product/detail?goodsId=${id}&productId=${products[0]!.id}`
    await app.page.evaluate(hash => (location.hash = hash), url)
    // The button in the footer opens the popup with the variants, and the button of the same name
    // in the popup adds the goods.
    await app.page.locator('footer').getByText('加入购物车').click()
    const popup = app.page.locator('.van-popup:visible')
    await popup.getByRole('button', { name: '加入购物车' }).click()
    // The popup must be gone before the next goods are opened, or the locator could find the old
    // one.
    await expect(popup).toHaveCount(0)
  }
}

test('goods that are taken off sale while the cart is open are named, and the rest can be ordered', async ({ app }) => {
  const gone = '风光明信片 8 张'
  await addToCart(app, gone)
  await app.page.evaluate(hash => (location.hash = hash), '#/pagesMall/view/cart/cart')
  const settle = row(app, /^结算/)
  // In the sandbox, these postcards go off sale when the checkout checks the order. With this field, the cart's check
  // counts as that one.
  await app.page.route(
    `**${CHECK}`,
    route => route.continue({ postData: { ...route.request().postDataJSON(), storeInfoList: [] } }),
    { times: 1 },
  )
  await settle.click()
  const popup = app.page.getByRole('dialog', { name: '以下商品已下架' })
  await expect(popup.getByRole('listitem')).toContainText([gone])
  await popup.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByText('失效商品1件')).toBeVisible()
  await row(app, '清空失效商品').click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('清除成功！')).toBeVisible()
  await expect(app.screen.getByText(gone)).toHaveCount(0)
  await settle.click()
  // Without the postcards, the cart is back to what it held before the test, so its usual total of
  // ￥84.80 shows that nothing else was removed.
  await expect(total(app)).toContainText('￥84.80')
})

test('after sold-out goods were removed, the rest is ordered only once its price shows', async ({ app, sandbox }) => {
  const soldOut = '露营灯（最后几盏）'
  await addToCart(app, soldOut)
  await app.page.evaluate(hash => (location.hash = hash), `#${CART}`)
  await expect(total(app)).toBeVisible()
  // The sold-out goods are removed, but the answer to that is lost, and the new price can't be
  // loaded either. The app then doesn't know what the rest costs, so it must not order although
  // the member tapped the button for removing and ordering.
  await sandbox.rule({ path: 'cart/emptyInvalid', lose: true, times: 1 })
  await sandbox.rule({ path: PREVIEW, drop: true })
  await submit(app).click()
  await app.page.getByRole('button', { name: '移除并下单' }).click()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await sandbox.rule({ path: PREVIEW })
  // This tap brings the price on the screen and says so. Only the tap after it may order, because
  // the member had not seen ￥84.80 before.
  await submit(app).click()
  await expect(app.page.getByText('价格已更新，请确认后提交')).toBeVisible()
  await expect(app.screen.getByText(soldOut)).toBeHidden()
  await expect(total(app)).toContainText('￥84.80')
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  await submit(app).click()
  await reachCashier(app)
})

test('if a price changes while sold-out goods are removed, the member must agree before the rest is ordered', async ({
  app,
  sandbox,
}) => {
  await addToCart(app, '露营灯（最后几盏）', '羊毛披肩')
  await app.page.evaluate(hash => (location.hash = hash), `#${CART}`)
  await submit(app).click()
  await app.page.getByRole('button', { name: '移除并下单' }).click()
  const popup = app.page.locator('.van-popup').filter({ hasText: '最新价格' })
  await expect(popup).toContainText('￥92.00')
  // Agreeing to remove goods is no consent to a higher price, so nothing may have been sent while
  // the popup is open.
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  // Read while the popup with the new price is open, so the payment page must show the sum that
  // the member agrees to with the next tap.
  const sum = await sumOf(app)
  await popup.getByRole('button', { name: '继续下单' }).click()
  await reachCashier(app)
  await expect(app.screen.getByText(sum)).toBeVisible()
  expect(await sandbox.requests(SUBMIT)).toHaveLength(1)
})

test('a member who adds a coupon reads before ordering that the chosen points can’t be used any more', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('原味核桃仁 500g 袋装', 2))
  await row(app, '积分抵现').click()
  // By the rules shown at the checkout, 1000 points are worth ￥10 and may make up at most 10% of
  // the order, so they need an order of ￥100. The price without them is 93.80 + 10.00 = 103.80,
  // which leaves little room for a coupon.
  await app.page.getByRole('checkbox', { name: /使用1000积分/ }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(total(app)).toContainText('￥93.80')
  // Slows two price requests, so the order button is tapped while the price with the coupon is
  // still loading. The tap must end in the message and not in an order that silently costs more.
  await sandbox.rule({ path: PREVIEW, delay: 500, times: 2 })
  await row(app, '平台优惠券').click()
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  await submit(app).click()
  await expect(app.page.getByText('所选积分已不可用，价格已更新')).toBeVisible()
  const sum = await sumOf(app)
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  await submit(app).click()
  await reachCashier(app)
  await expect(app.screen.getByText(sum)).toBeVisible()
})

test('a member who comes back to the checkout reads that their points can’t be used any more', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('原味核桃仁 500g 袋装', 2))
  // The helper is defined further down as a constant. That works because the tests' bodies run
  // after the whole module has been loaded.
  await choosePoints(app, 1000)
  await expect(total(app)).toContainText('￥93.80')
  const asked = async () => (await sandbox.requests(PREVIEW)).length
  const before = await asked()
  const answer = await app.hold(PREVIEW)
  await row(app, '平台优惠券').click()
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  // The price request must have left before the member moves on. Its answer is then released while
  // the invoice page shows, so the message about the points has to wait for the return to the
  // checkout.
  await expect.poll(asked).toBe(before + 1)
  await row(app, '发票').click()
  await expect.poll(app.route).toBe('pagesMall/view/invoice/myInvoice')
  answer()
  await app.answers()
  await app.page.goBack()
  await expect(app.page.getByText('所选积分已不可用，价格已更新')).toBeVisible()
})

test('an error that happens while the member is in another app shows when they come back', async ({ app, sandbox }) => {
  const text = app.page.getByText('网络异常，请检查网络后重试')
  await app.openAs(member, direct('折叠露营椅', 2))
  await sandbox.rule({ path: CHECK, drop: true, times: 2 })
  // Holds the check until the member is in the other app. The rule above then drops it and one
  // repeat, so the error arises while nobody is looking.
  const arrive = await app.holdRequests(CHECK)
  await submit(app).click()
  await app.lookAway(async () => {
    arrive()
    await expect(text).toBeVisible()
    // The message runs its full time in the background and disappears. The check after lookAway
    // therefore proves that it is shown anew, not that it was still there.
    await expect(text).toBeHidden()
  })
  await expect(text).toBeVisible()
})

test('points that were spent on another phone are taken out of the order, which can then be sent', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅', 2))
  await row(app, '积分抵现').click()
  await app.page.getByRole('checkbox', { name: /使用2000积分/ }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  // 2000 points take ￥20 off the 238.00. Spending points on a gift card from another device then
  // leaves too few of them, which the checkout can't see until the order is sent.
  await expect(total(app)).toContainText('￥218.00')
  await sandbox.elsewhere('kvh5/do/giftCard/buyGiftCardByIntegral', { giftCardId: 3 })
  await submit(app).click()
  await expect(app.page.getByText('积分不足')).toBeVisible()
  await expect(app.page.getByText('所选积分已不可用，价格已更新')).toBeVisible()
  // The price is back to the one without points, and the member has read why, so the next tap may
  // send the order.
  await expect(total(app)).toContainText('￥238.00')
  await submit(app).click()
  await reachCashier(app)
})

const choosePoints = async (app: App, points: number) => {
  await row(app, '积分抵现').click()
  // The name matches in part, but 积分 follows the number directly, so 使用200积分 doesn't also find
  // 使用2000积分.
  await app.page.getByRole('checkbox', { name: `使用${points}积分` }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
}

test('a chosen coupon and points stay in the order after a reload, unless the points have been spent', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, direct('折叠露营椅', 2))
  await row(app, '平台优惠券').click()
  await app.page.getByRole('button', { name: '点击使用' }).first().click()
  await choosePoints(app, 2000)
  // The coupon and the points take off 20.00 each: 238.00 − 20.00 − 20.00 = 198.00. After the
  // reload, both must still count, so the choices are stored outside the page's memory.
  await expect(total(app)).toContainText('￥198.00')
  await app.page.reload()
  await expect(total(app)).toContainText('￥198.00')
  await expect(row(app, '平台优惠券')).toContainText('-￥20')
  await row(app, '积分抵现').click()
  await expect(app.page.getByRole('checkbox', { checked: true })).toContainText('使用2000积分')
  await row(app, '暂不使用积分').click()
  await expect(app.page.getByRole('checkbox', { checked: true })).toHaveCount(0)
  // The back key closes the popup and keeps the choice made in it, which is now to use no points.
  // That gives 218.00 with just the coupon.
  await app.page.goBack()
  await expect(total(app)).toContainText('￥218.00')
  await choosePoints(app, 2000)
  await expect(total(app)).toContainText('￥198.00')

  await sandbox.elsewhere('kvh5/do/giftCard/buyGiftCardByIntegral', { giftCardId: 3 })
  await app.page.reload()
  await expect(app.page.getByText('所选积分已不可用，价格已更新')).toBeVisible()
  // The points are gone, but the coupon stays: losing one choice must not clear the other.
  await expect(total(app)).toContainText('￥218.00')
  await submit(app).click()
  await reachCashier(app)
  expect(await order(app)).toMatchObject({ platformCouponCode: expect.any(String) })
})

test('a coupon that the member has taken out of the order stays out after a reload', async ({ app }) => {
  await app.openAs(member, '/pagesMall/view/store/shopHomePage?vid=105')
  await app.screen.getByRole('tab', { name: '优惠券' }).click()
  await app.screen.getByText('立即领取').click()
  await expect(app.screen.getByText('已领取')).toBeVisible()
  await app.page.evaluate(hash => (location.hash = hash), `#${direct('伊犁酸奶疙瘩 500g 家庭装')}`)
  // The mall has put the shop's coupon into the order by itself. Tapping the button that marks it
  // as chosen takes it out again.
  await row(app, '-￥3').click()
  await app.page.getByRole('button', { name: '已选择' }).click()
  await expect(row(app, '不选择店铺优惠券')).toBeVisible()
  // The removal must be settled before the reload. Afterwards, the mall's own choice must not
  // override the member's decision to go without.
  await app.answers()
  await app.page.reload()
  await expect(row(app, '不选择店铺优惠券')).toBeVisible()
})

test('a member with too few points to pay with reads how many are needed', async ({ app }) => {
  // Lets the real answer through and changes one field, so the rest of the checkout stays genuine.
  // 60 points are fewer than the 100 needed, hence the text about what is missing.
  await app.page.route(
    url => url.pathname === PREVIEW,
    async route => {
      const response = await route.fetch()
      const { data, ...answer } = await response.json()
      await route.fulfill({ response, json: { ...answer, data: { ...data, memberIntegral: 60 } } })
    },
  )
  await app.openAs(member, CART)
  await expect(app.screen.getByText('当前积分：60，满100可用')).toBeVisible()
})

test('if somebody else prepares an order for a member, the points chosen in it lower the price', async ({
  app,
  sandbox,
}) => {
  const placed = await sandbox.do<string>('placeOrder', { points: 250 })
  await app.openAs(member, placed.replace('/#', ''))
  // 100 points are worth ￥1, so the 250 points chosen in advance come to ￥2.5.
  await expect(row(app, '积分抵现')).toContainText('-￥2.5')
  const sum = await sumOf(app)
  await submit(app).click()
  await reachCashier(app)
  await expect(app.screen.getByText(sum)).toBeVisible()
})

test('a member reads at the checkout that goods for collection can’t be ordered online', async ({ app }) => {
  await app.openAs(member, direct('达坂城蚕豆'))
  await expect(app.screen.getByText('“达坂城自提店”的商品只能到店自提，暂不支持在线下单')).toBeVisible()
  await expect(submit(app)).toBeDisabled()
})

test('a member reads which gifts come with an order, and that they have already bought what is sold only once', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pagesMall/view/order/confirmOrder?ifcart=2&productId=104101&numbers=1')
  await expect(app.screen.getByText('赠品1：枣夹核桃尝鲜装 100g（赠完即止）')).toBeVisible()
  // A second checkout with goods limited to one per person. The mall refuses these at the tap, so
  // the member reads the reason and no order is sent.
  await app.open(direct('纪念徽章（每人限购一枚）'))
  await submit(app).click()
  await expect(app.page.getByText('每人限购1件，您已购买过')).toBeVisible()
  expect(await sandbox.requests(SUBMIT)).toEqual([])
})

test('a member can’t order goods that a rider brings without an address', async ({ app, sandbox }) => {
  // The colleague's account is used because it has no address, so the checkout offers to create
  // one. The order button can be tapped, but it answers with a message instead of an order.
  await app.openAs(colleague, direct('红烧牛肉泡面 5 连包'))
  await submit(app).click()
  await expect(app.page.getByText('请设置收货地址')).toBeVisible()
  expect(await sandbox.requests(SUBMIT)).toEqual([])
  await expect(row(app, '新建收货地址')).toBeVisible()
  await expect(row(app, '运费券')).toBeHidden()
})

test('when a member pays the rest after a deposit, the address of the order is already chosen', async ({
  app,
  sandbox,
}) => {
  await sandbox.do('addFarAddress')
  const balance = await sandbox.do<string>('openBalance')
  // Cuts just the first slash, so '/#/…' becomes '#/…' for location.hash. Unlike openAs, this
  // keeps the app's memory between the visits.
  const open = () => app.page.evaluate(hash => (location.hash = hash), balance.replace('/', ''))
  const pay = app.screen.getByRole('button', { name: '去付尾款' })
  await app.openAs(member, direct('折叠露营椅'))
  await row(app, '人民路').click()
  // Chooses another address at an ordinary checkout first. The checkout for the rest must ignore
  // it and show the address that the order was made with.
  await row(app, '建国路').click()
  await expect(total(app)).toBeVisible()

  await open()
  await expect(row(app, '人民路')).toBeVisible()
  await app.screen.getByPlaceholder(/给商家留言/).fill('放门卫')
  await row(app, '积分抵现').click()
  await app.page.getByRole('checkbox', { name: /使用200积分/ }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await row(app, '发票').click()
  await app.screen.getByRole('button', { name: '需要', exact: true }).click()
  await app.screen.getByRole('radio', { name: /天山车队服务部/ }).click()
  await app.screen.getByRole('button', { name: '商品类别' }).click()
  await app.screen.getByRole('button', { name: '确定' }).click()
  await pay.click()
  await reachCashier(app)
  const [sent] = await sandbox.requests(BALANCE)
  const invoice = { invoiceId: expect.any(Number), invoiceContent: 2 }
  // The message and the invoice belong to the shop and are sent with it, while the points belong
  // to the whole order.
  expect(sent!.data).toMatchObject({ integral: 200, storeInfoList: [{ remark: '放门卫', ...invoice }] })

  // Opening the same checkout again must bring back what was sent before. The values are checked
  // in the page, since the member would otherwise have to enter them again.
  await open()
  await expect(app.screen.getByPlaceholder(/给商家留言/)).toHaveValue('放门卫')
  await expect(row(app, '发票')).toContainText('天山车队服务部 商品类别')
  await expect(row(app, '积分抵现')).toContainText('-￥2')
  await row(app, '人民路').click()
  await row(app, '建国路').click()
  await expect(pay).toBeVisible()
  // The new address has to be stored before the reload, which would cut off requests that are
  // still under way.
  await app.answers()
  await app.page.reload()
  await expect(row(app, '建国路')).toBeVisible()
  // The price is the same, but the order goes to another address.
  await sandbox.rule({ path: BALANCE, drop: true, times: 1 })
  await pay.click()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await pay.click()
  await reachCashier(app)
  await open()
  await expect(row(app, '建国路')).toBeVisible()
})

test('a member can pay the rest after a deposit though the invoice titles fail to load', async ({ app, sandbox }) => {
  const balance = await sandbox.do<string>('openBalance')
  // The titles are needed just for choosing an invoice. Their failure must leave the button for
  // the rest usable.
  await sandbox.rule({ path: 'memberInvoice/list', fail: true })
  await app.openAs(member, balance.replace('/#', ''))
  await app.screen.getByRole('button', { name: '去付尾款' }).click()
  await reachCashier(app)
})

// A lost answer means that the mall has the request, so the app finds out by itself and one tap is
// enough. A lost request means that it has nothing, so the member reads an error and taps again.
for (const [fate, rule, taps] of [
  ['the answer gets lost', { lose: true }, 1],
  ['the request gets lost', { drop: true }, 2],
] as const)
  test(`a member can pay the rest after a deposit at the price shown, though ${fate}`, async ({ app, sandbox }) => {
    const address = await sandbox.do<string>('openBalance')
    await app.openAs(member, address.replace('/#', ''))
    await row(app, '积分抵现').click()
    await app.page.getByRole('checkbox', { name: /使用200积分/ }).click()
    await app.page.getByRole('button', { name: '确定' }).click()
    await expect(row(app, '积分抵现')).toContainText('-￥2')
    // sumOf doesn't wait, so the test first waits until no part of the total carries op-40 any
    // more, besides the discount in the row above.
    await expect(total(app).locator('.op-40')).toHaveCount(0)
    const sum = await sumOf(app)
    await sandbox.rule({ path: BALANCE, ...rule, times: 1 })
    for (let tap = 1; tap <= taps; tap++) {
      await app.screen.getByRole('button', { name: '去付尾款' }).click()
      // The error is expected after every tap but the last. With one tap, it isn't looked for at
      // all.
      if (tap < taps) await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
    }
    await reachCashier(app)
    await expect(app.screen.getByText(sum)).toBeVisible()
    // Lost requests are counted as well, so this is 1 for the lost answer and 2 for the lost
    // request. More would mean that the app sent the payment again by itself.
    expect(await sandbox.requests(BALANCE)).toHaveLength(taps)
  })
