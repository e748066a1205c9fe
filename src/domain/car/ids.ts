import { getMemberCarListApi } from '@/api/lzApi'
import { joinedIds } from '@/utils/lists'

/** The ids of the member's cars as one text, which changes when a car is added or removed. */
export const carIds = async () => joinedIds((await getMemberCarListApi({})).data)
