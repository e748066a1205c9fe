import { computed, ref, shallowRef } from 'vue'
import { mallRecord, type Rows } from '@/api/answers'
import { getChatLog } from '@/api/mallApi'
import { usePagedList } from '@/components/pagedList'
import { typeOf } from '@/domain/chat/content'
import { InnerSocketInstance } from '@/domain/chat/innerSocket'
import { keptOf } from '@/domain/chat/kept'
import { asMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { sessionEpoch, useMallStore } from '@/store'
import type { ShopMessage } from '@/types'
import { delay } from '@/utils/time'
import { listOf } from '@/utils/values'
import { isUnread, readMessage, unique, type Message, type Unsent } from './messages'
import { openOutbox } from './outbox'

const FIRST_PAGE = 20
const OLDER_PAGE = 10
const PAUSE = 3000
const LONGEST_PAUSE = 60_000
const GRACE = 500
const PATIENCE = 15_000

/** The ids by which the chat server knows the member and the shop. */
interface Room {
  memberId?: string | number
  vendorId?: string | number
}

/** Opens the chat with a shop: its history, new messages, and the member's messages that aren't sent yet. */
export function openConversation(storeId: string, onEnd: () => void) {
  const epoch = sessionEpoch()
  /** True once the member has logged out or got a new login token. Messages that still wait are then not sent. */
  const isLoggedOut = () => epoch !== sessionEpoch()
  let sourceUrl = ''
  const { socket, destroy } = InnerSocketInstance()
  const emit = (event: string, data?: object) =>
    socket.emit(event, { ...data, storeId, userId: useMallStore().userInfo.memberId, sourceUrl, role: 1 })

  /** Undefined until the chat server has sent the ids of the member and the shop on the present connection. */
  let room: Room | undefined

  /** The messages from both sides that have come since the chat opened. */
  const news = shallowRef<Message[]>([])
  /** The ids of messages that the server has reported as read since they were loaded. */
  const read = ref(new Set<string>())
  /** What the member is typing. */
  const text = keptOf<string>('chatTexts', storeId, '')
  const unsent = keptOf<Unsent[]>('chatUnsent', storeId, [])

  /** Loads the newest messages, or those before `msgId`. The newest one comes first. */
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
    unique([...[...history.tableList].reverse(), ...news.value]).map(message => ({
      ...message,
      isRead: message.isRead || read.value.has(message.id),
    })),
  )
  const messages = computed((): Message[] => [
    ...known.value,
    ...unsent.value.map(({ id, time, content }) => ({ id, time, content, own: true })),
  ])

  /**
   * Closes the connection if the server doesn't answer within 15 seconds, since the connection may be dead without an
   * error. A new connection then opens by itself, and shows which messages have arrived.
   */
  function expectAnswer(isMissing: () => boolean, missed = () => {}) {
    const { id } = socket
    setTimeout(() => {
      if (socket.id !== id || !isMissing()) return
      missed()
      socket.disconnect()
    }, PATIENCE)
  }

  const outbox = openOutbox(unsent, {
    isOpen: () => !!room,
    isLoggedOut,
    send: content => emit('send_msg', { ...room, msgType: typeOf(content), msg: content.msg }),
    expectAnswer,
    known: () => known.value,
    /** If a message couldn't be sent, what the member has typed comes back into the input. */
    settled({ typed = '' }, refusal) {
      if (refusal) {
        tellFailure(refusal)
        text.value = typed + text.value
      }
      endOnceDone()
    },
  })

  function take(message: Message) {
    const isNew = known.value.every(({ id }) => id !== message.id)
    news.value = unique([...news.value, message])
    if (isNew && message.own) outbox.confirm(message)
  }

  /** Loads the messages newer than the known ones (if none are known, the newest page), and notes which were read. */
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

  async function join(joined: Room) {
    room = joined
    const doubtful = outbox.underWay()
    const before = news.value
    tellRead(known.value)
    outbox.sendNext()
    endOnceDone()
    await opened
    for (let pause = PAUSE; room === joined; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      try {
        const missed = await findMissed()
        if (room !== joined) return
        tellRead(missed)
        news.value = unique([...before, ...missed, ...news.value])
        break
      } catch {
        await delay(pause)
      }
    }
    if (room !== joined) return
    // Only now, since `findMissed` has shown whether the message has arrived. Otherwise, it could be sent twice.
    outbox.sendAgain(doubtful)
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
  socket.on('error_msg', (msg: string) => {
    const refused = outbox.underWay()
    if (refused) outbox.refuse(refused, { msg })
    else toast(msg)
  })

  let pages = 0
  let ending: ReturnType<typeof setTimeout> | undefined

  /**
   * Closes the connection once no page shows the chat, all the member's messages are sent, and the server knows what
   * they have read. After a logout, only waits until no page shows the chat.
   */
  function endOnceDone() {
    clearTimeout(ending)
    const hasMore = unsent.value.length || (!room && known.value.some(isUnread))
    if (pages || (hasMore && !isLoggedOut())) return
    // Waits for half a second: the server ignores messages that reach it together with the end of the connection.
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

  return { history, messages, text, say: outbox.say, enter, leave }
}
