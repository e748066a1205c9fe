import { getUserInvoiceLookUp } from '@/api/appApi'
import { listOf } from '@/utils/values'

/** Which titles the member has. */
export const titleIds = async () =>
  listOf((await getUserInvoiceLookUp()).data)
    .map(({ id }) => id)
    .join()
