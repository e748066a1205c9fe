/*
 * Drives the mall's pages in a browser while a sandbox answers the app's requests, and checks
 * visible text, the current route and the requests that were recorded. Tests set sandbox rules on
 * a path to slow down or fail its answers; a later rule for the same path takes over, so its place
 * among the taps matters. Locators are looked up afresh at each use, which lets one be built
 * before its page opens and reused after a change. Expected counts and prices rest on the
 * sandbox's data, and taps that follow, claim or buy change what later lines of the same test see.
 */
import type { Locator } from '@playwright/test'
import { colleague, expect, member, standIns, test, type App } from './app'

const HOME = '/v3/system/front/deco/index'
const CATEGORIES = '/v3/goods/front/goods/category/topCategory'
const ADD = '/v3/business/front/cart/add'
const CLAIM = '/v3/promotion/front/coupon/receiveCoupon'

/**
 * Ids can be words such as 'all' or 'empty' as well as numbers. The result has no '#', so code
 * that sets location.hash puts one in front, while app.open takes it bare.
 */
const topic = (id: string | number) => `/pagesMall/view/topic/index?id=${id}`
const shop = (vid: number) => `/pagesMall/view/store/shopHomePage?vid=${vid}`
/**
 * OWN is a shop with more coupons than its list loads at once; DATES is one that opens on its
 * goods because it has no front page.
 */
const [OWN, DATES] = [101, 103]

/**
 * A string name matches any part of a button's name, so '商品' also finds longer names. Callers add
 * first() or last() where several match, since Playwright refuses to click an ambiguous locator.
 */
const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
const cartTab = (app: App) => app.page.locator('nav').getByRole('button', { name: /购物车/ })

/** Taps on a link, looks at what it has opened, and comes back. */
async function visit(app: App, link: string, found: Locator) {
  await button(app, link).first().click()
  // Going back before the opened page has shown its content could pass over a link that leads
  // nowhere.
  await expect(found.first()).toBeVisible()
  await app.page.goBack()
}

test('a visitor can open the mall from home after it failed to load at first', async ({ app, sandbox }) => {
  await sandbox.rule({ path: HOME, fail: true })
  // Only the HOME rule is replaced later. This one stays in force, so the tiles checked below have
  // to appear even though the categories can't be fetched.
  await sandbox.rule({ path: CATEGORIES, drop: true })
  await app.open()
  await button(app, /行悦商城/).click()
  await expect(button(app, '重新加载')).toBeVisible()
  // Must come before the tap on 重新加载, or the retry would meet the same failure.
  await sandbox.rule({ path: HOME })
  await button(app, '重新加载').click()
  await expect(app.screen.getByText('日常促销专区')).toBeVisible()
  // An array given to toContainText has to match items in this order, but further items may stand
  // between or after them. toHaveText, used elsewhere, also demands the exact number.
  await expect(app.screen.getByRole('listitem')).toContainText([
    ...['新疆特产', '全部分类', '领券中心', '文创周边', '卡券兑换'],
    ...[/￥9\.9\s*玻璃水2L/, /￥19\s*毛巾三条装/],
  ])
  await expect(app.screen.getByRole('listitem').first().locator('img')).toHaveAttribute('src', /category-01/)
  await expect(button(app, '把毛巾三条装加入购物车')).toBeVisible()
  await expect(app.screen.getByRole('article')).toContainText([/车载保温杯\s*￥89\.00/, /若羌灰枣\s*￥29\.90/])
  await expect(standIns(app.screen)).toHaveCount(0)

  await sandbox.do('undecorateMall')
  // The page on show was built from the earlier answer, so it has to load again to meet the
  // undecorated mall.
  await app.page.reload()
  await expect(app.screen.getByText('首页暂未装修')).toBeVisible()
})

test('the tiles on the mall’s front page lead to what they name', async ({ app }) => {
  await app.open('/pagesLz/mall/index')
  const { screen } = app
  for (const [tile, found] of [
    ['卡券兑换', screen.locator('[aria-current=true]', { hasText: '卡券兑换' })],
    ['热区1', screen.getByRole('heading', { name: '行悦专区' })],
    ['户外运动', screen.getByRole('article').filter({ hasText: '折叠露营椅' })],
    ['全疆服务区自提点', screen.getByRole('heading', { name: '常规促销' })],
    ['查看更多+', screen.getByRole('button', { name: '日用百货' })],
  ] as const)
    await visit(app, tile, found)
  await button(app, '限时特价').click()
  await expect(screen.getByRole('article')).toContainText([
    /若羌灰枣\s*500g袋装\s*限时特价\s*仅剩80件\s*￥39\.90\s*￥29\.90\s*马上抢/,
    /盐焗巴旦木.*已抢光/s,
  ])
  await button(app, '若羌灰枣').last().click()
  await expect(screen.getByText('1kg家庭装').first()).toBeVisible()
})

test("a member sees on the mall's front page how many messages from shops are unread", async ({ app, sandbox }) => {
  await app.openAs(member, '/pagesLz/mall/index')
  const messages = button(app, '消息')
  await expect(messages).toHaveAccessibleName('消息，3条未读')
  // Waits for the app to report its chat connection before a message is sent, so that the count
  // can rise without a reload.
  await expect.poll(() => sandbox.requests('/chat/connect_success')).not.toHaveLength(0)
  await sandbox.do('shopMessage', { storeId: '105', content: '您要的酸奶到货了' })
  await expect(messages).toHaveAccessibleName('消息，4条未读')
  await messages.click()
  await expect.poll(app.route).toBe('pagesMall/view/chat/list')
  await app.screen.getByText('您要的酸奶到货了').click()
  await expect.poll(app.route).toBe('pagesMall/view/chat/detail')
  await expect(app.screen.getByRole('log')).toContainText('您要的酸奶到货了')
  // The count can only fall back from 4 to 3 once the message is reported as read, so this is
  // awaited before leaving the chat.
  await expect.poll(() => sandbox.requests('/chat/read_msg')).not.toHaveLength(0)
  for (const route of ['pagesMall/view/chat/list', 'pagesLz/mall/index']) {
    await app.page.goBack()
    // Each step back is awaited by its route; two quick ones could run into each other and leave
    // the list unchecked.
    await expect.poll(app.route).toBe(route)
  }
  await expect(messages).toHaveAccessibleName('消息，3条未读')
})

test('the mall’s front page doesn’t jump while slow answers come', async ({ app, sandbox }) => {
  await sandbox.rule({ path: '*', delay: 400 })
  await app.open('/pagesLz/mall/index')
  const offers = app.screen.getByText('日常促销专区')
  // boundingBox gives null for an element that isn't visible, and two nulls would compare as
  // equal.
  await expect(offers).toBeVisible()
  const place = await offers.boundingBox()
  await app.answers()
  // Compares position and size, measured once while slow answers may still be under way and again
  // after app.answers().
  expect(await offers.boundingBox()).toEqual(place)
})

test('a double tap on a product’s cart button adds only one piece to the cart', async ({ app, sandbox }) => {
  await app.openAs(member, '/pages/home/index')
  await expect(cartTab(app)).toContainText('14')
  // Changing the hash keeps the running app and its history, so goBack below returns to the home
  // page with its cart tab.
  await app.page.evaluate(hash => (location.hash = hash), `#${topic(86)}`)
  // Keeps the first request pending while the second tap lands.
  await sandbox.rule({ path: ADD, delay: 500 })
  await button(app, '把阿克苏冰糖心苹果加入购物车').dblclick()
  // The poll is content as soon as it sees one request, so a second one sent later would show only
  // in the tab below: 16 instead of 15.
  await expect.poll(async () => (await sandbox.requests(ADD)).length).toBe(1)
  await app.page.goBack()
  await expect(cartTab(app)).toContainText('15')
})

test('each tap of a visitor on the cart button adds the smallest number of pieces that the shop sells', async ({
  app,
}) => {
  await app.open(topic('all'))
  // Other sections have goods, too, but their cards send visitors to the login.
  const add = button(app, '把木垒鹰嘴豆加入购物车').first()
  for (let tap = 0; tap < 2; tap++) {
    await add.click()
    await expect(app.page.getByText('加入购物车成功！')).toBeVisible()
    // Without waiting for the message to go, the second round could take the first tap's message
    // for its own.
    await expect(app.page.getByText('加入购物车成功！')).toBeHidden()
  }
  const cart = await app.page.evaluate(() => JSON.parse(localStorage.getItem('cart_list')!))
  const lines = cart.storeCartGroupList[0].promotionCartGroupList[0].cartList
  // Two taps of two pieces each give buyNum 4. The array has one element, so both taps must end up
  // in a single line of the cart.
  expect(lines).toEqual([expect.objectContaining({ goodsName: '木垒鹰嘴豆', buyNum: 4, productPrice: 19.9 })])
})

test('a topic page of the mall shows its goods, and a missing page says that it doesn’t exist', async ({
  app,
  sandbox,
}) => {
  await app.open(topic('all'))
  const offer = app.screen.locator('article', { hasText: '若羌灰枣' }).first()
  await expect(offer).toContainText('￥15.00起')
  // Found only if the markup is shown as plain text; as a real image element it would have no such
  // text.
  await expect(app.screen.getByText('<img src=x onerror=alert(1)>')).toBeVisible()
  await expect(app.screen.getByText('已经下架的商品')).toHaveCount(0)
  // The s flag lets the dots run across line breaks, so this one pattern checks the sections'
  // order on the page.
  await expect(app.screen).toContainText(
    /干果.*特价专区\s*每天十点更新.*一车好物.*出发前放进后备箱的几样东西\s*车载保温杯\s*￥89\.00.*特产\s*产地直发/s,
  )
  await expect(button(app, '特价专区')).toHaveCount(3)
  const together = app.screen.locator('section', { hasText: '一车好物' })
  await expect(together.locator('img').first()).toHaveAttribute('src', /offer/)
  // Names whichever tab is selected at the moment of use, so the same locator reads 特产 before the
  // tap and 车品 after it.
  const tab = app.screen.getByRole('tab', { selected: true })
  await expect(tab).toContainText('特产')
  await app.screen.getByRole('tab', { name: '车品' }).click()
  await expect(tab).toContainText('车品')
  await expect(app.screen.getByRole('article').last()).toHaveText(/遮阳挡\s*￥35\.00/)
  for (const [link, heading] of [
    ['蜂蜜', '伊犁黑蜂蜂蜜 250g 瓶装'],
    ['吐鲁番葡萄干', '吐鲁番葡萄干'],
    ['活动1', '若羌灰枣'],
    ['折叠露营椅 ￥129.00', '折叠露营椅'],
  ] as const)
    await visit(app, link, app.screen.getByRole('heading', { name: heading }))
  await button(app, '直播中心').click()
  await expect(app.page.getByText('敬请期待')).toBeVisible()

  for (const [id, text] of [
    ['none', '专题页不存在'],
    ['empty', '专题页暂未装修'],
  ] as const) {
    await app.page.evaluate(hash => (location.hash = hash), `#${topic(id)}`)
    await expect(app.screen.getByText(text)).toBeVisible()
  }
  // A failed request has to offer a retry, unlike the missing and empty topics above, which were
  // answered and get a text of their own.
  await sandbox.rule({ path: '/deco/special', fail: true })
  await app.page.reload()
  await expect(button(app, '重新加载')).toBeVisible()
})

test('a member can follow a shop and sort its goods by price', async ({ app, sandbox }) => {
  await app.openAs(member, '/pagesLz/mall/index')
  await button(app, '自营店铺').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/shopHomePage')
  await app.screen.getByRole('dialog').getByRole('button', { name: '店铺活动' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/coupon/couponCenter')
  await app.page.goBack()
  // Starts the app afresh, so the dialog's absence below can't be due to something kept only in
  // the running page.
  await app.page.reload()
  await expect(button(app, '途憩自营')).toHaveText(/途憩自营\s*自营\s*人气：18642/)
  await expect(button(app, '店铺活动')).toBeHidden()
  await button(app, '途憩自营').click()
  await expect(app.screen).toContainText(/店铺公告\s*下单后 24 小时内发货.*公司名称\s*澄蓝高速/s)

  await app.page.evaluate(hash => (location.hash = hash), `#${shop(108)}`)
  await expect(app.screen.getByText('人气：671')).toBeVisible()
  await sandbox.rule({ path: '/followStore/update', delay: 400 })
  await button(app, '商品').last().click()
  await expect(app.screen.locator('article:visible').first()).toContainText('天幕杆')
  // or() joins both locators, so the count is zero only if neither a tab nor the follow button is
  // left.
  await expect(app.screen.getByRole('tab').or(button(app, '关注'))).toHaveCount(0)
  await button(app, '首页').last().click()
  await expect(app.screen.locator('article:visible').first()).toContainText(/已售\d+件/)
  // The delay set above keeps the first request open during the second tap. The pair has to count
  // as one follow, 671 to 672; two toggles would end at 671 again.
  await button(app, '关注').dblclick()
  await expect(app.screen.getByText('人气：672')).toBeVisible()
  await sandbox.rule({ path: '/followStore/update', lose: true })
  await button(app, '大漠户外装备').click()
  await expect.poll(app.route).toBe('pagesMall/view/store/storeIntroduction')
  await button(app, '已关注').click()
  await expect(app.screen.getByText('人气：671')).toBeVisible()
  // The rule set before this tap disturbs the update, yet the member should see the new state and
  // no network error.
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toHaveCount(0)
  await app.page.goBack()
  // The shop's page was open underneath with 672, so it has to take over the change made on the
  // introduction page.
  await expect(app.screen.getByText('人气：671')).toBeVisible()
  await expect(button(app, '已关注')).toHaveCount(0)

  await sandbox.rule({ path: '/goods/goodsList', delay: 500 })
  await app.screen.getByRole('tab', { name: '全部商品' }).click()
  // The second tap on 价格 turns the order round to cheapest first. With each answer delayed by 500
  // ms, the requests of all three taps can overlap.
  for (const key of ['销量', '价格', '价格']) await button(app, key).click()
  const goods = app.screen.locator('article:visible')
  // The cards of the left column come first.
  const cheapest = [/速干运动毛巾.*￥29\.00\s*343人已付款/s, '防寒骑行手套', '月亮椅', '防潮垫']
  await expect(goods).toContainText(cheapest)
  await app.answers()
  // Repeats the check after the pending answers, since a late one for an earlier sort key could
  // have replaced the right list.
  await expect(goods).toContainText(cheapest)
  await sandbox.rule({ path: '/goods/goodsList' })
  await button(app, '人气').last().click()
  await expect(goods).toContainText(['速干运动毛巾', '防寒骑行手套', '全自动三人帐篷', '防潮垫'])
  await button(app, '切换为列表').click()
  // In a single column the cards follow the sort order. 便携卡式炉 now comes second, whereas in two
  // columns 防寒骑行手套 followed the first card because the left column is read to its end first.
  await expect(goods).toContainText(['速干运动毛巾', '便携卡式炉', '防寒骑行手套'])
  for (const view of ['分类', '首页']) await button(app, view).last().click()
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('店铺首页')
})

test('a shop without a front page opens with its list of goods', async ({ app }) => {
  await app.open(shop(DATES))
  await expect(app.screen.getByText('若羌灰枣').first()).toBeVisible()
  // The exact list of three also proves that there is no tab for a front page.
  await expect(app.screen.getByRole('tab')).toHaveText(['全部商品', '商品上新', '优惠券'])
  await app.screen.getByRole('tab', { name: '商品上新' }).click()
  await expect(app.screen.getByRole('heading', { name: /^20\d\d-\d\d-\d\d上新$/ }).first()).toBeVisible()
  await expect(app.screen.locator('article:visible').first()).toHaveText(/南瓜子.*￥89\.90\s*25人已付款/s)
  await button(app, '和田大枣旗舰店').click()
  await expect(app.screen).toContainText(
    /描述相符\s*4\.8\s*服务态度\s*4\.62\s*发货速度\s*3\.9.*所在地\s*新疆 乌鲁木齐市 新市区\s*开店时间\s*2024-05-18\s*主营商品\s*红枣/s,
  )
  await app.page.goBack()
  await button(app, '搜索店铺内商品').click()
  await app.screen.getByPlaceholder('搜索店铺内商品').fill('保温杯')
  await app.page.keyboard.press('Enter')
  await expect(app.screen.getByText('暂无任何商品~')).toBeVisible()
  // Moves from one shop to another on the same route, so the page has to react to the changed vid
  // alone.
  await app.page.evaluate(hash => (location.hash = hash), `#${shop(199)}`)
  await expect(app.screen.getByText('店铺不存在或已关闭~')).toBeVisible()
})

test('a visitor who clears the search in a shop sees its other goods again', async ({ app }) => {
  // Opens the shop through scene instead of vid, which has to lead to the same place.
  await app.open(`/pagesMall/view/store/shopHomePage?scene=${DATES}`)
  await button(app, '分类').click()
  await expect(app.screen.locator('section:visible').first()).toHaveText(/干果坚果\s*红枣/)
  await button(app, '红枣').click()
  const goods = app.screen.locator('article')
  // The sixth card stands for a list longer than the search result. It is checked again after
  // clearing, to show that the other goods are back.
  await expect(goods.nth(5)).toBeVisible()
  await expect(goods.filter({ hasText: '葡萄干' })).toHaveCount(0)
  await app.screen.getByPlaceholder('搜索店铺内商品').fill('若羌灰枣')
  await button(app, '搜索').click()
  await expect(goods.first().locator('mark')).toHaveText('若羌灰枣')
  await button(app, '清空').click()
  await expect(goods.nth(5)).toBeVisible()
  await expect(app.screen.locator('mark')).toHaveCount(0)
  await button(app, '价格').click()
  // One tap on 价格 puts the dearest first; it takes a second tap to get the cheapest, as in the
  // test on following a shop.
  await expect(goods.first()).toContainText('￥168.00')
  await app.page.goBack()
  await button(app, '更多').click()
  await app.screen.getByRole('menuitem', { name: '首页' }).click()
  await expect.poll(app.route).toBe('pages/home/index')
})

test('a member can claim coupons in a shop and in the coupon centre, and finds them in their list', async ({
  app,
  sandbox,
}) => {
  // On a higher screen, the second page of the coupons would load without scrolling.
  await app.page.setViewportSize({ width: 390, height: 640 })
  await app.openAs(colleague, shop(OWN))
  // The dialog that greets a member in this shop has to go before the tabs can be tapped.
  await button(app, '关闭').click()
  await app.screen.getByRole('tab', { name: '优惠券' }).click()
  const tickets = app.screen.locator('article:visible')
  await expect(tickets).toHaveCount(5)
  await tickets.last().scrollIntoViewIfNeeded()
  await app.page.mouse.wheel(0, 2000)
  // The first page brings five coupons and scrolling adds three.
  await expect(tickets).toHaveCount(8)
  await sandbox.rule({ path: CLAIM, delay: 400 })
  // The delay leaves the first claim unanswered when the second is tapped, so the two must not
  // disturb each other.
  for (const index of [0, 1]) await tickets.nth(index).getByText('立即领取').click()
  for (const index of [0, 1]) await expect(tickets.nth(index).getByText('已领取')).toBeVisible()
  // A claim must not throw the list back to its first five coupons.
  await expect(tickets).toHaveCount(8)
  await tickets.first().getByRole('button', { name: '使用规则' }).click()
  await expect(tickets.first().getByText('使用规则：')).toBeVisible()

  await app.page.evaluate(hash => (location.hash = hash), '#/pagesMall/view/coupon/couponCenter')
  // From here on, tickets finds the cards of the coupon centre. The rule is limited to two
  // requests, and the claim has to end as taken in spite of it.
  await sandbox.rule({ path: CLAIM, lose: true, times: 2 })
  await tickets.first().getByText('立即领取').click()
  await expect(tickets.first().getByText('已领', { exact: true })).toBeVisible()
  await expect(app.page.getByText('领取成功!')).toBeVisible()
  await sandbox.rule({ path: CLAIM })
  await tickets.filter({ hasText: '随机券' }).getByText('立即领取').click()
  const drawn = button(app, '查看我的优惠券')
  // The amount is drawn at random, so the pattern only asks that it doesn't start with zero.
  await expect(drawn).toHaveText(/恭喜抽中\s*￥[1-9][\d.]*\s*满30元可用\s*去看看/)
  await drawn.click()
  await expect(app.screen.getByText('途憩自营商品可用')).toHaveCount(2)
})

test('the coupon centre lists the coupons of the chosen category', async ({ app }) => {
  await app.openAs(member, '/pagesMall/view/coupon/couponCenter')
  const tickets = app.screen.getByRole('article')
  const tab = (name: string) => app.screen.getByRole('tab', { name })
  const best = /¥20.*满199元可用.*商城全部商品可用.*已抢\d+%/s
  await expect(tickets).toContainText([best, /8\.0折\s*折扣券\s*满100元可用.*20[\d-]+~20[\d-]+/s])
  await tab('酒水饮品').click()
  await expect(tickets.first()).toContainText(/¥6.*满39元可用/s)
  await expect(tab('酒水饮品')).toHaveAttribute('aria-selected', 'true')
  await tab('精选').click()
  await expect(tickets.first()).toContainText(best)
  await tab('全部').click()
  await expect(tickets).toContainText(['限车载电器与应急装备使用'])
})

test('the coupon centre shows which coupons a member has already claimed, though the login is slow', async ({
  app,
}) => {
  await app.openAs(colleague, '/pagesMall/view/coupon/couponCenter')
  // This coupon is for some goods only, which the app then offers to list.
  await app.screen.getByRole('article').nth(1).getByText('立即领取').click()
  const taken = app.screen.getByText('已领', { exact: true })
  await expect(taken).toHaveCount(1)
  await app.page.evaluate(() => localStorage.removeItem('userInfo'))
  // The hold has to be in place before the reload, which makes the app log in again now that
  // userInfo is gone.
  const arrive = await app.hold('login/tuqi/login')
  await app.page.reload()
  await expect(app.screen.getByText('立即领取').first()).toBeVisible()
  // A count of zero would also pass on an empty page, so the line above first waits for coupons to
  // show.
  await expect(taken).toHaveCount(0)
  arrive()
  await expect(taken).toHaveCount(1)
  await taken.click()
  await expect.poll(app.route).toBe('pagesMall/view/product/list')
})

test('the app claims all coupons that a member has tapped, even if the member has left the page', async ({
  app,
  sandbox,
}) => {
  // Starting here gives goBack a page of the app to return to.
  await app.openAs(colleague, '/pages/mine/index')
  await app.page.evaluate(hash => (location.hash = hash), '#/pagesMall/view/coupon/couponCenter')
  const offers = app.screen.getByRole('button', { name: '立即领取' })
  await expect(offers.nth(2)).toBeVisible()
  const answer = await app.hold(CLAIM)
  // The indexes hold because no claim has been answered yet; a button that changed its name on
  // success would shift the ones after it.
  for (const index of [0, 1, 2]) await offers.nth(index).click()
  // Three taps but one request: the claims go out one after another, and the other two wait.
  await expect.poll(() => sandbox.requests(CLAIM)).toHaveLength(1)
  await app.page.goBack()
  // The first request takes a while.
  await expect.poll(() => sandbox.requests(CLAIM), { timeout: 20_000 }).toHaveLength(3)
  // Released only after the count, so the remaining two claims have to go out while the first is
  // still unanswered. That wait is why the poll above gets 20 seconds.
  answer()
})

test('the coupon centre doesn’t open any more once the member has gone on to another page', async ({ app }) => {
  await app.openAs(member, '/pagesLz/coupon/list?type=1')
  await expect(button(app, '领券中心')).toBeVisible()
  await app.answers()
  await app.sandbox.do('endMallSessions')
  // Together with the ended sessions, this leaves the app without a login, so the tap on 领券中心 has
  // to wait for the one held below.
  await app.sandbox.rule({ path: 'login/tuqi/login', fail: true, times: 1 })
  await app.lookAway()
  await app.answers()
  const logIn = await app.hold('login/tuqi/login')
  await button(app, '领券中心').click()
  // Leaves while the login is still held, which is the moment when opening the coupon centre is
  // pending.
  await app.page.evaluate(() => (location.hash = '#/pagesLz/info/index'))
  await expect.poll(app.route).toBe('pagesLz/info/index')
  logIn()
  await app.answers()
  // Read once after the answers are in: the poll above already saw this route, and only a later
  // look can tell that nothing replaced it.
  expect(await app.route()).toBe('pagesLz/info/index')
})
