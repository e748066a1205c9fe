import type { Numeric } from './wire'

/** A place that lies at a position. */
export interface Regeo {
  name?: string
  addressComponent?: { province?: string; city?: string; district?: string }
}

export interface InputTip {
  name?: string
  district?: string
  address?: string
  /** Longitude, a comma, latitude. */
  location?: string
}

export interface InputTips {
  tips?: InputTip[]
}

export interface DrivingRoute {
  /** In metres. */
  distance?: Numeric
  /** In seconds. */
  duration?: Numeric
  /** The vertices of a `polyline` are places like a tip's, joined by ";". */
  steps?: { polyline?: string }[]
}

export interface DrivingRoutes {
  paths?: DrivingRoute[]
}

export interface District {
  /** The rings around it, each with places like a tip's, joined by ";". */
  boundaries?: string[]
}

export interface Weather {
  weather?: { data?: string }
  temperature?: { data?: Numeric }
}
