import { answer, app, lz, picture, Refusal, state } from '../kit'
import { member, memberRecord } from '../members'

const labels = ['自驾游爱好者', '货车司机', '客车司机', '新能源车主', '商务出行', '亲子家庭'].map((tagName, index) => ({
  id: index + 1,
  tagName,
}))

/** The licence pictures of members who are certified as lorry drivers. */
export const licences = state<Record<number, object>>(() => ({
  2: {
    isTruckRights: 2,
    driveFace: picture('licence', 'drive-face'),
    driveBack: picture('licence', 'drive-back'),
    steerFace: picture('licence', 'steer-face'),
    steerBack: '',
  },
}))

lz({
  '/do/user/getMemberInfo': call => memberRecord(member(call)),

  '/do/user/getMemberLabelList': call => member(call) && labels,

  '/do/user/setMemberLabel'(call) {
    const chosen = labels.filter(({ id }) => call.data.tagIds?.map(Number).includes(id))
    if (!chosen.length) throw new Refusal('请选择标签')
    member(call).tags = chosen.map(({ tagName }) => tagName)
  },

  '/do/user/getMemberVerified': call => licences[member(call).id],
})

app({
  '/user/getUserRealName': call => answer({ status: member(call).name ? 1 : 2, ispassword: false }),
})
