/*
 * Answers two requests for wallet records from one source, the member's history in innerWallet.
 * Each handler filters that history by comparing times as text, turns the changes into the shape
 * its caller reads, and hands them to page with the request's data. The first keeps the sign of a
 * change and adds the balance around it; the second lists payments and refunds as amounts without
 * a sign.
 */
import { getInternalWalletConsumeRecordPageApi, getWalletRecordApi } from '@/api/lzApi'
import type { Sent, WalletChangeRecord } from '@/types'
import { roundMoney } from '@/utils/money'
import { innerWallet } from '../innerWallet'
import { on, page } from '../kit'
import { member } from '../members'
import type { Change } from '../purse'

const [SPENT, RECHARGED, REFUNDED] = [1, 2, 3]

/**
 * A change without an order number gets one from its id: id 7 becomes NB20260007.
 */
const numberOf = ({ id, orderno }: Change) => orderno ?? `NB${20_260_000 + id}`

function record(change: Change): Sent<WalletChangeRecord> {
  const { id, type, amount, after, time, goods, remark } = change
  return {
    id,
    type,
    changeAmount: amount,
    beforeBalance: roundMoney(after - amount).toFixed(2),
    afterBalance: after.toFixed(2),
    serialNo: numberOf(change),
    createDatetimeStr: time,
    goodsList: goods,
    remark,
    ...(type === RECHARGED && { rechargeUnit: '澄蓝高速服务区管理有限公司' }),
  }
}

on(getInternalWalletConsumeRecordPageApi, call => {
  const { year, month = '' } = call.data
  // Without a month the prefix is just 2026-, which matches the whole year.
  const found = innerWallet.history(member(call)).filter(({ time }) => time.startsWith(`${year}-${month}`))
  return page(found.map(record), call.data)
})

on(getWalletRecordApi, call => {
  const { startTime, endTime } = call.data
  const payments = innerWallet
    .history(member(call))
    .filter(({ type }) => type === SPENT || type === REFUNDED)
    .filter(({ time }) => startTime <= time && time <= endTime)
  return page(
    payments.map(change => ({
      createDatetimeStr: change.time,
      channel: change.name,
      amount: Math.abs(change.amount).toFixed(2),
      sourceOrderNo: numberOf(change),
      type: change.type === SPENT ? 0 : 1,
    })),
    call.data,
  )
})
