import { shallowRef } from 'vue'
import { findChosenArea, type ServiceArea } from '@/domain/serviceArea'
import { useNearbyStores } from '@/domain/store'

/**
 * The stores of one service area, by category. The page begins with the area that the member chose last, or else the
 * nearest.
 */
export function useAreaStores<Category extends { filter: object }>(categories: readonly Category[], limit: number) {
  const area = shallowRef<ServiceArea>()
  const category = shallowRef(categories[0]!)

  const stores = useNearbyStores(
    async () => {
      const shown = area.value ?? (await findChosenArea())
      area.value ??= shown
      return { serviceAreaCode: shown?.serviceAreaPartitionCode, ...category.value.filter }
    },
    { limit },
  )

  function changeArea(chosen: ServiceArea) {
    area.value = chosen
    void stores.reload()
  }

  function choose(chosen: Category) {
    category.value = chosen
    void stores.reload()
  }

  return { area, changeArea, category, choose, stores }
}
