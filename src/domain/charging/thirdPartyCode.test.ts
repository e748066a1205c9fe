/*
 * Runs thirdPartyCode on scanned texts and checks where the driver ends up. Scanner, dialogs and
 * mini programs are mocked. A value left out of a row means that its call mustn't happen.
 */
import { expect, it, vi } from 'vitest'
import { confirm, toast } from '@/platform/feedback'
import { openMiniProgram } from '@/platform/outside'
import { scanCode } from '@/platform/scanner'
import { openUrl } from '@/runtime'
import { thirdPartyCode } from './thirdPartyCode'

vi.mock('@/platform/scanner')
vi.mock('@/platform/feedback')
vi.mock('@/platform/outside')
// pageUrl and readUrl stay real, so the first row shows that %26 survives the way into the new
// address.
vi.mock('@/runtime', async original => ({ ...(await original<object>()), openUrl: vi.fn() }))

it.each([
  ['https://pile.example/lixiang?a=1&qrcode=LX%26-01', '/pagesLz/chargingQrCode/lixiang?code=LX%26-01'],
  ['https://pile.example/rvqpen/7', undefined, 'wx-tongheng'],
  ['https://app.nio.example/pile/7', undefined, 'wx-weilai'],
  ['https://example.com/menu', undefined, undefined, '未识别到有效的充电码'],
  [undefined],
])(
  'a driver who scans another company’s charging pile gets to its page or mini program: %s, %s %s %s',
  async (code, page?, appId?, complaint?) => {
    // Without this, lastCall could still give the call of an earlier row.
    vi.clearAllMocks()
    vi.mocked(scanCode).mockResolvedValue(code)
    vi.mocked(confirm).mockResolvedValue(true)
    vi.mocked(openMiniProgram).mockResolvedValue()
    await thirdPartyCode()
    expect(vi.mocked(openUrl).mock.lastCall?.[0]).toBe(page)
    expect(vi.mocked(openMiniProgram).mock.lastCall?.[0].appId).toBe(appId)
    expect(vi.mocked(toast).mock.lastCall?.[0]).toBe(complaint)
  },
)
