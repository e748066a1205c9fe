import { type Readable, textOf } from '@/utils/values'
import { actionSheet } from './feedback'
import { openOutside } from './outside'

/** Opens the phone's dialler with a number. If the text holds several, it takes the first. */
export async function makePhoneCall(number: Readable): Promise<void> {
  // An area code may stand in brackets.
  const first = textOf(number)
    .replace(/[(（](\d+)[)）]\s*(?=\d)/g, '$1')
    .match(/\+?\d[\d -]*/)?.[0]
  if (first) await openOutside(`tel:${first.replace(/[ -]/g, '')}`)
}

/** Lets the member choose one of several numbers, and calls it. */
export async function callOneOf(numbers: string[]): Promise<void> {
  const chosen = numbers.length > 1 ? await actionSheet(numbers) : 0
  if (chosen !== undefined) await makePhoneCall(numbers[chosen])
}
