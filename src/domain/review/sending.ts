import { reactive } from 'vue'
import { succeeds } from '@/platform/feedback'
import { getStorage, setStorage } from '@/platform/storage'

/** What is being reviewed. The page of a review may be left and opened anew before its answer comes. */
const onTheWay = reactive(new Set<string>())

/** When an order or a store has last been reviewed from this phone. */
export const lastReviewed = (id: string): number =>
  onTheWay.has(id) ? Date.now() : (getStorage<number>(`addCommentTime${id}`) ?? 0)

/** Sends the review of an order or a store, and tells whether it has arrived. */
export async function sendReview(id: string, send: () => Promise<unknown>): Promise<boolean> {
  onTheWay.add(id)
  const isSent = await succeeds(send)
  if (isSent) setStorage(`addCommentTime${id}`, Date.now())
  onTheWay.delete(id)
  return isSent
}
