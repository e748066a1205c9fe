/*
 * Drives login, registration, password reset, logout and expired sessions through the app's user
 * interface and checks where the user ends up. A test opens a page with `app.open`, or with
 * `app.openAs` for a member who is logged in already, and then types and taps through the short
 * helpers below. `app.sandbox` makes chosen requests fail, get dropped or arrive late, and ends
 * sessions on demand. Results are read from the route, from visible texts, from local storage or
 * from the recorded requests. A sandbox rule has to stand before the tap whose request it is meant
 * for.
 */
import { App, colleague, expect, member, test } from './app'

const account = '/pagesExtras/login/account'
/**
 * The last four digits come back in the nickname 途友0009, by which the tests recognise the new
 * member.
 */
const newcomer = '13900000009'

/**
 * The keys are placeholders, and the fields are filled in the order in which the object lists
 * them. Filling replaces what a field holds, so a test can call this again to correct an entry.
 */
async function fill(app: App, fields: Record<string, string>) {
  for (const [placeholder, text] of Object.entries(fields)) await app.screen.getByPlaceholder(placeholder).fill(text)
}
/**
 * The exact match matters: without it, 同意 would also find 不同意并退出, and 登录 would also find 登录/注册.
 */
const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()

/**
 * The login page has to be open already. Its password form is behind a tab, so the tab is tapped
 * before the fields are filled. Nothing here waits for the outcome: the caller has to check a
 * route or a message next.
 */
async function logIn(app: App, phone: string, password: string) {
  await app.screen.getByRole('tab', { name: '账号登录' }).click()
  await fill(app, { 请输入手机号: phone, '请输入6-16位密码': password })
  await press(app, '登录')
}

/**
 * Waits for the route first, since opening the next page while the login is still navigating could
 * cut it short. The home route doesn't tell who is logged in, so the nickname is looked up on
 * another page.
 */
async function expectAtHomeAs(app: App, nickname: string) {
  await expect.poll(app.route).toBe('pages/home/index')
  await app.open('/pages/mine/index')
  await expect(app.screen.getByText(nickname)).toBeVisible()
}

test('a visitor has to accept the terms before the app opens the page of a link', async ({ app }) => {
  // Written without the leading slash, as `app.route` reports it; the slash is added for opening.
  const news = 'pagesLz/info/index'
  await app.open(`/${news}`, { consent: false })
  // Declining must not let the visitor past the prompt: the next taps still need its link and its
  // button 同意.
  await press(app, '不同意并退出')
  await press(app, '《隐私政策》')
  await expect(app.screen.frameLocator('iframe').getByRole('heading').first()).toBeVisible()
  await app.page.goBack()
  await press(app, '同意')
  await expect.poll(app.route).toBe(news)
  // Nobody taps 同意 after this reload, so the page can come up again only if the consent was kept.
  await app.page.reload()
  await expect.poll(app.route).toBe(news)
})

test('a visitor who accepts the terms with a double tap gets to home, and to no other tab', async ({ app }) => {
  await app.open('', { consent: false })
  // The second tap lands on the same spot, where the prompt may have given way to a tab of the
  // page beneath.
  await app.screen.getByRole('button', { name: '同意', exact: true }).dblclick()
  await expect(app.screen.getByText('行悦商城', { exact: true })).toBeVisible()
  // A stray tap could take effect a moment later, and a poll would pass at once on the home route.
  // So the test waits and then reads the route a single time.
  await app.page.waitForTimeout(500)
  expect(await app.route()).toBe('pages/home/index')
})

test('a member who logs in with an SMS code is still logged in at the next start', async ({ app }) => {
  // Requests to this path are dropped for the whole test, and the login has to succeed regardless.
  await app.sandbox.rule({ path: '/tuqi/login', drop: true })
  await app.open(account)
  // Seven digits are too few for a mobile number of eleven, so the tap has to bring up the
  // complaint.
  await fill(app, { 请输入手机号: '1380000' })
  await press(app, '获取验证码')
  await expect(app.page.getByText('请输入正确的手机号码')).toBeVisible()
  await fill(app, { 请输入手机号: member })
  await press(app, '获取验证码')
  await expect(app.page.getByText('验证码已发送')).toBeVisible()
  await fill(app, { 请输入6位验证码: '123456' })
  await press(app, '登录')
  await expectAtHomeAs(app, '林间小路')
  // `expectAtHomeAs` has left the page with the nickname open, so a reload is enough to see
  // whether the login was kept.
  await app.page.reload()
  await expect(app.screen.getByText('林间小路')).toBeVisible()
})

test('a refused login says why and keeps what was typed', async ({ app }) => {
  await app.open(account)
  await logIn(app, member, 'wrong password')
  await expect(app.page.getByText('账号或密码错误')).toBeVisible()
  await app.page.getByRole('button', { name: '确认' }).click()
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('账号登录')
  const password = app.screen.getByPlaceholder('请输入6-16位密码')
  await expect(password).toHaveValue('wrong password')
  // The `type` of the input decides whether the browser masks the text, so the attribute shows
  // whether 显示密码 works.
  await expect(password).toHaveAttribute('type', 'password')
  await press(app, '显示密码')
  await expect(password).toHaveAttribute('type', 'text')

  // Set only now, so that the attempt above gets a proper refusal with its reason. A dropped
  // request brings no reason, and the app has to fall back on a general text.
  await app.sandbox.rule({ path: '/do/login/userPhoneLogin', drop: true })
  await press(app, '登录')
  await expect(app.page.getByText('登录失败，请稍后重试')).toBeVisible()
})

test('a member stays logged in when somebody else’s login on the same phone fails', async ({ app }) => {
  // The rule is for the request for the member's data, not for the login request, so an attempt
  // can fail after the password has been accepted.
  const refused = { path: '/do/user/getMemberInfo', fail: { code: 500, msg: '系统繁忙' } }
  // With nothing stored, the empty object takes the place of the entry, and the result is
  // undefined instead of an exception.
  const token = () => app.page.evaluate(() => JSON.parse(localStorage.getItem('tuqiData') ?? '{}').vuex_token)
  const tellsWhy = async () => {
    await expect(app.page.getByText('系统繁忙')).toBeVisible()
    await app.page.getByRole('button', { name: '确认' }).click()
    expect(await app.route()).toBe('pagesExtras/login/account')
  }

  // Just one lookup fails. The login reports the error and stays on its page, yet a token is
  // stored, with which the next page can show the member.
  await app.sandbox.rule({ ...refused, times: 1 })
  await app.open(account)
  await logIn(app, member, 'demo1234')
  await tellsWhy()
  const kept = await token()
  expect(kept).toBeTruthy()
  await app.open('/pages/mine/index')
  await expect(app.screen.getByText('林间小路')).toBeVisible()
  // Leaves a trace of the first member on the phone. If the colleague's failed login cleared the
  // member's data, 哈密 would be missing from the search page at the end.
  await app.page.evaluate(() => localStorage.setItem('searchHistoryList', '["哈密"]'))

  await app.open(account)
  // Without `times`, the rule holds for the rest of the test, so no later lookup can repair the
  // colleague's login.
  await app.sandbox.rule(refused)
  await logIn(app, colleague, 'demo1234')
  await tellsWhy()
  // Comparing with the earlier token is stricter than asking for some token: one that was issued
  // to the colleague would fail here.
  expect(await token()).toBe(kept)
  await app.open('/pagesExtras/map/search')
  await expect(app.screen.getByText('哈密')).toBeVisible()
})

test('a visitor doesn’t get a second SMS code sooner by leaving or reloading the page', async ({ app }) => {
  await app.open(account)
  await fill(app, { 请输入手机号: member })
  await press(app, '获取验证码')
  await expect(app.page.getByText('验证码已发送')).toBeVisible()
  await app.page.clock.fastForward(20_000)
  // Runs inside the page, where `Date.now()` follows the forwarded clock. The stored time has to
  // stay that of the first code, so at least 20,000 ms must lie in between.
  const sinceKept = () => Date.now() - Number(localStorage.getItem('getUserPhoneLoginCode'))
  expect(await app.page.evaluate(sinceKept)).toBeGreaterThanOrEqual(20_000)

  await app.screen.getByRole('tab', { name: '账号登录' }).click()
  await press(app, '忘记密码?')
  await expect(app.screen.getByRole('heading', { name: '忘记密码' })).toBeVisible()
  // The wait is 60 seconds in all: 20 have passed, so 40 are left, and the pattern allows ten more
  // for the test's own steps. A countdown that had started again would show 60 or 59 and fail. The
  // page for a forgotten password has to share the wait with the login page.
  await expect(app.screen.getByText(/重新获取（(40|3\d)s）/)).toBeVisible()
  await app.open(account)
  await app.page.reload()
  await expect(app.screen.getByText(/重新获取（(40|3\d)s）/)).toBeVisible()
  // These 40 seconds complete the 60, after which the button has to work again.
  await app.page.clock.fastForward(40_000)
  await expect(app.screen.getByText('获取验证码')).toBeEnabled()
})

test('a newcomer registers, logs in, and resets a forgotten password', async ({ app }) => {
  // Fits both the registration and the reset, whose fields have the same placeholders. It fills
  // all four fields each time, so an attempt doesn't depend on what the last one left behind. The
  // repeated password differs only where a caller passes a second text.
  const setPassword = async (password: string, repeated = password) => {
    await fill(app, { 请输入手机号: newcomer, 请输入验证码: '123456', 请输入新密码: password, 请确认新密码: repeated })
    await press(app, '确认')
  }

  await app.open(account)
  await press(app, '注册账号')
  await fill(app, { 请输入手机号: newcomer })
  // One request fails, and the app has to put the given reason behind its own prefix. The next tap
  // gets through and starts the countdown.
  await app.sandbox.rule({ path: 'sendRegisterVerifyCode', fail: { msg: '短信通道繁忙' }, times: 1 })
  await press(app, '获取验证码')
  await expect(app.page.getByText('验证码获取失败：短信通道繁忙')).toBeVisible()
  await press(app, '获取验证码')
  await expect(app.screen.getByText(/重新获取（\d+s）/)).toBeDisabled()
  // Used up by the first attempt, so the last one, with the same entries, can succeed.
  await app.sandbox.rule({ path: '/do/login/userPhoneRegister', drop: true, times: 1 })
  await setPassword('twenty characters ok')
  await expect(app.page.getByText('注册异常：网络异常，请检查网络后重试')).toBeVisible()
  // Five characters, one below the minimum that the message names.
  await setPassword('short')
  await expect(app.page.getByText('密码长度不可低于6位')).toBeVisible()
  // The two texts differ only in their 19th and 20th characters. A form that cut its input at 16
  // would take them for equal and show no mismatch.
  await setPassword('twenty characters ok', 'twenty characters no')
  await expect(app.page.getByText('两次密码输入不一致！')).toBeVisible()
  await setPassword('twenty characters ok')
  await expect(app.page.getByText('注册成功！')).toBeVisible()
  // Has to be read before `logIn`, which types the number again.
  await expect(app.screen.getByPlaceholder('请输入手机号')).toHaveValue(newcomer)
  await logIn(app, newcomer, 'twenty characters ok')
  await expectAtHomeAs(app, '途友0009')

  // The reset starts while the newcomer is still logged in, and has to end on the login page,
  // where `logIn` tries the new password.
  await app.open('/pagesExtras/login/forgot')
  await setPassword('another one')
  await expect(app.page.getByText('密码重置成功！')).toBeVisible()
  await logIn(app, newcomer, 'another one')
  await expectAtHomeAs(app, '途友0009')
})

test('a newcomer who has scanned a printed code gets to its page after the login', async ({ app }) => {
  const collect = 'pagesActivities/rollLink/index'
  // The printed code carries the path of its page, with the query, as base64url, which has no
  // characters that are special in a URL. The whole address is then encoded once more, because it
  // travels as the value of `q`.
  const code = Buffer.from(`/${collect}?id=1`).toString('base64url')
  await app.open(`/pages/transition/index?q=${encodeURIComponent(`https://code.example/${code}`)}`, { consent: false })
  await press(app, '同意')
  await press(app, '注册账号')
  // The phone has closed the app while its member looked for the code.
  await app.page.reload()
  await fill(app, { 请输入手机号: newcomer, 请输入验证码: '123456', 请输入新密码: 'secret', 请确认新密码: 'secret' })
  await press(app, '确认')
  await logIn(app, newcomer, 'secret')
  // The target has to outlast the reload, the registration and the login.
  await expect.poll(app.route).toBe(collect)
  await expect(app.screen.getByRole('button', { name: '一键领取' })).toBeVisible()
  // Going back must lead to home, and not to the login that came before the page.
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/home/index')

  // The target counts for one login. If it were still remembered, this second login would lead to
  // the page of the code again.
  await app.open(account)
  await logIn(app, newcomer, 'secret')
  await expectAtHomeAs(app, '途友0009')
})

test('a visitor who has to log in for a purchase then gets back to the page that a link had opened', async ({
  app,
}) => {
  await app.open('/pagesShop/moreproducts/flashsale')
  await app.screen.getByRole('article').filter({ hasText: '矿泉水' }).getByRole('button', { name: '抢购' }).click()
  await app.screen.getByRole('button', { name: '直接购买' }).click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  await logIn(app, member, 'demo1234')
  await expect.poll(app.route).toBe('pagesShop/moreproducts/flashsale')
  await app.answers()
  // The link had opened this page first, with no home page before it, and the login must not be
  // left in the history either.
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/home/index')
})

test('a visitor who has to log in after a tap within the app then gets to home', async ({ app }) => {
  await app.open()
  await app.screen.getByText('美食合集').click()
  await app.screen.getByRole('button', { name: '一碗热汤面' }).click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  await press(app, '注册账号')
  await app.page.goBack()
  await fill(app, { 请输入手机号: newcomer })
  await press(app, '获取验证码')
  await expect(app.page.getByText('验证码已发送')).toBeVisible()
  // The phone has closed the app while its member looked for the code.
  await app.page.reload()
  // The number has to survive the restart, so that the newcomer has just the code left to type.
  await expect(app.screen.getByPlaceholder('请输入手机号')).toHaveValue(newcomer)
  // This test never registers the number: the SMS code alone makes its owner a member.
  await fill(app, { 请输入6位验证码: '123456' })
  await press(app, '登录')
  // No link had opened a page here, so the login leads home and not back to the dish.
  await expectAtHomeAs(app, '途友0009')
})

test('a login leads home if the visitor has declined to log in for a linked page, or the link’s session has expired', async ({
  app,
}) => {
  await app.open('/pagesActivities/rollLink/index?id=1')
  // Declining has to discard the linked page as a target. Otherwise the later login, which starts
  // from another page, would still lead there.
  await press(app, '不登录，直接去首页')
  await app.page.getByRole('button', { name: '我的' }).click()
  await press(app, '登录/注册')
  await logIn(app, member, 'demo1234')
  await expectAtHomeAs(app, '林间小路')

  // Closes the app first: while it runs, a late answer could store the member again.
  await app.page.goto('about:blank')
  // An init script runs before the page's own scripts, so the app starts without the stored
  // member. It also runs in frames, and the comparison with `top` keeps a frame that loads later
  // from removing the data again.
  await app.page.addInitScript(() => self === top && localStorage.removeItem('tuqiData'))
  // The token in the link is refused, so the app asks for a login, and the order page must not
  // become its target.
  await app.open('/pagesLz/order/confirm?orderno=1&appToken=expired')
  await logIn(app, member, 'demo1234')
  await expectAtHomeAs(app, '林间小路')
})

for (const [who, phone] of [
  ['the same member', member],
  ['the next member', colleague],
] as const)
  test(`after a logout, ${who} starts at home, and not on the page that a link had opened`, async ({ app }) => {
    await app.openAs(member, '/pagesMember/info/index')
    // The logout itself has to lead to the login page, since `logIn` follows without opening it.
    await press(app, '退出登录')
    await logIn(app, phone, 'demo1234')
    await expect(app.screen.getByText('行悦商城', { exact: true })).toBeVisible()
  })

test('a login or logout in one tab of the browser also counts in the other tabs', async ({ app }) => {
  await app.openAs(member, '/pages/mine/index')
  await expect(app.screen.getByText('林间小路')).toBeVisible()
  // A page of the same browser context shares local storage with the first one, as a second tab
  // does. It gets the same sandbox too, so both tabs talk to the same back end.
  const other = new App(await app.page.context().newPage(), app.sandbox)
  await other.open('/pagesMember/info/index')
  await press(other, '退出登录')
  // Nobody touches or reloads the first tab, so it has to notice the logout, and then the new
  // member, by itself.
  await expect(app.screen.getByText('登录/注册')).toBeVisible()
  await logIn(other, colleague, 'demo1234')
  await expect(app.screen.getByText('天山来客')).toBeVisible()
})

test('a registration that succeeds late doesn’t close the page to which the newcomer has gone back', async ({
  app,
}) => {
  // Holds the answer back for half a second, which leaves time to go back before the registration
  // succeeds.
  await app.sandbox.rule({ path: '/do/login/userPhoneRegister', delay: 500 })
  await app.open(account)
  await press(app, '注册账号')
  await fill(app, { 请输入手机号: newcomer, 请输入验证码: '123456', 请输入新密码: 'secret', 请确认新密码: 'secret' })
  await press(app, '确认')
  await app.page.goBack()
  await expect(app.page.getByText('注册成功！')).toBeVisible()
  // One page is left after going back. If the late success closed a page too, it would hit this
  // one.
  await expect(app.page.locator('section.page')).toHaveCount(1)
})

test('a member whose session has expired has to log in before the next page for members', async ({ app }) => {
  await app.openAs(member, '/pages/mine/index')
  await expect(app.screen.getByText('林间小路')).toBeVisible()
  // The screen still shows the member at this point, so the app has to find out about the expired
  // session at the next step.
  await app.sandbox.do('expireSession')
  await app.screen.getByRole('button', { name: '等级权益' }).click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  await logIn(app, member, 'demo1234')
  await expect(app.screen.getByText('行悦商城', { exact: true })).toBeVisible()

  await app.sandbox.do('expireSession')
  // The same once more, with a page that is opened by its address and not by a tap.
  await app.open('/pagesExtras/login/drivertag')
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('a member whose session has expired gets from the mall’s pages to the login', async ({ app }) => {
  const orderSn = await app.sandbox.do<string>('receivedOrder')
  // Answers come in first, because a request still under way could meet the ended session and
  // bring up the login too early. The mall has sessions of its own, so both kinds have to end.
  const sleep = async () => {
    await app.answers()
    await app.sandbox.do('expireSession')
    await app.sandbox.do('endMallSessions')
  }
  await app.openAs(member, '/pagesMall/view/cart/cart')
  await expect(app.screen.getByText('折叠露营椅')).toBeVisible()
  await sleep()
  await press(app, '结算(2)')

  // A round begins on the login that the step before it has caused: first the tap in the cart,
  // later the page opened at the end of the previous round. That is why the poll after the loop is
  // needed for the last page of the list.
  for (const page of [
    'pagesLz/order/index?orderType=3',
    `pagesMall/view/order/detail?orderSn=${orderSn}`,
    'pagesMall/view/refund/returnAndRefundList',
    'pagesMall/view/address/list',
    'pagesMall/view/chat/list',
    'pagesMall/view/chat/detail?vid=1',
  ]) {
    await expect.poll(app.route).toBe('pagesExtras/login/account')
    await logIn(app, member, 'demo1234')
    // Where the login leads differs from page to page, so it is enough that it has been left. The
    // sessions must not end before that.
    await expect.poll(app.route).not.toBe('pagesExtras/login/account')
    await sleep()
    await app.open(`/${page}`)
  }
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('a member can say what kind of driver they are although the choices fail to load at first', async ({ app }) => {
  await app.sandbox.rule({ path: '/do/user/getMemberLabelList', fail: true, times: 1 })
  await app.openAs(member, '/pagesExtras/login/drivertag')
  await press(app, '提交')
  await expect(app.page.getByText('请选择标签')).toBeVisible()
  await press(app, '重新加载')
  await expect(app.screen.getByRole('button', { pressed: true })).toHaveText('自驾游爱好者')
  await expect(app.screen.getByRole('listitem')).toHaveCount(6)
  await press(app, '货车司机')
  await expect(app.screen.getByRole('button', { pressed: true })).toHaveText('货车司机')
  await press(app, '提交')
  await expect.poll(app.route).toBe('pages/home/index')
  // Takes the first recorded request. Had the early tap on 提交 without a choice sent anything, that
  // request would be found here and wouldn't match. The single id also shows that the tap replaced
  // the preselected choice instead of adding to it.
  const [{ data }] = await app.sandbox.requests('/do/user/setMemberLabel')
  expect(data).toEqual({ tagIds: [2] })
})

test('a visitor who comes from WeChat to register gets to the page that their link names', async ({ app }) => {
  await app.open('/pagesExtras/loginwechat/index?key=k1&redirectPath=/pages/mine/index')
  await expect(app.screen.getByText('手机号将绑定一个微信账号，请确认为本人操作')).toBeVisible()
  // Deliberately not the code 123456, which is accepted further down.
  await fill(app, { 请输入手机号: newcomer, 请输入短信验证码: '654321' })
  await press(app, '获取验证码')
  // The countdown replaces the button's text, so the button is found by digits followed by S.
  await expect(app.screen.getByRole('button', { name: /^\d+S$/ })).toBeDisabled()
  await press(app, '登录注册')
  await expect(app.page.getByText('验证码错误或已过期')).toBeVisible()
  await expect(app.screen.getByPlaceholder('请输入手机号')).toHaveValue(newcomer)
  await fill(app, { 请输入短信验证码: '123456' })
  await press(app, '登录注册')
  await expect(app.screen.getByText('途友0009')).toBeVisible()
})

test('a member logs in on a computer, after a first code was too old', async ({ app }) => {
  const page = 'pagesExtras/loginweb/index'
  await app.openAs(member, `/${page}?codeid=expired`)
  // The `s` flag lets `.*` run across line breaks. Only the first two digits of the year are
  // fixed, so the pattern holds at whatever time the test runs.
  await expect(app.screen).toHaveText(/申请登录中心平台请确认为本人操作操作时间20.*登录账号林晓路/s)
  await press(app, '允许登录')
  await expect(app.page.getByText('二维码已失效')).toBeVisible()
  expect(await app.route()).toBe(page)
  await press(app, '拒绝')
  await expect.poll(app.route).toBe('pages/home/index')
  await app.open(`/${page}?codeid=c1`)
  await press(app, '允许登录')
  await expect.poll(app.route).toBe('pages/home/index')
  const sent = await app.sandbox.requests('user/userLogin')
  // Two codes for three taps: 拒绝 must not send a request to this path.
  expect(sent.map(({ data }) => data.codeid)).toEqual(['expired', 'c1'])
})

test('a visitor can read the terms, and what the app knows about them', async ({ app }) => {
  const { screen } = app
  const reads = (title: string) =>
    expect(screen.frameLocator('iframe').getByRole('heading', { level: 1 })).toHaveText(title)
  await app.open('/pagesExtras/login/index')
  await expect(screen).toHaveText(
    /欢迎使用途憩.*手机号快捷登录不登录，直接去首页 ?我已阅读并同意《服务协议》和《隐私协议》/s,
  )
  await press(app, '《隐私协议》')
  await reads('途憩隐私政策')
  for (const [page, title] of [
    ['privacyUs', '途憩服务协议'],
    ['paidMember', '途憩会员服务协议'],
    ['pointsRules', '途憩app会员等级权益及积分规则'],
  ] as const) {
    await app.open(`/pagesExtras/login/${page}`)
    await reads(title)
    // A plain string has to match the whole text, so the screen may show nothing but its title,
    // without the leading 途憩 or 途憩app. For example, 途憩服务协议 becomes 服务协议.
    await expect(screen).toHaveText(title.replace(/^途憩(app)?/, ''))
  }
  await app.open('/pagesExtras/login/privacyCollectinfo')
  await screen.getByRole('button', { name: /^设备信息/ }).click()
  await expect(screen).toHaveText(/分辨率390 \* 844/)
})

test('a web page that is shown inside the app gets no access to the app', async ({ app }) => {
  const open = (url: string) => app.open(`/pagesShop/webview/index?url=${encodeURIComponent(url)}`)
  // Loaded in a frame, such an address could run its script against the app's own document, so the
  // app has to refuse it before it shows anything.
  await open('javascript:parent.document.title="taken"')
  await expect(app.screen.getByText('无法打开此网页')).toBeVisible()
  await open(`${app.sandbox.url}/download/user-agreement.html`)
  await press(app, '继续访问')
  const frame = app.screen.locator('iframe')
  await expect(frame.contentFrame().getByRole('heading').first()).toBeVisible()
  // The lookahead scans the whole value and fails on `allow-same-origin` and on anything that
  // starts with `allow-top-navigation`. The attribute has to be there, but it may grant other
  // things.
  await expect(frame).toHaveAttribute('sandbox', /^(?!.*allow-(same-origin|top-navigation))/)
})

test.describe('where the operator does without a home tab', () => {
  // Holds back the answer with the configuration. It is resolved before each test, so the answer
  // goes out at once unless a test puts a pending promise here before it opens the app.
  let configuration: Promise<void>
  test.beforeEach(async ({ app }) => {
    configuration = Promise.resolve()
    await app.page.route('**/getSystemConfig', async route => {
      const response = await route.fetch()
      const body = await response.json()
      const { tabbar } = body.data.config
      // Drops the home tab and keeps those for mine and the shopping cart. Reversing them puts
      // mine first, which `expectFirstTab` relies on.
      tabbar.h5 = tabbar.h5.filter(({ url }: { url: string }) => /mine|shoppingcart/.test(url)).reverse()
      // Read when the answer is ready, and not when the route is set up, so a promise assigned at
      // the start of a test still counts.
      await configuration
      await route.fulfill({ response, json: body })
    })
  })

  const expectFirstTab = async (app: App) => {
    await expect.poll(app.route).toBe('pages/mine/index')
    await expect(app.page.getByRole('navigation').getByRole('button', { name: '我的' })).toBeVisible()
  }

  test('the app’s start and a login lead to the first tab', async ({ app }) => {
    await app.open()
    await expectFirstTab(app)
    // The home page has no tab here, so its own address has to lead to the first tab just as an
    // empty one does. The blank page in between makes the app start anew.
    for (const address of ['', '/pages/home/index']) {
      await app.page.goto('about:blank')
      await app.open(address)
      await expectFirstTab(app)
    }
    await app.screen.getByRole('button', { name: '登录/注册' }).click()
    await logIn(app, member, 'demo1234')
    await expectFirstTab(app)
    await expect(app.screen.getByText('林间小路')).toBeVisible()
  })

  test('the back key leads from another page to the first tab', async ({ app }) => {
    // The promise runs its function at once, so `tell` is set before it is used, which the `!`
    // tells the compiler.
    let tell!: () => void
    configuration = new Promise(resolve => (tell = resolve))
    await app.open()
    await app.screen.getByText('搜索服务区').first().click()
    await expect.poll(app.route).toBe('pagesLz/search/middle')
    // The app learns about its tabs only now, with the home page already behind the search page.
    // Going back must not end there.
    tell()
    await app.answers()
    await app.page.goBack()
    await expectFirstTab(app)
    // The second look would catch a late redirect away from the first tab.
    await app.aSecondLater()
    await expectFirstTab(app)
  })
})

test('a visitor can close the login that a benefit for lorry drivers asks for', async ({ app }) => {
  await app.open('/pagesLz/servicearea/driversHomeCertification')
  await press(app, '请先登录获取权益')
  // Here the login is a dialog over the page and not a route, so it is found by its role.
  const login = app.page.getByRole('dialog', { name: '登录' })
  await login.getByRole('button', { name: '关闭' }).click()
  await expect(login).toBeHidden()
})
