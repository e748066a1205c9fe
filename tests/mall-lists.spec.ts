/*
 * Plays a member who searches the mall, sorts and filters its goods, moves through categories and
 * reads reviews. The tests act on the rendered page and then compare what it shows or, through the
 * sandbox, which queries it sent. Some set a sandbox rule just before a tap, so that the answer to
 * that tap comes late and gets its chance to overwrite a newer one. Others leave a page and come
 * back, to see what the list or the search history keeps.
 */
import { colleague, expect, member, test } from './app'

const list = '/pagesMall/view/product/list'
const goodsList = '/goods/goodsList'

test('a search in the mall looks for exactly what was typed, special characters included', async ({ app, sandbox }) => {
  await app.openAs(member, '/pagesLz/mall/index')
  await app.screen.getByRole('button', { name: '夏日清凉饮品' }).click()
  const field = app.screen.getByPlaceholder('请输入关键词')
  // The percent sign, ampersand and equals sign all mean something in a URL, so a keyword that is
  // encoded twice or not at all would reach the sandbox changed.
  await field.fill('50%&a=1')
  await field.press('Enter')
  await expect(app.screen.getByRole('button', { name: '50%&a=1' })).toBeVisible()
  await expect(app.screen.getByText('暂无数据')).toBeVisible()
  // The whole list is compared, so a second request for goods fails the test just as a wrong
  // keyword does.
  expect((await sandbox.requests(goodsList)).map(({ data }) => data.keyword)).toEqual(['50%&a=1'])

  await app.screen.getByLabel('清空').click()
  await expect(field).toHaveValue('')
  await expect(app.screen.getByRole('button', { name: '50%&a=1' })).toBeVisible()

  await field.fill('苹果')
  // The count may not start with a zero, so a suggestion that promises no goods doesn't match.
  await app.screen.getByRole('button', { name: /阿克苏冰糖心苹果 [1-9]\d*个商品/ }).click()
  await expect(app.screen.getByRole('heading', { name: '阿克苏冰糖心苹果' })).toBeVisible()
  await app.screen.locator('header').getByRole('button', { name: '阿克苏冰糖心苹果', exact: true }).click()
  await expect(field).toHaveValue('阿克苏冰糖心苹果')

  await field.fill('')
  const words = app.screen.getByRole('listitem')
  // The latest search comes first: the suggestion, then the typed word. The other six entries are
  // not searches of this test. An array also demands exactly as many items as it has, here eight.
  await expect(words).toHaveText(['阿克苏冰糖心苹果', '50%&a=1', '若羌灰枣', /.+/, /.+/, /.+/, /.+/, /.+/])
  await words.getByText('50%&a=1').click()
  await expect(app.screen.getByText('暂无数据')).toBeVisible()
  await app.page.goBack()
  // Searching for an old word again moves it from second place to the front.
  await expect(words.first()).toHaveText('50%&a=1')
  await app.screen.getByLabel('清空搜索历史').click()
  await expect(app.screen.getByText('搜索历史')).toBeHidden()
  await app.page.reload()
  // After the reload the first entry is one that the test never searched for, so the history was
  // really erased and not just hidden until the next visit.
  await expect(words.first()).toHaveText('若羌灰枣')
  await words.first().getByRole('button').click()
  await expect(app.screen.getByRole('heading', { name: '若羌灰枣' })).toBeVisible()
})

test('a member sorts the mall’s goods, and finds the shops that sell them', async ({ app }) => {
  await app.openAs(member, `${list}?categoryId=1`)
  const first = app.screen.getByRole('article').first()
  // The exact name matters: 综合 is also the beginning of 综合排序, and a loose match could find both
  // buttons.
  const press = (name: string) => app.page.getByRole('button', { name, exact: true }).click()
  await expect(first).toHaveText(/若羌灰枣\s*树上吊干，肉厚核小.*￥29\.90\s*1\.7w人付款.*红枣热卖榜第1名/s)
  // The orders are arranged so that the first product changes at each step. Two of them put 若羌灰枣
  // first, and the price orders stand between them, so a tap without effect can't pass.
  for (const [order, name] of [
    ['价格排序从高到低', '全脂驼奶粉 1kg 礼盒'],
    ['综合排序', '若羌灰枣'],
    ['价格排序从低到高', '芝麻小油馕'],
    ['人气排序从高到低', '若羌灰枣'],
  ] as const) {
    await press('综合')
    await press(order)
    await expect(first).toContainText(name)
  }
  await press('销量')
  await expect(first).toContainText('沙棘果酱')

  await press('店铺')
  const shop = app.screen.getByRole('article').filter({ hasText: '天山特产馆' })
  await expect(shop).toHaveText(/天山特产馆\s*关注5230\s*已售36610\s*进店\s*￥[1-9]/)
  await expect(shop.getByRole('listitem').first().locator('img')).toHaveAttribute('src', /goods/)
  await shop.getByRole('button', { name: '进店' }).click()
  await press('关注')
  await expect(app.screen.getByText('人气：5231')).toBeVisible()
  await app.page.goBack()
  // The count was 5230 before the member followed the shop, so the list must show the new number
  // after the way back, without a reload.
  await expect(shop).toContainText('关注5231')
  await shop.getByRole('listitem').first().click()
  await expect.poll(app.route).toBe('pagesMall/view/product/detail')
})

test('a filter changes the list of goods only once it is confirmed', async ({ app, sandbox }) => {
  await app.openAs(member, `${list}?categoryId=1`)
  const drawer = app.screen.getByRole('dialog')
  // Needs at least one earlier request for goods, because at(-1) gives undefined for an empty
  // list.
  const lastQuery = async () => (await sandbox.requests(goodsList)).at(-1)!.data
  const tap = (name: string) => drawer.getByRole('button', { name, exact: true }).click()
  const open = () => app.screen.getByRole('button', { name: '筛选' }).click()

  await open()
  const brands = drawer.getByRole('group', { name: '品牌' })
  await brands.getByRole('button', { expanded: false }).click()
  const brand = brands.locator('[aria-pressed]')
  await brand.last().click()
  await drawer.getByLabel('最低价').fill('80')
  // This click lands beside the drawer and closes it without confirming.
  await app.page.mouse.click(20, 400)
  await expect(drawer).toBeHidden()
  await app.page.mouse.wheel(0, 5000)
  // Scrolling makes the list ask for its second page. Only that query can show whether the
  // abandoned brand slipped in, as the first one was sent before the drawer was opened.
  await expect.poll(async () => (await lastQuery()).current).toBe('2')
  expect(await lastQuery()).not.toHaveProperty('brandIds')

  await open()
  await expect(drawer.getByLabel('最低价')).toHaveValue('')
  // The limits are entered the wrong way round, 80 as the lowest and 30 as the highest price. The
  // query must carry them swapped, as 30 and 80.
  await drawer.getByLabel('最低价').fill('80')
  await drawer.getByLabel('最高价').fill('30')
  // Six brands are tapped but five are allowed. The sixth only brings up the message, and the
  // query holds five ids: one number and four more after commas.
  for (let index = 0; index < 6; index++) await brand.nth(index).click()
  await expect(app.page.getByText('品牌最多选择五条')).toBeVisible()
  await tap('确认')
  // The list had reached page 2, so current must fall back to 1 when the filter changes.
  await expect.poll(lastQuery).toMatchObject({ lowPrice: '30', highPrice: '80', current: '1' })
  expect((await lastQuery()).brandIds).toMatch(/^\d+(,\d+){4}$/)

  await open()
  await expect(drawer.getByLabel('最低价')).toHaveValue('30')
  await tap('重置')
  // Resetting sends a new query without a tap on 确认. The category from the address has to survive
  // it.
  await expect.poll(lastQuery).not.toHaveProperty('lowPrice')
  expect(await lastQuery()).toMatchObject({ categoryIds: '1' })
})

test('a member can filter goods by two kinds of packaging at once', async ({ app, sandbox }) => {
  await app.openAs(member, `${list}?categoryId=1`)
  await app.screen.getByRole('button', { name: '筛选' }).click()
  const drawer = app.screen.getByRole('dialog')
  const values = drawer.getByRole('group', { name: '包装' }).locator('[aria-pressed]')
  for (const index of [0, 1]) await values.nth(index).click()
  // A low window leaves the drawer little height, so its last group has to be reached by
  // scrolling. The pointer is moved first because the wheel acts on what lies under it.
  await app.page.setViewportSize({ width: 390, height: 360 })
  await app.page.mouse.move(250, 200)
  await app.page.mouse.wheel(0, 3000)
  await expect(drawer.getByRole('group').last()).toBeInViewport()
  await drawer.getByRole('button', { name: '确认' }).click()
  await expect(drawer).toBeHidden()
  await expect.poll(async () => (await sandbox.requests(goodsList)).at(-1)!.data.attributeInfo).toMatch(/^\d+,\d+$/)
})

test('a member who leaves a list of goods that hangs and opens it again sees the goods', async ({ app, sandbox }) => {
  await app.openAs(member, '/pages/home/index')
  // Changing only the hash doesn't reload the document, so the app keeps running with its
  // unanswered request.
  const open = () => app.page.evaluate(hash => (location.hash = hash), list)
  await sandbox.rule({ path: goodsList, delay: 25_000, times: 1 })
  await open()
  // Going back before the request has arrived could leave the 25 seconds to the second visit,
  // since the rule applies once.
  await expect.poll(() => sandbox.requests(goodsList)).toHaveLength(1)
  await app.page.goBack()
  await open()
  await expect(app.screen.getByRole('heading', { name: '若羌灰枣' })).toBeVisible()
})

test('a member who comes back from a product finds the list of goods where they left it', async ({ app }) => {
  await app.openAs(member, `${list}?categoryId=1`)
  await app.screen.getByLabel('切换为双列').click()
  const cards = app.screen.getByRole('article')
  for (const count of [20, 30]) {
    await cards.last().scrollIntoViewIfNeeded()
    await expect(cards).toHaveCount(count)
  }
  // Index 25 lies in the last ten cards that were loaded, so coming back has to restore all 30
  // before this card exists again.
  const card = cards.nth(25)
  await card.scrollIntoViewIfNeeded()
  // The box is measured from the edge of the viewport, so an equal box later means the same scroll
  // position.
  const place = await card.boundingBox()
  await card.click()
  await expect.poll(app.route).toBe('pagesMall/view/product/detail')
  await app.page.goBack()
  await expect(cards).toHaveCount(30)
  await expect.poll(() => card.boundingBox()).toEqual(place)
})

test('the mall shows the categories of the group that the member tapped last, though answers come late', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pagesMall/view/category/category?categoryId=1')
  await expect(app.screen.getByRole('button', { name: '干果坚果' })).toBeVisible()
  await expect(app.screen.getByAltText('活动1')).toBeVisible()
  await expect(app.screen.locator('li img').first()).toHaveAttribute('src', /goods/)
  for (const [index, name] of ['酒水饮品', '汽车用品', '米面粮油', '体育户外'].entries()) {
    // The delays are 900, 600, 300 and 0 milliseconds, so the answers arrive in the reverse order
    // of the taps.
    await sandbox.rule({ path: '/category/bottomCategory', delay: 900 - index * 300, times: 1 })
    await app.screen.getByRole('button', { name }).click()
  }
  const groups = app.screen.getByRole('heading', { level: 2 })
  await expect(groups).toHaveText(['露营装备', '出行防护'])
  await app.answers()
  // The same check again, because the first can pass while the slower answers are still on their
  // way.
  await expect(groups).toHaveText(['露营装备', '出行防护'])
  const chosen = app.screen.locator('[aria-current=true]')
  await expect(chosen).toHaveText('体育户外')

  await app.screen.getByRole('button', { name: '帐篷睡袋' }).click()
  await expect(app.screen.getByRole('article').first()).toContainText('天幕杆')
  await app.page.goBack()
  await app.page.reload()
  // The address still says categoryId=1, yet the group tapped last must stay chosen after a
  // reload.
  await expect(chosen).toHaveText('体育户外')
  await expect(groups).toHaveText(['露营装备', '出行防护'])
})

test('the number of reviews fits the tab that the member tapped last, though answers come late', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pagesMall/view/product/evaluation?productId=100101')
  const rows = app.screen.getByRole('article')
  // Two full pages of twenty are followed by a last one of five.
  for (const count of [20, 40, 45]) {
    await expect(rows).toHaveCount(count)
    await rows.last().scrollIntoViewIfNeeded()
    await app.page.mouse.wheel(0, 500)
  }
  await expect(app.screen.getByText('数据加载完毕~')).toBeVisible()
  // Given as an array, the pattern has to fit just one of the 45 rows.
  await expect(rows).toContainText([
    /橙\*{4}妈\s*20[\d-]+ [\d:]+\s*2\.5kg礼盒\s*比超市里便宜，品质还更好。\s*商家回复\s*感谢/,
  ])

  const tab = (name: string) => app.screen.getByRole('tab', { name })
  for (const [index, name] of ['好评', '有图', '差评'].entries()) {
    // Delays of 800, 500 and 200 milliseconds let the answer for the last tab come first.
    await sandbox.rule({ path: '/goods/comment', delay: 800 - index * 300, times: 1 })
    await tab(name).click()
  }
  // The label of the tab supplies the expected number, so the rows are compared with what the
  // member reads there.
  const count = Number(/\d+/.exec((await tab('差评').textContent())!))
  await expect(rows).toHaveCount(count)
  await app.answers()
  await expect(rows).toHaveCount(count)
})

test.describe('a product with a lower price for super members', () => {
  for (const [phone, prices] of [
    [member, ['￥89.00']],
    [colleague, ['￥79.00会员价', '￥89.00']],
  ] as const)
    test(`shows ${prices.length > 1 ? 'a super member both prices' : 'other members only the normal price'}`, async ({
      app,
    }) => {
      await app.openAs(phone, `${list}?keyword=${encodeURIComponent('车载保温杯')}`)
      const card = app.screen.getByRole('article').filter({ hasText: '车载保温杯' }).first()
      // For colleague the joined text is ￥79.00会员价￥89.00, so the lower price must come directly
      // before the normal one. The label then appears once, and for member not at all.
      await expect(card).toContainText(prices.join(''))
      await expect(card.getByText('会员价')).toHaveCount(prices.length - 1)
    })
})
