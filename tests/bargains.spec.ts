/*
 * Plays bargains through, from the first call for help to a win or to the end of their time. The
 * member acts in the app's page, while friends act through a second page or straight in the
 * sandbox, so the tests reload or reopen a page, or add a cut of their own, before they expect the
 * new sum. The price of 9.9 yuan falls by 3.3 with each cut, so the third cut wins.
 */
import { type App, colleague, expect, member, test } from './app'

const list = '/pagesActivities/cutPrice/list'
const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
const cards = (app: App) => app.screen.getByRole('article')

test('every page shows the same sum that friends have cut, until the bargain is won', async ({ app }) => {
  await app.openAs(member, list)
  await cards(app).first().getByRole('button', { name: '我要砍价' }).click()
  await button(app, '确定召唤小伙伴砍价').click()
  await expect(button(app, '分享给好友')).toBeVisible()
  const token = await app.sandbox.do<string>('login', { phone: colleague })
  // A page opened from the browser, not from the member's context, gets a context of its own. The
  // colleague's token in localStorage therefore can't replace the member's login.
  const phone = await app.page.context().browser()!.newPage()
  await phone.addInitScript(value => {
    // Init scripts run in every frame before the page's own scripts, so the token is there when
    // the app starts. Frames inside the page are left out.
    if (self !== top) return
    localStorage.setItem('agreeAppYSUS', 'true')
    localStorage.setItem('tuqiData', JSON.stringify({ vuex_token: value }))
  }, token)
  await phone.goto(`${app.sandbox.url}/#/pagesActivities/cutPrice/help?recordid=8402`)
  // A hasty double click must count as one cut: the texts below expect 1 helper, 3.3 cut and 9.9 −
  // 3.3 = 6.6 left.
  await phone.getByRole('button', { name: '帮他砍一刀' }).click({ clickCount: 2, delay: 20 })
  await expect(phone.getByText('你成功帮好友砍了 3.3元!')).toBeVisible()
  await expect(phone.getByText('已有1人帮砍 3.3 元，还剩 6.6 元')).toBeVisible()
  await phone.close()

  await app.page.reload()
  await expect(app.screen.getByText('已有 1 人帮砍 3.3 元，还剩 6.6 元')).toBeVisible()
  await expect(app.screen.getByText('天山来客')).toBeVisible()
  await app.open(list)
  await expect(cards(app).first()).toContainText(/已砍3.3元.*还剩6.6元/s)

  await app.sandbox.do('helpBargain')
  await app.sandbox.do('helpBargain')
  await app.page.reload()
  await cards(app).first().filter({ hasText: '砍价成功' }).click()
  await expect(app.screen.getByText('戈壁老周')).toBeVisible()
  expect(await app.excessWidth()).toBe(0)
  await app.open('/pagesPayment/recharge/index')
  await expect(app.screen.getByText('136.7').first()).toBeVisible()
})

test('a friend whose answer gets lost reads how much they have cut themselves, without the cuts of others', async ({
  app,
}) => {
  await app.openAs(member, '/pagesActivities/cutPrice/help?recordid=8401')
  await expect(app.screen.getByText('已有1人帮砍 3.3 元')).toBeVisible()
  // This cut happens behind the open page, which has shown 3.3 so far. The total then goes from
  // 3.3 to 9.9, a difference of 6.6, but the message must name just the member's own 3.3.
  await app.sandbox.do('helpBargain')
  await app.sandbox.rule({ path: '/bargain/partakeBargain', lose: true, times: 1 })
  await button(app, '帮他砍一刀').click()
  await expect(app.page.getByText('你成功帮好友砍了 3.3元!')).toBeVisible()
  await expect(app.screen.getByText('已有3人帮砍 9.9 元')).toBeVisible()
})

test('a friend can help though the list of helpers fails to load', async ({ app }) => {
  await app.sandbox.rule({ path: 'getHelpUser', fail: true })
  await app.openAs(member, '/pagesActivities/cutPrice/help?recordid=8401')
  await expect(app.screen.getByText('已有-人帮砍')).toBeVisible()
  await expect(app.screen.getByRole('button', { name: /砍一刀/ })).toBeVisible()

  // Helpers that have loaded once stay on the page when their list fails later.
  await app.sandbox.rule({ path: 'getHelpUser' })
  await app.page.reload()
  await expect(app.screen.getByText('已有1人帮砍 3.3 元')).toBeVisible()
  await app.sandbox.rule({ path: 'getHelpUser', fail: true })
  await button(app, '帮他砍一刀').click()
  // The sum grows with the new cut, while the number of helpers stays at the 1 loaded before,
  // since the list that would make it 2 fails.
  await expect(app.screen.getByText('已有1人帮砍 6.6 元')).toBeVisible()
})

test('a bargain goes on after its page was left, and brings a gift pack when its time is up', async ({ app }) => {
  await app.openAs(member, list)
  await cards(app).first().getByRole('button', { name: '我要砍价' }).click()
  await app.sandbox.rule({ path: '/bargain/saveBargainRecord', lose: true, times: 1 })
  await button(app, '确定召唤小伙伴砍价').click()
  await expect(button(app, '分享给好友')).toBeVisible()
  await app.page.goBack()
  await expect(button(app, '分享给好友')).toBeHidden()
  await expect(app.screen.getByText('已有 0 人帮砍 0 元，还剩 9.9 元')).toBeVisible()
  await app.back()
  await expect(cards(app).first()).toContainText('还剩9.9元')
  await cards(app).first().click()
  await expect(button(app, '召唤小伙伴砍价')).toBeVisible()
  await app.sandbox.do('endBargains')
  await app.page.reload()
  await expect(app.screen.getByText('砍价失败')).toBeVisible()
  await app.page.goBack()
  await expect(cards(app).first()).toContainText('砍价失败')
  await expect.poll(() => app.sandbox.requests('/bargain/finishRecord')).toHaveLength(1)
  await button(app, '查看礼包').click()
  await expect(app.screen.getByRole('dialog')).toContainText('加油满200减10')
  await app.page.waitForTimeout(300)
  await app.page.reload()
  await expect(cards(app).first()).toContainText('砍价失败')
  // Loading the list again mustn't report the ended bargain a second time, so the count stays at
  // 1.
  expect(await app.sandbox.requests('/bargain/finishRecord')).toHaveLength(1)
})
