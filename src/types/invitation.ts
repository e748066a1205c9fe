import type { Numeric, PageResult } from './wire'

/** A campaign with gift packs for those who invite friends, and for the friends. */
export interface InvitationCampaign {
  id?: Numeric
  startTime?: string
  endTime?: string
  illustrate?: string
  typeList?: InvitationStep[]
}

/** What earns a gift: 1 sharing, 2 following the official account, 3 registering, 4 spending `consume` yuan. */
export interface InvitationStep {
  type?: Numeric
  consume?: Numeric
}

/** What a shared link shows. */
export interface InvitationShare {
  title?: string
  bewrite?: string
  link?: string
  picture?: string
}

export interface InvitationCount {
  /** Friends invited. */
  cover?: Numeric
  /** Gifts received. */
  value?: Numeric
}

export interface InvitationRecord {
  img?: string
  name?: string
  phone?: string | number
  /** What the friend has done: 1 followed the official account, 2 registered, any other value spent money. */
  status?: Numeric
}

/** A gift that an invitation has brought: its name, how many, and what for. */
export interface InvitationGift {
  data?: string
  number?: Numeric
  remark?: string
}

/** A friend's gifts, in yuan: for following the official account, registering and spending, and as a new user. */
export interface WelcomeGift {
  value_s?: Numeric
  value_r?: Numeric
  value_c?: Numeric
  value_m?: Numeric
  rules?: InvitationStep[]
  typeList?: InvitationStep[]
}

/** A friend who has come to the app through a member's link. */
export interface AppInvitation {
  inviteAvatar?: string
  inviteNickname?: string
  invitePhone?: string | number
  createTime?: string
  /** 1 when the friend has registered. */
  status?: Numeric
}

export interface InviteDetails {
  count?: { invites?: Numeric; integral?: Numeric }
  page?: PageResult<AppInvitation>
}
