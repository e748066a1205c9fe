/*
 * Answers the chat requests between a member and the service staff from one shared `book`, in
 * which each consult is kept under its member's number. A member without a consult has to save one
 * first, because `find` refuses the other requests until then. Messages from both sides go through
 * `add`, so that their ids rise over all consults together. Fetching staff messages in the app
 * marks them as read, while the entry in `desks` does the same for the member's messages when the
 * desk reads a talk.
 */
import dayjs from 'dayjs'
import {
  getConsultConfigApi,
  getIsNewConsultApi,
  getNewConsultDetailsListApi,
  getUserConsultDetailsPageApi,
  saveUserConsultApi,
  saveUserConsultDetailsApi,
} from '@/api/lzApi'
import { type Call, on, page, Refusal, state } from '../kit'
import { member } from '../members'
import { dice } from '../network/dice'
import { areas } from '../network/serviceAreas'
import { timeText } from '../times'
import { desks } from './desk'

const [MEMBER, STAFF] = [1, 2]
const [TEXT, PICTURE] = [1, 2]

interface Message {
  id: number
  type: number
  pattern: number
  content: string
  createTime: string
  isRead: boolean
}

interface Consult {
  ident: string
  writer: string
  createTime: string
  messages: Message[]
}

const topics = [
  ['今天晚上能洗澡吗？', '可以的，淋浴间 24 小时开放，出示会员码即可使用。'],
  ['充电桩排队的人多吗？', '目前有 6 个空闲车位，请放心前往。'],
  ['餐厅几点关门？', '餐厅营业到 22:00，便利店通宵营业。'],
  ['有没有可以给孩子换尿布的地方？', '一楼大厅右侧设有母婴室，热水和尿布台都有。'],
  ['大货车能停过夜吗？', '可以，货车区在加油站后面，夜间有人巡逻。'],
] as const

/** Some weeks of questions and answers. */
function pastMessages(): Message[] {
  // Two neighbouring messages form a pair, oldest first: indexes 46 and 47 both give `asked` 23,
  // so the fourth topic (23 % 5 = 3) is asked two days ago and answered three minutes later.
  return Array.from({ length: 48 }, (_, index) => {
    const asked = Math.floor(index / 2)
    const { name } = dice(`consult ${asked}`).pick(areas).site
    const [question, reply] = topics[asked % topics.length]!
    const isReply = index % 2 === 1
    return {
      id: 7000 + index,
      type: isReply ? STAFF : MEMBER,
      pattern: TEXT,
      content: isReply ? reply : `${name}服务区${question}`,
      createTime: timeText(
        dayjs()
          .subtract(25 - asked, 'day')
          .add(isReply ? 3 : 0, 'minute'),
      ),
      isRead: true,
    }
  })
}

/**
 * `last` starts above the ids of the past messages, 7000 to 7047, so `add` cannot repeat one of
 * them.
 */
const book = state<{ last: number; of: Record<number, Consult> }>(() => {
  const messages = pastMessages()
  return {
    last: 7100,
    of: { 1: { ident: 'KF0001', writer: '林间小路', createTime: messages[0]!.createTime, messages } },
  }
})

function add({ messages }: Consult, type: number, pattern: number, content: string): Message {
  const added = { id: ++book.last, type, pattern, content, createTime: timeText(), isRead: false }
  messages.push(added)
  return added
}

function find(call: Call): Consult {
  // The consult is looked up by the member, and the ident sent must match it, so nobody reaches
  // another member's consult by its ident.
  const found = book.of[member(call).id]
  if (!found || found.ident !== call.data.consultIdent) throw new Refusal('会话不存在')
  return found
}

const read = (messages: Message[], type: number) => {
  for (const message of messages) if (message.type === type) message.isRead = true
}

on(saveUserConsultApi, call => {
  const { id, nickname = '' } = member(call)
  const ident = `KF${String(id).padStart(4, '0')}`
  // Saving again keeps the existing consult with its messages and first `createTime`.
  const { createTime } = (book.of[id] ??= { ident, writer: nickname, createTime: timeText(), messages: [] })
  return { ident, createTime }
})

on(getConsultConfigApi, () => ({ config: { startTime: '08:00', endTime: '22:00' } }))

on(getUserConsultDetailsPageApi, call => {
  // `reverse` works in place, so it gets a copy; the stored list must stay oldest first.
  const listed = page([...find(call).messages].reverse(), call.data)
  read(listed.records, STAFF)
  return listed
})

on(getIsNewConsultApi, call => find(call).messages.some(({ type, isRead }) => type === STAFF && !isRead))

on(getNewConsultDetailsListApi, call => {
  const { lastTime = '' } = call.data
  // The comparison includes `lastTime` itself, and without one every staff message qualifies.
  const listed = find(call).messages.filter(({ type, createTime }) => type === STAFF && createTime >= lastTime)
  read(listed, STAFF)
  return listed
})

on(saveUserConsultDetailsApi, call => {
  const { pattern, content } = call.data
  if (!content) throw new Refusal('请输入内容')
  const { id, createTime } = add(find(call), MEMBER, pattern, content)
  return { id, createTime }
})

// The function runs for each listing, so new consults and messages appear at the desk without
// being registered.
desks.push(() =>
  Object.values(book.of).map(consult => ({
    id: consult.ident,
    title: `${consult.writer} → 客服中心`,
    messages: consult.messages.map(({ type, pattern, content, createTime, isRead }) => ({
      own: type === STAFF,
      [pattern === PICTURE ? 'picture' : 'text']: content,
      time: createTime,
      isRead,
    })),
    read: () => read(consult.messages, MEMBER),
    answer: ({ text, picture = '' }) => void add(consult, STAFF, text ? TEXT : PICTURE, text ?? picture),
  })),
)
