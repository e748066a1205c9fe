import { textOf } from '@/utils/values'

/** What to call a member; one without a name goes by the end of the phone number. */
export const memberName = (name?: string, phone?: string | number): string =>
  name || (phone ? `会员用户${textOf(phone).slice(7, 11)}` : '')
