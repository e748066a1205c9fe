import { isNumeric, num, type Readable, textOf } from './values'

// Calculate with `roundMoney`. Show prices with `toPrice` ("12.50"). Clean what a member types with `formatInput`.
// The other functions are for places that round or cut differently.

const roundOnce = (value: number, digits: number) => Math.round(value * 10 ** digits) / 10 ** digits

const roundTwice = (value: number, digits: number) => roundOnce(roundOnce(value, digits + 1), digits)

const thousandfold = (value: number) => String(Math.trunc(roundOnce(1000 * value, 2)))

/**
 * Rounds half up, first to one decimal more than `digits`, then to `digits`. With two decimals, it also rounds up
 * halves that are stored a little too low (1.005 gives 1.01). Don't simplify it: all amounts must come out alike.
 */
export function fixedRound(value: number, digits: number): number {
  if (value < 0) return 0 - fixedRound(-value, digits)
  const rounded = roundTwice(value, digits)
  if (digits !== 2) return rounded
  const [before, after] = [thousandfold(value), thousandfold(rounded)]
  const missedHalf = before.at(-2) === after.at(-2) && Number(before.at(-1)) >= 5
  return missedHalf ? roundOnce(rounded + 0.01, 2) : rounded
}

/** Rounds an amount that is a text. Unlike `fixedRound`, gives 1 for 1.005. A text that is no number stays as it is. */
export const fixedRoundText = (text: string, digits: number): number | string =>
  isNumeric(text) ? roundTwice(Number(text), digits) : text

/** Rounds an amount; gives 0 for what is no number. A text still being typed keeps the "." or ".0" at its end. */
export function toFixed(value: number, digits?: number): number
export function toFixed(value: Readable, digits?: number): number | string
export function toFixed(value: Readable, digits?: number): number | string {
  const text = String(value)
  if (!isNumeric(text)) return 0
  const amount = fixedRound(Number(text), digits || 2)
  const [typedEnd] = /\.0?$/.exec(text) ?? []
  return typedEnd ? amount + typedEnd : amount
}

/** Rounds an amount in yuan to whole cents; a value that is no number gives 0. */
export const roundMoney = (value: Readable): number => fixedRound(num(value), 2)

/** An amount as text with two decimals; "0.00" for a value that is no number. */
export function toPrice(value: Readable): string {
  const text = String(toFixed(value))
  if (!text.includes('.')) return `${text}.00`
  return /\.\d$/.test(text) ? `${text}0` : text
}

/** Part of a price, cut and not rounded. Of 12.345, "int" gives "12", "decimal" gives ".34" and "all" gives "12.34". */
export function getPartNumber(value: Readable, part: 'int' | 'decimal' | 'all'): string {
  const [whole = '', decimals = ''] = String(value ?? '').split('.')
  const int = whole || '0'
  const decimal = `.${decimals.slice(0, 2).padEnd(2, '0')}`
  return { int, decimal, all: int + decimal }[part]
}

/** An amount as text. More than two decimals are cut, not rounded. Gives "0.00" when there is no amount. */
export function formatMoney(value: Readable): string {
  if (!value) return '0.00'
  const [whole, decimals] = String(value).split('.')
  return `${whole}.${decimals?.slice(0, 2) || '00'}`
}

/** Cleans what a member types to an amount with at most two decimals. */
export const formatInput = (text: Readable, negative = false): string =>
  String(text)
    .replace(negative ? /[^\d.-]/g : /[^\d.]/g, '')
    .replace(/(?!^)-/g, '')
    .replace(/^0(?=\d)/, '')
    .replace(/^\./, '')
    .replace(/\./g, (point, at: number, all: string) => (at === all.indexOf('.') ? point : ''))
    .replace(/^(\d+\.\d\d)\d+$/, '$1')

/** Rounds half up in a single step, unlike `fixedRound`. */
export const toFixedr = (value: number, digits: number): number => roundOnce(value, digits)

/** Like `toFixedr`, but as text with exactly `digits` decimals; false for a value that is no number. */
export const numRoundtoFormat = (value: Readable, digits: number): string | false =>
  isNumeric(String(value)) && roundOnce(Number(value), digits).toFixed(digits)

export const clearSurplus = (text: string | null | undefined): string => textOf(text).replace(/\.00(?!\d)/g, '')
