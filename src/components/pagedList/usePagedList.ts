import { computed, getCurrentScope, reactive, shallowRef, watch, type ShallowRef } from 'vue'
import type { Rows } from '@/api/answers'
import { textRead, toast } from '@/platform/feedback'
import { onLoad, onPullDownRefresh, onReachBottom, onShow, usePage, type Page } from '@/runtime'
import { failureText } from '@/utils/failures'
import { latest } from '@/utils/latest'

export interface PageRequest {
  page: number
  limit: number
}

export const loadFailure = (error: unknown): string => failureText(error, '加载失败，请检查网络')

/** The same for a frame. What no back end has brought about is a fault of the app, and is reported. */
export function frameFailure(error: unknown): { failure: string; refused: boolean } {
  if (error instanceof Error) reportError(error)
  return { failure: loadFailure(error), refused: !!failureText(error) }
}

export type LoadStatus = 'loadmore' | 'loading' | 'nomore' | 'failed'

export interface ListOptions<T> {
  limit?: number
  /** Rows that it refuses are left out. */
  keep?: (row: T) => boolean
  /** On a page with several lists: whether this one is in view. It loads when it first is. */
  active?: () => boolean
  /** The page itself says when the list loads, and when it goes on. */
  manual?: boolean
}

/** A list that loads page by page as the member scrolls, and anew when they pull it down. */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<Rows<T>>,
  { limit = 10, keep = () => true, active = () => true, manual }: ListOptions<T> = {},
) {
  const tableList = shallowRef<T[]>([]) as ShallowRef<T[]>
  const count = computed(() => tableList.value.length)
  const frame = reactive({
    loading: true,
    loadStatus: 'loadmore' as LoadStatus,
    count,
    limit,
    failure: '',
    refused: false,
  })
  const newest = latest()
  const ownPage = manual ? undefined : usePage()
  let pages = 0
  let asked = false
  let renewing = false
  let outdated = false

  /** Pages that follow one another. Each is asked for after the one before it, on which it may build. */
  async function read(first: number, last: number) {
    const rows: T[] = []
    for (let page = first; ; page++) {
      const answer = await load({ page, limit })
      const more = ('more' in answer ? answer.more : page < answer.pages) && answer.rows.length > 0
      rows.push(...answer.rows.filter(keep))
      if (page === last || !more) return { rows, page, more }
    }
  }

  const fetch = (first: number, last = first): Promise<void> =>
    newest(read(first, last), ({ rows, page, more }) => {
      renewing = false
      pages = page
      tableList.value = first === 1 ? rows : [...tableList.value, ...rows]
      if (more && !rows.length) return fetch(page + 1)
      frame.loadStatus = more ? 'loadmore' : 'nomore'
      frame.loading = false
    })

  /** Told on the page above, it would seem to be about what the member does there. */
  async function tellOutdated(error: unknown) {
    await textRead()
    if (outdated && (ownPage?.state.visible ?? true)) toast(loadFailure(error))
  }

  async function renew(last: number) {
    asked = renewing = true
    outdated = false
    frame.loading ||= !!frame.failure
    frame.failure = ''
    try {
      await fetch(1, last)
    } catch (error) {
      renewing = frame.loading = false
      // A list that was there as a whole still is: a further page could bring its rows a second time.
      if (!frame.count || frame.loadStatus !== 'nomore') frame.loadStatus = 'loadmore'
      if (!frame.count) return void Object.assign(frame, frameFailure(error))
      outdated = true
      void tellOutdated(error)
    }
  }

  /** Asks anew for the pages that are there, so that the member keeps their place; the rows stay until all have come. */
  const refresh = () => renew(Math.max(1, pages))

  /** The same for a member who is at the top, where the first page is enough. */
  const refreshTop = () => renew(1)

  /** Starts anew, for instance with other filters. */
  function reload() {
    tableList.value = []
    pages = 0
    frame.loading = true
    return refresh()
  }

  /** Waits for rows that come anew: a further page would overtake them. */
  async function more() {
    if (renewing || frame.loading || frame.failure || frame.loadStatus === 'loading' || frame.loadStatus === 'nomore')
      return
    frame.loadStatus = 'loading'
    try {
      await fetch(pages + 1)
    } catch {
      frame.loadStatus = 'failed'
    }
  }

  /** The end of the rows shows. Only a member who has scrolled there anew asks again for a page that has failed. */
  const reachEnd = (isScrolled: boolean) => (isScrolled || frame.loadStatus !== 'failed') && more()

  function followPage(page: Page) {
    const scope = getCurrentScope()!
    const show = (shown: boolean) => shown && (!asked || frame.failure) && reload()
    onLoad(() => scope.run(() => watch(active, show, { immediate: true })))
    onShow(() => outdated && refresh())
    onPullDownRefresh(() => active() && refreshTop())
    onReachBottom(isScrolled => active() && reachEnd(isScrolled))
    // The rows may end above the bottom of the page, where no scrolling asks for more.
    watch([tableList, () => frame.loadStatus, active], () => page.checkBottom(), { flush: 'post' })
  }
  if (ownPage) followPage(ownPage)

  return reactive({
    tableList,
    frame: Object.assign(frame, { onRetry: () => (frame.count ? more() : reload()) }),
    reload,
    refresh,
    refreshTop,
    more,
    reachEnd,
  })
}
