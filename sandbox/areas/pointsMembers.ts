/*
 * Keeps the accounts that members of the app have with the points shop, and lets those without one
 * register. `wxLogin` either logs a member in or refuses with a temporary token and openid, under
 * which it remembers who asked. The registration sends both back with the filled-in fields, and
 * turns the entry into an account. The page about the member works in either case, with counts
 * taken from orders, points, card and coupons.
 */
import { getLoginInitConfig, getMemberInfo, wxLogin } from '@/api/shopApi'
import type { RegistrationField, Sent } from '@/types'
import { storeCouponsOf, USABLE } from '../coupons'
import { action } from '../control'
import { answer, on, onPath, Refusal, state } from '../kit'
import { card } from '../memberCard'
import { logIn, member, type Member, memberOf, newToken } from '../members'
import { type Order, ownOrders } from '../orders'
import { points } from '../points'
import { ASKED } from '../pointsSales'

const accounts = state(() => ({
  /** The names under which members have an account with the points shop, by their ids. Whoever joins the app has none. */
  names: new Map([
    [1, '林晓路'],
    [2, '马天成'],
  ]),
  /** Members who have come through WeChat but not registered yet, by the token that they need for the registration. */
  registrations: new Map<string, { owner: Member; openid: string }>(),
}))

/**
 * Orders that the member picks up are left out, so none of the three counts below includes them.
 */
const deliveriesOf = (owner: Member) =>
  ownOrders(owner, (order): order is Order<'goods'> => order.kind === 'goods').filter(
    ({ details }) => !details.isPickedUp,
  )

on(getMemberInfo, call => {
  const owner = member(call)
  const deliveries = deliveriesOf(owner)
  // Undefined for a member without an account. The answer then has the balances and counts but no
  // id, name or phone.
  const linkName = accounts.names.get(owner.id)
  const account = linkName && { id: 66_000 + owner.id, head: owner.headImg, linkName, linkPhone: owner.phone }
  // An order can be in two counts: one that is paid, not done and waiting for a refund raises both
  // the second and the third.
  return {
    ...(account || {}),
    historyTotalPoints: points.balance(owner),
    presentBalance: card.balance(owner).toFixed(2),
    couponNum: storeCouponsOf(owner, USABLE).length,
    orderOnlinedistributionNotPayNumber: deliveries.filter(({ state }) => ['unpaid', 'paying'].includes(state)).length,
    orderOnlinedistributionPayNumber: deliveries.filter(({ state, details }) => state === 'paid' && !details.isDone)
      .length,
    refundCount: deliveries.filter(({ details }) => details.refund?.state === ASKED).length,
  }
})

const NO_ACCOUNT = 5054

on(wxLogin, call => {
  const owner = member(call)
  if (accounts.names.has(owner.id)) return answer({ token: logIn(owner) })
  const [token, openid] = [newToken(), `o${newToken()}`]
  accounts.registrations.set(token, { owner, openid })
  // The refusal carries the token and openid, because the app needs them for the registration. The
  // entry must be stored before this line throws.
  throw new Refusal('您还没有积分商城账户，请先注册', NO_ACCOUNT, { token, openid })
})

/**
 * The list isn't in the order of `sort`, and one of these values is a string, so the app can't
 * rely on either.
 */
const fields: Sent<RegistrationField>[] = [
  { name: '车牌号', type: 'plateNumber', sort: 6, value: '' },
  { name: '姓名', type: 'name', sort: 1, value: '' },
  { name: '性别', type: 'sex', sort: 2, value: '' },
  { name: '身份证号', type: 'idCard', sort: 3, value: '' },
  { name: '出生日期', type: 'birthday', sort: 4, value: '' },
  { name: '常用油品', type: 'oil', sort: '5', value: '' },
  // The app doesn't know this type, and leaves the field out.
  { name: '会员签名', type: 'signature', sort: 7, value: '' },
]

on(getLoginInitConfig, () => ({ data: fields, privacy_agreement: true, user_agreement: true }))

onPath('/api/store/do/app/appLogin/initUserPhoneNumber', ({ headers, data: { data, iv, openid, userInfo } }) => {
  // Here the header holds the temporary token from `wxLogin`, not that of a member who is logged
  // in.
  const token = String(headers.token)
  const registration = accounts.registrations.get(token)
  if (registration?.openid !== openid) throw new Refusal('授权已失效，请重新登录')
  if (!data || !iv) throw new Refusal('手机号获取失败，请重新授权')
  // The form arrives as JSON text with a list of fields. It becomes an object by type, so that the
  // entry with the type `name` is read as `told.name`.
  const told = Object.fromEntries((JSON.parse(userInfo) as RegistrationField[]).map(({ type, value }) => [type, value]))
  // Asks for 17 digits and then a digit or a capital X, without working out the check digit. It
  // comes before the deletion below, so a member with a typing error can send the form again with
  // the same token.
  if (!/^\d{17}[\dX]$/.test(told.idCard ?? '')) throw new Refusal('身份证号有误，请核对后重新提交')
  // The token works for one registration. From the next line on, `wxLogin` finds the name and logs
  // the member in directly.
  accounts.registrations.delete(token)
  accounts.names.set(registration!.owner.id, told.name)
  return { token: logIn(registration!.owner) }
})

action(
  'Points shop',
  'joinPointsShop',
  'A member opens an account in the mini program',
  ({ phone = '13800000001' }) => {
    // A shortcut past the form, with the nickname as the account's name. For a member who already
    // has an account it replaces the name.
    const { id, nickname } = memberOf(phone)!
    accounts.names.set(id, nickname!)
  },
)
