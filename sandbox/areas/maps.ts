/*
 * Serves the lists and points that the map pages show: service areas, stores of a brand, and the
 * results of a search by name. The handlers take areas from `search` and stores from the network,
 * sort them by distance where a list needs it, and only then cut out a page. Area records pass
 * through `mapped`, which varies their form, and through `crowded` once the action has switched
 * that on. The links at the end open the pages that use these answers.
 */
import {
  getBrandListApi,
  getBrandStorePageApi,
  getMapPoint,
  getMapServiceAreaPage,
  getServiceAreaBaseInfoApi,
} from '@/api/lzApi'
import type { Position, Sent, ServiceAreaRecord } from '@/types'
import { action, appPage, link } from '../control'
import { type Call, on, page, picture, state } from '../kit'
import { positionIn } from '../network/geometry'
import { roads } from '../network/roads'
import type { Area } from '../network/serviceAreas'
import { type Store, stores } from '../network/stores'
import { distanceTo, listed, nearestFirst, search } from './network'

const MOST = 999

/**
 * Maps get records in several forms. Some have the flags of their facilities not only in `config`, but also beside it.
 * Some have the number of their connectors only in `dataMap`, and not in `charges`.
 */
function mapped(area: Area, from?: Position): Sent<ServiceAreaRecord> {
  // The id alone decides the form, so an area looks the same in every answer. Id 6 has its flags
  // also beside `config` and no `charges`, id 7 has only `charges`, if it has charging at all, and
  // id 9 has both.
  const record = listed(area, from)
  const charges = area.charging && Number(record.id) % 2 ? area.charging.count : undefined
  // The record is spread after the flags, so its own fields win over flags of the same name.
  // `charges` comes last and is undefined for even ids.
  return { ...(Number(record.id) % 3 ? {} : record.config), ...record, charges }
}

const crowd = state(() => ({ isOn: false }))
action('Maps', 'crowdMaps', `Fill the maps with ${MOST} service areas`, () => void (crowd.isOn = true))

/** More service areas than there are, all along the roads; each opens the page of a real one. */
function crowded(found: Sent<ServiceAreaRecord>[]): Sent<ServiceAreaRecord>[] {
  const places = roads.flatMap(({ line }) => line)
  // Fills up to the limit: 60 found areas get 939 more. A longer list gets none, because
  // `Array.from` treats a negative length as 0.
  const missing = Array.from({ length: MOST - found.length }, (_, index) => {
    // Takes every seventh point of the road lines and starts over at the end, which spreads the
    // areas: index 3 takes point 21, if there are that many.
    const { lat: latitude, lng: longitude } = places[(index * 7) % places.length]!
    // `found` must not be empty, or the remainder is NaN and there is no record to copy.
    // `areasFor` checks this.
    const record = found[index % found.length]!
    const name = `${record.serviceAreaName}${index + 1}`
    // Only the id, the shown name and the position are replaced. The rest is the real area's,
    // which is why its page can be opened.
    return { ...record, id: 10_000 + index, serviceAreaPartitionName: name, latitude, longitude }
  })
  return [...found, ...missing]
}

function areasFor({ data }: Call) {
  const found = search(data).map(area => mapped(area, positionIn(data)))
  // A search without results stays empty even when crowding is on.
  return crowd.isOn && found.length ? crowded(found) : found
}

// This request gets the whole list, the next one only a page of it.
on(getServiceAreaBaseInfoApi, areasFor)
on(getMapServiceAreaPage, call => page(areasFor(call), call.data))

/** There is no store of the last brand. */
const brands = ['途憩便利店', '天山拌面馆', '馕坑烤肉', '冰山奶茶', '转角咖啡', '雪莲酸奶'].map((name, index) => ({
  id: index + 1,
  name,
  logo: picture('store', name),
}))

on(getBrandListApi, () => brands)

/**
 * The fields that a store needs as a point on a map; the brand list and the point search share
 * them.
 */
const pointOf = ({ record: { id, latitude, longitude } }: Store) => ({ id, latitude, longitude })

on(getBrandStorePageApi, ({ data }) => {
  const brand = brands.find(({ id }) => id === Number(data.brandId))
  // Stores whose area has no position are left out, as they could not be placed on the map.
  const found = stores.filter(({ record, area }) => record.storeName === brand?.name && area.position)
  // Sorting comes before paging, so the first page holds the nearest stores of all and not just
  // the nearest of an arbitrary part.
  const { records, ...rest } = page(
    nearestFirst(found, ({ area }) => area, positionIn(data)),
    data,
  )
  return {
    ...rest,
    records: records.map(store => {
      // Hours get seconds below, so '08:30' becomes '08:30:00'. An empty or missing time is passed
      // on as it is.
      const { storeName, isOnlineOrder, businessStatus, openType, openTime, closeTime } = store.record
      const { serviceAreaPartitionName, rowDirection: serviceAreaDirection } = store.area.record
      const distance = distanceTo(store.area, positionIn(data))
      const place = { serviceAreaPartitionName, serviceAreaDirection, distance }
      return {
        ...pointOf(store),
        ...place,
        storeName,
        isOnlineOrder,
        businessStatus,
        openType,
        openTime: openTime && `${openTime}:00`,
        closeTime: closeTime && `${closeTime}:00`,
      }
    }),
  }
})

on(getMapPoint, ({ data }) => {
  // The searched name serves as the keyword for areas, while other fields of the request, such as
  // `type` and the position, still apply. In the answer, type 1 marks an area and type 2 a store.
  const areaPoints = search({ ...data, keyword: data.name }).map(({ record: { id, latitude, longitude } }) => ({
    id,
    type: 1,
    latitude,
    longitude,
  }))
  const hasGoods = ({ record }: Store) => record.goodsList?.some(goods => goods.goodsName?.includes(data.name))
  // Areas come before stores, so the limit of 200 cuts stores first: 30 areas leave room for 170
  // stores.
  return [...areaPoints, ...stores.filter(hasGoods).map(store => ({ ...pointOf(store), type: 2 }))].slice(0, 200)
})

link('Maps', 'The map tab of the mini program', appPage('pages/map/indexMap'))
link('Maps', 'Planning a route as the mini program does', appPage('pagesLz/map/index'))
link('Maps', 'The route that was planned last', appPage('pagesLz/map/routeMap'))
// The numbers in `type` are those that `search` knows: 3 for charging here, 2 for fuel in the next
// link.
link('Maps', 'The nearest charging', appPage('pagesLz/servicearea/mapApp', { type: 3 }))
link('Maps', 'The nearest fuel', appPage('pagesLz/servicearea/map', { type: 2 }))
link('Maps', 'A search as the mini program shows it', appPage('pagesExtras/map/searchresult', { keyword: '馕' }))
