import { ofThisSession } from '@/store'

type Work<T> = () => Promise<T>

const PAUSE = 450

/** Settles with the last change; the next one waits for it. */
let last: Promise<unknown> = Promise.resolve()
let open = 0
let changes = 0
/** Counts that still change, by their line. */
const waiting = new Map<string, { send: () => void; timer: ReturnType<typeof setTimeout> }>()

function follow(change: Promise<unknown>) {
  last = change
  change.catch(() => {
    // Those that follow later rest on a cart that was loaded anew.
    if (last === change) last = Promise.resolve()
  })
}

/** Lets a change of the member's cart follow those before it, and fail with them, since it rests on them. */
export function enqueue<T>(work: Work<T>): Promise<T> {
  open++
  changes++
  const own = last.then(ofThisSession(work)).finally(() => open--)
  follow(own)
  return own
}

/** The same for what goes into the cart anew: it rests on nothing there, and nothing rests on it. */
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

/** The same for a count that a further tap may soon replace. */
export function enqueueCount(line: string, work: Work<unknown>): void {
  changes++
  clearTimeout(waiting.get(line)?.timer)
  const current = ofThisSession(work)
  const send = () => {
    clearTimeout(timer)
    waiting.delete(line)
    // Whoever waits for the cart hears of a failure.
    enqueue(current).catch(() => {})
  }
  const timer = setTimeout(send, PAUSE)
  waiting.set(line, { send, timer })
}

/** Whether the change under way is the only one, so that its answer is the cart as the member has left it. */
export const isLastChange = (): boolean => open === 1 && !waiting.size

/** Asks for the cart as the member has left it; a change that they make meanwhile makes the answer an old one. */
export async function findSettled<T>(find: Work<T>): Promise<T> {
  await settleMallCart().catch(() => {})
  const before = changes
  const found = await find()
  return changes === before ? found : findSettled(find)
}

/** Waits until the server's cart is the one on the phone; rejects when it isn't. */
export async function settleMallCart(): Promise<void> {
  for (const { send } of [...waiting.values()]) send()
  await last
}
