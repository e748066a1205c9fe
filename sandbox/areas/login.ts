/*
 * Handles sign-in, registration and password resets by phone number, with one fixed code in place
 * of a real text message. Asking for a code only records when it was asked, to limit how often;
 * the other requests check the code first and then find or add the member. A login ends in
 * loggedIn, which makes the token that later calls carry. The actions and links at the end open
 * states that are hard to reach by hand.
 */
import { sendCode, webcodeLogin, weChatRegistr } from '@/api/appApi'
import {
  appLoginLzApi,
  loginOutApi,
  resetUserPasswordApi,
  sendMsmApi,
  userOneClickLoginApi,
  userPhoneRegisterApi,
} from '@/api/lzApi'
import { action, appPage, link } from '../control'
import { answer, type Call, on, Refusal, state } from '../kit'
import { addMember, logIn, logOut, member, type Member, memberOf } from '../members'
import { memberRecord } from './member'

const CODE = '123456'
const CODES_A_MINUTE = 3

const sent = state(() => ({ times: new Map<string, number[]>() }))

function send({ data: { phone } }: Call) {
  if (!/^1\d{10}$/.test(phone)) throw new Refusal('手机号码格式不正确')
  const now = Date.now()
  // Keeps the requests of the last 60 seconds, so the limit slides along with the time and isn't
  // tied to the clock minute.
  const recent = (sent.times.get(phone) ?? []).filter(time => time > now - 60_000)
  if (recent.length >= CODES_A_MINUTE) {
    // The wait runs until the oldest request leaves the window. After requests at 0, 10 and 20
    // seconds, a fourth at 30 is told to wait 30 seconds.
    throw new Refusal('验证码获取过于频繁，请稍后再试', 500, { times: Math.ceil((recent[0]! + 60_000 - now) / 1000) })
  }
  // Refused attempts never get here, so trying again too early doesn't lengthen the wait.
  sent.times.set(phone, [...recent, now])
}

/**
 * Throws on a wrong code and returns nothing, so callers run it before they change anything.
 * String lets the code arrive as a number too.
 */
export function checkCode(code: unknown) {
  if (String(code) !== CODE) throw new Refusal('验证码错误或已过期')
}

const loggedIn = (who: Member, extra: object = {}) => answer({ msg: '登录成功', token: logIn(who), ...extra })

on(sendCode, send)
on(sendMsmApi, send)

on(appLoginLzApi, ({ data: { phone, password } }) => {
  const found = memberOf(phone)
  if (!found) throw new Refusal('该手机号尚未注册')
  // The password is compared as it was sent, with no hashing here, so it must come in the same
  // form as at registration or reset.
  if (found.passwordHash !== password) throw new Refusal('账号或密码错误')
  return loggedIn(found)
})

on(userOneClickLoginApi, ({ data: { phone, verifyCode } }) => {
  checkCode(verifyCode)
  // An unknown phone number becomes a member at once, without a password, so this request never
  // refuses a new number.
  return loggedIn(memberOf(phone) ?? addMember(phone))
})

on(userPhoneRegisterApi, ({ data: { phone, verifyCode, password } }) => {
  checkCode(verifyCode)
  if (memberOf(phone)) throw new Refusal('该手机号已注册，请直接登录')
  // No token is returned: registering doesn't log the member in.
  addMember(phone, password)
})

on(resetUserPasswordApi, ({ data: { phone, verifyCode, password } }) => {
  checkCode(verifyCode)
  const found = memberOf(phone)
  if (!found) throw new Refusal('该手机号尚未注册')
  found.passwordHash = password
})

on(loginOutApi, ({ headers }) => logOut(String(headers.token)))

on(weChatRegistr, ({ data: { key, phone, code, redirectPath } }) => {
  if (!key) throw new Refusal('授权已失效，请重新扫码')
  checkCode(code)
  // As with the one-click login, a phone number without a member gets one here.
  const found = memberOf(phone) ?? addMember(phone)
  return loggedIn(found, {
    data: { ...memberRecord(found), phone: found.phone },
    url: redirectPath || '/pages/home/index',
  })
})

on(webcodeLogin, call => {
  member(call)
  // The codeid 'expired' is a fixed value that brings up the refusal; any other passes this check.
  if (call.data.codeid === 'expired') throw new Refusal('二维码已失效')
})

action('Login', 'expireSession', 'End every login', () => void logOut())

// The phone must belong to a member, because the result of memberOf is used unchecked.
action('Login', 'login', 'Log the demo member in and show the token', ({ phone = '13800000001' }) =>
  logIn(memberOf(phone)!),
)

link('Login', 'Register through WeChat', appPage('pagesExtras/loginwechat/index', { key: 'demo' }))
link('Login', 'Confirm a login on the web', appPage('pagesExtras/loginweb/index', { codeid: 'demo' }))
link('Login', 'The form login', appPage('pagesExtras/login/index'))
link('Login', "A driver's tags", appPage('pagesExtras/login/drivertag'))
link('Login', 'The number belongs to another WeChat', appPage('pagesMember/change/index', { ident: 'demo' }))
link('Login', 'WeChat has told nothing', appPage('pagesMember/change/infoErr', { ident: 'demo' }))
link('Login', 'A frozen account', appPage('pagesMember/abnormal/index', { type: 1 }))
