/*
 * Runs recharges of the member card: offers, usable coupons, the order and its payment, balances
 * and their history. `createAddUserBalanceOrder` checks the amount, the limit and the coupon and
 * keeps the choices in the order, and `rechargePay` hands out the data for paying. Money, points
 * and coupons move only in `whenPaid.topUp`. `purses` ties each account id to the purse that holds
 * its money, and the balances and records shown are read from the changes of these purses.
 */
import {
  createAddUserBalanceOrder,
  findAllRechargeGiveActivityAll,
  findMyUserCardDetails,
  getBalanceRecordPageOrList,
  getOrderIsPay,
  getUserCoupons,
  getUserRealName,
  rechargePay,
} from '@/api/appApi'
import { getHomeBanner } from '@/api/merchantApi'
import { readTiers, tierFor } from '@/domain/recharge/tiers'
import { edition } from '@/settings'
import type { PayMsg, RechargeAccount, RechargeTier, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action } from '../control'
import { RECHARGE, washCoupon } from '../couponKinds'
import { couponsOf, couponStatus, spendCoupon, USABLE } from '../coupons'
import { COUPON, give } from '../gifts'
import { answer, on, page, picture, Refusal, state } from '../kit'
import { card, changesOf, fuelAccount, gasAccount } from '../memberCard'
import { member, type Member, memberOf } from '../members'
import { addOrder, orderOf, payRequest, whenPaid } from '../orders'
import { points } from '../points'

/** The ids of the accounts. The edition in which each account has its own limits knows them by other ids. */
const [GENERAL, FUEL, GAS] = edition.limitsRecharges ? [1, 386, 387] : [1, 2, 3]

/** How many yuan the accounts of a member may hold together. */
const MOST = 5000

/**
 * Also serves as the list of valid accounts: an id without a purse is refused when an order is
 * created.
 */
const purses: Record<number, typeof card> = { [GENERAL]: card, [FUEL]: fuelAccount, [GAS]: gasAccount }

/**
 * Adds up all three purses, because the limit applies to them together and not to each one.
 */
const heldBy = (owner: Member) => Object.values(purses).reduce((sum, purse) => sum + purse.balance(owner), 0)

/**
 * Amounts arrive as numbers or as text. Missing or unreadable ones become 0, so sums never turn
 * into NaN.
 */
const money = (text: unknown) => Number(text) || 0

/** What a recharge brings beside the money. */
const [POINTS, COUPONS] = [1, 2]

/**
 * The bonus goes out under two names with the same value. `more` is spread last so that an offer
 * can replace `addsss`, as it must when it brings points or coupons. An amount of '500' gives the
 * id 500 and the detail id 570.
 */
const tier = (amount: number | string, bonus: number, more: object = {}) => ({
  id: money(amount),
  detailid: 70 + money(amount),
  re_charge_money: amount,
  threshold: amount,
  giveMoney: bonus,
  sendmoney: bonus,
  remark: '赠送金额不可提现，不开具发票',
  addsss: bonus ? [{ type: 0, name: '余额', number: bonus, isover: false }] : [],
  ...more,
})

const offers = [
  tier(200, 5),
  tier('500', 20, {
    giveIntegral: '100',
    detail: '每充500元送20元(叠加)',
    addsss: [
      { type: 0, name: '余额', number: 20, isover: true },
      { type: POINTS, name: '积分', number: '100' },
    ],
  }),
  tier(2000, 0, { addsss: [{ type: COUPONS, name: '洗车券', number: 1 }] }),
]

/**
 * The account for gas has no offers: its first list is undefined, and `readTiers` is called with
 * that when such an order is paid.
 */
const accounts: (Sent<RechargeAccount> & { id: number })[] = [
  { id: GENERAL, name: '通用账户', oils: [], list: [offers] },
  { id: FUEL, name: '加油账户', oils: [{ oil: '92#' }, { oil: '95#' }], list: [offers] },
  { id: GAS, name: '加气账户', oils: [{ oil: 'LNG' }], list: [] },
]

on(findAllRechargeGiveActivityAll, ({ data: { accountid } }) =>
  accounts.filter(({ id }) => !accountid || id === Number(accountid)),
)

on(findMyUserCardDetails, call => {
  const owner = member(call)
  const balanceAccounts = accounts.map(({ id }) => {
    // The first change is taken as the current state. `after` includes the gifts, so 520 with 20
    // of gifts shows as a balance of 500 and 20 given. An account without changes counts as 0.
    const [{ after = 0, gifts = 0 } = {}] = changesOf(purses[id]!, owner)
    return { accountid: id, balance: roundMoney(after - gifts), give: gifts }
  })
  const sum = (field: 'balance' | 'give') => balanceAccounts.reduce((total, account) => total + account[field], 0)
  // The totals are rounded again because adding fractions can leave stray digits. They use the
  // numeric balances; the fixed text with two decimals is made only for the answer.
  return {
    balance: roundMoney(sum('balance')),
    givesurplusquota: roundMoney(sum('give')),
    cardAccounts: [
      {
        id: FUEL,
        name: '加油账户',
        oils: [{ oilsidentifier: '92#' }, { oilsidentifier: '95#' }],
        isrecharge: 1,
        minRechargeDoor: 100,
      },
      { id: GENERAL, name: '通用账户', oils: [], isrecharge: 1 },
      { id: GAS, name: '加气账户', oils: [{ oilsidentifier: 'LNG' }], isrecharge: 1 },
    ],
    balanceAccounts: balanceAccounts.map(account => ({ ...account, balance: account.balance.toFixed(2) })),
    isOpenBalanceCheck: 1,
    maxBalance: MOST,
  }
})

/** The member's coupons that add money to a recharge of this amount, each with its rule for recharges. */
const couponsFor = (owner: Member, amount: number) =>
  couponsOf(owner).flatMap(coupon => {
    const kind = Number(coupon.pattern)
    // A rule without a pattern of its own takes that of the coupon, so a plain recharge coupon and
    // one with mixed rules are both found.
    const rule = coupon.rules?.find(({ pattern = kind }) => Number(pattern) === RECHARGE)
    // `useMount` is the least amount that the coupon needs: at 100, a recharge of 100 may use it
    // and one of 99 may not. The empty list makes `flatMap` drop the coupon.
    return rule && couponStatus(coupon) === USABLE && money(rule.useMount) <= amount ? [{ coupon, rule }] : []
  })

const couponWith = (id: number | undefined, owner: Member, amount: number) =>
  couponsFor(owner, amount).find(({ coupon: { ucid } }) => ucid === id)

on(getUserCoupons, call =>
  couponsFor(member(call), money(call.data.mount)).map(({ coupon, rule }) => ({
    id: coupon.ucid,
    name: coupon.name ?? '通用券',
    subMount: rule.subMount,
    useMount: rule.useMount,
    startTime: coupon.useStartTime,
    endTime: coupon.useEndTime,
    isrecharge: rule.ispays,
  })),
)

on(createAddUserBalanceOrder, call => {
  const owner = member(call)
  const { money: sent, accountid, rechargeid, usercouponid } = call.data
  const amount = money(sent)
  const account = Number(accountid)
  // An amount that is no number has become 0 by now and is refused here together with negative
  // ones.
  if (!(amount > 0) || !purses[account]) throw new Refusal('充值金额有误')
  // Reaching the limit exactly is allowed: 4800 held and 200 more pass, 201 do not.
  if (heldBy(owner) + amount > MOST) throw new Refusal('账户余额超过上限', 20001)
  // An id of 0, an empty text or no id at all means that no coupon was chosen.
  const coupon = Number(usercouponid) || undefined
  // The coupon is only checked here, not spent, so an order that is never paid does not cost the
  // member the coupon.
  if (coupon && !couponWith(coupon, owner, amount)) throw new Refusal('优惠券已使用或已过期')
  const order = addOrder({
    kind: 'topUp',
    owner,
    title: '会员卡充值',
    amount,
    details: { account, withGifts: Number(rechargeid) > 0, coupon },
  })
  return order.orderno
})

// Gives null if the payment request carries no data.
on(rechargePay, call => {
  const { data } = payRequest(orderOf(call, 'topUp'), '微信').fields as { data?: Sent<PayMsg> }
  return data ?? null
})

on(getOrderIsPay, call => answer({ code: orderOf(call, 'topUp').state === 'paid' ? '9000' : '9001' }))

whenPaid.topUp = order => {
  const { owner, amount, title, orderno } = order
  const { account, withGifts, coupon } = order.details
  const tiers = readTiers(accounts.find(({ id }) => id === account)?.list?.[0] as RechargeTier[])
  // Offers count only if the app sent a `rechargeid` above 0 with the order; otherwise the coupon
  // alone can add money.
  const tier = withGifts ? tierFor(amount, tiers) : undefined
  // Looked up again because the coupon may have been used or have expired since the order was
  // created. The refusal below comes before any money, points or coupons have moved.
  const used = couponWith(coupon, owner, amount)
  if (coupon && !used) throw new Refusal('优惠券已使用或已过期')
  if (used) spendCoupon(used.coupon, orderno)
  // Bonus and coupon add up: a recharge of 500 with a bonus of 20 and a coupon worth 10 gives a
  // gift of 30 and raises the balance by 530. The gift is also passed on separately, so that
  // records can show it apart from the money paid.
  const gift = (tier?.bonus ?? 0) + money(used?.rule.subMount)
  purses[account]!.change(owner, amount + gift, 'recharged', title, { gift, orderno })
  // Only points and coupons are handed out here. A gift of another type is passed over, as the
  // bonus has already gone into the balance.
  for (const { type, number } of tier?.gifts ?? []) {
    if (type === POINTS) points.change(owner, number, 'recharged', title, { orderno })
    if (type === COUPONS) give(owner, { type: COUPON, coupon: washCoupon(number) }, '会员卡充值赠送', orderno)
  }
}

/** The changes of one account or of all. `after` is the balance of these accounts together. */
function balanceRecords(owner: Member, accountid: unknown) {
  const asked = accounts.filter(({ id }) => !accountid || id === Number(accountid))
  const changes = asked.flatMap(({ id }) => changesOf(purses[id]!, owner))
  // The `after` of a change knows only its own account, so the balance is counted anew over the
  // merged changes. They must run from oldest to newest, with the id deciding between equal times,
  // and are reversed at the end. A change of 200 in one account and then 100 in another gives 200
  // and 300.
  let balance = 0
  return changes
    .sort((one, other) => one.time.localeCompare(other.time) || one.id - other.id)
    .map(change => ({ ...change, after: (balance = roundMoney(balance + change.amount)) }))
    .reverse()
}

on(getBalanceRecordPageOrList, call => {
  const { accountid, type, startTime, endTime } = call.data
  // Filtering comes after the balances are counted, so a narrow period still shows the true
  // balance at each change. No type, or a negative one, means all types. `balance` is the change
  // without its gift.
  const found = balanceRecords(member(call), accountid)
    .filter(change => !type || Number(type) < 0 || change.type === Number(type))
    .filter(({ time }) => !startTime || (startTime <= time && time <= endTime))
    .map(({ id, name, time, amount, giving, after }) => ({
      id,
      name,
      time,
      balance: roundMoney(amount - giving),
      giving,
      balanceafter: after.toFixed(2),
    }))
  return page(found, call.data)
})

on(getHomeBanner, ({ origin }) => ({
  bottomOfBalance: [{ bannerimg: picture('banner', 'coffee'), type: 1, url: '/pages/welfare/index' }],
  topOfMall: [
    { bannerimg: picture('banner', 'points'), type: 3, url: '/pagesShop/moreproducts/thecharts' },
    { bannerimg: picture('banner', 'coffee'), type: 2, url: `${origin}/download/privacy-pointsRules.html` },
    { bannerimg: picture('banner', 'welfare'), type: '1', appId: 'wx-partner', url: 'pages/index/index' },
  ],
}))

const verified = state(() => ({ isVerified: true }))
on(getUserRealName, () => answer({ status: verified.isVerified ? 1 : 2 }))
action(
  'Members',
  'forgetRealName',
  'The real name is no longer known, which recharges take in the edition kvmr',
  () => {
    verified.isVerified = false
  },
)

// Books the whole balance as a change instead of deleting the history, so the emptying appears
// among the records.
action('Members', 'emptyFuelAccount', 'Empty the account for fuel', () => {
  const owner = memberOf('13800000001')!
  fuelAccount.change(owner, -fuelAccount.balance(owner), 'writtenDown', '账户清零')
})
