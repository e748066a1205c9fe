import { isNumeric } from './values'

/** Turns a length into CSS. 24, "24" and "24rpx" all mean 24 of the style sheets' unit `rpx`; "12px" stays as it is. */
export const rpx = (length: number | string): string =>
  isNumeric(String(length))
    ? `calc(var(--rpx) * ${length})`
    : String(length).replace(/(-?[\d.]+)rpx\b/g, 'calc(var(--rpx) * $1)')
