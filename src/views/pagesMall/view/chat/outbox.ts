import type { Ref } from 'vue'
import type { ChatContent } from '@/domain/chat/content'
import { dateFormat } from '@/utils/dates'
import { isLost } from '@/utils/failures'
import { delay } from '@/utils/time'
import { hasArrived, type Message, type Unsent } from './messages'
import { uploadPicture, type Picture } from './pictures'

const PAUSE = 3000
const LONGEST_PAUSE = 60_000

/** Unsent messages of an earlier start have numbers too. */
let said = Date.now()

/** The way to the shop's server. */
interface Line {
  isOpen: () => boolean
  /** Whoever logs out takes back what hasn't left yet. */
  isLoggedOut: () => boolean
  send: (content: ChatContent) => void
  expectAnswer: (isMissing: () => boolean, missed: () => void) => void
  /** What the server is known to have. */
  known: () => Message[]
  settled: (message: Unsent, refusal?: unknown) => void
}

/** What the member has said, until the shop's server has it or refuses it. */
export function openOutbox(unsent: Ref<Unsent[]>, line: Line) {
  /** They leave one after the other, so that they arrive in their order and a refusal is known to be meant for one. */
  let underWay = unsent.value.find(({ after }) => after !== undefined)?.id
  /** How many connections have stood without an answer to it. */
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

  /** A message has arrived, or it won't. */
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

  /** Of the member's own messages the one that comes next is the one that is under way. */
  function confirm({ content }: Message) {
    const sent = find(underWay)
    if (sent && sent.content.kind === content?.kind) settle(sent.id)
  }

  /** What was under way as a connection broke goes out again with the next one unless it has arrived. */
  function sendAgain(doubtful?: string) {
    const sent = find(underWay)
    if (!sent) return
    if (hasArrived(sent, line.known())) settle(sent.id)
    else if (sent.id === doubtful) {
      if (silences > 1) settle(sent.id, { msg: '发送失败，请稍后再试' })
      else send(sent)
    }
  }

  /** An upload that gets lost begins anew for a while. */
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

  /** Says something, which shows at once. The shop gets a picture, which comes with its `fileName`, once it is uploaded. */
  function say(content: ChatContent, source: Pick<Unsent, 'typed' | 'fileName'> = {}): void {
    const message = { id: `unsent ${++said}`, time: dateFormat(Date.now(), 'YYYY-MM-DD HH:mm:ss'), content, ...source }
    unsent.value = [...unsent.value, message]
    if (message.fileName) void upload(message)
    else sendNext()
  }

  return { say, sendNext, sendAgain, confirm, refuse: settle, underWay: () => underWay }
}
