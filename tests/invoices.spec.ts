/*
 * Walks through the invoice pages the way a member does: choosing orders, applying, waiting for
 * the result, reopening a refused invoice and managing invoice titles. The small helpers above the
 * tests turn button names, placeholders and cards into taps and checks, and the tests chain them
 * into whole journeys. `sandbox.do` changes the state behind the app, `sandbox.rule` makes chosen
 * requests fail or lag, and `sandbox.requests` gives back what the app sent. Order matters
 * throughout: a rule has to exist before the tap it should affect, and the clock is moved on after
 * the sandbox has changed, so that the app's next question meets the new state.
 */
import { expect, member, test, type App } from './app'

const centre = '/pagesInvoice/index'

/**
 * The exact name is needed because button names contain one another: without it, 选择 or 查看 would
 * also match longer names such as 查看发票, and the click would fail on finding several buttons.
 */
const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()
/**
 * The locator is looked up afresh at each use, so the same call counts orders, invoice records or
 * titles, depending on which page is open at that moment.
 */
const cards = (app: App) => app.screen.locator('article')
/** Taps on several orders, all in the same moment. */
const tick = (app: App, from: number, to?: number) =>
  app.screen
    .getByRole('checkbox')
    .evaluateAll((boxes: HTMLElement[], range) => boxes.slice(...range).forEach(box => box.click()), [from, to])
/**
 * Searches the whole page and not just `app.screen`, and keeps trying until the text shows up or
 * the time limit ends. If two elements carry the text at once, the check fails.
 */
const said = (app: App, text: string) => expect(app.page.getByText(text)).toBeVisible()
const answer = (app: App, name: string) => app.page.getByRole('dialog').getByRole('button', { name }).click()

/**
 * The keys are placeholders, which may match in part. The fields are filled one after the other in
 * the order in which they are written, and each entry replaces what the field held before.
 */
async function fill(app: App, fields: Record<string, string>) {
  for (const [placeholder, text] of Object.entries(fields)) await app.screen.getByPlaceholder(placeholder).fill(text)
}

/** Moves the clock on: the app asks every five seconds whether an invoice is ready. */
const later = (app: App, seconds: number) => app.page.clock.fastForward(1000 * seconds)

/**
 * The heading is checked before the second tap so that a refused application fails here, with a
 * clear cause, and not later on the details page. Tests that have to change the sandbox between
 * applying and opening make these steps themselves.
 */
async function applyAndOpen(app: App) {
  await press(app, '申请开票')
  await expect(app.screen.getByRole('heading', { name: '提交成功' })).toBeVisible()
  await press(app, '查看详情')
}

test('a member gets one invoice for two orders, and can open it once it is issued', async ({ app }) => {
  const { screen, page, sandbox } = app
  await app.openAs(member, centre)
  // `count()` and `textContent()` below don't wait for the list to fill, so counting before a
  // first card is visible could give 0.
  await expect(cards(app).first()).toBeVisible()
  const count = await cards(app).count()
  // Remembers the second order, which is among the two that get ticked, to check at the end that
  // this very order has left the list and not just some two orders.
  const taken = await cards(app).nth(1).textContent()
  await expect(cards(app).nth(1)).toHaveText(
    /^20\d\d\.\d\d\.\d\d \d\d:\d\d.+综合能源站 ?￥[\d.]+.+(L|度) ?开票金额 ￥[\d.]+$/,
  )
  // The range goes to `slice(0, 2)`, which takes the boxes at 0 and 1 and leaves the rest alone.
  await tick(app, 0, 2)
  // Takes the number after the ￥ sign of each card, so "开票金额 ￥120.50" becomes 120.5. The list
  // covers the cards that aren't ticked, too, but the sum uses the first two entries, which belong
  // to the ticked ones.
  const amounts = (
    await cards(app)
      .getByText(/开票金额/)
      .allTextContents()
  ).map(text => Number(text.split('￥')[1]))
  // Rounding to two places removes the noise of adding decimals: 0.1 + 0.2 would otherwise read
  // 0.30000000000000004 where the page shows 0.30.
  const sum = (amounts[0]! + amounts[1]!).toFixed(2)
  await expect(screen.getByText('共2条订单')).toContainText(`${sum}元`)
  await expect(screen).toContainText(/20\d\d年\d\d月.*注：订单金额满\d+元可开具发票/)
  await press(app, '下一步')

  const email = screen.getByPlaceholder('请输入发票邮箱')
  await expect(email).toHaveValue('linxiaolu@example.com')
  // Replaces the address that was filled in beforehand. The check after the title has been chosen
  // shows that the detour to another page didn't bring the old address back.
  await email.fill('finance.department@long-distance.example.com')
  await press(app, '选择')
  await page.getByRole('button', { name: '添加常用发票抬头' }).click()
  await expect(screen).toHaveAttribute('data-route', 'pagesInvoice/addtitle')
  // The space is deliberate: the suggestions must still offer the title that is written without
  // one. Tapping the suggestion then fills in the tax number as well.
  await fill(app, { 请输入或选择发票抬头: '天山 好物' })
  await page.getByText('天山好物商贸有限公司').click()
  await expect(screen.getByPlaceholder('请输入15-20位企业税号')).toHaveValue('91650104MA77K8L92M')
  // Text typed into a field doesn't count for `getByText`, so a count of 0 means that the
  // suggestions are closed although the title field holds the same words.
  await expect(page.getByText('天山好物商贸有限公司')).toHaveCount(0)
  // This number has 14 characters, one fewer than the shortest that is accepted. The complete one
  // has 18 and passes.
  await fill(app, { '请输入15-20位企业税号': '91650104MA77K8' })
  await press(app, '添加')
  await said(app, '发票税号只支持15-20位')
  await fill(app, { '请输入15-20位企业税号': '91650104MA77K8L92M' })
  await press(app, '添加')
  await expect(page.getByRole('dialog')).toContainText('天山好物商贸有限公司91650104MA77K8L92M')
  const title = page.getByRole('radio', { name: '天山好物商贸有限公司' })
  await title.click()
  // Opens the list of titles once more to see that the choice was kept. Tapping the same title
  // again must leave it chosen and the email untouched.
  await press(app, '选择')
  await expect(title).toBeChecked()
  await title.click()
  await expect(email).toHaveValue('finance.department@long-distance.example.com')
  await applyAndOpen(app)

  await expect(screen.getByText('开票中')).toBeVisible()
  await expect(screen.locator('dl')).toHaveText(
    /企业单位发票抬头天山好物商贸有限公司发票税号91650104MA77K8L92M发票邮箱finance\.department@.*开票日期20\d\d-.*发票金额￥/,
  )
  // `Number` drops zeros at the end, so a sum of "150.50" is looked for as ￥150.5. As this is a
  // search for a part of the text, it fits either way of writing the amount.
  await expect(screen.locator('dl')).toContainText(`￥${Number(sum)}`)
  // The order ids travel as one string that contains a JSON array, such as '["11","12"]', and not
  // as an array. The pattern also fixes their number at two.
  expect((await sandbox.requests('/invoice/userInvoiceing'))[0].data).toMatchObject({
    style: 1,
    type: 2,
    issend: 2,
    invoiceid: expect.any(Number),
    orderids: expect.stringMatching(/^\["\d+","\d+"\]$/),
  })
  // The invoice has to be issued before the clock moves: the five seconds set off the app's next
  // question, and that one must already find the finished invoice.
  await sandbox.do('issueInvoices')
  await later(app, 5)
  await expect(screen.getByRole('status')).toHaveText('开票成功')
  await expect(screen).toContainText(/\d张发票，包含2个订单.*综合能源站 ?开票成功 ?开票金额 ￥[\d.]+ ?查看发票/)
  // Starts listening before the tap, because a window that opens before anyone waits for it would
  // be missed.
  const opened = page.waitForEvent('popup')
  await screen.getByRole('button', { name: '查看发票' }).first().click()
  await expect((await opened).getByText('天山好物商贸有限公司')).toBeVisible()

  // One step back from the details leads to the list of orders, past the form and the success
  // message. The two invoiced orders must be gone from it and nothing may still be ticked.
  await page.goBack()
  await expect(cards(app)).toHaveCount(count - 2)
  await expect(cards(app).filter({ hasText: taken! })).toHaveCount(0)
  await expect(screen.getByText('共0条订单')).toBeVisible()
  await screen.getByRole('tab', { name: '已开票记录' }).click()
  await expect(cards(app).first()).toHaveText(new RegExp(`^20\\d\\d-.*开票成功增值税普通发票${Number(sum)}元$`))
})

test('a member whose invoice was refused can apply for it again', async ({ app }) => {
  const { screen, page, sandbox } = app
  const next = screen.getByRole('button', { name: '下一步' })
  await app.openAs(member, centre)
  await expect(cards(app).first()).toBeVisible()
  await screen.getByRole('button', { name: '开票金额' }).first().click()
  await expect(screen.locator('dl')).toHaveText(/订单金额￥.*优惠金额-￥.*实付金额￥.*使用赠额￥20可开票金额￥/)
  await expect(next).toBeDisabled()
  // Without an end, the range reaches to the last box, so this ticks all orders in the list.
  await tick(app, 0)
  // Waits until the taps have had an effect. The button was disabled before them, so checking it
  // straight away would prove nothing.
  await expect(screen.getByText('共0条订单')).toBeHidden()
  await expect(next).toBeDisabled()
  // Taps the boxes from the second on again, which unticks them and leaves the first order chosen.
  // The click that follows waits until the button is enabled.
  await tick(app, 1)
  await next.click()

  await fill(app, { 请输入或选择发票抬头: '天山车队 #3' })
  await press(app, '申请开票')
  await said(app, '不能输入特殊字符、且最多50个字符')
  await fill(app, { 请输入或选择发票抬头: '天山车队' })
  // The title with the # was stopped in the form, so this refusal belongs to the first request
  // that is sent. That is why the count further down is two and not three.
  await sandbox.rule({ path: '/invoice/userInvoiceing', fail: { msg: '开票服务维护中' }, times: 1 })
  await press(app, '申请开票')
  await said(app, '开票服务维护中')
  await sandbox.rule({ path: '/invoice/userInvoiceing', status: 502, times: 1 })
  await applyAndOpen(app)
  // The second application has arrived, only its answer got lost. So the app must not send a third one.
  expect(await sandbox.requests('/invoice/userInvoiceing')).toHaveLength(2)
  await expect(screen.getByRole('status')).toContainText('开票中')

  // Lets the next question about the invoice fail once. The page has already asked once when it
  // opened, so the failed one is request number two, and the following five seconds show that the
  // app goes on asking after a failure.
  await sandbox.rule({ path: '/invoice/getUserInvoiceDetails', fail: true, times: 1 })
  await sandbox.do('refuseInvoices')
  await later(app, 5)
  await expect.poll(() => sandbox.requests('/invoice/getUserInvoiceDetails')).toHaveLength(2)
  await later(app, 5)
  await expect(screen.getByText('购买方税号与名称不一致')).toBeVisible()
  await press(app, '重新开票')
  await answer(app, '确定')
  await said(app, '重新开票成功')
  await expect(screen.getByRole('status')).toHaveText('开票成功')

  await press(app, '冲红重开')
  await expect(page.getByText('是否确认冲红？')).toBeVisible()
  await answer(app, '取消')
  // Cancelling must not send anything. The same button is then tapped again and confirmed, so the
  // dialog has to work a second time as well.
  expect(await sandbox.requests('/invoice/handleReopen')).toEqual([])
  await press(app, '冲红重开')
  await answer(app, '确定')
  await expect(screen.getByRole('status')).toHaveText('冲红中')
})

test('the operator can offer members invoices for goods, coupon packages and old orders', async ({ app }) => {
  const { screen, page, sandbox } = app
  const tab = (name: string) => screen.getByRole('tab', { name, exact: true }).click()
  await sandbox.do('offerAllInvoices')
  await app.openAs(member, centre)
  await tab('商品开票')
  await expect(cards(app)).toHaveCount(13)
  await expect(cards(app).first()).toHaveText(/^订单号:\d+.*实付款 ￥[1-9].*数量：[1-9]/)
  await tab('近半年')
  // The longer period adds two orders to the 13 before. The last card is then ticked, so that
  // there is a choice to lose when the tab changes.
  await expect(cards(app)).toHaveCount(15)
  await cards(app).last().click()
  await expect(screen.getByText('共1条订单')).toBeVisible()
  await tab('券包开票')
  // Changing the tab empties the choice: the total goes from one order back to none, so goods and
  // packages can't end up in the same application.
  await expect(screen.getByText('共0条订单')).toBeVisible()
  await expect(cards(app).first()).toContainText('高速洗车月卡')

  await tab('燃品开票')
  await tab('历史订单开票')
  await cards(app).first().click()
  await press(app, '下一步')
  await press(app, '增值税专用发票')
  await expect(screen.getByRole('button', { name: '增值税专用发票' })).toHaveAttribute('aria-pressed', 'true')
  await expect(screen.getByText('专票需人工审核后开票')).toBeVisible()
  await fill(app, { 请输入或选择发票抬头: '天山车队', '请输入15-20位企业税号': '91650104MA77K8L92M' })
  await screen.getByLabel('备注').fill('油费')
  // The other kind of invoice waits for a person to check it, so the details show 待审核 here where
  // the ordinary kind shows 开票中.
  await applyAndOpen(app)
  await expect(screen.getByRole('status')).toHaveText('待审核')
  const [{ data }] = await sandbox.requests('/invoice/userInvoiceing')
  expect(data).toMatchObject({
    style: 2,
    type: 2,
    issend: 2,
    ishistory: 1,
    invoicetitle: '天山车队',
    remark: '油费',
    start: '',
    end: '',
  })

  await page.goBack()
  await screen.getByRole('tab', { name: '已开票记录' }).click()
  await tab('历史开票记录')
  await expect(cards(app).first()).toContainText(/待审核 ?增值税专用发票/)
  await cards(app).first().click()
  await expect(screen.getByRole('status')).toHaveText('待审核')
  // Issues the invoice while its details are open, then goes back and opens the records again,
  // where the list must show the new state.
  await sandbox.do('issueInvoices')
  await page.goBack()
  await screen.getByRole('tab', { name: '已开票记录' }).first().click()
  await expect(cards(app).first()).toContainText('全部成功')
  await cards(app).first().click()
  const opened = page.waitForEvent('popup')
  await screen.getByRole('listitem').filter({ hasText: 'xml链接' }).getByRole('button', { name: '下载' }).click()
  // The popup shows the XML document itself, so 发票 is the name of an element here and not a text
  // to search for.
  await expect((await opened).locator('发票')).toContainText('天山车队')
})

test('a member can open the list of orders that an invoice covers', async ({ app }) => {
  const { screen, sandbox } = app
  await sandbox.do('offerAllInvoices')
  await app.openAs(member, centre)
  await screen.getByRole('tab', { name: '券包开票' }).click()
  await cards(app).first().click()
  await press(app, '下一步')
  await fill(app, { 请输入或选择发票抬头: '天山车队' })
  await press(app, '申请开票')
  await expect(screen.getByRole('heading', { name: '提交成功' })).toBeVisible()
  // Issued before the details are opened, so that the page shows the finished invoice on its first
  // answer and the clock needn't be moved.
  await sandbox.do('issueInvoices')
  await press(app, '查看详情')
  await expect(screen.getByRole('status')).toHaveText('开票成功')
  await expect(screen).toContainText('1张发票，包含1个订单')
  await press(app, '查看')
  const order = screen.getByRole('button', { name: '订单编号' })
  await expect(screen).toContainText(/高速洗车月卡.*开票成功.*订单编号 \d+ ?订单金额 ￥99 ?开票金额：99元/)
  await order.click()
  // The amounts must add up: 99 ordered less 0 discount makes 99 paid, and less 0 of bonus credit
  // leaves 99 for the invoice.
  await expect(screen.locator('dl')).toHaveText('订单金额￥99优惠金额-￥0实付金额￥99使用赠额￥0可开票金额￥99')
})

test('a member can edit and delete an invoice title', async ({ app }) => {
  const { screen, page, sandbox } = app
  await app.openAs(member, '/pagesInvoice/headManagement')
  await expect(cards(app)).toHaveText([/乌鲁木齐经济技术开发区分公司 ?企业/, /天山车队服务部 ?企业/, /林晓路 ?个人/])
  await cards(app).nth(1).getByRole('button', { name: '编辑' }).click()
  const save = screen.getByRole('button', { name: '保存' })
  await expect(save).toBeVisible()
  await expect(screen.getByRole('heading', { level: 1 })).toHaveText('编辑抬头')
  // After the reload the form depends on this request for the title's data. While it has failed,
  // there must be no save button, or a member could overwrite the title with empty fields.
  await sandbox.rule({ path: '/invoice/getUserInvoiceLookUp', fail: true, times: 1 })
  await page.reload()
  await expect(save).toBeHidden()
  await press(app, '重新加载')
  await fill(app, { 请输入开户银行: '天山农商银行' })
  await press(app, '保存')
  await said(app, '修改成功')
  const [{ data }] = await sandbox.requests('/invoice/updateInvoiceLookUp')
  // Just the bank was typed in, so the other values prove that a change sends the rest of the
  // title along unchanged.
  expect(data).toMatchObject({
    id: 2,
    type: 1,
    title: '天山车队服务部',
    number: '92650102MA7B3C4D5E',
    address: '乌鲁木齐市高新区长春中路88号',
    deposit: '天山农商银行',
  })

  await app.open('/pagesInvoice/headManagement')
  await expect(cards(app)).toHaveCount(3)
  await cards(app).nth(1).getByRole('button', { name: '删除' }).click()
  await answer(app, '确认')
  await expect(cards(app)).toHaveText([/开发区分公司/, /林晓路/])
  await press(app, '开具发票')
  await expect.poll(app.route).toBe('pagesInvoice/index')
})

test('a member reads that an invoice title is deleted, however long the list takes to load', async ({ app }) => {
  const asked = (path: string, times: number) => expect.poll(() => app.sandbox.requests(path)).toHaveLength(times)
  const list = 'getUserInvoiceLookUp'
  await app.openAs(member, '/pagesInvoice/headManagement')
  await expect(cards(app)).toHaveCount(3)
  await asked(list, 1)
  // From here on the answers to the list are held back until `release()`. The deletion and its
  // message must get through with the list still open, and the clock is moved on twice by five
  // seconds to let the app stop waiting.
  const release = await app.hold(list)
  await cards(app).nth(1).getByRole('button', { name: '删除' }).click()
  await answer(app, '确认')
  await asked(list, 2)
  await later(app, 5)
  await asked('delInvoiceLookUp', 1)
  await asked(list, 3)
  await later(app, 5)
  await said(app, '删除成功')
  release()
})

test('a member who opens the invoices from an order sees only that order until they apply for its invoice', async ({
  app,
}) => {
  const { screen, page, sandbox } = app
  // The page doesn't wait for this answer, which only tells whether packages can get invoices, too.
  await sandbox.rule({ path: '/coupon/getStationInvoiceConfig', delay: 8000, times: 1 })
  const address = await sandbox.do<string>('invoiceOneOrder')
  await app.openAs(member, address.replace('/#', ''))
  await expect(screen.getByText('共1条订单')).toBeVisible()
  await expect(cards(app)).toHaveCount(1)
  await press(app, '下一步')
  await fill(app, { 请输入或选择发票抬头: '林晓路' })
  await press(app, '申请开票')
  await expect(screen.getByRole('heading', { name: '提交成功' })).toBeVisible()
  // After applying, the way back leads to the full list with nothing chosen, no longer to the
  // single order from the address.
  await page.goBack()
  await expect(cards(app).nth(1)).toBeVisible()
  await expect(screen.getByText('共0条订单')).toBeVisible()

  // Applying for it again leads to the invoice that there is.
  const orders = encodeURIComponent(JSON.stringify([address.split('=').at(-1)]))
  // The id is what follows the last = in the address, so an address ending in "=7" gives the
  // orders ["7"], encoded for use in a link.
  await app.open(`/pagesInvoice/addinvoice?urlNo=1&orders=${orders}`)
  await expect(screen.getByRole('status')).toContainText('开票中')
  await expect(screen.locator('dl')).toContainText('抬头类型个人发票抬头林晓路发票税号-')
})

test('a private person can save the title of their invoices without a tax number', async ({ app }) => {
  const { screen, sandbox } = app
  await sandbox.do('offerAllInvoices')
  await app.openAs(member, centre)
  await press(app, '发票抬头管理')
  await press(app, '新增发票抬头')
  await fill(app, { 请输入或选择发票抬头: '阿依古丽' })
  await press(app, '添加')
  await said(app, '请输入发票税号')
  await press(app, '个人/非企业')
  await expect(screen).toContainText('您选择的是个人发票, 可能影响报销')
  await fill(app, { 请输入或选择发票抬头: '阿依古丽' })
  // Refuses the title once. The form must keep what was typed, so that a second tap on the same
  // button is enough to save it.
  await sandbox.rule({ path: 'insertInvoiceLookUp', fail: { msg: '抬头已存在' }, times: 1 })
  await press(app, '添加')
  await said(app, '抬头已存在')
  await expect(screen.getByPlaceholder('请输入或选择发票抬头')).toHaveValue('阿依古丽')
  await press(app, '添加')
  await said(app, '新增成功')
  await expect(cards(app).last()).toHaveText(/阿依古丽 ?个人/)
})

test('a visitor has to log in before seeing invoices', async ({ app }) => {
  await app.open(centre)
  // The route is polled because the redirect to the login happens some time after the page has
  // opened.
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('the invoice of a membership is replaced only once although the answer gets lost', async ({ app }) => {
  const { screen, sandbox } = app
  const path = 'center/pay/userReopen'
  await app.openAs(member, '/pagesMember/paidment/index')
  await press(app, '立即支付')
  await press(app, '确定')
  await screen.getByRole('button', { name: '开具发票' }).first().click()
  await fill(app, { 请输入或选择发票抬头: '林晓路' })
  await press(app, '申请开票')
  await expect.poll(app.route).toBe('pagesMember/paidment/detail')
  await sandbox.do('issueInvoices')
  await later(app, 2)
  await press(app, '冲红重开')
  await sandbox.rule({ path, lose: true, delay: 1500, times: 1 })
  await answer(app, '确定')
  await expect.poll(() => sandbox.requests(path)).toHaveLength(1)
  // Set once the replacement has arrived, so that the two dropped requests are those with which
  // the app tries to find out what became of it. With both gone it can't know the result and has
  // to say so.
  await sandbox.rule({ path: 'getMemberPaidMemberOrderDetail', drop: true, times: 2 })
  await said(app, '网络异常，暂时查不到结果，请稍后再试')
  await answer(app, '取消')
  await sandbox.do('issueInvoices')
  await later(app, 5)
  await press(app, '冲红重开')
  await answer(app, '确定')
  await said(app, '操作成功')
  // The second confirmation ended in success without another request, so the app recognised that
  // the first replacement had gone through.
  expect(await sandbox.requests(path)).toHaveLength(1)
})
