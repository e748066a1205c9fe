import { useBusy } from '@/utils/busy'

/** One exchange at a time, also when its page has been left and another one is open. */
export const { busy, run } = useBusy((work: () => Promise<void>) => work())
