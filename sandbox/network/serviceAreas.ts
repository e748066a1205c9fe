/*
 * Makes the service areas of the network, up to two for each site, one per direction of travel.
 * `makeArea` first draws which facilities a side has, then derives the record, the chargers and
 * the rooms from them, so that counts and details agree with the flags. All of its own draws come
 * from one series seeded with the code, which makes the order of the calls part of the result.
 * Fixed exceptions for certain sites are laid over the drawn values at the end.
 */
import type { FacilityInfo, Position, Sent, ServiceAreaFlag, ServiceAreaRecord, ServiceConfig } from '@/types'
import { picture } from '../kit'
import { type Charging, makeCharging } from './charging'
import { type Dice, dice } from './dice'
import { moved } from './geometry'
import { type Site, sites } from './roads'

type AreaRecord = Sent<ServiceAreaRecord>

/** How many of a hundred service areas have each facility. */
const shares: Record<ServiceAreaFlag, number> = {
  isChargeStation: 72,
  isBarterStation: 12,
  isOilStation: 92,
  isGasStation: 35,
  isDriverHome: 36,
  isNurseryRoom: 50,
  isDriverShower: 32,
  isShowerRoom: 15,
  isVehicleMaintenance: 42,
  isCarParking: 100,
  isBusParking: 80,
  isFreightParking: 95,
  isDangerParking: 40,
  isOverlengthParking: 35,
  isBarrierParking: 70,
  isFemaleParking: 30,
  isStayHotel: 25,
  isMedicalBox: 80,
  isMedicalRoom: 20,
  isMedicalDevice: 30,
  isMedicalService: 15,
  isVehicleWater: 60,
  isRvPark: 20,
  isBarrierFreePath: 75,
}

/** The site next to the default position. One side also has every store and every known brand of chargers. */
const showpiece = '三坪'
/** A site whose facilities the back end doesn't know. */
const unknown = '三台'
/** The sites whose sides have every facility (100) or none (0), whatever the shares say. */
const allOrNone: Record<string, [number, number]> = { [showpiece]: [100, 100], [unknown]: [0, 0], 阳霞: [100, 0] }
/**
 * These sites get only their side A, and the code of the opposite direction stays empty.
 */
const oneSided = ['后峡', '百口泉']
/**
 * Only the record of these areas is converted. Their chargers and rooms keep their numbers.
 */
const sendsTexts = ['柴窝堡', '猛进', '安集海']
/**
 * Sets both name fields at once, so that an exception in `unusual` can't change one and forget the
 * other.
 */
const named = (name: string) => ({ serviceAreaPartitionName: name, serviceAreaName: name })
/**
 * Spread last into the record, so an explicit `undefined` here removes a value that was drawn.
 * Without a latitude the area also loses its `position`.
 */
const unusual: Record<string, Partial<AreaRecord>> = {
  永丰: named('乌鲁木齐南山永丰国家农业科技园区服务区'),
  克拉美丽: named('克拉美丽有蹄类野生动物自然保护区服务区'),
  东道海子: { latitude: undefined, longitude: undefined },
  和什托洛盖: { thumbnailUrl: '', bannerImgUrl: '' },
  盐湖: { contacts: '暂无电话', restrictVehicle: '', labels: undefined },
  [unknown]: { config: undefined, attach: undefined, description: undefined, cityName: undefined, roadSection: '' },
  芦草沟: { serviceAreaPartitionName: undefined, rowDirection: '霍尔果斯口岸' },
}

const labels = ['热水免费', '24小时便利店', '新疆特产', '亲子友好', '货车友好', '免费Wi-Fi', '网红打卡点', '夜间照明']
const repairs = ['补胎', '更换机油', '四轮定位', '电瓶搭电', '加玻璃水']

/** Devices and their icons. */
const devices = {
  休息区: { 按摩椅: 'massage', 电视: 'tv', 图书角: 'books', 手机充电: 'charging' },
  生活区: { 洗衣机: 'washer', 烘干机: 'dryer', 微波炉: 'microwave', 直饮水: 'water' },
  母婴区: { 哺乳沙发: 'chair', 尿布台: 'diaper', 温奶器: 'bottle', 婴儿床: 'cot' },
}

/** Phone numbers that belong to nobody. */
const phone = (draw: Dice) => `0991-000${draw.between(1000, 9999)}`
/**
 * The field holds JSON as a text, not a list, so readers have to parse it.
 */
const contacts = (...phones: string[]) => JSON.stringify(phones.map(linkphone => ({ linkphone })))
/**
 * Joins the pictures with commas into one text. A count of 2 for 三坪B asks for the pictures 三坪B1
 * and 三坪B2.
 */
const photos = (name: string, count: number, kind = 'room') =>
  Array.from({ length: count }, (_, index) => picture(kind, `${name}${index + 1}`)).join()

/**
 * Details that go with the flags: a facility that the area lacks has the number 0 or an empty
 * description. Draws depend on the flags too, so changing one flag also changes the random values
 * after it.
 */
function attachOf(config: ServiceConfig, town: string, draw: Dice): AreaRecord['attach'] {
  // From 3 up to `most` where the flag is set. Otherwise it is 0, and nothing is drawn.
  const places = (flag: ServiceAreaFlag, most: number) => (config[flag] ? draw.between(3, most) : 0)
  // Leaves out about one description in five. The chance is drawn each time, whatever the text.
  const perhaps = (text: string) => (draw.chance(0.8) ? text : '')
  // `restrictStatus` is 1 wherever there is parking for dangerous goods. Elsewhere it is 0 in two
  // cases of three and 2 in the third.
  return {
    oilStationBrand: config.isOilStation ? draw.between(1, 2) : 0,
    gasStationBrand: config.isGasStation ? 1 : 0,
    hydrogenStationBrand: config.isBarterStation ? 2 : 0,
    oilStationOils: ['92#', '95#', ...draw.some(['98#', '0#', '-20#'])].join(),
    restrictStatus: config.isDangerParking ? 1 : draw.pick([0, 0, 2]),
    restrictStartTime: '08:00',
    restrictEndTime: '20:00',
    diningRoomDescribe: perhaps('自助快餐、拌面、抓饭和清真小炒，24小时供应热水'),
    convenienceStoreDescribe: perhaps('便利店全天营业，与市区同价'),
    localSpecialityDescribe: perhaps(`${town}特产：馕、葡萄干、红枣、核桃`),
    stayHotelNumber: places('isStayHotel', 20),
    stayHotelDescribe: config.isStayHotel ? '标准间可按小时休息' : '',
    waterBoilerNumber: draw.between(1, 4),
    manToiletsNumber: draw.between(8, 30),
    womanToiletsNumber: draw.between(12, 46),
    thirdToiletsNumber: draw.between(0, 2),
    tideToiletsNumber: draw.between(0, 8),
    carParkingNum: places('isCarParking', 160),
    busParkingNum: places('isBusParking', 24),
    freightParkingNum: places('isFreightParking', 90),
    dangerParkingNum: places('isDangerParking', 10),
    overlengthParkingNum: places('isOverlengthParking', 8),
    barrierParkingNum: places('isBarrierParking', 6),
    femaleParkingNum: places('isFemaleParking', 12),
  }
}

/**
 * Only the fields for repairs, to be spread into a record. Its ids start at 7000, apart from those
 * of the rooms, which start at 1000 and 2000.
 */
const maintenance = (id: number, name: string, draw: Dice): Partial<AreaRecord> => ({
  vehicleMaintenanceInfo: {
    id: 7000 + id,
    pictureUrl: draw.chance(0.7) ? photos(`${name}维修站`, 1) : '',
    contacts: contacts(phone(draw), phone(draw)),
    startTime: '08:00',
    endTime: '22:00',
  },
  vehicleMaintenanceDevice: draw.some(repairs, 0.8).map(deviceName => ({ deviceName })),
})

/**
 * Spread into the record if either kind of shower is present. The first three facilities are
 * fixed, the last two are drawn.
 */
const showers = (name: string, draw: Dice): Partial<AreaRecord> => ({
  showerRoomInfo: { pictureUrl: photos(`${name}淋浴间`, 2), quantity: draw.between(2, 8) },
  showerFacilities: ['soapDish', '毛巾杆', '肥皂盒', ...draw.some(['dressingRack', '浴巾架'])],
})

/**
 * Describes a room by its groups of devices. If the id is divisible by 3, groups after the first
 * have no name: 1002 leaves 生活区 unnamed. A room with a single group keeps its name.
 */
function room(id: number, name: string, groups: (keyof typeof devices)[], draw: Dice): Sent<FacilityInfo> {
  return {
    homeInfo: { id, pictureUrl: draw.chance(0.9) ? photos(name, draw.between(1, 3)) : '' },
    classifyList: groups.map((areaName, index) => ({
      areaName: index && id % 3 === 0 ? undefined : areaName,
      devices: Object.entries(devices[areaName]).map(([deviceName, icon]) => ({
        deviceName,
        deviceIdent: `icon-${icon}`,
      })),
    })),
  }
}

/** One side of a site. */
export interface Area {
  /**
   * The road, the number of the site and the side, such as G30-03A. The opposite side has the same
   * code with the other letter.
   */
  code: string
  site: Site
  /** Has every facility, every store and every brand of chargers that the app knows. */
  complete: boolean
  /** Absent where the back end doesn't know it. */
  position?: Position
  /**
   * Numbers in it may be texts and fields may be missing, depending on the site, so convert before
   * calculating. The `id` at its top stays a number.
   */
  record: AreaRecord
  /**
   * Present exactly when the facility for charging was drawn, and then with at least two
   * connectors.
   */
  charging?: Charging
  driversHome?: Sent<FacilityInfo>
  nurseryRoom?: Sent<FacilityInfo>
}

/**
 * Side 0 is A and follows the road in the direction of its plan, side 1 is B and runs against it.
 */
function makeArea(site: Site, index: number, side: 0 | 1): Area {
  const { name, road, town } = site
  // Side A gets odd ids and side B even ones: the third site has 5 and 6. A site with one side
  // leaves a gap.
  const id = index * 2 + side + 1
  // `index` counts through the sites of all roads, so the numbers don't start again at 01 on the
  // next road. The parameter hides the outer `side`, which lets the same function give the
  // opposite code.
  const codeOf = (side: number) => `${road.code}-${String(index + 1).padStart(2, '0')}${'AB'[side]}`
  const code = codeOf(side)
  const draw = dice(code)

  const complete = name === showpiece && Boolean(side)
  // The draw runs from 1 to 100, so a share of 100 is met every time and 0 never. `??` keeps a 0
  // from `allOrNone`, where `||` would fall back to the general share.
  const config: ServiceConfig = Object.fromEntries(
    Object.entries(shares).map(([flag, share]) => [flag, draw.between(1, 100) <= (allOrNone[name]?.[side] ?? share)]),
  )
  // Facilities that are absent leave `false`, which the filter removes before the names are joined
  // in the description. Food and shopping are listed everywhere.
  const offers = [
    config.isCarParking && '停车',
    config.isOilStation && '加油',
    config.isChargeStation && '充电',
    '餐饮',
    '购物',
  ].filter(Boolean)
  // Has a series of its own, so changes to the drawing of chargers leave the rest of the area as
  // it is.
  const charging = config.isChargeStation ? makeCharging(code, id, complete) : undefined
  // Moves the area 110 metres to the right of the road for side A and to the left for side B, as
  // angles grow against the clock. Each side thus lies to the right of its own traffic.
  const position = moved(site.position, 110, site.heading + (side - 0.5) * Math.PI)
  const view = name + code.at(-1)
  // Copied before reversing, since `reverse` works in place and both sides share the site.
  const [from, to] = side ? [...site.cities].reverse() : site.cities

  // The fields are evaluated from top to bottom, and many of them draw, so moving or adding one
  // changes the values below it. `unusual` must stay last to override the rest.
  const record: AreaRecord = {
    id,
    serviceAreaPartitionCode: code,
    ...named(`${name}服务区`),
    rowDirection: `${from}到${to}方向`,
    oppositeDirectionCode: oneSided.includes(name) ? '' : codeOf(1 - side),
    roadSection: `${road.code}${road.name}K${Math.round(site.kilometre)}`,
    roadSectionId: road.code,
    cityName: town.city,
    areaName: town.district,
    latitude: position.lat,
    longitude: position.lng,
    thumbnailUrl: picture('area', view),
    // The photos after the first one show pumps or signs that lead to them.
    bannerImgUrl: photos(view, config.isOilStation ? draw.between(2, 4) : 1, 'area'),
    labels: draw.some(labels, 0.3).map(label => ({ label })),
    status: name === showpiece ? 0 : draw.pick([0, 0, 0, 0, 0, 0, 0, 1, 1, 2, 3]),
    serviceAreaStars: draw.between(2, 5),
    driversHomeGrade: config.isDriverHome && id % 4 ? 3 + (id % 3) : undefined,
    description: `${name}服务区位于${road.name}${town.name}段，背靠天山，设有${offers.join('、')}和休息区域，全天开放。`,
    contacts: contacts(phone(draw), phone(draw)),
    restrictVehicle: JSON.stringify(draw.some([5, 0, 3, 7, 2], 0.5)),
    config,
    attach: attachOf(config, town.name, draw),
    ...(config.isVehicleMaintenance && maintenance(id, name, draw)),
    ...((config.isDriverShower || config.isShowerRoom) && showers(name, draw)),
    isThereAChargingStation: config.isChargeStation,
    isThereAGasStation: config.isGasStation,
    isThereAReplacementStation: config.isBarterStation,
    serviceAreaPartitionChargingStationInfoDto: charging && {
      nameOfChargingStationOperator: charging.connectors[0]?.brand,
      numberOfChargingGuns: charging.count.totalNum,
      numberOfChargingVehicles: charging.count.totalNum,
    },
    ...unusual[name],
  }
  // `position` is tested against the finished record, since an exception may have removed the
  // latitude. `withNumbersAsText` is a constant declared further down, so no area may be made
  // before that line has run. Its way through JSON also drops fields that are undefined.
  return {
    code,
    site,
    complete,
    position: record.latitude ? position : undefined,
    record: sendsTexts.includes(name) ? withNumbersAsText(record) : record,
    charging,
    driversHome: config.isDriverHome ? room(1000 + id, `${name}司机之家`, ['休息区', '生活区'], draw) : undefined,
    nurseryRoom: config.isNurseryRoom ? room(2000 + id, `${name}母婴室`, ['母婴区'], draw) : undefined,
  }
}

/** Some service areas send their numbers as texts. */
const withNumbersAsText = (record: AreaRecord): AreaRecord =>
  JSON.parse(JSON.stringify(record), (name, part) => (typeof part === 'number' && name !== 'id' ? String(part) : part))

/**
 * The two sides of a site stand next to each other, A before B. Filtering comes before `makeArea`,
 * so the missing side is never built.
 */
export const areas = sites.flatMap((site, index) =>
  ([0, 1] as const).filter(side => !side || !oneSided.includes(site.name)).map(side => makeArea(site, index, side)),
)

/**
 * Compares strictly and gives `undefined` for an unknown or empty code, so callers must allow for
 * no area.
 */
export const areaOf = (code: unknown) => areas.find(area => area.code === code)
