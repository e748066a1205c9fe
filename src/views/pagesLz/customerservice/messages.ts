import type { ConsultMessage } from '@/types'
import { num } from '@/utils/values'

export interface Message {
  id: string
  own: boolean
  isPicture: boolean
  content: string
  /** Such as "2025-06-01 12:00:00", which can be compared as text. Empty if unknown. */
  time: string
  isRead: boolean
}

export const TEXT = 1
export const PICTURE = 2

export const readMessage = ({ type, pattern, content = '', createTime = '', ...rest }: ConsultMessage): Message => ({
  id: String(rest.id ?? rest.detailsId ?? Date.now()),
  own: num(type) === 1,
  isPicture: num(pattern) === PICTURE,
  content,
  time: createTime,
  isRead: num(rest.isRead) === 1,
})

/** Whether the id comes from the back end. Otherwise it is a time in milliseconds, which is larger than any such id. */
const isNumbered = ({ id }: Message) => num(id) < 1e12

/** Compares two messages by time and then by id, for `sort`. A message without a time counts as the newest. */
function inOrder(a: Message, b: Message): number {
  const [first, second] = [a.time || '~', b.time || '~']
  if (first !== second) return first < second ? -1 : 1
  return num(a.id) - num(b.id)
}

/** Adds the back end's messages, each once and sorted by time. Read ones stay read, whatever an older answer says. */
export function merge(shown: Message[], listed: Message[]): Message[] {
  const messages = new Map(shown.map(message => [message.id, message]))
  for (const message of listed) {
    const { own, isPicture, content } = message
    const known =
      messages.get(message.id) ??
      [...messages.values()].find(
        other => !isNumbered(other) && own && other.isPicture === isPicture && other.content === content,
      )
    if (known) messages.delete(known.id)
    messages.set(message.id, { ...message, isRead: message.isRead || !!known?.isRead })
  }
  return [...messages.values()].sort(inOrder)
}

export const lastReply = (shown: Message[]): Message | undefined => shown.findLast(({ own }) => !own)

/** Gives the replies in `listed` that are newer than the last reply in `shown`. */
export function newReplies(shown: Message[], listed: Message[]): Message[] {
  const last = lastReply(shown)
  return listed.filter(message => !message.own && (!last || inOrder(last, message) < 0))
}
