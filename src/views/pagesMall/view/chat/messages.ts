import { readContent, type ChatContent } from '@/domain/chat/content'
import type { ShopMessage } from '@/types'
import { isShowTime } from '@/utils/dates'
import { num } from '@/utils/values'

export interface Message {
  id: string
  own: boolean
  /** Not known of a message that is still on its way. */
  isRead?: boolean
  time?: string
  /** The shop's. */
  avatar?: string
  /** None of a kind that the app doesn't know. */
  content?: ChatContent
  /** The oldest of those that came together tells its time. */
  isFirst?: boolean
}

export const isUnread = ({ own, isRead }: Message): boolean => !own && !isRead

export const readMessage = (message: ShopMessage): Message => ({
  id: String(message.msgId),
  own: num(message.userType) === 1,
  isRead: num(message.msgState) === 1,
  time: message.addTime,
  avatar: message.vendorAvatar,
  content: readContent(message),
})

/** Each of them once, where it stands first. */
export const once = (messages: Message[]): Message[] => [
  ...new Map(messages.map(message => [message.id, message])).values(),
]

/** Whether a message tells its time: after a pause, and where a part of the history begins. */
export const tellsTime = (message: Message, before?: Message): boolean =>
  !before || !!message.isFirst || isShowTime(before.time, message.time)

/** Whether the shop's server has taken a message in as it was sent; it may write numbers as texts. */
export const isSame = (sent: ChatContent, kept?: ChatContent): boolean =>
  sent.kind === kept?.kind &&
  Object.entries(sent.msg).every(([name, value]) => String(value) === String(kept.msg[name as never]))
