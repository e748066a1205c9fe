/*
 * Checks that quick or repeated taps don't set off a button that has only just come under the
 * finger, and that such a button does work soon afterwards. Most tests measure a control, tap its
 * place on the screen and tap the same place again once something else is there. The requests that
 * reached the sandbox then show whether the second tap did anything. Delayed answers keep a page
 * in the state that the second tap needs. The last group runs with page transitions switched on.
 */
import type { Locator } from '@playwright/test'
import { expect, member, test, type App } from './app'

/**
 * Taps twice at the same place, the second time as soon as another button is there. `isImpatient`: also taps what is
 * still loading.
 */
async function tapTwice(app: App, control: Locator, isImpatient = false) {
  // Measured before the first tap, because the control may be gone afterwards. The taps go to a
  // point and not to a locator, so they land on whatever is there by then.
  const { x, y, width, height } = (await control.boundingBox())!
  const place = [x + width / 2, y + height / 2] as const
  // The topmost element may be a part inside a button, so the search goes up to the button itself.
  // This runs in the page and can use only what is passed to it.
  const buttonThere = ([x, y]: readonly [number, number]) => document.elementFromPoint(x, y)?.closest('button')
  // A handle keeps the very element, so that it can be compared later. A new button with the same
  // text still counts as another one.
  const tapped = await app.page.evaluateHandle(buttonThere, place)
  await app.page.touchscreen.tap(...place)
  if (isImpatient) {
    // Waits until the point hits only the bare body, with no control there to take the tap.
    await app.page.waitForFunction(([x, y]) => document.elementFromPoint(x, y) === document.body, place)
    await app.page.touchscreen.tap(...place)
  }
  const comes = ({ place: [x, y], tapped }: { place: readonly [number, number]; tapped: unknown }) => {
    // The tap has to wait for an enabled button, since a disabled one would ignore it and the test
    // would prove nothing.
    const button = document.elementFromPoint(x, y)?.closest('button:enabled')
    return button && button !== tapped
  }
  // Not every prize has another button behind it.
  await app.page.waitForFunction(comes, { place, tapped }, { polling: 'raf', timeout: 10_000 }).catch(() => {})
  await app.page.touchscreen.tap(...place)
}

test('a second tap on “删除” doesn’t delete the next address, which has moved up', async ({ app }) => {
  await app.openAs(member, '/pagesLz/address/index')
  const addresses = app.screen.getByRole('article')
  await expect(addresses).toHaveCount(2)
  await app.answers()
  // With slow answers, there is time for a tap during the deletion, before the other address moves
  // up.
  await app.sandbox.rule({ path: '*', delay: 400 })
  await tapTwice(app, addresses.first().getByRole('button', { name: '删除' }), true)
  await app.answers()
  await expect(addresses).toHaveCount(1)
  // The address that is left must still react to a proper tap, so the protection may not last.
  await addresses.getByRole('button', { name: '编辑' }).click()
  await expect.poll(app.route).toBe('pagesLz/address/add')
})

test('a second tap on the button that closes a prize doesn’t draw again', async ({ app }) => {
  await app.openAs(member, '/pagesActivities/activities/sudoku?activityid=25')
  const draws = () => app.sandbox.requests('/luck/start')
  await app.screen.getByRole('button', { name: /立即抽奖/ }).click()
  const done = app.page.getByRole('button', { name: '立即领取' })
  await app.sitOut(done)
  // Counted just before the two taps, so the check is about further draws only.
  const count = (await draws()).length
  await tapTwice(app, done)
  await app.answers()
  expect(await draws()).toHaveLength(count)
})

test('a second tap on “确定取消” doesn’t pay for the order behind the question', async ({ app }) => {
  await app.openAs(member, '/pagesShop/order/list')
  const card = (name: string) => app.screen.getByRole('article').filter({ hasText: name }).first()
  const pay = card('天山冰箱贴').getByRole('button', { name: '立即支付' })
  await pay.waitFor()
  await app.answers()
  await card('薰衣草蜂蜜').getByRole('button', { name: '取消订单' }).click()
  const yes = app.page.getByRole('button', { name: '确定取消' })
  // The top edge of the confirming button, to which the payment button behind it is now moved.
  const { y = 0 } = (await yes.boundingBox()) ?? {}
  // Looks for the closest ancestor that scrolls and moves it by the difference. With the payment
  // button at 700 and the target at 500, the list scrolls on by 200, and the second tap falls on
  // the payment button.
  await pay.evaluate((button, to) => {
    let area = button.parentElement!
    while (!/auto|scroll/.test(getComputedStyle(area).overflowY)) area = area.parentElement!
    area.scrollTop += button.getBoundingClientRect().top - to
  }, y)
  // The list must still be there for the second tap, so it reloads late.
  await app.sandbox.rule({ path: '*', delay: 700 })
  await tapTwice(app, yes)
  await app.answers()
  await expect(yes).toBeHidden()
  expect(await app.sandbox.requests('appOnlineDistributionOrder/pay')).toHaveLength(0)
})

test('a second tap on “结算” doesn’t send the order on the next page', async ({ app }) => {
  await app.openAs(member, '/pagesMall/view/cart/cart')
  const settle = app.screen.getByRole('button', { name: /^结算/ })
  await settle.waitFor()
  await app.answers()
  // The next page loads slowly, so the taps come while it is still being filled.
  await app.sandbox.rule({ path: '*', delay: 900 })
  await tapTwice(app, settle)
  await app.answers()
  await expect.poll(app.route).toBe('pagesMall/view/order/confirmOrder')
  expect(await app.sandbox.requests('orderOperate/submit')).toHaveLength(0)
})

test('a member who closes a prize with the back key can draw again at once', async ({ app }) => {
  await app.openAs(member, '/pagesActivities/activities/turntable?activityid=12')
  const draw = app.screen.getByRole('button', { name: '开始抽奖' })
  await draw.tap()
  const prize = app.page.getByRole('button', { name: '立即领取' })
  await app.sitOut(prize)
  await app.page.goBack()
  await expect(prize).toBeHidden()
  await draw.tap()
  // Two requests in all: the draw before the prize and the one right after it. The back key isn't
  // a tap on the screen, so it mustn't block the next one.
  await expect.poll(async () => (await app.sandbox.requests('/luck/start')).length).toBe(2)
})

test('a second tap on the first question about a coupon doesn’t answer the second question', async ({ app }) => {
  await app.openAs(member, '/pagesMember/writeoff/index?stationid=24')
  await app.screen.getByRole('button', { name: '立即核销' }).first().click()
  await tapTwice(app, app.page.getByRole('dialog', { name: '兑换商品' }).getByRole('button', { name: '确定核销' }))
  const question = app.page.getByRole('dialog').filter({ hasText: '请您仔细核对订单' })
  await expect(question).toBeVisible()
  await app.aSecondLater()
  // The second question is open but not answered yet. Only the deliberate click below may confirm
  // the coupon.
  expect(await app.sandbox.requests('/coupon/confirmWriteOff')).toHaveLength(0)
  await question.getByRole('button', { name: '确定核销' }).click()
  await expect.poll(app.route).toBe('pagesMember/writeoff/success')
})

test('a second tap on the button that opens a scratch card doesn’t scratch the card', async ({ app }) => {
  await app.openAs(member, '/pages/welfare/index')
  await app.screen.getByRole('tab', { name: '抽奖' }).click()
  const entry = app.screen.getByRole('button', { name: /刮/ }).first()
  await entry.evaluate(button => button.scrollIntoView({ block: 'center' }))
  const { y, height } = (await entry.boundingBox())!
  // Stays 20 px below the top of the entry, at 230 or lower on the screen, and 10 px above its
  // bottom. For an entry at 200 with a height of 120, 220 is raised to 230, which is within the
  // limit of 310.
  const place = [195, Math.min(Math.max(y + 20, 230), y + height - 10)] as const
  await app.page.touchscreen.tap(...place)
  // Waits for a canvas that is marked as ready at this very point, so the second tap does hit the
  // card.
  const isCard = ([x, y]: readonly [number, number]) =>
    document.elementFromPoint(x, y)?.matches('canvas[aria-disabled=false]')
  await app.page.waitForFunction(isCard, place, { polling: 'raf' })
  await app.page.touchscreen.tap(...place)
  await app.aSecondLater()
  expect(await app.sandbox.requests('/luck/start')).toHaveLength(0)
})

test.describe('with sliding pages', () => {
  // The transitions have to run here, because these tests depend on what lies under the finger
  // while a page moves.
  test.use({ contextOptions: { reducedMotion: 'no-preference' } })

  test('a member who keeps tapping on “结算” doesn’t pay', async ({ app }) => {
    await app.openAs(member, '/pagesMall/view/cart/cart')
    const settle = app.screen.getByRole('button', { name: /^结算/ })
    await settle.waitFor()
    await app.answers()
    await app.sandbox.rule({ path: '*', delay: 300 })
    const { x, y, width, height } = (await settle.boundingBox())!
    // Twenty taps, 300 ms apart, go on for about six seconds and so reach across the page change.
    // They aren't awaited, so a slow one doesn't hold up the rhythm.
    for (let taps = 0; taps < 20; taps++) {
      void app.page.touchscreen.tap(x + width / 2, y + height / 2)
      await app.page.waitForTimeout(300)
    }
    expect(await app.sandbox.requests('orderPay/doTuQiPay')).toHaveLength(0)
  })

  test('a tap on a page that slides away doesn’t reach the page below', async ({ app }) => {
    // The page slides away slowly.
    await app.page.addInitScript(() => {
      // Keeps the browser's own function, or the replacement would call itself without end. Only
      // timers of exactly 260 ms become longer.
      const { setTimeout } = window
      window.setTimeout = ((work: () => void, ms?: number) =>
        setTimeout(work, ms === 260 ? 1000 : ms)) as typeof setTimeout
    })
    await app.openAs(member, '/pagesShop/order/list')
    const card = app.screen.getByRole('article').filter({ hasText: '天山冰箱贴' }).first()
    // Measured while the list is in front. Later, the same point lies on the leaving page, with
    // this payment button below it.
    const { x, y, width, height } = (await card.getByRole('button', { name: '立即支付' }).boundingBox())!
    await card.getByRole('button').first().tap()
    await expect.poll(app.route).toBe('pagesShop/order/detail')
    // Not awaited, so that the test can catch the moment when the page is leaving.
    void app.page.evaluate(() => history.back())
    await app.page.waitForFunction(() => document.querySelector('.page--leaving'), undefined, { polling: 'raf' })
    await app.page.touchscreen.tap(x + width / 2, y + height / 2)
    await app.aSecondLater()
    expect(await app.sandbox.requests('appOnlineDistributionOrder/pay')).toHaveLength(0)
  })

  interface Quick {
    name: string
    path: string
    /** The path of a request that is answered only after the first tap. */
    late?: string
    /** Opens what the first tap needs. */
    prepare?: (app: App) => Promise<unknown>
    first: (app: App) => Locator
    /** What is at the same place after the first tap. */
    next: (app: App) => Locator
    /**
     * Tells whether a tap on the next button has taken effect. It must be false before that, or
     * the test would stop tapping too early.
     */
    counts: (app: App) => Promise<boolean>
  }
  const button = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name })
  const bag = (app: App) => app.screen.locator('.page__footer').getByRole('button', { name: /^已选商品/ })
  const quick: Quick[] = [
    {
      name: '“提交订单” below a popup',
      path: '/pagesMall/view/order/confirmOrder?ifcart=1&orderType=1',
      prepare: app => button(app, '积分抵现').tap(),
      first: app => app.page.getByRole('dialog').getByRole('button', { name: '确定' }),
      next: app => button(app, '提交订单'),
      counts: async app => (await app.sandbox.requests('orderOperate/submit')).length === 1,
    },
    {
      name: '“已选商品” in a menu',
      path: '/pagesShop/menu/index?id=2401',
      first: bag,
      next: app => app.page.getByRole('dialog').getByRole('button', { name: /^已选商品/ }),
      counts: async app => (await bag(app).getAttribute('aria-expanded')) === 'false',
    },
    {
      name: '“完成” in place of “管理”',
      path: '/pagesMall/view/cart/cart',
      first: app => button(app, '管理'),
      next: app => button(app, '完成'),
      counts: app => button(app, '管理').isVisible(),
    },
    {
      name: 'a store in a list',
      path: '/pagesLz/ordering/index',
      late: 'getAreaStorePage',
      // While the list is held back, the first tap lands on the loading notice. The store appears
      // at that place afterwards.
      first: app => app.screen.getByRole('status'),
      next: app => app.screen.getByRole('article').getByRole('button').first(),
      counts: async app => (await app.route()) !== 'pagesLz/ordering/index',
    },
  ]
  for (const { name, path, late, prepare, first, next, counts } of quick)
    for (const pace of ['a tap 0.4 s later', 'the third of quick taps'])
      test(`a button that has just appeared takes ${pace}: ${name}`, async ({ app }) => {
        // Holding gives a function that lets the answer through. It is called only after the first
        // tap, and until then the test can't wait for all answers.
        const answer = late && (await app.hold(late))
        await app.openAs(member, path)
        if (!answer) await app.answers()
        await prepare?.(app)
        // The button may still be sliding.
        await first(app).hover()
        const { x, y, width, height } = (await first(app).boundingBox())!
        const place = [x + width / 2, y + height / 2] as const
        const tap = () => app.page.touchscreen.tap(...place)
        await tap()
        if (answer) answer()
        // Checks in each frame whether a tap at this point would hit the new control, so the
        // pauses below are counted from its appearance.
        await next(app).evaluate(async (control, [x, y]) => {
          while (!control.contains(document.elementFromPoint(x, y))) await new Promise(requestAnimationFrame)
        }, place)
        // One more tap after 400 ms, or two at 300 and 600 ms. In the second case, the earlier tap
        // may be ignored, but it mustn't keep the later one from counting.
        for (const pause of pace === 'a tap 0.4 s later' ? [400] : [300, 300]) {
          await app.page.waitForTimeout(pause)
          // On a busy machine, the second tap may come late enough to count.
          if (!(await counts(app))) await tap()
        }
        await expect.poll(() => counts(app)).toBe(true)
      })
})
