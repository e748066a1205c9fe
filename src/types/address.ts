import type { Numeric } from './wire'

/** Where a member has things delivered. */
export interface ContactAddress {
  id?: Numeric
  contactName?: string
  contactPhone?: string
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
