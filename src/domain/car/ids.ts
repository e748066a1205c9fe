import { getMemberCarListApi } from '@/api/lzApi'
import { joinedIds } from '@/utils/lists'

/** Which cars the member has. */
export const carIds = async () => joinedIds((await getMemberCarListApi({})).data)
