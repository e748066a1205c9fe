/*
 * Runs the lotteries: it lists them, takes payment for a draw, decides the prize, notes the win
 * and collects addresses for parcels. A draw goes through `pay`, then `drawn`, then the gifts, and
 * ends in `wins`, from which the records, the recent winners and the known addresses are read.
 * `made` counts the draws per member and lottery, which drives both the sequence of prizes and the
 * limit on draws paid with points. The buttons of the sandbox can fix the next prize through
 * `decided`, or mark parcels as sent.
 */
import {
  addLuckDrawShippingAddressApi,
  getLotteryZone,
  getLuckNumberApi,
  getRecentlyLuckDrawShippingAddressApi,
  getUserLuckRecord,
  luckdrawlistApi,
  luckdrawRecordsApi,
  luckdrawStartApi,
} from '@/api/appApi'
import { action, appPage, link, printedCode } from '../control'
import { give } from '../gifts'
import { answer, atStart, type Call, folder, on, picture, Refusal, state } from '../kit'
import { AGAIN, type Game, games, NOTHING, noteWin, type Prize, wins } from '../lotteries'
import { member, type Member, memberOf } from '../members'
import { points } from '../points'
import { inDays } from '../times'
import { systemConfig } from './configuration'

/**
 * Ids may arrive as texts, so they are compared as numbers. An unknown id ends the call with a
 * refusal, so callers can use the result without a check.
 */
const gameOf = (id: unknown): Game => {
  const found = games.find(game => game.id === Number(id))
  if (!found) throw new Refusal('活动不存在或已结束')
  return found
}

/** A second id of a lottery, by which the app asks for what the member has won there. */
const recordIdOf = ({ id }: Game) => 7000 + id

/**
 * `begins` counts days from today: zero, a negative number or no value means that the lottery is
 * running, and 3 means that it starts in three days.
 */
const hasBegun = ({ begins = 0 }: Game) => begins <= 0

on(getLotteryZone, call => {
  if (Number(call.data.cardid) !== member(call).cardid) throw new Refusal('会员卡不存在')
  // A lottery without `ends` stays out of the zone, though it can still be opened by its id. The
  // `ends!` below relies on this filter.
  const listed = games.filter(({ ends }) => ends)
  return listed.map(game => ({
    id: game.id,
    name: game.name,
    activityType: game.activityType,
    startTime: inDays(game.begins ?? -10),
    endTime: inDays(game.ends!),
    state: hasBegun(game) ? 1 : 0,
  }))
})

/** The draws of each member in each lottery, and those of them that were paid with points. */
const made = state<Record<string, { all: number; paid: number }>>(() => ({}))
/**
 * Creates the counter on first use and returns the stored object itself, so callers can raise
 * `all` and `paid` directly.
 */
const madeBy = (owner: Member, { id }: Game) => (made[`${owner.id}/${id}`] ??= { all: 0, paid: 0 })

/**
 * With a limit of 5 and 2 paid draws, 3 are left. The result is 0 both when there is no limit and
 * when the limit is used up, so `pay` checks that a limit exists before it trusts a 0.
 */
function paidLeft(owner: Member, game: Game) {
  const most = Number(game.more?.use_integralNumber ?? 0)
  return most && most - madeBy(owner, game).paid
}

on(luckdrawlistApi, call => {
  const owner = member(call)
  const game = gameOf(call.data.id)
  // The settings in `game.more` are spread first, so that the fields after them win: the limit
  // `use_integralNumber`, for example, is replaced by what this member has left of it.
  return answer({
    data: game.prizes.map(({ name, shownames, type, pic }, index) => ({
      id: game.id * 100 + index,
      name,
      shownames,
      type,
      pic,
    })),
    number: game.draws.balance(owner),
    luckdraw: {
      ...game.more,
      shareimg: picture('banner', 'lottery'),
      id: recordIdOf(game),
      integral: points.balance(owner),
      use_integralNumber: paidLeft(owner, game),
    },
  })
})

const others = [
  { username: '天山来客', phone: '13800000002', luckdrawname: '途憩保温杯 500ml' },
  { username: '阿依古丽', luckdrawname: '现磨咖啡券' },
  { phone: '13912345678', luckdrawname: '多功能应急启动电源（带手电筒，适用于小型客车与轻型货车）' },
  { phone: '13609910427', luckdrawname: '10积分' },
  { phone: '15299107316', luckdrawname: '加油满200减10元券' },
  { phone: '18709918852', luckdrawname: '5元余额' },
  { phone: '13199106038', luckdrawname: '玻璃水 2L 两瓶装' },
  { phone: '13565874390', luckdrawname: '66积分' },
]

on(luckdrawRecordsApi, ({ data }) => {
  const game = gameOf(data.id)
  // Only prizes with a type above `AGAIN` are shown as wins. The fixed entries in `others` follow
  // the real ones, so the list is never empty.
  const recent = wins.filter(win => win.game === game && win.prize.type > AGAIN)
  return [
    ...recent.map(({ owner, prize }) => ({ username: owner.nickname, phone: owner.phone, luckdrawname: prize.name })),
    ...others,
  ]
})

/**
 * What the next draw brings, whoever makes it, if a button on /sandbox has decided that. Otherwise, the draws of each
 * member follow the lottery's `turns`.
 */
const decided = state<{ next?: (prize: Prize) => boolean }>(() => ({}))

/**
 * Without a decision, the member's own count walks through `turns` and starts over at the end:
 * with four turns, the sixth draw has `all` at 5 and takes turn 5 % 4 = 1.
 */
function drawn(owner: Member, game: Game): number {
  const { prizes, turns } = game
  const index = decided.next ? prizes.findIndex(decided.next) : -1
  // A decision holds for one draw, even if this lottery has no matching prize. In that case
  // `findIndex` gives -1 and the draw falls back to `turns`.
  delete decided.next
  // The count goes up for decided draws too, so such a draw uses up its place in the sequence.
  const turn = madeBy(owner, game).all++ % turns.length
  return index < 0 ? turns[turn]! : index
}

/**
 * Draws that the member already has are spent first. Points are taken only at a balance of zero,
 * and only if the lottery allows it and its limit, if any, isn't reached. A draw paid with points
 * is counted in `paid` after the points are taken.
 */
function pay(owner: Member, game: Game) {
  const { name, more } = game
  if (game.draws.balance(owner)) return game.draws.change(owner, -1, 'spent', name)
  if (!Number(more?.isUseIntegral)) throw new Refusal('抽奖次数不足')
  if (more?.use_integralNumber && !paidLeft(owner, game)) throw new Refusal('积分抽奖次数已用完')
  points.change(owner, -Number(more!.useIntegral), 'spent', `${name}抽奖`)
  madeBy(owner, game).paid++
}

on(luckdrawStartApi, call => {
  const owner = member(call)
  const game = gameOf(call.data.id)
  if (!hasBegun(game)) throw new Refusal('活动尚未开始，敬请期待')
  // Payment comes before the draw, so a refusal leaves the sequence and any decided prize
  // untouched.
  pay(owner, game)
  const index = drawn(owner, game)
  const prize = game.prizes[index]!
  // The extra draw is added before `num` is read below, so a member who spends the last draw and
  // wins another one sees 1 left, not 0.
  if (prize.type === AGAIN) game.draws.change(owner, 1, 'given', prize.name)
  if (prize.present) give(owner, prize.present, game.name)
  const { recordid } = noteWin(owner, game, prize)
  return answer({
    type: prize.type,
    // Some lotteries number their prizes in texts.
    index: game.activityType === 5 ? String(index) : index,
    isshipping: prize.isParcel ? 1 : 0,
    recordid,
    itemid: '',
    prizeid: game.id * 100 + index,
    itemname: prize.name,
    num: game.draws.balance(owner),
    lottery: { name: prize.name, pic: prize.pic },
  })
})

on(getUserLuckRecord, call => {
  const owner = member(call)
  // `isexchange` is 1 for a prize that needs no further step: anything other than nothing that
  // isn't a parcel, or a parcel once it is sent.
  return wins
    .filter(({ owner: winner, game }) => winner === owner && recordIdOf(game) === Number(call.data.luckid))
    .map(({ recordid, game, prize, time, kaddress, phone, isSent }) => ({
      recordid,
      prizeid: game.id * 100 + game.prizes.indexOf(prize),
      prizetype: prize.type,
      pics: prize.pic,
      grade: prize.grade ?? 0,
      name: prize.name,
      recordtime: time,
      isshipping: prize.isParcel ? 1 : 0,
      isexchange: isSent || (prize.type !== NOTHING && !prize.isParcel) ? 1 : 0,
      kaddress,
      phone,
    }))
})

on(getRecentlyLuckDrawShippingAddressApi, call => {
  const owner = member(call)
  // Searches the wins of all lotteries, so an address given for one parcel is offered again for
  // the next. With no such win, the answer is still a success, with an empty list.
  const last = wins.find(win => win.owner === owner && win.kaddress)
  const { sname, phone, kaddress } = last ?? {}
  return { success: true, msg: '操作成功', data: last ? [{ sname, phone, kaddress }] : [] }
})

on(addLuckDrawShippingAddressApi, call => {
  const owner = member(call)
  const { recordid, prizeid, sname, phone, address, information } = call.data
  const win = wins.find(win => win.owner === owner && win.recordid === Number(recordid) && win.prize.isParcel)
  // The prize id must be the one that the draw answered: lottery 16 with the prize at index 2
  // gives 1602. `indexOf` compares objects, so wins must hold the very prize objects of their
  // game.
  if (!win || Number(prizeid) !== win.game.id * 100 + win.game.prizes.indexOf(win.prize))
    throw new Refusal('中奖记录不存在')
  if (win.isSent) throw new Refusal('奖品已寄出，不能修改收货地址')
  if (!sname || !phone || !address) throw new Refusal('请填写完整的收货信息')
  // Writes into the noted win itself, so the address shows up in the records at once. Until the
  // parcel is sent, a second request replaces the first address.
  Object.assign(win, { sname, phone, kaddress: address, information })
  return answer({ msg: '提交成功，奖品将在7天内寄出' })
})

on(getLuckNumberApi, call => {
  const game = gameOf(call.data.luckid)
  if (!Number(game.more?.isshare)) throw new Refusal('该活动不支持分享')
  game.draws.change(member(call), 1, 'given', '分享活动')
  return answer({ msg: '分享成功，获得1次抽奖机会' })
})

// Answers with a location that leads to the lattice page, and hands the shared `luckid` on as
// `activityid`.
folder('/wechat/luckdraw/lucksharelink', (_, { data }: Call) => ({
  type: 'text/plain',
  body: '',
  location: appPage('pagesActivities/lattice/index', { activityid: data.luckid }),
}))

/**
 * Each entry tells a kind of prize by a test. Points are recognised by their name, so a prize such
 * as 10积分 counts, and renaming it would hide it from `drawPoints`.
 */
const kinds: [name: string, title: string, prize: (prize: Prize) => boolean][] = [
  ['drawNothing', 'The next draw brings nothing', ({ type }) => type === NOTHING],
  ['drawAgain', 'The next draw brings another one', ({ type }) => type === AGAIN],
  ['drawPoints', 'The next draw brings points', ({ name }) => /积分/.test(name)],
  ['drawParcel', 'The next draw brings a parcel', ({ isParcel }) => !!isParcel],
]
// Pressing a second button before the next draw replaces the first choice, since both write the
// same `next`.
for (const [name, title, next] of kinds) action('Lotteries', name, title, () => void Object.assign(decided, { next }))

action('Lotteries', 'sendParcels', 'Send the parcels whose address is known', () => {
  // Sent parcels refuse a new address from then on, and their records count as exchanged.
  for (const win of wins) if (win.kaddress) win.isSent = true
})
action('Lotteries', 'askRealName', 'Claims ask for name and identity card, or no longer', () => {
  const { settings } = systemConfig.config
  Object.assign(settings, { addressInformation: !settings.addressInformation })
})

link(
  'Lotteries',
  'A nine-grid with only eight prizes',
  appPage('pagesActivities/activities/sudoku', { activityid: 16 }),
)
link('Lotteries', 'Printed code: nine-grid', printedCode('pagesActivities/activities/sudoku', { scene: 'k=25' }))
link('Lotteries', 'Printed code: scratch card', printedCode('pagesActivities/activities/scratch', { scene: 'k=14' }))
link('Lotteries', 'Printed code: lattice', printedCode('pagesActivities/lattice/index', { scene: 'k=11' }))

atStart(() => {
  // Gives the first lottery a past win with its address already filled in and its parcel marked as
  // sent.
  const [lattice] = games
  noteWin(memberOf('13800000001')!, lattice!, lattice!.prizes[2]!, {
    time: inDays(-46),
    sname: '林晓路',
    phone: '13800000001',
    kaddress: '新疆维吾尔自治区乌鲁木齐市天山区人民路 12 号 3 单元 601',
    isSent: true,
  })
})
