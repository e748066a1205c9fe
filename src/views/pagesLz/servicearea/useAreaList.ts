import { openServiceArea, useServiceAreaSearch, type ServiceArea } from '@/domain/serviceArea'
import { jump, pageUrl, setTitle, useAnswer, usePage, useQuery } from '@/runtime'

const titles: Record<string, string> = { 2: '我要加油', 3: '我要充电' }

/** The list of the areas that the page's query asks for: all, or those for refuelling, charging or drivers. */
export function useAreaList() {
  const { type = '', isDriver, gotype } = useQuery<'pagesLz/servicearea/serviceareaList'>()
  const answer = useAnswer<'pagesLz/servicearea/serviceareaList'>()
  setTitle(usePage(), titles[type] ?? '服务区列表')

  function open(area: ServiceArea) {
    if (gotype === '0') answer(area.record)
    else if (isDriver) jump(pageUrl('pagesLz/servicearea/driversHomeDetails', { code: area.serviceAreaPartitionCode }))
    else openServiceArea(area)
  }

  return { ...useServiceAreaSearch(() => ({ type })), charging: type === '3' ? ('total' as const) : undefined, open }
}
