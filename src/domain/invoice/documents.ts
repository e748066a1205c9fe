import { toast } from '@/platform/feedback'
import { openOutside } from '@/platform/outside'

/** Completes a link to an invoice, which may come without "https://". Gives nothing if it is no web address. */
export function documentUrl(link = ''): string | undefined {
  if (/^https?:\/\//i.test(link)) return link
  return /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/.test(link) ? `https://${link}` : undefined
}

export async function openDocument(link?: string): Promise<void> {
  const url = documentUrl(link)
  if (url) await openOutside(url).catch(console.error)
  else toast('发票信息不存在，请稍后查看')
}
