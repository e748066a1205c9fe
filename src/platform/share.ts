import { copyText } from './clipboard'
import { toast } from './feedback'

interface Shared {
  title: string
  /** A picture to show beside the title. Browsers can't pass it on. */
  picture?: string
}

interface SharedPage extends Shared {
  /** The page's address inside the app. */
  path: string
}

export interface SharedLink extends Shared {
  url: string
  text?: string
}

/**
 * Shares an address through the phone's share sheet. Without one, or if it fails, copies the address for the member to
 * paste. Gives false when the member closes the sheet without sharing.
 */
export async function shareLink({ title, text, url }: SharedLink): Promise<boolean> {
  if (!url) throw new Error('shareLink: no address')
  try {
    await navigator.share({ title, text, url })
  } catch (error) {
    if ((error as Error).name === 'AbortError') return false
    await copyText(`${title} ${url}`)
    toast('链接已复制，快去粘贴给好友吧')
  }
  return true
}

export const sharePage = ({ path, ...shared }: SharedPage): Promise<boolean> =>
  shareLink({ ...shared, url: `${location.origin}${location.pathname}#${path}` })
