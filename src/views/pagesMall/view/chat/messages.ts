import { readContent, type ChatContent } from '@/domain/chat/content'
import type { ShopMessage } from '@/types'
import { calcTime, isShowTime } from '@/utils/dates'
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

/** What the shop's server hasn't confirmed yet. */
export interface Unsent {
  id: string
  time: string
  content: ChatContent
  /** What the member has typed for it. */
  typed?: string
  /** Of a picture that isn't uploaded yet. */
  fileName?: string
  /** The last message before it, if one was known when it left. */
  after?: string
}

/** Each of them once, where it stands first. */
export const unique = (messages: Message[]): Message[] => [
  ...new Map(messages.map(message => [message.id, message])).values(),
]

/** Whether a message tells its time: after a pause, and where a part of the history begins. */
export const tellsTime = (message: Message, before?: Message): boolean =>
  !before || !!message.isFirst || isShowTime(before.time, message.time)

/** The server may write numbers as texts. */
const isSame = (sent: ChatContent, kept?: ChatContent): boolean =>
  sent.kind === kept?.kind &&
  Object.entries(sent.msg).every(([name, value]) => String(value) === String(kept.msg[name as never]))

/** Clocks differ by so much at most. */
const SKEW = 5 * 60_000

/** Whether a message is among those that the server has. The member may have said the same before. */
export function hasArrived({ content, after, time }: Unsent, known: Message[]): boolean {
  const since = after
    ? known.slice(known.findIndex(({ id }) => id === after) + 1)
    : known.filter(message => calcTime(message.time ?? '') > calcTime(time) - SKEW)
  return since.some(message => message.own && isSame(content, message.content))
}
