/*
 * Keeps a shop's record for a page and lets the member follow or unfollow the shop. The record is
 * loaded again when the member returns to the page. A follow first changes the record in place,
 * then an `uploadCollect` event tells the rest of the app.
 */
import { mallAnswer, mallRecord } from '@/api/answers'
import { followShop, getShopDetail } from '@/api/mallApi'
import { useRecord } from '@/components/pagedList'
import { needMallMember, useMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { tellFailure, toast } from '@/platform/feedback'
import { onReturn, useBusy, useIsHere, useSayHere } from '@/runtime'
import { appEvents } from '@/utils/events'
import { orArrived } from '@/utils/failures'
import { num, numeric } from '@/utils/values'

const CLOSED = 257

export const closedShop = '店铺不存在或已关闭~'

/** Loads a shop of the mall. Its `record` is undefined when the shop has closed. */
export function useShop(storeId: string | undefined) {
  const isHere = useIsHere()
  const sayHere = useSayHere()
  const shop = useRecord(async () => {
    const answer = await getShopDetail({ storeId })
    return answer.state === CLOSED ? undefined : mallRecord(answer)
  })
  onReturn(() => shop.refresh())
  useMallMember(shop.refresh)

  // `follow` writes a boolean here, while the mall may send a text; comparing as text accepts
  // both.
  const isFollowed = () => String(shop.record.value?.isFollow) === 'true'

  const { busy: following, run: follow } = useBusy(async pass => {
    if (!(await needMallMember(pass))) return
    // Fixed before sending, since `send` and `look` both change the record that `isFollowed`
    // reads.
    const isCollect = !isFollowed()
    const send = async () => {
      const answer = mallAnswer(await followShop({ storeIds: storeId, isCollect: String(isCollect) }))
      if (isHere()) toast(answer.msg)
      const followNumber = numeric(num(shop.record.value?.followNumber) + (isCollect ? 1 : -1))
      shop.change({ isFollow: isCollect, followNumber })
    }
    // Reads the shop anew and compares it with the wish, to tell whether the change has reached
    // the mall.
    const look = async () => {
      await shop.refresh()
      return isFollowed() === isCollect
    }
    try {
      await orArrived(send(), look)
      appEvents.emit('uploadCollect', { storeId, state: isCollect })
      if (isCollect) zqfStatEvent({ behaviorType: 'fol', storeId })
    } catch (failure) {
      sayHere(() => tellFailure(failure))
    }
  })

  // Counts one visit for each call of `useShop`, not for each refresh.
  zqfStatEvent({ behaviorType: 'spv', storeId })
  return { ...shop, isFollowed, follow, following }
}
