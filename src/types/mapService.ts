import type { Numeric } from './wire'

/** The place at a position. */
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
  /** `polyline` lists positions, each as longitude, a comma and latitude, with ";" between them. */
  steps?: { polyline?: string }[]
}

export interface DrivingRoutes {
  paths?: DrivingRoute[]
}

export interface District {
  /** The borders around the district. Each lists positions like the `polyline` of a route. */
  boundaries?: string[]
}

export interface Weather {
  weather?: { data?: string }
  temperature?: { data?: Numeric }
}
