import { toast } from '@/platform/feedback'
import { jump } from '@/runtime'
import type { LinkItem } from '@/types'

/** Follows an entry of the configuration to its page or mini program. */
export function toPage(item: LinkItem, notYetAvailable = false): void {
  if (notYetAvailable) toast('敬请期待')
  else if (item.miniProgramConfig) jump('', item.miniProgramConfig)
  else jump(item.url)
}
