/*
 * Tests the chat connection against a real socket.io server on a local port, which also answers
 * requests for the unread count. The one test goes from login to logout, through a lost connection
 * and a change of member. Its steps share the store and the list of heard events, so their order
 * matters.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Server, type Socket } from 'socket.io'
import { afterAll, expect, test, vi } from 'vitest'
import { mallConfig } from '@/settings'
import { useMallStore } from '@/store'
import type { MallTokens } from '@/types'
import { globalSocketIO } from './globalSocket'
// Loads the module before the test. It would otherwise be loaded with the first connection, which takes a while.
import './innerSocket'

let unread = 3
/**
 * Leaves out preflight requests, which are answered before the increment.
 */
let counts = 0

const server = createServer((call, reply) => {
  reply.setHeader('access-control-allow-origin', '*')
  reply.setHeader('access-control-allow-headers', String(call.headers['access-control-request-headers']))
  if (call.method === 'OPTIONS') return reply.end()
  counts++
  reply.end(JSON.stringify({ state: 200, data: unread }))
})
const chat = new Server(server, { cors: { origin: '*' } })
// Port 0 lets the system pick a free port, which is known only once the server listens.
await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
afterAll(() => chat.close())
const origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
Object.assign(mallConfig, { apiUrl: `${origin}/`, chatUrl: origin })

const heard: unknown[] = []
chat.on('connection', (socket: Socket) => {
  expect(socket.request.url).not.toContain('access')
  socket.onAny((event, data) => heard.push([socket.handshake.auth.token, event, data]))
})

const mall = useMallStore()
const logIn = (memberId: number) =>
  mall.memberLogin({
    access_token: `access-${memberId}`,
    refresh_token: `refresh-${memberId}`,
    memberId: memberId as unknown as MallTokens['memberId'],
  })
const announcement = (userId: number) => [`access-${userId}`, 'connect_success', { storeId: '', userId, role: 1 }]
const connections = () => chat.sockets.sockets.size

test('the chat connects when the member is logged in to the mall, and disconnects at the logout', async () => {
  globalSocketIO.followSession()
  expect(await globalSocketIO.getSocket()).toBeUndefined()

  logIn(1)
  await vi.waitFor(() => expect(heard).toEqual([announcement(1)]))
  // identify counts before it sends the token, so the number is there once the member is
  // announced.
  expect(mall.msgNumState).toBe(3)

  unread = 8
  counts = 0
  // The five changes fall within the debounce of 300 ms and so lead to one request.
  for (let change = 0; change < 5; change++) chat.emit('contact_change', { storeId: 1 })
  await vi.waitFor(() => expect(mall.msgNumState).toBe(8))
  expect(counts).toBe(1)

  for (const socket of chat.sockets.sockets.values()) socket.conn.close()
  await vi.waitFor(() => expect(heard).toEqual([announcement(1), announcement(1)]), 3000)

  // Both calls run before the watcher does, which then finds a token as before. Only the changed
  // memberId makes it reconnect.
  mall.logout()
  logIn(2)
  await vi.waitFor(() => expect(heard.at(-1)).toEqual(announcement(2)))
  await vi.waitFor(() => expect(connections()).toBe(1))

  mall.logout()
  await vi.waitFor(() => expect(connections()).toBe(0))
  expect(mall.msgNumState).toBe(0)
})
