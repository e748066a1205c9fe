/*
 * Checks that an action is neither done twice nor wrongly reported as done when its request or its
 * answer gets lost. Tables describe the actions as data: the page to start from, the path of the
 * request, the taps that lead to it and the text that proves success. The loops below turn their
 * entries into tests, which first make the sandbox disturb the request and then count how often it
 * was sent. `lose` lets the back end do the work without an answer, while `drop` makes the request
 * itself get lost. Several tests pick entries of `changes` by name, so a renamed entry has to be
 * renamed there as well.
 */
import { colleague, expect, member, photo, test, type App } from './app'

interface Change {
  /**
   * Who performs the change; the loops fall back on `member` if it is left out.
   */
  who?: string
  /**
   * The address with its leading slash and query. Some tests derive the expected route from it.
   */
  at: string
  /** The path of the request. The back end does the work, but the answer gets lost. */
  path: string
  /**
   * Goes from the page at `at` up to the tap that sends the request. The restart test calls it
   * again after a reload, so an entry used there must not depend on anything left from the first
   * run.
   */
  make: (app: App) => Promise<void>
  /**
   * Matched as an exact text, so it has to be the complete message.
   */
  done: string
}

/**
 * Searches the whole page and not just `app.screen`, since dialogs and their buttons have to be
 * found too.
 */
const tap = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()
const fill = (app: App, name: string, text: string) => app.screen.getByLabel(name).fill(text)
const openFirst = (app: App) => app.screen.getByRole('article').first().getByRole('heading').click()

/**
 * A tap on the first position opens the keyboard, and then each character of the plate is one tap.
 * `last` picks the key if a button with the same text comes earlier in the page.
 */
async function typePlate(app: App, plate: string) {
  await app.page
    .getByRole('button', { name: /^第1位/ })
    .first()
    .click()
  for (const key of plate) await app.page.getByRole('button', { name: key, exact: true }).last().click()
  await tap(app, '完成')
}

async function cancelFirst(app: App) {
  await app.screen.getByRole('button', { name: '取消订单' }).first().click()
  await tap(app, '确定取消')
}

/**
 * The payment has to be settled through `app.outside` before 已支付 is tapped, because the test
 * expects the app to report success right after that.
 */
async function payForDish(app: App) {
  await app.screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await app.screen.getByRole('button', { name: '去结算' }).click()
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await tap(app, '立即支付')
  await app.outside('支付成功')
  await tap(app, '已支付')
}

/**
 * The keys do two jobs: they begin the titles of the tests, and the lists further down use them to
 * find an entry.
 */
const changes: Record<string, Change> = {
  'a meal is ordered only once': {
    at: '/pages/shoppingcart/index',
    path: '/do/order/createBaseOrder',
    make: payForDish,
    done: '支付成功',
  },
  'an order of food is cancelled': {
    at: '/pagesLz/order/index?orderType=0&type=0',
    path: '/do/order/cancelBaseOrder',
    make: cancelFirst,
    done: '取消订单成功',
  },
  'an account is deleted': {
    at: '/pagesMember/info/index',
    path: '/do/user/memberLogout',
    async make(app) {
      await tap(app, '注销账号')
      await tap(app, '确认注销')
    },
    done: '账号已注销',
  },
  'a member’s phone number is changed': {
    at: '/pagesLz/setting/phone',
    path: '/do/user/updatePhone',
    async make(app) {
      await app.screen.getByPlaceholder('请输入您的新手机号码').fill('13900000009')
      await tap(app, '发送验证码')
      await app.screen.getByPlaceholder('请输入您的验证码').fill('123456')
      await tap(app, '确认提交')
    },
    done: '修改成功',
  },
  'an invoice for coupon packages is requested': {
    at: '/pagesInvoice/index',
    path: '/coupon/couponBagInvoice',
    async make(app) {
      await app.screen.getByRole('tab', { name: '券包开票' }).click()
      await app.screen.getByRole('checkbox').first().click()
      await tap(app, '下一步')
      await app.screen.getByPlaceholder('请输入或选择发票抬头').fill('林晓路')
      await tap(app, '申请开票')
    },
    done: '提交成功',
  },
  'an order of gift cards is cancelled': {
    at: '/pagesLz/order/index?orderType=2&type=1',
    path: '/do/giftCard/cancelGiftCardOrder',
    make: cancelFirst,
    done: '取消订单成功',
  },
  'a message reaches customer service only once': {
    at: '/pagesLz/customerservice/message',
    path: '/saveUserConsultDetails',
    // There is no message about success here: the mark 未读 at the sent text shows that it has
    // arrived.
    async make(app) {
      await app.screen.getByPlaceholder('请简短描述您的问题').fill('在吗')
      await tap(app, '发送')
    },
    done: '未读',
  },
  'a picture reaches customer service only once': {
    at: '/pagesLz/customerservice/message',
    path: '/saveUserConsultDetails',
    async make(app) {
      await tap(app, '更多')
      // The wait has to start before the tap that opens the file chooser, or the event could be
      // missed. It is awaited only afterwards, since awaiting it here would block the tap.
      const chooser = app.page.waitForEvent('filechooser')
      await tap(app, '相册')
      await (await chooser).setFiles(photo())
    },
    done: '未读',
  },
  'a complaint is sent only once': {
    at: '/pagesMember/customer/feedback',
    path: '/addComplaintRecord',
    async make(app) {
      await fill(app, '请描述您的问题', '母婴室的门锁坏了')
      await fill(app, '联系方式', member)
      await tap(app, '提交意见')
    },
    done: '意见提交成功',
  },
  'a store is reviewed only once': {
    at: '/pagesShop/periphery/detail?id=2401',
    path: '/createOrderComment',
    async make(app) {
      await tap(app, '去评分')
      await tap(app, '提交评价')
    },
    done: '评论成功',
  },
  'an order of the points shop is reviewed only once': {
    at: '/pagesShop/order/list?orderType=1&type=3',
    path: '/createOrderComment',
    async make(app) {
      await openFirst(app)
      await tap(app, '立即评价')
      await tap(app, '提交评价')
    },
    done: '评价成功',
  },
  'an order of a fuel station is reviewed': {
    at: '/pagesPayment/order/index?status=1',
    path: '/addOrderComments',
    async make(app) {
      await app.screen.getByRole('button', { name: '立即评价' }).first().click()
      await tap(app, '热情问好')
      await tap(app, '提交评价')
    },
    done: '评价成功',
  },
  'an invoice title is added only once': {
    at: '/pagesInvoice/addtitle',
    path: '/insertInvoiceLookUp',
    async make(app) {
      await fill(app, '发票抬头', '天山好物商贸有限公司')
      await fill(app, '发票税号', '91650104MA77K8L92M')
      await tap(app, '添加')
    },
    done: '新增成功',
  },
  'an invoice title is deleted': {
    at: '/pagesInvoice/headManagement',
    path: '/delInvoiceLookUp',
    async make(app) {
      await app.screen.getByRole('button', { name: '删除' }).first().click()
      await tap(app, '确认')
    },
    done: '删除成功',
  },
  'an invoice title of the mall is added only once': {
    at: '/pagesMall/view/invoice/myInvoice',
    path: '/memberInvoice/add',
    async make(app) {
      await tap(app, '需要')
      // The form for a new title appears only with this switch, so it comes before the fields.
      await app.screen.getByRole('switch', { name: '新增发票内容' }).click()
      await fill(app, '发票抬头', '马天成')
      await fill(app, '收票邮箱', 'ma@example.com')
      await tap(app, '确定')
    },
    done: '新增发票成功！',
  },
  'an invoice title of the mall is deleted': {
    at: '/pagesMall/view/invoice/myInvoice',
    path: '/memberInvoice/delete',
    async make(app) {
      await tap(app, '需要')
      // `press` focuses the button and sends the key, so the button has to react to the keyboard
      // as well.
      await app.screen.getByRole('button', { name: '删除' }).first().press('Enter')
    },
    done: '删除成功！',
  },
  'a car is added': {
    at: '/pagesLz/mine/car',
    path: '/bindingCar',
    async make(app) {
      await typePlate(app, '新AD54321')
      await tap(app, '电')
      await tap(app, '添加车辆')
    },
    done: '绑定成功',
  },
  'a car is deleted': {
    at: '/pagesLz/mine/carlist',
    path: '/deleteMemberCar',
    async make(app) {
      await app.screen.getByRole('button', { name: '删除' }).first().click()
      await tap(app, '确认')
    },
    done: '删除成功',
  },
  'a member gets the gifts for completing their profile': {
    at: '/pagesMember/information/index',
    path: '/participationActivities',
    async make(app) {
      await fill(app, '姓名', '林晓路')
      await app.screen.getByRole('button', { name: '出生日期' }).click()
      // Takes the date that the picker opens with; any date will do for a complete profile.
      await tap(app, '确认')
      await typePlate(app, '新B70365')
      await tap(app, '提交资料')
    },
    done: '你已获得以下奖励，请注意查收',
  },
  'a lost item is reported only once': {
    at: '/pagesLz/lostandfound/additems',
    path: '/addLostFound',
    async make(app) {
      await app.screen.getByRole('button', { name: '服务区' }).click()
      await app.screen.locator('.van-popup article').first().click()
      await app.screen.getByRole('button', { name: '物品分类' }).click()
      await tap(app, '保温杯')
      await tap(app, '确定')
      await tap(app, '提交')
    },
    done: '登记成功',
  },
  'the report of a lost item is withdrawn': {
    who: colleague,
    at: '/pagesLz/lostandfound/mine',
    path: '/updateLostFound',
    make: app => tap(app, '取消登记'),
    done: '已取消登记',
  },
  'a parking coupon is activated': {
    at: '/pagesMember/coupon/index',
    path: '/bingingCoupon',
    async make(app) {
      await app.screen.getByText('货车停车时效券').click()
      await tap(app, '立即激活')
      await typePlate(app, '新AD66688')
      await tap(app, '确定')
    },
    done: '剩余30天',
  },
  'goods are deleted from the mall’s cart': {
    at: '/pagesMall/view/cart/cart',
    path: '/cart/deleteCarts',
    async make(app) {
      await app.screen.getByRole('checkbox', { name: '途憩自营' }).click()
      await tap(app, '管理')
      await tap(app, '删除所选')
      await tap(app, '确定')
    },
    done: '删除成功！',
  },
  'a friend helps to cut a price': {
    at: '/pagesActivities/cutPrice/help?recordid=8401',
    path: '/partakeBargain',
    make: app => tap(app, '帮他砍一刀'),
    done: '你成功帮好友砍了 3.3元!',
  },
}

/**
 * These entries go through the restart test only. Their `done` texts therefore speak of the
 * earlier attempt, whose success the app finds out when the member tries again.
 */
const spendings: Record<string, Change> = {
  'the points for a gift are spent only once': {
    at: '/pagesMember/pointsmall/detail?id=605',
    path: '/gift/userGetGiftGoupon',
    make: app => tap(app, '立即兑换'),
    done: '上一次兑换已成功',
  },
  'a free draw in a lottery is used only once': {
    at: '/pagesActivities/activities/turntable?activityid=12',
    path: '/luck/start',
    make: app => tap(app, '开始抽奖'),
    done: '抽奖已完成，请在中奖记录查看',
  },
  'a coupon for several uses is used only once': {
    at: '/pagesMember/writeoff/index',
    path: '/coupon/confirmWriteOff',
    async make(app) {
      await app.screen
        .getByRole('article')
        .filter({ hasText: '标准洗车' })
        .getByRole('button', { name: '立即核销' })
        .click()
      await tap(app, '确定核销')
      // The button tapped before has the same text, so this one is looked up inside the dialog
      // that asks for confirmation.
      await app.page.getByRole('dialog').filter({ hasText: '请您仔细核对订单' }).getByText('确定核销').click()
    },
    done: '该券已使用，请工作人员核对后再兑换',
  },
}

interface Form {
  at: string
  path: string
  /** The path of the request with which the app looks up whether the form has arrived. */
  look: string
  /**
   * Prepares everything except `field`, and doesn't send the form: the test does both itself, once
   * with each text.
   */
  make: (app: App) => Promise<void>
  /** The placeholder of a field, and two texts for it, of which the first one arrives. */
  field: string
  texts: [string, string]
}

const forms: Record<string, Form> = {
  'an invoice': {
    at: '/pagesInvoice/index',
    path: '/invoice/userInvoiceing',
    look: '/invoice/findOrderInfo',
    async make(app) {
      await app.screen.getByRole('checkbox').nth(0).click()
      await app.screen.getByRole('checkbox').nth(1).click()
      await tap(app, '下一步')
    },
    field: '请输入或选择发票抬头',
    texts: ['天山车对', '天山车队'],
  },
  'a parcel with returned goods': {
    at: '/pagesMall/view/refund/returnAndRefundList?state=1',
    path: '/after/sale/deliverGoods',
    look: '/after/sale/detail',
    async make(app) {
      const card = app.screen.getByRole('article').filter({ hasText: '手机支架' })
      await card.getByRole('button', { name: '查看详情' }).click()
      await tap(app, '填写物流单号')
      await app.screen.getByRole('button', { name: /物流公司/ }).click()
      await tap(app, '天山快递')
    },
    field: '请填写物流单号',
    texts: ['TS2026', 'TS2027'],
  },
  'a refund of the points shop': {
    at: '/pagesShop/order/list?type=2',
    path: '/appRefundOrderRecord/apply',
    look: '/appOnlineDistributionOrder/info',
    async make(app) {
      await app.screen.getByRole('button', { name: '申请退款' }).first().click()
      await app.screen.getByRole('button', { name: '退款原因' }).click()
      await app.page.getByRole('radio').first().click()
      await tap(app, '确认')
    },
    field: '请输入电话号码',
    texts: ['13900000008', '13900000009'],
  },
}

for (const [name, { at, path, look, make, field, texts }] of Object.entries(forms))
  test(`a member who sends a corrected form for ${name} sees what has already arrived`, async ({ app }) => {
    await app.openAs(member, at)
    await make(app)
    const send = async (text: string) => {
      await app.screen.getByPlaceholder(field).fill(text)
      // The forms label their button in one of two ways. The anchors keep out longer names that
      // merely contain one of them.
      await app.screen.getByRole('button', { name: /^(提交|申请开票)$/ }).click()
    }
    // The first form takes effect without an answer. The delay leaves time to see the request and
    // to set the next rule before the app starts to look for the outcome.
    await app.sandbox.rule({ path, lose: true, delay: 1500, times: 1 })
    await send(texts[0])
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
    // Two lookups get no answer, so the app can't tell what has become of the form and says so.
    // After that the rule is used up, and the second attempt can find the first form.
    await app.sandbox.rule({ path: look, drop: true, times: 2 })
    await expect(app.page.getByText('网络异常，暂时查不到结果，请稍后再试')).toBeVisible()
    await send(texts[1])
    await expect(app.page.getByText('已有一次提交生效，请核对内容')).toBeVisible()
    // The member has to see the text that arrived, for example 天山车对, and not the correction they
    // have just typed.
    await expect(app.screen.getByText(texts[0], { exact: true })).toBeVisible()
    // The corrected form must not go out, as it would be a second one of its kind.
    expect(await app.sandbox.requests(path)).toHaveLength(1)
  })

test('a member can still correct their new phone number after an answer got lost', async ({ app }) => {
  // The entry's `make` already sends the number ending in 9, so the tap on 确认提交 below is the
  // second attempt.
  const { at, path, make } = changes['a member’s phone number is changed']!
  await app.openAs(member, at)
  await app.sandbox.rule({ path, lose: true, delay: 1500, times: 1 })
  await make(app)
  await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
  // The app would see the new number in the member's data. With this lookup dropped it can't, and
  // the outcome stays open.
  await app.sandbox.rule({ path: '/user/getMemberInfo', drop: true, times: 1 })
  await expect(app.page.getByText(/^网络异常/)).toBeVisible()
  await app.screen.getByPlaceholder('请输入您的新手机号码').fill('13900000008')
  await tap(app, '确认提交')
  // Unlike the forms above, the correction has to be sent: a later number simply replaces the
  // earlier one, so a second request is right here.
  await expect.poll(() => app.sandbox.requests(path)).toHaveLength(2)
  await app.answers()
  await app.open('/pagesMember/info/index')
  await expect(app.screen.getByText('13900000008')).toBeVisible()
})

for (const name of ['an account is deleted', 'a member’s phone number is changed'])
  test(`the app doesn’t say that ${name} if the request has got lost`, async ({ app }) => {
    const { at, path, make, done } = changes[name]!
    await app.openAs(member, at)
    // `drop` and not `lose`: the change isn't made, so the app would be wrong to announce it. The
    // delay leaves time to set the rule for the lookup.
    await app.sandbox.rule({ path, drop: true, delay: 1500 })
    await make(app)
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
    // The lookup is refused and not lost. For a deleted account in particular, a refusal could be
    // mistaken for proof that the account is gone.
    await app.sandbox.rule({ path: '/user/getMemberInfo', fail: { msg: '系统繁忙' } })
    await expect(app.page.getByText(/^网络异常/)).toBeVisible()
    // `toBeHidden` passes at once if the text doesn't exist yet, so it means something only after
    // the wait for the error message.
    await expect(app.page.getByText(done)).toBeHidden()
  })

/**
 * Two entries that also have to survive a restart. `as const` makes each pair a tuple, so the loop
 * can take it apart like the result of `Object.entries`.
 */
const keptForms = ['a complaint is sent only once', 'a lost item is reported only once'].map(
  name => [name, changes[name]!] as const,
)

for (const [name, { at, path, make, done }] of [...Object.entries(spendings), ...keptForms])
  test(`${name} although the app restarts before the answer`, async ({ app }) => {
    // A minute is far longer than the steps below need, so the answer can't arrive before the
    // reload.
    await app.sandbox.rule({ path, lose: true, delay: 60_000 })
    await app.openAs(member, at)
    await make(app)
    // Reloading before the request has been recorded could cancel it, and there would be no
    // earlier attempt to find.
    await expect.poll(() => app.sandbox.requests(path)).toHaveLength(1)
    await app.page.reload()
    // Repeats the whole action on the restarted app, which has to remember the first attempt and
    // look up its outcome instead of sending again. So one request is expected although `make`
    // runs twice.
    await make(app)
    await expect(app.page.getByText(done, { exact: true }).first()).toBeVisible()
    expect(await app.sandbox.requests(path)).toHaveLength(1)
  })

for (const [name, { who = member, at, path, make, done }] of Object.entries(changes))
  test(`${name} although the answer gets lost`, async ({ app }) => {
    await app.sandbox.do('offerAllInvoices')
    // Only the first answer gets lost. A repeated request would be answered normally and the app
    // would report success, so the text alone proves nothing: the count below tells the
    // difference.
    await app.sandbox.rule({ path, lose: true, times: 1 })
    await app.openAs(who, at)
    await make(app)
    // Texts such as 未读 can appear more than once on a page, hence `first`.
    await expect(app.page.getByText(done, { exact: true }).first()).toBeVisible()
    expect(await app.sandbox.requests(path)).toHaveLength(1)
  })

/** The path of the request with which the app looks up the earlier ones before it sends another. */
const looks = {
  'a message reaches customer service only once': '/getUserConsultDetailsPage',
  'a complaint is sent only once': '/findComplaintRecordPage',
  'a store is reviewed only once': '/getOrderCommentCount',
  'an invoice title of the mall is added only once': '/memberInvoice/list',
  'the report of a lost item is withdrawn': '/getLostFoundList',
}

for (const [name, look] of Object.entries(looks))
  test(`${name} although the app can’t load the earlier records`, async ({ app }) => {
    const { who = member, at, path, make, done } = changes[name]!
    await app.openAs(who, at)
    // Turns the address into a route: `/pagesShop/periphery/detail?id=2401` loses its slash and
    // its query and becomes `pagesShop/periphery/detail`.
    await expect.poll(app.route).toBe(at.slice(1).split('?')[0])
    await app.answers()
    // Set after the page has loaded, so that just the lookup before sending is hit, and not a
    // request that the page may need in order to show its records.
    await app.sandbox.rule({ path: look, drop: true })
    await make(app)
    await expect(app.page.getByText(done, { exact: true }).first()).toBeVisible()
    // Nothing has been lost before this attempt, so a failed lookup is no reason to hold the
    // action back: it goes out, exactly once.
    expect(await app.sandbox.requests(path)).toHaveLength(1)
  })

// `as const` keeps the names as literal types, which `looks[name]` needs in order to accept them
// as keys.
for (const [name, button] of [
  ['a store is reviewed only once', '提交评价'],
  ['the report of a lost item is withdrawn', '取消登记'],
  ['a complaint is sent only once', '提交意见'],
] as const)
  test(`after a lost answer, the app asks the member before it tries again: ${button}`, async ({ app }) => {
    const { who = member, at, path, make } = changes[name]!
    await app.openAs(who, at)
    await expect.poll(app.route).toBe(at.slice(1).split('?')[0])
    await app.answers()
    await app.sandbox.rule({ path: looks[name], drop: true })
    // Together with the rule above, this leaves the app in the dark: the action is done but
    // unanswered, and the lookup that could clear it up fails throughout the test.
    await app.sandbox.rule({ path, lose: true, times: 1 })
    await make(app)
    await expect(app.page.getByText('网络异常，暂时查不到结果，请稍后再试', { exact: true })).toBeVisible()
    const question = app.page.getByRole('dialog').filter({ hasText: '上一次操作的结果还不清楚' })
    // The number is the total after the answer. `make` has sent one request, 取消 leaves it at that,
    // and 确定 sends the second. Cancelling comes first, so the app also has to ask again at the
    // next tap.
    for (const [answer, sent] of [
      ['取消', 1],
      ['确定', 2],
    ] as const) {
      await tap(app, button)
      await question.getByRole('button', { name: answer, exact: true }).click()
      await expect(question).toBeHidden()
      // The count is read once and without polling, so a request set off by the answer needs its
      // time first.
      await app.answers()
      expect(await app.sandbox.requests(path)).toHaveLength(sent)
    }
  })
