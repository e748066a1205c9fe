/*
 * Picks the check for a booking field by its type and gives the message for the first fault, or
 * undefined if the entry passes.
 */
import { emailFault, identityFault, mobileFault } from '@/domain/mallTools'
import type { ReserveField } from '@/types'
import { num } from '@/utils/values'

export const [MOBILE, IDENTITY, NUMBER, TEXT, EMAIL] = [1, 2, 3, 4, 5]

export const isRequired = (field: ReserveField): boolean => num(field.isRequired) === 1

/** What is wrong with what was entered, if anything. */
export function reserveFault(field: ReserveField): string | undefined {
  const { reserveName = '', reserveValue: entry = '' } = field
  const type = num(field.reserveType)
  const check = { [MOBILE]: mobileFault, [IDENTITY]: identityFault, [EMAIL]: emailFault }[type]
  // An empty optional entry skips the check; a filled one is checked even if optional.
  if (check && (entry || isRequired(field))) return check(entry, reserveName)
  if (!isRequired(field) || ![NUMBER, TEXT].includes(type)) return undefined
  if (!entry) return `请输入${reserveName}`
  // One digit anywhere is enough: 'a1' passes, 'abc' doesn't.
  if (type === NUMBER && !/\d/.test(entry)) return `请输入正确的${reserveName}`
}
