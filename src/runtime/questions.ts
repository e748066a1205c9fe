import { watch } from 'vue'
import { usePage } from './lifecycle'
import { askWith, useLateReturn, useLeave } from './navigation'
import type { Page } from './page'
import type { Route } from './pages'
import type { QueryValues, Result } from './queries'
import { back, stack, topPage } from './stack'

/**
 * Asks another page, whose answer also counts when the app has started anew there, as phones short of memory make it: the
 * page that has asked then opens anew, too. It counts as well when the member has gone back while the page was still saving
 * it, unless a later one has come.
 */
export function useAsk<R extends Route>(route: R, take: (answer: Result<R>, isLate?: boolean) => unknown) {
  const { answer } = usePage()
  if (answer?.route === route) take(answer.value as Result<R>)
  let [asked, answered] = [0, 0]
  return async (query?: QueryValues<NoInfer<R>>): Promise<void> => {
    const own = ++asked
    await askWith(route, query, async (value, isLate) => {
      await undefined
      if (value === undefined || own < answered) return
      answered = own
      await take(value as Result<R>, isLate)
    })
  }
}

/** Leaves the answer of a page that was asked before a reload to the one that asked: it opens anew in its place. */
const leaveAnswer =
  (page: Page): Page['settle'] =>
  value => {
    if (value === undefined) return
    const leave = () => void (topPage.value!.answer = { route: page.route, value })
    if (page === topPage.value) watch(topPage, leave, { once: true, flush: 'sync' })
    else leave()
  }

/**
 * For a page that others ask: ends it with the answer, or a `pause` later, for the member to read what has come of it. The
 * answer also counts when they go back sooner.
 */
export function useAnswer<R extends Route>(): (value: Result<R>, pause?: number) => unknown {
  const page = usePage()
  const leave = useLeave()
  const returnLate = useLateReturn()
  if (stack.length === 1) page.settle ??= leaveAnswer(page)
  return (value, pause) => {
    const { settle } = page
    const isLate = page.phase === 'closed'
    if (pause && !isLate) {
      page.settle = () => settle?.(value)
      return void leave(pause)
    }
    page.run('done')
    const taken = settle?.(value, isLate)
    page.settle = undefined
    if (pause) void leave()
    else if (page === topPage.value) void back()
    else returnLate()
    return taken
  }
}
