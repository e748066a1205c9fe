/*
 * Tests the outbox against a fake connection, a fake list of known messages and a fake upload.
 * `open` builds an outbox whose callbacks write to `log`, and returns functions that play the
 * member, the server and the network. The tests call these in a certain order and compare the
 * whole log, so an extra, missing or misplaced entry fails.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import type { ChatContent } from '@/domain/chat/content'
import { dateFormat } from '@/utils/dates'
import type { Message, Unsent } from './messages'
import { openOutbox } from './outbox'
import { uploadPicture } from './pictures'

// Vitest moves this call above the imports, so modules that import `./pictures` get the fake.
vi.mock('./pictures', () => ({ uploadPicture: vi.fn() }))

const words = (content: string): ChatContent => ({ kind: 'text', msg: { content } })
const textOf = ({ msg }: ChatContent) => ('content' in msg ? msg.content : 'a picture')

/** An outbox whose connection the test controls. `log` says which messages were sent, have arrived or were refused. */
function open(left: Unsent[] = []) {
  const log: string[] = []
  const known: Message[] = []
  let isOpen = true
  // Holds the check from the latest `expectAnswer`, so that a test can let the time run out at
  // once instead of waiting for a timer.
  let silence = () => {}
  const unsent = ref(left)
  const outbox = openOutbox(unsent, {
    isOpen: () => isOpen,
    isLoggedOut: () => false,
    send: content => log.push(`${textOf(content)} leaves`),
    expectAnswer: (isMissing, missed) => (silence = () => isMissing() && missed()),
    known: () => known,
    settled: ({ content }, refusal) => log.push(`${textOf(content)} ${refusal ? 'is refused' : 'is there'}`),
  })
  // Only adds the message to the known ones, without telling the outbox, whereas `confirm` does
  // both. The ids count up from "0".
  const arrive = (text: string) => {
    const message = {
      id: `${known.length}`,
      own: true,
      time: dateFormat(Date.now(), 'YYYY-MM-DD HH:mm:ss'),
      content: words(text),
    }
    known.push(message)
    return message
  }
  return {
    log,
    say: (text: string) => outbox.say(words(text)),
    sayPicture: () => outbox.say({ kind: 'picture', msg: { pic: 'data:' } }, { fileName: 'a.png' }),
    confirm: (text: string) => outbox.confirm(arrive(text)),
    refuse: () => outbox.refuse(outbox.underWay()!, { msg: 'no' }),
    arrive,
    silence: () => silence(),
    close: () => (isOpen = false),
    /** Connects again. The test needn't load missed messages first, so `sendAgain` follows at once. */
    reopen() {
      isOpen = true
      // Taken before `sendNext`, which may put a waiting message under way. Otherwise `sendAgain`
      // would get that one and send it twice on the same connection.
      const doubtful = outbox.underWay()
      outbox.sendNext()
      outbox.sendAgain(doubtful)
    },
  }
}
type Chat = ReturnType<typeof open>

// The result has no `content`, so `textOf` logs it as "a picture".
beforeEach(() => void vi.mocked(uploadPicture).mockResolvedValue({ kind: 'picture', msg: {} }))

const cases: [name: string, happens: (chat: Chat) => void, log: string[]][] = [
  [
    'a message to a shop waits until the message before it has arrived',
    chat => {
      chat.say('A')
      chat.say('B')
      // "B leaves" stands before "A is there" in the log, because the next message goes out before
      // `settled` is called.
      chat.confirm('A')
    },
    ['A leaves', 'B leaves', 'A is there'],
  ],
  [
    'a refusal counts for the message that was sent, and not for the next',
    chat => {
      chat.say('A')
      chat.say('B')
      chat.refuse()
    },
    ['A leaves', 'B leaves', 'A is refused'],
  ],
  [
    'messages to a shop wait until there is a connection',
    chat => {
      chat.close()
      chat.say('A')
      chat.say('B')
      chat.reopen()
    },
    ['A leaves'],
  ],
  [
    'a message that got lost with the connection is sent again',
    chat => {
      chat.say('A')
      chat.close()
      chat.reopen()
    },
    ['A leaves', 'A leaves'],
  ],
  [
    'a message that had arrived before the connection broke isn’t sent again',
    chat => {
      chat.say('A')
      chat.arrive('A')
      chat.close()
      chat.reopen()
    },
    ['A leaves', 'A is there'],
  ],
  [
    'a lost message is sent again even if the member had written the same before',
    chat => {
      // This older message gets the id "0" and is the last one known when the member says "A"
      // again. Nothing follows it, so the new message counts as lost.
      chat.arrive('A')
      chat.say('A')
      chat.reopen()
    },
    ['A leaves', 'A leaves'],
  ],
  [
    'a message counts as refused after two connections without an answer',
    chat => {
      chat.say('A')
      // The first round leads to the second "A leaves", the next one to the refusal.
      for (let connection = 0; connection < 2; connection++) {
        chat.silence()
        chat.reopen()
      }
    },
    ['A leaves', 'A leaves', 'A is refused'],
  ],
  [
    'a text doesn’t wait for a picture that is still being uploaded',
    chat => {
      // The upload's promise can't settle during these synchronous steps, so the picture is still
      // missing from the log when it is compared.
      chat.sayPicture()
      chat.say('A')
      chat.confirm('A')
    },
    ['A leaves', 'A is there'],
  ],
]

test.each(cases)('%s', (_, happens, log) => {
  const chat = open()
  happens(chat)
  expect(chat.log).toEqual(log)
})

test('a message that was sent before a restart isn’t sent again if it has arrived', () => {
  // "0" is the id that `arrive` gives to "before". Only messages after that one are searched,
  // which leaves "A", so the old `time` plays no part.
  const chat = open([{ id: 'unsent 1', time: '2026-01-10 12:00:00', content: words('A'), after: '0' }])
  chat.arrive('before')
  chat.arrive('A')
  chat.reopen()
  expect(chat.log).toEqual(['A is there'])
})

test('a picture is sent to the shop as soon as it is uploaded', async () => {
  const chat = open()
  chat.sayPicture()
  // Nothing leaves at first even though the connection is open, since the upload's answer comes
  // asynchronously.
  expect(chat.log).toEqual([])
  await vi.waitFor(() => expect(chat.log).toEqual(['a picture leaves']))
})
