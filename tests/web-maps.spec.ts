import { expect, test, type App } from './app'

async function openHost({ page, sandbox }: App, map: string) {
  await page.goto(`${sandbox.url}/host/${map}`)
  return { map: page.frameLocator('iframe'), posted: page.locator('pre') }
}

test('the map for other shells shows what its host hands over, and says what was tapped', async ({ app }) => {
  const { map, posted } = await openHost(app, 'appMap')
  const labels = map.getByRole('region', { name: '地图' }).getByRole('button')
  await expect(labels.nth(3)).toBeVisible()
  await expect(posted).toContainText('getAppMapConfig')
  await labels.filter({ hasText: '三坪服务区' }).dispatchEvent('click')
  await expect(posted).toContainText('toServiceDetail {"code":"')
  const asked = (await posted.textContent())!.match(/getAppMapConfig/g)!.length
  await app.page.waitForTimeout(1200)
  expect((await posted.textContent())!.match(/getAppMapConfig/g)).toHaveLength(asked)

  await app.page.getByRole('button', { name: 'canRoute' }).click()
  await expect(map.getByText('途径9个服务区')).toBeVisible()
  await map.getByRole('button', { name: '更多' }).click()
  await expect(posted).toContainText('gotoRouterList {"curScheme":{"id":0')
  await map.getByRole('button', { name: '开始导航' }).click()
  await expect(posted).toContainText('"address":"哈密"')
})

test("the drivers' homes for other shells", async ({ app }) => {
  const { map, posted } = await openHost(app, 'driversMiniMap')
  await map.getByRole('region', { name: '地图' }).getByRole('button').first().dispatchEvent('click')
  await expect(posted).toContainText('toServiceDetail {"code":"')
})
