import { action, answer, app, type Call, lz, Refusal, state } from '../kit'
import { addMember, logIn, logOut, member, type Member, memberOf, memberRecord } from '../members'

const CODE = '123456'
const CODES_A_MINUTE = 3

const sent = state(() => ({ times: new Map<string, number[]>() }))

function sendCode({ data: { phone } }: Call) {
  if (!/^1\d{10}$/.test(phone)) throw new Refusal('手机号码格式不正确')
  const now = Date.now()
  const recent = (sent.times.get(phone) ?? []).filter(time => time > now - 60_000)
  if (recent.length >= CODES_A_MINUTE) {
    throw new Refusal('验证码获取过于频繁，请稍后再试', 500, { times: Math.ceil((recent[0]! + 60_000 - now) / 1000) })
  }
  sent.times.set(phone, [...recent, now])
}

function checkCode(code: unknown) {
  if (String(code) !== CODE) throw new Refusal('验证码错误或已过期')
}

const loggedIn = (who: Member, extra: object = {}) => answer({ msg: '登录成功', token: logIn(who), ...extra })

lz({
  '/do/login/sendRegisterVerifyCode': sendCode,

  '/do/login/userPhoneLogin'({ data: { phone, password } }) {
    const found = memberOf(phone)
    if (!found) throw new Refusal('该手机号尚未注册')
    if (found.passwordHash !== password) throw new Refusal('账号或密码错误')
    return loggedIn(found)
  },

  '/do/login/userOneClickLogin'({ data: { phone, verifyCode } }) {
    checkCode(verifyCode)
    return loggedIn(memberOf(phone) ?? addMember(phone))
  },

  '/do/login/userPhoneRegister'({ data: { phone, verifyCode, password } }) {
    checkCode(verifyCode)
    if (memberOf(phone)) throw new Refusal('该手机号已注册，请直接登录')
    addMember(phone, password)
  },

  '/do/login/resetUserPassword'({ data: { phone, verifyCode, password } }) {
    checkCode(verifyCode)
    const found = memberOf(phone)
    if (!found) throw new Refusal('该手机号尚未注册')
    found.passwordHash = password
  },

  '/do/user/loginOut': ({ headers }) => void logOut(String(headers.token)),
})

app({
  '/': sendCode,

  '/user/initUserPhoneNumberByPhone'({ data: { key, phone, code, redirectPath } }) {
    if (!key) throw new Refusal('授权已失效，请重新扫码')
    checkCode(code)
    const found = memberOf(phone) ?? addMember(phone)
    return loggedIn(found, {
      data: { ...memberRecord(found), phone: found.phone },
      url: redirectPath || '/pages/home/index',
    })
  },

  '/user/userLogin'(call) {
    member(call)
    if (call.data.codeid === 'expired') throw new Refusal('二维码已失效')
  },
})

action('expireSession', 'End every login', () => void logOut())

action('login', 'Log the demo member in and show the token', ({ phone = '13800000001' }) => logIn(memberOf(phone)!))
