import { ofThisSession } from '@/store'

type Work<T> = () => Promise<T>

const PAUSE = 450

/** The last queued change of the member's cart. The next change waits for it, and fails if it rejects. */
let last: Promise<unknown> = Promise.resolve()
let open = 0
let changes = 0
/** New quantities that aren't sent yet, since another tap may change them again. The keys are the lines' ids. */
const waiting = new Map<string, { send: () => void; timer: ReturnType<typeof setTimeout> }>()

function follow(change: Promise<unknown>) {
  last = change
  change.catch(() => {
    // Changes that already wait fail, too. Later changes are sent: by then, the page shows the server's cart again.
    if (last === change) last = Promise.resolve()
  })
}

/**
 * Sends a change of the member's cart once the earlier changes are answered. If an earlier change fails, this one fails
 * without being sent, since the member made it in a cart that the server doesn't have.
 */
export function enqueue<T>(work: Work<T>): Promise<T> {
  open++
  changes++
  const own = last.then(ofThisSession(work)).finally(() => open--)
  follow(own)
  return own
}

/**
 * Like `enqueue`, for adding goods. The goods are added even if an earlier change has failed. If adding them fails,
 * later changes are sent all the same.
 */
export function enqueueAdd<T>(work: Work<T>): Promise<T> {
  open++
  changes++
  const before = last
  const own = before
    .catch(() => {})
    .then(ofThisSession(work))
    .finally(() => open--)
  follow(own.catch(() => {}).then(() => before))
  return own
}

/** Like `enqueue`, for a line's new quantity. Waits a moment, so that several taps send only the last quantity. */
export function enqueueCount(line: string, work: Work<unknown>): void {
  changes++
  clearTimeout(waiting.get(line)?.timer)
  const current = ofThisSession(work)
  const send = () => {
    clearTimeout(timer)
    waiting.delete(line)
    // `settleMallCart` rejects with this failure, so it isn't handled here.
    enqueue(current).catch(() => {})
  }
  const timer = setTimeout(send, PAUSE)
  waiting.set(line, { send, timer })
}

/** True if no other change is waiting. The answer to the present change then shows the cart as the member wants it. */
export const isLastChange = (): boolean => open === 1 && !waiting.size

/** Loads the cart after all changes have been sent, and again whenever the member has changed something meanwhile. */
export async function findSettled<T>(find: Work<T>): Promise<T> {
  await settleMallCart().catch(() => {})
  const before = changes
  const found = await find()
  return changes === before ? found : findSettled(find)
}

/** Sends all waiting changes and waits until the server has them. Rejects when one has failed. */
export async function settleMallCart(): Promise<void> {
  for (const { send } of [...waiting.values()]) send()
  await last
}
