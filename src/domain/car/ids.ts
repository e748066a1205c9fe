import { getMemberCarListApi } from '@/api/lzApi'
import { listOf } from '@/utils/values'

/** Which cars the member has. */
export const carIds = async () =>
  listOf((await getMemberCarListApi({})).data)
    .map(({ id }) => id)
    .join()
