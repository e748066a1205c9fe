/*
 * Serves the member's own data: editing the profile, changing the phone number, closing the
 * account, and a campaign that rewards filling in details once. Each way to a new number checks
 * its codes first and then goes through `movePhone`, which refuses a number that another member
 * holds. The app shows the presents from `campaign.rule`, but members receive those in `prizes`,
 * so the two must be changed together.
 */
import {
  changeMemberPhone,
  getJumpParam,
  getOilgasList,
  getUserIsInfo,
  participationActivities,
  updateUserPhone,
} from '@/api/appApi'
import { editBasicInfoApi, memberLogoutApi, updatePhoneApi } from '@/api/lzApi'
import type { InformationActivity, Sent } from '@/types'
import { giftCoupon } from '../couponKinds'
import { COUPON, give, POINTS, type Present } from '../gifts'
import { answer, type Call, on, Refusal, state } from '../kit'
import { member, type Member, memberOf, memberOfToken, memberWithId, removeMember } from '../members'
import { inDays } from '../times'
import { checkCode } from './login'

on(editBasicInfoApi, call => {
  const who = member(call)
  // Fields left out of the request keep their present values, while a nickname sent as blanks is
  // refused. The picture is stored under two names, which must stay equal.
  const { headImg = who.headImg, nickname = who.nickname, sex = who.sex } = call.data
  if (!nickname?.trim()) throw new Refusal('昵称不能为空')
  Object.assign(who, { headImg, headimage: headImg, nickname, sex })
  return answer({ msg: '保存成功' })
})

function movePhone(who: Member, phone: string) {
  const holder = memberOf(phone)
  // Entering one's own number again is allowed, since the holder is then the same member.
  if (holder && holder !== who) throw new Refusal('该手机号已被其他账号使用')
  who.phone = phone
}

on(updatePhoneApi, call => {
  checkCode(call.data.verifyCode)
  movePhone(member(call), call.data.phone)
  return answer({ msg: '更换成功' })
})

// Both codes must pass before the number moves; a failure in either leaves the member unchanged.
on(updateUserPhone, call => {
  checkCode(call.data.code)
  checkCode(call.data.newCode)
  movePhone(member(call), call.data.newUserPhone)
})

on(memberLogoutApi, call => removeMember(member(call)))

/** The member whom a link tells that another WeChat account has their number. The demo link tells whoever opens it. */
const memberFor = ({ data: { ident }, headers }: Call) =>
  ident === 'demo' ? (memberOfToken(headers.token) ?? memberWithId(1)) : undefined

on(getJumpParam, call => {
  // Any `ident` but `demo` finds nobody and is refused. The demo link takes the member of the
  // token, or member 1 if the token belongs to nobody.
  const who = memberFor(call)
  if (!who) throw new Refusal('链接已失效')
  return { phone: who.phone, page: '/pages/mine/index' }
})

on(changeMemberPhone, call => {
  const { data } = call
  const who = memberFor(call)
  if (!who) throw new Refusal('，链接已失效')
  checkCode(data.code)
  movePhone(who, data.phone)
  return answer({ msg: '换绑成功', data: '/pages/mine/index' })
})

const prizes: Present[] = [
  { type: POINTS, number: 50 },
  { type: COUPON, coupon: giftCoupon('现磨咖啡') },
]

const campaign: Sent<InformationActivity> = {
  pro: {
    starttime: inDays(-90).slice(0, 10),
    endtime: inDays(270).slice(0, 10),
    remark: '1. 每位会员仅可参与一次。\n2. 礼品在提交后自动发放至账户。\n3. 信息仅用于会员服务，不会提供给第三方。',
  },
  content: [
    { name: '姓名', type: 'text', isNull: true },
    { name: '性别', type: 'sex' },
    { name: '出生日期', type: 'time', isNull: true },
    { name: '车牌号', type: 'platenumber', isNull: true },
    { name: '挂车车牌号', type: 'platenumber' },
    { name: '车辆类型', type: 'platetype' },
    { name: '常用油品', type: 'oliname' },
    { name: '每年行驶（公里）', type: 'number' },
    { name: '爱车车牌', type: 'loveplate', isNull: true },
  ],
  rule: [
    { addname: '积分', number: 50, type: 2 },
    { addname: '咖啡券', number: 1, type: 4 },
  ],
}

/**
 * Holds the ids of members who have taken part, which is what limits the campaign to once each.
 */
const completed = state(() => ({ by: new Set<number>() }))

on(getUserIsInfo, () => campaign)

on(getOilgasList, () => ['0#', '92#', '95#', '98#'].map(oilsname => ({ oilsname })))

on(participationActivities, call => {
  const who = member(call)
  if (completed.by.has(who.id)) throw new Refusal('您已参与过该活动')
  const fields: InformationActivity['content'] = JSON.parse(call.data.adddata)
  if (!fields?.length) throw new Refusal('请填写资料')
  // Comes after parsing and the check for empty answers, so a failed attempt does not use up the
  // member's only chance.
  completed.by.add(who.id)
  for (const present of prizes) give(who, present, '完善资料有礼')
})
