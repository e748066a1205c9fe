import type { Lottery, Sent } from '@/types'
import { fuelCoupon, giftCoupon } from './couponKinds'
import { draws, wheelDraws } from './draws'
import { COUPON, GOODS, MONEY, POINTS, type Present } from './gifts'
import { picture, state } from './kit'
import type { Member } from './members'
import { timeText } from './times'

/** What a draw brings, as the app numbers it: nothing, another draw, or a prize. Any other number is a prize, too. */
export const [NOTHING, AGAIN, PRIZE] = [1, 2, 3]

export interface Prize {
  name: string
  /** A shorter name for the small field that shows the prize. */
  shownames?: string
  type: number
  pic?: string
  grade?: number
  /** What the member gets at once. */
  present?: Present
  /** Sent to the address that the member gives. */
  isParcel?: boolean
}

export interface Game {
  id: number
  name: string
  /** 1 lattice, 2 wheel, 3 blind boxes, 4 scratch card, 5 nine-grid. */
  activityType: number
  prizes: Prize[]
  /**
   * What a member's draws bring one after another, by the prize's place in `prizes`. After the last, it begins again.
   */
  turns: number[]
  draws: ReturnType<typeof draws>
  more?: Sent<Lottery>
  /** In how many days the lottery begins and ends. Without an end, it isn't in the list of lotteries. */
  begins?: number
  ends?: number
}

interface Win {
  recordid: number
  owner: Member
  game: Game
  prize: Prize
  time: string
  sname?: string
  phone?: string
  kaddress?: string
  information?: string
  isSent?: boolean
}

const nothing = { name: '谢谢参与', type: NOTHING }
const again = { name: '再来一次', type: AGAIN, pic: 'activities/lucky/type2.png' }

const prize = (name: string, grade: number, more: Partial<Prize> = {}): Prize => ({ name, type: PRIZE, grade, ...more })
const parcel = (name: string, grade: number) => prize(name, grade, { pic: picture('goods', name), isParcel: true })
const goods = (name: string, grade: number) =>
  prize(name, grade, { pic: picture('goods', name), present: { type: GOODS, name } })
const pointsOf = (number: number, grade = 6) =>
  prize(`${number}积分`, grade, { pic: 'activities/lucky/points.png', present: { type: POINTS, number } })
const money = (number: number) =>
  prize(`${number}元余额`, 4, { pic: 'activities/lucky/type5.png', present: { type: MONEY, number } })

const fuel = prize('加油满200减10元券', 3, {
  pic: 'activities/lucky/type4.png',
  present: { type: COUPON, coupon: fuelCoupon(200, 10) },
})
const coffee = prize('现磨咖啡券', 5, {
  pic: picture('goods', '现磨咖啡'),
  present: { type: COUPON, coupon: giftCoupon('现磨咖啡') },
})

const latticePrizes = [
  nothing,
  pointsOf(10),
  parcel('途憩保温杯 500ml', 2),
  again,
  coffee,
  goods('玻璃水 2L 两瓶装', 4),
  { ...parcel('多功能应急启动电源（带手电筒，适用于小型客车与轻型货车）', 1), shownames: '应急启动电源' },
  money(5),
]

const remark =
  '<p>1、活动期间每位会员可免费抽奖，分享给好友再得 <b>1 次</b>机会。</p><p>2、积分、余额与优惠券即时到账，实物奖品填写地址后 30 天内寄出。</p>'

export const games: Game[] = [
  {
    id: 11,
    name: '驿路惊喜九宫抽',
    activityType: 1,
    prizes: latticePrizes,
    turns: [2, 1, 0, 7, 6],
    draws: draws(3),
    more: {
      isshare: 1,
      sharetitle: '我在途憩抽到了保温杯，你也来试试手气',
      sharedesc: '每天都有机会，实物奖品包邮到家',
      remark,
    },
    ends: 26,
  },
  {
    id: 12,
    name: '加油大转盘',
    activityType: 2,
    prizes: [
      nothing,
      pointsOf(20),
      goods('车载香薰', 3),
      again,
      fuel,
      parcel('折叠露营椅', 1),
      coffee,
      { ...pointsOf(100, 4), name: '一百积分大礼包（当日到账）' },
    ],
    turns: [4, 1, 0, 3, 5],
    draws: wheelDraws,
    more: { isUseIntegral: 1, useIntegral: 80, use_integralNumber: 10 },
    ends: 40,
  },
  {
    id: 13,
    name: '服务区惊喜盲盒天天开',
    activityType: 3,
    prizes: [nothing, again, coffee, goods('纯棉毛巾 三条装', 4), parcel('车载冰箱 8L', 1), pointsOf(30)],
    turns: [3, 0, 1, 4],
    draws: draws(4),
    more: { isUseIntegral: 1, useIntegral: '50' },
    ends: 18,
  },
  {
    id: 14,
    name: '好运刮刮乐',
    activityType: 4,
    prizes: [nothing, pointsOf(66), fuel, parcel('伊犁蜂蜜 500g', 2), money(2)],
    turns: [1, 0, 3],
    draws: draws(2),
    ends: 33,
  },
  {
    id: 25,
    name: '司机之家幸运九宫格',
    activityType: 5,
    prizes: [
      parcel('U型护颈枕', 2),
      again,
      pointsOf(10),
      coffee,
      nothing,
      parcel('多功能应急启动电源（带手电筒，适用于小型客车与轻型货车）', 1),
      money(3),
      fuel,
      goods('天山矿泉水', 6),
    ],
    turns: [7, 1, 4, 0],
    draws: draws(3),
    more: { isUseIntegral: 1, useIntegral: 60, rule: '每次抽奖机会当日有效，奖品以实际到账为准。' },
    ends: 3,
  },
  {
    id: 17,
    name: '返乡路上抽大奖',
    activityType: 1,
    prizes: latticePrizes,
    turns: [1],
    draws: draws(1),
    begins: 20,
    ends: 50,
  },
  {
    id: 16,
    name: '八格抽奖',
    activityType: 5,
    prizes: latticePrizes,
    turns: [1],
    draws: draws(1),
  },
]

/** What every draw has brought, the newest first. */
export const wins = state<Win[]>(() => [])

const numbers = state(() => ({ last: 51000 }))

export function noteWin(owner: Member, game: Game, prize: Prize, more: Partial<Win> = {}): Win {
  const time = timeText()
  const win = { recordid: ++numbers.last, owner, game, prize, time, ...more }
  wins.unshift(win)
  return win
}
