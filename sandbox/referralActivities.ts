import dayjs from 'dayjs'
import type { ReferralActivity, ReferralDetail, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { fuelCoupon } from './couponKinds'
import { COUPON, DRAWS, GOODS, MONEY, POINTS, type Present } from './gifts'

/** The kind of gift for each of the numbers that the programme has for rewards. */
export const kinds: Record<number, number> = { 1: POINTS, 2: MONEY, 3: GOODS, 4: COUPON, 5: DRAWS }

export const [CONSUMING, RECHARGING, ANYTHING] = [0, 1, 2]

export interface Activity extends Sent<ReferralActivity> {
  id: number
  mode: number
  /** Set if friends have to buy this for a reward. */
  goods?: 'energy' | 'food'
  /** What a member gets when an invited friend has paid `amount`. The keys are the numbers in `kinds`. */
  rewards: Record<number, (amount: number) => Omit<Present, 'type'>>
  more?: Sent<ReferralDetail>
}

const inDays = (days: number) => dayjs().add(days, 'day').valueOf()

export const activities: Activity[] = [
  {
    id: 301,
    mode: CONSUMING,
    goods: 'energy',
    name: '邀好友加油，你得积分他得券',
    describe: '好友在指定站点加油满1元即算邀请成功，奖励次日到账',
    img: 'referral/fuel.png',
    endtime: inDays(26),
    rewards: {
      1: () => ({ number: 20 }),
      4: () => ({ coupon: fuelCoupon(200, 10) }),
    },
  },
  {
    id: 302,
    mode: CONSUMING,
    goods: 'food',
    name: '服务区美食推荐官',
    describe: '分享沿途好味道',
    img: 'referral/food.png',
    // The back end sends some times in seconds, the others in milliseconds.
    endtime: Math.floor(inDays(3) / 1000),
    rewards: { 5: () => ({ number: 1 }) },
  },
  {
    id: 303,
    mode: CONSUMING,
    name: '返乡同行计划（已满员）',
    describe: '名额已满，感谢参与',
    img: 'referral/road.png',
    endtime: inDays(9),
    status: 5,
    rewards: { 3: () => ({ name: '途憩保温杯' }) },
  },
  {
    id: 311,
    mode: RECHARGING,
    name: '好友充值，佣金返不停',
    describe: '好友每笔充值返2%，好友再邀好友返1%，上不封顶',
    img: 'referral/card.png',
    endtime: inDays(60),
    rewards: {
      2: amount => ({ number: roundMoney(amount * 0.02) }),
      1: () => ({ number: 50 }),
    },
    more: { give: [{ 0: { oilid: 1, name: '通用账户' } }] },
  },
  {
    id: 321,
    mode: ANYTHING,
    name: '司机之家体验官招募',
    describe: '邀请货车司机体验淋浴、休息与洗衣服务',
    img: 'referral/driver.png',
    endtime: inDays(15),
    rewards: { 3: () => ({ name: '车载香薰' }) },
    more: {
      rule: '<p>1、邀请好友体验任意一家<b>司机之家</b>。</p><p>2、好友首次消费后，礼品在就近服务区领取。</p>',
      involved: '礼品数量有限，先到先得',
      give: [{ 0: { oilid: 1, name: '通用账户' } }],
    },
  },
]
