/*
 * Answers the requests for common problems and for the complaints of members. The problems come in
 * turns from one place that everybody who asks moves on. Complaints of all members stand newest
 * first in one list, so a new one must be put in front; a member gets only their own. The control
 * action writes the fixed reply into the first record, whoever wrote it.
 */
import dayjs from 'dayjs'
import { addComplaintRecord, findCommonProblemList, findComplaintRecordPage } from '@/api/appApi'
import type { ComplaintRecord, Sent } from '@/types'
import { action } from '../control'
import { on, page, picture, Refusal, state } from '../kit'
import { member } from '../members'
import { timeText } from '../times'

const problems = [
  ['如何使用会员码？', '<p>打开首页下方的<strong>会员码</strong>，向收银员出示即可积分和抵扣。</p>'],
  ['积分什么时候到账？', '<p>支付成功后 24 小时内到账，可在「我的 - 积分」查看明细。</p>'],
  [
    '加油发票怎么开？',
    '<p>在「我的 - 站点订单」中选择订单，点击「开具发票」并填写抬头。</p><p>电子发票会发送到您的邮箱。</p>',
  ],
  ['充电桩启动失败怎么办？', '<p>请确认充电枪已插紧，再重新扫码；仍无法启动时请换一台充电桩，并告诉我们桩号。</p>'],
  [
    '服务区里的司机之家、淋浴间、洗衣房和休息舱分别在什么时间段对货车司机免费开放，需要提前预约吗？',
    `<p>认证货车司机全天免费使用，无需预约。</p><p><img src="${picture('room', '司机之家1')}"></p>`,
  ],
  ['丢了东西怎么找？', '<p>先在「失物招领」里查找，没有的话可以登记失物，找到后工作人员会与您联系。</p>'],
  ['怎样更换手机号？', '<p>在「设置」中选择手机号码，按提示验证新旧手机号。</p>'],
  ['优惠券为什么不能用？', '<p>请查看优惠券的适用门店、使用时间和最低消费金额。</p>'],
]
const AT_A_TIME = 5

/** Each request gets the next five problems, and after the last one the first ones again. */
const turn = state(() => ({ next: 0 }))

// The list is doubled because `slice` doesn't wrap around. With eight problems and `from` at 5,
// the slice from 5 to 10 gives the last three and the first two, and the next turn starts at (5 +
// 5) % 8 = 2.
on(findCommonProblemList, () => {
  const from = turn.next
  turn.next = (from + AT_A_TIME) % problems.length
  return [...problems, ...problems]
    .slice(from, from + AT_A_TIME)
    .map(([common_problem = '', value = '']) => ({ common_problem, value }))
})

const reply = '感谢您的反馈，我们已安排工作人员核实处理，给您带来不便深表歉意。'

const complaints = state<{ who: number; record: Sent<ComplaintRecord> }[]>(() => [
  {
    who: 1,
    record: {
      type: '现场环境',
      createTime: dayjs().subtract(9, 'day').format('YYYY-MM-DD 18:20:00'),
      tagName: '淋浴间,母婴室',
      issue: '三个淋浴间只有一个有热水，母婴室也没开暖气，孩子冻得直哭。',
      imageJson: JSON.stringify([picture('room', '淋浴间'), picture('room', '母婴室')]),
      reply,
    },
  },
  {
    who: 1,
    record: {
      type: '价格问题',
      createTime: dayjs().subtract(40, 'day').format('YYYY-MM-DD 12:05:00'),
      issue: '便利店的矿泉水比市区贵。',
      reply: '服务区商品与市区同价，已要求门店当场整改，差价已退回。',
    },
  },
])

on(findComplaintRecordPage, call => {
  const { id } = member(call)
  const own = complaints.filter(({ who }) => who === id).map(({ record }) => record)
  return page(own, call.data)
})

// Type and text are required, pictures are not. The record has no `reply` until the control action
// adds one.
on(addComplaintRecord, call => {
  const { id } = member(call)
  const { type, issue, imageJson } = call.data
  if (!type || !issue) throw new Refusal('请填写反馈内容')
  const createTime = timeText()
  complaints.unshift({ who: id, record: { type, issue, imageJson, createTime } })
})

action('Member services', 'answerFeedback', 'The newest feedback gets its reply', () => {
  const newest = complaints[0]
  if (newest) newest.record.reply = reply
  return newest?.record.issue
})
