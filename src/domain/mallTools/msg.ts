import { toast } from '@/platform/feedback'

/** The toast of the mall's pages. */
export const msg = (text: string | undefined, duration = 1500): void => toast(text, { duration, mask: true })
