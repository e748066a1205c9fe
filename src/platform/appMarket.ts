import { appStoreUrl, buildConfig } from '@/settings'
import { appInfo } from './appInfo'
import { openOutside } from './outside'
import { device } from './systemInfo'

/** For each maker of phones: words that occur in the phone's brand, and the link to the maker's app market. */
const markets: [brand: RegExp, link: string][] = [
  [/huawei|honor/i, 'appmarket://details?id='],
  [/xiaomi|redmi/i, 'mimarket://details?id='],
  [/oppo|realme/i, 'oppomarket://details?packagename='],
  [/vivo|iqoo/i, 'vivomarket://details?id='],
]

function marketLink(): string | undefined {
  const { platform, brand } = device()
  if (platform === 'ios') return appStoreUrl
  const link = platform === 'android' && markets.find(([words]) => words.test(brand))?.[1]
  return link ? link + buildConfig.packageName : undefined
}

interface AppVersion {
  version: string
  /** The version without its dots, read as a number: 1069 for 1.0.69. */
  versionCode: number
}

export async function getAppVersionInfo(): Promise<AppVersion> {
  const { version } = await appInfo()
  if (!version) throw new Error('版本信息处理失败：没有版本号')
  return { version, versionCode: Number(version.replaceAll('.', '')) }
}

export async function openInSystemBrowser(url: string): Promise<string> {
  try {
    await openOutside(url)
    return '跳转成功，请在浏览器中下载'
  } catch (error) {
    console.error('跳转浏览器失败：', error)
    throw '跳转失败，请手动复制链接到浏览器打开'
  }
}

/** Opens the phone's app market or, if none opens, the download page. */
export async function jumpToAppMarket(downloadPage: string): Promise<string> {
  const link = marketLink()
  if (!link) return openInSystemBrowser(downloadPage)
  try {
    await openOutside(link)
    console.info('应用内市场跳转成功:', link)
    return '跳转成功'
  } catch (error) {
    console.error('应用内市场跳转失败:', error)
    return openInSystemBrowser(downloadPage)
  }
}
