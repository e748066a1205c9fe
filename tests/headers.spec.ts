import { readFile } from 'node:fs/promises'
import { expect, member, test } from './app'

const readme = await readFile(new URL('../README.md', import.meta.url), 'utf8')
const policy = readme.match(/Content-Security-Policy "(.*?)"/)![1]!

test('maps, web views, the chat and the code reader work under the policy that servers are told to send', async ({
  app,
}) => {
  const { page, sandbox } = app
  const refused: string[] = []
  await page.exposeFunction('noteRefusal', (what: string) => refused.push(what))
  await page.addInitScript(() =>
    addEventListener('securitypolicyviolation', ({ effectiveDirective, blockedURI }) =>
      (window as unknown as { noteRefusal: (what: string) => void }).noteRefusal(`${effectiveDirective} ${blockedURI}`),
    ),
  )
  await page.route(`${sandbox.url}/`, async route => {
    const response = await route.fetch()
    const headers = { ...response.headers(), 'content-security-policy': policy }
    await route.fulfill({ response, headers })
  })

  await app.openAs(member, '/pages/map/appMap')
  const map = app.screen.getByRole('region', { name: '地图' })
  await expect(map.getByRole('button').first()).toBeVisible()
  await expect(map.locator('img.leaflet-tile-loaded').first()).toBeVisible()

  const elsewhere = 'https://elsewhere.example/'
  await page.route(elsewhere, route => route.fulfill({ contentType: 'text/html', body: '<h1>Elsewhere</h1>' }))
  await app.open(`/pagesShop/webview/index?url=${encodeURIComponent(elsewhere)}`)
  await app.screen.getByRole('button', { name: '继续访问' }).click()
  await expect(app.screen.frameLocator('iframe').getByText('Elsewhere')).toBeVisible()

  await app.open('/pagesMall/view/chat/list')
  await expect.poll(async () => (await sandbox.requests('/chat/connect_success')).length).toBeGreaterThan(0)

  await app.open('/pagesMember/invite/receive?userid=1&recordid=9001&id=51')
  const invitation = page.waitForEvent('popup')
  await app.screen.getByRole('button', { name: '好友的邀请二维码' }).click()
  await (await invitation).waitForURL(/pagesLz\/share\/detail/)

  expect(refused).toEqual([])
})
