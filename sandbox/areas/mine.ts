/*
 * Answers the small requests of the member's own page: signing in for the day, the invitation
 * code, the status and the cars. The daily sign-in and its streak are kept by `signIn.ts`; here
 * they are only turned into answers. An action puts further blocks into the shared `systemConfig`,
 * so that the page can be seen with all of them.
 */
import { getUserPro, getUserStatus } from '@/api/appApi'
import { getMemberCarList } from '@/api/chargeApi'
import { signInApi } from '@/api/lzApi'
import type { CenterUserBlock, Sent } from '@/types'
import { action } from '../control'
import { codeOf } from '../invitations'
import { answer, on, picture } from '../kit'
import { member } from '../members'
import { systemConfig } from './configuration'
import { signIn, streak } from './signIn'

// When `signIn` returns null or undefined, the answer has status '1111' and an empty message
// instead of a result.
on(signInApi, call => signIn(member(call)) ?? answer({ status: '1111', msg: '' }))

on(getUserPro, call => {
  const who = member(call)
  // The number of the invitation is derived from the member, and `signNumber` is the present
  // streak.
  return { isInvitation: true, isSign: true, invitationNumber: codeOf(who), signNumber: streak(who) }
})

on(getUserStatus, () => null)

on(getMemberCarList, () => [{ id: 1, licensePlateNumber: '新AD12345' }])

/**
 * The banners cover three cases: one with a page, one that leads to another mini program, and one
 * with no target. Two blocks have no `default` at all.
 */
const moreBlocks: Sent<CenterUserBlock>[] = [
  {
    type: 'notice',
    default: { left: { text: '绑定车牌，高速加油自动抵扣' }, right: { text: '去绑定' }, url: '/pagesLz/mine/carlist' },
  },
  {
    type: 'banner',
    default: {
      list: [
        { bannerimg: picture('banner', 'coffee'), url: '/pagesLz/coupon/list' },
        { bannerimg: picture('banner', 'charging'), miniProgramConfig: { appId: 'wx-tongheng' } },
        { bannerimg: picture('banner', 'welfare') },
      ],
    },
  },
  {
    type: 'invite',
    default: { invitation: { url: '/pagesMember/invite/index' }, sign: { url: '/pagesLz/integral/index' } },
  },
  { type: 'storedValue' },
  { type: 'car', mode: 'charge', charge: { title: '充电车辆', right: { text: '全部车辆' } } },
]

action('Configuration', 'showAllBlocks', 'Show every kind of block under "我的"', () => {
  const { centerUser } = systemConfig.config.pages
  // The configured car block is removed because `moreBlocks` brings its own in charging mode;
  // otherwise there would be two.
  const kept = centerUser.customs.filter(({ type }) => type !== 'car')
  // Builds new objects instead of pushing into the list, so the configured blocks themselves stay
  // unchanged.
  systemConfig.config.pages = { centerUser: { ...centerUser, customs: [...kept, ...moreBlocks] } }
})
