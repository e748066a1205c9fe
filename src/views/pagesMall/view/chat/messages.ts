import { readContent, type ChatContent } from '@/domain/chat/content'
import type { ShopMessage } from '@/types'
import { calcTime, isShowTime } from '@/utils/dates'
import { num } from '@/utils/values'

export interface Message {
  id: string
  own: boolean
  /** Undefined for a message that the server hasn't confirmed yet. */
  isRead?: boolean
  time?: string
  /** The address of the shop's picture. */
  avatar?: string
  /** Undefined if the app doesn't know this kind of message. */
  content?: ChatContent
  /** True for the oldest message of each loaded page of the history. The time always shows above it. */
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

/** A message of the member that the chat server hasn't confirmed yet. */
export interface Unsent {
  id: string
  time: string
  content: ChatContent
  /** The text as the member has typed it. It returns to the input if the message can't be sent. */
  typed?: string
  /** The file's name, for a picture that isn't uploaded yet. */
  fileName?: string
  /** Set when the message is sent: the id of the last message known at that time, or "" if there was none. */
  after?: string
}

/** Keeps only the last copy of each message, and puts it in the place of the first copy. */
export const unique = (messages: Message[]): Message[] => [
  ...new Map(messages.map(message => [message.id, message])).values(),
]

/** Whether the time shows above a message: after a pause of three minutes, and where a page of the history begins. */
export const tellsTime = (message: Message, before?: Message): boolean =>
  !before || !!message.isFirst || isShowTime(before.time, message.time)

/** Whether the server's message has the content that was sent. The server may have turned numbers into text. */
const isSame = (sent: ChatContent, kept?: ChatContent): boolean =>
  sent.kind === kept?.kind &&
  Object.entries(sent.msg).every(([name, value]) => String(value) === String(kept.msg[name as never]))

/** How far the phone's clock may differ from the server's, in milliseconds. */
const SKEW = 5 * 60_000

/** Whether the server has received this message. Ignores older messages, which may have the same content. */
export function hasArrived({ content, after, time }: Unsent, known: Message[]): boolean {
  const since = after
    ? known.slice(known.findIndex(({ id }) => id === after) + 1)
    : known.filter(message => calcTime(message.time ?? '') > calcTime(time) - SKEW)
  return since.some(message => message.own && isSame(content, message.content))
}
