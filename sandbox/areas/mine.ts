import dayjs from 'dayjs'
import type { CenterUserBlock, ChargeCar, MemberCar, RechargeAccount, Sent, SignInPrize, UserPro } from '@/types'
import { action, answer, app, lz, picture, state } from '../kit'
import { member, type Member } from '../members'
import { systemConfig } from './configuration'

const POINTS_A_DAY = 2

export const cars = state<Record<number, Sent<MemberCar>[]>>(() => ({
  1: [
    { id: 11, carPlate: '新A6T829', carType: 2, fuel: '95#', oilname: '95#', qydisable: 0 },
    { id: 12, carPlate: '新AD12345', carType: '2', fuel: '电' },
  ],
  2: [{ id: 21, carPlate: '新B70365', carType: 1, fuel: '0#,LNG', oilname: '0#', tailName: '挂车' }],
}))

const signIns = state<Record<number, { day: string; days: number }>>(() => ({}))

const today = () => dayjs().format('YYYY-MM-DD')

function signIn(who: Member): Sent<SignInPrize>[] {
  const last = signIns[who.id]
  const unbroken = last?.day === dayjs().subtract(1, 'day').format('YYYY-MM-DD')
  signIns[who.id] = { day: today(), days: unbroken ? last.days + 1 : 1 }
  who.integral = Number(who.integral) + POINTS_A_DAY
  return [{ name: '积分', number: POINTS_A_DAY, icon: 'member/integral.png' }]
}

lz({
  '/do/user/getMemberCarList': call => cars[member(call).id] ?? [],

  '/do/user/signIn'(call) {
    const who = member(call)
    if (signIns[who.id]?.day === today()) return answer({ status: '1111', msg: '' })
    return signIn(who)
  },
})

app({
  '/wechat/card/getUserPro'(call): Sent<UserPro> {
    const { id } = member(call)
    const signNumber = signIns[id]?.days ?? 0
    return { isInvitation: true, isSign: true, invitationNumber: `YQ${80000 + id}`, signNumber }
  },

  '/promotion/getUserRechargeActivityAll': (): Sent<RechargeAccount>[] => [
    { id: 1, name: '通用账户', oils: [], list: [] },
    {
      id: 2,
      name: '加油账户',
      oils: [{ oil: '92#' }, { oil: '95#' }],
      list: [
        [
          { re_charge_money: 200, threshold: 200, giveMoney: 5 },
          { re_charge_money: '500', threshold: '500', giveMoney: '15', giveIntegral: '100' },
          { re_charge_money: 1000, threshold: 1000, addsss: [{ number: 1 }] },
        ],
      ],
    },
  ],

  '/tailored/getUserStatus': () => null,

  '/memberApp/getMemberCarList': (): Sent<ChargeCar>[] => [{ id: 1, licensePlateNumber: '新AD12345' }],
})

const moreBlocks: CenterUserBlock[] = [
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

action('showAllBlocks', 'Show every kind of block under "我的"', () => {
  const { centerUser } = systemConfig.config.pages!
  const kept = centerUser!.customs!.filter(({ type }) => type !== 'car')
  systemConfig.config.pages = { centerUser: { ...centerUser, customs: [...kept, ...moreBlocks] } }
})
