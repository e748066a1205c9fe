/*
 * Sends photos through the feedback form and the customer service chat and checks the files that
 * end up stored. `takenPhoto` builds a JPEG that carries `PLACE` in its bytes, `choose` hands it
 * to the app, and `storedWidth` downloads the result, fails if the place is still in it and
 * returns the width. The width tells the two ways apart: feedback shrinks the photo from 3000 to
 * 2000 pixels, the chat keeps it at 3000.
 */
import { expect, member, photo, test, type App } from './app'

const PLACE = '43.8256N 87.6168E'

/** A photo from a phone's camera, which has written the place into the file. */
async function takenPhoto(app: App) {
  // The canvas exists only in the browser, so the picture is drawn there and comes back as a
  // base64 data URL.
  const drawn = await app.page.evaluate(() =>
    Object.assign(document.createElement('canvas'), { width: 3000, height: 1500 }).toDataURL('image/jpeg'),
  )
  // Cuts the JPEG after its first two bytes: `from` 0 gives bytes 0 and 1, `from` 2 gives
  // everything after them. The note has to go in between, because a JPEG must open with those two
  // bytes.
  const [start, rest] = [0, 2].map(from =>
    Buffer.from(drawn.split(',')[1]!, 'base64').subarray(from, from ? undefined : 2),
  )
  // The length of a JPEG segment takes two bytes and counts itself: 17 characters of place plus 2
  // make 19. The high byte is fixed at 0, so `PLACE` must not grow beyond 253 characters.
  const note = Buffer.from(`\xff\xe1\0${String.fromCharCode(PLACE.length + 2)}${PLACE}`, 'latin1')
  return { name: 'IMG_1.HEIF.jpeg', mimeType: 'image/jpeg', buffer: Buffer.concat([start!, note, rest!]) }
}

async function choose(app: App, button: string, files: object[]) {
  // The wait starts before the click. Started afterwards, it could miss the event.
  const chooser = app.page.waitForEvent('filechooser')
  await app.screen.getByRole('button', { name: button, exact: true }).click()
  await (await chooser).setFiles(files as ReturnType<typeof photo>[])
}

/** The width of a stored picture. Fails if the file still has the place. */
async function storedWidth(app: App, url: string) {
  const stored = await (await fetch(url)).arrayBuffer()
  expect(Buffer.from(stored).includes(PLACE)).toBe(false)
  // Runs in the browser, since Node has no `Image`. `decode` rejects if the file is not a readable
  // picture, which fails the test too.
  return app.page.evaluate(async src => {
    const picture = Object.assign(new Image(), { src })
    await picture.decode()
    return picture.naturalWidth
  }, url)
}

test('photos are sent smaller and without the place where they were taken', async ({ app }) => {
  await app.openAs(member, '/pagesMember/customer/feedback')
  await app.screen.getByRole('button', { name: '添加图片' }).waitFor()
  const taken = await takenPhoto(app)
  // Just eight bytes with the name and type of a photo, so it can't be opened. The other file of
  // the same choice must still be added.
  const unreadable = { name: 'IMG_2.heic', mimeType: 'image/heic', buffer: Buffer.from('ftypheic') }
  const pictures = app.screen.getByRole('button', { name: '查看图片' })

  await choose(app, '添加图片 0/10', [taken, unreadable])
  await expect(app.page.getByText('有图片无法打开，请换一张')).toBeVisible()
  await expect(pictures).toHaveCount(1)
  // With one of ten places taken, nine of these eleven fit and two are left out.
  await choose(
    app,
    '添加图片 1/10',
    Array.from({ length: 11 }, () => photo()),
  )
  await expect(app.page.getByText('只能再添加9张，其余图片未添加')).toBeVisible()
  await expect(pictures).toHaveCount(10)

  await expect(app.screen).toContainText(/问题类型\s*现场环境\s*商家服务\s*食品卫生问题\s*价格问题\s*其他/)
  await app.screen.getByRole('button', { name: '商家服务' }).click()
  await expect(app.screen.getByRole('button', { pressed: true })).toHaveText('商家服务')
  await app.screen.getByRole('textbox').first().fill('洗手间很干净')
  await app.screen.getByPlaceholder(/手机号/).fill(member)
  await app.screen.getByRole('button', { name: '提交意见' }).click()
  await expect.poll(app.route).toBe('pagesMember/customer/success')
  await expect(app.screen).toContainText(/\d秒后自动跳转到首页/)
  await app.screen.getByRole('button', { name: '直接跳转' }).click()
  await expect.poll(app.route).toBe('pages/mine/index')
  const [sent] = await app.sandbox.requests('addComplaintRecord')
  expect(sent!.data).toMatchObject({ type: '商家服务', issue: '洗手间很干净', phone: member })
  // The pictures travel as a JSON list inside a string. The first one is the photo from
  // `takenPhoto`, as it was added before the others.
  const [url] = JSON.parse(String(sent!.data.imageJson)) as string[]
  expect(url).toMatch(/\.jpg$/)
  expect(await storedWidth(app, url!)).toBe(2000)
})

test('customer service gets photos at full size, without the place where they were taken', async ({ app }) => {
  await app.openAs(member, '/pagesLz/customerservice/message')
  await app.screen.getByRole('button', { name: '更多' }).click()
  await choose(app, '相册', [await takenPhoto(app)])
  // A function, so that each poll asks the sandbox again instead of looking at an old list.
  const ask = () => app.sandbox.requests('saveUserConsultDetails')
  await expect.poll(async () => (await ask()).length).toBe(1)
  const sent = app.screen.getByRole('article').last()
  await expect(sent).toHaveText('未读')
  await expect(sent.locator('img').first()).toHaveAttribute('src', /people/)
  expect(await storedWidth(app, String((await ask())[0].data.content))).toBe(3000)
})
