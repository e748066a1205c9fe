/** A gift that a group of members, such as lorry drivers, can claim at certain hours of the day. */
export interface Benefit {
  id?: string | number
  /** HTML: the coupons and discounts of the gift, one a line, with `<br>` between them. */
  remark?: string
  /** HTML: how to claim and use the gift. */
  description?: string
  /** True while the member can still claim the gift. */
  existReceive?: boolean
  /** The hours in which the gift can be claimed, as "HH:mm:ss". */
  nextTime?: { startTime?: string; endTime?: string }
  /** The service areas and their stores where the gift can be used. */
  stores?: { serviceAreaName?: string; stores?: { name?: string }[] }[]
}
