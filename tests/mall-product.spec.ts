/*
 * Takes a member or a visitor through the mall's product page, from the choice of a size to the
 * cart, the checkout, the delivery address, favourites, sharing and the product list, mostly while
 * answers are slow, lost or outdated. address builds the route of a product, open moves the
 * running app there, and parts gives the locators that the tests share. Faults come from
 * sandbox.rule, where a rule with only a path lifts the earlier one, or from app.hold, whose
 * result lets the held answer go. The recorded requests then prove which size, number and price
 * the page sent.
 */
import { goodsNamed } from '../sandbox/mall/stock'
import { colleague, expect, member, standIns, test, type App } from './app'
import { scan } from './scanner'

/**
 * 100101 is the 500g袋装 of these dates, the size that the page shows at first; 100103 further down
 * is the 2.5kg礼盒.
 */
const DATES = { goodsId: 1001, productId: 100101 }
const CUP = { goodsId: 1011, productId: 101101 }
const WATER = { goodsId: 1023, productId: 102301 }
const CHICKPEAS = { goodsId: 1007, productId: 100701 }

const SIZE = '/v3/goods/front/goods/productInfo'
const ADD = '/v3/business/front/cart/add'
const CHECK = '/v3/business/front/orderOperate/check'

const address = ({ goodsId, productId }: typeof DATES) =>
  `/pagesMall/view/product/detail?productId=${productId}&goodsId=${goodsId}`

/**
 * Setting the hash changes the route inside the running app, so what it has loaded and what it
 * still waits for stays alive.
 */
const open = (app: App, product: typeof DATES) =>
  app.page.evaluate(hash => (location.hash = hash), `#${address(product)}`)

/**
 * Locators are looked up anew at each use, so one call serves a whole test, even across pages.
 * popup finds visible popups only; a count of 0 therefore means that it is closed, not that it has
 * left the document.
 */
const parts = (app: App) => ({
  bar: app.screen.locator('footer').last(),
  popup: app.screen.locator('.van-popup:visible'),
  button: (name: string | RegExp) => app.screen.getByRole('button', { name }),
})

test('the cart gets the size of a product that the member tapped last, though answers are slow', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pages/home/index')
  await open(app, DATES)
  const { bar, popup } = parts(app)
  await expect(bar.getByRole('button', { name: /购物车\s*3/ })).toBeVisible()
  // With 700 ms for an answer, the taps on the three sizes come faster than the answers, and so
  // does the second tap of the double-click.
  for (const path of [SIZE, ADD]) await sandbox.rule({ path, delay: 700 })

  await bar.getByText('加入购物车').click()
  for (const size of ['1kg家庭装', '500g袋装', '2.5kg礼盒']) await popup.getByText(size, { exact: true }).click()
  await popup.getByText('加入购物车').dblclick()
  await expect(bar.getByRole('button', { name: /购物车\s*4/ })).toBeVisible()
  const added = await sandbox.requests(ADD)
  // One request for three sizes and two taps: the size tapped last, 100103, and a single piece.
  expect(added.map(({ data }) => data)).toEqual([{ productId: '100103', number: '1' }])

  await app.page.goBack()
  await expect(app.page.locator('nav').getByRole('button', { name: '购物车' })).toHaveAccessibleName('购物车 15')
})

test('a member can add five pieces of a product while an earlier tap is still adding one piece', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pagesMall/view/topic/index?id=86')
  const add = await app.hold(ADD, 1)
  const { bar, popup, button } = parts(app)
  await button('把阿克苏冰糖心苹果加入购物车').click()
  // The first request must have arrived before the member moves on, so that the second one really
  // overlaps with it.
  await expect.poll(async () => (await sandbox.requests(ADD)).length).toBe(1)
  await app.screen.getByText('阿克苏冰糖心苹果').first().click()
  await bar.getByText('加入购物车').click()
  const number = popup.getByRole('spinbutton')
  await number.fill('')
  // The keys are sent one by one, so the field gets to see the decimal point as it is typed. An
  // entry that isn't a whole number ends up as 1.
  await number.pressSequentially('4.5')
  await expect(number).toHaveValue('1')
  await number.fill('5')
  await popup.getByText('加入购物车').dblclick()
  add()
  await expect(popup).toHaveCount(0)
  // The first answer is let go only after the second tap, yet both additions are sent with their
  // own numbers. The double-click adds the five pieces once.
  expect((await sandbox.requests(ADD)).map(({ data }) => data.number)).toEqual(['1', '5'])
})

test('a member can’t buy a product in a size that failed to load', async ({ app, sandbox }) => {
  await app.openAs(member, address(DATES))
  const { bar, popup } = parts(app)
  await bar.getByText('立即购买').click()
  // The delay puts the tap on 立即购买 between the choice and its failure, when the popup already
  // marks a size that hasn't loaded.
  await sandbox.rule({ path: SIZE, delay: 500, drop: true })
  const chosen = popup.getByRole('button', { pressed: true })
  await popup.getByText('1kg家庭装').click()
  await expect(chosen).toHaveText('1kg家庭装')
  await popup.getByText('立即购买').click()
  await expect(app.page.getByText('选择失败，请检查网络')).toBeVisible()
  // After the failure the mark goes back to the last size that did load, and no order check may
  // have been sent for the other one.
  await expect(chosen).toHaveText('500g袋装')
  expect(await sandbox.requests(CHECK)).toEqual([])
  // The size that shows by then can be bought.
  await popup.getByText('立即购买').click()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
})

test('a member who has left a product reads that its size failed to load when they come back', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, address(DATES))
  const { bar, popup, button } = parts(app)
  await bar.getByText('立即购买').click()
  // 2500 ms give the member time to close the popup and reach the shop before the failure comes
  // in.
  await sandbox.rule({ path: SIZE, delay: 2500, drop: true })
  await popup.getByText('1kg家庭装').click()
  // This closes the popup; the product's page stays open, as its link to the shop is tapped next.
  await app.page.goBack()
  await button('进店逛逛').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  await app.answers()
  const text = app.page.getByText('选择失败，请检查网络')
  // The failure has come in by now, but the message belongs to the product's page. It has to wait
  // there until the member returns.
  await expect(text).toBeHidden()
  await app.page.goBack()
  await expect(text).toBeVisible()
})

test('a size that is chosen while the product reloads stays chosen', async ({ app, sandbox }) => {
  await app.openAs(member, address(DATES))
  const { bar, popup, button } = parts(app)
  await button('进店逛逛').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  const path = '/v3/goods/front/goods/details'
  // The number of requests so far. A higher one further down proves that coming back did load the
  // product again, without which the test would show nothing.
  const asked = (await sandbox.requests(path)).length
  await sandbox.rule({ path, delay: 1500 })
  await app.page.goBack()
  await bar.getByText('加入购物车').click()
  await popup.getByText('2.5kg礼盒', { exact: true }).click()
  await expect(popup.getByText('已选规格： 2.5kg礼盒')).toBeVisible()
  expect((await sandbox.requests(path)).length).toBeGreaterThan(asked)
  // The slow answer to the reload is in after this. It must not put the first size back in place
  // of the 2.5kg礼盒 chosen meanwhile.
  await app.answers()
  await expect(popup.getByText('已选规格： 2.5kg礼盒')).toBeVisible()
  await expect(popup).toContainText('￥149.90')
  await button('关闭').click()
  await button(/已选.*2.5kg礼盒/).click()
  await expect(popup.getByRole('button', { name: '立即购买' })).toBeVisible()

  await button('关闭').click()
  // The second round reloads without a delay and without a new choice; the size has to outlast
  // that as well.
  await sandbox.rule({ path })
  await button('进店逛逛').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  await app.page.goBack()
  await app.answers()
  await expect(button(/已选/)).toContainText('2.5kg礼盒')
})

test('a member who tries to buy a product without choosing its size is asked to choose the size', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, address(CUP))
  const { popup, button } = parts(app)
  await button(/已选/).click()
  const picture = popup.locator('img').first()
  const orange = await picture.getAttribute('src')
  await popup.getByText('墨玉黑', { exact: true }).click()
  // The colour alone changes the picture, so it is compared with the address noted before the tap.
  await expect(picture).not.toHaveAttribute('src', orange!)
  await popup.getByText('480ml', { exact: true }).click()
  // The popup asks for the capacity after the tap on 480ml, so tapping a capacity that is already
  // chosen takes the choice back.
  await expect(popup.getByText('请选择容量')).toBeVisible()
  for (const way of ['加入购物车', '立即购买']) {
    await popup.getByText(way).click()
    await expect(app.page.locator('.van-toast')).toHaveText('请选择容量')
  }

  // Both of the following choices get a slow answer. Together, 雪山白 and 750ml name a combination
  // that isn't sold.
  await sandbox.rule({ path: SIZE, delay: 500, times: 2 })
  await popup.getByText('雪山白', { exact: true }).click()
  await popup.getByText('750ml', { exact: true }).click()
  await expect(popup.getByText('所选规格暂无商品，请重新选择')).toBeVisible()
  expect(await sandbox.requests(ADD)).toEqual([])
})

test('when a special offer ends during a purchase, the member sees the normal price before buying', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, address(DATES))
  const { bar, popup, button } = parts(app)
  await expect(app.screen.getByText('限时特价')).toBeVisible()
  const price = app.screen.locator('section', { hasText: '收藏' }).first()
  await expect(price).toContainText(/￥29\.90\s*￥39\.9/)

  // The offer ends in the mall while the page still shows 29.90, so the first purchase goes out
  // with an outdated price.
  await sandbox.do('endPriceActivity')
  await bar.getByText('立即购买').click()
  await popup.getByText('立即购买').click()
  await expect(popup.getByText('商品促销信息发生变化')).toBeVisible()
  // Confirming the notice has to bring the normal price onto the page before the member can try
  // again.
  await button('确定').click()
  await expect(price).toContainText('￥39.90')
  await expect(app.screen.getByText('限时特价')).toBeHidden()

  await bar.getByText('立即购买').click()
  await popup.getByText('立即购买').click()
  await expect(popup).toHaveCount(0)
  const prices = (await sandbox.requests(CHECK)).map(({ data }) => data.productPrice)
  // The first check carries the outdated 29.9 and is answered with the notice; the second carries
  // the 39.9 that the member has seen.
  expect(prices).toEqual([29.9, 39.9])
})

test('if a product sells out just before a purchase, the member reads so and can’t buy it', async ({ app }) => {
  // The ids are taken from the sandbox's stock by name, so this test doesn't depend on their
  // numbers.
  const { id, products } = goodsNamed('露营灯（最后几盏）')
  await app.openAs(member, address({ goodsId: id, productId: products[0]!.id }))
  const { bar, popup } = parts(app)
  await bar.getByText('立即购买').click()
  // In the sandbox, the last pieces are sold out once an order is checked. This field makes it take the check for one.
  await app.page.route(`**${CHECK}`, route =>
    route.continue({ postData: { ...route.request().postDataJSON(), storeInfoList: [] } }),
  )
  await popup.getByText('立即购买').click()
  await expect(app.page.getByText('商品库存不足')).toBeVisible()
  await expect(bar.getByText('立即购买')).toBeHidden()
  await expect(bar).toContainText('库存不足')
})

// as const keeps the pairs as tuples, so phone and pays have their own types in the loop.
for (const [phone, pays] of [
  [colleague, 79],
  [member, 89],
] as const) {
  test(`a cup with a lower price for super members costs ${phone === colleague ? 'a super member' : 'other members'} ￥${pays}`, async ({
    app,
    sandbox,
  }) => {
    await app.openAs(phone, address(CUP))
    const { bar, popup } = parts(app)
    await expect(app.screen.getByText('会员价').first()).toBeVisible()
    await bar.getByText('加入购物车').click()
    await popup.getByText('加入购物车').click()
    await expect(popup).toHaveCount(0)
    await bar.getByText('立即购买').click()
    // The price that the member pays stands first. For a super member that is ￥79.00 with its
    // label, for others ￥89.00, followed by ￥79.00 as the price they could have.
    await expect(popup).toContainText(pays === 79 ? '￥79.00会员价￥89.00' : '￥89.00￥79.00会员价')
    await popup.getByText('立即购买').click()
    await expect.poll(async () => (await sandbox.requests(CHECK)).map(({ data }) => data.productPrice)).toEqual([pays])
    await app.open('/pagesMall/view/cart/cart')
    const line = app.screen.locator('.van-swipe-cell', { hasText: '杯' })
    // The lookahead rejects a ￥89.00 with the label 会员价 behind it, so the normal price can't pass
    // for a members' price.
    await expect(line).toContainText(pays === 79 ? /￥79.00\s*会员价/ : /￥89.00(?!\s*会员价)/)
    await app.open(address(WATER))
    // Among the recommendations of another product, the cup shows its normal price to both
    // members.
    await expect(app.screen.locator('[data-section="推荐"] li').filter({ hasText: '保温杯' })).toHaveText(/￥89.00/)
  })
}

test('who becomes a super member during a purchase pays the members’ price', async ({ app, sandbox }) => {
  await app.openAs(member, address(CUP))
  const { bar, popup, button } = parts(app)
  await button(/开通超级会员/).click()
  await expect(app.screen.getByText('暂未开通超级会员')).toBeVisible()
  await expect(button('立即支付')).toBeVisible()
  await button('立即支付').click()
  await popup.getByRole('button', { name: '确定' }).click()
  const bought = app.screen.locator('article').first()
  await expect(bought).toContainText('超级会员月卡')
  await bought.getByRole('button').first().click()
  await expect(app.screen).toContainText(
    /用户名称.*林.*套餐名称.*超级会员月卡.*支付时间.*20\d\d-.*生效时间.*20\d\d-.*~ 20\d\d-.*购买数量.*1.*支付金额.*￥19.90/s,
  )
  // Two steps back, from the details of the purchase over the list of purchases to the membership
  // page; a third one further down leads to the product.
  await app.page.goBack()
  await app.page.goBack()
  await expect(app.screen.getByText(/^超级会员.+到期$/)).toBeVisible()
  await app.page.goBack()
  // The product was opened before the membership was bought, so the page has to notice the change
  // on return. The saving is 89 - 79 = 10.00.
  await expect(button('超级会员 预计此单可省10.00元')).toBeVisible()
  await bar.getByText('立即购买').click()
  await popup.getByText('立即购买').click()
  await expect.poll(async () => (await sandbox.requests(CHECK)).map(({ data }) => data.productPrice)).toEqual([79])
})

test('a product is sold only in the numbers that its shop allows, and only where the shop delivers', async ({
  app,
}) => {
  await app.openAs(member, address(CHICKPEAS))
  const { bar, popup, button } = parts(app)
  await bar.getByText('加入购物车').click()
  const number = popup.getByRole('spinbutton')
  await expect(number).toHaveValue('2')
  const plus = popup.locator('.van-stepper__plus')
  // The number starts at 2 and grows by 3 with each tap: 2, 5, 8. At 8 the button is disabled, so
  // 11 can't be reached.
  for (const reached of ['5', '8']) {
    await plus.click()
    await expect(number).toHaveValue(reached)
  }
  await expect(plus).toBeDisabled()
  await button('关闭').click()

  await button(/送至/).click()
  await popup.getByText('阿拉山口市').click()
  const tip = app.page.getByRole('status').getByText('当前收货地址不支持配送')
  await expect(tip).toBeVisible()
  await bar.getByText('立即购买').click()
  // With an address that isn't served, the tap on 立即购买 must open no popup to buy from.
  await expect(popup).toHaveCount(0)
  await button('关闭提示').click()
  // Once closed, the tip has to stay away while the same address is chosen, both after a tap on 收藏
  // and after a visit to the shop.
  await button(/收藏/).click()
  await app.answers()
  await expect(tip).toBeHidden()
  await button('进店逛逛').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  await app.page.goBack()
  await app.answers()
  await expect(tip).toBeHidden()

  await button(/送至/).click()
  await expect(popup.getByRole('button', { pressed: true })).toContainText('阿拉山口市')
  await popup.getByText('选择其他地址').click()
  // Each level is shown only after the one above it has been tapped, so the order from region to
  // district matters.
  for (const level of ['新疆维吾尔自治区', '乌鲁木齐市', '天山区'])
    await popup.getByText(level, { exact: true }).click()
  await expect(tip).toBeHidden()
  await expect(button(/送至/)).toContainText('新疆维吾尔自治区乌鲁木齐市天山区')
  await bar.getByText('立即购买').click()
  await expect(popup).toBeVisible()
})

test('a product that a member has just made a favourite stays a favourite when an older answer arrives', async ({
  app,
}) => {
  await app.openAs(member, address(CHICKPEAS))
  const { bar, button } = parts(app)
  await bar.getByRole('button', { name: '店铺' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  const states = '/goods/details2'
  const answer = await app.hold(states, 1)
  const asked = app.page.waitForRequest(request => request.url().includes(states))
  await app.page.goBack()
  // The request has to be out before the tap on 收藏, so that its answer describes the product as it
  // was before the tap.
  await asked
  await button('收藏').click()
  await expect(button('已收藏')).toBeVisible()
  answer()
  await app.answers()
  // The outdated answer is in by now. The button still reads 已收藏, so this tap has to take the
  // favourite back instead of adding it once more.
  await button('已收藏').click()
  // Anchored at both ends, because 收藏 is also part of 已收藏.
  await expect(button(/^收藏$/)).toBeVisible()
  const sent = await app.sandbox.requests('followProduct/update')
  expect(sent.map(({ data }) => String(data.isCollect))).toEqual(['true', 'false'])
})

test('a member who has left a product reads why it can’t be a favourite when they come back', async ({ app }) => {
  const path = 'followProduct/update'
  await app.sandbox.rule({ path, fail: { msg: '收藏数量已达上限' } })
  const answer = await app.hold(`/v3/member/front/${path}`)
  await app.openAs(member, address(CHICKPEAS))
  const { button } = parts(app)
  await button('收藏').click()
  // The request must have reached the mall before the member leaves; its refusal is held until
  // they are in the shop.
  await expect.poll(async () => (await app.sandbox.requests(path)).length).toBe(1)
  await button('进店逛逛').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  answer()
  await app.answers()
  const reason = app.page.getByText('收藏数量已达上限')
  // The reason must not show over the shop, where it would make no sense. It appears when the
  // product is on the screen again.
  await expect(reason).toBeHidden()
  await app.page.goBack()
  await expect(reason).toBeVisible()
})

test('the list of addresses on a product’s page loads with a tap, even if it failed to load at first', async ({
  app,
}) => {
  await app.breakGateway('/memberAddress/tuqi/list')
  await app.openAs(member, address(CHICKPEAS))
  const { popup, button } = parts(app)
  await expect(button(/送至/)).toContainText('请选择地址')
  // Without an address there are no delivery costs to speak of, so the page mustn't promise free
  // delivery.
  await expect(button(/送至/)).not.toContainText('免运费')
  // Removes the routes set on the page, so that the next request for the addresses gets through.
  await app.page.unrouteAll()
  await button(/送至/).click()
  await expect(popup.getByText('阿拉山口市')).toBeVisible()
})

test('a member reads that a product can’t be delivered only if the mall says so, not when an answer is lost', async ({
  app,
  sandbox,
}) => {
  const addresses = '/memberAddress/tuqi/list'
  await sandbox.rule({ path: addresses, drop: true })
  await app.openAs(member, address(CHICKPEAS))
  const { bar, popup, button } = parts(app)
  await expect(button(/送至/)).toContainText('请选择地址')
  await expect(button(/送至/)).not.toContainText('免运费')
  await sandbox.rule({ path: addresses })
  await button(/送至/).click()
  await popup.getByText('阿拉山口市').click()
  // Here the mall did answer, and only such an answer may lead to this text.
  await expect(button(/送至/)).toContainText('该地区暂不支持配送')

  // An address whose delivery costs are still loading doesn't count as not served.
  await sandbox.rule({ path: '/calculateExpress', delay: 5000, drop: true })
  await button(/送至/).click()
  await popup.getByText('天山区').click()
  await expect(button(/送至/)).not.toContainText('该地区暂不支持配送')
  await bar.getByText('立即购买').click()
  await expect(popup.getByText('购买数量')).toBeVisible()
  await app.page.goBack()

  // Choosing the address once more loads the costs that got lost.
  await sandbox.rule({ path: '/calculateExpress' })
  await button(/送至/).click()
  await popup.getByText('天山区').click()
  await expect(button(/送至/)).toContainText(/运费|快递/)
})

test('the list of addresses on a product’s page says that it is still loading', async ({ app }) => {
  // Held until the member has closed the list of addresses and opened the popup for buying.
  const answer = await app.hold('memberAddress/tuqi/list')
  await app.openAs(member, address(CHICKPEAS))
  const { bar, popup, button } = parts(app)
  await button(/送至/).click()
  await expect(popup.getByRole('status', { name: '加载中' })).toBeVisible()
  await app.page.goBack()
  await bar.getByText('立即购买').click()
  await expect(popup.getByText('购买数量')).toBeVisible()
  answer()
  await expect(button(/送至/)).toContainText('天山区')
  // The late list fills in the address on the page but must neither close the popup for buying nor
  // bring back the one for addresses.
  await expect(popup.getByText('购买数量')).toBeVisible()
  await expect(popup.getByText('配送至')).toBeHidden()
})

test('a product’s page and the checkout show the delivery address that the member chose last', async ({
  app,
  sandbox,
}) => {
  await sandbox.do('addFarAddress')
  await app.openAs(member, address(CHICKPEAS))
  const { bar, popup, button } = parts(app)
  async function buy() {
    await bar.getByText('立即购买').click()
    // One tap raises the number of these chickpeas from 2 to 5, the 5 that the checkout shows
    // behind the price.
    await popup.locator('.van-stepper__plus').click()
    await popup.getByText('立即购买').click()
    await expect(app.screen.getByText(/木垒鹰嘴豆.*￥19.90.*5/s).first()).toBeVisible()
  }
  await expect(button(/送至/)).toContainText('天山区')
  await buy()
  await expect(button(/提交订单/)).toBeEnabled()
  await button(/人民路/).click()
  await button(/建国路/).click()
  await expect(button(/提交订单/)).toBeEnabled()
  // With the list of addresses 4000 ms late, the page comes back without a fresh one. The address
  // chosen at the checkout must hold all the same, also for the next purchase.
  await sandbox.rule({ path: '/memberAddress/tuqi/list', delay: 4000, times: 1 })
  await app.page.goBack()
  await expect(button(/送至/)).toContainText('建国路')
  await buy()
  await expect(button(/建国路/)).toBeVisible()
  // The choice belongs to the member and not to the product, so another product's page shows it
  // too.
  await app.openAs(member, address(CUP))
  await expect(button(/送至/)).toContainText('建国路')
})

for (const [fate, rule] of [
  ['comes late', { delay: 1500 }],
  ['got lost', { lose: true }],
] as const) {
  test(`a member sees their own addresses and cart though the answer to the mall’s login ${fate}`, async ({
    app,
    sandbox,
  }) => {
    const path = '/v3/member/front/login/tuqi/login'
    await sandbox.rule({ path, ...rule, times: 1 })
    // With the late answer the product's page itself is the first to need the login; with the lost
    // one the member gets there from the home page.
    await app.openAs(member, fate === 'got lost' ? '/pages/home/index' : address(CHICKPEAS))
    await expect.poll(async () => (await sandbox.requests(path)).length).toBe(1)
    await open(app, CHICKPEAS)
    const { bar, popup, button } = parts(app)
    await bar.getByText('立即购买').click()
    await expect(popup.getByText('购买数量')).toBeVisible()
    await button('关闭').click()
    await expect(button(/送至/)).toContainText('天山区')
    await expect(bar.getByRole('button', { name: /购物车\s*3/ })).toBeVisible()
  })
}

test('a visitor who scans a printed code can log in to buy the product, and is then back on its page', async ({
  app,
  sandbox,
}) => {
  // Encoded twice, each comma becomes %2C and then %252C. Reading the query undoes one layer, so
  // the page gets a value that is still encoded and has to decode it itself. The first two numbers
  // are the product and the goods.
  await app.open(`/pagesMall/view/product/detail?scene=${encodeURIComponent(encodeURIComponent('100103,1001,2'))}`)
  const { bar, popup, button } = parts(app)
  await expect(button(/已选/)).toContainText('2.5kg礼盒')
  await expect(button(/送至/)).toContainText('请选择地址')
  // A visitor's look at a product must not be sent to the log.
  expect(await sandbox.requests('/v3/member/front/productLookLog/add')).toEqual([])
  await bar.getByText('立即购买').click()
  await app.screen.getByPlaceholder('请输入手机号').fill(member)
  await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await button(/^登录$/).click()
  await expect(button(/送至/)).toContainText('天山区')
  // The login came in between, and the page has to return with the size from the code rather than
  // the first one.
  await expect(button(/已选/)).toContainText('2.5kg礼盒')
  await bar.getByText('立即购买').click()
  await expect(popup.getByText('购买数量')).toBeVisible()
  await app.page.goBack()
  await expect(popup).toHaveCount(0)
  // The first step back closed the popup. The next one has to reach the home page and must not
  // show the login again.
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/home/index')
})

const DETAILS = '/v3/goods/front/goods/details'

test('a product’s page explains its services and leads to its reviews, to goods like it and to the cart', async ({
  app,
}) => {
  // Runs before the page's own scripts. Each text drawn on a canvas is noted at the body and then
  // drawn as usual, as the poster is a picture whose words couldn't be read otherwise.
  await app.page.addInitScript(() => {
    const { fillText } = CanvasRenderingContext2D.prototype
    CanvasRenderingContext2D.prototype.fillText = function (text, x, y) {
      document.body.dataset.drawn += ` ${text}`
      fillText.call(this, text, x, y)
    }
  })
  await app.openAs(member, address(DATES))
  const { bar, popup, button } = parts(app)
  const preview = app.page.locator('.van-image-preview')
  await button('图片1').first().click()
  await expect(preview).toContainText(/^1 \/ \d/)
  await app.page.goBack()
  await button(/^服务/).click()
  await expect(popup).toContainText(/七天无理由.*48 小时发货.*服务区自提/s)
  await button('关闭').click()
  await button('分享').click()
  await button('分享给好友').click()
  await expect(app.page.getByText(/^链接已复制/)).toBeVisible()
  expect(await app.copied()).toMatch(/若羌灰枣 http.*productId=100101/)
  await button('分享').click()
  await button('生成海报').click()
  expect(await scan(app.page.getByAltText('商品海报'))).toMatch(/productId=100101/)
  // The first note is appended to an attribute that doesn't exist yet, so the value begins with
  // 'undefined'. The pattern is therefore anchored at the end only.
  await expect(app.page.locator('body')).toHaveAttribute(
    'data-drawn',
    / 若羌灰枣 ¥29.9 ¥39.9 树上吊干，肉厚核小 长按.扫描二维码了解商品详情$/,
  )
  await app.page.goBack()
  // A delay between press and release makes the click a long press of 1.5 seconds, which brings up
  // 复制.
  await app.screen.getByRole('heading', { name: '若羌灰枣' }).click({ delay: 1500 })
  await button('复制').click()
  await expect(app.page.getByText('已复制到剪切板')).toBeVisible()
  expect(await app.copied()).toBe('若羌灰枣')
  const parameters = app.screen.locator('section', { hasText: '规格参数' }).getByRole('row')
  await expect(parameters).toHaveCount(5)
  await button('展开').click()
  await expect(parameters.last()).toHaveText(/贮存方法.*阴凉干燥处/)
  await app.screen.getByRole('tab', { name: '评价' }).click()
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('评价')
  await expect(app.screen.locator('[data-section="评价"]')).toBeInViewport()
  // Scrolling to the end has to move the selected tab along, just as a tap on a tab moved the page
  // before.
  await app.page.mouse.wheel(0, 9000)
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('详情')
  await button(/查看更多/).click()
  await expect(app.screen.getByRole('heading', { name: '商品评价（45）' })).toBeVisible()
  const reviews = app.screen.getByRole('article')
  // The reviewer's name is masked by four asterisks, and the size is one of the three that this
  // product has.
  await expect(reviews.first()).toContainText(/.\*{4}.*20\d\d-\d\d-\d\d.*(500g袋装|1kg家庭装|2.5kg礼盒)/s)
  await button('图片1').first().click()
  await expect(preview.getByRole('img').first()).toHaveAttribute('src', /snapshot/)
  await app.page.goBack()
  await app.screen.getByRole('tab', { name: '差评（2）' }).click()
  await expect(reviews).toHaveCount(2)
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('差评（2）')
  await app.page.goBack()
  await bar
    .getByRole('button', { name: /购物车/ })
    .first()
    .click()
  await expect.poll(app.route).toBe('pagesMall/view/cart/cart')
  await app.page.goBack()
  const like = app.screen.locator('[data-section="推荐"] li').nth(1)
  // Splits the text of the entry: '￥29.90若羌灰枣' would give '￥29.90' and '若羌灰枣'. It is read before
  // the tap, since the entry isn't on the page that follows.
  const [, price, name] = /(￥[\d.]+)(.+)/.exec((await like.textContent())!)!
  await like.click()
  await expect(app.screen.getByRole('heading', { name: name! })).toBeVisible()
  await expect(app.screen.getByText(price!).first()).toBeVisible()
})

test('a long text on a product’s poster stays within its margins', async ({ app }) => {
  await app.openAs(member, address(CUP))
  const { button } = parts(app)
  await button('分享').click()
  await button('生成海报').click()
  const margin = await app.page.getByAltText('商品海报').evaluate(async (poster: HTMLImageElement) => {
    // The width and height of the picture are needed below, so it has to be decoded first.
    await poster.decode()
    const board = Object.assign(document.createElement('canvas'), { width: 40, height: poster.naturalHeight })
    const canvas = board.getContext('2d')!
    // Drawn this far to the left, only the last 40 columns of the poster land on the canvas. At a
    // width of 750, x is -710 and the columns 710 to 749 are seen.
    canvas.drawImage(poster, 40 - poster.naturalWidth, 0)
    // The data holds four bytes for each pixel. If 255 is the only value left in the set, all
    // pixels are white and opaque; text in the margin would add others.
    return [...new Set(canvas.getImageData(0, 0, 40, board.height).data)]
  })
  expect(margin, 'only white').toEqual([255])
})

test('goods can be listed by price, and the shops that sell them with their newest goods', async ({ app }) => {
  await app.openAs(member, '/pagesMall/view/product/list?keyword=%E6%9E%A3')
  const { button } = parts(app)
  const cards = app.screen.getByRole('article')
  // Takes the first amount with two decimals from a card, so '￥29.90' becomes 29.9. A card without
  // one makes exec return null, and the call fails.
  const prices = () => cards.evaluateAll(all => all.map(card => Number(/￥(\d+\.\d\d)/.exec(card.textContent)![1])))
  const dates = cards.filter({ hasText: '若羌灰枣' }).first()
  await expect(dates).toContainText(/树上吊干，肉厚核小.*￥29.90.*1.7w人付款.*红枣热卖榜第1名/s)
  await button('切换为双列').click()
  await expect(dates).toContainText(/￥29.90.*1.7w人付款.*和田大枣旗舰店/s)
  await button('切换为列表').click()
  await button('综合').click()
  await button('价格排序从低到高').click()
  // The sorted list replaces the old one at some later moment, so the prices are read and compared
  // again until both checks hold.
  await expect(async () => {
    const found = await prices()
    // An empty or very short list would count as sorted, so at least three prices are needed.
    expect(found.length).toBeGreaterThan(2)
    // toSorted returns a copy. sort would reorder found itself, and the comparison could then
    // never fail.
    expect(found).toEqual(found.toSorted((one, other) => one - other))
  }).toPass()
  // From here on the same locator finds shops, as their cards are articles too.
  await button('店铺').click()
  const shop = cards.filter({ hasText: '和田大枣旗舰店' })
  await expect(shop).toContainText(/关注2716.*已售\d+/s)
  await shop.getByRole('listitem').first().click()
  await expect(app.screen.getByText('和田大枣旗舰店')).toBeVisible()
  await expect.poll(app.route).toBe('pagesMall/view/product/detail')
})

test('a product can be loaded again after a first failure', async ({ app }) => {
  await app.breakGateway(DETAILS, 1)
  await app.openAs(member, address(DATES))
  await expect(app.screen.getByText('加载失败，请检查网络')).toBeVisible()
  await app.screen.getByText('重新加载').click()
  await expect(app.screen.getByRole('heading', { name: '若羌灰枣' })).toBeVisible()
  // The pieces are joined by '.*' and the flag s lets the dot pass line breaks, so they have to
  // appear in this order with anything in between. In these strings a backslash is written twice
  // to reach the pattern once.
  await expect(app.screen.locator('.page__body')).toContainText(
    new RegExp(
      [
        '限时特价.*￥29.90.*原价：￥39.9.*剩余80件.*活动结束时间.*若羌灰枣.*树上吊干，肉厚核小.*已选500g袋装',
        '人民路 12 号.*快递: 8元.*已销16840.*七天无理由 · 48 小时发货 · 服务区自提',
        '商品评价\\(45\\).*好评率78%.*\\*{4}.*和田大枣旗舰店\\s*2716人关注.*描述相符.*4.8分.*高.*发货速度.*3.9分.*中',
        '店铺推荐.*￥.*规格参数',
        '品牌.*楼兰拾枣.*产地.*新疆若羌.*商品详情',
      ].join('.*'),
      's',
    ),
  )
  await expect(app.screen.getByText('工作日 16:00 前付款当天发出')).toBeVisible()
  await expect(standIns(app.screen)).toHaveCount(0)
})

test('a member who opens a product that doesn’t exist any more reads so and is taken back', async ({
  app,
  sandbox,
}) => {
  const path = DETAILS
  await app.openAs(member, '/pages/home/index')
  // The home page has to be in the history first, so that there is a page to be taken back to.
  await expect.poll(app.route).toBe('pages/home/index')
  await sandbox.rule({ path, fail: { msg: '商品不存在', times: 1 } })
  await open(app, DATES)
  await expect(app.page.getByText('商品不存在').first()).toBeVisible()
  await expect.poll(app.route).toBe('pages/home/index')

  // A lost answer doesn't say that the product is gone. The member stays on the page and gets 重新加载
  // instead.
  await sandbox.rule({ path, drop: true })
  await open(app, DATES)
  const again = app.screen.getByText('重新加载')
  await expect(again).toBeVisible()
  await sandbox.rule({ path })
  await again.click()
  await expect(app.screen.getByRole('heading', { name: '若羌灰枣' })).toBeVisible()
})

test('a member gets the popup for the cart though a product’s description fails to load', async ({ app }) => {
  // The description has a script of its own. Blocking it must break that section alone, and the
  // popup for the cart has to open as usual.
  await app.page.route('**/assets/GoodsDescriptions-*.js', route => route.abort())
  await app.openAs(member, address(CUP))
  const { bar, popup, button } = parts(app)
  await expect(app.screen.locator('[data-section="详情"]')).toContainText('加载失败，请检查网络')
  await expect(button('重新加载')).toBeVisible()
  await bar.getByText('加入购物车').click()
  await expect(popup.getByText('加入购物车')).toBeVisible()
})
