import { sendOnce } from '@/api/sendOnce'
import { succeeds, toast } from '@/platform/feedback'
import { useBusy } from '@/runtime'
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
  /** The page as `useKept` gives it. */
  kept: object
  saved: (answer?: Answer) => unknown
}

/** For an order that would go elsewhere than its member has read. */
export const ADDRESS_CHANGED = '收货地址已更新，请确认后提交'
export const ADDRESS_UNSERVED = '当前收货地址不支持配送，请修改收货地址'

/** Addresses that are just being saved, whose member may have gone on to order. */
const underWay = new Set<Promise<unknown>>()

/** Waits a moment for them. False when there are none. */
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
