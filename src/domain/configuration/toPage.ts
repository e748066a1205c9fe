import { toast } from '@/platform/feedback'
import { jump } from '@/runtime'
import type { LinkItem } from '@/types'

/** Opens the page or mini program that an entry of the configuration links to. */
export function toPage(item: LinkItem, notYetAvailable = false): void {
  if (notYetAvailable) toast('敬请期待')
  else if (item.miniProgramConfig) jump('', item.miniProgramConfig)
  else jump(item.url)
}
