import { interactionCampaign } from '@/settings'
import type { FoodOrderRecord } from '@/types'
import { isRecord, num } from '@/utils/values'

const asks = (value: unknown) => isRecord(value) && [true, 1, '1'].includes(value.showInteractionPopup as never)

/** True when the back end's answer tells the app to offer the campaign's coupon in a popup after the payment. */
export const parseShowInteractionPopup = (answer: unknown): boolean =>
  asks(answer) || (isRecord(answer) && asks(answer.data))

/** A paid order as the checkout stores it for the page that confirms the payment. */
export interface PaidOrder extends Omit<FoodOrderRecord, 'showInteractionPopup' | 'totalAmount'> {
  amount?: FoodOrderRecord['payAmount']
  totalAmount?: number
  showInteractionPopup?: boolean
}

export const shouldShowInteractionPopup = (order: PaidOrder | undefined): boolean =>
  !!order &&
  (order.showInteractionPopup === true || num(order.amount ?? order.payAmount) >= interactionCampaign.threshold)
