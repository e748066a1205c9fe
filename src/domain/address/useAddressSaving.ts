import { eachCountsOnce, type Memory } from '@/api/countsOnce'
import { tellFailure, toast } from '@/platform/feedback'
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

let underWay: Promise<unknown> | undefined

/**
 * Waits for an address that is being saved: whoever has left its form takes it for saved, and sends an order there. False
 * when there is none; rejects when it isn't saved.
 */
export async function addressSaved(): Promise<boolean> {
  if (!underWay) return false
  await inTime(underWay)
  return true
}

/** Saves an address, once it is complete. */
export function useAddressSaving<Form, Answer>(options: AddressSaving<Form, Answer>) {
  const { id, missing, form, add, edit, findAlike, sending, saved } = options
  const once = eachCountsOnce(async (sent: Form) => joinedIds(await findAlike(sent)), sending)

  const { busy, run: save } = useBusy(async () => {
    const lack = missing()
    if (lack) return toast(lack)
    const sent = { ...form() }
    let answer: Answer | undefined
    try {
      const saving = id ? edit({ ...sent, id }) : once(add, sent)
      underWay = saving
      answer = await saving.finally(() => {
        if (underWay === saving) underWay = undefined
      })
    } catch (failure) {
      return tellFailure(failure)
    }
    await saved(answer)
  })

  return { busy, save }
}
