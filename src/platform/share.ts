import { copyText } from './clipboard'
import { toast } from './feedback'

interface Shared {
  title: string
  /** Shown beside the title where the phone can do so; a browser draws the page's own. */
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
 * Hands an address on: by the phone's share sheet, or else as a text to paste. Tells whether it was shared; who closes
 * the sheet has changed their mind.
 */
export async function shareLink({ title, text, url }: SharedLink): Promise<boolean> {
  if (!url) throw new Error('shareLink: no address')
  if (!navigator.share) {
    await copyText(`${title} ${url}`)
    toast('链接已复制，快去粘贴给好友吧')
    return true
  }
  try {
    await navigator.share({ title, text, url })
    return true
  } catch (error) {
    if ((error as Error).name === 'AbortError') return false
    throw error
  }
}

/** Hands a page of the app on. */
export const sharePage = ({ path, ...shared }: SharedPage): Promise<boolean> =>
  shareLink({ ...shared, url: `${location.origin}${location.pathname}#${path}` })
