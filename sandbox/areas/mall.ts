/*
 * Signs members in to the mall with a session of its own, and serves the mall's settings. A login
 * token is exchanged for an access token and a refresh token, kept in two maps that lead to the
 * member. Other areas find the caller through `mallMember`, or `mallVisitor` where guests are
 * welcome. Once an access token is gone, the refresh token buys a new pair, so the two maps can be
 * emptied separately to play both kinds of expiry.
 */
import {
  getMallMember,
  getMallMemberInfo,
  getMallSettings,
  getMemberSettings,
  logInToMall,
  saveBehavior,
} from '@/api/mallApi'
import { action } from '../control'
import { type Call, on, onPath, Refusal, state } from '../kit'
import { HIGHEST_SHARE, LOWEST_SUM, POINTS_PER_YUAN } from '../mall/prices'
import { isSuper } from '../mall/stock'
import { type Member, memberOfToken, newToken } from '../members'

const sessions = state(() => ({
  access: new Map<string, Member>(),
  refresh: new Map<string, Member>(),
}))

/**
 * Adds a new pair and leaves earlier ones alone, so a member can have several sessions at a time.
 */
function openSession(who: Member) {
  const [access_token, refresh_token] = [newToken(), newToken()]
  sessions.access.set(access_token, who)
  sessions.refresh.set(refresh_token, who)
  return { role: 'member', access_token, refresh_token, memberId: who.id }
}

export const memberOfAccess = (token: unknown) => sessions.access.get(String(token))

/** The member whose bearer token came with the call, or nobody: a guest. */
export const mallVisitor = ({ headers }: Call) => memberOfAccess(headers.authorization?.replace('Bearer ', ''))

/** The member who calls. Without a valid token, the answer is 266, and the app renews the token. */
export function mallMember(call: Call): Member {
  const found = mallVisitor(call)
  if (!found) throw new Refusal('登录已过期', 266)
  return found
}

const colours = {
  subColor: '#FF8A3D',
  subLinearColor: 'linear-gradient(90deg, #FFA45C, #FF8A3D)',
  priceColor: '#FF5C3A',
}
/**
 * All values are texts, even the switches and the style, which is JSON within a text. The numbers
 * for points come from the constants in `mall/prices`, so that the app is told the same values.
 */
const settings = state<Record<string, string>>(() => ({
  /** "1" hides all shops. */
  mall_store_show_is_enable: '0',
  super_is_enable: '1',
  integral_cash_out_is_enable: '1',
  integral_conversion_ratio: String(POINTS_PER_YUAN),
  integral_use_lowest_amount: String(LOWEST_SUM),
  integral_max_deduct_rate: String(HIGHEST_SHARE),
  hot_search_words: '若羌灰枣,车载冰箱,自热米饭,冰糖心苹果,行车记录仪,蜂蜜',
  mobile_mall_style: JSON.stringify({
    mainColor: '#FF5034',
    mainLinearColor: 'linear-gradient(90deg, #FF7A45, #FF5034)',
    mainLinearColorZero: 'linear-gradient(0deg, #FF503400, #FF5034)',
    ...colours,
  }),
}))

/**
 * Keeps the order of the names and gives an empty text for an unknown one, because callers match
 * values to names by position. Dropping unknown names would shift the rest.
 */
const listed = (names: string | undefined) => (names ?? '').split(',').map(name => settings[name] ?? '')

on(logInToMall, ({ data: { token } }) => {
  const found = memberOfToken(token)
  if (!found) throw new Refusal('登录已失效，请重新登录', 257)
  return openSession(found)
})

onPath('/v3/frontLogin/oauth/token', ({ data: { refresh_token } }) => {
  const found = sessions.refresh.get(refresh_token)
  if (!found) throw new Refusal('登录已失效，请重新登录', 255)
  // A refresh token works once: it is deleted before the new pair is made, and using it again
  // gives 255.
  sessions.refresh.delete(refresh_token)
  return openSession(found)
})

on(getMallMember, call => {
  const who = mallMember(call)
  const { id, nickname, headImg } = who
  return { memberId: id, memberNickName: nickname, memberAvatar: headImg, isSuper: isSuper(who) ? 1 : 0 }
})

on(getMallMemberInfo, call => ({ memberName: mallMember(call).phone }))

on(getMemberSettings, ({ data: { str } }) => listed(str).map(value => ({ value })))

on(getMallSettings, ({ data: { names } }) => listed(names))

on(saveBehavior, ({ data: { u } }) => {
  // `u` is JSON in Base64. A text that can't be parsed throws before the check of the two fields.
  const { behaviorType, uuid } = JSON.parse(Buffer.from(u, 'base64').toString())
  if (!behaviorType || !uuid) throw new Refusal('参数错误', 255)
})

// The refresh tokens stay, so the next call gets 266 and a renewal succeeds. The action below
// clears both maps, and then the renewal fails with 255 as well.
action('Mall', 'expireMallTokens', "End the mall's access tokens, which can be renewed", () => sessions.access.clear())
action('Mall', 'endMallSessions', "End the mall's sessions for good", () => {
  sessions.access.clear()
  sessions.refresh.clear()
})
action('Mall', 'hideShops', 'Hide all shops', () => void (settings.mall_store_show_is_enable = '1'))
