import type { ChargingDiscount, StationRuleCost } from '@/types'
import { dateFormat, type DateValue } from '@/utils/dates'
import { toFixed } from '@/utils/money'
import { num } from '@/utils/values'
import type { PricePeriod } from './periods'

const timeOfDay = (moment: DateValue) => dateFormat(moment, 'HH:mm').replace('23:59', '00:00')

/** What everybody pays per kWh: electricity and service fee. */
export const platformPrice = ({ unitPrice, serviceCharge }: StationRuleCost): number =>
  toFixed(num(unitPrice) + num(serviceCharge), 4)

/** What members pay of the service fee per kWh. Their discount depends on the time of day. */
export function memberServiceCharge({ start, end, serviceCharge }: PricePeriod, discounts: ChargingDiscount[]): number {
  const found = discounts.find(({ startTime, endTime }) => timeOfDay(startTime) === start && timeOfDay(endTime) === end)
  return toFixed(Math.max(0, num(serviceCharge) - num(found?.discount)), 4)
}

export const memberPrice = (period: PricePeriod, discounts: ChargingDiscount[]): number =>
  toFixed(num(period.unitPrice) + memberServiceCharge(period, discounts), 4)
