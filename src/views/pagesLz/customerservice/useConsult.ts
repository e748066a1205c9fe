import { ref, shallowRef } from 'vue'
import { records } from '@/api/answers'
import { sendOnce } from '@/api/sendOnce'
import {
  getIsNewConsultApi,
  getNewConsultDetailsListApi,
  getUserConsultDetailsPageApi,
  saveUserConsultApi,
  saveUserConsultDetailsApi,
} from '@/api/lzApi'
import { useRecord } from '@/components/pagedList'
import { usePoll } from '@/components/usePoll'
import { keptOf } from '@/domain/chat/kept'
import { chooseOssUploadFile } from '@/domain/upload'
import { succeeds, toast } from '@/platform/feedback'
import { chooseImages, type ImageChoice } from '@/platform/files'
import { ofThisSession } from '@/store'
import { listOf } from '@/utils/values'
import { lastReply, merge, newReplies, PICTURE, readMessage, TEXT, type Message } from './messages'

const LIMIT = 20
const PAUSE = 5000
const FAILURE = '加载消息失败'

/** The chat of the member with customer service. While its page is in view, it looks for new messages. */
export function useConsult() {
  const messages = shallowRef<Message[]>([])
  let consultIdent = ''
  let hasMore = false

  function add(listed: Message[]) {
    if (listed.length) messages.value = merge(messages.value, listed)
  }

  async function findPage(page: number) {
    const { rows, ...end } = records(await getUserConsultDetailsPageApi({ page, limit: LIMIT, consultIdent }))
    return { rows: rows.map(readMessage), more: 'pages' in end && page < end.pages }
  }

  /**
   * The back end counts its pages from the newest message, so the next page follows from the number of messages loaded
   * so far. If the member has also written on another phone, that page may have no older messages.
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

  const { record: consult, frame } = useRecord(async () => {
    const { data } = await saveUserConsultApi()
    if (!data?.ident) throw { msg: '暂时无法连接客服' }
    consultIdent = data.ident
    await fetchHistory().catch(() => Promise.reject({ msg: FAILURE }))
    poll.start()
    return data
  })

  async function fetchOlder() {
    if (!hasMore) return toast('当前会话无更多历史消息')
    await fetchHistory().catch(() => toast(FAILURE))
  }

  /**
   * True from when the back end reports new replies until the app has loaded them. Once the back end has sent them, it
   * no longer reports them, even if its answer got lost.
   */
  let owed = false

  async function findReplies() {
    owed ||= !!(await getIsNewConsultApi({ type: 2, consultIdent })).data
    if (!owed) return []
    const lastTime = lastReply(messages.value)?.time || consult.value?.createTime || ''
    const { data } = await getNewConsultDetailsListApi({ type: 2, consultIdent, lastTime })
    owed = false
    return newReplies(messages.value, listOf(data).map(readMessage))
  }

  /** The messages that are being sent. The page already shows them. */
  const sending = ref<{ id: string; content: string; isPicture: boolean }[]>([])
  let sent = 0

  /**
   * Loads the newest page to see which of the member's messages have been read. Not while a message is being sent: the
   * page may already list it, and it would show twice.
   */
  async function findMarks() {
    if (sending.value.length || messages.value.every(({ own, isRead }) => !own || isRead)) return
    const { rows } = await findPage(1)
    if (!sending.value.length) add(rows)
  }

  async function findNews() {
    add(await findReplies())
    await findMarks()
  }

  const poll = usePoll({
    pause: PAUSE,
    ask: () => findNews().catch(() => {}),
    take: () => true,
    failed: () => {},
  })

  /**
   * Gives the id of the member's last message. Also shows the loaded messages: they may include a message that was sent
   * although the back end's answer got lost, and replies that the back end won't report any more.
   */
  async function findLast() {
    add((await findPage(1)).rows)
    return messages.value.findLast(({ own }) => own)?.id
  }
  const once = sendOnce(findLast, { several: true })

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

  /** Shows a message as being sent while `work` sends it. If that fails, tells the member why and gives false. */
  async function show(content: string, isPicture: boolean, work: () => Promise<unknown>, failed?: string) {
    const id = `sending ${++sent}`
    sending.value.push({ id, content, isPicture })
    const hasArrived = await succeeds(work, failed)
    sending.value = sending.value.filter(other => other.id !== id)
    return hasArrived
  }

  const text = keptOf<string>('chatTexts', 'customerservice', '')

  /** Sends the typed text. If that fails, the text comes back into the input, before what has been typed since. */
  async function sendText() {
    const content = text.value
    text.value = ''
    if (!(await show(content, false, () => say(content, false)))) text.value = content + text.value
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

  return { consult, frame, messages, sending, text, fetchOlder, sendText, sendPicture }
}
