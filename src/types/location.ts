/** A position in GCJ-02. */
export interface Position {
  lat: number
  lng: number
}

export interface LocationRecord extends Partial<Position> {
  posi?: 'ing' | 'ok' | 'err'
  source?: 'gps' | 'default'
  msg?: string
  errmsg?: string
  cityName?: string
}
