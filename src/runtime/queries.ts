import type { Numeric, ServiceAreaRecord } from '@/types'
import type { Route } from './pages'

/** The names that a page reads in its query. The values are always texts. */
export interface PageQueries {
  'pages/membercode/index': 'tab'
  'pages/redirect/index': 'path' | 'page' | 'token' | 'appid'
  'pages/location/open': 'lat' | 'lng' | 'name' | 'address'
  'pages/transition/index': 'q'
  'pagesLz/transition/index': 'q'
  'pagesExtras/login/privacyApp': 'path'
  'pagesExtras/loginwechat/index': 'key' | 'redirectPath'
  'pagesExtras/loginweb/index': 'codeid'
  'pagesShop/webview/index': 'url'
  'pagesLz/search/index': 'keyword'
  'pagesLz/search/middle': 'keyword'
  'pagesLz/servicearea/serviceareaList': 'type' | 'isDriver' | 'gotype'
  'pagesLz/servicearea/collection': 'type' | 'gotype'
  'pagesLz/servicearea/search': 'type' | 'isDriver' | 'gotype' | 'source'
  'pagesLz/servicearea/chargingStationDetail': 'serviceId' | 'name'
  'pagesLz/chargingQrCode/lixiang': 'code'
  'pagesExtras/station/detail': 'id'
  'pagesExtras/station/comments': 'id'
  'pagesLz/servicearea/detail': 'code'
  'pagesLz/servicearea/driversHomeDetails': 'code'
  'pagesLz/servicearea/nursingRoomDetails': 'code'
  'pagesLz/servicearea/showerRoomDetails': 'code'
  'pagesLz/info/index': 'code'
}

/** What a page that was opened with `ask` answers. */
export interface PageResults {
  'pagesLz/servicearea/serviceareaList': ServiceAreaRecord
}

type Name<R extends Route> = R extends keyof PageQueries ? PageQueries[R] : string

/** A query as a page reads it: an address typed by hand may lack any of it. */
export type Query<R extends Route = Route> = { [Key in Name<R>]?: string }

/** A query as a page gives it to another one. */
export type QueryValues<R extends Route = Route> = {
  [Key in Name<R>]?: string | number | boolean | Numeric | null
}

export type Result<R extends Route> = R extends keyof PageResults ? PageResults[R] : unknown
