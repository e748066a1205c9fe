import { watch } from 'vue'
import { usePage } from './lifecycle'
import { askWith, useLateReturn, useLeave } from './navigation'
import type { Page } from './page'
import type { Route } from './pages'
import type { QueryValues, Result } from './queries'
import { back, stack, topPage } from './stack'

/**
 * Gives a function that opens the page `route` and hands that page's answer to `take`. The answer also arrives in two
 * cases in which `ask` loses it: if a phone short of memory has restarted the app on the opened page, and if the member
 * has gone back while that page was still saving (`isLate`). A late answer is dropped if a newer one has already come.
 */
export function useAsk<R extends Route>(route: R, take: (answer: Result<R>, isLate?: boolean) => unknown) {
  const { answer } = usePage()
  if (answer?.route === route) take(answer.value as Result<R>)
  let [asked, answered] = [0, 0]
  return async (query?: QueryValues<NoInfer<R>>): Promise<void> => {
    const own = ++asked
    await askWith(route, query, async (value, isLate) => {
      // Lets the page that has answered close first, so that the asking page is in view again when `take` runs.
      await undefined
      if (value === undefined || own < answered) return
      answered = own
      await take(value as Result<R>, isLate)
    })
  }
}

/**
 * After a reload, only the page that has to answer is open, and not the one that asked. So the answer is kept on the
 * page that opens next, where `useAsk` finds it.
 */
const leaveAnswer =
  (page: Page): Page['settle'] =>
  value => {
    if (value === undefined) return
    const leave = () => void (topPage.value!.answer = { route: page.route, value })
    if (page === topPage.value) watch(topPage, leave, { once: true, flush: 'sync' })
    else leave()
  }

/**
 * For a page that others open with `ask` or `useAsk`. Gives a function that hands over the answer and closes the page,
 * with a `pause` (in ms) for the member to read a message. The answer also counts if the member goes back sooner.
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
