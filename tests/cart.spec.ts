/*
 * Drives the cart as a member, a colleague and a visitor, and follows its goods from ticking and
 * counting to the checkout or to deletion. The small helpers find a row, its number or its
 * checkbox by the name of the dish. What goes to the checkout is read from localStorage, and what
 * gets deleted from the requests that the sandbox has recorded. Several tests delay, lose or fail
 * an answer; the rule for that has to be set before the press that sends the request.
 */
import { colleague, expect, member, pictures, test, type App } from './app'

const CART = '/pages/shoppingcart/index'

/**
 * Names must match exactly because a store's name can contain that of a dish: 大盘鸡 would otherwise
 * also find the checkbox of the store 绿洲大盘鸡.
 */
const box = (app: App, name: string) => app.screen.getByRole('checkbox', { name, exact: true })
const goods = (app: App, name: string) => app.screen.locator('.van-swipe-cell').filter({ hasText: name })
const count = (app: App, name: string) => goods(app, name).locator('[aria-live]')
const press = (app: App, name: string) => app.screen.getByRole('button', { name }).click()
const openTab = (app: App, name: string) => app.page.getByRole('navigation').getByRole('button', { name }).click()
/**
 * Until the cart has written its entry, this gives an empty object, which fails to match, so a
 * poll around it tries again.
 */
const handedOver = (app: App) =>
  app.page.evaluate(() => JSON.parse(localStorage.getItem('shopcart_goodsdetail') ?? '{}'))

test('only the ticked dishes of one store go from the cart to the checkout', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, CART)
  await box(app, '大盘鸡').click()
  await expect(screen.getByText('合计：￥98.00')).toBeVisible()
  await expect(screen.getByRole('article')).toContainText([
    /绿洲大盘鸡\s*营业中\s*三坪服务区（奎屯到乌鲁木齐方向）16\.43km\s*大盘鸡￥98\.001.*售罄整只椒麻鸡/,
    /丝路家宴.*下架皮牙子拌木耳/,
    /冰山奶茶.*散装奶疙瘩￥6\.663/,
    /转角咖啡\s*休息中/,
  ])
  await expect(pictures(screen, 'goods')).toHaveCount(11)

  await box(app, '转角咖啡').click()
  await expect(app.page.getByText('当前店铺已休息，无法选择商品')).toBeVisible()
  await expect(box(app, '拿铁咖啡')).not.toBeChecked()

  // Ticking a store ticks its goods and drops those of the other store, as a checkout takes one
  // store at a time. The total becomes 18 + 32 + 20 = 70, without the 98 from before.
  await box(app, '冰山奶茶').click()
  await expect(box(app, '大盘鸡')).not.toBeChecked()
  await expect(box(app, '散装奶疙瘩')).toBeChecked()
  await expect(app.screen.getByText('合计：￥70.00')).toBeVisible()

  await app.screen.getByRole('button', { name: '去结算' }).click()
  await expect
    .poll(() => handedOver(app))
    .toMatchObject({
      storedInfo: { storeName: '冰山奶茶', businessStatus: 0 },
      objData: {
        payAmount: 70,
        totalNumber: 9,
        goodsInfo: [{ payAmount: 18 }, { payAmount: 32 }, { goodsName: '散装奶疙瘩', payAmount: 20 }],
      },
    })
  // The 9 pieces are 2 + 4 + 3. Three 奶疙瘩 cost 20 although the cart shows 6.66 for one, which
  // would make 19.98, so the amount can't be worked out from the rounded price. The discount of 5
  // from 30 yuan on leaves 70 − 5 = 65 to pay.
  await expect(screen).toContainText(
    /冰山奶茶咸奶茶×2￥18卡瓦斯×4￥32散装奶疙瘩×3￥20\s*共9件 合计￥70\.00.*实付￥65\.00\(满30减5\)/,
  )
})

test('the operator’s staff see their lower price for food in the cart', async ({ app }) => {
  await app.openAs(colleague, CART)
  await expect(goods(app, '大盘鸡')).toContainText('会员价')
  await app.page.reload()
  await expect(goods(app, '大盘鸡')).toContainText('￥98.00会员价￥83.30')
  await box(app, '绿洲大盘鸡').click()
  // A dish that is sold out stays unticked when its whole store is ticked, so it doesn't count
  // towards the total.
  await expect(box(app, '整只椒麻鸡')).not.toBeChecked()
  await expect(app.screen.getByText('合计：￥197.40')).toBeVisible()
})

test('the number of a dish in the cart can’t go below one or above the stock', async ({ app }) => {
  await app.openAs(member, CART)
  await press(app, '增加卡瓦斯')
  await expect(count(app, '卡瓦斯')).toHaveText('5')
  await press(app, '增加卡瓦斯')
  await expect(app.page.getByText('库存不足')).toBeVisible()
  await press(app, '减少大盘鸡')
  await expect(app.page.getByText('已到最小数量')).toBeVisible()

  // Wait until the first change is saved, so that only the next one fails.
  await app.answers()
  await app.sandbox.rule({ path: '/do/order/updateShopCart', fail: true })
  await press(app, '减少卡瓦斯')
  await expect(app.page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  // The failed save must not leave the number at 4; it has to show the 5 that was saved last.
  await expect(count(app, '卡瓦斯')).toHaveText('5')
})

test('the new number of a dish in the cart stays although the answer gets lost', async ({ app }) => {
  await app.openAs(member, CART)
  await app.sandbox.rule({ path: '/do/order/updateShopCart', lose: true, times: 1 })
  await press(app, '减少卡瓦斯')
  await expect(count(app, '卡瓦斯')).toHaveText('3')
  // The first check may see a number that the page shows before any answer. Once all answers are
  // in, the second check proves that the lost one doesn't bring back the 4.
  await app.answers()
  await expect(count(app, '卡瓦斯')).toHaveText('3')
})

test('the checkout gets a dish’s new number, even if the member goes there right after changing it', async ({
  app,
}) => {
  await app.openAs(member, CART)
  await box(app, '大盘鸡').click()
  await app.sandbox.rule({ path: '/do/order/updateShopCart', delay: 3000 })
  await press(app, '增加大盘鸡')
  // The save takes 3 seconds, so a total of 2 × 98 = 196 within one second can't have waited for
  // its answer. The checkout is then pressed while the save is still under way.
  await expect(app.screen.getByText('合计：￥196.00')).toBeVisible({ timeout: 1000 })
  await press(app, '去结算')
  await expect.poll(() => handedOver(app)).toMatchObject({ objData: { totalNumber: 2 } })
})

test('the new number of a dish in the cart stays when the cart’s earlier contents arrive late', async ({ app }) => {
  await app.openAs(member, CART)
  await expect(count(app, '卡瓦斯')).toHaveText('4')
  await openTab(app, '首页')
  let deliver = () => {}
  const asked = new Promise<void>(resolve => {
    void app.page.route(
      '**/getShopCartPage',
      async route => {
        // The answer is fetched now, with the old number 4 in it, but handed to the page only when
        // the test calls deliver, after the number has become 5.
        const response = await route.fetch()
        // The test goes on in a later microtask, when the next line has already set deliver, so it
        // can't call the empty function by mistake.
        resolve()
        await new Promise<void>(go => (deliver = go))
        await route.fulfill({ response })
      },
      { times: 1 },
    )
  })
  await openTab(app, '购物车')
  await asked

  await press(app, '增加卡瓦斯')
  await expect(count(app, '卡瓦斯')).toHaveText('5')
  deliver()
  await app.answers()
  await expect(count(app, '卡瓦斯')).toHaveText('5')
})

test('only the ticked dishes are deleted from the cart', async ({ app }) => {
  await app.openAs(member, CART)
  await box(app, '卡瓦斯').click()
  await app.screen.getByRole('button', { name: '编辑' }).click()
  const remove = app.screen.locator('footer').getByRole('button', { name: '删除' })
  // The tick set before editing doesn't carry over, so there is nothing to delete yet. The button
  // is sought in the footer because rows have a 删除 button too.
  await remove.click()
  await expect(app.page.getByText('请选择要删除的商品')).toBeVisible()

  // While editing, goods that can't be bought can still be ticked: the sold-out 整只椒麻鸡 here, and
  // the 拿铁咖啡 of the closed store below.
  await box(app, '绿洲大盘鸡').click()
  await expect(box(app, '整只椒麻鸡')).toBeChecked()
  await expect(box(app, '全选')).not.toBeChecked()
  await box(app, '大盘鸡').click()
  await box(app, '拿铁咖啡').click()
  await remove.click()
  // With the new list held back for a minute, the goods can vanish in time only if the page itself
  // takes them out.
  await app.sandbox.rule({ path: '/do/order/getShopCartPage', delay: 60_000 })
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.page.getByText('删除成功')).toBeVisible()

  // The deleted goods disappear before the list has loaded anew.
  await expect(goods(app, '司机暖心套餐')).toHaveCount(0)
  await expect(goods(app, '大盘鸡')).toBeVisible()
  await expect(goods(app, '柠檬红茶')).toBeVisible()
  const [{ data }] = await app.sandbox.requests('/do/order/deleteShopCart')
  const names = (data.goods as { goodsName: string }[]).map(({ goodsName }) => goodsName)
  expect(names).toEqual(['羊肉抓饭', '司机暖心套餐', '整只椒麻鸡', '拿铁咖啡'])

  await box(app, '柠檬红茶').click()
  await remove.click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(goods(app, '柠檬红茶')).toHaveCount(0)

  await app.screen.getByRole('button', { name: '完成' }).click()
  const removeRow = async (name: string) => {
    await app.swipeAside(goods(app, name))
    await goods(app, name).getByRole('button', { name: '删除' }).click()
    await app.page.getByRole('button', { name: '确定' }).click()
  }
  await removeRow('咸奶茶')
  await expect(goods(app, '咸奶茶')).toHaveCount(0)
  await app.sandbox.rule({ path: '/do/order/deleteShopCart', fail: true, times: 1 })
  await removeRow('卡瓦斯')
  await expect(app.page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  // The question stays open when deleting fails, so it has to be cancelled before the row can be
  // checked.
  await app.page.getByRole('dialog').getByRole('button', { name: '取消' }).click()
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
  await expect(goods(app, '卡瓦斯')).toBeVisible()
})

test('the cart leads to the mall’s cart, and to the pages of a store, its menu and its service area', async ({
  app,
}) => {
  const { page, screen } = app
  await app.openAs(member, CART)
  for (const [name, route, shows] of [
    [/^商城$/, 'pagesMall/view/cart/cart', '购物车'],
    [/^冰山奶茶$/, 'pagesShop/periphery/detail', '冰山奶茶'],
    [/^拿铁咖啡$/, 'pagesShop/menu/index', '已休息'],
    [/^乌鲁木齐南山永丰/, 'pagesLz/servicearea/detail', '乌鲁木齐南山永丰国家农业科技园区服务区'],
  ] as const) {
    await screen.getByRole('button', { name }).last().click()
    await expect(screen).toHaveAttribute('data-route', route)
    await expect(screen).toContainText(shows)
    await page.goBack()
    await expect(screen).toHaveAttribute('data-route', 'pages/shoppingcart/index')
  }
})

test('a visitor who opens the cart is asked to log in', async ({ app }) => {
  await app.open()
  await app.page.getByRole('navigation').getByRole('button', { name: '购物车' }).click()
  await expect(app.screen).toHaveAttribute('data-route', 'pagesExtras/login/account')
  await app.page.goBack()
  await expect(app.screen.getByText('购物车空空如也~')).toBeVisible()
  await press(app, '去登录')
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('the number on the cart tab counts the food and the mall’s goods in the member’s carts', async ({ app }) => {
  const tab = app.page.getByRole('navigation').getByRole('button', { name: '购物车' })
  // The button changes its name when pressed, and the locator looks it up anew at each use, so the
  // pattern allows for both names.
  const edit = app.screen.getByRole('button', { name: /^(编辑|完成)$/ })
  await app.openAs(member)
  await expect(tab).toContainText('14')
  await tab.click()
  await edit.click()
  await app.screen.getByRole('checkbox', { name: '全选' }).click()
  await app.screen.locator('footer').getByRole('button', { name: '删除' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByText('购物车空空如也~')).toBeVisible()
  await expect(edit).toBeHidden()
  // Deleting the food leaves the 3 goods of the mall's cart, so 11 of the 14 before were food.
  await expect(tab).toContainText('3')
  await press(app, '去逛逛')
  await expect.poll(app.route).toBe('pagesLz/ordering/index')
})
