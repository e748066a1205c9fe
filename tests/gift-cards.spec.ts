/*
 * Follows the gift cards that a member already holds: giving money from them to a friend, binding
 * them, paying with them, adding one bought in a shop, and reading the records of all this. The
 * helpers find a card or a tab by its text and walk through the giving form, from the search for
 * the friend to the last prompt. Where both sides of a gift matter, a second browser context plays
 * the friend against the same sandbox. The sandbox also delays, drops or fails answers, so that
 * tests can check balances and recorded requests after a gift whose outcome the app didn't learn
 * at once.
 */
import type { Browser } from '@playwright/test'
import { App, colleague, expect, member, test, todayAt } from './app'

const general = '服务区餐饮通用提货券'
/**
 * `tab=1` opens the member's own cards; without it the same page shows the mall.
 */
const mine = '/pagesLz/giftCard/index?tab=1'

/**
 * May match several cards of one name, in which case the caller has to pick one with `.first()`.
 */
const card = (app: App, name: string) => app.screen.getByRole('article').filter({ hasText: name })
/**
 * Not exact, because a tab's label can end in a count, as in "待接收(1)".
 */
const list = (app: App, name: string) => app.screen.getByRole('tab', { name })
const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()
/**
 * Kept to the dialog and to the exact name, so that "确认赠送" on the page behind it is never pressed
 * instead.
 */
const agree = (app: App) => app.page.getByRole('dialog').getByRole('button', { name: '确认', exact: true }).click()

/**
 * A new context has its own storage, so the friend's login doesn't replace the member's. Both apps
 * share one sandbox, which is how a gift sent by one reaches the other.
 */
async function friend(browser: Browser, { sandbox }: App): Promise<App> {
  const app = new App(await (await browser.newContext()).newPage(), sandbox)
  await app.openAs(colleague, mine)
  return app
}

/**
 * Waits for the friend's name to show, because the form refuses a gift until the search has found
 * someone.
 */
async function chooseFriend(app: App) {
  await app.screen.getByPlaceholder('输入手机号').fill(colleague)
  await press(app, '查询')
  await expect(app.screen).toContainText(`天山来客${colleague}`)
}

/**
 * Needs the list of cards on the screen, and returns once the prompt is agreed to, without waiting
 * for a result: callers use it for gifts that succeed and for one that is refused.
 */
async function give(app: App, amount: number) {
  await card(app, general).getByRole('button', { name: '赠 送' }).click()
  await chooseFriend(app)
  await app.screen.getByLabel('赠送金额').fill(String(amount))
  await app.screen.getByLabel('赠送留言').fill('路上小心')
  await press(app, '确认赠送')
  await agree(app)
}

test('a friend can accept money from a gift card, and the giver gets back what is refused or withdrawn', async ({
  app,
  browser,
}) => {
  test.slow()
  await app.openAs(member, mine)
  const total = app.screen.locator('header').filter({ hasText: '提货券余额' })
  await expect(total).toContainText('¥212.50共计3张卡')
  const other = await friend(browser, app)

  // After the gift, the list of cards shows, and not the page with the card's old balance.
  await card(app, general).click()
  await press(app, '赠 送')
  await chooseFriend(app)
  await press(app, '确认赠送')
  await expect(app.page.getByText('请输入有效的赠送金额')).toBeVisible()
  await press(app, '全部赠送')
  await expect(app.screen.getByLabel('赠送金额')).toHaveValue('100')
  // Digits after the second decimal are cut off, not rounded: 100.019 becomes 100.01 and not
  // 100.02. That is still one cent above the balance of 100, so it also serves to test the limit.
  await app.screen.getByLabel('赠送金额').fill('100.019')
  await expect(app.screen.getByLabel('赠送金额')).toHaveValue('100.01')
  await press(app, '确认赠送')
  await expect(app.page.getByText('赠送金额不能超过可用余额')).toBeVisible()
  await app.screen.getByLabel('赠送金额').fill('50')
  await press(app, '确认赠送')
  await expect(app.page.getByRole('dialog')).toContainText(`是否确认将${general}50元赠送给天山来客(${colleague})`)
  await agree(app)
  // The money leaves the giver as soon as the gift is sent, before the friend accepts: 212.50 − 50
  // = 162.50. The card itself stays, so there are still three.
  await expect(total).toContainText('¥162.50共计3张卡')
  await expect(card(app, general)).toContainText('¥50')

  await list(other, '待接收').click()
  await card(other, general).first().getByRole('button', { name: '接 收' }).click()
  await agree(other)
  // One gift is left, so another was waiting besides the one just accepted.
  await expect(list(other, '待接收')).toHaveText('待接收(1)')
  await list(other, '有效').click()
  await expect(card(other, general).first()).toContainText('¥50')

  await give(app, 20)
  await expect(total).toContainText('¥142.50')
  await list(other, '待接收').click()
  await card(other, general).first().click()
  await expect(other.screen).toContainText(/¥20\.00.*赠送人林间小路 13800000001赠送时间20\d\d\.[\d. :]+留言路上小心/)
  await press(other, '拒 绝')
  await agree(other)
  await expect(list(other, '待接收')).toHaveText('待接收(1)')
  // The giver's page isn't reloaded. Changing the tab has to be enough to show that the refused 20
  // is back: 142.50 + 20 = 162.50.
  await list(app, '已赠送').click()
  await expect(total).toContainText('¥162.50')

  await list(app, '有效').click()
  await give(app, 10)
  await expect(total).toContainText('¥152.50')
  await list(app, '已赠送').click()
  // Relies on the newest gift being first: only the 10 given just now brings the total from 152.50
  // back to 162.50.
  await app.screen.getByRole('button', { name: '撤 回' }).first().click()
  await agree(app)
  await expect(total).toContainText('¥162.50')
  await expect(list(app, '已赠送')).toHaveText('已赠送(7)')
  // A gift that was taken back stays in the friend's list, but the tab no longer counts it.
  await other.page.reload()
  await expect(list(other, '待接收')).toHaveText('待接收(1)')
})

test('a member who binds a gift card can no longer give it away, and finds the binding in its records', async ({
  app,
}) => {
  const { screen, page } = app
  // Without these permissions the browser can refuse the clipboard access that the copied card
  // number is checked with.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await app.openAs(member, mine)
  const bound = card(app, general)
  // The texts run together without spaces: "¥10020" is the balance of ¥100 followed by the first
  // two digits of the year.
  await expect(bound).toHaveText(/¥10020\d\d\.\d\d\.\d\d至20\d\d\.\d\d\.\d\d有效全疆高速服务区门店通用绑 定赠 送/)
  await expect(bound.locator('img')).toHaveAttribute('src', /goods/)
  await bound.getByRole('button', { name: '绑 定' }).click()
  await expect(app.page.getByText('是否确认绑定？绑定后不可赠送')).toBeVisible()
  await agree(app)
  // A list of texts also fixes how many buttons there are, so only the one that opens the card is
  // left, and those for binding and giving are gone.
  await expect(bound.getByRole('button')).toHaveText([general])
  await bound.click()
  await expect(screen).toContainText(
    /卡号：TH\d+¥100\.0020\d\d\.[\d.]+至[\d.]+有效\s+消费记录使用规则1\. 本券面值100元/,
  )
  await expect(screen.getByRole('button', { name: '赠 送' })).toHaveCount(0)
  await screen.getByRole('button', { name: '卡号' }).click()
  await expect(page.getByText('已复制卡号')).toBeVisible()
  const number = await app.copied()
  expect(number).toMatch(/^TH\d+$/)
  await press(app, '消费记录')
  const changes = screen.getByRole('article')
  await expect(changes.first()).toHaveText(/绑定0 卡号：TH\d+余额 ¥10020/)
  // Empties the clipboard, or the number copied on the page before would let the next check pass
  // even if this button did nothing.
  await page.evaluate(() => navigator.clipboard.writeText(''))
  await changes.first().getByRole('button', { name: '卡号' }).click()
  await expect.poll(() => app.copied()).toBe(number)
  // Binding a card makes a record but spends nothing, so the totals stay at zero.
  await expect(screen).toContainText('消费总额(元)0消费笔数 0退款总金额 0')
  // The records are those of this year, in China.
  const month = Number(todayAt('12:00').slice(5, 7))
  // A month without records comes first, so the list has to empty and then fill again. The
  // remainder wraps the year: in May (5 % 12) + 1 gives 6, and in December (12 % 12) + 1 gives 1.
  for (const [chosen, count] of [
    [(month % 12) + 1, 0],
    [month, 1],
  ] as const) {
    // The button reads "全部" at first and a month after the first round, so the pattern has to fit
    // both.
    await app.turnWheels(/^(全部|\d+月)$/, `${chosen}月`)
    await expect(changes.filter({ hasText: '绑定' })).toHaveCount(count)
  }
})

test('a member can accept a given gift card on its own page', async ({ app }) => {
  await app.openAs(member, mine)
  await list(app, '待接收').click()
  await card(app, '丝路家宴').first().click()
  await expect(app.screen).toContainText(/¥50\.00.*赠送人天山来客 13800000002/)
  await press(app, '接 收')
  await agree(app)
  // The accepted card joins the three that the member had.
  await expect(list(app, '有效')).toHaveText('有效(4)')
})

test('a member finds the gifts that they have given by what has become of them', async ({ app }) => {
  const { screen, page } = app
  await app.openAs(member, mine)
  await list(app, '已赠送').click()
  // The last picture in the card is the mark of a gift given away; "gived" is how its address
  // spells it.
  await expect(card(app, general).first().locator('img').last()).toHaveAttribute('src', /gived/)
  await card(app, general).first().click()
  await expect(screen).toContainText(/¥30\.00.*接收人天山来客 13800000002.*留言生日快乐/)
  await press(app, '赠送记录')
  // Four records in this order, one for each outcome. The checks of the filters below count on
  // these four.
  await expect(screen.getByText(/^(待接收|已撤销|已拒绝|已完成)$/)).toHaveText(['待接收', '已撤销', '已拒绝', '已完成'])
  const filter = async (choice: string, button: string) => {
    await press(app, '筛选')
    await page.getByRole('button', { name: choice, exact: true }).first().click()
    await page.getByRole('button', { name: button, exact: true }).click()
  }
  await filter('已拒绝', '查询')
  await expect(screen.getByText('赠送金额')).toHaveCount(1)
  await expect(screen).toContainText(/已拒绝赠送用户13800000002赠送时间20\d\d\.\d\d\.\d\d [\d:]+赠送金额¥20\.00/)
  await press(app, '筛选')
  // Opening the panel again must show the filter in force, or the member couldn't tell why records
  // are absent.
  await expect(page.getByRole('button', { name: '已拒绝' })).toHaveAttribute('aria-pressed', 'true')
  await page.getByRole('button', { name: '重置' }).click()
  await expect(screen.getByText('赠送金额')).toHaveCount(4)
  await press(app, '筛选')
  await page.getByLabel('被转赠手机号').fill(colleague)
  await page.getByLabel('最小金额').fill('30')
  await page.getByRole('button', { name: '查询' }).click()
  // The least amount is inclusive: both gifts of 30 stay, and only the refused one of 20 drops out
  // of the four.
  await expect(screen.getByText('赠送金额¥')).toHaveText([/¥30/, /¥50/, /¥30/])
  // The list was asked for several times, so only the last request carries these filters. It also
  // names the card, which keeps gifts from other cards out.
  const asked = (await app.sandbox.requests('findMyGiftRecordPage')).at(-1)!
  expect(asked.data).toMatchObject({ toUserPhone: colleague, minAmount: '30', giftCardId: expect.any(String) })
})

test('a member reads that they have given money from a gift card although the cards fail to load', async ({ app }) => {
  await app.openAs(member, mine)
  await expect(card(app, general)).toContainText('¥100')
  await card(app, general).getByRole('button', { name: '赠 送' }).click()
  await chooseFriend(app)
  await app.screen.getByLabel('赠送金额').fill('20')
  await press(app, '确认赠送')
  // Set only now, because the cards had to load for the form to open. From here on, the reload
  // that follows the gift fails.
  await app.sandbox.rule({ path: 'findMyGiftCardList', fail: true })
  await agree(app)
  await expect(app.page.getByText('赠送成功')).toBeVisible()
  // Waits until the app has asked for the cards more than three times, so that the message is
  // checked again after failed loads and not just before them.
  await expect.poll(async () => (await app.sandbox.requests('findMyGiftCardList')).length).toBeGreaterThan(3)
  await expect(app.page.getByText('赠送成功')).toBeVisible()
  // A rule with nothing but the path lifts the failure, and the list must then recover by itself:
  // 100 − 20 = 80.
  await app.sandbox.rule({ path: 'findMyGiftCardList' })
  await expect(card(app, general)).toContainText('¥80')
})

test('a gift card shows its real balance after the member has tried to give more than it holds', async ({ app }) => {
  await app.openAs(member, mine)
  // Starts listening before the reload and is awaited after it; the other way round, the answer
  // could come before anyone waits for it.
  const record = app.page.waitForResponse(/findMyGiftCardList/)
  await app.page.reload()
  const { data } = await (await record).json()
  const { id } = data.records.find(({ giftCardName }: { giftCardName: string }) => giftCardName === general)
  // Takes 60 from the card behind the page's back. The page still counts on 100 and lets the 50
  // through, but only 40 are left, so the backend's refusal is what gets tested.
  await app.sandbox.elsewhere('kvh5/do/giftCard/giftGiftCard', { userGiftCardId: id, toUserId: 2, giftAmount: 60 })
  await give(app, 50)
  await expect(app.page.getByText('赠送金额不能超过可用余额')).toBeVisible()
  await app.page.goBack()
  await expect(card(app, general)).toContainText('¥40')
})

test('some gift cards can only be given with all their money, to a member found by phone number', async ({ app }) => {
  await app.openAs(member, mine)
  await card(app, '驿站咖啡畅饮提货券').getByRole('button', { name: '赠 送' }).click()
  await expect(app.screen.getByText('该卡为2类卡，仅支持整张转让')).toBeVisible()
  await expect(app.screen.getByLabel('赠送金额')).toHaveJSProperty('readOnly', true)
  await app.screen.getByPlaceholder('输入手机号').fill('13800000099')
  await press(app, '查询')
  await expect(app.screen.getByText('未找到该用户')).toBeVisible()
  await press(app, '确认赠送')
  const unknown = app.page.getByText('请先查询接收方')
  await expect(unknown).toBeVisible()
  // The same message is expected again below. Unless it has gone first, that later check could be
  // met by this old one.
  await expect(unknown).toBeHidden()
  await chooseFriend(app)
  // Typing another number must discard the friend found before, or the card would go to someone
  // other than the number on the screen.
  await app.screen.getByPlaceholder('输入手机号').fill('13900001234')
  await press(app, '确认赠送')
  await expect(unknown).toBeVisible()
  await chooseFriend(app)
  await press(app, '确认赠送')
  await agree(app)
  await expect(list(app, '有效')).toHaveText('有效(2)')
  const [gift] = await app.sandbox.requests('giftGiftCard')
  // The whole card changes hands, so the request names no amount.
  expect(gift!.data).not.toHaveProperty('giftAmount')
})

test('money from a gift card is given to a friend only once although the answer gets lost', async ({ app }) => {
  await app.openAs(member, mine)
  // The backend carries out the gift and only its answer is a 502, as the balance of 50 below
  // shows. The app has to find out about the success by itself, without sending the gift again.
  await app.sandbox.rule({ path: 'giftGiftCard', status: 502, times: 1 })
  await give(app, 50)
  await expect(app.page.getByText('赠送成功')).toBeVisible()
  await expect(card(app, general)).toContainText('¥50')

  // For the next gift, the app can't find out at first whether it has succeeded.
  await app.sandbox.rule({ path: 'giftGiftCard', status: 502, delay: 500, times: 1 })
  await card(app, general).getByRole('button', { name: '赠 送' }).click()
  await chooseFriend(app)
  await app.screen.getByLabel('赠送金额').fill('20')
  await press(app, '确认赠送')
  await agree(app)
  // The second request is this gift, the first being the 50 from above. Blocking the records any
  // earlier could disturb what the app does before it sends the gift.
  await expect.poll(async () => (await app.sandbox.requests('giftGiftCard')).length).toBe(2)
  await app.sandbox.rule({ path: 'findMyGiftRecordPage', drop: true })
  await expect(app.page.getByText('暂时查不到支付结果')).toBeVisible()
  await app.sandbox.rule({ path: 'findMyGiftRecordPage' })
  // The friend and the amount must survive the reload, as the outcome of this gift is still open.
  await app.page.reload()
  await expect(app.screen.getByText('天山来客')).toBeVisible()
  await expect(app.screen.getByLabel('赠送金额')).toHaveValue('20')
  // Even with a changed amount, the open gift of 20 has to be settled first. The 25 are never
  // sent: the balance ends at 100 − 50 − 20 = 30, after two requests.
  await app.screen.getByLabel('赠送金额').fill('25')
  await press(app, '确认赠送')
  await agree(app)
  await expect(app.page.getByText('上一次赠送已成功')).toBeVisible()
  await app.open(mine)
  await expect(card(app, general)).toContainText('¥30')
  expect(await app.sandbox.requests('giftGiftCard')).toHaveLength(2)
})

test('a payment at the till shows in the gift card’s balance and records', async ({ app }) => {
  await app.openAs(member, mine)
  await card(app, '高速自驾游').click()
  await press(app, '去 使 用')
  await expect(app.screen.getByRole('tab', { name: '提货券' })).toHaveAttribute('aria-selected', 'true')
  await expect(app.screen.getByRole('img', { name: '二维码' })).toBeVisible()
  // Plays the till that reads the code. The 28.50 come off the total, 212.50 − 28.50 = 184, and
  // off this card, 62.50 − 28.50 = 34.
  await app.sandbox.do('useCode', { amount: 28.5 })
  await expect(app.page.getByText('二维码已使用，正在刷新')).toBeVisible()
  await expect(app.screen.getByText('提货券余额：184元')).toBeVisible()
  await app.screen.getByRole('button', { name: '消费记录' }).click()
  await expect(app.screen.getByRole('article').first()).toContainText('-28.5')
  await expect(app.screen.getByText('余额：¥34', { exact: true })).toBeVisible()
})

test('a member can add a gift card bought in a shop with its number and key', async ({ app }) => {
  await app.openAs(member, mine)
  // The sandbox answers with the number and the key in one string, parted by a space.
  const [number, key] = (await app.sandbox.do<string>('sellCard')).split(' ') as [string, string]
  await list(app, '不可使用').click()
  await expect(app.screen.getByRole('article')).toHaveText([/^丝路家宴.*¥0/, /^核桃礼盒/, /^新会员尝鲜/, /^哈密瓜/])
  await press(app, '兑换实体卡')
  await app.page.getByLabel('卡号').fill(number)
  await press(app, '确认兑换')
  await expect(app.page.getByText('请输入密钥', { exact: true })).toBeVisible()
  await app.page.getByLabel('密钥').fill('000000')
  await press(app, '确认兑换')
  await expect(app.page.getByText('密钥不正确，请核对后重试')).toBeVisible()
  // A wrong key must not cost the member the number they typed.
  await expect(app.page.getByLabel('卡号')).toHaveValue(number)
  await app.page.getByLabel('密钥').fill(key)
  await press(app, '确认兑换')
  await expect(app.page.getByText('兑换成功，到账¥100')).toBeVisible()
  await expect(list(app, '有效')).toHaveAttribute('aria-selected', 'true')
  // The card from the shop is listed beside the one of the same name, and its ¥100 aren't added to
  // that one.
  await expect(card(app, general)).toHaveCount(2)
})

test('a member sees the gift card payments that fit the filters they chose last', async ({ app }) => {
  await app.openAs(member, '/pagesLz/giftCard/allConsumeRecord')
  const { screen } = app
  const cards = screen.getByRole('radio')
  await expect(cards).toHaveCount(2)
  await expect(screen.getByRole('article')).not.toHaveCount(0)
  // Slows down just the next answer of each kind, which belongs to the choice of the card. The
  // answer for the refunds, asked for afterwards, can then overtake it.
  for (const path of ['findMyAllGiftCardConsumePage', 'getMyAllGiftCardConsumeStats'])
    await app.sandbox.rule({ path, delay: 2500, times: 1 })
  await cards.nth(1).click()
  await app.turnWheels('交易类型', '退款')
  await expect(screen.getByRole('article')).toHaveCount(1)
  // By now the slow answer has come in as well. It fits an older choice of filters, so it must not
  // replace the single refund on the screen.
  await app.answers()
  await expect(screen.getByRole('article')).toHaveText(/^高速自驾游.* 退款 ?\+9\.5 ?卡号：TH\d+余额：¥64 ?20\d\d-/)
  // The totals follow the chosen card but not the type of payment: they show what was spent
  // although the list holds only a refund. The request for them therefore carries no `type`, as
  // checked below.
  await expect(screen).toContainText('消费总数(元)145.5消费卡数 1张')
  await expect(cards).toHaveText([/全部卡券有余额 1 张/, /高速自驾游.*200元余额 ¥62\.50/])
  await expect(cards.nth(1)).toBeChecked()
  const filters = { userGiftCardId: expect.any(String), type: 2 }
  expect((await app.sandbox.requests('findMyAllGiftCardConsumePage')).at(-1)!.data).toMatchObject(filters)
  expect((await app.sandbox.requests('getMyAllGiftCardConsumeStats')).at(-1)!.data).not.toHaveProperty('type')
  // Last year's November is over on whatever day the test runs. The year is taken from the same
  // clock in China that the records go by.
  const lastYear = Number(todayAt('12:00').slice(0, 4)) - 1
  await app.turnWheels(/^全部$/, `${lastYear}年`, '11月')
  await expect(screen.getByRole('button', { name: `${lastYear}年11月` })).toBeVisible()
  await app.answers()
  // The chosen month is sent as its first and last second, and November ends on the 30th.
  expect((await app.sandbox.requests('findMyAllGiftCardConsumePage')).at(-1)!.data).toMatchObject({
    consumeStartTime: `${lastYear}-11-01 00:00:00`,
    consumeEndTime: `${lastYear}-11-30 23:59:59`,
  })
  await screen.getByRole('button', { name: '全部卡券' }).click()
  await expect(screen.getByRole('button', { name: '我的提货券' })).toHaveAttribute('aria-current', 'page')
})

test('a gift card’s page asks the member to choose the card again after a reload at a meal’s checkout', async ({
  app,
}) => {
  // Has to come before the first page opens, so that the app reads this time from the start. The
  // offset makes it noon in China, whatever the time zone of the machine.
  await app.page.clock.install({ time: '2026-12-23T12:00:00+08:00' })
  await app.openAs(member, mine)
  await card(app, general).click()
  await expect(app.screen.getByRole('button', { name: '赠 送' })).toBeVisible()
  await app.open('/pagesShop/menu/index?id=2421')
  await app.screen.getByRole('button', { name: '未点必选品' }).click()
  await app.screen.getByRole('button', { name: '增加每位餐具茶水' }).first().click()
  await press(app, '去结算')
  await expect(app.screen.getByText('立即支付')).toBeVisible()
  // The reload makes the app start afresh at the checkout, so going back twice reaches the card's
  // page without the card chosen earlier. It must ask for a new choice and offer no button for
  // giving.
  await app.page.reload()
  await app.page.goBack()
  await app.page.goBack()
  await expect(app.screen.getByText('提货券信息已失效，请重新选择')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '赠 送' })).toBeHidden()
})
