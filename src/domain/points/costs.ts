import { pointsName } from '@/domain/configuration'
import { toPrice } from '@/utils/money'
import { num, type Readable } from '@/utils/values'

const costs = (yuan: (price: string) => string) => (points: Readable, amount: Readable) =>
  [num(points) > 0 && `${points}${pointsName()}`, num(amount) > 0 && yuan(toPrice(amount))].filter(Boolean).join('+')

/** What something costs in points, in yuan or in both: "200积分+￥3.40". Nothing where it costs nothing. */
export const costText = costs(price => `￥${price}`)
/** Like `costText`, but with 元 in place of ￥: "200积分+3.40元". */
export const costWords = costs(price => `${price}元`)

/** The price of an order or of a part of it, as text. If the price includes no points, `amount` is shown as it is. */
export const paidText = (points: Readable, amount: Readable, yuan = '￥'): string =>
  num(points) ? costText(points, amount) : `${yuan}${amount ?? 0}`
