import { expect, test, vi } from 'vitest'
import { savePicture } from './album'
import { toast } from './feedback'

vi.mock('./feedback')
vi.mock('./shell', () => ({ isAppleTouch: false }))

test.each([
  ['image/jpeg', 'jpeg', 'image/jpeg'],
  ['image/svg+xml;charset=utf-8', 'svg', 'image/svg+xml'],
  ['application/octet-stream', 'png', 'image/png'],
  ['application/vnd.android.package-archive', 'png', 'image/png'],
])('a picture is saved as a file of the right kind: %s as .%s', async (sent, ending, type) => {
  vi.stubGlobal('fetch', async () => new Response('', { headers: { 'content-type': sent } }))
  const made = vi.spyOn(URL, 'createObjectURL')
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click')
  await savePicture('https://pictures.example/1')
  const [link] = click.mock.contexts as HTMLAnchorElement[]
  expect(link!.download).toMatch(new RegExp(`^\\d+\\.${ending}$`))
  expect((made.mock.calls[0]![0] as Blob).type).toBe(type)
})

test('in WeChat, which ignores downloads, a member reads how they can save a picture themselves', async () => {
  vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0 (Linux; Android 14) MicroMessenger/8.0.50' })
  await savePicture('https://pictures.example/1')
  expect(toast).toHaveBeenLastCalledWith('请长按图片或截图保存')
})
