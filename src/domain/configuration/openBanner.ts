import { isExternalLink, isRoute, jump, pageUrl, readUrl } from '@/runtime'
import type { Numeric } from '@/types'
import { num, textOf } from '@/utils/values'

interface BannerTarget {
  /** 3 is a mini program; of the others the address tells what it is. */
  type?: Numeric
  url?: string
  appId?: string
}

/** Follows a banner to a page of the app, a mini program or a web page, which has no access to the app. */
export function openBanner({ type, appId, ...target }: BannerTarget): void {
  const url = textOf(target.url)
  if (num(type) === 3) jump('', { appId, path: url })
  else if (isExternalLink(url)) jump(pageUrl('pagesShop/webview/index', { url }))
  else if (isRoute(readUrl(url).route)) jump(url)
}
