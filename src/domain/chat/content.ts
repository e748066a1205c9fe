import type { ChatGoods, ChatOrder, Numeric, ShopMessage } from '@/types'
import { unescapeHtml } from '@/utils/text'
import { isRecord, num, parseJson, readAnswer } from '@/utils/values'

interface Contents {
  /** `content` is HTML. */
  text: { content?: string }
  picture: { pic?: string; width?: Numeric; height?: Numeric }
  goods: ChatGoods
  order: ChatOrder
  question: { content?: string; reply?: string }
}
type Kind = keyof Contents

/** The content of a message: its kind, and the fields that belong to this kind. */
export type ChatContent = { [K in Kind]: { kind: K; msg: Contents[K] } }[Kind]

const kinds: Kind[] = ['text', 'picture', 'goods', 'order', 'question']

export const typeOf = ({ kind }: ChatContent): string => String(kinds.indexOf(kind) + 1)

/** Reads what a message contains. Gives undefined for a kind that the app doesn't know. */
export function readContent({ msgType, msgContent }: ShopMessage): ChatContent | undefined {
  const kind = kinds[num(msgType) - 1]
  const msg = readAnswer(parseJson<unknown>(msgContent, {}))
  return kind && ({ kind, msg: isRecord(msg) ? msg : {} } as ChatContent)
}

const previews: Partial<Record<Kind, string>> = { picture: '[图片]', goods: '[商品]', order: '[订单]' }

/** Gives a message as one line of plain text. */
export function previewOf(message: ShopMessage): string {
  const content = readContent(message)
  if (content?.kind === 'question') return content.msg.content ?? ''
  if (content?.kind !== 'text') return (content && previews[content.kind]) ?? ''
  const html = content.msg.content ?? ''
  return unescapeHtml(html.replace(/<img\b[^>]*>/gi, '[表情]').replace(/<\/?(div|br|span)\b[^>]*>/gi, ''))
}
