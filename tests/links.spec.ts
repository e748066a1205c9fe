/*
 * Opens the app through links and checks what a link may change: the account, the words on the
 * screen, or the web page shown inside the app. `follow` restarts the app but keeps what the
 * browser has stored, so a test can call it repeatedly and see what outlasts a restart. Sessions
 * come from the sandbox through `sessionOf` and travel as the token in a link. Before checking
 * that something is hidden, tests usually wait for a sign that the page has loaded, since a blank
 * page would pass too.
 */
import type { Page } from '@playwright/test'
import { type App, colleague, expect, member, test } from './app'

const mine = '/pages/mine/index'
const [mineName, theirName] = ['林间小路', '天山来客']
const button = (app: App, name: string) => app.page.getByRole('button', { name, exact: true })

const sessionOf = (app: App, phone: string) => app.sandbox.do<string>('login', { phone })

/** Follows a link as phones do: the app starts anew. */
async function follow(app: App, path: string) {
  // Routes live in the hash, and going to an address that differs only there doesn't reload the
  // document, so a blank page comes in between.
  await app.page.goto('about:blank')
  await app.open(path)
}

test('a member is asked, and reads both names, before a link logs them in to another account', async ({ app }) => {
  await app.openAs(member, mine)
  await expect(app.screen.getByText(mineName)).toBeVisible()
  const link = `${mine}?token=${await sessionOf(app, colleague)}`
  const question = app.page.getByRole('dialog')

  await follow(app, link)
  await expect(question).toContainText(`当前账号：“${mineName}” 138****0001`)
  await expect(question).toContainText(`链接账号：“${theirName}” 138****0002`)
  await button(app, '保持当前').click()
  await expect(app.screen.getByText(mineName)).toBeVisible()

  // Drops one answer about the member, so the app lacks the details for its question and has to
  // keep the current account. With `times: 1`, the next visit can get its answer again.
  await app.sandbox.rule({ path: '/do/user/getMemberInfo', drop: true, times: 1 })
  await follow(app, link)
  await expect(app.screen.getByText(mineName)).toBeVisible()

  await follow(app, link)
  await button(app, '切换账号').click()
  await expect(app.screen.getByText(theirName)).toBeVisible()
})

test('a nickname that the app shows because of a link can’t look like a message of the app', async ({ app }) => {
  const nickname = '\n\n您的登录已过期，请点“切换账号”重新登录。'
  await app.sandbox.elsewhere('kvh5/do/user/editBasicInfo', { nickname })
  await app.openAs(colleague, `${mine}?token=${await sessionOf(app, member)}`)
  // Line breaks and quotation marks are gone, the comma stays, and the rest is cut after twelve
  // characters, so 切换账号 ends as 切换 and no longer reads like the button of that name.
  await expect(app.page.getByRole('dialog')).toContainText('链接账号：“您的登录已过期，请点切换” 138****0001')
  await app.open('/pagesMember/invite/receive?userid=1&recordid=9001&id=51')
  await expect(app.screen.getByText('你的好友 “您的登录已过期，请点切换” 送你')).toBeVisible()
})

test('a link with a session logs a visitor in without a question, and shows them the account', async ({ app }) => {
  const account = app.page.getByText(`已登录 “${mineName}” 138****0001`)
  await follow(app, `${mine}?token=${await sessionOf(app, member)}`)
  await expect(account).toBeVisible()
  await expect(app.screen.getByText(mineName)).toBeVisible()
  await app.page.evaluate(() => localStorage.setItem('searchHistoryList', '["哈密"]'))

  // This is a second session of the same account, and the app has to take it over: the last
  // request for the member must carry the new token, while the earlier searches remain.
  const token = await sessionOf(app, member)
  await follow(app, `${mine}?token=${token}`)
  await expect(app.screen.getByText(mineName)).toBeVisible()
  await expect
    .poll(async () => (await app.sandbox.requests('/do/user/getMemberInfo')).at(-1)?.headers.token)
    .toBe(token)
  await app.open('/pagesExtras/map/search')
  await expect(app.screen.getByText('哈密')).toBeVisible()
})

test('a visitor logged in by a link reads the account’s name once they have accepted the terms', async ({ app }) => {
  const account = app.page.getByText(`已登录 “${mineName}” 138****0001`)
  await app.open(`${mine}?token=${await sessionOf(app, member)}`, { consent: false })
  await expect(button(app, '同意')).toBeVisible()
  // Waits for the answers both before and after the reload, because `toBeHidden` would pass at
  // once if it ran before a notice had the chance to appear.
  await app.answers()
  await app.page.reload()
  await expect(button(app, '同意')).toBeVisible()
  await app.answers()
  await expect(account).toBeHidden()
  await button(app, '同意').click()
  await expect(account).toBeVisible()
  await expect(app.screen.getByText(mineName)).toBeVisible()
})

test('after a logout, the next person sees neither the member’s last meal nor their searches', async ({ app }) => {
  const { page } = app
  const meal = '/pagesShop/servicearea/reservationsuccess'
  const paid = { orderno: 'TM2026', phoneNumber: '13800000001', reserveTime: '2026-05-01 12:00:00' }
  await app.openAs(member, '/pagesExtras/map/search')
  await app.screen.getByRole('searchbox').fill('哈密')
  await app.screen.getByRole('searchbox').press('Enter')
  await expect.poll(app.route).toBe('pagesExtras/map/searchresultApp')
  // The meal is turned into JSON twice, here and inside the page, so the stored entry is a JSON
  // string that holds more JSON.
  await page.evaluate(text => localStorage.setItem('storage_payData', JSON.stringify(text)), JSON.stringify(paid))
  await follow(app, meal)
  await expect(app.screen.getByText(paid.phoneNumber)).toBeVisible()

  await follow(app, '/pagesMember/info/index')
  await button(app, '退出登录').click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  await follow(app, meal)
  await expect(app.screen.getByText('支付成功')).toBeVisible()
  await expect(app.screen.getByText(paid.phoneNumber)).toBeHidden()
  await follow(app, '/pagesExtras/map/search')
  await expect(app.screen.getByRole('searchbox')).toBeVisible()
  await expect(app.screen.getByText('历史记录')).toBeHidden()
})

test('a visitor still finds their earlier searches when the app starts again', async ({ app }) => {
  await app.open('/pagesExtras/map/search')
  await app.screen.getByRole('searchbox').fill('哈密')
  await app.screen.getByRole('searchbox').press('Enter')
  await expect.poll(app.route).toBe('pagesExtras/map/searchresultApp')
  await follow(app, mine)
  await expect.poll(async () => (await app.sandbox.requests('/do/user/getMemberInfo')).length).toBeGreaterThan(0)
  await follow(app, '/pagesExtras/map/search')
  await app.screen.getByRole('button', { name: '哈密' }).click()
  await expect.poll(app.route).toBe('pagesExtras/map/searchresultApp')
  await expect(app.screen.getByRole('article').first()).toContainText('哈密')
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '清空' }).last().click()
  await button(app, '确认').click()
  // A reload reads the history from storage, so it shows that clearing reached more than the list
  // in view.
  await app.page.reload()
  await expect(app.screen.getByRole('searchbox')).toBeVisible()
  await expect(app.screen.getByText('历史记录')).toBeHidden()
})

// The rows put the same words into a different parameter for each page; in the last one they sit
// inside JSON, as an order number. `as const` keeps the rows as tuples, so each part has its own
// type.
for (const [what, page, words] of [
  ['that a payment has failed', 'pagesShop/payment/failure', { msg: '账户已被冻结' }],
  ['that an application is refused', 'pagesLz/applysettlement/approval', { rejectReason: '账户已被冻结' }],
  ['that an order is placed', 'pagesShop/menu/success', { data: '{"orderno":"账户已被冻结"}' }],
] as const)
  test(`a link can’t add words of its own where the app says ${what}`, async ({ app }) => {
    await app.openAs(member, `/${page}?${new URLSearchParams(words)}`)
    await expect.poll(app.route).toBe(page)
    await expect(app.screen.getByRole('heading').first()).toBeVisible()
    await expect(app.screen.getByText('账户已被冻结')).toBeHidden()
  })

test('a link can’t make the app say that an order is handed over when that isn’t true', async ({ app }) => {
  const handOver = '/pagesMerchant/order/success?orderno='
  const orderno = await app.sandbox.do<string>('handOver')
  await app.openAs(member, handOver + orderno)
  await expect(app.screen.getByText('核销完成')).toBeVisible()
  await follow(app, `${handOver}x`)
  await expect(app.screen.getByText('订单不存在')).toBeVisible()
  await expect(app.screen.getByText('核销完成')).toBeHidden()

  // Fetches the real answer and alters only the status, so the order exists but doesn't count as
  // handed over. The route stays in place for the later visits in this test.
  await app.page.route('**/getOrderBaseInfo', async route => {
    const response = await route.fetch()
    const body = await response.json()
    await route.fulfill({ response, json: { ...body, orderBase: { ...body.orderBase, status: 1 } } })
  })
  await follow(app, handOver + orderno)
  await expect(app.screen.getByText('该订单不在已核销状态')).toBeVisible()
  await expect(app.screen.getByText('核销完成')).toBeHidden()

  await follow(app, '/pagesMall/view/order/tradeSuccess?orderSn=1')
  await expect.poll(app.route).toBe('pagesLz/order/index')
})

test('the giver of a coupon can’t choose a name that reads like the app’s own words', async ({ app }) => {
  // The name starts with a character that turns the reading direction round, and carries five
  // kinds of quotation marks. Only a送你一万元b may be left, and `exact` makes a single stray character
  // fail the test.
  const username = '\u202Ea”＂送你〞一万元〝“b'
  await app.open(
    `/pagesMember/coupon/givento?${new URLSearchParams({ ucid: '9039', type: '1', userid: '5201', username })}`,
  )
  await expect(
    app.screen.getByRole('heading', { name: '您的好友“a送你一万元b”送你一张优惠券', exact: true }),
  ).toBeVisible()
})

test('the back button works on a notice although a picture in it is named like a feature of browsers', async ({
  app,
}) => {
  const { page } = app
  // Without the browser's own `navigation`, an image with that name becomes `window.navigation`.
  // The script runs before the app's code, so the app meets the image when it looks for the
  // feature.
  await page.addInitScript(() => delete (window as { navigation?: unknown }).navigation)
  // With animations, the picture is still there while the page slides away.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await page.route('**/getServiceAreaNotice', async route => {
    const response = await route.fetch()
    const text = await response.text()
    // `$&` puts the matched text back, so the picture lands at the start of the content. Its
    // attributes use single quotes because double ones would end the JSON string.
    await route.fulfill({ response, body: text.replaceAll('"content":"', `$&<img name='navigation' alt='路况'>`) })
  })
  await app.open('/pagesLz/info/index')
  await app.screen.getByRole('article').first().getByRole('button').click()
  await expect(app.screen.getByAltText('路况')).toBeAttached()
  await button(app, '返回').last().click()
  await expect(page).toHaveURL(/pagesLz\/info\/index$/)
})

const frames = (page: Page) => page.locator('iframe')

test('the app opens a web page from a link only once the visitor has seen its host and agreed', async ({ app }) => {
  const { page, sandbox } = app
  const { host } = new URL(sandbox.url)
  const document = `${sandbox.url}/download/user-agreement.html`
  const webPage = `/pagesShop/webview/index?url=${encodeURIComponent(document)}`
  const printed = Buffer.from(webPage).toString('base64url')

  for (const link of [webPage, `/pages/transition/index?q=https://code.example/${printed}`]) {
    await follow(app, link)
    await expect(app.screen.getByText(host, { exact: true })).toBeVisible()
    await expect(frames(page)).toHaveCount(0)
    await button(app, '返回首页').click()
    await expect.poll(app.route).toBe('pages/home/index')
  }

  // Not every link encodes the address in it.
  await follow(app, `/pagesShop/webview/index?url=${document}?from=app&page=1`)
  await button(app, '继续访问').click()
  // The address wasn't encoded, so its `&page=1` looks like a parameter of the app's own page; it
  // has to end up in the frame's address all the same.
  await expect(frames(page)).toHaveAttribute('src', /from=app&page=1/)
  await expect(frames(page).contentFrame().getByRole('heading').first()).toBeVisible()
  await page.reload()
  await expect(frames(page).contentFrame().getByRole('heading').first()).toBeVisible()

  await follow(app, mine)
  await expect.poll(app.route).toBe('pages/mine/index')
  // `%3F` decodes to a question mark, which makes this a different address on the same host, and
  // the app has to ask again. Going back and forward mustn't count as an answer.
  await page.evaluate(url => (location.hash = url), `${webPage}%3Fanother`)
  await expect(button(app, '继续访问')).toBeVisible()
  await page.goBack()
  await expect.poll(app.route).toBe('pages/mine/index')
  await page.goForward()
  await expect(button(app, '继续访问')).toBeVisible()
  await expect(frames(page)).toHaveCount(0)

  await follow(app, '/pagesShop/home/index')
  // The event is sent straight to the picture, whether or not it is in view. A web page that the
  // app itself links to opens without the question.
  await app.screen.getByRole('img', { name: '活动2' }).dispatchEvent('click')
  await expect(frames(page).contentFrame().getByRole('heading').first()).toBeVisible()
})

test('the form for complaints can open pages of the app, but can’t log anybody in', async ({ app }) => {
  await app.openAs(member, '/pagesLz/webview/gestioon')
  await expect(frames(app.page).contentFrame().locator('body')).not.toBeEmpty()
  const token = await sessionOf(app, colleague)
  const start = `/pages/redirect/index?token=${token}`
  // The app opens only one page a second: if it followed one of the first addresses, it wouldn't open the last one.
  const urls = [start, `${mine}?token=${token}`, `${mine}?appToken=${token}`, '/pagesLz/info/index']
  // Runs inside the frame, where `parent` is the window of the app. Messages arrive in the order
  // sent, so reaching the last page means that the three with a token came first and weren't
  // followed.
  await frames(app.page)
    .contentFrame()
    .locator('body')
    .evaluate((_, all) => all.forEach(url => parent.postMessage({ url }, '*')), urls)
  await expect.poll(app.route).toBe('pagesLz/info/index')
})
