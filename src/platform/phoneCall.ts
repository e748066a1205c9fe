import { openOutside } from './outside'

/** Brings the number to the phone's dialler; of several in one text, the first. */
export async function makePhoneCall(number: string | undefined): Promise<void> {
  const first = number?.match(/\+?\d[\d -]*/)?.[0]
  if (first) await openOutside(`tel:${first.replace(/[ -]/g, '')}`)
}
