import dayjs from 'dayjs'
import { getUserPro, getUserStatus } from '@/api/appApi'
import { getMemberCarList } from '@/api/chargeApi'
import { signInApi } from '@/api/lzApi'
import type { CenterUserBlock, Sent, SignInPrize } from '@/types'
import { action } from '../control'
import { answer, on, picture, state } from '../kit'
import { member, type Member } from '../members'
import { systemConfig } from './configuration'

const POINTS_A_DAY = 2

const signIns = state<Record<number, { day: string; days: number }>>(() => ({}))

const today = () => dayjs().format('YYYY-MM-DD')

function signIn(who: Member): Sent<SignInPrize>[] {
  const last = signIns[who.id]
  const unbroken = last?.day === dayjs().subtract(1, 'day').format('YYYY-MM-DD')
  signIns[who.id] = { day: today(), days: unbroken ? last.days + 1 : 1 }
  who.integral = Number(who.integral) + POINTS_A_DAY
  return [{ name: '积分', number: POINTS_A_DAY, icon: 'member/integral.png' }]
}

on(signInApi, call => {
  const who = member(call)
  if (signIns[who.id]?.day === today()) return answer({ status: '1111', msg: '' })
  return signIn(who)
})

on(getUserPro, call => {
  const { id } = member(call)
  const signNumber = signIns[id]?.days ?? 0
  return { isInvitation: true, isSign: true, invitationNumber: `YQ${80000 + id}`, signNumber }
})

on(getUserStatus, () => null)

on(getMemberCarList, () => [{ id: 1, licensePlateNumber: '新AD12345' }])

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
      ],
    },
  },
  {
    type: 'invite',
    default: { invitation: { url: '/pagesLz/coupon/list' }, sign: { url: '/pagesLz/integral/index' } },
  },
  { type: 'storedValue' },
  { type: 'car', mode: 'charge', charge: { title: '充电车辆', right: { text: '全部车辆' } } },
]

action('Configuration', 'showAllBlocks', 'Show every kind of block under "我的"', () => {
  const { centerUser } = systemConfig.config.pages!
  const kept = centerUser!.customs!.filter(({ type }) => type !== 'car')
  systemConfig.config.pages = { centerUser: { ...centerUser, customs: [...kept, ...moreBlocks] } }
})
