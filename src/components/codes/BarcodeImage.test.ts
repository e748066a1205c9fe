/*
 * Mounts the code components on a bare element and reads the `src` of their picture. A value with
 * Chinese characters makes `BarcodeImage` ask the mocked `getStrQRImageApi`, while plain digits
 * are drawn on the canvas, which is replaced by a stub.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import { getStrQRImageApi } from '@/api/lzApi'
import BarcodeImage from './BarcodeImage.vue'
import QrCode from './QrCode.vue'

vi.mock('@/api/lzApi')
const DRAWN = 'data:image/png;base64,drawn'
// The page of unit tests can't draw.
Object.assign(HTMLCanvasElement.prototype, {
  getContext: () => ({ scale() {}, fillRect() {} }),
  toDataURL: () => DRAWN,
})

test('a late picture of a bar code never shows in place of a newer code', async () => {
  const answers: (() => void)[] = []
  // Each request waits in `answers` until the test releases it, and its picture echoes the text
  // that was asked for.
  vi.mocked(getStrQRImageApi).mockImplementation(
    data =>
      new Promise(resolve =>
        answers.push(() => resolve({ data: { barCode: encodeURIComponent((data as { data: string }).data) } })),
      ),
  )
  const value = ref('码8801')
  const host = document.createElement('div')
  createApp(() => h(BarcodeImage, { value: value.value })).mount(host)
  const picture = () => decodeURIComponent(host.querySelector('img')?.src ?? '')

  value.value = '码8802'
  await nextTick()
  // The newer request is answered first, so the older answer arrives last and must be ignored.
  answers[1]!()
  answers[0]!()
  await vi.waitFor(() => expect(picture()).toBe('data:image/png;base64,码8802'), 15_000)

  value.value = '8801'
  await nextTick()
  // Still two requests: digits need none.
  expect([picture(), answers.length]).toEqual([DRAWN, 2])
})

test.each([BarcodeImage, QrCode])('a code is drawn even if the back end sends it as a number: $__name', async code => {
  const host = document.createElement('div')
  createApp(() => h(code, { value: 8801 })).mount(host)
  expect(host.querySelector('img')?.src).toBe(DRAWN)
})
