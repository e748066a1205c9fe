import { state } from '../kit'
import type { Member } from '../members'

/** An order takes a moment to be made, and may fail in the end. */
interface Submission {
  owner: Member
  paySn: string
  /** The check or the offer that it came from: what is sent once more makes no second order. */
  origin?: string
  ready: number
  /** Why there is no order, if anybody knows. */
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
