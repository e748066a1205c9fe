/*
 * Turns a wallet change into the texts of a list row. The record's type selects the name, the
 * title and the detail lines, with fallbacks where fields are missing. Sign and digits of the
 * amount are found separately and joined at the end.
 */
import type { WalletChangeRecord } from '@/types'
import { failureText } from '@/utils/failures'
import { toFixed } from '@/utils/money'
import { hasValue, isNumeric, num } from '@/utils/values'

const [SPENT, RECHARGED, REFUNDED, ADJUSTED] = [1, 2, 3, 4]

const kinds: Record<number, { name: string; title: (number: string) => string }> = {
  [SPENT]: { name: '消费', title: number => (number ? `订单支付：${number}` : '订单支付') },
  [RECHARGED]: { name: '充值', title: () => '内部钱包充值' },
  [REFUNDED]: { name: '退款', title: number => (number ? `订单退款：${number}` : '订单退款') },
  [ADJUSTED]: { name: '调账', title: () => '余额调账' },
}

const unsigned = (text: string) => text.replace(/^[+-]/, '')

/**
 * Gives the amount without a sign, because the caller adds one. `amount` wins over `changeAmount`;
 * a `changeAmount` of -8 gives "8", "12.50" gives "12.5", and with neither the text is "0.00".
 */
function amountText({ amount, changeAmount }: WalletChangeRecord): string {
  if (hasValue(amount)) return unsigned(String(amount))
  const change = String(changeAmount ?? '')
  if (!change) return '0.00'
  return isNumeric(change) ? String(toFixed(Math.abs(Number(change)))) : unsigned(change)
}

/** Turns a change of the wallet's balance into a row for the list. */
export function readWalletRecord(record: WalletChangeRecord) {
  const { type, changeType, changeAmount, beforeBalance, afterBalance, goodsList } = record
  // A record without any type counts as spending. An unknown number such as 9 is kept and has no
  // `kind`.
  const recordType = num(type ?? changeType, SPENT)
  const kind = kinds[recordType]
  // A numeric `changeAmount` decides the direction, and 0 counts as an increase. Otherwise
  // recharges and refunds are increases.
  const isIncrease = isNumeric(String(changeAmount ?? ''))
    ? Number(changeAmount) >= 0
    : recordType === RECHARGED || recordType === REFUNDED
  // A record without a goods list may name a single item itself, which is then listed as if it
  // were a list of one.
  const single = record.goodsName || hasValue(record.quantity) ? [record] : []
  const goods = (goodsList?.length ? goodsList : single).map(
    ({ goodsName, quantity }) => `${goodsName || '-'}x${hasValue(quantity) ? quantity : '-'}`,
  )
  const number = record.serialNo || record.businessNo || record.orderNo || ''
  // As texts, a balance of 0 becomes "0" and counts as present. The line with the balances needs
  // both.
  const balances = [beforeBalance, afterBalance].map(balance => String(balance ?? ''))
  const orderNumber = `订单编号：${record.serialNo || record.businessNo || '-'}`

  // Needs the same keys as `kinds`, because the row looks up its lines here whenever it has a
  // `kind`.
  const lines: Record<number, string[]> = {
    [SPENT]: goods.length ? ['购买商品：', ...goods] : [],
    [RECHARGED]: [orderNumber, `充值单位：${record.rechargeUnit || '-'}`],
    [REFUNDED]: goods.length ? ['退款商品：', ...goods] : [],
    [ADJUSTED]: [orderNumber, ...(record.remark ? [`备注：${record.remark}`] : [])],
  }
  const time = record.createDatetimeStr || record.createDatetime || '-'
  // The month is read from a time like "2024-05-01" and is empty for "2024/05/01". An unknown type
  // borrows the title for spending but gets no lines.
  return {
    id: record.id,
    time,
    month: /^\d{4}-\d{2}/.exec(time)?.[0] ?? '',
    typeName: record.typeName || record.changeTypeName || kind?.name || '',
    title: record.orderTitle || (kind ?? kinds[SPENT]!).title(number),
    isIncrease,
    amount: (isIncrease ? '+' : '-') + amountText(record),
    lines: kind
      ? [
          ...(balances.every(Boolean) ? [`变动前 ￥${balances[0]} -> 变动后 ￥${balances[1]}`] : []),
          ...lines[recordType]!,
        ]
      : [],
  }
}

/** Rejects with a text that names what couldn't be loaded, and the back end's reason. */
export function recordsFailed(failure: unknown): never {
  throw { msg: `获取消费记录失败:${failureText(failure, '系统错误')}` }
}
