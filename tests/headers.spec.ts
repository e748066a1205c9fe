/*
 * Checks that the app works under the Content-Security-Policy that docs/operating.md tells
 * operators to send. The policies and the paths they apply to are read from that document once,
 * when the module loads, so changing the document changes what is tested. sendPolicy then adds
 * them to the sandbox's answers, and has to run before a page is opened.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { type App, expect, member, test } from './app'

const operating = await readFile(new URL('../docs/operating.md', import.meta.url), 'utf8')
/**
 * The order in the document matters: the first policy is for the app and the second for the back
 * ends' own pages. Each has to stand on one line, as the dot matches no line break.
 */
const [policy, ownPolicy] = Array.from(operating.matchAll(/Content-Security-Policy "(.*?)"/g), ([, value]) => value!)
/** The paths of the back ends' own pages, which have scripts of their own. */
const ownPages = new RegExp(operating.match(/location ~ (\S+)/)![1]!)

/** Serves the app as a web server does that sends a policy with every page, also with those in its own frames. */
async function sendPolicy({ page, sandbox }: App) {
  // Comparing the origin leaves pages of other hosts without a policy.
  const send = (pages: RegExp, value: string) =>
    page.route(
      ({ pathname, origin }) => origin === sandbox.url && pages.test(pathname),
      async route => {
        const response = await route.fetch()
        // Header names from Playwright are in lower case, so this key replaces a policy that the
        // answer already had instead of adding a second.
        const headers = { ...response.headers(), 'content-security-policy': value }
        await route.fulfill({ response, headers })
      },
    )
  await send(/^\/$|\.html$/, policy!)
  // Playwright asks the route registered last first, so a path that fits both patterns gets the
  // own pages' policy.
  await send(ownPages, ownPolicy!)
}

const elsewhere = 'https://elsewhere.example/'
test.use({ otherHosts: [new URL(elsewhere).host] })

/**
 * Answers in place of the network, as no real host stands behind a name under .example.
 */
const showElsewhere = (page: Page, body: string) =>
  page.route(elsewhere, route => route.fulfill({ contentType: 'text/html', body }))

test('maps, web pages, the chat and the code reader work with the Content-Security-Policy in docs/operating.md', async ({
  app,
}) => {
  const { page, sandbox } = app
  const refused: string[] = []
  // The list lives in the test's process, so it outlasts each page load. The function and the
  // script below reach frames too, and must be in place before the first page opens.
  await page.exposeFunction('noteRefusal', (what: string) => refused.push(what))
  await page.addInitScript(() =>
    addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) =>
      (window as unknown as { noteRefusal: (what: string) => void }).noteRefusal(`${effectiveDirective} ${blockedURI}`),
    ),
  )
  await sendPolicy(app)

  await app.openAs(member, '/pages/map/appMap')
  const map = app.screen.getByRole('region', { name: '地图' })
  await expect(map.getByRole('button').first()).toBeVisible()
  // Leaflet sets this class once a tile has loaded, so a policy that blocks the tiles' images
  // fails here.
  await expect(map.locator('img.leaflet-tile-loaded').first()).toBeVisible()

  await showElsewhere(page, '<h1>Elsewhere</h1>')
  await app.open(`/pagesShop/webview/index?url=${encodeURIComponent(elsewhere)}`)
  await app.screen.getByRole('button', { name: '继续访问' }).click()
  await expect(app.screen.frameLocator('iframe').getByText('Elsewhere')).toBeVisible()

  await app.open('/pagesExtras/login/privacyUs')
  await expect(app.screen.frameLocator('iframe').getByRole('heading').first()).toBeVisible()

  await app.open('/pagesMall/view/chat/list')
  await expect.poll(async () => (await sandbox.requests('/chat/connect_success')).length).toBeGreaterThan(0)

  await app.open('/pagesMember/invite/receive?userid=1&recordid=9001&id=51')
  // Listens before the tap, since the popup could otherwise open unnoticed.
  const invitation = page.waitForEvent('popup')
  await app.screen.getByRole('button', { name: '好友的邀请二维码' }).click()
  await (await invitation).waitForURL(/pagesLz\/share\/detail/)

  // Covers all the pages above at once. Each entry names the directive and what it blocked, so a
  // failure tells what the policy lacks.
  expect(refused).toEqual([])
})

test('the form for complaints works with the policy in docs/operating.md for the back ends’ own pages', async ({
  app,
}) => {
  await sendPolicy(app)
  await app.openAs(member, '/pagesLz/webview/gestioon')
  await expect(app.screen.frameLocator('iframe').locator('#phone')).toHaveText(member)
})

test('the sandbox’s payment page works with the policy in docs/operating.md for the back ends’ own pages', async ({
  app,
}) => {
  await sendPolicy(app)
  const order = await app.sandbox.do<string>('newMembershipOrder')
  // Turns an address such as /#/pages/x into the bare route /pages/x, the form in which openAs is
  // given its pages.
  await app.openAs(member, order.replace('/#', ''))
  const pay = app.screen.getByRole('button', { name: '立即支付' })
  await pay.click()
  // The next page has a button of the same name, so without this wait the second tap could hit the
  // first page's button again.
  await expect.poll(app.route).toBe('pagesLz/order/confirm')
  await pay.click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.outside('支付成功')
})

test('no other host can show the app in a frame, and so catch a member’s taps', async ({ app }) => {
  const { page, sandbox } = app
  await sendPolicy(app)
  await showElsewhere(page, `<iframe src="${sandbox.url}/"></iframe>`)
  const refusal = page.waitForEvent('console', message => message.text().includes('frame-ancestors'))
  await page.goto(elsewhere)
  // The frame is empty at first, so the check below would pass too early if it didn't wait for the
  // browser to report the refusal.
  await refusal
  await expect(page.frameLocator('iframe').locator('#app')).toHaveCount(0)
})
