/** What a group of members can claim within certain hours of the day. */
export interface Benefit {
  id?: string | number
  /** HTML: a line for each thing that it holds, with `<br>` between them. */
  remark?: string
  /** HTML: how it is claimed and used. */
  description?: string
  /** Whether the member can still claim it. */
  existReceive?: boolean
  /** Times of day, as "HH:mm:ss". */
  nextTime?: { startTime?: string; endTime?: string }
  /** Where it is honoured. */
  stores?: { serviceAreaName?: string; stores?: { name?: string }[] }[]
}
