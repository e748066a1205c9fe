/*
 * Follows coupons through the wallet, the counter, the list for meals and the mall, and the gift
 * to a friend, checking the lists that members see after each step. The tests share the lookups
 * `tab` and `coupon`; `scan` reads a code from the screen, and the sandbox's `useCode` spends it
 * as a till would. For gifts, `give` returns the address from the copied message, and
 * `openOnPhoneOf` then starts the app as somebody else at that address. The order matters there:
 * the address must be copied before the giver's session is replaced.
 */
import { type App, colleague, expect, member, test } from './app'
import { scan } from './scanner'

const wallet = '/pagesMember/coupon/index'
/**
 * A string matches part of a tab's label, while the patterns passed in below are mostly anchored
 * at the start and leave the count after the name open, as in 正常(31).
 */
const tab = (app: App, name: string | RegExp) => app.screen.getByRole('tab', { name })
/**
 * Several coupons can contain the same text, so callers either take the first one or check how
 * many there are.
 */
const coupon = (app: App, name: string) => app.screen.getByRole('article').filter({ hasText: name })

test('a member can redeem the code of a coupon only once', async ({ app }) => {
  const code = await app.sandbox.do<string>('couponCode')
  await app.openAs(member, wallet)
  // Asking for a digit from 1 to 9 makes this wait until the count has loaded; a 0 shown in the
  // meantime would spoil the sum below, where 31 must become 32.
  const before = await tab(app, /^正常\([1-9]/).innerText()
  const field = app.screen.getByPlaceholder('请输入优惠券兑换码')
  const redeem = app.screen.getByRole('button', { name: '兑换', exact: true })
  await redeem.click()
  await expect(app.page.getByText('请输入兑换码')).toBeVisible()
  await field.fill(code)
  // The `lose` rule strikes a single exchange. The one press that follows must nevertheless end
  // with the success message, an empty field and exactly one more coupon.
  await app.sandbox.rule({ path: '/gift/exchangeCouponCode', lose: true, times: 1 })
  await redeem.click()
  await expect(app.page.getByText('兑换成功')).toBeVisible()
  await expect(field).toHaveValue('')
  await expect(coupon(app, '加油满200减20（兑换）')).toBeVisible()
  await expect(tab(app, `正常(${Number(before.match(/\d+/)![0]) + 1})`)).toBeVisible()
  await field.fill(code)
  await redeem.click()
  await expect(app.page.getByText('该兑换码已被使用')).toBeVisible()
  // A refused code stays in the field, whereas a redeemed one was cleared from it above.
  await expect(field).toHaveValue(code)
})

test('a member sees the coupons of the tabs that they have chosen, even when answers come late', async ({ app }) => {
  await app.openAs(member, wallet)
  await expect(tab(app, /^(正常|全部)/)).toHaveText(['正常(31)', '全部(31)'])
  const all = app.screen.getByRole('article')
  // Each kind is paired with the coupons it must list, in order and without extras. The remaining
  // time is matched as 4\d小时 because it shrinks while the tests run.
  for (const [kind, names] of [
    [/^通用券/, [/^通用【2张】油气\/充值通用券油气满100元减5元，充值满500元送20元.*可转赠/]],
    [/^礼品券/, [/现磨咖啡/, /途憩保温杯/, /货车停车时效券/, /^次数券标准洗车礼品券.*剩余可使用次数:3次/]],
    [/^商品券/, [/现磨咖啡兑换券/, /^8折【1张】瓶装水3件8折满3量可使用/]],
    [/^洗车券/, [/洗车月卡/, /标准洗车券/]],
    [/^充值券/, [/^10元【1张】充值赠送券满500元可使用剩余4\d小时\d+分可用/, /新客充值礼/]],
  ] as const) {
    await tab(app, kind).click()
    // `as const` makes the names a readonly tuple, and the spread turns it into an ordinary array
    // for the assertion.
    await expect(all).toHaveText([...names])
  }
  // The member has used no coupon of this kind yet, so the list changes to all kinds.
  await tab(app, /^已使用/).click()
  await expect(tab(app, /^全部/)).toHaveAttribute('aria-selected', 'true')
  await expect(coupon(app, '丝路面馆满减券')).toContainText('已使用')

  // The delay makes the answers to the next three taps overlap. The last tap, 服务劵, decides what
  // the list must show.
  await app.sandbox.rule({ path: '/coupon/getCouponPage', delay: 1200 })
  await tab(app, /^洗车券/).click()
  await tab(app, /^正常/).click()
  await tab(app, /^服务劵/).click()
  await expect(coupon(app, '丝路面馆满减券')).toBeVisible()
  await app.answers()
  // The list is checked again after `app.answers()`, since an answer to an earlier tap could
  // arrive last and replace the right coupons.
  await expect(app.screen.getByRole('article')).toHaveCount(3)
  await tab(app, /^商品券/).click()
  await tab(app, /^便利店券/).click()
  await expect(coupon(app, '便利店满20减3')).toBeVisible()
  await tab(app, /^已过期/).click()
  await expect(coupon(app, '便利店满20减3')).toContainText('已过期')
  // Changing from usable to expired coupons keeps the chosen kind here because it has an expired
  // coupon, unlike the case of 已使用 above, which fell back to 全部.
  await expect(tab(app, /^便利店券/)).toHaveAttribute('aria-selected', 'true')
  await coupon(app, '便利店满20减3').click()
  await expect(app.screen).toContainText(
    /￥3自提便利店满20减3.*已过期\d+使用规则满20\.00元可用有效期限有效期 20.*使用须知.*可用门店/,
  )
})

test('a member’s coupons can be read at the counter, and then show as used', async ({ app }) => {
  const { page, sandbox, screen } = app
  await app.openAs(member, wallet)
  const noodles = coupon(app, '丝路面馆满减券')
  await expect(noodles).toHaveText(/^￥6满减券.*满30\.00元可用有效期20\d\d-/)
  await noodles.getByRole('button', { name: '出示券码' }).click()
  const popup = page.getByRole('dialog')
  await expect(popup).toContainText('满30.00元可用')
  // The code is spent while the popup is still open, so closing it has to bring the list up to
  // date.
  await sandbox.do('useCode', { code: await scan(popup.getByRole('img', { name: '二维码' })) })
  await popup.getByRole('button', { name: '关闭' }).click()
  await expect(noodles).toHaveCount(0)

  const tyres = coupon(app, '轮胎保养折扣券')
  const notes = tyres.getByRole('button', { name: '详细信息' })
  await notes.click()
  await expect(tyres).toContainText('使用说明：1、优惠券仅限在规定平台和场景中使用。')
  await notes.click()

  // Each row holds the coupon, the alternative text of its code, the terms to look for and the
  // state after one use. 标准洗车券 starts with two uses, so one scan leaves 剩余1次 rather than 已使用.
  for (const [name, code, terms, used] of [
    ['标准洗车券', '洗车码', ['次数券标准洗车券剩余2次', '不可与其他优惠活动叠加使用'], '剩余1次'],
    ['现磨咖啡兑换券', '条形码', ['拿铁（中杯）', '向兑换人员出示二维码即可兑换'], '已使用'],
    [
      '轮胎保养折扣券',
      '二维码',
      ['8.5折折扣券', /有效期 20\d\d-.* - 20/, '满2件可用', '请提前一天电话预约', '驿站养车中心,达坂城汽修'],
      '已使用',
    ],
    ['便利店满20减3', '二维码', ['￥3自提', '满20.00元可用', '到店后向收银员出示条形码', '天山好物集市'], '已使用'],
  ] as const) {
    await coupon(app, name).click()
    const image = screen.getByRole('img', { name: code })
    await expect(image).toBeVisible()
    for (const text of terms) await expect(screen).toContainText(text)
    await sandbox.do('useCode', { code: await scan(image) })
    // The coupon's page stays open while the code is spent elsewhere; coming back to the app must
    // refresh it without a reload.
    await app.lookAway()
    await expect(coupon(app, name)).toContainText(used)
    // The next coupon is looked up in the wallet, so each round has to return there.
    await page.goBack()
  }
})

test('each tab of the coupons for meals and for the mall lists its own', async ({ app }) => {
  const { screen } = app
  await app.openAs(member, '/pagesLz/coupon/list')
  // 已过期 appears twice on purpose: before 商城 it lists expired meal coupons, and after it those of
  // the mall. The order of the rows therefore matters.
  for (const [state, texts] of [
    ['未生效', [/^15\.00元返乡暖心餐券满60元可用20.*未生效$/]],
    ['已过期', [/^9折自驾出行券.*已过期$/]],
    ['已失效', [/^5\.00元门店停业券.*已失效$/]],
    ['未使用', [/^3\.00元餐饮满减券 3元满10元可用/, /满50减8元/, /司机关怀券/]],
    ['商城', []],
    ['已过期', [/^¥20\.00满减券全部商品可用满199元可用20.*已过期/, /^8\.0折折扣券干果坚果、蜂蜜果酱可用/]],
  ] as const) {
    await tab(app, state).click()
    await expect(tab(app, state)).toHaveAttribute('aria-selected', 'true')
    // An empty array would demand a list without articles, so for 商城 only the selection of the tab
    // is checked.
    if (texts.length) await expect(screen.getByRole('article')).toHaveText([...texts])
  }
  await tab(app, '未使用').click()
  const dates = coupon(app, '和田大枣旗舰店指定商品可用').first()
  await dates.getByRole('button', { name: '使用规则' }).click()
  await expect(dates).toContainText('限店铺内指定商品使用。')
  await dates.getByRole('button', { name: '立即使用' }).click()
  const goods = /若羌灰枣|和田玫瑰花酱|和田六星骏枣礼袋/
  // Using the same pattern three times fixes the number of goods at three but leaves their order
  // open.
  await expect(screen.getByRole('article')).toHaveText([goods, goods, goods])
  await app.page.goBack()
  await coupon(app, '干果坚果、蜂蜜果酱可用').first().getByRole('button', { name: '立即使用' }).click()
  await expect(screen.getByRole('article').nth(1)).toContainText('薄皮核桃')
})

test('a member who comes back to a coupon’s page sees that the coupon has been used', async ({ app }) => {
  await app.openAs(member, '/pagesMember/coupon/detail?ucid=31')
  await app.screen.getByRole('button', { name: '立即使用' }).click()
  await expect(app.screen.getByText('我的账户')).toBeVisible()
  // The change is installed only after the page has shown the unused coupon. Going back must
  // trigger a new request, whose answer differs in `isuse` alone.
  await app.page.route('**/coupon/getCouponDetails', async route => {
    const response = await route.fetch()
    const body = await response.json()
    await route.fulfill({ response, json: { ...body, data: { ...body.data, isuse: 1 } } })
  })
  await app.page.goBack()
  await expect(coupon(app, '充值赠送券')).toContainText('已使用')
  await expect(app.screen.getByRole('button', { name: '立即使用' })).toHaveCount(0)
})

/** Starts the app anew on the phone of another member, or of a visitor. */
async function openOnPhoneOf(app: App, phone: string | undefined, path: string) {
  // Without a phone the token is undefined, and `JSON.stringify` drops such a property, so `{}` is
  // stored and the app starts without a login.
  const token = phone && (await app.sandbox.do<string>('login', { phone }))
  // Storage belongs to an origin, so this has to run before the page leaves the app for the blank
  // page.
  await app.page.evaluate(value => localStorage.setItem('tuqiData', JSON.stringify({ vuex_token: value })), token)
  // Addresses of the app can differ in the hash alone, which would not reload it. The detour makes
  // it start afresh and read the new token.
  await app.page.goto('about:blank')
  await app.open(path)
}

/** The address that a member sends to a friend. */
async function give(app: App): Promise<string> {
  await app.screen.getByRole('button', { name: /^转赠好友/ }).click()
  await expect(app.page.getByText('链接已复制')).toBeVisible()
  const text = await app.copied()
  expect(text).toMatch(/^你的好友送你[一12]张优惠券/)
  // Keeps what follows the first #, which is the form `app.open` takes: a text ending in `#/a?b=1`
  // yields `/a?b=1`.
  return text.slice(text.indexOf('#') + 1)
}

test.describe('giving coupons to a friend', () => {
  test.use({ permissions: ['clipboard-read', 'clipboard-write'] })

  const take = (app: App) => app.screen.getByRole('button', { name: '立即领取' })

  // Passes the real member on with only the name changed. It must be called before the app starts,
  // or the true name may already be loaded.
  const nameMember = (app: App, name: string) =>
    app.page.route('**/getMemberInfo', async route => {
      const response = await route.fetch()
      const body = await response.json()
      await route.fulfill({ response, json: { ...body, data: { ...body.data, name } } })
    })

  test('a friend can claim a given coupon only once, and the giver no longer has it', async ({ app }) => {
    // Both % and & have a meaning in addresses, so this name reaches the friend intact only if it
    // is encoded and decoded properly on the way.
    const name = '100%真&诚'
    await nameMember(app, name)
    await app.openAs(member, wallet)
    await coupon(app, '加油满300减18').click()
    for (const text of [
      /¥18加油满300减18满300元可使用20\d\d\.[\d.: ]+ - 20\d\d\.[\d.: ]+使用规则满300元（该金额为订单金额）减18元本优惠/,
      /有效期限优惠券有效期：20\d\d-.+可用品类92#,95#,98#使用说明仅限在站内扫码加油时使用.+可用站点.+站,.+站/,
      '转赠好友立即使用',
    ])
      await expect(app.screen).toContainText(text)
    const address = await give(app)
    await app.screen.getByRole('button', { name: '展开' }).click()
    await expect(app.screen.getByRole('button', { name: '收起' })).toBeVisible()
    await app.screen.getByRole('button', { name: '立即使用' }).click()
    await expect(app.screen.getByRole('heading', { name: '我要加油' })).toBeVisible()

    // The friend's first look at the coupon fails with a 502, so the gift must still be there
    // after a tap on 重新加载.
    await app.sandbox.rule({ path: '/coupon/getCouponDetails', status: 502, times: 1 })
    await openOnPhoneOf(app, colleague, address)
    await app.screen.getByRole('button', { name: '重新加载' }).click()
    await expect(app.screen.getByText(`您的好友“${name}”送你一张优惠券`)).toBeVisible()
    await expect(coupon(app, '加油满300减18')).toHaveText(/^¥18加油满300减18满300元减18元有效期：20\d\d-/)
    await expect(app.screen).toContainText(/使用规则满300元.+可用品类92#.+可用站点.+站/)
    // The double click sends two taps in quick succession; the request count below proves that
    // only the first led to a claim.
    await take(app).dblclick()
    await expect(app.page.getByText('领取成功')).toBeVisible()
    await expect(take(app)).toBeDisabled()
    expect(await app.sandbox.requests('/coupon/increaseCoupon')).toHaveLength(1)

    // A fresh start makes the button usable again, so this time the refusal has to come as a
    // message after the tap.
    await openOnPhoneOf(app, colleague, address)
    await take(app).click()
    await expect(app.page.getByText('您已领取过该优惠券')).toBeVisible()
    await openOnPhoneOf(app, colleague, wallet)
    await expect(coupon(app, '加油满300减18')).toHaveCount(2)
    await openOnPhoneOf(app, member, wallet)
    // Waiting for another coupon first proves that the list has loaded. A count of zero would also
    // hold for a list that is still empty.
    await expect(coupon(app, '加油满200减10').first()).toBeVisible()
    await expect(coupon(app, '加油满300减18')).toHaveCount(0)
  })

  test('a friend gets both coupons that the giver’s list shows as one entry', async ({ app }) => {
    // With an empty name the invitation falls back to 林间小路, as the friend's page shows below.
    await nameMember(app, '')
    await app.openAs(member, wallet)
    await coupon(app, '【2张】油气/充值通用券').click()
    await expect(app.screen.getByRole('button', { name: '转赠好友（共2张）' })).toBeVisible()
    // The argument is evaluated first, so the address is copied while the giver is still logged
    // in.
    await openOnPhoneOf(app, colleague, await give(app))
    await expect(app.screen.getByText('您的好友“林间小路”送你2张优惠券')).toBeVisible()
    await take(app).click()
    await expect(app.page.getByText('领取成功')).toBeVisible()
    await openOnPhoneOf(app, colleague, wallet)
    // The giver's single entry stood for two coupons, and the friend's wallet lists them
    // separately.
    await expect(coupon(app, '【2张】油气/充值通用券')).toHaveCount(2)
    await openOnPhoneOf(app, member, wallet)
    await expect(coupon(app, '加油满200减10').first()).toBeVisible()
    await expect(coupon(app, '【2张】油气/充值通用券')).toHaveCount(0)
  })

  test('a friend who has to log in first can then claim a coupon for a partner’s shop', async ({ app }) => {
    await app.openAs(member, wallet)
    await tab(app, /^服务劵/).click()
    await coupon(app, '轮胎保养折扣券').click()
    await expect(app.screen.getByText('驿站养车中心')).toBeVisible()
    const address = await give(app)
    // A back end may show the coupon to members only.
    await app.sandbox.rule({ path: '/coupon/getCouponStoreDetail', fail: { msg: '请先登录' }, times: 1 })
    await openOnPhoneOf(app, undefined, address)
    await expect(app.screen.getByText('请先登录')).toBeVisible()
    // The refused shop details don't block the claim button. Its first tap leads to the login, and
    // after that the claim has to be tapped again.
    await take(app).click()
    await app.screen.getByPlaceholder('请输入手机号').fill(colleague)
    await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
    await app.screen.getByRole('button', { name: '登录', exact: true }).click()
    await take(app).click()
    await expect(app.page.getByText('领取成功')).toBeVisible()
    await app.page.goBack()
    // Going back after the claim must lead home, not to the login form that was passed on the way.
    await expect.poll(app.route).toBe('pages/home/index')
  })
})
