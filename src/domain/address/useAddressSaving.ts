import { eachCountsOnce, type Memory } from '@/api/countsOnce'
import { keepForOrders } from '@/api/forOrders'
import { succeeds, toast } from '@/platform/feedback'
import { ofThisSession } from '@/store'
import { useBusy } from '@/utils/busy'
import { inTime } from '@/utils/failures'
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

export const ADDRESS = '收货地址'
/** For an order that would go elsewhere than its member has read. */
export const ADDRESS_CHANGED = `${ADDRESS}已更新，请确认后提交`

/** The last change of each address. */
const changes = new Map<string, Promise<unknown>>()

/** Saves an address, once it is complete. */
export function useAddressSaving<Form, Answer>(options: AddressSaving<Form, Answer>) {
  const { id, missing, form, add, edit, findAlike, sending, saved } = options
  const once = eachCountsOnce(async (sent: Form) => joinedIds(await findAlike(sent)), sending)

  /** Of two changes of an address the later one counts, however slow the first one is. */
  async function change(sent: Form & { id: string }): Promise<Answer> {
    const send = ofThisSession(edit)
    const former = changes.get(sent.id)
    if (former) await inTime(former).catch(() => {})
    return send(sent)
  }

  const { busy, run: save } = useBusy(async () => {
    const lack = missing()
    if (lack) return toast(lack)
    const sent = { ...form() }
    const answer = id ? change({ ...sent, id }) : once(add, sent)
    if (id) changes.set(id, answer)
    await succeeds(() => keepForOrders(ADDRESS, answer.then(saved), id))
  })

  return { busy, save }
}
