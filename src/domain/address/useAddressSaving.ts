import { sendOnce } from '@/api/sendOnce'
import { succeeds, toast } from '@/platform/feedback'
import { useBusy } from '@/runtime'
import { optional } from '@/utils/failures'
import { joinedIds } from '@/utils/lists'
import type { Readable } from '@/utils/values'

interface AddressSaving<Form, Answer> {
  /** The id of an address that is being changed. A new address has none. */
  id?: string
  /** Says what the member still has to fill in. Gives nothing when the address is complete. */
  missing: () => string | undefined
  form: () => Form
  add: (form: Form) => Promise<Answer>
  edit: (form: Form & { id: string }) => Promise<Answer>
  /** Finds saved addresses with the same content. If the answer to `add` gets lost, they show whether it succeeded. */
  findAlike: (form: Form) => Promise<{ id?: Readable }[]>
  /** The object in which `useKept` keeps the form. `sendOnce` notes there which address it has sent. */
  kept: object
  saved: (answer?: Answer) => unknown
}

/** Tells the member that the address has changed since they last saw it, so that they check it before they submit. */
export const ADDRESS_CHANGED = '收货地址已更新，请确认后提交'
export const ADDRESS_UNSERVED = '当前收货地址不支持配送，请修改收货地址'

/** Addresses that are still being saved. Meanwhile, the member may already have opened the page of an order. */
const underWay = new Set<Promise<unknown>>()

/** Waits until all addresses are saved, for a few seconds at most. Gives false if none was being saved. */
export async function addressesSaved(): Promise<boolean> {
  const works = [...underWay]
  await optional(Promise.all(works))
  return works.length > 0
}

/** Saves an address, once it is complete. */
export function useAddressSaving<Form, Answer>(options: AddressSaving<Form, Answer>) {
  const { id, missing, form, add, edit, findAlike, kept, saved } = options
  const once = sendOnce(async (sent: Form) => joinedIds(await findAlike(sent)), { form: kept, several: true })

  const { busy, run: save } = useBusy(async () => {
    const lack = missing()
    if (lack) return toast(lack)
    const sent = { ...form() }
    const work = succeeds(async () => saved(await (id ? edit({ ...sent, id }) : once(add, sent))))
    underWay.add(work)
    await work
    underWay.delete(work)
  })

  return { busy, save }
}
