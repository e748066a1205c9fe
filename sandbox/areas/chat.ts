/*
 * Plays the chat between members and mall shops: live over Socket.IO, and over plain requests for
 * the history, the list of chats and the unread count. Both work on the same messages, kept by
 * member and shop. A message goes through `say`, which stores it and then tells the rooms
 * concerned, and `answer` lets the shop read and reply a little later. A socket gets in only with
 * a valid token, and then joins rooms by the events it sends.
 */
import { Server as ChatServer, type Socket } from 'socket.io'
import { getChatContacts, getChatLog, getNoticeKinds, getShopQuestions, getUnreadCount } from '@/api/mallApi'
import type { Sent, ShopMessage } from '@/types'
import { action, note } from '../control'
import { atStart, mallPage, on, services, state } from '../kit'
import { shopWithId } from '../mall/shops'
import * as talks from '../mall/talks'
import { GOODS, MEMBER, type Message, ORDER, PICTURE, QUESTION, SHOP, TEXT } from '../mall/talks'
import { type Member, memberWithId } from '../members'
import { timeText } from '../times'
import { mallMember, memberOfAccess } from './mall'
// The past messages mention these orders, so the orders have to be there first.
import './pastMallOrders'

const UNREAD = { 101: 2, 102: 1 }

const chat = state(() => ({
  of: { 1: talks.pastTalks(UNREAD) } as Record<number, talks.Talks>,
  lastId: 5000,
  refuses: false,
}))

const talksOf = (member: number) => (chat.of[member] ??= {})
/**
 * Creates the chat if there is none, so even counting the unread messages of a shop leaves an
 * empty one. Code that lists chats has to cope with that.
 */
const talk = (member: number, storeId: string): Message[] => (talksOf(member)[storeId] ??= [])

const isFresh = ({ from, isRead }: Message) => from === SHOP && !isRead
const unreadOf = (member: number, storeId: string) => talk(member, storeId).filter(isFresh).length

/**
 * Falls back to `talks.closed` for a shop that can't be found, so an old chat still has a name and
 * a logo.
 */
const shopOf = (storeId: string) => shopWithId(storeId) ?? talks.closed

/**
 * The content is sent as JSON text, whatever the kind of message. `msgState` is 1 for read and 2
 * for unread.
 */
const record = ({ id, from, kind, msg, time, isRead }: Message, storeId: string) =>
  ({
    msgId: String(id),
    msgType: String(kind),
    msgContent: JSON.stringify(msg),
    addTime: time,
    userType: from,
    msgState: isRead ? 1 : 2,
    vendorAvatar: shopOf(storeId).logo,
  }) satisfies Sent<ShopMessage>

/**
 * The chat needs at least one message, since its last one is shown in the list.
 */
function contact({ id, phone, headImg }: Member, storeId: string) {
  const last = record(talk(id, storeId).at(-1)!, storeId)
  const { msgId, msgType, msgContent, addTime, vendorAvatar } = last
  return {
    ...{ storeId, storeName: shopOf(storeId).name, vendorAvatar, receiveMsgNumber: unreadOf(id, storeId) },
    ...{ msgId, msgType, msgContent, addTime },
    ...{ memberId: id, memberName: phone, memberAvatar: headImg },
  }
}

/**
 * A service can be started for more than one HTTP server, so messages go to the chat servers of
 * them all.
 */
const servers = new Set<ChatServer>()

/**
 * The rooms to which messages go: all open apps of a member, those with the chat with one shop on the screen, and those
 * that show this shop in the list of chats.
 */
const appOf = (member: number) => `${member}`
/**
 * The three kinds of room differ in form, so they can't be mixed up: for member 1 and shop 101
 * they are `1`, `1/101` and `1 lists 101`.
 */
const chatWith = (member: number, storeId: string) => `${member}/${storeId}`
const listing = (member: number, storeId: string) => `${member} lists ${storeId}`

function tell(room: string, event: string, data: unknown) {
  for (const server of servers) server.to(room).emit(event, data)
}

/**
 * Socket.IO drops a room when its last socket leaves, so a room that exists means an open chat.
 */
const isOpen = (member: number, storeId: string) =>
  [...servers].some(server => server.sockets.adapter.rooms.has(chatWith(member, storeId)))

const tellUnread = (member: number, storeId: string) =>
  tell(listing(member, storeId), 'unread_num_change', { storeId, unreadNum: unreadOf(member, storeId) })

/**
 * Marks what one side has written as read by the other. Returns the ids of the messages that were
 * unread until now, joined by commas, for the event that reports them.
 */
function read(member: number, storeId: string, from: number) {
  const messages = talk(member, storeId).filter(message => message.from === from && !message.isRead)
  for (const message of messages) message.isRead = true
  return messages.map(({ id }) => id).join()
}

/** Adds a message to a chat. One from the shop is read at once if the member has this chat open. */
function say(member: number, storeId: string, from: number, kind: number, msg: object) {
  const isRead = from === SHOP && isOpen(member, storeId)
  const message = { id: ++chat.lastId, from, kind, msg, time: timeText(), isRead }
  // Has to come before the events: the entry in the list of chats shows the last message, and the
  // unread count includes this one.
  talk(member, storeId).push(message)
  tell(chatWith(member, storeId), 'get_send_msg', record(message, storeId))
  tell(appOf(member), 'contact_change', contact(memberWithId(member)!, storeId))
  tellUnread(member, storeId)
}

/** What the shops are about to do, such as answering. A reset cancels it. */
const plans = new Set<NodeJS.Timeout>()
/**
 * `unref` lets the process end while an answer is still to come. Timers that have run stay in the
 * set until the next start, where clearing them does nothing.
 */
const soon = (ms: number, work: () => void) => void plans.add(setTimeout(work, ms).unref())
atStart(() => {
  for (const plan of plans) clearTimeout(plan)
  plans.clear()
})

const answers: Record<number, string> = {
  [TEXT]: '好的，马上为您查询，请稍等~',
  [PICTURE]: '图片收到了，这边帮您核实一下',
  [GOODS]: '这款现在有货，今天下单明天发出',
  [ORDER]: '您的订单已经在处理，预计明天发出',
}

/**
 * The shop reads after 0.7 seconds and replies after 1.5, so the member sees the message turn to
 * read before the answer arrives.
 */
function answer(member: number, storeId: string, kind: number) {
  soon(700, () => {
    const msgIds = read(member, storeId, MEMBER)
    if (msgIds) tell(chatWith(member, storeId), 'get_read_msg', { msgIds })
  })
  // The app has sent a common question together with its answer, so the shop writes none.
  if (kind !== QUESTION) soon(1500, () => say(member, storeId, SHOP, TEXT, { content: answers[kind] }))
}

function serve(socket: Socket) {
  // Can't be missing here, because the check in `chatServer.use` has turned away sockets without a
  // member.
  const { id } = memberOfAccess(socket.handshake.auth.token)!
  const log = (event: string, data: object) =>
    note({ path: `/chat/${event}`, method: 'SOCKET', headers: socket.handshake.headers, origin: '', data })

  log('connect', { memberId: id })
  socket.onAny(log)
  // `onAny` sees only the events that the app sends, so the end of the connection is logged on its
  // own.
  socket.on('disconnect', () => log('disconnect', { memberId: id }))

  socket.on('connect_success', ({ storeId }) => {
    // With a shop, the socket belongs to an open chat; without one, to the app as a whole. The
    // first kind decides whether messages from the shop are read at once.
    void socket.join(storeId ? chatWith(id, storeId) : appOf(id))
    if (storeId) socket.emit('get_room_info', { memberId: id, vendorId: storeId })
  })
  socket.on('send_store_ids', ({ storeIds }) => {
    for (const storeId of storeIds.split(',')) {
      void socket.join(listing(id, storeId))
      socket.emit('unread_num_change', { storeId, unreadNum: unreadOf(id, storeId) })
    }
  })
  socket.on('send_msg', ({ storeId, vendorId, msgType, msg }) => {
    if (vendorId !== storeId) return socket.emit('error_msg', '店铺信息有误，请重新进入聊天')
    if (chat.refuses) {
      // Cleared before the reply, so that the member can send the message again.
      chat.refuses = false
      return socket.emit('error_msg', '消息包含敏感信息，请修改后重新发送')
    }
    // Stored and shown first; the shop's reading and reply are then planned for it.
    say(id, storeId, MEMBER, Number(msgType), msg)
    answer(id, storeId, Number(msgType))
  })
  for (const event of ['read_msg', 'member_read_all'])
    socket.on(event, ({ storeId }) => {
      read(id, storeId, SHOP)
      tellUnread(id, storeId)
    })
  socket.on('member_remove_contact', ({ storeId }, done) => {
    // Removes the messages as well, so the chat is gone from the history and the unread count too.
    // The app waits for `done`.
    delete talksOf(id)[storeId]
    done()
  })
}

services.push(server => {
  const chatServer = new ChatServer(server, { cors: { origin: '*' }, serveClient: false })
  chatServer.use(({ handshake }, next) =>
    next(memberOfAccess(handshake.auth.token) ? undefined : new Error('登录已过期')),
  )
  chatServer.on('connection', serve)
  servers.add(chatServer)
  // Stops only the chat. Closing the engine ends its connections, whereas `chatServer.close()`
  // would also close the HTTP server it was given.
  return () => {
    servers.delete(chatServer)
    chatServer.engine.close()
  }
})

/**
 * For paging backwards: `msgId` is the oldest message the app has, which itself is left out.
 * Without one, everything passes.
 */
const before = (msgId: unknown) => (message: Message) => !msgId || message.id < Number(msgId)

on(getChatLog, call => {
  const { storeId = '', pageSize, msgId } = call.data
  // Read without `talk`, so that looking at a chat doesn't create it.
  const messages = talksOf(mallMember(call).id)[storeId] ?? []
  // Messages are kept from old to new, so cutting from the end gives the newest ones before
  // `msgId`, still in that order.
  return messages
    .filter(before(msgId))
    .slice(-Number(pageSize || 20))
    .map(message => record(message, storeId))
})

on(getChatContacts, call => {
  const who = mallMember(call)
  const { pageSize, msgId } = call.data
  return Object.entries(talksOf(who.id))
    .flatMap(([storeId, messages]) => messages.slice(-1).map(last => ({ storeId, last })))
    .filter(({ last }) => before(msgId)(last))
    .toSorted((a, b) => b.last.id - a.last.id)
    .slice(0, Number(pageSize || 10))
    .map(({ storeId }) => contact(who, storeId))
})

on(getUnreadCount, call => {
  const all = Object.values(talksOf(mallMember(call).id)).flat()
  return all.filter(isFresh).length
})

/**
 * Always sent with `isShow` 0, so that the app has a question it must not show. For the silent
 * shop it is the only one.
 */
const HIDDEN = { content: '内部测试问题', reply: '测试' }

on(getShopQuestions, ({ data }) => {
  const offered = String(data.storeId) === String(talks.silent.id) ? [] : talks.questions
  return mallPage(
    [HIDDEN, ...offered].map(question => ({
      ...{ msgContent: question.content, msgReply: question.reply, isShow: question === HIDDEN ? 0 : 1 },
    })),
    data,
  )
})

on(getNoticeKinds, () => [
  { tplTypeCode: 'system_news', msgName: '系统消息', msgNum: 0 },
  { tplTypeCode: 'order_news', msgName: '订单消息', msgNum: 0 },
  { tplTypeCode: 'assets_news', msgName: '资产消息', msgNum: 0 },
  { tplTypeCode: 'appointment_news', msgName: '预约消息', msgNum: 0 },
  { tplTypeCode: 'after_sale_news', msgName: '售后消息', msgNum: 0 },
])

action(
  'Chat',
  'shopMessage',
  'A shop writes to the first member',
  ({ member = 1, storeId = '101', content = '您好，您的包裹已发出~' }) => say(member, storeId, SHOP, TEXT, { content }),
)

action('Chat', 'refuseMessage', 'Refuse the next message to a shop', () => void (chat.refuses = true))

action('Chat', 'cutChat', 'Cut the chat connections', () => {
  // Closes the transport below the socket, which looks like a lost network. After a `disconnect`
  // by the server, the client wouldn't connect again by itself.
  for (const server of servers) for (const socket of server.sockets.sockets.values()) socket.conn.close()
})
