import type { Numeric, PageResult } from './wire'

/** A campaign that gives gift packs to members who invite friends, and to the friends. */
export interface InvitationCampaign {
  id?: Numeric
  startTime?: string
  endTime?: string
  illustrate?: string
  typeList?: InvitationStep[]
}

/**
 * What earns a gift. 1: the member shares the link. The others are what an invited friend does: 2 follows the official
 * account, 3 registers, 4 spends `consume` yuan.
 */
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
  /** The number of friends that the member has invited. */
  cover?: Numeric
  /** The number of gifts that the member has received. */
  value?: Numeric
}

export interface InvitationRecord {
  img?: string
  name?: string
  phone?: string | number
  /** What the friend has done: 1 followed the official account, 2 registered, any other value spent money. */
  status?: Numeric
}

/** A gift that the member has received for an invitation. `data`: its name. `remark`: what it was given for. */
export interface InvitationGift {
  data?: string
  number?: Numeric
  remark?: string
}

/** The gift packs for a friend who was invited, with their worth in yuan. */
export interface WelcomeGift {
  /** For following the official account. */
  value_s?: Numeric
  /** For registering. */
  value_r?: Numeric
  /** For spending money. */
  value_c?: Numeric
  /** For new users. */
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
