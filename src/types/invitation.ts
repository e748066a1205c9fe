import type { Numeric, PageResult } from './wire'

/** A campaign with gift packs for those who invite friends, and for the friends. */
export interface InvitationCampaign {
  id?: Numeric
  startTime?: string
  endTime?: string
  illustrate?: string
  typeList?: InvitationStep[]
}

/** 1 sharing, 2 following, 3 registering, 4 consuming for `consume` yuan. */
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
  /** 1 follows, 2 has registered; any other has consumed. */
  status?: Numeric
}

/** A gift that an invitation has brought: its name, how many, and what for. */
export interface InvitationGift {
  data?: string
  number?: Numeric
  remark?: string
}

/** What a friend gets, in yuan: for following, registering and consuming, and as a new user. */
export interface WelcomeGift {
  value_s?: Numeric
  value_r?: Numeric
  value_c?: Numeric
  value_m?: Numeric
  rules?: InvitationStep[]
  typeList?: InvitationStep[]
}

/** Who has come to the app by a member's link. */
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
