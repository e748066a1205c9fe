import { computed, ref, shallowRef } from 'vue'
import { mallRecord, type Rows } from '@/api/answers'
import { getChatLog } from '@/api/mallApi'
import { usePagedList } from '@/components/pagedList'
import { typeOf, type ChatContent } from '@/domain/chat/content'
import { InnerSocketInstance } from '@/domain/chat/innerSocket'
import { asMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { sessionEpoch, useMallStore } from '@/store'
import type { ShopMessage } from '@/types'
import { dateFormat } from '@/utils/dates'
import { isLost } from '@/utils/failures'
import { delay } from '@/utils/time'
import { listOf } from '@/utils/values'
import { keptOf } from './kept'
import { hasArrived, isUnread, once, readMessage, type Message, type Unsent } from './messages'
import { uploadPicture, type Picture } from './pictures'

const FIRST_PAGE = 20
const OLDER_PAGE = 10
const PAUSE = 3000
const LONGEST_PAUSE = 60_000
const GRACE = 500
const PATIENCE = 15_000

/** The numbers under which the chat server knows the two who talk. */
interface Room {
  memberId?: string | number
  vendorId?: string | number
}

/** Unsent messages of an earlier start have numbers too. */
let said = Date.now()

/** What was said, what comes in, and what is still on its way. */
export function openConversation(storeId: string, onEnd: () => void) {
  const epoch = sessionEpoch()
  /** Whoever logs out takes back what hasn't left yet. */
  const isLoggedOut = () => epoch !== sessionEpoch()
  let sourceUrl = ''
  const { socket, destroy } = InnerSocketInstance()
  const emit = (event: string, data?: object) =>
    socket.emit(event, { ...data, storeId, userId: useMallStore().userInfo.memberId, sourceUrl, role: 1 })

  /** Known as long as the connection lasts. */
  let room: Room | undefined

  /** What has come since the page opened. */
  const news = shallowRef<Message[]>([])
  /** What the shop has read since. */
  const read = ref(new Set<string>())
  /** What the member is typing. */
  const text = keptOf<string>('chatTexts', storeId, '')
  const unsent = keptOf<Unsent[]>('chatUnsent', storeId, [])

  /** The newest messages, or those before one, from the newest on. */
  async function findPage(pageSize: number, msgId?: string): Promise<Message[]> {
    await asMallMember()
    const listed = mallRecord(await getChatLog({ storeId, pageSize, msgId }))
    return listOf<ShopMessage>(listed).map(readMessage).reverse()
  }

  function tellRead(messages: Message[]) {
    const unread = messages.filter(isUnread)
    if (room && unread.length) emit('read_msg', { msgIds: unread.map(({ id }) => id).join() })
  }

  const history = usePagedList(
    async ({ page }): Promise<Rows<Message>> => {
      const rows = await (page === 1 ? findPage(FIRST_PAGE) : findPage(OLDER_PAGE, history.tableList.at(-1)!.id))
      tellRead(rows)
      return { rows: rows.map((row, index) => ({ ...row, isFirst: index === rows.length - 1 })), more: true }
    },
    { manual: true },
  )
  const opened = history.reload()

  const known = computed(() =>
    once([...[...history.tableList].reverse(), ...news.value]).map(message => ({
      ...message,
      isRead: message.isRead || read.value.has(message.id),
    })),
  )
  const messages = computed((): Message[] => [
    ...known.value,
    ...unsent.value.map(({ id, time, content }) => ({ id, time, content, own: true })),
  ])

  /** A dead line doesn't always break. Where no answer comes, a new connection tells what has arrived. */
  function expectAnswer(isMissing: () => boolean, missed = () => {}) {
    const { id } = socket
    setTimeout(() => {
      if (socket.id !== id || !isMissing()) return
      missed()
      socket.disconnect()
    }, PATIENCE)
  }

  /** They leave one after the other, so that they arrive in their order and a refusal is known to be meant for one. */
  let underWay = unsent.value.find(({ after }) => after !== undefined)?.id
  /** How many connections have stood without an answer to it. */
  let silences = 0

  const change = (id: string, changes: Partial<Unsent>) =>
    (unsent.value = unsent.value.map(message => (message.id === id ? { ...message, ...changes } : message)))

  function send({ id, content, after = known.value.at(-1)?.id ?? '' }: Unsent) {
    underWay = id
    change(id, { after })
    emit('send_msg', { ...room, msgType: typeOf(content), msg: content.msg })
    expectAnswer(
      () => underWay === id,
      () => silences++,
    )
  }

  function sendNext() {
    const next = unsent.value.find(({ fileName }) => !fileName)
    if (room && !underWay && next && !isLoggedOut()) send(next)
  }

  /** A message has arrived, or it won't. What was typed for one that was refused comes back into the input. */
  function settle(id: string, refusal?: unknown) {
    const { typed = '' } = unsent.value.find(message => message.id === id)!
    unsent.value = unsent.value.filter(message => message.id !== id)
    if (refusal) {
      tellFailure(refusal)
      text.value = typed + text.value
    }
    if (id === underWay) {
      underWay = undefined
      silences = 0
    }
    sendNext()
    endOnceDone()
  }

  const findUnderWay = () => unsent.value.find(({ id }) => id === underWay)

  /** Of the member's own messages the one that comes next is the one that is under way. */
  function take(message: Message) {
    const isNew = known.value.every(({ id }) => id !== message.id)
    const sent = findUnderWay()
    news.value = once([...news.value, message])
    if (sent && isNew && message.own && sent.content.kind === message.content?.kind) settle(sent.id)
  }

  /** Everything since the last message that is known, or the newest page; and what was read since. */
  async function findMissed(): Promise<Message[]> {
    const ids = new Set(known.value.map(({ id }) => id))
    const isFirst = !ids.size
    const missed: Message[] = []
    for (;;) {
      const page = await findPage(FIRST_PAGE, missed.at(-1)?.id)
      const added = page.filter(({ id }) => !ids.has(id))
      for (const message of added) ids.add(message.id)
      for (const { id, isRead } of page) if (isRead) read.value.add(id)
      missed.push(...added)
      if (isFirst || !added.length || added.length < page.length) return missed.reverse()
    }
  }

  /** With every connection: what was under way as the last one broke goes out again unless it has arrived. */
  async function join(joined: Room) {
    room = joined
    const doubtful = underWay
    const before = news.value
    tellRead(known.value)
    sendNext()
    endOnceDone()
    await opened
    for (let pause = PAUSE; room === joined; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      try {
        const missed = await findMissed()
        if (room !== joined) return
        tellRead(missed)
        news.value = once([...before, ...missed, ...news.value])
        break
      } catch {
        await delay(pause)
      }
    }
    if (room !== joined) return
    const sent = findUnderWay()
    if (sent && hasArrived(sent, known.value)) settle(sent.id)
    else if (sent && sent.id === doubtful) {
      if (silences > 1) settle(sent.id, { msg: '发送失败，请稍后再试' })
      else send(sent)
    }
    if (history.frame.failure) void history.reload()
  }

  socket.on('connect', () => {
    emit('connect_success')
    expectAnswer(() => !room)
  })
  socket.on('get_room_info', join)
  socket.on('disconnect', () => (room = undefined))
  socket.on('get_send_msg', (message: ShopMessage) => take(readMessage(message)))
  socket.on('get_read_msg', ({ msgIds = '' }: { msgIds?: string | number }) => {
    for (const id of String(msgIds).split(',')) read.value.add(id)
  })
  socket.on('error_msg', (msg: string) => (underWay ? settle(underWay, { msg }) : toast(msg)))

  /** An upload that gets lost begins anew for a while. */
  async function upload({ id, content, fileName = '' }: Unsent) {
    for (let pause = PAUSE; ; pause *= 2) {
      try {
        change(id, { content: await uploadPicture(content as Picture, fileName), fileName: undefined })
        return sendNext()
      } catch (failure) {
        if (isLoggedOut()) return
        if (!isLost(failure) || pause > LONGEST_PAUSE) return settle(id, failure)
        await delay(pause)
      }
    }
  }
  for (const message of unsent.value) if (message.fileName) void upload(message)

  /** Says something, which shows at once. The shop gets a picture, which comes with its `fileName`, once it is uploaded. */
  function say(content: ChatContent, source: Pick<Unsent, 'typed' | 'fileName'> = {}): void {
    const message = { id: `unsent ${++said}`, time: dateFormat(Date.now(), 'YYYY-MM-DD HH:mm:ss'), content, ...source }
    unsent.value = [...unsent.value, message]
    if (message.fileName) void upload(message)
    else sendNext()
  }

  let pages = 0
  let ending: ReturnType<typeof setTimeout> | undefined

  /** The connection outlives the pages until the shop knows what the member has said and read. */
  function endOnceDone() {
    clearTimeout(ending)
    const hasMore = unsent.value.length || (!room && known.value.some(isUnread))
    if (pages || (hasMore && !isLoggedOut())) return
    // A server ignores what reaches it together with the end of the connection.
    ending = setTimeout(() => {
      destroy()
      onEnd()
    }, GRACE)
  }

  function enter(source: string) {
    clearTimeout(ending)
    pages++
    sourceUrl = source
  }

  function leave() {
    pages--
    endOnceDone()
  }

  return { history, messages, text, say, enter, leave }
}
