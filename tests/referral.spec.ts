import { type App, expect, member, test } from './app'

const recharging = '/pagesMember/distribution/activity?id=311'
const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })

test('a friend comes by a shared activity, and their recharge brings a commission', async ({ app }) => {
  await app.page.addInitScript(() => {
    const share = async ({ url }: ShareData) => void Object.assign(window, { shared: url })
    Object.defineProperty(navigator, 'share', { value: share })
  })
  await app.openAs(member, recharging)
  await button(app, '立即分享').click()
  await button(app, '分享给好友').click()
  await expect(button(app, '分享给好友')).toBeHidden()
  const link = await app.page.evaluate(() => (window as unknown as { shared: string }).shared)

  const context = await app.page.context().browser()!.newContext()
  const phone = await context.newPage()
  await phone.addInitScript(() => localStorage.setItem('agreeAppYSUS', 'true'))
  await phone.goto(link)
  await phone.getByPlaceholder('请输入手机号').fill('13900000777')
  await phone.getByPlaceholder('请输入6位验证码').fill('123456')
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
  await expect(app.screen.getByRole('article').first()).toContainText(/途友0777.*已生效/s)
  await app.open('/pagesMember/distribution/profits')
  await app.screen.getByRole('tab', { name: '待结算收益' }).click()
  await app.screen.getByRole('tab', { name: '佣金' }).click()
  await expect(app.screen.getByRole('article')).toContainText(/途友0777.*10元/s)

  const commission = app.screen.locator('dl > div').filter({ hasText: '佣金' })
  await app.open('/pagesMember/distribution/me')
  await expect(commission).toContainText('待结算10')
  await app.sandbox.do('settleRewards')
  await app.page.reload()
  await expect(commission).toContainText('53.2')
  await expect(commission).toContainText('待结算0')
  await app.open('/pagesPayment/recharge/index')
  await expect(app.screen.getByText('411.8')).toBeVisible()
})

test('an invitation counts though the friend registers only later, on the way to another page', async ({ app }) => {
  const logIn = async (phone: string) => {
    await app.screen.getByPlaceholder('请输入手机号').fill(phone)
    await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
    await button(app, /^登录$/).click()
  }
  await app.open(`${recharging}&invitationCode=YQ80001`)
  await button(app, '不登录，直接去首页').click()
  await expect.poll(app.route).toBe('pages/home/index')
  await app.open('/pagesExtras/loginweb/index?codeid=c1')
  const told = () => app.sandbox.requests('/distributorPeople/inviteNow')
  await app.sandbox.rule({ path: '/distributorPeople/inviteNow', drop: true, times: 1 })
  await logIn('13900000778')
  await expect(app.screen.getByText('申请登录中心平台')).toBeVisible()
  await expect.poll(async () => (await told()).length).toBe(1)
  await app.open('/pages/mine/index')
  await expect.poll(async () => (await told()).length).toBe(2)
  expect((await told())[1]!.data).toEqual({ proid: '311', invitationCode: 'YQ80001' })
})

test('missing figures show as 0', async ({ app }) => {
  await app.page.route('**/myPromotion', route => route.fulfill({ json: { success: true } }))
  await app.openAs(member, '/pagesMember/distribution/me')
  await expect(app.screen.locator('dl > div').first()).toHaveText('累计邀请人数(人)0今日邀请0昨日邀请0')
})

test('a link to an activity that doesn’t exist says so', async ({ app }) => {
  await app.openAs(member, '/pagesMember/distribution/index?id=99999')
  await expect(app.page.getByText('活动不存在或已结束')).toBeVisible()
})

test('the list shows only friends of the chosen level, and a part that failed to load comes with a tap', async ({
  app,
}) => {
  await app.openAs(member, '/pagesMember/distribution/invite')
  const rows = app.screen.getByRole('article')
  await expect(rows).toHaveCount(10)

  await app.sandbox.rule({ path: '/getMyInvitation', delay: 1200, times: 1 })
  await app.screen.getByRole('tab', { name: '二级好友' }).click()
  await app.sandbox.rule({ path: '/getMyInvitation', delay: 200, times: 1 })
  await app.screen.getByRole('tab', { name: '一级好友' }).click()
  await expect(rows).toHaveCount(10)
  await app.sandbox.rule({ path: '/getMyInvitation', drop: true })
  await app.screen.getByText('点击加载更多~').click()
  await app.answers()
  await expect(rows).toHaveCount(10)
  await app.sandbox.rule({ path: '/getMyInvitation' })
  await button(app, '加载失败，点击重试').click()
  await expect(rows).toHaveCount(13)
  const names = await rows.getByRole('heading').allTextContents()
  expect(new Set(names).size).toBe(13)
  await expect(button(app, '已经没有更多了~')).toBeDisabled()
})
