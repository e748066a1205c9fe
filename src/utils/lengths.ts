import { isNumeric } from './values'

/** A length that arrives as data, in the unit of the style sheets: 24, "24" and "24rpx" are the same, "12px" stays. */
export const rpx = (length: number | string): string =>
  isNumeric(String(length))
    ? `calc(var(--rpx) * ${length})`
    : String(length).replace(/(-?[\d.]+)rpx\b/g, 'calc(var(--rpx) * $1)')
