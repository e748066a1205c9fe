import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import { getChatLog } from '@/api/mallApi'
import { mallRecord, usePagedList, type Rows } from '@/components/pagedList'
import { typeOf, type ChatContent } from '@/domain/chat/content'
import { InnerSocketInstance } from '@/domain/chat/innerSocket'
import { asMallMember } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { useMallStore } from '@/store'
import type { ShopMessage } from '@/types'
import { dateFormat } from '@/utils/dates'
import { delay } from '@/utils/time'
import { listOf } from '@/utils/values'
import { isSame, isUnread, once, readMessage, type Message } from './messages'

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

interface Outgoing {
  content: ChatContent
  /** How many connections have stood without an answer to it. */
  silences: number
  arrived: () => void
  refused: (reason: { msg?: string }) => void
}

/** The member's talk with a shop: what was said, what comes in, and what is still on its way. */
export function useConversation(storeId: string, sourceUrl: string) {
  const { socket, destroy } = InnerSocketInstance()
  const emit = (event: string, data?: object) =>
    socket.emit(event, { ...data, storeId, userId: useMallStore().userInfo.memberId, sourceUrl, role: 1 })

  /** Known as long as the connection lasts. */
  let room: Room | undefined

  /** What has come since the page opened. */
  const news = shallowRef<Message[]>([])
  /** What the shop has read since. */
  const read = ref(new Set<string>())
  const sending = shallowRef<Message[]>([])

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
  const messages = computed(() => [...known.value, ...sending.value])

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
  const waiting: Outgoing[] = []
  let underWay: Outgoing | undefined

  function sendNext() {
    if (!room || underWay || !waiting.length) return
    const message = waiting.shift()!
    const { content } = message
    underWay = message
    emit('send_msg', { ...room, msgType: typeOf(content), msg: content.msg })
    expectAnswer(
      () => underWay === message,
      () => message.silences++,
    )
  }

  function settle(outcome: (message: Outgoing) => void) {
    const settled = underWay!
    underWay = undefined
    outcome(settled)
    sendNext()
  }

  /**
   * Takes in what is new, which follows `before`. `isTheOne` tells the message that is under way from others of the
   * member's own.
   */
  function take(
    found: Message[],
    isTheOne: (sent: ChatContent, message: Message) => boolean,
    before: Message[] = news.value,
  ) {
    const ids = new Set(known.value.map(({ id }) => id))
    const added = found.filter(({ id }) => !ids.has(id))
    news.value = once([...before, ...found, ...news.value])
    if (underWay && added.some(message => message.own && isTheOne(underWay!.content, message)))
      settle(({ arrived }) => arrived())
  }

  /** Everything since the last message that is known; where none is, the newest page. */
  async function findMissed(): Promise<Message[]> {
    const ids = new Set(known.value.map(({ id }) => id))
    const isFirst = !ids.size
    const missed: Message[] = []
    for (;;) {
      const page = await findPage(FIRST_PAGE, missed.at(-1)?.id)
      const added = page.filter(({ id }) => !ids.has(id))
      for (const message of added) ids.add(message.id)
      missed.push(...added)
      if (isFirst || !added.length || added.length < page.length) return missed.reverse()
    }
  }

  let isLeft = false

  /** The connection outlives the page until the shop knows what the member has said and read. */
  function leave() {
    isLeft = true
    const hasToldAll = !sending.value.length && (room || !known.value.some(isUnread))
    // A server ignores what reaches it together with the end of the connection.
    if (hasToldAll) setTimeout(destroy, GRACE)
  }
  onScopeDispose(leave)

  /** With every connection: what was under way as the last one broke goes out again unless it has arrived. */
  async function enter(entered: Room) {
    room = entered
    const doubtful = underWay
    tellRead(known.value)
    sendNext()
    if (isLeft) leave()
    await opened
    for (let pause = PAUSE; room === entered; pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      try {
        const before = news.value
        const missed = await findMissed()
        if (room !== entered) return
        tellRead(missed)
        take(missed, (sent, { content }) => isSame(sent, content), before)
        break
      } catch {
        await delay(pause)
      }
    }
    if (room !== entered) return
    if (doubtful && doubtful === underWay) {
      if (doubtful.silences > 1) return settle(({ refused }) => refused({ msg: '发送失败，请稍后再试' }))
      waiting.unshift(doubtful)
      underWay = undefined
      sendNext()
    }
    if (history.frame.failure) void history.reload()
  }

  socket.on('connect', () => {
    emit('connect_success')
    expectAnswer(() => !room)
  })
  socket.on('get_room_info', enter)
  socket.on('disconnect', () => (room = undefined))
  socket.on('get_send_msg', (message: ShopMessage) =>
    take([readMessage(message)], (sent, { content }) => sent.kind === content?.kind),
  )
  socket.on('get_read_msg', ({ msgIds = '' }: { msgIds?: string | number }) => {
    for (const id of String(msgIds).split(',')) read.value.add(id)
  })
  socket.on('error_msg', (msg: string) => (underWay ? settle(({ refused }) => refused({ msg })) : toast(msg)))

  let sent = 0

  /**
   * Says something, which shows at once; where `prepare` is given, the shop gets what that makes of it. Ends when the
   * shop's server has it, and rejects when it refuses it.
   */
  async function say(content: ChatContent, prepare = async () => content): Promise<void> {
    const shown = { id: `sending ${++sent}`, own: true, time: dateFormat(Date.now(), 'YYYY-MM-DD HH:mm:ss'), content }
    sending.value = [...sending.value, shown]
    try {
      const prepared = await prepare()
      await new Promise<void>((arrived, refused) => {
        waiting.push({ content: prepared, silences: 0, arrived, refused })
        sendNext()
      })
    } finally {
      sending.value = sending.value.filter(other => other !== shown)
      if (isLeft) leave()
    }
  }

  return { history, messages, say }
}
