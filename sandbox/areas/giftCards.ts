/*
 * Answers the app's requests about gift cards: lists and sums, gifts between members, binding and
 * the activation of printed cards. Requests about a single card or gift look it up through the
 * calling member, so somebody else's number is refused just like an unknown one. A gift starts
 * with `sendGift` and is closed by `endGift` with the number of its outcome. Pages and sums of
 * consumption both build on `changesOf`, so the same filters apply to both.
 */
import { randomInt } from 'node:crypto'
import {
  activatePhysicalCardApi,
  bindGiftCardApi,
  findGiftCardConsumePageApi,
  findMyAllGiftCardConsumePageApi,
  findMyConsumeStatsApi,
  findMyGiftCardPageApi,
  findMyGiftRecordPageApi,
  findPendingReceiveListApi,
  getGiftDetailApi,
  getMemberInfoByPhoneApi,
  getMyAllGiftCardConsumeStatsApi,
  getMyGiftCardStatsApi,
  giftUserGiftCardApi,
  receiveGiftCardApi,
  rejectGiftCardApi,
  revokeGiftCardApi,
} from '@/api/lzApi'
import type { GiftRecord, Sent, UserGiftCard } from '@/types'
import { roundMoney } from '@/utils/money'
import { action } from '../control'
import {
  type Card,
  cardsOf,
  cardStatus,
  credit,
  creditOf,
  endGift,
  type Gift,
  giftCards,
  isUsable,
  issueCard,
  kindOf,
  sendGift,
  usableCards,
} from '../giftCards'
import { type Call, on, page, Refusal, state } from '../kit'
import { member, memberOf, memberWithId } from '../members'

/** The names of cards for stores. Of the others, the app says that they are for the mall. */
const forStores = /餐饮|咖啡|家宴|便利店/

/**
 * The fields that a held card and a gift record share. The 1 and 2 of `bindStatus` are also what
 * the list filters compare with.
 */
const common = ({ kind, number, start, end, bound, disabled }: Card) => ({
  giftCardId: kind.id,
  giftCardName: kind.name,
  giftCardNo: number,
  imageUrl: kind.imageUrl,
  startTime: start,
  expireTime: end,
  enableStatus: disabled ? 0 : 1,
  bindStatus: bound ? 2 : 1,
  useRule: kind.useRule,
  desc: forStores.test(kind.name) ? '全疆高速服务区门店通用' : undefined,
})

/**
 * A bound card shows as not giftable, in line with `usableCard`, which refuses it.
 */
const held = (card: Card): Sent<UserGiftCard> => ({
  ...common(card),
  id: card.id,
  balance: credit.balance(card).toFixed(2),
  giftAmount: card.issued,
  cardStatus: cardStatus(card),
  status: card.wholeOnly ? 2 : 1,
  canGift: !card.bound,
  isGifted: false,
})

const sent = ({ id, card, to, amount, time, remark, status }: Gift): Sent<GiftRecord> => ({
  ...common(card),
  id,
  giftAmount: amount.toFixed(2),
  giftTime: time,
  giftStatus: status,
  fromUserName: card.owner.nickname,
  fromUserPhone: card.owner.phone,
  toUserName: to.nickname,
  toUserPhone: Number(to.phone),
  remark,
})

const USABLE = 1

on(findMyGiftCardPageApi, call => {
  // Without a `cardStatus` the usable cards are listed; any number other than 1 gives the unusable
  // ones. Without a `bindStatus`, both bound and free cards pass.
  const { cardStatus = USABLE, bindStatus } = call.data
  const found = cardsOf(member(call))
    .filter(card => isUsable(card) === (Number(cardStatus) === USABLE))
    .filter(({ bound }) => !bindStatus || Number(bindStatus) === (bound ? 2 : 1))
  return page(found.map(held), call.data)
})

on(getMyGiftCardStatsApi, call => {
  const owner = member(call)
  return { totalBalance: creditOf(owner).toFixed(2), totalCount: usableCards(owner).length }
})

on(findPendingReceiveListApi, call => {
  const owner = member(call)
  // Gifts with status 1 still wait for an answer. Those with 4, withdrawn by the giver, stay
  // listed for the receiver.
  return giftCards.gifts.filter(({ to, status }) => to === owner && (status === 1 || status === 4)).map(sent)
})

on(findMyGiftRecordPageApi, call => {
  const owner = member(call)
  const { giftCardId, giftCardName = '', toUserPhone = '', giftStatus, bindStatus } = call.data
  // The defaults leave each range open: the empty text sorts before every time, and '9' after any
  // that starts with a smaller digit, such as a year from 2000 on.
  const { startGiftTime = '', endGiftTime = '9', minAmount = 0, maxAmount = Infinity } = call.data
  const found = giftCards.gifts
    .filter(({ card }) => card.owner === owner && (!giftCardId || String(card.kind.id) === String(giftCardId)))
    .filter(({ card, to }) => card.kind.name.includes(giftCardName) && to.phone.includes(toUserPhone))
    .filter(({ status }) => !giftStatus || status === Number(giftStatus))
    .filter(({ card }) => !bindStatus || Number(bindStatus) === (card.bound ? 2 : 1))
    .filter(({ time }) => startGiftTime <= time && time <= endGiftTime)
    .filter(({ amount }) => Number(minAmount) <= amount && amount <= Number(maxAmount))
  return page(found.map(sent), call.data)
})

/**
 * `side` says which role the caller must have in the gift: the giver is the owner of its card, and
 * 'any' accepts both. A number that matches no gift makes both sides false.
 */
function giftOf(call: Call, side: 'from' | 'to' | 'any'): Gift {
  const owner = member(call)
  const found = giftCards.gifts.find(({ id }) => String(id) === String(call.data.giftRecordId))
  const sides = { from: found?.card.owner === owner, to: found?.to === owner }
  if (!found || !(side === 'any' ? sides.from || sides.to : sides[side])) throw new Refusal('赠送记录不存在')
  return found
}

on(getGiftDetailApi, call => sent(giftOf(call, 'any')))
// The receiver closes a gift with 2 for taken or 3 for refused; only the giver can withdraw it
// with 4.
on(receiveGiftCardApi, call => void endGift(giftOf(call, 'to'), 2))
on(rejectGiftCardApi, call => void endGift(giftOf(call, 'to'), 3))
on(revokeGiftCardApi, call => void endGift(giftOf(call, 'from'), 4))

function cardOf(call: Call): Card {
  const found = cardsOf(member(call)).find(({ id }) => String(id) === String(call.data.userGiftCardId))
  if (!found) throw new Refusal('提货券不存在')
  return found
}

/**
 * Shared by binding and giving, so a bound card can neither be bound again nor given away.
 */
function usableCard(call: Call): Card {
  const card = cardOf(call)
  if (!isUsable(card)) throw new Refusal('该提货券不可使用')
  if (card.bound) throw new Refusal('该提货券已绑定')
  return card
}

on(bindGiftCardApi, call => {
  const card = usableCard(call)
  card.bound = true
  // Binding moves no money, hence the change of 0.
  credit.change(card, 0, 'bound', '绑定')
})

on(getMemberInfoByPhoneApi, ({ data }) => {
  const found = memberOf(String(data.phone))
  if (!found) return null
  const { id, nickname, phone, headImg } = found
  // Only these four fields are answered, not the whole member.
  return { id, nickname, phone, headImg }
})

on(giftUserGiftCardApi, call => {
  const card = usableCard(call)
  const balance = credit.balance(card)
  // A card that can only be given whole defaults to its full balance. For others, a missing amount
  // becomes 0, which is refused below.
  const { toUserId, remark, giftAmount = card.wholeOnly ? balance : 0 } = call.data
  const to = memberWithId(toUserId)
  if (!to || to === card.owner) throw new Refusal('不能赠送给该用户')
  const amount = roundMoney(giftAmount)
  if (card.wholeOnly && amount !== balance) throw new Refusal('该提货券仅支持整张转让')
  // Written as a negation so that NaN is refused too, which `amount <= 0` would let through. With
  // a balance of 100, a gift of 100 passes and one of 100.01 does not.
  if (!(amount > 0) || amount > balance) throw new Refusal('赠送金额不能超过可用余额')
  sendGift(card, to, amount, remark)
})

interface Filters {
  type?: unknown
  consumeStartTime?: string
  consumeEndTime?: string
}

/**
 * The types of changes that the sums are made of.
 */
const [SPENT, REFUNDED] = [1, 2]

/** What has happened to one card, or to all of the member's. */
function changesOf(call: Call, one: boolean) {
  const owner = member(call)
  const { userGiftCardId } = call.data
  const { type, consumeStartTime = '', consumeEndTime = '9' }: Filters = call.data
  // With `one`, a request without `userGiftCardId` matches no card and gives an empty list;
  // otherwise the number is an optional filter. The changes of all matching cards are then put
  // into one list, newest first, with the higher id first at equal times.
  return giftCards.cards
    .filter(card => card.owner === owner && (one || userGiftCardId ? String(card.id) === String(userGiftCardId) : true))
    .flatMap(card => credit.history(card).map(change => ({ ...change, card })))
    .filter(change => !type || change.type === Number(type))
    .filter(({ time }) => consumeStartTime <= time && time <= consumeEndTime)
    .sort((one, other) => other.time.localeCompare(one.time) || other.id - one.id)
}

function consumePage(call: Call, one: boolean) {
  const records = changesOf(call, one).map(({ id, card, type, amount, after, time }) => ({
    id,
    type,
    changeAmount: amount.toFixed(2),
    balanceAfter: after,
    consumeTime: time,
    giftCardNo: card.number,
    giftCardName: card.kind.name,
  }))
  return page(records, call.data)
}

function sums(call: Call, one: boolean) {
  const changes = changesOf(call, one)
  const of = (wanted: number) => changes.filter(({ type }) => type === wanted)
  // The sign is dropped, so changes of -30 and -12.5 give '42.50'. A request filtered to one type
  // gets '0.00' for the other.
  const sum = (wanted: number) => Math.abs(of(wanted).reduce((sum, { amount }) => sum + amount, 0)).toFixed(2)
  return { spent: of(SPENT), consumeAmount: sum(SPENT), refundAmount: sum(REFUNDED) }
}

on(findGiftCardConsumePageApi, call => consumePage(call, true))
on(findMyAllGiftCardConsumePageApi, call => consumePage(call, false))

on(findMyConsumeStatsApi, call => {
  const { spent, consumeAmount, refundAmount } = sums(call, true)
  return { consumeAmount, consumeCount: spent.length, refundAmount }
})

on(getMyAllGiftCardConsumeStatsApi, call => {
  const { spent, consumeAmount } = sums(call, false)
  // Counts cards, not payments: three payments from two cards give 2.
  return { consumeAmount, cardCount: new Set(spent.map(({ card }) => card)).size }
})

/** Printed cards that shops sell: the secret key under the foil, by the number of the card. */
const shelf = state<Record<string, string>>(() => ({ SK20260001: '886688' }))

on(activatePhysicalCardApi, call => {
  const { giftCardNo, secretKey } = call.data
  if (!shelf[giftCardNo]) throw new Refusal('卡号不存在或已兑换')
  // A wrong key leaves the card on the shelf for another try.
  if (shelf[giftCardNo] !== secretKey) throw new Refusal('密钥不正确，请核对后重试')
  // Taken off the shelf, the number cannot be used twice; a second try gets the same refusal as an
  // unknown number.
  delete shelf[giftCardNo]
  return { issueAmount: issueCard(member(call), kindOf(1)).issued }
})

action('Gift cards', 'sellCard', "A shop's card, with its number and key", () => {
  // Makes eight digits for the number and six for the key, and returns both, as the member has to
  // enter them.
  const number = `SK${randomInt(1e7, 1e8)}`
  shelf[number] = String(randomInt(1e5, 1e6))
  return `${number} ${shelf[number]}`
})

/** The newest gift that waits for the answer of somebody other than the demo member. */
function newestGift(): Gift {
  const found = giftCards.gifts.find(({ to, status }) => status === 1 && to !== memberOf('13800000001'))
  if (!found) throw new Refusal('There is no gift that waits.')
  return found
}

action('Gift cards', 'takeGift', 'A friend takes the newest gift', () => void endGift(newestGift(), 2))
action('Gift cards', 'refuseGift', 'A friend refuses the newest gift', () => void endGift(newestGift(), 3))
