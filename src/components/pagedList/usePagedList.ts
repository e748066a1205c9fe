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

/** Turns a failure into properties for `LQPageList`. Also reports an `Error`, since that is a fault of the app. */
export function frameFailure(error: unknown): { failure: string; refused: boolean } {
  if (error instanceof Error) reportError(error)
  return { failure: loadFailure(error), refused: !!failureText(error) }
}

export type LoadStatus = 'loadmore' | 'loading' | 'nomore' | 'failed'

export interface ListOptions<T> {
  limit?: number
  /** Rows for which this gives false are left out. */
  keep?: (row: T) => boolean
  /**
   * Gives what identifies a row, by default its whole content. If a row has moved to another page since the last load,
   * the list shows it only there, and not twice.
   */
  idOf?: (row: T) => unknown
  /** For a page with several lists: tells whether this list is in view. It loads when it first comes into view. */
  active?: () => boolean
  /** The list doesn't load by itself. Call `reload` or `refresh`, and `more` or `reachEnd` for further rows. */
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
  /** What identifies the rows of each page, also those that are left out. */
  const sentIds: unknown[][] = []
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
  /** The numbers of the pages that have to be loaded anew. */
  let old = new Set<number>()
  let choice = 0
  let asked = false
  let renewing: symbol | undefined
  let outdated = false

  /**
   * Loads a page of rows and puts them in their place in the list. With `isAlone`, they replace the whole list, unless
   * the member has scrolled down. Gives false if the answer was dropped because of a newer request.
   */
  async function fetch(page: number, isAlone = false): Promise<boolean> {
    const chosen = choice
    let counts = false
    await newest(
      load({ page, limit }),
      async answer => {
        counts = true
        const rows = answer.rows.filter(keep)
        const ids = answer.rows.map(idOf)
        const known = new Set(ids.filter(Boolean))
        const former = sentIds[page - 2]
        sentIds[page - 1] = ids
        // Some back ends ignore the number of the page and send the same rows each time.
        const repeats = former?.length === ids.length && former.every(id => known.has(id))
        const more = ('more' in answer ? answer.more : page < answer.pages) && answer.rows.length > 0 && !repeats
        // If the member has scrolled down meanwhile, the other rows stay, so that the list doesn't jump.
        const isAll = isAlone && (!ownPage || ownPage.scrollTop < 1)
        const others = isAll ? [] : pages.value.map(rows => rows.filter(row => !known.has(idOf(row))))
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
   * Gives the number of an old page of rows that is on the screen or next to it. Where a page lies is only estimated,
   * since rows differ in height. If the list is `manual`, gives the first old page.
   */
  function oldInView(): number | undefined {
    if (!ownPage) return [...old][0]
    const { scrollTop, height } = ownPage
    const [top, bottom] = [scrollTop, scrollTop + innerHeight].map(place => (place / height) * pages.value.length)
    const distance = (page: number) => Math.max(page - 1 - bottom!, top! - page)
    return [...old].filter(page => distance(page) < 1).sort((one, other) => distance(one) - distance(other))[0]
  }

  /**
   * Says that the list couldn't be renewed, but only while its page is in view. On another page, the text would seem to
   * be about what the member does there.
   */
  async function tellOutdated(error: unknown) {
    await textRead()
    if (outdated && around.state.visible) toast(loadFailure(error))
  }

  /** Loads old pages anew, one after the other: first the one in view, then those next to it. */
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
          // If the list has used this answer although a newer request is under way, it needn't wait for that one.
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
      // Gives up the failed page for now, or it would hold up the others. All load anew when the member comes back.
      old.delete(page!)
      // A complete list stays marked as complete: a request for a further page could bring the same rows again.
      if (!frame.count || frame.loadStatus !== 'nomore') frame.loadStatus = 'loadmore'
      if (!frame.count) return void Object.assign(frame, frameFailure(error))
      outdated = true
      void tellOutdated(error)
    }
  }

  /** Marks all pages as old: each is loaded anew once the member sees it. */
  const expire = () => void (old = new Set([1, ...pages.value.map((_, index) => index + 1)]))

  /** Loads all pages anew, each once the member sees it. The old rows of a page stay until the new ones come. */
  async function refresh() {
    if (around.phase === 'closed') return returnLate()
    expire()
    outdated = false
    if (active()) await renew()
  }

  /**
   * Loads the first page of rows anew, for instance for another search word. If the member is at the top, the new page
   * replaces the whole list. The old rows stay until it comes, while `reload` removes them at once.
   */
  function refreshTop() {
    outdated = false
    return renew(true)
  }

  /** Tries again to load a list without rows. The first answer that comes counts, even one to an earlier request. */
  function retry() {
    frame.loading = true
    expire()
    outdated = false
    return renew()
  }

  /** Empties the list at once and loads it anew. `refreshTop` and `refresh` keep the old rows until new ones come. */
  function reload() {
    choice++
    pages.value = []
    return retry()
  }

  /**
   * Loads the next page. Does nothing while rows are being loaded anew: the list uses only the answer to its newest
   * request, and so would ignore the answer with those rows.
   */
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

  /**
   * Loads the next page when the end of the rows comes into view. If that page has failed before, it loads again only
   * when the member scrolls there. Otherwise the list would repeat the request without end.
   */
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
    // If the rows don't fill the page, the member can't scroll, and nothing else would load more.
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
