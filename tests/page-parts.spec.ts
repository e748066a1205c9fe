import { expect, member, test } from './app'

test('the sign for loading stays in its place while first the screen and then its list come', async ({ app }) => {
  const { page, sandbox } = app
  await app.open()
  await expect.poll(app.route).toBe('pages/home/index')
  await sandbox.rule({ path: '/comments/getStationComments', delay: 600 })
  await page.route('**/assets/*station*', async route => {
    await new Promise(resolve => setTimeout(resolve, 600))
    await route.continue()
  })
  const seen = await page.evaluate(async () => {
    location.hash = '/pagesExtras/station/comments?id=24'
    const signs = new Set<Element>()
    const places = new Set<string>()
    for (;;) {
      await new Promise(requestAnimationFrame)
      const sign = document.querySelector('[data-route="pagesExtras/station/comments"] [aria-label="加载中"] span')
      if (!sign && signs.size) return { signs: signs.size, places: [...places] }
      if (!sign) continue
      const { x, y, width } = sign.getBoundingClientRect()
      signs.add(sign)
      places.add([x, y, width].join())
    }
  })
  expect(seen).toEqual({ signs: 2, places: [expect.any(String)] })
})

test('the chosen tab is in sight, also one at the end of many', async ({ app }) => {
  await app.open('/pagesShop/servicearea/shopDetail?code=G30-12B&goodsId=2421902')
  await expect(app.screen.getByRole('tab', { selected: true })).toBeInViewport({ ratio: 1 })
  await app.screen.getByRole('tab').nth(-4).click()
  await expect(app.screen.getByRole('tab', { selected: true })).toBeInViewport({ ratio: 1 })
})

test('a card opens by a key and by a tap anywhere, and keeps its other buttons and its swipe', async ({ app }) => {
  await app.openAs(member, '/pages/shoppingcart/index')
  const row = app.screen.locator('.van-swipe-cell').filter({ hasText: '大盘鸡' })
  await row.getByRole('button', { name: '增加大盘鸡' }).click()
  await expect(row.locator('[aria-live]')).toHaveText('2')
  await app.swipeAside(row)
  await expect(row.getByRole('button', { name: '删除' })).toBeInViewport({ ratio: 0.9 })
  expect(await app.route()).toBe('pages/shoppingcart/index')
  await app.page.reload()

  const name = row.getByRole('button', { name: '大盘鸡', exact: true })
  await name.focus()
  await app.page.keyboard.press('Enter')
  await expect.poll(app.route).toBe('pagesShop/menu/index')
  await app.back()
  const { x, y } = (await row.locator('img').boundingBox())!
  await app.page.touchscreen.tap(x + 20, y + 20)
  await expect.poll(app.route).toBe('pagesShop/menu/index')
})
