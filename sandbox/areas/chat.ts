import dayjs from 'dayjs'
import { Server as ChatServer, type Socket } from 'socket.io'
import { getUnreadCount } from '@/api/mallApi'
import { action, note } from '../control'
import { on, services, state } from '../kit'
import { shopWithId } from '../mall/shops'
import { mallMember, memberOfAccess } from './mall'

function contact(storeId: string) {
  const shop = shopWithId(storeId)
  return shop && { storeName: shop.name, vendorAvatar: shop.logo }
}

const chat = state(() => ({
  /** How many messages of a shop a member hasn't read. */
  unread: { 1: { 101: 2, 102: 1 } } as Record<number, Record<string, number>>,
  lastId: 5000,
}))

const unreadOf = (member: number) => (chat.unread[member] ??= {})

const newMessage = (userType: 1 | 2, msgType: string, msg: object) => ({
  msgId: String(++chat.lastId),
  msgType,
  msgContent: JSON.stringify(msg),
  addTime: dayjs().format('YYYY-MM-DD HH:mm:ss'),
  userType,
  msgState: 2,
})

const servers = new Set<ChatServer>()

/** Tells the app of one member; `room` is the chat with one shop, or else the app itself. */
function tell(member: number, event: string, data: unknown, room = '') {
  for (const server of servers) server.to(`${member}/${room}`).emit(event, data)
}

const tellUnread = (member: number, storeId: string) =>
  tell(member, 'unread_num_change', { storeId, unreadNum: unreadOf(member)[storeId] ?? 0 })

function tellContact(member: number, storeId: string, message: object) {
  const receiveMsgNumber = unreadOf(member)[storeId] ?? 0
  tell(member, 'contact_change', { storeId, ...contact(storeId), ...message, receiveMsgNumber })
  tellUnread(member, storeId)
}

function talk(socket: Socket) {
  const { id } = memberOfAccess(socket.handshake.auth.token)!
  const log = (event: string, data: object) =>
    note({ path: `/chat/${event}`, method: 'SOCKET', headers: socket.handshake.headers, origin: '', data })

  log('connect', { memberId: id })
  socket.onAny(log)
  socket.on('disconnect', () => log('disconnect', { memberId: id }))

  socket.on('connect_success', ({ storeId }) => {
    socket.join(`${id}/${storeId}`)
    if (storeId) socket.emit('get_room_info', { memberId: id, vendorId: storeId })
  })
  socket.on('send_store_ids', ({ storeIds }) => {
    for (const storeId of storeIds.split(',')) tellUnread(id, storeId)
  })
  socket.on('send_msg', ({ storeId, msgType, msg }) => {
    const message = newMessage(1, msgType, msg)
    tell(id, 'get_send_msg', message, storeId)
    tellContact(id, storeId, message)
  })
  socket.on('read_msg', ({ storeId }) => {
    unreadOf(id)[storeId] = 0
    tellUnread(id, storeId)
  })
}

services.push(server => {
  const chatServer = new ChatServer(server, { cors: { origin: '*' }, serveClient: false })
  chatServer.use(({ handshake }, next) =>
    next(memberOfAccess(handshake.auth.token) ? undefined : new Error('登录已过期')),
  )
  chatServer.on('connection', talk)
  servers.add(chatServer)
  return () => {
    servers.delete(chatServer)
    chatServer.engine.close()
  }
})

on(getUnreadCount, call => Object.values(unreadOf(mallMember(call).id)).reduce((sum, count) => sum + count, 0))

action(
  'Chat',
  'shopMessage',
  'A shop writes to the first member',
  ({ member = 1, storeId = '101', content = '您好，您的包裹已发出~' }) => {
    const message = newMessage(2, '1', { content })
    unreadOf(member)[storeId] = (unreadOf(member)[storeId] ?? 0) + 1
    tell(member, 'get_send_msg', { ...message, ...contact(storeId) }, storeId)
    tellContact(member, storeId, message)
  },
)

action('Chat', 'cutChat', 'Cut the chat connections', () => {
  for (const server of servers) for (const socket of server.sockets.sockets.values()) socket.conn.close()
})
