/*
 * Follows single mall orders through payment, delivery, cancellation, a change of address, bought
 * cards and invoices. Fresh orders come from the sandbox's newMallOrder, and openNewest reaches
 * the latest one of colleague, while openWith picks one of member's by its goods and tab. Both
 * helpers end on the page of the order, where tap presses buttons and agree confirms a dialog.
 * What the shop does is played through the sandbox while that page is open, so the tests can see
 * how the page catches up.
 */
import { colleague, expect, member, test, type App } from './app'

/** Opens the member's newest order from their list. */
async function openNewest(app: App) {
  // The first entry of the list counts as the newest, so a test has to create its order before it
  // calls this.
  await app.openAs(colleague, '/pagesLz/order/index?orderType=3')
  await app.screen
    .getByRole('button', { name: /^查看.+的订单$/ })
    .first()
    .click()
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
}
/** Opens the member's last order with these goods, from a tab of their list. */
async function openWith(app: App, goods: string, state: number) {
  // Several orders can hold the same goods. The state narrows them to one tab, and the match
  // furthest down is taken.
  await app.openAs(member, `/pagesLz/order/index?orderType=3&state=${state}`)
  await app.screen
    .getByRole('article')
    .filter({ hasText: goods })
    .last()
    .getByRole('button', { name: /^查看.+的订单$/ })
    .click()
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
}
const tap = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()
/**
 * The dialog is looked up in the whole page, whereas tap stays within app.screen.
 */
const agree = (app: App) => app.page.locator('.van-dialog').getByText('确定', { exact: true }).click()

test('the page of an unpaid order shows the price that the shop has changed', async ({ app, sandbox }) => {
  await sandbox.do('newMallOrder', { phone: colleague, names: ['天幕杆（一对）'] })
  await openNewest(app)
  // The pattern accepts 20 to 30 minutes, so a slow run doesn't fail. The amount is ￥100 for the
  // goods plus ￥10 for delivery.
  await expect(app.screen.getByText(/需付款：￥110.00 剩余(30|2\d)分钟$/)).toBeVisible()
  await expect(app.screen.getByRole('article').first()).toHaveText(
    /大漠户外装备.*天幕杆.*￥100.00.*数量：1.*快递配送.*商品合计￥100.00.*运费￥10.00.*需付款\(含运费\)￥110.00/s,
  )
  await expect(app.screen.getByText('订单改价调整')).toHaveCount(0)
  // The old price and the missing note have to be checked before this step, as the page shows ￥100
  // instead of ￥110 afterwards.
  await sandbox.do('changePrice', { phone: colleague })
  await app.lookAway()
  await expect(app.screen.getByText('订单改价调整')).toBeVisible()
  await expect(app.screen.getByText(/需付款：￥100.00 剩余/)).toBeVisible()
  await tap(app, '去付款')
  await expect(app.screen.getByText('￥100.00')).toBeVisible()

  await tap(app, '立即支付')
  await app.outside('支付成功，稍后到账')
  // The payment is reported at once but booked later, so the order still reads 待付款 here and turns
  // to 待发货 without another tap.
  await expect(app.screen.getByRole('heading', { name: '待付款' })).toBeVisible()
  await app.sitOut(app.screen.getByRole('heading', { name: '待发货' }))
})

test('a member confirms that an order has arrived, and can then review it', async ({ app, sandbox }) => {
  await sandbox.do('newMallOrder', { phone: colleague, names: ['手机支架'] })
  const url = await sandbox.do<string>('openCashier', { phone: colleague })
  // Takes the hash out of the address, so that '/#/a' becomes '/a', the form in which openAs gets
  // its routes elsewhere.
  await app.openAs(colleague, url.replace('/#', ''))
  await app.screen.getByRole('radio', { name: /^内部钱包/ }).click()
  await tap(app, '立即支付')
  await tap(app, '查看订单')
  await app.screen
    .getByRole('button', { name: /^查看.+的订单$/ })
    .first()
    .click()
  await expect(app.screen.getByRole('heading', { name: '待发货' })).toBeVisible()
  await sandbox.do('shipOrder', { phone: colleague })
  await app.lookAway()
  await tap(app, '查看物流')
  await expect(app.screen).toContainText(/(速运|快递|物流)TS\d+暂无物流信息，请耐心等待哦/)
  await app.page.goBack()
  // The confirmation reaches the mall but its answer gets lost. The page must still find out that
  // the order is complete.
  await sandbox.rule({ path: 'orderOperate/receive', lose: true, times: 1 })
  await tap(app, '确认收货')
  await agree(app)
  await expect(app.screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
  await tap(app, '立即评价')
  await expect(app.screen.getByText('手机支架')).toBeVisible()
})

// The amounts stand directly behind each other in the patterns. The rice costs 58 + 8 = 66, while
// the car washes leave no room for a delivery line between the total and the sum due.
for (const [what, goods, costs] of [
  [
    'a presale order without a deposit shows its',
    '当季新米（全款预售）',
    /合计￥58.00运费￥8.00需付款\(含运费\)￥66.00/,
  ],
  ['an order of car washes shows no', '精致洗车券（5 次）', /合计￥128.00需付款￥128.00/],
] as const)
  test(`${what} delivery costs`, async ({ app, sandbox }) => {
    await sandbox.do('newMallOrder', { phone: colleague, names: [goods] })
    await openNewest(app)
    await expect(app.screen.getByRole('article').first()).toContainText(costs)
  })

test('a member who has paid a deposit reads what is left to pay, with the delivery costs', async ({ app }) => {
  await openWith(app, '车载冰箱', 1)
  await expect(app.screen.getByText('需付款(含运费)')).toBeVisible()
  // The deposit of ￥100 is already paid, so the sum due is the remaining ￥449 alone. The hours and
  // minutes are left open because the countdown runs on.
  await expect(app.screen).toContainText(
    /剩余5天2\d小时\d\d分钟.*阶段1：已完成.*定金￥100.*膨胀￥150.*阶段2：等待买家付款.*尾款￥449.*尾款需付款￥449/s,
  )
})

test('the page of an order says what was sent where, in which parcels, and what it cost', async ({ app }) => {
  // Has to come before the order is opened. The phone link that is tapped later can then be read
  // from the title of the page.
  await app.noteLinks()
  await openWith(app, '吐鲁番葡萄干', 4)
  // Two goods of one order offer different steps: 申请售后 for the raisins and 申请退款 for the goji
  // berries in the next pattern.
  await expect(app.screen).toContainText(
    /订单详情部分发货.*林晓路.*13800000001.*乌鲁木齐市天山区人民路 12 号.*天山特产馆.*葡萄干.*绿宝石.*￥32.00.*数量：3.*申请售后/s,
  )
  await expect(app.screen).toContainText(
    /精河枸杞.*数量：2.*申请退款.*商品总额￥194.00.*实付款\(含运费\)￥194.00.*普通订单.*编号：S\d+.*创建时间：20.*付款时间：20/s,
  )
  await expect(app.screen.getByText('部分发货时间')).toHaveCount(2)
  await app.screen.getByRole('heading', { name: '推荐商品' }).scrollIntoViewIfNeeded()
  // A computed colour is reported in rgb form, so white has to be written this way.
  await expect(app.screen.locator('header').first()).toHaveCSS('background-color', 'rgb(255, 255, 255)')
  await tap(app, '拨打电话')
  await expect(app.page).toHaveTitle('tel:09913800000')
  for (const [name, route] of [
    ['吐鲁番葡萄干', 'product/detail'],
    ['天山特产馆', 'store/shopHomePage'],
  ] as const) {
    await app.screen.getByRole('article').getByRole('button', { name }).click()
    await expect.poll(app.route).toBe(`pagesMall/view/${route}`)
    await expect(app.screen).toContainText(name)
    // The next turn looks for its button on the page of the order again.
    await app.page.goBack()
  }
})

test('an order that isn’t paid in time is cancelled, and its member can delete it', async ({ app, sandbox }) => {
  await sandbox.do('newMallOrder', { phone: colleague, names: ['行车记录仪'] })
  await openNewest(app)
  // The sum is 399 - 20 + 0 = 379.
  await expect(app.screen).toContainText('商品合计￥399.00满优惠-￥20.00运费￥0.00需付款(含运费)￥379.00')
  await expect(app.screen.getByRole('button', { name: '去付款' })).toBeVisible()
  // The mall and the page keep separate time. The order is closed in the sandbox first, so that
  // the page finds it cancelled when its own clock jumps 30 minutes ahead and the countdown ends.
  await sandbox.do('closeOrders')
  await app.page.clock.fastForward('30:00')
  await expect(app.screen.getByRole('heading', { name: '已取消' })).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '去付款' })).toBeHidden()
  await tap(app, '删除订单')
  await agree(app)
  await expect.poll(app.route).toBe('pagesLz/order/index')
  await expect(app.screen.getByText('这里空空如也')).toBeVisible()
})

test('a member can send an order to another address before the shop has sent it', async ({ app, sandbox }) => {
  // The second address has to exist before the member opens the choice of addresses.
  await sandbox.do('addFarAddress')
  await openWith(app, '精河枸杞', 2)
  await tap(app, '修改地址')
  // The current address is the one marked as pressed, which shows that the choice starts from
  // where the order would go now.
  await expect(app.screen.getByRole('button', { pressed: true })).toContainText('人民路 12 号')
  await app.screen.getByRole('button', { name: '建国路' }).click()
  await agree(app)
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
  await expect(app.screen.getByText(/朝阳区建国路 88 号/)).toBeVisible()
})

test('a member finds the numbers of bought cards in their order, and sees a key after a tap', async ({ app }) => {
  await openWith(app, '视频会员季卡', 5)
  const cards = app.screen.getByRole('listitem').filter({ hasText: '卡号' })
  // Exactly four cards are expected in this order: two issued, one still waiting and so without a
  // number, and one returned.
  await expect(cards).toHaveText([/6688\d+.*发卡成功/, /6688\d+.*发卡成功/, /--.*等待发卡/, /退卡成功/])
  // A hidden key shows its first and last four characters around four stars. Once shown, it is
  // twelve characters without a star, as \w doesn't match one.
  await expect(cards.nth(1)).toHaveText(/卡密：\w{4}\*{4}\w{4}$/)
  await cards.nth(1).getByRole('button', { name: '显示卡密' }).click()
  await expect(cards.nth(1)).toHaveText(/卡密：\w{12}$/)
  // The tap reveals the key of one card only.
  await expect(cards.first()).toContainText('****')
  for (const name of ['卡号', '卡密']) {
    await cards
      .nth(1)
      .getByRole('button', { name: `复制${name}` })
      .click()
    await expect(app.page.getByText(`${name}已复制`)).toBeVisible()
    const copied = await app.copied()
    // The numbers aren't known in advance, so the clipboard is compared with the card. As the key
    // is shown in full by now, copying the masked form would fail.
    await expect(cards.nth(1)).toContainText(`${name}：${copied}`)
  }
  // Before the payment, there are no numbers.
  await app.sandbox.do('newMallOrder', { names: ['视频会员季卡'] })
  await openWith(app, '视频会员季卡', 1)
  await expect(cards).toHaveText('卡号：--')
})

test('the title that a member uses for their invoices is already chosen, and a new one can replace it', async ({
  app,
}) => {
  const { screen } = app
  await app.openAs(member, '/pagesMall/view/invoice/myInvoice?isVatInvoice=1')
  await tap(app, '需要')
  const titles = screen.getByRole('radiogroup', { name: '历史记录' }).getByRole('radio')
  await expect(titles).toHaveText([/远途物流.*企业 普通发票/, /天山车队.*企业 增值税专用发票/, /林晓路.*个人/])
  await expect(titles.last()).toBeChecked()
  await titles.nth(1).click()
  await expect(titles.nth(1)).toBeChecked()
  await screen.getByRole('button', { name: '删除' }).first().press('Enter')
  await expect(app.page.getByText('删除成功！')).toBeVisible()
  await app.answers()
  await expect(titles).toHaveText([/天山车队/, /林晓路/])
  await screen.getByRole('switch', { name: '新增发票内容' }).click()
  await screen.getByLabel('发票抬头').fill('马天成')
  await screen.getByLabel('收票邮箱').fill('ma@example')
  await screen.getByLabel('收票邮箱').blur()
  await expect(app.page.getByText('请输入正确的邮箱!')).toBeVisible()
  // This attempt still has the bad address and must not send anything. The first recorded request,
  // read below, has to be the corrected one.
  await tap(app, '确定')
  await screen.getByLabel('收票邮箱').fill('ma@example.com')
  await screen.getByRole('switch', { name: '设为默认发票' }).click()
  await tap(app, '确定')
  await expect(app.page.getByText('新增发票成功！')).toBeVisible()
  const [sent] = await app.sandbox.requests('memberInvoice/add')
  expect(sent!.data).toMatchObject({
    titleType: '1',
    invoiceTitle: '马天成',
    receiverEmail: 'ma@example.com',
    isDefault: '1',
    invoiceContent: '1',
  })
})
