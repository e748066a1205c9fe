import {
  getCartCount,
  getMallMember,
  getMallMemberInfo,
  getMallSettings,
  getMemberSettings,
  getSavedAmount,
  logInToMall,
  saveBehavior,
} from '@/api/mallApi'
import { action } from '../control'
import { type Call, on, onPath, Refusal, state } from '../kit'
import { type Member, memberOfToken, newToken } from '../members'

const sessions = state(() => ({
  access: new Map<string, Member>(),
  refresh: new Map<string, Member>(),
  /** How many goods lie in a member's cart. */
  cart: new Map<number, number>([[1, 3]]),
}))

function openSession(who: Member) {
  const [access_token, refresh_token] = [newToken(), newToken()]
  sessions.access.set(access_token, who)
  sessions.refresh.set(refresh_token, who)
  return { role: 'member', access_token, refresh_token, memberId: who.id }
}

export const memberOfAccess = (token: unknown) => sessions.access.get(String(token))

/** The member whose bearer token came with the call; without a valid one the mall asks for a renewal. */
export function mallMember({ headers }: Call): Member {
  const found = memberOfAccess(headers.authorization?.replace('Bearer ', ''))
  if (!found) throw new Refusal('登录已过期', 266)
  return found
}

const colours = {
  subColor: '#FF8A3D',
  subLinearColor: 'linear-gradient(90deg, #FFA45C, #FF8A3D)',
  priceColor: '#FF3B1F',
}
const settings: Record<string, string> = {
  mall_store_show_is_enable: '1',
  super_is_enable: '1',
  mobile_mall_style: JSON.stringify({
    mainColor: '#FF5034',
    mainLinearColor: 'linear-gradient(90deg, #FF7A45, #FF5034)',
    mainLinearColorZero: 'linear-gradient(0deg, #FF503400, #FF5034)',
    ...colours,
  }),
}

const listed = (names: string | undefined) => (names ?? '').split(',').map(name => settings[name] ?? '')

on(logInToMall, ({ data: { token } }) => {
  const found = memberOfToken(token)
  if (!found) throw new Refusal('登录已失效，请重新登录', 257)
  return openSession(found)
})

onPath('/v3/frontLogin/oauth/token', ({ data: { refresh_token } }) => {
  const found = sessions.refresh.get(refresh_token)
  if (!found) throw new Refusal('登录已失效，请重新登录', 255)
  sessions.refresh.delete(refresh_token)
  return openSession(found)
})

on(getMallMember, call => {
  const { id, nickname, headImg } = mallMember(call)
  return { memberId: id, memberNickName: nickname, memberAvatar: headImg, isSuper: id === 2 ? 1 : 0 }
})

on(getMallMemberInfo, call => ({ memberName: mallMember(call).phone }))

on(getCartCount, call => sessions.cart.get(mallMember(call).id) ?? 0)

on(getMemberSettings, ({ data: { str } }) => listed(str).map(value => ({ value })))

on(getMallSettings, ({ data: { names } }) => listed(names))

on(getSavedAmount, ({ data: { num = 1 } }) => ({ totalAmount: Number(num) * 3.5 }))

on(saveBehavior, ({ data: { u } }) => {
  const { behaviorType, uuid } = JSON.parse(Buffer.from(u, 'base64').toString())
  if (!behaviorType || !uuid) throw new Refusal('参数错误', 255)
})

action('Mall', 'expireMallTokens', "End the mall's access tokens, which can be renewed", () => sessions.access.clear())
action('Mall', 'endMallSessions', "End the mall's sessions for good", () => {
  sessions.access.clear()
  sessions.refresh.clear()
})
