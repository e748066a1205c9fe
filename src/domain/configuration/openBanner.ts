import { isExternalLink, isRoute, jump, pageUrl, readUrl } from '@/runtime'
import type { Numeric } from '@/types'
import { num, textOf } from '@/utils/values'

interface BannerTarget {
  /** 3 opens a mini program. For all other types, `url` decides: a page of the app or a web page. */
  type?: Numeric
  url?: string
  appId?: string
}

/** Opens what a banner links to: a page of the app, a mini program, or a web page, which has no access to the app. */
export function openBanner({ type, appId, ...target }: BannerTarget): void {
  const url = textOf(target.url)
  if (num(type) === 3) jump('', { appId, path: url })
  else if (isExternalLink(url)) jump(pageUrl('pagesShop/webview/index', { url }))
  else if (isRoute(readUrl(url).route)) jump(url)
}
