import { getUserInvoiceLookUp } from '@/api/appApi'
import { joinedIds } from '@/utils/lists'
import { listOf } from '@/utils/values'

/** Which titles the member has, or which of one name. */
export async function titleIds(name?: string): Promise<string> {
  const titles = listOf((await getUserInvoiceLookUp()).data)
  return joinedIds(titles.filter(({ title }) => !name || title === name))
}
