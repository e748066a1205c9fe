import { ref } from 'vue'
import { getStorage, setStorage } from '@/platform/storage'
import { thisSession } from '@/store'
import { failureText, inTime, isLost } from '@/utils/failures'

/** What a form saves and an order may need. */
interface Saving {
  /** How the app speaks of it. */
  name: string
  /** Of what there is already. */
  id?: string
  since: number
  /** It has got lost, of which an order tells that needs it. */
  isLost?: boolean
}

interface UnderWay extends Saving {
  /** Nothing when the phone has dropped the app meanwhile, and nobody knows what has come of it. */
  work?: Promise<unknown>
  isTheirs: () => boolean
}

const KEY = 'unsaved'
const HOUR = 3_600_000
let underWay = (getStorage<Saving[]>(KEY) ?? [])
  .filter(({ since }) => Date.now() - since < HOUR)
  .map<UnderWay>(saving => ({ ...saving, isTheirs: thisSession() }))

function keep(savings: UnderWay[]) {
  underWay = savings.filter(({ isTheirs }) => isTheirs())
  setStorage(
    KEY,
    underWay.map(({ name, id, since }) => ({ name, id, since, isLost: true })),
  )
}

/** What has got lost may still change something. */
let isUnsure = false
/** How many have come to their end: what an order has read before may have changed. */
export const savings = ref(0)

/** Lets orders wait for the work of a form: whoever has left it takes what they have written for saved. */
export function keepForOrders<T>(name: string, work: Promise<T>, id?: string): Promise<T> {
  const saving: UnderWay = { name, id, since: Date.now(), work, isTheirs: thisSession() }
  // Another try takes the place of what got lost.
  keep([...underWay.filter(other => !(other.isLost && other.name === name && other.id === id)), saving])
  function end(failure?: unknown) {
    saving.isLost = isLost(failure)
    isUnsure ||= saving.isLost
    if (!saving.isLost) keep(underWay.filter(other => other !== saving))
    savings.value++
  }
  work.then(() => end(), end)
  return work
}

/**
 * Waits for what is being saved and `concerns` an order. Gives whether anything may have changed; what isn't saved holds the
 * order up, but only once.
 */
export async function savedForOrder(concerns: (saving: Saving) => boolean): Promise<boolean> {
  const needed = underWay.filter(saving => saving.isTheirs() && concerns(saving))
  const names = new Set<string>()
  let reason = ''
  const wait = (saving: UnderWay) =>
    inTime(saving.work ?? Promise.reject()).catch(failure => {
      keep(underWay.filter(other => other !== saving))
      names.add(saving.name)
      reason ||= failureText(failure)
    })
  await Promise.all(needed.map(wait))
  if (names.size) throw { msg: reason || `${[...names].join('、')}可能尚未保存，请核对后提交` }
  return isUnsure || needed.length > 0
}
