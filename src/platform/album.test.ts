import { expect, test, vi } from 'vitest'
import { savePicture } from './album'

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
