import { sessionEpoch } from '@/store'

type Work = () => Promise<unknown>

const PAUSE = 450

let epoch = sessionEpoch()
let queue: Work[] = []
let working: Promise<void> | undefined
/** Counts that still change, by their line. */
const waiting = new Map<string, { work: Work; timer: ReturnType<typeof setTimeout> }>()

/** What another member has changed is nobody's any more. */
function keepOwn() {
  if (epoch === sessionEpoch()) return
  epoch = sessionEpoch()
  queue = []
  for (const { timer } of waiting.values()) clearTimeout(timer)
  waiting.clear()
}

async function workOff(): Promise<void> {
  try {
    for (let work = queue.shift(); work; work = queue.shift()) await work()
  } catch (failure) {
    // What was to follow rests on what has failed.
    queue = []
    throw failure
  } finally {
    working = undefined
  }
}

/** Lets a change of the member's cart follow those before it. Rejects when one of them fails. */
export function enqueue(work: Work): Promise<void> {
  keepOwn()
  queue.push(work)
  return (working ??= workOff())
}

function send(line: string): Promise<void> | undefined {
  const found = waiting.get(line)
  if (!found) return
  clearTimeout(found.timer)
  waiting.delete(line)
  return enqueue(found.work)
}

/** The same for a count that a further tap may soon replace. */
export function enqueueCount(line: string, work: Work): void {
  keepOwn()
  clearTimeout(waiting.get(line)?.timer)
  // Whoever waits for the cart hears of a failure.
  waiting.set(line, { work, timer: setTimeout(() => send(line)?.catch(() => {}), PAUSE) })
}

/** Waits until the server's cart is the one on the phone; rejects when it isn't. */
export async function settleMallCart(): Promise<void> {
  keepOwn()
  for (const line of [...waiting.keys()]) void send(line)?.catch(() => {})
  await working
}
