/*
 * Drives the app in a browser as a signed-in member and checks the pages for settings, password,
 * phone number, cars, addresses, driver certification and gifts. A test opens a page with
 * `openAs`, acts through the small helpers below, then looks at the screen, the route and the
 * requests that the sandbox has recorded. Failures and delays are set up with `sandbox.rule`
 * before the tap that meets them; `times: 1` lets the same tap succeed on the second try. Steps
 * build on each other, because later checks count earlier requests and rely on what a refused form
 * has kept.
 */
import { colleague, expect, member, photo, test, type App } from './app'

const mine = '/pages/mine/index'

/**
 * `exact` keeps '确认' from also matching '确认提交'. Playwright ignores it for a RegExp, so patterns
 * need their own anchors. The click fails if two buttons match, so the name must be unique on the
 * screen.
 */
const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name, exact: true }).click()
/**
 * Looks in the whole page, not just in `app.screen`. The text may be part of a longer one, but a
 * second element with the same text makes the check fail.
 */
const said = (app: App, text: string) => expect(app.page.getByText(text)).toBeVisible()

/**
 * The keys are placeholders, filled in the order in which they are written. Filling replaces the
 * old value, so after a refusal a test passes just the field that it corrects and thereby relies
 * on the form having kept the others.
 */
async function fill(app: App, fields: Record<string, string>) {
  for (const [placeholder, text] of Object.entries(fields)) {
    await app.screen.getByPlaceholder(placeholder, { exact: true }).fill(text)
  }
}

/** Chooses a photo in the dialog that the tap opens. */
async function takePhoto(app: App, tap: () => Promise<unknown>) {
  // The wait for the dialog has to start before the tap. Awaiting the tap first could miss the
  // event, and the test would hang until its timeout.
  const [chooser] = await Promise.all([app.page.waitForEvent('filechooser'), tap()])
  await chooser.setFiles(photo())
}

/**
 * The first cell opens the keyboard, and the string is spread into characters: '新B70365' becomes
 * seven taps. `first()` picks the first plate where a form has more than one.
 */
async function typePlate(app: App, plate: string) {
  await app.screen.getByRole('button', { name: '第1位' }).first().click()
  for (const key of plate) await press(app, key)
  await press(app, '完成')
}

test('a member’s new picture and nickname show in the settings and on the page “我的”', async ({ app }) => {
  await app.openAs(member, mine)
  await press(app, '设置')
  // Joining the entries with `.*` checks their order as well as their presence, and the `s` flag
  // lets the dots run across line breaks.
  await expect(app.screen).toContainText(
    new RegExp(
      [
        '昵称.*林间小路.*手机.*13800000001.*性别.*男.*女.*保密.*注册时间.*2024-03-18.*修改登录密码.*隐私设置.*隐私协议',
        '个人信息收集清单.*第三方共享信息清单.*应用权限申请与使用权限说明.*注销账号.*退出登录',
      ].join('.*'),
      's',
    ),
  )
  const avatar = () => app.screen.getByRole('button', { name: '更换头像' })

  // The browser hasn't allowed the camera yet, so the app asks the member first.
  await app.sandbox.rule({ path: '/do/common/getAliyunOSS', fail: { msg: '存储空间不可用' }, times: 1 })
  await avatar().click()
  // The tap on '同意' opens the file dialog this time, not the tap on the picture, so that is the
  // one to wrap. Once the member has agreed, the picture itself opens it.
  await takePhoto(app, () => app.page.getByRole('button', { name: '同意' }).click())
  await said(app, '存储空间不可用')
  // A failed upload must stop before the profile is saved, or the member would be left with a
  // picture that doesn't exist.
  expect(await app.sandbox.requests('/do/user/editBasicInfo')).toEqual([])
  await takePhoto(app, () => avatar().click())
  await said(app, '更新头像成功')
  await expect(avatar().locator('img')).toHaveAttribute('src', /storage\/ocr/)

  await press(app, /^昵称/)
  await expect(app.screen.getByPlaceholder('请输入新昵称')).toHaveValue('林间小路')
  // The emoji is dropped from the nickname: the field holds '远方的风' afterwards, even though the
  // first attempt to save it is refused.
  await fill(app, { 请输入新昵称: '远方😀的风' })
  await press(app, '确认')
  await app.sandbox.rule({ path: '/do/user/editBasicInfo', fail: { msg: '昵称含有敏感词' }, times: 1 })
  await app.page.getByRole('button', { name: '确定' }).click()
  await said(app, '昵称含有敏感词')
  await expect(app.screen.getByPlaceholder('请输入新昵称')).toHaveValue('远方的风')
  // The refusal leaves the question open, so the second try needs just this tap and not '确认'
  // again.
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(app.screen.getByRole('button', { name: '昵称' })).toContainText('远方的风')

  const sex = (name: string) => app.screen.getByRole('radio', { name })
  await app.sandbox.rule({ path: '/do/user/editBasicInfo', fail: { msg: '暂时无法修改' }, times: 1 })
  await sex('女').click()
  await said(app, '暂时无法修改')
  // The choice must fall back to the stored value when the server refuses it; otherwise the page
  // would show a change that was never saved.
  await expect(sex('男')).toBeChecked()
  await sex('女').click()
  await said(app, '更新成功')
  await expect(sex('女')).toBeChecked()
  await app.page.goBack()
  // Going back, instead of opening the page anew, checks that the earlier page picks up the new
  // nickname and picture.
  await expect(app.screen.getByText('远方的风')).toBeVisible()
  await expect(app.screen.getByRole('img', { name: '头像' })).toHaveAttribute('src', /storage\/ocr/)

  await press(app, '设置')
  await press(app, '退出登录')
  await expect.poll(app.route).toBe('pagesExtras/login/account')
  // After logging out, the page behind must show the state of a visitor and no longer the member's
  // data.
  await app.page.goBack()
  await expect(app.screen.getByText('登录/注册')).toBeVisible()
})

test('a member can go back during a slow upload and during a slow deletion of the account', async ({ app }) => {
  await app.openAs(member, mine)
  await press(app, '设置')
  // A minute is long enough for the upload to be still unanswered when the test leaves the page.
  await app.sandbox.rule({ path: '/do/common/getAliyunOSS', delay: 60_000 })
  await press(app, '更换头像')
  await takePhoto(app, () => app.page.getByRole('button', { name: '同意' }).click())
  await said(app, '正在上传...')
  await press(app, '返回')
  // The click is a check too: Playwright waits until nothing covers the element, so a loading
  // layer left over from the upload would make it fail.
  await app.screen.getByText('我的服务').click()

  await app.open('/pagesMember/info/index')
  // One second leaves time to see the disabled button and to go back while the deletion is still
  // running.
  await app.sandbox.rule({ path: '/do/user/memberLogout', delay: 1000 })
  await press(app, '注销账号')
  await app.page.getByRole('button', { name: '确认注销' }).click()
  await expect(app.page.getByRole('button', { name: '取消' })).toBeDisabled()
  // Waits until the request has really been sent. Going back earlier could test a deletion that
  // never started.
  await expect.poll(() => app.sandbox.requests('memberLogout')).toHaveLength(1)
  await app.page.goBack()
  await expect(app.page.getByRole('dialog')).toBeHidden()
  // Closing the dialog doesn't call the deletion off: its answer still takes the member to the
  // login page.
  await expect.poll(app.route).toBe('pagesExtras/login/account')
})

test('changed settings are saved only when the member taps “确认提交”, and stay in the form if refused', async ({
  app,
}) => {
  const path = '/do/user/editBasicInfo'
  await app.openAs(member, '/pagesLz/setting/index')
  await expect(app.screen.getByText(/^V\d+\.\d+/)).toBeVisible()
  // The pattern `\*{4}` stands for four real asterisks, so the number must be shown masked, as
  // 138****0001.
  await press(app, /林间小路.*138\*{4}0001/)
  await expect(app.screen.getByPlaceholder('请输入新昵称')).toHaveValue('林间小路')
  await press(app, /^性别 男/)
  await app.page.getByRole('button', { name: '女' }).click()
  await fill(app, { 请输入新昵称: '赛里木湖的鱼' })
  await takePhoto(app, () => press(app, '更换头像'))
  const picture = app.screen.locator('form img')
  await expect(picture).toHaveAttribute('src', /\/storage\//)
  // The picture is uploaded by now, yet this form sends nothing to the profile until it is
  // submitted, unlike the settings page in the first test.
  expect(await app.sandbox.requests(path)).toEqual([])
  await app.sandbox.rule({ path, fail: { msg: '昵称含有敏感词' }, times: 1 })
  await press(app, '确认提交')
  await said(app, '昵称含有敏感词')
  await app.answers()
  await expect(app.screen.getByPlaceholder('请输入新昵称')).toHaveValue('赛里木湖的鱼')
  // Read before the form is saved, so that the request and the settings page can both be compared
  // with the picture that the member saw.
  const headImg = await picture.getAttribute('src')
  await press(app, '确认提交')
  await said(app, '保存成功')
  // The refused attempt is recorded as well, so it is skipped here and `sent` is the second
  // request. It carries the three changed fields and nothing else.
  const [, sent] = await app.sandbox.requests(path)
  expect(sent!.data).toEqual({ headImg, nickname: '赛里木湖的鱼', sex: 2 })
  await expect(app.screen.getByRole('button', { name: /赛里木湖的鱼/ }).locator('img')).toHaveAttribute('src', headImg!)

  await press(app, '更换手机')
  await fill(app, { 请输入您的新手机号码: '13900000009', 请输入您的验证码: '654321' })
  await press(app, '确认提交')
  await said(app, '验证码错误或已过期')
  await app.answers()
  // Just the code is corrected; the new number must have stayed in the form after the refusal.
  await fill(app, { 请输入您的验证码: '123456' })
  await press(app, '确认提交')
  await expect(app.screen.getByRole('button', { name: /赛里木湖的鱼 139\*{4}0009/ })).toBeVisible()
})

test.describe('on a phone', () => {
  // The model TQ-100 and the version Android 11 that the test expects both come from this string,
  // so the two must be changed together.
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 11; TQ-100) AppleWebKit/537.36 Chrome/91.0 Mobile Safari/537.36' })

  test('a member reads in the settings what the app knows of their phone', async ({ app }) => {
    await app.openAs(member, '/pagesMember/info/index')
    await press(app, '个人信息收集清单')
    await app.screen.getByRole('button', { name: /^设备信息/ }).click()
    await expect(app.screen).toHaveText(/设备型号\s*TQ-100\s*分辨率\s*390 \* 844\s*系统版本\s*Android 11/)
  })
})

test('a new password takes the place of the old one', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/pwd')
  await press(app, '获取验证码')
  // Accepts 60 or anything from 50 to 59, so a run that is up to ten seconds slow still passes.
  await expect(app.screen.getByText(/^(60|5\d)S$/)).toBeDisabled()
  // The clock jumps by 20 seconds, so 60 becomes 40. After the reload the button must show 40 or
  // 30 to 39: the countdown goes on and doesn't start again from 60.
  await app.page.clock.fastForward(20_000)
  await app.page.reload()
  await expect(app.screen.getByText(/^(40|3\d)S$/)).toBeDisabled()

  await fill(app, { 请输入短信验证码: '123456' })
  await press(app, '确 认')
  await said(app, '请输入新密码')
  // 'brand' has five characters, one too few, but the difference between the two entries is
  // reported first. Correcting the repetition then leaves the length as the one remaining fault.
  await fill(app, { 请输入您想设定的新密码: 'brand', 请再次输入密码: 'bland' })
  await press(app, '确 认')
  await said(app, '两次密码输入不一致，请重新输入')
  await fill(app, { 请再次输入密码: 'brand' })
  await press(app, '确 认')
  await said(app, '密码长度不可低于6位')
  // Nine characters with a space inside. The login at the end shows that the space is kept and not
  // trimmed or refused.
  await fill(app, { 请输入您想设定的新密码: 'brand new', 请再次输入密码: 'brand new' })
  await press(app, '确 认')
  await said(app, '修改成功')

  const logIn = async (password: string) => {
    await app.open('/pagesExtras/login/account')
    await app.screen.getByRole('tab', { name: '账号登录' }).click()
    await fill(app, { 请输入手机号: member, '请输入6-16位密码': password })
    await press(app, '登录')
  }
  // The old password has to be tried first, because a successful login leaves the login page. The
  // dialog with the refusal is closed before the next try.
  await logIn('demo1234')
  await said(app, '账号或密码错误')
  await app.page.getByRole('button', { name: '确认' }).click()
  await logIn('brand new')
  await expect.poll(app.route).toBe('pages/home/index')
})

test('a member can change their phone number, but not with a wrong code from the new number', async ({ app }) => {
  await app.openAs(member, '/pagesMember/info/bindphone')
  await expect(app.screen.getByPlaceholder('原手机号')).toHaveValue('138****0001')
  // Both fields share one placeholder, so their position tells them apart: the first takes the
  // code sent to the old number, the second the code sent to the new one.
  const [former, next] = [0, 1].map(index => app.screen.getByPlaceholder('请输入验证码').nth(index))
  await fill(app, { 请输入新手机号: '13900000009' })
  const getCode = app.screen.getByRole('button', { name: '获取验证码' }).first()
  await getCode.click()
  // That button counts down now, so the other one is the first with this name.
  await getCode.click()
  // Polled, because the requests may still be on their way. The order matters: the first button
  // must send a code to the old number, the second to the new.
  await expect
    .poll(async () => (await app.sandbox.requests('/applets/do/')).map(({ data }) => data.phone))
    .toEqual([member, '13900000009'])
  await former!.fill('123456')
  await next!.fill('654321')
  await press(app, '提交')
  await said(app, '验证码错误或已过期')
  // The code for the old number isn't typed again, so a refusal mustn't clear it or use it up.
  await next!.fill('123456')
  await press(app, '提交')
  await expect.poll(app.route).toBe('pages/mine/index')
  await app.open('/pagesMember/info/index')
  await expect(app.screen.getByText('13900000009')).toBeVisible()
  // With the old number, a code would open a new account.
  await press(app, '退出登录')
  await expect(app.screen.getByPlaceholder('请输入手机号')).toHaveValue('13900000009')
})

test('a member can add a car by its plate, unless the plate is already taken, and change and delete cars', async ({
  app,
}) => {
  await app.openAs(member, mine)
  await press(app, '全部车辆')
  await press(app, '添加车辆')
  await expect(app.screen).toContainText(
    /车牌号码.*新能源.*车辆类型.*中大型客车.*私家车.*加注品类.*0#.*CNG.*氢.*仅限您授权的用途.*仅允许被1个账号绑定/s,
  )
  // This plate is already taken, so the form is refused after it has been filled. The lorry and
  // the fuel chosen here must survive that, since the second attempt doesn't choose them again.
  await typePlate(app, '新B70365')
  await press(app, '货车')
  await press(app, 'LNG')
  await press(app, '添加车辆')
  await said(app, '该车牌已被绑定')
  await expect(app.screen.getByRole('button', { name: '货车' })).toHaveAttribute('aria-pressed', 'true')

  await app.screen.getByRole('button', { name: '第1位' }).click()
  // '新B70365' fills seven cells, so seven deletions empty them. The plate typed next has eight
  // characters.
  for (let cell = 7; cell > 0; cell--) await press(app, '删除')
  for (const key of '新AD94321') await press(app, key)
  // A tap on a letter or digit lets the member correct it.
  await press(app, '第4位9')
  // Replaces the 9 in the fourth cell: 新AD94321 becomes 新AD54321, and the cells after it keep
  // their values.
  await press(app, '5')
  await press(app, '完成')
  await fill(app, { 请输入: 'LFV2A2BUXP0000001' })
  // Adds to the LNG chosen before the refusal, which is why the request below carries 'LNG,电'.
  await press(app, '电')
  await press(app, '添加车辆')
  await expect(app.screen.getByText('新A·D54321')).toBeVisible()
  const [, sent] = await app.sandbox.requests('/do/user/bindingCar')
  expect(sent!.data).toEqual({ carPlate: '新AD54321', carType: 1, fuel: 'LNG,电', plateVin: 'LFV2A2BUXP0000001' })

  const cars = app.screen.getByRole('article')
  // A list given to `toHaveText` must match in number and order, so this also proves that there
  // are exactly three cars and the new one comes last.
  await expect(cars).toHaveText([/新A·6T829.*95# · 私家车/s, /新A·D12345.*电 · 私家车/s, /新A·D54321.*LNG,电 · 货车/s])
  await cars.last().getByRole('button', { name: '编辑' }).click()
  await expect(app.screen.getByRole('button', { pressed: true })).toHaveText(['货车', 'LNG', '电'])
  await expect(app.screen.getByLabel('VIN码')).toHaveValue('LFV2A2BUXP0000001')
  // A tap on a chosen fuel takes it away: LNG was on, so just '电' is left. A vehicle type, in
  // contrast, replaces the one before.
  for (const name of ['中大型客车', 'LNG', '编辑车辆']) await press(app, name)
  await said(app, '更新成功')
  await expect(cars.last()).toContainText(/新A·D54321.*电 · 大客车/s)
  await cars.first().getByRole('button', { name: '删除' }).click()
  await app.page.getByRole('button', { name: '确认' }).click()
  await expect(cars).toContainText(['新A·D12345', '新A·D54321'])
  // `toContainText` is content with a part of the list and would pass before the first car is
  // gone. The count proves the deletion.
  await expect(cars).toHaveCount(2)
  await app.page.goBack()
  await expect(app.screen.getByText('我的车辆')).toBeVisible()
  await expect(app.screen.getByText('新A·D12345')).toBeVisible()
})

test('a member edits, deletes and adds addresses, and chooses the default one', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/index')
  await expect(app.screen.getByRole('article').first()).toContainText(/林晓路.*138\*{4}0001.*默认.*乌鲁木齐市天山区/s)
  // A locator is looked up anew at each use, so this means whichever address is second at that
  // moment: first the edited one, and at the end of the test the added one.
  const second = app.screen.getByRole('article').nth(1)
  await second.getByRole('button', { name: '编辑' }).click()
  await app.screen.getByRole('button', { name: '所在地区' }).click()
  await expect(app.screen.getByRole('button', { name: '阿拉山口市', exact: true })).toBeVisible()
  await press(app, '确认')
  await fill(app, { 请输入收货人的姓名: '林建国', 请输入收货手机号码: '12345' })
  await press(app, '保存并使用')
  await said(app, '手机号码不正确')
  const phone = app.screen.getByPlaceholder('请输入收货手机号码')
  await phone.clear()
  // Puts in the whole text at once, as pasting does, at the field that `clear` has left focused.
  // The country code and the spaces must go, which leaves the eleven digits.
  await app.page.keyboard.insertText('+86 138 0000 0012')
  await expect(phone).toHaveValue('13800000012')
  await press(app, '保存并使用')
  await expect(second).toContainText('林建国')
  await expect(second).toContainText('博尔塔拉蒙古自治州阿拉山口市')

  const makeDefault = second.getByRole('radio')
  await app.sandbox.rule({ path: '/do/user/setDefaultAddress', fail: true, times: 1 })
  await makeDefault.click()
  await said(app, '系统繁忙，请稍后再试')
  // The refused choice must not stay marked, or the list would show a default address that the
  // server doesn't know.
  await expect(makeDefault).not.toBeChecked()
  await makeDefault.click()
  await expect(second.getByText('默认', { exact: true })).toBeVisible()

  await second.getByRole('button', { name: '删除' }).click()
  await expect(app.screen.getByRole('article')).toHaveCount(1)

  await press(app, '新增收货地址')
  await press(app, '保存并使用')
  await said(app, '请输入收货人的姓名')
  await fill(app, { 请输入收货人的姓名: '王芳', 请输入收货手机号码: '13800000013' })
  await fill(app, { '详细地址，精确到门牌号': '东长安街 1 号' })
  await press(app, '保存并使用')
  // The form names one missing field at a time, so the region is asked for after the name and
  // phone number are in.
  await said(app, '请选择所在地区')
  await press(app, /^所在地区/)
  await app.screen.getByRole('button', { name: '澳门特别行政区' }).click()
  await press(app, '确认')
  await press(app, /^所在地区.*澳门特别行政区$/)
  // The wheel has moved this entry out of sight.
  await app.screen.getByRole('button', { name: '上海市' }).first().dispatchEvent('click')
  await press(app, '确认')
  // The city alone was tapped. The district comes from the wheel's next column, which must have
  // moved on to Shanghai's instead of keeping one from the earlier choice.
  await expect(app.screen.getByText('上海市-黄浦区')).toBeVisible()
  await press(app, '保存并使用')
  // The address that was the default has been deleted, and the new one carries the mark without
  // being chosen for it.
  await expect(second).toContainText('默认 上海市黄浦区')
})

test('a member can’t type into an address while it is being saved', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/index')
  await app.screen.getByRole('button', { name: '编辑' }).first().click()
  const place = app.screen.getByPlaceholder('详细地址，精确到门牌号')
  await place.fill('友好北路 1 号')
  // The answer is kept back until `answer()` is called, so the form stays in the middle of saving.
  // This has to be set up before the tap that saves.
  const answer = await app.hold('updateMemberAddress')
  await press(app, '保存并使用')
  await expect(app.screen.getByRole('button', { name: '确认提交' })).toBeVisible()
  // Focus and single keys are used because `fill` waits for a field that can be edited, and would
  // time out on one that is locked.
  await place.focus()
  await app.page.keyboard.type('8')
  await expect(place).toHaveValue('友好北路 1 号')
  answer()
  await expect.poll(app.route).toBe('pagesLz/address/index')
})

// Each row gives a form with its list page, button names, field label and part of the request's
// address. The list has no leading slash because `app.route` gives it without one; the slash is
// added for opening.
for (const [what, list, edit, field, save, path] of [
  ['an address', 'pagesLz/address/index', '编辑', '姓名', '保存并使用', 'updateMemberAddress'],
  ['an address of the mall', 'pagesMall/view/address/list', '编辑', '姓名', '保存并使用', 'updateMemberAddress'],
  ['an address of the points shop', 'pagesShop/address/index', '编辑', '收货人', '保存', '/appAddress/edit'],
  ['an invoice title', 'pagesInvoice/headManagement', '编辑', '发票抬头', '保存', 'updateInvoiceLookUp'],
] as const)
  test(`a member who leaves ${what} while it is being saved sees the change in the list`, async ({ app }) => {
    await app.openAs(member, `/${list}`)
    await app.screen.getByRole('button', { name: edit }).first().click()
    await app.screen.getByLabel(field).fill('天山好物')
    // Holding the save makes the list appear before the change is stored. The list must then
    // update by itself once the save is through.
    const answer = await app.holdRequests(path)
    await press(app, save)
    await app.page.goBack()
    await expect.poll(app.route).toBe(list)
    answer()
    await expect(app.screen.getByText('天山好物')).toBeVisible()
  })

test('a lorry driver is certified by photos of the licences', async ({ app }) => {
  await app.openAs(member, '/pagesLz/drivercertification/index')
  // Spoils one photo: the first is refused as blurred, and the same side is accepted on the next
  // try.
  await app.sandbox.do('blurLicence')
  const shoot = (side: string) => takePhoto(app, () => press(app, side))
  await shoot('行驶证正面')
  await said(app, '照片不清晰，请重新拍摄')
  // The front of the driving licence is left out on purpose, so that the form is refused as
  // incomplete below.
  for (const side of ['行驶证正面', '行驶证反面', '驾驶证反面']) await shoot(side)
  await expect(app.screen).toContainText(
    /车牌号.*新A8K266.*车架号.*LZGJL4X45KX012345.*车辆类型.*重型半挂牵引车.*检验有效期.*2027-06-01/s,
  )
  await press(app, 'LNG')
  // Chosen after LNG, yet shown before it at the end ('0#,LNG'): the order of the taps doesn't
  // decide the order of the fuels.
  await press(app, '0#')
  await press(app, '提交')
  await said(app, '请上传完整的行驶证和驾驶证')
  // Like a phone that drops the page while its camera is open.
  await app.page.reload()
  // Just the missing side is photographed after the reload, so the other three photos, the data
  // read from them and the fuels must have been kept.
  await shoot('驾驶证正面')
  await expect(app.screen.getByRole('button', { name: '驾驶证正面' }).locator('img')).toHaveAttribute(
    'src',
    /storage\/ocr/,
  )
  await press(app, '提交')
  await expect(app.screen.getByText('请等待审核结果')).toBeVisible()
  await expect(app.screen).toContainText(/车牌号\s*新A8K266.*车架号\s*LZGJL4X45KX012345.*重型半挂牵引车.*0#,LNG/s)

  await app.open('/pagesLz/servicearea/driversHomeCertification')
  await expect(app.screen.getByRole('button', { name: '认证获取权益' })).toBeVisible()
  // The approval comes while the page is out of sight, so the page must ask again when the driver
  // returns to it.
  await app.lookAway(() => app.sandbox.do('approveDrivers'))
  await expect(app.screen.getByRole('button', { name: '一键领取' })).toBeVisible()
})

test('a member who completes their personal information gets gifts', async ({ app }) => {
  await app.openAs(colleague, '/pagesMember/information/index')
  await expect(app.screen).toHaveText(/有效期限： 20\d\d-.+ 至 20\d\d-.*礼品详情.*积分\s*x50.*咖啡券\s*x1.*活动说明/s)
  await expect(app.screen.getByRole('group', { name: '车牌' }).first()).toHaveText(/^车牌号?\*/)
  await app.screen.getByLabel('姓名').fill('马天成')
  await press(app, '提交资料')
  await said(app, '请填写出生日期')
  await press(app, /^出生日期/)
  // Confirming without turning the wheel takes the date that it starts with.
  await press(app, '确认')
  await typePlate(app, '新B70365')
  await press(app, '女')
  await expect(app.screen.getByRole('button', { pressed: true })).toHaveText('女')
  for (const [field, choice] of [
    ['车辆类型', '货运车'],
    ['常用油品', '92#'],
  ] as const) {
    await press(app, `${field} 请选择`)
    // The entry may lie outside the visible part of the wheel. Dispatching the event skips the
    // checks for visibility that a normal click makes.
    await app.page.getByRole('button', { name: choice }).dispatchEvent('click')
    await press(app, '确认')
    await expect(app.screen.getByRole('button', { name: field })).toContainText(choice)
  }
  await press(app, '提交资料')
  await said(app, '你已获得以下奖励，请注意查收')
  await expect(app.page.getByRole('dialog')).toContainText(/积分 x50.*咖啡券 x1/s)
  // The form travels as JSON text inside the request, in `adddata`, and has to be parsed a second
  // time.
  const [{ data }] = await app.sandbox.requests('/participationActivities')
  const plates = JSON.parse(String(data.adddata)).filter(({ type }: { type: string }) => type === 'platenumber')
  expect(data.adddata).toMatch(/"sex","val":"女".*"货运车".*"92#"/)
  // The form has two plates and one was filled in. The empty one may lack `val` altogether, so the
  // default makes it an empty string.
  expect(plates.map(({ val = '' }) => val)).toEqual(['新B70365', ''])
  const [oils] = await app.sandbox.requests('/oil/getOilgasList')
  expect(oils!.data).toEqual({ vcardid: '30102' })
  // The gifts haven't been acknowledged yet, so a reload must show them again.
  await app.page.reload()
  await said(app, '你已获得以下奖励，请注意查收')
  await press(app, '开心收下')
  await expect.poll(app.route).toBe('pages/home/index')
})

test('in the form for personal information, a date has no time and a number no letters', async ({ app }) => {
  const content = [
    { name: '出生日期', type: 'time', val: '1985-06-15 00:00:00' },
    { name: '每年行驶（万公里）', type: 'number' },
  ]
  // Must be in place before the page opens, since the page asks for its fields while loading. The
  // answer replaces the form with just these two fields.
  await app.page.route('**/getUserIsInfo', route => route.fulfill({ json: { success: true, data: { content } } }))
  await app.openAs(colleague, '/pagesMember/information/index')
  await press(app, /^出生日期/)
  await press(app, '确认')
  await expect(app.screen.getByText('1985-06-15', { exact: true })).toBeVisible()
  const number = app.screen.getByLabel('每年行驶（万公里）')
  // Typed key by key, so that the filter works on each character: '约' is dropped and so is the
  // second dot, which leaves 12.5.
  await number.pressSequentially('约12.5.')
  await expect(number).toHaveValue('12.5')
  const leave = app.page.getByRole('dialog', { name: '礼品还没有领取，确定离开吗？' })
  // The first round stays on the form and the second leaves it. The check at the start of the
  // second round shows that staying has kept the number.
  for (const choice of ['继续填写', '离开']) {
    await expect(number).toHaveValue('12.5')
    await app.page.goBack()
    await leave.getByRole('button', { name: choice }).click()
    await expect(leave).toBeHidden()
  }
  await expect.poll(app.route).toBe('pages/home/index')
})

test('a member who has got gifts for a form doesn’t return to that form with the back key', async ({ app }) => {
  await app.openAs(colleague, mine)
  await press(app, '完善有礼')
  await app.screen.getByLabel('姓名').fill('马天成')
  await press(app, /^出生日期/)
  await press(app, '确认')
  await typePlate(app, '新B70365')
  // Holding the answer makes room for the back key during the submission. The question is then
  // open when the gifts arrive, and must give way to them.
  const answer = await app.hold('/participationActivities')
  await press(app, '提交资料')
  const question = app.page.getByRole('dialog', { name: '礼品还没有领取，确定离开吗？' })
  await app.page.goBack()
  await expect(question).toBeVisible()
  answer()
  await said(app, '你已获得以下奖励，请注意查收')
  await expect(question).toBeHidden()
  await app.page.goBack()
  await expect.poll(app.route).toBe('pages/mine/index')
  // Visits one more page and returns, to show that no entry for the finished form is left in the
  // history.
  await press(app, '等级权益')
  await expect.poll(app.route).toBe('pagesLz/member/index')
  await app.page.goBack()
  expect(await app.route()).toBe('pages/mine/index')
})
