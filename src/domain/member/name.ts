import { textOf } from '@/utils/values'

/** How the app addresses a member: by name or, if there is none, by the last four digits of the phone number. */
export const memberName = (name?: string, phone?: string | number): string =>
  name || (phone ? `会员用户${textOf(phone).slice(7, 11)}` : '')
