import { expect, member, photo, test, type App } from './app'

const TRACE = '/v3/business/front/logistics/order/getTrace'
const UPLOAD = '/v3/oss/front/upload'

/** The number of the member's order with this product, in a state that a tab of the list names. */
async function orderWith(app: App, state: object, name: string): Promise<string> {
  await app.page.waitForFunction(() => localStorage.getItem('userInfo')?.includes('access_token'))
  const query = new URLSearchParams({ pageSize: '50', current: '1', ...state }).toString()
  return app.page.evaluate(
    async ([asked, wanted]) => {
      const { member_access_token: token } = JSON.parse(localStorage.getItem('userInfo')!)
      const headers = { authorization: `Bearer ${token}` }
      const { data } = await (await fetch(`/v3/business/front/orderInfo/list?${asked}`, { headers })).json()
      return data.list.find((order: object) => JSON.stringify(order).includes(wanted!)).orderSn
    },
    [query, name],
  )
}

test('another parcel shows nothing of the one before, also when its steps fail', async ({ app, sandbox }) => {
  await app.openAs(member, '/pages/mine/index')
  const orderSn = await orderWith(app, { orderState: 31 }, '吐鲁番葡萄干')
  await app.open(`/pagesMall/view/logistics/lookLogistics?orderSn=${orderSn}`)
  await expect(app.screen.getByText('商家已打包，等待快递员取件')).toBeVisible()
  await sandbox.rule({ path: TRACE, fail: true, times: 1 })
  await app.screen.getByRole('tab', { name: '包裹2' }).click()
  await expect(app.screen.getByRole('button', { name: '重新加载' })).toBeVisible()
  await expect(app.screen.getByText('商家已打包，等待快递员取件')).toHaveCount(0)
  await app.screen.getByRole('tab', { name: '待发货' }).click()
  await expect(app.screen.getByText('x2')).toBeVisible()
})

test('a review keeps its text when a picture fails, and goes out once', async ({ app, sandbox }) => {
  await app.openAs(member, '/pages/mine/index')
  const orderSn = await orderWith(app, { orderState: 40, evaluateState: 1 }, '手撕烤馕片')
  await app.open(`/pagesMall/view/order/publishEvaluation?orderSn=${orderSn}`)
  await app.screen.getByPlaceholder(/请说说使用心得/).fill('又香又脆')
  const chooser = app.page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: '添加图片' }).click()
  await (await chooser).setFiles([photo('a.png'), photo('b.png')])
  await sandbox.rule({ path: UPLOAD, fail: true, times: 1 })
  await app.screen.getByRole('button', { name: '发布' }).click()
  await expect(app.page.getByText('1张图片上传失败，请重试')).toBeVisible()
  await expect(app.screen.getByPlaceholder(/请说说使用心得/)).toHaveValue('又香又脆')
  await app.screen.getByRole('button', { name: '发布' }).click()
  await expect(app.page.getByText('评价成功！')).toBeVisible()
  expect(await sandbox.requests(UPLOAD)).toHaveLength(3)
})

test('who leaves while a review is on its way sees its order leave those to review', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index?orderType=3')
  await app.screen.getByRole('tab', { name: '待评价' }).click()
  const order = app.screen.getByRole('article').filter({ hasText: '手撕烤馕片' })
  await order.getByRole('button', { name: '评价', exact: true }).click()
  await app.screen.getByPlaceholder(/请说说使用心得/).fill('又香又脆')
  let arrive!: () => void
  const arrival = new Promise<void>(resolve => (arrive = resolve))
  await app.page.route('**/addOrderComment', route => arrival.then(() => route.continue()))
  const [sent] = await Promise.all([
    app.page.waitForRequest('**/addOrderComment'),
    app.screen.getByRole('button', { name: '发布' }).click(),
  ])
  expect(sent.postData()).toContain('又香又脆')
  await app.page.goBack()
  await app.page.getByRole('button', { name: '是', exact: true }).click()
  await expect(order).toBeVisible()
  arrive()
  await expect(order).toHaveCount(0)
})
