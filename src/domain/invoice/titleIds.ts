import { getUserInvoiceLookUp } from '@/api/appApi'
import { joinedIds } from '@/utils/lists'
import { listOf } from '@/utils/values'

/** Gives the ids of the member's invoice titles as one text. With `name`, leaves out titles with another name. */
export async function titleIds(name?: string): Promise<string> {
  const titles = listOf((await getUserInvoiceLookUp()).data)
  return joinedIds(titles.filter(({ title }) => !name || title === name))
}
