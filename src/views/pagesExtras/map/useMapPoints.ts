/*
 * Looks up the map points for a keyword when the page loads, and opens a chosen one. A store opens
 * by its id alone, but a service area is searched for again with the same keyword, because
 * `openServiceArea` is given the whole row.
 */
import { shallowRef } from 'vue'
import { records } from '@/api/answers'
import { getMapPoint, getServiceAreaPartitionPageApi } from '@/api/lzApi'
import { findMemberPlace } from '@/domain/location'
import { openServiceArea } from '@/domain/serviceArea'
import { openStore } from '@/domain/store'
import { hideLoading, showLoading, tellFailure } from '@/platform/feedback'
import { onLoad, useBusy, useIsHere } from '@/runtime'
import type { MapPoint } from '@/types'
import { listOf, num } from '@/utils/values'

export const isArea = ({ type }: MapPoint): boolean => num(type) === 1

/** The stores and service areas that a keyword finds, as points on the map, and the function that opens one of them. */
export function useMapPoints(keyword: string) {
  const points = shallowRef<MapPoint[]>([])
  onLoad(async () => {
    if (!keyword) return
    try {
      points.value = listOf((await getMapPoint({ name: keyword, ...(await findMemberPlace()) })).data)
    } catch (error) {
      // The failure is only logged, so `points` stays empty.
      console.error('获取打点数据失败:', error)
    }
  })

  const isHere = useIsHere()
  const { run: openArea } = useBusy(async (_, id: MapPoint['id']) => {
    showLoading()
    try {
      const request = { ...(await findMemberPlace()), keyword, type: '', page: 1, limit: 999 }
      const { rows } = records(await getServiceAreaPartitionPageApi(request))
      // Compares the ids as text, so that 12 and "12" match.
      const area = rows.find(row => String(row.id) === String(id))
      // Lands in the `catch` below, so a missing area is told the same way as a failed request.
      if (!area) throw { msg: '服务区不存在' }
      // The requests take time, and an area must not open once the member has left the page.
      if (isHere()) openServiceArea(area)
    } catch (failure) {
      tellFailure(failure)
    } finally {
      hideLoading()
    }
  })

  const openPoint = (point: MapPoint) => (isArea(point) ? openArea(point.id) : openStore({ id: point.id }))

  return { points, openPoint }
}
