import { copyText } from './clipboard'
import { toast } from './feedback'

export interface SharedPage {
  title: string
  /** The page's address inside the app. */
  path: string
  /** Shown beside the title where the phone can do so; a browser draws the page's own. */
  picture?: string
}

/** Hands a page of the app on: by the phone's share sheet, or else as an address to paste. */
export async function sharePage({ title, path }: SharedPage): Promise<void> {
  const url = `${location.origin}${location.pathname}#${path}`
  if (navigator.share) {
    // Who closes the sheet has changed their mind.
    return navigator.share({ title, url }).catch(error => {
      if (error.name !== 'AbortError') throw error
    })
  }
  await copyText(`${title} ${url}`)
  toast('链接已复制，快去粘贴给好友吧')
}
