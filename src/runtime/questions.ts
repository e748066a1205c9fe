import { watch } from 'vue'
import { usePage } from './lifecycle'
import { askWith, useLateReturn, useLeave } from './navigation'
import type { Page } from './page'
import type { Route } from './pages'
import type { QueryValues, Result } from './queries'
import { back, stack, topPage } from './stack'

/**
 * Gives a function that opens another page and hands that page's answer to `take`. Unlike with `ask`, the answer also
 * counts in two more cases. A phone short of memory may restart the app on the asked page: the asking page then opens
 * anew and gets the answer. And the member may go back while the asked page is still saving: the answer then comes late
 * (`isLate`), and counts unless a later question has been answered.
 */
export function useAsk<R extends Route>(route: R, take: (answer: Result<R>, isLate?: boolean) => unknown) {
  const { answer } = usePage()
  if (answer?.route === route) take(answer.value as Result<R>)
  let [asked, answered] = [0, 0]
  return async (query?: QueryValues<NoInfer<R>>): Promise<void> => {
    const own = ++asked
    await askWith(route, query, async (value, isLate) => {
      // Lets the asked page close first: `take` runs with the asking page in view.
      await undefined
      if (value === undefined || own < answered) return
      answered = own
      await take(value as Result<R>, isLate)
    })
  }
}

/** For a page asked before a reload: its answer goes to the asking page, which opens anew when this one closes. */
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
 * if need be after a `pause` in ms, in which the member can read a message. The answer also counts when the member goes
 * back sooner.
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
