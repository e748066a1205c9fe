/*
 * Follows invitations from the member who sends one to the friend who opens it, and back to the
 * reward. The link that the app shares, copies or draws as a QR code is captured and opened as the
 * friend, so the tests never build it themselves. What both sides see meets in one sandbox, which
 * keeps the records and points. Changes to the browser's own functions go in before the app loads.
 */
import { App, colleague, expect, member, test } from './app'
import { scan } from './scanner'

const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })

test('a friend who opens a shared invitation sees who has sent it', async ({ app }) => {
  await app.page.addInitScript(() => {
    // Stands in for the phone's sharing sheet and keeps the address on window, where the test can
    // read it.
    const share = async ({ url }: ShareData) => void Object.assign(window, { shared: url })
    Object.defineProperty(navigator, 'share', { value: share })
  })
  await app.sandbox.do('showAllBlocks')
  await app.openAs(member, '/pages/mine/index')
  await button(app, /邀请有礼/).click()
  await expect(app.screen).toContainText(
    /YQ80001.*4 公众号消费\s*好友公众号内消费满100元.*有效期：\s*20[\d-]+至20.*双方各得加油优惠券/s,
  )
  await button(app, '立即分享').click()
  await button(app, '分享给好友').click()
  // Waits until the app has shared something, since the value is undefined before that.
  const link = await app.page.waitForFunction(() => (window as unknown as { shared?: string }).shared)
  // Keeps the route after the hash, so that of a link ending in /#/pages/x only /pages/x remains.
  const address = String(await link.jsonValue()).split('#')[1]

  // The friend's first request gets no answer, so the page has to offer loading again before it
  // can show the sender.
  await app.sandbox.rule({ path: '/user/getMakeInviteCode', drop: true, times: 1 })
  await app.openAs(colleague, address)
  await button(app, '重新加载').click()
  await expect(app.screen.getByRole('heading', { name: '林间小路' })).toBeVisible()
  const followed = app.page.waitForEvent('popup')
  await app.screen.getByRole('img', { name: '好友的邀请二维码' }).click()
  await expect((await followed).getByText('新人专享礼包')).toBeVisible()
  await expect(app.screen).toContainText(/35元\s*新人大礼包.*5元礼包.*10元礼包.*20元礼包\s*使用公众号消费满100元/s)

  await app.open('/pagesMember/invite/index')
  await button(app, '邀请记录 >').click()
  await expect(app.screen).toContainText(
    /已邀请好友\s*1\s*已获赠次数\s*2.*天山来客\s*138\*{4}0002\s*已注册.*分享大礼包\s*×1\s*分享活动/s,
  )
})

test('a member can paste an invitation although the app’s browser neither shares nor lets pages copy', async ({
  app,
}) => {
  await app.page.addInitScript(() => {
    Object.defineProperty(navigator, 'share', { value: undefined })
    // Refuses as a browser does that denies access to the clipboard, which leaves the app to find
    // another way to copy.
    Clipboard.prototype.writeText = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await app.openAs(member, '/pagesMember/invite/index?id=1')
  await button(app, '立即分享').click()
  await button(app, '分享给好友').click()
  await expect(app.page.getByText('链接已复制')).toBeVisible()
  expect(await app.copied()).toContain('/pagesMember/invite/receive')
})

// Makes one test for each page. The path in the title keeps the titles apart, as Playwright
// refuses duplicates in a file.
for (const path of ['/pagesLz/share/index', '/pagesActivities/cutPrice/list'])
  test(`a member sees a page’s main part without scrolling although pictures don’t load: ${path}`, async ({ app }) => {
    await app.page.route('**/*.png', route => route.abort())
    await app.openAs(member, path)
    // Each page has its own main part, and or() takes whichever of the two is there.
    const first = app.screen.getByAltText('分享链接').or(app.screen.getByText('活动有效期'))
    // A ratio of 1 asks for the whole element in view, not just its edge.
    await expect(first).toBeInViewport({ ratio: 1 })
  })

test('a member gets points when a friend logs in through their invitation', async ({ app }) => {
  await app.openAs(member, '/pagesLz/share/index')
  const rows = app.screen.getByRole('article')
  await expect(rows).toHaveCount(6)
  await expect(rows.first()).toContainText('用户暂未注册')
  // Five friends at 80 points each make 400; the friend below brings it to 480.
  await expect(app.screen).toContainText(/邀请成功人数\s*5\s*已获得奖励\(积分\)\s*400/)
  expect(await app.excessWidth()).toBe(0)
  await button(app, '邀请好友').click()
  await expect(app.page.getByText('邀请链接已复制')).toBeVisible()
  const link = await app.copied()
  await button(app, '生成海报').click()
  // The poster must carry the same link that was copied, or the two ways of inviting would lead to
  // different places.
  expect(await scan(app.screen.getByRole('dialog'))).toBe(link)
  const download = app.page.waitForEvent('download')
  await button(app, '保存图片').click()
  await download
  const [{ data }] = await app.sandbox.requests('/do/common/getStrQRImage')
  expect(data.data).toBe(link)

  // A page made straight from the browser gets a context of its own, so the friend doesn't share
  // the member's login or storage.
  const phone = await app.page.context().browser()!.newPage()
  await phone.addInitScript(() => localStorage.setItem('agreeAppYSUS', 'true'))
  await phone.goto(link)
  await phone.getByRole('button', { name: '立即使用' }).click()
  await phone.getByPlaceholder('请输入手机号').fill('13900000888')
  await phone.getByPlaceholder('请输入6位验证码').fill('123456')
  await phone.getByRole('button', { name: '登录', exact: true }).click()
  // Wraps the second page with the same sandbox, so that the friend's login counts for the member.
  const friend = new App(phone, app.sandbox)
  await expect.poll(friend.route).toBe('pagesLz/share/detail')
  await button(friend, '立即使用').click()
  await expect(friend.screen.getByText('咖啡优惠券').first()).toBeVisible()
  await phone.close()
  // The member's list was loaded before the friend came, so it is fetched again.
  await app.page.reload()
  await expect(rows).toHaveCount(7)
  // The friend gave no name, so the row shows one that ends in the last four digits of their
  // number, and masks the middle of the number itself.
  await expect(rows.first()).toContainText(/途友0888\s*139\*{4}0888\s*20.*\+80积分/s)
  await expect(app.screen.getByText('480')).toBeVisible()
  await app.open('/pagesMember/integral/index')
  await expect(app.screen.getByText('2760').first()).toBeVisible()
})
