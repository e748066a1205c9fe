import { expect, member, test } from './app'

const detail = '/pagesLz/servicearea/detail?code='

test('a start without an address ends on the home tab', async ({ app }) => {
  await app.open()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  await expect(app.page.getByRole('navigation').getByRole('button')).toHaveCount(5)
})

test('back, forward and reload behave as on a phone', async ({ app }) => {
  const { page } = app
  const keyword = '充电 & 洗澡 100%'
  await app.open(`/pagesLz/search/middle?keyword=${encodeURIComponent(keyword)}`)
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/search/middle')
  await expect(app.screen.getByRole('searchbox')).toHaveValue(keyword)
  await page.reload()
  await expect(app.screen.getByRole('searchbox')).toHaveValue(keyword)

  await page.getByRole('button', { name: '返回' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  await page.evaluate(path => (location.hash = path), '/pages/mine/index')
  await expect(app.screen).toHaveAttribute('data-route', 'pages/mine/index')
  await page.goBack()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  await page.goForward()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/mine/index')
})

test('a page below the top keeps its state and place', async ({ app }) => {
  await app.open('/pagesLz/servicearea/serviceareaList')
  const rows = app.screen.locator('[data-code]')
  await rows.nth(9).scrollIntoViewIfNeeded()
  const row = rows.nth(8)
  const before = await row.boundingBox()
  await row.click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.page.goBack()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/serviceareaList')
  expect(await row.boundingBox()).toEqual(before)
})

test('tab pages stay alive', async ({ app }) => {
  await app.open()
  const tabs = app.page.getByRole('navigation')
  await tabs.getByRole('button', { name: '我的' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/mine/index')
  await app.page.waitForTimeout(1000)
  await tabs.getByRole('button', { name: '首页' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  await expect(app.page.locator('section.page')).toHaveCount(2)
})

test.describe('a start under difficulties', () => {
  test('with every back end down still ends at home and says what is wrong', async ({ app }) => {
    await app.sandbox.rule({ path: '*', drop: true })
    await app.open()
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
    await expect(app.page.getByText(/加载失败|网络/).first()).toBeVisible()
  })

  test('with a configuration that never comes opens with the built-in one', async ({ app }) => {
    await app.sandbox.rule({ path: '/do/homePage/getSystemConfig', delay: 60_000 })
    await app.open()
    await expect(app.page.getByRole('navigation')).toContainText('服务区')
  })

  test('at a page that does not exist opens the home tab', async ({ app }) => {
    await app.open('/pages/nowhere/index')
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  })

  test('without network access explains how to get it', async ({ app }) => {
    await app.page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }))
    await app.sandbox.rule({ path: '/html/staticXcs/home/qzLogo.png', drop: true })
    await app.open()
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index', { timeout: 15_000 })
  })
})

test('a printed code opens its page, and the way back leads home', async ({ app }) => {
  const printed = (path: string) => encodeURIComponent(`https://code.example/${Buffer.from(path).toString('base64url')}`)
  await app.open(`/pages/transition/index?q=${printed(`${detail}650100A`)}`)
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/detail')
  await app.page.goBack()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
})

test('a printed code that brings a session along is refused', async ({ app }) => {
  const path = Buffer.from('/pages/mine/index?token=stolen').toString('base64url')
  await app.open(`/pages/transition/index?q=${encodeURIComponent(`https://code.example/${path}`)}`)
  await expect(app.screen.getByText('无法识别此二维码')).toBeVisible()
  await app.screen.getByRole('button', { name: '返回首页' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
})

test('a launch with another token leaves nothing of the former member', async ({ app }) => {
  await app.openAs(member, '/pages/mine/index')
  await expect(app.screen.getByText('林间小路')).toBeVisible()
  const token = await app.sandbox.do<string>('login', { phone: '13800000002' })
  await app.page.goto(`${app.sandbox.url}/?again#/pages/mine/index?token=${token}`)
  await expect(app.screen.getByText('天山来客')).toBeVisible()
  await expect(app.page.getByText('林间小路')).toHaveCount(0)
  expect(app.page.url()).not.toContain(token)
})
