/*
 * Plays the app's lotteries in a browser as a member would, and compares what the screen says with
 * the draws that reached the sandbox. A test opens a lottery, often bends a coming answer with a
 * sandbox rule or hold, draws, and then reads the prize, the remaining draws or the points. Rules
 * and prepared prizes have to be in place before the tap they are meant for. The expected numbers
 * build on each other within a test, so an added or removed draw shifts the prizes, counts and
 * balances after it.
 */
import { type App, colleague, expect, member, photo, test } from './app'

/**
 * The ids 11 and 12 also appear as plain numbers where a test draws from elsewhere, so a change
 * here has to be made there too.
 */
const lattice = '/pagesActivities/lattice/index?activityid=11'
const wheel = '/pagesActivities/activities/turntable?activityid=12'
const boxes = '/pagesActivities/activities/blindbox?activityid=13'
const scratchCard = '/pagesActivities/activities/scratch?activityid=14'
const nineGrid = '/pagesActivities/activities/sudoku?activityid=25'

/**
 * A string matches any part of the accessible name, regardless of case. The search is limited to
 * app.screen, while short messages are looked up on app.page.
 */
const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
const draws = (app: App) => app.sandbox.requests('/luck/start')

/** Opens a lottery from the list of lotteries. */
async function enter(app: App, name: RegExp) {
  // Coming through the list instead of straight to an address leaves the list in the browser's
  // history. The test that goes back during a draw needs this to find the lottery's button again.
  await app.openAs(member, '/pages/welfare/index')
  await app.screen.getByRole('tab', { name: '抽奖' }).click()
  await button(app, name).click()
}

/** The prize of the wheel that is highest on the screen, where the pointer is. */
const underPointer = (app: App) =>
  app.screen.locator('.disc p').evaluateAll(prizes => {
    // Top plus bottom is twice the middle, which sorts just like the middle itself: a prize from
    // 100 to 140 gives 240 and comes before one from 300 to 340 with 640. The helper sits inside
    // the callback because the callback runs in the browser, where names from this module don't
    // exist.
    const middle = (prize: Element) => prize.getBoundingClientRect().top + prize.getBoundingClientRect().bottom
    return prizes.sort((a, b) => middle(a) - middle(b))[0]!.textContent
  })

/**
 * Polls because the route changes some time after the click. The expected route has no leading
 * slash, unlike the paths that tests open.
 */
async function follow(app: App, name: string, route: string) {
  await button(app, name).click()
  await expect.poll(app.route).toBe(route)
}

/** Scratches the card, row by row. */
async function scratch(app: App) {
  // An invisible card has no bounding box, and taking null apart throws here, so callers that can
  // run early first wait until the card is enabled.
  const { x, y, width, height } = (await button(app, '刮一刮').boundingBox())!
  const { mouse } = app.page
  await mouse.move(x + 5, y + 5)
  await mouse.down()
  // The strokes zigzag at 10, 30, 50, 70 and 90 percent of the height. On a card of 300 by 150,
  // row 0 ends at 295, 15 and row 1 at 5, 45. The six steps make the mouse report points along the
  // way instead of jumping from edge to edge.
  for (let row = 0; row < 5; row++)
    await mouse.move(x + (row % 2 ? 5 : width - 5), y + (height / 5) * (row + 0.5), { steps: 6 })
  await mouse.up()
}

test('a member’s first draw on the lottery’s wheel is free, and the second costs points', async ({ app }) => {
  await enter(app, /加油大转盘/)
  await expect(app.screen.getByText('剩余抽奖次数：1次')).toBeVisible()
  await expect(app.screen).toContainText(
    /恭喜用户1380 \*{4} 0002抽中了途憩保温杯.*可继续使用80积分抽奖10次.*剩余2680积分.*中奖礼品需当场领取/s,
  )

  // With the next request to this path set to fail, the prize, the claim and the count below still
  // have to come out right.
  await app.sandbox.rule({ path: '/luck/getUserLuckRecord', fail: true, times: 1 })
  const draw = await app.hold('/luck/start', 1)
  await button(app, '开始抽奖').click()
  await expect.poll(() => draws(app)).toHaveLength(1)
  // The list is held after the draw has reached the sandbox but before its answer is let go. So
  // what waits is the count that the page loads after the draw, not the one from its opening.
  const count = await app.hold('/luck/list')
  draw()
  await expect(app.screen.getByRole('dialog')).toContainText('加油满200减10元券')
  await expect(app.screen.getByRole('dialog').locator('img')).toHaveAttribute('src', /type4/)
  expect(await underPointer(app)).toBe('加油满200减10元券')
  await button(app, '立即领取').click()
  await expect(app.page.getByText('领取成功')).toBeVisible()
  // The new count is still held back, so the page can't tell yet whether another draw is free. The
  // button has to stay disabled until count() lets the answer through.
  await expect(button(app, '开始抽奖')).toBeDisabled()
  count()
  await expect(app.screen.getByText('剩余抽奖次数：0次')).toBeVisible()
  expect(await draws(app)).toHaveLength(1)

  await button(app, '开始抽奖').click()
  await expect(app.screen.getByRole('dialog')).toContainText('20积分')
  expect(await underPointer(app)).toBe('20积分')
  // The second draw costs 80 points and wins 20: 2680 - 80 + 20 = 2620. The pages opened next have
  // to show the same balance.
  await expect(app.screen.getByText('剩余2620积分')).toBeVisible()
  await app.open('/pages/mine/index')
  await expect(app.screen.getByText('2620').first()).toBeVisible()
  await app.open('/pagesMember/integral/index')
  await expect(app.screen.getByText('加油大转盘抽奖')).toBeVisible()
  await expect(app.screen.getByText('2620').first()).toBeVisible()
})

test('a member pays no points for a draw if their free draw was just used on another phone', async ({ app }) => {
  await app.openAs(member, wheel)
  await expect(app.screen.getByText('剩余抽奖次数：1次')).toBeVisible()
  // The draw happens after the page has shown one free draw, so the page's count is now out of
  // date when the member taps.
  await app.sandbox.elsewhere('applets/do/luck/start', { id: 12 })
  await button(app, '开始抽奖').click()
  await expect(app.page.getByText('抽奖已完成，请在中奖记录查看')).toBeVisible()
  await expect(app.screen.getByText('剩余抽奖次数：0次')).toBeVisible()
  // An unchanged balance is the proof that the tap didn't turn into a paid draw.
  await expect(app.screen.getByText('剩余2680积分')).toBeVisible()
})

test('a member who has paid at the pump gets from the receipt to the lottery and sees their extra draw', async ({
  app,
}) => {
  const bill = await app.sandbox.do<string>('payAtPump')
  // The bill comes as a web address with a hash in it, while openAs is given the path behind the
  // hash.
  await app.openAs(member, bill.replace('/#', ''))
  await button(app, '去抽奖').last().click()
  // The same wheel offers one free draw in the other tests, so the second one here comes from the
  // payment.
  await expect(app.screen.getByText('剩余抽奖次数：2次')).toBeVisible()
})

test('a member who taps several times quickly makes only one draw', async ({ app }) => {
  await enter(app, /幸运九宫格/)
  await expect(app.screen).toContainText(
    /你还有3次抽奖机会.*使用2680积分抽奖.*立即抽奖消耗60积分.*活动说明\s*每次抽奖机会当日有效/s,
  )
  await app.sandbox.do('drawAgain')
  // The slow answer keeps the first draw open while the other two clicks land. With a quick
  // answer, a later click could count as a draw of its own.
  await app.sandbox.rule({ path: '/luck/start', delay: 2000, times: 1 })
  await button(app, /立即抽奖/).click({ clickCount: 3, delay: 20 })
  await expect(app.screen.locator('[aria-current=true]')).toHaveText('再来一次')
  // Counted after the highlight has settled on its cell, so a second request sent by the quick
  // clicks would already be included.
  expect(await draws(app)).toHaveLength(1)

  await app.sandbox.do('drawPoints')
  await button(app, '再抽一次').click()
  await expect(app.screen.getByRole('dialog')).toContainText('10积分')
  await expect(app.screen.locator('[aria-current=true]')).toHaveText('10积分')
  expect(await draws(app)).toHaveLength(2)
})

// Each row holds a title, the lottery's path, the name of its draw button and the start of the
// expected entry in the record. Without "as const" the fields would share one mixed type, and path
// could no longer be passed as a string.
for (const [name, path, tap, won] of [
  ['wheel', wheel, '开始抽奖', /^三等奖\s*加油满200减10元券\s*中奖时间： 20/],
  ['lattice', lattice, /GO/, /^二等奖\s*途憩保温杯 500ml/],
  ['blind boxes', boxes, '盲盒1', /^四等奖\s*纯棉毛巾 三条装/],
  ['scratch card', scratchCard, '刮一刮', /^六等奖\s*66积分/],
  ['nine-grid', nineGrid, /立即抽奖/, /^三等奖\s*加油满200减10元券/],
] as const)
  test(`a lottery draw whose answer gets lost counts only once: ${name}`, async ({ app }) => {
    await app.openAs(member, path)
    // The scratch card draws by strokes instead of a tap, but its button name still serves for the
    // checks on being enabled or disabled.
    const draw = () => (path === scratchCard ? scratch(app) : button(app, tap).click())
    await expect(button(app, tap)).toBeEnabled()
    await app.sandbox.rule({ path: '/luck/start', lose: true, times: 1 })
    // The look whether the draw has counted gets lost, too.
    const loseLook = () => app.sandbox.rule({ path: '/luck/list', drop: true, times: 1 })
    // The drop rule is armed just as the draw leaves the page. Armed earlier, its single use could
    // be spent on a list request from the opening of the page, and the look after the draw would
    // succeed.
    await app.page.route('**/luck/start', route => loseLook().then(() => route.continue()), { times: 1 })
    await draw()
    await expect(app.page.getByText('暂时查不到结果')).toBeVisible()
    // This second attempt must not send a new draw. It makes the page look again, and this time it
    // learns that the first one has counted, which is why one request is expected below.
    await draw()
    await expect(app.page.getByText('抽奖已完成，请在中奖记录查看')).toBeVisible()
    // The next draw may cost points, so the member has to read this message first.
    await expect(button(app, tap)).toBeDisabled()
    expect(await draws(app)).toHaveLength(1)
    await button(app, /记录/).click()
    await expect(app.screen.locator('article').first()).toHaveText(won)
  })

test('a member who leaves during their last free draw sees afterwards that no free draw is left', async ({ app }) => {
  await enter(app, /加油大转盘/)
  await app.sandbox.rule({ path: '/luck/start', delay: 4000, times: 1 })
  await button(app, '开始抽奖').click()
  // Leaves only once the draw has reached the sandbox; going back earlier could cancel the
  // request, and the free draw would remain.
  await expect.poll(async () => (await draws(app)).length).toBe(1)
  await app.page.goBack()
  await button(app, /加油大转盘/).click()
  // The locator finds the line by part of its text, and toHaveText then compares the whole line
  // and retries, so an older count may show briefly but has to give way to 0.
  await expect(app.screen.getByText('剩余抽奖次数：')).toHaveText('今日剩余抽奖次数：0次')
})

test('a scratch card shows its prize even if the answer comes late', async ({ app }) => {
  await app.openAs(member, scratchCard)
  // The two rounds use up the card's two free scratches. The first wins points and ends with a
  // claim, the second wins nothing and ends with the button for another try.
  for (const [prize, next] of [
    ['66积分', '立即领取'],
    ['谢谢参与', '再抽一次'],
  ] as const) {
    await expect(button(app, '刮一刮')).toBeEnabled()
    // The answer takes longer than the strokes, so the card is already scratched when the prize
    // becomes known.
    await app.sandbox.rule({ path: '/luck/start', delay: 1500, times: 1 })
    // One stroke uncovers only a part of the card.
    await button(app, '刮一刮').dragTo(button(app, '刮一刮'), { targetPosition: { x: 5, y: 5 } })
    await expect(button(app, '刮一刮')).toHaveAttribute('tabindex', '0')
    await scratch(app)
    await expect(app.screen.getByRole('dialog')).toContainText(prize)
    await app.screen.getByRole('dialog').getByRole('button', { name: next }).click()
    await expect(app.screen.getByRole('dialog')).toBeHidden()
  }
  await expect(app.screen.getByText('今日剩余刮奖次数: 0次')).toBeVisible()
  // With no scratches left, rubbing the card again must not send a request: the number stays at
  // the two from the loop.
  await scratch(app)
  expect(await draws(app)).toHaveLength(2)
})

test('a member who scratches a card with the keyboard sees the prize', async ({ app }) => {
  await enter(app, /好运刮刮乐/)
  await expect(app.screen).toContainText(
    /今日剩余刮奖次数: 2次.*恭喜用户1380 \*{4} 0002抽中了途憩保温杯.*活动规则\s*1、中奖礼品需当场领取/s,
  )
  // Reads the red value, from 0 to 255, of one pixel near the corner. A canvas that hasn't been
  // painted gives 0, so a value above 150 shows that the light cover is drawn.
  const corner = () =>
    button(app, '刮一刮').evaluate((card: HTMLCanvasElement) => card.getContext('2d')!.getImageData(1, 1, 1, 1).data[0])
  await expect.poll(corner, 'the silver of the cover').toBeGreaterThan(150)
  // The list is kept away for eight seconds, so the prize has to appear without waiting for the
  // new count.
  await app.sandbox.rule({ path: '/luck/list', delay: 8000, times: 1 })
  await button(app, '刮一刮').press('Enter')
  await expect(app.screen.getByRole('dialog')).toContainText('66积分')
  // The prize also stands on the card.
  await expect(app.screen.getByText('66积分', { exact: true })).toHaveCount(2)
})

test('a member has several seconds to read why a card couldn’t be scratched', async ({ app }) => {
  await app.openAs(member, scratchCard)
  await app.sandbox.rule({ path: '/luck/start', fail: { msg: '活动太火爆了' }, times: 1 })
  await expect(button(app, '刮一刮')).toBeEnabled()
  await scratch(app)
  const reason = app.page.getByText('活动太火爆了')
  await expect(reason).toBeVisible()
  // The page's clock is moved on instead of waiting: the message must outlast 3.5 seconds and be
  // gone after 3.5 + 3 = 6.5.
  await app.page.clock.runFor(3500)
  await expect(reason).toBeVisible()
  await app.page.clock.runFor(3000)
  await expect(reason).toBeHidden()
})

test('a member who taps on two blind boxes at once makes only one draw', async ({ app }) => {
  await enter(app, /惊喜盲盒/)
  await expect(button(app, '盲盒1')).toBeEnabled()
  // Both clicks run in one go inside the page, so it gets no chance to redraw between them. Two
  // separate Playwright clicks would let the page disable the second box first.
  await app.page.evaluate(() => {
    for (const name of ['盲盒1', '盲盒6']) document.querySelector<HTMLElement>(`[alt=${name}]`)!.click()
  })
  await expect(app.screen.getByRole('dialog')).toContainText('纯棉毛巾')
  expect(await draws(app)).toHaveLength(1)
  await expect(app.screen).toContainText(
    /今日抽奖次数：3次.*剩余3次机会\s*可继续使用50积分抽奖.*剩余2680积分.*恭喜用户.*活动规则\s*1、中奖礼品/s,
  )
})

test('the name that a winner types for a parcel stays when their last used address loads late', async ({ app }) => {
  await app.openAs(member, lattice)
  await expect(app.screen).toContainText(
    /恭喜用户天山来客 1380 \*{4} 0002抽中了途憩保温杯.*您还有3次抽奖机会.*分享给好友再得 1 次机会/s,
  )
  await expect(app.screen.locator('img').first()).toHaveAttribute('src', /luck_bg/)
  await app.sandbox.rule({ path: '/getRecentlyLuckDrawShippingAddress', delay: 2500 })
  await button(app, /GO/).click()
  const cell = app.screen.locator('[aria-current=true]')
  const popup = app.screen.getByRole('dialog')
  await expect(popup).toContainText('途憩保温杯 500ml')
  await expect(cell).toHaveText('途憩保温杯 500ml')
  await app.screen.getByPlaceholder('姓名').fill('林小路')
  // The late address has to be in before the form is sent, otherwise the check of the sent name
  // couldn't notice that it had been overwritten.
  await app.answers()
  await button(app, '提交').click()
  await expect(app.page.getByText('请输入联系号码')).toBeVisible()
  await app.screen.getByPlaceholder('电话号码').fill('1380')
  await button(app, '提交').click()
  await expect(app.page.getByText('请输入正确的手机号码')).toBeVisible()
  await app.screen.getByPlaceholder('电话号码').fill('13800000001')
  await app.screen.getByPlaceholder('请输入详细地址，包含省市区').fill('乌鲁木齐市友好北路1号')
  await button(app, '提交').click()
  await expect(app.page.getByText('提交成功')).toBeVisible()
  expect((await app.sandbox.requests('/addLuckDrawShippingAddress'))[0].data).toMatchObject({ sname: '林小路' })
  await button(app, /GO/).click()
  await expect(popup).toContainText('10积分')
  await expect(cell).toHaveText('10积分')
  // Three draws at the start, less the parcel and the 10 points, leave one.
  await expect(app.screen.getByText('您还有1次抽奖机会')).toBeVisible()
  await popup.getByText('关闭').click()
  // Closing the prize brings up another dialog, the invitation to share, so the two have to be
  // told apart by their text.
  await expect(popup.filter({ hasText: '10积分' })).toHaveCount(0)
  await expect(popup.filter({ hasText: '分享给好友' })).toBeVisible()
})

test('a member who shares a lottery gets another draw', async ({ app }) => {
  // Has to be registered before the page opens, because init scripts run ahead of the page's own.
  // The first share fails as if the member had closed the share sheet, the second succeeds and
  // keeps the link on window for the test to read.
  await app.page.addInitScript(() => {
    const outcomes = [new DOMException('', 'AbortError'), undefined]
    const share = async (data: ShareData) => {
      const failure = outcomes.shift()
      if (failure) throw failure
      Object.assign(window, { shared: data.url })
    }
    Object.defineProperty(navigator, 'share', { value: share })
  })
  await app.openAs(member, lattice)
  await button(app, '分享给好友').click()
  // A request that must not come can't be waited for, so a fixed pause gives it time to show up.
  await app.page.waitForTimeout(700)
  expect(await app.sandbox.requests('/luck/getlucknumber')).toHaveLength(0)
  await button(app, '分享给好友').click()
  await expect(app.screen.getByText('您还有4次抽奖机会')).toBeVisible()
  const link = await app.page.evaluate(() => (window as unknown as { shared: string }).shared)

  // A page made from the browser gets its own context, without the member's login or storage. It
  // therefore stands for a friend's phone, where the colleague has to log in before the shared
  // lottery appears.
  const phone = await app.page.context().browser()!.newPage()
  await phone.addInitScript(() => localStorage.setItem('agreeAppYSUS', 'true'))
  await phone.goto(link)
  await phone.getByRole('tab', { name: '账号登录' }).click()
  await phone.getByPlaceholder('请输入手机号').fill(colleague)
  await phone.getByPlaceholder('请输入6-16位密码').fill('demo1234')
  await phone.getByRole('button', { name: '登录', exact: true }).click()
  await expect(phone.getByText('您还有3次抽奖机会')).toBeVisible()
  await phone.close()
})

test('a member whose browser can’t share gets another draw for copying the lottery’s link', async ({ app }) => {
  await app.page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  // Uses up the three free draws of lottery 11 before the page opens, so that the one draw shown
  // later can only come from sharing.
  for (let draw = 0; draw < 3; draw++) await app.sandbox.elsewhere('applets/do/luck/start', { id: 11 })
  await enter(app, /九宫抽/)
  await button(app, /GO/).click()
  await expect(app.page.getByText('抽奖次数已用完')).toBeVisible()
  await button(app, '分享给好友').click()
  await expect(app.page.getByText('链接已复制，快去粘贴给好友吧')).toBeVisible()
  await expect(app.screen.getByText('您还有1次抽奖机会')).toBeVisible()
  await expect(app.page.getByText('分享成功，获得1次抽奖机会')).toBeVisible()

  await app.sandbox.do('drawParcel')
  await button(app, /GO/).click()
  await expect(app.screen.getByPlaceholder('姓名')).toHaveValue('林晓路')
  await expect(app.screen.getByPlaceholder('请输入详细地址')).toHaveValue(/天山区人民路 12 号/)
})

test('a winner can claim a prize later on, with photos of their identity card', async ({ app }) => {
  await app.sandbox.do('drawAgain')
  await app.openAs(member, wheel)
  await button(app, '开始抽奖').click()
  await expect(button(app, '再抽一次')).toBeVisible()
  await app.sandbox.do('drawParcel')
  await button(app, '再抽一次').click()
  await button(app, '立即领取').click()
  await expect(app.screen.getByPlaceholder('收件人')).toBeVisible()
  // Leaves the address form unsent, so the prize is still unclaimed and has to be completed from
  // the record.
  await app.page.goBack()
  await follow(app, '中奖记录 >', 'pagesActivities/lattice/record')
  await follow(app, '填写收货信息', 'pagesActivities/activities/info')

  // Starts listening for the file chooser before the click, since the event could otherwise pass
  // unnoticed. After the first photo, first() lands on the place that is still empty.
  const add = async () => {
    const chooser = app.page.waitForEvent('filechooser')
    await button(app, '添加图片').first().click()
    await (await chooser).setFiles(photo())
  }
  const submit = () => button(app, '确认提交').click()
  // The exact match is needed because other placeholders, such as 请输入收货地址, begin with the same
  // word.
  await app.screen.getByPlaceholder('请输入', { exact: true }).fill('林晓路')
  await add()
  await submit()
  await expect(app.page.getByText('请上传身份证照')).toBeVisible()
  await add()
  await app.sandbox.rule({ path: '/getUpdateFilePath', fail: true, times: 1 })
  await submit()
  await expect(app.page.getByText('图片上传失败,请重新上传')).toBeVisible()
  await submit()
  await expect(app.page.getByText('请输入收货人名称')).toBeVisible()
  for (const [hint, text] of Object.entries({
    收件人: '林晓路',
    手机号码: '13800000001',
    请输入收货地址: '友好北路1号',
  }))
    await app.screen.getByPlaceholder(hint).fill(text)
  await app.sandbox.rule({ path: '/addLuckDrawShippingAddress', fail: { msg: '收货地址超出配送范围' }, times: 1 })
  await submit()
  await expect(app.page.getByText('收货地址超出配送范围')).toBeVisible()
  await expect(app.screen.getByPlaceholder('请输入收货地址')).toHaveValue('友好北路1号')
  await submit()
  await expect(button(app, '修改收货地址')).toBeVisible()
  // Two photos and one failed attempt make three. The later submits, stopped by a missing name or
  // refused by the server, must not upload the photos again.
  expect(await app.sandbox.requests('/getUpdateFilePath')).toHaveLength(3)
  const [{ data }] = await app.sandbox.requests('/addLuckDrawShippingAddress')
  expect(JSON.parse(String(data.information))).toMatchObject({ name: '林晓路', front: /^http/, opposite: /^http/ })

  await follow(app, '修改收货地址', 'pagesActivities/activities/info')
  // The address is decoded first because Chinese characters are percent-encoded in it, and the
  // pattern would miss them.
  expect(decodeURIComponent(app.page.url())).not.toMatch(/13800000001|友好北路/)
})

test('the address that a winner types is still there after a reload', async ({ app }) => {
  await app.openAs(member, '/pagesActivities/activities/info')
  const place = app.screen.getByLabel('收货地址')
  await place.fill('友好北路1号')
  // A reload clears the page's memory, so the text can only come back from something the page has
  // stored.
  await app.page.reload()
  await expect(place).toHaveValue('友好北路1号')
})

test('a printed code opens the lottery that it names', async ({ app }) => {
  // The scene is encoded twice: k%253D25 becomes k%3D25 and then k=25. It has to win over
  // activityid=16, which on its own leads to the message about the missing nine-grid below.
  await app.openAs(member, '/pagesActivities/activities/sudoku?scene=k%253D25&activityid=16')
  await expect(button(app, /立即抽奖/)).toContainText('消耗60积分')
  // A list makes the check cover the number and order of the cells as well: 6 + 3 = 9. The
  // selector without a value finds the cells whether or not they are highlighted.
  await expect(app.screen.locator('[aria-current]')).toContainText([
    ...['U型护颈枕', '再来一次', '10积分', '应急启动电源', '谢谢参与', '现磨咖啡券'],
    ...['3元余额', '加油满200减10元券', '天山矿泉水'],
  ])
  await expect(app.screen.locator('[aria-current] img').first()).toHaveAttribute('src', /goods/)
  await app.open('/pagesActivities/activities/sudoku?activityid=16')
  await expect(app.page.getByText('请配置9宫格页面')).toBeVisible()
  await expect(app.screen.getByText('一等奖')).toBeVisible()
})
