/*
 * Checks the maps that other apps embed, and the messages that pass between both sides. A host
 * page holds the map in a frame and writes down what the map posts, so the tests read the map's
 * messages as text. In the other direction, settings reach the map through global functions such
 * as `setPageConfiguration`. The last test opens the map without a host, and plays the late app
 * itself.
 */
import { expect, test, type App } from './app'

async function openHost({ page, sandbox }: App, map: string) {
  await page.goto(`${sandbox.url}/host/${map}`)
  return { map: page.frameLocator('iframe'), posted: page.locator('pre') }
}

test('the map inside another app shows that app’s route, and tells the app what is tapped', async ({ app }) => {
  const { map, posted } = await openHost(app, 'appMap')
  const labels = map.getByRole('region', { name: '地图' }).getByRole('button')
  await expect(labels.nth(3)).toBeVisible()
  await expect(posted).toContainText('getAppMapConfig')
  await labels.filter({ hasText: '三坪服务区' }).dispatchEvent('click')
  await expect(posted).toContainText('toServiceDetail {"code":"')
  // Counts the requests for settings so far and again after 1.2 seconds. An equal count shows that
  // the map stops asking once it has been answered.
  const asked = (await posted.textContent())!.match(/getAppMapConfig/g)!.length
  await app.page.waitForTimeout(1200)
  expect((await posted.textContent())!.match(/getAppMapConfig/g)).toHaveLength(asked)

  await app.page.getByRole('button', { name: 'canRoute' }).click()
  await expect(map.getByText('途径9个服务区')).toBeVisible()
  await expect(map.getByRole('article')).toContainText(/\d+km/)
  await map.getByRole('button', { name: '更多' }).click()
  await expect(posted).toContainText('gotoRouterList {"curScheme":{"id":0')
  await map.getByRole('button', { name: '开始导航' }).click()
  await expect(posted).toContainText('"address":"哈密"')
})

test('the map inside another app plans the route that the app has asked for last', async ({ app }) => {
  const { map, posted } = await openHost(app, 'appMap')
  await expect(map.getByRole('button', { name: '品牌' })).toBeVisible()
  // The call is built as source text, because the function exists only inside the frame. JSON
  // turns the settings into a literal there.
  const configure = (configuration: object) =>
    app.page.frame({ url: /appMap\.html/ })!.evaluate(`setPageConfiguration(${JSON.stringify(configuration)}, '*')`)

  // Holds back the answer for the first route, so that it is still open when the app asks for
  // another.
  const answer = await app.hold('/mapservice/driving')
  await app.page.getByRole('button', { name: 'canRoute' }).click()
  // The locked destination shows that the first settings have arrived. Without this wait, the
  // second ones could overtake them.
  await expect(map.getByRole('textbox', { name: '终点' })).toHaveAttribute('readonly')
  const korla = { name: '库尔勒', location: '86.15,41.76' }
  await configure({ canRoute: true, location: { longitude: 87.6, latitude: 43.8 }, navigationObject: korla })
  // The held answer arrives only now, after the app has asked for 库尔勒, and must not bring the
  // first destination back.
  answer()
  await expect(map.getByRole('banner')).toContainText('库尔勒')

  // Settings without a route or a place must leave the planned route alone: navigation still leads
  // to 库尔勒, and the button for brands stays away.
  await configure({ canRoute: false, location: {} })
  await map.getByRole('button', { name: '开始导航' }).click()
  await expect(posted).toContainText('"address":"库尔勒"')
  await expect(map.getByRole('button', { name: '品牌' })).toBeHidden()
})

test('the map of drivers’ homes inside another app tells that app when a pin is tapped', async ({ app }) => {
  const { map, posted } = await openHost(app, 'driversMiniMap')
  await map.getByRole('region', { name: '地图' }).getByRole('button').first().dispatchEvent('click')
  await expect(posted).toContainText('toServiceDetail {"code":"')
})

test('the map inside another app shows the route, even if that app sends it late', async ({
  app: { page, sandbox },
}) => {
  await page.goto(`${sandbox.url}/static/html/appMap.html`)
  const map = page.getByRole('region', { name: '地图' })
  await expect(map).toBeVisible()
  await expect(page.getByRole('status')).toHaveText('加载中...')
  // Moves the page's clock on by ten seconds without waiting for them, so the map gives up
  // loading.
  await page.clock.fastForward(10_000)
  await expect(page.getByRole('status')).toHaveText('暂无数据~')

  // The destination is an object with `lng` and `lat` here, but a text like `86.15,41.76` in the
  // test above. The map has to take both.
  await page.evaluate(`
    setPageConfiguration({
      canRoute: true,
      location: { longitude: 87.6168, latitude: 43.8256 },
      navigationObject: { name: '哈密', location: { lng: 93.51, lat: 42.83 } },
    }, '*')
    setServiceAreaList([], '*')
  `)
  await expect(page.getByRole('button', { name: '开始导航' })).toBeVisible()
  await expect(map.locator('img[src*="station/end.png"]')).toBeInViewport()
})
