import type { Pass } from '@/runtime'
import { lookUp } from '@/utils/failures'
import type { Readable } from '@/utils/values'
import { paymentsOf, RESULT_UNKNOWN, type Purpose } from './payments'
import { lostBy, type PayState } from './verdict'

/** The numbers that the records had for the same thing before, if they have told. */
export interface Recorded {
  before?: string[]
}

type Numbers = () => Promise<Readable[] | undefined>

/** For what only the records tell of: a number that wasn't there before. */
export function byRecords(numbers: Numbers) {
  const find = () => lookUp(async () => (await numbers())?.map(String))
  return {
    find,
    async look({ before }: Recorded): Promise<{ state: PayState }> {
      const now = await find()
      // With only one of them to go by, nobody knows what is new.
      if (!before !== !now && (before ?? now)!.length) throw new Error('An answer without records')
      return { state: now?.some(number => !before?.includes(number)) ? 'paid' : 'unpaid' }
    },
  }
}

interface RecordedPurpose extends Omit<Purpose<Recorded, { state: PayState }>, 'look'> {
  numbers: Numbers
}

/** Pays at once, from a card or with points, and gives whether it was this payment that has counted. */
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
