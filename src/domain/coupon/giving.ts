import { succeeds } from '@/platform/feedback'
import { sharePage } from '@/platform/share'
import { pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { Numeric } from '@/types'
import { num, type Readable } from '@/utils/values'

interface Given {
  /** The holding that the friend takes over, and who has it. */
  ucid?: Numeric
  userid?: Numeric
  /** 1 from the member's card, 2 of the stores and partners. */
  type: 1 | 2
  couponNum?: Readable
  picture?: string
  title?: string
}

/** How many coupons go when a holding is given, which only goes as a whole. */
export const givenPieces = (couponNum: Readable, one = '一张'): string =>
  num(couponNum) > 1 ? `${num(couponNum)}张` : one

export const giveLabel = (couponNum: Readable): string =>
  num(couponNum) > 1 ? `转赠好友（共${num(couponNum)}张）` : '转赠好友'

/** Sends a friend the address at which they can take a coupon over. */
export function giveCoupon({ ucid, userid, type, couponNum, picture, title }: Given) {
  const { name, nickname } = useRootStore().vuex_user
  const path = pageUrl('pagesMember/coupon/givento', { ucid, username: name || nickname, userid, type })
  const invitation = title ?? `你的好友送你${givenPieces(couponNum, '1张')}优惠券，速来领取~`
  return succeeds(() => sharePage({ title: invitation, path, picture }))
}
