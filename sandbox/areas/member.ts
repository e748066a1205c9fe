import { findVirtualCard } from '@/api/appApi'
import { getMemberInfoApi, getMemberLabelListApi, getMemberVerifiedApi, setMemberLabelApi } from '@/api/lzApi'
import type { MemberVerified, Sent } from '@/types'
import { on, picture, Refusal, state } from '../kit'
import { member, memberRecord } from '../members'
import { purse } from './memberCode'

const labels = ['自驾游爱好者', '货车司机', '客车司机', '新能源车主', '商务出行', '亲子家庭'].map((tagName, index) => ({
  id: index + 1,
  tagName,
}))

/** The licence pictures of members who are certified as lorry drivers. */
export const licences = state<Record<number, Sent<MemberVerified>>>(() => ({
  2: {
    isTruckRights: 2,
    driveFace: picture('licence', 'drive-face'),
    driveBack: picture('licence', 'drive-back'),
    steerFace: picture('licence', 'steer-face'),
    steerBack: '',
  },
}))

on(getMemberInfoApi, call => {
  const owner = member(call)
  return { ...memberRecord(owner), walletBalance: purse(owner).inside.toFixed(2) }
})

on(findVirtualCard, call => {
  const { ucardid, cardid, integral } = member(call)
  return [{ id: ucardid, cardid, integral }]
})

on(getMemberLabelListApi, call => member(call) && labels)

on(setMemberLabelApi, call => {
  const chosen = labels.filter(({ id }) => call.data.tagIds?.map(Number).includes(id))
  if (!chosen.length) throw new Refusal('请选择标签')
  member(call).tags = chosen.map(({ tagName }) => tagName)
})

on(getMemberVerifiedApi, call => licences[member(call).id])
