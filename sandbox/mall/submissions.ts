import { state } from '../kit'
import type { Member } from '../members'

/** An order that a member has sent. The mall takes a moment to make it, and may fail to. */
interface Submission {
  owner: Member
  paySn: string
  /**
   * The number of the check before the order, or of the prepared order. If the app sends the same again, there is no
   * second order.
   */
  origin?: string
  ready: number
  /** Why no order was made: empty if the mall gives no reason, and missing if there is an order. */
  failure?: string
}

const MOMENT = 900

const submissions = state<Submission[]>(() => [])

export const submissionOf = (paySn: string) => submissions.find(submission => submission.paySn === paySn)

export function submitOnce(
  owner: Member,
  origin: string | undefined,
  work: () => Pick<Submission, 'paySn' | 'failure'>,
) {
  const known = submissions.find(
    submission =>
      origin && submission.owner === owner && submission.origin === origin && submission.failure === undefined,
  )
  if (known) return { paySn: known.paySn }
  const made = { owner, origin, ready: Date.now() + MOMENT, ...work() }
  submissions.push(made)
  return { paySn: made.paySn }
}

export const isReady = (paySn: string) => (submissionOf(paySn)?.ready ?? 0) <= Date.now()
