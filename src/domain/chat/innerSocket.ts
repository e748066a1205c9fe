import { tryOnScopeDispose } from '@vueuse/core'
import { io, type Socket } from 'socket.io-client'
import { mallConfig } from '@/settings'
import { useMallStore } from '@/store'
import { getMsgNum } from './unread'

/** The count comes first, since its request has a token renewed that has aged out. */
async function identify(answer: (auth: object) => void) {
  await getMsgNum()
  answer({ token: useMallStore().userInfo.member_access_token })
}

/** Gives a new connection to the chat server; it opens once the caller has set its listeners, and ends with the page. */
export function InnerSocketInstance(): Socket {
  const socket = io(mallConfig.chatUrl, {
    auth: identify,
    forceNew: true,
    transports: ['websocket', 'polling'],
    tryAllTransports: true,
    timeout: 5000,
  })
  tryOnScopeDispose(() => socket.disconnect())
  return socket
}
