import { randomInt } from 'node:crypto'
import { action } from './control'
import { Refusal, state } from './kit'
import { addMember, type Member, whenJoined } from './members'
import { timeText } from './times'

/** Who invites friends, and in which programme. Only `referral` has several activities. */
interface Invitation {
  inviter: Member
  programme: 'referral' | 'gifts' | 'app'
  activity?: number
}

/** What an invited friend has done: followed the official account, registered, or spent money. */
export const [FOLLOWS, REGISTERED, CONSUMED] = [1, 2, 3]

export interface Invited extends Invitation {
  friend: Pick<Member, 'nickname' | 'phone' | 'headImg'>
  time: string
  stage: number
}

/** The one book of who has invited whom, the newest first. */
export const invited = state<Invited[]>(() => [])

/** Gives what a programme promises when a friend has accepted an invitation. */
export const whenInvited: { [Programme in Invitation['programme']]?: (entry: Invited) => void } = {}

export const noteFriend = (invitation: Invitation, friend: Invited['friend'], more: Partial<Invited> = {}): Invited => {
  const time = timeText()
  const entry = { ...invitation, friend, time, stage: REGISTERED, ...more }
  invited.unshift(entry)
  return entry
}

/**
 * Notes that a member has accepted an invitation. Members' own invitations and a second one to the same activity do
 * nothing.
 */
export function accept(invitation: Invitation, friend: Member) {
  const { inviter, programme, activity } = invitation
  const isKnown = invited.some(
    entry => entry.friend === friend && entry.programme === programme && entry.activity === activity,
  )
  if (friend === inviter || isKnown) return
  const entry = noteFriend(invitation, friend)
  whenInvited[programme]?.(entry)
}

const sent = state<{ newest?: Invitation; followed?: Invitation }>(() => ({}))

/** Notes that a member has opened a page that invites friends. A button on /sandbox accepts the newest invitation. */
export const invite = (invitation: Invitation) => void (sent.newest = invitation)

/** Notes that somebody has opened an invitation's link. The next member who registers then accepts this invitation. */
export const follow = (invitation?: Invitation) => void (sent.followed = invitation)

whenJoined.push(friend => {
  if (sent.followed) accept(sent.followed, friend)
  follow()
})

action('Invitations', 'acceptInvitation', 'A new friend accepts the newest invitation', () => {
  if (!sent.newest) throw new Refusal('Nobody has opened a page that invites friends.')
  follow(sent.newest)
  return addMember(`139${randomInt(1e7, 1e8)}`).phone
})

/** The code with which a member invites friends. The mine tab shows it. */
export const codeOf = ({ id }: Member) => `YQ${80000 + id}`

/** People who have no account in the sandbox, for older records such as invited friends. */
export const others = [
  ['阿依古丽', '13909910021'],
  ['戈壁老周（新疆至江浙沪冷链货运，常年有回程车）', '13899128834'],
  ['小马过河', '15909047712'],
  ['伊犁河畔的风（货运专线）', '13779036650'],
  ['赵师傅', '18699125108'],
  ['丝路阿里木', '13565880942'],
  ['南疆跑车人', '13150301177'],
  ['哈密瓜姐姐', '18999530264'],
  ['天池水', '13609912283'],
  ['红柳滩', '17709910456'],
  ['奎屯小李', '13369920815'],
  ['巴扎老板娘', '15299617730'],
].map(([nickname, phone], index) => ({ nickname, phone: phone!, headImg: `/pictures/people/friend-${index}.svg` }))

export const hidden = (phone: string) => phone.replace(/^(\d{3})\d{4}/, '$1****')
