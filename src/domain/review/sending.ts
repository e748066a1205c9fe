import { reactive } from 'vue'
import { succeeds } from '@/platform/feedback'
import { getStorage, setStorage } from '@/platform/storage'

/** The ids of orders and stores whose review is being sent. Opening the page anew must not lead to a second review. */
const onTheWay = reactive(new Set<string>())

/** The time at which an order or a store was last reviewed from this phone, in ms, or 0 if it never was. */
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
