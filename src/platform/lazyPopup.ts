import { NETWORK_GONE } from '@/utils/failures'
import { toast } from './feedback'
import { oncePerVisit } from './popup'

/**
 * Makes a function that fetches a popup and then shows it, or tells the member when it can't be fetched. Further taps
 * meanwhile do nothing, and nothing opens if the member has left the page.
 */
export const lazyPopup = <Loaded, Args extends unknown[]>(
  load: () => Promise<Loaded>,
  show: (loaded: Loaded, ...args: Args) => Promise<unknown>,
): ((...args: Args) => Promise<void>) =>
  oncePerVisit(async (isHere, ...args: Args) => {
    const loaded = await load().catch(() => toast(NETWORK_GONE))
    if (loaded && isHere()) await show(loaded, ...args)
  })
