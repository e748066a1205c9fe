/*
 * Takes mall orders through refunds, returns and an exchange, and checks both what the member
 * reads and what the application sent. A typical test opens an order, picks the kind of refund,
 * fills in reason and quantity, submits and confirms. The sandbox plays the merchant, whose
 * decisions reach the open page after app.lookAway(). Delays, lost answers and held requests are
 * set up just before the step they should hit, so their order among the taps matters.
 */
import { writeFileSync } from 'node:fs'
import { expect, member, photo, test, type App } from './app'

/**
 * Common start of the paths for opening an application, calculating its money and submitting it;
 * it is also built into the pattern that waits for a request.
 */
const APPLY = '/v3/business/front/after/sale/apply'

/**
 * Searches the whole page, as choices and confirmations are looked up outside app.screen. Strings
 * have to match the full name, so 提交 doesn't also find a longer name containing it; patterns are
 * free to match a part.
 */
const button = (app: App, name: string | RegExp) =>
  app.page.getByRole('button', { name, exact: typeof name === 'string' })
const tap = (app: App, name: string | RegExp) => button(app, name).click()
/**
 * The button is awaited first because the check for the loading text also passes before that text
 * has appeared.
 */
const lead = async (app: App, name: string | RegExp) => {
  await button(app, name).waitFor()
  // While this shows, the app is still opening a page, and ignores taps.
  await expect(app.page.getByText('加载中', { exact: true })).toBeHidden()
  await tap(app, name)
}
const fewer = (app: App) => app.screen.locator('.van-stepper__minus').click()
const pieces = (app: App) => app.screen.getByRole('spinbutton')

/**
 * Takes the first reason on offer, whatever it is. Waiting until the radios are gone keeps the
 * closing sheet from catching the next tap.
 */
async function chooseReason(app: App) {
  await app.screen.getByRole('button', { name: /原因/ }).click()
  await app.page.getByRole('radio').first().click()
  await tap(app, '确定')
  await expect(app.page.getByRole('radio')).toHaveCount(0)
}

test('a member’s return of goods isn’t sent a second time after its answer got lost', async ({ app }) => {
  const { sandbox, page } = app
  const orderSn = await sandbox.do<string>('receivedOrder')
  await app.openAs(member, `/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await tap(app, '申请售后')
  await lead(app, /^退货退款/)
  await expect(pieces(app)).toHaveValue('5')
  // The form has to survive a reload before anything is entered: the steps below go on without
  // opening it again.
  await page.reload()
  await chooseReason(app)

  // If the money for the new quantity can't be calculated, the quantity has to return from 4 to 5,
  // so that pieces and money still belong together.
  await sandbox.rule({ path: `${APPLY}/getReturnMoney`, fail: { msg: '系统繁忙' }, times: 1 })
  await fewer(app)
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await expect(pieces(app)).toHaveValue('5')

  // The two taps and the submit come while the money is still being calculated. The confirmation
  // has to be about the final state, 5 - 2 = 3 pieces.
  await sandbox.rule({ path: `${APPLY}/getReturnMoney`, delay: 1000, times: 1 })
  await fewer(app)
  await fewer(app)
  await tap(app, '提交')
  await expect(page.getByText('确定退款?')).toBeVisible()
  // The answer gets lost, and so does the look whether the application has arrived.
  await sandbox.rule({ path: `${APPLY}/submit`, lose: true, delay: 1500, times: 1 })
  await tap(app, '确定')
  // The rule for the order's details is set once the application has arrived and while its answer
  // is still delayed. That way it hits the looks that follow the lost answer, not an earlier
  // request.
  await expect.poll(async () => (await sandbox.requests(`${APPLY}/submit`)).length).toBe(1)
  await sandbox.rule({ path: '/orderInfo/detail', drop: true, times: 2 })
  await expect(page.getByText('网络异常，暂时查不到结果，请稍后再试')).toBeVisible()
  // The member now asks for two pieces, but the first application with three has counted. The page
  // has to show that one, 3 × 12.80 = 38.40, and send nothing more.
  await fewer(app)
  await tap(app, '提交')
  await tap(app, '确定')
  await expect(page.getByText('已有一次提交生效，请核对内容')).toBeVisible()
  await expect(app.screen).toContainText(/等待商家处理.*退款金额￥38.40.*手撕烤馕片.*数量：\*3.*退款原因：质量问题/s)
  const sent = await sandbox.requests(`${APPLY}/submit`)
  expect(sent).toHaveLength(1)
  expect(sent[0].data).toMatchObject({ productList: [{ afsNum: 3 }], finalReturnAmount: 38.4 })
})

test('a half-written return of goods is still there after a reload, except for its photos', async ({ app }) => {
  const { page, screen, sandbox } = app
  const orderSn = await sandbox.do<string>('receivedOrder')
  await app.openAs(member, `/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await tap(app, '申请售后')
  await lead(app, /^退货退款/)
  await chooseReason(app)
  const reason = await screen.getByRole('button', { name: /原因/ }).textContent()
  await fewer(app)
  await screen.getByLabel('退款说明').fill('支架松动')
  const chooser = page.waitForEvent('filechooser')
  await tap(app, '添加图片 0/5')
  await (await chooser).setFiles(photo())
  // A natural width of 1 shows that the browser has really decoded the tiny test photo, not just
  // made room for it.
  await expect(screen.getByRole('button', { name: '查看图片' }).locator('img')).toHaveJSProperty('naturalWidth', 1)
  // Lets the calculation for four pieces finish, as the amount is read below and compared after
  // the reload.
  await app.answers()
  await expect(screen).toContainText(
    /手撕烤馕片.*退货原因\S+申请件数.*退款金额：\s*￥51.20.*不可修改.*不包含运费.*退款说明.*上传凭证.*提交/s,
  )
  const money = await screen.getByText(/最多 ￥/).innerText()

  await page.reload()
  await expect(pieces(app)).toHaveValue('4')
  await expect(screen.getByRole('button', { name: /原因/ })).toHaveText(reason!)
  await expect(screen.getByLabel('退款说明')).toHaveValue('支架松动')
  await expect(screen.getByText('有1张图片未能保留，请重新添加')).toBeVisible()
  await expect(screen.getByText(/最多 ￥/)).toHaveText(money)
  await tap(app, '提交')
  await tap(app, '确定')
  // Until the application arrives the list is empty, and the optional access gives undefined
  // instead of throwing, so the poll can go on. The amount is cut out of the text: 最多 ￥51.20 would
  // give 51.2.
  await expect
    .poll(async () => (await sandbox.requests(`${APPLY}/submit`))[0]?.data)
    .toMatchObject({
      productList: [{ afsNum: 4 }],
      finalReturnAmount: Number(money.match(/￥([\d.]+)/)![1]),
      afsDescription: '支架松动',
    })
})

test('an order shows that its refund is under way, even if the member goes back before the request arrives', async ({
  app,
}) => {
  const { page, sandbox } = app
  const orderSn = await sandbox.do<string>('receivedOrder')
  await app.openAs(member, `/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await tap(app, '申请售后')
  await lead(app, /^退货退款/)
  await chooseReason(app)
  await tap(app, '提交')
  // Here the request itself is held on its way, not its answer, so the sandbox doesn't know of the
  // refund yet when the order is shown again.
  const arrive = await app.holdRequests(`${APPLY}/submit`)
  const sent = page.waitForRequest(`**${APPLY}/submit`)
  await tap(app, '确定')
  // Going back before the request has left the page would test something else: a refund that was
  // never sent.
  await sent
  await app.page.goBack()
  // Listening starts before the step back, or a quick answer could be missed. The order is then
  // loaded from a state without the refund, and still offers 申请售后.
  const seen = page.waitForResponse('**/orderInfo/detail*')
  await app.page.goBack()
  await seen
  await expect(app.screen.getByRole('button', { name: '申请售后' })).toBeVisible()
  arrive()
  // Nobody touches the page after arrive(), so the order has to notice by itself that the refund
  // has started.
  await expect(app.screen.getByRole('button', { name: '退款中' })).toBeVisible()
})

test('a member enters the parcel number of returned goods, and later reads that they are refunded', async ({ app }) => {
  const { screen, sandbox, page } = app
  await app.openAs(member, '/pagesMall/view/refund/returnAndRefundList?state=1')
  const card = screen.getByRole('article').filter({ hasText: '手机支架' })
  await expect(card).toHaveText(/途憩自营.*商家已同意退货.*手机支架.*待退款.*数量：\*2.*退款： ￥58.00/s)
  await card.getByRole('button', { name: '查看详情' }).click()
  await expect(screen.getByText(/还剩 6 天 .*自动取消退款申请/)).toBeVisible()
  await expect(screen).toContainText(
    /退货地址复制途憩自营售后0991-3800000新疆.*3 号库退款金额￥58.00.*手机支架￥29.00数量：\*2.*不合适.*圆形出风口.*申请时间：20/,
  )
  await tap(app, '复制')
  await expect(page.getByText('复制成功')).toBeVisible()
  expect(await app.copied()).toMatch(/^\S+ [\d-]+ 新疆维吾尔自治区.*3 号库/)
  // The number of the application is kept because the sandbox needs it later to receive exactly
  // this parcel.
  const afsSn = await screen.getByText(/^A\d+$/).textContent()
  await lead(app, '填写物流单号')
  await expect(screen).toContainText(/手机支架.*￥29.00\*2物流单号/)
  // The hyphen makes this number invalid; the same number without it is accepted.
  await screen.getByLabel('物流单号').fill('TS-2026')
  await tap(app, '提交')
  await expect(page.getByText('请输入正确的物流单号！')).toBeVisible()
  await screen.getByLabel('物流单号').fill('TS2026')
  await lead(app, /物流公司/)
  await screen.getByRole('searchbox').fill('北斗')
  await tap(app, '北斗快递')
  // The parcel number arrives but its answer is lost. The page has to find this out and move on to
  // waiting for the merchant, without the member submitting again.
  await sandbox.rule({ path: 'after/sale/deliverGoods', lose: true, times: 1 })
  await tap(app, '提交')
  await expect(screen.getByRole('heading', { name: '等待商家收货' })).toBeVisible()
  await lead(app, '退货物流')
  await expect(screen.getByText('北斗快递TS2026')).toBeVisible()
  await app.page.goBack()
  await sandbox.do('receiveReturn', { afsSn })
  await app.lookAway()
  await expect(screen).toContainText(/退款成功20\d\d-.*平台审核审核通过审核备注--/)
  await tap(app, '进度详情')
  // The list requires exactly four steps, with the newest first and the application itself last.
  await expect(screen.getByRole('listitem')).toHaveText([
    /退款成功，已退回微信时间：20/,
    /商品已寄出，北斗快递 TS2026/,
    /商家已同意.*退货地址：.*3 号库/,
    /申请已提交.*退款金额：￥58.00申请件数：2退款原因：尺寸、规格不合适问题描述：车上是圆形出风口/,
  ])
})

test('goods that haven’t been sent are refunded together, with what their delivery cost', async ({ app }) => {
  const { screen, sandbox } = app
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=2')
  await screen
    .getByRole('article')
    .filter({ hasText: '泡面' })
    .getByRole('button', { name: /的订单$/ })
    .click()
  await button(app, '申请退款').first().click()
  // For one product alone the delivery cost stays out of the refund.
  await expect(screen.getByText('最多 ￥32.00 (不包含运费)')).toBeVisible()
  await lead(app, /^批量退款/)
  await expect(screen).toContainText(/泡面.*￥27.00x2/)
  await screen.getByRole('checkbox', { name: /泡面/ }).click()
  await tap(app, '提交')
  await expect(screen.getByText('已选3件商品')).toBeVisible()
  // With the whole order chosen, delivery is paid back too: 64.00 less 5.00 is 59.00 for the
  // goods, of which 32.00 belongs to the first product.
  await expect(screen.getByText('最多 ￥64.00 (含运费5.00元)')).toBeVisible()
  await chooseReason(app)
  await tap(app, '提交')
  await tap(app, '确定')
  await expect(button(app, '退款中')).toHaveCount(2)
  // Called twice because the two products count as two refunds, each needing the merchant's
  // consent.
  await sandbox.do('agreeToReturn')
  await sandbox.do('agreeToReturn')
  await app.lookAway()
  await expect(screen).toContainText(/交易关闭.*商品已全部退款/)
  await expect(button(app, '退款成功')).toHaveCount(2)
  await expect(button(app, '删除订单')).toBeVisible()
})

test('a member who keeps their goods says if they have arrived, and can ask again after a refusal', async ({ app }) => {
  const { screen, sandbox, page } = app
  const orderSn = await sandbox.do<string>('receivedOrder')
  await app.openAs(member, `/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await tap(app, '申请售后')
  await expect(screen).toContainText(/手撕烤馕片.*仅退款\(无需退货\)没收到货.*退货退款已收到货/)
  await lead(app, /^仅退款/)
  // Asking for a reason first only brings a reminder, since the state of the goods has to be
  // chosen before it. The pairs in the loop below keep to that order.
  await tap(app, /^退款原因/)
  await expect(page.getByText('请选择货物状态')).toBeVisible()
  for (const [field, choice] of [
    [/^货物状态/, '已收到货'],
    [/^退款原因/, '少件、漏发'],
  ] as const) {
    await tap(app, field)
    await page.getByRole('radio', { name: choice }).click()
    await tap(app, '确定')
    // Opens the same sheet again to see that the choice was kept, then confirms once more to close
    // it.
    await tap(app, field)
    await expect(page.getByRole('radio', { name: choice })).toBeChecked()
    await tap(app, '确定')
  }
  const chooser = page.waitForEvent('filechooser')
  await tap(app, '添加图片 0/5')
  await (await chooser).setFiles(photo())
  await tap(app, '提交')
  await tap(app, '确定')
  await tap(app, '退款中')
  await expect(screen).toContainText(/还剩 1 天 23 小时.*退款金额￥64.00.*数量：\*5.*退款原因：少件、漏发.*退款凭证/s)
  const [sent] = await sandbox.requests(`${APPLY}/submit`)
  expect(sent!.data).toMatchObject({ afsType: 3, goodsState: 1, applyReasonContent: '少件、漏发' })

  await sandbox.do('refuseReturn', { reason: '包裹重量无误' })
  await app.lookAway()
  await expect(screen).toContainText(/申请未通过.*包裹重量无误/)
  await lead(app, '进度详情')
  await expect(screen.getByText('退款凭证：')).toBeVisible()
  await expect(screen.getByRole('button', { name: '查看图片' })).toHaveCount(1)
  await app.page.goBack()
  // A refusal doesn't use up the goods: the member may choose another kind of refund, again for
  // all five pieces.
  await lead(app, '重新申请')
  await lead(app, /^退货退款/)
  await expect(pieces(app)).toHaveValue('5')
})

test('an exchange shows how far it is, and no money', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, '/pagesMall/view/refund/returnAndRefundList')
  // Comparing with a list also fixes the number of cards at four, and their order.
  await expect(screen.getByRole('article')).toContainText(['湿巾80抽', '记忆棉颈枕', '行车记录仪', '强光手电'])
  await screen.getByRole('tab', { name: '退货退款' }).click()
  const card = screen.getByRole('article').filter({ hasText: '大巴扎帆布包' })
  await expect(card).toContainText('换货完成')
  await expect(card.getByText('退款：')).toBeHidden()
  await expect(screen).toContainText('车载保温杯日落橙 480ml 直饮盖')
  await card.getByRole('button', { name: '查看详情' }).click()
  await expect(screen.getByRole('heading', { name: '换货完成' })).toBeVisible()
  await lead(app, '进度详情')
  await expect(screen.getByRole('listitem')).toHaveCount(4)
  // An exchange pays nothing back, so neither the card nor the steps may mention an amount.
  await expect(screen.getByText('退款金额')).toHaveCount(0)
  await app.page.goBack()
  await tap(app, '大巴扎帆布包')
  await expect.poll(app.route).toBe('pagesMall/view/product/detail')
})

test('if an order lists a product twice, only the lines that the member has chosen are returned', async ({ app }) => {
  const { screen, sandbox, page } = app
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=5')
  await screen.getByRole('article').filter({ hasText: '共11件商品' }).click()
  // Starts from the second line of the order. The first line keeps its own button, which the check
  // at the end relies on.
  await screen.getByRole('button', { name: '申请售后' }).nth(1).click()
  await lead(app, /^退货退款/)
  await chooseReason(app)
  await pieces(app).fill('99')
  await expect(page.getByText('超过了已购买的最大申请件数')).toBeVisible()
  await pieces(app).fill('2')
  // The quantity of 2 has to survive the switch to several products; the towels add one more,
  // which makes the three shown below.
  await lead(app, /^批量退货/)
  await screen.getByRole('checkbox', { name: '毛巾三条装' }).click()
  await tap(app, '提交')
  await expect(screen.getByText('已选3件商品')).toBeVisible()

  const chooser = page.waitForEvent('filechooser')
  await tap(app, '添加图片 0/5')
  // One file has a single byte, the other 20 × 1,048,576 + 1 = 20,971,521, just over the limit. A
  // single file that is too large rejects the whole choice, so the small one isn't added either.
  const files = [1, 20 * 2 ** 20 + 1].map(size => {
    const file = test.info().outputPath(`${size}.png`)
    writeFileSync(file, Buffer.alloc(size))
    return file
  })
  await (await chooser).setFiles(files)
  await expect(page.getByText('超出了文件限制20M')).toBeVisible()
  await expect(screen.getByRole('button', { name: '删除图片' })).toHaveCount(0)

  await tap(app, '提交')
  await tap(app, '确定')
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
  // The untouched first line still offers a return, while the two chosen lines are under way.
  await expect(screen.getByRole('button', { name: /申请售后|退款中/ })).toHaveText(['申请售后', '退款中', '退款中'])
  const [sent] = await sandbox.requests(`${APPLY}/submit`)
  expect(sent!.data).toMatchObject({ productList: [{ afsNum: 2 }, { afsNum: 1 }], finalReturnAmount: 32 })
})

test('a member who has left an order isn’t taken to its refund form when an answer comes late', async ({ app }) => {
  const { screen, sandbox, page } = app
  await app.openAs(member, '/pagesLz/order/index?orderType=3&state=5')
  await screen.getByRole('article').filter({ hasText: '共11件商品' }).click()
  await sandbox.rule({ path: `${APPLY}/applyInfo`, delay: 2000, times: 1 })
  await screen.getByRole('button', { name: '申请售后' }).first().click()
  // Seeing the loading text proves that the slow request is running when the member leaves.
  await expect(page.getByText('加载中', { exact: true })).toBeVisible()
  await app.page.goBack()
  await app.answers()
  // Checked once and without polling, after the late answer has been given time to arrive: the
  // member must still be on the list.
  expect(await app.route()).toBe('pagesLz/order/index')
})

test('whoever leaves while the refund is calculated isn’t asked on another page to confirm it', async ({ app }) => {
  const orderSn = await app.sandbox.do<string>('receivedOrder')
  await app.openAs(member, `/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await tap(app, '申请售后')
  await lead(app, /^退货退款/)
  await chooseReason(app)
  // Held before the quantity changes, so that the submit is left waiting for the amount when the
  // member goes back.
  const answer = await app.hold('getReturnMoney')
  await fewer(app)
  await tap(app, '提交')
  await app.page.goBack()
  answer()
  // A hidden confirmation would pass at once, so the released answer has to be dealt with before
  // the check means anything.
  await app.answers()
  await expect(app.page.getByText('确定退款?')).toBeHidden()
})
