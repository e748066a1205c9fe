import type { Pass } from '@/runtime'
import { lookUp } from '@/utils/failures'
import type { Readable } from '@/utils/values'
import { paymentsOf, RESULT_UNKNOWN, type Purpose } from './payments'
import { lostBy, type PayState } from './verdict'

/** `before`: the ids of the member's records for the same thing before the payment, unless they couldn't be loaded. */
export interface Recorded {
  before?: string[]
}

type Numbers = () => Promise<Readable[] | undefined>

/**
 * For payments that can only be found in the member's records, such as their list of exchanged gifts. A new id in these
 * records proves that the payment has succeeded.
 */
export function byRecords(numbers: Numbers) {
  const find = () => lookUp(async () => (await numbers())?.map(String))
  return {
    find,
    async look({ before }: Recorded): Promise<{ state: PayState }> {
      const now = await find()
      // If one of the two lists is missing, a new id can't be told from an old one.
      if (!before !== !now && (before ?? now)!.length) throw new Error('An answer without records')
      return { state: now?.some(number => !before?.includes(number)) ? 'paid' : 'unpaid' }
    },
  }
}

interface RecordedPurpose extends Omit<Purpose<Recorded, { state: PayState }>, 'look'> {
  numbers: Numbers
}

/**
 * For payments that need only one request, such as payments with points, and that can only be found in the member's
 * records. `pay` gives `paid` if this payment has succeeded, `earlier` if an earlier one has, and `declined` if none
 * was made. It rejects when the back end refuses, or when nobody knows the outcome.
 */
export function recordedPayments({ numbers, ...purpose }: RecordedPurpose) {
  const { find, look } = byRecords(numbers)
  const payments = paymentsOf({ ...purpose, look })
  async function pay(send: () => Promise<unknown>, pass: Pass): Promise<'paid' | 'earlier' | 'declined'> {
    const begin = async () => ({
      payment: { before: await find(), doubtEnds: lostBy() },
      send: async () => void (await send()),
    })
    const { end } = await payments.pay(begin, pass)
    if (end === 'paid' || end === 'earlier' || end === 'declined') return end
    throw { msg: RESULT_UNKNOWN }
  }
  return { ...payments, pay }
}
