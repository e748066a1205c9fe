import { fixedRound, toFixed } from './money'
import { hasValue, num, type Readable } from './values'

/** A rounded number, "-" for none. */
export const number = (value: Readable, digits = 2): number | string => (hasValue(value) ? toFixed(value, digits) : '-')

export const unit = (value: Readable, name: string): string => (hasValue(value) ? `${value}${name}` : '-')

/** A number with at least so many decimals; longer ones stay. */
export function filterUnit(value: Readable, decimals = 4): string {
  if (!hasValue(value)) return '-'
  const [whole, rest = ''] = String(value).split('.')
  return `${whole}.${rest.padEnd(decimals, '0')}`
}

/** A count, from ten thousand on in 万 ("w"). */
export const formatW = (count: Readable): string =>
  num(count) > 10_000 ? `${fixedRound(num(count) / 10_000, 1)}w` : String(count ?? '')

/** Metres as the text of a distance. */
export const distanceFilter = (metres: Readable): string =>
  num(metres) >= 1000 ? `${num(metres) / 1000}km` : `${num(metres)}m`
