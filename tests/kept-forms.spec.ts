import { colleague, expect, member, photo, test, type App } from './app'

const account = 'pagesExtras/login/account'
const complaint = '/pagesMember/customer/feedback'
const text = '母婴室的门锁坏了'

const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()

async function addPhoto(app: App) {
  const chooser = app.page.waitForEvent('filechooser')
  await press(app, '添加图片')
  await (await chooser).setFiles(photo())
  await expect(app.screen.getByRole('button', { name: '查看图片' })).toBeVisible()
}

async function logIn(app: App, phone: string) {
  await app.screen.getByPlaceholder('请输入手机号').fill(phone)
  await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await press(app, '登录')
  await expect.poll(app.route).not.toBe(account)
  await app.mayGoOn()
}

for (const [what, route, field, send, path, sent] of [
  ['a complaint', complaint, '请描述您的问题', '提交意见', 'addComplaintRecord', 'imageJson'],
  ['a registered loss', '/pagesLz/lostandfound/additems', '物品描述', '提交', 'addLostFound', 'pictureUrl'],
] as const)
  test(`${what} that the phone has dropped says that its photos are missing`, async ({ app }) => {
    const { page, screen } = app
    await app.openAs(member, route)
    await screen.getByLabel(field).fill(text)
    if (route === complaint) await screen.getByLabel('联系方式').fill(member)
    else {
      await press(app, '服务区 选择服务区')
      await screen.locator('.van-popup article').first().click()
      await screen.getByRole('button', { name: '物品分类' }).click()
      await press(app, '保温杯')
      await press(app, '确定')
    }
    await addPhoto(app)
    const missing = screen.getByText('有1张图片未能保留，请重新添加')
    await expect(missing).toBeHidden()
    for (let drop = 0; drop < 2; drop++) {
      await page.reload()
      await expect(screen.getByLabel(field)).toHaveValue(text)
      await expect(missing).toBeVisible()
    }
    await addPhoto(app)
    await expect(missing).toBeHidden()
    await press(app, send)
    await expect.poll(async () => (await app.sandbox.requests(path))[0]?.data[sent]).toEqual(expect.anything())
  })

for (const [who, phone, found] of [
  ['the same member', member, text],
  ['nobody else', colleague, ''],
] as const)
  test(`${who} finds a complaint again that the end of the session has kept back`, async ({ app }) => {
    const { page, screen, sandbox } = app
    await app.openAs(member, '/pages/mine/index')
    await app.answers()
    const open = () => page.evaluate(url => (location.hash = url), complaint)
    await open()
    await screen.getByLabel('请描述您的问题').fill(text)
    await screen.getByLabel('联系方式').fill(member)
    await addPhoto(app)
    // From the end of the session on, the form must not even pass through the storage.
    await page.evaluate(written => {
      const { setItem, removeItem } = Storage.prototype
      let hasEnded = false
      Object.assign(globalThis, { leaks: [] })
      Storage.prototype.removeItem = function (key) {
        hasEnded ||= key === 'feedbackForm'
        removeItem.call(this, key)
      }
      Storage.prototype.setItem = function (key, value) {
        if (hasEnded && value.includes(written)) (globalThis as unknown as { leaks: string[] }).leaks.push(key)
        setItem.call(this, key, value)
      }
    }, text)
    const answer = await app.hold('findComplaintRecordPage', 1)
    await press(app, '提交意见')
    await expect.poll(() => sandbox.requests('findComplaintRecordPage')).toHaveLength(1)
    await sandbox.do('expireSession')
    answer()
    await expect(page.getByText('发送失败，请稍后再试')).toBeVisible()
    await expect.poll(app.route).toBe(account)
    expect(
      await page.evaluate(() => [(globalThis as unknown as { leaks: string[] }).leaks, 'feedbackForm' in localStorage]),
    ).toEqual([[], false])
    await logIn(app, phone)
    await open()
    await expect(screen.getByLabel('请描述您的问题')).toHaveValue(found)
    await expect(screen.getByText('图片未能保留')).toHaveCount(found ? 1 : 0)
    if (!found) {
      // Nor does it wait any longer for whom it belongs to.
      await page.evaluate(url => (location.hash = url), '/pagesMember/info/index')
      await press(app, '退出登录')
      await expect.poll(app.route).toBe(account)
      await logIn(app, member)
      await open()
      await expect(screen.getByLabel('请描述您的问题')).toHaveValue('')
      return
    }
    await press(app, '提交意见')
    await expect(screen.getByText('意见提交成功')).toBeVisible()
    expect(await sandbox.requests('addComplaintRecord')).toHaveLength(2)
  })
