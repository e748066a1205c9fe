import { computed, getCurrentScope, reactive, shallowRef, watch } from 'vue'
import type { Rows } from '@/api/answers'
import { textRead, toast } from '@/platform/feedback'
import {
  onLoad,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onShow,
  useLateReturn,
  usePage,
  type Page,
} from '@/runtime'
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
  /** What tells rows apart, where not all that they hold does: one that has moved to another page shows only there. */
  idOf?: (row: T) => unknown
  /** On a page with several lists: whether this one is in view. It loads when it first is. */
  active?: () => boolean
  /** The page itself says when the list loads, and when it goes on. */
  manual?: boolean
}

/** A list that loads page by page as the member scrolls, and anew when they pull it down. */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<Rows<T>>,
  {
    limit = 10,
    keep = () => true,
    idOf = row => JSON.stringify(row),
    active = () => true,
    manual,
  }: ListOptions<T> = {},
) {
  /** The rows of each page. */
  const pages = shallowRef<T[][]>([])
  const tableList = computed({
    get: () => pages.value.flat(),
    set(rows) {
      let end = 0
      pages.value = pages.value.map(page => rows.slice(end, (end += page.length)))
    },
  })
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
  const around = usePage()
  const ownPage = manual ? undefined : around
  const returnLate = useLateReturn()
  /** Pages that may have changed since they came. */
  let old = new Set<number>()
  let choice = 0
  let asked = false
  let renewing: symbol | undefined
  let outdated = false

  /** Puts a page in its place, or in that of all. Tells whether its answer has counted. */
  async function fetch(page: number, isAlone = false): Promise<boolean> {
    const chosen = choice
    let counts = false
    await newest(
      load({ page, limit }),
      async answer => {
        counts = true
        const rows = answer.rows.filter(keep)
        const ids = new Set(rows.map(idOf).filter(Boolean))
        const former = pages.value[page - 2]
        // Some back ends send all there is for every page.
        const repeats = !!former?.length && former.length === rows.length && former.every(row => ids.has(idOf(row)))
        const more = ('more' in answer ? answer.more : page < answer.pages) && answer.rows.length > 0 && !repeats
        // Who has scrolled on meanwhile keeps their place.
        const isAll = isAlone && (!ownPage || ownPage.scrollTop < 1)
        const others = isAll ? [] : pages.value.map(known => known.filter(row => !ids.has(idOf(row))))
        pages.value = [...others.slice(0, page - 1), rows, ...(more ? others.slice(page) : [])]
        if (isAlone) expire()
        old.delete(page)
        const isLast = page === pages.value.length
        if (isLast && more && !rows.length) return void (await fetch(page + 1))
        if (isLast) frame.loadStatus = more ? 'loadmore' : 'nomore'
        else if (frame.loadStatus === 'loading') frame.loadStatus = 'loadmore'
        Object.assign(frame, { loading: false, failure: '' })
      },
      () => chosen === choice && !frame.count,
    )
    return counts
  }

  /**
   * The old page that is the nearest to what the member sees, and no further away than the next one: rows differ in
   * height. Where nobody knows what they see, it is the first.
   */
  function oldInView(): number | undefined {
    if (!ownPage) return [...old][0]
    const { scrollTop, height } = ownPage
    const [top, bottom] = [scrollTop, scrollTop + innerHeight].map(place => (place / height) * pages.value.length)
    const distance = (page: number) => Math.max(page - 1 - bottom!, top! - page)
    return [...old].filter(page => distance(page) < 1).sort((one, other) => distance(one) - distance(other))[0]
  }

  /** Told on the page above, it would seem to be about what the member does there. */
  async function tellOutdated(error: unknown) {
    await textRead()
    if (outdated && around.state.visible) toast(loadFailure(error))
  }

  /** Asks anew for old pages: first for what is in view, then for what lies next to it. */
  async function renew(isAlone = false) {
    const own = (renewing = Symbol())
    asked = true
    frame.loading ||= !!frame.failure
    frame.failure = ''
    let page = isAlone ? 1 : oldInView()
    try {
      while (page) {
        const counts = await fetch(page, isAlone)
        if (own !== renewing) {
          // An earlier try has brought what a later one still asks for.
          if (counts) renewing = undefined
          return
        }
        isAlone = false
        page = oldInView()
      }
      renewing = undefined
    } catch (error) {
      if (own !== renewing) return
      renewing = undefined
      frame.loading = false
      // One page that is lost holds up no other; it is asked for again when the list next shows.
      old.delete(page!)
      // A list that was there as a whole still is: a further page could bring its rows a second time.
      if (!frame.count || frame.loadStatus !== 'nomore') frame.loadStatus = 'loadmore'
      if (!frame.count) return void Object.assign(frame, frameFailure(error))
      outdated = true
      void tellOutdated(error)
    }
  }

  /** All pages that are there are old now. */
  const expire = () => void (old = new Set([1, ...pages.value.map((_, index) => index + 1)]))

  /** Asks anew for the pages that are there, each once the member sees it; its rows stay until then. */
  async function refresh() {
    if (around.phase === 'closed') return returnLate()
    expire()
    outdated = false
    if (active()) await renew()
  }

  /** The first page takes the place of all: for a member who is at the top, or for other rows. */
  function refreshTop() {
    outdated = false
    return renew(true)
  }

  /** Asks once more for rows that there are none of yet; of all tries, the first that brings them counts. */
  function retry() {
    frame.loading = true
    expire()
    outdated = false
    return renew()
  }

  /** Starts anew, for instance with other filters. */
  function reload() {
    choice++
    pages.value = []
    return retry()
  }

  /** Waits for rows that come anew: a further page would overtake them. */
  async function more() {
    if (renewing || frame.loading || frame.failure || frame.loadStatus === 'loading' || frame.loadStatus === 'nomore')
      return
    frame.loadStatus = 'loading'
    try {
      await fetch(pages.value.length + 1)
    } catch {
      frame.loadStatus = 'failed'
    }
  }

  /** The end of the rows shows. Only a member who has scrolled there anew asks again for a page that has failed. */
  const reachEnd = (isScrolled: boolean) => (isScrolled || frame.loadStatus !== 'failed') && more()

  function followPage(page: Page) {
    const scope = getCurrentScope()!
    const renewInView = () => active() && !renewing && oldInView() && renew()
    const show = () => (asked && !frame.failure ? renewInView() : active() && reload())
    onLoad(() => scope.run(() => watch(active, show, { immediate: true })))
    onShow(() => outdated && refresh())
    onPageScroll(renewInView)
    onPullDownRefresh(() => active() && refreshTop())
    onReachBottom(isScrolled => active() && reachEnd(isScrolled))
    // The rows may end above the bottom of the page, where no scrolling asks for more.
    watch([tableList, () => frame.loadStatus, active], () => page.checkBottom(), { flush: 'post' })
  }
  if (ownPage) followPage(ownPage)

  return reactive({
    tableList,
    frame: Object.assign(frame, { onRetry: () => (frame.count ? more() : retry()) }),
    reload,
    refresh,
    refreshTop,
    expire,
    more,
    reachEnd,
  })
}
