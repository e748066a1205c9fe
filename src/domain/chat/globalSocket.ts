import { useDebounceFn } from '@vueuse/core'
import type { Socket } from 'socket.io-client'
import { watch } from 'vue'
import { useMallStore } from '@/store'
import { getMsgNum } from './unread'

/** Holds the one connection on which the chat server tells the app what changes in the member's chats. */
function GlobalSocketInstance() {
  const countSoon = useDebounceFn(getMsgNum, 300)
  let connection: Promise<Socket | undefined> | undefined

  async function open(): Promise<Socket> {
    const { InnerSocketInstance } = await import('./innerSocket')
    const socket = InnerSocketInstance()
    socket.on('connect', () => {
      const { userCenterData, userInfo } = useMallStore()
      const userId = userCenterData.memberId ?? userInfo.memberId ?? ''
      socket.emit('connect_success', { storeId: '', userId, role: 1 })
    })
    socket.on('contact_change', countSoon)
    return socket
  }

  /** Gives the connection of the present mall session; nothing without one. */
  async function getSocket(): Promise<Socket | undefined> {
    if (useMallStore().userInfo.member_access_token) connection ??= open().catch(() => (connection = undefined))
    return connection
  }

  async function closeSocket(): Promise<void> {
    const closing = connection
    connection = undefined
    ;(await closing)?.disconnect()
  }

  /** Connects whenever a member's mall session opens and lets go when it ends. */
  function followSession(): void {
    const mall = useMallStore()
    watch(
      [() => !!mall.userInfo.member_access_token, () => mall.userInfo.memberId],
      () => {
        void closeSocket()
        void getSocket()
      },
      { immediate: true },
    )
  }

  return { followSession, getSocket }
}

export const globalSocketIO = GlobalSocketInstance()
