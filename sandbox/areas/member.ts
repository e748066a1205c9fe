/*
 * Answers what the mini program asks about the member who makes the call: the record, the card,
 * the chosen labels and the licence pictures. Each handler finds the member through `member(call)`
 * and puts the answer together from the balances at that moment. Labels are written to the member
 * itself, so the next record shows them.
 */
import { findVirtualCard } from '@/api/appApi'
import { getMemberInfoApi, getMemberLabelListApi, getMemberVerifiedApi, setMemberLabelApi } from '@/api/lzApi'
import { phoneLetters } from '@/settings'
import type { MemberVerified, Sent } from '@/types'
import { innerWallet } from '../innerWallet'
import { on, picture, Refusal, state } from '../kit'
import { member, type Member } from '../members'
import { points } from '../points'
import { isRunning, membershipTerms } from '../terms'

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

/** The record as the member query sends it, with the phone in letters. */
export const memberRecord = (who: Member) => ({
  ...who,
  phone: who.phone.replace(/\d/g, digit => phoneLetters[Number(digit)]!),
  passwordHash: undefined,
  integral: who.isInsideUser ? String(points.balance(who)) : points.balance(who),
  walletBalance: innerWallet.balance(who).toFixed(2),
  isPaidUser: isRunning(membershipTerms(who)),
})

on(getMemberInfoApi, call => memberRecord(member(call)))

on(findVirtualCard, call => {
  const owner = member(call)
  // The card goes out as a list with one entry, and its points are read anew for each call.
  return [{ id: owner.ucardid, cardid: owner.cardid, integral: points.balance(owner) }]
})

// The member is looked up before the labels are sent, although the list is the same for everyone.
on(getMemberLabelListApi, call => member(call) && labels)

on(setMemberLabelApi, call => {
  // Ids may come as texts. Unknown ones are ignored and doubles count once, because the filter
  // runs over the labels: ['3', '1', '1'] gives labels 1 and 3, in that order.
  const chosen = labels.filter(({ id }) => call.data.tagIds?.map(Number).includes(id))
  // Missing `tagIds` end here too, so a member's labels cannot be emptied this way.
  if (!chosen.length) throw new Refusal('请选择标签')
  // Replaces the earlier choice, and keeps the names instead of the ids.
  member(call).tags = chosen.map(({ tagName }) => tagName)
})

// Undefined for a member without an entry; at the start only member 2 has one.
on(getMemberVerifiedApi, call => licences[member(call).id])
