import { eachCountsOnce, type Memory } from '@/api/countsOnce'
import { succeeds, toast } from '@/platform/feedback'
import { ofThisSession } from '@/store'
import { useBusy } from '@/utils/busy'
import { failureText, inTime, isLost } from '@/utils/failures'
import { joinedIds } from '@/utils/lists'
import type { Readable } from '@/utils/values'

interface AddressSaving<Form, Answer> {
  /** Of an address that there is already. */
  id?: string
  /** What the member still has to write, in words. */
  missing: () => string | undefined
  form: () => Form
  add: (form: Form) => Promise<Answer>
  edit: (form: Form & { id: string }) => Promise<Answer>
  /** The member's addresses that say the same. One whose answer got lost isn't added again. */
  findAlike: (form: Form) => Promise<{ id?: Readable }[]>
  /** Kept with the form. */
  sending: Memory
  saved: (answer?: Answer) => unknown
}

/** For an order that would go elsewhere than its member has read. */
export const ADDRESS_CHANGED = '收货地址已更新，请确认后提交'

let underWay: { id?: string; work: Promise<unknown> }[] = []
/** One whose answer got lost may still change. */
let isUnsure = false

/**
 * Waits for the addresses that are being saved: whoever has left their form takes them for saved, and sends an order there.
 * Gives whether any may have changed. One that isn't saved holds an order up only once.
 */
export async function addressesSaved(): Promise<boolean> {
  const works = underWay.map(({ work }) => work)
  try {
    await inTime(Promise.all(works))
  } catch (failure) {
    underWay = []
    throw { msg: failureText(failure, '收货地址尚未保存，请核对后提交') }
  }
  return isUnsure || !!works.length
}

/** Saves an address, once it is complete. */
export function useAddressSaving<Form, Answer>(options: AddressSaving<Form, Answer>) {
  const { id, missing, form, add, edit, findAlike, sending, saved } = options
  const once = eachCountsOnce(async (sent: Form) => joinedIds(await findAlike(sent)), sending)

  /** Of two changes of an address the later one counts, however slow the first one is. */
  async function change(sent: Form & { id: string }): Promise<Answer> {
    const send = ofThisSession(edit)
    const former = underWay.findLast(other => other.id === id)
    if (former) await inTime(former.work).catch(() => {})
    return send(sent)
  }

  const { busy, run: save } = useBusy(async () => {
    const lack = missing()
    if (lack) return toast(lack)
    const sent = { ...form() }
    const work = (id ? change({ ...sent, id }) : once(add, sent)).then(saved)
    underWay.push({ id, work })
    work.catch(failure => (isUnsure ||= isLost(failure)))
    await succeeds(() => work)
    underWay = underWay.filter(other => other.work !== work)
  })

  return { busy, save }
}
