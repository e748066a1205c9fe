import dayjs from 'dayjs'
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
import { buildConfig } from '@/settings'
import type { BalanceRecord, PayMsg, RechargeAccount, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { action } from '../control'
import { addCoupon, couponsOf, couponStatus, spendCoupon, USABLE } from '../coupons'
import { answer, type Call, on, page, picture, Refusal, state } from '../kit'
import { member, type Member, memberOf } from '../members'
import { addOrder, orderOf, payRequest, whenPaid } from '../orders'
import { changePoints, RECHARGED as RECHARGED_POINTS } from '../points'
import { purse } from './memberCode'

/** The edition qvx knows by the account how much may be recharged. */
const [GENERAL, FUEL] = [1, buildConfig.system === 'qvx' ? 386 : 2]
const [SPENT, RECHARGED] = [0, 1]
/** What a card may hold. */
const MOST = 5000

/** What is on the account for fuel, and what is left of gifts; the general account is the member's purse. */
const fuelAccounts = state<Record<number, { balance: number; give: number }>>(() => ({ 1: { balance: 260, give: 15 } }))
const fuelAccount = ({ id }: Member) => (fuelAccounts[id] ??= { balance: 0, give: 0 })

interface Change {
  accountid: number
  type: number
  record: Sent<BalanceRecord>
}
const changes = state<Record<number, Change[]>>(() => ({}))

const time = (daysAgo: number) => dayjs().subtract(daysAgo, 'day').format('YYYY-MM-DD HH:mm:ss')

const heldBy = (owner: Member) => {
  const { balance, give } = fuelAccount(owner)
  return purse(owner).wallet + balance + give
}

/** What has led to the balance of today, the newest first. */
function pastChanges(owner: Member): Change[] {
  let left = heldBy(owner)
  return Array.from({ length: 24 }, (_, index) => {
    const isRecharge = index % 4 === 3
    const balance = isRecharge ? 200 : -(70 + index * 3)
    const giving = index % 8 === 3 ? 10 : index % 4 === 1 ? -5 : 0
    const balanceafter = left.toFixed(2)
    left -= balance + giving
    return {
      accountid: index % 3 ? FUEL : GENERAL,
      type: isRecharge ? RECHARGED : SPENT,
      record: {
        id: 600 + index,
        name: isRecharge ? '会员卡充值' : '加油消费',
        time: time(1 + index * 11),
        balance,
        giving,
        balanceafter,
      },
    }
  })
}

const changesOf = (owner: Member) => (changes[owner.id] ??= pastChanges(owner))

const money = (text: unknown) => Number(text) || 0

/** What a recharge brings beside the money. */
const [POINTS, COUPONS] = [1, 2]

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

const accounts: (Sent<RechargeAccount> & { id: number })[] = [
  { id: GENERAL, name: '通用账户', oils: [], list: [] },
  {
    id: FUEL,
    name: '加油账户',
    oils: [{ oil: '92#' }, { oil: '95#' }],
    list: [
      [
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
      ],
    ],
  },
]

on(findAllRechargeGiveActivityAll, ({ data: { accountid } }) =>
  accounts.filter(({ id }) => !accountid || id === Number(accountid)),
)

on(findMyUserCardDetails, call => {
  const owner = member(call)
  const { balance, give } = fuelAccount(owner)
  const { wallet } = purse(owner)
  return {
    balance: roundMoney(wallet + balance),
    givesurplusquota: give,
    cardAccounts: [
      {
        id: FUEL,
        name: '加油账户',
        oils: [{ oilsidentifier: '92#' }, { oilsidentifier: '95#' }],
        isrecharge: 1,
        minRechargeDoor: 100,
      },
      { id: GENERAL, name: '通用账户', oils: [], isrecharge: 0 },
    ],
    balanceAccounts: [
      { accountid: GENERAL, balance: wallet.toFixed(2), give: 0 },
      { accountid: FUEL, balance, give },
    ],
    isOpenBalanceCheck: 1,
    maxBalance: MOST,
  }
})

const RECHARGE = 3

/** The coupons on the member's card that add to a recharge. */
const couponsFor = (call: Call) =>
  couponsOf(member(call)).filter(
    coupon => Number(coupon.pattern) === RECHARGE && couponStatus(coupon) === USABLE && coupon.rules?.length,
  )

on(getUserCoupons, call =>
  couponsFor(call)
    .map(({ ucid, name, rules: [rule] = [], useStartTime, useEndTime }) => ({
      id: ucid,
      name,
      subMount: rule?.subMount,
      useMount: rule?.useMount,
      startTime: useStartTime,
      endTime: useEndTime,
      isrecharge: rule?.ispays,
    }))
    .filter(({ useMount }) => money(useMount) <= money(call.data.mount)),
)

on(createAddUserBalanceOrder, call => {
  const owner = member(call)
  const { money: sent, accountid, rechargeid, usercouponid } = call.data
  const amount = money(sent)
  if (!(amount > 0)) throw new Refusal('充值金额有误')
  if (heldBy(owner) + amount > MOST) throw new Refusal('账户余额超过上限', 20001)
  const offered = accounts
    .flatMap(({ list = [] }) => list.flat())
    .find(({ detailid }) => detailid === Number(rechargeid))
  const times = offered?.detail ? Math.floor(amount / money(offered.threshold)) : 1
  const coupon = couponsFor(call).find(({ ucid }) => ucid === Number(usercouponid))
  const order = addOrder({
    kind: 'topUp',
    owner,
    title: '会员卡充值',
    amount,
    details: {
      account: Number(accountid),
      gift: money(offered?.sendmoney) * times + money(coupon?.rules?.[0]?.subMount),
      coupon: coupon?.ucid,
      extras: offered?.addsss,
    },
  })
  return order.orderno
})

on(rechargePay, call => {
  const { data } = payRequest(orderOf(call, 'topUp'), '微信').fields as { data?: Sent<PayMsg> }
  return data ?? null
})

on(getOrderIsPay, call => answer({ code: orderOf(call, 'topUp').state === 'paid' ? '9000' : '9001' }))

whenPaid.topUp = ({ owner, amount, details: { account, gift, coupon, extras = [] } }) => {
  const known = changesOf(owner)
  const fuel = fuelAccount(owner)
  if (account === FUEL) fuel.balance = roundMoney(fuel.balance + amount)
  else purse(owner).wallet = roundMoney(purse(owner).wallet + amount)
  fuel.give = roundMoney(fuel.give + gift)
  known.unshift({
    accountid: account,
    type: RECHARGED,
    record: {
      id: 700 + known.length,
      name: '会员卡充值',
      time: time(0),
      balance: amount,
      giving: gift,
      balanceafter: roundMoney(heldBy(owner)),
    },
  })
  const used = couponsOf(owner).find(({ ucid }) => ucid === coupon)
  if (used) spendCoupon(used)
  for (const { type, name, number } of extras) {
    if (type === POINTS) changePoints(owner, Number(number), RECHARGED_POINTS, '会员卡充值')
    if (type === COUPONS) addCoupon(owner, { name, pattern: 6, state: 1, canusecount: number })
  }
}

on(getBalanceRecordPageOrList, call => {
  const { accountid, type, startTime, endTime } = call.data
  const found = changesOf(member(call))
    .filter(change => !accountid || change.accountid === Number(accountid))
    .filter(change => !type || Number(type) < 0 || change.type === Number(type))
    .map(({ record }) => record)
    .filter(({ time = '' }) => !startTime || (startTime <= time && time <= endTime))
  return page(found, call.data)
})

on(getHomeBanner, () => ({
  bottomOfBalance: [{ bannerimg: picture('banner', 'coffee'), type: 1, url: '/pages/welfare/index' }],
}))

const verified = state(() => ({ isVerified: true }))
on(getUserRealName, () => answer({ status: verified.isVerified ? 1 : 2 }))
action('Members', 'forgetRealName', 'The edition kvmr no longer knows the real name', () => {
  verified.isVerified = false
})

action('Members', 'emptyFuelAccount', 'Empty the account for fuel', () => {
  fuelAccounts[memberOf('13800000001')!.id] = { balance: 0, give: 0 }
})
