import { computed, ref, watch } from 'vue'
import { records, wholeList } from '@/api/answers'
import { getBrandListApi, getBrandStorePageApi, getMapServiceAreaPage, getServiceAreaBaseInfoApi } from '@/api/lzApi'
import { usePagedList } from '@/components/pagedList'
import { findMemberPlace, lastSeen, memberFix, placeSent } from '@/domain/location'
import { onShow } from '@/runtime'
import { useRootStore } from '@/store'
import type { Position, ServiceAreaRecord, StoreBrand } from '@/types'
import { listOf } from '@/utils/values'
import type { SidebarType } from './sidebar'

/** The two endpoints from which maps get their service areas. Both give the same areas. */
export const areaSources = {
  async base(request: object): Promise<ServiceAreaRecord[]> {
    return listOf((await getServiceAreaBaseInfoApi(request)).data)
  },
  async page(request: object): Promise<ServiceAreaRecord[]> {
    const { data } = await getMapServiceAreaPage(request)
    return Array.isArray(data) ? data : listOf(data?.records)
  },
}

/**
 * Loads the service areas, brands and stores that an `AreaMap` shows, and keeps what the member has chosen on it.
 * The distances of the areas are measured from `origin`, or from the member if there is no `origin`.
 */
export function useAreaMap(source: keyof typeof areaSources, origin: () => Position | undefined = () => undefined) {
  const type = ref<SidebarType>('')
  const showsBrand = computed(() => type.value === 99)
  const brandId = ref<StoreBrand['id']>()

  const areas = usePagedList(
    async request => {
      const place = placeSent(origin() ?? lastSeen() ?? (await findMemberPlace()))
      return { rows: await areaSources[source]({ type: '', ...place, isLabel: 1, ...request }), more: false }
    },
    { limit: 999, active: () => !showsBrand.value },
  )
  const brands = usePagedList(async () => wholeList(await getBrandListApi({ name: '' })), {
    active: () => showsBrand.value,
  })
  const stores = usePagedList(
    async request =>
      records(await getBrandStorePageApi({ ...useRootStore().vuex_location, brandId: brandId.value, ...request })),
    { limit: 100, manual: true },
  )

  // The member may have driven on since the page was last in view.
  onShow(findMemberPlace)

  const frame = computed(() => {
    if (!showsBrand.value) return areas.frame
    return brandId.value === undefined ? brands.frame : stores.frame
  })

  watch(
    () => brands.tableList,
    ([first]) => (brandId.value = first?.id),
  )
  watch([showsBrand, brandId], ([shows, brand]) => shows && brand !== undefined && stores.reload())
  /** Loads what is missing after a failure or an empty answer, since the map tab stays open as long as the app. */
  function fill() {
    const { count, loading, onRetry } = frame.value
    if (!count && !loading) void onRetry()
  }
  watch(type, fill)

  /** Loads what is missing. Also reloads the known service areas, as their distances may have changed. */
  async function renew() {
    fill()
    if (areas.frame.count) await areas.refresh()
  }

  const props = computed(() => {
    const { loading, failure, onRetry } = frame.value
    const self = memberFix()
    return {
      type: type.value,
      'onUpdate:type': (chosen: SidebarType) => (type.value = chosen),
      brandId: brandId.value,
      'onUpdate:brandId': (chosen: StoreBrand['id']) => (brandId.value = chosen),
      areas: areas.tableList,
      brands: brands.tableList,
      stores: stores.tableList,
      home: self && { ...self, zoom: 7 },
      self,
      loading,
      failure,
      onRetry,
    }
  })

  return { type, props, fill, renew }
}
