/*
 * Checks that a member sees a new price before paying it, for gift cards, gifts, coupon packages
 * and memberships. A price changes when a route rewrites the sandbox's answer on its way to the
 * page, either while the member is away from the app or behind the open page. The tables hold the
 * address, the answer to rewrite and the texts to expect, and loops turn their rows into tests.
 * Whether a purchase went out is read from the sandbox's recorded requests, since the screen alone
 * can't prove that nothing was sent.
 */
import { type App, expect, member, test } from './app'

/** Changes a text in all further answers of a path. */
const change = (app: App, path: string, from: RegExp, to: string) =>
  app.page.route(`**/${path}*`, async route => {
    // A request that the sandbox drops makes the fetch throw. Aborting the route passes this on,
    // so the page meets a network error as it would without the route.
    const response = await route.fetch().catch(() => undefined)
    if (!response) return route.abort()
    // A pattern without the g flag changes just the first match, and one that doesn't match leaves
    // the answer as it was, so the test then fails at the missing new price.
    await route.fulfill({ response, body: (await response.text()).replace(from, to) })
  })
const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name }).first().click()

// At the end of a test, the page may still have requests under way.
test.afterEach(({ page }) => page.unrouteAll({ behavior: 'ignoreErrors' }))

// The patterns allow quotes around the old price, as in "money":"9.9", because an answer may hold
// it as a number or as text.
for (const [what, at, path, from, to, shown] of [
  [
    'a coupon package',
    '/pagesMember/payCoupon/CardHolderDetail?id=3',
    'getCouponBagDetail',
    /"money":"?9.9"?/,
    '"money":19.9',
    ['￥9.9元', '￥19.9元'],
  ],
  [
    'a gift card',
    '/pagesLz/giftCard/index',
    'findBuyableGiftCardList',
    /"pointsPrice":"?1200"?/,
    '"pointsPrice":1500',
    ['1200积分', '1500积分'],
  ],
  [
    'a gift for points',
    '/pagesMember/pointsmall/detail?id=605',
    'getGiftDetail',
    /"integral":"?\d+"?/,
    '"integral":4321',
    [/^(?!4321)\d+$/, '4321'],
  ],
] as const)
  test(`a member who comes back to the app sees the new price of ${what}`, async ({ app }) => {
    await app.openAs(member, at)
    // The gift's old price isn't fixed here: its pattern takes any whole number but 4321, so the
    // new price can't pass for the old one.
    await expect(app.screen.getByText(shown[0]).first()).toBeVisible()
    await app.lookAway(() => change(app, path, from, to))
    await expect(app.screen.getByText(shown[1]).first()).toBeVisible()
  })

test('a member pays no more points for a gift card than they have agreed to', async ({ app }) => {
  const { page, screen } = app
  const isShown = () => expect(screen.getByText('1500积分').first()).toBeVisible()
  await app.openAs(member, '/pagesLz/giftCard/index')
  await press(app, '驿站咖啡畅饮提货券')
  await press(app, '去兑换')
  await expect.poll(app.route).toBe('pagesLz/giftCard/mallPay')
  await expect(screen).toContainText(/驿站咖啡畅饮提货券.*积分\s*1200积分.*当前可用积分\s*2680.*合计\s*1200积分/s)
  await press(app, '立即兑换')
  await expect(page.getByText('1200积分').last()).toBeVisible()
  // The price rises while the question about 1200 points is open. Confirming it now must not buy
  // the card for 1500.
  await app.lookAway(() => change(app, 'findBuyableGiftCardList', /"pointsPrice":"?1200"?/, '"pointsPrice":1500'))
  await app.answers()
  await page.getByRole('button', { name: '确认兑换' }).click()
  await expect(page.getByText('价格已更新，请确认后兑换')).toBeVisible()
  expect(await app.sandbox.requests('buyGiftCardByIntegral')).toEqual([])
  await isShown()
  // The raised price has to survive a reload of the payment page, and the purchase goes out only
  // after the member has confirmed anew.
  await page.reload()
  await isShown()
  await press(app, '立即兑换')
  await page.getByRole('button', { name: '确认兑换' }).click()
  await expect.poll(() => app.sandbox.requests('buyGiftCardByIntegral')).toHaveLength(1)
})

/** Purchases for which the app checks the price again before it takes the payment. */
const purchases = {
  'a gift card': {
    at: '/pagesLz/giftCard/index',
    async open(app: App) {
      await press(app, '驿站咖啡畅饮提货券')
      await press(app, '去兑换')
      await expect.poll(app.route).toBe('pagesLz/giftCard/mallPay')
    },
    async pay(app: App) {
      await press(app, '立即兑换')
      await app.page.getByRole('button', { name: '确认兑换' }).click()
    },
    price: ['findBuyableGiftCardList', /"pointsPrice":"?1200"?/, '"pointsPrice":1500', /^1500积分$/],
    path: 'buyGiftCardByIntegral',
  },
  'a gift card for points and yuan': {
    at: '/pagesLz/giftCard/index',
    async open(app: App) {
      await press(app, '吐鲁番无核白葡萄提货券')
      await press(app, '去支付')
      await expect.poll(app.route).toBe('pagesLz/giftCard/mallPay')
    },
    async pay(app: App) {
      await press(app, '立即支付')
      await app.page.getByRole('button', { name: '确认支付' }).click()
      // The app asks whether to open WeChat only once the price is agreed.
      const goOn = app.page.getByRole('button', { name: '确定', exact: true })
      // The click isn't awaited because the question doesn't appear when the price is refused or
      // can't be loaded. Such a click gives up after 8 seconds, and its error is swallowed so that
      // it doesn't fail the test.
      void goOn.click({ timeout: 8000 }).catch(() => {})
    },
    price: ['findBuyableGiftCardList', /"mixPointsPrice":"?500"?/, '"mixPointsPrice":1900', /^1900积分/],
    path: 'link/scheme',
  },
  'a gift for points': {
    at: '/pagesMember/pointsmall/detail?id=605',
    // Wait until the page shows the old price.
    open: (app: App) => expect(app.screen.getByRole('button', { name: '立即兑换' })).toBeVisible(),
    pay: (app: App) => press(app, '立即兑换'),
    price: ['getGiftDetail', /"integral":"?\d+"?/, '"integral":432', '432'],
    path: 'userGetGiftGoupon',
  },
  'a coupon package': {
    at: '/pagesMember/payCoupon/CardHolderDetail?id=3',
    open: (app: App) => press(app, '立即抢购'),
    pay: (app: App) => press(app, /^确定$/),
    price: ['getCouponBagDetail', /"money":"?9.9"?/, '"money":19.9', /^￥19.9元$/],
    path: 'userCardPayCouponBag',
  },
  'a coupon package for points and yuan': {
    at: '/pagesMember/payCoupon/CardHolderDetail?id=3',
    async open(app: App) {
      await press(app, '立即抢购')
      // The name holds both yuan and points, which sets this choice apart from those with one of
      // them alone. The part in yuan needs a way to pay as well.
      await app.screen.getByRole('radio', { name: /元.+分$/ }).click()
      await app.screen.getByRole('radio', { name: '微信支付' }).click()
    },
    pay: (app: App) => press(app, /^确定$/),
    price: ['getCouponBagDetail', /"integral":"?200"?/, '"integral":700', /700积分$/],
    path: 'clickCouponBag',
  },
  'a super membership': {
    at: '/pagesMember/paidment/index',
    open: (app: App) => press(app, '立即支付'),
    pay: (app: App) => press(app, /^确定$/),
    price: ['getMemberPaidMemberSave', /"price":[^,}]+/g, '"price":41', '41.00'],
    path: '/balancePay',
  },
} as const

for (const [what, { at, open, pay, price, path }] of Object.entries(purchases))
  test(`a member isn’t charged a raised price before seeing it: ${what}`, async ({ app }) => {
    const [source, from, to, shown] = price
    await app.openAs(member, at)
    await open(app)
    // Answers still under way have to arrive before the change, or the page could load the new
    // price by itself and the check at payment wouldn't be tested.
    await app.answers()
    // The member doesn't leave the app here, so it gets no cue to load the price again before the
    // payment.
    await change(app, source, from, to)
    await pay(app)
    await expect(app.page.getByText('价格已更新，请重新确认')).toBeVisible()
    await expect(app.screen.getByText(shown).first()).toBeVisible()
    expect(await app.sandbox.requests(path)).toEqual([])
    // Nothing is paid either while the price can't be loaded.
    await app.sandbox.rule({ path: source, drop: true })
    // The member has seen the new price by now, but the app must still refuse to pay when it can't
    // check it. Once the rule is lifted, the same press sends exactly one payment.
    await pay(app)
    await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
    expect(await app.sandbox.requests(path)).toEqual([])
    await app.sandbox.rule({ path: source })
    await pay(app)
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
  })

test('the chosen way to pay for a coupon package stays chosen when its price changes', async ({ app }) => {
  await app.openAs(member, '/pagesMember/payCoupon/CardHolder')
  await app.screen
    .getByRole('article')
    .filter({ hasText: '加油省心券包' })
    .getByRole('button', { name: '立即抢购' })
    .click()
  await app.screen.getByRole('radio', { name: '500积分' }).click()
  await app.lookAway(() => change(app, 'getCouponBagDetail', /"integral":"?500"?/, '"integral":650'))
  // The choice now goes by another name, 650积分 in place of 500积分, so it can't be kept by its
  // label.
  await expect(app.screen.getByRole('radio', { name: '650积分' }).first()).toBeChecked()
  await press(app, /^确定$/)
  await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  const [sent] = await app.sandbox.requests('/userCardPayCouponBag')
  // The ticked choice on the screen doesn't prove what was charged, so the request that was sent
  // is checked too.
  expect(sent!.data.priceType).toBe(2)
})

test('a membership order that wasn’t paid keeps its price when the membership becomes dearer', async ({ app }) => {
  await app.openAs(member, '/pagesLz/member/index?type=0')
  await app.screen.getByRole('radio', { name: '年卡' }).click()
  await press(app, '充值 168/年')
  await expect.poll(app.route).toBe('pagesLz/order/confirm')
  await change(app, 'getPaidDetail', /"nowPrice":168/, '"nowPrice":188')
  await app.page.goBack()
  await app.screen.getByRole('radio', { name: '年卡' }).click()
  // The button proves that the page knows the new price of 188. The 168 on the next page must
  // therefore come from the order that was left unpaid.
  await press(app, '充值 188/年')
  await expect.poll(app.route).toBe('pagesLz/order/confirm')
  await expect(app.screen.getByText('￥168').first()).toBeVisible()
  await expect(app.screen.getByText('￥188')).toBeHidden()
})

test('the super membership that a member has chosen stays chosen when its price changes', async ({ app }) => {
  await app.openAs(member, '/pagesMember/paidment/index')
  // The locator is evaluated anew at each use, so it follows the choice from the monthly card to
  // the yearly one.
  const chosen = app.screen.getByRole('radio', { checked: true })
  await expect(chosen).toHaveText(/新人首选.*超级会员月卡.*￥19.90.*￥29.90/s)
  await expect(app.screen.getByRole('listitem')).toHaveText([
    '赠送积分立即获赠500积分',
    '赠送余额每月赠送10元余额',
    '赠送优惠劵每月赠送加油满减券X2',
    '赠送礼品立即获赠途憩保温杯X1',
  ])
  // The saving is the difference between the two prices of the monthly card: 29.90 − 19.90 = 10.
  await expect(app.screen).toContainText(/权益说明.*会员自支付成功之日起生效.*购买后不支持退款.*￥19.90.*已优惠￥10/s)
  await app.screen.getByRole('radio', { name: /超级会员年卡/ }).click()
  // The pattern has a single group, so $1177 means group 1 followed by 177, not group 11 or 117.
  // The lazy part stops at the first price after the yearly card's name, which leaves the other
  // cards alone.
  await app.lookAway(() => change(app, 'getMemberPaidMemberSave', /("name":"超级会员年卡".*?"price":)[^,}]+/, '$1177'))
  await expect(chosen).toContainText('177')
  await expect(chosen).toContainText('超级会员年卡')
  await press(app, '立即支付')
  // Of two routes for one path, the later one runs first and answers alone. It starts from the
  // sandbox's own price, not from 177, and now the change comes while the payment dialog is open.
  await app.lookAway(() => change(app, 'getMemberPaidMemberSave', /("name":"超级会员年卡".*?"price":)[^,}]+/, '$1188'))
  await expect(app.screen.getByRole('dialog')).toContainText('188')
})
