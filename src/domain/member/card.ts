import { findVirtualCard } from '@/api/appApi'
import { isUserLoginOk } from '@/domain/session'
import { sessionEpoch, setStore, useRootStore } from '@/store'
import type { VirtualCard } from '@/types'
import { lookUp } from '@/utils/failures'

/**
 * For each session, the newest request for the member's card, while it is under way. `memberCard` waits for that
 * request instead of sending another.
 */
const loading = new Map<number, Promise<void>>()
let questions = 0
let answered = 0

async function load(): Promise<void> {
  const epoch = sessionEpoch()
  const question = ++questions
  const { data } = await lookUp(findVirtualCard)
  if (epoch !== sessionEpoch() || question < answered) return
  answered = question
  setStore('vuex_vcard', data?.[0] ?? {})
}

/** Loads the member's card anew. If that fails, the app keeps the card that it already knows. */
export function refreshMemberCard(): Promise<void> {
  const epoch = sessionEpoch()
  const loaded = load().finally(() => loading.delete(epoch))
  loading.set(epoch, loaded)
  return loaded
}

/** Gives the member's card; an empty record if there is none. Rejects when it isn't known and can't be loaded. */
export async function memberCard(): Promise<VirtualCard> {
  const root = useRootStore()
  if (!root.vuex_vcard.cardid && (await isUserLoginOk())) {
    await (loading.get(sessionEpoch()) ?? refreshMemberCard())
  }
  return root.vuex_vcard
}
