import type { Numeric } from './wire'

/** The name and the district of a position on the map. */
export interface Regeo {
  name?: string
  addressComponent?: { province?: string; city?: string; district?: string }
}

export interface InputTip {
  name?: string
  district?: string
  address?: string
  /** The position as text, with the longitude first: "120.15,30.28". */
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
