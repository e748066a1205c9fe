import type { Pass } from '@/runtime'
import type { Readable } from '@/utils/values'
import { paymentsOf, RESULT_UNKNOWN, type Purpose } from './payments'
import { lostBy, type PayState, type Traces } from './verdict'

/** The numbers that the records had for the same thing before. */
export interface Recorded {
  before: string[]
}

/** For what only the records tell of: a number that wasn't there before. */
export function byRecords(numbers: () => Promise<Readable[]>) {
  const find = async () => (await numbers()).map(String)
  return {
    find,
    mark: async (before = find()): Promise<Recorded & Traces> => ({ before: await before, doubtEnds: lostBy() }),
    look: async ({ before }: Recorded): Promise<{ state: PayState }> => ({
      state: (await find()).every(number => before.includes(number)) ? 'unpaid' : 'paid',
    }),
  }
}

interface RecordedPurpose extends Omit<Purpose<Recorded, { state: PayState }>, 'look'> {
  numbers: () => Promise<Readable[]>
}

/** Pays at once, from a card or with points, and gives whether it was this payment that has counted. */
export function recordedPayments({ numbers, ...purpose }: RecordedPurpose) {
  const { mark, look } = byRecords(numbers)
  const payments = paymentsOf({ ...purpose, look })
  async function pay(send: () => Promise<unknown>, pass: Pass): Promise<'paid' | 'earlier' | 'declined'> {
    const begin = async () => ({ payment: await mark(), send: async () => void (await send()) })
    const { end } = await payments.pay(begin, pass)
    if (end === 'paid' || end === 'earlier' || end === 'declined') return end
    throw { msg: RESULT_UNKNOWN }
  }
  return { ...payments, pay }
}
