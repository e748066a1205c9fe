/*
 * Drives the mall's parcel page and review page as a logged-in member and checks what the screen
 * keeps when a request fails, the page reloads or an answer is slow. Three tests start on a page
 * of the app so that a login is stored, ask orderWith for an order number and open the page under
 * test by its address; the last one gets to the review through the list of orders. Faults are set
 * right before the tap that they should hit, and the requests recorded by the sandbox show what
 * was really sent.
 */
import { expect, member, photo, test, type App } from './app'

const TRACE = '/v3/business/front/logistics/order/getTrace'
const UPLOAD = '/v3/oss/front/upload'

/** The number of the member's order with this product, in a state that a tab of the list names. */
async function orderWith(app: App, state: object, name: string): Promise<string> {
  // The token is read from this entry below. Before the login is stored there, JSON.parse would
  // give null and the destructuring would throw.
  await app.page.waitForFunction(() => localStorage.getItem('userInfo')?.includes('access_token'))
  const query = new URLSearchParams({ pageSize: '50', current: '1', ...state }).toString()
  return app.page.evaluate(
    async ([asked, wanted]) => {
      const { member_access_token: token } = JSON.parse(localStorage.getItem('userInfo')!)
      const headers = { authorization: `Bearer ${token}` }
      const { data } = await (await fetch(`/v3/business/front/orderInfo/list?${asked}`, { headers })).json()
      // The name is looked for in the order's whole JSON, so its depth doesn't matter, and the
      // first match on the one page of 50 orders wins. Without a match, find gives undefined and
      // reading orderSn fails the test here.
      return data.list.find((order: object) => JSON.stringify(order).includes(wanted!)).orderSn
    },
    [query, name],
  )
}

test('the tab of a parcel never shows the journey of another parcel, even if its own fails to load', async ({
  app,
  sandbox,
}) => {
  await app.openAs(member, '/pages/mine/index')
  const orderSn = await orderWith(app, { orderState: 31 }, '吐鲁番葡萄干')
  await app.open(`/pagesMall/view/logistics/lookLogistics?orderSn=${orderSn}`)
  await expect(app.screen.getByText(/^雪莲物流TS88/)).toBeVisible()
  await expect(app.screen.getByRole('listitem')).toContainText([
    /已发出.*20\d\d-/,
    /已揽收.*20\d\d-/,
    /^商家已打包，等待快递员取件20\d\d-/,
  ])
  await sandbox.rule({ path: TRACE, fail: true, times: 1 })
  await app.screen.getByRole('tab', { name: '包裹2' }).click()
  await expect(app.screen.getByRole('button', { name: '重新加载' })).toBeVisible()
  // The first parcel showed this text above, so a count of 0 proves that its journey was cleared
  // and not kept under the new tab.
  await expect(app.screen.getByText('商家已打包，等待快递员取件')).toHaveCount(0)
  await app.screen.getByRole('tab', { name: '待发货' }).click()
  await expect(app.screen).toContainText(/精河枸杞.*￥49.00.*x2/s)
})

test('a review keeps its text when a picture fails to upload, and the member can send it again', async ({
  app,
  sandbox,
}) => {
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
  // Two uploads at the first tap, one of them failed, and one at the second: 2 + 1 = 3. The
  // picture that had arrived isn't uploaded again.
  expect(await sandbox.requests(UPLOAD)).toHaveLength(3)
  const [review] = await sandbox.requests('addOrderComment')
  expect(review!.data).toMatchObject({
    orderSn,
    goodsCommentInfoList: [
      { productId: 105601, content: '又香又脆', score: 5, image: expect.stringMatching(/^\S+,\S+$/) },
    ],
  })
})

test('after a reload, a half-written review still has its stars and text at the right products', async ({
  app,
  sandbox,
}) => {
  const { page, screen } = app
  const text = screen.getByPlaceholder(/请说说使用心得/)
  // The order has two lines of the same product, so the name alone finds two groups; line picks
  // one of them, counting from 0.
  const give = (stars: number, of: string, line = 0) =>
    screen
      .getByRole('radiogroup', { name: of })
      .nth(line)
      .getByRole('radio', { name: `${stars}星` })
      .click()
  await app.openAs(member, '/pages/mine/index')
  const orderSn = await orderWith(app, { orderState: 40, evaluateState: 1 }, '毛巾三条装')
  await app.open(`/pagesMall/view/order/publishEvaluation?orderSn=${orderSn}`)
  await give(1, '湿巾80抽评分')
  await text.first().fill('一包是干的')
  await give(4, '湿巾80抽评分', 1)
  await give(2, '物流服务')
  await expect(screen).toContainText(
    /湿巾80抽.*整体评分非常差.*整体评分好.*毛巾三条装.*途憩自营描述相符好评.*物流服务中评.*服务态度好评/s,
  )
  const chooser = page.waitForEvent('filechooser')
  await screen.getByRole('button', { name: '添加图片' }).first().click()
  await (await chooser).setFiles(photo())
  await expect(screen.getByRole('button', { name: '查看图片' })).toBeVisible()

  // The mall may list the lines of an order in another sequence.
  await page.route('**/orderInfo/detail', async route => {
    const response = await route.fetch()
    const answer = await response.json()
    answer.data.childOrdersVOS[0].orderProductListVOList.reverse()
    await route.fulfill({ json: answer })
  })
  await page.reload()
  // Reversing the three lines moves the first one, with one star and the text, to the end. A draft
  // restored by position would put the text at the towels.
  await expect(text.last()).toHaveValue('一包是干的')
  await expect(screen.getByText('有1张图片未能保留，请重新添加')).toHaveCount(1)

  // The phone drops the page again, before it hears that the review has arrived.
  await app.hold('addOrderComment', 1)
  await screen.getByRole('button', { name: '发布' }).click()
  const sent = () => sandbox.requests('addOrderComment')
  // The review has to reach the sandbox before the reload, or the second tap would be the first to
  // send it.
  await expect.poll(sent).toHaveLength(1)
  await page.reload()
  await screen.getByRole('button', { name: '发布' }).click()
  await expect(page.getByText('评价成功！')).toBeVisible()
  expect(await sent()).toHaveLength(1)
  const [review] = await sent()
  expect(review!.data).toMatchObject({
    deliverSpeed: 2,
    serviceAttitude: 5,
    goodsCommentInfoList: [
      { score: 5, content: '' },
      { score: 4, content: '' },
      { score: 1, content: '一包是干的' },
    ],
  })
})

test('a reviewed order leaves the list of orders to review, even if the review is sent slowly', async ({ app }) => {
  await app.openAs(member, '/pagesLz/order/index?orderType=3')
  await app.screen.getByRole('tab', { name: '待评价' }).click()
  const order = app.screen.getByRole('article').filter({ hasText: '手撕烤馕片' })
  await order.getByRole('button', { name: '评价', exact: true }).click()
  await app.screen.getByPlaceholder(/请说说使用心得/).fill('又香又脆')
  let arrive!: () => void
  const arrival = new Promise<void>(resolve => (arrive = resolve))
  // The request waits in the browser until arrive is called, so the mall knows of no review while
  // the member leaves the page.
  await app.page.route('**/addOrderComment', route => arrival.then(() => route.continue()))
  const [sent] = await Promise.all([
    app.page.waitForRequest('**/addOrderComment'),
    app.screen.getByRole('button', { name: '发布' }).click(),
  ])
  expect(sent.postData()).toContain('又香又脆')
  // 否 must keep the member on the page with the text still there; 是 must leave it while the review
  // is on its way.
  for (const answer of ['否', '是']) {
    await app.page.goBack()
    await app.page.getByRole('button', { name: answer, exact: true }).click()
    await expect(app.page.getByText('确定要退出评价？')).toBeHidden()
    if (answer === '否') await expect(app.screen.getByPlaceholder(/请说说使用心得/)).toHaveValue('又香又脆')
  }
  await expect(order).toBeVisible()
  arrive()
  await expect(order).toHaveCount(0)
})
