/*
 * Checks the pages for inviting friends: the activities, the shared links, the invited friends and
 * the rewards. The first test plays both sides, with a second browser context for the friend, and
 * follows one recharge from a pending to a settled reward. The others open the pages with the
 * sandbox's own data, or make requests slow or fail to see how the app recovers. Many numbers
 * depend on each other across pages, so a change to the sandbox's friends or rewards affects
 * several assertions at once.
 */
import { type App, expect, member, test } from './app'

const recharging = '/pagesMember/distribution/activity?id=311'
const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })

// A recharge of 500 yuan by the friend earns the member 10 yuan and 50 points, which stay pending
// until the rewards are settled.
test('a member gets a commission when a friend they have invited recharges', async ({ app }) => {
  // A test can't operate the system's share dialog, so a replacement is installed before the
  // page's scripts run. It keeps the link on window, where the test reads it afterwards.
  await app.page.addInitScript(() => {
    const share = async ({ url }: ShareData) => void Object.assign(window, { shared: url })
    Object.defineProperty(navigator, 'share', { value: share })
  })
  await app.openAs(member, recharging)
  await button(app, '立即分享').click()
  await button(app, '分享给好友').click()
  await expect(button(app, '分享给好友')).toBeHidden()
  const link = await app.page.evaluate(() => (window as unknown as { shared: string }).shared)

  // A context of its own has separate storage, so the friend isn't logged in as the member.
  const context = await app.page.context().browser()!.newContext()
  const phone = await context.newPage()
  await phone.addInitScript(() => localStorage.setItem('agreeAppYSUS', 'true'))
  await phone.goto(link)
  await phone.getByPlaceholder('请输入手机号').fill('13900000777')
  await phone.getByPlaceholder('请输入6位验证码').fill('123456')
  // Has no limit on how often it applies, so the invitation keeps failing until the rule without
  // drop replaces it. The login itself succeeds, and the page must offer to load again instead of
  // losing the invitation.
  await app.sandbox.rule({ path: '/distributorPeople/inviteNow', drop: true })
  await phone.getByRole('button', { name: '登录', exact: true }).click()
  await phone.getByRole('button', { name: '重新加载' }).waitFor()
  await app.sandbox.rule({ path: '/distributorPeople/inviteNow' })
  await phone.getByRole('button', { name: '重新加载' }).click()
  await phone.getByRole('button', { name: '去充值' }).click()
  await phone.getByPlaceholder('手动输入充值金额').fill('500')
  await phone.getByRole('button', { name: '确认充值' }).click()
  await phone.getByRole('button', { name: '确认无误' }).click()
  await phone.getByRole('button', { name: '确认无误' }).click()
  await phone.frameLocator('iframe').getByRole('button', { name: '支付成功', exact: true }).click()
  await expect(phone.getByText('支付成功')).toBeVisible()
  await context.close()

  await app.open('/pagesMember/distribution/invite')
  await expect(app.screen.getByRole('article').first()).toHaveText(/途友0777\s*139\*{4}0777\s*已生效\s*邀请时间：20/)
  await app.open('/pagesMember/distribution/profits')
  await app.screen.getByRole('tab', { name: '待结算收益' }).click()
  await expect(app.screen.getByRole('article')).toContainText(/途友0777.*50分/s)
  await app.screen.getByRole('tab', { name: '佣金' }).click()
  await expect(app.screen.getByRole('article')).toContainText(/途友0777.*10元/s)
  await expect(app.screen).toContainText(/待获得佣金\(元\)\s*10\s*待获得积分\(分\)\s*50/)

  const commission = app.screen.locator('dl > div').filter({ hasText: '佣金' })
  await app.open('/pagesMember/distribution/index')
  await button(app, '我的推广').click()
  // The totals are the sum of settled and pending rewards: 43.2 and 10 make 53.2 yuan, 240 and 50
  // make 290 points.
  await expect(app.screen.locator('dl')).toContainText(
    /佣金收益\(元\)\s*53\.2\s*已结算43\.2待结算10\s*累计积分收益\(分\)\s*290\s*已结算240待结算50.*优惠券.*礼品.*抽奖收益\(次\)\s*0/s,
  )
  await expect(app.screen.locator('dl > div').first()).toHaveText(/\(人\)\s*14\s*今日邀请\s*1\s*昨日邀请/)
  // The two activities add up to the 14 invited people above.
  await expect(app.screen.getByText(/^已邀请\d+人$/)).toHaveText(['已邀请9人', '已邀请5人'])
  await app.screen.getByText('已邀请9人').click()
  await button(app, /已邀请好友/).waitFor()
  await app.page.goBack()
  // Settling moves the 10 yuan from pending to settled. The total of 53.2 stays as it is, while
  // the member's balance grows from 401.8 to 411.8.
  await app.sandbox.do('settleRewards')
  await app.page.reload()
  await expect(commission).toContainText('53.2')
  await expect(commission).toContainText('待结算0')
  await app.open('/pagesPayment/recharge/index')
  await expect(app.screen.getByText('411.8')).toBeVisible()
})

test('an invitation still counts if the friend registers later on another page', async ({ app }) => {
  const logIn = async (phone: string) => {
    await app.screen.getByPlaceholder('请输入手机号').fill(phone)
    await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
    await button(app, /^登录$/).click()
  }
  await app.open(`${recharging}&invitationCode=YQ80001`)
  // The friend leaves without logging in, so the app has to keep the invitation from the link for
  // later.
  await button(app, '不登录，直接去首页').click()
  await expect.poll(app.route).toBe('pages/home/index')
  await app.open('/pagesExtras/loginweb/index?codeid=c1')
  const told = () => app.sandbox.requests('/distributorPeople/inviteNow')
  await app.sandbox.rule({ path: '/distributorPeople/inviteNow', drop: true, times: 1 })
  await logIn('13900000778')
  await expect(app.screen.getByText('申请登录中心平台')).toBeVisible()
  // Waits until the first report has been sent and lost. The next page then has to send it again,
  // with the same activity and code.
  await expect.poll(async () => (await told()).length).toBe(1)
  await app.open('/pages/mine/index')
  await expect.poll(async () => (await told()).length).toBe(2)
  expect((await told())[1]!.data).toEqual({ proid: '311', invitationCode: 'YQ80001' })
})

test('a member sees 0 where numbers about invited friends are missing', async ({ app }) => {
  // The answer counts as a success but has no data at all, so the page can't rely on any of the
  // numbers being there.
  await app.page.route('**/myPromotion', route => route.fulfill({ json: { success: true } }))
  await app.openAs(member, '/pagesMember/distribution/me')
  await expect(app.screen.locator('dl > div').first()).toHaveText('累计邀请人数(人)0今日邀请0昨日邀请0')
})

test('a member reads that the activity of a link doesn’t exist or has ended', async ({ app }) => {
  await app.openAs(member, '/pagesMember/distribution/index?id=99999')
  await expect(app.page.getByText('活动不存在或已结束')).toBeVisible()
})

test('a member finds the activities of each kind, and what inviting friends has brought them', async ({ app }) => {
  await app.openAs(member, '/pagesMember/distribution/index')
  const activities = app.screen.getByRole('button').filter({ hasText: '距结束还有' })
  // The s flag lets a dot match line breaks too, as the text of a card spans several lines. Given
  // as a list, the patterns must match the cards one to one and in this order.
  const consuming = [
    /邀好友加油.*次日到账\s*送积分\s*送优惠券\s*距结束还有：25天\d+小时.*已邀请9人/s,
    /美食推荐官.*送抽奖\s*距结束还有：2天.*已邀请0人/s,
    /返乡同行计划（已满员）.*送礼品\s*距结束还有：8天\d+小时\d+分钟\s*$/s,
  ]
  await expect(activities).toContainText(consuming)
  // The last activity has no places left and can't be opened.
  await expect(activities.last()).toBeDisabled()
  await expect(activities.first().locator('img')).toHaveAttribute('src', /referral/)
  await app.screen.getByRole('tab', { name: '充值活动' }).click()
  await expect(activities).toContainText([/佣金返不停.*送积分\s*送现金.*已邀请4人/s])

  // Works without first() only because this tab shows a single activity; a click on several
  // matches would fail.
  await activities.click()
  await expect(app.screen).toContainText(
    /已邀请好友\s*4\s*人.*参与方式.*分享链接\s*给您好友.*1\.活动时间：20[\d-]+；.*成功后24小时内.*有效期限\s*20\d\d-\d\d-\d\d 00:00:00至20\d\d-/s,
  )
  await expect(button(app, '去充值')).toBeVisible()
  await button(app, /已邀请好友/).click()
  await expect(app.screen).toContainText(/已邀请好友\(人\)\s*4\s*已获得佣金/)
  await expect(app.screen.getByRole('article')).toHaveCount(4)
  // One step leads from the friends to the activity, the next to the list of activities, which
  // opens on its first tab again.
  await app.page.goBack()
  await app.page.goBack()
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText('消费活动')
  await expect(activities).toContainText(consuming)
  await button(app, '我的收益').click()
  await expect(app.screen).toContainText(/已获得佣金\(元\)\s*43\.2\s*已获得积分\(分\)\s*240/)
  await expect(app.screen.getByRole('article').first().locator('img')).toHaveAttribute('src', /people/)
  await expect(app.screen.getByRole('article').first()).toHaveText(/红柳滩\s*177\*{4}0456\s*20分\s*结算时间：20/)
  await app.screen.getByRole('tab', { name: '二级好友' }).click()
  await expect(app.screen.getByText('还没有收益~')).toBeVisible()
  // Three groups of tabs are on the screen, each with one selected. Choosing the friends' level
  // leaves the other two as they were.
  await expect(app.screen.getByRole('tab', { selected: true })).toHaveText(['获得收益', '二级好友', '积分'])

  await app.open('/pagesMember/distribution/activity?id=301')
  await button(app, '去消费').click()
  await expect.poll(app.route).toBe('pagesLz/servicearea/collection')
})

// The sharer's number can come in two ways: as the parameter u, or as the third value of scene,
// here 3 in "100101,1001,3". Each link adds one request, so the list grows from ['2'] to ['2',
// '3'].
test('a member who shares goods of the mall gets the credit for whom the link brings', async ({ app }) => {
  const credited = async () => (await app.sandbox.requests('/editRelation')).map(({ data }) => data.spreaderMemberId)
  await app.openAs(member, '/pagesMall/view/product/detail?goodsId=1042&u=2')
  await expect.poll(credited).toEqual(['2'])
  await app.open(`/pagesMall/view/product/detail?scene=${encodeURIComponent('100101,1001,3')}`)
  await expect.poll(credited).toEqual(['2', '3'])
})

test('the list of invited friends shows only those of the chosen level', async ({ app }) => {
  await app.openAs(member, '/pagesMember/distribution/index')
  await button(app, '我的邀请').click()
  const rows = app.screen.getByRole('article')
  await expect(rows).toHaveCount(10)
  await expect(app.screen).toContainText(/已邀请好友\(人\)\s*13\s*已获得佣金\(元\)\s*43\.2/)

  // The tab that is left again gets the slower answer, 1200 ms against 200, so that it arrives
  // last. It must not replace the friends of the tab now selected.
  await app.sandbox.rule({ path: '/getMyInvitation', delay: 1200, times: 1 })
  await app.screen.getByRole('tab', { name: '二级好友' }).click()
  await app.sandbox.rule({ path: '/getMyInvitation', delay: 200, times: 1 })
  await app.screen.getByRole('tab', { name: '一级好友' }).click()
  await expect(rows).toHaveCount(10)
  // Loading more fails until the rule is replaced. The ten rows already shown must stay, and the
  // retry then adds the missing three.
  await app.sandbox.rule({ path: '/getMyInvitation', drop: true })
  await app.screen.getByText('点击加载更多~').click()
  await app.answers()
  await expect(rows).toHaveCount(10)
  await app.sandbox.rule({ path: '/getMyInvitation' })
  await button(app, '加载失败，点击重试').click()
  await expect(rows).toHaveCount(13)
  const names = await rows.getByRole('heading').allTextContents()
  // Thirteen different names prove that the retry fetched the next page and didn't add rows a
  // second time.
  expect(new Set(names).size).toBe(13)
  await expect(button(app, '已经没有更多了~')).toBeDisabled()
  await app.screen.getByRole('tab', { name: '二级好友' }).click()
  // A list with one pattern also demands that there is exactly one row, so none from the other
  // level may remain.
  await expect(rows).toHaveText([/待生效\s*邀请时间：20.*邀请人：天山来客（138\*{4}0002）/s])
})
