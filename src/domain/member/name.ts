/** What to call a member; one without a name goes by the end of the phone number. */
export const memberName = (name?: string, phone?: string): string =>
  name || (phone ? `会员用户${phone.slice(7, 11)}` : '')
