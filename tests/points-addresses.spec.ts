/*
 * Checks how addresses are chosen, added, changed and removed in the points shop, and which one an
 * order ends up with. The first two tests change the address of an order that is still being
 * prepared: they submit it, let the sandbox agree and then read the address on the order's page.
 * The last one follows a single address from pasted text through saving and editing to the address
 * list outside the shop. Failed, lost and delayed requests are mixed in, because a choice or an
 * entry must survive them.
 */
import { expect, member, test, type App } from './app'

/**
 * Matches part of a name and takes no first match, so a name that fits two buttons fails the test.
 */
const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name }).click()
const address = (app: App, text: string) => app.screen.getByRole('article').filter({ hasText: text })
async function said(app: App, text: string) {
  await expect(app.page.getByText(text)).toBeVisible()
}

test('an order goes to the address that the member has chosen, though they add a new one afterwards', async ({
  app,
}) => {
  await app.openAs(member, '/pagesShop/order/list')
  // Looked up again after each return to the list, so the order has to remain the first one with
  // this text.
  const order = app.screen.getByRole('article').filter({ hasText: '商品准备中' }).first()
  await order.getByRole('button', { name: '修改地址' }).click()
  await expect(app.screen).toHaveText(/原地址：林晓路.*人民路 12 号.*选择新的收货地址.*默认 ?新疆.*人民路/s)
  const parents = address(app, '阿拉山口市').getByRole('button')
  await parents.click()
  const path = 'appDistributionAddressUpdateRecord/add'
  // The first submission fails. The address is not chosen again afterwards, so the choice has to
  // survive both the error and the visit to the form.
  await app.sandbox.rule({ path, fail: { msg: '系统繁忙' }, times: 1 })
  await press(app, '提交修改')
  await said(app, '系统繁忙')

  await press(app, '添加新地址')
  // The address picker is a frame inside the page, so its buttons can't be reached through
  // `app.screen`.
  await press(app, '从微信获取')
  await app.page
    .frameLocator('iframe')
    .getByRole('button', { name: /博乐市/ })
    .click()
  await press(app, '保存')
  // The new address is now the first in the list.
  await expect(app.screen.getByRole('article').first()).toContainText('博乐市北京南路 66 号')
  // The shop gets the new address, but its answer gets lost.
  await app.sandbox.rule({ path, lose: true, times: 1 })
  await press(app, '提交修改')
  // The usual confirmation has to appear although the answer was lost, since the shop does have
  // the change.
  await app.page.getByRole('button', { name: '我知道了' }).click()
  await expect(order).toContainText('地址修改申请正在审核中')
  await order.getByRole('button', { name: '修改地址' }).click()
  await said(app, '地址修改申请审核中')

  await app.sandbox.do('agreeToAddress')
  await order.getByRole('heading').click()
  // The address chosen at the start, and not the one in 博乐市 that was added later and heads the
  // list.
  await expect(app.screen.getByText('阿拉山口市准噶尔路 8 号')).toBeVisible()
})

test('a member who adds an address while changing that of an order finds the new one chosen', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list')
  const order = app.screen.getByRole('article').filter({ hasText: '商品准备中' }).first()
  await order.getByRole('button', { name: '修改地址' }).click()
  // `nth` counts from 0, so this waits for the second address and thereby for a loaded list.
  await expect(app.screen.getByRole('article').nth(1)).toBeVisible()
  await press(app, '添加新地址')
  await app.screen
    .getByRole('textbox', { name: '识别地址' })
    .fill('李雷 13800000014 新疆维吾尔自治区博尔塔拉蒙古自治州精河县友谊路 5 号')
  await press(app, '快速识别')
  await expect(app.screen.getByPlaceholder('请填写收货人姓名')).toHaveValue('李雷')
  // Holds back the new address while the member already returns and submits. That press must not
  // send the old address: once the new one arrives, the app selects it and asks for another look.
  const arrive = await app.holdRequests('appAddress/add')
  await press(app, '保存')
  await app.page.goBack()
  await press(app, '提交修改')
  arrive()
  await expect(app.page.getByText('收货地址已更新，请确认后提交')).toBeVisible()
  // Here the member had not picked an address, so the new one is selected. In the test above,
  // their own pick stays.
  await expect(address(app, '友谊路 5 号').getByRole('button')).toHaveAttribute('aria-pressed', 'true')
  await press(app, '提交修改')
  await app.page.getByRole('button', { name: '我知道了' }).click()
  await app.sandbox.do('agreeToAddress')
  await order.getByRole('heading').click()
  await expect(app.screen.getByText('友谊路 5 号')).toBeVisible()
})

test('the form for an address takes name, phone number and place from a pasted text', async ({ app }) => {
  await app.openAs(member, '/pagesShop/address/index')
  await press(app, '新建收货地址')
  const place = '新疆维吾尔自治区博尔塔拉蒙古自治州精河县友谊路 5 号'
  const phone = app.screen.getByPlaceholder('请填写收货人电话')
  // The phone of one recipient doesn't stay for the next.
  for (const [name, mobile, read] of [
    ['李雷', '138-0000-0014', '13800000014'],
    ['王芳', '', ''],
  ] as const) {
    // The first text has hyphens in the number, which are removed: 138-0000-0014 becomes
    // 13800000014. The second has no number, so the field must be emptied.
    await app.screen.getByRole('textbox', { name: '识别地址' }).fill(`${name} ${mobile} ${place}`)
    await press(app, '快速识别')
    await expect(app.screen.getByPlaceholder('请填写收货人姓名')).toHaveValue(name)
    await expect(phone).toHaveValue(read)
  }
  await press(app, '清除')
  await expect(app.screen.getByRole('textbox', { name: '识别地址' })).toHaveValue('')
  // Clearing the pasted text leaves the name in the form, so the complaint is about the missing
  // phone number.
  await press(app, '保存')
  await expect(app.page.getByText('请填写收货人电话')).toBeVisible()
  await phone.fill('13800000013')
  await app.sandbox.rule({ path: 'appAddress/add', lose: true, times: 1 })
  await press(app, '保存')
  await said(app, '新增成功')

  // The click fails if two addresses match, so it also proves that the lost answer did not lead to
  // a second copy.
  await address(app, '王芳').getByRole('button', { name: '编辑' }).click()
  await expect(phone).toHaveValue('13800000013')
  await expect(app.screen).toHaveText(/所在地区新疆维吾尔自治区 博尔塔拉蒙古自治州 精河县/)
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('友谊路 7 号')
  await app.screen.getByRole('switch', { name: '默认地址' }).click()
  await press(app, '保存')
  await said(app, '保存成功')
  await expect(address(app, '王芳')).toHaveText(/^王芳13800000013默认 ?新疆.*精河县友谊路 7 号/)

  await address(app, '阿拉山口市').getByRole('radio').click()
  await expect(app.page.getByText('设置成功')).toBeVisible()
  // Choosing a new default has to take the mark from 王芳, who got it through the switch before.
  await expect(app.screen.getByRole('radio', { checked: true })).toHaveCount(1)
  await expect(address(app, '阿拉山口市').getByRole('radio')).toBeChecked()
  await address(app, '阿拉山口市').getByRole('button', { name: '删除' }).click()
  await app.page.getByRole('button', { name: '确认' }).click()
  await expect(app.page.getByText('删除成功')).toBeVisible()
  await expect(address(app, '阿拉山口市')).toHaveCount(0)

  // The page outside the points shop must show the same address, including the street as edited.
  await app.open('/pagesLz/address/index')
  await expect(address(app, '王芳')).toContainText('新疆维吾尔自治区博尔塔拉蒙古自治州精河县')
  await address(app, '王芳').getByRole('button', { name: '编辑' }).click()
  await expect(app.screen.getByPlaceholder('详细地址，精确到门牌号')).toHaveValue('友谊路 7 号')
})
