/*
 * Issues the codes that members show at a till, and plays the till that uses them up. `issue` puts
 * each code into `issued.codes` with its owner, kind and end, and the `useCode` action later looks
 * it up there and charges the account that the kind stands for. Codes of coupons take another path
 * and move no money. The remaining handlers send balances, pictures of codes, spending limits and
 * advertisements.
 */
import { getUserQRCode } from '@/api/appApi'
import {
  checkUserQrCodeExistsApi,
  findAdvertisingListApi,
  generateUserQrCodeDataApi,
  getInternalWalletConsumeLimitStoresApi,
  getMemberCapitalApi,
  getMemberDynamicCodeApi,
  getStrQRImageApi,
} from '@/api/lzApi'
import type { Advertisement, Sent, WalletLimit } from '@/types'
import { action } from '../control'
import { couponWithCode, spendCoupon } from '../coupons'
import { payFromCards } from '../giftCards'
import { innerWallet } from '../innerWallet'
import { answer, type Call, on, picture, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member } from '../members'
import { networkCoupons, usableCoupon, usableCoupons } from '../networkCoupons'
import { newId, newNumber } from '../numbers'
import { barcode, qrCode } from '../pictures/codes'
import { points, rewardPayment } from '../points'
import { timeText } from '../times'

/**
 * The kind decides both the first two digits of a code and who pays: the member card, the internal
 * wallet or the gift cards.
 */
type Kind = 'member' | 'wallet' | 'gift'

/**
 * Six minutes in milliseconds. An expired code can stay in the map, but `valid` no longer accepts
 * it.
 */
const LIFE = 6 * 60_000

/**
 * Holds what the till needs, since a scan brings only the code and no login.
 */
interface Issued {
  owner: Member
  kind: Kind
  /** The token of the login for which the code was made. */
  token: unknown
  /**
   * Milliseconds as in `Date.now()`; at this very moment the code has already expired.
   */
  until: number
}
const issued = state(() => ({ codes: new Map<string, Issued>() }))

/** Makes a new code. The phone's earlier code of the same kind is no longer valid. */
function issue(call: Call, kind: Kind): string {
  const owner = member(call)
  const { token } = call.headers
  // The token is compared and not the member, so a second phone of the same member keeps its own
  // code. Deleting entries while looping over a `Map` is allowed.
  for (const [code, known] of issued.codes) if (known.token === token && known.kind === kind) issued.codes.delete(code)
  // The last three digits tell apart what is issued in the same millisecond.
  const code = { member: '10', wallet: '20', gift: '30' }[kind] + String(Date.now()) + (100 + (newId() % 900))
  // Two digits for the kind, thirteen for the time and three from 100 to 999 make 18 digits. A
  // `newId()` of 905 gives the ending 105.
  issued.codes.set(code, { owner, kind, token, until: Date.now() + LIFE })
  return code
}

/**
 * An unknown code counts as one that ended at 0, so it is not valid.
 */
const valid = (code: string) => (issued.codes.get(code)?.until ?? 0) > Date.now()

/**
 * The two limits differ in form on purpose of variety: the type is once a number and once a text,
 * and the second has no `goodsClassifyNames`.
 */
const limits: Sent<WalletLimit>[] = [
  {
    id: 1,
    limitName: '员工餐饮补贴',
    storeLimitType: 1,
    storeClassifyNames: ['餐饮', '便利店'],
    storeNames: ['途憩食堂', '丝路面馆', '驿站便利'],
    goodsClassifyNames: ['烟酒'],
  },
  { id: 2, limitName: '节日福利', storeLimitType: '2', storeClassifyNames: [], storeNames: ['加油站便利店'] },
]

const advertisements: Sent<Advertisement>[] = [
  { pictureUrl: picture('banner', 'coffee'), type: 1, url: '/pagesLz/coupon/list' },
  { pictureUrl: picture('banner', 'charging'), type: '3', appId: 'wx-tongheng', url: 'pages/index/index' },
]

on(getMemberDynamicCodeApi, call => issue(call, 'member'))

on(generateUserQrCodeDataApi, call => {
  const owner = member(call)
  // Only card type 1, as number or text, means the wallet; any other or missing value means gift
  // cards.
  const kind = Number(call.data.cardType) === 1 ? 'wallet' : 'gift'
  // Checked before `issue`, so a refusal leaves the earlier code in place.
  if (kind === 'wallet' && !owner.isInsideUser && !owner.isKeyAccountUser) throw new Refusal('您没有内部钱包')
  return { payCode: issue(call, kind) }
})

// Turns false when the code has expired, was spent, or was replaced by a newer one.
on(checkUserQrCodeExistsApi, ({ data }) => ({ exists: valid(String(data.qrCode)) }))

on(getStrQRImageApi, ({ data: { data, isQrCode, isBarCode } }) => {
  const text = String(data ?? '')
  if (!text) throw new Refusal('内容不能为空')
  // The flags pass through `Number` because the text '0' would count as true. Both pictures can be
  // asked for at once.
  return {
    qrCode: Number(isQrCode) ? qrCode(text) : undefined,
    barCode: Number(isBarCode) ? barcode(text) : undefined,
  }
})

on(getMemberCapitalApi, call => {
  const owner = member(call)
  // Only the internal balance is a text with two decimals, such as '12.50'.
  return {
    insideBalance: innerWallet.balance(owner).toFixed(2),
    walletBalance: card.balance(owner),
    couponNum: usableCoupons(owner).length,
    integral: points.balance(owner),
  }
})

on(getInternalWalletConsumeLimitStoresApi, () =>
  answer({ hasLimit: true, defaultDisplay: limits[0], fullList: limits }),
)

on(findAdvertisingListApi, () => advertisements)

on(getUserQRCode, call => {
  const owner = member(call)
  // The kind is the same as for `getMemberDynamicCodeApi`, so a code from either request replaces
  // the one from the other.
  const code = issue(call, 'member')
  return answer({
    data: `data:image/png;base64,${qrCode(code)}`,
    barQrCode: code,
    balance: card.balance(owner),
    integral: points.balance(owner),
  })
})

/** Uses up the coupon with this code. Returns false if no coupon has it. */
function spendCouponWith(code: string): boolean {
  // Coupons on the card are tried first, then network coupons. The latter stay in their list and
  // are marked by the time of use.
  const onCard = couponWithCode(code)
  if (onCard) spendCoupon(onCard)
  else if (networkCoupons.some(coupon => coupon.code === code)) usableCoupon(code).usedAt = timeText()
  else return false
  return true
}

action('Member code', 'useCode', "The shop's scanner uses up the code", ({ code, amount = 28.5 }) => {
  // A coupon's code ends the action here: the amount is not charged and no points are given.
  if (code && spendCouponWith(code)) return code
  // A `Map` keeps the order of insertion, so the last key is the newest code. It is used when no
  // code was given.
  const newest = [...issued.codes.keys()].at(-1)
  const used = code ?? newest
  // Without any issued code `used` is undefined, which is refused here as well. After this check
  // the entry surely exists.
  if (!valid(used)) throw new Refusal('付款码无效或已过期')
  const { owner, kind } = issued.codes.get(used)!
  const pay = { member: card.pay, wallet: innerWallet.pay, gift: payFromCards }[kind]
  const bill = { title: '门店消费', orderno: newNumber('MD') }
  // Payment comes before the points and before the deletion, so if it throws, nothing is rewarded
  // and the code can be tried again.
  pay(owner, amount, bill)
  // Paying with gift cards earns no points.
  if (kind !== 'gift') rewardPayment(owner, amount, bill)
  // Makes the code good for one payment only.
  issued.codes.delete(used)
  return used
})
