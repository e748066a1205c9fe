/*
 * Takes a member from a new order to the cashier and plays through what can happen to a payment
 * there: refusal, timeout, lost answers, a reload and success. The sandbox prepares the order,
 * then `choose` and `pay` start a payment, `app.outside` decides how it ends in the other app, and
 * `say` answers the question that waits on return. The sandbox can also settle an order behind the
 * app's back, and its list of requests shows how often a payment was started. The last two tests
 * skip `openCashier`, as they need an address of their own.
 */
import { expect, member, test, type App } from './app'

/**
 * Without this, `getByText` also matches part of a longer text, so a label that merely contains
 * 已完成 would pass.
 */
const exact = { exact: true }

/** Opens the detail of a new unpaid order and from there the cashier. */
async function openCashier(app: App, kind = 'newMembershipOrder') {
  const address = await app.sandbox.do<string>(kind)
  // The route is wanted without its hash prefix: `/#/a?b=1` becomes `/a?b=1`.
  await app.openAs(member, address.replace('/#', ''))
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  // The detail page and the cashier both have a button 立即支付. Without this wait, `pay` could press
  // the one on the page that is being left.
  await expect.poll(app.route).toBe('pagesLz/order/confirm')
}

const choose = (app: App, channel: string) => app.screen.getByRole('radio', { name: channel }).click()
const pay = (app: App) => app.screen.getByRole('button', { name: '立即支付' }).click()
const say = (app: App, answer: '已支付' | '未支付') => app.screen.getByRole('button', { name: answer }).click()
/** The first attempt to pay for a new order. */
async function tryAlipay(app: App, outcome: string) {
  await openCashier(app)
  await choose(app, '支付宝')
  await pay(app)
  await app.outside(outcome)
}

const expectPaid = (app: App) => expect(app.screen.getByText('已完成', exact)).toBeVisible()
/**
 * A second press that leads to a question or a lookup instead of a new payment must leave this
 * count at 1.
 */
const payRequests = async (app: App) => (await app.sandbox.requests('payOrderPaid')).length

test('a member who says “not paid” is asked before paying again if the payment is still under way', async ({ app }) => {
  await tryAlipay(app, '没有支付')
  await say(app, '未支付')
  await expect(app.screen.getByText('支付失败，请重新支付！')).toBeVisible()
  await app.screen.getByRole('button', { name: '取消' }).click()
  // Set up after the first answer has been dealt with, so that the first lookup still gets the
  // real reply. From here on the reply is passed through with just `status` replaced by -1, which
  // the app must take for a payment that may still succeed.
  await app.page.route('**/getPaidOrderInfo', async route => {
    const response = await route.fetch()
    const { data, ...answer } = await response.json()
    await route.fulfill({ json: { ...answer, data: { ...data, status: -1 } } })
  })
  await pay(app)
  await expect(app.page.getByText('该订单可能已支付成功，请先查看是否已扣款，以免重复支付')).toBeVisible()
  expect(await payRequests(app)).toBe(1)
})

test('a member who says “not paid” can pay again, even if the app couldn’t check the payment', async ({ app }) => {
  await tryAlipay(app, '没有支付')
  // Has to be in place before the member answers, because the answer sets off the lookup that is
  // meant to fail.
  await app.sandbox.rule({ path: 'getPaidOrderInfo', drop: true })
  await say(app, '未支付')
  await app.sitOut(app.screen.getByText('网络异常，暂时查不到支付结果，请稍后再试'))
  // The same path without `drop` ends the failure, so that the second attempt can be looked up and
  // reach 已完成.
  await app.sandbox.rule({ path: 'getPaidOrderInfo' })
  await app.screen.getByRole('button', { name: '取消' }).click()
  await pay(app)
  await app.outside('支付成功')
  await say(app, '已支付')
  await expectPaid(app)
})

test('a member who is asked whether to pay again sees no other question at the same time', async ({ app }) => {
  await tryAlipay(app, '一直在支付中')
  // A locator is evaluated anew at each use, so this one can check that the question appears, goes
  // away and stays away.
  const state = app.page.getByText('订单支付中')
  await expect(state).toBeVisible()
  await app.page.goBack()
  await expect(state).toBeHidden()
  await pay(app)
  const question = app.page.getByText('请先查看是否已扣款')
  await expect(question).toBeVisible()
  await app.lookAway()
  // The visible question is checked first, because `toBeHidden` also passes for something that has
  // not appeared yet.
  await expect(question).toBeVisible()
  await expect(state).toBeHidden()
})

test('a member who has paid for an order in WeChat sees no button to pay again', async ({ app }) => {
  await openCashier(app)
  await pay(app)
  await app.page.getByText('即将打开【途憩qz】小程序进行支付').waitFor()
  await app.page.getByRole('button', { name: '取消' }).click()
  await expect(app.screen.getByText('打开小程序失败')).toBeVisible()
  // The member cancelled before the jump to the other app, so no link may have been requested.
  expect(await app.sandbox.requests('/link/scheme')).toEqual([])
  await app.screen.getByRole('button', { name: '取消' }).click()

  await app.sandbox.do('refuseLinks')
  await pay(app)
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByText('invalid weapp pagepath')).toBeVisible()
  await app.screen.getByRole('button', { name: '取消' }).click()

  // The second call undoes the first: links were refused after that one, and the next attempt
  // succeeds. The two calls have to stay paired.
  await app.sandbox.do('refuseLinks')
  await pay(app)
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.outside('支付成功')
  await say(app, '已支付')
  await expectPaid(app)
  await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeHidden()
  // Going back from a paid order must lead to the home page and not to the cashier, where it could
  // be paid again.
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/home/index')
})

test('before an order is paid again, the app looks up whether it is paid already', async ({ app }) => {
  await tryAlipay(app, '一直在支付中')
  await say(app, '未支付')
  await expect(app.screen.getByText('支付超时，请重新支付！')).toBeVisible()
  await app.screen.getByRole('button', { name: '取消' }).click()
  // The order is now paid without the app knowing. The next press must discover this by itself,
  // which is why no `app.outside` follows and the count stays at 1.
  await app.sandbox.do('payOrder')
  await pay(app)
  await expectPaid(app)
  expect(await payRequests(app)).toBe(1)
})

test('a member pays with UnionPay, or reads why that fails', async ({ app }) => {
  await openCashier(app)
  await choose(app, '云闪付')
  // An assertion on a single element fails if the locator matches several, so this also proves
  // that just one channel is selected.
  await expect(app.screen.getByRole('radio', { checked: true })).toHaveText(/^云闪付/)
  await pay(app)
  await app.outside('取消支付（-2）')
  await expect(app.screen.getByText('用户取消支付')).toBeVisible()
  await app.screen.getByRole('button', { name: '取消' }).click()

  await app.sandbox.do('removeWallet')
  await pay(app)
  await expect(app.screen.getByText('请安装云闪付APP后再进行支付！')).toBeVisible()
  await expect(app.screen.getByText('前去安装')).toBeVisible()
  await app.screen.getByRole('button', { name: '取消' }).click()

  await app.sandbox.do('removeWallet')
  await pay(app)
  await app.outside('支付成功，稍后到账（1）')
  // Nobody is asked 已支付 or 未支付 here. The assertion keeps retrying until the delayed payment shows
  // up.
  await expectPaid(app)
})

test('a double tap pays for an order only once, even if the answer gets lost', async ({ app }) => {
  await openCashier(app)
  // The order gets paid and the request is still sent on, so it is counted, but the app sees a
  // network error. It must then find out that the order is paid instead of sending a second
  // request.
  await app.page.route('**/payOrderPaid', async route => {
    await app.sandbox.do('payOrder')
    await route.fetch()
    await route.abort()
  })
  await app.screen.getByRole('button', { name: '立即支付' }).dblclick()
  await expectPaid(app)
  expect(await payRequests(app)).toBe(1)
})

test('after a reload during a payment, the member is still asked whether they have paid', async ({ app }) => {
  await tryAlipay(app, '一直在支付中')
  // A reload clears what the page holds in memory, so the question can come back only from
  // something that outlives it.
  await app.page.reload()
  await expect(app.screen.getByText('订单支付中')).toBeVisible()
  await say(app, '已支付')
  await expect(app.page.getByText('支付查询中...')).toBeVisible()
  await app.page.goBack()
  await expect(app.screen.getByText('待付款')).toBeVisible()
  await expect(app.page.getByText('支付查询中...')).toBeHidden()
  // Paid only after the member has left the query. If the app were still asking, the page would
  // change to 已完成 during the wait, so 待付款 at the end proves that the queries have stopped.
  await app.sandbox.do('payOrder')
  // Longer than the pause between two queries.
  await app.page.waitForTimeout(2500)
  await expect(app.screen.getByText('待付款')).toBeVisible()
})

test('a recharge order shows the coupons that come with it, and can be cancelled', async ({ app }) => {
  await openCashier(app, 'newRechargeOrder')
  await expect(app.screen).toHaveText(
    /储值￥200.00x1小计￥200.00满额赠送10元餐饮券x2、洗车券x1总计￥200.00.*合计￥200.00\s*立即支付/,
  )
  await choose(app, '支付宝')
  await pay(app)
  await app.outside('没有支付')
  await say(app, '未支付')
  await app.screen.getByRole('button', { name: '订单详情' }).click()
  await app.screen.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByText('已关闭', exact)).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '再来一单' })).toBeVisible()
})

test('a payment link can’t change the price of an order', async ({ app }) => {
  const address = await app.sandbox.do<string>('newMembershipOrder')
  const appToken = await app.sandbox.do<string>('login')
  const orderno = new URLSearchParams(address.split('?')[1]).get('orderno')
  // The link claims a balance of 0.01, but the page has to show 49.9, the price of the order
  // itself.
  await app.openAs(member, `/pagesLz/order/confirm?orderno=${orderno}&payType=0&balance=0.01&appToken=${appToken}`)
  // Waiting for the real price comes first, since 0.01 would also count as hidden on a page that
  // is still empty. `first` is needed because the price may appear more than once.
  await expect(app.screen.getByText('￥49.9').first()).toBeVisible()
  await expect(app.screen.getByText('0.01')).toBeHidden()
})

test('a member sees what a super membership costs and brings, and finds it in their purchases', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, '/pagesMember/paidment/index')
  await expect(screen).toHaveText(
    /林晓路ID1 138\*{4}0001暂未开通超级会员.*新人首选超级会员月卡￥19.90￥29.90.*立即获赠500积分.*每月赠送10元余额.*已优惠￥10.00/,
  )
  await screen.getByRole('radio', { name: /超级会员年卡/ }).click()
  await expect(screen.getByRole('radio', { checked: true })).toHaveText(/超级会员年卡/)
  await expect(screen).toHaveText(/每月赠送幸运抽奖X3权益说明一年有效.*实付￥168.00已优惠￥192.00/)
  await pay(app)
  await screen.getByRole('button', { name: '确定' }).click()
  // The balance is 126.80, as the dialog further down shows. It can't cover the 168.00 of the
  // yearly card, but it does cover two monthly cards.
  await expect(app.page.getByText('余额不足请充值')).toBeVisible()
  await screen.getByRole('button', { name: '关闭' }).click()
  await screen.getByRole('radio', { name: /车队共享卡/ }).click()
  await expect(screen.getByRole('button', { name: '立即支付' })).toBeDisabled()
  await screen.getByRole('radio', { name: /超级会员月卡/ }).click()
  await pay(app)
  await screen.getByRole('button', { name: '增加' }).click()
  // One press of 增加 makes it two cards: 2 x 19.90 = 39.80.
  await expect(screen.getByRole('dialog')).toHaveText(/39.80元会员卡当前余额：￥126.8/)
  await screen.getByRole('button', { name: '确定' }).click()
  const purchase = screen.getByRole('article')
  await expect(purchase).toHaveText(/超级会员月卡.*购买时间：\d{4}-.*￥39.80/)
  await purchase.getByRole('button', { name: '超级会员月卡' }).click()
  await expect(screen).toHaveText(
    /林晓路.*超级会员月卡下单时间\d{4}-.*支付时间\d{4}-.*支付方式会员卡生效时间\d{4}-.*~ \d{4}-.*套餐金额19.90购买数量2支付金额￥39.80.*可开票金额￥39.80/,
  )
  // Once from the purchase to the list of purchases, and once more to the membership page.
  await app.page.goBack()
  await app.page.goBack()
  await expect(screen).toHaveText(/超级会员\d{4}-\d\d-\d\d到期.*续费会员/)
  await screen.getByRole('button', { name: '购买记录' }).click()
  await expect(purchase).toBeVisible()
})
