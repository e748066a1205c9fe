import { succeeds } from '@/platform/feedback'
import { sharePage } from '@/platform/share'
import { pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { Numeric } from '@/types'

interface Given {
  /** The holding that the friend takes over, and who has it. */
  ucid?: Numeric
  userid?: Numeric
  /** 1 from the member's card, 2 of the stores and partners. */
  type: 1 | 2
  picture?: string
  title?: string
}

/** Sends a friend the address at which they can take a coupon over. */
export function giveCoupon({ ucid, userid, type, picture, title = '你的好友送你1张优惠券，速来领取~' }: Given) {
  const username = useRootStore().vuex_user.name
  const path = pageUrl('pagesMember/coupon/givento', { ucid, username, userid, type })
  return succeeds(() => sharePage({ title, path, picture }))
}
