import dayjs from 'dayjs'
import { getInternalWalletConsumeRecordPageApi, getWalletRecordApi } from '@/api/lzApi'
import type { Sent, WalletChangeRecord } from '@/types'
import { on, page } from '../kit'
import { member } from '../members'
import { purse } from './memberCode'

const CHANGES = 46
const SPENT = 1

const goods = [
  [
    { goodsName: '羊肉抓饭', quantity: 1 },
    { goodsName: '咸奶茶', quantity: 2 },
  ],
  [{ goodsName: '大盘鸡', quantity: 1 }],
]

/** What has happened in the wallet until its present balance, the newest first. */
function changes(balance: number): Sent<WalletChangeRecord>[] {
  let after = balance
  return Array.from({ length: CHANGES }, (_, index) => {
    const type = [1, 1, 3, 1, 2, 1, 4][index % 7]!
    const change = { 1: -(18 + (index % 5) * 7.5), 2: 100, 3: 18, 4: -0.5 }[type]!
    const before = Math.round((after - change) * 100) / 100
    const record: Sent<WalletChangeRecord> = {
      id: 7000 + index,
      type,
      changeAmount: change,
      beforeBalance: before.toFixed(2),
      afterBalance: after.toFixed(2),
      serialNo: `NB${20260000 + index}`,
      createDatetimeStr: dayjs()
        .subtract(index * 9, 'day')
        .format('YYYY-MM-DD HH:mm:ss'),
      ...(type === SPENT && { goodsList: goods[index % 2] }),
      ...(type === 2 && { rechargeUnit: '澄蓝高速服务区管理有限公司' }),
      ...(type === 4 && { remark: '补扣上月差额' }),
    }
    after = before
    return record
  })
}

const changesOf = (call: Parameters<typeof member>[0]) => {
  const owner = member(call)
  return owner.isInsideUser || owner.isKeyAccountUser ? changes(purse(owner).inside) : []
}

on(getInternalWalletConsumeRecordPageApi, call => {
  const { year, month = '' } = call.data
  return page(
    changesOf(call).filter(({ createDatetimeStr = '' }) => createDatetimeStr.startsWith(`${year}-${month}`)),
    call.data,
  )
})

on(getWalletRecordApi, call => {
  const { startTime, endTime } = call.data
  const payments = changesOf(call)
    .filter(({ type }) => type === 1 || type === 3)
    .filter(({ createDatetimeStr = '' }) => startTime <= createDatetimeStr && createDatetimeStr <= endTime)
  return page(
    payments.map(({ createDatetimeStr, changeAmount, serialNo, type }) => ({
      createDatetimeStr,
      channel: '途憩食堂',
      amount: Math.abs(Number(changeAmount)).toFixed(2),
      sourceOrderNo: serialNo,
      type: type === 1 ? 0 : 1,
    })),
    call.data,
  )
})
