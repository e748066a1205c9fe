import { io } from 'socket.io-client'
import { isMallMember } from '@/domain/session'
import { mallConfig } from '@/settings'
import { sessionEpoch, useMallStore } from '@/store'
import { delay } from '@/utils/time'
import { getMsgNum } from './unread'

const PAUSE = 1000

/** Connects the present member to the chat server. The caller can still add listeners before the connection opens. */
export function InnerSocketInstance() {
  const epoch = sessionEpoch()
  const socket = io(mallConfig.chatUrl, {
    auth: identify,
    forceNew: true,
    transports: ['websocket', 'polling'],
    tryAllTransports: true,
    timeout: 5000,
  })
  let isWanted = true

  function destroy() {
    isWanted = false
    socket.disconnect()
  }

  /** Gives the server the member's token. Counts unread messages first: that request renews an expired token. */
  async function identify(answer: (auth: object) => void) {
    await getMsgNum()
    await isMallMember()
    if (epoch === sessionEpoch()) answer({ token: useMallStore().userInfo.member_access_token })
    else destroy()
  }

  /**
   * Connects again when the server has turned the socket away, or a caller has closed it with `socket.disconnect()` and
   * not with `destroy`. After a lost connection, socket.io does so itself.
   */
  async function connectAgain() {
    if (socket.active) return
    await delay(PAUSE)
    if (isWanted) socket.connect()
  }
  socket.on('connect_error', connectAgain)
  socket.on('disconnect', connectAgain)

  return { socket, destroy }
}
