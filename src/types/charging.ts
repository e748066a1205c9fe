/*
 * Describes a charging station as the app receives it, from the station itself down to its single
 * chargers. `EnergyStation` is the centre: it holds the price periods, the discounts and the
 * comments as lists, and the pile counts one level deeper, in `chargingStationInfo`. The other
 * types stand alone. Each field is optional, so code that reads them has to cope with gaps at
 * every level.
 */
import type { Numeric } from './wire'

export interface Connector {
  connectorId?: string
  brand?: string
  status?: Numeric
  power?: Numeric
  voltage_lower_limits?: Numeric
  voltage_upper_limits?: Numeric
  connector_type?: Numeric
  national_standard?: Numeric
}

/** The price per kWh of a charging brand in one service area, in yuan. */
export interface BrandPrice {
  ident?: string
  name?: string
  minPrice?: Numeric
  maxPrice?: Numeric
}

export interface PileCounts {
  dcTotal?: Numeric
  dcOffLineCount?: Numeric
  dcTotalPower?: Numeric
  dcSuperTotal?: Numeric
  dcSuperOffLineCount?: Numeric
  dcSuperTotalPower?: Numeric
  acTotal?: Numeric
  acOffLineCount?: Numeric
  acTotalPower?: Numeric
}

/** The price of charging in a period of the day. The app ignores the dates in `startTime` and `endTime`. */
export interface StationRuleCost {
  /** The kind of charger: 0 slow, 1 fast, 2 super-fast. */
  pileType?: Numeric
  startTime?: string
  endTime?: string
  unitPrice?: Numeric
  serviceCharge?: Numeric
}

export interface ChargingDiscount {
  startTime?: string
  endTime?: string
  discount?: Numeric
}

export interface StationComment {
  userheadimage?: string
  userName?: string
  avgscore?: Numeric
  createtime?: string
  discount?: Numeric
  content?: string
  replys?: { content?: string }[]
}

export interface EnergyStation {
  id?: string | number
  name?: string
  pics?: string
  star?: Numeric
  address?: string
  /** Metres. */
  distance?: Numeric
  lat?: Numeric
  lng?: Numeric
  phone?: string | number
  prices?: { name?: string; price?: Numeric; unit?: string }[]
  stationWechatOfficeList?: { id?: string | number; titleurl?: string; content?: string }[]
  comments?: StationComment[]
  /**
   * A count of its own, so it need not equal the length of `comments`.
   */
  totalComments?: Numeric
  chargingStationInfo?: { id?: string | number; stopExplain?: string; pileInfoDto?: PileCounts }
  /**
   * One list for all kinds of charger: match `pileType` first, then the hours.
   */
  stationRuleCost?: StationRuleCost[]
  chargingDiscountList?: ChargingDiscount[]
}

export interface StationAddData {
  /**
   * Types rename nothing at run time, so `lable` and `lableurl` must keep the spelling that the
   * data uses.
   */
  lable?: { lableurl?: string; name?: string }[]
  notice?: { context?: string }
}

export interface StationBanner {
  bannerpic?: string
  type?: Numeric
  bannerurl?: string
  appId?: string
}

export interface StationGun {
  /**
   * Can be a text or a number; convert both sides before comparing, since `"12" === 12` is false.
   */
  pileGunCode?: string | number
  pileType?: Numeric
  status?: Numeric
  totalPower?: Numeric
}

export interface ChargingMembership {
  isMembershipAndActivity?: boolean
  isMembership?: boolean
}
