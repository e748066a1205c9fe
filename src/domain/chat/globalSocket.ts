import { useDebounceFn } from '@vueuse/core'
import mitt from 'mitt'
import type { Socket } from 'socket.io-client'
import { onScopeDispose, watch } from 'vue'
import { useMallStore } from '@/store'
import type { ChatContact, Numeric } from '@/types'
import { getMsgNum } from './unread'

type Changes = {
  /** Emitted whenever a connection opens. Changes from the time without a connection are not reported. */
  connect: void
  contact_change: ChatContact
  unread_num_change: { storeId?: string | number; unreadNum?: Numeric }
}

/** Holds the one connection on which the chat server reports changes in the member's chats. */
function GlobalSocketInstance() {
  const countSoon = useDebounceFn(getMsgNum, 300)
  let connection: ReturnType<typeof open> | undefined
  const changes = mitt<Changes>()
  changes.on('contact_change', countSoon)

  async function open() {
    const { InnerSocketInstance } = await import('./innerSocket')
    const opened = InnerSocketInstance()
    const { socket } = opened
    socket.on('connect', () => {
      const { userCenterData, userInfo } = useMallStore()
      const userId = userCenterData.memberId ?? userInfo.memberId ?? ''
      socket.emit('connect_success', { storeId: '', userId, role: 1 })
      changes.emit('connect')
    })
    for (const change of ['contact_change', 'unread_num_change'] as const)
      socket.on(change, data => changes.emit(change, data))
    return opened
  }

  /** Gives the socket for the member's mall session, and opens it if need be. Without a session, gives undefined. */
  async function getSocket(): Promise<Socket | undefined> {
    if (useMallStore().userInfo.member_access_token) connection ??= open()
    return connection?.then(
      ({ socket }) => socket,
      () => (connection = undefined),
    )
  }

  function closeSocket(): void {
    connection?.then(
      ({ destroy }) => destroy(),
      () => {},
    )
    connection = undefined
  }

  /** Connects whenever a member's mall session opens, and disconnects when it ends. */
  function followSession(): void {
    const mall = useMallStore()
    watch(
      [() => !!mall.userInfo.member_access_token, () => mall.userInfo.memberId],
      () => {
        closeSocket()
        void getSocket()
      },
      { immediate: true },
    )
  }

  /** Calls `take` for each change of the kind `name` until the page closes, whichever connection reports it. */
  function onChange<Name extends keyof Changes>(name: Name, take: (change: Changes[Name]) => unknown): void {
    changes.on(name, take)
    onScopeDispose(() => changes.off(name, take))
  }

  return { followSession, getSocket, onChange }
}

export const globalSocketIO = GlobalSocketInstance()
