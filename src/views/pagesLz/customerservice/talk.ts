import { ref, shallowRef } from 'vue'
import { records } from '@/api/answers'
import { eachCountsOnce } from '@/api/countsOnce'
import {
  getIsNewConsultApi,
  getNewConsultDetailsListApi,
  getUserConsultDetailsPageApi,
  saveUserConsultApi,
  saveUserConsultDetailsApi,
} from '@/api/lzApi'
import { keptOf } from '@/domain/chat/kept'
import { chooseOssUploadFile } from '@/domain/upload'
import { succeeds, toast } from '@/platform/feedback'
import { chooseImages, type ImageChoice } from '@/platform/files'
import { ofThisSession, thisSession } from '@/store'
import { listOf } from '@/utils/values'
import { lastReply, merge, newReplies, PICTURE, readMessage, TEXT, type Message } from './messages'

const LIMIT = 20
const FAILURE = '加载消息失败'

/** What is on its way shows already. */
interface Saying {
  id: string
  content: string
  isPicture: boolean
  /** The member's last message before it. */
  after?: string
}

/** What the member and customer service write to each other. */
function openTalk() {
  const isTheirs = thisSession()
  const messages = shallowRef<Message[]>([])
  let consultIdent = ''
  let openedAt = ''
  let hasMore = false

  function add(listed: Message[]) {
    if (listed.length) messages.value = merge(messages.value, listed)
  }

  const lastOwn = () => messages.value.findLast(({ own }) => own)?.id

  async function findPage(page: number) {
    const { rows, ...end } = records(await getUserConsultDetailsPageApi({ page, limit: LIMIT, consultIdent }))
    return { rows: rows.map(readMessage), more: 'pages' in end && page < end.pages }
  }

  /**
   * The page that goes on where the messages end, however many new ones have come since the last one. What the member
   * has written from another phone may be unknown here, and then it lies further back.
   */
  async function fetchHistory() {
    const oldest = messages.value[0]
    let page = Math.floor(messages.value.length / LIMIT)
    do {
      const { rows, more } = await findPage(++page)
      hasMore = more
      add(rows)
    } while (hasMore && messages.value[0]?.id === oldest?.id)
  }

  /** What the member is typing. */
  const text = keptOf<string>('chatTexts', 'customerservice', '')
  const unsent = keptOf<Saying[]>('chatUnsent', 'customerservice', [])
  /** A reload has cut these off. Nobody knows whether they have arrived before the history is there. */
  let cutOff = unsent.value

  /** What hasn't arrived comes back into the input, before what has been typed since. */
  function takeBack() {
    if (!cutOff.length) return
    const own = messages.value.filter(message => message.own)
    const hasArrived = ({ after, content }: Saying) =>
      own.slice(own.findIndex(({ id }) => id === after) + 1).some(message => message.content === content)
    const lost = cutOff.filter(saying => !saying.isPicture && !hasArrived(saying))
    text.value = lost.map(({ content }) => content).join('') + text.value
    if (cutOff.some(({ isPicture }) => isPicture)) toast('有图片可能未能发送，请核对')
    cutOff = []
    keepUnsent()
  }

  async function open() {
    messages.value = []
    const { data } = await saveUserConsultApi()
    if (!data?.ident) throw { msg: '暂时无法连接客服' }
    consultIdent = data.ident
    openedAt = data.createTime ?? ''
    await fetchHistory().catch(() => Promise.reject({ msg: FAILURE }))
    takeBack()
    return data
  }

  async function fetchOlder() {
    if (!hasMore) return toast('当前会话无更多历史消息')
    await fetchHistory().catch(() => toast(FAILURE))
  }

  /** Replies count as handed over once the back end has sent them, whether or not they arrive. */
  let owed = false

  async function findReplies() {
    owed ||= !!(await getIsNewConsultApi({ type: 2, consultIdent })).data
    if (!owed) return []
    const lastTime = lastReply(messages.value)?.time || openedAt
    const { data } = await getNewConsultDetailsListApi({ type: 2, consultIdent, lastTime })
    owed = false
    return newReplies(messages.value, listOf(data).map(readMessage))
  }

  const sending = ref<Saying[]>([])
  let said = 0
  const keepUnsent = () => (unsent.value = sending.value)

  /**
   * The newest page tells which messages have been read by now. While one is on its way, the back end may list it before its
   * number is known here.
   */
  async function findMarks() {
    if (sending.value.length || messages.value.every(({ own, isRead }) => !own || isRead)) return
    const { rows } = await findPage(1)
    if (!sending.value.length) add(rows)
  }

  async function findNews() {
    // Replies are handed out once, so that they count whether or not the page is still in view.
    add(await findReplies())
    await findMarks()
  }

  /** Takes in the newest page too: what it lists may have been read there, and a message may have arrived unheard. */
  const once = eachCountsOnce(async () => {
    add((await findPage(1)).rows)
    return lastOwn()
  })

  async function send(content: string, isPicture: boolean) {
    const pattern = isPicture ? PICTURE : TEXT
    const answer = await once(saveUserConsultDetailsApi, { type: 1, consultIdent, pattern, content })
    if (answer) add([{ ...readMessage(answer.data ?? {}), own: true, isPicture, content }])
  }

  let last: Promise<unknown> = Promise.resolve()

  /** Messages go out one after the other, so that they arrive in their order. */
  function say(content: string, isPicture: boolean): Promise<void> {
    const sendAsOwn = ofThisSession(send)
    const saying = last.then(() => sendAsOwn(content, isPicture))
    last = saying.catch(() => {})
    return saying
  }

  /** Shows a message until it has arrived, and says why when it doesn't. */
  async function show(content: string, isPicture: boolean, work: () => Promise<unknown>, failed?: string) {
    const id = `sending ${++said}`
    sending.value = [...sending.value, { id, content, isPicture, after: lastOwn() }]
    keepUnsent()
    const hasArrived = await succeeds(work, failed)
    sending.value = sending.value.filter(other => other.id !== id)
    keepUnsent()
    return hasArrived
  }

  /** What has come back into the input, and still stands there. */
  let returned = ''

  /** What could not be sent comes back into the input, before what has been typed since. */
  async function sendText() {
    const content = text.value
    text.value = returned = ''
    if (await show(content, false, () => say(content, false))) return
    if (!text.value.startsWith(returned)) returned = ''
    const typed = text.value.slice(returned.length)
    returned += content
    text.value = returned + typed
  }

  async function sendPicture(source: ImageChoice['source']) {
    const sayAsOwn = ofThisSession(say)
    const [picture] = await chooseImages({ source, whole: true })
    if (!picture) return
    const upload = async () => {
      const [stored] = await chooseOssUploadFile([picture], { folder: 'ocr' })
      if (!stored) throw {}
      await sayAsOwn(stored.ossUrl, true)
    }
    await show(picture.url, true, upload, '图片上传异常')
  }

  return { isTheirs, messages, text, sending, open, fetchOlder, findNews, sendText, sendPicture }
}

let talk: ReturnType<typeof openTalk> | undefined

/** The member's talk outlives its page: what arrives later shows on the next one. */
export function useTalk() {
  if (!talk?.isTheirs()) talk = openTalk()
  return talk
}
