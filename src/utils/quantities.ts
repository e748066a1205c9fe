import { fixedRound, toFixed } from './money'
import { hasValue, num, type Readable } from './values'

/** A rounded number, or "-" when there is no value. */
export const number = (value: Readable, digits = 2): number | string => (hasValue(value) ? toFixed(value, digits) : '-')

export const unit = (value: Readable, name: string): string => (hasValue(value) ? `${value}${name}` : '-')

/** Fills a number up with zeros to at least `decimals` decimals; further decimals stay. */
export function filterUnit(value: Readable, decimals = 4): string {
  if (!hasValue(value)) return '-'
  const [whole, rest = ''] = String(value).split('.')
  return `${whole}.${rest.padEnd(decimals, '0')}`
}

/** A count. Above ten thousand it is shown in ten thousands: 12345 gives "1.2w". */
export const formatW = (count: Readable): string =>
  num(count) > 10_000 ? `${fixedRound(num(count) / 10_000, 1)}w` : String(count ?? '')

/** A distance in metres as text; from 1000 m on in kilometres. */
export const distanceFilter = (metres: Readable): string =>
  num(metres) >= 1000 ? `${num(metres) / 1000}km` : `${num(metres)}m`
