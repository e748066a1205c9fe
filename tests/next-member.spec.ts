/*
 * Checks what happens when a session ends or changes hands on one phone: where the login leads,
 * which pages the back key can reach, and whether data or late answers of the former member affect
 * the next one. The usual course is to open a page as one member, end the session or hold a
 * request back, log in as another, and then release the answer. A test that expects something not
 * to happen first waits with app.answers or a short pause, since the check would otherwise pass
 * too early. Requests recorded by the sandbox show what was really sent.
 */
import { goodsNamed } from '../sandbox/mall/stock'
import { type App, colleague, expect, member, test } from './app'

/**
 * Written without a leading slash, as app.route gives it; links put one in front.
 */
const account = 'pagesExtras/login/account'
const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name }).first().click()

/**
 * Stops at the tap on the button without waiting for the result, because callers expect different
 * pages or hold the answer back on purpose.
 */
async function logIn(app: App, phone: string) {
  await app.screen.getByPlaceholder('请输入手机号').fill(phone)
  await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await press(app, /^登录$/)
}

/** What must not be sent for the next member: the first one's phone number, id and cards, and who has invited them. */
const former = /\b(13800000001|5201|80201|30101|YQ80002)\b/

const { products } = goodsNamed('折叠露营椅')

/**
 * Builds the address in a printed code. The path has a question mark and ampersands of its own,
 * and Base64url hides them from the outer query.
 */
const printed = (path: string) =>
  `/pages/transition/index?q=https://code.example/${Buffer.from(path).toString('base64url')}`

for (const [who, phone, route] of [
  ['the same member then gets to the menu', member, 'pagesShop/menu/index'],
  ['a different member then starts at home', colleague, 'pages/home/index'],
] as const)
  test(`when the code on a restaurant table leads to the login, ${who}`, async ({ app }) => {
    await app.openAs(member, '/pages/mine/index')
    await expect(app.screen.getByText('林间小路')).toBeVisible()
    // Leaves the app before the session ends, so that the scanned code starts it afresh, as a
    // camera would.
    await app.page.goto('about:blank')
    await app.sandbox.do('expireSession')
    await app.open(printed('/pagesShop/menu/index?id=2421&storeTableId=12'))
    await expect.poll(app.route).toBe(account)
    await logIn(app, phone)
    await expect.poll(app.route).not.toBe(account)
    // Leaving the login isn't enough: another redirect could still follow, so the route is checked
    // once the answers are in.
    await app.answers()
    expect(await app.route()).toBe(route)
  })

// A row holds the page, the button, the request or script that is held back, and whether the
// sessions end before the tap.
for (const [where, name, slow, isOver] of [
  ['pagesLz/interaction/index', '立即登录领券', 'getMemberInfo', true],
  ['pagesExtras/station/detail?id=3', '前往支付', 'getMemberInfo', false],
  ['pagesExtras/station/detail?id=24', '扫码充电', /ScannerView.*\.js$/, false],
  ['pagesMall/view/topic/index?id=all', /^把.+加入购物车$/, 'getMemberInfo', true],
] as const)
  test(`a member who taps "${name}" and goes to another page stays there when the answer comes`, async ({ app }) => {
    const answer = await app.hold(slow)
    await app.openAs(member, `/${where}`)
    await expect(app.screen.getByRole('button', { name }).first()).toBeVisible()
    // Ended only after the button is visible, so the page loads as a member's and it is the tap
    // that meets the ended session.
    if (isOver) await app.sandbox.do('expireSession')
    if (isOver) await app.sandbox.do('endMallSessions')
    await press(app, name)
    // Moves on inside the app while the answer is pending; the late answer may neither change the
    // page nor open a dialog over it.
    await app.page.evaluate(() => (location.hash = '/pagesLz/setting/about'))
    await expect.poll(app.route).toBe('pagesLz/setting/about')
    answer()
    await app.answers()
    expect(await app.route()).toBe('pagesLz/setting/about')
    await expect(app.page.getByRole('dialog')).toHaveCount(0)
  })

test('a visitor who wants to buy a shared product comes back to that product after the login', async ({ app }) => {
  const product = 'pagesMall/view/product/detail'
  // Opened without a login, so the purchase has to pass through the login page and remember the
  // product.
  await app.open(`/${product}?productId=${products[0]!.id}`)
  await app.screen.locator('footer').last().getByText('立即购买').click()
  await expect.poll(app.route).toBe(account)
  await logIn(app, colleague)
  await expect.poll(app.route).toBe(product)
  // The browser is still rebuilding its history, and a back key would end the app now.
  await app.answers()
  await app.page.goBack()
  // The step back from the product leads home, so the login page isn't left in the history.
  await expect.poll(app.route).toBe('pages/home/index')
})

// A row holds a start page, the buttons to press from there, the page that they must reach, and a
// last step that lets the app notice the ended session.
for (const [name, start, toPage, page, further] of [
  [
    'after the form for a recharge',
    '/pagesPayment/recharge/index',
    ['充值'],
    'pagesPayment/recharge/handle',
    (app: App) => app.screen.getByLabel('充值金额', { exact: true }).first().fill('200'),
  ],
  [
    'after a look at the balance',
    '/pagesPayment/recharge/index',
    ['余额明细'],
    'pagesPayment/recharge/record',
    (app: App) => app.lookAway(),
  ],
  [
    'after a food checkout',
    '/pagesShop/menu/index?id=2421',
    ['增加每位餐具茶水', '去结算'],
    'pagesShop/menu/pay',
    (app: App) => press(app, '立即支付'),
  ],
  [
    'after a mall checkout',
    `/pagesMall/view/order/confirmOrder?ifcart=2&productId=${products[0]!.id}&numbers=1`,
    [],
    'pagesMall/view/order/confirmOrder',
    async (app: App) => {
      // The mall has sessions of its own, so ending the member's session alone wouldn't stop this
      // checkout.
      await app.sandbox.do('endMallSessions')
      await press(app, '提交订单')
    },
  ],
  [
    'after the form for an invoice',
    '/pagesInvoice/index',
    ['下一步'],
    'pagesInvoice/addinvoice',
    (app: App) => app.lookAway(),
  ],
  [
    'after an invitation',
    '/pagesMember/distribution/activity?id=311&invitationCode=YQ80002',
    [],
    'pagesMember/distribution/activity',
    (app: App) => app.lookAway(),
  ],
] as const)
  test(`the next member starts at home, and no data of the former one is sent: ${name}`, async ({ app }) => {
    // Set before the app loads, so that its dates and timers start from this fixed noon.
    await app.page.clock.install({ time: '2026-03-05T12:00:00+08:00' })
    await app.openAs(member, start)
    // The form for an invoice needs at least one chosen record before the next step is possible.
    if (start === '/pagesInvoice/index') await app.screen.getByRole('checkbox').first().click()
    for (const tap of toPage) await press(app, tap)
    await expect.poll(app.route).toBe(page)
    await app.answers()
    await app.sandbox.do('expireSession')
    await further(app)
    await expect.poll(app.route).toBe(account)
    await logIn(app, colleague)
    await expect.poll(app.route).toBe('pages/home/index')
    // Opening the member's page makes the app send more requests, which gives leftover data of the
    // former member a chance to show up.
    await app.page.getByRole('button', { name: '我的' }).click()
    await expect(app.screen.getByText('天山来客')).toBeVisible()
    await app.answers()
    const asked = await app.sandbox.requests('')
    // Keeps the requests from the login onward, as earlier ones may rightly carry the former
    // member's data. If no login were found, findIndex would give -1 and slice(-1) would keep just
    // the last request, which the next check rejects.
    const since = asked.slice(asked.findIndex(({ path }) => path.endsWith('userOneClickLogin')))
    // An empty or very short list would pass the search below without proving anything.
    expect(since.length).toBeGreaterThan(5)
    // The whole request is searched as text, so a match counts wherever it stands. The word
    // boundaries keep 5201 from matching inside a longer number such as 152013.
    expect(since.filter(request => former.test(JSON.stringify(request)))).toEqual([])
  })

test('the next member on a phone can’t go back or forward to the pages of the former one', async ({ app }) => {
  await app.openAs(member, '/pagesPayment/recharge/index')
  await press(app, '余额明细')
  await expect.poll(app.route).toBe('pagesPayment/recharge/record')
  // A reload empties the app's memory but keeps the browser's history, so the app can't rely on
  // remembering which entries were the former member's.
  await app.page.reload()
  await expect.poll(app.route).toBe('pagesPayment/recharge/record')
  await app.answers()
  await app.sandbox.do('expireSession')
  // Coming back to the app makes it send a request, and that is how it learns that the session is
  // over.
  await app.lookAway()
  await expect.poll(app.route).toBe(account)
  await logIn(app, colleague)
  await expect.poll(app.route).toBe('pages/home/index')
  await app.answers()
  await app.page.goForward()
  // A step forward that does lead somewhere needs a moment to show, so the route is read after a
  // pause.
  await app.aSecondLater()
  expect(await app.route()).toBe('pages/home/index')
  await app.page.goBack()
  // One step back leaves the app altogether: nothing of the former member lies between home and
  // the blank page that the tab began with.
  await expect(app.page).toHaveURL('about:blank')
})

test('after a logout, the back key doesn’t lead back to the former member’s pages', async ({ app }) => {
  await app.openAs(colleague, '/pagesExtras/login/privacyCollectinfo')
  await press(app, /^基本信息/)
  await expect(app.screen.getByRole('button', { name: '查看证件图片' })).toHaveCount(3)
  await press(app, '查看证件图片')
  await app.page.getByRole('dialog', { name: '图片预览' }).getByRole('img').first().tap()
  await expect(app.screen).toHaveText(/信息内容138\*{4}0002.*身份认证/s)
  await press(app, '个人信息')
  await press(app, '退出登录')
  await expect.poll(app.route).toBe(account)
  await app.page.goBack()
  await expect.poll(app.route).toBe(account)
  // Hidden elements count as well, so a former page that is merely kept out of sight would fail
  // here.
  await expect(app.page.getByRole('button', { name: '查看证件图片', includeHidden: true })).toHaveCount(0)
})

test('a product page no longer shows a member’s address once their session has ended at the checkout', async ({
  app,
}) => {
  const product = 'pagesMall/view/product/detail'
  await app.openAs(member, `/${product}?productId=${products[0]!.id}`)
  const destination = app.screen.getByRole('button', { name: /送至/ })
  await expect(destination).toContainText('人民路')
  const body = app.screen.locator('.page__body')
  // Leaves a mark on the page: if it were kept and shown again, it would still be scrolled down by
  // 400.
  await body.evaluate(page => page.scrollTo(0, 400))
  await app.answers()
  await app.screen.locator('footer').last().getByText('立即购买').click()
  // The button in the footer only opens a dialog; the one inside it leads to the checkout.
  await app.screen.getByRole('dialog').getByText('立即购买').click()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  await app.answers()
  await app.sandbox.do('expireSession')
  await app.sandbox.do('endMallSessions')
  await press(app, '提交订单')
  await expect.poll(app.route).toBe(account)
  await app.page.goBack()
  await expect.poll(app.route).toBe(product)
  // The product page may come back, but with the prompt to choose an address in place of the
  // former member's.
  await expect(destination).toContainText('请选择地址')
  await app.answers()
  await app.lookAway()
  // Back at the top, where the former member had scrolled to 400, and still so after a switch to
  // another app.
  await expect(body).toHaveJSProperty('scrollTop', 0)
})

/** Logs in while a request of the former member is still waiting for its answer. */
async function takeOver(app: App, phone: string) {
  // Changing the hash keeps the app running, so the former member's request stays open; loading
  // the address anew would cancel it.
  await app.page.evaluate(route => (location.hash = `/${route}`), account)
  await expect.poll(app.route).toBe(account)
  await logIn(app, phone)
  await expect.poll(app.route).toBe('pages/home/index')
}

/** Lets the late answer come, and checks that the second member stays logged in. */
async function staysAfter(app: App, answer: () => void) {
  answer()
  await app.answers()
  await app.page.getByRole('button', { name: '我的' }).click()
  // The name is the colleague's, so this fits only tests in which the colleague is the one who
  // stays logged in.
  await expect(app.screen.getByText('天山来客')).toBeVisible()
}

/**
 * Waits until the request has been sent. Without this the test could move on before there was any
 * late answer to speak of.
 */
const isAsked = (app: App, path: string) => expect.poll(() => app.sandbox.requests(path)).not.toEqual([])

test('a member stays logged in although another member’s earlier login is answered late', async ({ app }) => {
  await app.open(`/${account}`)
  // Only the first login is held; the second member's login uses the same request and has to get
  // through.
  const answer = await app.hold('userOneClickLogin', 1)
  await logIn(app, member)
  await isAsked(app, 'userOneClickLogin')
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/home/index')
  await takeOver(app, colleague)
  await staysAfter(app, answer)
})

test('a member stays logged in although another member’s registration in WeChat is answered late', async ({ app }) => {
  await app.open('/pagesExtras/loginwechat/index?key=k1&redirectPath=/pages/mine/index')
  const answer = await app.hold('initUserPhoneNumberByPhone')
  // This form words its fields and button differently, so logIn can't fill it in.
  await app.screen.getByPlaceholder('请输入手机号').fill(member)
  await app.screen.getByPlaceholder('请输入短信验证码').fill('123456')
  await press(app, '登录注册')
  await isAsked(app, 'initUserPhoneNumberByPhone')
  await takeOver(app, colleague)
  await staysAfter(app, answer)
})

test('a member who leaves the login page before the answer comes stays logged in as before', async ({ app }) => {
  await app.openAs(colleague, '/pages/mine/index')
  await app.page.evaluate(hash => (location.hash = hash), `#/${account}`)
  const answer = await app.hold('userOneClickLogin', 1)
  await logIn(app, member)
  await isAsked(app, 'userOneClickLogin')
  // Leaves the login before the answer, so the colleague's session has to survive although the
  // server goes on to accept the other member.
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/mine/index')
  answer()
  await app.answers()
  await expect(app.screen.getByText('天山来客')).toBeVisible()
})

test('a late answer to a logout doesn’t log out the next member', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/index')
  // Held before the tap, so the logout is sent for the first member and answered when the second
  // is already in.
  const answer = await app.hold('loginOut')
  await press(app, '退出登录')
  await isAsked(app, 'loginOut')
  await takeOver(app, colleague)
  await staysAfter(app, answer)
})

// A row holds the form, its fields by label, the button, the request that is held back, and the
// one that must then never be sent.
for (const [what, route, fields, send, lookUp, path] of [
  [
    'a complaint',
    'pagesMember/customer/feedback',
    { 请描述您的问题: '母婴室的门锁坏了', 联系方式: member },
    '提交意见',
    'findComplaintRecordPage',
    'addComplaintRecord',
  ],
  [
    'a message to customer service',
    'pagesLz/customerservice/message',
    { 请简短描述您的问题: '我的钱包丢了' },
    '发送',
    'getUserConsultDetailsPage',
    'saveUserConsultDetails',
  ],
] as const)
  test(`${what} that is still waiting to be sent isn’t sent in the name of the next member`, async ({ app }) => {
    await app.openAs(member, `/${route}`)
    for (const [label, text] of Object.entries(fields)) await app.screen.getByLabel(label).first().fill(text)
    // Lets the page finish loading first, so that the hold below catches the request made by the
    // tap and not one from the start.
    await app.answers()
    const answer = await app.hold(lookUp)
    await press(app, send)
    await takeOver(app, colleague)
    answer()
    await app.answers()
    // With the lookup answered only after the change of member, sending now would put the text
    // under the wrong name, so nothing may be recorded.
    expect(await app.sandbox.requests(path)).toEqual([])
  })

// The inner loop pairs each action with both ways of leaving, which makes four tests. The taps run
// in order, so deleting an account includes its confirmation.
for (const [what, route, taps, path] of [
  ['an account isn’t deleted', 'pagesMember/info/index', ['注销账号', '确认注销'], 'memberLogout'],
  ['a computer isn’t logged in', 'pagesExtras/loginweb/index?codeid=c1', ['允许登录'], 'user/userLogin'],
] as const)
  for (const [how, leave] of [
    ['goes back', (app: App) => app.page.goBack()],
    ['reloads the app', (app: App) => app.page.reload()],
  ] as const)
    test(`${what} if the member ${how} before the request is sent`, async ({ app }) => {
      // Triples the time limit of the test.
      test.slow()
      await app.openAs(member, '/pages/mine/index')
      await app.answers()
      await app.page.evaluate(hash => (location.hash = `/${hash}`), route)
      await expect(app.screen.getByRole('button', { name: taps[0] })).toBeVisible()
      // Held once the page is up, so it is the request that the action makes before its own that
      // waits.
      const answer = await app.hold('getMemberInfo')
      const asked = app.page.waitForRequest(/getMemberInfo/)
      for (const name of taps) await app.page.getByRole('button', { name, exact: true }).click()
      // Makes sure that the taps have got as far as the held request; leaving earlier would test
      // nothing.
      await asked
      await leave(app)
      answer()
      await app.answers()
      // The answer arrives after the member has left, so the action that waited for it must have
      // been given up.
      expect(await app.sandbox.requests(path)).toEqual([])
    })
