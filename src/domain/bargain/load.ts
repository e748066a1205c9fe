import { getBargainDetails, getBargainPresents, getBargainRecord, getHelpUser } from '@/api/appApi'
import type { Bargain, BargainHelper, BargainProfile, BargainStanding } from '@/types'
import { optional } from '@/utils/failures'
import { listOf, num } from '@/utils/values'

export interface BargainPage extends BargainStanding {
  bargain: Bargain
  profile: BargainProfile
  helpers: BargainHelper[]
  /** How many friends have helped. Undefined if the back end hasn't given the number. */
  count?: number
}

/** Loads the current bargain activity, if there is one, and the member's orders to which it applies. */
export async function loadBargainOrders() {
  const { data: activity } = await getBargainDetails({})
  if (!activity) return { orders: [] }
  const { id: bargainid, partake_c = '', partake_d = '', starttime, endtime } = activity
  const { data, ispartake } = await getBargainPresents({ bargainid, partake_c, partake_d, starttime, endtime })
  return { activity, orders: listOf(data), ispartake }
}

/** Loads a bargain and the friends who have helped. If the friends can't be loaded, gives those in `known`. */
export async function loadBargain(recordid?: string, known?: BargainPage): Promise<BargainPage | undefined> {
  const { helpers = [], count } = known ?? {}
  const [{ data: bargain, profile = {}, share, ispartake, isuser }, friends] = await Promise.all([
    getBargainRecord({ recordid }),
    optional(getHelpUser({ recordid })),
  ])
  return (
    bargain && {
      bargain,
      profile,
      share,
      ispartake,
      isuser,
      helpers: friends?.data ? listOf(friends.data) : helpers,
      count: friends?.count === undefined ? count : num(friends.count),
    }
  )
}
