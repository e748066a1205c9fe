/*
 * These browser tests write and read in the chats between a member and the shops of the mall, and
 * compare the messages on the screen with those that reached the sandbox. The sandbox plays the
 * shop: it reads a message, answers it, and on request writes by itself, refuses a message or cuts
 * the connection. Several tests stand between the page and its WebSocket to lose single messages,
 * and set that up before the page opens. The central promise is that each message arrives once, in
 * order, or comes back into the input.
 */
import { writeFileSync } from 'node:fs'
import { colleague, expect, member, test, type App } from './app'

/**
 * The chat with OWN has a long history, while the one with NEW starts empty. Tests that count all
 * messages of a chat therefore use NEW.
 */
const OWN = '101'
const NEW = '112'
const LOG = '/v3/helpdesk/front/chat/msgLog'

/**
 * The size of 600 × 400 matters: the test of the photo expects these numbers in the message and
 * their ratio of 1.5 on the screen.
 */
const PHOTO =
  '<svg xmlns="http://www.w3.org/2000/svg" width="600" height="400"><path fill="red" d="M0 0h600v400H0Z"/></svg>'

const chat = (shop: string) => `/pagesMall/view/chat/detail?vid=${shop}`
const list = '/pagesMall/view/chat/list'

/**
 * Locators are looked up at each use, so the parts taken once at the start of a test still work
 * after a reload or on the next chat.
 */
const parts = (app: App) => ({
  messages: app.screen.getByRole('log').locator('article'),
  input: app.screen.getByPlaceholder('请输入您要咨询的问题'),
  popup: app.screen.locator('.van-popup:visible'),
  button: (name: string | RegExp) => app.screen.getByRole('button', { name }),
})

async function write(app: App, text: string) {
  const { input } = parts(app)
  await input.fill(text)
  await input.press('Enter')
}

/**
 * The name must match exactly, because a short one such as 订单 would otherwise also fit any button
 * whose label merely contains it.
 */
async function openSheet(app: App, name: string) {
  await parts(app).button('更多').click()
  await app.screen.getByRole('button', { name, exact: true }).click()
}

/**
 * Gives what has arrived at the sandbox, not what the app tried to send, so a message lost on the
 * way is missing here.
 */
const sent = async (app: App) => (await app.sandbox.requests('/chat/send_msg')).map(({ data }) => data)

test('a member can send a shop the link to a product, and reads the shop’s answer', async ({ app }) => {
  await app.openAs(member, '/pagesMall/view/product/detail?goodsId=1042')
  const { messages, input, button } = parts(app)
  await button('客服').first().click()
  await expect(app.screen.getByRole('heading', { name: '新开张的果园小店' })).toBeVisible()
  const link = button('发送链接')
  // There are no messages yet, so the card with the link stands right above the input.
  const gap = async () => (await input.boundingBox())!.y - (await link.boundingBox())!.y
  await expect.poll(gap).toBeLessThan(120)

  // A double tap must send the link only once: the count of 2 below is one message and one answer.
  await link.dblclick()
  // Don't use `expect` here: it looks only once a second by then, and the shop reads the message at once.
  await messages.filter({ hasText: '未读' }).waitFor()
  await expect(messages).toContainText([/已读/, '这款现在有货'])
  await expect(messages).toHaveCount(2)
  // An array must match in length, too, so a second message would fail here.
  expect(await sent(app)).toMatchObject([{ msgType: '3', storeId: NEW, sourceUrl: '从商品详情页进入' }])
  await expect(messages.first()).toHaveText(/^.+￥[\d.]+\s*已读$/)
  await messages.first().locator('button').last().click()
  await expect(app.screen.getByText('店主还在学打字')).toBeVisible()
  // Back from the product's page, the chat is open again, and its button leads on to the shop.
  await app.page.goBack()
  await button('进店逛逛').click()
  await expect(button('新开张的果园小店')).toBeVisible()
})

test('a chat message shows as it was typed, and comes back into the input if it is refused', async ({ app }) => {
  await app.openAs(member, chat(NEW))
  const { messages, input } = parts(app)
  // Only one message is refused: the same text goes through when Enter is pressed again below.
  await app.sandbox.do('refuseMessage')
  // Holds characters that HTML would swallow, the name of a known emoji, and brackets that name
  // none and must stay text.
  const typed = '有比<XL小的吗 & [微笑][没有]'
  await write(app, typed)
  await expect(app.page.getByText('消息包含敏感信息')).toBeVisible()
  await expect(input).toHaveValue(typed)
  await expect(messages).toHaveCount(0)

  await input.press('Enter')
  await expect(messages.first()).toContainText('已读')
  // The known emoji has become a picture and leaves no text, so only the unknown name still stands
  // in brackets.
  await expect(messages.first()).toContainText('有比<XL小的吗 & [没有]')
  const emoji = messages.first().getByRole('img', { name: '微笑' })
  await expect(emoji).toHaveCount(1)
  // A picture that failed to load has a natural width of 0, so this proves that the emoji can
  // really be seen.
  await expect(emoji).not.toHaveJSProperty('naturalWidth', 0)

  // Wait for the shop's answer, which is then the last message.
  await expect(messages).toHaveCount(2)
  await app.sandbox.do('refuseMessage')
  await write(app, '<b>')
  await expect(input).toHaveValue('<b>')
})

test('when the connection of a chat breaks, each message still arrives exactly once', async ({ app }) => {
  await app.openAs(member, chat(NEW))
  const { messages } = parts(app)
  await write(app, '在吗')
  // The message must have arrived before the cut, or the test would be about sending it again
  // instead of learning that it was read.
  await expect.poll(async () => (await sent(app)).length).toBe(1)
  // The shop reads the message while the connection is cut.
  await app.sandbox.do('cutChat')
  await expect(messages).toHaveCount(2)
  await expect(messages.first()).toContainText('已读')

  await app.sandbox.do('cutChat')
  await write(app, '第一')
  await write(app, '第二')
  await app.sandbox.do('shopMessage', { storeId: NEW, content: '我们先回答' })
  // Only the member's own messages carry this mark, so 3 stands for 在吗, 第一 and 第二.
  await expect(messages.filter({ hasText: '已读' })).toHaveCount(3)
  // The shop answers each of the three.
  await expect(messages).toHaveCount(7)
  for (const text of ['第一', '第二', '我们先回答']) await expect(messages.filter({ hasText: text })).toHaveCount(1)
  // The sandbox must have got each message once and in the order of writing, though two of them
  // were written right after the cut.
  expect((await sent(app)).map(({ msg }) => msg)).toEqual(['在吗', '第一', '第二'].map(content => ({ content })))
})

test('when older messages of a chat load, the messages that the member is reading stay in place', async ({ app }) => {
  // Only the log of older messages fails. Writing must still work, and the two new messages show
  // without the history.
  await app.sandbox.rule({ path: LOG, fail: { msg: '系统繁忙' } })
  await app.openAs(member, chat(OWN))
  const { messages, button } = parts(app)
  await expect(app.screen.getByText('系统繁忙')).toBeVisible()
  await write(app, '在吗')
  await expect(messages).toHaveText([/已读/, /请稍等/])
  // The app tries again by itself. Without this, its answer could remove the button before the click.
  const answer = await app.hold(LOG)
  await app.sandbox.rule({ path: LOG })
  await button('重新加载').click()
  answer()
  // More than 20 messages show that the history has come in, since there were only two before.
  await expect(messages.nth(20)).toBeAttached()
  await expect(app.screen.getByRole('log')).toContainText(
    /20\d\d年\d\d月\d\d日 \d\d:\d\d.+￥[\d.]+\s*已读\s*这款现在有货/s,
  )
  // The patterns must match in this order, but other messages may stand between them.
  await expect(messages).toContainText([
    ...[/￥[\d.]+\s*已读/, '这款现在有货', /订单号:S\d+\s*\d\d-\d\d \d\d:\d\d.+￥[\d.]+\s*\S+\s*已读/],
    ...[/什么时候发货？\s*已读/, '付款后 48 小时内发出', '预计明天送到'],
  ])

  // The first message is the member's and the second the shop's, and each must show the picture of
  // its own writer.
  for (const [index, who] of [/people/, /shop/].entries())
    await expect(messages.nth(index).locator('img').first()).toHaveAttribute('src', who)

  const scroll = (top: number) =>
    app.screen.getByRole('log').evaluate((log, to) => log.closest('.overflow-y-auto')!.scrollTo(0, to), top)
  // The drop counts for one request only, so the retry below gets its answer.
  await app.sandbox.rule({ path: LOG, drop: true, times: 1 })
  await scroll(100)
  await expect(button('加载失败，点击重试')).toBeVisible()
  await scroll(0)
  // Remembers how many messages there are and where the third one stands, while nothing is
  // loading.
  const [count, place] = [await messages.count(), (await messages.nth(2).boundingBox())!.y]
  await button('加载失败，点击重试').click()
  await expect(messages.nth(count)).toBeAttached()
  const added = (await messages.count()) - count
  // New messages come in above, so the third one has moved on by their number: with 20 added,
  // index 2 becomes 22. It must still stand at the same height, give or take 2 pixels.
  await expect.poll(async () => Math.abs((await messages.nth(2 + added).boundingBox())!.y - place)).toBeLessThan(2)

  await expect(async () => {
    // Scrolling to 0 does nothing if the log is already there. Moving away first makes each round
    // a real scroll that can load the next older messages, until the oldest one is reached.
    await scroll(2000)
    await scroll(0)
    await expect(messages.first()).toContainText('你好，这个今天能发货吗', { timeout: 500 })
  }).toPass()
  // One answer stands below each common question, and the shop has answered the new message.
  const questions = await messages.filter({ hasText: '什么时候发货？' }).count()
  expect(questions).toBeGreaterThan(0)
  // This message was shown before the history came in. The log must not bring it in a second time.
  await expect(messages.filter({ hasText: '在吗' })).toHaveCount(1)

  await app.sandbox.do('shopMessage', { content: '新的消息来了' })
  await expect(messages.last()).toContainText('新的消息来了')
  // The member had scrolled up to the oldest message, so the chat has to move down by itself.
  await expect(messages.last()).toBeInViewport()
})

test('a chat message that gets lost is sent again, and comes back into the input if that fails, too', async ({
  app,
}) => {
  // The number of messages still to be swallowed. The test sets it just before writing and watches
  // it fall.
  let lost = 0
  await app.page.routeWebSocket(/socket\.io/, line => {
    const server = line.connectToServer()
    // Handling the page's messages stops Playwright from passing them on, so everything but the
    // lost ones must be sent on by hand. The other direction still runs by itself.
    line.onMessage(data => {
      if (lost && data.includes('send_msg')) lost--
      else server.send(data)
    })
  })
  await app.openAs(member, chat(NEW))
  const { messages, input } = parts(app)
  await write(app, '在吗')
  await expect(messages).toHaveCount(2)

  // Moves the page's clock ahead, so that the app's wait for an answer runs out without the test
  // having to wait.
  const wait = () => app.page.clock.fastForward(16_000)
  lost = 1
  await write(app, '第一')
  await write(app, '第二')
  // The message must be swallowed before the clock moves, or the time would pass before the app
  // has begun to wait.
  await expect.poll(() => lost).toBe(0)
  await wait()
  await expect(messages.filter({ hasText: '已读' })).toHaveCount(3)
  // 第一 was lost at first and yet arrives before 第二, so the later message mustn't overtake one that
  // is being sent again.
  expect((await sent(app)).map(({ msg }) => msg)).toEqual(['在吗', '第一', '第二'].map(content => ({ content })))

  // Swallows both the first attempt and the repeated one. After the second wait, the app gives up
  // and hands the text back.
  lost = 2
  await write(app, '第三')
  for (const left of [1, 0]) {
    await expect.poll(() => lost).toBe(left)
    await wait()
  }
  await expect(input).toHaveValue('第三')
})

test('after a reload, a chat keeps the typed text and sends the messages that hadn’t arrived', async ({ app }) => {
  let isDeaf = false
  await app.page.routeWebSocket(/socket\.io/, line => {
    const server = line.connectToServer()
    // Taking over the server's messages means that they have to be passed on here. While the phone
    // is deaf, the answers to sent messages are left out and all others go through.
    server.onMessage(data => void ((isDeaf && data.includes('get_send_msg')) || line.send(data)))
  })
  await app.openAs(member, chat(NEW))
  const { messages, input, button } = parts(app)
  await write(app, '在吗')
  await expect(messages).toHaveCount(2)

  isDeaf = true
  // The upload takes far longer than the test stays on the page, so the photo is still waiting
  // when the page reloads. The repeated upload isn't delayed.
  await app.sandbox.rule({ path: 'oss/front/upload', delay: 60_000, times: 1 })
  const file = test.info().outputPath('photo.svg')
  writeFileSync(file, PHOTO)
  // The wait for the file chooser begins before the tap that opens it, so that the event isn't
  // missed.
  const chooser = app.page.waitForEvent('filechooser')
  await button('更多').click()
  await button('相册').click()
  await (await chooser).setFiles(file)
  await expect(button('查看图片')).toBeEnabled()
  // The first message arrives, but the phone gets no answer to it.
  for (const text of ['在吗', '第二']) await write(app, text)
  await input.fill('还没写完')
  // The two are both 在吗. 第二 stays back as long as the message before it has no answer.
  await expect.poll(async () => (await sent(app)).length).toBe(2)

  isDeaf = false
  await app.page.reload()
  await expect(input).toHaveValue('还没写完')
  // The member's messages are now the first 在吗, the photo, the second 在吗 and 第二, which makes 4.
  await expect(messages.filter({ hasText: '已读' })).toHaveCount(4)
  const texts = (await sent(app)).filter(({ msgType }) => msgType === '1')
  // The second 在吗 had arrived without the phone knowing it. It must not arrive again after the
  // reload, so 在吗 stands here twice, not three times.
  expect(texts.map(({ msg }) => msg)).toEqual(['在吗', '在吗', '第二'].map(content => ({ content })))
})

test('the back key closes the emoji panel of a chat, and only then the chat', async ({ app }) => {
  await app.openAs(member, list)
  await app.screen.locator('.van-swipe-cell').first().click()
  await parts(app).input.fill('谢谢')
  await parts(app).button('表情').click()
  const emoji = parts(app).button('微笑')
  await emoji.click()
  await expect(parts(app).input).toHaveValue('谢谢[微笑]')
  // A tap on the input or on a message closes the panel, too. It is opened again each time, so it
  // is open when the back key is tried.
  for (const other of [parts(app).input, parts(app).messages.last()]) {
    await other.click()
    await expect(emoji).toBeHidden()
    await parts(app).button('表情').click()
  }
  await expect(parts(app).button('表情')).toHaveAttribute('aria-expanded', 'true')
  await app.page.goBack()
  await expect(emoji).toBeHidden()
  expect(await app.route()).toBe('pagesMall/view/chat/detail')
  await app.page.goBack()
  await expect.poll(app.route).toBe('pagesMall/view/chat/list')
  await app.screen.locator('.van-swipe-cell').nth(1).click()
  // The text left in the first chat belongs to that chat and must not turn up in another one.
  await expect(parts(app).input).toHaveValue('')
})

test('a double tap on a chat’s send button sends the message and opens no panel', async ({ app }) => {
  await app.openAs(member, chat(NEW))
  const { messages, input, button } = parts(app)
  await input.fill('在吗')
  await button('发送').dblclick()
  await expect(messages).toContainText(['在吗'])
  // The first tap empties the input, and the second may hit whatever the row of buttons shows by
  // then. Neither panel may have opened.
  for (const name of ['表情', '更多']) await expect(button(name)).toHaveAttribute('aria-expanded', 'false')
})

test('a message goes to the shop whose chat is open, even if another browser tab shows another shop’s chat', async ({
  app,
}) => {
  await app.openAs(member, '/pagesMall/view/product/detail?goodsId=1042')
  await parts(app).button('客服').first().click()
  await expect(parts(app).button('发送链接')).toBeVisible()

  // A page of the same context shares its storage with the first tab, so anything kept there is
  // now about shop 102.
  const other = await app.page.context().newPage()
  await other.goto(`${app.sandbox.url}/#/pagesMall/view/store/shopHomePage?vid=102`)
  await other.getByRole('button', { name: '客服' }).click()
  await expect(other.getByRole('heading', { name: '天山特产馆' })).toBeVisible()

  await app.page.reload()
  await write(app, '你好')
  await expect(parts(app).messages).toContainText([/你好/])
  // After the reload, the first tab must still know its own shop and not take the one that the
  // other tab used last.
  expect(await sent(app)).toMatchObject([{ storeId: NEW, vendorId: NEW }])
})

test('a member who taps for a chat in two shops during a slow login gets the chat of the second shop', async ({
  app,
}) => {
  const shop = (vid: string) => `/pagesMall/view/store/shopHomePage?vid=${vid}`
  // Looks for the shop's name on the page first, so that the second call can't tap the button of
  // the shop that is still showing.
  const ask = (name: string) => app.screen.filter({ hasText: name }).getByRole('button', { name: '客服' }).click()
  // With the login held back, both taps wait for it, and only the later one may open its chat.
  const logIn = await app.hold('login/tuqi/login')
  await app.openAs(member, shop('102'))
  await ask('天山特产馆')
  await app.page.evaluate(hash => (location.hash = hash), `#${shop(NEW)}`)
  await ask('新开张的果园小店')
  logIn()
  await expect.poll(() => app.page.url()).toContain('/chat/')
  // Checked once, as soon as any chat is open: passing through the first shop's chat would fail,
  // too.
  expect(app.page.url()).toContain(chat(NEW))
})

test('a member can send a shop a photo though their session with the mall has just expired', async ({ app }) => {
  await app.openAs(member, chat(NEW))
  const { messages, button } = parts(app)
  await expect(button('更多')).toBeVisible()
  // The tokens expire only after the chat has connected, so that it is the photo that meets the
  // expired session.
  await expect.poll(async () => (await app.sandbox.requests('/chat/connect_success')).length).toBeGreaterThan(1)
  await app.sandbox.do('expireMallTokens')
  const choose = async (size: number) => {
    const file = test.info().outputPath('photo.svg')
    // Spaces after the picture don't change it but make the file larger. A size of 0 leaves it as
    // it is, since padding never shortens a text.
    writeFileSync(file, PHOTO.padEnd(size))
    await button('更多').click()
    const chooser = app.page.waitForEvent('filechooser')
    await button('相册').click()
    await (await chooser).setFiles(file)
  }
  // One byte more than 20 × 1024 × 1024, the smallest file that is refused.
  await choose(20 * 1024 * 1024 + 1)
  await expect(app.page.getByText('图片超过20M')).toBeVisible()
  await choose(0)
  await expect(messages.first()).toContainText('已读')
  const picture = messages.first().getByRole('button', { name: '查看图片' })
  await expect(picture).toBeEnabled()
  const { width, height } = (await picture.boundingBox())!
  // 600 / 400 is 1.5, and one decimal place allows for a difference of up to 0.05.
  expect(width / height).toBeCloseTo(1.5, 1)
  await picture.click()
  await expect(app.page.getByRole('dialog', { name: '图片预览' }).getByRole('img')).toBeVisible()
  // The single entry also shows that the refused file was never sent as a message.
  expect(await sent(app)).toMatchObject([{ msgType: '2', msg: { width: 600, height: 400 } }])
})

test('a member can send a shop an order or a common question from the lists in the chat', async ({ app }) => {
  await app.sandbox.do('newMallOrder', { names: ['车载保温杯', '折叠露营椅', '手机支架'] })
  await app.openAs(member, chat(OWN))
  const { messages, popup } = parts(app)
  const tab = (name: string) => popup.getByRole('tab', { name })
  // The orders come late, after the member has changed to the other tab, where they must not show
  // up.
  await app.sandbox.rule({ path: 'myOrders', delay: 1500, times: 1 })
  await openSheet(app, '订单')
  await tab('我的足迹').click()
  await expect(popup.getByRole('listitem').filter({ hasText: '行车记录仪' })).toContainText('￥399.00')
  // Without this wait, the orders would be hidden simply because they hadn't come yet.
  await app.answers()
  const order = popup.getByRole('listitem').filter({ hasText: '订单号' }).first()
  await expect(order).toBeHidden()
  await tab('我的订单').click()
  await expect(order).toContainText(/订单号:S\d+\s*20[\d-]+ [\d:]+.*车载保温杯.*￥89\.00\s*待付款/s)
  // The third of the goods shows only after the order is unfolded.
  await expect(order).not.toContainText('手机支架')
  await order.getByText('展开全部').click()
  await order.getByText('手机支架').click()
  await expect(messages.filter({ hasText: '手机支架' }).last()).toContainText('订单号')

  await openSheet(app, '常见问题')
  await expect(popup.getByText('内部测试问题')).toHaveCount(0)
  await popup.getByText('可以开发票吗？').click()
  await expect(messages.filter({ hasText: '可以开发票吗？' }).last()).toBeInViewport()
  await expect(messages.filter({ hasText: '电子发票随订单开具' }).last()).toBeInViewport()
  await openSheet(app, '推荐')
  await expect(tab('店铺推荐')).toHaveAttribute('aria-selected', 'true')
  await expect(popup.getByRole('listitem').filter({ visible: true }).first()).toContainText('车载保温杯')
  await popup.getByRole('listitem').filter({ hasText: '车载保温杯' }).getByText('发送商品链接').click()
  await expect(popup).toBeHidden()
  // The messages stand in the order of sending: the order, the question, then the goods.
  const [sentOrder, question, goods] = await sent(app)
  expect(sentOrder).toMatchObject({
    msgType: '4',
    msg: { orderStateValue: '待付款', goodsName: '手机支架', deliverMethod: 1 },
  })
  expect(question).toMatchObject({ msgType: '5', msg: { content: '可以开发票吗？' } })
  expect(goods).toMatchObject({ msgType: '3', msg: { goodsName: '车载保温杯', goodsPrice: 89 } })

  await messages.getByRole('button', { name: '手机支架' }).last().click()
  await expect.poll(app.route).toBe('pagesMall/view/order/detail')
  await parts(app).button('联系商家').click()
  await expect(app.screen.getByRole('log')).toContainText(/待付款\s*订单号:.*车载保温杯/s)
  // From the page of the order, the link names its first goods instead, but the number of the
  // order must be the same as in the message sent before.
  await parts(app).button('发送链接').click()
  await expect(messages.last()).toContainText('您的订单已经在处理')
  expect((await sent(app)).at(-1)).toMatchObject({
    ...{ msgType: '4', sourceUrl: '从订单详情页进入' },
    msg: { orderSn: (sentOrder!.msg as { orderSn: string }).orderSn, goodsName: '车载保温杯' },
  })
})

test('a shop’s new message shows in the list of chats without a reload', async ({ app }) => {
  await app.openAs(member, list)
  const rows = app.screen.locator('.van-swipe-cell')
  await expect(rows.first()).toHaveText(/2\s*途憩自营\s*20\d\d-\d\d-\d\d [\d:]+\s*预计明天送到/)
  await expect(rows.first().locator('img')).toHaveAttribute('src', /shop/)
  await expect(parts(app).button('订单消息')).toBeVisible()
  // Counts how often the app has told the server the shops of its list.
  const announced = async () => (await app.sandbox.requests('/chat/send_store_ids')).length
  await expect.poll(announced).toBeGreaterThan(0)
  const before = await announced()
  await app.sandbox.do('cutChat')
  // The app has to announce its shops again after the cut. The shop writes only then, so its
  // message can't fall into the gap.
  await expect.poll(announced).toBeGreaterThan(before)
  // The content comes as HTML. In the list, the escaped signs must be readable, the picture
  // becomes [表情] and the line break leaves nothing.
  const content = '有比&lt;XL小的吗 &amp; <img src="a.gif"><br>[没有]'
  await app.sandbox.do('shopMessage', { storeId: '105', content })
  // The new message brings the shop to the top, with 1 unread message before its name.
  await expect(rows.first()).toContainText(/1\s*伊水牧歌奶品店/)
  await expect(rows.first()).toContainText('有比<XL小的吗 & [表情][没有]')

  const { messages, input } = parts(app)
  await rows.first().click()
  await expect(app.screen.getByRole('heading', { name: '伊水牧歌奶品店' })).toBeVisible()
  await expect(messages.last()).toContainText('有比<XL小的吗')
  await write(app, '还有酸奶吗')
  await expect(messages.last()).toContainText('马上为您查询')
  await app.page.goBack()
  // The pattern begins with the name, so no number of unread messages may be left before it.
  await expect(rows.first()).toContainText(/^\s*伊水牧歌奶品店.*马上为您查询/s)
  await rows.first().click()
  await expect(messages.last()).toContainText('马上为您查询')
  // The sent text must not come back as an unfinished one when the chat is opened again.
  await expect(input).toHaveValue('')
  await write(app, '要两盒')
  await expect(messages.filter({ hasText: '要两盒' })).toContainText('已读')
  await app.page.goBack()

  // 途憩自营 was first at the start and is second now, as the other shop has moved above it.
  const swiped = rows.nth(1)
  await expect(swiped).toContainText(/2\s*途憩自营/)
  await app.swipeAside(swiped)
  await swiped.getByRole('button', { name: '已读' }).click()
  await expect(swiped).not.toContainText(/2\s*途憩自营/)
  // The row must be swiped aside anew for the second button.
  await app.swipeAside(swiped)
  await swiped.getByRole('button', { name: '删除' }).click()
  await app.page.getByRole('button', { name: '确定' }).click()
  await expect(rows.filter({ hasText: '途憩自营' })).toHaveCount(0)
  // The reload proves that the deletion was kept, and didn't just hide the row.
  await app.page.reload()
  await expect(rows.first()).toContainText('伊水牧歌奶品店')
  await expect(rows.filter({ hasText: '途憩自营' })).toHaveCount(0)
})

test('a shop that writes while the list of chats is loading shows only once in the list', async ({ app }) => {
  await app.openAs(member, list)
  const rows = app.screen.locator('.van-swipe-cell')
  await expect(rows).toHaveCount(10)
  await app.sandbox.rule({ path: 'storeList', delay: 1500, times: 1 })
  await rows.last().scrollIntoViewIfNeeded()
  await app.page.mouse.wheel(0, 1000)
  // The second page must have been asked for, but not yet answered, when the shop writes.
  await expect.poll(async () => (await app.sandbox.requests('storeList')).at(-1)?.data.current).toBe('2')
  await app.sandbox.do('shopMessage', { storeId: '199', content: '我们又开张了' })
  await expect(rows.first()).toContainText('我们又开张了')
  // Ten rows and the new shop make 11, so a twelfth row can only come from the second page.
  await expect(rows.nth(11)).toBeAttached()
  await expect(rows.filter({ hasText: '喀什巷子' })).toHaveCount(1)
  // The second page must not move the shop from the top, where its new message has put it.
  await expect(rows.first()).toContainText('我们又开张了')
})

test('a member who has written to no shop reads that there are no messages', async ({ app }) => {
  await app.openAs(colleague, list)
  await expect(app.screen.getByText('暂无消息记录')).toBeVisible()
})
