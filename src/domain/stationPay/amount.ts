import { num } from '@/utils/values'

/** Takes the amount and the key that was tapped: a digit, ".", or "" to delete. Gives the new amount. */
export type TypeAmount = (amount: string, key: string) => string

const withCents = (amount: string) => amount.replace(/^(\d*\.\d\d)\d+$/, '$1')
const erased = (amount: string) => amount.slice(0, -1)

export const typeUpTo10000: TypeAmount = (amount, key) => {
  if (!key) return erased(amount)
  if (key === '.' && amount.includes('.')) return amount
  const typed = withCents(amount + key).replace(/^0(?=\d$)/, '')
  return num(typed) > 10_000 ? erased(typed) : typed
}

/** For amounts from 1 to 20000 yuan. A higher one becomes 20000. */
export const typeUpTo20000: TypeAmount = (amount, key) => {
  if (!key) return erased(amount)
  if (key === '.') return amount && !amount.includes('.') ? amount + key : amount
  if (key === '0' && !num(amount)) return amount
  return num(amount + key) > 20_000 ? '20000' : withCents(amount + key)
}
