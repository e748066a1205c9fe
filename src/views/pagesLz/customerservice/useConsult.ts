import { shallowRef } from 'vue'
import { records } from '@/api/answers'
import { eachCountsOnce } from '@/api/countsOnce'
import {
  getIsNewConsultApi,
  getNewConsultDetailsListApi,
  getUserConsultDetailsPageApi,
  saveUserConsultApi,
  saveUserConsultDetailsApi,
} from '@/api/lzApi'
import { useRecord } from '@/components/pagedList'
import { usePoll } from '@/components/usePoll'
import { toast } from '@/platform/feedback'
import { ofThisSession } from '@/store'
import { listOf } from '@/utils/values'
import { lastReply, merge, newReplies, PICTURE, readMessage, TEXT, type Message } from './messages'

const LIMIT = 20
const PAUSE = 5000
const FAILURE = '加载消息失败'

/** The member's talk with customer service. While its page is in view it asks for what is new. */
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

  /** Replies count as handed over once the back end has sent them, whether or not they arrive. */
  let owed = false

  async function findReplies() {
    owed ||= !!(await getIsNewConsultApi({ type: 2, consultIdent })).data
    if (!owed) return []
    const lastTime = lastReply(messages.value)?.time || consult.value?.createTime || ''
    const { data } = await getNewConsultDetailsListApi({ type: 2, consultIdent, lastTime })
    owed = false
    return newReplies(messages.value, listOf(data).map(readMessage))
  }

  /** While a message is on its way, the back end may list it before its number is known here. */
  let isSending = false

  /** The newest page tells which messages have been read by now. */
  const findMarks = async () =>
    !isSending && messages.value.some(({ own, isRead }) => own && !isRead) ? (await findPage(1)).rows : []

  async function findNews() {
    // Replies are handed out once, so that they count whether or not the page is still in view.
    add(await findReplies())
    return findMarks()
  }

  const poll = usePoll({
    pause: PAUSE,
    ask: () => findNews().catch(() => []),
    take(marks) {
      if (!isSending) add(marks)
      return true
    },
    failed: () => {},
  })

  /** Takes in the newest page too: what it lists may have been read there, and a message may have arrived unheard. */
  const once = eachCountsOnce(async () => {
    add((await findPage(1)).rows)
    return messages.value.findLast(({ own }) => own)?.id
  })

  async function send(content: string, isPicture: boolean) {
    isSending = true
    try {
      const pattern = isPicture ? PICTURE : TEXT
      const answer = await once(saveUserConsultDetailsApi, { type: 1, consultIdent, pattern, content })
      if (answer) add([{ ...readMessage(answer.data ?? {}), own: true, isPicture, content }])
    } finally {
      isSending = false
    }
  }

  let last: Promise<unknown> = Promise.resolve()

  /** Messages go out one after the other, so that they arrive in their order. */
  function say(content: string, isPicture = false): Promise<void> {
    const sendAsOwn = ofThisSession(send)
    const said = last.then(() => sendAsOwn(content, isPicture))
    last = said.catch(() => {})
    return said
  }

  return { consult, frame, messages, fetchOlder, say }
}
