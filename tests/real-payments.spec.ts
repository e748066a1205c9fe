/*
 * Checks which ways of paying work in WeChat, in Alipay and in another browser, which the user
 * agent tells apart. The two tables of purchases hold the page, the steps, the closing message and
 * the request path, and several tests run through them. Inside WeChat or Alipay, `playBridges`
 * supplies the functions that the app calls; elsewhere `playPhone` catches the link to the other
 * app, and `payThere` pays and comes back. Both work through init scripts, which take effect at
 * the next page load, so they must come before the page is opened or reloaded.
 */
import { type App, colleague, expect, member, test } from './app'

test.use({ build: 'build/payments' })

const phone = 'Mozilla/5.0 (Linux; Android 14) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/126.0 Mobile Safari/537.36'
/**
 * Just the last token differs from `phone`, so a difference between the groups of tests comes from
 * the app's reading of that token.
 */
const IN_WECHAT = { userAgent: `${phone} MicroMessenger/8.0.50` }
const IN_ALIPAY = { userAgent: `${phone} AlipayClient/10.6.0` }
const ELSEWHERE = '请在微信中打开后支付'

/**
 * Taps the names one after another and takes the first match, so it doesn't complain when a name
 * occurs twice.
 */
const press = async (app: App, ...names: string[]) => {
  for (const name of names) await app.screen.getByRole('button', { name, exact: true }).first().click()
}
/**
 * The name needn't be complete: '微信' also finds '微信支付'. It must still match a single radio button.
 */
const choose = (app: App, name: string | RegExp) => app.screen.getByRole('radio', { name }).click()
/**
 * The same text may also be in a hidden element, so hidden ones are left out before the first is
 * taken.
 */
const says = (app: App, text: string) =>
  expect(app.page.getByText(text).filter({ visible: true }).first()).toBeVisible()

/**
 * Plays the functions of WeChat and Alipay in the page. They appear some time after the page, and pay the order that
 * they are given. `wrongly`: WeChat says that the payment has failed, though it has succeeded.
 */
async function playBridges(app: App, { wrongly = false } = {}) {
  // This function runs inside the page, where variables of the test don't exist. That is why
  // `wrongly` is handed over as an argument.
  await app.page.addInitScript(saysFailed => {
    // Init scripts run in frames too; just the top page gets the functions.
    if (self !== top) return
    const pay = (orderno: string) =>
      fetch('/sandbox/do', {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify({ action: 'payOrder', orderno }),
      })
    const bridges = {
      WeixinJSBridge: {
        async invoke(_: string, order: Record<string, string>, answer: (result: object) => void) {
          const { appId, timeStamp, nonceStr, signType, paySign, package: prepaid = '' } = order
          // 'prepay_id=1001' gives '1001'. Anything of another form gives an empty list, so
          // `orderno` is undefined and the payment fails.
          const [, orderno] = prepaid.match(/^prepay_id=(\w[^=]*)$/) ?? []
          const isWhole = [appId, timeStamp, nonceStr, signType, paySign].every(Boolean)
          // The order is paid before the answer is given, so an app that asks the server on the
          // answer finds it paid. With `saysFailed` it is paid all the same and just the answer is
          // wrong.
          if (isWhole && /^\d+$/.test(orderno ?? '')) await pay(orderno!)
          answer({ err_msg: `get_brand_wcpay_request:${isWhole && orderno && !saysFailed ? 'ok' : 'fail'}` })
        },
      },
      AlipayJSBridge: {
        // Nothing is paid in the sandbox here: a trade number is enough for the code of success,
        // and its absence gives the code of failure.
        call: (_: string, { tradeNO }: { tradeNO?: string }, answer: (result: object) => void) =>
          answer({ resultCode: tradeNO ? '9000' : '4000' }),
      },
    }
    // The delay forces the app to wait for the functions. They are put in place before the events,
    // so a listener can call them at once.
    setTimeout(() => {
      Object.assign(window, bridges)
      for (const name in bridges) document.dispatchEvent(new Event(`${name}Ready`))
    }, 1500)
  }, wrongly)
}

/** Catches the links to other apps, as a phone does. */
const playPhone = (app: App) =>
  app.page.addInitScript(() => {
    // The original is kept for ordinary links, such as downloads or pages of the app, which must
    // still be followed.
    const follow = HTMLAnchorElement.prototype.click
    // Not an arrow function, because `this` has to be the link that was clicked.
    HTMLAnchorElement.prototype.click = function () {
      if (/^(weixin|alipays):/.test(this.href)) sessionStorage.setItem('link', this.href)
      else follow.call(this)
    }
  })

/** The address that the app has handed to another app. */
async function linkTaken(app: App) {
  // Waits until a link is there, then removes it from the storage. Without the removal, a second
  // payment in the same test would take the first one's link.
  const link = await app.page.waitForFunction(() => sessionStorage.getItem('link'))
  await app.page.evaluate(() => sessionStorage.removeItem('link'))
  return (await link.jsonValue())!
}

/** Pays in the other app and comes back. */
async function payThere(app: App) {
  const url = await linkTaken(app)
  // The link is collected first, because the payment needs it. The visit and the payment both
  // happen while the page is out of sight, as when the member switches apps.
  await app.lookAway(async () => {
    // `URLSearchParams` encodes the link, so that its own '?' and '&' don't break the address
    // around it.
    await fetch(`${app.sandbox.url}/outside/miniProgram?${new URLSearchParams({ url })}`)
    await app.sandbox.do('payOrder')
  })
  await press(app, '已支付')
}

interface Payment {
  at: string
  /**
   * Goes up to the point where the means of payment is chosen, if there is a choice. The caller
   * makes that choice.
   */
  pay: (app: App) => Promise<unknown>
  /** What the app says after the payment. */
  done: string
  /** The path of the request that creates the order or pays for it. */
  path: string
}

/** Purchases that only WeChat can pay, inside its own browser. */
const inWechatAlone: Record<string, Payment> = {
  'a recharge': {
    at: '/pagesPayment/recharge/handle?accountid=2',
    async pay(app) {
      await app.screen.getByPlaceholder('手动输入充值金额').fill('500')
      await app.screen.getByRole('button', { name: /^充值站点.*综合能源站/ }).waitFor()
      await press(app, '确认充值', '确认无误')
      // Two questions follow each other with the same button. Waiting for the second one's text
      // keeps the next tap from landing on the first again.
      await app.page.getByText('仅限92#、95#可用').waitFor()
      await press(app, '确认无误')
    },
    done: '支付成功',
    path: '/order/createAddUserBalanceOrder',
  },
  'a place in a recharge team': {
    at: '/pagesActivities/groupBooking/openList',
    pay: app => press(app, '我要开团'),
    done: '充值成功',
    path: '/order/createUserBalanceOrder',
  },
  'an order of the points shop': {
    at: '/pagesShop/order/list?orderType=1',
    pay: app =>
      app.screen
        .getByRole('article')
        .filter({ hasText: '丝路明信片' })
        .getByRole('button', { name: '立即支付' })
        .click(),
    done: '支付成功',
    path: 'appOnlineDistributionOrder/pay',
  },
}

/** Purchases that the member's card can pay, too. */
const alsoByCard: Record<string, Payment> = {
  'a coupon package': {
    at: '/pagesMember/payCoupon/CardHolderDetail?id=3',
    pay: app => press(app, '立即抢购'),
    done: '支付成功',
    path: '/clickCouponBag',
  },
  'a super membership': {
    at: '/pagesMember/paidment/index',
    async pay(app) {
      await choose(app, /超级会员年卡/)
      await press(app, '立即支付')
    },
    done: '支付成功',
    path: '/wechatPay',
  },
}

test.describe('in WeChat', () => {
  test.use(IN_WECHAT)

  // Two rounds over five purchases make ten tests. In the second round the app must not believe
  // WeChat's answer but find out that the order is paid.
  for (const wrongly of [false, true])
    for (const [name, { at, pay, done }] of Object.entries({ ...inWechatAlone, ...alsoByCard }))
      test(`a member reads that ${name} is paid${wrongly ? ', even if WeChat wrongly reports a failure' : ''}`, async ({
        app,
      }) => {
        await playBridges(app, { wrongly })
        await app.openAs(member, at)
        await pay(app)
        // These purchases open a popup with the means of payment; the others go straight to
        // WeChat.
        if (name in alsoByCard) {
          await choose(app, '微信支付')
          await press(app, '确定')
        }
        await says(app, done)
      })

  test('a member can close the payment popup while WeChat gives no answer, and is asked before paying again', async ({
    app,
  }) => {
    // WeChat is there from the start but never calls back, so the payment stays open for the whole
    // test.
    await app.page.addInitScript(() => Object.assign(window, { WeixinJSBridge: { invoke() {} } }))
    await app.openAs(member, '/pagesMember/payCoupon/CardHolderDetail?id=3')
    const pay = async () => {
      await press(app, '立即抢购')
      await choose(app, '微信支付')
      await press(app, '确定')
    }
    await pay()
    // The popup is closed after the order has been sent. Closed earlier, there would be no
    // purchase in progress to ask about.
    await expect.poll(async () => (await app.sandbox.requests('clickCouponBag')).length).toBe(1)
    await press(app, '关闭')
    await pay()
    await says(app, '上一笔购买仍在处理中，再次购买将另行扣款，是否继续？')
  })

  test('a member can pay again without a question if WeChat has never opened the payment', async ({ app }) => {
    const { at, pay, path } = inWechatAlone['a recharge']!
    await app.openAs(member, at)
    await pay(app)
    await says(app, '支付失败')
    // The first try found no WeChat functions at all. They arrive with the reload, and the second
    // try creates a second order without the question from the test above.
    await playBridges(app)
    await app.page.reload()
    await pay(app)
    await says(app, '支付成功')
    expect(await app.sandbox.requests(path)).toHaveLength(2)
  })

  test('a member reads that a meal takes the phone’s own browser, unless a coupon covers its price', async ({
    app,
  }) => {
    // Fixes the hour at noon, so that the menu doesn't depend on when the test runs. The clock
    // must be set before the page opens.
    await app.page.clock.install({ time: '2026-03-05T12:00:00+08:00' })
    await app.openAs(member, '/pagesShop/menu/index?id=2421')
    await press(app, '增加每位餐具茶水', '去结算')
    await expect(app.screen.getByRole('radio', { name: /微信|支付宝/, disabled: true })).toHaveCount(2)
    await press(app, '立即支付')
    await expect(app.page.locator('.van-toast')).toHaveText('请在手机浏览器中打开后支付')
    expect(await app.sandbox.requests('/do/order/payOrderBase')).toEqual([])
    await app.screen.getByRole('button', { name: '请选择优惠券' }).click()
    // The coupon covers the whole price, so no means of payment is needed and the order goes
    // through inside WeChat.
    await app.screen.getByRole('checkbox', { name: '司机关怀券 30元' }).click()
    await press(app, '立即支付')
    await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()
  })

  test('a driver reads at once that help can’t be called in a mini program', async ({ app }) => {
    await app.open('/pagesLz/webview/clickRescue')
    await press(app, '一键救援')
    await says(app, '打开失败')
  })

  test('a driver can pay with a fuel station’s code for WeChat, but not with a code for Alipay', async ({ app }) => {
    await playBridges(app)
    await app.open('/pagesExtras/codepay/index?channetOrderNo=CH1&payType=2')
    await press(app, '8', '确定')
    await says(app, '订单支付完成')
    // The same order number with `payType=1` asks for Alipay, where `payType=2` above was accepted
    // in WeChat.
    await app.open('/pagesExtras/codepay/index?channetOrderNo=CH1&payType=1')
    await says(app, '请使用支付宝扫码支付')
  })
})

test.describe('in Alipay', () => {
  test.use(IN_ALIPAY)

  test('a driver can pay with a fuel station’s code for Alipay', async ({ app }) => {
    await playBridges(app)
    await app.open('/pagesPayment/receivePayment/index?channetOrderNo=CH1&payType=1&stationId=1')
    await press(app, '200', '确定')
    await says(app, '订单支付完成')
  })

  test('a member finds Alipay chosen for an order, and can’t choose WeChat', async ({ app }) => {
    const address = await app.sandbox.do<string>('newMembershipOrder')
    // The sandbox gives the address with '/#', which is taken off because `openAs` expects the
    // bare route.
    await app.openAs(member, address.replace('/#', ''))
    await press(app, '立即支付')
    await expect(app.screen.getByRole('radio', { name: '支付宝' })).toBeChecked()
    await expect(app.screen.getByRole('radio', { name: '微信' })).toBeDisabled()
    await app.open('/pagesLz/giftCard/index')
    await app.screen.getByRole('button', { name: '吐鲁番无核白葡萄提货券' }).click()
    await press(app, '去支付', '立即支付')
    await expect(app.page.locator('.van-toast')).toHaveText('请在手机浏览器中打开后支付')
    // The refusal must come before the app asks for a link into WeChat.
    expect(await app.sandbox.requests('/link/scheme')).toEqual([])
  })
})

test.describe('in another browser', () => {
  test.use({ userAgent: phone })

  test('a member reads that only WeChat can pay, before anything is ordered or paid', async ({ app }) => {
    await app.openAs(member)
    // The path is checked after the message, so that a request sent before the refusal would be
    // noticed.
    for (const { at, pay, path } of Object.values(inWechatAlone)) {
      await app.open(at)
      await pay(app)
      await says(app, ELSEWHERE)
      expect(await app.sandbox.requests(path)).toEqual([])
    }
    await app.open('/pagesPayment/receivePayment/index?channetOrderNo=CH1&payType=2&stationId=1')
    await says(app, '请使用微信扫码支付')
  })

  test('a member can pay for a coupon package with their card, but not with WeChat', async ({ app }) => {
    await app.openAs(member, alsoByCard['a coupon package']!.at)
    await alsoByCard['a coupon package']!.pay(app)
    await expect(app.screen.getByRole('radio', { name: '微信支付' })).toBeDisabled()
    // The name and the reason stand together without a space, so the reason must belong to this
    // very choice.
    await says(app, `微信支付${ELSEWHERE}`)
    await press(app, '确定')
    await says(app, '支付成功')
  })

  test('a member can pay in the mall with its wallet, but not for goods that need a combined payment', async ({
    app,
  }) => {
    // Creates a fresh order for each call. Without names the sandbox picks the goods, and these
    // can be paid with the wallet.
    const open = async (names?: string[]) => {
      const address = await app.sandbox.do<string>('newMallOrder', { phone: colleague, names })
      await app.openAs(colleague, address.replace('/#', ''))
    }
    await open(['大型家电以旧换新套装'])
    await says(app, '暂无支付方式')
    await expect(app.screen.getByRole('button', { name: '立即支付' })).toBeDisabled()
    await open()
    // The wallet must be the member's choice here because neither WeChat nor the combined payment
    // is offered.
    await expect(app.screen.getByRole('radio', { name: /微信支付|组合支付/ })).toHaveCount(0)
    await choose(app, '内部钱包')
    await press(app, '立即支付')
    await expect(app.screen.getByRole('heading', { name: '交易成功' })).toBeVisible()
  })

  for (const channel of ['微信', '支付宝'])
    test(`a membership is paid in the app of ${channel}`, async ({ app }) => {
      await playPhone(app)
      const address = await app.sandbox.do<string>('newMembershipOrder')
      await app.openAs(member, address.replace('/#', ''))
      await press(app, '立即支付')
      await expect(app.screen.getByRole('radio', { name: '云闪付' })).toBeDisabled()
      await choose(app, channel)
      await press(app, '立即支付')
      // The way into WeChat goes through one more question; Alipay opens at once.
      if (channel === '微信') await app.page.getByRole('button', { name: '确定' }).click()
      await payThere(app)
      await says(app, '已完成')
    })

  test('a meal is paid in Alipay, and a gift card in WeChat', async ({ app }) => {
    await playPhone(app)
    await app.page.clock.install({ time: '2026-03-05T12:00:00+08:00' })
    await app.openAs(member, '/pagesShop/menu/index?id=2421')
    await press(app, '增加每位餐具茶水', '去结算')
    await choose(app, '支付宝')
    await press(app, '立即支付')
    await payThere(app)
    await expect(app.screen.getByRole('heading', { name: '支付成功' })).toBeVisible()

    await app.open('/pagesLz/giftCard/index')
    await app.screen.getByRole('button', { name: '吐鲁番无核白葡萄提货券' }).click()
    await press(app, '去支付', '立即支付')
    for (const name of ['确认支付', '确定']) await app.page.getByRole('button', { name, exact: true }).click()
    await payThere(app)
    // Leaves out the number of seconds, which changes while the page counts down.
    await says(app, 'S后自动返回提货券商城')
  })

  test('a new customer joins the points shop in WeChat’s mini program', async ({ app }) => {
    const newcomer = '13900000123'
    await playPhone(app)
    await app.open('/pagesShop/user/index')
    await press(app, '登录 | 注册')
    await app.screen.getByPlaceholder('请输入手机号').fill(newcomer)
    await app.screen.getByPlaceholder('请输入6位验证码').fill('123456')
    await press(app, '登录')
    // The login alone doesn't finish it: the same button is still there and now leads to the mini
    // program.
    await expect.poll(app.route).toBe('pagesShop/user/index')
    await press(app, '登录 | 注册')
    await app.page.getByRole('button', { name: '确定' }).click()
    // The route inside the link is percent-encoded, so '/' appears as %2F.
    expect(await linkTaken(app)).toContain('path=pagesShop%2Fhome%2Findex')
    await app.lookAway(() => app.sandbox.do('joinPointsShop', { phone: newcomer }))
    // The new customer's name ends in the last four digits of the phone number, and appears
    // without a reload.
    await expect(app.screen.getByRole('heading', { name: '途友0123' })).toBeVisible()
  })
})
