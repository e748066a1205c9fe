import type { Rows } from '@/api/answers'
import type { PageRequest } from '@/components/pagedList'
import type { ApiResponse, PageResult } from '@/types'
import { checkPaginationHasMore } from '@/utils/lists'
import { listOf, numeric } from '@/utils/values'

export const grades = ['一级好友', '二级好友'] as const

/** Reads a page of friends. Whether there are more is calculated from `total`, the number of all friends. */
export const friendsOf = <T>({ data }: ApiResponse<PageResult<T>>, { page, limit }: PageRequest): Rows<T> => ({
  rows: listOf(data?.records),
  more: checkPaginationHasMore({ current: numeric(page), pageSize: numeric(limit), total: data?.total }),
})
