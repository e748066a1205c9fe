import { type App, colleague, expect, member, test } from './app'

const list = '/pagesActivities/cutPrice/list'
const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
const cards = (app: App) => app.screen.getByRole('article')

/** Begins a bargain on the first order, and gives its number. */
async function begin(app: App) {
  await cards(app).first().getByRole('button', { name: '我要砍价' }).click()
  await button(app, '确定召唤小伙伴砍价').click()
  await expect(button(app, '分享给好友')).toBeVisible()
  return new URLSearchParams(app.page.url().split('?')[1]).get('recordid')
}

test('what friends cut reads the same everywhere, until it is all', async ({ app }) => {
  await app.openAs(member, list)
  const recordid = await begin(app)
  const token = await app.sandbox.do<string>('login', { phone: colleague })
  const phone = await app.page.context().browser()!.newPage()
  await phone.addInitScript(value => {
    if (self !== top) return
    localStorage.setItem('agreeAppYSUS', 'true')
    localStorage.setItem('tuqiData', JSON.stringify({ vuex_token: value }))
  }, token)
  await phone.goto(`${app.sandbox.url}/#/pagesActivities/cutPrice/help?recordid=${recordid}`)
  await phone.getByRole('button', { name: '帮他砍一刀' }).click({ clickCount: 2, delay: 20 })
  await expect(phone.getByText('你成功帮好友砍了 3.3元!')).toBeVisible()
  await expect(phone.getByText('已有1人帮砍 3.3 元，还剩 6.6 元')).toBeVisible()
  await phone.close()

  // The address leads to the bargain by now.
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

test('a friend whose answer gets lost reads what they have cut, not what others have meanwhile', async ({ app }) => {
  await app.openAs(member, '/pagesActivities/cutPrice/help?recordid=8401')
  await expect(app.screen.getByText('已有1人帮砍 3.3 元')).toBeVisible()
  await app.sandbox.do('helpBargain')
  await app.sandbox.rule({ path: '/bargain/partakeBargain', lose: true, times: 1 })
  await button(app, '帮他砍一刀').click()
  await expect(app.page.getByText('你成功帮好友砍了 3.3元!')).toBeVisible()
  await expect(app.screen.getByText('已有3人帮砍 9.9 元')).toBeVisible()
})

test('a bargain that runs out of time brings a gift pack, and one that has begun goes on', async ({ app }) => {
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
  expect(await app.sandbox.requests('/bargain/finishRecord')).toHaveLength(1)
  await button(app, '查看礼包').click()
  await expect(app.screen.getByRole('dialog')).toContainText('加油满200减10')
  await app.page.waitForTimeout(300)
  await app.page.reload()
  await expect(cards(app).first()).toContainText('砍价失败')
  expect(await app.sandbox.requests('/bargain/finishRecord')).toHaveLength(1)
})
