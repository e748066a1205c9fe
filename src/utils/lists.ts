import type { MallPagination } from '@/types'
import { listOf, num } from './values'

export const checkPaginationHasMore = ({ current, pageSize, total }: MallPagination): boolean =>
  num(current) * num(pageSize) < num(total)

/** Sorts records into lists by what they hold under a key. */
export function groupByKey<T extends object>(list: T[], key = 'type', fallback = 'unknown'): Record<string, T[]> {
  const groups: Record<string, T[]> = Object.create(null)
  if (!Array.isArray(list)) {
    console.warn('⚠️分组失败：传入的原始数据必须是数组')
    return groups
  }
  for (const item of list) (groups[String((item as Record<string, unknown>)[key] ?? fallback)] ??= []).push(item)
  return groups
}

/** Which records there are, in one text. */
export const joinedIds = (records: { id?: unknown }[] | null | undefined): string =>
  listOf(records)
    .map(({ id }) => id)
    .join()

/** Records in lists of those with the same key; both keep their order. */
export const groupsOf = <T>(list: T[], keyOf: (item: T) => unknown): T[][] =>
  [...new Set(list.map(keyOf))].map(key => list.filter(item => keyOf(item) === key))

const monthLabel = (month: string) => (month ? `${month.replace('-', '年')}月` : '未知时间')

/** Rows by their month ("YYYY-MM"), the newest first; those without one come last. */
export function groupByMonth<T extends { month: string }>(
  rows: T[],
  label = monthLabel,
): { label: string; rows: T[] }[] {
  const months = [...new Set(rows.map(({ month }) => month))].sort().reverse()
  return months.map(month => ({ label: label(month), rows: rows.filter(row => row.month === month) }))
}
