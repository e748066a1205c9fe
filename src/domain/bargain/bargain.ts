import type { BargainGift, BargainOrder } from '@/types'
import { isPast } from '@/utils/dates'
import { toFixed } from '@/utils/money'
import { labels } from '@/utils/labels'
import { num, type Readable } from '@/utils/values'

type BargainState = 'open' | 'running' | 'succeeded' | 'failed'

export const [RUNNING, SUCCEEDED, FAILED] = [0, 1, 2]

export function bargainState(order: BargainOrder): BargainState | undefined {
  const [cut, money, status] = [num(order.cut), num(order.money), num(order.status)]
  const isBegun = num(order.iscut) === 1
  const isLate = isPast(order.endtime)
  if ((isBegun && isLate && money < cut) || status === FAILED) return 'failed'
  if ((isBegun && money === cut) || status === SUCCEEDED) return 'succeeded'
  if (!isBegun) return 'open'
  return money < cut ? 'running' : undefined
}

/** How many yuan can still be cut from the price. */
export const restOf = ({ cut, money }: { cut?: Readable; money?: Readable }): number => toFixed(num(cut) - num(money))

/** How many per cent of the possible discount have been won so far. */
export const shareOf = ({ cut, money }: { cut?: Readable; money?: Readable }): number =>
  num(cut) ? (num(money) / num(cut)) * 100 : 0

const units = labels({ 1: '张', 3: '分', 4: '次' })

/** Turns a gift from the back end into the props of `GiftRow`. */
export const bargainGift = ({ type, number, name }: BargainGift) => ({
  figure: num(type) === 2 ? `¥${num(number)}` : `${num(number)}${units(type)}`,
  name: num(type) === 4 ? `抽奖 ${name ?? ''}` : name,
})
