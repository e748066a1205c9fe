import { useBusy } from '@/utils/busy'
import { NETWORK_GONE } from '@/utils/failures'
import { toast } from './feedback'
import { thisVisit } from './popup'

/**
 * Fetches what a popup needs when it is asked for, and says so where that fails. However often one taps, only one opens,
 * and none for whoever has left the page meanwhile.
 */
export const lazyPopup = <Loaded, Args extends unknown[]>(
  load: () => Promise<Loaded>,
  show: (loaded: Loaded, ...args: Args) => Promise<unknown>,
): ((...args: Args) => Promise<void>) =>
  useBusy(async (...args: Args) => {
    const isHere = thisVisit()
    const loaded = await load().catch(() => toast(NETWORK_GONE))
    if (loaded && isHere()) await show(loaded, ...args)
  }).run
