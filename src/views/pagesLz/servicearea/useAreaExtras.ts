import { ref, shallowRef, type Ref } from 'vue'
import { getConnectorCountApi, getServiceAreaDriversHomeInfoApi, getServiceAreaNurseryRoomInfoApi } from '@/api/lzApi'
import { chargingBrands, type Facility, type ServiceArea } from '@/domain/serviceArea'
import { getWeather } from '@/platform/mapService'
import { onShow } from '@/runtime'
import { hasValue } from '@/utils/values'
import { loadFacility } from './facility'

const brandsAt = async (code: string) => chargingBrands((await getConnectorCountApi({ serviceId: code })).data?.quant)

async function weatherIn(city: string): Promise<string> {
  const { weather, temperature } = await getWeather({ city })
  return hasValue(temperature?.data) ? `${weather?.data ?? ''} · ${temperature?.data}℃` : ''
}

/** Loads what a service area's page shows besides its record. What fails is loaded again when the member comes back. */
export function useAreaExtras(area: () => ServiceArea) {
  const brands = shallowRef<ServiceArea['chargingBrands']>([])
  const driversHome = shallowRef<Facility>()
  const nurseryRoom = shallowRef<Facility>()
  const weather = ref('')

  const fill = <T>(target: Ref<T>, answer: Promise<T>) =>
    void answer.then(value => (target.value = value), console.error)

  onShow(() => {
    const { serviceAreaPartitionCode: code, config, cityName } = area()
    // Loaded at every visit, since the number of vacant charging piles changes all the time. The rest is loaded once.
    if (config.isChargeStation || config.isBarterStation) fill(brands, brandsAt(code))
    if (config.isDriverHome && !driversHome.value)
      fill(driversHome, loadFacility(getServiceAreaDriversHomeInfoApi, code))
    if (config.isNurseryRoom && !nurseryRoom.value)
      fill(nurseryRoom, loadFacility(getServiceAreaNurseryRoomInfoApi, code))
    if (cityName && !weather.value) fill(weather, weatherIn(cityName))
  })

  return { brands, driversHome, nurseryRoom, weather }
}
