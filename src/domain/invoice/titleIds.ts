import { getUserInvoiceLookUp } from '@/api/appApi'
import { joinedIds } from '@/utils/lists'

/** Which titles the member has. */
export const titleIds = async () => joinedIds((await getUserInvoiceLookUp()).data)
