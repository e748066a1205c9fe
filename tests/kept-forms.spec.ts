/*
 * Checks that what a member types into a form survives reloads, refusals, lost answers and a new
 * login, and that the same entry isn't sent twice. The first tests follow complaints, lost items
 * and login forms through single cases. After them, two tables, `forms` and `orders`, describe how
 * to reach, fill and send a form, and loops turn the entries into tests. Most journeys have the
 * same shape: set a rule or hold an answer, send, wait until the request has arrived, and then
 * reload or leave. That wait is essential, since reloading earlier could stop the request before
 * it counts as sent.
 */
import { colleague, expect, member, photo, test, type App } from './app'

/**
 * Written without a leading slash because it is compared with `app.route`. The complaint's address
 * keeps its slash, as it is opened as a page and assigned to the hash.
 */
const account = 'pagesExtras/login/account'
const complaint = '/pagesMember/customer/feedback'
const text = '母婴室的门锁坏了'

const press = (app: App, name: string) => app.screen.getByRole('button', { name, exact: true }).click()

/**
 * Begins to wait for the file chooser before the tap that opens it, and returns once the photo can
 * be viewed. Sending earlier could leave the photo out. The last check expects a single photo on
 * the form, as two such buttons would make it fail.
 */
async function addPhoto(app: App, button = '添加图片') {
  const chooser = app.page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: button }).click()
  await (await chooser).setFiles(photo())
  await expect(app.screen.getByRole('button', { name: '查看图片' })).toBeVisible()
}

/**
 * The phone number decides who is logged in. It returns as soon as the login page has been left,
 * so callers open the page they need themselves.
 */
async function logIn(app: App, phone: string) {
  await app.screen.getByPlaceholder('请输入手机号').fill(phone)
  await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
  await press(app, '登录')
  await expect.poll(app.route).not.toBe(account)
}

// Two forms times two situations make four tests. `as const` keeps every row a tuple, so that each
// part has its own type when it is taken apart.
for (const [what, route, field, send, path, sent] of [
  [
    'a complaint',
    complaint,
    '请描述您的问题',
    '提交意见',
    'addComplaintRecord',
    { issue: text, phone: member, imageJson: expect.stringContaining('http') },
  ],
  [
    'a report of a lost item',
    '/pagesLz/lostandfound/additems',
    '物品描述',
    '提交',
    'addLostFound',
    {
      serviceAreaName: expect.stringContaining('服务区'),
      serviceAreaCode: expect.any(String),
      phone: member,
      lostName: '保温杯',
      lostTime: expect.stringMatching(/^20\d\d-/),
      lostDescribe: text,
      pictureUrl: [expect.stringContaining('http')],
    },
  ],
] as const)
  for (const isSent of [false, true])
    test(`after a reload, ${what} ${isSent ? 'that was already being sent isn’t sent twice' : 'says that its photos are missing'}`, async ({
      app,
    }) => {
      const { page, screen, sandbox } = app
      await app.openAs(member, route)
      await screen.getByLabel(field).fill(text)
      // The complaint asks for a phone number to call back. The other form has no such step here,
      // yet its request must still carry the member's number.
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
      // The notice must be absent before the reload. Otherwise finding it afterwards wouldn't show
      // that the reload caused it.
      await expect(missing).toBeHidden()
      if (isSent) {
        // Holds back one answer, so that the reload hits a form whose request has arrived but
        // whose result is still unknown to the app.
        await app.hold(path, 1)
        await press(app, send)
        await expect.poll(() => sandbox.requests(path)).toHaveLength(1)
      }
      // Reloads twice because reading the saved form back must not use it up: the text and the
      // notice have to be there the second time as well.
      for (let drop = 0; drop < 2; drop++) {
        await page.reload()
        await expect(screen.getByLabel(field)).toHaveValue(text)
        await expect(missing).toBeVisible()
      }
      await addPhoto(app)
      await expect(missing).toBeHidden()
      await press(app, send)
      await expect.poll(app.route).not.toBe(route.slice(1))
      // Comparing arrays also compares their length, so `[sent]` stands for exactly one request.
      // If the form had been sent before the reload, the second tap must therefore end in success
      // without sending it again.
      expect((await sandbox.requests(path)).map(({ data }) => data)).toMatchObject([sent])
    })

test('a complaint that couldn’t be sent is still in the form when the member comes back', async ({ app }) => {
  const path = '/addComplaintRecord'
  const issue = app.screen.getByLabel('请描述您的问题')
  // Changing the hash switches pages inside the running app. A real page load would cut off the
  // request that is still waiting for its answer.
  const open = () => app.page.evaluate(url => (location.hash = url), complaint)
  // Calling `answer` lets the refusal through. This happens after the member has left the form, so
  // the message must appear on another page and the text must be put back for the next visit.
  const answer = await app.hold(path, 1)
  await app.openAs(member, '/pages/mine/index')
  await app.sandbox.rule({ path, fail: true, times: 1 })
  await open()
  await issue.fill(text)
  await app.screen.getByLabel('联系方式').fill(member)
  await press(app, '提交意见')
  await app.page.goBack()
  answer()
  await expect(app.page.getByText('发送失败，请稍后再试')).toBeVisible()
  await open()
  await expect(issue).toHaveValue(text)
  // The second refusal comes while the form is open, unlike the first. The third attempt has no
  // rule left to stop it, which explains the three requests at the end.
  await app.sandbox.rule({ path, fail: true, times: 1 })
  await press(app, '提交意见')
  await expect.poll(() => app.sandbox.requests(path)).toHaveLength(2)
  // While the form is being sent, its button has another name, so this tap waits for the refusal.
  await press(app, '提交意见')
  await expect.poll(app.route).toBe('pagesMember/customer/success')
  expect(await app.sandbox.requests(path)).toHaveLength(3)
  await open()
  // Once the complaint was accepted, the saved text must be gone, or the member would find it
  // again and might send it twice.
  await expect(issue).toHaveValue('')
})

test('two complaints that couldn’t be sent are both in the form again, one after the other', async ({ app }) => {
  const path = '/addComplaintRecord'
  const issue = app.screen.getByLabel('请描述您的问题')
  const open = () => app.page.evaluate(url => (location.hash = url), complaint)
  await app.openAs(member, '/pages/mine/index')
  // The six seconds keep both complaints on their way while the member leaves and writes the next
  // one. The rule covers two requests, so the later attempts are accepted.
  await app.sandbox.rule({ path, fail: true, delay: 6000, times: 2 })
  const written = [text, '淋浴间没有热水']
  for (const [index, words] of written.entries()) {
    await open()
    await issue.fill(words)
    await app.screen.getByLabel('联系方式').fill(member)
    await press(app, '提交意见')
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(index + 1)
    await app.page.goBack()
  }
  await app.answers()
  // `reverse` turns the list round in place, so the complaint written last is expected first. When
  // that one has been accepted, the next visit must bring up the older one.
  for (const words of written.reverse()) {
    await open()
    await expect(issue).toHaveValue(words)
    await press(app, '提交意见')
    await expect.poll(app.route).toBe('pagesMember/customer/success')
  }
})

test('a complaint that was sent without its photo can be sent again with the photo', async ({ app }) => {
  const { page, screen, sandbox } = app
  const sent = () => sandbox.requests('addComplaintRecord')
  await app.openAs(member, complaint)
  await screen.getByLabel('请描述您的问题').fill(text)
  await screen.getByLabel('联系方式').fill(member)
  await addPhoto(app)
  await page.reload()
  // The first complaint leaves without a photo, since the reload dropped it, and its answer is
  // held back. The app doesn't know the result when the member adds the photo.
  await app.hold('addComplaintRecord', 1)
  await press(app, '提交意见')
  await expect.poll(sent).toHaveLength(1)
  await page.reload()
  await addPhoto(app)
  await press(app, '提交意见')
  await expect(screen.getByText('意见提交成功')).toBeVisible()
  // With the photo the content is a different one, so it has to be sent although an earlier
  // request is still open. Repeating the same content would not lead to a second request.
  expect((await sent()).map(({ data }) => !!data.imageJson)).toEqual([false, true])
})

for (const [what, at, shown] of [
  ['register', '/pagesExtras/login/register', '注册账号'],
  ['reset a password', '/pagesExtras/login/forgot', '忘记密码'],
  ['register with WeChat', '/pagesExtras/loginwechat/index?key=k1', '手机号将绑定一个微信账号'],
] as const)
  test(`after a reload, the form to ${what} still holds the phone number, but no password and no code`, async ({
    app,
  }) => {
    const fields = app.screen.locator('input')
    // Joins the values of all inputs into one string. With the same number typed everywhere, a
    // result of exactly one number means that one field kept it and the others are empty. A kept
    // password would give the number twice.
    const entries = () => fields.evaluateAll(all => all.map(field => (field as HTMLInputElement).value).join(''))
    await app.open(at)
    await expect(fields.first()).toBeVisible()
    await expect(app.screen).toContainText(shown)
    for (const field of await fields.all()) await field.fill(member)
    await app.page.reload()
    await expect.poll(entries).toBe(member)
  })

/**
 * One row of the table below: how to reach a form, what to enter, and what its request and its
 * success look like. Steps that a form doesn't need are left out, and the tests skip them.
 */
interface Form {
  at: string
  /** The taps that lead to the form, and what is chosen on it. */
  open?: (app: App) => Promise<unknown>
  /**
   * Choices made by tapping rather than typing. Where the page gives no field to compare them
   * with, `sent` shows whether they outlived the reload.
   */
  choose?: (app: App) => Promise<unknown>
  /** What the form shows then, and must still show after a reload. */
  fields: Record<string, string>
  /**
   * A text that must be visible after each reload, for things that aren't the value of a field,
   * such as the chosen parcel service or the notice about missing photos.
   */
  shows?: string
  send: string
  path: string
  /**
   * Compared in part: the request may hold more than is listed here, but what is listed must
   * match.
   */
  sent: Record<string, unknown>
  done: string
}

/**
 * Finds the fields by their label, so the keys of `fields` are labels. They serve again after the
 * reload to compare each field with its entry.
 */
const fill = async ({ screen }: App, fields: Record<string, string>) => {
  for (const [label, entry] of Object.entries(fields)) await screen.getByLabel(label).fill(entry)
}

/**
 * Returns the step instead of doing it, so that it can stand in the table. The hint belongs to the
 * button's name while no region is chosen. Confirming without moving the picker accepts the region
 * it starts with.
 */
const chooseRegion = (hint: string) => async (app: App) => {
  await press(app, `所在地区 ${hint}`)
  await press(app, '确认')
}

/**
 * The keys become part of the test names, and three of them are also used further down to look up
 * an entry. Renaming one of those breaks the tests that rely on it.
 */
const forms: Record<string, Form> = {
  'a refund of the points shop': {
    at: '/pagesShop/order/list?type=2',
    open: app => app.screen.getByRole('button', { name: '申请退款' }).first().click(),
    async choose(app) {
      // The `s` flag lets the dots run across line breaks, as the amounts stand on different lines
      // of the page. Money starting with 1 to 9 rules out an amount of zero.
      await expect(app.screen).toContainText(/退款金额.*￥[1-9].*最多￥[1-9].*含发货邮费￥\d+\.\d\d.*退款积分.*\d分/s)
      await app.screen.getByRole('button', { name: '退款原因' }).click()
      await app.page.getByRole('radio', { name: '其他', exact: true }).click()
      await app.page.getByLabel('其他原因').fill('蜂蜜罐子漏了')
      await app.page.getByRole('button', { name: '确认', exact: true }).click()
      // The photo can't be kept over a reload, which is why this entry expects the notice about
      // one missing picture in `shows`.
      await addPhoto(app, '上传凭证')
    },
    fields: { 补充描述: text, 联系方式: '13900000009' },
    shows: '有1张图片未能保留，请重新添加',
    send: '提交',
    path: 'appRefundOrderRecord/apply',
    sent: { refundReason: 8, refundReasonOther: '蜂蜜罐子漏了', refundDesc: text, linkPhone: '13900000009' },
    done: '申请成功',
  },
  'an invoice title': {
    at: '/pagesInvoice/addtitle',
    fields: { 发票抬头: '天山好物商贸有限公司', 发票税号: '91650104MA77K8L92M', 开户银行: '天山农商银行' },
    send: '添加',
    path: 'insertInvoiceLookUp',
    sent: { type: 1, title: '天山好物商贸有限公司', number: '91650104MA77K8L92M', deposit: '天山农商银行' },
    done: '新增成功',
  },
  'an address': {
    at: '/pagesLz/address/add',
    choose: chooseRegion('请选择所在区域'),
    fields: { 姓名: '王芳', 手机: '13900000009', 详细地址: '东长安街 1 号' },
    send: '保存并使用',
    path: 'addMemberAddress',
    sent: {
      contactName: '王芳',
      contactPhone: '13900000009',
      detailAddress: '东长安街 1 号',
      provinces: '北京市',
      isDefault: true,
    },
    done: '操作成功',
  },
  'an address of the points shop': {
    at: '/pagesShop/address/create',
    choose: chooseRegion('省市区县、乡镇等'),
    fields: { 收货人: '王芳', 手机号码: '13900000009', 详细地址: '东长安街 1 号' },
    send: '保存',
    path: 'appAddress/add',
    sent: { name: '王芳', phone: '13900000009', address: '东长安街 1 号' },
    done: '新增成功',
  },
  'a parcel with returned goods': {
    at: '/pagesMall/view/refund/returnAndRefundList?state=1',
    async open(app) {
      const card = app.screen.getByRole('article').filter({ hasText: '手机支架' })
      await card.getByRole('button', { name: '查看详情' }).click()
      await press(app, '填写物流单号')
    },
    async choose(app) {
      await app.screen.getByRole('button', { name: /物流公司/ }).click()
      // Waits for the list of companies before reloading, so that the reload hits that page and
      // not the form. The choice made afterwards must still find its way back into the form.
      await expect.poll(app.route).toBe('pagesMall/view/logistics/logisticsCompany')
      await app.page.reload()
      await press(app, '天山快递')
    },
    fields: { 物流单号: 'TS2026' },
    shows: '天山快递',
    send: '提交',
    path: '/after/sale/deliverGoods',
    sent: { logisticsNumber: 'TS2026' },
    done: '提交成功',
  },
  'an invoice': {
    at: '/pagesInvoice/index',
    async open(app) {
      // Ticks the first two orders one after the other, so the second tap starts after the first
      // is done.
      for (const place of [0, 1]) await app.screen.getByRole('checkbox').nth(place).click()
      await press(app, '下一步')
    },
    async choose(app) {
      await press(app, '选择')
      // Counting starts at 0, so this is the second title in the list, and the request must name
      // it as `invoiceid` 2.
      await app.page.getByRole('radio').nth(1).click()
    },
    fields: { 发票邮箱: 'fleet@example.com', 备注: text },
    send: '申请开票',
    path: '/invoice/userInvoiceing',
    sent: { invoiceid: 2, email: 'fleet@example.com', remark: text },
    done: '提交成功',
  },
  'an invoice title of the mall': {
    at: '/pagesMall/view/invoice/myInvoice?isVatInvoice=1',
    async choose(app) {
      // None of these four taps leaves a field to read again. Whether they survive the reload
      // shows in the request, through the title type and the invoice content.
      await press(app, '需要')
      await press(app, '商品类别')
      await app.screen.getByRole('switch', { name: '新增发票内容' }).click()
      await app.screen.getByRole('tab', { name: '企业' }).click()
    },
    fields: { 单位名称: '天山好物商贸有限公司', 税号: '91650104MA77K8L92M', 收票邮箱: 'fleet@example.com' },
    send: '确定',
    path: 'memberInvoice/add',
    sent: { titleType: '2', invoiceContent: '2', taxCode: '91650104MA77K8L92M' },
    done: '新增发票成功！',
  },
  'an order of the points shop': {
    at: '/pagesShop/store/index',
    async open(app) {
      await app.screen.getByRole('button', { name: /^增加/ }).first().click()
      await app.page.getByRole('button', { name: '加入购物车', exact: true }).click()
      await press(app, '去结算')
    },
    fields: { 取件号码: '13900000009' },
    send: '立即支付',
    path: 'payOrderBase',
    sent: { phoneNumber: '13900000009' },
    done: '预约成功',
  },
}

// Every entry goes through the same course: fill in, reload, send with the answer lost, reload,
// send again. The taps of `open` and `choose` aren't repeated after a reload, so the page has to
// restore the result of both by itself.
for (const [name, { at, open, choose, fields, shows, send, path, sent, done }] of Object.entries(forms))
  test(`what was typed for ${name} is still there after a reload, and is sent only once`, async ({ app }) => {
    const { page, screen, sandbox } = app
    await app.openAs(member, at)
    await open?.(app)
    await choose?.(app)
    await fill(app, fields)
    const comesBack = async () => {
      await page.reload()
      for (const [label, entry] of Object.entries(fields)) await expect(screen.getByLabel(label)).toHaveValue(entry)
      if (shows) await expect(screen.getByText(shows)).toBeVisible()
    }
    await comesBack()
    // The request is accepted but its answer is lost, and the delay of a minute keeps it open
    // during the reload. The app can't have learned the result when the form comes back.
    await sandbox.rule({ path, lose: true, delay: 60_000, times: 1 })
    await press(app, send)
    await expect.poll(() => sandbox.requests(path)).toHaveLength(1)
    await comesBack()
    // The second tap must end with the message of success, although nothing new is sent: `others`
    // holds the requests after the first and has to be empty.
    await press(app, send)
    await expect(page.getByText(done).first()).toBeVisible()
    const [{ data }, ...others] = await sandbox.requests(path)
    expect(data).toMatchObject(sent)
    expect(others).toEqual([])
  })

test('a member who corrects an order after a lost answer reads that it was already accepted', async ({ app }) => {
  const { at, open, fields, send, path } = forms['an order of the points shop']!
  await app.openAs(member, at)
  await open!(app)
  await fill(app, fields)
  await app.sandbox.rule({ path, lose: true, delay: 60_000, times: 1 })
  await press(app, send)
  await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
  await app.page.reload()
  // Changes the number after the first order has arrived. The app may neither send the corrected
  // order as a second one nor pretend that the correction counted, so it tells the member that the
  // earlier one was accepted.
  await fill(app, { 取件号码: '13900000006' })
  await press(app, send)
  await expect(app.page.getByText('已有一次提交生效，请核对内容')).toBeVisible()
  expect(await app.sandbox.requests(path)).toHaveLength(1)
})

// This time there is no reload before sending, so the refund still has its photo and its request
// must contain the picture's address. The title has no photos and adds nothing.
for (const [name, photos] of [
  ['a refund of the points shop', { refundFiles: expect.stringMatching(/^\["http.+"\]$/) }],
  ['an invoice title', {}],
] as const)
  test(`the form for ${name} no longer holds what was sent, even after an immediate reload`, async ({ app }) => {
    const { at, open, choose, fields, send, path, sent, done } = forms[name]!
    await app.openAs(member, at)
    await open?.(app)
    await choose?.(app)
    await fill(app, fields)
    // Reloads the page at the very moment the message of success appears, which leaves the app no
    // time to tidy up later. The observer has to be in place before the tap, and it disappears
    // with the old document, so it can't reload again.
    await app.page.evaluate(text => {
      const look = () => document.body.textContent.includes(text) && location.reload()
      new MutationObserver(look).observe(document.body, { subtree: true, childList: true, characterData: true })
    }, done)
    // The wait for the load starts before the tap, because the reload may follow so quickly that
    // it would otherwise be missed.
    const dropped = app.page.waitForEvent('load')
    await press(app, send)
    await dropped
    for (const label of Object.keys(fields)) await expect(app.screen.getByLabel(label)).not.toHaveValue(fields[label]!)
    expect((await app.sandbox.requests(path))[0].data).toMatchObject({ ...sent, ...photos })
  })

// The last value is what the form should hold after the login: the text for the member who wrote
// it, and nothing for someone else.
for (const [who, phone, found] of [
  ['the same member', member, text],
  ['no other member', colleague, ''],
] as const)
  test(`after a new login, ${who} finds the complaint that couldn’t be sent`, async ({ app }) => {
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
      // Keeps the original methods and still calls them, so storage works as before and is merely
      // watched. Both kinds of web storage share this prototype, so a copy written to either one
      // is noticed.
      const { setItem, removeItem } = Storage.prototype
      let hasEnded = false
      Object.assign(globalThis, { leaks: [] })
      Storage.prototype.removeItem = function (key) {
        // Removing the saved form marks the end of the session and the mark stays set. Writing the
        // complaint before that moment is normal, and after it counts as a leak.
        hasEnded ||= key === 'feedbackForm'
        removeItem.call(this, key)
      }
      Storage.prototype.setItem = function (key, value) {
        if (hasEnded && value.includes(written)) (globalThis as unknown as { leaks: string[] }).leaks.push(key)
        setItem.call(this, key, value)
      }
    }, text)
    // Sending starts with this request, and holding its answer gives time to end the session in
    // between. When the answer is let through, the complaint itself meets the expired session.
    const answer = await app.hold('findComplaintRecordPage', 1)
    await press(app, '提交意见')
    await expect.poll(() => sandbox.requests('findComplaintRecordPage')).toHaveLength(1)
    await sandbox.do('expireSession')
    answer()
    await expect(page.getByText('发送失败，请稍后再试')).toBeVisible()
    await expect.poll(app.route).toBe(account)
    // The list survives until here because the app changed to the login without loading a new
    // document. It must be empty, and the saved form must be gone from the storage as well.
    expect(
      await page.evaluate(() => [(globalThis as unknown as { leaks: string[] }).leaks, 'feedbackForm' in localStorage]),
    ).toEqual([[], false])
    await logIn(app, phone)
    await open()
    await expect(screen.getByLabel('请描述您的问题')).toHaveValue(found)
    // The notice goes with the text: the member who gets the complaint back is told about the lost
    // photo, while another member must see neither.
    await expect(screen.getByText('图片未能保留')).toHaveCount(found ? 1 : 0)
    if (!found) {
      // After another member's login, the complaint is gone for its own member, too.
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
    // The first of the two is the one refused for the expired session, the second the one sent
    // after the login.
    expect(await sandbox.requests('addComplaintRecord')).toHaveLength(2)
  })

/**
 * A row for checkouts that end at the login because the session is over. The two addresses let a
 * test compare the store where something was typed with another one.
 */
interface Order {
  /** The addresses at which an order begins, in two stores. */
  at: [first: string, second: string]
  /**
   * Leads from the address to the checkout form. It is run again after the login for either store,
   * so it must work from a freshly opened page.
   */
  order: (app: App) => Promise<unknown>
  field: string
  /** What the member types for the order, and what the field holds before that. */
  told: string
  blank: string
  send: string
  /** How many taps on the button open the login: visitors may see some checkouts. */
  taps?: number
  path: string
  /**
   * The field of the request in which the typed text must arrive.
   */
  name: string
}

const increase = (app: App) => app.screen.getByRole('button', { name: /^增加/ }).first().click()

const orders: Record<string, Order> = {
  'a meal': {
    at: ['/pagesShop/menu/index?id=2421', '/pagesShop/menu/index?id=2401'],
    async order(app) {
      await increase(app)
      await press(app, '去结算')
    },
    field: '备注',
    told: '三号桌，不要香菜',
    blank: '',
    send: '立即支付',
    path: 'saveOrderDiscountInfo',
    name: 'remark',
  },
  'a table meal': {
    at: [
      '/pagesShop/servicearea/shopDetail?code=G30-12B&goodsId=2421901',
      '/pagesShop/servicearea/shopDetail?code=G30-12B&goodsId=2401901',
    ],
    // Both addresses of this entry carry the same code and differ in the goods alone, so the code
    // isn't enough to tell the two orders apart.
    order: app => press(app, '立即预约'),
    field: '备注',
    told: '三号桌，不要香菜',
    blank: '',
    send: '立即预约',
    path: 'saveOrderDiscountInfo',
    name: 'remark',
  },
  'an order of the points shop': {
    at: ['/pagesShop/store/index?shopId=802308', '/pagesShop/store/index?shopId=802409'],
    order: forms['an order of the points shop']!.open!,
    field: '取件号码',
    told: '13900000009',
    blank: member,
    send: '立即支付',
    taps: 2,
    path: 'payOrderBase',
    name: 'phoneNumber',
  },
}

for (const [what, { at, order, field, told, blank, send, taps = 1, path, name }] of Object.entries(orders))
  test(`after a new login, what was typed for ${what} is there again, but only at the same store`, async ({ app }) => {
    const { page, screen, sandbox } = app
    // Stops the date at noon of a fixed day, so that what the checkouts offer doesn't depend on
    // when the tests run. Timers go on as usual.
    await page.clock.setFixedTime('2026-03-05T12:00+08:00')
    const [first, second] = at
    await app.openAs(member, first)
    await order(app)
    await screen.getByLabel(field).fill(told)
    await app.answers()
    await sandbox.do('expireSession')
    // Some checkouts need a second tap before the login opens. Between taps the test lets the
    // answers come in, so that the next tap meets a settled page.
    for (let tap = 0; tap < taps; tap++) {
      await press(app, send)
      await app.answers()
    }
    await expect.poll(app.route).toBe(account)
    await logIn(app, member)
    // The other store comes first on purpose: it must show its usual content, and visiting it must
    // not use up the text that belongs to the first store.
    for (const [url, found] of [
      [second, blank],
      [first, told],
    ] as const) {
      await page.evaluate(hash => (location.hash = hash), url)
      await order(app)
      await expect(screen.getByLabel(field)).toHaveValue(found)
      // Earlier requests to this path may already be in the list, so their number becomes the
      // index of the one that follows. Until it arrives the entry is undefined, and the poll
      // simply tries again.
      const before = (await sandbox.requests(path)).length
      await press(app, send)
      await expect.poll(async () => (await sandbox.requests(path))[before]?.data[name]).toBe(found)
    }
  })

test('after a new login, points chosen for goods in the mall’s cart aren’t spent on other goods', async ({ app }) => {
  const { page, screen, sandbox } = app
  const cart = '/pagesMall/view/cart/cart'
  // Matches the beginning of the name, so the tap works whatever follows the word on the button.
  const settle = () => screen.getByRole('button', { name: /^结算/ }).click()
  const points = screen.getByRole('button', { name: '积分抵现' })
  await app.openAs(member, cart)
  await settle()
  await points.click()
  await page.getByRole('checkbox', { name: /使用200积分/ }).click()
  await page.getByRole('button', { name: '确定' }).click()
  // The 200 points are worth 2 yuan here, and the same discount serves further down as the sign
  // that they are being spent.
  await expect(points).toContainText('-￥2')
  await app.answers()
  await sandbox.do('expireSession')
  // The mall has sessions of its own, which are ended as well, so that submitting the order leads
  // to the login.
  await sandbox.do('endMallSessions')
  await press(app, '提交订单')
  await expect.poll(app.route).toBe(account)
  await logIn(app, member)
  await page.evaluate(hash => (location.hash = hash), cart)
  // Changes the goods by one chair, waits for the answers and goes to the checkout, so the amount
  // there belongs to the new choice.
  const toggleChair = async () => {
    await screen.getByRole('checkbox', { name: '折叠露营椅' }).click()
    await app.answers()
    await settle()
  }
  // With the chair toggled these are other goods, so the points must merely be offered. Toggling
  // it again restores the original choice, and the discount of 2 yuan has to return with it.
  await toggleChair()
  await expect(points).toContainText('可用积分')
  await app.page.goBack()
  await toggleChair()
  await expect(points).toContainText('-￥2')
})
