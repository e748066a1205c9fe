import { ref, watch } from 'vue'
import { usePage } from '@/runtime'

interface Poll<T> {
  ask: () => Promise<T>
  /** Called with each answer. Returns true to ask again. `last` is true after the last request that `start` allows. */
  take: (answer: T, last: boolean) => boolean | void
  /** Called when a request fails, which ends the poll. */
  failed: (error: unknown) => void
  /** Milliseconds between an answer and the next request. */
  pause?: number
}

/** Repeats a request while its page is in view. Out of view the poll rests, and it goes on when the page is back. */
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

  /** Sends a request, then up to `budget` more. With the last answer, `take` gets `last` and must end the poll. */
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
