import type { Numeric } from './wire'

/** A delivery address of a member. */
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

/** A delivery address of a member, as the points shop keeps it. */
export interface ShopAddress {
  id?: Numeric
  linkName?: string
  linkPhone?: string | number
  /** The names of province, city and county, with commas between; `regionCode` has their codes. */
  region?: string
  regionCode?: string
  /** Street and house number. */
  address?: string
  /** 1 for the member's default address. */
  status?: Numeric
}

/** An address that the points shop has recognised in a text from the member. */
export interface FoundAddress {
  /** The region. `pCode`: the code of the city. `code`: the code of the county. `fullName`: the names as one text. */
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
