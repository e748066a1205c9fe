/*
 * Plays through what passes between members and staff: the chat with customer service, feedback
 * and lost items. In the chat test a second browser context acts as the desk, and both sides meet
 * in the sandbox, which also changes data on request as staff would. Rules, held requests and file
 * choosers are set up before the tap that needs them. Several tests leave or reload a page
 * halfway, since unsent text and messages under way have to survive that. Checks on the recorded
 * requests show what really reached the back end.
 */
import type { Page } from '@playwright/test'
import { colleague, expect, member, photo, test, todayAt, type App } from './app'

const chat = '/pagesLz/customerservice/message'
const messages = (app: App) => app.screen.getByRole('log').locator('article')
const input = (app: App) => app.screen.getByPlaceholder('请简短描述您的问题')

const picture = (name: string) => ({
  name,
  mimeType: 'image/svg+xml',
  buffer: Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><path fill="red" d="M0 0h40v30H0Z"/></svg>',
  ),
})

async function choosePictures(app: App, button: string, ...names: string[]) {
  // The wait begins before the tap and is awaited after it. Awaiting it here would block the tap,
  // and starting it later could miss the event.
  const chooser = app.page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: button }).click()
  await (await chooser).setFiles(names.map(picture))
}

/** Opens the desk of customer service as on another device, which reaches the sandbox under another name. */
async function openDesk(app: App, writer: string): Promise<Page> {
  // A context of its own shares no cookies or storage with the member's page. Closing it is left
  // to the caller, as the chat test does at its end.
  const desk = await (await app.page.context().browser()!.newContext()).newPage()
  await desk.goto(`${app.sandbox.url.replace('localhost', '127.0.0.1')}/sandbox/desk`)
  await desk.getByRole('button', { name: writer }).click()
  return desk
}

async function answer(desk: Page, text: string) {
  await desk.getByLabel('Your answer').fill(text)
  await desk.getByRole('button', { name: 'Send' }).click()
}

test('a member and customer service write to each other', async ({ app }) => {
  // Triples the time limit, because the test waits more than once for the chat to ask for news by
  // itself.
  test.slow()
  await app.openAs(colleague, chat)
  await expect(app.screen.getByText('服务时间：08:00-22:00')).toBeVisible()
  const desk = await openDesk(app, '天山来客')

  await input(app).fill('请问几点关门？')
  await input(app).press('Enter')
  await expect(messages(app)).toContainText(['请问几点关门？'])
  // The first reply gets lost on its way to the member, though the back end takes it for delivered.
  await app.sandbox.rule({ path: 'getNewConsultDetailsList', status: 500, times: 1 })
  await answer(desk, '餐厅 22 点')
  await answer(desk, '便利店通宵')
  // The app asks for new messages every few seconds.
  await app.sitOut(messages(app).nth(2))
  await app.screen.getByRole('button', { name: '更多' }).click()
  await choosePictures(app, '相册', 'sign.svg')

  // Two messages with 已读 are the question and the picture. The replies carry no such mark, and the
  // picture has no text of its own, which leaves 已读 as its whole text in the list below.
  await app.sitOut(messages(app).filter({ hasText: '已读' }).nth(1))
  await expect(messages(app)).toHaveText([/^请问几点关门？已读$/, /^餐厅 22 点$/, /^便利店通宵$/, /^已读$/])
  await expect(messages(app).nth(1).locator('img')).toHaveAttribute('src', /lineCustomerService/)
  await expect(desk.getByRole('paragraph')).toHaveCount(4)
  const sent = desk.getByRole('paragraph').locator('img')
  // The picture's address has to follow the host name by which the desk reached the sandbox, not
  // the localhost of the member. The width of 40 comes from the picture itself and proves that it
  // loaded; a broken image has 0.
  await expect(sent).toHaveAttribute('src', /^http:\/\/127\.0\.0\.1:\d+\/storage\/ocr\//)
  await expect(sent).toHaveJSProperty('naturalWidth', 40)
  await desk.context().close()
})

test('a member who pulls down the chat sees older messages above the others', async ({ app }) => {
  await app.openAs(member, chat)
  await expect(messages(app)).toHaveCount(20)
  const newest = messages(app).last()
  await expect(newest).toBeInViewport()

  const oldest = messages(app).first()
  // A locator is resolved anew at each use, so after the pull oldest would mean a newly loaded
  // message. Its text and place are therefore read now; with 20 older messages above it, the same
  // message has index 20.
  const text = (await oldest.textContent())!
  await app.screen.getByRole('log').getByRole('time').scrollIntoViewIfNeeded()
  const before = (await oldest.boundingBox())!.y
  await app.pullDown()
  await expect(messages(app)).toHaveCount(40)
  const same = messages(app).nth(20)
  await expect(same).toHaveText(text)
  await expect.poll(async () => Math.abs((await same.boundingBox())!.y - before)).toBeLessThan(2)

  // Changing the hash leaves the chat without a reload, so a timer that the page forgot to stop
  // would go on asking.
  await app.page.evaluate(() => (location.hash = '/pagesMember/customer/index'))
  await expect(app.screen.getByText('常见问题')).toBeVisible()
  const asked = async () => (await app.sandbox.requests('getIsNewConsult')).length
  const count = await asked()
  // Without this, a chat that never asked at all would pass too, as 0 equals 0. The absence of
  // requests leaves nothing to wait for on the screen, hence the fixed pause.
  expect(count).toBeGreaterThan(0)
  await app.page.waitForTimeout(6000)
  expect(await asked()).toBe(count)
})

test('all older messages load, even if the member has just written from another phone', async ({ app }) => {
  await app.openAs(member, chat)
  await expect(messages(app)).toHaveCount(20)
  const message = { type: 1, consultIdent: 'KF0001', pattern: 1, content: '在另一部手机上写的' }
  // Sent past the open page, it moves all older messages one place down, so the second part begins
  // with one that is already shown: 20 + 19 = 39. The third part brings the last 9, which makes
  // 48. Showing the repeated message twice would give 40 after the first pull.
  await app.sandbox.elsewhere('kvh5/do/userConsult/saveUserConsultDetails', message)
  // One message of the next part is in view already.
  for (const count of [39, 48]) {
    await app.screen.getByRole('log').getByRole('time').scrollIntoViewIfNeeded()
    await app.pullDown()
    await expect(messages(app)).toHaveCount(count)
  }
})

test('a message to customer service that couldn’t be sent stays in its field', async ({ app }) => {
  // Without times the failure lasts until the rule for the same path further down replaces it.
  await app.sandbox.rule({ path: 'saveUserConsult', fail: { msg: '客服繁忙' } })
  await app.openAs(colleague, chat)
  await expect(app.screen.getByText('客服繁忙')).toBeVisible()
  await expect(input(app)).toBeHidden()
  await app.sandbox.rule({ path: 'saveUserConsult' })
  await app.screen.getByRole('button', { name: '重新加载' }).click()

  await app.sandbox.rule({ path: 'saveUserConsultDetails', fail: { msg: '发送失败' }, times: 1 })
  await input(app).fill('在吗')
  await app.screen.getByRole('button', { name: '发送' }).click()
  await expect(app.page.getByText('发送失败')).toBeVisible()
  await expect(input(app)).toHaveValue('在吗')
  await app.sandbox.rule({ path: 'saveUserConsultDetails', delay: 500 })
  // The delay keeps the first tap's request open while the second tap arrives. Only one message
  // may result, which the final count proves: 在吗 once and 还在吗 once.
  await app.screen.getByRole('button', { name: '发送' }).dblclick()
  await expect(input(app)).toHaveValue('')
  await expect(messages(app).filter({ hasText: '未读' })).toContainText(['在吗'])
  await input(app).fill('还在吗')
  await app.page.reload()
  await expect(input(app)).toHaveValue('还在吗')
  await input(app).press('Enter')
  await expect(messages(app).filter({ hasText: '未读' })).toContainText(['在吗', '还在吗'])
  await expect(messages(app)).toHaveCount(2)
})

test('a message still arrives if the member leaves the chat while it is being sent', async ({ app }) => {
  const path = '/saveUserConsultDetails'
  // Moves within the running app. A real page load would cut off the request that is still under
  // way.
  const open = () => app.page.evaluate(url => (location.hash = url), chat)
  await app.openAs(colleague, '/pages/mine/index')
  await open()
  const arrive = await app.holdRequests(path)
  await input(app).fill('淋浴间在哪里？')
  await input(app).press('Enter')
  // The text has neither 已读 nor 未读 yet: the message is in view while its request is still held
  // back.
  await expect(messages(app)).toHaveText(['淋浴间在哪里？'])
  await app.page.goBack()
  arrive()
  await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
  await open()
  await expect(messages(app).filter({ hasText: '未读' })).toContainText(['淋浴间在哪里？'])

  // The failure arrives a second later, when the member is already on another page. The error has
  // to show there, and the text has to be back in its field on return.
  await app.sandbox.rule({ path, fail: { msg: '客服繁忙' }, delay: 1000 })
  await input(app).fill('几点开门？')
  await input(app).press('Enter')
  await app.page.goBack()
  await expect(app.page.getByText('客服繁忙')).toBeVisible()
  await open()
  await expect(input(app)).toHaveValue('几点开门？')
})

test('a member reads answers to common questions, and the reply to their feedback', async ({ app }) => {
  await app.noteLinks()
  await app.openAs(member, '/pagesLz/customerservice/index')
  await app.screen.getByRole('button', { name: '客服电话：400-000-9512' }).click()
  await expect(app.page).toHaveTitle('tel:4000009512')
  await app.screen.getByText('积分什么时候到账？').click()
  await expect(app.screen.getByText('支付成功后 24 小时内到账')).toBeVisible()
  await app.screen.getByRole('button', { name: '关闭' }).click()
  await app.screen.getByRole('button', { name: '换一换' }).click()
  await expect(app.screen.getByText('充电桩启动失败怎么办？')).toBeVisible()
  await expect(app.screen.getByText('如何使用会员码？')).toBeHidden()
  await app.screen.getByRole('button', { name: '换一换' }).click()
  await expect(app.screen.getByText('丢了东西怎么找？')).toBeVisible()

  await app.screen.getByRole('button', { name: '反馈建议' }).click()
  const submit = app.screen.getByRole('button', { name: '提交意见' })
  await submit.click()
  await expect(app.page.getByText('反馈内容不能为空')).toBeVisible()
  // The address ends in 80 letters without a space. In the list of feedback it has to wrap, which
  // the excess width of 0 at the end checks.
  await app.screen.getByLabel('请描述您的问题').fill(`母婴室的门锁坏了 https://pictures.test/${'door'.repeat(20)}`)
  await app.screen.getByLabel('联系方式').fill('12345')
  await submit.click()
  await expect(app.page.getByText('手机号码不正确')).toBeVisible()
  await app.screen.getByLabel('联系方式').fill('138 0000 0001')
  await app.screen.getByRole('button', { name: '服务区' }).click()
  await app.screen.locator('.van-popup article').first().click()
  await choosePictures(app, '添加图片', 'a.svg', 'b.svg', 'c.svg')
  await submit.click()
  await expect(app.screen.getByText('意见提交成功')).toBeVisible()
  await expect.poll(app.route).toBe('pages/mine/index')
  const [{ data }] = await app.sandbox.requests('addComplaintRecord')
  expect(data).toMatchObject({
    type: '现场环境',
    vcardid: 30101,
    phone: member,
    serviceAreaCode: expect.stringMatching(/^[GS]\d+-/),
  })

  await app.page.evaluate(() => (location.hash = '/pagesMember/customer/index'))
  await expect(app.screen.getByText('尊敬的林晓路会员')).toBeVisible()
  await app.screen.getByRole('button', { name: '反馈记录' }).click()
  const newest = app.screen.getByRole('article').first()
  await expect(newest).toContainText('母婴室的门锁坏了')
  // The reply now exists in the back end only; the open list shows it after the pull.
  await app.sandbox.do('answerFeedback')
  await app.pullDown()
  await expect(newest).toContainText('商家回复：感谢您的反馈')
  await expect(newest.getByRole('button', { name: '查看图片' })).toHaveCount(3)
  expect(await app.excessWidth()).toBe(0)
})

test('a traveller finds a lost item by kind and service area, and can call there', async ({ app }) => {
  await app.noteLinks()
  await app.open('/pagesLz/lostandfound/detail')
  const items = app.screen.getByRole('article')
  await items.nth(1).waitFor()
  // The group takes 20 and eight more digits or hyphens, a whole date. With \1 the item has to be
  // published on the day it was found, followed by a time.
  await expect(items.nth(1)).toHaveText(
    /编号\d+拾捡服务区.+服务区物品分类.+拾捡日期(20[\d-]{8})发布日期\1 [\d:]{8}物品描述在.+捡到.*认领物品/s,
  )
  // The first definition, the number of the item, is skipped. The texts are read without waiting,
  // which works because the check above has already seen the item in full.
  const [, area, kind] = await items.nth(1).getByRole('definition').allTextContents()
  await app.screen.getByRole('button', { name: '筛选' }).click()
  // The button sits in a popup that closes again. With includeHidden it can still be found then,
  // so its pressed state can be read at the end.
  const choice = app.screen.getByRole('button', { name: kind, exact: true, includeHidden: true })
  await choice.click()
  await expect(choice).toHaveAttribute('aria-pressed', 'true')
  await app.screen.getByRole('button', { name: '确定' }).click()
  // An empty list would also have no item of another kind, so one has to be visible before the
  // count.
  await expect(items.getByText('认领物品').first()).toBeVisible()
  await expect(items.filter({ hasNotText: kind })).toHaveCount(0)
  await app.screen.getByRole('button', { name: '筛选' }).click()
  await app.screen.getByRole('button', { name: '全部' }).click()
  await expect(items.filter({ hasNotText: kind })).not.toHaveCount(0)
  await expect(choice).toHaveAttribute('aria-pressed', 'false')

  await app.screen.getByRole('button', { name: '服务区选择' }).click()
  await app.screen.getByPlaceholder('搜索周边服务区').fill(area!)
  await app.screen.getByPlaceholder('搜索周边服务区').press('Enter')
  await app.screen.locator('.van-popup article').filter({ hasText: area }).first().click()
  await expect(items.getByText('认领物品').first()).toBeVisible()
  await expect(items.filter({ hasNotText: area })).toHaveCount(0)
  await items.first().getByRole('button', { name: '认领物品' }).click()
  const contact = app.screen.getByRole('button', { name: '服务区电话' }).first()
  const number = (await contact.textContent())!.replace(/\D/g, '')
  await contact.click()
  await expect(app.page).toHaveTitle(`tel:${number}`)
})

test('a member reports a lost item, and later cancels the report', async ({ app }) => {
  await app.openAs(member, '/pagesLz/lostandfound/additems')
  const tap = (name: string) => app.screen.getByRole('button', { name, exact: true }).click()
  await app.screen.getByRole('button', { name: '我的失物' }).click()
  await expect(app.page.getByText('暂无失物信息')).toBeVisible()
  await tap('提交')
  await expect(app.page.getByText('请选择服务区')).toBeVisible()
  await app.screen.getByRole('button', { name: '服务区' }).click()
  await app.screen.locator('.van-popup article').first().click()
  await tap('提交')
  await expect(app.page.getByText('请选择物品分类')).toBeVisible()
  await expect(app.screen.getByText(/^服务联系电话0991-/)).toBeVisible()
  await app.screen.getByRole('button', { name: '物品分类' }).click()
  await tap('日用杂物')
  await expect(app.screen.getByRole('button', { name: '保温杯' })).toBeInViewport()
  await tap('保温杯')
  await tap('确定')
  await app.screen.getByLabel('物品描述').fill('蓝色保温杯')
  await app.screen.getByLabel('地点描述').fill('餐厅')
  // A loss in the year before sets its date apart from the day of registration, so the report
  // can't pass with the two mixed up.
  const year = Number(todayAt('00:00').slice(0, 4))
  await app.screen.getByRole('button', { name: '遗失日期' }).click()
  await tap(String(year - 1))
  await tap('下一步')
  await tap('确认')
  // Like a phone that drops the page while its camera is open.
  await app.page.reload()
  // The entries made before the reload aren't filled in again. That they were kept shows in the
  // report further down.
  const files = app.page.waitForEvent('filechooser')
  await tap('添加图片 0/3')
  await (await files).setFiles(photo())
  await expect(app.screen.getByRole('button', { name: '查看图片' })).toBeVisible()

  await app.sandbox.rule({ path: 'addLostFound', fail: true, times: 1 })
  await tap('提交')
  await expect(app.page.getByText('提交失败，请稍后再试')).toBeVisible()
  await app.sandbox.rule({ path: 'addLostFound', lose: true, times: 1 })
  // Neither the double tap nor the disturbed request may leave a second report: exactly one is
  // expected in the list.
  await app.screen.getByRole('button', { name: '提交', exact: true }).dblclick()
  await tap('查看提交信息')
  const losses = app.screen.getByRole('article')
  await expect(losses).toHaveCount(1)
  await expect(losses).toContainText('未找回')
  await expect(losses).toContainText(`物品分类保温杯物品描述蓝色保温杯遗失日期${year - 1}-`)
  await expect(losses).toContainText(`遗失地址餐厅 登记时间：${year}-`)
  const [loss] = await app.sandbox.requests('addLostFound')
  expect(loss!.data.pictureUrl).toEqual([expect.stringContaining('lostandfound')])
  await tap('取消登记')
  await expect(losses).toContainText('已取消')
  await expect(app.screen.getByRole('button', { name: '取消登记' })).toBeHidden()
  // Two steps back lead from the reports to the form. It has to be empty now, so the draft that
  // survived the reload must go once the report is sent.
  await app.page.goBack()
  await app.page.goBack()
  await expect(app.screen.getByLabel('物品描述')).toHaveValue('')
})

test('a member who comes back to the app sees that their lost item has been found', async ({ app }) => {
  await app.openAs(colleague, '/pagesLz/lostandfound/mine')
  await expect(app.screen.getByText('未找回').first()).toBeVisible()
  // The item changes while the member is away, and nothing is tapped afterwards, so the page has
  // to ask again by itself on return.
  await app.lookAway(() => app.sandbox.do('findLoss'))
  await expect(app.screen.getByText('已找回').first()).toBeVisible()
})

test('the form for a lost item already names the service area where the member has searched', async ({ app }) => {
  // Even without categories, their popup closes.
  await app.page.route('**/lostFoundCategoryList', route => route.fulfill({ json: { success: true, data: [] } }))
  await app.openAs(member, '/pagesLz/lostandfound/detail')
  // 全部 has to close the popup; left open, it would cover the button for the service area and the
  // click on that would time out.
  for (const name of ['筛选', '全部', '服务区选择']) await app.screen.getByRole('button', { name }).click()
  await app.screen.locator('.van-popup article').first().click()
  const chosen = await app.screen.getByRole('button', { name: /服务区【/ }).innerText()
  await app.screen.getByRole('button', { name: '失物登记' }).click()
  // The page just left has a button with the same area, so the form has to be in view before that
  // name is looked for.
  await expect(app.screen.getByRole('button', { name: '物品分类' })).toBeVisible()
  await expect(app.screen.getByRole('button', { name: chosen })).toBeVisible()
})

test('a search for lost items shows what was found, and not what others still miss', async ({ app }) => {
  await app.open('/pagesLz/lostandfound/search')
  const search = app.screen.getByPlaceholder('搜索物品名称')
  await search.fill('眼镜')
  await search.press('Enter')
  await expect(app.screen.getByRole('article').first()).toContainText('捡到')
  // The lost item that someone else still misses is looked for only after a found one has
  // appeared, as an unloaded list would hide it too.
  await expect(app.screen.getByText('镜盒上刻着名字')).toBeHidden()
  await search.fill('相机')
  await search.press('Enter')
  await app.screen.getByRole('article').filter({ hasText: '相机' }).first().getByRole('button').click()
  await expect(app.screen.getByRole('button', { name: /联系人电话.*0991-0005512/ })).toBeVisible()
  await app.page.goBack()
  await search.fill('热气球')
  await search.press('Enter')
  await expect(app.page.getByText('该服务区暂无失物招领信息，请联系服务区工作人员咨询')).toBeVisible()
})
