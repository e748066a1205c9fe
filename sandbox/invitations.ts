import { randomInt } from 'node:crypto'
import { action } from './control'
import { Refusal, state } from './kit'
import { addMember, type Member, whenJoined } from './members'
import { timeText } from './times'

/** Who invites friends, and in which programme; one of them has several activities. */
interface Invitation {
  inviter: Member
  programme: 'referral' | 'gifts' | 'app'
  activity?: number
}

export const [FOLLOWS, REGISTERED, CONSUMED] = [1, 2, 3]

export interface Invited extends Invitation {
  friend: Pick<Member, 'nickname' | 'phone' | 'headImg'>
  time: string
  stage: number
}

/** The one book of who has invited whom, the newest first. */
export const invited = state<Invited[]>(() => [])

/** What a friend brings who has come. */
export const whenInvited: { [Programme in Invitation['programme']]?: (entry: Invited) => void } = {}

export const noteFriend = (invitation: Invitation, friend: Invited['friend'], more: Partial<Invited> = {}): Invited => {
  const time = timeText()
  const entry = { ...invitation, friend, time, stage: REGISTERED, ...more }
  invited.unshift(entry)
  return entry
}

/** Lets a member follow an invitation. Nobody invites themselves, and each friend counts once. */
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

/** A member has the means to invite friends. */
export const invite = (invitation: Invitation) => void (sent.newest = invitation)

/** Somebody has opened a link for new members: whoever registers next comes by it. */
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

/** What members tell their friends; the mine tab shows it too. */
export const codeOf = ({ id }: Member) => `YQ${80000 + id}`

/** People who aren't members of the sandbox, for what lies in the past. */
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
