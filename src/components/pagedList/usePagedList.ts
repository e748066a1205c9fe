import { reactive, shallowRef, type ShallowRef } from 'vue'
import type { ApiResponse, MallResponse, PageResult } from '@/types'
import { latest } from '@/utils/latest'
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
  pagination?: { current?: number; pageSize?: number; total?: number }
}

export function mallRecords<T>({ data }: MallResponse<MallPage<T>>): Rows<T> {
  const { current = 1, pageSize = 10, total = 0 } = data?.pagination ?? {}
  return { rows: data?.list ?? [], more: current * pageSize < total }
}

export type LoadStatus = 'loadmore' | 'loading' | 'nomore' | 'failed'

/** A list that loads page by page. Coming back to it finds its rows and place. */
export function usePagedList<T>(load: (page: PageRequest) => Promise<Rows<T>>, limit = 10) {
  const tableList = shallowRef<T[]>([]) as ShallowRef<T[]>
  const frame = reactive({ loading: true, loadStatus: 'loadmore' as LoadStatus, count: 0, limit, failure: '' })
  const newest = latest()
  let pages = 0

  function show(rows: T[]) {
    tableList.value = rows
    frame.count = rows.length
  }

  async function fetch(page: number) {
    try {
      const answer = await newest(load({ page, limit }))
      const more = 'more' in answer ? answer.more : page < answer.pages
      pages = page
      show(page === 1 ? answer.rows : [...tableList.value, ...answer.rows])
      // Some loaders leave rows out; a page on which none stays doesn't end the list.
      if ('pages' in answer && more && !answer.rows.length) return fetch(page + 1)
      frame.loadStatus = more && answer.rows.length ? 'loadmore' : 'nomore'
    } catch (error) {
      frame.loadStatus = 'failed'
      frame.failure = (error as ApiResponse | undefined)?.msg || '加载失败，请检查网络'
    }
    frame.loading = false
  }

  /** Asks for the first page again; the rows stay until it has come. */
  function refresh() {
    frame.failure = ''
    return fetch(1)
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
    await fetch(pages + 1)
  }

  return reactive({
    tableList,
    frame: Object.assign(frame, { onRetry: () => (frame.count ? more() : reload()) }),
    reload,
    refresh,
    more,
  })
}
