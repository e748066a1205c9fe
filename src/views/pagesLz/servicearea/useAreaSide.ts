/*
 * Loads one side of a service area by its code, then the charging brands, drivers' home, nursery
 * room and weather. The record has to come first, since its `config` and `cityName` decide which
 * of these are requested. They aren't awaited, so a slow one doesn't hold up the record, and one
 * that fails is only logged.
 */
import { ref, shallowRef, type Ref } from 'vue'
import {
  getConnectorCountApi,
  getServiceAreaDriversHomeInfoApi,
  getServiceAreaNurseryRoomInfoApi,
  getServiceAreaPartitionByCodeApi,
} from '@/api/lzApi'
import { useRecord } from '@/components/pagedList'
import { findMember } from '@/domain/location'
import { chargingBrands, readServiceArea, type Facility, type ServiceArea } from '@/domain/serviceArea'
import { getWeather } from '@/platform/mapService'
import { useRootStore } from '@/store'
import { hasValue } from '@/utils/values'
import { loadFacility } from './facility'

const brandsAt = async (code: string) => chargingBrands((await getConnectorCountApi({ serviceId: code })).data?.quant)

/**
 * Gives a text such as "晴 · 20℃". Without a temperature it is empty, even if the weather is known.
 */
async function weatherIn(city: string): Promise<string> {
  const { weather, temperature } = await getWeather({ city })
  return hasValue(temperature?.data) ? `${weather?.data ?? ''} · ${temperature?.data}℃` : ''
}

/** One side of a service area and what belongs to it alone. */
export function useAreaSide(code: string) {
  const root = useRootStore()
  const brands = shallowRef<ServiceArea['chargingBrands']>([])
  const driversHome = shallowRef<Facility>()
  const nurseryRoom = shallowRef<Facility>()
  const weather = ref('')

  /** The page does without what doesn't come. */
  const fill = <T>(target: Ref<T>, answer: Promise<T>) =>
    void answer.then(value => (target.value = value), console.error)

  // Runs each time the record is loaded, so the extras are then requested anew. One that fails
  // keeps its former value.
  function loadMore({ config, cityName }: ServiceArea) {
    if (config.isChargeStation || config.isBarterStation) fill(brands, brandsAt(code))
    if (config.isDriverHome) fill(driversHome, loadFacility(getServiceAreaDriversHomeInfoApi, code))
    if (config.isNurseryRoom) fill(nurseryRoom, loadFacility(getServiceAreaNurseryRoomInfoApi, code))
    if (cityName) fill(weather, weatherIn(cityName))
  }

  const { record: area, ...page } = useRecord(async () => {
    await findMember()
    // Read only after `findMember` has finished. Missing coordinates are sent as "0".
    const { lat = 0, lng = 0 } = root.vuex_location
    const position = { lat: String(lat), lng: String(lng) }
    const { data } = await getServiceAreaPartitionByCodeApi({ partitionCode: code, ...position })
    // Without a record, no extras are requested.
    if (!data) return undefined
    const found = readServiceArea(data)
    loadMore(found)
    return found
  })

  return { area, ...page, brands, driversHome, nurseryRoom, weather }
}
