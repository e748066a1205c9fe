/*
 * Drives the charging pages through the `app` fixture and compares what a visitor reads there with
 * literal values: free piles, prices by time of day and the ways into charging. A test opens a
 * route, acts on roles and visible texts, and relies on retrying assertions to wait for answers.
 * Failures and altered answers are set up through `app.sandbox.rule` or a Playwright route before
 * the page sends the request concerned. Where a price depends on the hour, the clock is installed
 * before the page opens, so that the app starts with that time.
 */
import { colleague, expect, member, test } from './app'
import { scan } from './scanner'

const station = '/pagesExtras/station/detail?id=24'

test('a visitor sees which charging piles of a brand are free at a service area', async ({ app }) => {
  await app.open('/pagesLz/servicearea/chargingList')
  // The digit after 闲 is part of the pattern, so an article that shows no number of free piles
  // isn't counted among the ten.
  await expect(app.screen.getByRole('article').filter({ hasText: /闲 \d/ })).toHaveCount(10)
  const area = app.screen.getByRole('article').filter({ hasText: '三坪服务区' })
  await area.getByRole('button', { name: '国网 闲 4 / 8' }).click()

  const piles = app.screen.getByRole('article')
  // Matches by pile number or price range. It is found twice under 国网 and must be gone under 蔚来,
  // which shows that the new brand's list replaces the old one instead of being added to it.
  const former = app.screen.getByText(/6500241001|1.051 ~ 1.571/)
  await expect(app.screen.getByRole('tab', { name: '国网' })).toHaveAttribute('aria-selected', 'true')
  await expect(piles).toHaveCount(8)
  await expect(piles.filter({ hasText: '空闲' })).toHaveCount(4)
  await expect(former).toHaveCount(2)
  // A regular expression is matched against the text as it is, so the `s` flag is needed to let
  // `.*` run across line breaks.
  await expect(piles.first()).toHaveText(/空闲.*6500241001.*200v - 750v.*直流接口插头.*80kw.*快充/s)
  await expect(app.screen).toContainText(
    /三坪服务区 奎屯到乌鲁木齐方向.*4 \/ 8.*价格仅为参考.*全部 8\s*超充 0\s*快充 8\s*空闲.*扫码充电/s,
  )

  await app.screen.getByRole('tab', { name: '蔚来' }).click()
  await expect(piles).toHaveCount(2)
  await expect(former).toHaveCount(0)
  // This passes both when the price text is missing and when it is present but not visible.
  await expect(app.screen.getByText('元/度')).toBeHidden()

  await app.screen.getByRole('tab', { name: '通衡' }).click()
  await expect(app.screen).toContainText(/空闲电桩.*1 \/ 4/s)
  await piles.first().getByRole('button', { name: '复制' }).click()
  await expect(app.page.getByText('复制成功')).toBeVisible()
  // The anchors demand exactly ten digits, 65 and eight more, as in 6500241001, so a label copied
  // along with the number would fail.
  expect(await app.copied()).toMatch(/^65\d{8}$/)
  await app.screen.getByRole('tab', { name: '超充' }).click()
  // Brand and speed are chosen independently: picking 超充 must leave 通衡 selected. The array also
  // fixes the number of selected tabs at two, and their order.
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText(['通衡', /超充\s*1/])
  await expect(app.screen.getByRole('tab', { name: '超充' }), 'looks chosen').toHaveCSS('font-weight', '600')
  await expect(piles).toHaveCount(1)
  await expect(piles).toContainText('240kw')
})

/**
 * Each row holds the end of the test's title, the page, the request to falsify and the button's
 * label with the true numbers. The label with no free piles is derived from the last one.
 */
const taken: [where: string, path: string, request: string, free: string][] = [
  ['in the list', '/pagesLz/servicearea/chargingList', '**/getServiceAreaPartitionPageApi', '国网 闲 4 / 8'],
  [
    'at the nearest service area',
    '/pagesLz/servicearea/map?type=3',
    '**/getServiceAreaPartitionPageApi',
    '通衡 闲 3 / 6',
  ],
  ['at a station', station, '**/getStationDetail*', '空闲 4 / 12'],
]
for (const [where, path, request, free] of taken)
  test(`a visitor who comes back to the app sees the new number of free charging piles ${where}`, async ({ app }) => {
    const { page, screen } = app
    // The route has to exist before the page opens, or the first load would already show the true
    // number. The real answer is fetched and only its counts are changed.
    await page.route(request, async route => {
      const response = await route.fetch()
      // The pattern has a single group, so `$10` is read as `$1` followed by a 0: `"idleNum":4`
      // becomes `"idleNum":0`.
      const body = (await response.text()).replace(/("(?:idleNum|dcOffLineCount)":)\d+/g, '$10')
      await route.fulfill({ response, body })
    })
    await app.open(path)
    const count = (text: string) => screen.getByRole('button', { name: text }).first()
    // Without the `g` flag only the first number is replaced, so 国网 闲 4 / 8 turns into 国网 闲 0 / 8
    // and the total stays.
    await expect(count(free.replace(/\d+/, '0'))).toBeVisible()
    // From here on requests get the true numbers again. If the route stayed, a refresh after
    // `lookAway` would still show 0.
    await page.unroute(request)
    await app.lookAway()
    await expect(count(free)).toBeVisible()
  })

test('a charging station that has failed to load appears when the visitor tries again', async ({ app }) => {
  // Both requests fail once, so the first load shows the error and the retry can succeed.
  // Afterwards a pile and the name of the service area must both be there.
  for (const path of ['/getConnectorList', 'getServiceAreaPartitionByCode'])
    await app.sandbox.rule({ path, fail: true, times: 1 })
  await app.open('/pagesLz/servicearea/chargingStationDetail?serviceId=G30-12B')
  await expect(app.screen.getByText('系统繁忙')).toBeVisible()
  // A failed load must not leave the filters or a price standing next to the error message.
  await expect(app.screen.getByText(/全部|元\/度/)).toHaveCount(0)
  await app.screen.getByRole('button', { name: '重新加载' }).click()
  await expect(app.screen.getByRole('article').first()).toBeVisible()
  await expect(app.screen.getByText('三坪服务区')).toBeVisible()
})

test('the price list of a charging station shows which price applies now', async ({ app }) => {
  // 17:50 lies in the period 12:00-18:00. Running the clock for `15:00`, which is fifteen minutes,
  // leads past 18:00 into the next period while the price list stays open.
  await app.page.clock.install({ time: '2026-03-05T17:50:00+08:00' })
  await app.open(station)
  await app.screen.getByRole('button', { name: '价格详情' }).click()
  const current = app.screen.locator('tbody', { hasText: '当前时段' })
  // The first number is the sum of the two after it: 0.5538 + 0.5500 = 1.1038.
  await expect(current).toHaveText(/12:00-18:00.*平台价\s*1.1038\s*0.5538\s*0.5500/)
  await app.page.clock.runFor('15:00')
  // The member price leaves out the service fee of 0.6: 1.5124 - 0.6 = 0.9124, hence the 0.0000 in
  // the last place.
  await expect(current).toHaveText(/18:00-23:00.*平台价\s*1.5124.*会员价\s*0.9124\s*0.9124\s*0.0000/)
  await app.page.getByRole('button', { name: '关闭' }).click()
  await expect(current).toBeHidden()
  // The pieces are joined with `.*`, so they must appear in this order. Inside the strings `\\s`
  // is needed for the pattern to receive `\s`. The counts of the speeds add up to the total: 3 +
  // 12 + 1 = 16.
  await expect(app.screen).toContainText(
    new RegExp(
      [
        '当前时段 18:00 - 23:00.*1.5124 元/度.*服务费 0.6元/度',
        '0.7715\\s*00:00.*1.3862\\s*08:00.*1.1038\\s*12:00.*1.5124\\s*18:00',
        '会员价 0.9124 元/度.*去开通.*停车说明.*免费停车',
        '电桩信息\\s*全部 16\\s*超充 3\\s*快充 12\\s*慢充 1\\s*(空闲|充电|占用).*终端编号.*最大功率',
        '平台价.*1.5124 元/度.*编码充电.*扫码充电',
      ].join('.*'),
      's',
    ),
  )
  await app.screen.getByRole('button', { name: '价格详情' }).click()
  await expect(current).toBeVisible()
})

test('a member sees the lower price for charging only once the back end confirms their membership', async ({ app }) => {
  await app.page.clock.install({ time: '2026-03-05T19:00:00+08:00' })
  const price = app.screen.locator('section', { hasText: '费用信息' })

  await app.sandbox.rule({ path: '/getIsMembershipAndActivity', fail: true })
  await app.openAs(colleague, station)
  await expect(price).toContainText('1.5124 元/度')
  // A missing member price proves nothing until the app has asked about the membership, so the
  // test waits for that request before it checks for the absence.
  await expect.poll(() => app.sandbox.requests('/getIsMembershipAndActivity')).not.toHaveLength(0)
  await expect(price).not.toContainText('会员价')

  // Setting the same path again, this time without `fail`, is what lets the request succeed after
  // the reload.
  await app.sandbox.rule({ path: '/getIsMembershipAndActivity' })
  await app.page.reload()
  await expect(price).toContainText('会员价')
  await expect(price.locator('img')).toHaveAttribute('src', /vip/)
  await expect(price).toContainText(/18:00 - 23:00\s*0.9124 元\/度\s*1.5124元\/度\s*服务费 0.6元/)
})

test('the page that starts the charging gets the pile’s number just as the visitor has typed it', async ({ app }) => {
  await app.open('/pagesLz/chargingQrCode/lixiang?code=6500242001')
  await expect(app.screen.getByPlaceholder('输入充电桩号')).toHaveValue('6500242001')
  // An unencoded & would end the `connectorId` parameter after 45, so the number has to arrive as
  // 45%266.
  await app.screen.getByPlaceholder('输入充电桩号').fill('45&6')
  await app.screen.getByRole('button', { name: '开始充电' }).click()
  await expect(app.page.frameLocator('iframe').getByText('connectorId=45%266')).toBeVisible()
})

test('at a station, drivers get to charging with a pile’s code, and pay for fuel with their own', async ({ app }) => {
  const { screen, page } = app
  await app.open(station)
  // With the scanner's script blocked, the first tap fails. The second tap works only if the app
  // requests the script again instead of keeping the failed result.
  await page.route('**/*ScannerView*.js', route => route.abort())
  await screen.getByRole('button', { name: '扫码充电' }).click()
  await expect(page.getByText('扫码失败，请重试')).toBeVisible()
  await page.unroute('**/*ScannerView*.js')
  await screen.getByRole('button', { name: '扫码充电' }).click()
  await page.getByRole('button', { name: '手动输入' }).click()
  await page.getByPlaceholder('请输入码的内容').fill('https://rvqpen.example/pile/6500241001')
  await page.getByRole('button', { name: '确定' }).click()
  // The search is limited to the named dialog, because the input for the code has a button called
  // 确定 too.
  await page.getByRole('dialog', { name: '确认跳转' }).getByRole('button', { name: '确定' }).click()
  await expect(page.frameLocator('iframe').getByText('/pages/map/index')).toBeVisible()

  await app.open(station)
  await page.reload()
  await screen.getByRole('tab', { name: '油气' }).click()
  await screen.getByRole('button', { name: '前往支付' }).click()
  await screen.getByPlaceholder('请输入手机号').fill(member)
  await screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await screen.getByRole('button', { name: '登录', exact: true }).click()
  // After the login the fuel tab has to be chosen again before the payment can be opened.
  await screen.getByRole('tab', { name: '油气' }).click()
  await screen.getByRole('button', { name: '前往支付' }).click()
  const popup = page.getByRole('dialog', { name: '会员码' })
  await expect(popup).toContainText('林晓路')
  // The code is read from the picture itself and then spent at the back end, so the test also
  // covers what the picture encodes.
  const code = await scan(popup.getByAltText('二维码'))
  const balance = popup.getByRole('definition').first()
  const before = Number(await balance.textContent())
  await app.sandbox.do('useCode', { code, amount: 20 })
  await popup.getByRole('button', { name: '刷新' }).click()
  await expect(balance).toHaveText(String(before - 20))
})

test('a visitor who leaves while the scanner loads can open it when they come back', async ({ app }) => {
  // Changing only the hash keeps the running app and its pending script; a full page load would
  // throw both away.
  const open = async () => {
    await app.page.evaluate(hash => (location.hash = hash), '#/pagesLz/servicearea/chargingList')
    await app.screen.getByRole('button', { name: '我要充电' }).click()
  }
  await app.open('/pages/home/index')
  const script = await app.hold(/ScannerView.*\.js$/)
  await open()
  await app.page.goBack()
  await open()
  // The script is released only after the visitor has left and tapped again, so both taps wait for
  // the same load, and the scanner must open on the page now shown.
  script()
  await app.page.getByRole('button', { name: '手动输入' }).click()
  await app.page.getByPlaceholder('请输入码的内容').fill('https://lixiang.example/?qrcode=6500242001')
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByPlaceholder('输入充电桩号')).toHaveValue('6500242001')
  await app.screen.getByRole('button', { name: '取消' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesLz/servicearea/chargingList')
})

test('a station offers to scan a pile’s code on its charging tab, and to pay on its fuel tab', async ({ app }) => {
  const { screen } = app
  await app.open(station)
  await expect(screen.getByRole('button', { name: '扫码充电' })).toBeVisible()
  await expect(screen).toContainText(/三坪.*综合能源站.*K3517.*16.43km.*快充.*4 \/ 12.*超充.*2 \/ 3.*慢充.*1 \/ 1/s)
  await expect(screen.locator('header img').first()).toHaveAttribute('src', /area/)
  const slow = screen.getByRole('button', { name: '慢充' })
  await slow.click()
  await expect(slow, 'looks chosen').toHaveClass(/border-primary/)
  await screen.getByRole('tab', { name: '油气' }).click()
  await expect(screen.getByRole('tab', { name: '油气' }), 'looks chosen').toHaveClass(/text-primary/)
  await expect(screen).toContainText(/92#\s*￥7.42.*95#\s*￥7.97/s)
  await expect(screen.getByRole('button', { name: '前往支付' })).toBeVisible()
  await expect(screen.getByRole('button', { name: '扫码充电' })).toBeHidden()
})
