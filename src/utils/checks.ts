import type { Readable } from './values'

export const verificationPhone = (phone: Readable): boolean => /^1[3-9]\d{9}$/.test(String(phone))

export const verificationEmail = (text: string): boolean => /^\w+([-+.]\w+)*@\w+(-\w+)*\.\w+([-.]\w+)*$/.test(text)

const province = '[京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼使领A-Z]'
const letterOrDigit = 'A-HJ-NP-Z0-9'
const plate = new RegExp(`^${province}[A-Z][${letterOrDigit}]{4}[${letterOrDigit}挂学警港澳使领]$`)
const newEnergyPlate = new RegExp(`^${province}[A-Z](\\d{5}[DF]|[A-HJK][${letterOrDigit}]\\d{4})$`)

export const verificationPlate = (text: string): boolean => plate.test(text) || newEnergyPlate.test(text)

/** Gives true if a value exists, but `fallback` or null if it is empty or absent. The text "null" counts as absent. */
export function isExistent<T = null>(value: unknown, fallback?: T): true | T | null {
  const absent =
    value === null ||
    value === undefined ||
    (typeof value === 'string' && ['', 'NULL', 'UNDEFINED'].includes(value.toUpperCase())) ||
    (typeof value === 'object' && ['{}', '[]'].includes(JSON.stringify(value)))
  return absent ? fallback || null : true
}
