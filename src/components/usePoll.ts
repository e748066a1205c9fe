import { ref, watch } from 'vue'
import { usePage } from '@/runtime'

interface Poll<T> {
  ask: () => Promise<T>
  /** Says whether to ask again. `last`: the budget is spent. */
  take: (answer: T, last: boolean) => boolean | void
  /** Without an answer the poll ends. */
  failed: (error: unknown) => void
  /** How long it waits between an answer and the next question. */
  pause?: number
}

/** Asks again and again as long as its page is in view; when the page comes back, the poll goes on. */
export function usePoll<T>({ ask, take, failed, pause = 2000 }: Poll<T>) {
  const page = usePage()
  const polling = ref(false)
  let left = 0
  let newest = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  async function turn() {
    const number = ++newest
    const [outcome] = await Promise.allSettled([ask()])
    if (number !== newest) return
    const goesOn = outcome.status === 'fulfilled' ? take(outcome.value, left < 1) : void failed(outcome.reason)
    if (!goesOn) return stop()
    left--
    timer = setTimeout(turn, pause)
  }

  function rest() {
    newest++
    clearTimeout(timer)
  }

  /** After the first question follow at most `budget` more. */
  function start(budget = Infinity) {
    left = budget
    polling.value = true
  }

  const stop = () => void (polling.value = false)

  watch(
    () => polling.value && page.state.visible,
    isOn => (isOn ? turn() : rest()),
    { flush: 'sync' },
  )

  return { polling, start, stop }
}
