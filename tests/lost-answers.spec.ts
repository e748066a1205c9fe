import { expect, member, test, type App } from './app'

interface Change {
  at: string
  /** What is asked for; its answer gets lost once the work is done. */
  path: string
  make: (app: App) => Promise<void>
  done: string
}

const tap = (app: App, name: string) => app.page.getByRole('button', { name, exact: true }).click()

async function cancelFirst(app: App) {
  await app.screen.getByRole('button', { name: '取消订单' }).first().click()
  await tap(app, '确定')
}

async function payForDish(app: App) {
  await app.screen.getByRole('checkbox', { name: '大盘鸡', exact: true }).click()
  await app.screen.getByRole('button', { name: '去结算' }).click()
  await app.screen.getByRole('radio', { name: '支付宝' }).click()
  await tap(app, '立即支付')
  await app.outside('支付成功')
  await tap(app, '已支付')
}

const changes: Record<string, Change> = {
  'a meal is ordered once': {
    at: '/pages/shoppingcart/index',
    path: '/do/order/createBaseOrder',
    make: payForDish,
    done: '支付成功',
  },
  'an order of food is cancelled in the list': {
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
  'the phone number changes': {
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
  'an invoice for packages is applied for': {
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
  'an order of vouchers is cancelled in the list': {
    at: '/pagesLz/order/index?orderType=2&type=1',
    path: '/do/giftCard/cancelGiftCardOrder',
    make: cancelFirst,
    done: '取消订单成功',
  },
}

for (const [name, { at, path, make, done }] of Object.entries(changes))
  test(`${name}, also when only the answer gets lost`, async ({ app }) => {
    await app.sandbox.do('offerAllInvoices')
    await app.sandbox.rule({ path, lose: true, times: 1 })
    await app.openAs(member, at)
    await make(app)
    await expect(app.page.getByText(done, { exact: true }).first()).toBeVisible()
    expect(await app.sandbox.requests(path)).toHaveLength(1)
  })
