/*
 * Runs the mall's checkout in a browser and checks which address, invoice title and price an order
 * ends up with when saving, loading and moving between pages overlap. A test signs in with
 * `openAs`, acts through `app.screen` and `app.page`, then checks the route, the visible text or
 * the requests that the sandbox has recorded. Slow or failing answers come from sandbox rules and
 * from holds, which return a function that lets the held traffic go on. A rule or hold must be set
 * after the loads it shouldn't touch and before the tap it is meant for, so the order of the steps
 * matters.
 */
import { goodsNamed } from '../sandbox/mall/stock'
import { type App, colleague, expect, member, test } from './app'

test('a new invoice title is saved only once after a double tap', async ({ app, sandbox }) => {
  await app.openAs(member, '/pagesMall/view/invoice/myInvoice?isVatInvoice=1')
  // `exact` is needed because the button 不需要 contains the same two characters, and a name matches
  // by substring otherwise.
  await app.screen.getByRole('button', { name: '需要', exact: true }).click()
  await app.screen.getByRole('switch', { name: '新增发票内容' }).click()
  await app.screen.getByRole('tab', { name: '企业' }).click()
  await app.screen.getByRole('button', { name: '增值税专用发票' }).click()
  // The keys are the labels of the fields. Two values are written as a member might paste them:
  // the registered phone starts with an invisible direction mark and a country code, and the bank
  // account has blanks between its groups of four. The request checked at the end must hold just
  // the 11 and the 16 digits.
  const entries = {
    单位名称: '丝路驿站餐饮管理有限公司',
    税号: '91652300MA79N1P23Q',
    注册地址: '昌吉市延安北路 5 号',
    注册电话: '\u202d+86 138 0000 0001',
    开户银行: '天山农商银行',
    银行账户: '6222 0202 0001 2345',
    收票人: '林晓路',
    收票人电话: '0991-3800000',
    收票地址: '人民路 12 号',
  }
  // Without `exact`, 收票人 would also match the field 收票人电话, and Playwright refuses to fill when a
  // locator finds two elements.
  for (const [name, entry] of Object.entries(entries)) await app.screen.getByLabel(name, { exact: true }).fill(entry)
  const confirm = app.screen.getByRole('button', { name: '确定' })
  // This tap must be refused, since the recipient's phone is still a landline number. Its request
  // would also count at the end, where one request in all is expected.
  await confirm.click()
  await expect(app.page.getByText('请输入正确的手机号!')).toBeVisible()
  await app.screen.getByLabel('收票人电话').fill('13800000001')
  const path = '/v3/member/front/memberInvoice/add'
  // The half second keeps the first save unanswered while the second tap of the double click
  // lands. With an instant answer the form might be gone by then, and the test would prove little.
  await sandbox.rule({ path, delay: 500 })
  await confirm.dblclick()
  await expect(app.page.getByText('新增发票成功！')).toBeVisible()
  const saved = await sandbox.requests(path)
  expect(saved).toHaveLength(1)
  expect(saved[0].data).toMatchObject({
    invoiceTitle: '丝路驿站餐饮管理有限公司',
    invoiceType: '2',
    invoiceContent: '1',
    registerPhone: '13800000001',
    bankAccount: '6222020200012345',
  })
})

/**
 * Builds the route of a checkout for a single product, bypassing the cart: `checkoutOf(goods, 2)`
 * ends in `numbers=2`. Goods with several products are ordered as their first one, and goods
 * without a product throw here rather than later in the browser.
 */
const checkoutOf = (goods: string, number = 1) =>
  `/pagesMall/view/order/confirmOrder?ifcart=2&productId=${goodsNamed(goods).products[0]!.id}&numbers=${number}`
const CAMPING_CHAIR = checkoutOf('折叠露营椅')
/** The list of addresses, opened from a checkout. */
async function openAddresses(app: App, goods = '折叠露营椅') {
  await app.openAs(member, checkoutOf(goods))
  // The row is found by the address that the checkout chooses at first, so this works just for a
  // member whose order starts with it. The history then holds the checkout below the list, which
  // is why tests go back once from the list and twice from a form.
  await app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' }).click()
}

// `former` is the text of the address row before the test adds anything. The colleague has no
// address yet, so the row itself offers to create one; the other member's row shows the address in
// use.
for (const [who, phone, former, reloads] of [
  ['their first address', colleague, '新建收货地址', false],
  ['a further address', member, '人民路 12 号 3 单元 601', false],
  ['a further address, after a reload', member, '人民路 12 号 3 单元 601', true],
] as const)
  test(`an address that a member adds during a checkout is chosen for the order: ${who}`, async ({ app }) => {
    await app.openAs(phone, CAMPING_CHAIR)
    await app.screen.getByRole('button', { name: former }).click()
    // The pattern accepts 新建地址 as well as 新建收货地址, so one step serves all three cases.
    await app.screen.getByRole('button', { name: /^新建(收货)?地址$/ }).click()
    // The reload must hit the form. Without this wait it could reload the page before it.
    await expect.poll(app.route).toBe('pagesLz/address/add')
    // A reload wipes what the app holds in memory, so the fact that a checkout is waiting for this
    // address has to outlast the page.
    if (reloads) await app.page.reload()
    await app.screen.getByPlaceholder('请输入收货人的姓名').fill('阿卜杜热西提·阿卜杜热合曼江')
    await app.screen.getByPlaceholder('请输入收货手机号码').fill('13800000002')
    await app.screen.getByText('请选择所在区域').click()
    // The picker is confirmed as it opens, so the address gets the region that is selected at
    // first.
    await app.page.getByText('确认', { exact: true }).click()
    await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('解放路 8 号')
    await app.screen.getByRole('button', { name: '保存并使用' }).click()
    await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
    await expect(app.screen.getByRole('button', { name: /解放路 8 号.*阿卜杜热西提/ })).toBeVisible()
  })

test('an address that a member edits during a checkout is chosen for the order', async ({ app }) => {
  await app.openAs(member, CAMPING_CHAIR)
  // Added while the checkout is already open, so the list has to show an address that was created
  // after the checkout loaded.
  await app.sandbox.do('addFarAddress')
  await app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' }).click()
  // With an array, `toContainText` looks for entries in this order but tolerates others in
  // between. The `s` flag lets `.` run across line breaks within an entry.
  await expect(app.screen.getByRole('article')).toContainText([
    /林晓路.*13800000001.*默认.*天山区 人民路 12 号 3 单元 601/s,
    /13800000011.*准噶尔路 8 号.*该地区暂不支持配送/s,
    /建国路/,
  ])
  await expect(app.screen.getByText('默认', { exact: true })).toHaveCount(1)
  await expect(app.screen.getByRole('button', { pressed: true })).toContainText(['人民路'])
  // The last entry isn't the one marked as pressed, so the checkout must switch to the edited
  // address and not merely refresh the one it had.
  await app.screen.getByRole('button', { name: '编辑' }).last().click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('解放路 8 号')
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  await expect(app.screen.getByRole('button', { name: /解放路 8 号/ })).toBeVisible()
})

test('an edited address is chosen for the order even if the member goes back right after saving', async ({ app }) => {
  await openAddresses(app)
  await app.screen.getByRole('button', { name: '编辑' }).first().click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('解放路 8 号')
  // The step back happens inside the page, as soon as the success message enters the document; a
  // command from the test would arrive later and could miss the moment. The observer has to be in
  // place before the tap on save, and it disconnects before going back so that further changes
  // can't trigger a second step.
  await app.page.evaluate(() => {
    const look = () => document.body.textContent.includes('保存成功') && (observer.disconnect(), history.back())
    const observer = new MutationObserver(look)
    observer.observe(document.body, { subtree: true, childList: true, characterData: true })
  })
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  await expect(app.screen.getByRole('button', { name: /解放路 8 号/ })).toBeVisible()
})

test('the checkout shows an edited address even if it is saved only after the member has come back', async ({
  app,
}) => {
  await openAddresses(app)
  await app.screen.getByRole('button', { name: '编辑' }).first().click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('解放路 8 号')
  // Holds the save on its way to the mall until `arrive` is called, so the member is back in the
  // checkout before the new text exists there.
  const arrive = await app.holdRequests('updateMemberAddress')
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
  await app.page.goBack()
  await app.page.goBack()
  // The old text must show first. Otherwise the last check could pass without the checkout having
  // changed in front of the member.
  await expect(app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' })).toBeVisible()
  arrive()
  await expect(app.screen.getByRole('button', { name: /解放路 8 号/ })).toBeVisible()
})

/**
 * Expects the list of addresses to be open and ends with the tap on save, without waiting for an
 * answer. Callers rely on this: they hold or delay requests beforehand and decide themselves what
 * the member does while the save is under way.
 */
const writeAddress = async (app: App, place: string) => {
  await app.screen.getByRole('button', { name: '新建收货地址' }).click()
  await app.screen.getByPlaceholder('请输入收货人的姓名').fill('林建国')
  await app.screen.getByPlaceholder('请输入收货手机号码').fill('13800000002')
  await app.screen.getByText('请选择所在区域').click()
  await app.page.getByText('确认', { exact: true }).click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill(place)
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
}
/**
 * Also starts from the list and ends with the tap on save. `from` must occur in one entry only,
 * since a locator that finds two edit buttons makes the click fail. Everything but the detailed
 * address stays as it was.
 */
const changeAddress = async (app: App, from: string, place: string) => {
  await app.screen.getByRole('article').filter({ hasText: from }).getByRole('button', { name: '编辑' }).click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill(place)
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
}

// Each case pairs a way of writing with the request it sends. The two must fit together, because a
// hold on the other path would let the save through at once and nothing would be late.
for (const [what, write, path] of [
  ['changed', (app: App) => changeAddress(app, '人民路', '解放路 8 号'), 'updateMemberAddress'],
  ['added', (app: App) => writeAddress(app, '解放路 8 号'), 'addMemberAddress'],
] as const)
  test(`an order isn’t sent until the address that the member has just ${what} is saved`, async ({ app }) => {
    await openAddresses(app)
    const arrive = await app.holdRequests(path)
    await write(app)
    await app.page.goBack()
    await app.page.goBack()
    // The member looks whether the address has arrived.
    await app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' }).click()
    await app.page.goBack()
    // The tap comes while the save is still held, so the checkout shows the old address and must
    // not send an order for it.
    await app.screen.getByRole('button', { name: '提交订单' }).click()
    // An order that doesn't wait for the address would go out now.
    await app.page.waitForTimeout(500)
    arrive()
    // Once the save has arrived, the tap doesn't turn into an order by itself. The member sees the
    // new address and has to tap again, hence the empty list of submitted orders.
    await expect(app.page.getByText('收货地址已更新，请确认后提交')).toBeVisible()
    await expect(app.screen.getByRole('button', { name: /解放路 8 号/ })).toBeVisible()
    expect(await app.sandbox.requests('orderOperate/submit')).toEqual([])

    // The same for an order that was placed to such an address.
    await app.screen.getByRole('button', { name: '提交订单' }).click()
    await expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/pay')
    const list = await app.sandbox.do<string>('changeAddress')
    // Setting the hash changes the route without loading the page anew. The browser adds the `#`
    // itself, so `/#` is cut off the front of the sandbox's result.
    await app.page.evaluate(hash => (location.hash = hash), list.replace('/#', ''))
    const arriveAgain = await app.holdRequests('updateMemberAddress')
    await changeAddress(app, '解放路', '团结路 9 号')
    await app.page.goBack()
    // The edit is still held, so the entry is found by its old text, and the member confirms that
    // old text in the dialog. The save is let go only afterwards.
    await app.screen.getByRole('button', { name: '解放路' }).click()
    await app.page.locator('.van-dialog').getByText('确定').click()
    arriveAgain()
    await expect(app.page.getByText('修改成功')).toBeVisible()
    // The address travels as JSON text inside the request, so the check is for contained text.
    // Finding the new street there shows that the change of the order waited for the edit.
    const [sent] = await app.sandbox.requests('updateAddress')
    expect(sent!.data.addressJsonStr).toContain('团结路 9 号')
  })

test('the checkout shows the new text of an address that was edited in the address book and saved late', async ({
  app,
}) => {
  // The address book is opened on its own here, so there is no checkout in the history that the
  // edit could report to.
  await app.openAs(member, '/pagesMall/view/address/list')
  const arrive = await app.holdRequests('updateMemberAddress')
  await changeAddress(app, '人民路', '团结路 9 号')
  await app.page.goBack()
  // A full page load would break off the held save and empty the app's memory. The change of hash
  // keeps both, so the new checkout can still learn of the edit.
  await app.page.evaluate(hash => (location.hash = hash), CAMPING_CHAIR)
  await expect(app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' })).toBeVisible()
  arrive()
  await expect(app.screen.getByRole('button', { name: /团结路 9 号/ })).toBeVisible()
})

test('if the address chosen last has been deleted, the default address is chosen for the order', async ({ app }) => {
  // Puts an id in place before the app's own scripts run, as if an earlier order had left it
  // behind. No address in the list is meant to have it.
  await app.page.addInitScript(() => localStorage.setItem('addressId', '1'))
  // Turns the order of the list around, so that an app which falls back to the first entry instead
  // of the default one is less likely to pass by luck.
  await app.page.route('**/memberAddress/tuqi/list*', async route => {
    const response = await route.fetch()
    const { data, ...answer } = await response.json()
    await route.fulfill({ response, json: { ...answer, data: data.reverse() } })
  })
  await app.openAs(member, CAMPING_CHAIR)
  await expect(app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' })).toBeVisible()
})

const LIST = 'memberAddress/tuqi/list'

test('the address that a member taps is chosen for the order, not the address that they have just added', async ({
  app,
}) => {
  await openAddresses(app)
  // Holds the list that is loaded after the save, so the new address can't be taken for the order
  // right away and the member has time to open another form.
  const answer = await app.hold(LIST)
  await writeAddress(app, '解放路 8 号')
  await expect.poll(app.route).toBe('pagesMall/view/address/list')
  await app.screen.getByRole('button', { name: '编辑' }).first().click()
  await expect.poll(app.route).toBe('pagesLz/address/add')
  answer()
  await app.page.goBack()
  await expect(app.screen.getByRole('button', { name: /解放路/ })).toBeVisible()
  await app.screen.getByRole('button', { name: /准噶尔路/ }).click()
  await expect(app.screen.getByRole('button', { name: /准噶尔路/ })).toBeVisible()
  // The same check as before, repeated once outstanding answers are in: a late one must not put
  // the added address back in place of the tapped one.
  await app.answers()
  await expect(app.screen.getByRole('button', { name: /准噶尔路/ })).toBeVisible()
})

// The message depends on what the member has missed. After a failed price they are asked to
// confirm the address, after a slow one the price. In both cases the first tap sends no order.
for (const [what, rule, text] of [
  ['the price fails to load', { drop: true }, '收货地址已更新，请确认后提交'],
  ['the price loads slowly', { delay: 2000 }, '价格已更新，请确认后提交'],
] as const)
  test(`an order isn’t sent before the member has seen its price for the new address: ${what}`, async ({ app }) => {
    // Must come before the list opens, since the tests tap this address there.
    await app.sandbox.do('addFarAddress')
    await openAddresses(app, '天幕杆（一对）')
    // Set once the checkout has its first price, so only the price for the new address is
    // affected.
    await app.sandbox.rule({ path: 'orderOperate/newConfirm', ...rule })
    await app.screen.getByRole('button', { name: /建国路/ }).click()
    if ('drop' in rule) {
      await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
      // A rule with nothing but a path lifts the earlier one. The tap on order below can then load
      // the price that failed.
      await app.sandbox.rule({ path: 'orderOperate/newConfirm' })
    }
    await app.screen.getByRole('button', { name: '提交订单' }).click()
    await expect(app.page.getByText(text)).toBeVisible()
    await expect(app.screen.getByRole('button', { name: /建国路/ })).toBeVisible()
    expect(await app.sandbox.requests('orderOperate/submit')).toEqual([])
  })

test('the checkout shows the price for a new address even if the first answer gets lost', async ({ app }) => {
  await app.sandbox.do('addFarAddress')
  await openAddresses(app, '天幕杆（一对）')
  // Only one answer is lost, so the checkout has to ask again by itself; the test makes no further
  // tap until the price has changed.
  await app.sandbox.rule({ path: 'orderOperate/newConfirm', drop: true, times: 1 })
  await app.screen.getByRole('button', { name: /建国路/ }).click()
  const price = app.screen.locator('p').filter({ hasText: '待付金额' })
  const before = await price.textContent()
  // Waits for a text that differs from the one read just before, so the test needs no fixed
  // amount.
  await expect(price).not.toHaveText(before!)
  // No message is needed, since the member has chosen the address themselves.
  await expect(app.page.getByText('收货地址已更新，请确认后提交')).toBeHidden()
  await app.screen.getByRole('button', { name: '提交订单' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/order/pay')
})

test('an address that a member adds while ordering also shows on the product’s page', async ({ app }) => {
  // A locator is looked up anew at each use, so this one serves both product pages that the test
  // passes through.
  const place = app.screen.getByRole('button', { name: /送至/ })
  await app.openAs(member, '/pagesMall/view/product/detail?productId=100701')
  await expect(place).toContainText('人民路')
  await app.screen.locator('[data-section="推荐"] li button').nth(1).click()
  await app.screen.getByRole('button', { name: '立即购买' }).click()
  // The page and the popup have a button with the same caption; only the one in the visible popup
  // goes on to the order.
  await app.screen.locator('.van-popup:visible').getByText('立即购买').click()
  await expect(app.screen.getByRole('button', { name: /人民路/ })).toBeVisible()
  await app.screen.getByRole('button', { name: /人民路/ }).click()
  await writeAddress(app, '解放路 8 号')
  await expect(app.screen.getByRole('button', { name: /解放路/ })).toBeVisible()
  // The first step back leads to the recommended product, the second to the product opened at the
  // start. Both were loaded before the address existed, so both have to take it over.
  await app.page.goBack()
  await expect(place).toContainText('解放路')
  await app.page.goBack()
  await expect(place).toContainText('解放路')
})

test('the checkout shows a corrected address though the member has tapped its old text in the list', async ({
  app,
}) => {
  await openAddresses(app)
  // For 2.5 seconds the list keeps the text from before the edit. The member taps that old entry,
  // and the checkout must still show the corrected address.
  await app.sandbox.rule({ path: 'memberAddress/tuqi/list', delay: 2500 })
  await changeAddress(app, '人民路', '解放路 8 号')
  await app.screen.getByRole('button', { name: /人民路/ }).click()
  await expect(app.screen.getByRole('button', { name: /解放路/ })).toBeVisible()
})

// The two cases differ in what is slow. With `isAway`, the member returns and taps order while the
// new price is loading. Otherwise the tap comes first and the goods change while its check is
// pending.
for (const [when, path, isAway] of [
  ['ticked before the tap on order', 'orderOperate/newConfirm', true],
  ['ticked after the tap on order', 'orderOperate/check', false],
] as const)
  test(`goods ticked on another phone aren’t ordered until the new price shows: ${when}`, async ({ app }) => {
    await app.openAs(member, '/pagesMall/view/order/confirmOrder?ifcart=1')
    const submit = app.screen.getByRole('button', { name: '提交订单' })
    // The button is enabled once the first price is there. Without this wait, the rule below could
    // be used up by the first load, since it applies one time only.
    await expect(submit).toBeEnabled()
    await app.sandbox.rule({ path, delay: 2500, times: 1 })
    if (!isAway) await submit.click()
    await app.lookAway(() => app.sandbox.do('tickMallCart'))
    if (isAway) await submit.click()
    await expect(app.page.getByText('价格已更新，请确认后提交')).toBeVisible()
    expect(await app.sandbox.requests('orderOperate/submit')).toEqual([])
  })

for (const [what, choose] of [
  [
    'a coupon',
    async (app: App) => {
      await app.screen.getByRole('button', { name: '平台优惠券' }).click()
      await app.page.getByRole('button', { name: '点击使用' }).first().click()
    },
  ],
  [
    'the same address again',
    async (app: App) => {
      await app.screen.getByRole('button', { name: /人民路/ }).click()
      await app.screen.getByRole('button', { name: /人民路/ }).click()
    },
  ],
] as const)
  for (const by of [0, 20])
    test(`a member who has just chosen ${what} ${by ? 'must confirm the order if the goods cost more now' : 'can order with one tap'}`, async ({
      app,
    }) => {
      const submit = app.screen.getByRole('button', { name: '提交订单' })
      await app.openAs(member, checkoutOf('折叠露营椅', 2))
      await expect(submit).toBeEnabled()
      // The price changes behind the back of the open checkout, which learns of it only when the
      // choice makes it load the price again.
      await app.sandbox.do('changeMallPrice', { name: '折叠露营椅', by })
      // The delay makes the tap on order fall into the time when the new price is still loading.
      await app.sandbox.rule({ path: 'orderOperate/newConfirm', delay: 1500 })
      await choose(app)
      await submit.click()
      // The price is the same as before, so the one tap is enough and the rest, which expects a
      // refusal, is skipped.
      if (!by) return expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/pay')
      await expect(app.page.getByText('价格已更新，请确认后提交')).toBeVisible()
      expect(await app.sandbox.requests('orderOperate/submit')).toEqual([])
    })

test('a member who sees the price for an address can order though the price can’t be loaded again', async ({ app }) => {
  await openAddresses(app)
  await app.screen.getByRole('button', { name: /人民路/ }).click()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  // The price must have arrived before the rule drops every later one. That is the difference from
  // the tests above, where the price for the new address was never seen and the order had to stop.
  await app.answers()
  await app.sandbox.rule({ path: 'orderOperate/newConfirm', drop: true })
  await app.screen.getByRole('button', { name: '提交订单' }).click()
  await expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/pay')
})

test('if the mall doesn’t deliver to an address, the member can choose another address', async ({ app }) => {
  await app.sandbox.do('addFarAddress')
  await openAddresses(app, '天幕杆（一对）')
  const path = 'orderOperate/newConfirm'
  await app.sandbox.rule({ path, fail: { msg: '该地区暂不配送', code: 255 } })
  await app.screen.getByRole('button', { name: /建国路/ }).click()
  await expect(app.page.getByText('该地区暂不配送')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /人民路/ })).toBeVisible()
  // The refused address is still the chosen one when a checkout opens anew, so the message now
  // stands in the page itself. Its row must stay usable, or the member could never get away from
  // this address.
  await app.openAs(member, CAMPING_CHAIR)
  await expect(app.screen.getByText('该地区暂不配送')).toBeVisible()
  await app.screen.getByRole('button', { name: /建国路/ }).click()
  // Lifted only after the list has opened from the refused checkout, so that the price for the
  // next choice can load.
  await app.sandbox.rule({ path })
  await app.screen.getByRole('button', { name: /人民路/ }).click()
  await expect(app.screen.getByRole('button', { name: '提交订单' })).toBeEnabled()
  await expect(app.screen.getByRole('button', { name: /人民路/ })).toBeVisible()
})

test('a member who pays the rest after a deposit can change the address though its price fails at first', async ({
  app,
}) => {
  await app.sandbox.do('addFarAddress')
  // `openAs` takes a route without the leading `/#`, which the sandbox's result includes.
  await app.openAs(member, (await app.sandbox.do<string>('openBalance')).replace('/#', ''))
  await app.screen.getByRole('button', { name: /人民路/ }).click()
  await app.sandbox.rule({ path: 'balanceConfirm', drop: true })
  await app.screen.getByRole('button', { name: /建国路/ }).click()
  await expect(app.page.getByText('网络异常，请检查网络后重试')).toBeVisible()
  await app.sandbox.rule({ path: 'balanceConfirm' })
  // This tap loads the price that failed before. As in the checkout for a whole order, it asks the
  // member to confirm instead of going on to payment.
  await app.screen.getByRole('button', { name: '去付尾款' }).click()
  await expect(app.page.getByText('收货地址已更新，请确认后提交')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /建国路/ })).toBeVisible()
})

test('a new address is chosen for the order within seconds though the list of addresses hangs', async ({ app }) => {
  await openAddresses(app)
  // The list hangs for 40 seconds, far longer than the 15 that the route is given below. The test
  // passes only if the app stops waiting for it.
  await app.sandbox.rule({ path: LIST, delay: 40_000, times: 1 })
  await writeAddress(app, '解放路 8 号')
  await expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/confirmOrder')
  await expect(app.screen.getByRole('button', { name: /解放路 8 号/ })).toBeVisible()
})

// The reload hits either the list or the checkout. In both cases the list fails after the save, so
// the new address must be remembered beyond the reload and be chosen once the list loads again.
for (const place of ['list', 'checkout'])
  test(`if addresses fail to load, a new address is chosen for the order after a reload of the ${place}`, async ({
    app,
  }) => {
    await openAddresses(app)
    await app.sandbox.rule({ path: LIST, drop: true })
    await writeAddress(app, '解放路 8 号')
    // Without a list the app doesn't return to the checkout by itself, so the member is still here
    // and goes back by hand, before or after the reload.
    await expect.poll(app.route).toBe('pagesMall/view/address/list')
    if (place === 'checkout') await app.page.goBack()
    await app.page.reload()
    await app.sandbox.rule({ path: LIST })
    if (place === 'list') await app.page.goBack()
    await app.sitOut(app.screen.getByRole('button', { name: /解放路 8 号/ }))
  })

test('an address that is saved after its checkout was closed is chosen for the next order', async ({ app }) => {
  const row = app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' })
  await app.openAs(member, '/pages/mine/index')
  // Opens a checkout by its hash, so a save that is still held survives while the member leaves
  // one checkout and starts the next.
  const open = () => app.page.evaluate(hash => (location.hash = hash), CAMPING_CHAIR)
  await open()
  await row.click()
  const arrive = await app.holdRequests('addMemberAddress')
  await writeAddress(app, '解放路 8 号')
  // Three steps undo the form, the list and the checkout, which leaves no checkout open when the
  // save arrives.
  for (let page = 0; page < 3; page++) await app.page.goBack()
  await expect.poll(app.route).toBe('pages/mine/index')
  await open()
  await expect(row).toBeVisible()
  await app.screen.getByRole('button', { name: '提交订单' }).click()
  // An order that doesn't wait for the address would go out now.
  await app.page.waitForTimeout(500)
  arrive()
  await expect(app.page.getByText('收货地址已更新，请确认后提交')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /解放路 8 号/ })).toBeVisible()
  expect(await app.sandbox.requests('orderOperate/submit')).toEqual([])
})

test('the address that a member has added last is chosen for the order', async ({ app }) => {
  await app.openAs(member, CAMPING_CHAIR)
  await app.screen.getByRole('button', { name: '人民路 12 号 3 单元 601' }).click()
  await expect.poll(app.route).toBe('pagesMall/view/address/list')
  // The list's first answer has to be in before the hold below is set; otherwise the hold might
  // catch it and the list would stay empty.
  await app.answers()
  const answer = await app.hold('memberAddress/tuqi/list')
  await writeAddress(app, '解放路 8 号')
  await expect.poll(app.route).toBe('pagesMall/view/address/list')
  await writeAddress(app, '团结路 9 号')
  await expect.poll(app.route).toBe('pagesMall/view/address/list')
  // Both addresses are saved by now, and the lists loaded after them come in together. The later
  // address must win, whichever answer is handled first.
  answer()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  await expect(app.screen.getByRole('button', { name: /团结路 9 号/ })).toBeVisible()
})

test('a late answer doesn’t overwrite an address that the member is editing', async ({ app }) => {
  const { screen } = app
  // The `1` limits the hold to the first request. The reload button sends a second one, which is
  // answered and fills the form.
  const answer = await app.hold('/getAddressById', 1)
  await app.openAs(member, '/pagesLz/address/add?id=501')
  const again = screen.getByRole('button', { name: '重新加载' })
  await app.sitOut(again)
  await again.click()
  const place = screen.getByLabel('详细地址')
  await expect(place).toHaveValue('人民路 12 号 3 单元 601')
  await expect(screen.getByLabel('姓名')).toHaveValue('林晓路')
  await expect(screen.getByLabel('手机')).toHaveValue('13800000001')
  await expect(screen.getByRole('button', { name: /新疆维吾尔自治区-乌鲁木齐市-天山区/ })).toBeVisible()
  await expect(screen.getByRole('switch')).toBeChecked()
  await place.fill('团结路 9 号')
  // The first answer arrives only now, with the old text, after the member has changed the field.
  // It must be ignored.
  answer()
  await app.answers()
  await expect(place).toHaveValue('团结路 9 号')
  // The edit hasn't been saved, yet it must still be there after a reload, and the address loaded
  // again must not replace it.
  await app.page.reload()
  await app.answers()
  await expect(place).toHaveValue('团结路 9 号')
})

test('an address is saved as it was when the member tapped save, though they type on', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/add')
  const name = app.screen.getByPlaceholder('请输入收货人的姓名')
  await name.fill('林建国')
  await app.screen.getByPlaceholder('请输入收货手机号码').fill('13800000002')
  await app.screen.getByText('请选择所在区域').click()
  await app.page.getByText('确认', { exact: true }).click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('解放路 8 号')
  // The switch is on at first, so this tap is what makes `isDefault` false in the request.
  await app.screen.getByRole('switch', { name: '设为默认地址' }).click()
  // Keeps the save under way while the member goes on typing. The form must therefore use the
  // values from the moment of the tap, not those it finds when the answer comes.
  const answer = await app.hold('getMemberAddressList')
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
  await name.focus()
  await app.page.keyboard.type('林')
  answer()
  // The request goes out only after the release, so it is polled for. An array of one object also
  // demands a single request, and its name must lack the character typed after the tap.
  await expect
    .poll(async () => (await app.sandbox.requests('addMemberAddress')).map(({ data }) => data))
    .toMatchObject([{ contactName: '林建国', isDefault: false }])
})

/**
 * Starts from the checkout and fills in the form for a company's title without saving it, so a
 * test can set up a refusal before it taps 确定.
 */
async function writeTitle(app: App) {
  await app.screen.getByRole('button', { name: '发票' }).click()
  await app.screen.getByRole('button', { name: '需要', exact: true }).click()
  await app.screen.getByRole('switch', { name: '新增发票内容' }).click()
  await app.screen.getByRole('tab', { name: '企业' }).click()
  await app.screen.getByLabel('单位名称').fill('天山好物商贸有限公司')
  await app.screen.getByLabel('税号').fill('91650104MA77K8L92M')
  await app.screen.getByLabel('收票邮箱').fill('fleet@example.com')
}

test('an invoice title that the mall refuses is still in its form when the member comes back', async ({ app }) => {
  await app.openAs(member, CAMPING_CHAIR)
  await writeTitle(app)
  // The refusal takes 1.5 seconds, so it reaches the member after they have gone back to the
  // checkout. The form is closed by then, and its text must have been kept elsewhere.
  await app.sandbox.rule({ path: 'memberInvoice/add', fail: { msg: '税号有误' }, delay: 1500, times: 1 })
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.page.goBack()
  await expect(app.page.getByText('税号有误')).toBeVisible()
  await app.screen.getByRole('button', { name: '发票' }).click()
  await expect(app.screen.getByLabel('单位名称')).toHaveValue('天山好物商贸有限公司')

  // A member who chooses another title doesn't need the refused one any more.
  await app.screen.getByRole('radio', { name: /天山车队服务部/ }).click()
  await app.screen.getByRole('button', { name: '确定' }).click()
  await app.page.goBack()
  // A new checkout starts without an invoice. Had the refused title been kept, its form would open
  // again instead of 不需要 being pressed.
  await app.open(CAMPING_CHAIR)
  await app.screen.getByRole('button', { name: '发票' }).click()
  await expect(app.screen.getByRole('button', { name: '不需要' })).toHaveAttribute('aria-pressed', 'true')
})

test('a deleted invoice title is taken out of the order even before the mall has answered', async ({ app }) => {
  await app.openAs(member, CAMPING_CHAIR)
  const invoice = app.screen.getByRole('button', { name: '发票' })
  await invoice.click()
  await app.screen.getByRole('button', { name: '需要', exact: true }).click()
  await app.screen.getByRole('button', { name: '确定' }).click()
  // Makes sure that the order really has a title before it is deleted; otherwise the last check
  // would pass without any effect of the deletion.
  await expect(invoice).not.toContainText('不需要发票')
  await invoice.click()
  await app.answers()
  const answer = await app.hold('memberInvoice/delete')
  const title = app.screen.locator('.van-swipe-cell', { hasText: '林晓路' })
  // The delete button lies in a swipe cell and is out of view until the cell is swiped. A
  // dispatched event skips Playwright's check that the button can be reached.
  await title.getByRole('button', { name: '删除' }).dispatchEvent('click')
  await app.page.goBack()
  await expect(invoice).toContainText('不需要发票')
  // Let go only after the check, which proves that the checkout didn't wait for the mall's answer.
  answer()
})

test('the checkout shows the invoice title that a member has chosen, until the title is deleted', async ({ app }) => {
  await app.openAs(member, CAMPING_CHAIR)
  const invoice = app.screen.getByRole('button', { name: '发票' })
  const titles = app.screen.getByRole('radio')
  await expect(invoice).toContainText('不需要发票')
  await invoice.click()
  await app.screen.getByRole('button', { name: '需要', exact: true }).click()
  await expect(titles.filter({ hasText: '林晓路' })).toBeChecked()
  // Unlike `toContainText`, `toHaveText` with an array demands the exact number of titles as well
  // as their order. Taking the second delete button further down relies on this order.
  await expect(titles).toHaveText([/企业.*普通发票/s, /天山车队服务部.*企业.*增值税专用发票/s, /林晓路.*个人/s])
  await expect(app.screen.getByText('发票内容将显示商品详情名称与价格信息')).toBeVisible()
  await titles.filter({ hasText: '天山车队服务部' }).click()
  await app.screen.getByRole('button', { name: '商品类别' }).click()
  await expect(app.screen.getByText('本单商品所属类别及价格信息')).toBeVisible()
  await app.screen.getByRole('button', { name: '确定' }).click()
  await expect(invoice).toContainText('天山车队服务部 商品类别')

  await invoice.click()
  await expect(titles.filter({ hasText: '天山车队服务部' })).toBeChecked()
  await expect(app.screen.getByRole('button', { name: '商品类别' })).toHaveAttribute('aria-pressed', 'true')
  await app.screen.getByRole('button', { name: '删除' }).nth(1).dispatchEvent('click')
  // The page moves its selection to another title, but the member hasn't confirmed that one. The
  // order therefore ends up with no invoice rather than with a title nobody chose.
  await expect(titles.filter({ hasText: '林晓路' })).toBeChecked()
  await app.page.goBack()
  await expect(invoice).toContainText('不需要发票')
})

test('an address and an invoice title that are chosen after a reload are taken for the order', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, CAMPING_CHAIR)
  await sandbox.do('addFarAddress')
  const row = (name: string | RegExp) => app.screen.getByRole('button', { name })
  await row('人民路 12 号 3 单元 601').click()
  await expect(row(/准噶尔路/)).toBeVisible()
  // After the reload the list must still know that it was opened for an order, so that a tap
  // chooses the address and returns to the checkout.
  await app.page.reload()
  await row(/准噶尔路/).click()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  await expect(row(/准噶尔路/)).toBeVisible()

  await row('发票').click()
  // As with the address, the reload must not come before the invoice page is open.
  await expect.poll(app.route).toBe('pagesMall/view/invoice/myInvoice')
  await app.page.reload()
  await app.screen.getByRole('button', { name: '需要', exact: true }).click()
  await app.screen.getByRole('radio', { name: '天山车队服务部' }).click()
  await row('确定').click()
  await expect(row('发票')).toContainText('天山车队服务部')
  // The address was chosen before the invoice page was reloaded, so it has to outlast that reload
  // too.
  await expect(row(/准噶尔路/)).toBeVisible()

  await row('发票').click()
  await expect.poll(app.route).toBe('pagesMall/view/invoice/myInvoice')
  await app.page.reload()
  // The second entry is the title that was chosen above, so its deletion must also reach the order
  // across the reload.
  await app.screen.getByRole('button', { name: '删除' }).nth(1).dispatchEvent('click')
  await expect(app.page.getByText('删除成功！')).toBeVisible()
  await app.page.goBack()
  await expect(row('发票')).toContainText('不需要发票')
})

test('a member can change the address of a placed order if the mall delivers there', async ({ app, sandbox }) => {
  await app.openAs(member, CAMPING_CHAIR)
  await app.screen.getByRole('button', { name: '提交订单' }).click()
  await expect.poll(app.route, { timeout: 15_000 }).toBe('pagesMall/view/order/pay')
  const address = await sandbox.do<string>('changeAddress')
  await app.page.evaluate(hash => (location.hash = hash), address.replace('/#', ''))
  // Each attempt takes a tap on the address and a confirmation in the dialog. A refused attempt
  // leaves the dialog open, so it has to be cancelled before the next address can be tapped.
  const change = async (place: RegExp) => {
    await app.screen.getByRole('button', { name: place }).click()
    await app.page.locator('.van-dialog').getByText('确定').click()
  }
  await change(/准噶尔路/)
  await expect(app.page.getByText('该地址暂不支持配送')).toBeVisible()
  await app.page.locator('.van-dialog').getByText('取消').click()
  await change(/人民路/)
  await expect(app.page.getByText('修改成功')).toBeVisible()
  await expect.poll(app.route).not.toBe('pagesMall/view/address/list')
})
