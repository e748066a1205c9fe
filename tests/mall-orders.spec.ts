/*
 * Works through the list of mall orders: its tabs, search and time filter, and what a member can
 * do with an order, such as paying, cancelling, deleting or collecting it. Small helpers find the
 * cards, tabs and buttons, and answer handles the question that lies above the sheet with the
 * reasons. Much depends on the order of steps: a sandbox rule that delays, refuses or loses an
 * answer is set shortly before the action it should hit, so that earlier requests don't use it up.
 * The checks then look at the list and at the requests that were sent.
 */
import { colleague, expect, member, test, type App } from './app'
import { scan } from './scanner'

const list = '/pagesLz/order/index?orderType=3'
const answers = 'orderInfo/list'

const cards = (app: App) => app.screen.getByRole('article')
const tab = (app: App, name: string) => app.screen.getByRole('tab', { name, exact: true })
/**
 * The exact name keeps 筛选 apart from 已筛选, and 确定 apart from 确定取消.
 */
const tap = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()

/** Answers the question above the sheet with the reasons, which has a button of the same name. */
const answer = (app: App, name: string) =>
  app.page.getByRole('dialog', { name: '提示' }).getByRole('button', { name }).click()

/** Swipes to the left over the first order. */
const swipe = (app: App) =>
  cards(app)
    .first()
    .evaluate(card => {
      // The finger travels from 300 to 120, which is 180 pixels to the left. Object.entries keeps
      // the order in which the keys are written, so the events come as start, move and end.
      for (const [type, clientX] of Object.entries({ touchstart: 300, touchmove: 120, touchend: 120 })) {
        const touch = new Touch({ identifier: 1, target: card, clientX, clientY: 400 })
        // When the finger lifts, no touch is left on the screen, so touches is empty at the end
        // and the last position is found in changedTouches alone.
        const touches = type === 'touchend' ? [] : [touch]
        // Bubbling lets a listener on an element around the card receive the swipe too.
        card.dispatchEvent(new TouchEvent(type, { touches, changedTouches: [touch], bubbles: true }))
      }
    })

test('the list shows the orders of the tab that the member opened last, though answers are slow', async ({ app }) => {
  await app.openAs(member, `${list}&state=1`)
  await expect(tab(app, '待付款')).toHaveAttribute('aria-selected', 'true')
  await expect(tab(app, '待付款').locator('span'), 'looks chosen').toHaveCSS('font-weight', '600')
  // The delay applies to the next request only, the one for 待收货. The answer for 待付款, tapped right
  // after it, overtakes it.
  await app.sandbox.rule({ path: answers, delay: 1500, times: 1 })
  await tab(app, '待收货').click()
  await tab(app, '待付款').click()
  await expect(cards(app).first()).toHaveText(
    /途憩自营.*待付款.*行车记录仪.*标配.*￥399.00.*秒杀.*×1.*共1件商品 合计：￥379.00.*修改地址.*取消订单.*立即支付/s,
  )
  // A swipe to the left opens the next tab, 待发货.
  await swipe(app)
  await expect(tab(app, '待发货')).toHaveAttribute('aria-selected', 'true')
  await expect(cards(app).first()).toContainText('骑手已接单')
  await app.answers()
  // By now the late answer for 待收货 has had its chance. None of its orders, nor any unpaid ones,
  // may appear under the tab that is open.
  await expect(cards(app).filter({ hasText: /待付款|待收货/ })).toHaveCount(0)
  await tab(app, '部分发货').click()
  // The number of pieces is added up over the goods: 3 + 2 = 5.
  await expect(cards(app)).toHaveText([/部分发货.*吐鲁番葡萄干.*￥32.00.*×3.*精河枸杞.*共5件商品 合计：￥194.00/s])
  await tab(app, '待评价').click()
  await expect(cards(app).getByRole('button', { name: '评价', exact: true })).toHaveCount(10)
})

test('a product with a long description still shows its number of pieces in the list of orders', async ({ app }) => {
  await app.openAs(member, list)
  const line = cards(app).getByRole('listitem').filter({ hasText: '冬季不冻' })
  await line.scrollIntoViewIfNeeded()
  // A ratio of 1 demands that the number is visible in full, so a description that pushes it
  // partly out of view fails the test.
  await expect(line.getByText('×1')).toBeInViewport({ ratio: 1 })
})

test('a member can search their orders by word and time, and then see all orders again', async ({ app }) => {
  const { screen } = app
  const search = screen.getByRole('button', { name: '订单号/商品名称/店铺名称' })
  await app.openAs(member, list)
  await expect(cards(app)).toHaveCount(10)
  await search.click()
  // The percent sign is part of the word, so this also shows that it reaches the mall undamaged.
  await screen.getByRole('searchbox').fill('100%棉')
  await screen.getByRole('searchbox').press('Enter')
  await expect(cards(app)).toHaveCount(2)
  await expect(cards(app).filter({ hasText: '毛巾三条装' })).toHaveCount(2)
  await expect(screen.getByText('数据加载完毕~')).toBeVisible()
  await app.answers()
  // One request for the first view and one for the search. Two results don't fill a page of ten,
  // so the list must not ask for another.
  expect(await app.sandbox.requests(answers)).toHaveLength(2)
  // Another tap on the tab that is open changes nothing.
  await tab(app, '商城').click()
  await expect(screen.getByText('100%棉')).toBeVisible()

  // Only the first attempt to load the periods fails, so the button for loading them again leads
  // on to the choice.
  await app.sandbox.rule({ path: 'orderInfo/timeList', fail: true, times: 1 })
  await tap(app, '筛选')
  await tap(app, '重新加载')
  await tap(app, '更早')
  await expect(app.page.getByRole('button', { name: '更早', pressed: true }), 'looks chosen').toHaveCSS(
    'font-weight',
    '600',
  )
  await tap(app, '确定')
  // The word and the period apply together, and no order fits both.
  await expect(screen.getByText('这里空空如也~快去商品中心加购商品吧！')).toBeVisible()
  // Empties the search word only. The filter is still set afterwards, as its button reads 已筛选.
  await tap(app, '清空')
  await expect(cards(app).first()).toBeVisible()
  await tap(app, '已筛选')
  await tap(app, '重置')
  await expect(search).toBeVisible()
  await expect(cards(app)).toHaveCount(10)
})

test('resetting the filter takes a member from the tab of unpaid orders to the tab of all orders', async ({ app }) => {
  await app.openAs(member, `${list}&state=1`)
  await expect(app.screen.getByRole('tab', { name: '待付款', selected: true })).toBeVisible()
  await tap(app, '筛选')
  await tap(app, '更早')
  await tap(app, '确定')
  await tap(app, '已筛选')
  await tap(app, '重置')
  await expect(app.screen.getByRole('tab', { name: '全部', selected: true })).toBeVisible()
})

test('a member who comes back to the list of orders sees the order from which they left', async ({ app }) => {
  await app.openAs(member, list)
  await expect(cards(app)).toHaveCount(10)
  // Set after the first ten orders have arrived, so it catches the next page. Holding that answer
  // keeps the loading text on the screen until arrive is called.
  const arrive = await app.hold(answers, 1)
  await cards(app).last().scrollIntoViewIfNeeded()
  await expect(app.screen.getByText('数据加载中...')).toBeVisible()
  arrive()
  // Each scroll to the end brings ten more orders, until 40 are shown.
  for (const count of [20, 30, 40]) {
    await expect(cards(app)).toHaveCount(count)
    await cards(app).last().scrollIntoViewIfNeeded()
  }
  await expect(cards(app).last()).toHaveText(/已完成.*查看物流删除订单$/s)
  // 途憩自营 greets with a picture, which the back key would close first. This shop doesn't.
  const order = cards(app).filter({ hasText: '嘉岚农品旗舰店' }).last()
  await order.scrollIntoViewIfNeeded()
  await order.getByRole('heading').first().getByRole('button').first().click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  await app.page.goBack()
  await expect(order).toBeInViewport()
  await app.answers()
  // Answers that come in after the return could replace or lengthen the list, so the position is
  // checked a second time.
  await expect(order).toBeInViewport()
})

test('a member can’t pay for an order while their cancellation of it is being sent', async ({ app }) => {
  await app.sandbox.do('newMallOrder')
  await app.openAs(member, `${list}&state=1`)
  const order = cards(app).first()
  // The cancellation is kept from arriving until arrive is called, and everything up to there
  // happens while its outcome is open.
  const arrive = await app.holdRequests('orderOperate/cancel')
  await order.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('radio', { name: '商品买错了' }).click()
  await tap(app, '确定取消')
  await answer(app, '确定取消')
  // The first step back closes the question, and the second one closes the sheet with the reasons
  // below it. Only then is the button for paying within reach.
  await app.page.goBack()
  await expect(app.page.getByText('确定取消该订单?')).toBeHidden()
  await app.page.goBack()
  await order.getByRole('button', { name: '立即支付' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/order/pay')
  await app.screen.getByRole('button', { name: '立即支付' }).click()
  // The tap on paying has to wait for the cancellation. Once that goes through, the page returns
  // to the list, and no request for a payment may have been sent.
  await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeDisabled()
  arrive()
  await expect.poll(app.route).toBe('pagesLz/order/index')
  expect(await app.sandbox.requests('orderPay/doTuQiPay')).toEqual([])
})

test('a member can try again to cancel an order if the mall refuses at first', async ({ app }) => {
  await app.sandbox.do('newMallOrder')
  await app.openAs(member, `${list}&state=1`)
  const order = cards(app).first()
  await expect(order).toContainText('精河枸杞')
  await order.getByRole('button', { name: '取消订单' }).click()
  await app.page.getByRole('radio', { name: '商品买错了' }).click()
  await tap(app, '确定取消')
  // The refusal applies once, so the second attempt meets the normal behaviour of the mall.
  await app.sandbox.rule({ path: 'orderOperate/cancel', fail: { msg: '订单正在支付，暂时不能取消' }, times: 1 })
  await answer(app, '确定取消')
  await expect(app.page.getByText('订单正在支付，暂时不能取消')).toBeVisible()
  await expect(app.page.getByText('确定取消该订单?')).toBeHidden()
  // The refusal closes the question but not the sheet, so the member can go on from there without
  // choosing a reason again.
  await tap(app, '确定取消')
  await answer(app, '确定取消')
  await expect(app.page.getByText('订单已取消')).toBeVisible()
  // The locator is evaluated anew each time. It now means the order that has moved up to first
  // place.
  await expect(order).not.toContainText('精河枸杞')
  // The last request is the second attempt, which must still carry the reason chosen before the
  // refusal.
  expect((await app.sandbox.requests('orderOperate/cancel')).at(-1)?.data.reasonId).toBe('10402')

  const another = cards(app).filter({ hasText: '防滑手套' }).first()
  await another.getByRole('button', { name: '取消订单' }).click()
  await tap(app, '确定取消')
  await answer(app, '我再想想')
  // Declining the question closes the sheet with the reasons as well.
  await expect(app.page.getByText('取消原因')).toBeHidden()

  const presale = cards(app).filter({ hasText: '车载冰箱' }).last()
  await expect(presale).toHaveText(/待付款.*￥\d.*预售 20[\d-]{8} 开始发货.*×1.*合计：￥\d/s)
  await presale.getByRole('button', { name: '取消订单' }).click()
  // An order with a deposit gets a different question, which warns that the deposit is not paid
  // back.
  await expect(app.page.getByText('取消该订单定金不予退还,确定取消?')).toBeVisible()
})

// The first case is a successful answer with an empty list, the second an error. Both leave the
// member without a reason to pick.
for (const [what, json] of [
  ['has no reasons to choose from', { state: 200, data: [] }],
  ['can’t tell the reasons', { state: 255, msg: '系统繁忙' }],
] as const)
  test(`an order can be cancelled also when the mall ${what}`, async ({ app }) => {
    await app.sandbox.do('newMallOrder')
    // Registered before the page opens, so no request for the reasons can get past it.
    await app.page.route('**/reason/list*', route => route.fulfill({ json }))
    await app.openAs(member, `${list}&state=1`)
    await cards(app).first().getByRole('button', { name: '取消订单' }).click()
    await tap(app, '确定取消')
    await answer(app, '确定取消')
    await expect(app.page.getByText('订单已取消')).toBeVisible()
    const [cancellation] = await app.sandbox.requests('orderOperate/cancel')
    // Without a chosen reason, -1 is sent. The conversion accepts it as a number or as text.
    expect(String(cancellation!.data.reasonId)).toBe('-1')
  })

test('a member who cancels again after a lost answer reads that the order is cancelled', async ({ app }) => {
  await app.sandbox.do('newMallOrder')
  await app.openAs(member, `${list}&state=1`)
  await cards(app).first().getByRole('button', { name: '取消订单' }).click()
  await tap(app, '确定取消')
  await app.sandbox.rule({ path: 'orderOperate/cancel', lose: true, times: 1 })
  // With the answer lost, the page can only look the order up, and that fails too. The member is
  // told that the result is unknown, though the mall has already cancelled the order.
  await app.sandbox.rule({ path: 'orderInfo/detail', drop: true, times: 2 })
  await answer(app, '确定取消')
  await expect(app.page.getByText('网络异常，暂时查不到结果，请稍后再试')).toBeVisible()
  await expect(app.page.getByRole('dialog', { name: '提示' })).toBeHidden()
  await tap(app, '确定取消')
  await answer(app, '确定取消')
  await expect(app.page.getByText('订单已取消')).toBeVisible()
  await expect(app.page.getByText('取消原因')).toBeHidden()
})

test('a cancelled order leaves the list of unpaid orders though the answer to the cancellation got lost', async ({
  app,
}) => {
  await app.sandbox.do('newMallOrder', { phone: colleague })
  await app.openAs(colleague, `${list}&state=1`)
  await cards(app).getByRole('button', { name: '取消订单' }).click()
  await tap(app, '确定取消')
  await app.sandbox.rule({ path: 'orderOperate/cancel', lose: true, times: 1 })
  // Without a limit on the number of times, looking up the order keeps failing. The list alone can
  // reveal that the order is gone.
  await app.sandbox.rule({ path: 'orderInfo/detail', drop: true })
  await answer(app, '确定取消')
  await expect(app.page.getByText('网络异常，暂时查不到结果，请稍后再试')).toBeVisible()
  // The member gives up instead of trying again, and the list of unpaid orders must still come up
  // without the cancelled one.
  await tap(app, '暂不取消')
  await expect(cards(app)).toHaveCount(0)
  await tab(app, '全部').click()
  await expect(cards(app)).toContainText(['已取消'])
  await tap(app, '删除订单')
  await tap(app, '确定')
  await expect(cards(app)).toHaveCount(0)
  await tap(app, '马上去逛逛')
  await expect.poll(app.route).toBe('pagesMall/view/product/list')
})

test('if the list of unpaid orders fails to load after a cancellation, it loads when the member comes back', async ({
  app,
}) => {
  await app.sandbox.do('newMallOrder', { phone: colleague })
  await app.openAs(colleague, `${list}&state=1`)
  await cards(app).getByRole('button', { name: '取消订单' }).click()
  await tap(app, '确定取消')
  // Set only after the list has been shown, so that it hits the reload that follows the
  // cancellation and not the first load.
  await app.sandbox.rule({ path: answers, drop: true, times: 1 })
  await answer(app, '确定取消')
  await expect(app.page.getByText('加载失败，请检查网络')).toBeVisible()
  await app.lookAway()
  await expect(cards(app)).toHaveCount(0)
})

test('a member who has paid an order with goods of two shops finds two orders in the list', async ({ app }) => {
  await app.sandbox.do('newMallOrder', { phone: colleague })
  await app.openAs(colleague, `${list}&state=1`)
  // The click needs exactly one matching button, so there is a single unpaid order here. After the
  // payment it has become two, one for each shop.
  await cards(app).getByRole('button', { name: '立即支付' }).click()
  await tap(app, '立即支付')
  await app.outside('支付成功')
  await expect.poll(app.route).toBe('pagesLz/order/index')
  await expect(cards(app)).toHaveCount(0)
  await tab(app, '待发货').click()
  await expect(cards(app)).toHaveCount(2)
})

test('a review whose answer gets lost is not sent again', async ({ app }) => {
  const { page, sandbox, screen } = app
  const path = 'orderComment/addOrderComment'
  const orderSn = await sandbox.do<string>('receivedOrder')
  await app.openAs(member, `/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await tap(app, '评价')
  // The delay leaves the test 1.5 seconds in which the request has arrived but the page has no
  // outcome yet.
  await sandbox.rule({ path, lose: true, delay: 1500, times: 1 })
  await tap(app, '发布')
  await expect.poll(async () => (await sandbox.requests(path)).length).toBe(1)
  // Set within that time, so that the two failures fall on the lookups that follow the lost
  // answer.
  await sandbox.rule({ path: 'orderInfo/detail', drop: true, times: 2 })
  await expect(page.getByText('网络异常，暂时查不到结果，请稍后再试')).toBeVisible()
  // On the second tap the page must find out that the first attempt succeeded. It goes back to the
  // order, and the number of requests stays at one.
  await tap(app, '发布')
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
  await expect(screen.getByRole('button', { name: '评价', exact: true })).toHaveCount(0)
  expect(await sandbox.requests(path)).toHaveLength(1)
})

test('a member can show the code for collecting an order until the shop has handed over the goods', async ({ app }) => {
  await app.openAs(member, `${list}&state=3`)
  const order = cards(app).filter({ has: app.page.getByRole('button', { name: '提货凭证' }) })
  await order.getByRole('button', { name: '提货凭证' }).click()
  const voucher = app.page.getByRole('dialog', { name: '提货凭证' })
  await expect(voucher).toContainText(/凭此码提货.*达坂城自提店.*达坂城蚕豆.*x3/s)
  // The code is read from the picture itself, then compared with the number printed beside it and
  // used to open the order.
  const orderSn = await scan(voucher.getByRole('img', { name: '二维码' }))
  await expect(voucher).toContainText(orderSn)
  await app.page.goBack()
  await expect(voucher).toBeHidden()
  await app.open(`/pagesMall/view/order/detail?orderSn=${orderSn}`)
  await expect(app.screen.getByRole('heading', { name: '等待买家提货' })).toBeVisible()
  // Three pieces at ￥16.80 make ￥50.40.
  await expect(app.screen).toContainText(
    /达坂城自提店.*蚕豆.*￥16.80数量：3.*商品总额￥50.40.*￥50.40.*付款时间：20.*备货时间：20/,
  )
  await app.screen.getByRole('button', { name: '提货凭证' }).click()
  await expect(voucher).toContainText(/达坂城自提店.*达坂城蚕豆.*x3/s)
  // The goods are handed over while the voucher is open, and the sandbox answers with the number
  // of the order.
  expect(await app.sandbox.do('handOverAtShop', { orderSn })).toBe(orderSn)
  // The member does nothing here. The open voucher has to notice the handover by itself and gets
  // up to ten seconds for it.
  await expect(voucher).toContainText('商品已提取，该凭证已失效', { timeout: 10_000 })
  await voucher.getByRole('button', { name: '关闭' }).click()
  await expect(app.screen.getByRole('button', { name: '评价', exact: true })).toBeVisible()
  await expect(app.screen.getByRole('button', { name: '提货凭证' })).toBeHidden()
  // The page behind the voucher must have caught up as well, from waiting for collection to
  // completed.
  await expect(app.screen.getByRole('heading', { name: '已完成', exact: true })).toBeVisible()
})
