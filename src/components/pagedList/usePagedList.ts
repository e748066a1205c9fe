import { reactive, shallowRef, type ShallowRef } from 'vue'
import { toast } from '@/platform/feedback'
import type { ApiResponse, MallPagination, MallResponse, PageResult } from '@/types'
import { failureText } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { checkPaginationHasMore } from '@/utils/lists'
import { num } from '@/utils/values'

export interface PageRequest {
  page: number
  limit: number
}

/** One page of rows: with the number of pages, or with the word whether more follow. */
export type Rows<T> = { rows: T[] } & ({ pages: number } | { more: boolean })

/** Reads the usual paged answer. */
export function records<T>({ data }: ApiResponse<PageResult<T>>): Rows<T> {
  return data?.content?.length
    ? { rows: data.content, pages: num(data.totalPages) }
    : { rows: data?.records ?? [], pages: num(data?.pages) }
}

/** Reads an answer that holds the whole list. */
export const wholeList = <T>({ data }: ApiResponse<T[]>): Rows<T> => ({ rows: data ?? [], more: false })

interface MallPage<T> {
  list?: T[]
  pagination?: MallPagination
}

export const mallRecords = <T>({ data }: MallResponse<MallPage<T>>): Rows<T> => ({
  rows: data?.list ?? [],
  more: checkPaginationHasMore(data?.pagination ?? {}),
})

export const loadFailure = (error: unknown): string => failureText(error, '加载失败，请检查网络')

export type LoadStatus = 'loadmore' | 'loading' | 'nomore' | 'failed'

/** A list that loads page by page, without the rows that aren't to be kept. Coming back to it finds its rows and place. */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<Rows<T>>,
  limit = 10,
  keep: (row: T) => boolean = () => true,
) {
  const tableList = shallowRef<T[]>([]) as ShallowRef<T[]>
  const frame = reactive({ loading: true, loadStatus: 'loadmore' as LoadStatus, count: 0, limit, failure: '' })
  const newest = latest()
  let pages = 0

  function show(rows: T[]) {
    tableList.value = rows
    frame.count = rows.length
  }

  async function fetch(page: number): Promise<void> {
    const answer = await newest(load({ page, limit }))
    const more = ('more' in answer ? answer.more : page < answer.pages) && answer.rows.length > 0
    const rows = answer.rows.filter(keep)
    pages = page
    show(page === 1 ? rows : [...tableList.value, ...rows])
    if (more && !rows.length) return fetch(page + 1)
    frame.loadStatus = more ? 'loadmore' : 'nomore'
    frame.loading = false
  }

  /** Asks for the first page again; the rows stay until it has come, also when it doesn't. */
  async function refresh() {
    frame.failure = ''
    try {
      await fetch(1)
    } catch (error) {
      frame.loading = false
      frame.loadStatus = 'loadmore'
      if (frame.count) toast(loadFailure(error))
      else frame.failure = loadFailure(error)
    }
  }

  /** Starts anew, for instance with other filters. */
  function reload() {
    show([])
    frame.loading = true
    return refresh()
  }

  async function more() {
    if (frame.loading || frame.loadStatus === 'loading' || frame.loadStatus === 'nomore') return
    frame.loadStatus = 'loading'
    try {
      await fetch(pages + 1)
    } catch {
      frame.loadStatus = 'failed'
    }
  }

  return reactive({
    tableList,
    frame: Object.assign(frame, { onRetry: () => (frame.count ? more() : reload()) }),
    reload,
    refresh,
    more,
  })
}
