import type { MallPagination } from '@/types'
import { listOf, num } from './values'

/** A list that is never empty. */
export type Filled<T> = [T, ...T[]]

export const checkPaginationHasMore = ({ current, pageSize, total }: MallPagination): boolean =>
  num(current) * num(pageSize) < num(total)

/** Groups records by the value of their field `key`; those without one come under `fallback`. */
export function groupByKey<T extends object>(list: T[], key = 'type', fallback = 'unknown'): Record<string, T[]> {
  const groups: Record<string, T[]> = Object.create(null)
  if (!Array.isArray(list)) {
    console.warn('⚠️分组失败：传入的原始数据必须是数组')
    return groups
  }
  for (const item of list) (groups[String((item as Record<string, unknown>)[key] ?? fallback)] ??= []).push(item)
  return groups
}

/** The ids of all records, with commas between them. */
export const joinedIds = (records: { id?: unknown }[] | null | undefined): string =>
  listOf(records)
    .map(({ id }) => id)
    .join()

/** Groups records by their key. Groups and records stay in the order of the list. */
export const groupsOf = <T>(list: T[], keyOf: (item: T) => unknown): Filled<T>[] =>
  [...new Set(list.map(keyOf))].map(key => list.filter(item => keyOf(item) === key) as Filled<T>)

const monthLabel = (month: string) => (month ? `${month.replace('-', '年')}月` : '未知时间')

/** Groups rows by their month ("YYYY-MM"), the newest month first. Rows without a month come last. */
export function groupByMonth<T extends { month: string }>(
  rows: T[],
  label = monthLabel,
): { label: string; rows: T[] }[] {
  const months = [...new Set(rows.map(({ month }) => month))].sort().reverse()
  return months.map(month => ({ label: label(month), rows: rows.filter(row => row.month === month) }))
}
