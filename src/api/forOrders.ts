import { thisSession } from '@/store'
import { failureText, inTime, isLost } from '@/utils/failures'

/** What a form saves and an order may need. */
interface Saving {
  /** How the app speaks of it. */
  name: string
  /** Of what there is already. */
  id?: string
  since: number
}

let underWay: (Saving & { work: Promise<unknown>; isTheirs: () => boolean })[] = []
/** What has got lost may still change something. */
let isUnsure = false

/** Lets orders wait for the work of a form: whoever has left it takes what they have written for saved. */
export function keepForOrders<T>(name: string, work: Promise<T>, id?: string): Promise<T> {
  const saving = { name, id, since: Date.now(), work, isTheirs: thisSession() }
  const end = () => void (underWay = underWay.filter(other => other !== saving))
  underWay.push(saving)
  work.then(end, failure => {
    end()
    isUnsure ||= isLost(failure)
  })
  return work
}

/**
 * Waits for what is being saved and `concerns` an order. Gives whether anything may have changed; what isn't saved holds the
 * order up, but only once.
 */
export async function savedForOrder(concerns: (saving: Saving) => boolean): Promise<boolean> {
  const needed = underWay.filter(saving => saving.isTheirs() && concerns(saving))
  for (const saving of needed)
    await inTime(saving.work).catch(failure => {
      underWay = underWay.filter(other => !needed.includes(other))
      throw { msg: failureText(failure, `${saving.name}可能尚未保存，请核对后提交`) }
    })
  return isUnsure || needed.length > 0
}
