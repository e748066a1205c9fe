import type { ChargingDiscount, StationRuleCost } from '@/types'
import { dateFormat, type DateValue } from '@/utils/dates'
import { toFixed } from '@/utils/money'
import { num } from '@/utils/values'
import type { PricePeriod } from './periods'

const timeOfDay = (moment: DateValue) => dateFormat(moment, 'HH:mm').replace('23:59', '00:00')

/** The price per kWh without a member's discount: electricity and service fee. */
export const platformPrice = ({ unitPrice, serviceCharge }: StationRuleCost): number =>
  toFixed(num(unitPrice) + num(serviceCharge), 4)

/** The service fee per kWh for members. Their discount depends on the time of day. */
export function memberServiceCharge({ start, end, serviceCharge }: PricePeriod, discounts: ChargingDiscount[]): number {
  const found = discounts.find(({ startTime, endTime }) => timeOfDay(startTime) === start && timeOfDay(endTime) === end)
  return toFixed(Math.max(0, num(serviceCharge) - num(found?.discount)), 4)
}

export const memberPrice = (period: PricePeriod, discounts: ChargingDiscount[]): number =>
  toFixed(num(period.unitPrice) + memberServiceCharge(period, discounts), 4)
