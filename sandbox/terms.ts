import dayjs, { type Dayjs } from 'dayjs'
import type { Member } from './members'
import { type Order, orders } from './orders'

interface Term<Kind extends 'membership' | 'superMember'> {
  order: Order<Kind>
  start: Dayjs
  end: Dayjs
}

/**
 * The periods of a membership that a member has paid for, the oldest first. Each begins with its payment or, if the one
 * before is still running, at the end of that.
 */
function termsOf<Kind extends 'membership' | 'superMember'>(
  owner: Member,
  kind: Kind,
  months: (details: Order<Kind>['details']) => number,
): Term<Kind>[] {
  const paid = orders.filter(
    (order): order is Order<Kind> => order.kind === kind && order.owner === owner && order.state === 'paid',
  )
  let last = dayjs(0)
  return paid
    .sort((one, other) => one.payTime!.localeCompare(other.payTime!))
    .map(order => {
      const start = last.isAfter(order.payTime) ? last : dayjs(order.payTime)
      last = start.add(months(order.details), 'month')
      return { order, start, end: last }
    })
}

/** For how many months each membership on sale runs. */
const months: Record<number, number> = { 1: 1, 2: 3, 3: 12 }

export const membershipTerms = (owner: Member) =>
  termsOf(owner, 'membership', ({ ruleId }) => months[Number(ruleId)] ?? 1)

/** The first offer runs for a month, the others for a year. */
export const monthsOf = ({ offer, number }: Order<'superMember'>['details']) => number * (offer === 1 ? 1 : 12)

export const superTerms = (owner: Member) => termsOf(owner, 'superMember', monthsOf)

export const isRunning = (terms: { end: Dayjs }[]) => terms.some(({ end }) => end.isAfter())
