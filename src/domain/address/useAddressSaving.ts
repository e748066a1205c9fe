import { eachCountsOnce, type Memory } from '@/api/countsOnce'
import { succeeds, toast } from '@/platform/feedback'
import { useBusy } from '@/utils/busy'
import { optional } from '@/utils/failures'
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
export const ADDRESS_UNSERVED = '当前收货地址不支持配送，请修改收货地址'

/** An address that is just being saved, whose member may have gone on to order. */
let saving: Promise<boolean> | undefined

/** Waits a moment for it. False when there is none. */
export async function addressSaved(): Promise<boolean> {
  const isSaving = !!saving
  await optional(Promise.resolve(saving))
  return isSaving
}

/** Saves an address, once it is complete. */
export function useAddressSaving<Form, Answer>(options: AddressSaving<Form, Answer>) {
  const { id, missing, form, add, edit, findAlike, sending, saved } = options
  const once = eachCountsOnce(async (sent: Form) => joinedIds(await findAlike(sent)), sending)

  const { busy, run: save } = useBusy(async () => {
    const lack = missing()
    if (lack) return toast(lack)
    const sent = { ...form() }
    saving = succeeds(async () => saved(await (id ? edit({ ...sent, id }) : once(add, sent))))
    await saving
    saving = undefined
  })

  return { busy, save }
}
