import type { InvoiceRecord } from '@/types'
import { num } from '@/utils/values'

interface InvoiceState {
  text: string
  tone?: string
}

const waiting = (text: string): InvoiceState => ({ text, tone: 'text-star' })
const good = (text: string): InvoiceState => ({ text, tone: 'text-good' })
const bad = (text: string): InvoiceState => ({ text, tone: 'text-error' })

const ordinary: Record<number, InvoiceState> = {
  0: waiting('开票中(最多3工作日内开具)'),
  1: waiting('部分开票'),
  3: bad('开票失败'),
  4: bad('已作废'),
}
/** The states of an ordinary invoice that was issued, by its `conditions`. */
const issued: Record<number, InvoiceState> = {
  [-1]: waiting('冲红中'),
  0: good('开票成功'),
  1: waiting('部分冲红'),
  2: good('冲红成功'),
}

const inReview = good('待审核')
const special: Record<number, InvoiceState> = {
  0: { text: '待开票', tone: 'text-primary' },
  1: good('部分成功'),
  2: good('全部成功'),
  3: bad('开票失败'),
  4: inReview,
  5: bad('审核拒绝'),
  6: inReview,
  7: inReview,
  8: inReview,
  9: inReview,
  10: inReview,
}

const ISSUED = 2
/** The `status` of invoices that are void or in review. */
const withoutOutcome = [4, 6, 7, 8, 9, 10]

export const isOrdinary = ({ style }: InvoiceRecord): boolean => num(style) === 1

/** False if an invoice is void or in review. Its page then doesn't mark the receipts as issued or failed. */
export const hasOutcome = ({ status }: InvoiceRecord): boolean => !withoutOutcome.includes(num(status))

export function invoiceState(record: InvoiceRecord): InvoiceState {
  const status = num(record.status, NaN)
  if (!isOrdinary(record)) return special[status] ?? { text: record.status === undefined ? '-' : '' }
  return (status === ISSUED ? issued[num(record.conditions, NaN)] : ordinary[status]) ?? { text: '' }
}

/** True while the state of an invoice can still change. The invoice's page then keeps loading it anew. */
export function isLive(record: InvoiceRecord): boolean {
  const final = isOrdinary(record) ? [3, 4] : [ISSUED, 3, 4]
  return num(record.actives) === 1 && !final.includes(num(record.status))
}
