import { succeeds } from '@/platform/feedback'
import { sharePage } from '@/platform/share'
import { pageUrl } from '@/runtime'
import { useRootStore } from '@/store'
import type { Numeric } from '@/types'
import { num, type Readable } from '@/utils/values'

interface Given {
  /** The id of the member's coupon. */
  ucid?: Numeric
  /** The id of the member who gives the coupon. */
  userid?: Numeric
  /** 1 is a coupon of the member's card, 2 a coupon of a store or partner. */
  type: 1 | 2
  couponNum?: Readable
  picture?: string
  title?: string
}

/** Says how many coupons the friend gets. Several equal coupons in one record can only be given together. */
export const givenPieces = (couponNum: Readable, one = '一张'): string =>
  num(couponNum) > 1 ? `${num(couponNum)}张` : one

export const giveLabel = (couponNum: Readable): string =>
  num(couponNum) > 1 ? `转赠好友（共${num(couponNum)}张）` : '转赠好友'

/** Shares the link with which a friend can take over a coupon. */
export function giveCoupon({ ucid, userid, type, couponNum, picture, title }: Given) {
  const { name, nickname } = useRootStore().vuex_user
  const path = pageUrl('pagesMember/coupon/givento', { ucid, username: name || nickname, userid, type })
  const invitation = title ?? `你的好友送你${givenPieces(couponNum, '1张')}优惠券，速来领取~`
  return succeeds(() => sharePage({ title: invitation, path, picture }))
}
