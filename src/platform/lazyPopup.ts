import { NETWORK_GONE } from '@/utils/failures'
import { toast } from './feedback'
import { oncePerVisit } from './popup'

/**
 * Fetches what a popup needs when it is asked for, and says so where that fails. However often one taps, only one opens,
 * and none for whoever has left the page meanwhile.
 */
export const lazyPopup = <Loaded, Args extends unknown[]>(
  load: () => Promise<Loaded>,
  show: (loaded: Loaded, ...args: Args) => Promise<unknown>,
): ((...args: Args) => Promise<void>) =>
  oncePerVisit(async (isHere, ...args: Args) => {
    const loaded = await load().catch(() => toast(NETWORK_GONE))
    if (loaded && isHere()) await show(loaded, ...args)
  })
