import { getUserInvoiceLookUp } from '@/api/appApi'
import { joinedIds } from '@/utils/lists'
import { listOf } from '@/utils/values'

/** The ids of the member's invoice titles, or only of those with one name, joined to a text. */
export async function titleIds(name?: string): Promise<string> {
  const titles = listOf((await getUserInvoiceLookUp()).data)
  return joinedIds(titles.filter(({ title }) => !name || title === name))
}
