import { createHash, randomBytes } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import type { MemberInfo, Sent } from '@/types'
import { type Call, picture, Refusal, state } from './kit'
import { timeText } from './times'

/**
 * A member, without balances and memberships: these are worked out from purses and orders when the app asks for them.
 */
export type Member = Omit<Sent<MemberInfo>, 'phone' | 'integral' | 'isPaidUser' | 'walletBalance'> & {
  id: number
  phone: string
  passwordHash: string
}

const md5 = (text: string) => createHash('md5').update(text).digest('hex')

const newMember = (id: number, phone: string, passwordHash: string, more: Partial<Member> = {}): Member => ({
  id,
  phone,
  passwordHash,
  userid: 5200 + id,
  nickname: `途友${phone.slice(-4)}`,
  name: '',
  headImg: picture('people', id),
  headimage: picture('people', id),
  sex: 0,
  createTime: '2024-03-18 09:26:41',
  memberCode: `TQ${String(id).padStart(6, '0')}`,
  currentGrade: '青铜会员',
  cardid: 30100 + id,
  ucardid: 80200 + id,
  tags: [],
  isInsideUser: false,
  isKeyAccountUser: false,
  isStoreUser: false,
  isOpenEvaluate: 1,
  ...more,
})

const demoPassword = md5(md5('demo1234'))

const known = state(() => ({
  members: [
    newMember(1, '13800000001', demoPassword, {
      nickname: '林间小路',
      name: '林晓路',
      sex: 1,
      birthday: '1991-06-12',
      currentGrade: '黄金会员',
      tags: ['自驾游爱好者'],
      isStoreUser: true,
    }),
    newMember(2, '13800000002', demoPassword, {
      nickname: '天山来客',
      name: '马天成',
      sex: 1,
      currentGrade: '白银会员',
      tags: ['货车司机'],
      isInsideUser: true,
    }),
  ],
  tokens: new Map<string, Member>(),
}))

export const memberOf = (phone: string) => known.members.find(member => member.phone === phone)
export const members = (): readonly Member[] => known.members
export const memberWithId = (id: unknown) => known.members.find(member => String(member.id) === String(id))

/** Run for each new member, for example to give them coupons. */
export const whenJoined: ((who: Member) => void)[] = []

export function addMember(phone: string, passwordHash = ''): Member {
  const added = newMember(known.members.length + 1, phone, passwordHash, {
    createTime: timeText(),
  })
  known.members.push(added)
  for (const bring of whenJoined) bring(added)
  return added
}

export function removeMember(member: Member) {
  known.tokens.forEach((owner, token) => owner === member && known.tokens.delete(token))
  member.phone = ''
}

export const newToken = () => randomBytes(16).toString('hex')

export function logIn(member: Member): string {
  const token = newToken()
  known.tokens.set(token, member)
  return token
}

export const logOut = (token?: string) => (token ? known.tokens.delete(token) : known.tokens.clear())

export const memberOfToken = (token: unknown) => known.tokens.get(String(token))

/** Keeps members logged in when the sandbox restarts: the next process reads the logins from the file. */
export function keepLogins(file: string) {
  const kept: [string, string][] = existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')) : []
  for (const [token, phone] of kept) known.tokens.set(token, memberOf(phone) ?? addMember(phone))
  process.on('exit', () =>
    writeFileSync(file, JSON.stringify([...known.tokens].map(([token, { phone }]) => [token, phone]))),
  )
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit())
}

/** Run at each request of a member, to give what has become due, such as the gifts of a new month. */
export const whenSeen: ((who: Member) => void)[] = []

/** The member who asks; a call without a valid login is refused. */
export function member({ headers }: Call): Member {
  const found = memberOfToken(headers.token)
  if (!found) throw new Refusal('登录已失效，请重新登录', 1001)
  for (const bring of whenSeen) bring(found)
  return found
}
