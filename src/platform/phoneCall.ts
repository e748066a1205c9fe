import { type Readable, textOf } from '@/utils/values'
import { actionSheet } from './feedback'
import { openOutside } from './outside'

/** Brings the number to the phone's dialler; of several in one text, the first. */
export async function makePhoneCall(number: Readable): Promise<void> {
  // An area code may stand in brackets.
  const first = textOf(number)
    .replace(/[(（](\d+)[)）]\s*(?=\d)/g, '$1')
    .match(/\+?\d[\d -]*/)?.[0]
  if (first) await openOutside(`tel:${first.replace(/[ -]/g, '')}`)
}

/** Calls one of several numbers, which the member chooses. */
export async function callOneOf(numbers: string[]): Promise<void> {
  const chosen = numbers.length > 1 ? await actionSheet(numbers) : 0
  if (chosen !== undefined) await makePhoneCall(numbers[chosen])
}
