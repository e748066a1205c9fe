import type { Ref } from 'vue'
import type { ChatContent } from '@/domain/chat/content'
import { dateFormat } from '@/utils/dates'
import { isLost } from '@/utils/failures'
import { delay } from '@/utils/time'
import { hasArrived, type Message, type Unsent } from './messages'
import { uploadPicture, type Picture } from './pictures'

const PAUSE = 3000
const LONGEST_PAUSE = 60_000

/** The last number used in a message's id. Starts at the current time, so that no id from before a restart repeats. */
let said = Date.now()

/** The connection to the chat server, as the outbox needs it. */
interface Line {
  isOpen: () => boolean
  /** True once the member has logged out. The outbox then sends none of the messages that still wait. */
  isLoggedOut: () => boolean
  send: (content: ChatContent) => void
  expectAnswer: (isMissing: () => boolean, missed: () => void) => void
  /** The messages that the server is known to have. */
  known: () => Message[]
  settled: (message: Unsent, refusal?: unknown) => void
}

/** Sends the member's messages, and keeps each one until the chat server has confirmed or refused it. */
export function openOutbox(unsent: Ref<Unsent[]>, line: Line) {
  /**
   * The id of the message that was sent and has no answer yet. Later messages wait for it, which keeps their order.
   * Besides, a refusal doesn't say which message it means.
   */
  let underWay = unsent.value.find(({ after }) => after !== undefined)?.id
  /** The number of connections that were closed because the message `underWay` got no answer in time. */
  let silences = 0

  const find = (wanted?: string) => unsent.value.find(({ id }) => id === wanted)
  const change = (id: string, changes: Partial<Unsent>) =>
    (unsent.value = unsent.value.map(message => (message.id === id ? { ...message, ...changes } : message)))

  function send({ id, content, after = line.known().at(-1)?.id ?? '' }: Unsent) {
    underWay = id
    change(id, { after })
    line.send(content)
    line.expectAnswer(
      () => underWay === id,
      () => silences++,
    )
  }

  function sendNext() {
    const next = unsent.value.find(({ fileName }) => !fileName)
    if (line.isOpen() && !underWay && next && !line.isLoggedOut()) send(next)
  }

  /** Removes a message that has arrived or, with a `refusal`, never will. Then sends the next one. */
  function settle(id: string, refusal?: unknown) {
    const message = find(id)!
    unsent.value = unsent.value.filter(other => other !== message)
    if (id === underWay) {
      underWay = undefined
      silences = 0
    }
    sendNext()
    line.settled(message, refusal)
  }

  /** Call this when the server reports a message from the member. It must be `underWay`: only one is sent at a time. */
  function confirm({ content }: Message) {
    const sent = find(underWay)
    if (sent && sent.content.kind === content?.kind) settle(sent.id)
  }

  /**
   * Call this on a new connection, once it is known which messages have arrived. Sends the one that was under way on
   * the former connection (`doubtful`) again, unless it has arrived. Gives up after two connections without an answer.
   */
  function sendAgain(doubtful?: string) {
    const sent = find(underWay)
    if (!sent) return
    if (hasArrived(sent, line.known())) settle(sent.id)
    else if (sent.id === doubtful) {
      if (silences > 1) settle(sent.id, { msg: '发送失败，请稍后再试' })
      else send(sent)
    }
  }

  /** Uploads a picture and then sends it. If the network fails, tries again a few times. */
  async function upload({ id, content, fileName = '' }: Unsent) {
    for (let pause = PAUSE; ; pause *= 2) {
      try {
        change(id, { content: await uploadPicture(content as Picture, fileName), fileName: undefined })
        return sendNext()
      } catch (failure) {
        if (line.isLoggedOut()) return
        if (!isLost(failure) || pause > LONGEST_PAUSE) return settle(id, failure)
        await delay(pause)
      }
    }
  }
  for (const message of unsent.value) if (message.fileName) void upload(message)

  /** Sends a message, which shows at once. A picture comes with its `fileName`, and is uploaded first. */
  function say(content: ChatContent, source: Pick<Unsent, 'typed' | 'fileName'> = {}): void {
    const message = { id: `unsent ${++said}`, time: dateFormat(Date.now(), 'YYYY-MM-DD HH:mm:ss'), content, ...source }
    unsent.value = [...unsent.value, message]
    if (message.fileName) void upload(message)
    else sendNext()
  }

  return { say, sendNext, sendAgain, confirm, refuse: settle, underWay: () => underWay }
}
