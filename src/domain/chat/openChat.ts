import { needMallMember } from '@/domain/session'
import { jump, pageUrl, takePass } from '@/runtime'
import { useMallStore } from '@/store'
import type { ChatBaseInfo } from '@/types'

type Shop = Pick<ChatBaseInfo, 'storeId' | 'storeLogo' | 'storeName'>

/** Opens the chat with a shop; `about` is what the member is looking at. Visitors log in first. */
export async function openChat(
  shop: Shop,
  about: Pick<ChatBaseInfo, 'source' | 'showData'>,
  pass = takePass(),
): Promise<void> {
  if (!(await needMallMember(pass))) return
  const mall = useMallStore()
  const { memberId, memberName, memberNickName, memberAvatar } = mall.userCenterData
  const { storeId, storeLogo, storeName } = shop
  mall.saveChatBaseInfo({
    ...{ memberId, memberName, memberNickName, memberAvatar },
    ...{ storeId, storeLogo, storeName },
    ...about,
  })
  jump(pageUrl('pagesMall/view/chat/detail', { vid: storeId }))
}
