import type { Numeric } from './wire'

export type ServiceAreaFlag =
  | 'isChargeStation'
  | 'isBarterStation'
  | 'isOilStation'
  | 'isGasStation'
  | 'isDriverHome'
  | 'isNurseryRoom'
  | 'isDriverShower'
  | 'isShowerRoom'
  | 'isVehicleMaintenance'
  | 'isCarParking'
  | 'isBusParking'
  | 'isFreightParking'
  | 'isDangerParking'
  | 'isOverlengthParking'
  | 'isBarrierParking'
  | 'isFemaleParking'
  | 'isStayHotel'
  | 'isMedicalBox'
  | 'isMedicalRoom'
  | 'isMedicalDevice'
  | 'isMedicalService'
  | 'isVehicleWater'
  | 'isRvPark'
  | 'isBarrierFreePath'

export type ServiceConfig = Partial<Record<ServiceAreaFlag, boolean>>

export interface ServiceAreaAttach {
  /** The brand of each kind of station. 0: no such station. 1: 中石油. Any other value: 中石化. */
  oilStationBrand?: Numeric
  gasStationBrand?: Numeric
  hydrogenStationBrand?: Numeric
  oilStationOils?: string
  /** 1 while a traffic restriction applies. */
  restrictStatus?: Numeric
  restrictStartTime?: string
  restrictEndTime?: string
  diningRoomDescribe?: string
  convenienceStoreDescribe?: string
  localSpecialityDescribe?: string
  stayHotelNumber?: Numeric
  stayHotelDescribe?: string
  waterBoilerNumber?: Numeric
  manToiletsNumber?: Numeric
  womanToiletsNumber?: Numeric
  thirdToiletsNumber?: Numeric
  tideToiletsNumber?: Numeric
  carParkingNum?: Numeric
  busParkingNum?: Numeric
  freightParkingNum?: Numeric
  dangerParkingNum?: Numeric
  overlengthParkingNum?: Numeric
  barrierParkingNum?: Numeric
  femaleParkingNum?: Numeric
}

export interface ConnectorCount {
  idleNum?: Numeric
  totalNum?: Numeric
}

/** The connectors of each charging brand, by the brand's `ident`. */
export type ConnectorCounts = Record<string, ConnectorCount | null>

export interface ChargingCounts {
  chargs?: unknown[]
  quant?: ConnectorCounts
  count?: ConnectorCount
}

/** One side (carriageway) of a service area. For maps and routes, flags may be in this record, not in `config`. */
export interface ServiceAreaRecord extends ServiceConfig {
  id?: string | number
  serviceAreaPartitionCode?: string
  serviceAreaPartitionName?: string
  serviceAreaName?: string
  rowDirection?: string
  /** The code of the opposite side, across the road. */
  oppositeDirectionCode?: string
  roadSection?: string
  roadSectionId?: string
  cityName?: string
  areaName?: string
  latitude?: Numeric
  longitude?: Numeric
  /** Kilometres from the position that the request carried. */
  distance?: Numeric
  thumbnailUrl?: string
  bannerImgUrl?: string
  labels?: { label?: string }[]
  status?: Numeric
  serviceAreaStars?: Numeric
  /** The stars of the service area's home for lorry drivers. */
  driversHomeGrade?: Numeric
  /** The id of the store that sells the region's farm goods. */
  storePerfectFarmerId?: string | number
  description?: string
  /** JSON: a list of `{ linkphone }`. */
  contacts?: string
  /** JSON: a list with the codes of the traffic restrictions (see `restrictVehicleList`). */
  restrictVehicle?: string
  config?: ServiceConfig
  attach?: ServiceAreaAttach
  vehicleMaintenanceInfo?: {
    id?: string | number
    pictureUrl?: string
    contacts?: string
    startTime?: string
    endTime?: string
  }
  vehicleMaintenanceDevice?: { deviceName?: string }[]
  showerRoomInfo?: { pictureUrl?: string; quantity?: Numeric }
  showerFacilities?: string[]
  dataMap?: ChargingCounts
  /** The connectors of all charging brands together. Only map requests may return this; else see `dataMap.count`. */
  charges?: ConnectorCount
  deptLabel?: string
  isThereAChargingStation?: boolean
  isThereAGasStation?: boolean
  isThereAReplacementStation?: boolean
  serviceAreaPartitionChargingStationInfoDto?: {
    nameOfChargingStationOperator?: string
    numberOfChargingGuns?: Numeric
    numberOfChargingVehicles?: Numeric
  }
}

export interface FacilityDevice {
  deviceName?: string
  /** The class of the device's glyph in the icon font. */
  deviceIdent?: string
}

/** A drivers' home, a nursing room or a shower room. */
export interface FacilityInfo {
  homeInfo?: { id?: string | number; pictureUrl?: string; quantity?: Numeric }
  partition?: ServiceAreaRecord
  classifyList?: { areaName?: string; devices?: FacilityDevice[] }[]
  showerFacilities?: string[]
}
