import type { ServiceAreaFlag, ServiceAreaRecord, ServiceConfig } from '@/types'

/** A facility as rows and maps show it; `icon` lies under the app's static pictures. */
interface FacilityItem {
  name: string
  icon: string
  dicon: string
  show?: boolean
}

const projects: [name: string, icon: string, ...flags: ServiceAreaFlag[]][] = [
  ['充电站', 't1', 'isChargeStation'],
  ['加油站', 't10', 'isOilStation'],
  ['司机之家', 't18', 'isDriverHome'],
  ['母婴室', 't6', 'isNurseryRoom'],
  ['维修点', 't7', 'isVehicleMaintenance'],
  ['淋浴间', 't5', 'isShowerRoom', 'isDriverShower'],
]

const isConfigured = ({ config }: ServiceAreaRecord, ...flags: ServiceAreaFlag[]) => flags.some(flag => config?.[flag])

/**
 * All facilities that rows and maps can show. `show` is true for those that the area has. Maps pass `hasFacility` as
 * `has`, since in their records the flags may stand outside `config`.
 */
export const getServiceProjectList = (area: ServiceAreaRecord, has = isConfigured): FacilityItem[] =>
  projects.map(([name, icon, ...flags]) => ({
    name,
    icon: `station/${icon}.png`,
    dicon: '',
    show: has(area, ...flags),
  }))

const brandIcons = new Map([
  ['通衡', 'home/smalltuqi.png'],
  ['国网', 'home/guowang.png'],
  ['理想', 'home/lixiang.png'],
  ['蔚来', 'home/weilai.png'],
])

/** Keeps the entries of charging brands that the app knows, and adds the brand's icon to each. */
export const getChargingProject = <T extends { ident?: string }>(
  entries: T[],
): (T & { type: string; icon: string })[] =>
  entries.flatMap(entry => {
    const icon = brandIcons.get(entry.ident ?? '')
    return icon ? { ...entry, type: entry.ident!, icon } : []
  })

const stationLabels = [
  ['卫生间', 'isGeneralToilet'],
  ['第三卫生间', 'isThirdToilets'],
  ['淋浴间', 'isDriverShower'],
  ['青年之家', 'isYouthHome'],
  ['儿童乐园', 'isChildrenParadise'],
  ['轿车车位', 'isCarParking'],
  ['客车车位', 'isBusParking'],
  ['货车车位', 'isFreightParking'],
  ['超长车位', 'isOverlengthParking'],
  ['危化品车位', 'isDangerParking'],
  ['充电站', 'isChargeStation'],
  ['换电站', 'isBarterStation'],
  ['加油站', 'isOilStation'],
  ['加气站', 'isGasStation'],
  ['开水房', 'isWaterBoiler'],
  ['母婴室', 'isNurseryRoom'],
  ['母婴室饮水器', 'isNurseryWasher'],
  ['哺乳桌', 'isNurseryTable'],
  ['尿布台', 'isChangeTable'],
  ['微波炉', 'isMicrowaveOven'],
  ['洗衣机', 'isWasherMachine'],
  ['睡眠舱', 'isSleepCabin'],
  ['司机之家', 'isDriverHome'],
  ['司机之家饮水机', 'isDriverWasher'],
  ['餐饮门店', 'isRestaurantStore'],
  ['便利店门店', 'isConvenienceStore'],
  ['住宿酒店', 'isStayHotel'],
  ['车辆加水', 'isVehicleWater'],
  ['车辆维修', 'isVehicleMaintenance'],
] as const

export const getStationLabelItems = (config: ServiceConfig & Partial<Record<string, boolean>>) =>
  stationLabels.map(([name, flag]) => ({ name, show: config[flag] }))
