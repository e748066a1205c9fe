/*
 * Drives the page with a member's barcode and QR code in a real browser and reads the pictures
 * back with a scanner, so that what counts is what a till would get from them. A test opens a page
 * through the app fixture, scans a picture, and uses app.sandbox to act as the till, to fail or
 * delay answers, or to end the session. Codes change with use and refresh, so a scanned value is
 * kept and compared with a later scan, often by polling because the picture changes some time
 * after its cause. The later tests reach the same codes from the tab bar's popup and from a fuel
 * station's page.
 */
import { chromium } from '@playwright/test'
import { App, colleague, expect, member, test } from './app'
import { scan } from './scanner'

const page = '/pages/membercode/index'
/**
 * Locators look up their element at each use, so one pair stays valid after a refresh, a change of
 * tab or another member's login.
 */
const codes = ({ screen }: App) => ({
  barcode: screen.getByRole('img', { name: '条形码' }),
  qrCode: screen.getByRole('img', { name: '二维码' }),
})
/**
 * Plays the till: the sandbox answers with a string, and the wallet test expects the very code
 * that it passed in.
 */
const useCode = (app: App, code: string) => app.sandbox.do<string>('useCode', { code })

test('after a till has scanned the code of a member’s wallet, a new code shows', async ({ app }) => {
  await app.openAs(colleague, page)
  await expect(app.screen.getByRole('tab')).toHaveText(['内部钱包', '会员码', '提货券'])
  await expect(app.screen).toHaveText(/天山来客\s+白银会员.*当前余额：486.20元.*有4张优惠券可使用.*途憩食堂、丝路面馆/)
  const { barcode, qrCode } = codes(app)
  const first = await scan(barcode)
  // Both pictures have to carry one value; the steps below rely on this when they compare a scan
  // of one picture with a scan of the other.
  expect(await scan(qrCode)).toBe(first)

  expect(await useCode(app, first)).toBe(first)
  await expect(app.page.getByText('二维码已使用，正在刷新')).toBeVisible()
  // The purchase costs 28.50, so 486.20 becomes 457.70.
  await expect(app.screen.getByText('当前余额：457.70元')).toBeVisible()
  // The balance can change before the picture does, so the scan is repeated until it gives
  // something other than the used code.
  await expect.poll(() => scan(qrCode)).not.toBe(first)
  await app.page.getByText('二维码已使用，正在刷新').waitFor({ state: 'hidden' })
  // Read only after the notice has gone, so that this is the refreshed code; the till accepting it
  // shows that the new code works and doesn't merely look different.
  const second = await scan(barcode)
  expect(await useCode(app, second)).toBe(second)

  await app.screen.getByRole('tab', { name: '提货券' }).click()
  await expect(app.screen).toHaveText(/提货券余额：455元/)
  // A code on this tab starts with 30. Polling is needed because the former tab's barcode may
  // still be there right after the click.
  await expect.poll(() => scan(barcode)).toMatch(/^30/)
  await app.screen.getByRole('button', { name: '消费记录' }).click()
  await expect.poll(app.route).toBe('pagesLz/giftCard/allConsumeRecord')
  await app.page.goBack()
  // Going back must restore the chosen tab, not the one that the page opens with.
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('提货券')
  await app.screen.getByRole('button', { name: '优惠券' }).click()
  await expect.poll(app.route).toBe('pagesLz/coupon/list')
})

test('a till can read the member’s codes on a phone that darkens pages', async ({ app: { sandbox } }) => {
  const args = ['--blink-settings=forceDarkModeEnabled=true']
  // Forced dark mode is a launch flag of Blink and can't be switched on in a running browser,
  // hence a browser of its own beside the fixture's.
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM, args })
  // The page is new but the sandbox is the fixture's, so logging in works as in the other tests.
  const app = new App(await browser.newPage({ viewport: { width: 390, height: 844 } }), sandbox)
  await app.openAs(member, page)
  const { barcode, qrCode } = codes(app)
  expect(await scan(barcode)).toBe(await scan(qrCode))
  await browser.close()
})

test('a member’s codes can be scanned when the phone is held sideways', async ({ app }) => {
  await app.page.setViewportSize({ width: 844, height: 390 })
  await app.openAs(member, page)
  const { barcode, qrCode } = codes(app)
  expect(await scan(barcode)).toBe(await scan(qrCode))
  // boundingBox gives null for an element that isn't visible; the assertion then makes the next
  // steps throw instead of comparing nothing.
  const bar = (await app.page.getByRole('navigation').boundingBox())!
  const { y, height } = (await qrCode.boundingBox())!
  // The lower edge of the QR code must lie above the tab bar. With y 60 and height 240 it ends at
  // 300, which passes if the bar starts at 340 and fails if it starts at 290.
  expect(y + height).toBeLessThan(bar.y)
})

test('a tap on the member’s code shows it large', async ({ app }) => {
  await app.openAs(member, page)
  await expect(app.screen.getByRole('tab')).toHaveText(['会员码', '提货券'])
  await expect(app.screen).toHaveText(/林间小路\s+黄金会员.*有3张优惠券可使用/)
  const { barcode, qrCode } = codes(app)
  const code = await scan(barcode)
  await barcode.click()
  // Matches whatever picture the dialog holds at the moment, so the same locator serves for the
  // large barcode and later for the large QR code.
  const large = app.screen.getByRole('dialog').getByRole('img')
  await expect(large).toHaveAccessibleName('条形码')
  await expect.poll(() => scan(large)).toBe(code)
  await app.page.getByText('点击空白处关闭').click()
  await expect(large).toBeHidden()

  await qrCode.click()
  await expect(app.screen.getByRole('dialog').getByRole('img', { name: '二维码' })).toBeVisible()
  await expect.poll(() => scan(large)).toBe(code)
  // The back key has to close the dialog and stay on the page, or the refresh button below
  // couldn't be found.
  await app.page.goBack()
  await expect(large).toBeHidden()
  await app.screen.getByText('手动刷新').click()
  await expect(barcode).toBeVisible()
  // A manual refresh replaces the code even though no till has used the old one.
  expect(await scan(barcode)).not.toBe(code)
  // A dispatched event skips Playwright's checks that the banner is in view and not covered.
  await app.screen.getByAltText('活动1').dispatchEvent('click')
  await expect.poll(app.route).toBe('pagesLz/coupon/list')
})

// A row holds the history page, the text that the screen must contain afterwards, and the newest
// record. The payment of 28.50 earns 28 points, the fraction being dropped, so 2680 points become
// 2708.
for (const [history, left, change] of [
  ['/pagesPayment/recharge/record', '我的余额373.3', /^门店消费\s*-28.50\d{4}-.*余额：￥373.30$/],
  ['/pagesMember/integral/index', '2708', /^门店消费\s*\+28\s*\d{4}-/],
] as const)
  test(`a payment at a till shows in the member’s history when they come back to the app: ${history}`, async ({
    app,
  }) => {
    await app.openAs(member, page)
    const code = await scan(codes(app).barcode)
    await app.open(history)
    const newest = app.screen.getByRole('article').first()
    // An older record must be on screen before the payment; otherwise the first load could already
    // bring the new one, and coming back would prove nothing.
    await expect(newest).toContainText(/消费|充值/)
    // The till uses the code while the app is out of sight, so the page has to fetch the record on
    // return.
    await app.lookAway(() => useCode(app, code))
    await expect(newest).toHaveText(change)
    await expect(app.screen).toContainText(left)
  })

test('a member whose code fails to load reads why and can try again', async ({ app }) => {
  // The failure applies once, so the retry gets a normal answer; its message must turn up in the
  // button's name below.
  await app.sandbox.rule({ path: 'getMemberDynamicCode', fail: { msg: '会员码维护中' }, times: 1 })
  await app.openAs(member, page)
  await app.screen.getByRole('button', { name: '会员码维护中 请点击重试' }).click()
  await expect(codes(app).qrCode).toBeVisible()
})

test('after another member has logged in, the former member’s name and code are gone', async ({ app }) => {
  await app.openAs(colleague, page)
  const { barcode } = codes(app)
  const code = await scan(barcode)
  // The page learns of the ended session only when the refresh sends a request.
  await app.sandbox.do('expireSession')
  await app.screen.getByText('手动刷新').click()
  await app.screen.getByText('立即登录').click()

  await app.screen.getByPlaceholder('请输入手机号').fill(member)
  await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await app.screen.getByRole('button', { name: '登录', exact: true }).click()
  await expect.poll(app.route).toBe('pages/home/index')
  await app.page.getByRole('button', { name: '会员码' }).click()

  await expect(app.screen.getByText('林间小路')).toBeVisible()
  await expect(app.screen.getByRole('tab')).toHaveText(['会员码', '提货券'])
  // Polls until the barcode belongs to this tab, whose codes start with 10; the one-time
  // comparison below then can't read a picture that is still loading.
  await expect.poll(() => scan(barcode)).toMatch(/^10/)
  expect(await scan(barcode)).not.toBe(code)
})

test.describe('in the popup that opens from the tab bar', () => {
  test.beforeEach(({ app }) =>
    app.page.route('**/getSystemConfig', async route => {
      const response = await route.fetch()
      const text = (await response.text()).replaceAll('"mode":3', '"mode":2,"isPopup":true')
      await route.fulfill({ response, body: text })
    }),
  )
  const open = (app: App) => app.page.getByRole('navigation').getByRole('button', { name: '会员码' }).click()

  test('a member sees their name, even if it loads slowly', async ({ app }) => {
    // The popup opens while this answer is outstanding, so the name has to be filled in
    // afterwards.
    await app.sandbox.rule({ path: '/getMemberInfo', delay: 3000, times: 1 })
    await app.openAs(member, '/pages/mine/index')
    await open(app)
    const popup = app.page.getByRole('dialog', { name: '会员码' })
    await expect(popup).toHaveText(/林晓路138\*{4}0001余额：126.8积分：2680/)
    await expect(popup.getByRole('img', { name: /^(条形码|二维码)$/ })).toHaveCount(2)
  })

  test('a visitor sees neither a name nor a code', async ({ app }) => {
    await app.open()
    await open(app)
    const popup = app.page.getByRole('dialog', { name: '会员码' })
    await expect(popup).toContainText('匿名用户')
    await expect(popup).toContainText('获取二维码失败')
    // The visitor stays on the home page and isn't sent to the login.
    expect(await app.route()).toBe('pages/home/index')
  })
})

test('a visitor can go from the page of the member’s code to the login', async ({ app }) => {
  await app.open(page)
  await app.screen.getByText('立即登录').click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('a member whose code for a fuel station fails to open reads so, and the next tap restarts the app', async ({
  app,
}) => {
  const { page, screen } = app
  const script = '**/UserQrcode-*.js'
  // The code's component is a script of its own that loads on the first tap, so aborting it makes
  // that tap fail.
  await page.route(script, route => route.abort())
  await app.openAs(member, '/pagesExtras/station/detail?id=3')
  const pay = screen.getByRole('button', { name: '前往支付' })
  await pay.click()
  await expect(page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  // Starts listening before the tap, so that the reload can't slip by unnoticed.
  const restart = page.waitForEvent('load')
  await pay.click()
  await restart

  await page.unroute(script)
  // With the script a second late, both taps below fall into the loading time and must still lead
  // to a single dialog.
  await page.route(script, async route => {
    await new Promise(resolve => setTimeout(resolve, 1000))
    await route.continue()
  })
  await pay.click()
  await pay.click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await app.answers()
  await expect(page.getByRole('dialog')).toHaveCount(1)
})

test('a member who goes back and taps again gets the code for a fuel station, though loading is slow', async ({
  app,
}) => {
  const { page, screen } = app
  const arrive = await app.hold(/UserQrcode-.*\.js$/)
  await app.openAs(member, '/pages/home/index')
  const station = '#/pagesExtras/station/detail?id=3'
  const tap = async () => {
    // A change of the hash moves within the running app, so the script requested on the first
    // visit stays pending through the second.
    await page.evaluate(hash => (location.hash = hash), station)
    await screen.getByRole('button', { name: '前往支付' }).click()
  }
  await tap()
  await app.page.goBack()
  await tap()
  arrive()
  await expect(page.getByRole('dialog').getByRole('img', { name: '二维码' })).toBeVisible()
})

test('the member’s code for a fuel station shows again if a new code takes too long to load', async ({ app }) => {
  await app.openAs(member, '/pagesExtras/station/detail?id=3')
  await app.screen.getByRole('button', { name: '前往支付' }).click()
  const code = app.page.getByRole('dialog').getByRole('img', { name: '二维码' })
  await expect(code).toBeVisible()
  // Held only once the first code is visible, so it is the request for the replacement that hangs.
  await app.hold('getUserQRCode')
  // After 30 seconds the old code goes and a new one is requested; 5 more seconds without an
  // answer bring the old one back. The page's clock is moved, so the test doesn't wait that long.
  await app.page.clock.runFor(30_000)
  await expect(code).toBeHidden()
  await app.page.clock.runFor(5000)
  await expect(code).toBeVisible()
  await app.page.getByRole('button', { name: '刷新' }).click()
  await expect(code).toBeHidden()
})
