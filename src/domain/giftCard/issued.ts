import { appName } from '@/settings'
import type { GiftRecord, UserGiftCard } from '@/types'
import { pictureUrl } from '@/utils/pictures'
import { hasValue, num, textOf } from '@/utils/values'

/** The lists of a member's cards: usable cards, gifts received, gifts given, and cards that have ended. */
export const [USABLE, INCOMING, OUTGOING, ENDED] = [0, 1, 2, 3]

const [EXPIRED, USED_UP] = [2, 3]
const [WAITING, TAKEN, REFUSED, TAKEN_BACK] = [1, 2, 3, 4]
const [NOT_BOUND, WHOLE] = [1, 2]

const day = (time?: string) => textOf(time).split(' ')[0]!.replaceAll('-', '.') || '--'

const giftCardDays = ({ startTime, expireTime }: UserGiftCard): string => `${day(startTime)}至${day(expireTime)}有效`

/** Reads a member's gift card or gift. `list`, one of the lists above, decides what the member can do with it. */
export function readGiftCard(record: UserGiftCard & GiftRecord, list: number) {
  const [state, gift] = [num(record.cardStatus), num(record.giftStatus)]
  const disabled = num(record.enableStatus, 1) === 0
  const expired = list === ENDED && state === EXPIRED
  const greyed = disabled && !expired
  const isGift = list === INCOMING || list === OUTGOING
  const hasBalance = isGift ? num(record.balance) !== 0 : hasValue(record.balance)
  const isLoose = list === USABLE && !disabled && num(record.bindStatus) === NOT_BOUND

  const stamps: Record<string, boolean> = {
    'giftCard/expired.png': expired,
    'giftCard/disabledIcon.png': greyed,
    'giftCard/used.png': list === ENDED && state === USED_UP,
    'giftCard/revoke.png': isGift && gift === TAKEN_BACK,
    'giftCard/gived.png': list === OUTGOING && (gift === WAITING || gift === TAKEN),
    'rejectedIcon.png': list === OUTGOING && gift === REFUSED,
  }
  const stamp = Object.keys(stamps).find(picture => stamps[picture])

  return {
    record,
    id: record.id,
    name: record.giftCardName || '提货券',
    number: record.giftCardNo,
    picture: pictureUrl(record.imageUrl, 'giftCard/cardMallTitleBg.png'),
    amount: num(hasBalance ? record.balance : record.giftAmount),
    days: giftCardDays(record),
    stamp: stamp && pictureUrl(stamp),
    disabled,
    greyed,
    /** True if the card can only be given away with its whole amount. */
    isWhole: num(record.status) === WHOLE,
    canBind: isLoose,
    canGive: isLoose && !!num(record.canGift) && !record.isGifted,
    canUse: list === USABLE && !disabled,
    /** True while the member can accept or refuse this gift. */
    canAnswer: list === INCOMING && !disabled && gift === WAITING,
    canTakeBack: list === OUTGOING && !disabled && gift === WAITING,
    rule: record.useRule || '暂无使用规则',
    note: record.desc || `仅限购买${appName}商城商品使用`,
  }
}

export type GiftCard = ReturnType<typeof readGiftCard>
