import { ofThisSession } from '@/store'

type Work<T> = () => Promise<T>

const PAUSE = 450

/** Ends with the last change of the member's cart. The next one waits for it, and fails if it rejects. */
let last: Promise<unknown> = Promise.resolve()
let open = 0
let changes = 0
/** New counts that haven't been sent yet, since another tap may change them again. By line. */
const waiting = new Map<string, { send: () => void; timer: ReturnType<typeof setTimeout> }>()

function follow(change: Promise<unknown>) {
  last = change
  change.catch(() => {
    // Only changes that were waiting by now fail with this one. Later ones are made in the cart as loaded anew.
    if (last === change) last = Promise.resolve()
  })
}

/**
 * Sends a change of the member's cart after the changes before it. When one of those fails, this one fails with it: the
 * member has made it on top of them.
 */
export function enqueue<T>(work: Work<T>): Promise<T> {
  open++
  changes++
  const own = last.then(ofThisSession(work)).finally(() => open--)
  follow(own)
  return own
}

/** Like `enqueue`, for goods that are added: they don't fail with earlier changes, nor later changes with them. */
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

/** Like `enqueue`, for the new count of a line. Waits a moment, so that of several taps only the last count is sent. */
export function enqueueCount(line: string, work: Work<unknown>): void {
  changes++
  clearTimeout(waiting.get(line)?.timer)
  const current = ofThisSession(work)
  const send = () => {
    clearTimeout(timer)
    waiting.delete(line)
    // A failure reaches those who wait in `settleMallCart`.
    enqueue(current).catch(() => {})
  }
  const timer = setTimeout(send, PAUSE)
  waiting.set(line, { send, timer })
}

/** Whether no other change is waiting, so that the answer to this one is the cart as the member has left it. */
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
