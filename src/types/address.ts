import type { Numeric } from './wire'

/** Where a member has things delivered. */
export interface ContactAddress {
  id?: Numeric
  contactName?: string
  contactPhone?: string | number
  provinces?: string
  provincesCode?: string
  city?: string
  cityCode?: string
  area?: string
  areaCode?: string
  /** Street and house number. */
  detailAddress?: string
  isDefault?: boolean
}

/** The same as the points shop keeps it. */
export interface ShopAddress {
  id?: Numeric
  linkName?: string
  linkPhone?: string | number
  /** The names of province, city and county, with commas between; `regionCode` has their codes. */
  region?: string
  regionCode?: string
  /** Street and house number. */
  address?: string
  /** 1 is the member's default. */
  status?: Numeric
}

/** What the points shop makes out in a text. */
export interface FoundAddress {
  /** The region: the codes of city and county, and its names as one text. */
  xzq?: { pCode?: string | number; code?: string | number; fullName?: string }
  name?: string
  mobile?: (string | number)[]
  address?: string
}

/** An address as WeChat hands it over. */
export interface WechatAddress {
  userName?: string
  telNumber?: string
  provinceName?: string
  cityName?: string
  countyName?: string
  /** The code of the county. */
  nationalCode?: string
  detailInfo?: string
}

export interface Region {
  code?: string
  name?: string
}

export interface City extends Region {
  areas?: Region[]
}

export interface Province extends Region {
  citys?: City[]
}
