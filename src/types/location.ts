import type { Numeric } from './wire'

/** A position in GCJ-02, the coordinates of Chinese maps. */
export interface Position {
  lat: number
  lng: number
}

/** A record with a position, either in `latitude` and `longitude` or in `lat` and `lng`. */
export interface Located {
  latitude?: Numeric
  longitude?: Numeric
  lat?: Numeric
  lng?: Numeric
}

export interface LocationRecord extends Partial<Position> {
  posi?: 'ing' | 'ok' | 'err'
  source?: 'gps' | 'default'
  msg?: string
  errmsg?: string
  cityName?: string
}
