import { beforeEach, expect, it, vi } from 'vitest'
import { appStoreUrl, buildConfig } from '@/settings'
import { getAppVersionInfo, jumpToAppMarket } from './appMarket'
import { openOutside } from './outside'

vi.mock('./outside')

const page = 'https://example.com/download'
const phone = (name: string) => vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(`Mozilla/5.0 (${name}) Mobile`)
const opened = () => vi.mocked(openOutside).mock.calls.flat()

beforeEach(() => void vi.mocked(openOutside).mockReset())

it.each([
  ['iPhone; CPU iPhone OS 17_4 like Mac OS X', appStoreUrl],
  ['Linux; Android 13; HONOR 90 Build/X', `appmarket://details?id=${buildConfig.packageName}`],
  ['Linux; Android 13; Redmi K60 Build/X', `mimarket://details?id=${buildConfig.packageName}`],
  ['Linux; Android 13; realme GT Build/X', `oppomarket://details?packagename=${buildConfig.packageName}`],
  ['Linux; Android 13; iQOO 11 Build/X', `vivomarket://details?id=${buildConfig.packageName}`],
  ['Linux; Android 13; SM-S9080 Build/X', page],
  ['Phone; OpenHarmony 5.0', page],
])(
  'a member who updates the app gets to their phone’s app market, or else to the download page: %s to %s',
  async (name, link) => {
    phone(name)
    await jumpToAppMarket(page)
    expect(opened()).toEqual([link])
  },
)

it('if the app market doesn’t open, the member gets to the download page', async () => {
  phone('iPhone')
  vi.mocked(openOutside).mockRejectedValueOnce(new Error())
  expect(await jumpToAppMarket(page)).toBe('跳转成功，请在浏览器中下载')
  expect(opened()).toEqual([appStoreUrl, page])
  vi.mocked(openOutside).mockRejectedValue(new Error())
  await expect(jumpToAppMarket(page)).rejects.toBe('跳转失败，请手动复制链接到浏览器打开')
})

it('the app also knows its version as a number, without the dots', async () => {
  const { version, versionCode } = await getAppVersionInfo()
  expect(String(versionCode)).toBe(version.split('.').join(''))
})
