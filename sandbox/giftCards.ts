import dayjs from 'dayjs'
import type { BuyableGiftCard, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { atStart, picture, Refusal, state } from './kit'
import { type Member, memberOf } from './members'
import { purse, refunds } from './purse'
import { daysAgo, timeText } from './times'

/** The prices of a kind of gift card, and how many of them can be bought. */
type Terms = Omit<Sent<BuyableGiftCard>, 'id' | 'name' | 'issueAmount'>
export type Kind = Terms & { id: number; name: string; issueAmount: number }

const kind = (id: number, name: string, issueAmount: number, goods: string, more: Terms): Kind => ({
  id,
  name,
  issueAmount,
  imageUrl: picture('goods', goods),
  useRule: `1. 本券面值${issueAmount}元，自购买之日起一年内有效，可分多次使用。\n2. 付款时请出示提货券付款码。\n3. 绑定后不可赠送，售出后不兑换现金。`,
  ...more,
})

/** All kinds of gift cards that are or were on sale. `buyLimit`: 1 for money, 2 for points, 3 for both. */
export const kinds = state<Kind[]>(() => [
  kind(1, '服务区餐饮通用提货券', 100, '大盘鸡', { buyLimit: 1, cashPrice: 90, remainTotalCount: 268 }),
  kind(2, '吐鲁番无核白葡萄提货券', 45, '无核白葡萄', { buyLimit: 3, mixPointsPrice: 500, mixCashPrice: 9.9 }),
  kind(3, '驿站咖啡畅饮提货券', 30, '拿铁咖啡', { buyLimit: '2', pointsPrice: '1200' }),
  kind(4, '阿克苏冰糖心苹果提货券', 60, '冰糖心苹果', {
    cashPrice: '59.90',
    perPersonLimit: 2,
  }),
  kind(5, '新会员尝鲜提货券', 20, '羊肉抓饭', {
    buyLimit: 1,
    cashPrice: 9.9,
    perPersonLimit: 1,
    remainTotalCount: 36,
  }),
  kind(6, '和田灰枣礼盒提货券', 128, '灰枣', { buyLimit: 2, pointsPrice: 6800 }),
  kind(7, '高速自驾游加油站便利店全品类通用提货券（新疆段）', 200, '矿泉水', { buyLimit: 1, cashPrice: 200 }),
  kind(8, '红柳烤肉提货券', 48, '红柳烤肉', { buyLimit: 3, mixPointsPrice: 800, mixCashPrice: '28.00' }),
  kind(9, '哈密瓜提货券', 39, '哈密瓜', { buyLimit: 1, cashPrice: 36 }),
  kind(10, '核桃礼盒提货券', 88, '薄皮核桃', { buyLimit: 1, cashPrice: 79.9 }),
  kind(11, '牛肉面提货券', 25, '牛肉面', { buyLimit: 2, pointsPrice: 900 }),
  kind(12, '手工酸奶提货券', 18, '酸奶粽子', { buyLimit: 1, cashPrice: 15.8, remainTotalCount: '5' }),
  kind(13, '丝路家宴提货券', 500, '手抓羊肉', { buyLimit: 1, cashPrice: 468 }),
])

export const kindOf = (id: unknown): Kind => {
  const found = kinds.find(one => String(one.id) === String(id))
  if (!found) throw new Refusal('提货券已下架')
  return found
}

export interface Card {
  id: number
  owner: Member
  kind: Kind
  number: string
  issued: number
  start: string
  end: string
  bound?: boolean
  disabled?: boolean
  /** The number of the order that the card was bought with. A refund of the order disables the card. */
  boughtWith?: string
  /** The member can give the card away only with all that is left on it. */
  wholeOnly?: boolean
}

export interface Gift {
  id: number
  /** The giver's card. */
  card: Card
  to: Member
  amount: number
  time: string
  remark: string
  /** 1 waiting, 2 taken, 3 refused, 4 taken back. */
  status: 1 | 2 | 3 | 4
}

/** The members' gift cards, and the amounts that they have given each other; the newest first. */
export const giftCards = state(() => ({
  cards: [] as Card[],
  gifts: [] as Gift[],
  next: 4100,
}))

export function issueCard(owner: Member, kind: Kind, { start = timeText(), ...more }: Partial<Card> = {}): Card {
  const id = giftCards.next++
  const number = `TH${String(20260000 + id * 37).padStart(12, '0')}`
  const end = dayjs(start).add(1, 'year').format('YYYY-MM-DD 23:59:59')
  const issued = more.issued ?? kind.issueAmount
  const card: Card = { id, owner, kind, number, issued, start, end, ...more }
  giftCards.cards.unshift(card)
  return card
}

/** What is left on a card. */
export const credit = purse<'spent' | 'refunded' | 'given' | 'takenBack' | 'refused' | 'bound' | 'adjusted', Card>({
  name: '提货券余额',
  types: { spent: 1, refunded: 2, given: 3, takenBack: 4, refused: 5, bound: 6, adjusted: 7 },
  opening: ({ issued }) => issued,
})

const hasEnded = ({ end }: Card) => dayjs().isAfter(end)

const GIVEN = 3

/** Once a member has given away all that was left on a card, the app no longer shows them the card. */
const isGone = (card: Card) => !credit.balance(card) && credit.history(card)[0]?.type === GIVEN

export const cardsOf = (owner: Member) => giftCards.cards.filter(card => card.owner === owner && !isGone(card))
export const isUsable = (card: Card) => !card.disabled && credit.balance(card) > 0 && !hasEnded(card)
export const cardStatus = (card: Card) => (hasEnded(card) ? 2 : credit.balance(card) > 0 ? 1 : 3)

refunds.push(({ orderno }) => {
  for (const card of giftCards.cards) if (card.boughtWith === orderno) card.disabled = true
})

/** Takes the amount off the card at once. The gift then waits for the other member to accept it. */
export function sendGift(card: Card, to: Member, amount: number, remark = '', time = timeText()): Gift {
  const gift: Gift = { id: giftCards.next++, card, to, amount, time, remark, status: 1 }
  giftCards.gifts.unshift(gift)
  credit.change(card, -amount, 'given', '赠送好友', { time })
  return gift
}

export function endGift(gift: Gift, status: 2 | 3 | 4, time = timeText()) {
  if (gift.status !== 1) throw new Refusal('该赠送已处理，请刷新后再试')
  const { card, to, amount } = gift
  gift.status = status
  if (status === 2)
    return issueCard(to, card.kind, { issued: amount, start: time, end: card.end, wholeOnly: card.wholeOnly })
  credit.change(card, amount, status === 3 ? 'refused' : 'takenBack', '赠送退回', { time })
}

export const usableCards = (owner: Member) => cardsOf(owner).filter(isUsable)

/** What is left on all usable cards of the member together. */
export const creditOf = (owner: Member) =>
  roundMoney(usableCards(owner).reduce((sum, card) => sum + credit.balance(card), 0))

/** Pays from the member's usable cards, beginning with the card that expires first. */
export function payFromCards(owner: Member, amount: number, bill: Parameters<typeof credit.pay>[2]) {
  const usable = usableCards(owner).sort((one, other) => (one.end < other.end ? -1 : 1))
  let open = amount
  if (creditOf(owner) < open) throw new Refusal('提货券余额不足')
  for (const card of usable) {
    const part = Math.min(credit.balance(card), open)
    credit.pay(card, part, bill)
    open = roundMoney(open - part)
  }
}

atStart(() => {
  const [me, friend] = ['13800000001', '13800000002'].map(phone => memberOf(phone)!) as [Member, Member]
  const issue = (owner: Member, id: number, age: number, more?: Partial<Card>) =>
    issueCard(owner, kindOf(id), { start: daysAgo(age), ...more })
  const give = (card: Card, to: Member, amount: number, age: number, remark?: string, status?: 2 | 3 | 4) => {
    const gift = sendGift(card, to, amount, remark, daysAgo(age))
    return status && endGift(gift, status, daysAgo(age - 1))
  }

  issue(me, 9, 400)
  issue(me, 5, 380, { disabled: true })
  issue(me, 10, 120, { disabled: true })

  const bound = issue(me, 7, 250, { bound: true })
  credit.change(bound, 0, 'bound', '绑定', { time: daysAgo(248) })
  for (let index = 0; index < 14; index++)
    credit.change(bound, -(7 + (index % 4) * 2.5), 'spent', '门店消费', { time: daysAgo(230 - index * 16) })
  credit.change(bound, 9.5, 'refunded', '门店消费退款', { time: daysAgo(12) })
  credit.change(bound, roundMoney(62.5 - credit.balance(bound)), 'adjusted', '调账', { time: daysAgo(10) })

  issue(me, 3, 20, { issued: 50, wholeOnly: true })
  const general = issue(me, 1, 60, { issued: 160 })
  give(general, friend, 30, 50, '路上吃点热的，注意安全！', 2)
  give(general, friend, 20, 40, '', 3)
  give(general, friend, 50, 30, '这次服务区见', 4)
  give(general, friend, 30, 2, '生日快乐')

  const theirs = issue(friend, 13, 90)
  const taken = give(theirs, me, 25, 45, '谢谢你的推荐', 2)
  if (taken) credit.change(taken, -25, 'spent', '门店消费', { time: daysAgo(35) })
  give(theirs, me, 10, 25, '', 3)
  give(theirs, me, 20, 9, '发错了，重新送你一张', 4)
  give(theirs, me, 50, 1, '上次多谢你帮忙换胎，请你喝咖啡')
})
