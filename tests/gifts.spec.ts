/*
 * Walks a member through activating, renewing and using coupons and collecting gifts, in a browser
 * page with a sandbox as back end. Each test opens a page through app, taps what a member would
 * tap and checks the texts that appear. Rules given to the sandbox bend its answers, so a rule has
 * to be set before the tap whose request it is meant for. Where the screen can't prove enough, the
 * tests count the requests that the sandbox has recorded.
 */
import { expect, member, test, type App } from './app'
import { scan } from './scanner'

/**
 * Searches the whole page, so it also finds buttons outside app.screen. Names match by substring
 * unless exact is set, and then 确定 would also match 确定核销.
 */
const button = (app: App, name: string) => app.page.getByRole('button', { name, exact: true })
const coupon = (app: App, name: string) => app.screen.getByRole('article').filter({ hasText: name })

/**
 * Expects the question for a plate to be open already. It judges no result, so that a test can
 * call it again after a plate was refused.
 */
async function typePlate(app: App, plate: string) {
  await app.page.getByRole('button', { name: /^第1位/ }).click()
  // Looping over a string gives one character at a time, so 新AD66688 makes eight taps. Should
  // several buttons bear the same character, last() takes the one furthest down, where a plain
  // click would fail on more than one match.
  for (const key of plate) await button(app, key).last().click()
  await button(app, '完成').click()
  await button(app, '确定').click()
}

async function openParking(app: App) {
  await app.openAs(member, '/pagesMember/coupon/index')
  await coupon(app, '货车停车时效券').click()
  // Once the QR code is visible, the details of the coupon have arrived, so callers can count
  // requests or move the clock from here.
  await expect(app.screen.getByRole('img', { name: '二维码' })).toBeVisible()
}

test('a member activates a parking coupon with a car plate that no other member uses', async ({ app }) => {
  await openParking(app)
  await expect(app.screen).toContainText(
    /时效券货车停车时效券 ?立即激活 ?您可在激活后使用该券.*转赠好友.*不可用时间时段：每周的:\s+星期五 18:00:00-22:00:00激活后可使用时长：30天.*5、时效券激活后/,
  )
  await button(app, '立即激活').click()
  await button(app, '确定').click()
  await expect(app.page.getByText('请输入车牌')).toBeVisible()
  // The two refusals differ: 新270365 has a digit where 新B70365 has a letter and fails as
  // malformed, while the second is well formed but belongs to another member.
  await typePlate(app, '新270365')
  await expect(app.page.getByText('请输入正确的车牌号码')).toBeVisible()
  await typePlate(app, '新B70365')
  await expect(app.page.getByText('该车牌已被其他会员绑定')).toBeVisible()
  // Only one request gets the 502, and the plate isn't typed again, so the activation has to
  // succeed in spite of that one failure.
  await app.sandbox.rule({ path: '/coupon/bingingCoupon', status: 502, times: 1 })
  await typePlate(app, '新AD66688')
  await expect(app.screen.getByText('剩余30天')).toBeVisible()
  await expect(app.screen.getByText('绑定车辆').locator('..')).toContainText('新AD66688')
  await expect(button(app, '立即激活')).toHaveCount(0)
})

test('the code of a parking coupon is renewed every five minutes', async ({ app }) => {
  await openParking(app)
  // Subtracts the request that loaded the page, so that only renewals count. A renewal that fails
  // counts too.
  const renewals = async () => (await app.sandbox.requests('/coupon/getCouponDetails')).length - 1
  await app.page.clock.fastForward('04:50')
  expect(await renewals()).toBe(0)
  await app.sandbox.rule({ path: '/coupon/getCouponDetails', fail: { msg: '网络繁忙' }, times: 1 })
  // 4:50 and 0:15 make 5:05, just past the first renewal, which is the one that fails. The next
  // 5:05 must bring a second one, so a failure may not stop the renewing.
  await app.page.clock.fastForward('00:15')
  await expect(app.page.getByText('网络繁忙')).toBeVisible()
  await app.page.clock.fastForward('05:05')
  await expect.poll(renewals).toBe(2)
  // Four minutes after the second renewal the code is still valid, so coming back must not fetch
  // another.
  await app.lookAway(() => app.page.clock.fastForward('04:00'))
  expect(await renewals()).toBe(2)
  // By now ten minutes have passed since the last renewal, yet coming back brings one request, not
  // one for each five minutes missed.
  await app.lookAway(() => app.page.clock.fastForward('06:00'))
  await expect.poll(renewals).toBe(3)
  await button(app, '每5分钟自动刷新').click()
  await expect.poll(renewals).toBe(4)
})

test('a coupon that a member uses with a station’s printed code disappears from their list', async ({ app }) => {
  await app.openAs(member)
  await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
  await app.page.goto(`${app.sandbox.url}/sandbox`)
  await app.page.getByRole('link', { name: "A station's code" }).click()
  await expect(app.screen.getByText('核销点：')).toContainText('综合能源站')

  await coupon(app, '途憩保温杯').getByRole('button', { name: '立即核销' }).click()
  await expect(app.page.getByText('途憩保温杯 × 1')).toBeVisible()
  await button(app, '确定核销').click()
  await app.sandbox.rule({ path: '/coupon/confirmWriteOff', lose: true, times: 1 })
  // The page and the warning both have a button 确定核销, so this one is looked up inside the dialog.
  // Locators search anew at each use, which lets agree serve the second coupon as well.
  const warning = app.page.getByRole('dialog').filter({ hasText: '请您仔细核对订单' })
  const agree = warning.getByRole('button', { name: '确定核销' })
  await agree.click()
  await button(app, '继续核销').click()
  // Matching against an array also checks its length: one tap may send one confirmation, even when
  // the rule above interferes with it.
  expect(await app.sandbox.requests('/coupon/confirmWriteOff')).toMatchObject([
    { data: { shopId: expect.any(Number), couponNum: expect.any(Number), source: 1 } },
  ])
  await expect(coupon(app, '标准洗车')).toBeVisible()
  await expect(coupon(app, '途憩保温杯')).toHaveCount(0)

  // A coupon for several uses stays in the list, with one use less.
  await coupon(app, '标准洗车').getByRole('button', { name: '立即核销' }).click()
  await button(app, '确定核销').click()
  // With the list of coupons failing as well, the app can't tell at once how the write-off ended,
  // and shows the error.
  await app.sandbox.rule({ path: '/coupon/getAllCoupon', fail: { msg: '系统繁忙' }, times: 1 })
  await app.sandbox.rule({ path: '/coupon/confirmWriteOff', lose: true, times: 1 })
  await agree.click()
  await expect(app.page.getByText('系统繁忙')).toBeVisible()
  await agree.click()
  await expect(button(app, '继续核销')).toBeVisible()
  // Two requests for two coupons: the second tap on agree reached the success button without
  // confirming the same use again.
  expect(await app.sandbox.requests('/coupon/confirmWriteOff')).toHaveLength(2)
})

test('a member without a station’s printed code can choose the station where they use a coupon', async ({ app }) => {
  await app.openAs(member, '/pagesMember/writeoff/index')
  const station = app.screen.getByRole('button', { name: '核销点：' })
  await expect(station).toContainText('综合能源站')
  await expect(coupon(app, '标准洗车')).toBeVisible()
  const first = await station.textContent()
  await station.click()
  // Picks the item right after the selected one, so the test needs no station's name, only that
  // another one follows.
  await app.page.locator('.van-picker-column__item--selected + *').click()
  await button(app, '确认').click()
  await expect(station).not.toHaveText(first!)

  await app.screen.getByPlaceholder('请输入券名查询').fill('保温杯')
  await button(app, '搜索').click()
  await expect(coupon(app, '标准洗车')).toHaveCount(0)
  await expect(coupon(app, '途憩保温杯')).toHaveText(/礼品券凭券到站内兑换有效期至20\d\d-\d\d-\d\d ?立即核销/)
  await coupon(app, '途憩保温杯').getByRole('button', { name: '详细信息' }).click()
  await expect(coupon(app, '途憩保温杯')).toContainText(/使用说明：凭券到站内便利店领取，颜色随机。有效期限：20/)
  await button(app, '清空').click()
  await expect(coupon(app, '标准洗车')).toBeVisible()
})

test('a gift shows its code although the back end sends the code as a number', async ({ app }) => {
  await app.sandbox.rule({ path: '/gift/getUserPreSendById', numbers: true })
  await app.openAs(member, '/pagesMember/gift/index')
  await app.screen.getByRole('button', { name: /天山矿泉水/ }).click()
  // Given an array, toHaveText also checks the number of elements: there must be exactly one span,
  // and its whole text must be 7.
  await expect(app.screen.getByLabel('7').locator('span')).toHaveText(['7'])
})

test('a gift that was handed over shows as collected, and can’t be opened again', async ({ app }) => {
  await app.openAs(member, '/pagesMember/gift/index')
  const water = app.screen.getByRole('button', { name: /天山矿泉水/ })
  await expect(water).toHaveText(/天山矿泉水×2加油满200元赠送领取日期：20\d\d-.*领取$/)
  await expect(water.locator('img')).toHaveAttribute('src', /entity/)
  await water.click()
  await expect(app.screen.getByText('天山矿泉水x2')).toBeVisible()
  // The gift is handed over while its code is open, so the list has to show a newer state on
  // return than the one it was left with.
  await app.sandbox.do('handOverGift')
  await app.page.goBack()
  await expect(water).toContainText('已领取')
  await expect(water).toBeDisabled()

  // Holds back the answer for the coupons, so that it arrives after the member has moved on to the
  // points. A late answer must not replace the list of the chosen tab.
  await app.sandbox.rule({ path: '/gift/getGiftPage', delay: 800, times: 1 })
  await app.screen.getByRole('tab', { name: '优惠券' }).click()
  await app.screen.getByRole('tab', { name: '积分' }).click()
  const points = app.screen.getByRole('button', { name: /已到账/ })
  await expect(points).toHaveCount(10)
  await expect(points.first()).toBeDisabled()
  // Without this wait the check below would pass before the delayed answer had come.
  await app.answers()
  await expect(app.screen.getByText('现磨咖啡')).toHaveCount(0)

  // The const assertion keeps each pair a tuple, so kind is a string and text a pattern rather
  // than either being both.
  for (const [kind, text] of [
    ['余额', /会员卡余额×5充值活动奖励.*已领取$/],
    ['抽奖券', /抽奖机会×1每日签到.*已到账$/],
  ] as const) {
    await app.screen.getByRole('tab', { name: kind }).click()
    await expect(app.screen.getByRole('button', { name: '领取日期' })).toHaveText(text)
  }
  await app.screen.getByRole('tab', { name: '优惠券' }).click()
  const coffee = app.screen.getByRole('button', { name: /现磨咖啡礼品券×1.*核销/ })
  await coffee.click()
  await expect(app.screen.getByRole('heading', { name: '礼品券', exact: true })).toBeVisible()
  // Uses the text read from the picture itself, which proves that the QR code shown is one the
  // back end accepts.
  await app.sandbox.do('useCode', { code: await scan(app.screen.getByRole('img', { name: '二维码' })) })
  await app.page.goBack()
  await expect(app.screen.getByRole('button', { name: /现磨咖啡礼品券×1.*已领取/ })).toBeDisabled()
})
