/*
 * These browser tests pin down how the app copes when a request that pages depend on, the renewal
 * of a session or the one for a member's card, is left without an answer, is answered late or
 * fails. In the renewal cases, a member's orders are loaded once and the tokens are then made to
 * expire, so the next visit needs a renewal. The tests disturb that request, move the page's clock
 * on or tap the button to retry, and compare what shows. In the first two kinds of case they also
 * count the requests that reached the sandbox.
 */
import { type App, expect, member, test } from './app'

const orders = '/pagesLz/order/index?orderType=3'
const renewal = '/oauth/token'
const card = '/findMyVirtualCardByAppIdOrUserId'

/**
 * Setting the hash moves the running app to another page without loading the document anew, so a
 * request that still waits for its answer lives on between two visits.
 */
const open = (app: App, path: string) => app.page.evaluate(hash => (location.hash = hash), path)

async function expireTokens(app: App) {
  await app.openAs(member, '/pages/home/index')
  await open(app, orders)
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  await app.page.goBack()
  await app.answers()
  await app.sandbox.do('expireMallTokens')
}

for (const [name, path, page, text, prepare] of [
  ['the first renewal of the mall’s session', renewal, orders, '共1件商品', expireTokens],
  ['the first request for the member’s card', card, '/pagesPayment/recharge/index', '总余额(元)', undefined],
] as const)
  test(`a page soon loads although ${name} gets no answer`, async ({ app, sandbox }) => {
    if (prepare) await prepare(app)
    // The rule works once, so its place matters. After the preparation, it can't be used up by the
    // earlier visit to the orders; before the app opens, it also catches a card request sent
    // during the start.
    await sandbox.rule({ path, delay: 40_000, times: 1 })
    if (!prepare) await app.openAs(member, '/pages/home/index')
    await open(app, page)
    await expect.poll(() => sandbox.requests(path)).toHaveLength(1)
    await app.page.goBack()
    await open(app, page)
    await expect(app.screen.getByRole('status', { name: '加载中' })).toBeVisible()
    await app.page.clock.fastForward(5000)
    await expect(app.screen.getByText(text).first()).toBeVisible()
    // The delay of 40 seconds is far from over, so the text came from a second request. Three
    // would mean that the second visit had sent one of its own besides the retry.
    expect(await sandbox.requests(path)).toHaveLength(2)
  })

test('a member still sees their mall orders if the renewal of the session is answered too late', async ({
  app,
  sandbox,
}) => {
  await expireTokens(app)
  const answer = await app.hold(renewal, 1)
  await open(app, orders)
  await expect.poll(() => sandbox.requests(renewal)).toHaveLength(1)
  await app.page.clock.fastForward(5000)
  const order = app.screen.getByText('共1件商品').first()
  await expect(order).toBeVisible()
  answer()
  await app.answers()
  await app.page.goBack()
  await open(app, orders)
  await expect(order).toBeVisible()
  // The late answer was let in after the newer one, and the orders were then opened again. Two
  // renewals and two logins show that this visit needed neither a third renewal nor another login.
  expect(await sandbox.requests(renewal)).toHaveLength(2)
  expect(await sandbox.requests('login/tuqi/login')).toHaveLength(2)
})

test('a member can load their mall orders again after the renewal of the session has failed', async ({ app }) => {
  await expireTokens(app)
  await app.breakGateway(renewal, 1)
  await open(app, orders)
  await expect(app.screen.getByText('加载失败，请检查网络')).toBeVisible()
  // The tap has to start a fresh renewal. If the failed one were remembered, the same error would
  // come back.
  await app.screen.getByRole('button', { name: '重新加载' }).click()
  await expect(app.screen.getByText('共1件商品').first()).toBeVisible()
})
