/*
 * Drives two recharge pages in a browser and checks both what a member sees and which requests the
 * app sends. A test first sets rules or holds on the sandbox, opens a page as the member, goes
 * through the questions and the payment, then reads the recorded requests. On /recharge/handle two
 * questions come before the order, which pay() answers; on /gsrecharge/index the submit button
 * orders directly. Rules, routes and holds have to be in place before the step that triggers the
 * request they affect. Amounts in the assertions build on the sandbox's starting balances, offers
 * and coupons.
 */
import dayjs from 'dayjs'
import { expect, member, test, type App } from './app'

/**
 * The path already has a query, so tests add further parameters with "&".
 */
const recharge = '/pagesPayment/recharge/handle?accountid=2'

const submit = (app: App) => app.screen.getByRole('button', { name: '确认充值' })
const amount = (app: App) => app.screen.getByPlaceholder('手动输入充值金额')
/**
 * Looked up on the whole page, unlike the two locators above, which search only the screen. Both
 * questions before an order use this same button name.
 */
const agree = (app: App) => app.page.getByRole('button', { name: '确认无误' })

/**
 * Goes from a filled-in amount to the end of the payment, which ends as outcome says. An amount
 * must already be set, or the submit button stays disabled.
 */
async function pay(app: App, outcome: string) {
  // The pattern needs at least one character after the label, so this waits until a station is
  // filled in. Without it, the first question could come up without a station.
  await expect(app.screen.getByRole('button', { name: /充值站点.+/ })).toBeVisible()
  await submit(app).click()
  await agree(app).click()
  // Both questions have a button of the same name. Waiting for the text of the second keeps the
  // next click from landing on the first.
  await expect(app.page.getByText('加油账户”，仅限92#、95#可用')).toBeVisible()
  await agree(app).click()
  await app.outside(outcome)
}

// Follows 500 yuan through the whole app. The offer gives 20 yuan and the coupon 10, so 530
// arrive: the total goes from 401.8 to 931.8, the account from 260 to 760, and its gift balance
// from 15 to 45.
test('a recharge and its gift are added to the member’s balance and show in its history', async ({ app }) => {
  await app.openAs(member, '/pagesPayment/recharge/index')
  const account = app.screen.locator('section').filter({ hasText: '加油账户' })
  await expect(account).toContainText('总余额(元)260赠送余额(元)15')
  await expect(account.getByText('仅限92#、95#品类使用')).toBeVisible()
  await expect(app.screen).toHaveText(
    /401.8总余额\(元\)赠送余额\(元\) 15.*10元充值赠送券满500元可使用.*50元新客充值礼满1000元可使用/,
  )
  await account.getByRole('button', { name: '充值' }).click()
  await app.screen.getByRole('radio', { name: '500元' }).click()
  await expect(app.screen).toHaveText(
    /三坪（奎屯方向）.*赠送详情：余额:20元积分:100分备注：.*10元充值赠送券.*即将过期\s*20元通用券[^期]*到账￥530含赠送30元/,
  )
  await app.screen.getByPlaceholder('请输入站点推荐码').fill('8801')
  await submit(app).click()
  await agree(app).click()
  await agree(app).click()
  await app.outside('支付成功')
  await expect(app.page.getByText('支付成功')).toBeVisible()
  // The amount is emptied after a payment, and an empty field must not be reported as an amount
  // below the minimum.
  await expect(app.screen.getByText('充值金额不能小于')).toBeHidden()
  const [payment] = await app.sandbox.requests('/pay/rechargePay')
  expect(payment!.data).toMatchObject({ recommendedcode: '8801', rechargeCouponId: 31, stationid: expect.any(Number) })
  await app.page.goBack()
  await expect(account).toContainText('总余额(元)760赠送余额(元)45')
  // Only the coupon that was spent disappears; the one that needs 1000 yuan is still there.
  await expect(app.screen.getByText('新客充值礼')).toBeVisible()
  await expect(app.screen.getByText('充值赠送券')).toBeHidden()
  await app.screen.getByRole('button', { name: '余额明细' }).click()
  const changes = app.screen.getByRole('article')
  await expect(app.screen).toHaveText(/我的余额931.8.*会员卡充值\s+赠送30.00\+500.00\d{4}-.*余额：￥931.80/)
  // Each entry names a wheel, the choice to make on it and what a matching row has to contain. The
  // test doesn't reset the wheels between passes, so later choices come on top of earlier ones.
  for (const [filter, choice, shown] of [
    ['账户类型', '加油账户', /会员卡充值|加油消费/],
    ['消费类型', '充值', '会员卡充值'],
    ['时间', '本月', dayjs().format('YYYY-MM-')],
  ] as const) {
    await app.turnWheels(filter, choice)
    await expect(app.screen.getByRole('button', { name: choice })).toBeVisible()
    // Has to come before the count below: an empty list would have no wrong rows either, and the
    // filter would seem to work.
    await expect(changes.first()).toContainText('+500.00')
    await expect(changes.filter({ hasNotText: shown })).toHaveCount(0)
  }
})

test('a member who is asked about a recharge can still choose another station and another account', async ({ app }) => {
  const { page, screen } = app
  const again = page.getByRole('button', { name: '重新选择' })
  await app.openAs(member, '/pagesPayment/recharge/index')
  await screen.locator('section').filter({ hasText: '加油账户' }).getByRole('button', { name: '充值' }).click()
  await submit(app).click()
  await again.click()
  // Matches the entry right after the selected one, so the station in use must not be the last on
  // its wheel.
  const next = page.locator('.van-picker-column__item--selected + *')
  // The name is read before the click, because the locator is evaluated anew each time and would
  // point to a later entry once the selection has moved.
  const station = await next.innerText()
  await next.click()
  // Without exact, the name would also match the longer button names that begin with the same two
  // characters.
  await page.getByRole('button', { name: '确认', exact: true }).click()
  // The wheels show the chosen station again.
  await app.turnWheels('充值站点')
  await expect(screen.getByRole('button', { name: '充值站点' })).toContainText(station)
  await submit(app).click()
  await expect(page.getByText(`当前充值站点为“${station}”`)).toBeVisible()
  await agree(app).click()
  await expect(page.getByText('当前充值账户为“加油账户”，仅限92#、95#可用')).toBeVisible()
  // Declining the second question leads back to the list of accounts, whereas declining the first
  // one opened the station wheels.
  await again.click()
  await expect(screen.getByRole('heading', { name: '我的账户' })).toBeVisible()
})

test('a member who comes back sees their new balance, even if it fails to load at first', async ({ app }) => {
  const { screen, sandbox } = app
  await app.openAs(member, '/pagesPayment/recharge/index')
  const account = screen.locator('section').filter({ hasText: '通用账户' }).last()
  await expect(account).toContainText('126.8')
  await account.getByRole('button', { name: '充值' }).click()
  await expect(submit(app)).toBeVisible()
  // The balance changes without this page taking part: 100 yuan are ordered and paid elsewhere,
  // which turns 126.8 into 226.8.
  await sandbox.elsewhere('applets/do/order/createAddUserBalanceOrder', { money: 100, accountid: 1 })
  await sandbox.do('payOrder')
  // Set before going back, since that is what makes the page ask for the card again. Only one
  // request is dropped, and the test presses no retry button, so the app has to ask again by
  // itself.
  await sandbox.rule({ path: 'findMyUserCardDetails', drop: true, times: 1 })
  await app.page.goBack()
  await expect(account).toContainText('226.8')
  // Sends the event straight to the image, without Playwright's checks that it is visible, still
  // and not covered.
  await screen.getByAltText('活动1').dispatchEvent('click')
  await expect.poll(app.route).toBe('pages/welfare/index')
})

test('a link can’t make a member recharge the card of somebody else', async ({ app }) => {
  await app.openAs(member, `${recharge}&ucardid=999999&name=您的会员卡&money=200`)
  await pay(app, '支付成功')
  await expect(app.page.getByText('支付成功')).toBeVisible()
  const [order] = await app.sandbox.requests('/order/createAddUserBalanceOrder')
  const [payment] = await app.sandbox.requests('/pay/rechargePay')
  // The order and the payment name the card in different fields. Both must carry the member's own
  // card 80201 and not the 999999 from the link.
  expect([order!.data.ucardid, payment!.data.usercardid]).toEqual([80201, 80201])
})

// There is no offer for 600 yuan, so the one for 500 counts: 20 yuan from it and 10 from the
// coupon make 630. As the amount isn't itself an offer, no radio button is checked.
test('a recharge with an amount from a link gets the gift of the next lower offer', async ({ app }) => {
  await app.openAs(member, `${recharge}&money=600`)
  await expect(app.screen.getByText('到账￥630含赠送30元')).toBeVisible()
  await expect(app.screen.getByRole('radio', { checked: true })).toHaveCount(0)
  await pay(app, '支付成功')
  await expect(app.page.getByText('支付成功')).toBeVisible()
  // After the payment the offers are loaded a second time. The field is checked only once that
  // answer is in, because fresh offers could otherwise fill in an amount after the check had
  // passed.
  await expect.poll(async () => (await app.sandbox.requests('getUserRechargeActivityAll')).length).toBe(2)
  await app.answers()
  await expect(amount(app)).toHaveValue('')
  await expect(submit(app)).toBeDisabled()
})

test('a member who types another amount gets the gift and the coupon for that amount', async ({ app }) => {
  await app.openAs(member, recharge)
  await amount(app).fill('1600')
  await expect(app.screen.getByText('余额:60元')).toBeVisible()
  // The offer gives 60 yuan for this amount and the coupon adds 10, hence 70.
  await expect(app.screen.getByText('含赠送70元')).toBeVisible()
  await expect(app.screen.getByRole('checkbox', { name: '充值赠送券' })).toBeChecked()
  await amount(app).fill('50')
  await expect(app.screen.getByText('充值金额不能小于100元')).toBeVisible()
  await expect(submit(app)).toBeDisabled()
  await app.screen.getByRole('radio', { name: '200元' }).click()
  await expect(submit(app)).toBeEnabled()
  // A second click on the chosen offer takes the choice back, which leaves no amount to recharge.
  await app.screen.getByRole('radio', { name: '200元' }).click()
  await expect(submit(app)).toBeDisabled()
  // Slows down the coupons for 1000 yuan, so that they arrive after the member has already changed
  // the amount to 500. That late answer must not affect the recharge of 500.
  await app.sandbox.rule({ path: '/coupon/getUserCoupons', delay: 1500, times: 1 })
  await amount(app).fill('1000')
  await expect(submit(app)).toBeDisabled()
  // Gives the request for 1000 yuan time to leave before the amount changes; otherwise the slow
  // answer could fall to the request for 500.
  await app.page.waitForTimeout(700)
  await amount(app).fill('500')
  await pay(app, '取消支付')
  await expect(app.page.getByText('支付已取消')).toBeVisible()
  const [order] = await app.sandbox.requests('/order/createAddUserBalanceOrder')
  // The amount is sent as a string, and toMatchObject doesn't treat '500' and 500 as equal.
  expect(order!.data).toMatchObject({ money: '500', usercouponid: 31 })
  // Cancelling the payment also cancels the order at the back end, and does so once.
  expect(await app.sandbox.requests('/order/cancleNoPayOrder')).toHaveLength(1)
})

// The same test runs for both ways to set an amount, since a tap on an offer and typing digit by
// digit trigger different events.
for (const [kind, choose] of [
  ['a chosen', (app: App) => app.screen.getByRole('radio', { name: '500元' }).tap()],
  ['a typed', (app: App) => amount(app).pressSequentially('500')],
] as const) {
  test(`the recharge button takes a tap as soon as the coupons for ${kind} amount have loaded`, async ({ app }) => {
    const { page, screen } = app
    await app.openAs(member, recharge)
    await expect(submit(app)).toBeEnabled()
    // Emptying the field makes the coupons disappear, so that their return below can only come
    // from the amount chosen next.
    await amount(app).fill('')
    const coupons = screen.getByText('充值赠送券')
    await expect(coupons).toBeHidden()
    // The position is measured before the amount is set. A raw tap on these coordinates doesn't
    // wait for the button as click() would, so it gets through only if the button hasn't moved and
    // is already enabled when the coupons appear.
    const { x, y, width, height } = (await submit(app).boundingBox())!
    await choose(app)
    await coupons.waitFor()
    await page.touchscreen.tap(x + width / 2, y + height / 2)
    await expect(agree(app)).toBeVisible()
  })
}

test('a member can’t recharge with a coupon that was just used on another phone', async ({ app }) => {
  const { page, screen, sandbox } = app
  await app.openAs(member, recharge)
  await screen.getByRole('radio', { name: '500元' }).click()
  // The page must have loaded the coupon before it is spent elsewhere; otherwise it would never
  // offer it and the back end would have nothing to refuse.
  await expect(screen.getByText('含赠送30元')).toBeVisible()
  const order = { money: 500, accountid: 1, usercouponid: 31 }
  await sandbox.elsewhere('applets/do/order/createAddUserBalanceOrder', order)
  await sandbox.do('payOrder')
  await submit(app).click()
  await agree(app).click()
  await expect(page.getByText('仅限92#、95#可用')).toBeVisible()
  await agree(app).click()
  await expect(page.getByText('优惠券已使用或已过期')).toBeVisible()
  await expect(agree(app)).toBeHidden()
  // With the spent coupon gone, the general one of 20 yuan takes its place: 20 from the offer and
  // 20 from the coupon make 40.
  await expect(screen.getByText('含赠送40元')).toBeVisible()
})

test('a paid recharge shows as paid though an answer got lost', async ({ app }) => {
  await app.openAs(member, recharge)
  // One failed check of the payment must be neither shown as a failure nor followed by a
  // cancellation, because the money has been paid.
  await app.sandbox.rule({ path: '/pay/getOrderIsPay', status: 502, times: 1 })
  await pay(app, '支付成功')
  await expect(app.page.getByText('支付成功')).toBeVisible()
  expect(await app.sandbox.requests('/order/cancleNoPayOrder')).toHaveLength(0)
})

test('a member doesn’t pay for a second recharge if the first one turns out to be paid', async ({ app }) => {
  await app.openAs(member, recharge)
  // The member has paid, but the order stays unpaid for the back end until payOrder below settles
  // it.
  await pay(app, '支付成功，一直未到账')
  await app.sitOut(app.page.getByText('支付处理中，请稍后在余额明细查看'))
  await submit(app).click()
  await agree(app).click()
  await expect(app.page.getByText('仅限92#、95#可用')).toBeVisible()
  await agree(app).click()
  await expect(app.page.getByText('上一笔充值仍在处理中')).toBeVisible()
  await app.sandbox.do('payOrder')
  await app.page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(app.page.getByText('上一笔充值已支付成功')).toBeVisible()
  // Counts both attempts: the second stopped at the message about the first and never reached the
  // payment.
  expect(await app.sandbox.requests('/rechargePay')).toHaveLength(1)
})

test('a member reads on another page that an earlier recharge has succeeded', async ({ app }) => {
  const { page } = app
  const ordered = async () => (await app.sandbox.requests('/order/createAddUserBalanceOrder')).length
  // Does the same as pay() up to the second answer, but without handling a payment, because the
  // pending recharge may stop the attempt before one starts.
  const again = async () => {
    await submit(app).click()
    await agree(app).click()
    await expect(page.getByText('仅限92#、95#可用')).toBeVisible()
    await agree(app).click()
  }
  await app.openAs(member, recharge)
  await pay(app, '支付成功，一直未到账')
  await app.sitOut(page.getByText('支付处理中，请稍后在余额明细查看'))
  // The reload clears what the page holds in memory, so the unfinished recharge has to be
  // remembered beyond it.
  await page.reload()
  await again()
  await expect(page.getByText('上一笔充值仍在处理中')).toBeVisible()
  expect(await ordered()).toBe(1)

  await app.sandbox.do('payOrder')
  await app.open('/pagesPayment/gsrecharge/index')
  await expect(page.getByText('上一笔充值已支付成功')).toBeVisible()
  await app.open(recharge)
  await again()
  // Once the member has been told of the success, the earlier recharge no longer blocks a new one,
  // and a second order goes out.
  await expect.poll(ordered).toBe(2)
})

test('a typed amount is still there after a reload, until it is paid', async ({ app }) => {
  const { page, screen, sandbox } = app
  await app.openAs(member, recharge)
  // Typing starts only when the page has finished its own setup, which might otherwise overwrite
  // the amount.
  await expect(submit(app)).toBeEnabled()
  await amount(app).fill('350')
  await page.reload()
  await expect(submit(app)).toBeEnabled()
  await expect(amount(app)).toHaveValue('350')
  await expect(screen.getByRole('radio', { checked: true })).toHaveCount(0)

  await submit(app).click()
  await agree(app).click()
  await expect(page.getByText('仅限92#、95#可用')).toBeVisible()
  await agree(app).click()
  // Waits for the payment to open but doesn't answer it. The order is then paid behind the page's
  // back, so the page learns of it only after a reload.
  await page.frameLocator('iframe').getByRole('button', { name: '支付成功', exact: true }).waitFor()
  await sandbox.do('payOrder')
  // The first reload finds the recharge paid and drops the typed amount; the second shows that the
  // amount doesn't come back.
  for (let drop = 0; drop < 2; drop++) {
    await page.reload()
    await expect(screen.getByRole('radio', { name: '200元' })).toBeVisible()
    // The field is also empty while the page is still loading, so the check means something only
    // after the answers are in.
    await app.answers()
    await expect(amount(app)).toHaveValue('')
    await expect(submit(app)).toBeDisabled()
  }
})

/** Another offer for 500 yuan. */
const another = { detailid: 999, re_charge_money: 500, threshold: 500, sendmoney: 33, addsss: [] }

test('a member who comes back to a recharge finds the same offer chosen, and still no coupon', async ({ app }) => {
  const { page, screen, sandbox } = app
  const offers = screen.getByRole('radio', { name: '500元' })
  const coupon = screen.getByRole('checkbox', { name: '充值赠送券' })
  const path = '**/getUserRechargeActivityAll'
  // Passes on the real answer with a second offer for 500 yuan added at the end, which is why the
  // test reaches it with last(). With two offers of one amount, the choice can't be restored from
  // the amount alone.
  await page.route(path, async route => {
    const response = await route.fetch()
    const { data, ...answer } = await response.json()
    data[0].list[0].push(another)
    await route.fulfill({ json: { ...answer, data } })
  })
  await app.openAs(member, recharge)
  await offers.last().click()
  await expect(screen.getByRole('radio', { checked: true })).toHaveCount(1)
  await expect(offers.last()).toBeChecked()
  await coupon.click()
  // Leaving and returning makes the page load its data again. Neither the chosen offer nor the
  // removed coupon may fall back to the default.
  await app.lookAway()
  await app.answers()
  await expect(offers.last()).toBeChecked()
  await expect(coupon).not.toBeChecked()

  // A refused order is another occasion on which the coupon could be chosen again by default.
  await sandbox.rule({ path: '/order/createAddUserBalanceOrder', fail: { msg: '系统繁忙' }, times: 1 })
  await submit(app).click()
  await agree(app).click()
  await expect(page.getByText('仅限92#、95#可用')).toBeVisible()
  await agree(app).click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await app.answers()
  await expect(coupon).not.toBeChecked()
  const [sent] = await sandbox.requests('/order/createAddUserBalanceOrder')
  expect(sent!.data).toMatchObject({ money: '500', rechargeid: 999 })

  // While the member is away the added offer vanishes. The amount stays and the ordinary offer for
  // 500 takes over, with 20 yuan and no coupon, since the member had removed it.
  await app.lookAway(() => page.unroute(path))
  await expect(screen.getByText('含赠送20元')).toBeVisible()
  await expect(amount(app)).toHaveValue('500')
})

// The recharge coupon is chosen by default, so tapping it removes it, while tapping the general
// one replaces it. The third value is the coupon expected afterwards.
for (const [what, tapped, coupon] of [
  ['a different coupon', '通用券', '通用券'],
  ['no coupon', '充值赠送券', undefined],
] as const)
  test(`after a reload, a recharge is still sent as the member has chosen: with ${what}`, async ({ app }) => {
    const { page, screen, sandbox } = app
    const offer = screen.getByRole('radio', { name: '500元' }).last()
    // Both offers are for 500 yuan and differ only in their id, so the order shows whether exactly
    // the second one, 999, was restored.
    const list = [[{ ...another, detailid: 998 }, another]]
    await page.route('**/getUserRechargeActivityAll', route =>
      route.fulfill({ json: { success: true, data: [{ list }] } }),
    )
    await app.openAs(member, recharge)
    await offer.click()
    await screen.getByRole('checkbox', { name: tapped }).click()
    await screen.getByRole('button', { name: /充值站点.+/ }).click()
    const next = page.locator('.van-picker-column__item--selected + *')
    const station = await next.innerText()
    await next.click()
    await page.getByRole('button', { name: '确认', exact: true }).click()

    const answer = async (path: string) => (await (await page.waitForResponse(`**/${path}*`)).json()).data
    // The two waits are listed before the reload so that they already listen when it starts;
    // answers that came in earlier would be missed.
    const [{ records }, coupons] = await Promise.all([
      answer('getStationPage'),
      answer('getUserCoupons'),
      page.reload(),
    ])
    await expect(offer).toBeChecked()
    // An empty list demands that no checkbox is checked, and a list with one name demands exactly
    // one.
    await expect(screen.getByRole('checkbox', { checked: true })).toHaveText(coupon ? [coupon] : [])
    await submit(app).click()
    await expect(page.getByText(`当前充值站点为“${station}”`)).toBeVisible()
    await agree(app).click()
    await expect(page.getByText('仅限92#、95#可用')).toBeVisible()
    await agree(app).click()
    const orders = () => sandbox.requests('/order/createAddUserBalanceOrder')
    await expect.poll(orders).toHaveLength(1)
    const [order] = await orders()
    // Turns a name shown on the screen into the id the page received for it. Without a name the
    // result is undefined, which is what the order should then carry as its coupon.
    const idOf = (name: string | undefined, among: { id: number; name: string }[]) =>
      among.find(one => one.name === name)?.id
    const { money, rechargeid, stationid, usercouponid } = order!.data
    expect([money, rechargeid, stationid, usercouponid]).toEqual([
      '500',
      999,
      idOf(station, records),
      idOf(coupon, coupons),
    ])
  })

test('after a reload, a coupon that was used on another phone is replaced by a different coupon', async ({ app }) => {
  const { page, screen, sandbox } = app
  const coupon = screen.getByRole('checkbox', { checked: true })
  await app.openAs(member, recharge)
  await amount(app).fill('1000')
  await screen.getByRole('checkbox', { name: '新客充值礼' }).click()
  await page.reload()
  // The first reload shows that the member's own choice is kept, so the change after the second
  // one must be due to the coupon having been used.
  await expect(coupon).toHaveText('新客充值礼')
  const order = { money: 1000, accountid: 1, usercouponid: 32 }
  await sandbox.elsewhere('applets/do/order/createAddUserBalanceOrder', order)
  await sandbox.do('payOrder')
  await page.reload()
  await expect(coupon).toHaveText('充值赠送券')
})

test('a member isn’t asked to confirm a recharge before its fuel station is known', async ({ app }) => {
  // The click below waits until the button is enabled. Two seconds stay under the time after which
  // the button works without a station, so the question has to name one.
  await app.sandbox.rule({ path: 'getStationPage', delay: 2000 })
  await app.openAs(member, recharge)
  await submit(app).click()
  await expect(app.page.getByText(/当前充值站点为“.+”/)).toBeVisible()
})

test('a recharge that a member has confirmed without a fuel station is sent without one', async ({ app }) => {
  const answer = await app.hold('getStationPage')
  await app.openAs(member, recharge)
  // After five seconds, the button works even without a station.
  await submit(app).click()
  await expect(app.page.getByText('仅限92#、95#可用')).toBeVisible()
  // The station arrives between the question and the answer to it. The member has agreed to a
  // recharge without a station, so the order must not pick it up.
  answer()
  await app.answers()
  await agree(app).click()
  await app.outside('支付成功')
  const [sent] = await app.sandbox.requests('/order/createAddUserBalanceOrder')
  expect(sent!.data.stationid).toBeUndefined()
})

test('a gift that has ended while the member was away is no longer part of the recharge', async ({ app }) => {
  const { page, screen, sandbox } = app
  await app.openAs(member, '/pagesPayment/gsrecharge/index?accountid=2')
  await amount(app).fill('500')
  const gift = screen.getByText('充值金额 500')
  await expect(gift).toBeVisible()
  await expect(screen).toHaveText(/92#,95#加油账户\s+\(剩余本金260元 \+ 赠额15元\).*充值赠送券优惠券赠送金额10/)
  await app.lookAway(() =>
    page.route('**/getUserRechargeActivityAll', route => route.fulfill({ json: { success: true, data: [] } })),
  )
  await expect(gift).toBeHidden()
  await expect(amount(app)).toHaveValue('500')
  await submit(app).click()
  await expect.poll(() => sandbox.requests('/order/createAddUserBalanceOrder')).toHaveLength(1)
  const [order] = await sandbox.requests('/order/createAddUserBalanceOrder')
  // A rechargeid of -1 goes with an order that uses no offer.
  expect(order!.data).toMatchObject({ money: '500', rechargeid: -1 })
})

test('after a reload, a recharge goes to the account that was chosen for it', async ({ app }) => {
  const general = app.screen.getByRole('radio', { name: '通用账户' })
  await app.openAs(member, '/pagesPayment/gsrecharge/index?accountid=2')
  await general.click()
  await amount(app).fill('500')
  await app.screen.getByPlaceholder('或输入站点推荐码').fill('12')
  await app.screen.getByPlaceholder('请输入员工推广码').fill('34')
  await app.page.reload()
  // The address still says account 2 after the reload, yet the member's later choice of the
  // general account, number 1, has to win over it.
  await expect(general).toBeChecked()
  await submit(app).click()
  await expect.poll(() => app.sandbox.requests('/order/createAddUserBalanceOrder')).toHaveLength(1)
  const [order] = await app.sandbox.requests('/order/createAddUserBalanceOrder')
  // The two codes are sent differently: the station's as a string, the employee's as a number.
  expect(order!.data).toMatchObject({ accountid: 1, money: '500', stationIdent: '12', code: 34 })
})

test('a member chooses between a coupon and a gift that don’t go together', async ({ app }) => {
  const { page, screen, sandbox } = app
  await app.openAs(member, '/pagesPayment/gsrecharge/index?accountid=2')
  // Spends the recharge coupon first, so that the general one is offered for 500 yuan. This order
  // is recorded too, which is why the member's own is the second below.
  await sandbox.elsewhere('applets/do/order/createAddUserBalanceOrder', { money: 500, accountid: 1, usercouponid: 31 })
  await sandbox.do('payOrder')
  await amount(app).fill('6000')
  await expect(page.getByText('单次充值金额最多5000元')).toBeVisible()
  await expect(amount(app)).toHaveValue('5000')
  // Within the limit for one recharge, but together with the 260 yuan already on the account it
  // comes to 5160, above the 5000 a member may hold.
  await amount(app).fill('4900')
  await submit(app).click()
  await expect(page.getByText('会员账户余额不得超过5000元')).toBeVisible()
  await page.getByRole('button', { name: '我已知晓' }).click()
  await screen.getByRole('radio', { name: '500元' }).click()
  await expect(screen.getByText('通用券')).toBeVisible()
  await submit(app).click()
  await page.getByRole('button', { name: '使用优惠券' }).click()
  const orders = () => sandbox.requests('/order/createAddUserBalanceOrder')
  await expect.poll(orders).toHaveLength(2)
  // Choosing the coupon gives up the offer: the order carries a coupon but -1 for the offer.
  expect((await orders())[1]!.data).toMatchObject({ money: '500', rechargeid: -1, usercouponid: expect.any(Number) })
})

test('offers for a recharge that failed to load can be loaded again', async ({ app }) => {
  const { screen, sandbox } = app
  await sandbox.rule({ path: 'getUserRechargeActivityAll', fail: { msg: '系统繁忙' }, times: 1 })
  await app.openAs(member, '/pagesPayment/gsrecharge/index?accountid=2')
  await amount(app).fill('500')
  await screen.getByRole('button', { name: '充值活动加载失败，点击重试' }).click()
  await expect(screen.getByText('充值金额 500')).toBeVisible()
  await submit(app).click()
  await expect.poll(() => sandbox.requests('/order/createAddUserBalanceOrder')).toHaveLength(1)
  const [order] = await sandbox.requests('/order/createAddUserBalanceOrder')
  // A positive id shows that the offer loaded by the retry is really part of the order, not just
  // displayed.
  expect(order!.data.rechargeid).toBeGreaterThan(0)
})

test('a member reads that the account they have chosen is no longer on their card', async ({ app }) => {
  const { page, screen } = app
  await app.openAs(member, '/pagesPayment/gsrecharge/index?accountid=2')
  await expect(submit(app)).toBeEnabled()
  // Makes sure that the message isn't there from the start, so that its appearance below is caused
  // by the missing account.
  await expect(page.getByText('已不可用')).toBeHidden()
  await app.lookAway(() =>
    page.route('**/findMyUserCardDetails', async route => {
      const response = await route.fetch()
      const answer = await response.json()
      // Takes account 2, the one named in the address, off the card and leaves the rest of the
      // answer as it was.
      answer.data.cardAccounts = answer.data.cardAccounts.filter(({ id }: { id: number }) => id !== 2)
      await route.fulfill({ response, json: answer })
    }),
  )
  await expect(page.getByText('所选充值账户已不可用，请核对后充值')).toBeVisible()
  await expect(screen.getByRole('radio', { name: '加油账户' })).toBeHidden()
})

test('a member can’t confirm a recharge whose gift has just ended', async ({ app }) => {
  await app.openAs(member, recharge)
  await app.screen.getByRole('radio', { name: '500元' }).click()
  await submit(app).click()
  await expect(agree(app)).toBeVisible()
  // The offers end while the question is open. It must close, because the member would otherwise
  // agree to a gift they no longer get; the amount stays, so they can submit again.
  await app.lookAway(() =>
    app.page.route('**/getUserRechargeActivityAll', route => route.fulfill({ json: { success: true, data: [] } })),
  )
  await expect(agree(app)).toBeHidden()
  await expect(amount(app)).toHaveValue('500')
  await expect(submit(app)).toBeEnabled()
})

test('a member who cancels the payment for a recharge reads so before the back end has answered', async ({ app }) => {
  // This answer is never released, so the message below can't depend on it.
  await app.hold('/cancleNoPayOrder')
  await app.openAs(member, recharge)
  await amount(app).fill('500')
  await pay(app, '取消支付')
  await expect(app.page.getByText('支付已取消')).toBeVisible()
  await expect(agree(app)).toBeVisible()
})

test('a member who goes back while a recharge is being ordered pays nothing', async ({ app }) => {
  const order = await app.hold('/createAddUserBalanceOrder')
  await app.openAs(member, recharge)
  await amount(app).fill('100')
  await submit(app).click()
  await agree(app).click()
  await agree(app).click()
  // The order must have left before the member goes back, or there would be nothing to cancel.
  await expect.poll(() => app.sandbox.requests('/createAddUserBalanceOrder')).toHaveLength(1)
  await app.page.goBack()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  // Releases the answer to the order when the member is already gone. The app then has to cancel
  // that order instead of starting a payment.
  order()
  await expect.poll(() => app.sandbox.requests('/cancleNoPayOrder')).toHaveLength(1)
  expect(await app.sandbox.requests('/rechargePay')).toEqual([])
})

test('a member can recharge even if the coupons take long to load', async ({ app }) => {
  const coupons = await app.hold('/getUserCoupons')
  await app.openAs(member, recharge)
  await amount(app).fill('500')
  await submit(app).click()
  await app.sitOut(agree(app))
  await agree(app).click()
  await agree(app).click()
  await app.page.frameLocator('iframe').getByRole('button', { name: '取消' }).waitFor()
  // The coupons arrive while the payment is open. They may not be offered for a recharge that is
  // already being paid, and appear only once the payment has been cancelled.
  coupons()
  await app.answers()
  const offer = app.screen.getByRole('heading', { name: '优惠券' })
  await expect(offer).toBeHidden()
  await app.outside('取消支付')
  await expect(offer).toBeVisible()
})
