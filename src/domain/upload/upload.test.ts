/*
 * Runs the three ways to upload against a fake `fetch`. A request with a JSON body gets a place in
 * the storage, and one with form data counts as the upload itself. Tests set `outcomes` to choose
 * how the uploads end and read `sent` to see what was answered, in which order and with which
 * token.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setStorage } from '@/platform/storage'
import { chooseOssUploadFile, obsUpload, upload } from '.'

/** The status of each answer from the storage, in turn. 0 stands for no answer. */
let outcomes: number[]
let sent: { url: string; token: string | null; form: Record<string, unknown> }[]

beforeEach(() => {
  outcomes = []
  sent = []
  vi.stubGlobal('fetch', async (url: string, { body, headers }: RequestInit) => {
    if (!(body instanceof FormData)) {
      const { suffix } = JSON.parse(body as string)
      // The number in the path is the count of uploads answered so far, so a file's link shows its
      // turn.
      const place = { host: 'https://store.test', dir: `a/${sent.length}.${suffix}` }
      // The place stands at the top and again in `data`, so one answer serves both ways of asking
      // for it.
      return Response.json({
        success: true,
        ...place,
        data: { ...place, filestorage: '1', fileurl: 'https://cdn.test/' },
      })
    }
    // Uploads without a planned outcome succeed. A 0 throws before the upload is recorded, whereas
    // a 403 is recorded and then answered.
    const status = outcomes.shift() ?? 200
    if (!status) throw new TypeError('offline')
    sent.push({ url, token: new Headers(headers).get('token'), form: Object.fromEntries(body) })
    return Response.json({ data: { url: `https://cdn.test/${sent.length}` } }, { status })
  })
})
afterEach(() => vi.unstubAllGlobals())

const file = (name: string, fileKey?: string) => ({ file: new File(['12345'], name, { type: 'image/png' }), fileKey })
const shownText = () => document.querySelector('.van-toast__text')?.textContent

it('photos are uploaded in their order, and each gets its own link', async () => {
  const uploaded = await upload([file('front.JPG', 'front'), file('back.png', 'back')], { folder: 'card' })
  // The link keeps the suffix as it was written, "JPG", while the file type is found without
  // regard to case.
  expect(uploaded).toEqual([
    { fileKey: 'front', fileLink: 'https://cdn.test/a/0.JPG', fileName: 'front.JPG', fileSize: 5, fileType: 1 },
    { fileKey: 'back', fileLink: 'https://cdn.test/a/1.png', fileName: 'back.png', fileSize: 5, fileType: 1 },
  ])
  expect(sent[0]!.form).toMatchObject({ key: 'a/0.JPG', success_action_status: '200' })
})

it.each([
  [403, '上传接口报错: upload'],
  [0, '上传接口报错: upload fail'],
])(
  'when a photo fails to upload, the member reads so, and the next ones aren’t sent: status %i',
  async (outcome, message) => {
    // The first photo succeeds and the second gets the outcome under test. An empty `outcomes`
    // afterwards proves that the second was tried.
    outcomes = [200, outcome]
    await expect(upload([file('1.png'), file('2.png'), file('3.png')])).rejects.toBeTruthy()
    expect(outcomes).toEqual([])
    expect(sent.length).toBeLessThan(3)
    await vi.waitFor(() => expect(shownText()).toBe(message), 4000)
  },
)

it('if the storage refuses a photo, the others are still uploaded', async () => {
  outcomes = [200, 403, 200]
  const arrived = await chooseOssUploadFile([file('1.png'), file('2.png'), file('3.PNG')])
  // The refused photo used up number 1, so the third one has number 2. Its suffix was sent in
  // lower case.
  expect(arrived.map(({ ossUrl }) => ossUrl)).toEqual(['https://store.test/a/0.png', 'https://store.test/a/2.png'])
})

it('a photo is uploaded in the name of the member who is logged in now', async () => {
  setStorage('token', 'former')
  await obsUpload([file('1.png')])
  setStorage('token', 'present')
  // The first photo of this call gets no answer and isn't recorded. The second succeeds, which
  // leaves one result here and two tokens in all.
  outcomes = [0]
  expect(await obsUpload([file('1.png'), file('2.png')])).toHaveLength(1)
  expect(sent.map(({ token }) => token)).toEqual(['former', 'present'])
})
