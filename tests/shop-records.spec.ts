/*
 * These tests act as a shop's staff: they take back redeemed codes, filter records by day or
 * month, and apply for a shop. Small helpers find controls by role; press, choose and figure look
 * inside the current screen, while inPopup searches the whole page for buttons in dialogs. Filters
 * are checked from two sides, by what the screen lists and by the data of the latest request that
 * the sandbox recorded. Expected days and months are worked out from the current date, so the
 * sandbox's records have to be just as recent.
 */
import dayjs from 'dayjs'
import { expect, member, test, type App } from './app'

const press = (app: App, name: string | RegExp) => app.screen.getByRole('button', { name }).first().click()
const choose = (app: App, name: string) => app.screen.getByRole('tab', { name }).click()
/**
 * Exact matching applies to strings only; a regular expression is used as it stands. There is no
 * first() here, so two fitting buttons make the click fail instead of picking one.
 */
const inPopup = (app: App, name: string | RegExp) => app.page.getByRole('button', { name, exact: true }).click()
const figure = (app: App, name: string) =>
  app.screen.locator('dl').first().locator('div', { hasText: name }).locator('dd')

/** Chooses the first day of a range, and leaves the question for its last day open. */
async function chooseToday(app: App) {
  await inPopup(app, /开始时间/)
  // Nothing is turned before confirming, so the day that the wheels offer is taken. The callers
  // rely on this being today.
  await inPopup(app, '确认')
  await inPopup(app, '取消')
}

async function openFromWorkbench(app: App, entry: RegExp) {
  await app.openAs(member, '/pagesMerchant/home/index')
  await press(app, entry)
}

test('a clerk can take back a redeemed code, also after a first try was refused', async ({ app }) => {
  const { screen, page, sandbox } = app
  await openFromWorkbench(app, /^已核销/)
  const records = screen.getByRole('button', { name: '撤销核券' })
  await expect(records.first()).toBeVisible()
  // Read from the screen rather than written down, so the later checks only need the list and its
  // figure to fall by one together.
  const count = await records.count()
  await expect(figure(app, '核销券数')).toHaveText(String(count))
  await expect(figure(app, '抵扣金额')).toHaveText('12')
  await expect(screen).toHaveText(/\d{4}-[-: \d]+已核销馕坑烤包子兑换券巴哈提\(139\d+\)/)
  await expect(screen.locator('section').last()).toHaveText(/^\d{4}-.*已核销订单号：\d+.*\(139\d+\)/)

  await sandbox.rule({ path: '/cancelWriteOffCode', fail: { msg: '结算中，请稍后再试' }, times: 1 })
  await records.first().click()
  await inPopup(app, '确认')
  await expect(page.getByText('结算中，请稍后再试')).toBeVisible()
  await expect(records).toHaveCount(count)
  // The write-off is taken back, but the answer gets lost.
  await sandbox.rule({ path: '/cancelWriteOffCode', status: 502, times: 1 })
  // The refusal left the question open, so it can be confirmed again without another tap on the
  // entry. Despite the 502, the app has to notice that the code was taken back and report success.
  await inPopup(app, '确认')
  await expect(page.getByText('撤销成功')).toBeVisible()
  await expect(records).toHaveCount(count - 1)
  await expect(figure(app, '核销券数')).toHaveText(String(count - 1))
})

test('the list of redeemed codes changes only once the clerk has confirmed the chosen days', async ({ app }) => {
  const { screen, page, sandbox } = app
  const day = (daysAgo: number) => dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD')
  /** The range of time in the latest request for orders. */
  const lastAsked = async () => {
    // Before the first request the list is empty and both values are undefined, so a poll simply
    // tries again instead of throwing.
    const data = (await sandbox.requests('/getOrderWriteOffPage')).at(-1)?.data
    return [data?.finishStartTime, data?.finishEndTime]
  }
  // The range runs from the first second of the given day to the last second of today. With day(0)
  // it covers just today, with day(30) today and the 30 days before it.
  const until = (first: string) => [`${first} 00:00:00`, `${day(0)} 23:59:59`]
  await openFromWorkbench(app, /^已核销/)
  await expect.poll(lastAsked).toEqual(until(day(0)))

  await sandbox.rule({ path: '/getOrderWriteOffPage', fail: { msg: '系统繁忙' }, times: 1 })
  await choose(app, '历史核券')
  await expect(screen.getByText('系统繁忙')).toBeVisible()
  await press(app, '重新加载')
  await expect(screen.getByRole('button', { name: '撤销核券' })).toHaveCount(10)
  expect(await lastAsked()).toEqual(until(day(30)))

  await press(app, '筛选')
  await chooseToday(app)
  await inPopup(app, '确定')
  await expect.poll(lastAsked).toEqual(until(day(0)))

  await press(app, '筛选')
  await chooseToday(app)
  await inPopup(app, '关闭')
  await choose(app, '历史核券')
  // The tab brings back its own 30 days, although the range confirmed last and the one given up by
  // closing were both just today.
  await expect.poll(lastAsked).toEqual(until(day(30)))

  await press(app, '筛选')
  await inPopup(app, '近3月')
  await inPopup(app, '确定')
  await expect.poll(lastAsked).toEqual(until(day(90)))
  await press(app, '筛选')
  await expect(page.getByRole('button', { name: /^近/, pressed: true })).toHaveText('近3月')
})

test('the records of redeemed codes fit the days that the clerk has chosen last', async ({ app }) => {
  const { screen, page, sandbox } = app
  await openFromWorkbench(app, /^核销记录/)
  await expect(figure(app, '核销数量')).not.toHaveText('-')
  await expect(screen).toHaveText(
    /营业额额\(元\)225.8核销数量3应补贴金额\(元\)12.*x1核销金额35.8应补贴金额4.*核销时间：\d/,
  )
  await choose(app, '核销劵')
  await expect(screen).toHaveText(/核销数量1.*订单号:HX\d+-\d\d-.*馕坑烤包子兑换券x1会员： 巴哈提\(139\d+\)/)
  await choose(app, '核销订单')

  await choose(app, '近30天')
  const orders = screen.getByText('核销时间：')
  await expect(orders).toHaveCount(10)
  await expect(screen.getByRole('tab', { selected: true })).toHaveText(['近30天', '核销订单'])
  const total = Number(await figure(app, '核销数量').textContent())
  expect(total).toBeGreaterThan(25)
  // Scrolls until the end mark shows. The short timeout keeps a round brief, so the next scroll
  // follows soon. With ten entries at first and more than 25 in total, one further load of ten
  // can't be enough.
  await expect(async () => {
    await page.mouse.wheel(0, 5000)
    await expect(screen.getByText('我也是有底线的')).toBeVisible({ timeout: 100 })
  }).toPass()
  await expect(orders).toHaveCount(total)

  // Both rules work once, so they slow down the requests for yesterday, which is chosen first. The
  // answers for 30 days overtake them, and the late ones must change neither the list nor the
  // figure.
  await sandbox.rule({ path: '/getOrderWriteOffPage', delay: 1000, times: 1 })
  await sandbox.rule({ path: '/getStoreWriteOffSale', delay: 1000, times: 1 })
  await choose(app, '昨日')
  await choose(app, '近30天')
  await expect(orders).toHaveCount(10)
  await app.answers()
  await expect(orders).toHaveCount(10)
  await expect(figure(app, '核销数量')).toHaveText(String(total))

  await choose(app, '自定义')
  await chooseToday(app)
  await inPopup(app, '确定')
  await choose(app, '自定义')
  const today = dayjs().format('YYYY-MM-DD')
  // Only the first day was chosen, and the last was left open. The range shown has today at both
  // ends, so the open end was filled in.
  await expect(page.getByRole('button', { name: `${today} -- ${today}` })).toBeVisible()
  await inPopup(app, '重置')
  await expect(page.getByRole('button', { name: '开始时间 -- 结束时间' })).toBeVisible()
  await app.open('/pagesMerchant/dataanalysis/index?storeId=2401')
  await expect(screen).toHaveText(/今日营业额额\(元\)225.8今日核销数量4/)
})

test('staff see the orders of the month that they have chosen, and then those of this month again', async ({ app }) => {
  const { screen, sandbox } = app
  // Day.js moves to the last day of a shorter month when the current day doesn't exist there, so
  // this can't skip a month, even on the 31st.
  const [now, before] = [0, 1].map(ago => dayjs().subtract(ago, 'month').format('YYYY-MM')) as [string, string]
  const orders = screen.getByRole('article')
  const asked = async () => (await sandbox.requests('/getOrderWaitWriteOffPage')).at(-1)?.data
  const chooseMonth = async (from: string, to: string) => {
    await app.turnWheels(from, ...to.split('-'))
    await expect(screen.getByRole('button', { name: to })).toBeVisible()
  }
  await openFromWorkbench(app, /^订单管理/)
  await expect.poll(asked).toMatchObject({ reserveStarTime: `${now}-01 00:00:00` })
  await choose(app, '已核销')
  await expect(screen.getByRole('tab', { selected: true })).toHaveText('已核销')
  await expect(orders.first()).toContainText('已核销')
  const newest = await orders.first().textContent()

  await chooseMonth(now, before)
  await expect(orders.first()).toHaveText(/已核销取餐码：A\d+.*x\d￥\d.*合计：￥\d+\.\d\d/)
  await expect(orders.first()).toContainText(`支付时间：${before}`)
  // Holds for an empty list as well, so it proves something only together with the check above
  // that a first order of that month is there.
  await expect(orders.filter({ hasNotText: `支付时间：${before}` })).toHaveCount(0)
  // The wheels show the chosen month again.
  await app.turnWheels(before)
  await expect(screen.getByRole('button', { name: before })).toBeVisible()
  await chooseMonth(before, now)
  await expect(orders.first()).toHaveText(newest!)
  // Among redeemed orders the month is sent as finishStartTime, whereas the first request of this
  // test carried it in reserveStarTime.
  expect(await asked()).toMatchObject({ finishStartTime: `${now}-01 00:00:00` })
})

test('a merchant sees the state of their application for a shop, and can fill in a new one', async ({ app }) => {
  const { screen, page } = app
  await app.open('/pagesLz/applysettlement/index')
  await press(app, '申请状态')
  await expect(screen.getByText('待审批')).toHaveCount(2)
  await expect(screen.getByRole('button', { name: '重新申请' })).toBeHidden()
  await page.goBack()
  await press(app, '查看原因')
  await expect(screen.getByText('拒绝原因')).toBeVisible()
  await press(app, '重新申请')

  for (const [field, choice] of [
    ['店铺分类', '餐饮'],
    ['所属品牌', '品牌2'],
    ['方向', '右--左'],
  ] as const) {
    await app.turnWheels(field, choice)
    await expect(screen.getByRole('button', { name: field })).toContainText(choice)
  }
  const contract = { name: '合同.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }
  // The wait starts before the tap and is awaited only after it. Otherwise the file chooser could
  // open before anything listens for it.
  const chooser = page.waitForEvent('filechooser')
  await press(app, '添加合同')
  await (await chooser).setFiles(contract)
  await expect(screen.getByText('合同.pdf')).toBeVisible()
  await press(app, '删除合同.pdf')
  await expect(screen.getByText('合同.pdf')).toBeHidden()
  await press(app, '申请入驻')
  await expect(page.getByText('敬请期待')).toBeVisible()
})
