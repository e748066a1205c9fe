import { positionOf } from '@/domain/location'
import type {
  ConnectorCounts,
  FacilityInfo,
  Numeric,
  Position,
  ServiceAreaAttach,
  ServiceAreaFlag,
  ServiceAreaRecord,
} from '@/types'
import { pictureUrl } from '@/utils/pictures'
import { listOf, num, parseJson, textOf } from '@/utils/values'
import { getChargingProject, getServiceProjectList } from './facilities'
import { extractCitiesAdvanced } from './labels'

/** The kinds of traffic restriction, with the codes that records hold for them. */
export const restrictVehicleList = [
  { v: 0, n: '禁止7座(含)以上客车通行' },
  { v: 1, n: '禁止7座(不含)以上客车通行' },
  { v: 2, n: '禁止货车通行' },
  { v: 3, n: '禁止5轴(含)以上货车通行' },
  { v: 4, n: '禁止6轴(含)以上货车通行' },
  { v: 5, n: '禁止危化品车辆通行' },
  { v: 6, n: '禁止两客一危车辆通行' },
  { v: 7, n: '禁止三超车辆通行' },
]

const showerFacilities = [
  { code: 'towelRack', name: '毛巾杆' },
  { code: 'bathTowelRack', name: '浴巾架' },
  { code: 'soapDish', name: '肥皂盒' },
  { code: 'dressingRack', name: '梳妆架' },
]

const textFields = {
  serviceAreaPartitionCode: '',
  serviceAreaPartitionName: '',
  serviceAreaName: '',
  rowDirection: '',
  oppositeDirectionCode: '',
  roadSection: '',
  roadSectionId: '',
  cityName: '',
  areaName: '',
  description: '',
} satisfies { [Name in keyof ServiceAreaRecord]: string }

const attachFields = {
  oilStationBrand: 0,
  gasStationBrand: 0,
  hydrogenStationBrand: 0,
  oilStationOils: '',
  restrictStatus: 0,
  restrictStartTime: '',
  restrictEndTime: '',
  diningRoomDescribe: '',
  convenienceStoreDescribe: '',
  localSpecialityDescribe: '',
  stayHotelNumber: 0,
  stayHotelDescribe: '',
  waterBoilerNumber: 0,
  manToiletsNumber: 0,
  womanToiletsNumber: 0,
  thirdToiletsNumber: 0,
  tideToiletsNumber: 0,
  carParkingNum: 0,
  busParkingNum: 0,
  freightParkingNum: 0,
  dangerParkingNum: 0,
  overlengthParkingNum: 0,
  barrierParkingNum: 0,
  femaleParkingNum: 0,
} satisfies { [Name in keyof Required<ServiceAreaAttach>]: string | number }

/** Reads the fields that `defaults` names. Each value becomes a number or a text, like its default. */
function fieldsOf<Fields extends Record<string, string | number>>(
  defaults: Fields,
  received: object | undefined,
): Fields {
  const values = (received ?? {}) as Record<string, Numeric | undefined>
  const read = Object.entries(defaults).map(([name, value]) => [
    name,
    typeof value === 'number' ? num(values[name], value) : String(values[name] ?? value),
  ])
  return Object.fromEntries(read) as Fields
}

const filled = <Item>(list: (Item | '' | null | undefined)[] | null | undefined) =>
  listOf(list).filter((item): item is Item => Boolean(item))

const parts = (text: string | null | undefined) =>
  filled(
    textOf(text)
      .split(',')
      .map(part => part.trim()),
  )

const parsedList = <Item>(text: string | undefined) => listOf(parseJson<Item[]>(text, []))

const phonesOf = (contacts: string | undefined) =>
  filled(parsedList<{ linkphone?: string } | null>(contacts).map(contact => contact?.linkphone))

const picturesOf = (urls: string | undefined) => parts(urls).map(url => pictureUrl(url))

/** Brand, picture and fuels of each station that sells energy other than electricity. */
function energyStationsOf({
  oilStationBrand,
  gasStationBrand,
  hydrogenStationBrand,
  oilStationOils,
}: ServiceArea['attach']) {
  return [
    { name: '加油站', brand: oilStationBrand, oils: parts(oilStationOils) },
    { name: '加气站', brand: gasStationBrand, oils: [] },
    { name: '加氢站', brand: hydrogenStationBrand, oils: [] },
  ]
    .filter(station => station.brand >= 1)
    .map(station => ({
      ...station,
      brand: station.brand === 1 ? '中石油' : '中石化',
      icon: pictureUrl(station.brand === 1 ? 'station/zsy.png' : 'station/zsh.png'),
    }))
}

function restrictionNamesOf(restrictVehicle: string | undefined) {
  const codes = parsedList(restrictVehicle).map(Number)
  return restrictVehicleList.filter(kind => codes.includes(kind.v)).map(kind => kind.n)
}

function maintenanceOf({ vehicleMaintenanceInfo: info, vehicleMaintenanceDevice }: ServiceAreaRecord) {
  if (!info?.id) return null
  return {
    picture: picturesOf(info.pictureUrl)[0] ?? pictureUrl(''),
    phones: phonesOf(info.contacts),
    startTime: info.startTime ?? '',
    endTime: info.endTime ?? '',
    services: filled(listOf(vehicleMaintenanceDevice).map(device => device.deviceName)),
  }
}

/** The numbers of free and of all connectors for each charging brand that the app knows, in the order of the answer. */
export const chargingBrands = (quant: ConnectorCounts | null | undefined) =>
  getChargingProject(
    Object.entries(quant ?? {})
      .filter(([, count]) => count)
      .map(([ident, count]) => ({ ident, idleNum: num(count?.idleNum), totalNum: num(count?.totalNum) })),
  ).map(brand => ({ ...brand, icon: pictureUrl(brand.icon) }))

/** Reads the facilities of a shower room, which back ends name by code or by name. Each comes out once. */
export function mapShowerFacilities(list: string[] | null | undefined) {
  const known = filled(list).map(entry =>
    showerFacilities.find(({ code, name }) => [code, name].includes(String(entry).trim())),
  )
  return [...new Set(filled(known))].map(({ code, name }) => ({
    code,
    name,
    icon: pictureUrl(`home/map/shower_${code}.png`),
  }))
}

/**
 * A service area in the form that screens use: no field is missing, and numbers are never texts. `record` is what the
 * back end sent, unchanged. Pass that on to maps, the storage and the back end.
 */
export interface ServiceArea extends Record<keyof typeof textFields, string> {
  record: ServiceAreaRecord
  id: string | number
  /** The direction in brackets, to stand behind the name. */
  rowDirectionTxt: string
  /** Some areas have none; they can't be shown on a map. */
  position: Position | null
  /** Kilometres; 0 when unknown. */
  distance: number
  /** -1 when unknown. */
  status: number
  serviceAreaStars: number
  thumbnail: string
  pictures: string[]
  labels: string[]
  phones: string[]
  config: Partial<Record<ServiceAreaFlag, boolean>>
  attach: typeof attachFields
  facilities: { name: string; icon: string }[]
  energyStations: { name: string; brand: string; icon: string; oils: string[] }[]
  restrictVehicleNames: string[]
  chargingBrands: ReturnType<typeof chargingBrands>
  /** Connectors of all brands; `null` when the answer lists no charging. */
  chargingCount: { idleNum: number; totalNum: number } | null
  maintenance: ReturnType<typeof maintenanceOf>
  showerRoom: { pictures: string[]; quantity: number; facilityNames: string[] }
}

export function readServiceArea(received: ServiceAreaRecord | null | undefined): ServiceArea {
  const record = received ?? {}
  const attach = fieldsOf(attachFields, record.attach)
  return {
    ...fieldsOf(textFields, record),
    ...fieldsOf({ distance: 0, status: -1, serviceAreaStars: 0 }, record),
    record,
    id: record.id ?? record.serviceAreaPartitionCode ?? '',
    rowDirectionTxt: extractCitiesAdvanced(record.rowDirection),
    position: positionOf(record),
    thumbnail: pictureUrl(record.thumbnailUrl, 'home/serviceLogo.png'),
    pictures: picturesOf(record.bannerImgUrl || 'home/station.png'),
    labels: filled(listOf(record.labels).map(({ label }) => label)),
    phones: phonesOf(record.contacts),
    config: record.config ?? {},
    attach,
    facilities: getServiceProjectList(record)
      .filter(item => item.show)
      .map(({ name, icon }) => ({ name, icon: pictureUrl(icon) })),
    energyStations: energyStationsOf(attach),
    restrictVehicleNames: restrictionNamesOf(record.restrictVehicle),
    chargingBrands: chargingBrands(record.dataMap?.quant),
    chargingCount: record.dataMap?.chargs?.length ? fieldsOf({ idleNum: 0, totalNum: 0 }, record.dataMap.count) : null,
    maintenance: maintenanceOf(record),
    showerRoom: {
      pictures: picturesOf(record.showerRoomInfo?.pictureUrl),
      quantity: num(record.showerRoomInfo?.quantity),
      facilityNames: mapShowerFacilities(record.showerFacilities).map(facility => facility.name),
    },
  }
}

/** For maps and routes, whose requests may return the flags on the record itself. Other screens read only `config`. */
export const hasFacility = (record: ServiceAreaRecord, ...flags: ServiceAreaFlag[]) =>
  flags.some(flag => record[flag] || record.config?.[flag])

/** A drivers' home, nursing room or shower room as screens use it. */
export function readFacility(info: FacilityInfo | null | undefined) {
  const groups = listOf(info?.classifyList).map(({ areaName, devices }) => ({
    areaName: areaName ?? '',
    devices: filled(devices).map(device => ({ deviceName: '', deviceIdent: '', ...device })),
  }))
  const pictures = picturesOf(info?.homeInfo?.pictureUrl)
  return {
    /** Absent when the area has no such facility. */
    id: info?.homeInfo?.id,
    area: readServiceArea(info?.partition),
    pictures,
    picture: pictures[0] ?? pictureUrl(''),
    quantity: num(info?.homeInfo?.quantity),
    groups,
    deviceNames: filled(groups.flatMap(group => group.devices.map(device => device.deviceName))),
    showerFacilities: mapShowerFacilities(info?.showerFacilities),
  }
}

export type Facility = ReturnType<typeof readFacility>
