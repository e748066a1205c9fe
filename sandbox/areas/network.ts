/*
 * Answers all requests about service areas, their facilities and their stores, and exports the
 * search that the maps use too. A request is turned into a filter, `nearestFirst` sorts what
 * passes, and only then is a page cut out and shaped into records. `located` gives the full record
 * of one area and `listed` the shorter one for lists, built on it. Search texts and the links to
 * farm stores are computed once at load from the fixed network.
 */
import {
  getAreaStorePageApi,
  getConnectorCountApi,
  getConnectorListApi,
  getServiceAreaDriversHomeInfoApi,
  getServiceAreaNotice,
  getServiceAreaNurseryRoomInfoApi,
  getServiceAreaPartitionByCodeApi,
  getServiceAreaPartitionPageApi,
  getServiceAreaShowerRoomInfoApi,
} from '@/api/lzApi'
import type { AreaStore, FacilityInfo, Position, Sent, ServiceAreaFlag, ServiceAreaRecord } from '@/types'
import { appPage, link, printedCode } from '../control'
import { answer, type Call, on, page, Refusal } from '../kit'
import { kilometres, positionIn } from '../network/geometry'
import { notices } from '../network/notices'
import { type Area, areaOf, areas } from '../network/serviceAreas'
import { type Store, stores } from '../network/stores'
import { tableMealsOf } from '../network/tableMeals'

type Data = Call['data']

/**
 * Makes a test that passes when an area has at least one of the flags. An area without `config`
 * fails it.
 */
const offers =
  (...flags: ServiceAreaFlag[]) =>
  ({ record: { config } }: Area) =>
    flags.some(flag => config?.[flag])

/** What the `type` of a list asks for; any other one asks for all. */
const kinds: Record<string, (area: Area) => boolean | undefined> = {
  2: offers('isOilStation'),
  3: offers('isChargeStation'),
  4: offers('isDriverHome'),
  5: offers('isNurseryRoom'),
  // Group meals are not a flag of the area, so its stores are asked instead.
  6: area => stores.some(store => store.groupMeal && store.area === area),
  8: offers('isShowerRoom', 'isDriverShower'),
}

/**
 * Words by which facilities can be found in a keyword search. Showers have two words in one text,
 * so either of them matches.
 */
const words: [string, (area: Area) => boolean | undefined][] = [
  ['充电', kinds[3]!],
  ['加油', kinds[2]!],
  ['司机之家', kinds[4]!],
  ['母婴室', kinds[5]!],
  ['洗澡 淋浴', kinds[8]!],
]

/**
 * Joins all that a keyword may hit. The spaces keep the parts apart: a searched word contains no
 * space, so it cannot match across two of them.
 */
function textOf(area: Area): string {
  const { record, site } = area
  const facilities = words.filter(([, has]) => has(area)).map(([word]) => word)
  const labels = record.labels?.map(({ label }) => label) ?? []
  return [
    `${site.name}服务区`,
    site.road.code,
    site.road.name,
    site.town.name,
    site.town.city,
    ...labels,
    ...facilities,
  ].join(' ')
}

/**
 * The area object itself is the key, so look-ups need the same objects that `areas` holds.
 */
const texts = new Map(areas.map(area => [area, textOf(area)]))

/** An area is found when it has each word of the keyword. */
const matches = (keyword: unknown) => {
  // Splits at everything but letters, digits and '#', so '充电，加油' becomes two words and both are
  // required. An empty keyword leaves no words, and then every area matches.
  const wanted = String(keyword ?? '').match(/[\p{L}\p{N}#]+/gu) ?? []
  return (area: Area) => wanted.every(word => texts.get(area)!.includes(word))
}

/**
 * Undefined if the caller sent no position or the area has none.
 */
export const distanceTo = (area: Area, from?: Position) => from && area.position && kilometres(from, area.position)

export function nearestFirst<Item>(list: Item[], areaOfItem: (item: Item) => Area, from?: Position): Item[] {
  // Measures each area once instead of at every comparison. Those without a distance count as a
  // million kilometres and go last.
  const distance = new Map(areas.map(area => [area, distanceTo(area, from) ?? 1e6]))
  // Sorts a copy, as callers may pass shared lists. Equal distances keep their order, so without a
  // position the list stays as it was.
  return [...list].sort((a, b) => distance.get(areaOfItem(a))! - distance.get(areaOfItem(b))!)
}

/** The store for farm goods of each site. Service areas on both sides of the road lead to the same one. */
const farmStores = new Map(
  stores.filter(({ record }) => record.storeName === '佳禾农品馆').map(({ area, record }) => [area.site, record.id]),
)

function located(area: Area, from?: Position): Sent<ServiceAreaRecord> {
  const distance = distanceTo(area, from)
  // Records that hold their latitude as a text get the distance as a text too, so that one record
  // keeps one form.
  const asText = typeof area.record.latitude === 'string'
  return {
    ...area.record,
    distance: asText && distance ? String(distance) : distance,
    storePerfectFarmerId: farmStores.get(area.site),
  }
}

export function listed(area: Area, from?: Position): Sent<ServiceAreaRecord> {
  // An area without charging gets an empty `quant` and counts of 0, so lists can read `dataMap`
  // without a check.
  const { quant = {}, count = { idleNum: 0, totalNum: 0 } } = area.charging ?? {}
  // The types of connectors are taken from the keys of `quant`: keys A and B give [{ ident: 'A' },
  // { ident: 'B' }].
  const dataMap = { chargs: Object.keys(quant).map(ident => ({ ident })), quant, count }
  // The contacts are taken out here and put back only for areas with a drivers' home. Attachments
  // and description are blanked below, and remain in the full record.
  const { contacts, ...record } = located(area, from)
  return {
    ...record,
    attach: undefined,
    description: undefined,
    contacts: area.driversHome && contacts,
    dataMap,
  }
}

export function search({ keyword, type, ...data }: Data): Area[] {
  // An unknown or missing `type` filters nothing.
  const found = areas.filter(matches(keyword)).filter(kinds[type] ?? (() => true))
  return nearestFirst(found, area => area, positionIn(data))
}

/**
 * Turns an unknown code into a refusal, so the callers can rely on getting an area.
 */
function known(code: unknown): Area {
  const area = areaOf(code)
  if (!area) throw new Refusal('服务区不存在')
  return area
}

/**
 * Joins a short record of the area with what `read` finds. If the area lacks the facility, `read`
 * may give undefined, and the answer then holds only `partition`.
 */
function facility(data: Data, read: (area: Area) => Sent<FacilityInfo> | undefined): Sent<FacilityInfo> {
  const area = known(data.serviceAreaPartitionCode)
  const { serviceAreaName, rowDirection, distance, roadSection, latitude, longitude } = located(area, positionIn(data))
  const partition = { serviceAreaName, rowDirection, distance, roadSection, latitude, longitude }
  return { partition, ...read(area) }
}

/**
 * Builds the filter for stores. A condition that was not asked for passes, and all the others must
 * hold together.
 */
function asksFor({ serviceAreaCode, name, goodsName, classify, label, ...data }: Data) {
  // Flags may arrive as 1 or '1'; 0 or a missing field asks for nothing.
  const asked = (field: string) => Number(data[field]) === 1
  // 999 asks for the stores outside classes 0, 1, 3 and 4: class 5 would be found, class 3 not.
  const others = Number(classify) === 999
  // An asked class of 0 is a real one, so only a missing or empty `classify` counts as not asked.
  // Labels of a store may be texts or objects, and both forms are compared.
  return ({ area, record, driverMeal, groupMeal }: Store) =>
    (!serviceAreaCode || area.code === serviceAreaCode) &&
    (!name || `${record.storeName}${record.serviceAreaChildName}`.includes(name)) &&
    (!goodsName || record.goodsList?.some(goods => goods.goodsName?.includes(goodsName))) &&
    ((classify ?? '') === '' ||
      (others ? ![0, 1, 3, 4].includes(Number(record.classify)) : record.classify === Number(classify))) &&
    (!label || record.labels?.some(own => (typeof own === 'string' ? own : own.label) === label)) &&
    (!asked('isDriverHomeCoupon') || driverMeal) &&
    (!asked('isGroupMeal') || groupMeal)
}

function storeRecord(
  { area, record }: Store,
  { isGoods, isGroupMeal, goodsName = '', ...data }: Data,
): Sent<AreaStore> {
  // When group meals are asked for, the table meals take the place of the usual goods.
  const offered = Number(isGroupMeal) ? tableMealsOf(record.id) : record.goodsList
  // Keeps the goods that match the search. The default of '' keeps all goods that have a name.
  const goodsList = offered?.filter(goods => goods.goodsName?.includes(goodsName))
  // The goods are sent only if `isGoods` asks for them; the search by name works on the store in
  // either case.
  return {
    ...record,
    distance: distanceTo(area, positionIn(data)),
    goodsList: Number(isGoods) ? goodsList : undefined,
  }
}

on(getServiceAreaPartitionPageApi, ({ data }) => {
  // Paging comes before `listed`, so records are built only for the areas on the page.
  const { records, ...rest } = page(search(data), data)
  return { ...rest, records: records.map(area => listed(area, positionIn(data))) }
})

on(getServiceAreaPartitionByCodeApi, ({ data }) => located(known(data.partitionCode), positionIn(data)))

on(getServiceAreaDriversHomeInfoApi, ({ data }) => facility(data, area => area.driversHome))

on(getServiceAreaNurseryRoomInfoApi, ({ data }) => facility(data, area => area.nurseryRoom))

// Showers have no object of their own, so the answer is put together from two fields of the
// record.
on(getServiceAreaShowerRoomInfoApi, ({ data }) =>
  facility(data, ({ record }) => ({ homeInfo: record.showerRoomInfo, showerFacilities: record.showerFacilities })),
)

on(getConnectorCountApi, ({ data: { serviceId } }) => {
  // Without charging, `quant` is empty and `count` is missing, unlike in `listed`, which fills in
  // zeros.
  const { quant = {}, count } = known(serviceId).charging ?? {}
  return { quant, count }
})

on(getConnectorListApi, ({ data: { serviceId } }) => {
  const { connectors = [], prices = [] } = known(serviceId).charging ?? {}
  return answer({ data: connectors, chargs: prices })
})

on(getAreaStorePageApi, ({ data }) => {
  // Filter, sort and page have to run in this order; sorting after paging would only order the
  // stores within a page.
  const found = nearestFirst(stores.filter(asksFor(data)), store => store.area, positionIn(data))
  const { records, ...rest } = page(found, data)
  return { ...rest, records: records.map(store => storeRecord(store, data)) }
})

on(getServiceAreaNotice, ({ data }) => {
  const code = data.serviceAreaPartitionCode
  // Without a code, the notices of all areas are sent.
  const found = notices.filter(({ area }) => !code || area.code === code)
  return page(
    found.map(({ record }) => record),
    data,
  )
})

/**
 * Takes the first complete area and needs at least one, or loading the module throws.
 */
const { code } = areas.find(({ complete }) => complete)!
link('Service areas', 'The printed code of one', printedCode('pagesLz/servicearea/detail', { code }))
link('Service areas', 'The chosen one', appPage('pagesLz/servicearea/index'))
// Type 6 is the number for group meals in `kinds`.
link('Service areas', 'Those with group meals', appPage('pagesLz/servicearea/collection', { type: 6 }))
