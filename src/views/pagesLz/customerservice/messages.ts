import type { ConsultMessage } from '@/types'
import { num } from '@/utils/values'

export interface Message {
  id: string
  own: boolean
  isPicture: boolean
  content: string
  /** These texts sort by time. */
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

/** The back end's numbers are smaller than those that the phone gives to a message whose number it wasn't told. */
const isNumbered = ({ id }: Message) => num(id) < 1e12

/** Without a time a message counts as the newest. */
function inOrder(a: Message, b: Message): number {
  const [first, second] = [a, b].map(({ time }) => time || '~')
  if (first !== second) return first < second ? -1 : 1
  return num(a.id) - num(b.id)
}

/** Takes in what the back end lists: each message is there once, in the order of time, and stays read. */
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

/** The replies among the messages that came after all those that are shown. */
export function newReplies(shown: Message[], listed: Message[]): Message[] {
  const last = lastReply(shown)
  return listed.filter(message => !message.own && (!last || inOrder(last, message) < 0))
}
