/*
 * These browser tests tap through the mall's cart as a member or a visitor, then compare the sums
 * and rows on the screen with the requests that the sandbox has recorded. The member's cart starts
 * with 2 × 玻璃水2L at 9.90 and 1 × 精河枸杞 at 49.00 ticked, and 1 × 折叠露营椅 at 129.00 unticked; the
 * expected sums build on that. Sandbox rules, held answers and routes delay, refuse or replace an
 * answer, so they must be in place before the tap that they are meant for. What the screen shows
 * is awaited first, and recorded requests are read after it.
 */
import { goodsNamed } from '../sandbox/mall/stock'
import { expect, member, standIns, test, type App } from './app'

const CART = '/pagesMall/view/cart/cart'
const COUNT = '/v3/business/front/cart/changeNum'
const CHECK = '/v3/business/front/orderOperate/check'

/**
 * Finds a row by any text in it, so the name must not occur in another row of the cart.
 */
const line = (app: App, name: string) => app.screen.locator('.van-swipe-cell', { hasText: name })
/**
 * The label also carries the number of ticked goods, as in 结算(2), so the pattern fixes only its
 * beginning.
 */
const order = (app: App) => app.screen.getByRole('button', { name: /^结算/ })
const sum = (app: App) => app.screen.locator('footer').getByText(/合计/)

test('an order from the cart waits until the changed numbers of pieces are saved', async ({ app, sandbox }) => {
  await app.openAs(member, CART)
  // 2 × 9.90 and 49.00. The camping chair is in the cart but unticked, so its 129.00 isn't in the
  // sum.
  await expect(sum(app)).toContainText('￥68.80')
  await expect(app.screen.getByRole('article')).toContainText([
    /途憩自营.*领券.*满199元减20.*玻璃水2L.*￥9.90.*折叠露营椅.*湖水绿.*￥129.00/s,
    /天山特产馆.*精河枸杞.*￥49.00/s,
  ])
  await expect(standIns(app.screen)).toHaveCount(0)
  await expect(order(app)).toHaveText('结算(2)')
  // With each answer 600 ms late, the tap on the order button comes while both new numbers are
  // still on their way.
  await sandbox.rule({ path: '*', delay: 600 })
  for (const name of ['玻璃水2L', '精河枸杞']) await line(app, name).locator('.van-stepper__plus').click()
  await order(app).click()
  // The numbers are read as soon as the check has come in, so both of them must have been sent by
  // then.
  await expect.poll(async () => (await sandbox.requests(CHECK)).length).toBe(1)
  const counts = await sandbox.requests(COUNT)
  // The two requests belong to different goods and may come in either order, hence the sort. The
  // numbers travel as strings.
  expect(counts.map(({ data }) => data.number).sort()).toEqual(['2', '3'])
  // 3 × 9.90 and 2 × 49.00, with 8.00 for each shop to send them.
  await expect(app.screen.getByText(/待付金额/)).toContainText('￥143.70')
})

test('after quick taps on plus, the cart shows the sum with the promotion taken off', async ({ app, sandbox }) => {
  await app.openAs(member, CART)
  await app.screen.getByRole('checkbox', { name: '全选' }).click()
  // The tick of the shop shows that 全选 has taken effect before the number of chairs changes.
  await expect(app.screen.getByRole('checkbox', { name: '途憩自营' })).toBeChecked()
  const plus = line(app, '折叠露营椅').locator('.van-stepper__plus')
  await plus.click()
  await plus.click()
  // 3 × 129.00, 2 × 9.90 and 49.00, less 20.00.
  await expect(sum(app)).toContainText('￥435.80')
  // Both taps must end in a single request. One request for each tap would make this 2.
  expect(await sandbox.requests(COUNT)).toHaveLength(1)
})

test('the cart shows the new sum after a member unticks goods, even if the mall’s answer is empty', async ({ app }) => {
  await app.openAs(member, CART)
  await expect(sum(app)).toContainText('￥68.80')
  // The request still reaches the mall, which unticks the goods, and only its answer is swapped
  // for one without data. The app therefore can't take the new sum from the answer: 68.80 less
  // 49.00 leaves 19.80.
  await app.page.route('**/cart/checkedCarts', async route => {
    await route.fetch()
    await route.fulfill({ json: { state: 200, data: null } })
  })
  await app.screen.getByRole('checkbox', { name: '精河枸杞' }).click()
  await expect(sum(app)).toContainText('￥19.80')
})

test('a cart that is opened again has the changed number of pieces, though the mall never confirmed it', async ({
  app,
}) => {
  // Starting on another page gives the cart an entry before it in the history, so that going back
  // leaves the cart without leaving the app.
  await app.openAs(member, '/pages/mine/index')
  // Changing the hash moves within the running app. A full page load would throw away what the app
  // holds in memory.
  const open = () => app.page.evaluate(url => (location.hash = url), CART)
  await open()
  // The function that would let the answer through isn't kept, so the new number stays unconfirmed
  // until the test ends.
  await app.hold(COUNT)
  await line(app, '玻璃水2L').locator('.van-stepper__plus').click()
  // The request has to be out before the member leaves, otherwise the test would be about a number
  // that was never sent.
  await app.page.waitForRequest(`**${COUNT}`)
  await app.page.goBack()
  await open()
  // 3 × 9.90 and 49.00 make 78.70; with the old number of pieces it would still be 68.80.
  await app.sitOut(sum(app).filter({ hasText: '￥78.70' }))
})

test('if the mall refuses a new number of pieces, the cart shows the old number, and nothing is ordered', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, CART)
  // The refusal takes two seconds, so the member taps the order button while the new number is
  // neither saved nor refused.
  await sandbox.rule({ path: COUNT, fail: { msg: '商品库存不足' }, delay: 2000 })
  await line(app, '玻璃水2L').locator('.van-stepper__plus').click()
  await order(app).click()
  await expect(app.page.getByText('商品库存不足')).toBeVisible()
  await expect(line(app, '玻璃水2L').getByRole('spinbutton')).toHaveValue('2')
  // This is read only after the message and the old number have appeared, when the refusal has
  // been dealt with. An order that ignored it would have left a check here.
  expect(await sandbox.requests(CHECK)).toEqual([])
})

test('if the mall refuses an order without naming the missing goods, the cart loads again', async ({ app }) => {
  await app.openAs(member, CART)
  // The first load of the cart must be over, or its request could be mistaken below for the
  // renewed one.
  await expect(sum(app)).toContainText('￥68.80')
  await app.sandbox.rule({ path: CHECK, fail: { code: 267, data: { stateValue: '以下商品库存不足' } } })
  // Listening starts before the tap, because a request that goes out before anyone listens would
  // be missed. The promise is awaited only at the end.
  const renewed = app.page.waitForRequest('**/cart/cartList**')
  await order(app).click()
  await expect(app.page.getByText('以下商品库存不足')).toBeVisible()
  await renewed
})

test('a member can tick all goods of a shop at once and delete them from the cart', async ({ app }) => {
  await app.openAs(member, CART)
  await app.screen.getByRole('checkbox', { name: '途憩自营' }).click()
  // The goji berries were ticked from the start, so ticking this one shop completes the whole
  // cart.
  await expect(app.screen.getByRole('checkbox', { name: '全选' })).toBeChecked()
  // 2 × 9.90 and 129.00 stay below the promotion; the goji berries cost 49.00.
  await expect(sum(app)).toContainText('￥197.80')
  await expect(app.screen.getByText('会员价')).toHaveCount(0)
  await app.screen.getByRole('button', { name: '管理' }).click()
  // This takes the tick off the berries again, so that the deletion covers only the goods of the
  // other shop.
  await app.screen.getByRole('checkbox', { name: '天山特产馆' }).click()
  // Runs twice: once while the connection is dropped, when the goods must stay, and once when it
  // works again.
  const remove = async () => {
    await app.screen.getByRole('button', { name: '删除所选' }).click()
    await app.page.locator('.van-dialog').getByText('确定', { exact: true }).click()
  }
  await app.answers()
  await app.sandbox.rule({ path: '*', drop: true })
  await remove()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await expect(line(app, '玻璃水2L')).toBeVisible()
  // A rule with nothing but a path lifts the earlier one for that path, so requests get their
  // normal answers again.
  await app.sandbox.rule({ path: '*' })
  await remove()
  await expect(line(app, '玻璃水2L')).toHaveCount(0)
  // The reload shows that the goods are gone from the mall's cart, too, and not just from the
  // screen.
  await app.page.reload()
  await expect(line(app, '精河枸杞')).toBeVisible()
  await expect(line(app, '折叠露营椅')).toHaveCount(0)
})

test('a member reads that goods are deleted from the cart, though an error page comes as the answer', async ({
  app,
}) => {
  await app.openAs(member, CART)
  await app.screen.getByRole('checkbox', { name: '途憩自营' }).click()
  // The deletion really takes place in the mall, but the app gets a page of HTML where it expects
  // JSON. The member must read of success all the same, since the goods are gone.
  await app.page.route('**/cart/deleteCarts*', async route => {
    await route.fetch()
    await route.fulfill({ contentType: 'text/html', body: '<h1>Back in a moment</h1>' })
  })
  for (const name of ['管理', '删除所选']) await app.screen.getByRole('button', { name }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('删除成功！')).toBeVisible()
})

test('a member can choose another promotion for goods in the cart', async ({ app }) => {
  await app.openAs(member, CART)
  await line(app, '玻璃水2L').getByRole('button', { name: '换促销' }).click()
  // The locator is looked up anew at each use, so it also fits the sheet when it is opened a
  // second time.
  const sheet = app.page.locator('.van-popup')
  await expect(sheet).toContainText(/￥9.90.*已选：默认规格/s)
  await expect(sheet.getByRole('checkbox', { name: '满199元减20' })).toBeChecked()
  await sheet.getByRole('checkbox', { name: '3件起打9折' }).click()
  // The text check fails if the locator finds more than one element, so this also proves that the
  // earlier promotion has lost its tick.
  await expect(sheet.getByRole('checkbox', { checked: true })).toHaveText('3件起打9折')
  await sheet.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('修改成功！')).toBeVisible()
  await expect(app.screen.locator('section', { hasText: '玻璃水2L' }).last()).toContainText('3件起打9折')
  // Opening the sheet again shows that the choice was kept, and doesn't start from the former
  // promotion.
  await line(app, '玻璃水2L').getByRole('button', { name: '换促销' }).click()
  await expect(sheet.getByRole('checkbox', { checked: true })).toHaveText('3件起打9折')
  // Going back closes the sheet and stays in the cart, whose row is tapped next.
  await app.page.goBack()
  await line(app, '玻璃水2L').getByRole('heading').click()
  await expect(app.screen.locator('h1', { hasText: '玻璃水2L' })).toBeVisible()
})

test('one thing in the cart can be moved to the favourites or deleted, and the others stay', async ({ app }) => {
  await app.openAs(member, CART)
  // A dispatched event skips the checks of a real click, such as whether the button can be seen,
  // so the row needn't be swiped aside first.
  await app.screen.getByRole('button', { name: '收藏精河枸杞' }).dispatchEvent('click')
  await expect(app.page.getByText('收藏成功')).toBeVisible()
  await app.screen.getByRole('button', { name: '删除玻璃水2L' }).dispatchEvent('click')
  await expect(app.page.getByText('删除成功！')).toBeVisible()
  await expect(app.screen.locator('.van-swipe-cell')).toHaveText([/折叠露营椅/])
  // Only the chair is left, and it was unticked from the start, so there is nothing to order.
  await order(app).click()
  await expect(app.page.getByText('您还没有选中商品')).toBeVisible()
  // Goods that the mall recommends below the cart come into it with a tap.
  await app.screen
    .getByRole('button', { name: /^把.+加入购物车$/ })
    .first()
    .click()
  // The recommended goods come into the cart ticked, while the chair still isn't: one thing to
  // order.
  await expect(order(app)).toHaveText('结算(1)')
  // Moving to the favourites takes the ticked goods only, which is why the chair is still there
  // afterwards.
  for (const name of ['管理', '加入收藏夹']) await app.screen.getByRole('button', { name }).click()
  await expect(app.page.getByText('收藏成功')).toBeVisible()
  await expect(app.screen.locator('.van-swipe-cell')).toHaveText([/折叠露营椅/])
  await app.screen.getByRole('button', { name: '途憩自营' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  await expect(app.screen.getByText('途憩自营').first()).toBeVisible()
  // The berries were moved at the start of the test. Their own page confirms that the mall has
  // kept them as a favourite.
  await app.open(`/pagesMall/view/product/detail?goodsId=${goodsNamed('精河枸杞').id}`)
  await expect(app.screen.getByRole('button', { name: '已收藏' })).toBeVisible()
})

test('a coupon that a member gets in the cart makes the order cheaper, and so does one for the freight', async ({
  app,
}) => {
  await app.openAs(member, CART)
  await app.screen.getByRole('checkbox', { name: '折叠露营椅' }).click()
  const popup = app.page.getByRole('dialog', { name: '领取优惠券' })
  await app.screen.getByRole('button', { name: '领券' }).click()
  await expect(popup).toBeVisible()
  // Going back must close only the popup, so that the coupons can be opened again from the same
  // cart.
  await app.page.goBack()
  await app.screen.getByRole('button', { name: '领券' }).click()
  const offer = popup.getByRole('article').filter({ hasText: '满50元可用' })
  // The pattern takes 1% to 99%, so a share of 0% or 100% fails.
  await expect(offer).toContainText(/¥3.*已抢[1-9]\d?%/s)
  await offer.getByRole('button', { name: '立即领取' }).click()
  await expect(app.page.getByText('领取成功!')).toBeVisible()
  await expect(popup).toBeHidden()
  await order(app).click()
  const total = app.screen.getByText(/待付金额/)
  // 19.80, 129.00 and 49.00 make 197.80, and 8.00 for the freight is added once, not for each
  // shop. The coupon isn't used yet; with its 3.00 off, the total becomes 202.80.
  await expect(total).toContainText('￥205.80')
  await app.screen.getByRole('button', { name: '不选择店铺优惠券' }).click()
  await app.page.getByRole('button', { name: '点击使用' }).click()
  await expect(app.screen.getByRole('article').first()).toContainText(/您已领券-￥3.*总优惠-￥3.00.*小计￥145.80/s)
  await expect(total).toContainText('￥202.80')
  await app.screen.getByRole('button', { name: '运费券' }).click()
  await app.page.getByRole('checkbox', { name: '满59元可用' }).first().click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByRole('button', { name: '运费券' })).toContainText('-￥8')
  // The freight coupon takes off the whole 8.00, so 202.80 becomes 194.80.
  await expect(total).toContainText('￥194.80')
  await app.screen.getByRole('button', { name: '运费券' }).click()
  await expect(app.page.getByRole('checkbox', { name: '满59元可用', checked: true })).toHaveCount(1)
  const [chosen, another] = await app.page.getByRole('checkbox', { name: '满59元可用' }).all()
  // The chosen coupon already covers all of the freight, so a second one is refused with a
  // message.
  await another!.click()
  await expect(app.page.getByText('运费券总优惠已大于运费总和，不可再选')).toBeVisible()
  // The coupon starts out ticked, so three taps take it off, put it on and take it off again. It
  // must end unticked to make room for the smaller ones.
  for (const isChosen of [false, true, false]) {
    await chosen!.click()
    await expect(chosen!).toBeChecked({ checked: isChosen })
  }
  for (const smaller of await app.page.getByRole('checkbox', { name: '无门槛' }).all()) await smaller.click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await app.screen.getByRole('button', { name: '提交订单' }).click()
  await expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/pay')
  const [{ data }] = await app.sandbox.requests('orderOperate/submit')
  // Two freight coupons are used together, and their codes travel in one string with a comma
  // between them.
  expect(data.couponFreightCode).toMatch(/^\d+,\d+$/)
  await app.page.goBack()
  // All the goods were in the order, so nothing is left in the cart.
  await expect(app.screen.getByText('这里空空如也')).toBeVisible()
})

test('a number typed in the cart is corrected to what is in stock, and an empty field to one piece', async ({
  app,
}) => {
  await app.openAs(member, CART)
  const count = app.screen.getByRole('spinbutton', { name: '玻璃水2L' })
  // From 199.00 on, the promotion takes 20.00 off.
  for (const [typed, taken, less] of [
    ['5000', goodsNamed('玻璃水2L').products[0]!.stock, 20],
    ['', 1, 0],
  ] as const) {
    await count.fill(typed)
    // The number is corrected when the field loses the focus, so the test has to leave it first.
    await count.blur()
    await expect(count).toHaveValue(String(taken))
    // Products such as 3 × 9.9 aren't exact in floating point, so the sum is rounded to two places
    // before it is compared as text.
    await expect(sum(app)).toContainText((taken * 9.9 - less + 49).toFixed(2))
  }
})

test('if a shop raises its minimum, the cart keeps the member’s number of pieces until a tap on plus', async ({
  app,
  sandbox,
}) => {
  await app.page.route('**/cart/cartList*', async route => {
    const response = await route.fetch()
    // The pattern has one group, so $13 means that group followed by the digit 3: the minimum
    // becomes 3. Since [^}] can't pass a closing brace, the match stays within the object that has
    // the name of the berries.
    const body = (await response.text()).replace(/("goodsName":"精河枸杞[^}]*?"minBuyNum":)\d+/, '$13')
    await route.fulfill({ response, body })
  })
  await app.openAs(member, CART)
  const goji = line(app, '精河枸杞')
  await expect(goji.getByRole('spinbutton')).toHaveValue('1')
  await goji.locator('.van-stepper__plus').click()
  // One tap leads from 1 straight to the minimum of 3, as 2 pieces couldn't be bought.
  await expect(goji.getByRole('spinbutton')).toHaveValue('3')
  // Had the app raised the number by itself when the cart loaded, a request without any tap would
  // be in this list.
  await expect.poll(async () => (await sandbox.requests(COUNT)).map(({ data }) => data.number)).toEqual(['3'])
})

test('sold-out goods in the cart can’t be ordered, only deleted', async ({ app }) => {
  await app.openAs(
    member,
    `/pagesMall/view/product/detail?productId=${goodsNamed('露营灯（最后几盏）').products[0]!.id}`,
  )
  await app.screen.getByRole('button', { name: '加入购物车' }).click()
  await app.page.locator('.van-popup').getByRole('button', { name: '加入购物车' }).click()
  await expect(app.page.getByText('加入购物车成功！')).toBeVisible()
  await app.page.evaluate(hash => (location.hash = hash), `#${CART}`)
  await order(app).click()
  // The goods run out as soon as the order is submitted.
  await app.screen.getByRole('button', { name: '提交订单' }).click()
  await app.page.locator('.van-popup').getByRole('button', { name: '返回' }).click()

  // The name matches as a part of the label, so the rest of the goods' name can be left out.
  const lamp = app.screen.getByRole('checkbox', { name: '露营灯' })
  await expect(lamp).toBeDisabled()
  await expect(line(app, '露营灯')).toContainText('库存不足')
  await app.screen.getByRole('button', { name: '管理' }).click()
  // Both are ticked from the start. Their ticks must go, or they would be deleted along with the
  // lamp.
  for (const name of ['玻璃水2L', '精河枸杞']) await app.screen.getByRole('checkbox', { name }).click()
  // The checkbox that was disabled for ordering can be ticked while the cart is being managed,
  // which is the only way to select the lamp here.
  await lamp.click()
  await app.screen.getByRole('button', { name: '删除所选' }).click()
  await app.page.locator('.van-dialog').getByText('确定', { exact: true }).click()
  await expect(lamp).toHaveCount(0)
  await expect(line(app, '玻璃水2L')).toBeVisible()
})

test('the number on the cart tab drops when a visitor deletes goods from the cart', async ({ app }) => {
  await app.open('/pages/home/index')
  const tab = app.page.locator('nav').getByRole('button', { name: /购物车/ })
  // This compares the whole text, so it fails if any number stands on the tab.
  await expect(tab).toHaveText('购物车')
  await app.page.evaluate(hash => (location.hash = hash), '#/pagesMall/view/topic/index?id=all')
  for (const name of ['木垒鹰嘴豆', '薄皮核桃']) {
    await app.screen
      .getByRole('button', { name: `把${name}加入购物车` })
      .first()
      .click()
    await expect(app.page.getByText('加入购物车成功！')).toBeVisible()
  }
  await app.page.goBack()
  // The tab counts kinds of goods, not pieces: one tap puts in 2 pieces of the chickpeas, as the
  // next test's 39.80 for goods at 19.90 shows.
  await expect(tab).toContainText('2')
  await app.page.evaluate(hash => (location.hash = hash), `#${CART}`)
  await app.screen.getByRole('button', { name: '删除薄皮核桃' }).dispatchEvent('click')
  await expect(line(app, '薄皮核桃')).toHaveCount(0)
  await expect(line(app, '木垒鹰嘴豆')).toContainText('￥19.90')
  await app.screen.getByRole('button', { name: '管理' }).click()
  // The chickpeas came into the cart ticked, so they needn't be selected before they are deleted.
  await app.screen.getByRole('button', { name: '删除所选' }).click()
  await app.page.locator('.van-dialog').getByText('确定', { exact: true }).click()
  await expect(app.page.getByText('删除成功！')).toBeVisible()
  await expect(app.screen.getByText('这里空空如也')).toBeVisible()
  await app.page.goBack()
  await expect(tab).toHaveText('购物车')
})

test('a visitor’s cart is still there after a reload, and the visitor must log in to order', async ({ app }) => {
  await app.open('/pagesMall/view/topic/index?id=all')
  await app.screen.getByRole('button', { name: '把木垒鹰嘴豆加入购物车' }).first().click()
  await expect(app.page.getByText('加入购物车成功！')).toBeVisible()
  await app.page.evaluate(hash => (location.hash = hash), `#${CART}`)
  await expect(sum(app)).toContainText('￥39.80')
  await line(app, '木垒鹰嘴豆').locator('.van-stepper__plus').click()
  // 3 × 19.90. After the reload, the same sum proves that both the number and the tick were kept.
  await expect(sum(app)).toContainText('￥59.70')
  const beans = app.screen.getByRole('checkbox', { name: '木垒鹰嘴豆' })
  await beans.click()
  await expect(sum(app)).toContainText('￥0.00')
  await beans.click()
  await app.page.reload()
  await expect(sum(app)).toContainText('￥59.70')
  await line(app, '木垒鹰嘴豆').locator('.van-stepper__minus').click()
  await expect(sum(app)).toContainText('￥39.80')
  // A visitor's ticks stay on the phone, so the mall must not have been asked to save any.
  expect(await app.sandbox.requests('cart/checkedCarts')).toEqual([])
  await order(app).click()
  await expect(app.page.getByRole('dialog')).toContainText('需要先登录才能下单')
  await app.page.getByText('去登录').click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('goods aren’t deleted from the cart if another phone ticks them after the member has tapped delete', async ({
  app,
}) => {
  await app.openAs(member, CART)
  await app.screen.getByRole('button', { name: '管理' }).click()
  await app.screen.getByRole('button', { name: '删除所选' }).click()
  // The dialog is already open when the chair gets its tick, so the deletion must cover the goods
  // that were ticked when the member tapped delete.
  await app.sandbox.do('tickMallCart')
  await app.lookAway()
  // The new tick must have reached this screen before the deletion is confirmed, or the test would
  // prove nothing.
  await expect(app.screen.getByRole('checkbox', { name: '折叠露营椅' })).toBeChecked()
  await app.page.locator('.van-dialog').getByText('确定', { exact: true }).click()
  await expect(line(app, '玻璃水2L')).toHaveCount(0)
  await expect(line(app, '折叠露营椅')).toBeVisible()
})

test('goods that a member has just unticked in the cart stay unticked when an older answer arrives', async ({
  app,
}) => {
  await app.openAs(member, CART)
  const berries = app.screen.getByRole('checkbox', { name: '精河枸杞' })
  await expect(berries).toBeChecked()
  await app.answers()
  const answer = await app.hold('cartList', 1)
  // The wait begins before the pull, so the request can't slip by. The cart that it asks for still
  // has the berries ticked.
  const [asked] = await Promise.all([app.page.waitForRequest(/cartList/), app.pullDown()])
  expect(asked.method()).toBe('GET')
  await berries.click()
  answer()
  // Without this wait, the check below would pass before the older answer has had a chance to
  // bring the tick back.
  await app.answers()
  await expect(berries).not.toBeChecked()
})

// Makes one test for each page. The last entry is the text that must appear once the login works
// again.
for (const [what, at, found] of [
  ['cart', CART, '玻璃水2L'],
  ['list of orders', '/pagesLz/order/index?orderType=3', '折叠露营椅'],
  ['list of coupons', '/pagesLz/coupon/list?type=1', /^满.*元/],
] as const)
  test(`a member reads that the login to the mall has failed, instead of seeing an empty ${what}`, async ({ app }) => {
    await app.sandbox.rule({ path: 'login/tuqi/login', drop: true })
    await app.openAs(member, at)
    await expect(app.screen.getByText('商城登录失败，请稍后再试')).toBeVisible()
    await app.sandbox.rule({ path: 'login/tuqi/login' })
    await app.screen.getByRole('button', { name: '重新加载' }).click()
    await expect(app.screen.getByText(found).first()).toBeVisible()
  })

test('a member who doesn’t log in again after the session has ended can fill the cart as a visitor', async ({
  app,
}) => {
  await app.openAs(member, '/pagesMall/view/topic/index?id=all')
  // The sessions end only after the page has got its answers, so that the tap on the goods is what
  // meets the ended session.
  await app.answers()
  await app.sandbox.do('expireSession')
  await app.sandbox.do('endMallSessions')
  const add = app.screen.getByRole('button', { name: '把木垒鹰嘴豆加入购物车' }).first()
  await add.click()
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  await app.page.goBack()
  // The same tap that led to the login now has to succeed, with the goods going into a visitor's
  // cart.
  await add.click()
  await expect(app.page.getByText('加入购物车成功！')).toBeVisible()
})
