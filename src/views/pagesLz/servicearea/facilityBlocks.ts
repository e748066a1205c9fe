/*
 * Turns a service area, with its drivers' home and nursery room if they are given, into the blocks
 * for the area's page. The tables say which flags and counts of the area to read for parking,
 * toilets, medical aid and other services. Each block is first built in a fixed order, which is
 * also the order of the result, and the last step drops those without content.
 */
import type { Facility, ServiceArea } from '@/domain/serviceArea'
import type { Route } from '@/runtime'
import { pictureUrl } from '@/utils/pictures'

/** What the page of a service area tells about one kind of facility. */
export interface FacilityBlock {
  name: string
  title?: string
  picture?: string
  /** Labels and values. A fact with an empty value isn't shown. */
  facts?: Record<string, string | number> | false
  /** Labels with an icon, some also with a number. If `icon` is missing, a "P" for parking is shown instead. */
  tiles?: { label: string; icon?: string; count?: number }[] | false
  phones?: string[]
  /** The page that tells more. */
  details?: Route
}

/**
 * Each row holds a label, the flag in `config` and the count in `attach`. The flag alone decides
 * whether a tile appears, so a flagged kind with a count of 0 still gets one. `as const` keeps the
 * field names as literal types, so that they can index `config` and `attach`.
 */
const parking = [
  ['轿车车位', 'isCarParking', 'carParkingNum'],
  ['客车车位', 'isBusParking', 'busParkingNum'],
  ['货车车位', 'isFreightParking', 'freightParkingNum'],
  ['危化品停车位', 'isDangerParking', 'dangerParkingNum'],
  ['超长车位', 'isOverlengthParking', 'overlengthParkingNum'],
  ['无障碍车位', 'isBarrierParking', 'barrierParkingNum'],
  ['女性车位', 'isFemaleParking', 'femaleParkingNum'],
] as const

/**
 * A single count above 0 brings up all four tiles: counts of 0, 0, 1 and 0 still show four, three
 * of them with 0.
 */
const toilets = [
  ['男厕', 'nanc', 'manToiletsNumber'],
  ['女厕', 'nvc', 'womanToiletsNumber'],
  ['第三卫生间', 'dswc', 'thirdToiletsNumber'],
  ['潮汐厕位', 'cxwc', 'tideToiletsNumber'],
] as const

const medical = [
  ['便民医药箱/急救箱', 'isMedicalBox'],
  ['紧急医疗处置室', 'isMedicalRoom'],
  ['AED急救设备', 'isMedicalDevice'],
] as const

const others = [
  ['车辆加水', 'isVehicleWater', 'h_cljs'],
  ['房车营地', 'isRvPark', 'h_fcyd'],
  ['无障碍通道', 'isBarrierFreePath', 'h_wzatd'],
  ['医疗服务', 'isMedicalService', 'h_ylfw'],
] as const

const icon = (name: string) => pictureUrl(`station/${name}.png`)

/**
 * Falsy if the room isn't there or has no id. Spreading that adds nothing, so the block stays
 * without facts and is dropped. A room without device names is dropped too, even if it has a
 * picture.
 */
const equipped = (room: Facility | undefined) =>
  room?.id && { picture: room.picture, facts: { 服务: room.deviceNames.join('、') } }

/**
 * Leaves out empty times, so "08:00" and "" give "08:00" without a dangling separator.
 */
const period = (separator: string, ...times: string[]) => times.filter(Boolean).join(separator)

/**
 * Besides telling the member something, this text counts as a fact, so it keeps a block whose
 * particulars are missing.
 */
const UNKNOWN = '暂无具体信息'

/** The blocks for the page of a service area, without those that would be empty. */
export function facilityBlocks(area: ServiceArea, driversHome?: Facility, nurseryRoom?: Facility): FacilityBlock[] {
  const { attach, config, maintenance, showerRoom } = area
  const lodging = config.isStayHotel && attach.stayHotelNumber > 0
  // The flag for showers isn't enough. Because `UNKNOWN` would carry an empty shower room past the
  // last filter, there must be a picture, a quantity or a facility name as well.
  const shower = showerRoom.pictures.length || showerRoom.quantity > 0 || showerRoom.facilityNames.length

  const blocks: FacilityBlock[] = [
    {
      name: '限行区域',
      title: '限行信息',
      facts: attach.restrictStatus === 1 && {
        限行时间: period('-', attach.restrictStartTime, attach.restrictEndTime),
        限行类型: area.restrictVehicleNames.join('、') || UNKNOWN,
      },
    },
    {
      name: '停车场',
      tiles: parking.filter(([, flag]) => config[flag]).map(([label, , count]) => ({ label, count: attach[count] })),
    },
    {
      name: '商业信息',
      facts: {
        餐饮: attach.diningRoomDescribe,
        商超: attach.convenienceStoreDescribe,
        特产: attach.localSpecialityDescribe,
        ...(lodging && { 住宿: `提供住宿服务数量 ${attach.stayHotelNumber}`, 服务描述: attach.stayHotelDescribe }),
      },
    },
    {
      name: '维修站',
      ...(maintenance && {
        picture: maintenance.picture,
        phones: maintenance.phones,
        facts: {
          电话: maintenance.phones.join('、\n'),
          营业: period(' - ', maintenance.startTime, maintenance.endTime),
          服务: maintenance.services.join('、') || UNKNOWN,
        },
      }),
    },
    { name: '司机之家', details: 'pagesLz/servicearea/driversHomeDetails', ...equipped(driversHome) },
    {
      name: '淋浴间',
      details: 'pagesLz/servicearea/showerRoomDetails',
      ...(config.isDriverShower &&
        shower && {
          picture: showerRoom.pictures[0],
          facts: { 数量: showerRoom.quantity, 服务: showerRoom.facilityNames.join('、') || UNKNOWN },
        }),
    },
    { name: '母婴室', details: 'pagesLz/servicearea/nursingRoomDetails', ...equipped(nurseryRoom) },
    {
      name: '开水供应',
      tiles: attach.waterBoilerNumber > 0 && [
        { label: '开水器数量', icon: icon('water'), count: attach.waterBoilerNumber },
      ],
    },
    {
      name: '卫生间',
      tiles:
        toilets.some(([, , count]) => attach[count] > 0) &&
        toilets.map(([label, name, count]) => ({ label, icon: icon(name), count: attach[count] })),
    },
    {
      name: '医疗救援',
      facts:
        medical.some(([, flag]) => config[flag]) &&
        Object.fromEntries(medical.map(([label, flag]) => [label, config[flag] ? '有' : '无'])),
    },
    {
      name: '其他服务',
      tiles: others.filter(([, flag]) => config[flag]).map(([label, , name]) => ({ label, icon: icon(name) })),
    },
  ]
  // An empty text and the number 0 don't count as facts, and a picture, phones or `details` alone
  // don't keep a block.
  return blocks.filter(({ facts, tiles }) => Object.values(facts || {}).some(Boolean) || (tiles && tiles.length))
}
